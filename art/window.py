"""The game's icon in docks and window lists, where it may be as small as 16 pixels."""
from kit import *

sky = box(3, 3, 58, 58, 15, '#7cc8f0', 0)
meadow = path('M3 46C18 37 46 37 61 46c0 9-6 15-15 15H18C9 61 3 55 3 46z', GREEN, 0)
home = box(17, 30, 30, 24, 2, CREAM) + path('M32 9L9 33h46z', RED) + box(27, 39, 10, 15, 1, BROWN)
texture('Window Icon', 128, 128, moved(0, 0, 2, sky + meadow + home + box(3, 3, 58, 58, 15, None, 4)))
