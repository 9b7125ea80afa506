#!/usr/bin/python3
"""preview.py NAME [ARMATURE or MOVEMENT ...]   compiles src/NAME.py, checks it and draws film strips

  -o FILE        where to (default: NAME.png in the temporary folder)
  -n 12          pictures per strip
  --every        all armatures; without it one colour stands for its five siblings
  --cells 3x1    board cells behind it        --on bottle_full_red      what lies on them
  --back COLOUR  plain ground instead         --under bottle_full_red   what lies over the effect
  --zoom 1.5     larger
  --gif          also an animated picture of every strip
  --parts        what is wanted, and the pictures there are for it
  --check        no pictures, only the check

A line "# preview: --cells 3x1" in the source sets its own defaults. Needs the built packer and python3-cairo; --gif needs ImageMagick."""
import argparse, math, os, re, shlex, subprocess, sys, tempfile
try:
    import cairo
except ImportError:
    sys.exit('install python3-cairo first')

import make
from making import drawn
from poses import CELL, TINTS, WORDS, bounds, inventory, pictures, pose, rgb

def surfaces(entries):
    return [cairo.ImageSurface.create_from_png(str(file)) for file in drawn(entries)]

class Textures:
    def __init__(self, entries, names):
        self.plain = dict(zip(names, surfaces(entries[n] for n in names)))
        self.tinted = {}
    def get(self, name, colour='#FFFFFF'):
        s = self.plain.get(name)
        if s is None or colour.upper() == '#FFFFFF':
            return s
        if (name, colour) not in self.tinted:
            t = cairo.ImageSurface(cairo.FORMAT_ARGB32, s.get_width(), s.get_height())
            c = cairo.Context(t)
            c.set_source_surface(s); c.paint()
            c.set_operator(cairo.OPERATOR_MULTIPLY); c.set_source_rgb(*rgb(colour)); c.paint()
            c.set_operator(cairo.OPERATOR_DEST_IN); c.set_source_surface(s); c.paint()
            self.tinted[name, colour] = t
        return self.tinted[name, colour]

# ---- film strips

STAND_IN = {'RX_ANIM_TEXT': ('WINNER!', 150), 'Text': ('5', 27), 'ContainerBeeCounter': ('3', 28)}

def paint(c, seen, tex):
    for slot, pic, m, a, colour, blend in seen:
        if abs(m[0] * m[3] - m[1] * m[2]) < 1e-7:
            continue
        c.save()
        c.transform(cairo.Matrix(*m))
        if pic is None:
            if slot in STAND_IN and a > .01:
                text, size = STAND_IN[slot]
                c.select_font_face('Quicksand', 0, 1); c.set_font_size(size)
                e = c.text_extents(text)
                c.move_to(-e.x_bearing - e.width / 2, -e.y_bearing - e.height / 2)
                c.text_path(text); c.set_source_rgba(.42, .08, .2, a); c.set_line_width(size / 8); c.set_line_join(1); c.stroke_preserve()
                c.set_source_rgba(1, 1, 1, a); c.fill()
        elif a > .003 and tex.get(pic['texture']):
            s = tex.get(pic['texture'], colour)
            c.set_operator({'add': cairo.OPERATOR_ADD, 'screen': cairo.OPERATOR_SCREEN}.get(blend, cairo.OPERATOR_OVER))
            c.set_source_surface(s, -pic.get('pX', s.get_width() / 2), -pic.get('pY', s.get_height() / 2))
            c.paint_with_alpha(min(1, max(0, a)))
        c.restore()

def ground(c, opt, cell, on):
    if opt.back:
        c.set_source_rgb(*rgb(opt.back)); c.paint()
        return
    c.set_source_rgb(*rgb('#22154a')); c.paint()
    tiles(c, opt, cell); tiles(c, opt, on)

def tiles(c, opt, s):
    """a picture on every cell"""
    nx, ny = opt.cells
    for i in range(nx * ny if s else 0):
        x, y = (i % nx - nx / 2 + .5) * CELL, (i // nx - ny / 2 + .5) * CELL
        c.set_source_surface(s, x - s.get_width() / 2, y - s.get_height() / 2); c.paint()

def strips(doc, todo, entries, opt, out):
    names = sorted({p['texture'] for a, _ in todo for s in a['slots'] for p in s.get('pictures', []) if p['texture'] in entries})
    tex = Textures(entries, names)
    cell, = surfaces([{'svg': 'pieces/cell.svg', 'w': CELL}])
    on, over = (surfaces([pictures()[n]])[0] if n else None for n in (opt.on, opt.under))
    rate, rows = doc.get('frameRate', 30), []
    for a, m in todo:
        n = max(1, m['frames'])
        count = min(opt.n, n + 1)
        at = [n * i / (count if m.get('loop') else max(1, count - 1)) for i in range(count)]
        box = [bounds(pose(a, m, f), entries, True) for f in [n * i / 24 for i in range(25)]]
        x, y = (n * CELL / 2 + 8 for n in opt.cells)
        left, top, right, bottom = zip(*box)
        x0, y0, x1, y1 = max(-660, min(-x, *left)), max(-660, min(-y, *top)), min(660, max(x, *right)), min(660, max(y, *bottom))
        rows.append((a, m, at, x0, y0, x1 - x0, y1 - y0))
    width, pad, head = int(1560 * max(1, opt.zoom)), 4, 22
    size = []
    for a, m, at, x0, y0, w, h in rows:         # what is too wide for one line goes on in the next
        least = opt.zoom * (.5 if w < 450 else .3 if w < 900 else .24)
        per = min(len(at), max(1, int(width / (w * least + pad))))
        per = math.ceil(len(at) / math.ceil(len(at) / per))
        k = min(opt.zoom, (width / per - pad) / w)
        size.append((per, k, math.ceil(w * k), math.ceil(h * k)))
    tall = [math.ceil(len(r[2]) / s[0]) * (s[3] + pad) + head for r, s in zip(rows, size)]
    sheet = cairo.ImageSurface(cairo.FORMAT_RGB24, max(s[0] * (s[2] + pad) for s in size), sum(tall))
    c = cairo.Context(sheet)
    c.select_font_face('Quicksand', 0, 1)
    y = 0
    for (a, m, at, x0, y0, w, h), (per, k, pw, ph), high in zip(rows, size, tall):
        c.set_source_rgb(1, .85, .4); c.set_font_size(14); c.move_to(6, y + 16)
        c.show_text(f'{a["name"]}  {m["name"]}   {m["frames"] / rate:.2f} s{", loops" if m.get("loop") else ""}'); c.new_path()
        for i, f in enumerate(at):
            left, top = i % per * (pw + pad), y + head + i // per * (ph + pad)
            c.save()
            c.rectangle(left, top, pw, ph); c.clip()
            c.translate(left, top); c.scale(k, k); c.translate(-x0, -y0)
            ground(c, opt, cell, on); paint(c, pose(a, m, f), tex); tiles(c, opt, over)
            c.restore()
            c.set_source_rgba(1, 1, 1, .6); c.move_to(left + 4, top + ph - 5); c.set_font_size(11)
            c.show_text(f'{f / rate:.2f}'); c.new_path()
        y += high
        if opt.gif:
            with tempfile.TemporaryDirectory() as d:
                for i in range(int(m['frames'] / rate * 25) + 1):
                    s = cairo.ImageSurface(cairo.FORMAT_RGB24, int(w), int(h))
                    g = cairo.Context(s); g.translate(-x0, -y0)
                    ground(g, opt, cell, on); paint(g, pose(a, m, min(m['frames'], i * rate / 25)), tex); tiles(g, opt, over)
                    s.write_to_png(f'{d}/{i:04}.png')
                gif = f'{os.path.splitext(out)[0]}-{a["name"]}-{m["name"]}.gif'
                subprocess.run(['convert', '-delay', '4', '-loop', '0', f'{d}/*.png', gif], check=True)
                print(gif)
    sheet.write_to_png(out)

def parts_sheet(name, entries, out):
    mine = [(make.short(e, name), e) for e in entries.values()]
    others = [n + '_' for n in inventory() if n != name]
    first = [p for p in mine if not any(p[1]['name'].startswith(n) for n in others)]
    first.sort(key=lambda p: not p[1]['name'].startswith(name))
    first = [p for p in first if p[1].get('class') not in TINTS[1:] or not any(q[0] == p[0] and q[1].get('class') == 'red' for q in first)]
    tex = Textures(entries, [e['name'] for _, e in first])
    cols, k = 8, 224
    sheet = cairo.ImageSurface(cairo.FORMAT_RGB24, cols * k, (len(first) + cols - 1) // cols * (k + 22))
    c = cairo.Context(sheet); c.set_source_rgb(*rgb('#3a2b63')); c.paint(); c.select_font_face('Quicksand', 0, 1); c.set_font_size(14)
    for i, (label, e) in enumerate(first):
        print(f'{label:24} {e["w"]} x {e["h"]}, pivot {e.get("pivot", "middle")}  {e.get("use") or ""}')
        x, y, s = i % cols * k, i // cols * (k + 22), tex.get(e['name'])
        z = min(1, (k - 8) / max(s.get_width(), s.get_height()))
        c.save(); c.translate(x + 4, y + 4); c.scale(z, z)
        c.rectangle(0, 0, s.get_width(), s.get_height()); c.set_source_rgb(*rgb('#22154a')); c.fill()
        c.set_source_surface(s); c.paint()
        px, py = e.get('pivot') or (e['w'] / 2, e['h'] / 2)
        c.arc(px, py, 4 / z, 0, 7); c.set_source_rgb(1, 0, .6); c.fill(); c.restore()
        c.set_source_rgb(1, .9, .6); c.move_to(x + 4, y + k + 12); c.show_text(label); c.new_path()
    sheet.write_to_png(out)

def options(argv):
    p = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter, usage=argparse.SUPPRESS)
    p.add_argument('name'); p.add_argument('only', nargs='*')
    p.add_argument('-o'); p.add_argument('-n', type=int, default=12); p.add_argument('--zoom', type=float, default=1)
    p.add_argument('--cells', default='1x1'); p.add_argument('--on'); p.add_argument('--under'); p.add_argument('--back')
    for flag in ('every', 'gif', 'parts', 'check'):
        p.add_argument('--' + flag, action='store_true')
    source = make.SOURCES / f'{p.parse_args(argv).name}.py'
    own = re.search(r'^# preview: (.*)', source.read_text(), re.M) if source.exists() else None
    opt = p.parse_args((shlex.split(own[1]) if own else []) + argv)
    opt.cells = tuple(map(int, opt.cells.split('x')))
    return opt

def main():
    opt = options(sys.argv[1:])
    inv = inventory()
    source = make.SOURCES / f'{opt.name}.py'
    made = make.compile_source(source) if source.exists() else {}
    name = next(iter(made), opt.name)
    if name not in (inv if opt.parts else made):
        sys.exit(f'{name} is no skeleton of the inventory' if opt.parts else f'no source {source.name} makes a skeleton')
    entries = pictures(inv[name]['atlas'])
    out = opt.o or os.path.join(tempfile.gettempdir(), opt.name + '.png')
    if opt.parts:
        print(f'{name}: {inv[name]["use"]}')
        for a in inv[name]['armatures']:
            print(f'  {a["name"]}: ' + ', '.join(('any name' if m.get('free_name') else m['name']) + (' (loops)' if m['loop'] else '') for m in a['movements'])
                  + (f'; place {" ".join(a["slots"])}' if a['slots'] else '') + (f'; {a["use"]}' if a.get('use') else ''))
        parts_sheet(name, entries, out)
        return print(out)
    faulty = [n for n, doc in made.items() if make.report(n, doc)]
    if opt.check:
        sys.exit(bool(faulty))
    doc = made[name]
    todo, seen = [], set()
    for a in doc['armatures']:
        for m in a['movements']:
            kind = re.sub(WORDS, '', a['name'] + ' ' + m['name'], flags=re.I)
            if opt.only and a['name'] not in opt.only and m['name'] not in opt.only:
                continue
            if opt.every or a['name'] in opt.only or kind not in seen:
                todo.append((a, m)); seen.add(kind)
    if not todo:
        sys.exit('no such armature or movement: ' + ' '.join(opt.only))
    strips(doc, todo, entries, opt, out)
    print(out)

if __name__ == '__main__':
    main()
