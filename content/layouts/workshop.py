"""The words in which layouts are written, and what becomes of them.

All places and sizes are pixels of the screen, 1080 wide, at any depth: a node inside three groups and a
shrunken panel still says where the player sees it. Compiling turns that into what the format wants.
"""
from math import cos, hypot, radians, sin

from inventory import PICTURES, VIEWS, wording

FONT = 'Dom BoldC BT'
WHITE, CREAM, BROWN, INK = '#ffffff', '#fff6b8', '#8a4a32', '#6b2f2c'          # lettering; the two browns stand on paper
NIGHT, WOOD = '#3b1736', '#4a1c33'                                            # lines round white lettering: on dark, on goods
PURPLE, GREEN, RED, BLUE, GOLD = '#2f0f5c', '#06383a', '#560a2b', '#101f5c', '#632a0a'  # the same on a coloured button
TITLE, CAPTION, BODY, SMALL = 64, 58, 44, 34                                  # type sizes

LAYOUTS = {}   # view name -> its nodes
DATA = {}      # pack -> its document that is no layout, such as the size of a background
STAGES = {}    # (view name, state) -> function that plays what the game does with the view


class Node:
    def __init__(self, kind, name, x=None, y=None, w=None, h=None, children=(), **more):
        self.kind, self.name, self.x, self.y, self.w, self.h, self.more = kind, name, x, y, w, h, more
        self.children = flat(children)


def flat(nodes):
    return [n for node in nodes for n in (flat(node) if isinstance(node, (list, tuple)) else [node]) if n is not None]


def pic(name, x, y, *children, w=None, h=None, scale=1, turn=0, flip=False, small=False):
    """Picture, and what stands on it. One of w and h keeps the proportions, both stretch; turn in degrees about the middle.
    `small` allows a button that is smaller than a fingertip, where there is truly no room."""
    return Node('picture', name, x, y, w, h, children, scale=scale, turn=turn, flip=flip, small=small)


def mid(name, x, y, *children, **more):
    """Picture by its middle."""
    return Node('picture', name, x, y, more.pop('w', None), more.pop('h', None), children, middle=True,
                **{'scale': 1, 'turn': 0, 'flip': False, **more})


def group(name, *children, at=None):
    """Node without a picture of its own. Its corner is that of its contents, unless `at` says (x, y)."""
    return Node('group', name, *(at or (None, None)), children=children)


def box(name, x, y, w, h, *children):
    """Invisible place for what the game puts there. It takes touches: never lay one over a button."""
    return Node('box', name, x, y, w, h, children)


def text(name, x, y, w, h, size, words=None, color=WHITE, line=None, align='center', turn=0):
    """Lettering in the middle of its box; `words` may be left out where the game has a text for the node."""
    return Node('text', name, x, y, w, h, size=size, words=words, color=color, line=line, align=align, turn=turn)


def shift(x, y, *nodes, scale=1):
    """The same nodes somewhere else: for rows and parts that are drawn once, at 0, 0."""
    for n in flat(nodes):
        n.x, n.y = (None if v is None else start + scale * v for v, start in ((n.x, x), (n.y, y)))
        n.w, n.h = (v and v * scale for v in (n.w, n.h))
        for key in ('scale', 'size'):
            if key in n.more:
                n.more[key] *= scale
        shift(x, y, n.children, scale=scale)
    return flat(nodes)


def view(name, *nodes, size=(1080, 1920)):
    """One view of the inventory. `size` is held by two empty corner nodes, since the game fits a view by what it measures;
    None lets the contents decide (rows, panels, tooltips)."""
    if name not in VIEWS:
        raise SystemExit(f'{name} is not in ../inventory/layouts.json, which says what the game needs of a view')
    corners = [] if size is None else [group('CornerTop', at=(0, 0)), group('CornerBottom', at=size)]
    LAYOUTS[name] = Node('group', VIEWS[name].path.split('.')[-1] or name, 0, 0, *(size or (None, None)), children=[corners, nodes])


def stage(name, state=''):
    """Marks a function that does to the built view what the game does: hide, fill, move."""
    def keep(function):
        STAGES[name, state] = function
        return function
    return keep


# --- compiling ---------------------------------------------------------------------------------------------------------

def times(m, n):
    return [m[0] * n[0] + m[2] * n[1], m[1] * n[0] + m[3] * n[1], m[0] * n[2] + m[2] * n[3], m[1] * n[2] + m[3] * n[3],
            m[0] * n[4] + m[2] * n[5] + m[4], m[1] * n[4] + m[3] * n[5] + m[5]]


def inverse(m):
    d = m[0] * m[3] - m[1] * m[2]
    a, b, c, e = m[3] / d, -m[1] / d, -m[2] / d, m[0] / d
    return [a, b, c, e, -a * m[4] - c * m[5], -b * m[4] - e * m[5]]


def around(points):
    xs, ys = zip(*points)
    return min(xs), min(ys), max(xs), max(ys)


def corners(m, w, h):
    return [(m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]) for x, y in ((0, 0), (w, 0), (0, h), (w, h))]


class Compiler:
    def __init__(self, view):
        self.view, self.faults = view, []

    def fault(self, message):
        if message not in self.faults:
            self.faults.append(message)

    def matrix(self, n, parent):
        """Where the node's own space lies on the screen, and its size there."""
        if n.kind == 'picture':
            art = PICTURES.find(n.name, self.view.packs)
            if not art:
                other = sorted({p['atlas'] for p in PICTURES.by_name.get(n.name, [])})
                self.fault(f"no picture {n.name} in {' or '.join(self.view.packs)}" + (f"; it exists in {', '.join(other)}" if other else ''))
                art = {'w': n.w or 100, 'h': n.h or 100}
            w0, h0 = art['w'], art['h']
            w = n.w or (n.h * w0 / h0 if n.h else w0 * n.more['scale'])
            h = n.h or w * h0 / w0
            x, y = (n.x - w / 2, n.y - h / 2) if n.more.get('middle') else (n.x, n.y)
            m = [w / w0, 0, 0, h / h0, -w / 2, -h / 2]
            if n.more['flip']:
                m = times([-1, 0, 0, 1, 0, 0], m)
            turn = radians(n.more['turn'])
            m = times([cos(turn), sin(turn), -sin(turn), cos(turn), x + w / 2, y + h / 2], m)
            return m, (w0, h0)
        if n.x is None:
            n.x, n.y = self.bounds(n, parent)[:2] if n.children else parent[4:]
        x, y = n.x, n.y
        if n.more.get('turn'):
            t = radians(n.more['turn'])
            x, y = x + n.w / 2 - cos(t) * n.w / 2 + sin(t) * n.h / 2, y + n.h / 2 - sin(t) * n.w / 2 - cos(t) * n.h / 2
        return [*parent[:4], x, y], (n.w or 0, n.h or 0)

    def bounds(self, n, parent):
        """What the game will measure, in pixels of the screen."""
        if n.kind == 'group' and n.x is None:
            points, m = [], parent
        else:
            m, (w, h) = self.matrix(n, parent)
            if n.kind == 'picture':
                points = corners(m, w, h)
            elif n.kind == 'group':
                points = [] if n.children else [(n.x, n.y)]
            else:
                points = [(n.x, n.y), (n.x + n.w, n.y + n.h)]
        for child in n.children:
            x, y, r, b = self.bounds(child, m)
            points += [(x, y), (r, b)]
        return around(points or [(parent[4], parent[5])])

    def node(self, n, parent=(1, 0, 0, 1, 0, 0), above=None, path=''):
        own, size = self.matrix(n, parent)
        local = times(inverse(parent), own)
        scale = hypot(parent[0], parent[1])
        left, top, right, bottom = self.bounds(n, parent)
        linear = [round(v, 5) + 0 for v in local[:4]]
        w, h = ((n.w / scale, n.h / scale) if n.kind in ('text', 'box') else ((right - left) / scale, (bottom - top) / scale))
        if above is None and n.w:
            w, h = n.w, n.h
        w, h = max(1, round(w, 2)), max(1, round(h, 2))
        pixels = local[4:]
        out = {'name': n.name,
               'x': round(pixels[0] * 100 / above['width'], 4) + 0 if above else 0,
               'y': round(pixels[1] * 100 / above['height'], 4) + 0 if above else 0,
               'width': w, 'height': h,
               'm': dict(zip(('a', 'b', 'c', 'd', 'tx', 'ty'), [*linear, *(round(v, 2) + 0 for v in pixels)])),
               'r': n.more.get('turn', 0), 'xs': round(100 * hypot(*linear[:2]), 2), 'ys': round(100 * hypot(*linear[2:]), 2), 'a': 100,
               'cn': {'box': 'gui::Container', 'text': 'layout::Text', 'group': 'layout::Group'}.get(n.kind, 'layout::Picture')}
        if n.kind == 'text':
            size = n.more['size'] / scale
            known = self.view.nodes.get(path, {}).get('tokens')
            words = n.more['words'] if n.more['words'] is not None else wording(known[0]) if known else ''
            out.update(fontName=FONT, fontSize=round(size, 1), text=words, textColor=int(n.more['color'][1:], 16), bold=True,
                       hAlign=n.more['align'], wordWrap=True, leading=0, filters=lettering(n, size))
            return out
        if n.kind == 'group' and above and PICTURES.find(n.name, self.view.packs):
            self.fault(f'{path} is a group, but there is a picture of that name, which will be drawn: write pic')
        out['c'] = [self.node(c, own, out, f'{path}.{c.name}' if path else c.name) for c in n.children]
        return out


def lettering(n, size):
    """Glows drawn with the glyphs: the first makes them plump, the second is the line round them."""
    def glow(color, reach):
        return {'cn': 'glow', 'blurX': round(reach, 1), 'blurY': round(reach, 1), 'strength': 20, 'color': int(color[1:], 16),
                'alpha': 1, 'quality': 1, 'inner': False, 'knockout': False}
    return [glow(n.more['color'], max(1, size / 40))] + ([glow(n.more['line'], max(3, size / 9))] if n.more['line'] else [])
