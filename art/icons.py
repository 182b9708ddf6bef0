"""Every motif as an icon, and the other names under which the game asks for some."""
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
for i, (name, color) in enumerate((('C', GRAY), ('B', GREEN), ('A', BLUE), ('S', PURPLE), ('SS', ORANGE))):
    sprite(f'Grade{name}', 40, 40, moved(0, 0, 40 / 64, path(STAR, color, 4)))
    also(f'Grade{i}', f'Grade{name}')
