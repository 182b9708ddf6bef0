"""The goods of specialty makers, the token that makers and the mixer yield, a bee, and the categories of designs."""
from kit import *

icon('Honey', motifs['honey'], size=96)
icon('Wool', motifs['yarn'], size=96)
icon('Mushroom', motifs['mushroom'], size=96)
icon('ArtisanToken', disc(32, 32, 27, GOLD) + disc(32, 32, 20, CREAM, 2) + moved(16, 16, 0.5, motifs['hammer']), size=96)

texture(
    'Bee',
    64,
    64,
    oval(24, 17, 9, 13, '#e8f6ff', 2)
    + oval(39, 17, 9, 13, '#e8f6ff', 2)
    + oval(32, 38, 22, 15, GOLD)
    + line('M26 24v28M37 24v28', 6)
    + disc(48, 35, 2.5, INK, 0),
)

# clothes: outfits, headwear, accessories
icon('BtBg_06_LockBg003_1ic', motifs['shirt'])
icon('BtBg_06_LockBg003_2ic', motifs['hat'])
icon('BtBg_06_LockBg003_4ic', motifs['backpack'])
# furniture: standing pieces, wall pieces, floors, wallpapers, windows, partitions
icon('BtBg_06_LockBg004_1ic', motifs['chair'])
icon(
    'BtBg_06_LockBg004_2ic',
    box(6, 10, 52, 44, 4, GOLD)
    + box(14, 18, 36, 28, 2, '#bfe6f7', 2.5)
    + path('M15 45l12-15 8 9 5-5 9 11z', GREEN, 2.5)
    + disc(41, 26, 4, ORANGE, 2),
)
icon(
    'BtBg_06_LockBg004_3ic',
    path('M14 16h36l10 34H4z', BROWN) + line('M23 17l-5 32M32 17v32M41 17l5 32M9 33h17M32 26h11M37 41h20', 2.5),
)
icon(
    'BtBg_06_LockBg004_4ic',
    box(10, 14, 36, 44, 2, CREAM)
    + line('M19 22v30M28 22v30M37 22v30', 4, PINK)
    + box(5, 6, 50, 12, 6, PINK)
    + disc(51, 12, 3, WHITE, 2),
)
icon(
    'BtBg_06_LockBg004_5ic',
    box(9, 6, 46, 46, 4, WHITE)
    + box(15, 12, 34, 34, 1, '#8fd2f0', 2.5)
    + line('M32 12v34M15 29h34')
    + box(5, 50, 54, 8, 3, WHITE),
)
icon(
    'BtBg_06_LockBg004_6ic',
    path('M5 12l18-4v46L5 58z', GREEN) + path('M23 8l18 4v46l-18-4z', CREAM) + path('M41 12l18-4v46l-18 4z', GREEN),
)
