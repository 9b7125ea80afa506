#!/usr/bin/env python3
"""make.py           compiles the sources in src/, checks them and tells what is missing
make.py FOLDER    tells only of faults and, when there is none, writes the documents for the packer

The words that sources may use are the functions and methods below; README.md shows them at work.
Seconds and pixels everywhere; 0, 0 is the middle of the picture, which the game puts on the middle of the cell."""
import difflib, fnmatch, functools, math, os, re, sys

import poses
from making import CONTENT, compact, hand_over, listed

# What the game takes as it is on a small screen (UNSCALED_SKELETONS in TesselAssets.cpp). It halves all else that a level loads.
KEPT_BY_GAME = ('AnimAmuletAll AnimBall AnimBeehive AnimBombAll AnimBox AnimButterflyAll AnimFlowers AnimFogAll AnimFrogs AnimJewel AnimMosaic '
                'AnimSpirit AnimVoodooDoll BeeAnimation MagcButtonsAnim VineExplosion Match4 Match5Idle *MatchLStart *MatchT *5*').split()
SOURCES, RATE = CONTENT / 'skeletons' / 'src', 60
ADD = 'x y r'.split()                       # these add to the rest pose, scale and alpha multiply it
SINE = {'sine': lambda p: (1 - math.cos(math.pi * p)) / 2, 'rise': lambda p: p * (2 - p), 'fall': lambda p: p * p}

def short(e, skeleton):
    """the name by which a source calls a picture: without skeleton and colour"""
    s = e['name']
    for prefix in (skeleton, e['atlas']):
        s = s.removeprefix(prefix + '_')
    if (e.get('class') or '').split(' ')[0] in poses.TINTS:
        s = re.sub(f'^{poses.WORDS}[_-]?|[_-]?{poses.WORDS}$', '', s, flags=re.I) or os.path.basename(e['svg'])[:-4]
    return s.lower()

# ---- the skeleton of an armature

class Armature:
    def __init__(self, skeleton, entries, loops, name, colour, foot, every_frame):
        self.skeleton, self.entries, self.loops, self.name, self.colour, self.every_frame = skeleton, entries, loops, name, colour, every_frame
        self.bones, self.slots, self.moves, self.at, self.reach, self.under, self.air = [], {}, [], {}, {}, {}, []
        self.group('all', 0, foot, None)

    def group(self, name, x=0, y=0, under='all'):
        """a joint without a picture; what hangs under it follows"""
        px, py = self.at.get(under, (0, 0))
        self.at[name], self.under[name], self.reach[name] = (x, y), under, 71
        self.bones.append({'name': name, **({'parent': under} if under else {}), 'x': x - px, 'y': y - py})
        return name

    def place(self, name, x=0, y=0, under='all', s=1):
        """a place where the game puts something of its own, which is shown s times as large"""
        self.group(name, x, y, under)
        self.bones[-1].update({'sx': s, 'sy': s})
        self.slots[name] = {'name': name, 'bone': name}
        return name

    def find(self, ref, colour=None):
        colour = colour or self.colour
        if ref in self.entries:
            return self.entries[ref]
        fit = [e for e in self.entries.values() if ref.lower() in (short(e, self.skeleton), e.get('part'))]
        own = [e for e in fit if e.get('class') == colour] or [e for e in fit if e.get('class') not in poses.TINTS] or fit
        own = [e for e in own if e['name'].startswith(self.skeleton)] or own
        own = [e for e in own if short(e, self.skeleton) == ref.lower()] or own
        if len(own) != 1:
            names = sorted({short(e, self.skeleton) for e in self.entries.values()})
            sys.exit(f'{self.name}: {"several pictures" if own else "no picture"} {ref}; near are '
                     + (', '.join(e['name'] for e in own) or ' '.join(difflib.get_close_matches(ref.lower(), names, 8, .3))))
        return own[0]

    def part(self, name, picture=None, under='all', x=None, y=None, w=None, s=1, r=0, a=1, hidden=False, light=False, also='', colour=None):
        """a bone and a slot with a picture. Its place is where it was drawn; x, y put its pivot elsewhere.
        w: width shown; light: added to what lies behind (or 'screen'); hidden: until shown; also: further pictures for swap;
        colour: another tint than the armature's"""
        e = self.find(picture or name, colour)
        k = (w or e['w']) / e['w']
        px, py = e.get('pivot') or (e['w'] / 2, e['h'] / 2)
        ax, ay = e.get('at') or (px, py)
        self.group(name, (ax - e['w'] / 2) * k if x is None else x, (ay - e['h'] / 2) * k if y is None else y, under)
        b = self.bones[-1]
        b.update({'r': r, 'sx': s, 'sy': s})
        pics = []
        for p in [e] + [self.find(q, colour) for q in also.split()]:
            qx, qy = p.get('pivot') or (p['w'] / 2, p['h'] / 2)
            pics.append({'texture': p['name'], 'pX': qx, 'pY': qy, 'sx': k, 'sy': k})
        self.slots[name] = {'name': name, 'bone': name, 'pictures': pics, 'picture': -1 if hidden else 0, 'a': a,
                            'blend': {True: 'add', False: 'inherit'}.get(light, light)}
        size = max(e['w'], e['h']) * k * s / 2
        while name:
            self.reach[name] = max(size, self.reach[name])
            name = self.under[name]
        return b['name']

    def parts(self, names, **how):
        """several at once, from back to front; a name with ? is hidden at first"""
        return ' '.join(self.part(n.rstrip('?'), hidden=n.endswith('?'), **how) for n in names.split())

    def copies(self, n, name, picture=None, **how):
        """name1, name2, ... with one picture; name* means them all"""
        return ' '.join(self.part(f'{name}{i + 1}', picture or name, **how) for i in range(n))

    def whirlwind(self, rings, foot=0, under='all'):
        """rings of air (the picture gust) as (height, width), from back to front; Movement.whirl turns them"""
        for high, wide in rings:
            i = len(self.air) + 1
            self.group(f'flat{i}', 0, foot, under)
            self.part(f'gust{i}', 'gust', under=f'flat{i}', y=foot, w=wide)
            self.air.append((i, high, wide))

    def movement(self, name, seconds):
        """a movement; whether it loops stands in the inventory"""
        m = Movement(self, name, seconds, self.loops.get((self.name, name), self.loops.get((self.name, None), False)))
        self.moves.append(m)
        return m

    def names(self, parts):
        known = [b['name'] for b in self.bones]
        found = [n for p in parts.split() for n in (fnmatch.filter(known, p) or sys.exit(f'{self.name}: no part {p}'))]
        return found

    def below(self, name):
        """the slots that fade with a part"""
        def hangs(n):
            return n == name or n and hangs(self.under[n])
        return [s for s in self.slots if hangs(s)] if name not in self.slots or self.under_any(name) else [name]

    def under_any(self, name):
        return name in self.under.values()

    def data(self):
        return {'name': self.name, 'bones': [slim(b, poses.REST) for b in self.bones],
                'slots': [slim(s, {'picture': 0, 'a': 1, 'blend': 'inherit'}, poses.REST) for s in self.slots.values()],
                'movements': [m.data() for m in self.moves]}

def slim(d, rest, inner=None):
    """without what is the default anyway"""
    out = {k: round(v, 3) if isinstance(v, float) else v for k, v in d.items() if k not in rest or v != rest[k]}
    if inner and 'pictures' in out:
        out['pictures'] = [slim(p, inner) for p in out['pictures']]
    return {k: int(v) if isinstance(v, float) and v == int(v) else v for k, v in out.items()}

# ---- the words of a movement

def word(f):
    """every word is called (parts, at, seconds, stagger=..., ...) and acts on each part"""
    @functools.wraps(f)
    def all_parts(self, parts, at=0, dur=None, stagger=0, **how):
        names = self.arm.names(parts)
        for i, n in enumerate(names):
            self.i, self.n = i, len(names)
            f(self, n, at + i * stagger, *([] if dur is None else [dur]), **how)
        return self
    return all_parts

class Movement:
    def __init__(self, arm, name, seconds, loop):
        self.arm, self.name, self.frames, self.loop = arm, name, max(1, round(seconds * RATE)), loop
        self.length = self.frames / RATE
        self.tracks, self.sets = {}, {}

    def track(self, part, prop, f):
        for name in self.arm.below(part) if prop == 'a' else [part]:
            for p in ('sx', 'sy') if prop == 's' else (prop,):
                self.tracks.setdefault((name, p), []).append(f)

    def run(self, part, prop, at, dur, values, ease='sine', times=None):
        """one property through values, at times from 0 to 1; several runs on one property add up"""
        self.track(part, prop, self.course(at, dur, values, ease, times))

    def course(self, at, dur, values, ease='sine', times=None):
        n = len(values) - 1
        at, dur = round(at * RATE) / RATE, max(1, round(dur * RATE)) / RATE
        eases = [SINE.get(e) or poses.CURVES[e] for e in (ease.split() * n)[:n]]
        times = times or [i / n for i in range(n + 1)]
        def f(t):
            p = min(1, max(0, (t - at) / dur))
            i = next((i for i in range(n) if p <= times[i + 1]), n - 1)
            q = (p - times[i]) / ((times[i + 1] - times[i]) or 1)
            return values[i] + (values[i + 1] - values[i]) * eases[i](min(1, max(0, q)))
        return f

    def wave(self, part, prop, at, dur, f, period, phase):
        dur = dur or self.length - at
        turns = max(1, round(dur / period))
        self.track(part, prop, lambda t: f(2 * math.pi * (turns * min(1, max(0, (t - at) / dur)) + phase)))

    def key(self, part, prop, at, value):
        self.sets.setdefault((part, prop), {})[min(self.frames, max(0, round(at * RATE)))] = value

    # anything
    @word
    def move(self, part, at, dur=None, ease='sine', times=None, **to):
        """x y r s sx sy a: a number to reach, or the values to run through; x y r in addition to the rest pose, the others times it"""
        for prop, v in to.items():
            v = v if isinstance(v, (list, tuple)) else (0 if prop in ADD else 1, v)
            self.run(part, prop, at, dur or self.length - at, v, ease, times)

    # come and go
    @word
    def pop(self, part, at, dur=.25, size=1.18):
        self.run(part, 's', at, dur, (0, size, 1), 'easeOut sine', (0, .6, 1))
    @word
    def grow(self, part, at, dur=.25, to=1.2):
        self.run(part, 's', at, dur, (1, to), 'easeOutBack')
    @word
    def shrink(self, part, at, dur=.22, to=0):
        self.run(part, 's', at, dur, (1, 1.12, to), 'sine fall', (0, .3, 1))
    @word
    def fade_in(self, part, at, dur=.15):
        self.run(part, 'a', at, dur, (0, 1), 'linear')
    @word
    def fade_out(self, part, at, dur=.2):
        self.run(part, 'a', at, dur, (1, 0), 'linear')
    @word
    def fly_in(self, part, at, dur=.35, x=0, y=0, r=0, ease='easeOutBack'):
        for p, v in (('x', x), ('y', y), ('r', r)):
            v and self.run(part, p, at, dur, (v, 0), ease)
    @word
    def fly_out(self, part, at, dur=.35, x=0, y=0, r=0, ease='easeInBack'):
        for p, v in (('x', x), ('y', y), ('r', r)):
            v and self.run(part, p, at, dur, (0, v), ease)
    @word
    def show(self, part, at, dur=None):
        """a hidden part; with seconds it is hidden again"""
        self.key(part, 'picture', at, 0)
        dur and self.key(part, 'picture', at + dur, -1)
    @word
    def hide(self, part, at, dur=None):
        self.key(part, 'picture', at, -1)
        dur and self.key(part, 'picture', at + dur, 0)
    @word
    def blink(self, part, at, dur=.12):
        """shows the hidden lids for a moment"""
        Movement.show.__wrapped__(self, part, at, dur)
    @word
    def swap(self, part, at, dur=None, to=1):
        """the picture number of part(also=...)"""
        self.key(part, 'picture', at, to)
        dur and self.key(part, 'picture', at + dur, 0)

    # live on; whole turns, so that a loop closes
    @word
    def sway(self, part, at, dur=None, r=4, period=2, phase=0):
        self.wave(part, 'r', at, dur, lambda w: r * math.sin(w), period, phase)
    @word
    def bob(self, part, at, dur=None, y=4, x=0, period=2, phase=0):
        for p, v in (('y', y), ('x', x)):
            v and self.wave(part, p, at, dur, lambda w, v=v: -v * math.sin(w), period, phase)
    @word
    def breathe(self, part, at, dur=None, by=.03, period=2, phase=0):
        self.wave(part, 'sy', at, dur, lambda w: 1 + by * math.sin(w), period, phase)
        self.wave(part, 'sx', at, dur, lambda w: 1 / (1 + by * math.sin(w)), period, phase)
    @word
    def glow(self, part, at, dur=None, low=.5, period=1.5, phase=0):
        self.wave(part, 'a', at, dur, lambda w: (1 + low) / 2 + (1 - low) / 2 * math.cos(w), period, phase)
    @word
    def spin(self, part, at, dur=None, turns=1, ease='linear'):
        self.run(part, 'r', at, dur or self.length - at, (0, 360 * turns), ease)

    def whirl(self, at=0, dur=None, rise=(1, 1), times=None, ease='sine', speed=3.4, bend=10):
        """the whirlwind turns, faster at its foot, and bends like a snake; rise: 0 is flat on the ground, 1 its full height"""
        up = self.course(at, dur or self.length, rise, ease, times)
        top, widest = (max(ring[k] for ring in self.arm.air) for k in (1, 2))
        for i, high, wide in self.arm.air:
            self.spin(f'gust{i}', turns=round(self.length * speed * (1 - .45 * high / top) * 3) / 3)   # three arms: thirds close the loop
            self.move(f'flat{i}', sy=(.36, .36)).bob(f'flat{i}', x=bend * (.3 + .7 * high / top), y=0, period=.5, phase=.6 - .6 * high / top)
            self.track(f'flat{i}', 'y', lambda t, high=high: -high * up(t))
            self.track(f'gust{i}', 's', lambda t, wide=wide: 1 + (1 - min(1, up(t))) * (widest / wide - 1))
        return self

    # act
    @word
    def hop(self, part, at, dur=.5, h=60, x=0, squash=.2):
        """ducks, leaps, lands and settles; for a part whose pivot is its foot"""
        up = [1, 1 - squash, 1 + squash * .8, 1, 1 + squash * .6, 1 - squash * .9, 1 + squash * .25, 1]
        when = (0, .18, .3, .48, .7, .8, .9, 1)
        self.run(part, 'sy', at, dur, up, 'sine', when)
        self.run(part, 'sx', at, dur, [1 / v for v in up], 'sine', when)
        self.run(part, 'y', at, dur, (0, 0, -h, 0, 0), 'linear rise fall linear', (0, .2, .48, .76, 1))
        x and self.run(part, 'x', at, dur, (0, 0, x, x), 'linear', (0, .2, .76, 1))
    @word
    def squash(self, part, at, dur=.25, by=.15):
        """pressed flat, springs back; keeps its area"""
        v = [1, 1 - by, 1 + by * .4, 1]
        self.run(part, 'sy', at, dur, v, 'easeOut sine sine', (0, .35, .7, 1))
        self.run(part, 'sx', at, dur, [1 / q for q in v], 'easeOut sine sine', (0, .35, .7, 1))
    @word
    def shake(self, part, at, dur=.35, r=8, x=0, times=3):
        """a tremble that dies away"""
        for p, v in (('r', r), ('x', x)):
            v and self.track(part, p, lambda t, v=v: (lambda q: v * math.sin(2 * math.pi * times * q) * (1 - q) if 0 < q < 1 else 0)((t - at) / dur))
    @word
    def pulse(self, part, at, dur=.3, to=1.15):
        self.run(part, 's', at, dur, (1, to, 1), 'easeOut sine', (0, .35, 1))
    @word
    def tint(self, part, at, dur=.3, colour='#FF9090'):
        for t, c in ((0, '#FFFFFF'), (dur * .25, colour), (dur, '#FFFFFF')):
            self.key(part, 'color', at + t, c)

    # light and pieces
    @word
    def flash(self, part, at, dur=.3, size=1, r=0):
        """light: bright in the first quarter, then gone"""
        self.run(part, 'a', at, dur, (0, 1, 0), 'rise sine', (0, .25, 1))
        self.run(part, 's', at, dur, (.4 * size, size), 'easeOut')
        r and self.run(part, 'r', at, dur, (-r / 2, r / 2), 'rise')
    @word
    def burst(self, part, at, dur=.35, frm=.3, to=1.3, r=0):
        """a wave or a cloud that spreads and fades"""
        self.run(part, 's', at, dur, (frm, to), 'easeOut')
        self.run(part, 'a', at, dur, (0, 1, 1, 0), 'linear linear fall', (0, .05, .35, 1))
        r and self.run(part, 'r', at, dur, (0, r), 'easeOut')
    @word
    def scatter(self, part, at, dur=.45, far=80, start=10, angle=-90, fan=360, fall=25, spin=120, size=1, end=.3):
        """pieces fly apart, each a little differently: far px, around angle, turning, sinking, shrinking"""
        i, n = self.i, self.n
        a = math.radians(angle + ((i + .5) / n - .5) * fan + (7, -9, 4, -5, 10)[i % 5])
        far, size = far * (1, .72, .9, .62, .82)[i % 5], size * (1, .7, .85, .6, .78)[i % 5]
        out = lambda p: start + (far - start) * (1 - (1 - p) ** 3)
        q = lambda t: min(1, max(0, (t - at) / dur))
        self.track(part, 'x', lambda t: math.cos(a) * out(q(t)))
        self.track(part, 'y', lambda t: math.sin(a) * out(q(t)) + fall * q(t) ** 2)
        self.run(part, 'r', at, dur, (0, spin * (1, -1, .6)[i % 3]), 'rise')
        self.run(part, 's', at, dur, (size * .5, size, size * end), 'easeOut fall', (0, .2, 1))
        self.run(part, 'a', at, dur, (0, 1, 1, 0), 'linear', (0, .04, .6, 1))

    # ---- to key frames
    def data(self):
        out = {'name': self.name, 'frames': self.frames, **({'loop': True} if self.loop else {}), 'bones': {}, 'slots': {}}
        rests = {b['name']: {**poses.REST, **b} for b in self.arm.bones}
        for (part, prop), fs in self.tracks.items():
            slot = prop == 'a'
            rest = self.arm.slots[part].get('a', 1) if slot else rests[part][prop]
            vs = []
            for f in range(self.frames + 1):
                got = [g(f / RATE) for g in fs]
                vs.append(rest + sum(got) if prop in ADD else rest * math.prod(got))
            if slot:
                vs = [min(1, max(0, v)) for v in vs]
            reach = self.arm.reach[part]
            fine = {'x': .35, 'y': .35, 'r': 25 / reach, 'sx': .4 / reach, 'sy': .4 / reach, 'a': .012}[prop]
            digits = {'x': 1, 'y': 1, 'r': 1 if reach < 200 else 2}.get(prop, 3 if prop != 'a' else 2)
            ks = out['slots' if slot else 'bones'].setdefault(part, {})
            keep = changes([round(v, digits) for v in vs]) if self.arm.every_frame else thin(vs, fine)
            if len(keep) == 2 and abs(vs[0] - vs[-1]) < fine:
                keep = [0]
            for f in keep:
                v = round(vs[f], digits)
                ks.setdefault(f, {})[prop] = int(v) if v == int(v) else v
        for (part, prop), sets in self.sets.items():
            ks = out['slots'].setdefault(part, {})
            if prop == 'picture':
                sets.setdefault(0, self.arm.slots[part].get('picture', 0))
            for f, v in sets.items():
                ks.setdefault(f, {})[prop] = v
        for kind in ('bones', 'slots'):
            out[kind] = {n: [{'f': f, **ks[f]} for f in sorted(ks)] for n, ks in out[kind].items()}
        return {k: v for k, v in out.items() if v != {}}

def thin(vs, fine):
    """the frames that a polygon needs to stay this near to the curve"""
    keep, todo = {0, len(vs) - 1}, [(0, len(vs) - 1)]
    while todo:
        a, b = todo.pop()
        far, at = max(((abs(vs[i] - vs[a] - (vs[b] - vs[a]) * (i - a) / (b - a)), i) for i in range(a + 1, b)), default=(0, 0))
        if far > fine:
            keep.add(at); todo += [(a, at), (at, b)]
    return sorted(keep)

def changes(vs):
    """the frames at which a value that is held until the next one has to be set"""
    return [f for f, v in enumerate(vs) if f == 0 or v != vs[f - 1]]

# ---- sources

def colours(words):
    """for Word, tint in colours('Red Biege ...'): names as the game spells them, and the tint of the art"""
    return list(zip(words.split(), poses.TINTS))

def compile_source(source):
    """runs a source; gives its documents by name"""
    inv, made = poses.inventory(), {}
    now = [source.stem]
    def skeleton(name):
        """goes on with another skeleton, when one source makes several"""
        now[0] = name
    def armature(name, colour='', foot=0, every_frame=False):
        """a new armature; colour: the tint of its parts; foot: y of the joint "all", under which everything hangs;
        every_frame: the game plays it without moving anything between key frames"""
        e = inv.get(now[0]) or sys.exit(f'{now[0]} is not in the inventory')
        loops = {(a['name'], None if m.get('free_name') else m['name']): m['loop'] for a in e['armatures'] for m in a['movements']}
        a = Armature(now[0], poses.pictures(e['atlas']), loops, name, colour, foot, every_frame)
        made.setdefault(now[0], []).append(a)
        return a
    exec(compile(source.read_text(), source, 'exec'), {'skeleton': skeleton, 'armature': armature, 'colours': colours, 'math': math})
    return {name: {'frameRate': RATE, 'armatures': [a.data() for a in arms]} for name, arms in made.items()}

def report(name, doc, only_faults=False):
    """checks a finished document; True when it has faults"""
    inv = poses.inventory()
    bad, note = poses.check(doc, name, poses.pictures(inv[name]['atlas']), inv)
    if only_faults and not bad:
        return False
    moves = sum(len(a['movements']) for a in doc['armatures'])
    print(f'{name}: {len(doc["armatures"])} armatures, {moves} movements, {len(compact(doc)) / 1000:.0f} KB, {"FAULTY" if bad else "good"}')
    alike = {}
    for text in ['  FAULT ' + b for b in bad] + ['  note  ' + n for n in note]:
        alike.setdefault(re.sub(poses.WORDS, '', text, flags=re.I), []).append(text)
    for texts in list(alike.values())[:16]:     # one colour speaks for its siblings
        print(texts[0] + (f' (and {len(texts) - 1} more)' if len(texts) > 1 else ''))
    return bool(bad)

def scaled(node, k):
    """the document for art of k times the size"""
    if isinstance(node, list):
        return [scaled(item, k) for item in node]
    if not isinstance(node, dict):
        return node
    return {key: round(value * k, 2) if key in ('x', 'y', 'pX', 'pY') and isinstance(value, (int, float)) else scaled(value, k)
            for key, value in node.items()}

def documents(name, doc, pack):
    """for the packer, which prefers NAME.small for the packs of small screens: there the art is as large as ever on the board,
    and else half as large"""
    yield f'{name}.json', doc
    k = 1 if pack['load'] == ['level'] else .5
    if pack['load'][0].startswith('level') and not any(fnmatch.fnmatch(name, kept) for kept in KEPT_BY_GAME):
        k *= 2
    if k != 1:
        yield f'{name}.json.small', scaled(doc, k)

def main(folder=None):
    inv = poses.inventory()
    made = {name: doc for source in sorted(SOURCES.glob('*.py')) for name, doc in compile_source(source).items()}
    if [name for name, doc in made.items() if report(name, doc, only_faults=bool(folder))]:
        return 1
    if folder:
        packs = {pack['name']: pack for pack in listed('packs')}
        return hand_over(folder, {f'{inv[name]["pack"]}/{file}': compact(text) for name, doc in made.items()
                                  for file, text in documents(name, doc, packs[inv[name]['pack']])})
    print(f'{len(made)} of {len(inv)} skeletons made; missing: ' + (', '.join(n for n in inv if n not in made) or 'none'))

if __name__ == '__main__':
    sys.exit(__doc__ if sys.argv[-1].startswith('-') else main(*sys.argv[1:]))
