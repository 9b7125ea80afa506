#!/usr/bin/env python3
"""Draws levels as the player sees them when they start, with their goals and limits.

  preview.py SHEET.png 1001-1015 2 ...     levels of the drawings here
  preview.py SHEET.png LEVELS.json 1001    levels of a finished level file

Needs what art/pictures.py needs: rsvg-convert and the font Quicksand."""
import functools
import json
import random
import sys
from pathlib import Path

import make
from codes import (AMULET, BALL, BASKET, BEE, BOMB, BURST, BUTTERFLY, BUTTON, CHAIN, CHEST, CLOUD, COLOURED_CLOUD, CROSS, DOLL, FLOWER,
                   FROG, GOALS, GOLD, GUN, HIVE, HONEYCOMB, LEAVES, LINE_H, LINE_V, PLATFORM, PUZZLE, ROADS, RUNES, SHAPES, SILVER, SPAWNS,
                   SPIRIT, STAMPED, STONE, SUPER, SWITCH, TIME, TRAY, TREASURE, WITCH_GUN, cell_at, cells_of, colour_of, index, rank_of)
from judge import GOAL_NAMES
from making import draw_page, drawn

CELL, GAP, HEAD, WIDE = 44, 16, 66, 5
TINT = ['grey', 'red', 'biege', 'yellow', 'green', 'blue', 'purple']
PAINT = ['#999999', '#f22c48', '#fbdcae', '#ffb20f', '#2fb344', '#1c86f2', '#9a3fe6']
WORDS = ['one', 'two', 'three']
PIECES = {0: 'pieces/bottle', CROSS: 'pieces/cross', SUPER: 'pieces/super', BURST: 'pieces/sun/sun', LINE_H: 'pieces/line-h', LINE_V: 'pieces/line-v',
          TIME: 'pieces/bottle', BOMB: 'things/bomb', FROG: 'creatures/frog', SPIRIT: 'creatures/spirit', SILVER: 'pieces/bottle/two',
          GOLD: 'pieces/bottle/three', STAMPED: 'pieces/bottle'}
SIGNS = {TIME: 'pieces/timer', STAMPED: 'pieces/stamp'}  # on the bottle
THINGS = {**{v: f'obstacles/cloud/{word}' for v, word in zip(CLOUD, WORDS)}, **{v: f'obstacles/rune/{name}' for name, v in RUNES.items()},
          **{v: f'creatures/{name}' for v, name in zip(BUTTERFLY, ('butterfly', 'cocoon', 'caterpillar'))},
          **{v: f'things/amulet-{n}' for n, v in enumerate(AMULET, 1)}, BEE: 'creatures/bee', HONEYCOMB: 'creatures/honeycomb',
          WITCH_GUN: 'things/witch-gun', DOLL: 'creatures/doll', BALL: 'things/ball'}
# Of a goal that looks otherwise than its thing, or has none.
GOAL_ICONS = {GOALS[name]: icon for name, icon in {
    'bomb': 'things/bomb-any', 'frog': 'creatures/frog-all', 'spirit': 'creatures/spirit-all', 'cloud': 'obstacles/cloud',
    'chain': 'obstacles/chain/one', 'ice': 'obstacles/blossom/frozen', 'basket': 'things/basket/front',
    'shot': 'things/gun-any', 'stamp': 'pieces/stamp-goal', 'amulet': 'things/amulet-3',
    'fog': 'obstacles/fog/alone', 'puzzle': 'things/mosaic-icon', 'flower': 'creatures/flower', 'leaf': 'obstacles/leaves/three',
    'coloured-cloud': 'obstacles/cloud-any', 'butterfly': 'creatures/butterfly', 'treasure': 'obstacles/treasure'}.items()}
COMBINATIONS = {shape: name for name, (shape, _) in SHAPES.items()}


@functools.cache
def file_of(source, tint, part, width):
    return drawn([{'svg': f'{source}.svg', 'class': tint, 'part': part, 'w': width}])[0]


def picture(what, x, y, size=CELL, turn=0, tall=1):
    """One source, or one part of it ("family/source/part"), in one tint ("family/source:red")."""
    name, _, tint = what.partition(':')
    family, source, *part = name.split('/')
    file = file_of(f'{family}/{source}', tint, ''.join(part), 2 * round(size))
    how = f'transform="rotate({turn} {x + size / 2:.1f} {y + size * tall / 2:.1f})"' if turn else ''
    return f'<image href="{file.name}" x="{x:.1f}" y="{y:.1f}" width="{size:.1f}" height="{size * tall:.1f}" {how}/>'


def text(x, y, size, words, anchor='middle', line='#2b1a4d'):
    return (f'<text x="{x:.0f}" y="{y:.0f}" font-size="{size}" text-anchor="{anchor}" fill="#fff" stroke="{line}" '
            f'stroke-width="{size / 4:.1f}" paint-order="stroke" stroke-linejoin="round">{words}</text>')


def plate(what, x, y):
    """A picture that is larger than its cell."""
    return picture(what, x - CELL * .12, y - CELL * .12, CELL * 1.24)


def piece(v, e, x, y):
    """A piece, with what it wears."""
    tint, rank = TINT[colour_of(v)], rank_of(v)
    look = picture(f'{PIECES[rank]}:{tint}', x, y)
    if rank in (SUPER, BURST, LINE_H, LINE_V):
        return plate(f'{PIECES[rank]}:{tint}', x, y) + picture(f'pieces/bottle:{tint}', x, y)
    if rank == CROSS:
        return picture(f'pieces/bottle:{tint}', x, y) + look
    if rank in SIGNS:
        return look + picture(SIGNS[rank], x + CELL / 4, y + CELL * .35, CELL / 2)
    return look + (badge(e.get('lifeCount', ''), x, y) if rank == BOMB else '')


def badge(number, x, y, low=.66):
    return text(x + CELL / 2, y + CELL * low, 13, number) if number != '' else ''


def look_of(v):
    if v not in THINGS:
        sys.exit(f'{GOAL_NAMES.get(v, v)} has no picture: add it to THINGS, or a goal of its own to GOAL_ICONS, in preview.py')
    return THINGS[v]


def thing(v, e, x, y):
    """What stands in a cell."""
    if v < 100 or v > SILVER:
        return piece(v, e, x, y)
    if v in FLOWER:
        return picture('creatures/flower/leaves', x, y) + picture(f'creatures/flower/bud-{1 + FLOWER.index(v)}', x, y)
    if v // 10 * 10 == COLOURED_CLOUD:
        return picture(f'obstacles/cloud-colour:{TINT[colour_of(v)]}', x, y)
    if v in (*STONE, *TREASURE):
        stone = 'open' if v in (STONE[0], TREASURE[0]) else 'whole'
        return picture(f'obstacles/stone/{stone}', x, y) + (picture('obstacles/treasure', x + 11, y + 8, 22) if v in TREASURE else '')
    wanted, number = next(((int(k), n) for k, n in e.items() if k in '123456'), (0, ''))
    colour = TINT[wanted]
    if v == GUN:
        return picture(f'things/gun:{colour}', x, y, turn=e.get('rotationAngle', 0)) + badge(number, x, y)
    if v in (BUTTON, SWITCH):
        return picture(f'obstacles/door-button:{colour}', x, y) + badge(number, x, y)
    if v == BASKET:
        return (picture('things/basket/back', x, y) + picture(f'pieces/bottle:{colour}', x + CELL * .14, y, CELL * .72)
                + picture('things/basket/front', x, y) + badge(number, x, y, .8))
    if v == HIVE:
        return picture('creatures/beehive', x, y, tall=2) + badge(e.get('period', 1), x, y, 1.35)
    if v == PUZZLE:
        look = ['bottle', 'bottle', 'butterfly', 'flower'][e['view'] - 1]
        petals = [next(iter(p.items())) for p in e['fruits'].values()]
        return picture(f'things/mosaic-{look}', x, y, 2 * CELL) + ''.join(
            picture(f'things/mosaic-petal/one:{TINT[int(c)]}', x, y, 2 * CELL, 45 * i) for i, (c, _) in enumerate(petals))
    if v == CHEST:
        halo = f'<circle cx="{x + CELL / 2}" cy="{y + CELL / 2}" r="{CELL / 2}" fill="{PAINT[wanted]}"/>'
        return halo + picture('things/chest', x, y) + picture(f'pieces/bottle:{colour}', x + CELL * .5, y - CELL * .05, CELL * .55) + badge(number, x, y, .75)
    return picture(look_of(v), x, y) + badge(e.get('lifeCount', 3) if v == BEE else number, x, y)


def fill(level, seed):
    """A start without three in a line, as the game makes it."""
    draw = random.Random(seed)
    board = {(x, y): v for layer in ('cells', 'fruits') for x, y, v in cells_of(level, layer) if v not in CHAIN}
    covered = {(x + a, y + b) for (x, y), v in board.items() if v in (HIVE, PUZZLE) for a, b in ([(0, 1)] if v == HIVE else [(1, 0), (0, 1), (1, 1)])}
    tints = {int(k): w for k, w in level['elementsChances'].items() if int(k) < 7}
    free = [(x, y) for x, y, v in cells_of(level, 'ground') if (x, y) not in board and (x, y) not in covered and level['spawns'][y][x] != SPAWNS['empty']]
    look = lambda x, y: board.get((x, y), 0) % 10 if board.get((x, y), 0) < 100 else 0
    for x, y in free:
        for _ in range(40):
            board[x, y] = draw.choices(list(tints), tints.values())[0]
            runs = (look(x + i * dx, y + i * dy) for dx, dy in ((1, 0), (0, 1)) for j in (-2, -1, 0) for i in range(j, j + 3))
            runs = list(runs)
            if not any(len(set(runs[i:i + 3])) == 1 for i in range(0, len(runs), 3)):
                break
    return board


def route(platform, at):
    """The way of a platform's first cell, from a dot to an arrow, or to a ring where it stays. Its far end is outlined."""
    start = index(platform['x'], platform['y'])
    stops = [start, *platform['path'], *([start] if platform.get('circleMove') else [])]
    points = [tuple(n + CELL / 2 for n in at(*cell_at(i))) for i in stops]
    (u, v), (x, y) = points[-2:]
    end = f'M{x - 7} {y}a7 7 0 1 0 14 0a7 7 0 1 0-14 0' if platform.get('endPoint') else \
        'M{} {}L{} {}L{} {}'.format(x + (u - x + v - y) / 5, y + (v - y + x - u) / 5, x, y, x + (u - x + y - v) / 5, y + (v - y + u - x) / 5)
    line = 'M' + 'L'.join(f'{a} {b}' for a, b in points) + end
    far = [at(*cell_at(i)) for i in (cell + platform['path'][-1] - start for cell in (start, *platform.get('slaves', [])))]
    return (''.join(f'<rect x="{a + 3}" y="{b + 3}" width="{CELL - 6}" height="{CELL - 6}" rx="7" fill="none" stroke="#7ff" stroke-dasharray="4 4"/>' for a, b in far)
            + ''.join(f'<path d="{line}" fill="none" stroke="{paint}" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"/>'
                      for paint, width in (('#22154a', 7), ('#7ff', 3)))
            + f'<circle cx="{points[0][0]}" cy="{points[0][1]}" r="6" fill="#7ff" stroke="#22154a" stroke-width="2"/>')


def card(number, title, level, left, top):
    """One level."""
    out, side = [], 9 * CELL
    at = lambda x, y: (left + x * CELL, top + HEAD + y * CELL)
    out.append(text(left, top + 17, 17, f'{number} {title}', 'start'))
    limit = f"{level['timeLimit']} s" if level['gameType'] == 'time' else f"{level['moveLimit']} moves"
    boss = f", boss {level['bossHitPoints']}" if level['gameType'] == 'boss' else ''
    out.append(text(left + side, top + 17, 15, limit + boss, 'end'))
    goals = [(f'pieces/combo/{COMBINATIONS[c["type"]]}:{TINT[c["id"]]}', c['amount']) for c in level['domino'].get('combinations', [])]
    for k, n in level['victory'].items():
        k = int(k)
        goals.append((GOAL_ICONS.get(k) or (f'{PIECES[rank_of(k)]}:{TINT[colour_of(k)]}' if rank_of(k) in PIECES else look_of(k)), n))
    for i, (icon, n) in enumerate(goals):
        out.append(picture(icon, left + i * 74, top + 22, 40) + text(left + i * 74 + 54, top + 56, 16, n))

    ground = {(x, y): v for x, y, v in cells_of(level, 'ground')}
    for (x, y), v in ground.items():
        u, w = at(x, y)
        out.append(f'<rect x="{u - 2}" y="{w - 2}" width="{CELL + 4}" height="{CELL + 4}" rx="9" fill="#22154a"/>')
    for (x, y), v in ground.items():
        out.append(picture('obstacles/platform' if v == PLATFORM else 'pieces/cell', *at(x, y)))
        if v == TRAY:
            out.append(picture('obstacles/tray', *at(x, y)))
    for x, y, v in cells_of(level, 'ballGround'):
        if v != ROADS['none']:
            turns = next((v - ROADS[part] for part in ('corner', 'end') if 0 <= v - ROADS[part] < 4), 0)
            part = next(part for part, road in ROADS.items() if road == v - turns)
            out.append(picture(f'obstacles/road/{part}', *at(x, y), turn=90 * turns))
    member = {i: n for n, e in enumerate(level.get('icesConfig', [])) for i in e['union']}
    corner = {'RD': 'one', 'RU': 'four', 'LD': 'three', 'LU': 'five', 'R': 'six', 'L': 'seven', 'D': 'eight', 'U': 'nine'}
    for x, y, v in cells_of(level, 'ices'):
        same = lambda a, b: 0 <= a < 9 and index(x, y) in member and member.get(index(a, b)) == member[index(x, y)]
        key = ('L' if same(x - 1, y) else '') + ('R' if same(x + 1, y) else '') + ('U' if same(x, y - 1) else '') + ('D' if same(x, y + 1) else '')
        shape = corner.get(key, 'two' if key else 'ten')
        out.append(picture(f'obstacles/ice-thick/{shape}' if v == 2 else f"obstacles/ice-cracked/{ {'one': 'top-left', 'six': 'top-left', 'eight': 'top-left', 'five': 'bottom-right', 'seven': 'bottom-right', 'nine': 'bottom-right', 'ten': 'alone'}.get(shape, 'inner')}", *at(x, y)))
    for x, y, v in cells_of(level, 'spawns'):
        if v in (SPAWNS['exit runes'], SPAWNS['exit balls']):
            out.append(picture('obstacles/arrow', *at(x, y)))
    chests = [PAINT[int(c)] for c, kept in level.get('chest', {}).items() if kept['min']]
    entries = {(e['x'], e['y']): e for e in level.get('elementsConfig', [])}
    for (x, y), v in sorted(fill(level, number).items(), key=lambda c: c[0][::-1]):
        out.append(thing(v, {k: n for k, n in entries.get((x, y), {}).items() if k not in ('x', 'y', 'id')}, *at(x, y)))
    for u, w in (at(x, y) for x, y, v in cells_of(level, 'spawns') if v == SPAWNS['enter chests']):  # where chests come in, and which
        out += [f'<circle cx="{u + 8 + 10 * i}" cy="{w}" r="11" fill="{paint}"/>' for i, paint in enumerate(chests)]
        out.append(picture('things/chest', u - 2, w - 11, 20))
    for i in level.get('fogs', []):
        out += [picture(f'obstacles/fog/{part}', *at(*cell_at(i))) for part in ('back', 'middle', 'eyes', 'front')]
    for e in level.get('doorsConfig', []):
        u, w = at(e['x'], e['y'])
        for edge, c in e['lines'].items():
            a, b, c2, d = {'1': (0, 0, 1, 0), '2': (1, 0, 1, 1), '3': (0, 0, 0, 1), '4': (0, 1, 1, 1)}[edge]
            out.append(f'<line x1="{u + a * CELL}" y1="{w + b * CELL}" x2="{u + c2 * CELL}" y2="{w + d * CELL}" stroke="#fff" stroke-width="7" stroke-linecap="round"/>'
                       f'<line x1="{u + a * CELL}" y1="{w + b * CELL}" x2="{u + c2 * CELL}" y2="{w + d * CELL}" stroke="{PAINT[c]}" stroke-width="5" stroke-linecap="round"/>')
    for x, y, v in cells_of(level, 'cells'):
        if v in CHAIN:
            out.append(picture(f'obstacles/chain/{WORDS[CHAIN.index(v)]}', *at(x, y)))
    for k, where in level.get('maples', {}).items():
        out += [picture(f'obstacles/leaves/{WORDS[LEAVES.index(int(k))]}', *at(*cell_at(i))) for i in where]
    out += [route(platform, at) for platform in level.get('groundConfig', [])]
    return ''.join(out)


def main(out, *what):
    if what and what[0].endswith('.json'):
        made = {int(n): (n, '', level) for n, level in json.loads(Path(what[0]).read_text()).items()}
        what = what[1:]
    else:
        made = {source.number: (source.number, source.name, level) for source, level in make.levels()}
    wanted = [n for w in what for a, _, b in [w.partition('-')] for n in range(int(a), int(b or a) + 1) if n in made]
    if not wanted:
        sys.exit('there is no such level')
    step = 9 * CELL + GAP
    columns = min(WIDE, len(wanted))
    width, height = columns * step + GAP, -(-len(wanted) // columns) * (step + HEAD + 6) + GAP
    things = [card(*made[n], GAP + i % columns * step, GAP + i // columns * (step + HEAD + 6)) for i, n in enumerate(wanted)]
    draw_page(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" font-family="Quicksand, sans-serif" font-weight="700">'
              f'<rect width="100%" height="100%" fill="#6a4fa3"/>{"".join(things)}</svg>', out, file_of('pieces/cell', '', '', CELL))


if __name__ == '__main__':
    main(*sys.argv[1:]) if len(sys.argv) > 2 else sys.exit(__doc__)
