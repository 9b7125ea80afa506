#!/usr/bin/env python3
"""Compiles the sources in src/ into layout documents and checks them against the inventory.

  ./make.py           lists the faults, and the views that are still to be written
  ./make.py FOLDER    and, when there is no fault, writes the documents for the packer
"""
import functools
import runpy
import sys

import lettering
from inventory import ATLASES, HERE, PICTURES, VIEWS, texts
from making import CONTENT, compact, hand_over
from workshop import DATA, LAYOUTS, Compiler

KINDS = {'text': {'text'}, 'placeholder': {'box'}, 'list': {'box'}, 'anchor': {'box', 'group', 'picture'}, 'check_box': {'box'}, 'tab': {'box'},
         'picture': {'picture'}, 'progress': {'picture'}, 'container': {'group', 'picture', 'box'}}
TOUCH, SHRINK = 96, .7
MEASURED = sorted(file.stem for file in (CONTENT / 'texts').glob('*.json') if file.stem != 'ja')  # Japanese breaks without blanks


def document(name, views):
    """The views of one document in one tree."""
    alone = next((v for v in views if not v.path), None)
    if alone:
        return compiled(alone)
    root = {'name': name, 'x': 0, 'y': 0, 'width': 1080, 'height': 1920, 'm': {'a': 1, 'b': 0, 'c': 0, 'd': 1, 'tx': 0, 'ty': 0},
            'r': 0, 'xs': 100, 'ys': 100, 'a': 100, 'cn': 'layout::Document', 'c': []}
    for view in views:
        inside = root
        for step in view.path.split('.')[:-1]:
            inside = next((c for c in inside['c'] if c['name'] == step), None) or inside['c'].append({**root, 'name': step, 'cn': 'layout::Group', 'c': []}) or inside['c'][-1]
        inside['c'].append(compiled(view))
    return root


FAULTS = {}


def compiled(view):
    compiler = Compiler(view)
    tree = compiler.node(LAYOUTS[view.name])
    check(view, LAYOUTS[view.name], compiler)
    FAULTS[view.name] = compiler.faults
    return tree


def check(view, layout, compiler):
    found = {}

    def walk(n, path):
        seen = set()
        for c in n.children:
            here = f'{path}.{c.name}' if path else c.name
            if c.name in seen and here in view.nodes:
                compiler.fault(f'{here} is there twice')
            seen.add(c.name)
            found.setdefault(here, c)
            if set(c.name) & set('.|') or c.name[:1] == '>':
                compiler.fault(f'{here}: no dot, bar or > in names')
            same = {(p['svg'], p.get('class'), p.get('part'), p['w']) for p in PICTURES.all(c.name, view.packs)} if c.kind == 'picture' else ()
            if len(same) > 1:
                compiler.fault(f'{here}: the packs hold {len(same)} different pictures of that name')
            walk(c, here)

    walk(layout, '')
    covered(view, layout, compiler)
    if view.pack not in ATLASES:
        compiler.fault(f'its pack {view.pack} is not in ../inventory/packs.json')
    for path, node in view.nodes.items():
        n = found.get(path)
        if n is None:
            if not node['optional']:
                compiler.fault(f'{path} is missing ({node["kind"]}: {node["use"]})')
            continue
        if n.kind not in KINDS.get(node['kind'], {'picture', 'group', 'box'}):
            compiler.fault(f'{path} is a {n.kind}, the game wants a {node["kind"]}')
        left, top, right, bottom = compiler.bounds(n, (1, 0, 0, 1, 0, 0))
        if node['kind'].endswith('button'):
            if min(right - left, bottom - top) < TOUCH and not n.more.get('small'):
                compiler.fault(f'{path} is {right - left:.0f} x {bottom - top:.0f}: too small to touch, {TOUCH} at least')
            if n.kind == 'picture' and (left < n.x - 1 or top < n.y - 1) and not n.more.get('middle') and not n.more['turn']:
                compiler.fault(f'{path}: its contents begin {n.x - left:.0f}, {n.y - top:.0f} before its picture; the game will move them back')
        for token in node['tokens']:
            if token not in texts('en'):
                compiler.fault(f'{path} says {token}, which is not in ../texts/en.json')
        if n.kind == 'text' and node['tokens']:
            for language in MEASURED:
                for token in node['tokens']:
                    words = texts(language).get(token, '').replace('{0}', '123')
                    size, _ = lettering.fitted(words, round(n.more['size']), n.w, n.h)
                    if size < SHRINK * n.more['size']:
                        compiler.fault(f'{path}: "{words}" ({language}) shrinks from {n.more["size"]:.0f} to {size}; make the box wider')
    if layout.w:
        left, top, right, bottom = compiler.bounds(layout, (1, 0, 0, 1, 0, 0))
        if (round(left), round(top), round(right), round(bottom)) != (0, 0, layout.w, layout.h):
            compiler.fault(f'covers {left:.0f}, {top:.0f} to {right:.0f}, {bottom:.0f} instead of 0, 0 to {layout.w}, {layout.h}: the game will shrink it')


def covered(view, layout, compiler):
    """Places are invisible but take touches: none may lie over a button that is drawn before it."""
    buttons = []

    def walk(n, path):
        for c in n.children:
            here = f'{path}.{c.name}' if path else c.name
            if c.kind == 'box' and not view.nodes.get(here, {}).get('kind', '').endswith('button'):
                x, y, r, b = compiler.bounds(c, (1, 0, 0, 1, 0, 0))
                for name, (bx, by, br, bb) in buttons:
                    if not here.startswith(name + '.') and max(0, min(r, br) - max(x, bx)) * max(0, min(b, bb) - max(y, by)) > .2 * (br - bx) * (bb - by):
                        compiler.fault(f'{here} lies over {name} and takes its touches: put it before the button')
            walk(c, here)
            if view.nodes.get(here, {}).get('kind', '').endswith('button'):
                buttons.append((here, compiler.bounds(c, (1, 0, 0, 1, 0, 0))))

    walk(layout, '')


@functools.cache
def make():
    """Runs every source; gives the documents by pack and name."""
    for file in sorted((HERE / 'src').glob('*.py')):
        runpy.run_path(str(file))
    documents = {(name, name): data for name, data in DATA.items()}
    for pack, name in sorted({(VIEWS[n].pack, VIEWS[n].document) for n in LAYOUTS}):
        documents[pack, name] = document(name, [VIEWS[n] for n in LAYOUTS if VIEWS[n].document == name])
    return documents


def main(folder=None):
    documents = make()
    if faults := [f'{name}: {fault}' for name, faults in FAULTS.items() for fault in faults]:
        return '\n'.join(faults)
    if folder:
        return hand_over(folder, {f'{pack}/{name}.json': compact(tree) for (pack, name), tree in documents.items()})
    left = [v.name for v in VIEWS.values() if v.priority < 3 and not v.landscape and v.name not in LAYOUTS]
    print(f'{len(LAYOUTS)} views are sound' + (f'; to be written: {" ".join(left)}' if left else ''))


if __name__ == '__main__':
    sys.exit(__doc__ if sys.argv[-1].startswith('-') else main(*sys.argv[1:]))
