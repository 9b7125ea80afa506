"""From the lines of a drawn level to the description that the game reads."""
import re

from codes import (BOMB, CELL, COLOURS, FLAGS, GOALS, KEEP, PIECES, PLATFORM, ROADS, RUNES, SET, SHAPES, SIDES,
                   SPAWNS, SYMBOLS, TRAY, code, grid, index, pick)
from sources import Fault

SETTINGS = set('wins careless moves time goals colours boss attack bombs keep stars step'.split())


def compile_level(lines):
    """The description of the lines under a level's title, without the steps of its tutorial."""
    rows = [line.split() for line in lines[-9:]]
    said, keeps, things = {}, [], dict(SYMBOLS)
    for line in lines[:-9]:
        word, _, rest = line.partition(' ')
        if re.fullmatch('[A-HJ-Z]', word):
            things[word] = rest.strip()
        elif word == 'keep':
            keeps.append(rest.split())
        else:
            said[word] = rest.strip()
    if strange := set(said) - SETTINGS:
        raise Fault(f'unknown {", ".join(strange)}; or the drawing has no nine rows')
    if any(len(w) != 9 or len(r) != len(rows[0]) for r in rows for w in r) or len(rows) < 9:
        raise Fault('the drawing needs nine rows of nine')

    level = {'gameType': 'move', 'scoreTargets': [], 'skin': 0, 'victory': {}, 'ingridients': {}, 'domino': {},
             'elementsChances': chances(said.get('colours', '')), 'ground': grid(), 'spawns': grid()}
    for limit, key in (('moves', 'moveLimit'), ('time', 'timeLimit')):
        if limit in said:
            level[key] = int(said[limit])
    draw(level, rows, things)
    level['gameType'], gain = ask(level, said)
    if 'bombs' in said:
        level['bombsConfig'] = dict(zip(('maxBomb', 'quantity'), map(int, said['bombs'].split())))
    keep(level, keeps)
    level['scoreTargets'] = [int(n) for n in said['stars'].split()] if 'stars' in said else \
        [100, *(100 + 5 * round(n * gain / 5) for n in (50, 100))]
    return level


def chances(words):
    """{code: weight} of "red yellow*2 bomb-red"."""
    weights = {}
    for word in words.split():
        name, _, weight = word.partition('*')
        weight = float(weight or 1)
        weights[str(code(name.replace('-', ' ')))] = int(weight) if weight == int(weight) else weight
    return weights


# --- the board -----------------------------------------------------------------------------------------------------------

def draw(level, rows, things):
    """Every symbol that lies on a cell adds something to it."""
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
    lay_roads(level)
    for x in range(9):  # new pieces come in at the top of every column
        top = next((y for y in range(9) if level['ground'][y][x]), None)
        if top is not None and not level['spawns'][top][x]:
            level['spawns'][top][x] = SPAWNS['enter pieces']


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
        level.setdefault('fogs', []).append(index(x, y))
    elif name == 'leaves':
        level.setdefault('maples', {}).setdefault(str(code(words)), []).append(index(x, y))
    elif name in ('enter', 'exit', 'appear', 'start', 'empty'):
        mark('spawns', pick(SPAWNS, ' '.join([name, *more[:1]]), 'place of coming and going'))
        if more[:1] == ['balls']:
            way = {'config': way_of(x, y, more[1:])} if name == 'enter' else \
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
        level['ground'][y][x] = {'tray': TRAY, 'platform': PLATFORM}.get(name, CELL)


def entry(name, x, y, words):
    """The settings of one obstacle: colours with numbers, and the words of SET."""
    number, options = SET[name]
    e, rest = {'id': number, 'x': x, 'y': y}, list(words)
    if name == 'ball':
        return e | {'config': way_of(x, y, rest)}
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
        elif name == 'witch-gun':  # what it shoots, and how often
            bullet = word if word == 'fog' else f'{word} {rest.pop(0)}'
            e[str(code(bullet))] = int(rest.pop(0))
        else:
            e[str(pick(COLOURS, word, f'setting of a {name}'))] = int(rest.pop(0))
    return e


def walk(x, y, steps):
    """The cells of a way, its first one included."""
    cells = [(x, y)]
    for s in steps:
        dx, dy, _ = pick(SIDES, s, 'direction')
        cells.append((cells[-1][0] + dx, cells[-1][1] + dy))
    if any(not (0 <= x < 9 and 0 <= y < 9) for x, y in cells):
        raise Fault('a way leaves the board')
    return cells


def way_of(x, y, steps):
    """The way of a ball."""
    return [{'x': x, 'y': y} for x, y in walk(x, y, steps)]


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
                level.setdefault('icesConfig', []).append({'x': x, 'y': y, 'union': sorted(index(*c) for c in area)})
    elif name == 'door':
        close(level, cells, pick(COLOURS, more[0], 'colour'), more[1:])
    elif name == 'platform':
        level.setdefault('groundConfig', []).append(platform(cells, more))


def close(level, cells, colour, sides):
    """Doors round the cells, or on the sides that are named."""
    for x, y in sorted(cells, key=lambda c: c[::-1]):
        lines = {str(n): colour for side, (dx, dy, n) in SIDES.items() if (side in sides if sides else (x + dx, y + dy) not in cells)}
        if lines:
            level.setdefault('doorsConfig', []).append({'x': x, 'y': y, 'lines': lines})
        else:
            level['doors'][y][x] = 0


def platform(cells, words):
    """The first cell leads."""
    (x, y), *others = cells
    e = {'x': x, 'y': y, 'period': 1, 'speed': 1}
    while len(words) > 2 and words[-2] in ('every', 'steps'):
        e['period' if words[-2] == 'every' else 'speed'] = int(words[-1])
        words = words[:-2]
    if words[-1] in ('round', 'once'):
        e['circleMove' if words[-1] == 'round' else 'endPoint'] = True
        words = words[:-1]
    e['path'] = [index(*c) for c in walk(x, y, words)[1:]]
    return e | ({'slaves': [index(*c) for c in others]} if others else {})


def lay_roads(level):
    """The ground under the ways of the balls."""
    ends = {}
    for e in level.get('elementsConfig', []) + level.get('ballDrop', []):
        way = [(c['x'], c['y']) for c in e.get('config', [])]
        for (x, y), (u, v) in zip(way, way[1:]):
            ends.setdefault((x, y), set()).add((u - x, v - y))
            ends.setdefault((u, v), set()).add((x - u, y - v))
    if ends:
        turn = [(1, 0), (0, 1), (-1, 0), (0, -1)]
        kinds = {frozenset(turn[::2]): ROADS['flat'], frozenset(turn[1::2]): ROADS['steep']}
        for i, t in enumerate(turn):
            kinds |= {frozenset([t]): ROADS['end'] + i, frozenset([t, turn[(i + 1) % 4]]): ROADS['corner'] + i}
        level['ballGround'] = grid(ROADS['none'])
        for (x, y), to in ends.items():
            level['ballGround'][y][x] = kinds.get(frozenset(to), ROADS['crossing'])


# --- what is to be done, and what comes in during play -------------------------------------------------------------------

def numbers(text, what):
    """ "red 20, cloud 6" as pairs."""
    for part in text.split(','):
        words = part.split()
        if len(words) < 2 or not words[-1].isdigit():
            raise Fault(f'{what}: a number is missing in {part.strip()!r}')
        yield words[:-1], int(words[-1])


def ask(level, said):
    """Writes the goals down. Gives the kind of the level and the share of its goals that can be exceeded: pieces go on counting
    when the goals are met, obstacles do not, and the fewer pieces, the less there is to gain for the stars."""
    needed, pieces = 0, 0
    for words, n in numbers(said.get('goals', ''), 'goals'):
        if words[0] in SHAPES:
            shape, size = SHAPES[words[0]]
            level['domino'].setdefault('combinations', []).append(
                {'id': pick(COLOURS, words[1], 'colour') if words[1:] else 0, 'type': shape, 'amount': n})
            level['victoryScore'] = level.get('victoryScore', 0) + 100 * size * n
        else:
            goal = code(' '.join(words)) if words[1:] or words[0] in PIECES and words[0] not in GOALS else pick(GOALS, words[0], 'goal')
            level['victory'][str(goal)] = n
            needed, pieces = needed + n, pieces + n * (goal < BOMB)
    if 'boss' in said:
        level |= {'bossHitPoints': int(said['boss']), 'bossAttack': [code(a) for a in said.get('attack', '').split(',') if a.strip()]}
        level['victory'] = {k: level['bossHitPoints'] for k in level['victory']}
        return 'boss', 1
    if 'combinations' in level['domino']:
        return 'domino', 1
    kind = 'time' if 'time' in said else 'comb' if {str(rune) for rune in RUNES.values()} & set(level['victory']) else 'move'
    return kind, pieces / max(needed, 1)


def keep(level, things):
    """What there are always some of on the board: "frogs 2", "dolls 2 max 8 every 3"."""
    for name, least, *more in things:
        home = level
        for key in pick(KEEP, name, 'thing to keep on the board'):
            home = home.setdefault(key, {})
        home |= {'min': int(least), 'period': 0}
        home |= {{'every': 'interval'}.get(k, k): int(v) for k, v in zip(more[::2], more[1::2])}
    if 'chest' in level:  # all six colours or none
        for colour in COLOURS.values():
            level['chest'].setdefault(str(colour), {'min': 0, 'max': 1, 'period': 0})
