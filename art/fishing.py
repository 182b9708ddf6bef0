"""Fish, floats, and the guidebook's paper. Fish and floats have the Name of their row in fishing.rows."""
from kit import *

EYE = '#2e2630'
PAPER = '#fff8e4'


def fish(name, back, belly, fin, nose=60, height=13, marks='', behind='', front='', tail=11):
    """Adds a fish, which looks to the right. `marks` are cut off at its outline."""
    top, bottom = 33 - height * 1.33, 33 + height * 1.33
    body = f'M13 33C22 {top} {nose - 6} {top} {nose} 33C{nose - 6} {bottom} 22 {bottom} 13 33z'
    inside = f'<clipPath id="body{name}"><path d="{body}"/></clipPath><g clip-path="url(#body{name})">'
    eye = nose - 9
    icon(
        name,
        behind
        + path(f'M17 33L3 {33 - tail}q4 {tail} 0 {2 * tail}z', fin, 1.8)
        + path(f'M24 {37 - height}q3-11 18-7l2 6z', fin, 1.8)
        + path(f'M27 {29 + height}q0 8 10 7l2-5z', fin, 1.8)
        + path(body, back, 0)
        + inside
        + oval(38, 37 + height, 30, height, belly, 0)
        + marks
        + '</g>'
        + path(body, None, 1.8)
        + line(f'M{eye - 6} {33 - height * 0.45}q-3 {height * 0.45} 0 {height * 0.9}', 1.2)
        + path(f'M{eye - 11} 35q-7 0-8 5 6 1 8-5z', fin, 1.3)
        + disc(eye, 31, 3.1, WHITE, 1.2)
        + disc(eye + 0.6, 31, 1.7, EYE, 0)
        + line(f'M{nose - 1} 35q-2 1.500-4.500 1', 1.2)
        + shine(f'M25 {35 - height * 0.62}q6-{height * 0.25} 13-{height * 0.25}', 1.6)
        + front,
        size=144,
    )


def bars(color, width, *xs, length=40):
    return ''.join(line(f'M{x} 13q-3 {length / 2} 0 {length}', width, color) for x in xs)


def spots(color, radius, *places):
    return ''.join(disc(x, y, radius, color, 0) for x, y in places)


def scales(color):
    return ''.join(
        line(f'M{x} {y}q-3 2.500 0 5', 1, color) for x, y in [(26, 28), (31, 25), (31, 31), (36, 22), (36, 28)]
    )


def spikes():
    return ''.join(
        f'<g transform="rotate({angle} 37 33)">{path("M34.500 15L37 7l2.500 8z", "#fff0b8", 1.4)}</g>'
        for angle in (-50, -20, 10, 40, 140, 170, 200, 230)
    )


# ---- river fish

fish('Carp', '#c99a4a', '#f3dfa8', '#a8713a', height=14, marks=scales('#8f6428'), front=line('M58 37q2 4-1 7', 1.2))
fish('Perch', '#8fb85a', '#eef0c0', '#e8653f', marks=bars('#4f7338', 3, 25, 32, 39, length=22))
fish(
    'Trout',
    '#8faf9a',
    '#f6efe4',
    '#6f8f7c',
    height=11,
    marks=line('M14 33h34', 4.5, '#f48fa8') + spots('#44584c', 0.9, (24, 28), (29, 26), (34, 28), (38, 25), (42, 27)),
)
fish('Catfish', '#6f7482', '#dcd8cc', '#555a68', nose=58, height=11, front=line('M55 35q8 4 5 14M52 37q1 8-5 12', 1.4))
fish(
    'Pike',
    '#5f8f48',
    '#edebb8',
    '#c98a3a',
    nose=55,
    height=8,
    tail=9,
    behind=path('M48 27q5 3 13 3.500q3 3.500 0 5.500l-13 2z', '#5f8f48', 1.8),
    marks=spots('#e8e58a', 1.2, (22, 32), (27, 29), (31, 33), (35, 28), (40, 31)),
)
fish(
    'Koi',
    '#fffdf6',
    WHITE,
    '#ffd8c0',
    tail=14,
    marks=spots('#f0552f', 7, (48, 21), (29, 25), (20, 36)) + spots(EYE, 2.3, (38, 28), (27, 37)),
)
fish(
    'Sturgeon',
    '#7f8fa0',
    '#ede8dc',
    '#5f6f80',
    nose=57,
    height=8,
    behind=path('M52 28l11 2-8 7z', '#7f8fa0', 1.8)
    + ''.join(path(f'M{x - 3} 28l3-6 3 6z', '#f3ead2', 1.4) for x in (20, 44, 49)),
    marks=''.join(path(f'M{x} 28.500l2.500 3-2.500 3-2.500-3z', '#f3ead2', 0.8) for x in (20, 26, 32, 38)),
    front=line('M57 36q1 4-1 6M60 34q2 4 0 7', 1.4),
)

# ---- sea fish

fish('Sardine', '#6fa8d0', '#f2f8fc', '#8fb8d4', nose=57, height=8, tail=8, marks=line('M16 32h26', 1.4, '#3f6f9f'))
fish('Mackerel', '#3fa8a8', '#f0f6f4', '#2f8088', height=10, marks=bars('#1f4f66', 1.7, 23, 27, 31, 35, 39, length=18))
fish(
    'Clownfish',
    '#ff8a2e',
    '#ffa858',
    '#f2702e',
    nose=57,
    height=14,
    marks=bars(EYE, 7, 22, 39) + bars(WHITE, 5, 22, 39),
)
fish(
    'Snapper',
    '#ee5f5a',
    '#ffd8cc',
    '#d8403f',
    height=16,
    marks=spots('#9fe0ff', 1, (27, 27), (33, 23), (35, 30), (40, 24)),
)
fish(
    'Pufferfish',
    '#efc85a',
    '#fff8e0',
    '#e0a040',
    nose=58,
    height=20,
    tail=8,
    behind=spikes(),
    marks=spots('#9a7030', 1.5, (26, 27), (32, 20), (34, 28), (41, 20)),
)
fish(
    'Tuna', '#35568f', '#e4edf5', '#ffd23c', nose=61, height=14, tail=15, marks=line('M14 34q16 3 30 1', 1.8, '#ffd23c')
)
fish(
    'Swordfish',
    '#4f5fb8',
    '#e8ecfa',
    '#35408f',
    nose=50,
    height=9,
    tail=14,
    behind=path('M46 30l17 1.500L47 35z', '#35408f', 1.5) + path('M25 27q1-16 9-18 0 9 7 17z', '#35408f', 1.8),
)


# ---- floats


def fishing_float(name, cap, base, tip):
    body = 'M32 17c17 4 15 27 0 33-15-6-17-29 0-33z'
    upper = 'M32 17c8 2 12 8 12 15H20c0-7 4-13 12-15z'
    hook = 'M32 49v7c0 6 8 6 8 0'
    drawing = tip + line(hook, 2.5) + path(body, base) + path(upper, cap) + shine('M25 28c1-3 2-5 5-6', 2.5)
    icon(name, turned(20, drawing), size=96)


fishing_float('PlainFloat', RED, WHITE, box(29.5, 4, 5, 16, 2, GOLD, 2.5))
fishing_float(
    'FeatherFloat', TEAL, WHITE, path('M32 20C22 12 27 4 36 1c5 7 4 14-4 19z', PINK, 2.5) + line('M32 19l3-12', 1.5)
)
fishing_float('GoldenFloat', GOLD, ORANGE, moved(20.5, 0, 0.36, path(STAR, '#fff0a0', 7)))

# ---- screens

icon('IcRiver', disc(32, 32, 26, '#8fd8b0') + path('M27 7c14 14-14 24-2 50h15C26 34 52 24 39 7z', '#6cc4f0', 2.5))
icon(
    'IcSea',
    disc(32, 32, 26, '#bfe8fa')
    + path(
        'M6.500 36c8-2 10-18 24-18 8 0 12 5 11 9-6-3-10 1-8 6 3 7 16 7 24.500 3a26 26 0 0 1-51.500 0z', '#2f86c4', 2.5
    ),
)
icon(
    'IcKeepnet',
    path('M10 20c0 24 8 38 22 38s22-14 22-38z', '#d9f0f8')
    + line('M20 26l20 28M32 28l14 19M44 26L24 54M32 28L18 47M12 32l17 25M52 32L35 57', 1.5, '#7fa8bd')
    + oval(32, 19, 24, 9, BROWN)
    + oval(32, 19, 17, 4.5, '#5f8fa8', 2),
)
sprite('BookPaper', 64, 64, box(1, 1, 62, 62, 9, shade(PAPER, '#fdf0cf'), 0), border=14)


def water(name, top, bottom):
    sprite(name, 64, 64, box(1, 1, 62, 62, 14, shade(top, bottom), 0), border=18)


water('RiverWater', '#d8f5e4', '#8fd8c8')
water('SeaWater', '#d0efff', '#7fc0f0')
