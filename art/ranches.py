"""Icons of ranches and livestock, named after their models, and the animals' eyes."""
from kit import *

WOOD = '#d9a066'
SNOUT = '#ffb9a8'
HIDE = '#4a3b38'
PIG = '#ffbdb6'


def dots(y, apart, radius=2.4, color=INK):
    return disc(32 - apart, y, radius, color, 0) + disc(32 + apart, y, radius, color, 0)


def both_sides(drawing):
    return drawing + f'<g transform="translate(64 0) scale(-1 1)">{drawing}</g>'


cow = (
    both_sides(path('M21 17q-6-4-4-11 6 2 9 8z', CREAM, 2.5) + oval(10, 24, 7, 4.5, HIDE, 2.5))
    + box(14, 12, 36, 38, 16, WHITE)
    + path('M36 13.5q12 1 12.5 14-12 3-12.5-14z', HIDE, 0)
    + dots(31, 8)
    + oval(32, 47, 19, 11, SNOUT)
    + dots(46, 7, 2.2, dark(SNOUT, 0.5))
)
hen = (
    disc(24, 14, 6, RED, 2.5)
    + disc(40, 14, 6, RED, 2.5)
    + disc(32, 11, 7, RED, 2.5)
    + path('M11 52C10 28 18 17 32 17s22 11 21 35q-21 12-42 0z', '#fff6e4')
    + dots(32, 9)
    + oval(32, 47, 4, 5.5, RED, 2.5)
    + path('M25 37q7-4 14 0l-7 8z', GOLD, 2.5)
)
pig = (
    both_sides(path('M11 26Q6 14 10 8q10 0 16 8z', dark(PIG, 0.1)))
    + oval(32, 35, 24, 22, PIG)
    + dots(30, 10)
    + oval(32, 42, 11, 8, '#f58f94', 2.5)
    + dots(42, 4, 2, dark(PIG, 0.55))
)


def pen(animal, ground, wood):
    """Draws the animal behind a fence."""
    posts = ''.join(box(x, 34, 7, 23, 2, wood, 2.5) for x in (6, 28.5, 51))
    rails = box(3, 39, 58, 5, 2, wood, 2.5) + box(3, 48, 58, 5, 2, wood, 2.5)
    return oval(32, 51, 30, 10, ground, 2.5) + moved(9, 0, 0.72, animal) + rails + posts


for name, drawing in {
    'MilkCow': cow,
    'Hen': hen,
    'FarmPig': pig,
    'CowPasture': pen(cow, GREEN, WHITE),
    'HenYard': pen(hen, '#e8cf94', CREAM),
    'PigPen': pen(pig, BROWN, WOOD),
}.items():
    icon(name, drawing, size=96)

icon(  # for the action that gathers eggs, milk and meat alike
    'GatherBasket',
    line('M13 34a19 27 0 0 1 38 0', 7)
    + line('M13 34a19 27 0 0 1 38 0', 2.5, WOOD)
    + oval(23, 30, 7.5, 10, '#e6b27a', 2.5)
    + path('M34 38V24l3-4v-5h9v5l3 4v14z', WHITE, 2.5)
    + box(35.5, 11, 12, 6, 2, BLUE, 2.5)
    + path('M9 36h46l-6 20H15z', WOOD)
    + line('M13 46h38M25 38l1 17M39 38l-1 17', 2, BROWN)
    + box(6, 33, 52, 7, 3, BROWN),
    size=96,
)

# ---- eyes: four expressions of 64 x 32, numbered from the bottom of the image


def eye(pupil_y=16, radius=5.5, lid=''):
    pupil = f'<circle cx="18" cy="{pupil_y}" r="{radius}" fill="#2e2630"/>'
    glint = f'<circle cx="16" cy="{pupil_y - 2.5}" r="{radius / 3}" fill="#fff"/>'
    return (
        '<ellipse cx="17" cy="16" rx="8.5" ry="10.5" fill="#fff" stroke="#5b3a1f" stroke-width="1.2"/>'
        + pupil
        + glint
        + lid
    )


plain = eye()
calm = eye(pupil_y=18, lid=path('M8.5 14a8.6 9 0 0 1 17 0z', SNOUT, 1.2))
sad = eye(pupil_y=20, lid=path('M8.5 19C8 7 16 2 23 8.5z', SNOUT, 1.2))
glad = eye(pupil_y=15, radius=7)
sheet = ''.join(moved(0, 192 - 64 * row, 2, both_sides(look)) for row, look in enumerate((plain, calm, sad, glad)))
texture('LivestockEyes', 128, 256, sheet)
