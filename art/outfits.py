"""Icons of hair styles, clothes, accessories and tools, named after their rows. faces.py has the icons of faces."""
from kit import *

SKIN, HAIR, WOOD, STEEL, CREAM, PAPER = '#ffe0c7', '#8a5233', '#b98455', '#aab5c0', '#fff4dc', '#ffffff'
CORAL, DENIM, NAVY, SKY, SUN, ROSE = '#f25c54', '#4c7fc4', '#2f4e86', '#58b6e8', '#ffcb4a', '#ff6f91'

# ---- hair


def face(front, behind, skin, color):
    """Draws a head with hair. `behind` has the colour HAIR, which is replaced by `color`."""
    features = disc(25, 41, 2.2, INK, 0) + disc(39, 41, 2.2, INK, 0) + line('M29 47q3 3 6 0', 2)
    behind = behind.replace(fill(HAIR), fill(color))
    return behind + oval(32, 37, 19, 18, skin) + features + path(front, color)


styles = {}  # by row ID


def hair(number, name, front, behind=''):
    styles[number] = front, behind
    icon(name, face(front, behind, SKIN, HAIR))


FRINGE = 'M12 39C7 6 57 6 52 39Q48 36 46 30Q42 35 37 31Q32 35 27 31Q22 35 18 30Q16 36 12 39z'
PARTED = 'M12 42C6 6 58 6 52 42Q38 36 32 24Q26 36 12 42z'
SWEPT = 'M12 38C7 7 57 7 52 38Q45 33 42 26Q30 34 17 31z'
CURLS = 'M13 39a7 7 0 0 1-2-13a8 8 0 0 1 11-11a10 10 0 0 1 20 0a8 8 0 0 1 11 11a7 7 0 0 1-2 13q-5-2-6-8a7 6 0 0 1-13-1a7 6 0 0 1-13 1q-1 6-6 8z'

hair(10000, 'Hair_Short', SWEPT, path('M30 16q0-9 9-10q-3 5-3 10z', HAIR))
hair(10100, 'Hair_Spiky', 'M13 39L5 25l9-1l-2-13l12 5l8-12l8 12l12-5l-2 13l9 1l-8 14l-5-10l-6 5l-8-8l-8 8l-6-5z')
hair(10101, 'Hair_Curly', CURLS)
hair(10102, 'Hair_Parted', PARTED)
hair(10003, 'Hair_Bob', FRINGE, path('M8 46C2 4 62 4 56 46q-2 9-12 8H20Q10 55 8 46z', HAIR))
hair(
    10110,
    'Hair_Pigtails',
    FRINGE,
    oval(8, 41, 6, 13, HAIR) + oval(56, 41, 6, 13, HAIR) + disc(11, 27, 4, ROSE, 2) + disc(53, 27, 4, ROSE, 2),
)
hair(10111, 'Hair_Long', PARTED, path('M8 61C2 -4 62 -4 56 61z', HAIR))
hair(10112, 'Hair_Bun', FRINGE, disc(32, 11, 9, HAIR))
hair(10113, 'Hair_Ponytail', SWEPT, path('M44 18C62 8 66 38 57 55Q49 44 48 30z', HAIR) + disc(49, 19, 4.5, SKY, 2))

# ---- profile pictures of simulated players
# For each hair style, the combinations to draw: 10 * skin colour + hair colour.

SKINS = '#ffd8b8', '#ffe2ce', '#f2c498', '#ce9468', '#a4704e'
HAIRS = '#8a5233', '#3a3036', '#f6c862', '#e27036', '#5c3c2c', '#d6d8e0', '#f896b6', '#628cd6'
WALLS = '#a5d8f3', '#ffd0dc', '#c9eaa0', '#ffe9a8', '#d9c6f2', '#b4ebe0'
PEOPLE = {
    10000: (12, 14, 23, 32, 33, 52),
    10003: (14, 15, 21, 34, 42),
    10100: (14, 26, 33),
    10101: (14, 26, 36),
    10102: (52, 53, 55),
    10110: (11, 21, 24),
    10111: (33, 42),
    10112: (15, 31, 44, 45),
    10113: (22, 33, 35, 41),
}

for style, people in PEOPLE.items():
    for number, (skin, color) in enumerate((divmod(person, 10) for person in people), start=style):
        shoulders = path('M8 66c1-13 11-16 24-16s23 3 24 16z', (CORAL, DENIM, SUN, SKY, ROSE)[number % 5], 2)
        portrait = face(*styles[style], SKINS[skin - 1], HAIRS[color - 1])
        wall = box(0, 0, 64, 64, 13, WALLS[number % len(WALLS)], 0)
        icon(f'Head{100 * style + 10 * skin + color}', wall + shoulders + portrait, 96)

# ---- clothes


def shirt(color, long_sleeves=False):
    sleeves = (
        'l12 24l-8 4l-5-9v10H21V29l-5 9l-8-4l12-24' if long_sleeves else 'l11 10l-7 8l-5-4v15H21V24l-5 4l-7-8l11-10'
    )
    return path(f'M26 7q6 7 12 0l6 3{sleeves}z', color)


def trousers(color, hem):
    return path(f'M21 37h22l2 {hem - 37}H34l-2-8l-2 8H19z', color)


def skirt(color, waist=28):
    return path(f'M22 {waist}h20l12 {55 - waist}q-22 9-44 0z', color)


def bib(color):
    return line('M26 10v14M38 10v14', 4, color) + box(24, 22, 16, 16, 2, color, 2.4) + disc(32, 29, 2.4, SUN, 0)


def bow_tie(y):
    return path(f'M25 {y - 3}l14 6v-6l-14 6z', CORAL, 2)


def buttons(*heights):
    return ''.join(disc(32, y, 2, SUN, 0) for y in heights)


STRIPES = line('M23 25h18M23 32h18', 3, '#3f74c4')
VEST = path('M21 11l5-3l6 17l6-17l5 3v29H21z', '#b9743c', 2.4)

icon('M_Dungarees', shirt('#f2604e') + trousers(DENIM, 60) + bib(DENIM))
icon(
    'M_Hoodie',
    trousers('#d8b87c', 54)
    + shirt('#54b56a', True)
    + oval(32, 9, 11, 5, '#47a05c', 2.4)
    + line('M29 15v8M35 15v8', 2, PAPER),
)
icon('M_Waistcoat', trousers('#5b5468', 60) + shirt(PAPER, True) + VEST + bow_tie(14))
icon('M_SailorShirt', trousers(NAVY, 54) + shirt(PAPER) + STRIPES + path('M22 9l10 11l10-11l-4-2q-6 7-12 0z', NAVY, 2))
icon('W_SummerDress', shirt(SUN) + skirt(SUN) + box(21, 26, 22, 5, 2, '#f2765c', 2))
icon('W_ApronDress', shirt('#5da9dd') + skirt('#5da9dd') + path('M26 16h12v12l6 20q-12 6-24 0l6-20z', PAPER, 2))
icon('W_GardenShorts', shirt(CREAM) + trousers('#e87a9a', 52) + bib('#e87a9a'))
icon('W_Cardigan', skirt('#3e8a78', 36) + shirt('#b48ad8', True) + box(29, 11, 6, 28, 0, PAPER, 2) + bow_tie(15))

icon(
    'U_Raincoat',
    box(22, 48, 9, 13, 3, CORAL)
    + box(33, 48, 9, 13, 3, CORAL)
    + path('M21 26h22l6 25H15z', '#ffd23c')
    + shirt('#ffd23c', True)
    + oval(32, 10, 12, 6, '#e8b21e')
    + line('M32 23v1M32 32v1M32 41v1', 4),
)
icon(
    'U_Pyjamas',
    trousers('#a8d8f0', 60)
    + shirt('#a8d8f0', True)
    + line('M32 20v1M32 29v1', 4, PAPER)
    + line('M26 24h1M38 31h1M25 46h1M39 50h1', 3.4, SUN),
)
icon(
    'U_Tracksuit',
    trousers('#3a3f58', 60)
    + shirt(CORAL, True)
    + line('M32 12v24M19 15L10 33M45 15l9 18M22.5 41l-1 17M41.5 41l1 17', 2.4, PAPER),
)
icon(
    'U_Jumper',
    trousers('#7a5638', 60)
    + shirt('#3e8a78', True)
    + line('M23 27h18', 7, CREAM)
    + line('M26 27h1M31.5 27h1M37 27h1', 3.4, CORAL),
)

# Only the town's NPCs wear these. Their hats are in npcs.py.
icon('M_StationCoat', trousers('#4a4f63', 60) + shirt(NAVY, True) + box(29, 11, 6, 14, 0, PAPER, 2) + buttons(30, 38))
icon('M_WizardRobe', skirt('#6a4cbe', 24) + shirt('#6a4cbe', True) + line('M22 31h20', 4, SUN) + buttons(44))
for name, colour in (('M_DrawRobe1', '#3f8f8a'), ('M_DrawRobe2', '#b0476e'), ('M_DrawRobe3', '#e0a92e')):
    icon(name, skirt(colour, 24) + shirt(colour, True) + line('M22 31h20', 4, SUN) + buttons(44))
icon('M_AnglerVest', trousers('#8a6a48', 60) + shirt('#f7e3b4') + path('M21 11l5-3l6 17l6-17l5 3v29H21z', '#7fa057', 2.4))

# ---- accessories


def dome(color, left=12, base=42, height=36):
    return path(f'M{left} {base}C{left} {base - height} {64 - left} {base - height} {64 - left} {base}z', color)


icon('Acc_StrawHat', oval(32, 42, 29, 10, '#f2cf7a') + dome('#f2cf7a', 16) + box(16, 35, 32, 7, 2, CORAL, 2.4))
icon(
    'Acc_Cap', dome('#3f8fd8', 9, 42, 38) + path('M26 42q22-6 35 6q-16 6-35-6z', '#ffd34d') + disc(32, 13, 3, PAPER, 2)
)
icon('Acc_Beanie', disc(32, 12, 7, CREAM) + dome(CORAL, 11, 46, 40) + box(8, 42, 48, 12, 5, CREAM))
icon(
    'Acc_Beret',
    line('M36 20l1-7', 4)
    + path('M14 40C-2 33 6 19 30 18c24 0 36 10 30 20-4 6-12 5-18 5z', '#8e4fa8')
    + path('M13 37q15 8 31 4l-1 8q-15 3-30-4z', '#6f3a86')
    + shine('M14 27q7-4 15-4'),
)
icon('Acc_Bow', path('M32 32C4 2 -4 58 32 32C60 2 68 58 32 32z', ROSE) + disc(32, 32, 6, '#e8527a'))
icon(
    'Acc_Glasses',
    line('M3 26h58', 4)
    + oval(18, 33, 12, 10, '#3a3340')
    + oval(46, 33, 12, 10, '#3a3340')
    + shine('M12 32l5-4M40 32l5-4', 2.5),
)
icon(
    'Acc_Rucksack',
    line('M25 13q7-11 14 0')
    + box(13, 12, 38, 45, 12, '#e8963c')
    + box(12, 12, 40, 22, 10, '#c9752a')
    + disc(32, 34, 4, SUN, 2),
)


def scarf_end(x, length):
    tassels = line(f'M{x + 2.5} {27 + length}v6m4-6v6m4-6v6', 3)
    return tassels + box(x, 24, 13, 4 + length, 1, CORAL) + line(f'M{x + 2} {20 + length}h9', 4, CREAM)


icon(
    'Acc_Scarf',
    turned(-14, scarf_end(28, 20))
    + turned(8, scarf_end(20, 26))
    + oval(32, 18, 26, 13, CORAL)
    + oval(32, 13, 17, 5, '#a83c38')
    + line('M13 24q19 10 38 0', 3, CREAM),
)

BAND = line('M10 56C10 24 54 24 54 56', 5)
icon('Acc_CatEars', BAND + path('M8 38l2-26l19 17z', '#f0a050') + path('M56 38l-2-26l-19 17z', '#f0a050'))
icon('Acc_BunnyEars', BAND + ''.join(oval(x, 20, 8, 17, PAPER) + oval(x, 21, 3, 11, '#ffb8c8', 0) for x in (21, 43)))
BLOSSOMS = ((32, 15), (49, 21), (53, 37), (41, 48), (23, 48), (11, 37), (15, 21))


def blossom(x, y, color):
    petals = [(x, y - 5), (x + 5, y - 1), (x + 3, y + 4), (x - 3, y + 4), (x - 5, y - 1)]
    return ''.join(disc(*at, 3.5, color, 2) for at in petals) + disc(x, y, 4, SUN, 0)


icon(
    'Acc_Wreath',
    line('M9 32C9 11 55 11 55 32C55 53 9 53 9 32', 11)
    + line('M9 32C9 11 55 11 55 32C55 53 9 53 9 32', 6, '#5fb04a')
    + ''.join(blossom(x, y, (ROSE, PAPER)[i % 2]) for i, (x, y) in enumerate(BLOSSOMS)),
)
icon('Acc_PartyHat', path('M32 10L50 54H14z', SKY) + box(11, 50, 42, 9, 4, SUN) + disc(32, 10, 6, ROSE))
icon('Acc_Crown', path('M11 52L6 18l15 13l11-20l11 20l15-13l-5 34z', SUN) + disc(32, 40, 5, CORAL, 2))
icon(
    'Acc_BakersHat',
    path('M18 42C-2 36 8 12 22 17C26 4 38 4 42 17C56 12 66 36 46 42z', PAPER) + box(17, 41, 30, 15, 2, PAPER),
)
icon('Acc_BowTie', path('M32 32L7 18v28L57 18v28z', '#8e4fa8') + disc(32, 32, 6, SUN))
icon(
    'Acc_Satchel',
    line('M14 32C14 -2 50 -2 50 32', 4) + box(9, 28, 46, 29, 6, '#b9743c') + box(9, 28, 46, 14, 5, '#96592c'),
)
icon('Acc_Cape', path('M22 9h20l15 45q-25 10-50 0z', '#3f74c4') + disc(32, 13, 5, SUN, 2))
icon(
    'Acc_Wings',
    path('M32 36C2 36 6 68 32 40C58 68 62 36 32 36z', '#ffc8e4')
    + path('M32 36C14 -10 -16 34 32 36C80 34 50 -10 32 36z', '#bfe6ff'),
)

# ---- tools, drawn upright


def tool(name, drawing):
    icon(name, turned(38, drawing))


def handle(top, color=WOOD, bottom=64):
    return box(29, top, 6, bottom - top, 3, color, 2.6)


def rod(color):
    cork = line('M36 -3q14 10 10 30', 1.6) + disc(46, 30, 4.5, CORAL, 2)
    return (
        cork
        + path('M30 48Q30 12 36 -3Q35 14 35 48z', color, 2.2)
        + handle(46, '#d8b87c', 67)
        + disc(38, 50, 5, STEEL, 2.2)
    )


tool('Tool_Axe', handle(4) + path('M36 12H28L15 8q-4 10 0 20l13-4h8z', STEEL))
tool('Tool_Pickaxe', handle(6) + path('M8 20Q32 -4 56 20Q32 9 8 20z', STEEL))
tool('Tool_ClamHoe', line('M21 7v12h22V7M32 7v23', 7) + line('M21 7v12h22V7M32 7v23', 3, STEEL) + handle(28, SKY))
tool('Tool_Trowel', line('M32 30v10', 4) + path('M32 0Q48 14 43 31H21Q16 14 32 0z', STEEL) + handle(38, '#54b56a'))
tool(
    'Tool_Saw',
    path('M38 44V0H30l-3 5l2 4l-4 4l2 4l-4 4l2 4l-4 4l2 4l-4 5l2 6z', STEEL, 2.4) + box(21, 43, 19, 17, 6, CORAL),
)
tool('Tool_Stick', line('M33 26l10-10', 4) + handle(2, '#9c6b42') + oval(46, 13, 6, 4, '#6cc04a', 2))
tool(
    'Tool_Slingshot',
    path('M29 60V36Q16 30 16 10h6q0 19 10 20q10-1 10-20h6q0 20-13 26v24z', WOOD, 2.6)
    + line('M19 13q13 9 26 0', 3, CORAL),
)
tool('fishrod', rod('#3f8fd8'))
tool('fishrod2', rod(SUN))
icon('Tool_Phone', box(18, 6, 28, 52, 6, CORAL) + box(22, 12, 20, 36, 2, '#cdefff', 2) + disc(32, 53, 2, PAPER, 0))
icon(
    'Tool_WateringPot',
    line('M14 26C10 4 40 4 36 26', 4)
    + path('M38 40l15-19l4 3l-17 26z', SKY)
    + oval(56, 20, 6, 5, SUN, 2.4)
    + box(8, 24, 34, 32, 5, SKY),
)
