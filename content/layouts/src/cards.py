"""What lies above the whole game, where a phone would show something of its own: a message, a question, a video."""
from kit import *

view('MessageCard',
     pic('DialogWitch', 270, 150),
     panel(620, 1400), title('tfTitle', 564, 54),
     text('tfHeadline', 120, 730, 840, 210, 76, '135 coins\n4.99 USD', color=INK),
     text('txt', 120, 950, 840, 210, 48, color=BROWN),
     button('BtnNo', 112, 1180, 'Button3Green2_bg', line=PURPLE), button('BtnYes', 568, 1180, 'Btn5Green_bg'))

view('PracticeFilm',
     pic('DialogWitch', 270, 180),
     panel(650, 1290), title('tfTitle', 594, 54), close(614),
     text('txt', 120, 780, 840, 270, 56, color=BROWN),
     group('FilmBar', [pic('FilmBar' + layer, 190, 1100) for layer in ('Back', 'Fill', 'Frame')]))
