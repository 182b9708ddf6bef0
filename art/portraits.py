"""The pictures that players choose for themselves (Head...), and the frames around them (Texture...)."""
from kit import *

SIZE = 96
SHORT = 'M15 31C11 6 53 6 49 31c-3-3-5-7-6-11-6 5-15 6-23 4-1 3-3 5-5 7z'
FRINGE = 'M15 33C10 5 54 5 49 33c-6-2-13-7-17-13-4 6-11 11-17 13z'
CURLS = ''.join(disc(x, y, 7, '#3d2a22', 2) for x, y in ((17, 25), (47, 25), (22, 16), (42, 16), (32, 13)))
STRAW_HAT = oval(32, 21, 25, 6, GOLD, 2) + path('M19 20c0-16 26-16 26 0-8 3-18 3-26 0z', GOLD, 2)


def long_hair(color):
    return path('M13 30C11 3 53 3 51 30l3 22H10z', color, 2)


def head(number, sky, shirt, hair, behind='', skin=SKIN):
    drawing = box(0, 0, 64, 64, 13, sky, 0) + behind + path('M12 65c1-12 9-16 20-16s19 4 20 16z', shirt, 2)
    drawing += oval(32, 33, 17, 17, skin, 2) + hair
    for x in 25, 39:
        drawing += oval(x, 34, 2.1, 2.7, '#2a1405', 0) + oval(x + (x - 32) * 0.55, 39.5, 3, 2, PINK, 0)
    icon(f'Head{number}', drawing + line('M28 41c2 3 6 3 8 0', 1.8), SIZE)


head(0, '#a5d8f3', BLUE, path(SHORT, BROWN, 2) + STRAW_HAT)
head(1, '#ffd0dc', RED, path(FRINGE, BROWN, 2), long_hair(BROWN))
head(2, '#c9eaa0', RED, path(SHORT, BROWN, 2))
head(3, '#ffe9a8', TEAL, CURLS, skin='#c98d5e')
head(4, '#d9c6f2', GREEN, path(FRINGE, '#3d2a22', 2), long_hair('#3d2a22'))
head(5, '#b4ebe0', PURPLE, path(SHORT, GOLD, 2))


def portrait_frame(number, color, ornament=''):
    rim = '<rect x="4.5" y="4.5" width="55" height="55" rx="13" fill="none" stroke="{}" stroke-width="{}"/>'
    icon(f'Texture{number}', rim.format(dark(color, 0.6), 7) + rim.format(color, 4) + ornament, SIZE)


portrait_frame(0, '#fff3d6')
portrait_frame(1, GREEN, moved(-1, 0, 0.32, motifs['leaf']) + moved(44, 0, 0.32, motifs['flower']))
portrait_frame(2, GOLD, moved(22, -2, 0.32, motifs['crown']))
