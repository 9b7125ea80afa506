"""What words and symbols of a drawing are in the game's level file. `../inventory/levels.json` tells where each code may stand."""
from sources import Fault

COLOURS = dict(red=1, beige=2, yellow=3, green=4, blue=5, purple=6)
RUNES = dict(air=101, water=102, fire=103, earth=104)
SIDES = dict(up=(0, -1, 1), right=(1, 0, 2), left=(-1, 0, 3), down=(0, 1, 4))  # step, number of the door line

CELL, TRAY, PLATFORM = 1, 2, 107
ROADS = dict(none=10, flat=13, steep=14, crossing=15, corner=110, end=120)  # the last two add their quarter turns

# Pieces add their colour, and so does the coloured cloud.
CROSS, SUPER, BURST, LINE_H, LINE_V, TIME, BOMB, FROG, SPIRIT = range(10, 100, 10)
SILVER, GOLD, STAMPED = 2000, 3000, 4000
COLOURED_CLOUD = 160

# One code for each number of hits that are left, from one up.
CHAIN, CLOUD, LEAVES = (110, 109, 131), (106, 105, 130), (152, 151, 150)
FLOWER, BUTTERFLY, AMULET = (144, 143, 142, 141), (173, 172, 171), (124, 125)
STONE, TREASURE = (193, 191), (194, 192)

GUN, BASKET, BEE, HONEYCOMB, BUTTON, SWITCH, WITCH_GUN, HIVE = 113, 115, 116, 117, 119, 120, 121, 122
FOG, PUZZLE, CHEST, DOLL, BALL = 127, 128, 180, 200, 201

# What a drawing calls them.
PIECES = {'piece': 0, 'cross': CROSS, 'super': SUPER, 'burst': BURST, 'line-h': LINE_H, 'line-v': LINE_V, 'time': TIME, 'bomb': BOMB,
          'frog': FROG, 'spirit': SPIRIT, 'silver': SILVER, 'gold': GOLD, 'stamp': STAMPED}
HITS = {'chain': CHAIN, 'cloud': CLOUD, 'leaves': LEAVES, 'flower': FLOWER, 'butterfly': BUTTERFLY, 'stone': STONE, 'treasure': TREASURE,
        'amulet': AMULET}
# Obstacles with settings of their own: code, and the words for the settings.
SET = {'gun': (GUN, {'angle': 'rotationAngle', 'fixed': 'rotationEnabled'}), 'basket': (BASKET, {}), 'chest': (CHEST, {}),
       'bee': (BEE, {'hits': 'lifeCount'}), 'hive': (HIVE, {'every': 'period', 'hits': 'life'}), 'doll': (DOLL, {}),
       'button': (BUTTON, {'sides': 'state1', 'ends': 'state2'}), 'switch': (SWITCH, {'sides': 'state1', 'ends': 'state2'}),
       'witch-gun': (WITCH_GUN, {'angle': 'rotationAngle', 'fixed': 'rotationEnabled', 'every': 'actPeriod'}),
       'puzzle': (PUZZLE, {}), 'ball': (BALL, {})}
FLAGS = {'fixed': False, 'sides': True, 'ends': True}
THINGS = {**RUNES, **COLOURS, 'honeycomb': HONEYCOMB, 'fog': FOG, **{name: number for name, (number, _) in SET.items()}}

SPAWNS = {'enter air': 1, 'enter water': 2, 'enter fire': 3, 'enter earth': 4, 'enter pieces': 5, 'exit runes': 6, 'empty': 7,
          'enter stamps': 8, 'start stamp': 9, 'appear frogs': 10, 'enter balls': 11, 'exit balls': 12, 'enter butterflies': 13,
          'enter chests': 14, 'enter spirits': 15, 'start spirit': 16, 'appear dolls': 17}
SYMBOLS = {'o': 'cell', 'r': 'piece red', 'w': 'piece beige', 'y': 'piece yellow', 'g': 'piece green', 'b': 'piece blue',
           'p': 'piece purple', '1': 'cloud 1', '2': 'cloud 2', '3': 'cloud 3', '/': 'chain 1', 'x': 'chain 2', '#': 'chain 3',
           'i': 'ice 1', 'I': 'ice 2', 'f': 'fog', 'v': 'exit runes', '+': 'enter pieces'}

# A goal has the code of one of its things, or one of its own.
GOALS = {**COLOURS, **RUNES, 'bomb': BOMB, 'frog': FROG, 'spirit': SPIRIT, 'cloud': 106, 'chain': 110, 'ice': 112, 'basket': BASKET,
         'bee': BEE, 'honeycomb': HONEYCOMB, 'shot': 118, 'stamp': 123, 'amulet': 126, 'fog': FOG, 'puzzle': PUZZLE, 'flower': 140,
         'leaf': 150, 'coloured-cloud': COLOURED_CLOUD, 'butterfly': 170, 'treasure': 190, 'doll': DOLL, 'ball': BALL}
SHAPES = {'three': ('match3_comb', 3), 'four': ('match4_comb', 4), 'five': ('matchS_comb', 5),
          'corner': ('matchL_comb', 5), 'tee': ('matchT_comb', 5)}
# Where a level says how many there should be of what comes in during play.
KEEP = {**{name: ('ingridients', str(rune)) for name, rune in RUNES.items()}, 'balls': ('ingridients', str(BALL)),
        'spirits': ('ingridients', str(SPIRIT)), 'butterflies': ('ingridients', str(GOALS['butterfly'])), 'frogs': ('frogs',),
        'stamps': ('stamp',), 'dolls': ('voodoo',), **{f'time-{name}': ('timeBulbs', str(TIME + colour)) for name, colour in COLOURS.items()},
        **{f'chests-{name}': ('chest', str(colour)) for name, colour in COLOURS.items()}}


def pick(table, word, what):
    if word not in table:
        raise Fault(f'{word!r} is no {what}; there are {", ".join(map(str, table))}')
    return table[word]


def code(words):
    """The code of a piece or an obstacle: "frog red", "cloud 2", "cloud red"."""
    name, *more = words.split()[:2]
    if name in PIECES:
        return PIECES[name] + pick(COLOURS, *(more or ['']), 'colour')
    if name == 'cloud' and more and more[0] in COLOURS:
        return COLOURED_CLOUD + COLOURS[more[0]]
    if name in HITS:
        return pick(dict(enumerate(HITS[name], 1)), int(*(more or ['1'])), f'number of hits for {name}')
    return pick(THINGS, name, 'thing')


NAMES = {code(words): words for words in [f'{name} {colour}' for name in (*PIECES, 'cloud') for colour in COLOURS]
         + [f'{name} {n}' for name, hits in HITS.items() for n in range(1, 1 + len(hits))] + list(THINGS)}


def colour_of(piece):
    return piece % 10


def rank_of(piece):
    """SUPER for a super piece of any colour."""
    return piece - piece % 10


# --- the board: nine rows of nine, or a list of cells by number ------------------------------------------------------------

def grid(value=0):
    return [[value] * 9 for _ in range(9)]


def cells_of(level, layer):
    """(column, row, value) of everything in a layer."""
    return [(x, y, v) for y, row in enumerate(level.get(layer, [])) for x, v in enumerate(row) if v]


def index(x, y):
    return x + 9 * y


def cell_at(number):
    return number % 9, number // 9
