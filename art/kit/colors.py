"""The game's colours, written as '#rrggbb'."""

INK = '#5b3a1f'  # the outlines of shapes
GREEN = '#7cc142'
BLUE = '#4fa8e0'
RED = '#e8553f'
GOLD = '#ffc93c'
ORANGE = '#f59331'
PINK = '#f48fb1'
PURPLE = '#a678d8'
BROWN = '#a8713a'
CREAM = '#fdf0cf'
GRAY = '#a9adb0'
WHITE = '#ffffff'
TEAL = '#45b8a5'
SKIN = '#ffd9b0'


def rgb(color):
    return [int(color[i : i + 2], 16) for i in (1, 3, 5)]


def mix(color, other, share):
    return '#' + ''.join(f'{round(a + (b - a) * share):02x}' for a, b in zip(rgb(color), rgb(other)))


def light(color, share=0.35):
    return mix(color, WHITE, share)


def dark(color, share=0.22):
    return mix(color, '#3a1f0a', share)


def shade(top, bottom=None):
    """Returns a gradient from `top` down to `bottom`. tools/paint.py defines it from the colours in its name."""
    return f'url(#shade_{top[1:]}_{(bottom or dark(top, 0.12))[1:]})'
