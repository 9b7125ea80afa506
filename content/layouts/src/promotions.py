"""Offers with prizes for levels, and recommendations of other games."""
from kit import *


def card(top, bottom, *contents):
    return [panel(top, bottom), title('tfTitle', top - 56, 58), close(top - 36), *contents,
            pic('ButtonAccept', 240, bottom - 94, text('txt', 280, bottom - 80, 520, 104, 68, line=GREEN), w=600)]


def prize(n, x, y, side):
    return shift(x, y, group(f'Prize{n}', pic('DialogPlate', 0, 0), box('ContainerImage', 24, 16, 152, 152),
                             text('tfCount', 20, 124, 166, 68, 58, 'x25', line=WOOD, align='right')), scale=side / 200)


def step(n, y):
    return group(f'Step{n}', pic('DialogRow', 90, y),
                 text('tfQuest', 130, y + 24, 360, 132, 46, color=INK, align='left'),
                 [prize(k, 974 - 156 * k, y + 16, 148) for k in (1, 2, 3)])


view('PopupOffersQuests', pic('DialogWitch', 270, 110),
     card(580, 1550, text('tfHeadline', 110, 690, 860, 110, 64, 'Spring brewing', color=INK),
          [step(n, 620 + 200 * n) for n in (1, 2, 3)]))

view('PopupOfferRewards', pic('DialogWitch', 270, 220),
     card(690, 1340, text('tfQuest', 110, 800, 860, 100, 56, color=BROWN),
          [prize(n, 290 * n - 175, 930, 270) for n in (1, 2, 3)]))

view('PopupPromo', pic('DialogWitch', 270, 240),
     card(710, 1310, text('tfHeadline', 110, 830, 860, 130, 80, 'Knobel Mix', color=INK),
          text('txt', 220, 980, 640, 190, 52, color=BROWN)))

view('PopupPromoBanner',
     card(480, 1420, box('ContainerImage', 110, 610, 860, 560), text('tfHeadline', 110, 1190, 860, 110, 68, 'Knobel Mix', color=INK)))

view('BannerBlank', box('BannerImage', 0, 0, 1080, 1920), close(24))
