"""Frames, buttons, gauges and badges that all screens share."""
from kit import *

PAGE = '#fff8e6'  # the paper that a screen's content lies on
BOX, BOX_EDGE = '#ecd5a6', '#cfae74'
DARK = '#2a1405'


def rounded(x, y, width, height, radius, paint, opacity=1):
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" rx="{radius}" fill="{paint}" opacity="{opacity}"/>'


def outline(x, y, width, height, radius, color, line_width, opacity=1):
    stroke = f'fill="none" stroke="{color}" stroke-width="{line_width}" opacity="{opacity}"'
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" rx="{radius}" {stroke}/>'


def circle(x, y, radius, paint, opacity=1):
    return f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{paint}" opacity="{opacity}"/>'


def flat(d, paint, opacity=1):
    return f'<path d="{d}" fill="{paint}" opacity="{opacity}"/>'


def blurred(name, deviation, drawing):
    reach = 'x="-50%" y="-50%" width="200%" height="200%"'
    blur = f'<filter id="{name}" {reach}><feGaussianBlur stdDeviation="{deviation}"/></filter>'
    return f'{blur}<g filter="url(#{name})">{drawing}</g>'


def well(name, color, edge, size=48, radius=14, depth=4):
    """Adds a hollow, with a shadow below its upper edge."""
    drawing = rounded(0, 0, size, size, radius, edge)
    drawing += rounded(2, 2, size - 4, size - 4, radius - 2, mix(color, edge, 0.55))
    drawing += rounded(2, 2 + depth, size - 4, size - 4 - depth, radius - 2, color)
    sprite(name, size, size, drawing, radius + depth + 1)


def card(name, color, edge):
    """Adds a slightly raised card for use in a well."""
    drawing = rounded(0, 0, 48, 48, 15, edge) + rounded(2, 2, 44, 42, 13, color)
    sprite(name, 48, 48, drawing, 19)


def button(name, color):
    """Adds a glossy button with a darker lip at its bottom."""
    drawing = rounded(0, 0, 64, 64, 20, dark(color, 0.62)) + rounded(2.5, 2.5, 59, 59, 17.5, dark(color, 0.3))
    drawing += rounded(2.5, 2.5, 59, 53, 17.5, shade(light(color, 0.22), color))
    drawing += rounded(7, 6, 50, 22, 12, WHITE, 0.24) + shine('M10 18c1-4 3-7 8-8', 3)
    sprite(name, 64, 64, drawing, '24,24,24,28')


# ---- a screen's frame: a body in the colour of its feature, gloss and stripes over that, and the page
FACE = '#fafafa'
sprite(
    'FrameBody',
    112,
    112,
    rounded(0, 0, 112, 112, 36, '#585048')
    + rounded(4, 4, 104, 104, 32, '#b4b0b0')
    + rounded(4, 4, 104, 96, 32, FACE),
    48,
)
plain('FrameHead', FACE)
sprite('FrameGloss', 112, 112, outline(7, 7, 98, 90, 29, WHITE, 3, 0.4), 48)
sprite('FrameStripes', 44, 44, flat('M0 22L22 0h22L0 44zM22 44l22-22v22z', WHITE, 0.1))
sprite('FrameShadow', 144, 144, blurred('frame_shadow', 8, rounded(20, 20, 104, 104, 36, DARK, 0.5)), 64)
sprite('Page', 72, 72, rounded(0, 0, 72, 72, 24, DARK, 0.38) + rounded(3, 3, 66, 66, 21, PAGE), 28)
sprite(
    'Medallion',
    104,
    104,
    circle(52, 54, 50, DARK, 0.3)
    + circle(52, 50, 49, INK)
    + circle(52, 50, 46, shade('#ffe27a', '#f0a020'))
    + circle(52, 50, 38, '#c47a14')
    + circle(52, 51, 36, shade('#ffffff', '#ffefc4'))
    + shine('M14 36c4-11 12-20 24-25', 3.5),
)
frame('PopupFrame', PAGE, '#8a5426', size=80, radius=22, border=30, lip=5, line_width=5, top=PAGE, gloss=0)
frame('TitleBar', ORANGE, size=64, radius=18, border=24, lip=4, line_width=4)

# ---- tabs: the current one is part of the page, the others lie in its shadow
TONGUE = 'M0 64V22C0 9 9 0 22 0h20c13 0 22 9 22 22v42z'
TONGUE_RIM = 'M0 61V22C0 9 9 0 22 0h20c13 0 22 9 22 22v39z'
TONGUE_FACE = 'M3 64V22C3 11 11 3 22 3h20c11 0 19 8 19 19v42z'
for name, drawing in {
    'TabOn': flat(TONGUE_RIM, DARK, 0.38) + flat(TONGUE_FACE, PAGE),
    'TabOff': flat(TONGUE, '#000810', 0.3),
    'BoxTabOn': flat(TONGUE_RIM, BOX_EDGE) + flat(TONGUE_FACE, BOX),
    'BoxTabOff': flat(TONGUE, '#c49a62'),
}.items():
    sprite(name, 64, 64, drawing, '26,8,26,26')

# ---- on the page
well('Hollow', BOX, BOX_EDGE, radius=18)
well('InputBg', WHITE, '#c9a974', size=44, radius=14, depth=3)
well('ToggleBox', WHITE, '#b08a52', size=40, radius=11, depth=3)
well('GaugeBg', '#6b4a2c', '#3f2914', size=30, radius=12, depth=2)
card('RowBg', '#fffdf6', '#d5b67f')
card('RowOn', '#ffeaa0', '#e39b22')
sprite(
    'SlotBg',
    96,
    96,
    rounded(0.5, 0.5, 95, 95, 19.5, '#4f8fb8')
    + rounded(3.5, 3.5, 89, 88, 16.5, shade('#a5d8f3', '#d9f2fd'))
    + blurred('slot_light', 7, circle(48, 48, 26, WHITE, 0.75)),
    22,
)
sprite('Pill', 40, 40, rounded(0, 0, 40, 40, 20, '#d5b67f') + rounded(2, 2, 36, 36, 18, WHITE), '19,19,19,19')
sprite('HudBg', 44, 44, rounded(0, 0, 44, 44, 22, '#fff3d6') + rounded(2, 2, 40, 40, 20, '#5b3a1f'), 21)
sprite('ScrollTrack', 12, 12, rounded(0, 0, 12, 12, 6, DARK, 0.16), 5.5)
sprite('ScrollThumb', 12, 12, rounded(0, 0, 12, 12, 6, '#a8713a'), 5.5)
for name, color in ('GaugeExp', BLUE), ('GaugeGreen', GREEN), ('GaugeOrange', ORANGE), ('GaugeRed', RED):
    bar = rounded(0, 0, 28, 28, 12, shade(light(color, 0.2), dark(color, 0.08))) + rounded(5, 3, 18, 8, 4, WHITE, 0.4)
    sprite(name, 28, 28, bar, 12)

# ---- floating over the page
frame('Tooltip', '#fffaf0', '#8a5426', size=56, radius=16, border=20, lip=0, line_width=3, gloss=0)
frame('Bubble', WHITE, '#7a5a3c', size=56, radius=20, border=24, lip=0, line_width=3, top=WHITE, gloss=0)
sprite('BubbleTail', 28, 20, flat('M2 0h24L14 18z', WHITE) + line('M2 0l12 18L26 0', 3, '#7a5a3c'))
TIP, TIP_EDGE = '#4a2f1b', '#ffe9b8'
sprite('TipBg', 56, 56, rounded(0, 0, 56, 56, 20, TIP_EDGE) + rounded(3, 3, 50, 50, 17, TIP), 24)
sprite('TipTail', 32, 32, flat('M1 14h30L16 31z', TIP_EDGE) + flat('M3 11.500h26L16 26.500z', TIP))
plain('White', WHITE, size=0.5)  # one pixel, so that a plain area needs only one sample of it
plain('Shade', '#1d1208', opacity=0.62)
plain('Rounded', WHITE, size=40, radius=16, border=18)
sprite('Toast', 96, 48, blurred('toast', '12 0', rounded(22, 0, 52, 48, 0, '#3a2412')))
sprite('SoftShadow', 64, 64, blurred('soft', 7, circle(32, 32, 17, DARK, 0.5)))
sprite('Ring', 64, 64, outline(7, 7, 50, 50, 25, WHITE, 10))
sprite(
    'Missing',
    48,
    48,
    '<rect x="1.5" y="1.5" width="45" height="45" rx="8" fill="#ece7dd" stroke="#a39b8c" stroke-width="3" '
    'stroke-dasharray="6 4"/>',
    12,
)

# ---- buttons
BUTTONS = {
    'Green': '#66c02c',
    'Red': '#ec5540',
    'Gray': '#bdbdb6',
    'Blue': '#3aa2ec',
    'Orange': '#fa9420',
    'Brown': '#bd8650',
    'Yellow': '#fbc227',
}
for name, color in BUTTONS.items():
    button('Bt' + name, color)
    for height in 87, 69, 60:
        also(f'BtBgH{height}{name}', 'Bt' + name)
round_button('BtClose', RED, 'cross')
round_button('BtAdd', GREEN, 'plus', 56)
round_button('BtMinus', ORANGE, 'minus', 56)
round_button('BtHelp', BLUE, 'question')
round_button('BtAlert', RED, 'exclaim')
round_button('BtNext', ORANGE, 'next')
round_button('BtPrevious', ORANGE, 'previous')
round_button('SliderKnob', ORANGE, 'dot', 48)
icon('DropArrow', line('M16 24l16 17 16-17', 10, '#a8713a'), 28)

# ---- badges and states
round_button('BadgeNotice', RED, 'exclaim', 40)
sprite('IconNew', 40, 40, circle(20, 20, 19, WHITE) + circle(20, 20, 16, shade('#f7705a', '#dd3a25')))
sprite('BadgeLv', 64, 64, line(STAR, 11, '#1f5486') + line(STAR, 5, '#58b2f2') + flat(STAR, '#58b2f2'))
halo = blurred('glow', 5, outline(20, 20, 56, 56, 18, '#ffc400', 14))
sprite('Glow', 96, 96, halo + outline(20, 20, 56, 56, 18, '#fff3a0', 4), 44)
sprite('Spark', 32, 32, path('M16 1c2 10 5 13 15 15-10 2-13 5-15 15-2-10-5-13-15-15 10-2 13-5 15-15z', WHITE, 0))
scallops = ''.join(turned(angle, circle(32, 8, 6.5, '#2f7d22')) for angle in range(0, 360, 30))
icon(
    'Stamp',
    scallops
    + circle(32, 32, 25, '#2f7d22')
    + circle(32, 32, 23, shade('#7fd044', '#4ea82a'))
    + outline(12, 12, 40, 40, 20, WHITE, 1.5, 0.7)
    + line('M21 33l8 8 14-17', 6.5, WHITE),
    88,
)
GRADES = {  # a colour, and the strokes of the letters
    'C': (GRAY, 'M39 24c-4-6-15-5-15 6s11 12 15 6'),
    'B': (GREEN, 'M26 20v21h7c9 0 9-11 0-11h-7 6c8 0 8-10 0-10z'),
    'A': (BLUE, 'M23 41l9-21 9 21M27 35h10'),
    'S': (PURPLE, 'M39 23c-4-5-14-4-14 2 0 7 14 3 14 11 0 6-11 7-15 2'),
    'SS': (
        ORANGE,
        'M28 23c-3-4-10-3-10 2 0 7 10 3 10 11 0 5-8 6-11 2M46 23c-3-4-10-3-10 2 0 7 10 3 10 11 0 5-8 6-11 2',
    ),
}
for number, (name, (color, letters)) in enumerate(GRADES.items()):
    icon(f'Grade{name}', path('M32 4l24 7c1 25-5 40-24 49C13 51 7 36 8 11z', color, 4) + line(letters, 5.5, WHITE), 40)
    also(f'Grade{number}', f'Grade{name}')

# ---- pointing and waiting
icon('Finger', motifs['hand'], 112)
ARC = 'M16 16C42 40 88 40 114 16M14 32l2-16 16 2M116 32l-2-16-16 2'
sprite('TurnArrow', 130, 48, line(ARC, 13, '#2A1405') + line(ARC, 7, WHITE))
for step in range(6):
    radius = 8 + step * 4.6
    ray = flat(f'M32 {32 - radius}l2.6 {-radius * 0.5:.1f}-2.6 {-radius * 0.2:.1f}-2.6 {radius * 0.2:.1f}z', '#fff6b8')
    rays = ''.join(turned(angle + step * 6, ray) for angle in range(0, 360, 45))
    ring = outline(32 - radius * 0.8, 32 - radius * 0.8, radius * 1.6, radius * 1.6, radius, WHITE, 6 - step * 0.8)
    sprite(f'Flash{step}', 64, 64, f'<g opacity="{1 - step / 6.5:.2f}">{ring}{rays}</g>')
also('Flash', 'Flash0')


def dots(count, largest):
    """Draws a ring of dots that grow and darken clockwise."""
    shares = [index / (count - 1) for index in range(count)]
    return ''.join(
        turned(index * 360 / count, disc(32, 9, largest * (0.5 + share / 2), light(ORANGE, 0.75 - share * 0.7), 1.5))
        for index, share in enumerate(shares)
    )


icon('Loading2_01', dots(8, 6.2))
for step in range(12):
    icon(f'loadingIcon_{step + 1:02}', turned(step * 30, dots(12, 5)))
