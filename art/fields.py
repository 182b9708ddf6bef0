"""Fruit trees in the catalogue, the flower garden, and the spray of the watering pot."""
from kit import *

# ---- fruit trees

CROWN = 'M17 42C5 41 3 27 12 22 11 9 25 2 33 8 43 2 55 10 52 22 61 27 59 41 47 42 39 47 25 47 17 42z'
BRANCHES = ((19, 32), (25, 18), (33, 33), (41, 19), (47, 32))


def fruit_tree(name, leaves, draw_fruit):
    bed = oval(32, 57, 17, 4.5, '#b98a5a', 2)
    trunk = path('M28 40h8l2 17H26z', BROWN, 2.5)
    crown = path(CROWN, leaves, 2.5) + shine('M16 22c0-6 4-10 9-11', 2.5)
    icon(name, bed + trunk + crown + ''.join(draw_fruit(x, y) for x, y in BRANCHES), 128)


fruit_tree('AppleTree', GREEN, lambda x, y: disc(x, y, 4.4, RED, 1.8))
fruit_tree('CherryTree', '#f9bfd3', lambda x, y: disc(x - 2.4, y, 3, '#c81e42', 1.5) + disc(x + 2.4, y + 1, 3, '#c81e42', 1.5))
fruit_tree('OrangeTree', '#4aa550', lambda x, y: disc(x, y, 4.4, ORANGE, 1.8))
fruit_tree('LemonTree', '#5fbb78', lambda x, y: oval(x, y, 3.6, 5, '#ffe23f', 1.8))

icon(  # for the action that harvests fruit trees
    'FruitCrate',
    moved(0, 5, 0.56, fruit(RED))
    + moved(29, 5, 0.56, fruit('#ffe23f'))
    + moved(14, 0, 0.6, fruit(ORANGE))
    + box(6, 32, 52, 27, 4, BROWN)
    + line('M8 45.5h48', 2.5)
    + ''.join(disc(x, y, 1.5, INK, 0) for x in (12, 52) for y in (39, 52)),
    96,
)


# ---- the flower garden


def switch(name, color, knob_x, sign):
    sprite(name, 100, 50, box(3, 4, 94, 42, 21, color) + sign + disc(knob_x, 25, 17, WHITE))


switch('BulletFrameGreen', GREEN, 75, line('M22 26l8 8 14-16', 5, WHITE))
switch('BulletFrameRed', RED, 25, line('M60 17l16 16M76 17L60 33', 5, WHITE))


def stitches(name, color):
    seam = f'<rect x="3" y="3" width="166" height="214" rx="14" fill="none" stroke="{color}" stroke-width="3"'
    sprite(name, 172, 220, seam + ' stroke-dasharray="10 8" stroke-linecap="round"/>')


stitches('StitchBoxBrown', '#d2a56b')
stitches('StitchBoxGray', '#9c9488')
icon('GardenArrow', path('M8 24h24V11l24 21-24 21V40H8z', GOLD))

# ---- the spray
# The sheet has 8 x 4 cells. The 21 frames fill its bottom row first, then its first and second rows.

CELL, CELLS = 32, 21


def spray(cell):
    """Draws one frame of the spray. The first three frames and the last six have no water."""
    reach = min(max(cell - 2, 0) / 2, 1) if cell < 15 else 0
    drops = ''
    for jet in range(-2, 3):
        for drop in range(3):
            way = (drop + cell * 0.4 + jet * 0.27) % 3 / 3
            if way < reach:
                drops += f'<ellipse cx="{16 + jet * (1 + 5 * way):.1f}" cy="{4 + 24 * way:.1f}" rx="1" ry="2.8"/>'
    row = (3, 0, 1)[cell // 8]
    return f'<g fill="#bfeaff" transform="translate({cell % 8 * CELL} {row * CELL})">{drops}</g>'


texture('PotSpray', 8 * CELL, 4 * CELL, ''.join(spray(cell) for cell in range(CELLS)))
