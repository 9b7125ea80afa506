#!/usr/bin/env python3
"""Makes the game's level file from the drawings in this folder. README.md tells how to write them.

  make.py           checks all levels
  make.py FOLDER    and writes the level file for the packer"""
import sys
from pathlib import Path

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
    made = {source.number: level for source, level in levels()}
    if folder:
        hand_over(folder, {'config/levels_android.json': compact(made)})
    else:
        print(len(made), 'levels are sound')


if __name__ == '__main__':
    main(*sys.argv[1:])
