"""The pictures of the towns. Each has the Name of its row in services/data/town/towns.rows."""
from kit import *


def view(name, landscape):
    """Adds a round picture of a landscape under the sky."""
    circle = '<circle cx="32" cy="32" r="29"/>'
    cut = f'<clipPath id="view{name}">{circle}</clipPath><g clip-path="url(#view{name})">{landscape}</g>'
    icon(name, disc(32, 32, 29, '#9fd8f5', 0) + cut + disc(32, 32, 29, None), size=128)


sails = ''.join(f'<g transform="rotate({a} 34 24)">{box(34, 8, 6, 14, 1, CREAM, 1.6)}</g>' for a in range(30, 390, 90))
view(
    'TownMeadow',
    disc(47, 17, 6, GOLD, 0)
    + path('M0 38c20-6 44-6 64 0v28H0z', GREEN, 2)
    + path('M64 44C44 46 46 56 24 64h20c8-6 8-10 20-11z', BLUE, 2)
    + moved(4, 22, 0.36, motifs['tree'])
    + moved(17, 17, 0.5, motifs['house']),
)
view(
    'TownHills',
    path('M0 34c12-10 26-4 36 6 10-8 20-8 28-4v30H0z', TEAL, 2)
    + path('M0 52c18-14 44-14 64 0v14H0z', GREEN, 2)
    + path('M29 24h10l3 24H26z', '#e06a50', 2)
    + box(31.5, 40, 5, 8, 2, BROWN, 1.6)
    + sails
    + disc(34, 24, 2.5, BROWN, 1.6),
)
view(  # for a reserved slot, which has no town yet
    'Ground0',
    path('M0 44c14-12 30-8 40 0 8-5 16-6 24-3v25H0z', GREEN, 2)
    + path('M12 40a8 8 0 0 1 3-15 11 11 0 0 1 21-4 9 9 0 0 1 14 5 7 7 0 0 1 1 14z', WHITE, 2)
    + line('M28 26a4 4 0 1 1 5.5 4q-1.5 1-1.5 2.5M32 36.5v.1', 2.4),
)
