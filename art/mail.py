"""The signs of a mail's row, which tell where its reward goes."""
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
