"""Both maps: places that the game reads as data, and clouds over the locations that are still closed.

Every location is 1200 x 2000. The first one of a world ends at y 0, each further one lies above the one before it,
so their places are negative. On the map of the first world the home location lies below, from 0 to 2000.
"""
from inventory import VIEWS
from kit import *
from making import ART, load

WIDTH, HEIGHT = 1200, 2000
BUTTON = 119, 106  # the disc fills it: the game hangs the stars a whole height above its middle
# centres of the level buttons, first level first: of each location of the second world; of the road that all of the first have
SECOND = [places for name, places in load(ART / 'points-maps.json').items() if name != 'use']
FIRST = [(597, 1860), (415, 1760), (309, 1606), (489, 1492), (687, 1413), (866, 1297), (812, 1120), (611, 1040),
         (414, 960), (329, 785), (499, 661), (701, 592), (872, 471), (803, 284), (619, 175)]
# signs of decay: kind, level that heals it, middle; and what the game adds to their places
DECAY = [('CrackOne', 3, 398, 1540), ('Tentacles_1', 5, 806, 1460), ('WebBig', 6, 1086, 1230), ('CrackTwo', 8, 512, 996), ('WebSmall', 9, 130, 960),
         ('Tentacles_2', 10, 206, 760), ('CrackThree', 12, 788, 540), ('Tentacles_3', 14, 950, 330)]
SHIFT = {'CrackOne': (49, 40), 'CrackTwo': (49, 40), 'CrackThree': (19, 15), 'WebBig': (0, 0), 'WebSmall': (0, 0)}
PORTALS = {4: (112, 106), 16: (280, 100)}  # where the game puts the middle of the portal, from the place of its node
PORTAL = 280, 420
HEADROOM = 300  # above the last location, so that the avatar of the last level comes out from under the HUD
MINES = {1: [('Build1', 680, 1606, 400, 380)]}  # places in a location, which stay empty while the catalog has no such mine


def need(name, wanted):
    """The inventory names more nodes than this world has."""
    VIEWS[name].nodes = {path: node for path, node in VIEWS[name].nodes.items() if wanted(path.split('.')[0])}


def point(name, x, y, lift):
    """Level button by its middle. The game sets it `lift` lower, and takes its size from the third child."""
    x, y = x - BUTTON[0] / 2, y - BUTTON[1] / 2 - lift
    return group(f'Point_{name}', group('Picture', at=(x, y)), group('Number', at=(x, y)), box('Size', x, y, *BUTTON), at=(x, y))


# --- the second world ----------------------------------------------------------------------------------------------------

DATA['MW_Config'] = {f'MW_Location{n}Bg': {'y': -n * HEIGHT, 'width': WIDTH, 'height': HEIGHT} for n in range(1, len(SECOND) + 1)}

need('MW_Points', lambda name: int(name[6:]) <= 15 * len(SECOND))
view('MW_Points', *[point(15 * i + j + 1, x, y - HEIGHT * (i + 1), 20) for i, places in enumerate(SECOND) for j, (x, y) in enumerate(places)],
     size=None)

# The game moves the sign to the last level, but not its text, which therefore already stands there.
# The sign hangs in its middle: further to the right it would be behind the HUD.
end = SECOND[-1][-1][0] - BUTTON[0] / 2
sign = SECOND[-1][-1][0] - 300
view('MW_Clouds', pic('CloudsStrip', 0, 0), group('ComingSoon', pic('ComingSoonSign', sign, 150), at=(end, 150)),
     text('txt', sign + 80, 386, 440, 110, 44, color=INK), size=None)


# --- the first world -----------------------------------------------------------------------------------------------------

view('Points',
     [point(15 * i + j + 1, x, y - HEIGHT * (i + 1), 48) for i in range(16) for j, (x, y) in enumerate(FIRST)],
     [point(f'Portal_{n}', PORTAL[0], PORTAL[1] + 150 - HEIGHT * n, 0) for n in PORTALS],
     [group(f'Container_{n}_{kind}_lvl{15 * n - 15 + level}', at=(x - dx, y - dy - HEIGHT * n))
      for n in range(1, 17) for kind, level, x, y in DECAY for dx, dy in [SHIFT.get(kind, (15, 0))]],
     group('HomeLocCenterContainer', at=(600, 1000)),
     [group(f'WitchContainer{n}', at=(620, 790 - HEIGHT * n)) for n in range(1, 17)], group('WitchHomeLocContainer', at=(930, 780)), size=None)

for n in range(1, 17):
    top = -n * HEIGHT
    portal = [group(f'Portal_loc_{n}', at=(PORTAL[0] - PORTALS[n][0], top + PORTAL[1] - PORTALS[n][1]))] if n in PORTALS else []
    mines = [box(name, x, top + y, w, h) for name, x, y, w, h in MINES.get(n, [])]
    need(f'Location{n}', lambda name: name == f'Portal_loc_{n}')
    view(f'Location{n}', group('CornerTop', at=(0, top)), group('CornerBottom', at=(WIDTH, top + HEIGHT)), portal, mines, size=None)
    LAYOUTS[f'Location{n}'].x, LAYOUTS[f'Location{n}'].y = 0, top - HEADROOM * (n == 16)
    DATA[f'Location{n}Bg'] = {'width': WIDTH, 'height': HEIGHT if n > 1 else 2 * HEIGHT}  # the first one: with the home location below it

# --- clouds over the first world ---

COVERS = {2: 'CloudsPart5', 3: 'CloudsPart4', 4: 'CloudsPart6', 5: 'CloudsPart7', 6: 'CloudsPart8', 7: 'CloudsPart10', 8: 'CloudsPart11',
          9: 'CloudsPart14', 10: 'CloudsPart15', 11: 'CloudsPart3', 12: 'CloudsPart17', 13: 'CloudsPart18', 14: 'CloudsPart19',
          15: 'CloudsPart22', 16: 'CloudsPart20', 0: 'CloudsHome'}
TAGS = {'CloudsPart0': 1, 'CloudsPart5_2': 2, 'CloudsPart4_2': 3, 'CloudsPart8_2': 6, 'CloudsPart12': 9, 'CloudsPart1': 13, 'CloudsPart22_2': 15}


def edge(n):
    """Top of the strip that hangs over the lower edge of a location."""
    return -HEIGHT * (n - 1) - 680


def cover(n):
    """Four strips on one another, a little lower than the location; wider for location 6, whose cover the game moves 50 to the right."""
    x, w = (-86, 1372) if n == 6 else (-36, 1272)
    y = edge(n) if n else HEIGHT - 520
    return pic(COVERS[n], x, y, [pic(f'CloudsPart{m}', x, y - 500 * i, w=w) for i, m in ((1, 9), (2, 13), (3, 16))], w=w)


view('Clouds',
     [pic(name, -36, edge(17), w=1272) for name in ('CloudsPart9', 'CloudsPart13', 'CloudsPart16', 'CloudsPart18_2')],  # the end of the world
     [pic(name, -36, edge(n), w=1272) for name, n in TAGS.items()],
     [cover(n) for n in sorted(COVERS, reverse=True)],
     pic('ComingSoon', 300, -2 * HEIGHT - 300, text('txt', 380, -2 * HEIGHT - 64, 440, 110, 44, color=INK)), size=None)


# --- as the game shows them ----------------------------------------------------------------------------------------------

KINDS = 'freeStep freeStep freeStep time freeStep freeStep ingredient freeStep time freeStep sprint freeStep ingredient freeStep boss'.split()


def location(v, places, n, background, lift, current):
    """One location with its buttons; those above the current level are locked."""
    v.picture(background, 0, -n * HEIGHT)
    for i, place in enumerate(places[15 * n - 15:15 * n]):
        size = place['>2']
        button = v.picture(f"point_{KINDS[i]}_{'passed' if i < current else 'not_passed'}", place.x, place.y + lift)
        button.grow(size.w_own() / button.width, size.h_own() / button.height)
        height = .55 * BUTTON[1]
        number = v.add(type(v)('number', x=place.x, y=place.y + lift + BUTTON[1] - 5 - height / 2, w=BUTTON[0], h=height, words=str(15 * n - 14 + i)))
        number.font = {'fontSize': height, 'hAlign': 'center', 'textColor': 0xffffff, 'filters': [{'blurX': 7, 'color': 0x3b1736}]}


def emptied(v):
    places, v.children = v.children, []
    return places


@stage('MW_Points', 'first location')
def beginning(v):
    location(v, emptied(v), 1, 'MW_Location1Bg', 20, 8)
    clouds = v.part('MW_Clouds').hide('ComingSoon', 'txt')
    clouds.at(-.03 * clouds.width, -HEIGHT - clouds.height)


@stage('MW_Points', 'end')
def ending(v):
    location(v, emptied(v), 8, 'MW_Location8Bg', 20, 15)
    clouds = v.part('MW_Clouds').say('txt', 'coming_soon_text')
    clouds.at(-.03 * clouds.width, -8 * HEIGHT - clouds.height + 100)  # there is no picture above the last location


@stage('Points', 'home and first location')
def home(v):
    location(v, emptied(v), 1, 'Location1Bg', 48, 12)
    v.picture('LocationEmptyAtlas')
    clouds = v.part('Clouds')
    v.children.pop()
    v.add(clouds['CloudsPart5'])
