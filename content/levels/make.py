#!/usr/bin/env python3
"""Makes the game's level file from the drawings in this folder. README.md tells how to write them.

  make.py           checks all levels
  make.py FOLDER    and writes the level file for the packer"""
import itertools
import re
import sys
from pathlib import Path

import sources
from sources import Fault

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import CONTENT, bindings, compact, fill, hand_over, listed, load

COLOURS = dict(red=1, beige=2, yellow=3, green=4, blue=5, purple=6)
RUNES = dict(air=101, water=102, fire=103, earth=104)
SIDES = dict(up=(0, -1, 1), right=(1, 0, 2), left=(-1, 0, 3), down=(0, 1, 4))  # step, number of the door line

# What stands in a cell. Pieces have a colour, obstacles take hits.
PIECES = {'piece': 0, 'cross': 10, 'super': 20, 'burst': 30, 'line-h': 40, 'line-v': 50, 'time': 60, 'bomb': 70,
          'frog': 80, 'spirit': 90, 'silver': 2000, 'gold': 3000, 'stamp': 4000}
HITS = {'chain': (110, 109, 131), 'cloud': (106, 105, 130), 'flower': (144, 143, 142, 141), 'butterfly': (173, 172, 171),
        'stone': (193, 191), 'treasure': (194, 192), 'amulet': (124, 125)}
# Obstacles with settings of their own: code, and the words for the settings.
SET = {'gun': (113, {'angle': 'rotationAngle', 'fixed': 'rotationEnabled'}), 'basket': (115, {}), 'chest': (180, {}),
       'bee': (116, {'hits': 'lifeCount'}), 'hive': (122, {'every': 'period', 'hits': 'life'}), 'doll': (200, {}),
       'button': (119, {'sides': 'state1', 'ends': 'state2'}), 'switch': (120, {'sides': 'state1', 'ends': 'state2'}),
       'witch-gun': (121, {'angle': 'rotationAngle', 'fixed': 'rotationEnabled', 'every': 'actPeriod'}),
       'puzzle': (128, {}), 'ball': (201, {})}
FLAGS = {'fixed': False, 'sides': True, 'ends': True}
SPAWNS = {'enter air': 1, 'enter water': 2, 'enter fire': 3, 'enter earth': 4, 'enter pieces': 5, 'exit runes': 6, 'empty': 7,
          'enter stamps': 8, 'start stamp': 9, 'appear frogs': 10, 'enter balls': 11, 'exit balls': 12, 'enter butterflies': 13,
          'enter chests': 14, 'enter spirits': 15, 'start spirit': 16, 'appear dolls': 17}
SYMBOLS = {'o': 'cell', 'r': 'piece red', 'w': 'piece beige', 'y': 'piece yellow', 'g': 'piece green', 'b': 'piece blue',
           'p': 'piece purple', '1': 'cloud 1', '2': 'cloud 2', '3': 'cloud 3', '/': 'chain 1', 'x': 'chain 2', '#': 'chain 3',
           'i': 'ice 1', 'I': 'ice 2', 'f': 'fog', 'v': 'exit runes', '+': 'enter pieces'}
GOALS = {**COLOURS, **RUNES, 'bomb': 70, 'frog': 80, 'spirit': 90, 'cloud': 106, 'chain': 110, 'ice': 112, 'basket': 115,
         'bee': 116, 'honeycomb': 117, 'shot': 118, 'stamp': 123, 'amulet': 126, 'fog': 127, 'puzzle': 128, 'flower': 140,
         'leaf': 150, 'coloured-cloud': 160, 'butterfly': 170, 'treasure': 190, 'doll': 200, 'ball': 201}
SHAPES = {'three': ('match3_comb', 3), 'four': ('match4_comb', 4), 'five': ('matchS_comb', 5),
          'corner': ('matchL_comb', 5), 'tee': ('matchT_comb', 5)}
KEEP = {**{k: ('ingridients', str(v)) for k, v in RUNES.items()}, 'balls': ('ingridients', '201'), 'spirits': ('ingridients', '90'),
        'butterflies': ('ingridients', '170'), 'frogs': ('frogs',), 'stamps': ('stamp',), 'dolls': ('voodoo',),
        **{f'time-{k}': ('timeBulbs', str(60 + v)) for k, v in COLOURS.items()},
        **{f'chests-{k}': ('chest', str(v)) for k, v in COLOURS.items()}}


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
        return 160 + COLOURS[more[0]]
    if name in HITS:
        return pick(dict(enumerate(HITS[name], 1)), int(*(more or ['1'])), f'number of hits for a {name}')
    return pick({**RUNES, **COLOURS, 'honeycomb': 117, **{k: v[0] for k, v in SET.items()}}, name, 'thing')


# --- from text to the game's description ---------------------------------------------------------------------------------

def grid(value=0):
    return [[value] * 9 for _ in range(9)]


def walk(x, y, steps):
    """The cells of a way, its first one included."""
    cells = [(x, y)]
    for s in steps:
        dx, dy, _ = pick(SIDES, s, 'direction')
        cells.append((cells[-1][0] + dx, cells[-1][1] + dy))
    if any(not (0 <= x < 9 and 0 <= y < 9) for x, y in cells):
        raise Fault('a way leaves the board')
    return cells


def entry(name, x, y, words):
    """The settings of one obstacle: colours with numbers, and the words of SET."""
    number, options = SET[name]
    e, rest = {'id': number, 'x': x, 'y': y}, list(words)
    if name == 'ball':
        return e | {'config': [{'x': x, 'y': y} for x, y in walk(x, y, rest)]}
    if name == 'puzzle':
        e |= {'view': pick(dict(any=1, bottle=2, butterfly=3, flower=4), rest.pop(0), 'look of a puzzle'), 'fruits': {}}
        for petal in range(1, 9):
            if len(rest) < 2:
                raise Fault('a puzzle needs a colour and a number for each of its eight petals')
            e['fruits'][str(petal)] = {str(pick(COLOURS, rest.pop(0), 'colour')): int(rest.pop(0))}
    while rest:
        word = rest.pop(0)
        if word in FLAGS and word in options:
            e[options[word]] = FLAGS[word]
        elif not rest:
            raise Fault(f'{name}: a number is missing after {word}')
        elif word in options:
            e[options[word]] = int(rest.pop(0))
        elif name == 'witch-gun':
            bullet = 127 if word == 'fog' else 153 - int(rest.pop(0)) if word == 'leaves' else code(f'{word} {rest.pop(0)}')
            e[str(bullet)] = int(rest.pop(0))
        else:
            e[str(pick(COLOURS, word, f'setting of a {name}'))] = int(rest.pop(0))
    return e


def put(level, x, y, words):
    """One thing into one cell."""
    name, *more = words.split()

    def mark(layer, value):
        at = level.setdefault(layer, grid())
        if at[y][x] not in (0, value):
            raise Fault(f'two things at column {x + 1}, row {y + 1}')
        at[y][x] = value

    if name in ('ice', 'door'):
        mark({'ice': 'ices', 'door': 'doors'}[name], int(more[0]) if name == 'ice' else 1)
    elif name == 'fog':
        level.setdefault('fogs', []).append(x + 9 * y)
    elif name == 'leaves':
        level.setdefault('maples', {}).setdefault(str(153 - int(more[0])), []).append(x + 9 * y)
    elif name in ('enter', 'exit', 'appear', 'start', 'empty'):
        mark('spawns', pick(SPAWNS, ' '.join([name, *more[:1]]), 'place of coming and going'))
        if more[:1] == ['balls']:
            way = {'config': [{'x': x, 'y': y} for x, y in walk(x, y, more[1:])]} if name == 'enter' else \
                {'rotation': pick(dict(up=0, right=90, down=180, left=270), more[1], 'direction')}
            level.setdefault('ballDrop', []).append({'id': level['spawns'][y][x], 'x': x, 'y': y} | way)
    elif name in PIECES:
        mark('fruits', code(words))
        if name == 'bomb' and more[1:]:
            level.setdefault('elementsConfig', []).append({'id': code(words), 'x': x, 'y': y, 'lifeCount': int(more[1])})
    elif name not in ('cell', 'tray', 'platform'):
        mark('cells', code(words))
        if name in SET and name != 'doll':
            level.setdefault('elementsConfig', []).append(entry(name, x, y, more))
    if level['ground'][y][x] == 0:
        level['ground'][y][x] = {'tray': 2, 'platform': 107}.get(name, 1)


def areas(cells):
    """Cells that touch each other, group by group."""
    left = sorted(cells)
    while left:
        area = [left.pop(0)]
        for x, y in area:
            for n in [(x + dx, y + dy) for dx, dy, _ in SIDES.values()]:
                if n in left:
                    left.remove(n)
                    area.append(n)
        yield area


def join(level, cells, words):
    """What the cells of one symbol have in common."""
    name, *more = words.split()
    if name == 'ice':  # freed together
        for area in areas(cells):
            if len(area) > 1:
                (x, y), *_ = area
                level.setdefault('icesConfig', []).append({'x': x, 'y': y, 'union': sorted(x + 9 * y for x, y in area)})
    elif name == 'door':  # closed on all sides, or on those that are named
        colour = pick(COLOURS, more[0], 'colour')
        for x, y in sorted(cells, key=lambda c: c[::-1]):
            lines = {str(n): colour for side, (dx, dy, n) in SIDES.items() if (side in more if more[1:] else (x + dx, y + dy) not in cells)}
            if lines:
                level.setdefault('doorsConfig', []).append({'x': x, 'y': y, 'lines': lines})
            else:
                level['doors'][y][x] = 0
    elif name == 'platform':  # the first cell leads
        (x, y), *others = cells
        e = {'x': x, 'y': y, 'period': 1, 'speed': 1}
        while len(more) > 2 and more[-2] in ('every', 'steps'):
            e['period' if more[-2] == 'every' else 'speed'] = int(more[-1])
            more = more[:-2]
        if more[-1] in ('round', 'once'):
            e['circleMove' if more.pop() == 'round' else 'endPoint'] = True
        e['path'] = [x + 9 * y for x, y in walk(x, y, more)[1:]]
        level.setdefault('groundConfig', []).append(e | ({'slaves': [x + 9 * y for x, y in others]} if others else {}))


def roads(level):
    """The ground under the ways of the balls."""
    ends = {}
    for e in level.get('elementsConfig', []) + level.get('ballDrop', []):
        way = [(c['x'], c['y']) for c in e.get('config', [])]
        for (x, y), (u, v) in zip(way, way[1:]):
            ends.setdefault((x, y), set()).add((u - x, v - y))
            ends.setdefault((u, v), set()).add((x - u, y - v))
    if ends:
        turn = [(1, 0), (0, 1), (-1, 0), (0, -1)]
        kinds = {**{frozenset([t]): 120 + i for i, t in enumerate(turn)}, frozenset(turn[::2]): 13, frozenset(turn[1::2]): 14,
                 **{frozenset([t, turn[(i + 1) % 4]]): 110 + i for i, t in enumerate(turn)}}
        level['ballGround'] = grid(10)
        for (x, y), to in ends.items():
            level['ballGround'][y][x] = kinds.get(frozenset(to), 15)


def numbers(text, what):
    """ "red 20, cloud 6" as pairs."""
    for part in text.split(','):
        words = part.split()
        if len(words) < 2 or not words[-1].isdigit():
            raise Fault(f'{what}: a number is missing in {part.strip()!r}')
        yield words[:-1], int(words[-1])


def compile_level(number, lines):
    """The description of the lines under a level's title."""
    rows = [line.split() for line in lines[-9:]]
    said, things = {}, dict(SYMBOLS)
    for line in lines[:-9]:
        word, _, rest = line.partition(' ')
        if re.fullmatch('[A-HJ-Z]', word):
            things[word] = rest.strip()
        elif word in ('keep', 'step'):
            said.setdefault(word, []).append(rest.strip())
        else:
            said[word] = rest.strip()
    if strange := set(said) - set('wins careless moves time goals colours boss attack bombs keep stars step'.split()):
        raise Fault(f'unknown {", ".join(strange)}; or the drawing has no nine rows')
    if any(len(w) != 9 or len(r) != len(rows[0]) for r in rows for w in r) or len(rows) < 9:
        raise Fault('the drawing needs nine rows of nine')

    level = {'gameType': 'move', 'scoreTargets': [], 'skin': 0, 'victory': {}, 'ingridients': {}, 'domino': {}, 'elementsChances': {},
             'ground': grid(), 'spawns': grid()}
    for limit, key in (('moves', 'moveLimit'), ('time', 'timeLimit')):
        if limit in said:
            level[key] = int(said[limit])
    for word in said.get('colours', '').split():
        name, _, weight = word.partition('*')
        weight = float(weight or 1)
        level['elementsChances'][str(code(name if name in COLOURS else name.replace('-', ' ')))] = int(weight) if weight == int(weight) else weight

    # the board; every symbol that lies on a cell adds something to it
    cells = {}
    for drawing in range(len(rows[0])):
        for y in range(9):
            for x, symbol in enumerate(rows[y][drawing]):
                if symbol != '.':
                    cells.setdefault(symbol, []).append((x, y))
                    if drawing and not level['ground'][y][x]:
                        raise Fault(f'{symbol} lies where no cell is: column {x + 1}, row {y + 1}')
                    put(level, x, y, pick(things, symbol, 'symbol of this level'))
    for symbol, where in cells.items():
        join(level, where, things[symbol])
    roads(level)
    for x in range(9):  # new pieces come in at the top of every column
        top = next((y for y in range(9) if level['ground'][y][x]), None)
        if top is not None and not level['spawns'][top][x]:
            level['spawns'][top][x] = 5

    # what is to be done
    needed, extra = 0, 0
    for words, n in numbers(said.get('goals', ''), 'goals'):
        if words[0] in SHAPES:
            shape, size = SHAPES[words[0]]
            level['domino'].setdefault('combinations', []).append(
                {'id': pick(COLOURS, words[1], 'colour') if words[1:] else 0, 'type': shape, 'amount': n})
            level['victoryScore'] = level.get('victoryScore', 0) + 100 * size * n
        else:
            goal = code(' '.join(words)) if words[1:] or words[0] in PIECES and words[0] not in GOALS else pick(GOALS, words[0], 'goal')
            level['victory'][str(goal)] = n
            needed, extra = needed + n, extra + n * (goal < 70)
    if 'boss' in said:
        level |= {'gameType': 'boss', 'bossHitPoints': int(said['boss']), 'bossAttack': [
            127 if a.strip() == 'fog' else 153 - int(a.split()[1]) if 'leaves' in a else code(a) for a in said.get('attack', '').split(',') if a.strip()]}
        level['victory'] = {k: level['bossHitPoints'] for k in level['victory']}
    elif 'combinations' in level['domino']:
        level['gameType'] = 'domino'
    elif 'time' in said:
        level['gameType'] = 'time'
    elif {'101', '102', '103', '104'} & set(level['victory']):
        level['gameType'] = 'comb'
    if 'bombs' in said:
        level['bombsConfig'] = dict(zip(('maxBomb', 'quantity'), map(int, said['bombs'].split())))
    for line in said.get('keep', []):
        name, n, *more = line.split()
        home = level
        for key in pick(KEEP, name, 'thing to keep on the board'):
            home = home.setdefault(key, {})
        home |= {'min': int(n), 'period': 0}
        home |= {{'every': 'interval'}.get(k, k): int(v) for k, v in zip(more[::2], more[1::2])}
    if 'chest' in level:
        for c in COLOURS.values():
            level['chest'].setdefault(str(c), {'min': 0, 'max': 1, 'period': 0})

    # Pieces go on counting when the goals are met, obstacles do not: the fewer pieces, the less there is to gain for the stars.
    share = 1 if level['gameType'] in ('boss', 'domino') else extra / max(needed, 1)
    level['scoreTargets'] = [int(n) for n in said['stars'].split()] if 'stars' in said else [100, *(100 + 5 * round(n * share / 5) for n in (50, 100))]
    teach(level, number, said.get('step', []))
    return level


# --- the steps of the tutorial -------------------------------------------------------------------------------------------

MOST_STEPS = 6
LIT, TOUCH, POINT, FIRST = 1, 2, 3, 4  # the codes of a step's cells; 0 stays dark
ABOVE, BELOW = 1, 2  # where Mirel stands
PANELS = dict(goals='goals', moves='limit', clock='limit', boss='boss')
TOKENS = {fill(e['name'], values) for e in listed('texts') for values in bindings(e['pattern'])}
BOOSTER_LEVELS = {b['name']: 1000 + int(b['need']) for b in load(CONTENT / 'config/boosters.json').values() if 17 <= int(b['id']) <= 20}


def named(cell):
    return f'{"abcdefghi"[cell[0]]}{cell[1] + 1}'


def places(level, words):
    """The cells of words like "e5" and "c4-d6", in their order."""
    cells = []
    for word in words:
        if not re.fullmatch('[a-i][1-9](-[a-i][1-9])?', word):
            raise Fault(f'{word!r} is no cell')
        (left, top), (right, bottom) = ((ord(corner[0]) - ord('a'), int(corner[1]) - 1) for corner in (word[:2], word[-2:]))
        inside = [(x, y) for x, y, _ in cells_of(level, 'ground') if left <= x <= right and top <= y <= bottom]
        if not inside:
            raise Fault(f'the board has no cell at {word}')
        cells += inside
    return cells


def matched(board, cell):
    """The lines of three or more through a cell of {cell: code of its piece}. Spirits alone make none."""
    found = set()
    for dx, dy in ((1, 0), (0, 1)):
        line = {cell}
        for way in (-1, 1):
            x, y = cell
            while board.get((x := x + way * dx, y := y + way * dy), 0) % 10 == board[cell] % 10:
                line.add((x, y))
        if len(line) > 2 and any(board[c] // 10 != 9 for c in line):
            found |= line
    return found


def forced(level, action, cells):
    """The cells that a forced move clears. It must work, and alike, whatever fills the cells that are not drawn."""
    things = {(x, y): v for x, y, v in cells_of(level, 'cells')}
    covered = {(i % 9, i // 9) for i in sum(level.get('maples', {}).values(), level.get('fogs', []))}
    covered |= {c for c, v in things.items() if v not in (109, 110)}
    drawn = {(x, y): v for x, y, v in cells_of(level, 'fruits') if (x, y) not in covered}
    ground = {(x, y): v for x, y, v in cells_of(level, 'ground')}
    if 2 in ground.values() or any(v == 7 for *_, v in cells_of(level, 'spawns')):
        raise Fault('the pieces of this level fall before the first move')
    if len(set(cells)) != len(cells) or len(cells) != (2 if action in ('swap', 'tornado') else 1):
        raise Fault(f'the wrong number of cells for {action}')
    for cell in cells:
        if cell not in drawn or cell in things:
            raise Fault(f'no drawn piece is free to move at {named(cell)}')

    def swapped(board):
        return matched(board | {cells[0]: board[cells[1]], cells[1]: board[cells[0]]}, cells[1])

    match = set(cells)
    if len(cells) == 2:
        (u, v), (x, y) = cells
        if action == 'swap' and abs(x - u) + abs(y - v) != 1:
            raise Fault(f'{named(cells[0])} and {named(cells[1])} are no neighbours')
        if action == 'tornado' or any(drawn[c] // 10 != 2 for c in cells):  # two supers need no match
            match = swapped(drawn)
            if not match:
                raise Fault(f'the piece of {named(cells[0])} makes no match at {named(cells[1])}')
            # The game never starts with a match, so not every filling can happen.
            open_cells = [c for c in ground if c not in drawn and c not in covered and (c[0] == x or c[1] == y)]
            for more in (*itertools.combinations(open_cells, 1), *itertools.combinations(open_cells, 2)):
                board = drawn | dict.fromkeys(more, drawn[cells[0]] % 10)
                if not any(matched(board, c) for c in more) and swapped(board) != match:
                    raise Fault(f'chance could make the match larger; draw another colour at {" or ".join(map(named, more))}')
    if any(level.get('doors', grid())[y][x] for x, y in match | set(cells)):
        raise Fault('a door may stand in the way')
    return match


def compile_step(level, number, clauses, taken):
    """(cells, items of the screen, what its move clears) of a step. `taken` is what the moves before it have cleared."""
    cells, items, cleared = {}, {}, set()
    actions = [word for word, *_ in clauses if word in ('swap', 'aim', *BOOSTER_LEVELS)]
    if len(actions) > 1:
        raise Fault('a step asks for one thing only')
    for word, *more in clauses:
        if word == 'show':
            items |= {PANELS[w]: True for w in more if w in PANELS}
            cells = dict.fromkeys(places(level, [w for w in more if w not in PANELS]), LIT) | cells
        elif word == 'point' and not actions:
            cells |= dict.fromkeys(places(level, more), POINT)
        elif word == 'find':
            items.setdefault('pieces', []).append(code(' '.join(more)))
        elif word == 'aim':
            if not any(level['fruits'][y][x] in (24, 25) for x, y in taken):
                raise Fault('no green or blue super was matched that could be aimed')
            cells |= dict.fromkeys(places(level, ['a1-i9']), TOUCH)
        elif word in actions:
            if taken:
                raise Fault('only the first move can be forced: what falls after it is chance')
            if word != 'swap':
                items[word] = True
                if number < BOOSTER_LEVELS[word]:
                    raise Fault(f'the {word} is locked until level {BOOSTER_LEVELS[word]}')
            touched = places(level, more)
            cleared = forced(level, word, touched)
            cells = dict.fromkeys(cleared, LIT) | cells | dict(zip(touched, (FIRST, TOUCH)))
        else:
            raise Fault(f'{word!r} has no place in this step')
    if 'boss' in items and level['gameType'] != 'boss':
        raise Fault('there is no boss to show')
    if items.keys() & PANELS.values() and items.keys() & BOOSTER_LEVELS:
        raise Fault('Mirel would cover either the panel or the boosters')
    return cells, items, cleared


def teach(level, number, lines):
    """Adds the tutorial's keys for the lines "step TOKEN, swap e6 e5, show goals"."""
    if len(lines) > MOST_STEPS:
        raise Fault(f'more than {MOST_STEPS} steps')
    taken = set()
    for n, line in enumerate(lines, 1):
        token, *clauses = (part.strip() for part in line.split(','))
        try:
            if token not in TOKENS:
                raise Fault(f'there is no text {token!r}')
            cells, items, cleared = compile_step(level, number, [clause.split() for clause in clauses], taken)
        except Fault as fault:
            raise Fault(f'step {n}: {fault}') from None
        taken |= cleared
        level['helper_character_hint'] = True
        level.setdefault('helper_cat', {})[str(n)] = BELOW if items.keys() & PANELS.values() else ABOVE
        if items:
            level.setdefault('helper_elementsGUI', {})[str(n)] = items
        level[f'helper_step{n}_text'] = token
        level[f'suggestCord_step{n}'] = [[cells.get((x, y), 0) for x in range(9)] for y in range(9)]


# --- what makes a level impossible ---------------------------------------------------------------------------------------

INVENTORY = {fill(e['key'], values): e for e in listed('levels') if not e['elements'] for values in bindings(e['pattern'])}
LEAST_VARIETY = 3.5


def cells_of(level, layer):
    return [(x, y, v) for y, row in enumerate(level.get(layer, [])) for x, v in enumerate(row) if v]


def supply(level):
    """The most that a level can give of every goal; what it gives without end is 1000."""
    found = {}

    def add(goal, n=1):
        found[goal] = found.get(goal, 0) + n

    chances = {int(k) for k, v in level['elementsChances'].items() if v > 0}
    things = [v for layer in ('fruits', 'cells', 'ground') for _, _, v in cells_of(level, layer)]
    shot = {int(k) for e in level.get('elementsConfig', []) if e['id'] == 121 for k in e if k.isdigit()} | set(level.get('bossAttack', []))
    spawns = [v for _, _, v in cells_of(level, 'spawns')]
    for c in range(1, 7):
        add(c, 1000 * (c in chances) + sum(v < 100 and v % 10 == c or v // 1000 > 1 and v % 1000 == c for v in things))
        for rank in (10, 20, 30, 40, 50):
            add(rank + c, 1000 * (c in chances))
        for rank in (60, 70, 80, 90):
            add(rank + c, 1000 * (rank + c in chances | shot or str(rank + c) in level.get('timeBulbs', {})) + things.count(rank + c))
            add(rank, found[rank + c])
    for codes, goal in (((106, 105, 130), 106), ((110, 109, 131), 110), ((141, 142, 143, 144), 140), ((171, 172, 173), 170),
                        (range(160, 167), 160), ((192, 194), 190), ((200,), 200), ((201,), 201), ((115,), 115), ((116,), 116), ((128,), 128),
                        (range(4001, 4007), 123), ((101,), 101), ((102,), 102), ((103,), 103), ((104,), 104)):
        add(goal, sum(v in codes for v in things) + 1000 * bool(set(codes) & shot))
    for spawn, goal, home in ((10, 80, 'frogs'), (15, 90, '90'), (11, 201, '201'), (1, 101, '101'), (2, 102, '102'),
                              (3, 103, '103'), (4, 104, '104'), (8, 123, 'stamp'), (17, 200, 'voodoo')):
        settings = level.get(home) or level['ingridients'].get(home) or {}
        if spawn in spawns and settings.get('min'):
            add(goal, settings.get('max', 0) if goal in (90, 123, 170, 200) else 1000)
    butterflies = level['ingridients'].get('170', {})  # those that are drawn count towards the most
    if chances & {171, 172, 173} and butterflies.get('min'):
        found[170] = max(found[170], butterflies.get('max', 0))
    add(123, spawns.count(9))
    add(90, spawns.count(16))
    add(127, len(level.get('fogs', [])) + 1000 * (127 in shot))  # it grows only while nobody clears it
    add(150, sum((153 - int(k)) * len(v) for k, v in level.get('maples', {}).items()) + 1000 * bool({150, 151, 152} & shot))
    joined = [i for e in level.get('icesConfig', []) for i in e['union']]
    add(112, len(level.get('icesConfig', [])) + sum(x + 9 * y not in joined for x, y, _ in cells_of(level, 'ices')))
    add(118, 1000 * (113 in things))
    add(116, 1000 * (122 in things))
    add(117, things.count(117) + 1000 * (122 in things))  # a bee can be caught before it has left any
    add(126, 1000 if {124, 125} & chances else things.count(124) // 9 + things.count(125) // 3)
    return found


def unfillable(level):
    """Cells that no piece can ever reach."""
    ground = {(x, y): v for x, y, v in cells_of(level, 'ground')}
    ground |= {c: 1 for c, v in ground.items() if v == 107}
    forever = {(x, y) for x, y, v in cells_of(level, 'cells') if v in (113, 120, 121, 201)}
    if not any(v == 113 for *_, v in cells_of(level, 'cells')):
        forever |= {(x, y + d) for x, y, v in cells_of(level, 'cells') if v == 122 for d in (0, 1)}
    enter = {(x, y) for x, y, v in cells_of(level, 'spawns') if v in (1, 2, 3, 4, 5, 8, 11, 13, 14, 15)}
    reached, before = {c for c in enter if c not in forever}, None
    while before != len(reached):
        before = len(reached)
        for x, y in ground:
            above = next(((x, r) for r in range(y - 1, -1, -1) if (x, r) in ground), None)
            if (x, y) not in forever | reached:
                closed = above in forever or above and ground[above] == 2 or above and above not in reached
                sources = [(x - 1, y - 1), (x + 1, y - 1)] if closed else [above]
                if any(s in reached and ground[s] != 2 for s in sources if s):
                    reached.add((x, y))
    return sorted(set(ground) - reached - forever - set(level.get('voodooSpawns', [])))


def untouched(level):
    """Obstacles that no match can reach, on a level without guns."""
    things = {(x, y): v for x, y, v in cells_of(level, 'cells')}
    ground = {(x, y) for x, y, _ in cells_of(level, 'ground') if things.get((x, y)) not in (113, 119, 120, 121, 122, 128, 201)}
    lines = {(x + i * dx, y + i * dy) for x, y in ground for dx, dy in ((1, 0), (0, 1)) for i in range(3)
             if {(x + j * dx, y + j * dy) for j in range(3)} <= ground}
    beside = {(x + dx, y + dy) for x, y in lines for dx, dy, _ in SIDES.values()}
    if 113 not in things.values():
        for (x, y), v in things.items():
            if v in (109, 110, 131) and (x, y) not in lines or v in (105, 106, 115, 130, *range(141, 145), *range(161, 167), *range(191, 195)) and (x, y) not in beside:
                yield x, y
        yield from ((i % 9, i // 9) for i in sum(level.get('maples', {}).values(), level.get('fogs', [])) if (i % 9, i // 9) not in beside)
        yield from ((x, y) for x, y, _ in cells_of(level, 'ices') if (x, y) not in lines)


def stranded(level):
    """The lead cells of the platforms that never get round their way: firm ground, the edge or another platform is in it."""
    firm = {(x, y) for x, y, v in cells_of(level, 'ground') if v != 107}
    platforms = {}
    for e in level.get('groundConfig', []):
        x, y = e['x'], e['y']
        way = [(i % 9 - x, i // 9 - y) for i in e['path']]
        back = [] if e.get('endPoint') else [(0, 0)] if e.get('circleMove') else [*way[-2::-1], (0, 0)]
        cells = [(x, y), *((i % 9, i // 9) for i in e.get('slaves', []))]
        platforms[x, y] = [{(u + dx, v + dy) for u, v in cells} for dx, dy in [(0, 0), *way, *back]]
    for _ in range(sum(map(len, platforms.values()))):
        for lead, stops in platforms.items():
            taken = firm.union(*(others[0] for other, others in platforms.items() if other != lead))
            if stops[1:] and not stops[1] & taken and all(0 <= x < 9 and 0 <= y < 9 for x, y in stops[1]):
                stops.pop(0)
    return [lead for lead, stops in platforms.items() if stops[1:]]


def variety(level):
    """How many kinds of pieces there would be if all came equally often and matched as easily as they do."""
    weights = {}
    for key, weight in level['elementsChances'].items():
        kind = int(key) % 10 if int(key) < 100 else int(key)
        if kind < 7 or kind in (124, 125):
            weights[kind] = weights.get(kind, 0) + weight
    return sum(weights.values()) ** 2 / (sum(w * w for w in weights.values()) or 1)


def door_faults(level):
    """A button opens the doors of its first colour, on the sides that it is set to; a switch all doors of its colours."""
    names = {str(v): k for k, v in COLOURS.items()}
    doors = {(str(colour), line in '23') for e in level.get('doorsConfig', []) for line, colour in e['lines'].items()}
    opened = set()
    for e in level.get('elementsConfig', []):
        if e['id'] in (119, 120):
            colours = sorted(k for k in e if k in names)[:1 if e['id'] == 119 else None] or names
            upright = {True, False} if e['id'] == 120 or e.get('state1') and e.get('state2') else {bool(e.get('state1'))}
            opens = doors & set(itertools.product(colours, upright))
            opened |= {colour for colour, _ in opens}
            if not opens:
                yield f'the button at column {e["x"] + 1}, row {e["y"] + 1} opens nothing'
    for colour in sorted({colour for colour, _ in doors} - opened):
        yield f'nothing opens the {names[colour]} doors'


def faults(level):
    """Everything that is wrong with a description, in words."""
    for key in level:
        if not any(re.split(r'[.\[]', k)[0] == key for k in INVENTORY):
            yield f'the game knows no {key}'
    for key in ('ground', 'cells', 'fruits', 'spawns', 'doors', 'ices', 'ballGround'):
        allowed = [(v['value'], v['to'] or v['value']) for v in INVENTORY[key]['values']]
        for x, y, v in cells_of(level, key):
            if not any(a <= v <= b for a, b in allowed):
                yield f'{key} has {v} at column {x + 1}, row {y + 1}'
    colours = [k for k, v in level['elementsChances'].items() if int(k) in range(1, 7) and v > 0]
    if variety(level) < LEAST_VARIETY:
        yield 'too few colours: what falls would match on and on'
    if not level.get('timeLimit' if level['gameType'] == 'time' else 'moveLimit', 0) > 0:
        yield 'no moves and no time'
    if sorted(level['scoreTargets']) != level['scoreTargets'] or len(level['scoreTargets']) != 3:
        yield 'the stars need three rising numbers'
    goals, given = level['victory'], supply(level)
    combinations = level['domino'].get('combinations', [])
    if not 1 <= len(goals) + len(combinations) <= (3 if combinations else 4):
        yield 'the panel shows one to four goals, and three beside the points of combinations'
    for goal, n in goals.items():
        most = given.get(int(goal), 0)
        if most < (1 if level['gameType'] == 'boss' else n):
            yield f'goal {goal} asks for {n}, the board gives {most}'
    for c in level['domino'].get('combinations', []):
        if c['id'] and str(c['id']) not in colours:
            yield f'colour {c["id"]} is to be combined, but never comes'
    for x, y in unfillable(level):
        yield f'nothing can ever fill column {x + 1}, row {y + 1}'
    for x, y in stranded(level):
        yield f'the way of the platform at column {x + 1}, row {y + 1} is blocked'
    for x, y in untouched(level):
        yield f'no match can touch column {x + 1}, row {y + 1}'

    # things and the settings they live on
    entries = {(e['x'], e['y']): e for e in level.get('elementsConfig', [])}
    for x, y, v in cells_of(level, 'cells'):
        e, where = entries.get((x, y), {}), f'at column {x + 1}, row {y + 1}'
        if v in (115, 119, 180) and not any(k in '123456' for k in e):
            yield f'{v} {where} has no colour'
        fed_with = {str(v - 160)} if 161 <= v <= 166 else {k for part in (e, *e.get('fruits', {}).values()) for k in part if k in '123456'}
        for colour in sorted(fed_with - set(colours)):
            yield f'{v} {where} waits for colour {colour}, which never comes'
        if v == 201 and len(e.get('config', [])) < 2:
            yield f'the ball {where} has no way to go'
        if v in (122, 128):
            under = [(x, y + 1)] if v == 122 else [(x + 1, y), (x, y + 1), (x + 1, y + 1)]
            if any(b > 8 or a > 8 or not level['ground'][b][a] or level['cells'][b][a] or level.get('fruits', grid())[b][a] for a, b in under):
                yield f'{v} {where} needs more room'
    yield from door_faults(level)
    for (x, y), e in entries.items():
        if e['id'] not in (level.get('cells', grid())[y][x], level.get('fruits', grid())[y][x]):
            yield f'settings without their thing at column {x + 1}, row {y + 1}'
    codes = {int(k) for k in level['elementsChances']} | set(level.get('bossAttack', [])) | {v for *_, v in cells_of(level, 'fruits')}
    if codes & set(range(70, 77)) and 'bombsConfig' not in level:
        yield 'bombs need the line "bombs"'
    spawns = {v for *_, v in cells_of(level, 'spawns')}
    for spawn, home in ((10, 'frogs'), (14, 'chest'), (15, '90'), (17, 'voodoo'), (8, 'stamp'), (1, '101'), (2, '102'), (3, '103'), (4, '104')):
        if spawn in spawns and not (level.get(home) or level['ingridients'].get(home)):
            yield f'spawns {spawn} need a line "keep"'
    kinds = {171, 172, 173} & {int(k) for k in level['elementsChances']}
    kept = level['ingridients'].get('170', {})
    if (kinds or kept or 13 in spawns) and not (kinds and kept.get('min') and kept.get('max')):
        yield 'butterflies come only with one among the colours, and a line "keep butterflies" with its "max"'
    if set(goals) & {'101', '102', '103', '104'} and 6 not in spawns:
        yield 'runes have no exit'
    for x, y, v in cells_of(level, 'spawns'):
        if v == 6 and any(level['ground'][r][x] for r in range(y + 1, 9)):
            yield f'the exit at column {x + 1} is not at the bottom'

    # pieces of the author that would vanish at once, or never
    look = {(x, y): v % 10 for x, y, v in cells_of(level, 'fruits')}
    for colour in {str(c) for c in look.values()} - set(colours):
        yield f'pieces of colour {colour} stand there, but none follow'
    for (x, y), c in look.items():
        for dx, dy in ((1, 0), (0, 1)):
            if look.get((x + dx, y + dy)) == look.get((x + 2 * dx, y + 2 * dy)) == c:
                yield f'three of a kind from column {x + 1}, row {y + 1}'


# --- all levels ----------------------------------------------------------------------------------------------------------

PLACE = 15  # levels, in either world; a mine's begin at 10001


def ends_place(number):
    return number < 10000 and number % 1000 % PLACE == 0


def levels(folder=sources.HERE):
    """(source, description) of every level, by number; stops the program if any is broken."""
    wrong, made = [], []
    for source in sources.read(wrong.append, folder):
        title = f'{source.number} {source.name}'
        if made and made[-1][0].number == source.number:
            wrong.append(f'{title}: there twice')
        try:
            level = compile_level(source.number, source.lines)
            wrong += [f'{title}: {fault}' for fault in faults(level)]
            if ends_place(source.number) and level['gameType'] != 'boss':
                wrong.append(f'{title}: a place ends with a boss, or nobody celebrates it')
            made.append((source, level))
        except (Fault, ValueError, IndexError) as fault:
            wrong.append(f'{title}: {fault}')
    if wrong:
        sys.exit('\n'.join(wrong))
    return made


def main(folder=None):
    made = {source.number: level for source, level in levels()}
    if folder:
        hand_over(folder, {'config/levels_android.json': compact(made)})
    else:
        print(len(made), 'levels are sound')


if __name__ == '__main__':
    main(*sys.argv[1:])
