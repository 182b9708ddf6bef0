"""Guilds: the parts of their emblems, and the blocks of their puzzles.

Badges and patterns are drawn in pure red, green and blue: each becomes one of the emblem's colours. A form has a frame,
and a mask that cuts badge and pattern to its shape.
"""
from kit import *

SIDE = 128
FIRST, SECOND, THIRD = '#ff0000', '#00ff00', '#0000ff'


def flat(d, c):
    return f'<path d="{d}" fill="{c}"/>'


def spot(x, y, r, c):
    return f'<circle cx="{x}" cy="{y}" r="{r}" fill="{c}"/>'


def stroke(d, w, c):
    return line(d, w, c)


def numbered(folder, name, drawings):
    for number, drawing in enumerate(drawings, 1):
        texture(f'{folder}/{name}_{number:03}', SIDE, SIDE, moved(0, 0, SIDE / 64, drawing))


# ---- forms, in 64 x 64
forms = [
    'M32 5l24 7v20c0 14-10 22-24 28C18 54 8 46 8 32V12z',  # a shield
    'M32 5a27 27 0 1 1 0 54a27 27 0 1 1 0-54z',  # a disc
    'M32 4l25 14v28L32 60 7 46V18z',  # a hexagon
    'M32 4l27 28-27 28L5 32z',  # a diamond
    'M9 9h46v46l-23-9-23 9z',  # a banner
    'M32 7c7-6 20-3 20 8 9 4 9 15 2 20 2 11-9 18-17 13-7 8-20 3-20-6-11-2-14-14-6-20-3-11 9-21 21-15z',  # a cloud
    'M16 7h32q9 0 9 9v32q0 9-9 9H16q-9 0-9-9V16q0-9 9-9z',  # a tile
    'M32 4l9 8 12-1 1 12 7 9-7 9-1 12-12-1-9 8-9-8-12 1-1-12-7-9 7-9 1-12 12 1z',  # a cog
]
frame_of = lambda d: stroke(d, 6.5, INK) + stroke(d, 3.5, GOLD) + stroke(d, 1, '#fff1b8')
numbered('FamilyFrames', 'Family_Frame', [frame_of(form) for form in forms])
numbered('FamilyFrames', 'Family_FrameMask', [flat(form, WHITE) for form in forms])

# ---- patterns, which fill the whole square
ground = flat('M0 0h64v64H0z', FIRST)
numbered(
    'FamilyPatterns',
    'Family_Pattern',
    [
        ground,
        ground + flat('M32 0h32v64H32z', SECOND),
        ground + flat('M0 0h64v22H0zM0 43h64v21H0z', SECOND),
        ground + ''.join(stroke(f'M{x} -4L{x - 40} 70', 8, SECOND) for x in range(12, 110, 20)),
        ground + flat('M0 0h32v32H0zM32 32h32v32H32z', SECOND),
        ground + ''.join(spot(x, y, 4.5, SECOND) for y in range(6, 64, 13) for x in range(6 + y % 2 * 7, 66, 14)),
    ],
)

# ---- badges: the body is red, its marks green, its edge blue
edge = lambda d: stroke(d, 5, THIRD)
body = lambda d: edge(d) + flat(d, FIRST)
STAR_BADGE = 'M32 15l5.300 10.900 12 1.700-8.700 8.400 2.100 11.900L32 42.300l-10.700 5.600 2.100-11.900-8.700-8.400 12-1.700z'
LEAF_BADGE = 'M18 46c-2-18 8-30 29-29 1 21-11 32-29 29z'
MOON_BADGE = 'M38 14a19 19 0 1 0 10 31A17 17 0 0 1 38 14z'
HEART_BADGE = 'M32 48C18 39 14 32 16 25c2-7 11-9 16-1 5-8 14-6 16 1 2 7-2 14-16 23z'
numbered(
    'FamilyBadges',
    'Family_Badge',
    [
        body(STAR_BADGE),
        body(HEART_BADGE) + stroke('M21 27c1-2 3-3 5-2', 2.5, SECOND),
        # a leaf, a tree, an ear of wheat
        body(LEAF_BADGE) + stroke('M20 45c6-9 12-15 20-21', 2.5, SECOND),
        edge('M29 38h6v12h-6z') + body('M32 13c9 0 15 7 14 15 3 8-4 13-14 13s-17-5-14-13c-1-8 5-15 14-15z')
        + flat('M29 38h6v12h-6z', SECOND),
        stroke('M32 50V26', 4, THIRD)
        + ''.join(body(f'M32 {y}c-9 0-12-4-12-9 8 0 12 3 12 9zM32 {y}c9 0 12-4 12-9-8 0-12 3-12 9z') for y in (44, 35, 26))
        + stroke('M32 50V24', 2, SECOND),
        # a crown, a sun, a moon
        body('M16 46l-3-23 10 9 9-15 9 15 10-9-3 23z') + ''.join(spot(x, 40, 2.6, SECOND) for x in (22, 32, 42)),
        ''.join(turned(a, stroke('M32 14v6', 5, THIRD)) for a in range(0, 360, 45))
        + edge('M32 23a9 9 0 1 1 0 18a9 9 0 1 1 0-18z')
        + flat('M32 23a9 9 0 1 1 0 18a9 9 0 1 1 0-18z', FIRST)
        + ''.join(turned(a, stroke('M32 14v5', 2.5, SECOND)) for a in range(0, 360, 45)),
        body(MOON_BADGE) + spot(43, 24, 2.5, SECOND),
        # a paw, a fish, a house, a windmill
        ''.join(edge(f'M{x} {y - r}a{r} {r} 0 1 1 0 {2 * r}a{r} {r} 0 1 1 0-{2 * r}z') for x, y, r in
                ((20, 28, 4), (28, 20, 4), (37, 20, 4), (45, 28, 4)))
        + body('M32 29c7 0 12 8 11 13-1 6-7 4-11 4s-10 2-11-4c-1-5 4-13 11-13z')
        + ''.join(spot(x, y, 4, FIRST) for x, y in ((20, 28), (28, 20), (37, 20), (45, 28))),
        body('M13 32c7-12 22-13 31-4l8-7v22l-8-7c-9 9-24 8-31-4z') + spot(22, 30, 2.6, SECOND),
        body('M32 14L12 31h5v17h30V31h5z') + flat('M28 36h8v12h-8z', SECOND),
        body('M27 32h10l4 17H23z') + ''.join(turned(a, body('M32 30l-3-16h7z')) for a in (45, 135, 225, 315))
        + spot(32, 30, 3, SECOND),
    ],
)

# ---- the blocks of a puzzle, and the joker
# The signs are for players who can't tell red from green, or pink from gray. Some are white, so that they differ more.
for name, (color, sign) in {
    'Gray': (GRAY, ''),
    'White': ('#f6f2ea', ''),
    'Black': ('#5a5a66', ''),
    'Red': (RED, HEART_BADGE),
    'Green': (GREEN, LEAF_BADGE),
    'Blue': ('#3f74d8', 'M32 13c9 11 13 18 13 24a13 13 0 0 1-26 0c0-6 4-13 13-24z'),  # a drop
    'Pink': (PINK, MOON_BADGE),
    'Sky': ('#7fd0f2', 'M22 44c-11 0-10-13-1-13 0-11 16-13 18-2 9-2 13 13 3 15z'),  # a cloud
    'Yellow': (GOLD, STAR_BADGE),
}.items():
    block = box(3, 3, 58, 58, 9, color, 4) + shine('M14 24c0-6 4-10 10-10', 5)
    ink = dark(color, 0.6)
    icon(f'Block{name}', block + line(sign, 4, ink) + flat(sign, WHITE if name in ('Red', 'Blue', 'Pink') else ink))
icon(
    'BlockJocker',
    box(3, 3, 58, 58, 9, WHITE, 4)
    + ''.join(flat(d, c) for d, c in (
        ('M7 7h25v25H7z', RED), ('M32 7h25v25H32z', GOLD), ('M7 32h25v25H7z', BLUE), ('M32 32h25v25H32z', GREEN)))
    + moved(14, 14, 0.56, motifs['star']),
)
