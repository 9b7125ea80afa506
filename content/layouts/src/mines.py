"""The inside of the first mine, and the bubbles over a mine on the map."""
from kit import *

MARKER = 170, 160
LEVELS = (380, 1180), (640, 1370), (920, 1220), (1200, 1370), (1470, 1180)  # middles, on the bends of the path

# The game sets a marker 37.5 lower than its node. The way out is the HUD's: the node of that name stays empty.
view('LocationMine_1',
     pic('LocationMineBg_1', 0, 0),
     [box(f'ContainerPointMine_{n}', x - MARKER[0] / 2, y - MARKER[1] / 2 - 37.5, *MARKER) for n, (x, y) in enumerate(LEVELS, 1)],
     box('Build', 500, 260, 800, 760), Node('group', 'BtnExit', 0, 0, small=True), size=None)


# A bubble's 0 is the upper edge of the building's picture. The wide ones end there; lifted by 70, one clears the wheel's.
WIDE, SMALL_ONE = -260, -70

view('HintMineLevel', size=None, *shift(0, WIDE, pic('HintWide', 0, 0), text('txt', 28, 26, 224, 90, 34, color=INK), text('tfLevel', 28, 116, 224, 90, 30, color=BROWN)))
view('HintMineLocked', size=None, *shift(0, SMALL_ONE, pic('HintSmall', 0, 0), box('ContainerImage', 38, 12, 92, 92), pic('ImageCross', 88, 62, w=64),
                                         text('tfCountResours', 22, 88, 64, 40, 36, '3', color=INK)))
view('HintMineWheel', size=None, *shift(0, SMALL_ONE, pic('HintSmall', 0, 0), box('ContainerImage', 29, 15, 110, 110)))
view('HintMineProgress', size=None, *shift(0, WIDE, [
    pic('HintWide', 0, 0),
    text('txt', 32, 24, 168, 44, 30, 'Mine', color=INK), group('MineLevel', pic('HintStar', 196, 20), text('txt', 206, 34, 40, 36, 26, '0', line=GOLD)),
    box('ContainerImage', 50, 70, 100, 100), text('tfCountResours', 156, 84, 90, 76, 56, '0', color=INK),
    pic('BgProgress', 50, 174), pic('Progress', 50, 174)]))
