"""The functions for the drawings in art/. Each subject has a file of its own there, which the build paints:

    from kit import *

    icon('IcPlum', oval(32, 36, 18, 20, PURPLE) + shine('M22 30c1-5 4-8 8-9'))  # drawn in 64 x 64, y runs down
    also('Plum', 'IcPlum')                                   # a second name
    frame('OrchardBar', GREEN)                               # stretches to any size
    texture('Bark', 64, 64, box(0, 0, 64, 64, 0, BROWN, 0))  # for things of the world, and for large pictures

A change in this folder may repaint every subject, so what only one of them needs stays in its own file.
"""

from kit.colors import *
from kit.frames import *
from kit.motifs import *
from kit.pictures import also, icon, sprite, texture
from kit.shapes import *
