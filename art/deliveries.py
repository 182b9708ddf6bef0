"""The dragon boats on their screen."""

from kit import *

HULL, DECK = '#e0705a', '#f6c983'

sprite(  # stretched, so that it holds up to five boxes
    'BoatHull',
    160,
    64,
    path('M4 8h152c-2 34-18 52-44 52H48C22 60 6 42 4 8z', HULL)
    + box(3, 4, 154, 13, 6, DECK)
    + line('M18 34h124', 4, '#f9e0a8'),
    '56,0,56,0',
)
sprite(
    'BoatDragon',
    112,
    128,
    path('M30 126C20 84 34 66 30 44 28 18 52 6 74 14c22 2 34 16 34 28-2 14-20 16-38 14 4 22-4 40 2 70z', '#6cc08b')
    + path('M44 124c-4-30 6-46 4-62l18 2c0 20-2 34 2 60z', '#fff0c2', 2)
    + path('M34 30L14 20l12 20L8 42l18 12-12 14 20-2z', '#ffb13c', 2.5)
    + path('M52 14L46 4l18 6z', '#fff0c2', 2.5)
    + disc(68, 30, 8, WHITE, 2.5)
    + disc(71, 31, 3.6, INK, 0)
    + disc(98, 36, 2.4, INK, 0)
    + line('M78 50c10 2 20 0 26-4', 3),
)
sprite(
    'BoatTail',
    72,
    96,
    path('M66 94C36 90 40 62 28 48 20 38 8 36 4 20c14 2 20-8 34-2 22 10 14 44 32 56z', '#6cc08b')
    + path('M4 20C2 8 12 2 22 4l-4 14z', '#ffb13c', 2.5),
)


def anchor(width, color):
    ring = f'<circle cx="32" cy="12" r="6" fill="none" stroke="{color}" stroke-width="{width}"/>'
    return ring + line('M32 18v38M12 36c1 13 9 20 20 20s19-7 20-20M22 27h20', width, color)


icon('IcAnchor', moved(0, 1, 1, anchor(12, INK) + anchor(6, '#5aa7d6')))
