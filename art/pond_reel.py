"""The reel for the pond's contest. Its wheel is a sprite of its own, so that it can turn."""
from kit import *

STEEL = '#7fa6c4'


def round_about(step, drawing):
    return ''.join(turned(angle, drawing) for angle in range(0, 360, step))


icon(
    'PondReel',
    path('M26 2h12l3 16H23z', BROWN, 2)
    + disc(32, 33, 27, '#3f6f94', 2)
    + disc(32, 33, 21.5, '#2c4f6e', 1.4)
    + round_about(60, disc(32, 8.7, 1.3, '#cfe2ef', 0)),
    size=230,
)
icon(
    'PondReelWheel',
    disc(32, 32, 19, STEEL, 1.8)
    + round_about(60, oval(32, 20.500, 3.4, 4.6, '#2c4f6e', 1.1))
    + path('M30 30L44 13L50 18L35 34z', '#c9dbe8', 1.5)
    + disc(47, 15.500, 6.2, ORANGE, 1.8)
    + shine('M44 13.500q1.500-2 4-1.800', 1.6),
    size=230,
)
icon('PondReelGlow', f'<circle cx="32" cy="32" r="20.5" fill="none" stroke="#ffe27a" stroke-width="3" opacity=".9"/>', 230)
for state, color in ('On', GREEN), ('Off', GRAY):
    icon('PondReelKnob' + state, disc(32, 32, 26, color, 5) + shine('M17 26q5-10 14-10', 5), size=56)
