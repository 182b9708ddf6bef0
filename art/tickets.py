"""Tickets, stamps and roses, and the packs of tickets and money in the shop.

The icon of a ticket has the Name of its row in services/data/shops/money.rows.
"""
from kit import *


def ticket(name, color, emblem, pack=None):
    card = path('M4 14h56v12a6 6 0 0 0 0 12v12H4V38a6 6 0 0 0 0-12z', color)
    field = box(14, 18.5, 36, 27, 5, light(color, 0.7), 0)
    drawing = moved(2, 2, 0.94, turned(-12, card + field + moved(16, 16, 0.5, emblem)))
    icon(name, drawing, size=96)
    if pack:
        packs(pack, drawing)


def rose(name, blossom):
    stem = line('M32 36v23', 7) + line('M32 36v23', 2.2, GREEN)
    leaves = path('M32 54c2-9 11-12 19-10-2 8-10 12-19 10zM32 50c-2-7-9-9-16-8 2 7 9 10 16 8z', GREEN, 2.5)
    drawing = turned(14, stem + leaves + blossom)
    icon(name, drawing, size=96)
    return drawing


HEAPS = (
    ((8, 8, 0.75),),
    ((1, 4, 0.58), (27, 2, 0.58), (13, 22, 0.65)),
    ((0, 9, 0.48), (16.5, 1, 0.48), (33, 9, 0.48), (4, 27, 0.52), (27, 27, 0.52)),
    ((13, 0, 0.36), (30, 0, 0.36), (1, 13, 0.4), (21, 12, 0.4), (41, 13, 0.4), (3, 33, 0.44), (34, 33, 0.44)),
)


def packs(name, drawing, count=3):
    """Adds icons from a single piece up to a heap: NAME01, NAME02 ..."""
    for number, heap in enumerate(HEAPS[:count], 1):
        icon(f'{name}{number:02}', ''.join(moved(x, y, size, drawing) for x, y, size in heap), size=160)


def open_blossom(color):
    return (
        path('M17 14C18 3 46 3 47 14l-4 14H21z', dark(color, 0.12), 2.5)
        + line('M25 13c2-5 14-5 14 0 0 4-8 5-8 1', 2)
        + path('M51 14c3 15-5 25-19 25C22 31 34 15 51 14z', color, 2.5)
        + path('M13 14c14 1 26 13 22 25C18 40 11 29 13 14z', light(color, 0.12), 2.5)
        + shine('M18 21c0 4 2 8 4 10', 2.5)
    )


capsule = turned(
    25,
    disc(32, 32, 25, '#dff3fb', 4) + moved(18, 9, 0.44, path(STAR, GOLD, 5)) + path('M7 35a25 22 0 0 0 50 0z', TEAL, 4),
)
megaphone = box(17, 38, 10, 18, 4, BROWN, 4) + path('M6 25h14L50 8v48L20 39H6z', RED, 4) + oval(51, 32, 7, 24, CREAM, 4)
bud = (
    path('M32 6c12 8 14 22 6 30H26c-8-8-6-22 6-30z', '#d92c3c', 2.5)
    + line('M37 12c-7 6-9 14-7 22', 2)
    + path('M20 24c6 2 9 5 12 9 3-4 6-7 12-9 0 10-4 16-12 16s-12-6-12-16z', GREEN, 2.5)
)

invitations = ('El', PINK, 'sun'), ('Bruno', ORANGE, 'cake'), ('Nora', GREEN, 'book'), ('Otto', BROWN, 'music')
for number, (name, color, emblem) in enumerate(invitations, 1):
    ticket(f'{name}Ticket', color, motifs[emblem])
    also(f'Dweller{number:02}', f'{name}Ticket')  # the shop sells them one by one
ticket('GachaTicket', PURPLE, capsule, 'Gacha')
ticket('MegaphoneTicket', ORANGE, megaphone, 'Megaphone')
ticket('LightningTicket', BLUE, motifs['energy'], 'Lightning')
ticket('AutoFishingTicket', TEAL, motifs['fish'], 'PondFishingAuto')
ticket('ThemeTicket', RED, motifs['crown'], 'ThemeShop')
ticket('HarvestTicket', GREEN, motifs['wheat'])
ticket('WorkshopTicket', ORANGE, motifs['factory'])
ticket('SkillTicket', '#6a78e0', motifs['potion'])
ticket('FriendshipTicket', GOLD, motifs['heart'])
ticket('WillowTicket', BROWN, motifs['hat'])
for number in 1, 2, 3:
    also(f'WillowOrder{number:02}', 'WillowTicket')  # the shop sells them one by one
STAMP_SIDES = (
    ('h4a3 3 0 0 0 6 0', 'h6'),
    ('v4a3 3 0 0 0 0 6', 'v6'),
    ('h-4a3 3 0 0 0-6 0', 'h-6'),
    ('v-4a3 3 0 0 0 0-6', 'z'),
)
stamp = path('M9 9' + ''.join(tooth * 4 + corner for tooth, corner in STAMP_SIDES), WHITE, 2.5)
stamp = turned(-8, stamp + box(16, 16, 32, 32, 2, light(BLUE), 0) + moved(17, 17, 0.47, motifs['gift']))
icon('ParcelStamp', stamp, size=96)
packs('PackageStamp', stamp)
rose('PinkRose', open_blossom(PINK))
packs('RedRose', rose('RedRoseBud', bud))
rose('RedRose', open_blossom('#e0303f'))
ticket('EventTicket', RED, motifs['balloon'])

packs('Coin', motifs['coin'])
packs('Dia', motifs['gem'])
packs('Heart', motifs['heart'], count=4)


def rays(name, color):
    """Adds the background of a pack."""
    beam = '<path d="M60 60L50 -20h20z" fill="#fff" opacity=".3" transform="rotate({} 60 60)"/>'
    beams = ''.join(beam.format(angle) for angle in range(0, 360, 30))
    ground = f'<rect width="120" height="120" rx="14" fill="{light(color, 0.45)}"/>'
    clip = f'<clipPath id="{name}"><rect width="120" height="120" rx="14"/></clipPath>'
    sprite(name, 120, 120, clip + f'<g clip-path="url(#{name})">{ground}{beams}</g>')


rays('WealthShop_Bg3', BLUE)
rays('WealthShop_Bg3G', GOLD)
