#!/usr/bin/env python3
"""Sets the moves, the seconds and the stars of the levels so that the robot wins its wanted share of the games.

    tune.py [LEVEL[-LEVEL]...]           tune these, or all, and write the results into the sources
    tune.py --check [LEVEL[-LEVEL]...]   only tell how often each is won, on games that the tuning has not seen

It needs the release build of the robot, and the packs of the present sources.
"""
import json
import os
import re
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

HERE = Path(__file__).resolve().parent
ROBOT = HERE.parents[1] / 'build/release/bin/robot'
GAMES = int(os.environ.get('GAMES', 400))
CHECK_SEED = 1_000_000
GENEROUS = 2.5     # times the present limit: enough to see how long nearly every game takes
LEVEL = re.compile(r'^(\d+) .*\n(?:.+\n?)*', re.M)


def setting(text, word):
    found = re.search(rf'^{word} (\d+)', text, re.M)
    return found and int(found[1])


def play(number, *options):
    done = subprocess.run([ROBOT, str(number), '--games', str(GAMES), '--details', *map(str, options)],
                          stdout=subprocess.PIPE, check=True)
    return json.loads(done.stdout)


def limit_for(number, text):
    """The robot plays alike whatever it has left, so one round with plenty tells the share for every smaller limit."""
    plenty = round(GENEROUS * (setting(text, 'time') or setting(text, 'moves')))
    used = [plenty - left for left, _ in play(number, '--limit', plenty)['wins']]
    wanted = setting(text, 'wins') / 100 * GAMES
    return min(range(1, plenty + 1), key=lambda limit: abs(sum(n <= limit for n in used) - wanted))


def stars_for(percents, wins):
    """Of the games won, 65 % get a second star and 30 % a third; more on a level that teaches."""
    percents = sorted(percents, reverse=True) or [100]
    second, third = (percents[int(share * len(percents))] // 5 * 5 for share in ((.85, .55) if wins >= 95 else (.65, .3)))
    second = max(second, 105)
    return 100, second, max(third, second + 5)


def tuned(number, text):
    limit = limit_for(number, text)
    result = play(number, '--limit', limit)
    # A cascade that outlasts the clock still wins, which a round with plenty cannot show.
    while setting(text, 'time') and result['won'] > (setting(text, 'wins') + 1) / 100 * GAMES:
        limit -= 1
        result = play(number, '--limit', limit)
    stars = 'stars %d %d %d' % stars_for([percent for _, percent in result['wins']], setting(text, 'wins'))
    text = re.sub(r'^stars .*\n', '', text, flags=re.M)
    return re.sub(r'^(moves|time) \d+\n', rf'\1 {limit}\n{stars}\n', text, flags=re.M), result


def checked(number, text):
    return text, play(number, '--seed', CHECK_SEED)


def main(words):
    work = checked if '--check' in words else tuned
    ranges = [[int(n) for n in word.split('-')] for word in words if word != '--check']
    with ThreadPoolExecutor(int(os.environ.get('JOBS', os.cpu_count()))) as pool:
        sources = {path: path.read_text() for path in sorted(HERE.glob('*.txt'))}
        jobs = [(path, level[0], pool.submit(work, int(level[1]), level[0]))
                for path, source in sources.items() for level in LEVEL.finditer(source)
                if setting(level[0], 'wins') and (not ranges or any(r[0] <= int(level[1]) <= r[-1] for r in ranges))]
        for path, before, job in jobs:
            after, result = job.result()
            limit = re.search(r'^(moves|time) \d+', after, re.M)[0]
            print(f"{after.splitlines()[0]:32} {limit:9} wanted {setting(after, 'wins'):3} %, won {100 * result['won'] / GAMES:3.0f} %", flush=True)
            if after != before:
                sources[path] = sources[path].replace(before, after)
                path.write_text(sources[path])


if __name__ == '__main__':
    main(sys.argv[1:])
