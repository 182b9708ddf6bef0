"""The pictures of the theme store's sets, and its coin."""
from kit import *


def theme(name, sky, ground, things):
    """Adds the image of a set's theme."""
    scene = f'<rect width="304" height="216" rx="14" fill="{shade(light(sky, 0.5), sky)}"/>'
    scene += f'<path d="M0 160c60-26 110 10 170-8s90-16 134 2v48a14 14 0 0 1-14 14H14a14 14 0 0 1-14-14z" fill="{ground}"/>'
    texture('Proptheme/' + name, 304, 216, scene + ''.join(moved(x, y, size, thing) for x, y, size, thing in things))
    texture('PropThemeIcons/' + name, 64, 64, things[0][3])


def lighthouse(c):
    return (
        path('M24 60l4-38h8l4 38z', WHITE)
        + path('M26 40h12l1 10H25z', c, 0)
        + box(26, 13, 12, 9, 2, GOLD)
        + path('M23 13l9-9 9 9z', c)
    )


cone = path('M32 4l20 52H12z', PURPLE) + moved(22, 26, 0.34, motifs['star'])
sweet = line('M32 30v30', 5, WHITE) + disc(32, 22, 17, PINK) + disc(32, 22, 9, WHITE, 0) + disc(32, 22, 4, PINK, 0)
moon = path('M42 8a26 26 0 1 0 12 38A23 23 0 0 1 42 8z', GOLD)

theme('Wizard', PURPLE, GREEN, [(104, 44, 1.5, cone), (30, 110, 0.9, motifs['star']), (214, 100, 1, motifs['potion'])])
theme('Harbour', BLUE, '#f2d9a0', [(168, 10, 2.4, lighthouse(RED)), (34, 70, 1.7, motifs['boat'])])
theme('Sweets', PINK, '#ffe9f2', [(24, 50, 2, sweet), (190, 70, 1.6, sweet), (118, 96, 1.4, motifs['gift'])])
theme('Starlight', '#4b4f9c', '#6d71c4', [(110, 24, 1.9, moon), (34, 40, 0.7, motifs['star']), (232, 70, 0.9, motifs['star'])])

icon('ThemeCoin', disc(32, 32, 27, PINK, 4) + disc(32, 32, 19, light(PINK, 0.4), 2) + moved(17, 16, 0.47, motifs['crown']), 96)
