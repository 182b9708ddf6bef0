"""The sheets of eyes and mouths. A frame's number is its place in these lists, which the table FacialExpr names.

A pair of eyes is drawn in 102 x 64 and a mouth in 52 x 32; frames fill the columns of a sheet from the top.
"""
from kit import *

LASH, LIPS, THROAT, TONGUE, TEAR, PINK = '#3b2620', '#a8443c', '#8c2f35', '#ff8c94', '#7fd0ff', '#ff7f86'
EYES, MOUTH = (102, 64), (52, 32)
MOUTHS_BEGIN = 204 / 256  # of a sheet's width
PIXELS_A_UNIT = 2


def flat(d, color):
    return f'<path d="{d}" fill="{color}"/>'


def spot(x, y, rx, ry, color, opacity=1):
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{color}" opacity="{opacity}"/>'


def stroke(d, width=2.8, color=LASH):
    return line(d, width, color)


# ---- eyes. Each is drawn around 0, 0, with the nose towards -x.


def pair(eye, other=None):
    right = f'<g transform="translate(73.5 35)">{eye}</g>'
    left = f'<g transform="translate(28.5 35) scale(-1 1)">{eye if other is None else other}</g>'
    return right + left


def iris(color, rx=8, ry=10.5):
    return (
        spot(0, 0, rx, ry, LASH) + spot(0, ry * 0.36, rx * 0.72, ry * 0.5, color) + spot(0, 0, rx * 0.5, ry * 0.5, LASH)
    )


def glints(y=-4.2, size=3):
    """Draws the reflections in both eyes. The light comes from one side."""
    return ''.join(
        spot(x - 2.4, 35 + y, size, size * 1.1, '#fff') + spot(x + 3, 39.5, size * 0.42, size * 0.42, '#fff', 0.85)
        for x in (28.5, 73.5)
    )


def blush(strength=0.38):
    return pair(spot(10, 16, 9, 5, PINK, strength * 0.5) + spot(10, 16, 6.5, 3.4, PINK, strength * 0.7))


def brow(inner=-16.5, outer=-16, width=2):
    return stroke(f'M-6 {inner}Q0 {(inner + outer) / 2 - 2.5} 7 {outer}', width, '#6b4632')


LASHES = stroke('M-7 -6Q0 -13.5 8 -6.5l3.5-2.5', 2.4) + stroke('M8 -3l3.5-.5', 1.7)
SHUT, HAPPY = stroke('M-8 2Q0 8 8.5 2'), stroke('M-8 3Q0 -9 8.5 3', 3.2)
SQUEEZED = stroke('M7 -6L-6 1L7 6', 3.2)
WORRIED, CROSS = brow(-19, -13.5), brow(-11.5, -18, 2.8)
BROWN_EYE = iris('#a5683a')


def half_shut(color, slant=0):
    lid = f'M-9 {-1 + slant}L9.5 {-1 - slant}'
    ball = flat(f'M-8 {-1 + slant}L8 {-1 - slant}C8 13 -8 13 -8 {-1 + slant}', LASH)
    return ball + spot(0, 5, 5, 3, color) + stroke(lid)


def wide(x, y, pupil):
    return spot(0, 0, 9.6, 11.4, LASH) + spot(0, 0, 8, 9.8, '#fff') + spot(x, y, pupil, pupil * 1.15, LASH)


HEART = flat('M0 10C-16 -1 -7 -14 0 -5C7 -14 16 -1 0 10', '#f2456b') + spot(-4.5, -4, 2, 2, '#fff', 0.9)
STAR = iris('#5a86d8', 9, 11.5) + flat('M0 -9L2 -2L7 0L2 2L0 9L-2 2L-7 0L-2 -2', '#fff6c4')
SPIRAL = stroke('M0 0a2 2 0 0 1 3.5 1a4.5 4.5 0 0 1 -8.5 -1.500a7 7 0 0 1 13.5 1a9 9 0 0 1 -11 8', 2)
CRYING = flat('M-4 5h9l1.5 20h-11z', TEAR) + stroke('M-8 3Q0 6 8.5 3', 3.2)
SWEAT = flat('M95 12q-6 9 -3 12t6 0t-3 -12', TEAR)

SHARED_EYES = [
    pair(BROWN_EYE + brow()) + glints() + blush(),  # 0 open
    pair(SHUT + brow(-14, -13.5)) + blush(),  # 1 shut
    pair(HAPPY + brow(-17, -16)) + blush(0.55),  # 2 happy
    pair(SQUEEZED + brow(-17, -15)) + blush(0.6),  # 3 squeezed
    pair(half_shut('#a5683a', 3.5) + CROSS) + blush(0.5),  # 4 angry
    pair(BROWN_EYE + WORRIED + spot(5, 10, 4, 2.4, TEAR)) + glints(size=3.6) + blush(),  # 5 sad
    pair(CRYING + WORRIED),  # 6 crying
    pair(wide(0, 0, 3.6) + brow(-20, -19)),  # 7 wide
    pair(half_shut('#a5683a') + brow(-12, -12)) + blush(0.25),  # 8 half shut
    pair(SPIRAL + WORRIED) + SWEAT,  # 9 dizzy
    pair(HAPPY + brow(), BROWN_EYE + spot(2.4, -4.2, 3, 3.3, '#fff') + brow()) + blush(0.55),  # 10 wink
    pair(HEART + brow(-18, -17)) + blush(0.8),  # 11 in love
    pair(STAR + brow(-19, -17)) + blush(0.6),  # 12 starry
    pair(wide(3, -3.5, 5.2) + brow(-19, -19), wide(-3, -3.5, 5.2) + brow(-15, -16)) + blush(0.25),  # 13 looking up
    pair(BROWN_EYE + brow(-20, -19), BROWN_EYE + brow(-13, -16)) + glints() + blush(),  # 14 wondering
    pair(SHUT + WORRIED) + blush(1),  # 15 bashful
    pair(wide(0, 0, 2.2) + WORRIED) + SWEAT,  # 16 afraid
    pair(BROWN_EYE + CROSS) + glints(size=2.4),  # 17 stern
    pair(SHUT + WORRIED) + SWEAT + blush(0.3),  # 18 sorry
    pair(wide(-3, -3.5, 5.2) + brow(-15, -16), wide(3, -3.5, 5.2) + brow(-19, -19))
    + blush(0.25),  # 19 looking up to the other side
]

# ---- mouths


def opened(half_width, depth, top=9):
    left, right, bottom = 26 - half_width, 26 + half_width, top + depth * 1.33
    outline = f'M{left} {top}Q26 {top + 2} {right} {top}C{right} {bottom} {left} {bottom} {left} {top}'
    return flat(outline, THROAT) + spot(26, top + depth * 0.74, half_width * 0.52, depth * 0.24, TONGUE)


def lips(d):
    return stroke(d, 2.6, LIPS)


def round_mouth(rx, ry):
    return spot(26, 14, rx, ry, THROAT) + spot(26, 14 + ry * 0.5, rx * 0.6, ry * 0.4, TONGUE)


SMILE, TALK, TALK_WIDE = lips('M17 11Q26 20 35 11'), opened(6.5, 8, 10), opened(8.5, 13)

SHARED_MOUTHS = [
    SMILE,  # 0
    TALK,  # 1
    TALK_WIDE,  # 2
    opened(12.5, 17, 7),  # 3 laughing
    lips('M18 17Q26 9 34 17'),  # 4 turned down
    lips('M20 14H32'),  # 5 straight
    round_mouth(4, 4.5),  # 6 small o
    round_mouth(7.5, 10),  # 7 large O
    lips('M14 15q3 -5 6 0t6 0t6 0t6 0'),  # 8 wavering
    lips('M23 7q9 2 1 6q8 4 -1 7'),  # 9 kiss
    flat('M22 13h11v6a5.5 6 0 0 1 -11 0z', '#ff6f7f') + lips('M16 11Q26 17 36 11'),  # 10 tongue
    flat('M14 21C14 3 38 3 38 21Q26 18 14 21', THROAT) + spot(26, 17, 6, 2.4, TONGUE),  # 11 wailing
    flat('M15 9h22v10h-22z', '#fff') + lips('M15 9h22v10h-22z'),  # 12 teeth
    lips('M19 15Q28 17 34 10'),  # 13 smirk
    lips('M16 11q5 7 10 1q5 6 10 -1'),  # 14 like a cat
]


def sheet(name, side, eyes, mouths):
    def frames(drawings, left, size):
        width, height = size
        in_column = side // height
        return ''.join(
            moved(left + i // in_column * width, i % in_column * height, 1, drawing)
            for i, drawing in enumerate(drawings)
        )

    drawing = frames(eyes, 0, EYES) + frames(mouths, side * MOUTHS_BEGIN, MOUTH)
    texture('FacialExprs/' + name, side * PIXELS_A_UNIT, side * PIXELS_A_UNIT, moved(0, 0, PIXELS_A_UNIT, drawing))


def portrait(name, eyes, mouth):
    icon(name, oval(32, 33, 29, 26, '#ffe0c7') + moved(4, 13, 0.55, eyes) + moved(19, 40, 0.5, mouth))


def face(name, color, eye, brows, mouth, cheeks, glint=glints()):
    """Adds the frames of one face: the eyes open, half shut and shut, and the mouth at rest and twice talking."""
    eyes = [pair(eye + brows) + glint, pair(half_shut(color) + brows), pair(SHUT + brows)]
    sheet(name, 256, [frame + cheeks for frame in eyes], [mouth, TALK, TALK_WIDE])
    portrait(name, eyes[0] + cheeks, mouth)


FRECKLES = pair(''.join(spot(x, y, 0.95, 0.95, '#c0703f') for x, y in [(3, 15), (8, 14), (6, 18), (12, 16.5)]))

sheet('Shared', 512, SHARED_EYES, SHARED_MOUTHS)
face('Face_Friendly', '#a5683a', iris('#a5683a', 7.4, 10), brow(width=2.8), SMILE, blush(0.3))
face(
    'Face_Keen',
    '#4f8fd8',
    iris('#4f8fd8', 7.6, 9.4) + stroke('M-8 -5.500Q0 -11 9.5 -8', 2.8),
    brow(-14, -17.5, 3.2),
    opened(9, 8, 10),
    blush(0.25),
    glints(-3, 2.6),
)
face('Face_Calm', '#4a342a', spot(0, 1, 5, 7.4, LASH), brow(-14.5, -12.5, 3), SHARED_MOUTHS[13], blush(0.3), '')
face('Face_Cheerful', '#b8743c', iris('#b8743c', 8.4, 11) + LASHES, brow(-18, -17, 1.6), opened(7.5, 9), blush(0.55))
face(
    'Face_Gentle',
    '#5aa86a',
    iris('#5aa86a', 8.4, 10) + stroke('M-8 -5Q0 -13 9 -3l3 .5', 2.6),
    brow(-18, -15, 1.6),
    lips('M20 12Q26 18 32 12'),
    blush(0.5),
)
face('Face_Freckled', '#5a9ad8', iris('#5a9ad8') + LASHES, brow(-17, -17.5, 1.8), SHARED_MOUTHS[14], blush() + FRECKLES)

# Icons of the emotions, named by their row IDs. The values are the frame numbers of eyes and mouth.
EMOTIONS = {
    1001: (2, 2),  # Greet
    1002: (2, 1),  # Yes
    1003: (1, 4),  # No
    1004: (3, 2),  # Joy
    1005: (12, 3),  # Applaud
    1006: (1, 0),  # Bow
    1007: (2, 0),  # Smile
    1008: (13, 5),  # Think
    1009: (1, 7),  # Boring
    1010: (2, 3),  # Laugh
    1011: (6, 11),  # Sad
    1012: (4, 12),  # Angry
    1013: (7, 7),  # Surprise
    1014: (14, 6),  # Question
    1015: (18, 8),  # Apology
    1016: (10, 2),  # Follow
    1017: (11, 2),  # Love
    1018: (15, 0),  # Shy
    1019: (9, 8),  # Confuse
    1020: (3, 12),  # Pain
    1021: (5, 4),  # Lonely
    1022: (3, 3),  # Roll
    1023: (15, 9),  # Kiss
    1024: (10, 9),  # HandKiss
    1025: (10, 14),  # Pretty
    1026: (6, 8),  # Frustrate
    1027: (3, 10),  # Tease
    1028: (16, 8),  # Scare
    1029: (12, 1),  # Twinkle
    1030: (17, 5),  # Serious
}
for row, (eyes, mouth) in EMOTIONS.items():
    portrait(str(row), SHARED_EYES[eyes], SHARED_MOUTHS[mouth])
