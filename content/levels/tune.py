#!/usr/bin/env python3
"""Sets the moves, the seconds and the stars of the levels so that the robot wins its wanted share of the games.

It plays the sources as they are, and needs the release build of the robot. Each result is written as it comes. A game
that gets stuck counts as lost and is named; the exit code is then 1. The last line names the levels that bore the player,
because they keep him waiting or nothing bursts, those whose idea is over too soon, and those where going on after a loss
wins less than every other time: a change of their goals, their colours or their board helps, and no limit does."""
import argparse
import json
import math
import os
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor, as_completed
from dataclasses import dataclass
from pathlib import Path

import codes
import make
import sources

ROBOT = sources.HERE.parents[1] / 'build/release/bin/robot'
TUNING_SEED, STARS_SEED, CHECK_SEED = 1, 500_000, 1_000_000
LESSON_MARK = 60  # what a careless player wins, at the least, of a level with steps
MARGIN = 2.5      # standard errors above a careless mark, so that it also holds on other games
GENEROUS = 1.4, 4  # times the present limit: to see how long the games take, first quickly, then if need be
# Seconds of nine winner bonuses of ten, of the longest of them, and of the longest turn of half the games; shuffles a
# game; the share of games in which nothing special bursts.
PATIENCE = 12, 25, 6, .5, .25


class Trouble(Exception):
    pass


@dataclass
class Result:
    limit: int
    won: float             # percent of the games
    rescued: tuple         # of the games lost, how many going on once has won; and how many went on
    careless: float = None
    stars: tuple = None
    waits: tuple = None    # as in PATIENCE
    idea: tuple = None     # the share of games in which a goal falls to the first move, and how much of a game it lasts


class Level:
    """One level in the robot's hands."""

    def __init__(self, source, description, games, robot):
        self.source, self.description, self.games, self.robot = source, description, games, robot
        self.unit = 'time' if source.setting('time') else 'moves'
        self.limit = source.setting(self.unit)
        self.wins = source.setting('wins')
        self.careless = source.setting('careless') or (LESSON_MARK if 'suggestCord_step1' in description else None)
        self.own = [goal for goal in description['victory'] if int(goal) not in codes.COLOURS.values()]
        self.complaints = []

    def play(self, limit, seed, *habits, games=None):
        """What the robot tells: of each game won what it needed of the limit, its final percent and the seconds of its
        bonus; of every game what its goals needed of the limit, and the seconds of its longest turn; and how often all had
        to be shuffled."""
        with tempfile.NamedTemporaryFile('w', suffix='.json') as file:
            json.dump({self.source.number: self.description}, file)
            file.flush()
            art = ['--bare'] if self.unit == 'moves' and '--no-bonus' in habits else []  # who counts seconds needs it
            words = [self.robot, self.source.number, '--file', file.name, '--details', '--games', games or self.games,
                     '--limit', limit, '--seed', seed, *art, *habits]
            done = subprocess.run(list(map(str, words)), capture_output=True, text=True)
        self.complaints += [f'{line} ({" ".join([f"--limit {limit}", *habits])})' for line in done.stderr.splitlines() if line.startswith('level ')]
        if not done.stdout:
            raise Trouble(f'the robot gave up: {done.stderr.strip() or done.returncode}')
        return json.loads(done.stdout)

    def share(self, wins):
        return 100 * len(wins) / self.games

    def shares(self, enough, *habits):
        """{limit: percent won}. The robot plays alike whatever it has left, so one round with plenty tells them all."""
        for plenty in (round(times * self.limit) for times in GENEROUS):
            wins = self.play(plenty, TUNING_SEED, '--no-bonus', *habits)['wins']
            if self.share(wins) >= enough:
                return {limit: self.share([n for n, *_ in wins if n <= limit]) for limit in range(1, plenty + 1)}
        raise Trouble(f'{self.unit} {plenty} {" ".join(habits)} wins only {self.share(wins):.0f} %, not {enough:.0f} %')

    def rescued(self, limit, seed):
        played = self.play(limit, seed, '--no-bonus', '--persistent')
        return played['rescued'], played['continued']

    def tuned(self):
        shares = self.shares(self.wins)
        result = Result(min(shares, key=lambda limit: abs(shares[limit] - self.wins)), 0, ())
        if self.careless:
            safe = min(100, self.careless + MARGIN * math.sqrt(self.careless * (100 - self.careless) / self.games))
            careless = self.shares(safe, '--careless')
            result.limit = max(result.limit, min(limit for limit in careless if careless[limit] >= safe))
            result.careless = careless[min(result.limit, max(careless))]
        result.won = shares[min(result.limit, max(shares))]
        few = max(1, self.games // 3)
        played = self.play(result.limit, STARS_SEED, games=few)
        beginners = self.careless and self.play(result.limit, STARS_SEED, '--careless', games=few)['wins']
        result.stars = stars_for(played['wins'], beginners or [], generous=self.wins >= 95 or self.careless)
        result.rescued = self.rescued(result.limit, TUNING_SEED)
        result.waits, result.idea = waits(played), idea(played, self.own)
        return result

    def checked(self):
        played = self.play(self.limit, CHECK_SEED)
        careless = self.careless and self.share(self.play(self.limit, CHECK_SEED, '--no-bonus', '--careless')['wins'])
        return Result(self.limit, self.share(played['wins']), self.rescued(self.limit, CHECK_SEED), careless,
                      waits=waits(played), idea=idea(played, self.own))


def stars_for(wins, beginners, generous):
    """Of the games won, 65 % get a second star and 30 % a third; more on a level that teaches, where 85 % of the
    beginners who win get a second one too."""
    def reached_by(share, wins):
        percents = sorted((percent for _, percent, *_ in wins), reverse=True) or [100]
        return percents[int(share * len(percents))] // 5 * 5

    second, third = (reached_by(share, wins) for share in ((.85, .55) if generous else (.65, .3)))
    second = max(min(second, reached_by(.85, beginners)) if beginners else second, 105)
    return 100, second, max(third, second + 5)


def waits(played):
    """What a player has to bear, as PATIENCE has it."""
    bonuses = sorted(seconds for *_, seconds in played['wins']) or [0]
    turns = sorted(played['longest_turns'])
    return (bonuses[int(.9 * len(bonuses))], bonuses[-1], turns[len(turns) // 2],
            *(played[what] / len(turns) for what in ('shuffles', 'dry')))


def idea(played, own):
    """It lasts until the last of the level's own goals is met, in the middle of all games. What is not met lasts to the end."""
    games, won = played['met'], sorted(needed for needed, *_ in played['wins']) or [1]
    end = won[len(won) // 2]
    lasts = sorted(max((met.get(goal, end) for goal in own), default=end) for met in games)
    return sum(1 in met.values() for met in games) / len(games), lasts[len(games) // 2] / end


def fleeting(at_once, lasts, lesson):
    return at_once > .25 or lasts < (.3 if lesson else .4)


def seldom(rescued, continued):
    """Less than half, and by more than chance."""
    return rescued + math.sqrt(continued) / 2 < continued / 2


def told(level, result):
    line = f'{level.source.number:5} {level.source.name:26} {level.unit:5} {result.limit:3}  wanted {level.wins:3} %, won {result.won:3.0f} %'
    line += ';  %3d of %3d lost rescued' % result.rescued
    line += ';  bonus %4.1f s, %2.0f at worst, turn %.1f s, %.2f shuffles, %.2f dry' % result.waits
    line += ';  %.2f met at once, idea lasts %.2f' % result.idea
    return line + (f';  careless wanted {level.careless} %, won {result.careless:3.0f} %' if level.careless else '')


def summary(results):
    """With a careless mark, "wins" is only a floor: a share above it is not off."""
    off = {level.source.number: max(level.wins - result.won, 0 if level.careless else result.won - level.wins) for level, result in results}
    worst = max(off, key=off.get)
    missed = [level.source.number for level, result in results if level.careless and result.careless < level.careless]
    dull = [level.source.number for level, result in results if any(wait > most for wait, most in zip(result.waits, PATIENCE))]
    brief = [level.source.number for level, result in results if fleeting(*result.idea, lesson=level.careless)]
    vain = [level.source.number for level, result in results if seldom(*result.rescued)]
    named = lambda numbers: ', '.join(map(str, sorted(numbers))) or 'none'
    return (f'{len(off)} levels, {sum(off.values()) / len(off):.1f} points off their mark on average, {off[worst]:.0f} at worst ({worst}); '
            f'careless marks missed: {named(missed)}; they bore: {named(dull)}; '
            f'over too soon: {named(brief)}; going on seldom helps: {named(vain)}')


def work(levels, check, jobs):
    """Whether all went well."""
    results, well = [], True
    with ThreadPoolExecutor(jobs) as pool:
        waiting = {pool.submit(level.checked if check else level.tuned): level for level in levels}
        for job in as_completed(waiting):
            level = waiting[job]
            try:
                results.append((level, result := job.result()))
                print(told(level, result), flush=True)
                if not check:
                    sources.write_back(level.source, f'{level.unit} {result.limit}', 'stars %d %d %d' % result.stars)
            except Trouble as trouble:
                level.complaints.append(f'level {level.source.number} is left as it was: {trouble}')
            for complaint in level.complaints:
                print(complaint, file=sys.stderr, flush=True)
                well = False
    if results:
        print(summary(results))
    return well


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument('ranges', nargs='*', metavar='LEVEL[-LEVEL]', help='these levels; without any, all')
    parser.add_argument('--clock', action='store_true', help='only those against the clock')
    parser.add_argument('--check', action='store_true', help='only tell how often each is won, on games that no tuning sees')
    parser.add_argument('--games', type=int, default=400, help='a level and round (400)')
    parser.add_argument('--jobs', type=int, default=os.cpu_count(), help='robots at a time (one a core)')
    parser.add_argument('--robot', type=Path, default=ROBOT, help='another build of the robot')
    asked = parser.parse_args()
    if not asked.robot.exists():
        sys.exit('build the robot first: tools/prepare.sh release robot')
    ranges = [[int(n) for n in word.split('-')] for word in asked.ranges]
    levels = [Level(source, description, asked.games, asked.robot) for source, description in make.levels()
              if source.setting('wins') and (source.setting('time') or not asked.clock)
              and (not ranges or any(r[0] <= source.number <= r[-1] for r in ranges))]
    sys.exit(0 if work(levels, asked.check, asked.jobs) else 1)


if __name__ == '__main__':
    main()
