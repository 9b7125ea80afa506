"""The texts of this folder: drawn levels, spare boards, and the levels that are derived from either in one line."""
import re
from dataclasses import dataclass
from pathlib import Path

HERE = Path(__file__).resolve().parent
LETTERS = dict(red='r', beige='w', yellow='y', green='g', blue='b', purple='p')
DRAWN = re.compile(r'(s?\d+) (?!from s?\d)(.*)')
DERIVED = re.compile(r'(\d+) from (s?\d+)( mirrored)?(?: in ([a-z ]+))?')
# What belongs to a level and not to its board. Steps show only on the level that the player has reached in Mirel's world.
NOT_INHERITED = {'wins', 'careless', 'stars', 'step'}


class Fault(Exception):
    pass


@dataclass
class Source:
    number: int
    name: str
    lines: list  # as under the title of a drawn level: the settings, then nine rows
    file: Path

    def setting(self, word):
        """The number after a word such as "wins", or None."""
        return next((int(line.split()[1]) for line in self.lines if subject(line) == word), None)

    def steps(self):
        """What stands after the word "step", line by line."""
        return [line.partition(' ')[2].strip() for line in self.lines if subject(line) == 'step']


def subject(line):
    """What a line settles. A line of a derived level replaces the board's line of the same subject."""
    words = line.split()
    return ' '.join(words[:2]) if words[0] == 'keep' else words[0]


def mirrored(lines):
    """Left and right exchanged, in the drawing and in every way and aim."""
    def turned(line):
        line = re.sub(r'\b(left|right)\b', lambda side: 'left' if side[0] == 'right' else 'right', line)
        return re.sub(r'angle (\d+)', lambda angle: f'angle {-int(angle[1]) % 360}', line)

    rows = ['  '.join(drawing[::-1] for drawing in row.split()) for row in lines[-9:]]
    for letter in (line[0] for line in lines[:-9] if re.match('[A-Z] puzzle ', line)):  # its letter marks its left half
        rows = [re.sub(f'(.){letter}', rf'{letter}\1', row) for row in rows]
    return [turned(line) for line in lines[:-9]] + rows


def painted(lines, colours):
    """The board's colours, in the order of its line "colours", become these. Further ones come in addition."""
    own = [name for line in lines if subject(line) == 'colours' for word in line.split() if (name := word.partition('*')[0]) in LETTERS]
    if len(set(colours) & set(LETTERS)) != len(colours) or len(colours) < len(own):
        raise Fault(f'"in" needs at least {len(own)} different colours')
    new = dict(zip(own, colours))
    settings = [re.sub('[a-z]+', lambda word: new.get(word[0], word[0]), line) for line in lines[:-9]]
    settings = [' '.join([line, *colours[len(own):]]) if subject(line) == 'colours' else line for line in settings]
    symbols = str.maketrans({LETTERS[old]: LETTERS[colour] for old, colour in new.items()})
    return settings + [row.translate(symbols) for row in lines[-9:]]


def derive(line, boards):
    """(name, lines) of "17 from 1016 mirrored in red blue green yellow; wins 95; goals frog 2"."""
    head, *own = (part.strip() for part in line.split(';'))
    if not (how := DERIVED.fullmatch(head)) or not all(own):
        raise Fault('it should read "NUMBER from BOARD mirrored in COLOURS; LINE; LINE"')
    if how[2] not in boards:
        raise Fault(f'no board {how[2]} is drawn')
    name, lines = boards[how[2]]
    lines = [line for line in lines if subject(line) not in NOT_INHERITED]
    if how[3]:
        lines = mirrored(lines)
    if how[4]:
        lines = painted(lines, how[4].split())
    replaced = {subject(line) for line in own}
    if replaced & {'moves', 'time'}:
        replaced |= {'moves', 'time'}
    return name, own + [line for line in lines[:-9] if subject(line) not in replaced] + lines[-9:]


def read(complain, folder=HERE):
    """Every level, by number. A derived one that makes no sense is left out, and `complain` hears why."""
    boards, found, derived = {}, [], []
    for file in sorted(folder.glob('*.txt')):
        for paragraph in re.split(r'\n\s*\n', file.read_text()):
            title, *lines = paragraph.strip().splitlines() or ['']
            if not (drawn := DRAWN.fullmatch(title)):
                derived += [(file, line) for line in (title, *lines) if re.match(r'\d+ from ', line)]
                continue
            boards[drawn[1]] = drawn[2], lines
            if drawn[1].isdigit():
                found.append(Source(int(drawn[1]), drawn[2], lines, file))
    for file, line in derived:
        number = int(line.split()[0])
        try:
            found.append(Source(number, *derive(line, boards), file))
        except Fault as fault:
            complain(f'{number}: {fault}')
    return sorted(found, key=lambda source: source.number)


def write_back(source, limit, stars):
    """Puts the lines "moves 12" and "stars 100 150 200" in place of a level's own. The rest of its file stays as it is now."""
    def with_both(lines):
        lines = [line for line in lines if subject(line) not in ('moves', 'time', 'stars')]
        at = 1 + sum(subject(line) in ('wins', 'careless') for line in lines)
        return lines[:at] + [limit, stars] + lines[at:]

    text, derived = re.subn(rf'^{source.number} from s?\d.*', lambda old: '; '.join(with_both(old[0].split('; '))),
                            source.file.read_text(), flags=re.M)
    if not derived:
        text = re.sub(rf'^{source.number} .*(\n.+)*', lambda old: '\n'.join(with_both(old[0].split('\n'))), text, flags=re.M)
    beside = source.file.with_suffix('.new')
    beside.write_text(text)
    beside.replace(source.file)
