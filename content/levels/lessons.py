"""The steps of the tutorial: what each lights, and the moves that it forces."""
import itertools
import re
import sys
from pathlib import Path

from codes import CHAIN, COLOURS, SIDES, SPAWNS, SPIRIT, SUPER, TRAY, cell_at, cells_of, code, colour_of, grid, rank_of
from sources import Fault

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import CONTENT, bindings, fill, listed, load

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
            while colour_of(board.get((x := x + way * dx, y := y + way * dy), 0)) == colour_of(board[cell]):
                line.add((x, y))
        if len(line) > 2 and any(rank_of(board[c]) != SPIRIT for c in line):
            found |= line
    return found


def forced(level, action, cells):
    """The cells that a forced move clears. It must work, and alike, whatever fills the cells that are not drawn."""
    things = {(x, y): v for x, y, v in cells_of(level, 'cells')}
    covered = {cell_at(i) for i in sum(level.get('maples', {}).values(), level.get('fogs', []))}
    covered |= {c for c, v in things.items() if v not in CHAIN[:2]}
    drawn = {(x, y): v for x, y, v in cells_of(level, 'fruits') if (x, y) not in covered}
    if any(v == TRAY for *_, v in cells_of(level, 'ground')) or any(v == SPAWNS['empty'] for *_, v in cells_of(level, 'spawns')):
        raise Fault('the pieces of this level fall before the first move')
    if len(set(cells)) != len(cells) or len(cells) != (2 if action in ('swap', 'tornado') else 1):
        raise Fault(f'the wrong number of cells for {action}')
    for c in cells:
        if c not in drawn or c in things:
            raise Fault(f'no drawn piece is free to move at {named(c)}')

    match = set(cells)
    if len(cells) == 2:
        (u, v), (x, y) = cells
        if action == 'swap' and abs(x - u) + abs(y - v) != 1:
            raise Fault(f'{named(cells[0])} and {named(cells[1])} are no neighbours')
        if action == 'tornado' or any(rank_of(drawn[c]) != SUPER for c in cells):  # two supers need no match
            unknown = [(x, y) for x, y, _ in cells_of(level, 'ground') if (x, y) not in drawn and (x, y) not in covered]
            match = sure_match(drawn, unknown, *cells)
    if any(level.get('doors', grid())[y][x] for x, y in match | set(cells)):
        raise Fault('a door may stand in the way')
    return match


def sure_match(drawn, unknown, here, there):
    """What the piece of one cell matches at another, as long as no filling of the unknown cells could add to it."""
    def swapped(board):
        return matched(board | {here: board[there], there: board[here]}, there)

    match = swapped(drawn)
    if not match:
        raise Fault(f'the piece of {named(here)} makes no match at {named(there)}')
    beside = [(x, y) for x, y in unknown if x == there[0] or y == there[1]]
    for more in (*itertools.combinations(beside, 1), *itertools.combinations(beside, 2)):
        board = drawn | dict.fromkeys(more, colour_of(drawn[here]))
        # The game never starts with a match, so not every filling can happen.
        if not any(matched(board, c) for c in more) and swapped(board) != match:
            raise Fault(f'chance could make the match larger; draw another colour at {" or ".join(map(named, more))}')
    return match


def touched_by(level, match):
    """The cells that a match hits: its own, and those beside it but for their ice."""
    frozen = {(x, y) for x, y, _ in cells_of(level, 'ices')}
    return match | {(x + dx, y + dy) for x, y in match for dx, dy, _ in SIDES.values()} - frozen


def pointed_at(cells):
    """Where the game puts the hand: on the cell that says so, or else on the first from the top."""
    return min(cells, key=lambda cell: (cells[cell] != POINT, cell[::-1]))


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
            if not any(level['fruits'][y][x] in (SUPER + COLOURS['green'], SUPER + COLOURS['blue']) for x, y in taken):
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
    if taken and cells and not items and not actions and pointed_at(cells) in touched_by(level, taken):
        raise Fault('the hand points at what the first move has cleared; let it "point" elsewhere, or "find" what is left')
    if not cells and not items:
        raise Fault('it lights nothing')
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


