#!/usr/bin/env python3
"""Shows views as the game builds them: from the compiled documents, by the rules of the format, with the real art.

  ./preview.py PopupLevelStartV            one view; several names, or the beginning of a name, give one sheet
  ./preview.py PopupLevelStartV -l de ru   the same in other languages
  ./preview.py ScreenGameV:boss            only the states that begin so
  options: -o FILE.png   -s 1080x2400 (screen)   -r (as laid out, without what the game does to it)   -b (boxes of texts and places)
"""
import argparse
import sys
import tempfile
from html import escape
from math import cos, floor, radians, sin
from pathlib import Path

import lettering
import make
from inventory import PICTURES, VIEWS, wording
from making import draw_page, drawn
from workshop import STAGES, around, corners, inverse, times


def whole(v):
    return floor(v + .5)


class Thing:
    """A display object: sprite, image or text field."""

    def __init__(self, name='', m=(1, 0, 0, 1), x=0, y=0, art=None, w=0, h=0, words=None):
        self.name, self.m, self.x, self.y, self.art, self.w, self.h, self.words = name, list(m), x, y, art, w, h, words
        self.children, self.visible, self.parent, self.clip, self.scene = [], True, None, None, None

    # --- reading -------------------------------------------------------------------------------------------------
    def find(self, path):
        """Node by its path; `>` is the first child, `>2` the third."""
        thing = self
        for step in path.split('.') if path else []:
            thing = thing.children[int(step[1:] or 0)] if step[0] == '>' else next((c for c in thing.children if c.name == step), None)
            if thing is None:
                raise SystemExit(f'{self.name} has no {path}')
        return thing

    __getitem__ = find

    def bounds(self, m=None):
        """Rectangle in the parent's space; hidden things count."""
        m = times(m, self.own()) if m else self.own()
        points = corners(m, self.w, self.h) if self.art is not None or self.words is not None else [] if self.children else [m[4:]]
        for c in self.children:
            x, y, r, b = c.bounds(m)
            points += [(x, y), (r, b)]
        return around(points)

    def own(self):
        return [*self.m, self.x, self.y]

    width = property(lambda s: s.bounds()[2] - s.bounds()[0], lambda s, v: s.grow(v / s.width, 1))
    height = property(lambda s: s.bounds()[3] - s.bounds()[1], lambda s, v: s.grow(1, v / s.height))

    # --- what the game does --------------------------------------------------------------------------------------
    def grow(self, fx, fy=None):
        fy = fx if fy is None else fy
        if self.words is not None:
            self.w, self.h = self.w * fx, self.h * fy
        else:
            self.m = [self.m[0] * fx, self.m[1] * fx, self.m[2] * fy, self.m[3] * fy]
        return self

    def scale(self, value):
        self.m = [value, 0, 0, value]
        return self

    def at(self, x, y):
        self.x, self.y = x, y
        return self

    def hide(self, *paths):
        for path in paths or ['']:
            self.find(path).visible = False
        return self

    def show(self, *paths):
        for path in paths or ['']:
            self.find(path).visible = True
        return self

    def say(self, path, words):
        """Text by path; a token of the texts stands for its wording."""
        self.find(path).words = self.scene.text(str(words))
        return self

    def add(self, thing, index=None):
        if thing.parent:
            thing.parent.children.remove(thing)
        self.children.insert(len(self.children) if index is None else index, thing)
        thing.parent, thing.scene = self, self.scene
        return thing

    def picture(self, name, x=0, y=0, scale=1):
        """Adds a picture by its texture name, from any pack."""
        art = PICTURES.find(name) or {'svg': name, 'w': 142, 'h': 142}
        return self.add(Thing(name, (scale, 0, 0, scale), x, y, art, art['w'], art['h']))

    def put(self, path, name, shrink=1):
        """Picture in a place: shrunk to fit, never enlarged, in the middle."""
        place = self.find(path)
        thing = place.picture(name, scale=shrink)
        room = max(place.w_own(), place.h_own())
        thing.grow(min(1, room / thing.width, room / thing.height))
        return thing.at((place.w_own() - thing.width) / 2, (place.h_own() - thing.height) / 2)

    def photo(self, path):
        """Somebody's picture in a place, filling it."""
        place = self.find(path)
        face = place.picture('BlankAvatar')
        face.grow(place.w_own() / face.width, place.h_own() / face.height)
        place.children.insert(0, place.children.pop())

    def cut(self, path, x, y, w, h):
        """Shows only a rectangle of a node, in its own space."""
        self.find(path).clip = x, y, w, h
        return self

    def w_own(self):
        return self.children[0].w if self.children and self.children[0].name == 'area' else self.width

    def h_own(self):
        return self.children[0].h if self.children and self.children[0].name == 'area' else self.height

    def part(self, name):
        """Another view of the layouts, built into this one."""
        return self.add(build(name, self.scene))

    def fit(self, height=1.0):
        """Dialogs and HUDs: as large as the screen allows, in its middle."""
        scene, w, h = self.scene, self.width, self.height
        s = min(scene.w / w, scene.h / (h * height))
        return self.scale(s).at((scene.w - w * s) / 2, (scene.h - h * s) / 2)


class Scene:
    def __init__(self, w, h, language):
        self.w, self.h, self.language = w, h, language

    def text(self, token, *args):
        return wording(token, self.language, *args)


# --- building, by the rules of the format ------------------------------------------------------------------------------

def build(name, scene):
    view = VIEWS[name]
    top = make.make().get((view.pack, view.document), {'name': '', 'c': []})
    scale, node = top.get('uniqueScale', 1), top
    for step in view.path.split('.') if view.path else []:
        node = next((c for c in node['c'] if c['name'] == step), None)
        if node is None:
            raise SystemExit(f'{view.document} has no {view.path}')
    root = Thing(node['name'])
    root.scene = scene
    art = PICTURES.find(node['name'], view.packs) if node['name'] != view.document else None
    if art:
        root.add(Thing('', art=art, w=art['w'], h=art['h']))
    children(root, node, view, scale, '')
    return root


def children(parent, above, view, k, path):
    for node in above.get('c', []):
        if node is None:
            break
        here = f'{path}.{node["name"]}' if path else node['name']
        place = node['cn'] == 'gui::Container'
        if 'fontName' in node:
            thing = Thing(node['name'], w=whole(node['width'] * k), h=whole(node['height'] * k), words=node['text'])
            thing.font = node
            t = radians(node['r'])
            thing.m = [cos(t), sin(t), -sin(t), cos(t)]
            known = view.nodes.get(here, {}).get('tokens')
            if known:
                thing.words = parent.scene.text(known[0])
        else:
            thing = Thing(node['name'])
            art = PICTURES.find(node['name'], view.packs)
            if place or node['name'] == 'actionZone':
                thing.children.append(Thing('area', art={}, w=whole(node['width'] * k), h=whole(node['height'] * k)))
            elif art:
                thing.children.append(Thing('', art=art, w=art['w'], h=art['h']))
            linear = [node['m'][c] for c in 'abcd'] if 'm' in node else [1, 0, 0, 1]
            if not place and linear != [1, 0, 0, 1]:
                thing.m = linear
        thing.at(whole(node['x'] * above['width'] * k / 100), whole(node['y'] * above['height'] * k / 100))
        parent.add(thing)
        thing.kind = view.nodes.get(here, {}).get('kind', '')
        children(thing, node, view, k, here)


def buttons(thing):
    """The game wraps what a button shows so that it can shrink when pressed, and puts its upper left corner at 0, 0."""
    for c in thing.children:
        buttons(c)
    if 'button' in getattr(thing, 'kind', '') and thing.kind != 'settings_button' and thing.children:
        skin = PICTURES.find(thing.name + '_normal', ['CommonElements'])
        if skin and not any(c.words is not None for c in thing.children):
            thing.children = []
            thing.add(Thing('', art=skin, w=skin['w'], h=skin['h']))
        x, y = around([p for c in thing.children for b in [c.bounds()] for p in (b[:2], b[2:])])[:2]
        for c in thing.children:
            c.at(c.x - x, c.y - y)


# --- drawing -----------------------------------------------------------------------------------------------------------

def draw(thing, out, pictures, boxes=False):
    if not thing.visible:
        return
    clip = ''
    if thing.clip:
        out.append('<clipPath id="c{}"><rect x="{}" y="{}" width="{}" height="{}"/></clipPath>'.format(id(thing), *thing.clip))
        clip = f' clip-path="url(#c{id(thing)})"'
    out.append(f'<g transform="matrix({" ".join(f"{v:.5g}" for v in thing.m)} {thing.x:.2f} {thing.y:.2f})"{clip}>')
    if thing.art:
        pictures.append(thing.art)
        out.append((thing.art, thing.w, thing.h))
    if thing.words is not None:
        letters(thing, out)
    if boxes and (thing.words is not None or thing.name == 'area'):
        out.append(f'<rect width="{thing.w}" height="{thing.h}" fill="none" stroke="{"#0ff" if thing.words is None else "#f0f"}" stroke-width="2"/>')
    for c in thing.children:
        draw(c, out, pictures, boxes)
    out.append('</g>')


def letters(thing, out):
    font = thing.font
    size, lines = lettering.fitted(thing.words, whole(font['fontSize']), thing.w, thing.h)
    face = lettering.faces()[0]
    x, anchor = {'left': (0, 'start'), 'right': (thing.w, 'end')}.get(font['hAlign'], (thing.w / 2, 'middle'))
    y = (thing.h - len(lines) * size * face.line) / 2 + face.up * size
    glows, reach = [], 0
    for g in font.get('filters', []):
        reach += g['blurX'] * .8
        glows.insert(0, (f'#{g["color"]:06x}', 2 * reach))
    for i, line in enumerate(lines):
        at = f'x="{x:.1f}" y="{y + i * size * face.line:.1f}" font-size="{size}" text-anchor="{anchor}"'
        for color, width in glows:
            out.append(f'<text {at} fill="{color}" stroke="{color}" stroke-width="{width:.1f}" stroke-linejoin="round">{escape(line)}</text>')
        out.append(f'<text {at} fill="#{font["textColor"]:06x}">{escape(line)}</text>')


def backdrop(name, scene):
    """What lies behind: the map under dialogs and the HUD, dimmed under a dialog."""
    if name.startswith(('ScreenGame', 'PreloaderMob', 'Splash')):
        return []
    art = {'svg': 'maps/location-1.svg', 'w': 1200, 'h': 2000}
    w = max(scene.w * 1.12, scene.h * .6)
    back = [(art, w, w / .6)]
    if not name.startswith('ScreenMap'):
        back.append(f'<rect width="{scene.w}" height="{scene.h}" fill="#060e2d" opacity=".5"/>')
    return back


def show(name, state, language, screen, raw, boxes):
    scene = Scene(*screen, language)
    root = build(name, scene)
    dialog = name.startswith('Popup')
    if not raw:
        if dialog and any(c.name == 'ContainerFriendPanel' for c in root.children):
            strip = root['ContainerFriendPanel'].part('FriendPanels.PanelFriendsPopupV')
            STAGES['FriendPanels.PanelFriendsPopupV', ''](strip)
        if (name, state) in STAGES:
            STAGES[name, state](root)
        buttons(root)
        if dialog and root.x == root.y == 0:
            root.fit()
    if not dialog and not name.startswith(('Screen', 'Preloader', 'Splash')):  # a row or a panel, alone on a dark ground
        x, y, r, b = root.bounds()
        root.at(40 - x, 40 - y)
        scene.w, scene.h, out = r - x + 80, b - y + 80, []
    else:
        out = backdrop(name, scene)
    pictures = [o[0] for o in out if isinstance(o, tuple)]
    draw(root, out, pictures, boxes)
    return out, pictures, scene.w, scene.h


def choose(view, state):
    """Views of that name, or beginning so, in every state that its source plays, or in those that begin with `state`."""
    for name in [view] if view in make.LAYOUTS else [v for v in make.LAYOUTS if v.startswith(view)]:
        states = [s for n, s in STAGES if n == name] or ['']
        yield from ((name, s) for s in states if s.startswith(state))


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument('views', nargs='+')
    parser.add_argument('-l', '--languages', nargs='+', default=['en'])
    parser.add_argument('-s', '--screen', default='1080x1920')
    parser.add_argument('-o', '--out')
    parser.add_argument('-r', '--raw', action='store_true')
    parser.add_argument('-b', '--boxes', action='store_true')
    o = parser.parse_args()
    make.make()
    screen = tuple(map(int, o.screen.split('x')))
    wanted = [shot for want in o.views for shot in choose(*want.partition(':')[::2])]
    if o.raw:
        wanted = [(v, '') for v in dict.fromkeys(v for v, _ in wanted)]
    if not wanted:
        raise SystemExit(f'no source writes {" ".join(o.views)}')
    shots = [show(v, s, l, screen, o.raw, o.boxes) for v, s in wanted for l in o.languages]
    used = [{'svg': 'pieces/cell.svg', 'w': 142}] + [art for shot in shots for art in shot[1] if art]
    files = dict(zip(map(repr, used), drawn(used)))
    gap, x, svg = 24, 0, []
    for out, _, w, h in shots:
        svg.append(f'<svg x="{x}" width="{w}" height="{h}" viewBox="0 0 {w} {h}">')
        for piece in out:
            if isinstance(piece, tuple):
                art, pw, ph = piece
                piece = f'<image href="{files[repr(art)].name}" width="{pw}" height="{ph}" preserveAspectRatio="none"/>' if art else ''
            svg.append(piece)
        svg.append('</svg>')
        x += w + gap
    total, h = x - gap, max(shot[3] for shot in shots)
    k = 1 if len(shots) == 1 or total < 1600 else max(.34, min(.5, 3000 / total))
    file = Path(o.out or Path(tempfile.gettempdir()) / 'layouts' / f'{wanted[0][0]}.png')
    file.parent.mkdir(parents=True, exist_ok=True)
    draw_page(f'<svg xmlns="http://www.w3.org/2000/svg" width="{total * k:.0f}" height="{h * k:.0f}" viewBox="0 0 {total} {h}" '
              f'font-family="{lettering.FAMILY}" font-weight="700"><rect width="{total}" height="{h}" fill="#22154a"/>' + '\n'.join(svg) + '</svg>',
              file, files[repr(used[0])])
    print(file)


if __name__ == '__main__':
    sys.exit(main())
