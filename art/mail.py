"""The icons in a mail's row, which show where its reward goes, and the treasure boxes that players find on visits."""
from kit import *

for name, original in {
    'Event_Ic': 'IcBunting',
    'BtBg_12_Npc': 'IcTicket',
    'Storage_Ic01Goods': 'IcSilo',
    'Storage_Ic02SecGoods': 'IcBarn',
    'InShop_Ic01All': 'IcShirt',
    'Userinfo_IcFurniture': 'IcChair',
    'Main_UserButtonMenu_04': 'IcFlower',
}.items():
    also(name, original)

icon('TreasureBoxA01', motifs['chest'], size=128)
icon(
    'TreasureBoxB01',
    path('M8 28c0-12 6-17 12-17h24c6 0 12 5 12 17z', GOLD)
    + box(8, 28, 48, 26, 3, '#ffdc73')
    + line('M8 42h48', 2)
    + box(25, 11, 14, 43, 0, RED, 2.5)
    + box(24, 23, 16, 13, 3, '#ffe27a', 2.5)
    + shine('M14 24c1-5 3-8 7-9'),
    size=128,
)

# The same two treasure boxes, open.
for name, wood, front, band in (
    ('TreasureBoxA01Open', BROWN, '#c08a4a', ''),
    ('TreasureBoxB01Open', GOLD, '#ffdc73', box(25, 30, 14, 28, 0, RED, 2.5)),
):
    icon(
        name,
        path('M10 27L5 9c0-5 5-7 9-7h36c4 0 9 2 9 7l-5 18z', wood)
        + path('M14 27l-4-16h44l-4 16z', '#4a3a34', 0)
        + oval(32, 28, 21, 8, '#fff3a8', 0)
        + ''.join(disc(x, y, 5, GOLD, 2) for x, y in ((20, 26), (44, 26), (32, 23)))
        + box(8, 30, 48, 28, 3, front)
        + line('M8 46h48', 2)
        + band
        + box(26, 30, 12, 11, 2, GOLD, 2.5),
        size=128,
    )
