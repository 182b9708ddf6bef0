"""The HUD: its round buttons, the card of the town's owner, and the icons that only it has."""
from kit import *

DARK = '#2a1405'


def flat_disc(x, y, radius, paint, opacity=1):
    return f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{paint}" opacity="{opacity}"/>'


def plate(name, color):
    """Adds a round cream button with a coloured rim and a shadow."""
    rim = flat_disc(56, 59, 52, DARK, 0.3) + flat_disc(56, 54, 52, dark(color, 0.6))
    rim += flat_disc(56, 54, 48.5, dark(color, 0.25)) + flat_disc(56, 52, 46.5, shade(light(color, 0.35), color))
    face = flat_disc(56, 53, 40, dark(color, 0.35)) + flat_disc(56, 54, 38.5, shade(WHITE, light(color, 0.72)))
    sprite(name, 112, 112, rim + face + shine('M16 39c4-11 12-20 24-25', 3.5), 0)


RIMS = {'Gold': GOLD, 'Green': GREEN, 'Blue': BLUE, 'Orange': ORANGE, 'Teal': TEAL, 'Pink': PINK, 'Purple': PURPLE}
for color_name, color in RIMS.items():
    plate('HudPlate' + color_name, color)
sprite('HudPlateFill', 112, 112, flat_disc(56, 54, 38.5, shade(light(GREEN, 0.5), light(GREEN, 0.15))), 0)


def rounded(x, y, width, height, radius, paint, opacity=1):
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" rx="{radius}" fill="{paint}" opacity="{opacity}"/>'


def ring(inset, radius, paint, width):
    size = 104 - 2 * inset
    place = f'x="{inset}" y="{inset}" width="{size}" height="{size}" rx="{radius}"'
    return f'<rect {place} fill="none" stroke="{paint}" stroke-width="{width}"/>'


# The frame is wide enough to hide the corners of the square portrait.
for suffix, rim, sky in ('', GOLD, '#8fd3f7'), ('Event', RED, '#ffd9a8'):
    back = rounded(2, 6, 100, 98, 26, DARK, 0.3) + rounded(6, 6, 92, 92, 22, shade(sky, light(sky, 0.8)))
    sprite('OwnerBack' + suffix, 104, 104, back, 0)
    border = ring(8, 20, INK, 12) + ring(8, 20, shade(light(rim, 0.4), dark(rim, 0.12)), 6.5)
    sprite('OwnerFrame' + suffix, 104, 104, border + shine('M8 30c0-13 8-22 22-22', 2.5), 0)

pill = rounded(0, 0, 44, 44, 22, INK) + rounded(2.5, 2.5, 39, 39, 19.5, '#dcb878')
sprite('HudPill', 44, 44, pill + rounded(2.5, 2.5, 39, 35.5, 18, shade('#fffdf6', '#fff0cc')), 21)

icon(
    'HudMenu',
    ''.join(box(x, y, 22, 22, 7, c) for x, y, c in ((8, 8, RED), (34, 8, GOLD), (8, 34, GREEN), (34, 34, BLUE))),
)
icon('HudBuild', moved(-1, 3, 0.9, motifs['house']) + moved(25, 23, 0.64, motifs['hammer']), 96)
icon('HudFurnish', moved(26, 0, 0.66, motifs['lamp']) + moved(-4, 8, 0.86, motifs['chair']), 96)
icon('HudHome', moved(7, 0, 0.88, motifs['house']) + moved(-1, 28, 0.58, motifs['back']), 96)
icon(
    'HudMove',
    path('M32 4l11 12h-7v12h12v-7l12 11-12 11v-7H36v12h7L32 60 21 48h7V36H16v7L4 32l12-11v7h12V16h-7z', GREEN),
)
icon(
    'HudNeedle',
    path('M32 4l11 28H21z', RED) + path('M32 60l11-28H21z', '#d7e2ea') + disc(32, 32, 4.5, GOLD, 2.5),
)
icon(
    'HudRose',
    line('M32 34v25', 8)
    + line('M32 34v25', 3.5, GREEN)
    + path('M33 52c2-9 10-12 19-10-2 9-10 13-19 10z', GREEN, 2.5)
    + path('M16 12l8 2 8-9 8 9 8-2c4 17-4 27-16 27S12 29 16 12z', '#ee4f68')
    + line('M24 14c10 4 16 12 12 24M40 14c-4 1-7 3-9 5', 2.2),
)
icon(
    'HudKeepnet',
    moved(9, -3, 0.72, turned(-30, motifs['fish']))
    + path('M11 30h42l-5 27H16z', '#d9a85f')
    + line('M13 39h38M15 48h34M24 31l2 26M40 31l-2 26', 2)
    + box(7, 26, 50, 7, 3.5, BROWN),
)
icon(
    'HudParcel',
    path('M5 20l27 12v28L5 47z', '#d9a85f')
    + path('M59 20L32 32v28l27-13z', '#bf8a45')
    + path('M32 7l27 13-27 12L5 20z', '#ecc583')
    + path('M22 12l27 12.5v11l-9 4v-11L13 16z', CREAM, 2.5),
)
icon(
    'HudLemur',
    ''.join(disc(x, 17, 9, GRAY) + disc(x, 17, 4, PINK, 0) for x in (13, 51))
    + oval(32, 35, 23, 21, GRAY)
    + path('M32 55c-14-2-21-12-18-23 4-8 14-6 18 2 4-8 14-10 18-2 3 11-4 21-18 23z', WHITE, 0)
    + ''.join(disc(x, 35, 7, '#4a3a34', 0) + disc(x, 35, 4.2, GOLD, 0) + disc(x, 35, 2, DARK, 0) for x in (22, 42))
    + oval(32, 46, 4.5, 3.5, '#4a3a34', 0),
)
icon(
    'HudTreeWater',
    moved(-3, 3, 0.92, motifs['tree']) + path('M50 28c6 9 10 14 10 20a10 10 0 0 1-20 0c0-6 4-11 10-20z', BLUE),
)
icon(
    'HudBan',
    line('M14 14l36 36', 8, RED) + f'<circle cx="32" cy="32" r="26" fill="none" stroke="{RED}" stroke-width="8"/>',
)

# How the town's owner is related to the player: a follower, a friend, or both.
icon('Frd_02You', disc(32, 32, 28, BLUE) + moved(7, 7, 0.78, turned(180, arrow(WHITE))))
icon('Frd_03I', disc(32, 32, 28, TEAL) + moved(7, 7, 0.78, arrow(WHITE)))
icon('Frd_04We', disc(32, 32, 28, CREAM) + moved(10, 8, 0.7, motifs['people']))

for rank, metal in enumerate((GOLD, '#cfd8e0', '#d98b4a'), 1):
    icon(f'CrownNo{rank}S', path('M9 50L6 19l14 12L32 11l12 20 14-12-3 31z', metal, 4))

for step in range(8):
    distance = 14 + step * 2.2
    leaf = moved(26, 26 - distance, 0.2, turned(step * 25, motifs['leaf']))
    leaves = ''.join(turned(angle + step * 9, leaf) for angle in range(0, 360, 72))
    icon(f'HudLeaves{step}', f'<g opacity="{min(1, 1.6 - step / 5):.2f}">{moved(4, 4, 0.875, leaves)}</g>', 128)

# The background of the time until the next unit refills. Off: the stock is full.
for suffix, face in ('', '#fffdf6'), ('Off', light(GREEN, 0.6)):
    sprite('Main_ContentBg_InBallo5' + suffix, 44, 44, rounded(0, 0, 44, 44, 22, face), 21)

CORNER = 'M12 84V32c0-12 8-20 20-20h52'
sprite('ViewfinderCorner', 96, 96, line(CORNER, 13, INK) + line(CORNER, 8, WHITE), 0)
