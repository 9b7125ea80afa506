#!/usr/bin/env python3
"""make.py FOLDER   tells the packer which fonts to cut down to which letters, and the game what to call them,
and gathers their licences."""
import struct
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import CONTENT, compact, hand_over, listed, load

INSTALLED = Path('/usr/share/fonts')


def span(first, last):
    return ''.join(map(chr, range(first, last + 1)))


# Besides the letters of our texts: those of players' names and of prices, and the words for durations in the code.
LATIN = span(0x20, 0x7E) + span(0xA0, 0x17F) + '–—‘’“”„…•€₽№'
CYRILLIC = span(0x400, 0x45F) + 'Ґґ'
JAPANESE = span(0x3000, 0x30FF) + '日時間分秒円￥'

# name in the game: the installed face, its letters, and whether it lends them to the others (in this order).
# Their strokes are all as thick.
FACES = {
    'Dom BoldC BT': ('truetype/quicksand/Quicksand-Bold.ttf', LATIN, False),
    'Verdana': ('truetype/manrope/Manrope-Bold.ttf', LATIN + CYRILLIC, True),
    'Dom BoldC BT JP': ('opentype/mplus/Mplus2-SemiBold.otf', LATIN + JAPANESE, True),
}

# The figures on the board's obstacles: digits that are twice as high as their size, on a line that is no higher.
FIGURES = 'Figures'
FIGURES_FACE = 'truetype/quicksand/Quicksand-Bold.ttf'

# em, and how far a line reaches above and below its foot, in the face's units. Quicksand's digits are 700 high. Japanese
# gets lines like Quicksand's: in its own, which are higher, everything would be shrunk.
MEASURES = {FIGURES: (370, 720, -20), 'Dom BoldC BT JP': (1000, 1000, -250)}

# The notices that must go with the fonts, by the Debian package that brings both. The last font is part of the program.
NOTICES = {
    'fonts-quicksand': 'Quicksand, cut down as "Dom BoldC BT.ttf" and "Figures.ttf"',
    'fonts-manrope': 'Manrope, cut down as "Verdana.ttf"',
    'fonts-mplus': 'M PLUS 2, cut down as "Dom BoldC BT JP.otf"',
    'fonts-dejavu-core': 'DejaVu Sans, compiled into the program',
}


def licences():
    return '\n'.join(f'{title}\n{"=" * len(title)}\n\n' + Path('/usr/share/doc', package, 'copyright').read_text('utf-8')
                     for package, title in NOTICES.items())


def measured(file, em, above, below):
    """The face with other measures."""
    face = bytearray(file.read_bytes())
    count, = struct.unpack_from('>H', face, 4)
    tables = {tag: at for tag, _, at, _ in struct.iter_unpack('>4sIII', face[12:12 + 16 * count])}
    struct.pack_into('>H', face, tables[b'head'] + 18, em)
    struct.pack_into('>hhh', face, tables[b'hhea'] + 4, above, below, 0)
    struct.pack_into('>hhh', face, tables[b'OS/2'] + 68, above, below, 0)
    return face


def main(folder):
    written = ''.join(text for file in (CONTENT / 'texts').glob('*.json') for text in load(file).values())
    packs = {entry['name']: entry['pack'] for entry in listed('fonts')}
    cuts, fonts = [], []
    Path(folder).mkdir(parents=True, exist_ok=True)
    faces = {name: (face, letters + written, fallback) for name, (face, letters, fallback) in FACES.items()}
    for name, (face, letters, fallback) in {**faces, FIGURES: (FIGURES_FACE, '0123456789', False)}.items():
        face = INSTALLED / face
        file = name + face.suffix
        if name in MEASURES:
            own = Path(folder, file).resolve()
            own.write_bytes(measured(face, *MEASURES[name]))
            face = own
        cuts.append({'pack': packs[name], 'file': file, 'source': str(face), 'letters': ''.join(sorted(set(letters)))})
        fonts.append({'name': name, 'file': f'{packs[name]}/{file}', 'fallback': fallback})
    hand_over(folder, {'application/fonts.json': compact(fonts), 'application/font-licences.txt': licences()})
    Path(folder, 'cuts.json').write_text(compact(cuts), 'utf-8')


if __name__ == '__main__':
    sys.exit(__doc__ if len(sys.argv) != 2 or sys.argv[1].startswith('-') else main(sys.argv[1]))
