"""The buttons for an object that the player is placing, and the catalogue."""
from kit import *

sprite('MoveBarBg', 128, 128, box(3, 3, 122, 122, 40, '#fdf3dc', 4), border=48)


def bar_button(name, color, glyph):
    rim = f'<circle cx="32" cy="33" r="29" fill="{dark(color, .3)}" stroke="{dark(color, .55)}" stroke-width="2.5"/>'
    face = disc(32, 31, 26.5, color, 0) + shine('M14 22c4-7 10-11 17-11', 3)
    icon(name, rim + face + glyph, size=80)


def stroke(d, color):
    """Draws a white sign for a button of this colour."""
    return line(d, 10, dark(color, 0.45)) + line(d, 6, WHITE)


def motif(name, scale=0.6):
    return moved(32 - 32 * scale, 31 - 32 * scale, scale, motifs[name])


CHECK = 'M20 32l9 9 15-18'
bar_button('MovePlace', GREEN, stroke(CHECK, GREEN))
bar_button('MovePlaceOff', GRAY, line(CHECK, 6, light(GRAY, 0.6)))
bar_button('MoveCancel', ORANGE, stroke('M22 21l20 20M42 21L22 41', ORANGE))
bar_button('MoveRotate', BLUE, stroke('M44 35a12.500 12.500 0 1 1-2-12M45 16v9h-9', BLUE))
bar_button('MoveUp', BLUE, stroke('M32 44V20M22 29l10-10 10 10', BLUE))
bar_button('MoveDown', BLUE, stroke('M32 18v24M22 33l10 10 10-10', BLUE))
bar_button('MoveFill', TEAL, ''.join(box(x, y, 13, 13, 2, WHITE, 2) for x in (18, 33) for y in (17, 32)))
bar_button('MoveStore', TEAL, motif('chest'))
bar_button('MoveStoreAll', TEAL, moved(-5, -5, 1, motif('chest', 0.48)) + moved(5, 5, 1, motif('chest', 0.48)))
bar_button('MoveRemove', RED, motif('trash'))
bar_button('MoveAway', PURPLE, motif('train'))
bar_button('MoveStay', PURPLE, motif('train') + line('M15 46L49 15', 8, INK) + line('M15 46L49 15', 4.5, WHITE))

# ---- the catalogue

icon('CatalogueNew', disc(32, 32, 27, RED) + line('M32 17v17M32 46v.1', 8, WHITE))
for area, land in ((1, GREEN), (2, '#c9b458')):  # the area of the town from which an object is being moved
    sprite(f'Ground{area}', 112, 44, box(3, 8, 106, 33, 16, BROWN) + box(3, 3, 106, 31, 15, land))

icon('BtBg_06_LockBg002_3ic', ''.join(box(x, y, 23, 23, 6, '#d9d2c4') for x in (7, 34) for y in (7, 34)))
icon(
    'BtBg_06_LockBg002_5ic',
    box(3, 26, 58, 7, 2, CREAM)
    + box(3, 42, 58, 7, 2, CREAM)
    + ''.join(path(f'M{x} 58V17l6-9 6 9v41z', WHITE) for x in (8, 26, 44)),
)
icon('BtBg_06_LockBg002_9ic', box(28, 30, 8, 30, 2, BROWN) + box(6, 8, 52, 32, 5, CREAM) + line('M16 19h32M16 29h22'))
for name, drawing in {
    'BtBg_07_LockBg002_8ic': 'honey',
    'BtBg_06_LockBg002_4ic': 'chair',
    'BtBg_06_LockBg002_6ic': 'lamp',
    'BtBg_06_LockBg002_7ic': 'flower',
    'BtBg_06_LockBg002_8ic': 'house',
    'Fillter_Facility': 'balloon',
}.items():
    icon(name, motifs[drawing])
