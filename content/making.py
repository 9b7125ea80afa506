"""What all makers share: the inventory, the way documents go to the packer, and drawn pictures for previews."""
import itertools
import json
import re
import shutil
import subprocess
import sys
import tempfile
from pathlib import Path

CONTENT = Path(__file__).resolve().parent
ART = CONTENT / 'art'
BUILD = CONTENT.parent / 'build'


def load(path, **options):
    """The document in a file; whoever wrote it is told of a slip by its file and line."""
    try:
        return json.loads(path.read_text('utf-8'), **options)
    except ValueError as slip:
        sys.exit(f'{path}: {slip}')


def compact(document):
    return json.dumps(document, ensure_ascii=False, separators=(',', ':')) + '\n'


def listed(kind):
    """The entries of one file of the inventory."""
    return load(CONTENT / 'inventory' / f'{kind}.json')['entries']


def bindings(pattern):
    """Every set of values of the variables of an entry: {'o': 'V'}, {'o': 'H'} ..."""
    ranges = {k: v['in'] if 'in' in v else range(v['from'], v['to'] + 1) for k, v in (pattern or {}).items()}
    return [dict(zip(ranges, map(str, values))) for values in itertools.product(*ranges.values())]


def fill(text, values):
    return re.sub(r'\{(\w+)\}', lambda m: values.get(m[1], m[0]), text)


def hand_over(folder, files):
    """Makes the folder hold exactly these files, {'PACK/NAME': text}. The packer puts each into the pack PACK."""
    wanted = {Path(folder, name): text for name, text in files.items()}
    for old in set(Path(folder).glob('*/*')) - set(wanted):
        old.unlink()
    for file, text in wanted.items():
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(text, 'utf-8')


def drawn(entries):
    """The PNG file of each entry of a picture list. The packer draws them, so a preview shows what the game will."""
    packers = sorted(BUILD.glob('*/bin/mirel-packer'), key=lambda program: program.stat().st_mtime)
    if not packers:
        sys.exit('build the packer first: tools/prepare.sh release mirel-packer')
    run = subprocess.run([packers[-1], 'draw', ART], input=json.dumps(list(entries)), stdout=subprocess.PIPE, text=True)
    if run.returncode:
        sys.exit(run.returncode)
    return [Path(line) for line in run.stdout.splitlines()]


def draw_page(svg, out, beside):
    """Draws a preview that names drawn pictures by their bare file names; only those of its own folder are loaded."""
    if not shutil.which('rsvg-convert'):
        sys.exit('install librsvg2-bin first')
    with tempfile.NamedTemporaryFile('w', encoding='utf-8', suffix='.svg', dir=beside.parent) as page:
        page.write(svg)
        page.flush()
        subprocess.run(['rsvg-convert', '--unlimited', '-o', out, page.name], check=True)
