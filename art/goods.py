"""The goods of barn and silo. Each icon has the Name of its row in services/data/goods.rows."""
from math import cos, pi, sin
from zlib import crc32

from kit import *

LEAF = '#5fae3c'
LIME = '#a9d95b'
CRUST = '#d98b35'
DOUGH = '#f3c677'
CHOCOLATE = '#6e3f22'
BERRY = '#ee3f4d'
CHERRY = '#c2213f'
CARROT = '#f7862a'
LEMON = '#ffe03d'
AMBER = '#e08a1e'
MILK = '#fffdf6'
GLASS = '#d9f0f8'
STEEL = '#b9c6cf'
WOOD = '#d39a55'
BURLAP = '#dcb983'


def good(name, *parts):
    icon(name, ''.join(parts), size=96)


# ---- shapes that several goods share


def within(outline, color, *parts):
    """Draws a filled shape with the parts inside it, cut off at its outline."""
    name = f'within{crc32(outline.encode())}'
    clipped = f'<clipPath id="{name}"><path d="{outline}"/></clipPath><g clip-path="url(#{name})">{"".join(parts)}</g>'
    return path(outline, color, 0) + clipped + path(outline, None)


def placed(x, y, drawing, angle=0, scale=1):
    """Moves a drawing that is centred on (0, 0) to x, y."""
    return f'<g transform="translate({x} {y}) rotate({angle}) scale({scale})">{drawing}</g>'


def specks(color, radius, *places):
    return ''.join(f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{color}"/>' for x, y in places)


def cord(d, width, color):
    return line(d, width + 5) + line(d, width, color)


def puffs(color, radius, *places):
    """Draws balls with a common outline."""
    return specks(INK, radius + 2.5, *places) + ''.join(disc(x, y, radius, color, 0) for x, y in places)


def leaf(x, y, angle, scale=1, color=LEAF):
    blade = path('M0 0c3-8 13-9 20-4C15 4 6 5 0 0z', color, 2.5 / scale)
    return placed(x, y, blade + line('M3-1l10-2', 1.3 / scale, dark(color)), angle, scale)


def plate(y=48):
    return oval(32, y, 29, 11, '#e4f1f7') + oval(32, y - 0.5, 22, 7, '#c9dfea', 0)


def bowl(color):
    body = path('M5 31c9 8 45 8 54 0 0 14-8 22-16 24v3H21v-3C13 53 5 45 5 31z', color)
    return body + shine('M12 41c2 4 5 7 8 8', 3)


def steam():
    return line('M22 17c-4-4 4-7 0-11M33 15c-4-4 4-7 0-11M44 17c-4-4 4-7 0-11', 2.5, '#c9b8a3')


# ---- parts of several icons, drawn around (0, 0)

strawberry = (
    path('M0 26C-12 21-21 7-20-5-19-18-7-18 0-16 7-18 19-18 20-5 21 7 12 21 0 26z', BERRY)
    + specks('#ffe9a0', 1.4, (-11, -2), (0, 0), (11, -2), (-6, 8), (6, 8), (0, 17), (-13, 7), (13, 7))
    + line('M0-17c0-5 1-7 4-9', 4)
    + path('M0-20l13-3-4 6 8 5-10 1-1 6-6-5-6 5-1-6-10-1 8-5-4-6z', LEAF, 2.5)
)
cherries = (
    line('M-12 6C-9-8-2-17 5-23 9-12 12-2 13 8', 3.5)
    + leaf(5, -22, 10)
    + disc(13, 14, 12, CHERRY)
    + disc(-13, 12, 13, light(CHERRY, 0.08))
    + shine('M-20 11c0-3 2-5 5-6M7 12c1-2 2-4 4-4', 3)
)
apple = (
    line('M0-13c0-5 1-9 4-12', 4)
    + path('M0-13C-8-21-24-17-24 1-24 16-13 29 0 25 13 29 24 16 24 1 24-17 8-21 0-13z', '#e8392f')
    + leaf(3, -18, -12)
    + shine('M-17 1c0-5 2-9 6-10', 4)
)
carrot = (
    leaf(8, -12, -95, 0.85, LIME)
    + leaf(10, -10, 0, 0.9, LIME)
    + leaf(9, -11, -42, 1.05)
    + path('M-26 27C-22 14-12-5-3-13 6-20 20-6 13 3 5 12-13 23-26 27z', CARROT)
    + line('M-8-6l5 4M-16 8l4 3M4 10L0 6M-10 19l-2-3', 2, dark(CARROT, 0.35))
    + shine('M-1-9c2-2 5-2 7 0', 2.5)
)
wheat_ear = ''.join(
    path(f'M0 {y}c-7-1-8-7-7-11 5 1 7 5 7 11 0-6 2-10 7-11 1 4 0 10-7 11z', GOLD, 2) for y in (-10, -2, 6)
) + path('M0-27c5 4 5 9 0 13-5-4-5-9 0-13z', GOLD, 2)


def citrus_slice(color):
    segments = line('M-8 0H8M-4-7l8 14M4-7l-8 14', 1.5, MILK)
    return disc(0, 0, 12, color, 2.5) + specks(MILK, 9.2, (0, 0)) + disc(0, 0, 8, color, 0) + segments


def kernel(x, y):
    return box(x, y, 6, 6, 2.5, '#ffd43b', 0)


# ---- crops

good(
    'Wheat',
    *(placed(32, 47, cord('M0 11V-14', 1.5, GOLD) + placed(0, -17, wheat_ear), angle, 0.98) for angle in (-30, 30, 0)),
    box(25, 44, 14, 7, 3, RED, 2.5),
)
good(
    'Corn',
    turned(
        22,
        within(
            'M32 3c14 2 15 30 9 50H23C17 33 18 5 32 3z',
            '#dd9a17',
            *(kernel(x, y) for x in (18.5, 25.5, 32.5, 39.5) for y in range(3, 52, 7)),
        )
        + shine('M27 11c-1 3-2 6-2 9', 2.5)
        + path('M53 25C40 29 31 42 30 60 46 60 49 42 53 25z', LEAF)
        + path('M10 24c14 4 25 18 26 36C19 62 16 42 10 24z', LIME)
        + line('M17 33c5 7 9 14 12 21', 1.5, dark(LIME)),
    ),
)
good('Carrot', placed(31, 33, carrot))
cane = (
    box(-5, -20, 10, 46, 3, '#b9709c', 2.5)
    + shine('M-1.5-15v36', 2)
    + ''.join(box(-5.5, y, 11, 3, 1.5, '#f0e2b4', 1.5) for y in (-8, 8))
)
good(
    'Sugarcane',
    *(leaf(x, 24, angle, 0.95) for x, angle in ((22, -160), (42, -20), (22, -115), (42, -65))),
    placed(22, 39.5, cane, -10, 0.85),
    placed(42, 39.5, cane, 12, 0.85),
    leaf(32, 23, -82, 0.9, LIME),
    placed(32, 37.5, cane, 0, 0.95),
)
good(
    'Cabbage',
    path('M32 56C10 58 1 40 5 22c6-3 8-10 15-9h24c7-1 9 6 15 9 4 18-5 36-27 34z', '#4c9a3a'),
    disc(32, 29, 20, '#c5e88a'),
    line('M40 12C28 15 23 24 24 36M29 22c8-2 16 2 20 8', 2, '#6aa83a'),
    path('M55 27C40 26 29 38 30 57 47 59 57 44 55 27z', '#86c94c'),
    path('M9 27c16 0 26 12 26 30C18 59 7 45 9 27z', '#9bd45c'),
    line('M16 34c7 5 11 11 14 18M22 39l-6 3M26 45l1-7M49 34c-5 4-8 8-10 14', 1.8, '#e6f7c4'),
)
good(
    'Potato',
    path('M25 20C29 8 47 7 55 16 63 26 57 39 45 41 33 43 21 32 25 20z', '#c08d4e'),
    specks('#8a5a2b', 1.5, (46, 17), (51, 27), (38, 16)),
    path('M6 43C2 30 14 23 25 24 36 24 48 31 47 44 46 57 32 58 24 56 16 55 8 51 6 43z', '#dcab68'),
    specks('#9a6a35', 1.7, (17, 43), (29, 35), (37, 46), (25, 50)),
    shine('M12 36c2-4 5-6 9-6'),
)
good(
    'Tomato',
    path('M32 16C48 9 60 22 59 36 58 50 46 57 32 57S6 50 5 36C4 22 16 9 32 16z', '#f0452f'),
    path('M32 14l10-5-2 7 11 4-11 3 1 8-9-6-9 6 1-8-11-3 11-4-2-7z', LEAF, 2.5),
    cord('M32 18c0-5 0-8 3-11', 1.5, LEAF),
    shine('M12 36c0-4 1-7 4-10', 4),
)
good('Strawberry', placed(32, 33, strawberry + shine('M-15-3c0-2 1-4 2-5', 2.5), 14, 1.08))
good(
    'Pumpkin',
    cord('M32 18c0-6 1-9 6-11', 3.5, '#7a8f35'),
    oval(17, 37, 13, 18, '#e8761c'),
    oval(47, 37, 13, 18, '#e8761c'),
    oval(24, 37, 10, 20, CARROT, 2.5),
    oval(40, 37, 10, 20, CARROT, 2.5),
    oval(32, 38, 8, 20, '#fc9a38', 2.5),
    leaf(31, 17, -160, 0.85),
    shine('M9 35c0-4 1-6 3-9M30 25c-1 3-2 6-2 9', 2.5),
)
grain = oval(0, 0, 4.3, 7.2, '#f6e08a', 2.6)
grains = placed(-4.4, 0, grain, 28) + placed(4.4, 0, grain, -28)
good(
    'Rice',
    moved(
        4,
        3,
        0.88,
        path('M20 61C17 44 11 35 2 32 16 27 27 40 27 60z', LEAF)
        + path('M22 61C24 40 20 20 9 6 26 13 34 36 29 60z', LIME)
        + cord('M26 60C28 34 24 6 38 9', 2.5, LEAF)
        + ''.join(
            placed(x, y, grains, angle)
            for x, y, angle in ((38, 10, -61), (47, 15, -45), (52, 24, -17), (53, 35, 0), (52, 46, 5))
        )
        + placed(52, 52, grain, 5),
    ),
)

# ---- fruit

good('Apple', placed(32, 32, apple))
good('Cherry', placed(32, 32, cherries))
good(
    'Orange',
    disc(28, 34, 23, '#fb8f1d'),
    specks('#d96c0c', 1, (22, 48), (17, 43), (27, 44), (38, 24), (43, 29)),
    leaf(28, 14, -8, 1.05),
    disc(28, 14, 2.2, LEAF, 2),
    shine('M12 32c1-6 4-10 8-12', 4),
    placed(47, 46, citrus_slice('#fb8f1d'), scale=1.1),
)
good(
    'Lemon',
    leaf(44, 19, -150, 1.1),
    turned(
        -30,
        path('M3 34c0-3 3-4 5-5C16 11 48 11 56 29c2 1 5 2 5 5s-3 4-5 5C48 57 16 57 8 39c-2-1-5-2-5-5z', LEMON)
        + specks('#d9ae14', 1, (40, 44), (46, 39), (34, 46), (41, 38))
        + shine('M16 29c3-4 8-7 14-7', 4),
    ),
)

# ---- from animals and waters

good(
    'Milk',
    within(
        'M24 10h16v7c0 5 9 8 9 17v20a5 5 0 0 1-5 5H20a5 5 0 0 1-5-5V34c0-9 9-12 9-17z',
        GLASS,
        path('M10 24c10-4 30 4 44-1v40H10z', MILK, 0),
        box(10, 36, 44, 15, 0, BLUE, 2),
        path('M32 38c3 4 4 5 4 7a4 4 0 0 1-8 0c0-2 1-3 4-7z', WHITE, 0),
    ),
    box(21, 4, 22, 8, 3, BLUE),
)
egg = 'M0-22C10-22 17-6 17 5 17 16 9 21 0 21S-17 16-17 5C-17-6-10-22 0-22z'
good(
    'Egg',
    placed(42, 29, path(egg, '#e6b27a'), 16),
    placed(24, 37, path(egg, '#fff6e3') + shine('M-10 1c0-5 2-10 5-14', 4), -10),
)
rasher = within(
    'M-26-7c7-6 11 3 17 0s11-5 17-1 11 0 18-2V6C19 8 14 12 8 8S-3 6-9 9-19 3-26 9z',
    '#c8402f',
    line('M-26-1c7-6 11 3 17 0s11-5 17-1 11 0 18-2', 3, '#ffd9c4'),
    line('M-26 5c7-6 11 3 17 0s11-5 17-1 11 0 18-2', 1.5, '#f09a80'),
)
good('Bacon', placed(29, 24, rasher, -28), placed(35, 41, rasher, -28))
good(
    'FishFillet',
    path('M4 36l1 8c8 12 38 13 52-4l3-16z', '#8fa9bd'),
    within(
        'M4 36C10 20 36 9 60 22 56 44 18 54 4 36z',
        '#fb8560',
        line('M19 20l-5 14 9 12M30 15l-6 16 9 14M41 13l-6 15 9 12M51 15l-5 11 6 8', 2, '#ffe0cf'),
    ),
    leaf(42, 50, 5, 0.8),
    leaf(42, 50, 165, 0.7, LIME),
)
good(
    'Clam',
    path('M20 48l-2 9h28l-2-9z', '#e7b79b'),
    within(
        'M32 54C20 50 4 38 5 27c0-4 3-6 6-6 0-6 5-9 10-7 2-5 8-7 11-4 3-3 9-1 11 4 5-2 10 1 10 7 3 0 6 2 6 6 1 11-15 23-27 27z',
        '#f9d5c0',
        line('M4 36c12-16 44-16 56 0', 5, '#f2ab98'),
        line('M32 54L11 21M32 54L21 14M32 54V10M32 54l11-40M32 54l21-33', 1.8, '#b9785c'),
    ),
    shine('M16 21l1-2M26 16l1-2', 2.5),
)

# ---- from the feed mixer


def sack(cloth, content, emblem):
    return (
        path('M17 18C19 3 45 3 47 18z', content)
        + specks(dark(content, 0.3), 1.1, (26, 12), (33, 10), (38, 13))
        + path('M15 22C9 34 7 50 9 55l-3 4c14 2 38 2 52 0l-3-4c2-5 0-21-6-33z', cloth)
        + box(11, 16, 42, 9, 4.5, light(cloth, 0.2))
        + placed(32, 42, emblem)
    )


eyes = specks(INK, 1.4, (-4, -3), (4, -3))
hen = (
    puffs(RED, 1.8, (-3, -10), (0, -11.5), (3, -10))
    + disc(0, 1, 10.5, WHITE, 2)
    + path('M-3.5 1h7L0 7z', ORANGE, 1.5)
    + eyes
)
cow = (
    oval(-11, -5, 4.5, 2.8, CHOCOLATE, 2)
    + oval(11, -5, 4.5, 2.8, CHOCOLATE, 2)
    + cord('M-5-9l-2-3M5-9l2-3', 0.5, CREAM)
    + box(-8.5, -10, 17, 20, 7, WHITE, 2)
    + oval(0, 6, 9.5, 5.5, PINK, 2)
    + specks(INK, 1, (-3, 6), (3, 6))
    + eyes
)
pig = (
    path('M-11-3l-1-9 9 3zM11-3l1-9-9 3z', PINK, 2)
    + oval(0, 1, 12, 10.5, '#fbb6c8', 2)
    + oval(0, 4, 5.5, 4, '#f07f9f', 1.5)
    + specks(INK, 0.9, (-2, 4), (2, 4))
    + eyes
)
good('ChickenFeed', sack('#f0c24f', '#e9953a', hen))
good('CowFeed', sack('#7fb9de', LIME, cow))
good('PigFeed', sack('#8fc46a', '#c98a55', pig))
good('Flour', sack('#f3e6c8', WHITE, placed(-3, 5, line('M0 0v13', 2.5) + wheat_ear, 25, 0.68)))

# ---- from the bakery

good(
    'Bread',
    turned(
        -16,
        within(
            'M3 38C3 22 17 15 32 15s29 7 29 23c0 9-8 12-29 12S3 47 3 38z',
            CRUST,
            path('M0 40c14 7 50 7 64 0v14H0z', DOUGH, 0),
            *(placed(x, y, oval(0, 0, 3.2, 9, '#ffe9b8', 1.8), 20) for x, y in ((19, 28), (32, 26), (45, 28))),
        )
        + shine('M9 33c0-2 1-4 3-6', 2.5),
    ),
)


def block(top, left, right, height):
    """Draws a block, seen from above one of its corners. The middle of its top is at (0, 0)."""
    return (
        path(f'M-22-1L-2 9v{height}l-20-10z', left, 2.5)
        + path(f'M-2 9L22-1v{height}l-24 10z', right, 2.5)
        + path('M-22-1L2-10l20 9L-2 9z', top, 2.5)
    )


good(
    'CornBread',
    plate(),
    placed(32, 24, block('#e39a2d', '#ffd95a', '#f2c23e', 19)),
    specks('#d9a021', 1.1, (15, 33), (21, 41), (25, 36), (37, 40), (43, 34), (48, 37), (35, 46)),
    placed(32, 18, block('#fff6c2', '#ffee9c', '#f7dd78', 9), scale=0.42),
)


def cookie(x, y, radius):
    chips = ((-8, -7), (5, -10), (10, 2), (-1, 1), (-10, 6), (2, 11))
    return placed(
        x, y, disc(0, 0, radius, '#e3a857') + ''.join(box(a - 2, b - 2, 5, 4.5, 2, CHOCOLATE, 0) for a, b in chips)
    )


good('Cookie', cookie(41, 24, 18), cookie(24, 39, 20), shine('M9 36c1-5 3-8 7-11', 2.5))


def croissant_fold(angle, width, height, color):
    return placed(32, 50, placed(0, -21, oval(0, 0, width, height, color, 2.8)), angle)


good(
    'Croissant',
    *(croissant_fold(side * 88, 8, 5.5, dark(CRUST, 0.1)) for side in (-1, 1)),
    *(croissant_fold(side * 62, 8, 9.5, CRUST) for side in (-1, 1)),
    *(croissant_fold(side * 33, 9, 13, '#e69c40') for side in (-1, 1)),
    croissant_fold(0, 10, 16, '#efad4e'),
    shine('M28 20c-1 2-2 5-2 8M15 26v4', 2.5),
)
pizza = (
    within(
        'M9 15c14-8 32-8 46 0L32 61z',
        '#ffd457',
        line('M9 19c14-8 32-8 46 0', 7, '#e8492f'),
        *(disc(x, y, 5, '#d9392c', 1.8) for x, y in ((24, 26), (41, 28), (30, 42))),
        leaf(30, 34, -40, 0.36),
        leaf(33, 21, 10, 0.34),
    )
    + cord('M10 13c13-8 31-8 44 0', 6, '#e6a04a')
    + shine('M17 9c3-1 6-2 10-2', 2)
)
good('Pizza', moved(-5, 1, 1, turned(18, pizza)))


def pie(dish, filling, *topping):
    rim = [(32 + 25 * cos(i * pi / 10), 30 + 13.5 * sin(i * pi / 10)) for i in range(20)]
    return (
        path('M6 34l6 15c8 9 32 9 40 0l6-15z', dish)
        + line('M17 47l1 4M27 49v5M37 49v5M47 47l-1 4', 1.8, dark(dish))
        + puffs('#eab05c', 3.6, *((round(x, 1), round(y, 1)) for x, y in rim))
        + within('M10 30a22 11.5 0 0 1 44 0 22 11.5 0 0 1-44 0z', filling, *topping)
    )


def swirl(outline=2.5):
    peak = path('M-9 5C-14 0-8-4-6-4-8-9-1-9 0-15 6-12 8-7 6-4 12-3 13 3 9 5 4 8-4 8-9 5z', MILK, outline)
    return peak + line('M-6-4c3 3 9 3 12 0', 1.5, '#cdbfa5')


good('PumpkinPie', pie('#b8553f', '#ea7d1c', shine('M16 29c1-2 3-4 6-5', 2.5)), placed(32, 25, swirl()))

# ---- from the dairy

good('Cream', placed(32, 27, swirl(outline=1.8), scale=1.55), moved(2.5, 6, 0.92, bowl('#f29cb8')))
good(
    'Butter',
    plate(46),
    path('M10 27l15 8v15l-15-8z', '#ffe680', 2.5),
    path('M25 35l30-10v15L25 50z', '#f7d552', 2.5),
    path('M10 27l29-9 16 7-30 10z', '#fff2a8', 2.5),
    placed(33, 18, box(-9, -6, 18, 12, 6, '#ffe680', 2.2) + line('M-3 0a2.5 2.5 0 1 0-2 3M2-4v8', 1.5, '#c99a1e'), -18),
    shine('M30 38l10-3', 2),
)
good(
    'Cheese',
    within(
        'M5 32l54-5v22L5 55z',
        '#fcc12d',
        *(disc(x, y, r, '#de9210', 1.6) for x, y, r in ((17, 42, 4.5), (34, 47, 3.2), (45, 37, 4.5), (58, 46, 3.5))),
    ),
    within(
        'M5 32L37 9c12 1 20 8 22 18z',
        '#ffdc5e',
        oval(37, 19, 5, 2.8, '#eeab1c', 1.6),
        oval(23, 26, 3, 1.6, '#eeab1c', 0),
    ),
)
good(
    'Yogurt',
    cord('M40 24L51 7', 3.5, STEEL),
    path('M14 27c0-13 36-13 36 0z', '#ffe3ec'),
    placed(27, 15, strawberry, -15, 0.42),
    within(
        'M12 28h40l-5 28c-7 4-23 4-30 0z',
        MILK,
        path('M8 38c12-5 30 6 48-1v13H8z', '#f27aa0', 0),
        shine('M19 35l2 17', 2.5),
    ),
    box(9, 24, 46, 7, 3.5, '#bfe0f2'),
)


def scoop(x, y, color):
    ball = 'M-13 3C-15-16 15-16 13 3c4 4-1 9-5 6-2 4-7 4-8 1-2 3-7 3-8-1-4 3-9-2-5-6z'
    return placed(x, y, path(ball, color, 2.8) + shine('M-8-2c0-3 2-5 4-6', 2.5))


good(
    'IceCream',
    within('M18 34h28L32 61z', '#e8ae5a', line('M20 36l16 16M29 34l11 11M44 36L28 52M35 34L24 45', 1.5, '#a8692a')),
    scoop(32, 17, '#fff1c9'),
    scoop(41, 29, '#9a5d38'),
    scoop(23, 29, '#fa9cba'),
    disc(35, 6.5, 3.6, CHERRY, 2),
)

# ---- sweets

lump = (
    path('M-13-1L0 5v15l-13-6z', '#f2f5fa', 2.5)
    + path('M0 5l13-6v15L0 20z', '#d3deec', 2.5)
    + path('M-13-1L0-7l13 6L0 5z', WHITE, 2.5)
    + specks('#b5c4d8', 0.8, (-8, 7), (-4, 13), (5, 10), (9, 6))
)
good('Sugar', placed(18, 36, lump), placed(46, 36, lump), placed(32, 16, lump), line('M52 10v10M47 15h10', 2, GOLD))
good(
    'Popcorn',
    puffs('#fff3c4', 5.5, (16, 24), (19, 16), (27, 11), (36, 10), (45, 15), (48, 23), (27, 21), (38, 20)),
    line('M22 19c2-3 5-3 7-1M33 14c2 3 5 3 7 2M37 24c1-3 4-4 6-3', 1.8, '#d9a53a'),
    within('M11 27l7 3 7-3 7 3 7-3 7 3 7-3-6 32H17z', WHITE, line('M14 26l6 34M32 26v34M50 26l-6 34', 7, '#e8443a')),
)
good(
    'Syrup',
    cord('M39 18c14-3 16 13 7 16', 2.5, '#f0cf94'),
    within(
        'M26 10h12v11c9 4 13 12 13 22 0 11-4 16-10 16H23c-6 0-10-5-10-16 0-10 4-18 13-22z',
        '#f7dfb0',
        box(8, 20, 48, 42, 0, '#c96a14', 0),
    ),
    box(24, 4, 16, 8, 2.5, RED),
    oval(33, 43, 11, 10, CREAM, 2),
    path('M33 36c3 4 5 6 5 9a5 5 0 0 1-10 0c0-3 2-5 5-9z', AMBER, 0),
    shine('M18 40c0-5 2-9 5-12', 2.5),
)
toffee = (
    path('M-12 0L-27-10c2 7-2 13 0 20zM12 0l15-10c-2 7 2 13 0 20z', GOLD, 2.5)
    + box(-15, -11, 30, 22, 7, '#c8752a')
    + line('M-4-8l-4 16M7-8L3 8', 3, '#f3c377')
)
good(
    'Caramel',
    placed(32, 23, toffee, -20),
    placed(39, 44, block('#e6a04a', '#c8752a', '#b0601f', 15), scale=0.62),
    placed(16, 47, block('#e6a04a', '#c8752a', '#b0601f', 15), scale=0.5),
)
good(
    'Lollipop',
    cord('M30 36L15 58', 3, MILK),
    within(
        'M15 25a21 21 0 0 1 42 0 21 21 0 0 1-42 0z',
        '#fff3f6',
        line('M36 25a3 3 0 0 1 6 0 8 8 0 0 1-16 0 13 13 0 0 1 26 0 18 18 0 0 1-36 0 23 23 0 0 1 46 0', 5, '#f2528a'),
    ),
    shine('M22 19c2-4 5-7 9-8', 3),
    path('M23 47l-10-4 1 10zM23 47l2 11 8-7z', TEAL, 2.2),
)

# ---- from the kitchen

carrot_slice = disc(0, 0, 6.5, CARROT, 2) + disc(0, 0, 2.8, light(CARROT, 0.45), 0)
good(
    'Salad',
    puffs('#6fbd45', 7.5, (13, 28), (19, 19), (31, 15), (44, 18), (51, 28), (32, 28)),
    puffs(LIME, 5, (20, 30), (27, 25), (42, 30)),
    placed(39, 20, carrot_slice, scale=0.9),
    placed(16, 26, carrot_slice, scale=0.8),
    placed(31, 30, carrot_slice),
    placed(49, 29, carrot_slice, scale=0.85),
    bowl(WOOD),
)
good(
    'Fries',
    *(
        placed(x, 38, box(-3.2, -length, 6.4, length, 1.5, color, 2.2), angle)
        for x, length, angle, color in (
            (23, 28, -18, '#f2b62f'),
            (41, 29, 17, '#f2b62f'),
            (30, 33, -4, '#f2b62f'),
            (36, 30, 7, '#ffd451'),
            (26, 25, -9, '#ffd451'),
            (32, 21, 1, '#ffe07a'),
            (40, 19, 12, '#ffe07a'),
        )
    ),
    path('M11 28c10 11 32 11 42 0l-6 31H17z', '#e8443a'),
    moved(22.5, 38, 0.3, path(STAR, CREAM, 0)),
    shine('M17 39l3 14', 2.5),
)
good(
    'BaconAndEggs',
    oval(32, 34, 29, 23, '#9fcbe6'),
    oval(32, 34, 24, 18.5, '#d6ecf7', 0),
    placed(43, 31, rasher, 62, 0.66),
    path('M10 33C8 23 18 19 24 21 33 19 38 27 36 34 40 43 30 49 23 46 15 48 9 41 10 33z', WHITE, 2.5),
    disc(23, 33, 7, '#ffb21f', 2),
    shine('M20 32l2-2', 2),
    leaf(33, 48, 5, 0.5),
)
good(
    'Pancakes',
    plate(50),
    *(path(f'M9 {y}v4c4 12 42 12 46 0v-4z', '#f9dc98', 2.5) + oval(32, y, 23, 9, '#e09a42', 2.5) for y in (41, 33, 25)),
    path(
        'M16 24c2-8 30-8 32 0 1 3-2 5-2 8v5c0 4-5 4-5 0v-4c-3-2-6 0-7 2v7c0 4-6 4-6 0v-9c-4-3-13-3-12-9z',
        '#b5591a',
        1.8,
    ),
    placed(32, 17, block('#fff6c2', '#ffee9c', '#f7dd78', 11), scale=0.4),
    shine('M20 25l3 2M31 35v5', 1.8),
)
good(
    'TomatoSoup',
    steam(),
    oval(32, 31, 27, 10, MILK),
    oval(32, 31.5, 22, 6.5, '#e2402a', 0),
    line('M20 31c5-4 13-3 12 0s-7 1-5 0', 1.8, CREAM),
    bowl('#fdf3dc'),
    leaf(37, 31, -15, 0.5),
    line('M14 44c10 5 26 5 36 0', 2.5, RED),
)
good(
    'Burger',
    path('M8 47h48c1 8-4 11-10 11H18c-6 0-11-3-10-11z', '#e6a04a'),
    box(5, 39, 54, 10, 5, CHOCOLATE),
    path('M8 37h48l-3 5-9-1-8 8-10-8-15 1z', '#ffcf33', 2.2),
    box(8, 32, 48, 6, 3, '#f0452f', 2.2),
    path('M6 28c-4 6 3 8 6 5 3 5 8 4 10 1 3 4 8 4 10 0 3 4 8 4 10 0 3 3 8 4 10-1 4 3 10 1 6-5z', '#7cc944', 2.2),
    path('M7 27C7 1 57 1 57 27c0 3-50 3-50 0z', '#e69a3e'),
    line('M25 15l2-1M35 13l2 1M43 19l2 1M31 21h2M20 22l2-1', 2, CREAM),
    shine('M13 21c1-3 3-6 6-8', 2.5),
)


def sushi_roll(x, y, filling):
    wrap = path('M-13 0v15c3 9 23 9 26 0V0z', '#27483a', 2.8) + oval(0, 0, 13, 8.5, '#27483a', 2.8)
    return placed(x, y, wrap + oval(0, 0, 11, 6.7, MILK, 0) + oval(0, 0, 5.5, 3.4, filling, 1.3) + shine('M-8 11v4', 2))


good(
    'Sushi',
    box(3, 47, 58, 9, 3, WOOD),
    sushi_roll(33, 17, LIME),
    sushi_roll(18, 30, '#fb8560'),
    sushi_roll(46, 30, '#ef4f55'),
)

# ---- juices and jams


def drink(color, straw, *inside):
    return cord('M35 24l4-17 10-2', 2, straw) + within(
        'M16 16h32l-4 40c-4 4-20 4-24 0z', GLASS, box(10, 23, 44, 40, 0, color, 0), *inside, shine('M22 27l2 23', 3)
    )


def jam(color, cloth, fruit):
    return (
        path('M17 20c-5 3-6 7-6 12v19c0 5 3 8 8 8h26c5 0 8-3 8-8V32c0-5-1-9-6-12z', color)
        + shine('M16 34v16', 2.5)
        + oval(34, 43, 13, 12, CREAM, 2)
        + placed(34, 43, fruit, scale=0.37)
        + within(
            'M17 6h30c4 0 4 5 4 9l5 10-8-1-5 4-6-3-5 3-5-3-6 3-5-4-8 1 5-10c0-4 0-9 4-9z',
            WHITE,
            line('M18 4v26M27 4v26M37 4v26M46 4v26M6 10h52M6 22h52', 4, cloth).replace('/>', ' opacity=".6"/>'),
        )
        + line('M13 16h38', 2.5)
    )


ice = ''.join(placed(x, y, box(-4, -4, 8, 8, 2, '#fffbe0', 0), angle) for x, y, angle in ((31, 30, 15), (38, 39, -20)))
good('CarrotJuice', moved(-4, 0, 1, drink('#f4701f', GREEN)), placed(45, 41.5, carrot, -18, 0.62))
good('AppleJuice', moved(-4, 0, 1, drink('#f2c75a', RED)), placed(46, 47, apple, scale=0.52))
good('OrangeJuice', drink('#ffa522', BLUE), placed(17, 18, citrus_slice('#fb8f1d')))
good('Lemonade', drink('#fbee7a', PINK, ice), leaf(23, 17, -65, 0.65), placed(47, 47, citrus_slice(LEMON)))
good('StrawberryJam', jam('#ea3b48', RED, strawberry))
good('CherryJam', jam('#8e1a3c', PURPLE, cherries))

# ---- cakes

lattice = 'M14 36L34 17M26 42L48 21M41 42l15-14M50 36L30 17M38 42L16 21M23 42L8 28'
good(
    'ApplePie',
    pie('#5f9fd1', '#c9502c', line(lattice, 5.5, '#a8642a'), line(lattice, 3.5, DOUGH)),
    placed(49, 16, apple, 12, 0.42),
)


def cake_slice(sponge, top, *layers):
    return plate(50) + within('M8 32l48-5v21L8 54z', sponge, *layers) + path('M8 32l28-18c10 0 18 5 20 13z', top)


good(
    'CarrotCake',
    cake_slice(
        '#c9752f',
        MILK,
        line('M6 34l52-5M6 45l52-6', 4, MILK),
        specks('#8a4618', 1, (18, 38.5), (34, 36.5), (47, 35), (25, 48), (42, 46)),
    ),
    placed(38, 17, carrot, 20, 0.42),
)
good(
    'Cheesecake',
    cake_slice(
        '#fff0b8',
        '#ffd93b',
        line('M6 52.5l52-6.5', 7, '#b9772f'),
        path('M6 30l52-5v7c-4 5-6-1-10 1s-3 8-7 7-1-6-6-5-6 4-10 2-12 2-19 1z', '#ffd93b', 0),
    ),
    placed(38, 16, citrus_slice(LEMON), scale=0.72),
    leaf(31, 23, -165, 0.5),
)
good(
    'Cake',
    plate(51),
    within('M9 27v21c4 12 42 12 46 0V27z', '#f7d38c', line('M7 42c6 11 44 11 50 0', 4.5, '#f4799f')),
    path('M9 26c2-14 44-14 46 0v7c0 5-6 5-7 2-1 7-8 7-9 2-2 6-11 6-13 0-2 5-9 5-10-2-2 3-7 3-7-2z', '#ffd3e0', 2.8),
    *(placed(x, y, strawberry, 180, 0.3) for x, y in ((18, 22), (46, 22))),
    placed(32, 24, swirl(), scale=0.8),
    placed(32, 12, strawberry, 0, 0.36),
)
good(
    'PicnicBasket',
    cord('M13 34C11-2 53-2 51 34', 2.5, WOOD),
    placed(25, 25, box(-5, -12, 10, 26, 5, '#e69c40', 2.5) + line('M-2-6l4-1M-2-1l4-1', 1.8, CREAM), -18),
    placed(40, 28, apple, scale=0.38),
    within(
        'M7 33h50l-5 22c-1 3-3 4-6 4H18c-3 0-5-1-6-4z',
        WOOD,
        line('M5 42h54M5 50h54M18 33l2 26M32 33v26M46 33l-2 26', 1.6, dark(WOOD, 0.4)),
    ),
    box(5, 31, 54, 6, 3, light(WOOD, 0.15), 2.5),
    within('M14 31h28L27 49z', WHITE, line('M21 30v20M33 30v20M12 37h32', 4.5, '#ef6a5c')),
)

# ---- flowers

stem = cord('M32 34c1 9 1 16 0 24', 2, LEAF) + leaf(32, 55, -25, 0.95) + leaf(32, 52, -140, 0.8, LIME)


def petals(colors, width, length, reach, first_angle=0):
    step = 360 / len(colors)
    return ''.join(
        placed(32, 25, oval(0, -reach, width, length, color, 2.2), first_angle + i * step)
        for i, color in enumerate(colors)
    )


bell = path('M0 0c6 0 7 6 7 11l3 5-6-1-4 3-4-3-6 1 3-5C-7 6-6 0 0 0z', '#6f8ff0', 2.3) + shine('M-3 5v5', 1.8)
good('Daisy', stem, petals([WHITE] * 10, 4.2, 8, 13), disc(32, 25, 7, GOLD, 2.2))
good(
    'Tulip',
    stem,
    path('M32 4c8 6 11 14 8 24H24c-3-10 0-18 8-24z', '#d92c4c', 2.5),
    path('M48 9c3 16-1 29-16 29C22 30 32 13 48 9z', '#f0455f', 2.5),
    path('M16 9c14 3 24 17 19 29C17 40 13 25 16 9z', '#f85f73', 2.5),
    shine('M20 17c0 5 0 9 2 12', 2.5),
)
good(
    'Sunflower',
    stem,
    petals(['#f7a81f'] * 11, 4, 7, 15, first_angle=16),
    petals(['#ffd22e'] * 11, 4, 7, 14),
    disc(32, 25, 10.5, CHOCOLATE, 2.2),
    specks('#c98a45', 1.1, (28, 21), (34, 20), (37, 25), (31, 25), (27, 27), (33, 30)),
)
good(
    'Bluebell',
    leaf(22, 58, -105, 1.1, LIME),
    cord('M22 58C20 30 22 6 40 7c5 0 8 2 9 6M24 24c6-3 11-2 13 2M22 40c4-2 7-1 9 2', 1.2, LEAF),
    placed(48, 12, bell, -15),
    placed(37, 25, bell, -12),
    placed(31, 42, bell, -20, 0.9),
)
good(
    'RainbowFlower',
    stem,
    petals([RED, ORANGE, LEMON, GREEN, BLUE, '#6a78e0', '#c879dd'], 6.5, 8.5, 13),
    disc(32, 25, 6.5, WHITE, 2.2),
    line('M56 7v8M52 11h8M8 39v6M5 42h6', 2, GOLD),
)

# ---- materials for building and for opening new land

board = (
    box(-27, -3, 54, 12, 2, dark(WOOD), 2.8)
    + box(-27, -8, 54, 13, 2, '#e6b570', 2.8)
    + line('M-21-4h18M4-3h17M-14 1H8', 1.3, dark(WOOD, 0.25))
)
good('Plank', placed(34, 41, board, -24), placed(30, 24, board, -24))
nail = path('M-3.5-20h7v35L0 25l-3.5-10z', STEEL, 2.5) + box(-10, -25, 20, 6, 3, STEEL, 2.5) + shine('M-.5-15v26', 1.6)
good('Nail', placed(22, 30, nail, 14), placed(40, 35, nail, 28))
good(
    'Paint',
    cord('M37 22L50 6', 4, WOOD),
    within('M11 22v29c4 10 38 10 42 0V22z', STEEL, path('M8 38c8 7 40 7 48 0v9c-8 7-40 7-48 0z', CREAM, 0)),
    oval(32, 22, 21, 8, STEEL),
    path('M15 22c2-7 32-7 34 0 0 2-3 4-6 5v6c0 4-5 4-5 0v-4h-9v11c0 5-7 5-7 0V28c-4-1-7-3-7-6z', '#df4432', 2),
    cord('M39 20l5-6', 4, WOOD),
    shine('M21 21l7-2', 2),
)
brick = (
    block('#ee8a66', '#d1573b', '#b8452e', 12)
    + oval(-5, 1, 3.5, 1.7, '#8f3422', 0)
    + oval(6, -3, 3.5, 1.7, '#8f3422', 0)
)
good('Brick', placed(35, 36, brick, scale=1.12), placed(29, 18, brick, scale=1.12))


def diagonal(angle, tool):
    return moved(1, 2.5, 0.94, turned(angle, tool))


def twisted(d):
    twists = line(d, 5, dark(BURLAP, 0.3)).replace('stroke-linecap="round"', 'stroke-dasharray="1.3 3.5"')
    return cord(d, 5, BURLAP) + twists


good(
    'Rope',
    twisted('M30 48c10 8 18 1 26 7'),
    *(twisted(f'M9 {y}a22 11 0 0 1 44 0 22 11 0 0 1-44 0z') for y in (37, 29, 21)),
)
good(
    'Hammer',
    diagonal(
        38,
        box(28, 20, 8, 42, 3.5, WOOD)
        + box(27, 44, 10, 19, 4, RED)
        + path('M21 9h17c9 0 15 6 17 15-5-5-10-5-15-4v4H21z', STEEL)
        + box(12, 7, 10, 19, 3, STEEL)
        + shine('M26 13h11', 2.2),
    ),
)
good(
    'Shovel',
    diagonal(
        42,
        cord('M25 0h14c0 8-4 10-7 10s-7-2-7-10z', 1.8, RED)
        + box(28.5, 9, 7, 30, 2, WOOD)
        + path('M20 36h24v14c0 8-6 13-12 16-6-3-12-8-12-16z', STEEL)
        + path('M28.5 33h7v10L32 51l-3.5-8z', dark(STEEL, 0.1), 2)
        + shine('M24 41v9', 2.2),
    ),
)
good(
    'Saw',
    diagonal(
        -35,
        path('M42 20L0 28v9' + 'l3 5 3-4.3' * 7 + 'z', STEEL, 2.5)
        + shine('M8 31l26-5', 2.2)
        + path('M38 18h17c7 0 8 6 6 11l2 11c0 4-3 6-7 6H40c-4-8-5-18-2-28z', '#d9583f')
        + box(47, 25, 8, 14, 4, CHOCOLATE, 2)
        + specks(GOLD, 1.6, (42, 25), (42.5, 38)),
    ),
)
good(
    'LandDeed',
    box(13, 9, 38, 45, 2, CREAM),
    box(9, 5, 46, 9, 4.5, '#f0d9a4'),
    box(9, 49, 46, 9, 4.5, '#f0d9a4'),
    path('M19 30l9-10 7 7 4-4 6 7z', GREEN, 2),
    line('M19 36h24M19 42h12', 2.2, '#c79a62'),
    path('M42 47l-4 13 6-2 3 3 2-13z', RED, 2),
    disc(45, 44, 7, RED, 2.2),
    disc(45, 44, 3.2, GOLD, 0),
)
