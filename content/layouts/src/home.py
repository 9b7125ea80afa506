"""The home location. The children of a building are its states: the site with its sign, and what stands there later."""
from kit import *

WIDTH, HEIGHT = 1200, 2000


def building(name, x, foot, side, site):
    """By the middle of its foot; `side` is that of its picture, `site` the width of its site."""
    return group(name,
                 group('State1', mid('BuildSite', x, foot - site / 12, w=site), pic('BuildPlate', x - 71, foot - 160)),
                 group('State2', pic(f'{name}Built', x - side / 2, foot - side * .825)))


def fence(x, foot):
    """A hammer works at each node of the site, and the first one goes on to the second and the third."""
    return group('Fence',
                 group('State1', mid('BuildSite', x - 150, foot - 20, w=170), pic('BuildPlate', x - 71, foot - 160), mid('BuildSite', x + 150, foot - 20, w=170)),
                 group('State2', [pic('FenceSection', x - 80 + 150 * i, foot - 108) for i in (-1, 0, 1)]))


def rocks(places):
    """A sign stands on each site, and the game wants its name in that of the state."""
    return group('BushsRocks2',
                 group('BushsRocks2State1', [group(f'Section{i}', mid('BuildSite', x, foot - 14, w=170), pic('BuildPlate_2', x - 50, foot - 116)) for i, (x, foot) in enumerate(places, 1)]),
                 group('State2', [pic('Boulders', x - 124, foot - 124) for x, foot in places]))


view('HomeLocElements2', box('ContainerLocationEmpty', 0, 0, WIDTH, HEIGHT), size=None)
view('HomeLocElements1',
     building('Chapel', 400, 310, 300, 220), building('Gazebo', 200, 650, 400, 280), building('Cornucopia', 456, 650, 220, 190), building('Sunclock', 700, 600, 260, 220),
     building('Dwarfs', 372, 806, 200, 170), building('Lake', 180, 890, 360, 300), building('House', 598, 1110, 600, 400),
     building('Oak', 150, 1176, 300, 220), building('Dragon', 1070, 1176, 220, 170),
     group('FenceTrees3', group('State1', at=(60, 1290)), group('State2', pic('Orchard', 60, 1290))),
     fence(290, 1280), rocks([(880, 1350), (1060, 1340)]), building('Road', 612, 1450, 320, 240),
     building('Benchs', 890, 1560, 400, 300), building('Garden', 340, 1640, 440, 340), group('Bridge', pic('BridgeBuilt', 470, 1560)),
     size=(WIDTH, HEIGHT))
