"""Rewards in flight, and the screen of a new level."""

import math

from kit import *


def around(x, y, radius, degrees):
    """Returns a point on a circle. `degrees`: clockwise from its top."""
    return f'{x + radius * math.sin(math.radians(degrees)):.1f} {y - radius * math.cos(math.radians(degrees)):.1f}'


def star(x, y, outer, inner):
    return 'M' + 'L'.join(around(x, y, inner if i % 2 else outer, i * 36) for i in range(10)) + 'Z'


def rays():
    light = (
        '<radialGradient id="rays" gradientUnits="userSpaceOnUse" cx="128" cy="128" r="128">'
        '<stop offset="0.15" stop-color="#fff6c8"/><stop offset="1" stop-color="#ffd95a" stop-opacity="0"/>'
        '</radialGradient>'
    )
    beams = ''.join(
        f'M128 128L{around(128, 128, 128, a - 8)}L{around(128, 128, 128, a + 8)}Z' for a in range(0, 360, 30)
    )
    return (
        light
        + f'<circle cx="128" cy="128" r="128" fill="url(#rays)" opacity="0.4"/><path d="{beams}" fill="url(#rays)"/>'
    )


def circling_arrows(color):
    arrow = line('M11 38A22 22 0 0 1 40 11', 9) + path('M38 3L52 16L34 21Z', color, 2.5)
    arrow += line('M11 38A22 22 0 0 1 40 11', 4.5, color)
    return arrow + f'<g transform="rotate(180 32 32)">{arrow}</g>'


sprite('RewardRays', 256, 256, rays())
sprite(
    'LevelStar',
    160,
    160,
    path(star(80, 85, 76, 47), GOLD, 6) + path(star(80, 85, 58, 37), '#ffe07a', 0) + shine('M64 42L76 24', 6),
)
ribbon_end = path('M96 30H6L30 60L6 90H96Z', '#c43d2b', 4) + path('M66 72L96 90V72Z', '#8f2a1d', 4)
sprite(
    'LevelRibbon',
    560,
    96,
    ribbon_end
    + f'<g transform="translate(560 0) scale(-1 1)">{ribbon_end}</g>'
    + box(64, 6, 432, 68, 8, RED, 4)
    + line('M78 16H482M78 64H482', 2, '#ffd0a0'),
)
sprite(
    'DesignPaper',
    96,
    96,
    box(6, 6, 84, 84, 8, '#ffffff') + line('M27 9V87M48 9V87M69 9V87M9 27H87M9 48H87M9 69H87', 1, '#b8c4d0'),
)
icon('Fishing_BtAuto2On', circling_arrows(GREEN))
icon('Fishing_BtAuto2Off', circling_arrows('#c9c0b2'))
icon(
    'IcSoil',
    path('M3 34L32 48L61 34V42L32 57L3 42Z', '#7a4e26')
    + path('M32 19L61 34L32 48L3 34Z', BROWN)
    + line('M14 35L35 24M22 39L43 28M30 43L51 32', 2.5, '#7a4e26')
    + line('M32 34V20', 3, '#4e8f26')
    + path('M32 22C24 24 19 18 19 11C27 10 32 15 32 22Z', GREEN, 2.5)
    + path('M32 20C32 11 38 6 46 7C46 15 41 21 32 20Z', GREEN, 2.5),
)
