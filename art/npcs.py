"""The portraits of the NPCs, by the Name of their rows, and the hats that only they wear."""
from kit import *

SIZE, LARGE = 128, 192
NAVY, VIOLET, MOSS, COAL = '#2f4a7c', '#7b57c9', '#8db566', '#453d4e'
# The keys are the IDs of the tables HairColor and SkinColor.
HAIR = {2: '#3a3036', 3: '#f6c862', 4: '#e27036', 5: '#5c3c2c', 6: '#d6d8e0', 7: '#f896b6', 8: '#628cd6'}
SKINS = {1: '#ffe0c7', 2: '#ffecde', 3: '#f2c498', 4: '#ce9468', 5: '#966648'}


# ---- hair: each function returns the parts behind and in front of the head
def short(c):
    return '', path('M14 37C9 9 55 9 50 37c-3-3-5-7-6-10-6 4-15 5-24 3-1 3-3 5-6 7z', c, 2)


def parted(c):
    return '', path('M14 38C9 9 55 9 50 38c-4-3-6-7-7-10-8 1-14-1-18-5-2 7-6 12-11 15z', c, 2)


def curly(c):
    curls = (15, 33), (49, 33), (18, 23), (46, 23), (27, 19), (37, 19)
    return '', ''.join(disc(x, y, 6.5, c, 2) for x, y in curls)


def fringe(c):
    return path('M14 39C8 8 56 8 50 39c-7-2-14-7-18-14-4 7-11 12-18 14z', c, 2)


def bob(c):
    return path('M11 36C8 7 56 7 53 36c1 8 0 13-4 15H15c-4-2-5-7-4-15z', c, 2), fringe(c)


def long(c):
    return path('M12 35C9 7 55 7 52 35l3 24H9z', c, 2), fringe(c)


def bun(c):
    return disc(32, 11, 8, c, 2), fringe(c)


def pigtails(c):
    return oval(9, 43, 6, 10, c, 2) + oval(55, 43, 6, 10, c, 2), fringe(c)


def ponytail(c):
    return path('M45 22c14-2 17 14 12 29-6-3-10-9-10-17z', c, 2), fringe(c)


# ---- hats, as they sit on the head of a portrait
STATION_CAP = (
    path('M15 21l-4-9c8-8 34-8 42 0l-4 9z', NAVY, 2)
    + box(15, 19, 34, 6, 1, RED, 2)
    + path('M15 25h34c-5 7-29 7-34 0z', COAL, 2)
    + disc(32, 14, 3, GOLD, 1.5)
)
WIZARD_HAT = (
    oval(32, 24, 26, 5.5, VIOLET, 2)
    + path('M18 23C22 12 28 4 43 3c-3 5 0 12 3 20-8 3-20 3-28 0z', VIOLET, 2)
    + line('M20 20c7 3 17 3 24 0', 3, GOLD)
    + disc(44, 4, 2.6, GOLD, 1.5)
)
ANGLER_HAT = (
    path('M17 20l3-11c6-3 18-3 24 0l3 11 8 8c-12 3-34 3-46 0z', MOSS, 2)
    + line('M18 19c8 2 20 2 28 0', 3, CREAM)
    + oval(42, 15, 2.2, 3.4, RED, 1.5)
)
TOP_HAT = (
    oval(32, 23, 23, 5, COAL, 2) + path('M20 22L18 3h28l-2 19c-7 2-17 2-24 0z', COAL, 2) + line('M21 18h22', 4, GOLD)
)
WAISTCOAT = (
    path('M19 63c0-4 1-8 3-10l10 9 10-9c2 2 3 6 3 10z', '#8a5233', 2) + path('M26 54l12 6v-6l-12 6z', RED, 1.5)
)
SAILOR_CAP = (
    path('M46 22l10 9-4 3-8-9zM42 24l5 12-5 1-4-12z', NAVY, 2)
    + disc(32, 5, 3.5, RED, 2)
    + path('M15 20C4 4 22 5 32 5s28-1 17 15z', WHITE, 2)
    + box(14, 18, 36, 8, 2, NAVY, 2)
)
STRAW_HAT = oval(32, 23, 26, 6, '#f2cf7a', 2) + path('M19 22c0-17 26-17 26 0-8 3-18 3-26 0z', '#f2cf7a', 2)
BEANIE = disc(32, 7, 4, CREAM, 2) + path('M15 25c0-21 34-21 34 0z', '#f0806c', 2) + box(13, 22, 38, 7, 3, CREAM, 2)
BERET = path('M12 23C8 8 50 5 53 19c0 7-32 3-41 4z', VIOLET, 2) + line('M33 10V6', 2)
CAP = path('M14 26c0-22 36-22 36 0z', '#3f8fd8', 2) + path('M14 26c8-4 28-4 36 0-6 6-30 6-36 0z', '#ffd34d', 2)
BOW = path('M32 14l-11-6v12zl11-6v12z', PINK, 2) + disc(32, 14, 2.8, PINK, 2)
GLASSES = box(19, 34, 11, 8, 3.5, COAL, 1.5) + box(34, 34, 11, 8, 3.5, COAL, 1.5) + line('M30 37h4', 1.5)

for name, hat in (
    ('StationCap', STATION_CAP),
    ('WizardHat', WIZARD_HAT),
    ('AnglerHat', ANGLER_HAT),
    ('TopHat', TOP_HAT),
    ('SailorCap', SAILOR_CAP),
):
    icon(f'Acc_{name}', moved(-3, 13, 1.1, hat))


def portrait(name, hair, hair_color, skin, shirt, worn='', size=SIZE):
    behind, over = hair(HAIR[hair_color])
    drawing = behind + path('M14 63c1-9 8-12 18-12s17 3 18 12z', shirt, 2) + oval(32, 37, 17.5, 16.5, SKINS[skin], 2)
    for x in 25, 39:
        drawing += oval(x, 38.5, 2.1, 2.8, '#2a1405', 0) + disc(x + 0.7, 37.5, 0.8, WHITE, 0)
        drawing += oval(x + (x - 32) * 0.55, 43.5, 3, 1.9, mix(SKINS[skin], '#f0607c', 0.45), 0)
    icon(name, drawing + line('M28 45c2 3 6 3 8 0', 1.8) + over + worn, size)


def dweller(name, hair, hair_color, skin, **looks):
    """Adds a dweller's portraits, one for each grade: NAME_B, NAME_A, NAME_S."""
    for grade, (shirt, worn) in looks.items():
        portrait(f'{name}_{grade}', hair, hair_color, skin, shirt, worn, LARGE)
    also(name, f'{name}_B')


portrait('James', parted, 6, 1, NAVY, STATION_CAP)
portrait('Wiz', short, 8, 2, VIOLET, WIZARD_HAT)
portrait('Pierre', curly, 4, 3, MOSS, ANGLER_HAT)
portrait('Zodu', short, 2, 4, WHITE, WAISTCOAT + TOP_HAT)
portrait('Hazel', ponytail, 5, 3, PINK, STRAW_HAT)
dweller('El', pigtails, 3, 2, B=(BLUE, BOW), A=(PINK, BOW), S=(PURPLE, BERET))
dweller('Bruno', curly, 5, 3, B=('#3f8fd8', CAP), A=(GREEN, BEANIE), S=(GOLD, TOP_HAT))
dweller('Nora', bob, 2, 1, B=(GREEN, GLASSES), A=(PURPLE, GLASSES), S=(PINK, BERET))
dweller('Otto', parted, 4, 2, B=(BROWN, BERET), A=(WHITE, SAILOR_CAP), S=(NAVY, TOP_HAT))


def behind_dweller(grade, color):
    """Adds the background for dwellers of this grade."""
    beam = '<path d="M64 72L50 -40h28z" fill="#fff" opacity=".22" transform="rotate({} 64 72)"/>'
    clip = f'<clipPath id="Bg{grade}"><rect x="3" y="3" width="122" height="122" rx="21"/></clipPath>'
    ground = f'<rect width="128" height="128" fill="{shade(light(color, 0.62), light(color, 0.2))}"/>'
    floor = f'<ellipse cx="64" cy="122" rx="60" ry="16" fill="{dark(color, 0.1)}" opacity=".45"/>'
    beams = ''.join(beam.format(angle) for angle in range(0, 360, 30))
    edge = f'<rect x="3" y="3" width="122" height="122" rx="21" fill="none" stroke="{dark(color)}" stroke-width="4"/>'
    sprite(f'Bg{grade}', 256, 256, moved(0, 0, 2, f'{clip}<g clip-path="url(#Bg{grade})">{ground}{beams}{floor}</g>{edge}'))


behind_dweller('B', GREEN)
behind_dweller('A', BLUE)
behind_dweller('S', PURPLE)
portrait('Daniel', curly, 2, 5, GREEN, BEANIE)
portrait('Finn', short, 4, 3, WHITE, SAILOR_CAP)
portrait('Coco', bob, 7, 2, PURPLE, GLASSES)
portrait('Willow', bun, 6, 1, BLUE)
portrait('Ruby', long, 4, 4, GOLD, BERET)
portrait('Oakley', short, 5, 4, BLUE, CAP)
portrait('Marina', long, 8, 3, GOLD)
portrait('Toby', parted, 3, 1, WHITE)
portrait('June', ponytail, 2, 5, PURPLE)
