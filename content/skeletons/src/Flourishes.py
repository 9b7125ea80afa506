# preview: --cells 3x3 -n 16
# What only adorns the board: nobody waits for any of it. All of it comes from one atlas and none of it is added as
# light, so however many there are, they are drawn in one go.

for word, tint in colours('Red Biege Yellow Green Blue Purpple'):       # a bottle swells and bursts
    a = armature(f'{word}Shatter', tint)
    a.parts('spray? splash? bottle blank')
    a.copies(4, 'shard', hidden=True)
    a.copies(3, 'bead', hidden=True)
    a.part('stopper', y=-46, hidden=True)
    a.part('twinkle', x=22, y=-26, hidden=True)
    m = a.movement('play', .5)
    m.move('bottle blank', 0, .085, sx=(1.08, 1.3), sy=(1.04, 1.22), ease='rise').move('blank', 0, .085, a=(.15, .9), ease='linear')
    m.hide('bottle blank', .085)
    m.show('splash', .07, .15).move('splash', .07, .15, s=(.8, 1.12, .3), r=(0, 6, 20), times=(0, .4, 1), ease='easeOut fall')
    m.show('spray', .12, .18).move('spray', .12, .18, s=(.8, 1.25), ease='easeOut').fade_out('spray', .2, .1)
    m.show('shard* bead* stopper', .085)
    m.scatter('shard*', .07, .43, far=130, start=36, angle=-80, fall=70, spin=300, size=1.15, end=.3)
    m.scatter('bead*', .07, .38, far=140, start=36, angle=-30, fall=80, spin=0, size=1.05, end=.2)
    m.move('stopper', .07, .43, y=(0, -84, -40), times=(0, .6, 1), ease='rise fall')
    m.move('stopper', .07, .43, x=(0, 30), r=(0, 420), s=(1.2, 1.2, 1, 0), ease='linear')
    m.show('twinkle', .2).move('twinkle', .2, .3, s=(0, 1.3, 0), r=(-30, 60), times=(0, .3, 1))

for word, tint in colours('Red Biege Yellow Green Blue Purpple'):       # what was collected arrives; a creature goes
    a = armature(f'{word}Splash', tint)
    a.part('splash')
    a.part('spray', w=230)
    a.copies(5, 'bead')
    a.copies(5, 'twinkle')
    m = a.movement('play', .5)
    m.move('splash', 0, .16, s=(.75, 1, .2), r=(0, 20), times=(0, .3, 1), ease='easeOut fall').hide('splash', .16)
    m.move('spray', 0, .34, s=(.3, 1.1), r=(0, 25), ease='easeOut').fade_out('spray', .14, .2)
    m.scatter('bead*', 0, .42, far=120, start=20, angle=-60, fall=60, spin=0, size=.9, end=.1)
    m.scatter('twinkle*', .03, .47, far=130, start=30, angle=-90, fall=10, spin=80, size=.95, end=0)

for word, tint in colours('Red Biege Yellow Green Blue Purpple'):       # the level is won
    a = armature(f'{word}Firework', tint)
    a.parts('spray splash')
    a.copies(6, 'bead', x=0, y=0)
    a.copies(5, 'star')
    m = a.movement('play', .9)
    m.move('splash', 0, .3, s=(.3, 1.9, .2), r=(0, 30), times=(0, .35, 1), ease='easeOut fall').hide('splash', .3)
    m.move('spray', .06, .5, s=(.6, 3), r=(0, 20), ease='easeOut').fade_out('spray', .26, .3)
    m.scatter('bead*', .04, .8, far=330, start=40, fall=130, spin=0, size=1.7, end=.2)
    m.scatter('star*', .08, .82, far=290, start=40, angle=-70, fall=150, spin=200, size=1.25, end=.2)

def ring(a):
    """of radius 500, from sixteen pieces: one picture would be nearly all empty, and dear to draw"""
    a.group('ring')
    for i in range(16):
        a.part(f'wave{i + 1}', 'wave', under='ring', x=0, y=0, r=22.5 * i)

a = armature('Blast', 'yellow')                 # takes over from the fireball as that lands
a.copies(6, 'plume', hidden=True)
ring(a)
a.part('blast')
a.part('glare', w=420)
a.copies(8, 'ember', hidden=True)
m = a.movement('play', .6)
m.move('blast', 0, .3, s=(1, 1.5, 1.35, 0), r=(0, 8, 12, 30), times=(0, .25, .5, 1), ease='easeOut sine fall')
m.move('glare', 0, .2, s=(1, 1.3, .2), r=(0, 30), a=(1, 1, 0))
m.move('ring', .02, .36, s=(.1, .62), ease='rise').fade_out('ring', .18, .2)
m.show('plume* ember*', .04)
for i in range(6):
    for at, colour in (0, '#FFF060'), (.2, '#FFD890'), (.34, '#F0B484'):
        m.key(f'plume{i + 1}', 'color', at, colour)
m.scatter('plume*', .04, .56, far=190, start=60, fall=-40, spin=60, size=1.15, end=.2)
m.scatter('ember*', .04, .5, far=300, start=60, angle=-70, fall=90, spin=260, size=1.2, end=.2)

a = armature('Gunsmoke', 'yellow')              # stays on a cell that a cannonball has passed, until the pieces fall
a.part('plume1', 'plume', x=-24, y=18)
a.part('plume2', 'plume', x=28, y=-8, s=.75)
a.copies(2, 'twinkle')
m = a.movement('play', .85)
for i, at in (1, 0), (2, .08):
    for when, colour in (0, '#FFF060'), (.2, '#FFD890'), (.36, '#B0A4D0'):       # not white, or it would pass for a cloud
        m.key(f'plume{i}', 'color', when, colour)
    m.move(f'plume{i}', at, .77, s=(0, .95, .8, 0), times=(0, .25, .65, 1), ease='easeOut sine fall')
    m.move(f'plume{i}', at, .77, y=(0, -44), r=(0, 50 - 34 * i * i), ease='linear')
    m.move(f'twinkle{i}', .1 + .2 * i, .35, s=(0, .9, 0), x=(96 - 64 * i, 110 - 72 * i), y=(30, -20))

a = armature('Breeze')                          # left behind by a tornado that crosses the board
a.copies(2, 'plume')
m = a.movement('play', .5)
for i, (x, y, size) in enumerate(((-26, 10, .5), (24, -4, .62))):
    m.key(f'plume{i + 1}', 'color', 0, '#B8FF78')
    m.move(f'plume{i + 1}', x=(x, 2 * x), y=(y, y - 34), r=(0, 90), s=(size, size, 0), a=(.7, .5, 0), ease='linear')

a = armature('Geyser', 'blue')                  # wells up where a meteor has landed, while the board pauses
a.group('flat', 0, 34)
a.copies(3, 'ripple', under='flat', y=34, w=220)
a.part('pool', 'splash', under='flat', y=34)
a.part('jet', y=36)
a.copies(9, 'bead', y=-60)
a.part('twinkle', y=-20)
m = a.movement('play', 1.45)
m.move('flat', sy=(.5, .5))
m.move('pool', 0, 1.4, s=(0, 1, .85, 1, .8, .95, 0), r=(0, 200), ease='easeOut sine sine sine sine fall')
m.move('jet', 0, 1.3, sy=(0, 1.25, .8, 1.1, .75, 1, 0), sx=(.6, 1, 1.15, 1, 1.15, 1, 1.3), ease='easeOut sine sine sine sine fall')
m.track('jet', 'sx', lambda t: (1, -1.1, .9, -.95)[int(t * 14) % 4]); m.track('jet', 'r', lambda t: (0, 4, -3, 2, -5)[int(t * 14) % 5])
m.move('ripple*', 0, .6, stagger=.36, s=(0, 1.15), a=(1, 1, 0), ease='rise')
for i in range(9):
    at, x, high = .09 * i, (-110, 90, -60, 124, 54)[i % 5], (90, 120, 150, 70)[i % 4]
    m.move(f'bead{i + 1}', at, .6, y=(0, -high, 80), ease='rise fall').move(f'bead{i + 1}', at, .6, x=(0, x), ease='linear')
    m.move(f'bead{i + 1}', at, .6, s=(0, 1.1, .9, 0), times=(0, .12, .8, 1), ease='linear')
m.move('twinkle', 1.15, .3, s=(0, 2, 0), r=(0, 90))

a = armature('Whirlwind', 'yellow')             # runs along a line for the yellow super; the game moves and ends it
a.whirlwind([(24 * i, 40 + 27 * i) for i in reversed(range(6))], 52)
a.copies(2, 'twinkle')
m = a.movement('play', 1.2).whirl(0, .12, rise=(0, 1), speed=5)
m.bob('twinkle1', x=80, y=30, period=.3).bob('twinkle2', x=-70, y=50, period=.24, phase=.3)

a = armature('Shock', 'yellow')                 # two supers meet, and burst
ring(a)
a.part('glare', w=500)
a.copies(10, 'star')
m = a.movement('play', .6)
m.move('ring', 0, .5, s=(.12, 1.7), ease='rise').fade_out('ring', .28, .22)
m.move('glare', 0, .25, s=(.6, 1.3, 0), r=(0, 40), times=(0, .3, 1))
m.scatter('star*', 0, .6, far=620, start=60, fall=80, spin=300, size=1.5, end=.5)

a = armature('Gather', 'yellow')                # between the two bursts, power runs together from the whole board
ring(a)
a.copies(14, 'star')
m = a.movement('play', .5)
m.move('ring', .2, .3, s=(1, .12), ease='fall').move('ring', 0, .5, a=(0, 0, 1, 1), times=(0, .4, .6, 1), ease='linear')
for i in range(14):                             # on spirals
    far, at, w = 560 + 60 * (i % 3), .016 * (i * 5 % 14), 2 * math.pi * i / 14
    near = lambda t, at=at: 1 - min(1, max(0, (t - at) / .28)) ** 2
    m.track(f'star{i + 1}', 'x', lambda t, w=w, far=far, n=near: far * n(t) * math.cos(w + 1.6 * n(t)))
    m.track(f'star{i + 1}', 'y', lambda t, w=w, far=far, n=near: far * n(t) * math.sin(w + 1.6 * n(t)))
    m.move(f'star{i + 1}', at, .28, s=(.6, 1.5, .3), a=(0, 1, 1), r=(0, 300)).hide(f'star{i + 1}', at + .28)

a = armature('Wave')                            # rolls over a ring of cells; the game scales it to theirs
ring(a)
m = a.movement('play', .4)
m.move('ring', 0, .4, s=(.75, 1.3), ease='rise').move('ring', 0, .4, a=(0, 1, 1, 0), times=(0, .1, .5, 1), ease='linear')

for name, colour in ('Arc', '#FFFFFF'), ('Hex', '#9CFF70'):     # lightning to the right, 560 px far, and the boss's
    a = armature(name)
    a.part('arc', x=0, y=0)
    m = a.movement('play', .24)
    m.key('arc', 'color', 0, colour)
    m.track('arc', 'sy', lambda t: (1.3, -1.2, 1.1, -.9, .6)[min(4, int(t * 20))])
    m.fade_out('arc', .19, .05)

a = armature('Gale', 'green')                   # the ray of the green super, as long as lightning; it strikes at 0.45 s
a.part('gale', x=0, y=0, w=600)
a.copies(2, 'ribbon', x=0, y=0)
a.part('core', x=0, y=0, w=600)
m = a.movement('play', .72)
m.move('all', 0, .3, sx=(.05, 1), ease='easeOut').move('all', 0, .72, sy=(.2, 1.25, .95, 1.5, 0), times=(0, .2, .45, .62, 1))
m.track('ribbon1', 'sy', lambda t: math.cos(22 * t)); m.track('ribbon2', 'sy', lambda t: math.sin(22 * t))
m.move('core', 0, .72, sy=(1, .6, 1.8, 0), times=(0, .45, .62, 1))

a = armature('Curse', 'green')                  # the boss gathers his spell; it is heard at 0.35 s
a.part('spell', w=420)
a.part('swirl')
a.part('spray', w=300)
a.copies(6, 'twinkle')
m = a.movement('play', .75)
m.move('spell', s=(0, .8, .5, 1.4, 1, 1.3, 0), times=(0, .2, .4, .52, .7, .84, 1))
m.move('swirl', s=(0, 1.3, .4, 1.2, .8, 0), times=(0, .15, .4, .55, .85, 1)).spin('swirl', turns=2)
m.burst('spray', .35, .3, frm=.3, to=2)
for i in range(6):
    w = math.radians(60 * i + 20)
    m.move(f'twinkle{i + 1}', .07 * i, .3, x=(240 * math.cos(w), 0), y=(240 * math.sin(w), 0), s=(0, 1.5, 0), ease='fall')

a = armature('Hit', 'yellow')                   # the boss is hurt
a.part('blast', w=260)
a.part('glare', w=300)
a.copies(7, 'star')
m = a.movement('play', .6)
m.move('blast', 0, .26, s=(.3, 1.15, 0), r=(-10, 25), times=(0, .35, 1), ease='easeOut fall')
m.move('glare', 0, .2, s=(.6, 1.2, .2), r=(0, 40), a=(1, 1, 0))
m.scatter('star*', .03, .57, far=280, start=50, angle=-70, fall=110, spin=280, size=1, end=.3)

a = armature('Crackle', 'yellow')               # on a piece that the lightning has struck, until that goes
a.part('charge', w=230)
a.part('crackle', w=200)
m = a.movement('play', 2)
m.fade_in('charge', 0, .3).glow('charge', low=.9, period=.2)
m.track('crackle', 'r', lambda t: 67 * int(t * 15) % 360)
m.track('crackle', 's', lambda t: (1, .8, 1.1, .9)[int(t * 15) % 4])

a = armature('Stardust', 'yellow')              # falls off the beige super's ball
a.copies(2, 'star')
a.part('twinkle')
m = a.movement('play', .6)
for part, x, y, at in ('star1', -64, 110, 0), ('star2', 50, 150, .05), ('twinkle', 16, 60, .12):
    m.move(part, at, .6 - at, x=(.3 * x, x), y=(0, y), r=(0, 2 * x), s=(0, 1, .8, 0), times=(0, .15, .5, 1), ease='fall')

a = armature('Reward', 'yellow')                # the beige super's ball sets off, and arrives at the bar
a.part('glare', w=380)
a.copies(8, 'star')
m = a.movement('play', .7)
m.move('glare', 0, .4, s=(.4, 1.1, 0), r=(0, 50), times=(0, .3, 1))
m.scatter('star*', 0, .7, far=260, start=20, angle=90, fan=240, fall=160, spin=260, size=1.1, end=.3)
