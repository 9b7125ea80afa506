#!/usr/bin/env python3
"""Makes the game's level file from the drawings in this folder. README.md tells how to write them.

  make.py           checks all levels
  make.py FOLDER    and writes the level file for the packer"""
import sys
from pathlib import Path

import codes
import sources
from drawing import compile_level
from judge import faults
from lessons import teach
from sources import Fault

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import ART, CONTENT, compact, hand_over, load

MIREL, MINES = 1000, 10000  # Mirel's levels are numbered from 1001 on, those of the mines from 10000
PLACE = 15  # levels, in either world
FIRST_ENDS = max(place['to'] for place in load(CONTENT / 'config/locations_int.json')['locations'])
MIREL_ENDS = MIREL + sum(len(points) for name, points in load(ART / 'points-maps.json').items() if name != 'use')


def homeless(number):
    """Why no map leads to the level, or None."""
    if number <= MIREL:
        return f'the first world ends at {FIRST_ENDS}' if number > FIRST_ENDS else None
    if MIREL_ENDS < number < MINES:
        return f'the map ends with level {MIREL_ENDS}; "A new place" in README.md tells what a further one needs'


def things(source):
    """What the level has that a player must have learnt. One of the runes stands for all."""
    words = {word for line in source.lines[:-9] if sources.subject(line) != 'step' for word in line.split()}
    words |= {codes.SYMBOLS[symbol].split()[0] for symbol in ''.join(source.lines[-9:]) if symbol in codes.SYMBOLS}
    return words & {*codes.HITS, *codes.THINGS, 'ice', 'frog', 'spirit', 'bomb', 'door', 'stamp', 'platform', 'boss', 'time',
                    'four'} - {*codes.COLOURS, 'air', 'fire', 'earth'}


def disorder(found):
    """Where the first world does not bring new things in the order of Mirel's."""
    first, mirel = {}, {}
    for source in found:
        if source.number < MINES:
            for thing in things(source):
                (first if source.number <= MIREL else mirel).setdefault(thing, source.number)
    for thing in sorted(first.keys() ^ mirel.keys()):
        yield f"{thing}: only {'the first world' if thing in first else 'the world of Mirel'} has it"
    order = sorted(first.keys() & mirel.keys(), key=lambda thing: (mirel[thing], first[thing], thing))
    for old, new in zip(order, order[1:]):
        if first[new] < first[old]:
            yield f"{first[new]} brings {new} before {first[old]} brings {old}; in Mirel's world {old} comes first"


def levels(folder=sources.HERE):
    """(source, description) of every level, by number; stops the program if any is broken."""
    wrong, made = [], []
    for source in sources.read(wrong.append, folder):
        title = f'{source.number} {source.name}'
        if made and made[-1][0].number == source.number:
            wrong.append(f'{title}: there twice')
        if fault := homeless(source.number):
            wrong.append(f'{title}: {fault}')
        try:
            level = compile_level(source.lines)
            teach(level, source.number, source.steps())
            wrong += [f'{title}: {fault}' for fault in faults(level)]
            if source.number < MINES and source.number % MIREL % PLACE == 0 and level['gameType'] != 'boss':
                wrong.append(f'{title}: a place ends with a boss, or nobody celebrates it')
            made.append((source, level))
        except (Fault, ValueError, IndexError) as fault:
            wrong.append(f'{title}: {fault}')
    if wrong:
        sys.exit('\n'.join(wrong))
    return made


def main(folder=None):
    found = levels()
    if wrong := list(disorder(source for source, _ in found)):
        sys.exit('\n'.join(wrong))
    made = {source.number: level for source, level in found}
    if folder:
        hand_over(folder, {'config/levels_android.json': compact(made)})
    else:
        print(len(made), 'levels are sound')


if __name__ == '__main__':
    sys.exit(__doc__ if sys.argv[-1].startswith('-') else main(*sys.argv[1:]))
