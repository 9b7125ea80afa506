#!/usr/bin/env python3
"""Shows and checks the pictures of the game. "From source to texture" in README.md explains the lists.

  pictures.py draw FOLDER [WHAT ...]     FOLDER/atlas/ATLAS/NAME.png; FOLDER/pack/PACK/NAME.png for what lies outside an atlas
  pictures.py sheet FILE.png [WHAT ...]  all on one page; what moves is a film strip
  pictures.py size                       what the atlases of the built packs measure
  pictures.py check                      faults in the lists
  pictures.py one SOURCE.svg FILE.png [WIDTH] [CLASS] [PART]    a source that is in no list yet
  pictures.py look SOURCE.svg FILE.png [CLASS]                  the same on the board, in three sizes and in grey

WHAT: textures, sequences, atlases, packs, families, sources such as creatures/frog.svg; everything when it is left out.
The packer draws every picture, so it must be built. Pages need rsvg-convert."""
import shutil
import struct
import sys
import xml.etree.ElementTree as ET
import zipfile
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import ART, BUILD, draw_page, drawn, load

SVG, INCLUDE = '{http://www.w3.org/2000/svg}', '{http://www.w3.org/2001/XInclude}include'


# --- the lists ---------------------------------------------------------------------------------------------------------

def home(entry):
    """The folder of its pictures: atlas/ATLAS or pack/PACK."""
    return f"atlas/{entry['atlas']}" if 'atlas' in entry else f"pack/{entry['pack']}"


def entries(what=()):
    """The entries of all lists, or those that a word of `what` names."""
    for file in sorted(ART.glob('pictures-*.json')):
        for e in load(file):
            if not what or {file.stem[9:], e['name'], e.get('atlas'), e.get('pack'), e['svg']} & set(what):
                yield e


def textures(entry, moves):
    """(name, number of the picture) of every texture that an entry makes."""
    if 'moves' not in entry:
        return [(entry['name'], 0)]
    move = moves[entry['moves']]
    each = move.get('each', 1)
    return [(f"{entry['name']}{i + 1:04}", i // each) for i in range(move['pictures'] * each)]


def draw_all(what):
    """[(entry, [(texture, its file), ...]), ...]; equal pictures share one file."""
    moves = load(ART / 'moves.json')
    todo = [(e, textures(e, moves)) for e in entries(what)]
    if not todo:
        sys.exit(f'nothing is called {" ".join(what)}')
    files = iter(drawn({**e, 'moment': moment} for e, names in todo for _, moment in names))
    return [(e, [(name, next(files)) for name, _ in names]) for e, names in todo]


# --- commands ----------------------------------------------------------------------------------------------------------

def draw(folder, *what):
    for entry, pictures in draw_all(what):
        for name, file in pictures:
            path = Path(folder) / home(entry) / f'{name}.png'
            path.parent.mkdir(parents=True, exist_ok=True)
            shutil.copyfile(file, path)


def page(out, width, height, things, beside):
    """Finished pictures and words on the colour of the board."""
    draw_page(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width:.0f}" height="{height:.0f}" font-family="Quicksand, sans-serif" '
              f'font-weight="700" font-size="10" fill="#e6dcff"><rect width="100%" height="100%" fill="#3d2f63"/>{"".join(things)}</svg>',
              out, beside)


def image(file, x, y, w, h, more=''):
    return f'<image href="{file.name}" x="{x:.0f}" y="{y:.0f}" width="{w:.0f}" height="{h:.0f}" {more}/>'


def sheet(out, *what):
    things, seen, wide, x, y, row = [], set(), 1600, 8, 8, 0
    for entry, pictures in draw_all(what):
        k = min(1, 108 / entry['h'], 228 / entry['w'])  # a cell measures 108 on the phone
        w, h = entry['w'] * k, entry['h'] * k
        files = list(dict.fromkeys(file for _, file in pictures))
        film = entry['svg'], entry.get('part'), entry.get('moves')
        if film in seen:  # the same in another colour
            files = files[len(files) // 2:][:1]
        seen.add(film)
        label = 6 * len(entry['name'])
        if x > 8 and (len(files) > 1 or x + max(w, label) > wide):
            x, y, row = 8, y + row, 0
        things.append(f'<text x="{x:.0f}" y="{y + 12:.0f}">{entry["name"]}</text>')
        end = x + label
        for file in files:
            if x + w > wide:
                x, y = 8, y + h + 4
            things.append(image(file, x, y + 16, w, h))
            x += w + 4
        x, row = max(x, end) + 8, max(row, h + 24)
        if len(files) > 1:
            x, y, row = 8, y + row, 0
    page(out, wide, y + row, things, files[0])


def alone(source, width, colour='', part=''):
    return drawn([{'svg': str(Path(source).resolve()), 'w': width, 'class': colour, 'part': part}])[0]


def one(source, out, width='142', colour='', part=''):
    shutil.copyfile(alone(source, round(float(width)), colour, part), out)


def look(source, out, colour=''):
    things, x = ['<filter id="grey"><feColorMatrix type="saturate" values="0"/></filter>'], 8
    for width, how in ((426, ''), (142, ''), (71, ''), (142, 'filter="url(#grey)"'), (71, 'filter="url(#grey)"')):
        files = alone(ART / 'svg/pieces/cell.svg', width), alone(source, width, colour)
        things += [image(file, x, (442 - width) / 2, width, width, how) for file in files]
        x += width + 8
    page(out, x, 442, things, files[0])


def size():
    lines = []
    for file in BUILD.glob('data/art/*.zip'):
        with zipfile.ZipFile(file) as pack:
            for name in pack.namelist():
                if name.endswith('.png'):
                    w, h = struct.unpack('>II', pack.open(name).read(24)[16:])
                    lines.append((w * h / 1e6, w, h, Path(name).stem))
    print('million pixels, size, atlas or picture')
    for line in sorted(lines, reverse=True):
        print('%6.2f %5d x %4d  %s' % line)
    print('%6.2f in all' % sum(line[0] for line in lines))


# --- check -------------------------------------------------------------------------------------------------------------

def tree(path, user=None):
    """A source with everything that it includes."""
    try:
        root = ET.parse(path).getroot()
    except (OSError, ET.ParseError) as fault:
        sys.exit(f'{user or path}: {path.name}: {fault}')
    for parent in root.iter():
        for i, child in enumerate(parent):
            if child.tag == INCLUDE:
                parent[i] = tree(path.parent / child.get('href'), path)
    return root


def groups(root):
    """The names that a move may use: the id of every group, and "." with each of its classes."""
    return {name for g in root.iter(SVG + 'g') for name in [g.get('id'), *('.' + c for c in g.get('class', '').split())]}


def faults():
    """What is wrong in the lists themselves."""
    moves = load(ART / 'moves.json')
    seen, films, used = set(), set(), set()
    for e in entries():
        where = f"{e['name']} of {home(e)}"
        if (home(e), e['name']) in seen:
            yield f'{where} is there twice'
        seen.add((home(e), e['name']))
        used.update({e['svg'], e.get('moves')})
        if strange := set(e) - set('name atlas pack svg class part view w h moves pivot at places panel use'.split()):
            yield f'{where}: unknown {strange}'
        root = tree(ART / 'svg' / e['svg'])
        if e.get('part') and not any(x.get('id') == e['part'] and 'data-pivot' in x.attrib for x in root.iter()):
            yield f"{where}: {e['svg']} has no part {e['part']}"
        _, _, w, h = map(float, e.get('view', root.get('viewBox')).split())
        if abs(e['w'] * h / w - e['h']) > 2:
            yield f"{where} is {e['w']} x {e['h']}, its source {w:.0f} x {h:.0f}"
        if 'moves' in e:
            films.add((home(e), e['name']))
            if lost := set(moves[e['moves']]['groups']) - groups(root):
                yield f"{where}: {e['moves']} moves {lost}, which {e['svg']} lacks"
    for place, name in films:  # the game takes whatever begins like a sequence for one of its frames
        for other in seen - films:
            if other[0] == place and other[1].startswith(name):
                yield f'{other[1]} of {place} begins like the sequence {name}'
    for name in set(moves) - used:
        yield f'nothing uses the move {name}'
    for file in ART.glob('svg/**/*.svg'):
        source = str(file.relative_to(ART / 'svg'))
        ids = [x.get('id') for x in tree(file).iter() if 'id' in x.attrib]
        if twice := {i for i in ids if ids.count(i) > 1}:
            yield f'{source} gives {twice} twice'
        if source not in used:
            yield f'nothing uses {source}'


def check():
    return '\n'.join(faults()) or None


if __name__ == '__main__':
    command, *words = sys.argv[1:] or ['help']
    commands = {f.__name__: f for f in (draw, sheet, size, check, one, look)}
    sys.exit(commands[command](*words) if command in commands else __doc__)
