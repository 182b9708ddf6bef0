"""The barn and the silo, and the posters for special moments, some of which show them."""
from kit import *

BARN_RED, ROOF, SILO_WALL = '#d9573f', '#7a4a2a', '#dcc7a0'

barn = (
    path('M10 57V30l7-14 15-8 15 8 7 14v27z', BARN_RED, 2.4)
    + path('M5 32l9-19L32 3l18 10 9 19-5 2-8-17-14-8-14 8-8 17z', ROOF, 2.4)
    + box(20, 35, 24, 22, 1, dark(BARN_RED, 0.2), 2)
    + line('M22 37h20v18H22zM22 37l20 18M42 37L22 55', 2.2, CREAM)
    + disc(32, 23, 5.5, CREAM, 2)
    + line('M32 18v10M27 23h10', 1.4)
    + box(6, 55, 52, 5, 2.5, GREEN, 2.2)
)
silo = (
    box(16, 20, 32, 37, 2, SILO_WALL, 2.4)
    + line('M16 31c10 3 22 3 32 0M16 43c10 3 22 3 32 0', 1.6)
    + shine('M21 26v25', 3)
    + path('M11 22L32 4l21 18c-13 4-29 4-42 0z', BLUE, 2.4)
    + shine('M21 18l8-7', 2.4)
    + box(9, 55, 46, 5, 2.5, GREEN, 2.2)
    + moved(27, 24, 0.56, turned(14, motifs['wheat']))
)
for name, drawing in ('StorageBarn', barn), ('StorageSilo', silo):
    icon(name, drawing)
    icon(name + 'Large', drawing, 240)
icon(
    'StorageCrate',
    box(8, 14, 48, 42, 3, '#b98445')
    + path('M10 46l38-30h6v8L16 54h-6z', '#d9a85f', 2.5)
    + ''.join(box(6, y, 52, 10, 2, '#e3b670') for y in (11, 49)),
    104,
)


WIDTH, HEIGHT = 800, 450
SUBJECT_X, SUBJECT_Y = 200, 230


def poster(name, sky, ground, subject):
    """Adds a poster of the subject, a drawing in 64 x 64, in the rays of the sun. The right half is for text."""
    ray = f'M{SUBJECT_X} {SUBJECT_Y}l900 -110v220z'
    rays = ''.join(
        f'<path d="{ray}" fill="#fff" opacity=".16" transform="rotate({angle} {SUBJECT_X} {SUBJECT_Y})"/>'
        for angle in range(0, 360, 30)
    )
    clouds = ''.join(moved(x, y, size, motifs['cloud']) for x, y, size in ((14, 14, 1.3), (724, 236, 0.9)))
    hills = path('M-9 340c150-70 320-40 450 0s260-50 370-30v150H-9z', dark(ground, 0.12), 0)
    hills += path('M-9 380c200-60 500-30 820 10v70H-9z', ground, 0)
    flowers = ''.join(moved(x, y, 0.62, motifs['flower']) for x, y in ((16, 384), (70, 402), (318, 398)))
    stars = ''.join(
        moved(x, y, size, motifs['star']) for x, y, size in ((36, 130, 0.6), (318, 40, 0.8), (340, 150, 0.4))
    )
    backdrop = box(0, 0, WIDTH, HEIGHT, 0, shade(sky, light(sky, 0.6)), 0) + rays + clouds + hills
    texture(f'ExcitingShots/{name}', WIDTH, HEIGHT, backdrop + moved(40, 84, 5, subject) + flowers + stars)


poster('BarnUpgrade', '#58b8f0', GREEN, barn)
poster('GranaryUpgrade', '#ffb347', '#c9c445', silo)
poster('HouseUpgrade', '#f59ac0', GREEN, subject='')  # the house is drawn on top: art/buildings.py
poster('PondFishingShot', '#45c8d8', BLUE, motifs['trophy'] + moved(20, 26, 0.66, turned(-20, motifs['fish'])))
