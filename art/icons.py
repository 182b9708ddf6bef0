"""Every motif as an icon, and the other names that the game uses for some of them."""
from kit import *

for motif, drawing in motifs.items():
    icon('Ic' + motif.capitalize(), drawing)
for name, motif in {
    'Coin': 'coin',
    'Crystal': 'gem',
    'IcCrystal': 'gem',
    'Heart': 'heart',
    'Exp': 'star',
    'IconMail': 'mail',
    'MultiMailBox': 'gift',
    'IconLock': 'lock',
    'IcField': 'sprout',
    'Main_BgWealth_IcHappyB3': 'sprout',
    'IcInterior': 'chair',
    'Stuff': 'wheat',
    'Furniture': 'lamp',
    'Equipment': 'hat',
    'FieldDeco': 'flower',
    'Specialty': 'fish',
    'Ticket': 'ticket',
    'Frame': 'person',
}.items():
    also(name, 'Ic' + motif.capitalize())
