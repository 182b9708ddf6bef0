"""The signs of a mail's row, which tell where its reward goes, and what is found on visits."""
from kit import *

for name, original in {
    'Event_Ic': 'IcBalloon',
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
    + box(26, 22, 12, 15, 3, RED, 2.5)
    + shine('M14 24c1-5 3-8 7-9'),
    size=128,
)
