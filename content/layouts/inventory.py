#!/usr/bin/env python3
"""What exists: the views that the game asks for, the packs it loads for them, the pictures in these packs, the texts.

  ./inventory.py PopupMail     the nodes that the game needs in a view, and the pictures that it may use

Layouts read names and sizes from here, so that a source never repeats them.
"""
import re
import sys
from functools import cache
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import ART, CONTENT, bindings, fill, listed, load

HERE = Path(__file__).resolve().parent


class View:
    """One entry of layouts.json, its variables filled in."""

    def __init__(self, entry, values):
        self.name, self.document, self.path, self.pack = (fill(entry[k], values) for k in ('name', 'document', 'path', 'pack'))
        self.priority, self.optional, self.drawn, self.use = entry['priority'], entry['optional'], entry['drawn'], entry['use']
        self.landscape = values.get('o') == 'H' or (entry['name'] == 'ItemFriendPopup{v}' and values['v'] == '')
        self.nodes = {}
        for node in entry['nodes']:
            if node['only'] in (None, values.get('o')):
                for more in bindings(node['pattern']):
                    self.nodes[fill(node['path'], {**values, **more})] = node
        # what the game has loaded when it builds the view
        if self.pack == 'CommonElements':
            self.packs = [p['name'] for p in PACKS if 'start' in p['load'] and p['atlases']]
        elif self.path and not self.name.startswith('ScreenGame'):
            self.packs = [self.pack, 'PopupElements']
        else:
            self.packs = [self.pack]


PACKS = listed('packs')
ATLASES = {fill(p['name'], v): [fill(a, v) for a in p['atlases']] for p in PACKS for v in bindings(p['pattern'])}
VIEWS = {}
for entry in listed('layouts'):
    try:
        VIEWS |= {view.name: view for view in (View(entry, values) for values in bindings(entry['pattern']))}
    except (KeyError, TypeError):
        raise SystemExit(f'../inventory/layouts.json: {entry.get("name")} lacks something; ../inventory/check.py tells what') from None


class Pictures:
    """The drawn art, by texture name and pack."""

    def __init__(self):
        self.by_name = {}
        for file in sorted(ART.glob('pictures-*.json')):
            for p in load(file):
                self.by_name.setdefault(p['name'], []).append({**p, 'atlas': p.get('atlas') or p['pack']})

    def all(self, name, packs):
        atlases = [a for p in packs for a in [p, *ATLASES.get(p, [])]]
        found = [p for p in self.by_name.get(name, []) if p['atlas'] in atlases]
        return sorted(found, key=lambda p: atlases.index(p['atlas']))

    def find(self, name, packs=None):
        found = self.all(name, packs) if packs else self.by_name.get(name, [])
        return found[0] if found else None


PICTURES = Pictures()


@cache
def texts(language):
    return load(CONTENT / 'texts' / f'{language}.json')


def wording(token, language='en', *args):
    """A text of the game with sample numbers in it."""
    args = [str(a) for a in args] or ['12', '3', '5']
    return re.sub(r'\{(\d)\}', lambda m: args[int(m[1])] if int(m[1]) < len(args) else '7', texts(language).get(token, token))


def describe(name):
    view = VIEWS.get(name) or next((v for n, v in VIEWS.items() if n.startswith(name) and not v.landscape), None)
    if not view:
        raise SystemExit(f'no view {name}; there are: ' + ' '.join(VIEWS))
    print(f'{view.name}: {view.use}\n')
    for path, node in view.nodes.items():
        words = ' / '.join(wording(t) for t in node['tokens'])
        print(f"{'   ' * path.count('.')}{path.split('.')[-1]:28} {node['kind']}{' (optional)' if node['optional'] else ''}: {node['use']}" + (f'  "{words}"' if words else ''))
    for pack in view.packs:
        print(f'\nPictures in {pack}:')
        for name, found in sorted(PICTURES.by_name.items()):
            for p in found:
                if p['atlas'] in [pack, *ATLASES.get(pack, [])] and pack not in ('Crystalls', 'Ingridients'):
                    print(f"   {name:28} {p['w']} x {p['h']}  {p.get('use') or ''}")


if __name__ == '__main__':
    describe(*sys.argv[1:])
