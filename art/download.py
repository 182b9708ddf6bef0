"""The download screen: backdrops, the two neighbours, and the little game."""
import math
import random

from kit import *

DENSITY = 1.5  # pixels per unit
WOOD, SOIL, STRAW, SNOW = '#c8925a', '#8d5a33', '#f0c869', '#f4f1ea'
dice = random.Random(7)  # a fixed seed, so that the pictures are always the same


def picture(name, width, height, drawing):
    texture(f'Download/{name}', round(width * DENSITY), round(height * DENSITY), moved(0, 0, DENSITY, drawing))


def flat(d, c, opacity=1):
    return f'<path d="{d}" fill="{c}" opacity="{opacity}"/>'


def spot(x, y, rx, ry, c, opacity=1):
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{c}" opacity="{opacity}"/>'


def both_sides(drawing, middle):
    return drawing + f'<g transform="matrix(-1 0 0 1 {2 * middle} 0)">{drawing}</g>'


def leaning(degrees, x, y, drawing):
    return f'<g transform="rotate({degrees} {x} {y})">{drawing}</g>'


def scattered(count, left, top, right, bottom, thing):
    places = sorted((dice.randint(top, bottom), dice.randint(left, right)) for _ in range(count))
    return ''.join(thing(x, y) for y, x in places)


# ---- the neighbours, 380 x 480, in layers: body, arms, head, face, mouth
HANGING, ON_HIP, RAISED, DROOPING = (
    ((100, 385), (98, 452)),
    ((52, 372), (122, 425)),
    ((46, 318), (40, 232)),
    ((122, 392), (156, 452)),
)
WAVING, ON_CHEST = ((56, 362), (36, 282)), ((84, 396), (172, 362))
POSES = {
    'Base': (HANGING, HANGING),
    'Angry': (ON_HIP, ON_HIP),
    'HandUp': (HANGING, WAVING),
    'Cheer': (RAISED, RAISED),
    'Sigh': (DROOPING, DROOPING),
    'Boast': (ON_HIP, ON_CHEST),
}


def arm(elbow_and_hand, sleeve):
    (ex, ey), (hx, hy) = elbow_and_hand
    hand = leaning(
        round(math.degrees(math.atan2(ex - hx, hy - ey))),
        hx,
        hy,
        oval(hx + 19, hy - 1, 9, 13, SKIN, 4) + oval(hx, hy + 4, 21, 23, SKIN, 4),
    )
    forearm, upper = f'M{ex} {ey}L{hx} {hy}', f'M128 316L{ex} {ey}'
    return (
        line(forearm, 38)
        + line(upper, 54)
        + line(upper, 46, sleeve)
        + line(forearm, 38)
        + line(forearm, 30, SKIN)
        + hand
    )


def arms(pose, sleeve):
    left, right = POSES[pose]
    return arm(left, sleeve) + f'<g transform="matrix(-1 0 0 1 380 0)">{arm(right, sleeve)}</g>'


def bare_head():
    cheek = spot(124, 216, 19, 12, '#f79a8e', 0.55)
    return (
        both_sides(oval(88, 196, 15, 20, SKIN, 4), 190)
        + path('M88 170c0-120 204-120 204 0 0 70-44 108-102 108S88 240 88 170z', SKIN, 4)
        + both_sides(cheek, 190)
    )


TORSO = 'M108 490c-4-80 0-150 18-182 14-20 114-20 128 0 18 32 22 102 18 182z'
WIS_SHIRT, LAURA_BLOUSE, HAIR = '#e8705a', '#fff6e8', '#ee8d38'
wis_body = (
    path(TORSO, WIS_SHIRT, 4)
    + path('M108 490l2-56 26-10 4-62h100l4 62 26 10 2 56z', '#5b8fc7', 4)
    + both_sides(box(138, 296, 20, 78, 5, '#5b8fc7', 4) + disc(148, 376, 8, GOLD, 3), 190)
    + box(164, 400, 52, 40, 9, '#76a6d8', 3)
)
wis_head = (
    both_sides(path('M92 130c-26 20-24 56-6 66l16-30z', SNOW, 4), 190)
    + bare_head()
    + path(
        'M90 200c-10 50 14 84 40 96 8 22 36 32 60 42 24-10 52-20 60-42 26-12 50-46 40-96-12 26-30 34-52 32-28-12-68-12-96 0-22 2-40-6-52-32z',
        SNOW,
        4,
    )
    + line('M160 300l8 14M190 306v16M220 300l-8 14', 3, '#cfc8ba')
    + both_sides(path('M190 222c-22-12-44-2-58 18 20 10 46 8 58-8z', WHITE, 3.5), 190)
    + oval(190, 213, 17, 13, '#ffbd96', 3.5)
    + path('M14 122c30-50 322-50 352 0-40 22-90 2-176 2S54 144 14 122z', STRAW, 4)
    + path('M106 102C104 4 276 4 274 102c-50-12-118-12-168 0z', STRAW, 4)
    + path('M109 80c50-14 112-14 162 0l3 22c-50-12-118-12-168 0z', RED, 3.5)
    + line('M146 42l-8 22M176 34l-3 24M210 35l3 24M238 44l7 20', 3, dark(STRAW))
)
laura_body = (
    both_sides(path('M96 150c-40 30-50 90-34 140 20-4 34-10 44-22 10 14 26 20 44 20z', HAIR, 4), 190)
    + box(170, 262, 40, 44, 12, SKIN, 4)
    + path(TORSO, LAURA_BLOUSE, 4)
    + path('M100 490l18-70 22-6 2-58c30 12 66 12 96 0l2 58 22 6 18 70z', TEAL, 4)
    + both_sides(box(140, 296, 16, 68, 5, TEAL, 4) + path('M190 312l-24-22c-14 20-2 38 10 38z', WHITE, 3.5), 190)
    + box(116, 412, 148, 16, 7, dark(TEAL), 3.5)
    + disc(190, 314, 8, RED, 3)
    + moved(172, 370, 0.56, motifs['carrot'])
)
laura_head = (
    bare_head()
    + line('M186 212q4 5 8 0', 3, '#d99a72')
    + path(
        'M82 196C56 96 116 44 190 44s134 52 108 152c-10-14-16-36-18-56-18-2-40-12-52-30-10 18-30 28-52 30 6-8 8-16 8-24-20 18-50 26-82 26-4 20-10 38-20 54z',
        HAIR,
        4,
    )
    + shine('M118 96c12-18 30-28 50-32', 6)
    + leaning(
        24, 262, 68, both_sides(path('M262 68c-20-30-48-28-48 0s28 30 48 0z', RED, 4), 262) + disc(262, 68, 10, RED, 4)
    )
)


def faces(iris, brow_color, brow_width):
    """Draws both eyes, 180 x 90: the left eye with its brow, and its mirror image."""

    def brow(d):
        return (line(d, brow_width + 5) if brow_width > 6 else '') + line(d, brow_width, brow_color)

    def eye(r):
        return (
            oval(48, 56, r, r * 1.25, iris, 3)
            + spot(48, 57, r * 0.5, r * 0.65, '#2e1c10')
            + spot(44, 49, 4.5, 5, WHITE)
            + spot(53, 63, 2, 2, WHITE)
        )

    lid = flat('M28 34h40v18H28z', light(SKIN, 0.1)) + line('M31 52h34', 5)
    eyes = {
        'None': eye(13) + brow('M32 26q16-9 30-2'),
        'Smile': line('M32 60q16-24 32 0', 6) + brow('M32 24q16-10 30-2'),
        'Alarm': oval(48, 54, 17, 20, WHITE, 3.5) + disc(48, 54, 7, iris, 2) + brow('M30 18q16-14 32-2'),
        'Embarrass': line('M34 44l26 12-26 11', 6)
        + brow('M32 30q18-2 30-14')
        + line('M16 82l6-9M27 83l6-9M38 83l5-8', 3, '#e8705a'),
        'Upset': eye(12) + brow('M32 22l32 16'),
        'Boast': eye(12) + lid + brow('M32 30q16-12 30-2'),
    }
    return {name: both_sides(drawing, 90) for name, drawing in eyes.items()}


MOUTHS = {  # 80 x 50
    'None': line('M28 18q12 10 24 0', 4),
    'Alarm': oval(40, 24, 11, 15, '#a8382c', 3.5) + spot(40, 31, 7, 5, '#f4837a'),
    'Embarrass': line('M20 22q5-8 10 0t10 0 10 0 10 0', 4),
    'Upset': line('M26 28q14-16 28 0', 4.5),
    'Smile': path('M18 10q22 6 44 0c0 40-44 40-44 0z', '#a8382c', 3.5) + spot(40, 32, 11, 6, '#f4837a'),
    'Boast': path('M20 16q20 6 42-6c-2 26-32 30-42 6z', WHITE, 3.5),
}


def paint_neighbours():
    for who, body, head, sleeve, looks in (
        ('Wis', wis_body, wis_head, WIS_SHIRT, faces('#6b4a2c', WHITE, 9)),
        ('Laura', laura_body, laura_head, LAURA_BLOUSE, faces('#4f9d69', dark(HAIR, 0.4), 4)),
    ):
        picture(f'{who}Body', 380, 480, body)
        picture(f'{who}Head', 380, 350, head)
        for pose in POSES:
            picture(f'{who}Pose{pose}', 380, 280, moved(0, -200, 1, arms(pose, sleeve)))
        for name, drawing in looks.items():
            picture(f'{who}Face{name}', 180, 90, drawing)
    for name, drawing in MOUTHS.items():
        picture(f'Mouth{name}', 80, 50, drawing)
    picture(
        'Emphasize',
        90,
        90,
        ''.join(leaning(turn, 12, 80, path('M8 42L3 8h20l-5 34z', GOLD, 3.5)) for turn in (8, 44, 80)),
    )
    picture(
        'Sweat',
        40,
        56,
        path('M20 4c10 18 16 24 16 33a16 15 0 0 1-32 0c0-9 6-15 16-33z', '#8fd3f5', 3) + shine('M12 36q0 7 5 9'),
    )
    picture('Sigh', 64, 64, motifs['cloud'])


# ---- objects in a landscape, at x, y and scaled by k
def cloud(x, y, k, c=WHITE):
    return moved(x, y, k, flat('M-90 0c-30 0-30-42 2-42 0-44 64-52 78-16 22-26 70-10 64 22 40-6 48 36 16 36z', c, 0.9))


def shadow(width):
    return spot(0, 2, width, width / 6, '#23401a', 0.2)


def tree(x, y, k, c=GREEN):
    crown = (
        'M0-170c34 0 46 22 46 32 34 8 36 52 8 64-4 26-38 30-54 18-16 12-50 8-54-18-28-12-26-56 8-64 0-10 12-32 46-32z'
    )
    return moved(
        x, y, k, shadow(50) + path('M-12 0l4-70h16l4 70z', BROWN) + path(crown, c) + shine('M-30-128q4-22 24-26', 5)
    )


def pine(x, y, k, c='#3f9a63'):
    return moved(
        x,
        y,
        k,
        shadow(42)
        + box(-8, -30, 16, 30, 2, BROWN)
        + ''.join(path(f'M0 {top}l{w} 70q-{w} 14-{2 * w} 0z', c) for top, w in ((-96, 52), (-134, 42), (-170, 30))),
    )


def window(x, y, glass):
    return box(x, y, 30, 32, 4, glass) + line(f'M{x + 15} {y}v32M{x} {y + 16}h30', 2.5)


def cottage(x, y, k, roof, wall=CREAM, glass='#bfe6f7'):
    return moved(
        x,
        y,
        k,
        shadow(110)
        + box(40, -178, 24, 50, 2, '#c9806a')
        + box(-80, -96, 160, 96, 3, wall)
        + path('M-98-88l34-72H64l34 72z', roof)
        + line('M-84-112H84M-74-136H74', 2.5, dark(roof))
        + path('M-17 0v-44c0-22 34-22 34 0V0z', BROWN)
        + window(-64, -66, glass)
        + window(34, -66, glass),
    )


def barn(x, y, k):
    return moved(
        x,
        y,
        k,
        shadow(100)
        + path('M-80 0v-96l28-50 52-26 52 26 28 50V0z', '#d9583f')
        + line('M-88-90l32-60 56-28 56 28 32 60', 15)
        + line('M-88-90l32-60 56-28 56 28 32 60', 9, CREAM)
        + box(-36, -70, 72, 70, 2, '#b9452f')
        + line('M-32-66l64 62M32-66l-64 62', 5, CREAM)
        + disc(0, -114, 15, CREAM),
    )


def windmill(x, y, k):
    sail = box(4, -290, 34, 100, 2, CREAM) + line('M0-170v-122', 5) + line('M4-265h34M4-240h34M4-215h34', 2)
    return moved(
        x,
        y,
        k,
        shadow(70)
        + path('M-52 0l18-160h68L52 0z', '#f3dfb8')
        + path('M-44-156c4-62 84-62 88 0z', RED)
        + path('M-14 0v-34c0-18 28-18 28 0V0z', BROWN)
        + ''.join(leaning(turn, 0, -170, sail) for turn in (35, 125, 215, 305))
        + disc(0, -170, 9, BROWN),
    )


def lamp(x, y, k):
    glow = ''.join(spot(0, -140, r, r, '#ffe9a0', 0.16) for r in (66, 48, 32))
    return moved(
        x,
        y,
        k,
        glow
        + line('M0 0v-122', 8, '#37405e')
        + path('M-12-122l-5-32h34l-5 32z', '#ffe27a')
        + path('M-22-154L0-172l22 18z', '#37405e'),
    )


def flower(x, y, c=None):
    c = c or dice.choice((WHITE, PINK, GOLD))
    return ''.join(spot(x + dx, y + dy, 5, 5, c) for dx, dy in ((-6, -2), (6, -2), (0, -7), (-4, 5), (4, 5))) + spot(
        x, y, 3.5, 3.5, ORANGE
    )


def tuft(x, y):
    return line(f'M{x - 7} {y - 8}l5 9M{x} {y - 12}v13M{x + 7} {y - 8}l-5 9', 3, '#5d9f38').replace(
        '/>', ' opacity=".6"/>'
    )


def thing(motif, x, y, k):
    return moved(x - 32 * k, y - 58 * k, k, motifs[motif])


def bunting(top, sag):
    def height(x):
        return top + sag * (1 - ((x - 800) / 800) ** 2)

    flags = ''.join(
        path(
            f'M{x} {height(x):.0f}L{x + 56} {height(x + 56):.0f}L{x + 28} {height(x + 28) + 58:.0f}z',
            (RED, GOLD, BLUE, GREEN, PINK)[x // 80 % 5],
        )
        for x in range(0, 1600, 80)
    )
    return line(f'M0 {top}Q800 {top + 2 * sag} 1600 {top}') + flags


def train(x, y, k):
    def wheels(*places):
        return ''.join(disc(at, -18, 20, '#565c6b') + disc(at, -18, 6, GOLD, 2) for at in places)

    def wagon(at, c):
        return (
            box(at, -112, 170, 88, 8, c)
            + box(at - 6, -124, 182, 16, 7, CREAM)
            + ''.join(box(at + 16 + i * 50, -96, 38, 34, 5, '#bfe6f7') for i in range(3))
            + wheels(at + 36, at + 134)
        )

    engine = (
        path('M-106-100l-10-54h44l-10 54z', '#565c6b')
        + box(-136, -104, 140, 78, 30, '#3f9a63')
        + box(-10, -146, 92, 122, 6, RED)
        + box(-20, -158, 112, 16, 7, CREAM)
        + box(10, -126, 52, 42, 6, '#bfe6f7')
        + path('M-130-34l-30 30h44z', RED)
        + disc(-138, -70, 11, GOLD)
        + line('M-70-102v74', 5, GOLD)
        + wheels(-90, -40, 44)
    )
    return moved(
        x,
        y,
        k,
        cloud(-70, -166, 0.4)
        + cloud(0, -206, 0.6)
        + line('M80-40h220', 8)
        + engine
        + wagon(100, GOLD)
        + wagon(290, BLUE),
    )


def sky(top, below):
    return f'<rect width="1600" height="700" fill="{shade(top, below)}"/>'


def clouds(c=WHITE):
    return (
        cloud(260, 300, 1.5, c)
        + cloud(900, 230, 1.1, c)
        + cloud(1380, 340, 1.4, c)
        + cloud(620, 420, 0.7, c)
        + cloud(1150, 110, 1.3, c)
    )


def mountains(c):
    return flat(
        'M0 560l190-130q20-12 40 0l170 100 200-130q20-12 40 0l250 140 220-110q20-10 40 0l190 90 260-90v300H0z', c
    )


def hill(y, rise, c):
    return f'<path d="M0 {y}C350 {y - rise} 600 {y - rise / 2} 850 {y}S1350 {y - rise} 1600 {y - rise / 3}V1200H0z" fill="{shade(light(c, .12), dark(c, .1))}"/>'


def land(far, grass):
    return mountains(far) + hill(590, 80, light(grass, 0.3)) + hill(670, 60, grass)


def road(c='#ecd7a6'):
    return flat('M790 690h50c-20 60 60 90 90 160s120 220 220 350H520c90-130 190-230 200-330s30-130 70-180z', c)


def meadow():
    return scattered(60, 0, 730, 1600, 1150, tuft) + scattered(40, 0, 740, 1600, 1150, flower)


def woods(c=GREEN, needles='#3f9a63'):
    return (
        ''.join(pine(x, y, 0.6, needles) for x, y in ((60, 580), (130, 566), (1230, 570), (1300, 560), (1520, 572)))
        + tree(250, 650, 0.9, c)
        + tree(1420, 660, 1, c)
        + tree(70, 720, 1.3, c)
    )


def town():
    return (
        sky('#6fc3f0', '#e3f6fb')
        + clouds()
        + land('#a9cfe0', '#8cc95c')
        + woods()
        + meadow()
        + road()
        + cottage(660, 600, 0.55, BLUE)
        + cottage(960, 606, 0.5, ORANGE)
        + tree(1070, 640, 0.7)
        + cottage(815, 690, 0.85, RED)
        + tree(690, 716, 0.75, '#f7b6cd')
        + cottage(560, 770, 1, TEAL)
        + barn(1070, 780, 1)
    )


def wheat_fields():
    rows = ''.join(
        thing('wheat', x + row % 2 * 24, y, k)
        for row, (y, k) in enumerate(((740, 0.9), (780, 1.1), (830, 1.3), (890, 1.5)))
        for x in range(0, 1650, 48)
    )
    return (
        sky('#ffc98a', '#fff3d6')
        + spot(1080, 470, 130, 130, '#fff6c9', 0.6)
        + spot(1080, 470, 84, 84, '#ffe27a')
        + clouds()
        + land('#e3bf9a', '#dcb955')
        + woods('#a9b94a')
        + barn(1010, 690, 0.8)
        + windmill(720, 700, 1.05)
        + rows
    )


def lake():
    def ripple(x, y):
        return line(f'M{x} {y}q12 8 24 0t24 0', 3, '#e3f6fb')

    pier = ''.join(box(x, 770, 14, 70, 3, dark(WOOD)) for x in (470, 560, 650)) + box(300, 756, 390, 26, 5, WOOD)
    return (
        sky('#7fcdf2', '#eefafd')
        + clouds()
        + mountains('#9cc4dd')
        + hill(590, 60, '#9ed16f')
        + ''.join(pine(x, 606 + x % 11, 0.55) for x in range(30, 1600, 105))
        + f'<path d="M0 640q800-50 1600 0v560H0z" fill="{shade("#8ad6f0", "#3f93cf")}"/>'
        + scattered(46, 0, 650, 1560, 1100, ripple)
        + thing('boat', 980, 740, 2.8)
        + pier
        + thing('rod', 690, 764, 2.2)
        + spot(830, 826, 44, 10, WHITE, 0.6)
        + leaning(35, 830, 780, thing('fish', 830, 810, 1.2))
    )


def night():
    def star(x, y):
        return spot(x, y, r := dice.choice((2, 2, 3, 4)), r, '#fff6c9')

    def house(x, y, k, roof):
        return cottage(x, y, k, roof, '#b9b4cf', '#ffe27a')

    return (
        sky('#1f2a5c', '#7a6bb0')
        + scattered(110, 0, 0, 1600, 500, star)
        + spot(1230, 310, 80, 80, '#fff6c9', 0.12)
        + thing('moon', 1230, 358, 1.8)
        + mountains('#454a86')
        + hill(590, 80, '#41628a')
        + hill(670, 60, '#3a6672')
        + woods('#3f7a6a', '#2f5f62')
        + road('#8f8aa6')
        + house(660, 600, 0.55, '#56629e')
        + house(960, 606, 0.5, '#8a5a7a')
        + house(815, 690, 0.85, '#9a4f5e')
        + house(560, 770, 1, '#3f7a86')
        + house(1080, 780, 1, '#6a5a9e')
        + lamp(700, 810, 1)
        + lamp(935, 800, 1)
    )


def party():
    def confetti(x, y):
        return leaning(
            dice.randint(0, 90), x, y, flat(f'M{x} {y}h12v6h-12z', dice.choice((RED, GOLD, BLUE, PURPLE, WHITE)))
        )

    table = (
        box(660, 760, 16, 70, 3, WOOD)
        + box(924, 760, 16, 70, 3, WOOD)
        + path('M640 730h320l14 50q-29 22-58 0-29 22-58 0-29 22-58 0-29 22-58 0-29 22-58 0-29 22-58 0z', WHITE)
    )
    return (
        sky('#f9b9cf', '#fff3e6')
        + clouds()
        + land('#dcc0dd', '#9ed16f')
        + woods('#f7b6cd')
        + meadow()
        + cottage(1010, 660, 0.75, PURPLE)
        + tree(590, 690, 1, '#f7b6cd')
        + bunting(170, 110)
        + table
        + thing('cake', 800, 738, 2.4)
        + thing('gift', 690, 736, 1.1)
        + thing('honey', 910, 736, 1)
        + thing('balloon', 560, 800, 2.2)
        + thing('balloon', 1040, 810, 2.4)
        + scattered(90, 0, 200, 1600, 720, confetti)
    )


def station():
    rails = (
        flat('M0 770h1600v44H0z', '#c9bba0')
        + ''.join(box(x, 782, 30, 14, 2, dark(WOOD), 2) for x in range(0, 1600, 52))
        + line('M0 780h1600', 7, '#6b7080')
    )
    return (
        sky('#6fc3f0', '#fdf3d6')
        + clouds()
        + land('#a9cfe0', '#9ccb62')
        + woods()
        + meadow()
        + cottage(1000, 670, 1, '#3f9a63')
        + thing('clock', 1000, 566, 0.8)
        + tree(560, 660, 0.8)
        + rails
        + train(700, 778, 1.1)
    )


def paint_backdrops():
    """Adds the backdrops: 1600 x 1200, squeezed into a square. Wide screens show three fifths of the height."""
    for number, drawing in enumerate((town, wheat_fields, lake, night, party, station), 1):
        texture(
            f'Bg{number:02}-1_1024_1024',
            1024,
            1024,
            f'<g transform="scale({1024 / 1600} {1024 / 1200})">{drawing()}</g>',
        )
    pickets = ''.join(
        path(f'M{x} 120V24l22-20 22 20v96z', '#fbf1dc') + disc(x + 22, 47, 2.5, GRAY, 0) for x in range(10, 1920, 64)
    )
    grass = 'M0 140V92' + 'l10-16 8 14 12-20 8 20 12-12 14 14' * 30 + 'V140z'
    picture(
        'Fence',
        1920,
        130,
        box(-9, 36, 1940, 22, 0, '#e6d5b4')
        + pickets
        + flat(grass, '#5d9f38')
        + ''.join(flower(x + dice.randint(0, 40), dice.randint(86, 98)) for x in range(14, 1870, 64)),
    )


# ---- the minigame; its crops are 130 x 130 and grow from 65, 118
def leaf(turn, length, c=GREEN):
    return leaning(
        turn,
        65,
        118,
        path(f'M65 118c-16-{length * .4}-12-{length * .8} 0-{length} 12 {length * .2} 16 {length * .6} 0 {length}z', c),
    )


def cob(turn, k):
    kernels = line('M56 40v56M65 26v72M74 40v56M50 46h30M48 60h34M48 74h34M50 88h30', 2, '#dd9c1e')
    return leaning(
        turn,
        65,
        118,
        moved(
            65 - 65 * k,
            118 - 118 * k,
            k,
            path('M65 22c24 4 24 66 12 90H53c-12-24-12-86 12-90z', GOLD) + kernels + shine('M56 36l-3 14'),
        ),
    )


def paint_game():
    furrows = ''.join(
        line(f'M{x} {y}H{230 - x}', 9, dark(SOIL, 0.25)) + line(f'M{x} {y + 7}H{230 - x}', 3, light(SOIL, 0.2))
        for x, y in ((38, 32), (32, 58), (26, 84))
    )
    picture(
        'Plot',
        230,
        130,
        spot(115, 114, 112, 14, '#23401a', 0.2)
        + path('M30 8h170q14 0 17 14l9 80q1 18-16 18H20q-17 0-16-18l9-80q3-14 17-14z', WOOD)
        + path('M34 17h162q11 0 13 11l7 66q1 11-11 11H25q-12 0-11-11l7-66q2-11 13-11z', SOIL, 2)
        + furrows,
    )
    picture(
        'Seed',
        130,
        130,
        path('M30 120c8-28 62-28 70 0z', light(SOIL, 0.2))
        + ''.join(
            leaning(turn, x, y, oval(x, y, 6, 9, GOLD, 2.5))
            for turn, x, y in ((-30, 50, 102), (5, 66, 94), (35, 81, 103))
        ),
    )
    picture(
        'Sprout00',
        130,
        130,
        leaf(-42, 52) + leaf(40, 58, light(GREEN)) + path('M42 122c6-16 40-16 46 0z', light(SOIL, 0.2)),
    )
    picture(
        'Sprout01',
        130,
        130,
        leaf(-52, 66)
        + leaf(52, 66)
        + leaf(0, 108, dark(GREEN, 0.1))
        + cob(0, 0.55)
        + leaf(-22, 74, light(GREEN))
        + leaf(24, 70, light(GREEN)),
    )
    picture(
        'Corn',
        130,
        130,
        spot(65, 68, 58, 58, '#fff6c9', 0.35)
        + leaf(-58, 66)
        + leaf(58, 66)
        + cob(0, 1.12)
        + leaf(-24, 76, light(GREEN))
        + leaf(26, 72),
    )
    fur = '#d9ab8a'
    picture(
        'Pig',
        130,
        100,
        line('M14 52c-14-4-8-18 0-12', 3.5)
        + ''.join(box(x, 70, 15, 25, 5, dark(fur)) for x in (24, 42, 68, 84))
        + path('M22 32l6-16 9 9 8-16 9 12 10-14 8 14 12-8 2 20z', dark(fur, 0.7))
        + path('M12 56c0-44 84-46 100-8 8 22-10 36-48 36S12 80 12 56z', fur)
        + path('M74 34c-6-22 10-24 18-4z', '#e89a8a')
        + oval(116, 58, 10, 13, '#f4a79a')
        + disc(118, 53, 2, INK, 0)
        + disc(118, 63, 2, INK, 0)
        + disc(95, 46, 6.5, WHITE, 2)
        + disc(97, 47, 3, INK, 0)
        + line('M87 36l16 6')
        + path('M96 74c10 2 14-6 12-18-4 8-8 10-14 10z', WHITE, 2.5)
        + shine('M26 46q8-10 22-12'),
    )
    lawn = f'<rect width="1600" height="1200" fill="{shade("#a5d873", "#7dbb4c")}"/>' + scattered(
        14, 0, 0, 1600, 1200, lambda x, y: spot(x, y, 190, 70, WHITE, 0.06)
    )
    texture(
        'Download/Lawn',
        1600,
        1200,
        lawn + scattered(120, 0, 0, 1600, 1200, tuft) + scattered(70, 0, 0, 1600, 1200, flower),
    )
    trees = [(x, 112 + x % 11, dice.choice((GREEN, '#63b04a'))) for x in range(0, 1600, 80)]
    trees.append((1600, *trees[0][1:]))  # the hedge repeats: its next copy begins with the other half of this tree
    picture('Hedge', 1600, 130, ''.join(tree(x, y, 0.6, c) for x, y, c in trees))


paint_neighbours()
paint_backdrops()
paint_game()
