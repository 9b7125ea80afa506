"""What exists for skeletons, how the engine poses them, and the check of a finished document."""
import functools, math, re, sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import ART, listed, load

CELL = 142
TINTS = 'red biege yellow green blue purple'.split()
WORDS = r'(red|biege|beige|yellow|green|blue|purpple|purple|violet|white)'

# ---- what exists

@functools.cache
def inventory():
    return {e['name']: e for e in listed('skeletons')}

@functools.cache
def pictures(atlas=None):
    """name -> entry of pictures-*.json"""
    found = {}
    for path in sorted(ART.glob('pictures-*.json')):
        for e in load(path):
            if atlas is None or e.get('atlas') == atlas:
                name = e['name'] + ('0001' if e.get('moves') else '')   # of a sequence, the first picture can be a part
                found.setdefault(name, {**e, 'name': name})
    return found

def rgb(text):
    return [int(text[i:i + 2], 16) / 255 for i in (1, 3, 5)]

# ---- the engine's curves and poses

def _bounce(p):
    for edge, shift, add in ((1, 0, 0), (2, 1.5, .75), (2.5, 2.25, .9375), (9, 2.625, .984375)):
        if p < edge / 2.75:
            return 7.5625 * (p - shift / 2.75) ** 2 + add

_ins = {'': lambda p: p ** 3, 'Back': lambda p: p * p * (2.70158 * p - 1.70158), 'Bounce': lambda p: 1 - _bounce(1 - p),
        'Elastic': lambda p: p if p in (0, 1) else -2 ** (-10 * (1 - p)) * math.sin((1 - p - .075) * 2 * math.pi / .3)}
CURVES = {'linear': lambda p: p, 'hold': lambda p: 0 if p < 1 else 1}
for _n, _f in _ins.items():
    def _make(f):
        out = lambda p: 1 - f(1 - p)
        return (f, out, lambda p: f(2 * p) / 2 if p <= .5 else .5 + out(2 * p - 1) / 2,
                lambda p: out(2 * p) / 2 if p <= .5 else .5 + f(2 * p - 1) / 2)
    CURVES['easeIn' + _n], CURVES['easeOut' + _n], CURVES['easeInOut' + _n], CURVES['easeOutIn' + _n] = _make(_f)

def value(keys, prop, f, rest):
    """one property at frame f"""
    keys = [k for k in keys if prop in k]
    if not keys:
        return rest
    left = [k for k in keys if k['f'] <= f]
    if not left:
        return keys[0][prop]
    a, b = left[-1], keys[len(left)] if len(left) < len(keys) else None
    if b is None or prop == 'picture':
        return a[prop]
    p = CURVES.get(a.get('ease', 'linear'), CURVES['linear'])((f - a['f']) / (b['f'] - a['f']))
    if prop == 'color':
        return '#' + ''.join('%02X' % round(255 * min(1, max(0, u + (v - u) * p))) for u, v in zip(rgb(a[prop]), rgb(b[prop])))
    return a[prop] + (b[prop] - a[prop]) * p

def point(m, x, y):
    return m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]

def place(d, parent=None):
    """the matrix a, b, c, d, x, y of a bone or a picture"""
    p = parent or (1, 0, 0, 1, 0, 0)
    cos, sin = math.cos(math.radians(d['r'])), math.sin(math.radians(d['r']))
    turned = (*p[:4], 0, 0)
    return (*point(turned, cos * d['sx'], sin * d['sx']), *point(turned, -sin * d['sy'], cos * d['sy']), *point(p, d['x'], d['y']))

REST = {'x': 0, 'y': 0, 'r': 0, 'sx': 1, 'sy': 1}

def pose(arm, move, f):
    """what is seen at frame f, back to front: slot, picture or None, matrix, alpha, colour, blend"""
    bones, seen = {}, []
    for b in arm.get('bones', []):
        keys = move.get('bones', {}).get(b['name'], [])
        here = {k: value(keys, k, f, b.get(k, REST[k])) for k in REST}
        bones[b['name']] = place(here, bones.get(b.get('parent')))
    for s in arm.get('slots', []):
        keys = move.get('slots', {}).get(s['name'], [])
        shown = value(keys, 'picture', f, s.get('picture', 0))
        pics = s.get('pictures', [])
        pic = pics[shown] if 0 <= shown < len(pics) else None
        m = bones[s['bone']]
        seen.append((s['name'], pic, place({**REST, **{k: v for k, v in pic.items() if k in REST}}, m) if pic else m,
                     value(keys, 'a', f, s.get('a', 1)), value(keys, 'color', f, s.get('color', '#FFFFFF')), s.get('blend', 'inherit')))
    return seen

def corners(pic, m, entries):
    e = entries[pic['texture']]
    w, h = e['w'], e['h']
    px, py = pic.get('pX', w / 2), pic.get('pY', h / 2)
    return [point(m, x - px, y - py) for x, y in ((0, 0), (w, 0), (0, h), (w, h))]

def bounds(seen, entries, visible=False):
    """as the engine measures: transparent pictures count, unless only what is visible is asked for"""
    pts = [p for _, pic, m, a, _, _ in seen if pic and pic['texture'] in entries and (a > .02 or not visible)
           for p in corners(pic, m, entries)]
    xs, ys = [p[0] for p in pts] or [0], [p[1] for p in pts] or [0]
    return min(xs), min(ys), max(xs), max(ys)

# ---- the check

KEYS = {'document': 'frameRate armatures!', 'armature': 'name! bones slots movements', 'bone': 'name! parent x y r sx sy',
        'slot': 'name! bone! pictures picture a color blend', 'picture': 'texture! pX pY x y r sx sy',
        'movement': 'name! frames! loop fadeInTime bones slots', 'bone key': 'f! x y r sx sy ease', 'slot key': 'f! picture a color ease'}
SECONDS = [('jump|hop', .4, .6), ('idle|loop', 1.2, 4), ('knock|press|hit', .08, .5),
           ('vanish|hide|show|open|change', .15, 1.2), ('match|explosion|finish|destroy|active|burst', .25, .9), ('', .1, 2.6)]

def check(doc, name, entries, inv):
    """faults (must go) and notes (look again)"""
    bad, note = [], []
    def keys(d, kind, where):
        allowed = KEYS[kind].split()
        for k in allowed:
            if k.endswith('!') and k[:-1] not in d:
                bad.append(f'{where}: no {k[:-1]}')
        for k, v in d.items():
            if k not in [a.rstrip('!') for a in allowed]:
                bad.append(f'{where}: unknown key {k}')
            elif k in 'frameRate x y r sx sy pX pY a f frames fadeInTime picture'.split() and (type(v) not in (int, float) or v != v):
                bad.append(f'{where}: {k} is no number')
            elif k == 'ease' and v not in CURVES:
                bad.append(f'{where}: unknown curve {v}')
            elif k == 'color' and not re.fullmatch('#[0-9A-Fa-f]{6}', v):
                bad.append(f'{where}: colour {v}')
            elif k == 'blend' and v not in 'normal add screen none inherit'.split():
                bad.append(f'{where}: blend {v}')
    keys(doc, 'document', name)
    rate, arms = doc.get('frameRate', 30), doc.get('armatures', [])
    names = [a.get('name') for a in arms]
    wanted = inv[name]['armatures'] if name in inv else []
    if len(set(names)) < len(names):
        bad.append('two armatures of one name')
    if inv.get(name, {}).get('frame_rate') not in (None, rate):
        bad.append(f'frameRate must be {inv[name]["frame_rate"]}')
    if not wanted:
        bad.append(f'{name} is not in the inventory')
    elif names and names[0] != wanted[0]['name']:
        bad.append(f'the first armature must be {wanted[0]["name"]}')
    for a in arms:
        here, bones = a.get('name'), []
        keys(a, 'armature', here)
        for b in a.get('bones', []):
            keys(b, 'bone', f'{here}, bone {b.get("name")}')
            if 'parent' in b and b['parent'] not in bones:
                bad.append(f'{here}: parent {b["parent"]} does not stand before {b["name"]}')
            bones.append(b['name'])
        slots = {s['name']: s for s in a.get('slots', [])}
        for s in slots.values():
            keys(s, 'slot', f'{here}, slot {s["name"]}')
            if s.get('bone') not in bones:
                bad.append(f'{here}: slot {s["name"]} on no bone')
            for p in s.get('pictures', []):
                keys(p, 'picture', f'{here}, slot {s["name"]}')
                if p.get('texture') not in entries:
                    bad.append(f'{here}: no texture {p.get("texture")} in the atlas')
        need = next((w for w in wanted if w['name'] == here), None)
        if need is None:
            note.append(f'{here} is not in the inventory')
            need = {'movements': [], 'slots': []}
        for s in need['slots']:
            if s not in slots or s not in bones:
                bad.append(f'{here}: no bone and slot {s}, which the game touches')
        lent = re.search(r'played by the armature (\w+)', need.get('use') or '')
        host = lent and next((h for h in arms if h.get('name') == lent[1]), None)
        if host and any([p['name'] for p in host[k]] != [p['name'] for p in a[k]] for k in ('bones', 'slots')):
            bad.append(f'{here}: {lent[1]} plays its movement, so both need the same bones and slots')
        moves = {m['name']: m for m in a.get('movements', [])}
        for i, w in enumerate(need['movements']):
            m = (a.get('movements') or [None])[0] if w.get('free_name') else moves.get(w['name'])
            if m is None:
                bad.append(f'{here}: no movement {w["name"]}')
            elif bool(m.get('loop')) != w['loop']:
                bad.append(f'{here} {m["name"]}: must {"loop" if w["loop"] else "end, so no loop"}')
        for m in moves.values():
            there, n = f'{here} {m["name"]}', max(1, m.get('frames', 1))
            keys(m, 'movement', there)
            for kind, known in (('bone', bones), ('slot', slots)):
                for part, ks in m.get(kind + 's', {}).items():
                    if part not in known:
                        bad.append(f'{there}: key frames for unknown {kind} {part}')
                    for k in ks:
                        keys(k, kind + ' key', f'{there}, {part}')
                    fs = [k.get('f', 0) for k in ks]
                    if fs != sorted(set(fs)) or fs and not 0 <= fs[0] <= fs[-1] <= n:
                        bad.append(f'{there}: frames of {part} out of order or range')
            if bad:
                continue
            if not m.get('bones') and not m.get('slots'):
                note.append(f'{there}: nothing moves')
            secs = n / rate
            _, low, high = next(s for s in SECONDS if re.search(s[0], m['name'] + (here if m['name'] == 'play' else ''), re.I))
            if m.get('loop'):
                low, high = min(low, .3), 4
                first, last = pose(a, m, 0), pose(a, m, n)
                jump = max([math.dist(p, q) for s, t in zip(first, last) if s[1] and t[1] and s[3] + t[3] > .1
                            for p, q in zip(corners(s[1], s[2], entries), corners(t[1], t[2], entries))] or [0])
                jump = max([jump] + [100 * abs(s[3] - t[3]) for s, t in zip(first, last)])
                if jump > 2:
                    note.append(f'{there}: its end and its beginning differ by {jump:.0f} px (fine when a symmetrical thing turned)')
            if not low <= secs <= high:
                note.append(f'{there}: {secs:.2f} s, usual are {low} to {high}')
        if a.get('movements') and not bad:
            x0, y0, x1, y1 = bounds(pose(a, a['movements'][0], 0), entries)
            if 'one cell in size' in (need.get('use') or ''):
                for what, (u0, v0, u1, v1) in ('rest', bounds(pose(a, {}, 0), entries)), ('first', (x0, y0, x1, y1)):
                    if abs(u1 - u0 - CELL) > 2 or abs(v1 - v0 - CELL) > 2:
                        note.append(f'{here}: its {what} pose measures {u1 - u0:.0f} x {v1 - v0:.0f}; the game scales it to one cell')
            if abs(x0 + x1) > 8 or abs(y0 + y1) > 8:
                note.append(f'{here}: the middle of its first pose lies at {(x0 + x1) / 2:.0f}, {(y0 + y1) / 2:.0f}; classes that centre it will shift it')
    for w in wanted:
        if w['name'] not in names and 'may be left out' not in (w.get('use') or ''):
            bad.append(f'no armature {w["name"]}')
    return bad, note
