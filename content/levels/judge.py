"""What makes a level impossible."""
import itertools
import re
import sys
from pathlib import Path

from codes import (AMULET, BALL, BASKET, BEE, BOMB, BURST, BUTTERFLY, BUTTON, CHAIN, CHEST, CLOUD, COLOURED_CLOUD, COLOURS, CROSS, FLOWER,
                   FOG, FROG, GOALS, GUN, HIVE, HONEYCOMB, KEEP, LEAVES, LINE_H, LINE_V, NAMES, PLATFORM, PUZZLE, RUNES, SET, SIDES, SILVER,
                   SPAWNS, SPIRIT, STAMPED, STONE, SUPER, SWITCH, TIME, TRAY, TREASURE, WITCH_GUN, cell_at, cells_of, colour_of, grid, index)

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import bindings, fill, listed

INVENTORY = {fill(e['key'], values): e for e in listed('levels') if not e['elements'] for values in bindings(e['pattern'])}
LEAST_VARIETY = 3.5
ENDLESS = 1000  # how many a level gives of what never stops coming
MACHINES = (GUN, BUTTON, SWITCH, WITCH_GUN, HIVE, PUZZLE, BALL)  # no match runs through them
COLOURED = range(COLOURED_CLOUD + 1, COLOURED_CLOUD + 7)
GOAL_NAMES = NAMES | {number: name for name, number in GOALS.items()}
SPAWN_NAMES = {number: name for name, number in SPAWNS.items()}
# The obstacles and creatures that count for a goal.
COUNTED = {'cloud': CLOUD, 'chain': CHAIN, 'flower': FLOWER, 'butterfly': BUTTERFLY, 'coloured-cloud': (COLOURED_CLOUD, *COLOURED),
           'treasure': TREASURE, 'stamp': range(STAMPED + 1, STAMPED + 7), **{name: [rune] for name, rune in RUNES.items()},
           **{name: [thing] for name, (thing, _) in SET.items() if name in GOALS}}
# What comes in by a line "keep": its goal, and the word of that line.
COMING = {'appear frogs': ('frog', 'frogs'), 'enter spirits': ('spirit', 'spirits'), 'enter balls': ('ball', 'balls'),
          'enter stamps': ('stamp', 'stamps'), 'appear dolls': ('doll', 'dolls'), **{f'enter {rune}': (rune, rune) for rune in RUNES}}
LIMITED = {'spirit', 'stamp', 'doll'}  # of these, no more than its "max"


def faults(level):
    """Everything that is wrong with a description, in words."""
    yield from unknown(level)
    yield from limit_faults(level)
    yield from goal_faults(level)
    for x, y in unfillable(level):
        yield f'nothing can ever fill column {x + 1}, row {y + 1}'
    for x, y in stranded(level):
        yield f'the way of the platform at column {x + 1}, row {y + 1} is blocked'
    for x, y in untouched(level):
        yield f'no match can touch column {x + 1}, row {y + 1}'
    for x, y in trapped(level):
        yield f'a rune that comes to column {x + 1}, row {y + 1} gets to no exit'
    for x, y in corked(level):
        yield f'no match clears the exit at column {x + 1}, row {y + 1} for a rune above it'
    yield from thing_faults(level)
    yield from door_faults(level)
    yield from spawn_faults(level)
    yield from piece_faults(level)


def kept(level, word):
    """What a line "keep" has said."""
    for key in KEEP[word]:
        level = level.get(key) or {}
    return level


def spawns_of(level):
    return [SPAWN_NAMES[v] for *_, v in cells_of(level, 'spawns')]


def colours_of(level):
    """The colours that never stop coming."""
    return {int(k) for k, v in level['elementsChances'].items() if int(k) in COLOURS.values() and v > 0}


# --- what the game does not know -----------------------------------------------------------------------------------------

def unknown(level):
    for key in level:
        if not any(re.split(r'[.\[]', k)[0] == key for k in INVENTORY):
            yield f'the game knows no {key}'

    def allowed(key, v):
        return any(value['value'] <= v <= (value['to'] or value['value']) for value in INVENTORY[key]['values'])

    for key in ('ground', 'cells', 'fruits', 'spawns', 'doors', 'ices', 'ballGround'):
        for x, y, v in cells_of(level, key):
            if not allowed(key, v):
                yield f'column {x + 1}, row {y + 1} has {v}, which inventory/levels.json does not list for {key}'
    for key in level['elementsChances']:
        if not allowed('elementsChances', int(key)):
            yield f'{NAMES[int(key)]} is no piece that could come in'


# --- limits and goals ----------------------------------------------------------------------------------------------------

def limit_faults(level):
    if variety(level) < LEAST_VARIETY:
        yield 'too few colours: what falls would match on and on'
    if not level.get('timeLimit' if level['gameType'] == 'time' else 'moveLimit', 0) > 0:
        yield 'no moves and no time'
    if sorted(level['scoreTargets']) != level['scoreTargets'] or len(level['scoreTargets']) != 3:
        yield 'the stars need three rising numbers'


def variety(level):
    """How many kinds of pieces there would be if all came equally often and matched as easily as they do."""
    weights = {}
    for key, weight in level['elementsChances'].items():
        kind = colour_of(int(key)) if int(key) < 100 else int(key)
        if kind in (*COLOURS.values(), *AMULET):
            weights[kind] = weights.get(kind, 0) + weight
    return sum(weights.values()) ** 2 / (sum(w * w for w in weights.values()) or 1)


def goal_faults(level):
    goals, given = level['victory'], supply(level)
    combinations = level['domino'].get('combinations', [])
    if not 1 <= len(goals) + len(combinations) <= (3 if combinations else 4):
        yield 'the panel shows one to four goals, and three beside the points of combinations'
    for goal, n in goals.items():
        most = given.get(int(goal), 0)
        if most < (1 if level['gameType'] == 'boss' else n):
            yield f'the goal asks for {GOAL_NAMES[int(goal)]} {n}, the board gives {most}'
    for c in combinations:
        if c['id'] and c['id'] not in colours_of(level):
            yield f'{NAMES[c["id"]]} is to be combined, but never comes'


def supply(level):
    """{code: the most that a level can give} of every goal. Boosters destroy hives and witch's guns, so only a boss, who has other
    wounds as well, may count on what comes out of a hive."""
    found = {}

    def add(goal, n=1):
        found[goal] = found.get(goal, 0) + n

    come = {int(k) for k, v in level['elementsChances'].items() if v > 0}
    drawn = [v for layer in ('fruits', 'cells') for *_, v in cells_of(level, layer)]
    shot = set(level.get('bossAttack', []))
    spawns = spawns_of(level)
    for c in COLOURS.values():
        add(c, ENDLESS * (c in come) + sum((v < 100 or v > SILVER) and colour_of(v) == c for v in drawn))
        for rank in (CROSS, SUPER, BURST, LINE_H, LINE_V):
            add(rank + c, ENDLESS * (c in come))
        for rank in (TIME, BOMB, FROG, SPIRIT):
            add(rank + c, ENDLESS * (rank + c in come | shot or str(rank + c) in level.get('timeBulbs', {})) + drawn.count(rank + c))
            add(rank, found[rank + c])
    for goal, codes in COUNTED.items():
        add(GOALS[goal], sum(v in codes for v in drawn) + ENDLESS * bool(set(codes) & shot))
    for spawn, (goal, word) in COMING.items():
        if spawn in spawns and kept(level, word).get('min'):
            add(GOALS[goal], kept(level, word).get('max', 0) if goal in LIMITED else ENDLESS)
    butterflies = kept(level, 'butterflies')  # those that are drawn count towards the most
    if come & set(BUTTERFLY) and butterflies.get('min'):
        found[GOALS['butterfly']] = max(found[GOALS['butterfly']], butterflies.get('max', 0))
    add(GOALS['stamp'], spawns.count('start stamp'))
    add(SPIRIT, spawns.count('start spirit'))
    add(FOG, len(level.get('fogs', [])) + ENDLESS * (FOG in shot))  # it grows only while nobody clears it
    add(GOALS['leaf'], sum((1 + LEAVES.index(int(k))) * len(v) for k, v in level.get('maples', {}).items()) + ENDLESS * bool(set(LEAVES) & shot))
    joined = [i for e in level.get('icesConfig', []) for i in e['union']]
    add(GOALS['ice'], len(level.get('icesConfig', [])) + sum(index(x, y) not in joined for x, y, _ in cells_of(level, 'ices')))
    add(GOALS['shot'], ENDLESS * (GUN in drawn))
    hives = ENDLESS * (HIVE in drawn and level['gameType'] == 'boss')
    add(BEE, hives)
    add(HONEYCOMB, drawn.count(HONEYCOMB) + hives)  # a bee can be caught before it has left any
    add(GOALS['amulet'], ENDLESS * bool(come & set(AMULET)))  # a match of four makes no more of them than one of three
    return found


# --- the board -----------------------------------------------------------------------------------------------------------

def unfillable(level):
    """Cells that no piece can ever reach."""
    ground = {(x, y): v for x, y, v in cells_of(level, 'ground')}
    things = {(x, y): v for x, y, v in cells_of(level, 'cells')}
    forever = {c for c, v in things.items() if v in (GUN, SWITCH, WITCH_GUN, BALL)}
    if GUN not in things.values():  # without one, a hive may stay to the end
        forever |= {(x, y + d) for (x, y), v in things.items() if v == HIVE for d in (0, 1)}
    enter = {(x, y) for x, y, v in cells_of(level, 'spawns') if SPAWN_NAMES[v].startswith('enter')}
    reached, before = {c for c in enter if c not in forever}, None
    while before != len(reached):
        before = len(reached)
        for x, y in ground:
            above = next(((x, r) for r in range(y - 1, -1, -1) if (x, r) in ground), None)
            if (x, y) not in forever | reached:
                closed = above in forever or above and ground[above] == TRAY or above and above not in reached
                sources = [(x - 1, y - 1), (x + 1, y - 1)] if closed else [above]
                if any(s in reached and ground[s] != TRAY for s in sources if s):
                    reached.add((x, y))
    return sorted(set(ground) - reached - forever)


def untouched(level):
    """Obstacles that no match can reach, on a level without guns."""
    things = {(x, y): v for x, y, v in cells_of(level, 'cells')}
    if GUN in things.values():
        return
    ground = {(x, y) for x, y, _ in cells_of(level, 'ground') if things.get((x, y)) not in MACHINES}
    lines = {(x + i * dx, y + i * dy) for x, y in ground for dx, dy in ((1, 0), (0, 1)) for i in range(3)
             if {(x + j * dx, y + j * dy) for j in range(3)} <= ground}
    beside = {(x + dx, y + dy) for x, y in lines for dx, dy, _ in SIDES.values()}
    for c, v in things.items():
        if v in CHAIN and c not in lines or v in (*CLOUD, BASKET, *FLOWER, *COLOURED, *STONE, *TREASURE) and c not in beside:
            yield c
    yield from (c for c in map(cell_at, sum(level.get('maples', {}).values(), level.get('fogs', []))) if c not in beside)
    yield from ((x, y) for x, y, _ in cells_of(level, 'ices') if (x, y) not in lines)


def trapped(level):
    """Cells that a rune gets into, but from which it neither falls nor can be swapped towards an exit."""
    flights = [set().union(*stops) for stops in stops_of(level).values()]
    ground = {(x, y) for x, y, _ in cells_of(level, 'ground')}.union(*flights)
    free = ground - {(x, y) for x, y, v in cells_of(level, 'cells') if v in MACHINES}

    def ways(x, y):
        """Down, aside in exchange for a piece that matches here, or along with a platform."""
        yield next(((x, r) for r in range(y + 1, 9) if (x, r) in ground), None)
        yield from ((x + d, y) for d in (-1, 1) if {(x, y - 1), (x, y - 2)} <= free or {(x - d, y), (x - 2 * d, y)} <= free)
        yield from (cell for cells in flights if (x, y) in cells for cell in cells)

    def reached(cells):
        while more := {way for cell in cells for way in ways(*cell)} & free - cells:
            cells = cells | more
        return cells

    come = {(x, y) for x, y, v in cells_of(level, 'cells') if v in RUNES.values()}
    come |= {(x, y) for x, y, v in cells_of(level, 'spawns') if SPAWN_NAMES[v].split()[-1] in RUNES}
    exits = {(x, y) for x, y, v in cells_of(level, 'spawns') if v == SPAWNS['exit runes']}
    return sorted(cell for cell in reached(come) if not reached({cell}) & exits)


def corked(level):
    """Exits whose row is too short for a match. The rune above them would mostly stay there, as it allows none down the column."""
    things = {(x, y): v for x, y, v in cells_of(level, 'cells')}
    free = {(x, y) for x, y, _ in cells_of(level, 'ground') if things.get((x, y)) not in MACHINES}
    return [(x, y) for x, y, v in cells_of(level, 'spawns') if v == SPAWNS['exit runes']
            and not any({(x + d + i, y) for i in range(3)} <= free for d in (-2, -1, 0))]


def stops_of(level):
    """{lead cell of a platform: its cells at every stop}"""
    platforms = {}
    for e in level.get('groundConfig', []):
        x, y = e['x'], e['y']
        way = [(u - x, v - y) for u, v in map(cell_at, e['path'])]
        back = [] if e.get('endPoint') else [(0, 0)] if e.get('circleMove') else [*way[-2::-1], (0, 0)]
        cells = [(x, y), *map(cell_at, e.get('slaves', []))]
        platforms[x, y] = [{(u + dx, v + dy) for u, v in cells} for dx, dy in [(0, 0), *way, *back]]
    return platforms


def stranded(level):
    """The lead cells of the platforms that never get round their way: firm ground, the edge or another platform is in it."""
    firm = {(x, y) for x, y, v in cells_of(level, 'ground') if v != PLATFORM}
    platforms = stops_of(level)
    for _ in range(sum(map(len, platforms.values()))):
        for lead, stops in platforms.items():
            taken = firm.union(*(others[0] for other, others in platforms.items() if other != lead))
            if stops[1:] and not stops[1] & taken and all(0 <= x < 9 and 0 <= y < 9 for x, y in stops[1]):
                stops.pop(0)
    return [lead for lead, stops in platforms.items() if stops[1:]]


# --- things and the settings they live on ---------------------------------------------------------------------------------

def thing_faults(level):
    entries = {(e['x'], e['y']): e for e in level.get('elementsConfig', [])}
    pieces, coming = level.get('fruits', grid()), colours_of(level)
    for x, y, v in cells_of(level, 'cells'):
        e, what = entries.get((x, y), {}), f'the {NAMES[v]} at column {x + 1}, row {y + 1}'
        if v in (BASKET, BUTTON, CHEST) and not fed_with(v, e):
            yield f'{what} has no colour'
        for colour in sorted(fed_with(v, e) - coming):
            yield f'{what} waits for {NAMES[colour]}, which never comes'
        if v == BALL and len(e.get('config', [])) < 2:
            yield f'{what} has no way to go'
        under = {HIVE: [(x, y + 1)], PUZZLE: [(x + 1, y), (x, y + 1), (x + 1, y + 1)]}.get(v, [])
        if any(b > 8 or a > 8 or not level['ground'][b][a] or level['cells'][b][a] or pieces[b][a] for a, b in under):
            yield f'{what} needs more room'
    for (x, y), e in entries.items():
        if e['id'] not in (level.get('cells', grid())[y][x], pieces[y][x]):
            yield f'settings without their thing at column {x + 1}, row {y + 1}'


def fed_with(thing, settings):
    """The colours that it waits for."""
    if thing in COLOURED:
        return {colour_of(thing)}
    return {int(k) for part in (settings, *settings.get('fruits', {}).values()) for k in part if k in '123456'}


def door_faults(level):
    """A button opens the doors of its first colour, on the sides that it is set to; a switch all doors of its colours."""
    names = {str(v): k for k, v in COLOURS.items()}
    doors = {(str(colour), line in '23') for e in level.get('doorsConfig', []) for line, colour in e['lines'].items()}
    opened = set()
    for e in level.get('elementsConfig', []):
        if e['id'] in (BUTTON, SWITCH):
            colours = sorted(k for k in e if k in names)[:1 if e['id'] == BUTTON else None] or names
            upright = {True, False} if e['id'] == SWITCH or e.get('state1') and e.get('state2') else {bool(e.get('state1'))}
            opens = doors & set(itertools.product(colours, upright))
            opened |= {colour for colour, _ in opens}
            if not opens:
                yield f'the button at column {e["x"] + 1}, row {e["y"] + 1} opens nothing'
    for colour in sorted({colour for colour, _ in doors} - opened):
        yield f'nothing opens the {names[colour]} doors'


def spawn_faults(level):
    spawns, come = set(spawns_of(level)), {int(k) for k in level['elementsChances']}
    pieces = {v for *_, v in cells_of(level, 'fruits')}
    if (come | pieces | set(level.get('bossAttack', []))) & set(range(BOMB, BOMB + 7)) and 'bombsConfig' not in level:
        yield 'bombs need the line "bombs"'
    for spawn, (_, word) in COMING.items():
        if spawn in spawns and not kept(level, word):
            yield f'"{spawn}" needs a line "keep {word}"'
    if 'enter chests' in spawns and 'chest' not in level:
        yield '"enter chests" needs a line "keep chests-" and a colour'
    kinds, most = come & set(BUTTERFLY), kept(level, 'butterflies')
    if (kinds or most or 'enter butterflies' in spawns) and not (kinds and most.get('min') and most.get('max')):
        yield 'butterflies come only with one among the colours, and a line "keep butterflies" with its "max"'
    if {int(goal) for goal in level['victory']} & set(RUNES.values()) and 'exit runes' not in spawns:
        yield 'runes have no exit'
    for x, y, v in cells_of(level, 'spawns'):
        if v == SPAWNS['exit runes'] and any(level['ground'][r][x] for r in range(y + 1, 9)):
            yield f'the exit at column {x + 1} is not at the bottom'


def piece_faults(level):
    """Pieces of the author that would vanish at once, or never."""
    look = {(x, y): colour_of(v) for x, y, v in cells_of(level, 'fruits')}
    for colour in sorted(set(look.values()) - colours_of(level)):
        yield f'{NAMES[colour]} pieces stand there, but none follow'
    for (x, y), c in look.items():
        for dx, dy in ((1, 0), (0, 1)):
            if look.get((x + dx, y + dy)) == look.get((x + 2 * dx, y + 2 * dy)) == c:
                yield f'three of a kind from column {x + 1}, row {y + 1}'
