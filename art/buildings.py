"""Icons of buildings and furniture, named after their models, and the coverings for the floors and walls of rooms."""
from kit import *

WOOD = '#d9a066'
GLASS = '#9fdcf5'
SLATE = '#6c6fae'
LEAF = '#6fb276'
FUR = '#c98f5a'
LILAC = '#dcc8f2'


def thing(name, *parts):
    icon(name, ''.join(parts), size=96)


# ---- buildings


def door(x=27):
    return box(x, 41, 10, 15, 1, BROWN, 2)


def window(x, y=40, width=8):
    return box(x, y, width, 8, 1, GLASS, 2)


def gable(color):
    return path('M5 32L32 9l27 23z', color)


def walls(color, top=30):
    return box(11, top, 42, 56 - top, 2, color)


def awning(color):
    stripes = ''.join(flat(x, 31, 6, 6, WHITE) for x in (17, 29, 41))
    return box(8, 30, 48, 8, 3, color, 0) + stripes + box(8, 30, 48, 8, 3, None, 2.5)


def flat(x, y, width, height, color):
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" fill="{color}"/>'


def dome(color):
    return path('M14 31a18 18 0 0 1 36 0z', color)


def grown_house(name, *parts):
    """Adds the house's icon, and a large one for the poster that is shown once it has been built."""
    thing(name, *parts)
    texture(f'ExcitingShots/{name}', 320, 320, moved(0, 0, 5, ''.join(parts)))


thing('Cottage', box(42, 11, 7, 14, 1, BROWN), walls(CREAM), gable(RED), door(), window(15), window(41))
grown_house(
    'Farmhouse',
    walls(CREAM, top=22),
    path('M5 24L32 5l27 19z', BLUE),
    door(),
    *(window(x, y) for x in (15, 41) for y in (28, 42)),
)
grown_house(
    'Manor',
    walls('#e9a487', top=24),
    path('M7 25l8-12h34l8 12z', SLATE),
    box(25, 12, 14, 14, 1, CREAM, 2.5),
    path('M22 13L32 2l10 11z', SLATE, 2.5),
    disc(32, 19, 3.5, GLASS, 2),
    door(),
    *(window(x, y) for x in (15, 41) for y in (29, 42)),
)
thing(
    'ClosedShop',
    walls('#ddd0bc'),
    gable('#9aa3a8'),
    box(15, 40, 10, 16, 1, dark(BROWN), 2),
    box(30, 40, 18, 10, 1, '#5f6b74', 2),
    line('M14 42l12 12M26 42L14 54M28 47l22-4', 3.5, WOOD),
)
clothes_shop = (
    walls('#fde3e4', top=18)
    + awning(PINK)
    + door(15)
    + window(30, 42, 18)
    + disc(32, 16, 11, CREAM)
    + path('M27 9q5 5 10 0l5 5-3 4-2-1v7H27v-7l-2 1-3-4z', BLUE, 1.5)
)
thing('ClothesShop', clothes_shop)
thing('ClothesShop2', *(path(f'M{x - 8} 20l8-17 8 17z', '#d9739a') for x in (15, 49)), clothes_shop)
furniture_shop = (
    walls(WOOD)
    + gable(GREEN)
    + door(15)
    + window(30, 42, 18)
    + box(27, 18, 10, 9, 2, RED, 1.5)
    + box(24, 24, 16, 5, 2, ORANGE, 1.5)
)
thing('FurnitureShop', furniture_shop)
thing('FurnitureShop2', box(9, 16, 46, 16, 1, CREAM), path('M4 18l7-11h42l7 11z', dark(GREEN)), furniture_shop)
thing(
    'BeautyShop',
    dome(PURPLE),
    walls(LILAC),
    door(),
    window(15),
    window(41),
    line('M28 17l7 9M36 17l-7 9', 2.5, WHITE),
    disc(28, 27, 2.5, PINK, 1.5),
    disc(36, 27, 2.5, PINK, 1.5),
)
thing(
    'CraftShop',
    box(13, 9, 9, 16, 1, RED),
    walls('#d98b62'),
    gable(TEAL),
    door(),
    window(15),
    window(41),
    cogwheel(32, 22, 19),
)
AQUARIUM = [
    dome(GLASS),
    walls(BLUE),
    door(),
    disc(19, 43, 4, GLASS, 2),
    disc(45, 43, 4, GLASS, 2),
    path('M27 17l-8-6v12z', ORANGE, 2),
    oval(34, 17, 10, 7, ORANGE, 2),
    disc(39, 15, 1.3, INK, 0),
]
TURRETS = [box(x, 24, 9, 9, 1, WHITE, 2) + path(f'M{x - 1} 25a5.500 6 0 0 1 11 0z', TEAL, 2) for x in (6, 49)]
SPIRES = [path(f'M{x} 20l2.500-9 2.500 9z', GOLD, 1.5) for x in (8, 51)] + [box(9, 30, 46, 4, 2, GOLD, 2)]
thing('Aquarium', *AQUARIUM)
thing('Aquarium2', *AQUARIUM, *TURRETS)
thing('Aquarium3', *AQUARIUM, *TURRETS, *SPIRES)
thing(
    'Laboratory',
    line('M42 20l10-11', 7),
    line('M42 20l10-11', 3, GOLD),
    path('M26 31a13 14 0 0 1 26 0z', GRAY),
    path('M16 11h5v8l5 12H11l5-12z', GREEN, 2.5),
    walls(WHITE),
    box(9, 29, 46, 5, 2, TEAL, 2.5),
    door(),
    window(15),
    window(41),
)
thing(
    'Dock',
    oval(32, 50, 28, 8, BLUE),
    *(box(x, 22, 6, 30, 2, BROWN) for x in (11, 47)),
    path('M12 30h40l6 10H6z', WOOD),
    line('M24 31l-2 8M40 31l2 8', 2),
)
thing(
    'Barn',
    path('M10 56V28L32 9l22 19v28z', RED),
    line('M6 30L32 8l26 22', 5),
    box(21, 35, 22, 21, 1, dark(RED), 2),
    line('M23 37l18 17M41 37L23 54', 2.5, CREAM),
    box(28, 21, 8, 8, 1, GOLD, 2),
)
thing(
    'Silo',
    box(18, 22, 28, 36, 3, CREAM),
    path('M14 24L32 6l18 18z', BLUE),
    line('M19 31h26M19 49h26', 2, BROWN),
    disc(32, 40, 6, GREEN, 2),
    oval(32, 40, 1.8, 4, GOLD, 0),
)
icon('IcGradeArrow', path('M6 24h26V10l26 22-26 22V40H6z', GOLD))
icon('IcMovingSign', disc(32, 32, 27, GOLD) + path('M15 27h18v-9l17 14-17 14v-9H15z', WHITE))

# ---- furniture


def legs(left, right, top, bottom=55):
    return box(left, top, 5, bottom - top, 1, BROWN, 2.5) + box(right, top, 5, bottom - top, 1, BROWN, 2.5)


thing(
    'FT_Bed',
    box(6, 20, 7, 32, 2, WOOD),
    box(11, 34, 46, 13, 2, WHITE),
    oval(20, 32, 7, 4, CREAM, 2.5),
    box(26, 30, 30, 16, 4, BLUE),
    box(53, 32, 6, 20, 2, WOOD),
)
thing(
    'FT_Closet',
    box(14, 9, 36, 48, 3, WOOD),
    box(11, 6, 42, 6, 2, BROWN),
    line('M32 13v43', 2.5),
    disc(28, 35, 2, GOLD, 1.5),
    disc(36, 35, 2, GOLD, 1.5),
)
thing('FT_Table', legs(12, 47, 28, 52), path('M12 18h40l7 12H5z', WOOD), box(5, 29, 54, 5, 2, BROWN, 2.5))
thing('FT_Chair', legs(18, 41, 38, 57), box(19, 7, 26, 28, 5, WOOD), box(15, 33, 34, 8, 3, ORANGE))
thing(
    'FT_Sofa',
    legs(11, 48, 44, 52),
    box(10, 16, 44, 24, 7, '#e8837c'),
    box(10, 35, 44, 12, 3, light('#e8837c')),
    box(4, 28, 10, 20, 4, '#e8837c'),
    box(50, 28, 10, 20, 4, '#e8837c'),
)
thing(
    'FT_Plant',
    *(disc(x, y, 10, GREEN) for x, y in ((18, 28), (46, 27), (24, 15), (40, 14))),
    disc(32, 25, 13, GREEN, 0),
    line('M19 28q4-6 9-3M36 28q5-6 9-2M28 16q4-5 9-2M28 35q4-5 8-2', 2.5, dark(GREEN)),
    path('M20 39h24l-4 18H24z', ORANGE),
    box(17, 36, 30, 7, 2, ORANGE),
)
thing(
    'FT_Shelf',
    box(14, 6, 36, 52, 2, WOOD),
    line('M15 24h34M15 41h34'),
    box(19, 11, 6, 13, 1, RED, 2),
    box(25, 13, 6, 11, 1, BLUE, 2),
    box(37, 29, 7, 12, 1, PURPLE, 2),
    box(21, 46, 22, 10, 1, CREAM, 2),
)
thing('FT_Lamp', line('M32 26v28', 4), oval(32, 55, 11, 3.5, BROWN), path('M24 7h16l7 21H17z', '#ffe9a6'))
thing(
    'FT_Vase',
    line('M32 36L21 19M32 36l11-17M32 36V14', 3, dark(GREEN)),
    disc(20, 18, 6, PINK, 2.5),
    disc(44, 18, 6, PINK, 2.5),
    disc(32, 12, 6, GOLD, 2.5),
    path('M26 32h12l-2 6c12 6 9 19-4 19s-16-13-4-19z', BLUE),
)
thing(
    'FT_Picture',
    box(7, 12, 50, 40, 2, GOLD),
    box(13, 18, 38, 28, 0, GLASS, 2),
    path('M13 46V37q10-8 20 0t18-1v10z', GREEN, 2),
    disc(42, 26, 4, GOLD, 0),
)
thing(
    'FT_Rug',
    oval(32, 33, 29, 17, '#e8837c'),
    *(oval(32, 33, x, x * 0.58, color, 0) for x, color in ((23, CREAM), (18, '#7fb8d8'), (8, CREAM))),
)
thing(
    'FT_Nightstand',
    legs(15, 44, 44, 54),
    box(13, 22, 38, 26, 2, WOOD),
    box(9, 17, 46, 7, 2, BROWN),
    box(19, 29, 26, 13, 2, light(WOOD), 2),
    disc(32, 35.5, 2, GOLD, 1.5),
)
thing('FT_TableLamp', line('M32 30v10', 4), disc(32, 47, 10, TEAL), path('M23 10h18l8 22H15z', '#ffe9a6'))
thing(
    'FT_Armchair',
    legs(15, 44, 48, 57),
    box(15, 8, 34, 34, 9, LEAF),
    box(25, 9, 14, 9, 2, CREAM, 2),
    box(15, 37, 34, 14, 3, light(LEAF)),
    box(8, 29, 10, 22, 4, LEAF),
    box(46, 29, 10, 22, 4, LEAF),
)
thing(
    'FT_Fireplace',
    box(9, 16, 46, 38, 1, '#d98b62'),
    box(5, 11, 54, 7, 2, BROWN),
    box(19, 27, 26, 27, 5, '#4a3428', 2),
    path('M32 31c9 8 9 21 0 21s-10-10-5-14l2 4z', ORANGE, 0),
    oval(32, 47, 3, 5, GOLD, 0),
    box(5, 52, 54, 5, 2, GRAY, 2.5),
)
thing(
    'FT_Stove',
    box(17, 11, 18, 12, 3, RED, 2.5),
    box(12, 24, 40, 33, 3, CREAM),
    box(10, 21, 44, 6, 2, '#5a5f6b', 2.5),
    box(19, 37, 26, 15, 2, TEAL, 2),
    box(24, 41, 16, 7, 1, ORANGE, 0),
    *(disc(x, 32, 2, '#5a5f6b', 0) for x in (22, 32, 42)),
)
thing(
    'FT_Counter',
    box(12, 18, 40, 38, 2, '#8fcfc4'),
    box(8, 13, 48, 7, 2, WOOD),
    line('M13 31h38M32 31v24', 2.5),
    *(disc(x, y, 2, WHITE, 1.5) for x, y in ((32, 25.5), (27, 41), (37, 41))),
)
thing(
    'FT_Teapot',
    line('M16 28c-12 0-12 17 1 17', 4, BLUE),
    path('M44 42l14-18h-7l-9 8z', WHITE),
    disc(30, 19, 3.5, BLUE, 2.5),
    oval(30, 37, 18, 16, WHITE),
    line('M15 37h30', 5, BLUE),
)
thing(
    'FT_WallClock',
    line('M26 44v8M38 44v5', 2),
    oval(26, 55, 3, 5, GOLD, 2),
    oval(38, 52, 3, 5, GOLD, 2),
    box(18, 19, 28, 26, 2, WOOD),
    path('M12 21L32 5l20 16z', RED),
    disc(32, 33, 9, CREAM, 2),
    line('M32 27v6h4', 2),
)
thing(
    'FT_Window',
    box(13, 11, 38, 42, 1, GLASS),
    line('M32 13v38M15 32h34', 3, WHITE),
    path('M8 10h15l-8 38H8z', PINK, 2.5),
    path('M56 10H41l8 38h7z', PINK, 2.5),
    box(8, 51, 48, 5, 2, WOOD, 2.5),
)
thing(
    'FT_Piano',
    box(9, 11, 46, 44, 3, '#7a4a35'),
    box(24, 17, 16, 13, 1, CREAM, 2),
    box(5, 33, 54, 11, 2, WHITE),
    line('M14 35v3M21 35v3M32 35v3M39 35v3M50 35v3', 3),
)
thing(
    'FT_Teddy',
    *(disc(x, y, 6, FUR, 2.5) for x, y in ((20, 11), (44, 11), (16, 39), (48, 39))),
    oval(32, 43, 14, 13, FUR),
    *(disc(x, 53, 6.5, FUR, 2.5) for x in (20, 44)),
    oval(32, 21, 15, 13, FUR),
    oval(32, 26, 6, 4.5, CREAM, 0),
    *(disc(x, y, 1.7, INK, 0) for x, y in ((26, 19), (38, 19), (32, 24))),
)
thing(
    'FT_Mat',
    box(5, 19, 54, 28, 2, CREAM),
    *(flat(x, 20.5, 6, 25, color) for x, color in ((10, BLUE), (20, ORANGE), (29, BLUE), (38, ORANGE), (48, BLUE))),
)
thing(
    'FT_PlateRack',
    box(10, 8, 44, 46, 0, BROWN),
    *(disc(x, 21, 7.5, WHITE, 2) + disc(x, 21, 5, BLUE, 0) + disc(x, 21, 3.5, WHITE, 0) for x in (18, 32, 46)),
    *(line(f'M{x} 41q7 1 1 7', 2.5, CREAM) + box(x - 8, 39, 9, 10, 2, CREAM, 2) for x in (21, 47)),
    box(28, 36, 8, 13, 2, RED, 2),
    *(box(6, y, 52, 6, 2, WOOD, 2.5) for y in (28, 50)),
)
icon('HideFuniture', moved(4, 2, 0.85, motifs['chair']) + line('M12 52L52 12', 9) + line('M12 52L52 12', 5, RED))
icon('ShowFuniture', motifs['chair'])
icon(
    'IcWallpaper',
    box(17, 11, 41, 46, 2, '#8fd3ab')
    + ''.join(flat(x, 13, 6, 42, WHITE) for x in (28, 39, 50))
    + box(6, 7, 17, 52, 6, CREAM)
    + oval(14.5, 12, 8.5, 5, CREAM)
    + oval(14.5, 12, 2.5, 1, BROWN, 2),
)
icon('IcFloor', path('M32 14l28 18-28 18L4 32z', WOOD) + line('M18 23l28 18M46 23L18 41', 2.5))
icon(
    'IcPartition',
    ''.join(
        line(f'M{x} 50v8M{x + 16} 50v8', 5)
        + path(f'M{x} {6 + a}l16 {b - a}v46l-16 {a - b}z', WOOD)
        + path(f'M{x + 4} {12 + a}l8 {(b - a) / 2}v34l-8 {(a - b) / 2}z', CREAM, 2)
        for x, a, b in ((8, 4, 0), (24, 0, 4), (40, 4, 0))
    ),
)
thing(
    'FT_Screen',
    *(
        line(f'M{x + 1} {52 + a}v5M{x + 16} {52 + b}v5', 4)
        + path(f'M{x} {5 + a}l17 {b - a}v48l-17 {a - b}z', WOOD)
        + path(f'M{x + 4} {10 + a}l9 {(b - a) / 2}v38l-9 {(a - b) / 2}z', CREAM, 2)
        + line(f'M{x + 4} {23 + a}l9 {(b - a) / 2}M{x + 4} {36 + a}l9 {(b - a) / 2}', 2.5, BROWN)
        for x, a, b in ((6, 0, 4), (23, 4, 0), (40, 0, 4))
    ),
)

# ---- coverings: one cell of each, with edges that match its neighbours


def dot(x, y, radius, color):
    return f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{color}"/>'


def daisy(x, y):
    petals = ''.join(dot(x + dx, y + dy, 3, WHITE) for dx, dy in ((0, -4), (4, -1), (2.5, 3.5), (-2.5, 3.5), (-4, -1)))
    return petals + dot(x, y, 2.2, GOLD)


def boat(x, y):
    return f'<path d="M{x - 8} {y + 2}h16l-4 5h-8z" fill="#e8837c"/><path d="M{x} {y - 11}l7 11h-12z" fill="{WHITE}"/>'


def rose(x, y):
    leaves = dot(x - 5, y + 4, 3, '#9cc98a') + dot(x + 5, y + 4, 3, '#9cc98a')
    return leaves + dot(x, y, 5, '#ef8fa8') + dot(x, y, 2, '#d9648a')


def parquet():
    """Draws four squares of three boards, each turned against its neighbours."""
    drawing = flat(0, 0, 64, 64, '#a9743f')
    for board, color in enumerate(('#d59f62', '#c99256', '#dba96d')):
        at = board * 32 / 3 + 0.4
        drawing += flat(0.4, at, 31.2, 9.9, color) + flat(32.4, 32 + at, 31.2, 9.9, color)
        drawing += flat(32 + at, 0.4, 9.9, 31.2, color) + flat(at, 32.4, 9.9, 31.2, color)
    return drawing


def courses(height, colors, joint, offsets):
    """Draws planks or bricks, row by row. `offsets`: where the joints of each row are."""
    drawing = flat(0, 0, 64, 64, joint)
    for row, y in enumerate(range(0, 64, height)):
        drawing += flat(0, y + 0.6, 64, height - 1.2, colors[row % len(colors)])
        drawing += ''.join(flat(x, y, 1.2, height, joint) for x in offsets[row % len(offsets)])
    return drawing


coverings = {
    'WallStripes': flat(0, 0, 64, 64, '#fff8ea') + flat(8, 0, 16, 64, '#f6e7cb') + flat(40, 0, 16, 64, '#f6e7cb'),
    'WallDaisies': flat(0, 0, 64, 64, '#bfe3c8') + daisy(16, 16) + daisy(48, 48),
    'WallBoats': flat(0, 0, 64, 64, '#c4e4f5') + boat(16, 18) + boat(48, 50),
    'WallRoses': flat(0, 0, 64, 64, '#fde6e8') + flat(30, 0, 4, 64, '#f8d2d9') + rose(15, 16) + rose(49, 48),
    'FloorParquet': parquet(),
    'FloorMeadow': flat(0, 0, 64, 64, '#a9d58a')
    + daisy(18, 20)
    + dot(46, 44, 2, '#c8e8ab')
    + dot(52, 12, 2, '#c8e8ab'),
    'WallBricks': courses(16, ('#e6b08a', '#dfa47c'), '#f3e2c8', ((15, 47), (0, 31))),
    'WallBubbles': flat(0, 0, 64, 64, '#8fcdec')
    + dot(14, 18, 5, '#b4e1f6')
    + dot(22, 7, 2.5, '#b4e1f6')
    + dot(46, 48, 4, '#b4e1f6'),
    'FloorPlanks': courses(16, ('#e8c08a', '#e0b47c', '#ecc795', '#e3ba83'), '#c4975f', ((10,), (44,), (26,), (56,))),
    'FloorTiles': flat(0, 0, 64, 64, '#fbf8f2') + flat(0, 0, 32, 32, '#d3e2e8') + flat(32, 32, 32, 32, '#d3e2e8'),
}
for name, drawing in coverings.items():
    texture(name, 128, 128, f'<g transform="scale(2)">{drawing}</g>')

for name, covering in {
    'FT_StripedPaper': 'WallStripes',
    'FT_DaisyPaper': 'WallDaisies',
    'FT_SeasidePaper': 'WallBoats',
    'FT_RosePaper': 'WallRoses',
    'FT_Parquet': 'FloorParquet',
    'FT_MeadowFloor': 'FloorMeadow',
    'FT_PlankFloor': 'FloorPlanks',
    'FT_TiledFloor': 'FloorTiles',
}.items():
    thing(name, moved(9, 9, 46 / 64, coverings[covering]), box(9, 9, 46, 46, 2, None))

# The corners of the house are not shaded.
for room in ('Room_Interior_5x5', 'Room_Interior_7x7', 'Room_Interior_9x9'):
    for surface in ('Wall', 'linoleum'):
        texture(f'AO/{room}_{surface}_AO', 4, 4, flat(0, 0, 4, 4, WHITE))
