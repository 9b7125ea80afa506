#!/usr/bin/env python3
"""make.py FOLDER   writes the token file of every language for the packer. check.py judges the wording."""
import sys
from pathlib import Path
from xml.sax.saxutils import escape

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import CONTENT, hand_over, load

FILE_NAMES = {'ja': 'jp'}  # the game looks for Japanese under this name


def token_file(texts):
    tokens = ''.join(f'<{token}>{escape(text)}</{token}>\n' for token, text in texts.items())
    return f'<?xml version="1.0" encoding="UTF-8"?>\n<text>\n{tokens}</text>\n'


def main(folder):
    hand_over(folder, {f'localization/{FILE_NAMES.get(file.stem, file.stem)}.xml': token_file(load(file))
                       for file in (CONTENT / 'texts').glob('*.json')})


if __name__ == '__main__':
    sys.exit(__doc__ if len(sys.argv) != 2 or sys.argv[1].startswith('-') else main(sys.argv[1]))
