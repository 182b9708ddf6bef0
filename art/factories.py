"""Icons of factories and facilities, named after their models, and the images of the skills."""
from kit import *

WOOD = '#d9a066'
GLASS = '#9fdcf5'
STEEL = '#cfd8e0'


def thing(name, *parts):
    icon(name, ''.join(parts), size=128)


def door(x, color=BROWN):
    return box(x, 42, 10, 14, 1, color, 2)


def window(x, y=40, width=9):
    return box(x, y, width, 8, 1, GLASS, 2)


def bakery(walls, roof, *trimmings):
    return (
        box(8, 10, 9, 46, 1, '#c9704b')
        + box(14, 30, 42, 26, 2, walls)
        + path('M9 32L35 8l26 24z', roof)
        + oval(35, 24, 9, 4.5, '#e0a050', 2)
        + door(19)
        + window(34, 40, 17)
        + ''.join(trimmings)
    )


# ---- factories

thing(
    'FeedMixer',
    line('M9 34v22M27 34v22', 3.5),
    box(30, 30, 27, 26, 2, '#c9744b'),
    path('M27 32l16-15 18 15z', GREEN),
    path('M6 30h24L21 44h-6z', STEEL),
    line('M18 14V7M11 9h14', 3),
    box(5, 14, 26, 17, 2, GOLD),
    box(8, 49, 21, 8, 2, WOOD, 2.5),
    cogwheel(44, 44, 21),
)
thing(
    'FeedWindmill',
    path('M18 57l5-33h18l5 33z', CREAM),
    path('M19 25L32 9l13 16z', RED),
    door(27, BLUE),
    line('M14 6l36 34M50 6L14 40', 8),
    line('M14 6l36 34M50 6L14 40', 4.5, WHITE),
    disc(32, 23, 3.5, RED, 2),
)
thing('Bakery', bakery(CREAM, RED, box(32, 35, 21, 5, 2, ORANGE, 2)))
thing(
    'GingerbreadBakery',
    bakery('#b8743c', WHITE, disc(35, 8, 3.5, RED, 2), disc(22, 20, 3, GOLD, 2), disc(48, 20, 3, GREEN, 2)),
    door(19, PINK),
)
thing(
    'Dairy',
    path('M42 56V22l5-8h7l5 8v34z', STEEL),
    box(42, 30, 17, 7, 0, BLUE, 2),
    box(7, 30, 36, 26, 2, WHITE),
    path('M3 32L25 11l22 21z', BLUE),
    disc(25, 24, 4.5, GOLD, 2),
    door(28, BLUE),
    window(12),
)
thing(
    'SugarMill',
    path('M7 56L9 6h9l2 50z', WHITE),
    box(8.5, 12, 10, 6, 0, PINK, 2),
    box(14, 32, 43, 24, 2, '#e8a48a'),
    path('M11 33l7-15h35l8 15z', PURPLE),
    door(33, PURPLE),
    window(46, 40, 7),
    cogwheel(23, 44, 20),
)
thing(
    'FarmKitchen',
    box(42, 8, 8, 14, 1, GRAY),
    box(9, 30, 47, 26, 2, CREAM),
    path('M4 32l9-16h39l9 16z', '#4e9a62'),
    door(31),
    window(44, 39, 8),
    path('M5 44h21q1 13-10 13T5 44z', '#5a5a66'),
    oval(15.5, 44, 10.5, 3, RED, 2),
)
thing(
    'JuicePress',
    line('M27 16L22 4', 6),
    line('M27 16L22 4', 3, PINK),
    path('M11 32a20 20 0 0 1 40 0z', ORANGE),
    oval(38, 11, 7, 3, GREEN, 2),
    box(11, 32, 40, 24, 2, CREAM),
    box(8, 29, 46, 5, 2, WHITE, 2.5),
    door(20, GREEN),
    box(41, 44, 19, 13, 3, WOOD),
    disc(50, 41, 5, RED, 2),
)
thing(
    'CakeShop',
    disc(32, 10, 5, RED, 2.5),
    box(22, 14, 20, 11, 3, CREAM),
    box(15, 23, 34, 12, 3, '#9a6244'),
    box(7, 33, 50, 23, 3, '#ffd0dc'),
    box(5, 32, 54, 6, 3, WHITE, 2.5),
    door(17, '#e8557f'),
    window(33, 42, 15),
)

# ---- facilities

thing(
    'Hammock',
    line('M5 16l7 38h40l7-38', 7),
    line('M5 16l7 38h40l7-38', 3, WOOD),
    path('M6 20q26 22 52 0q-8 25-26 25T6 20z', BLUE),
    line('M24 32v10M40 32v10', 4, WHITE),
)
thing(
    'Trampoline',
    line('M12 42v12M52 42v12M32 48v10M52 36V20', 3),
    oval(52, 13, 7, 8, PINK),
    oval(32, 39, 28, 12, RED),
    oval(32, 38, 21, 7.5, '#3f6fb5', 2),
    oval(32, 38, 8, 3, GOLD, 0),
)
thing(
    'Gazebo',
    box(6, 52, 52, 6, 3, CREAM),
    box(19, 41, 26, 7, 2, WOOD, 2.5),
    box(11, 26, 5, 27, 1, WHITE, 2.5),
    box(48, 26, 5, 27, 1, WHITE, 2.5),
    path('M4 28Q24 22 32 8q8 14 28 20z', TEAL),
    disc(32, 7, 3, GOLD, 2),
    disc(13, 33, 4, PINK, 2),
    disc(51, 33, 4, PINK, 2),
)

# ---- skills


def swap_arrows(color):
    return (
        disc(32, 32, 28, color)
        + path('M15 21h20v-7l14 11-14 11v-7H15z', WHITE, 2)
        + path('M49 38H29v-6L15 42l14 10v-6h20z', WHITE, 2)
    )


thing('ProductReorder_on', swap_arrows(ORANGE))
thing('ProductReorder_off', swap_arrows(GRAY))
also('ProductReorder', 'ProductReorder_on')

for skill, picture in {'Farm': 'Wheat', 'Factory': 'Bakery', 'Ranch': 'Milk', 'Tree': 'Apple'}.items():
    also(f'Skill_{skill}', picture)
    also(f'{skill}_Time', 'IcClock')
    also(f'{skill}_Exp', 'IcStar')
