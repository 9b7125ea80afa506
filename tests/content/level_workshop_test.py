"""The level workshop: what it refuses, how it derives, tunes and draws. CheckersTest.cpp runs this."""
import contextlib
import io
import sys
import tempfile
import unittest
from pathlib import Path
from unittest import mock
from xml.etree import ElementTree

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / 'content/levels'))
import codes
import make
import making
import preview
import sources
import tune

PLAIN = dict(wins='50', moves='10', goals='red 10', colours='red yellow green blue')


def drawing(number, *rows, **settings):
    """A level whose board is full but for its first rows."""
    lines = [f'{word} {rest}' for word, rest in (PLAIN | settings).items()]
    return '\n'.join([f'{number} Sample', *lines, *rows, *['ooooooooo'] * (9 - len(rows))]) + '\n\n'


class Workshop(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = Path(folder.name)
        self.file = self.folder / 'levels.txt'

    def made(self, text):
        self.file.write_text(text)
        return make.levels(self.folder)

    def test_what_cannot_be_won_is_refused_and_its_mended_twin_is_not(self):
        room, ferry, bee = ('ooooooooo', 'oBoooDDoo'), ('PP..ooooo',), ('ooooooooo', 'oBoHoHooo')
        kept = dict(goals='butterfly 5', keep='butterflies 2 max 5', E='enter butterflies')
        witch, amulets = ('ooooooooo', 'ooooWoooo'), ('ooooooooo', 'AoAoAoAoA', 'ooooooooo', 'oAoAoAoAo')
        runes = dict(E='enter water', keep='water 1', goals='water 1')
        pocket = 'oEooooooo', *['ooooooooo'] * 6, 'vvvooovvv', '...XXX...'
        ledge = '..oEooooo', 'ooooooooo', 'Xoooooooo', *['.oooooooo'] * 5, '.vvvvvvvv'
        corner = 'oEooooooo', *['ooooooooo'] * 6, 'oooovvvvv', 'vvXX.....'
        islands = 'oEo...oFo', *['ooo...ooo'] * 7, 'vvv...ooo'
        crossing = 'oEo......', 'ooo......', 'oooPP.ooo', *['......ooo'] * 5, '......vvv'
        for complaint, rows, sound, broken in [
            ('opens nothing', room, dict(B='button red 2', D='door red'), dict(B='button blue 2')),
            ('opens nothing', room, dict(B='button red 2', D='door red up'), dict(B='button red 2 sides')),
            ('nothing opens the red', room, dict(B='switch red 2', D='door red'), dict(B='cell')),
            ('butterflies come only', ('oEooooooo',), kept | dict(colours='red yellow green blue butterfly-1'), PLAIN),
            ('the board gives 5', ('oEooooooo',), kept | dict(colours='red yellow green blue butterfly-1'), dict(goals='butterfly 6')),
            ('the board gives 2', bee, dict(B='bee', H='honeycomb', goals='honeycomb 2'), dict(goals='honeycomb 3')),
            ('the board gives 1', ('ooooooooo', 'oBoHooooo'), dict(B='bee', H='hive', goals='bee 1'), dict(goals='bee 2')),
            ('the board gives 0', witch, dict(W='witch-gun cloud 1 100'), dict(goals='cloud 1')),
            ('the board gives 0', amulets, dict(A='amulet 1', colours='red yellow green amulet-1', goals='amulet 1'), dict(colours='red yellow green blue')),
            ('column 4, row 9 gets to no exit', pocket, runes | dict(X='exit runes'), dict(X='cell')),
            ('column 1, row 2 gets to no exit', ledge, runes | dict(X='exit runes'), dict(X='cell')),
            ('column 7, row 3 gets to no exit', islands, runes | dict(F='cell'), dict(F='enter water')),
            ('column 1, row 3 gets to no exit', crossing, runes | dict(P='platform right'), dict(P='cell')),
            ('no match clears the exit at column 1, row 9', corner, runes | dict(X='exit runes'), dict(X='gun red 1')),
            ('is blocked', ferry, dict(P='platform right right'), dict(P='platform right right right')),
            ('is blocked', ('P.Q.ooooo',), dict(P='platform right right', Q='platform right'), dict(Q='platform left left')),
            ('step 1: it lights nothing', (), dict(step='tutorial_gift, show goals'), dict(step='tutorial_gift')),
            ('too few colours', (), {}, dict(colours='red yellow green')),
            ('too few colours', (), dict(colours='red*1.5 yellow green blue'), dict(colours='red*3 yellow green blue')),
            ('which never comes', ('ooooooooo', 'ooooBoooo'), dict(B='basket red 2'), dict(B='basket purple 2')),
        ]:
            with self.subTest(complaint=complaint, broken=broken):
                self.made(drawing(1, *rows, **sound))
                with self.assertRaisesRegex(SystemExit, complaint):
                    self.made(drawing(1, *rows, **sound | broken))

    def test_the_hand_of_a_lesson_points_at_nothing_that_its_first_move_has_cleared(self):
        rows = 'ooyoooooo', 'rybyrgooo', 'offIooooo', 'offIooooo'
        for lesson, sound in [('show b3-c4', False), ('show b3-c4, point c4', True), ('find fog', True), ('show c2', False), ('show d3-d4', True)]:
            with self.subTest(lesson), contextlib.nullcontext() if sound else self.assertRaisesRegex(SystemExit, 'the hand points at'):
                self.made(drawing(1, *rows, step=f'tutorial_fog, swap c1 c2\nstep tutorial_fog_spreads, {lesson}'))

    def test_a_document_with_a_slip_is_named(self):
        self.file.write_text('{"en": "Play",\n"fr": "Jouer "vite""}')
        with self.assertRaisesRegex(SystemExit, r'levels\.txt: .*line 2'):
            making.load(self.file)

    def test_a_level_that_no_map_has_a_point_for_is_refused(self):
        for number, complaint in [(make.FIRST_ENDS + 1, 'first world ends'), (make.MIREL_ENDS + 1, 'map ends')]:
            with self.subTest(number), self.assertRaisesRegex(SystemExit, complaint):
                self.made(drawing(number))

    def test_a_derived_level_is_what_one_would_have_drawn(self):
        board = drawing('s1', 'P..oooooo', 'ooGoooZoo', 'ooooooooo', 'roAooooob', colours='red*1.2 yellow green blue bomb-red', bombs='1 9',
                        P='platform right right', G='gun red 1 angle 45', A='ball right down', Z='puzzle any' + ' blue 1' * 8,
                        step='tutorial_gun, show c2', stars='100 300 400')
        twin = drawing(2, 'oooooo..P', 'oZooooGoo', 'ooooooooo', 'roooooAop', colours='purple*1.2 green yellow red bomb-purple blue', bombs='1 9',
                       P='platform left left', G='gun purple 1 angle 315', A='ball left down', Z='puzzle any' + ' red 1' * 8,
                       goals='green 7').replace('moves 10', 'time 60')
        (_, derived), (_, drawn) = self.made(board + twin + '1 from s1 mirrored in purple green yellow red blue; time 60; goals green 7\n')
        self.assertEqual(derived, drawn)
        for line, complaint in [('1 from s2', 'no board'), ('1 from s1 in red blue', 'at least 4'), ('2 from s1', 'twice')]:
            with self.subTest(line), self.assertRaisesRegex(SystemExit, complaint):
                self.made(board + twin + line)

    def test_tuning_meets_both_marks_names_where_going_on_is_vain_and_survives_a_stuck_game_and_a_crash(self):
        robot = self.folder / 'robot'  # game n of ten needs n moves, or twice as many when careless; going on never helps
        robot.write_text(f'''#!{sys.executable}
import json, sys
level, limit = sys.argv[1], int(sys.argv[sys.argv.index('--limit') + 1])
if level == '2': sys.exit('crash')
needed = [(1 + n % 10) * (1 + ('--careless' in sys.argv)) for n in range(int(sys.argv[sys.argv.index('--games') + 1]))]
lost = sum(n > limit for n in needed)
print(json.dumps(dict(wins=[[n, 100 + 10 * (limit - n), 8] for n in needed if n <= limit], longest_turns=[4], shuffles=1, dry=0,
                      met=[{{'1': int(level)}}], continued=lost, rescued=0)))
if level == '1': sys.exit('level 1, seed 7: stuck')
''')
        robot.chmod(0o755)
        made = self.made(drawing(1) + drawing(2) + '3 from 2; wins 50; careless 60; goals blue 5\n')
        with contextlib.redirect_stdout(io.StringIO()) as results, contextlib.redirect_stderr(io.StringIO()) as told:
            self.assertFalse(tune.work([tune.Level(*level, 400, robot) for level in made], check=False, jobs=2))
        self.assertTrue(results.getvalue().endswith('over too soon: 1; going on seldom helps: 1\n'), results.getvalue())
        self.assertIn('level 1, seed 7: stuck', told.getvalue())
        self.assertIn('level 2 is left as it was', told.getvalue())
        self.assertEqual([(source.setting('moves'), level['scoreTargets'][1:], level['victory']) for source, level in make.levels(self.folder)],
                         [(5, [110, 130], {'1': 10}), (10, [150, 200], {'1': 10}), (14, [120, 180], {'5': 5})])

    def test_an_idea_lasts_until_half_of_the_games_have_met_all_goals_but_the_colours(self):
        level = tune.Level(*self.made(drawing(1, '112/ooooo', goals='cloud 3, chain 1, red 9'))[0], 3, 'robot')
        met = [{'106': 4, '110': 3, '1': 1}, {'106': 2, '110': 3, '1': 9}, {'106': 1}]
        self.assertEqual(tune.idea(dict(wins=[[8], [10], [12]], met=met), level.own), (2 / 3, .4))

    def test_a_preview_finds_its_pictures_beside_its_page(self):
        with mock.patch.object(preview, 'draw_page') as draw_page:
            preview.main('sheet.png', '1017')
        page, _, beside = draw_page.call_args.args
        pictures = {image.get('href') for image in ElementTree.fromstring(page).findall('.//{*}image')}
        self.assertTrue(pictures)
        self.assertLessEqual(pictures, {file.name for file in beside.parent.iterdir()})
        with mock.patch.dict(preview.THINGS), self.assertRaisesRegex(SystemExit, 'honeycomb has no picture'):
            del preview.THINGS[codes.HONEYCOMB]
            preview.thing(codes.HONEYCOMB, {}, 0, 0)

    def test_the_first_world_brings_new_things_in_the_order_of_mirels(self):
        self.file.write_text(drawing(1001, 'ooooooooo', 'oiiBoooo1', B='bee') + drawing(1002, 'x.......x') + drawing(1003, 'F.......o', F='fog')
                             + '3 from 1001\n2 from 1002\n4 from 1001; B chest red 5\n')
        self.assertEqual(list(make.disorder(sources.read(self.fail, self.folder))), [
            'chest: only the first world has it', 'fog: only the world of Mirel has it',
            "2 brings chain before 3 brings ice; in Mirel's world ice comes first"])


if __name__ == '__main__':
    unittest.main()
