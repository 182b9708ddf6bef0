"""The surfaces of a town's map, and its weather. They are nearly white, because the map gives them their colours."""
import math
import random

from kit import *

SIZE = 256  # pixels; a tile covers 4 x 4 cells


def tiled(drawing):
    """Makes the drawing repeat: whatever extends beyond an edge reappears at the opposite one."""
    shifts = [(x, y) for x in (-SIZE, 0, SIZE) for y in (-SIZE, 0, SIZE)]
    return ''.join(f'<g transform="translate({x} {y})">{drawing}</g>' for x, y in shifts)


def surface(name, ground, drawing):
    texture(name, SIZE, SIZE, f'<rect width="{SIZE}" height="{SIZE}" fill="{ground}"/>' + tiled(drawing))


def scattered(seed, per_side, draw):
    """Draws something at a random position in each square of a grid. This looks irregular, but has no clumps."""
    dice = random.Random(seed)
    step = SIZE / per_side
    squares = [(column, row) for column in range(per_side) for row in range(per_side)]
    return ''.join(draw((x + dice.random()) * step, (y + dice.random()) * step, dice) for x, y in squares)


def speck(x, y, radius, color, stretch=1.0):
    return f'<ellipse cx="{x:.1f}" cy="{y:.1f}" rx="{radius * stretch:.1f}" ry="{radius:.1f}" fill="{color}"/>'


def clover(x, y, dice):
    color = dice.choice(['#fffff4', '#fffff4', '#dfe9e0'])
    turn, size = dice.random() * 6, dice.uniform(1.8, 2.8)
    leaves = [turn + leaf * 2 * math.pi / 3 for leaf in range(3)]
    return ''.join(speck(x + 1.3 * size * math.cos(a), y + 1.3 * size * math.sin(a), size, color) for a in leaves)


def blades(x, y, dice):
    """Draws three strokes side by side, which look like grass from every side."""
    color = dice.choice(['#dfebd8', '#dfebd8', '#e5eedd', '#fffff2'])
    return ''.join(
        f'<path d="M{x + 4.5 * place:.1f} {y + dice.uniform(-2, 2):.1f}q{slant:.1f} 3 {slant / 2:.1f} {dice.uniform(5, 8):.1f}" '
        f'fill="none" stroke="{color}" stroke-width="2.2" stroke-linecap="round"/>'
        for place, slant in ((-1, -1.5), (0, 1), (1, 1.5))
    )


def cobbles():
    dice = random.Random(3)
    stones = ''
    for row in range(8):
        x = row * 21 % 43
        for width in dice.sample([34, 38, 42, 44, 48, 50], 6):
            color = dice.choice(['#ffffff', '#fbf8f4', '#f6f3f0', '#f1efee', '#fff8ee'])
            stones += (
                f'<rect x="{x + 1.3}" y="{row * 32 + 1.3}" width="{width - 2.6}" height="29.4" rx="8" fill="{color}"/>'
            )
            x += width
    return stones


def ripple(x, y, dice):
    width = dice.uniform(7, 13)
    return (
        f'<path d="M{x:.1f} {y:.1f}q{width / 2:.1f} 4 {width:.1f} 0t{width:.1f} 0" fill="none" stroke="#fff" '
        'stroke-width="2.2" stroke-linecap="round"/>'
    )


surface(
    'Grass',
    '#f1f4ee',
    scattered(1, 4, lambda x, y, dice: speck(x, y, dice.uniform(12, 24), '#f7f9f1', dice.uniform(0.8, 1.6)))
    + scattered(3, 3, lambda x, y, dice: speck(x, y, dice.uniform(10, 20), '#e9efe4', dice.uniform(1, 1.8)))
    + scattered(8, 7, blades)
    + scattered(2, 5, clover),
)
surface(
    'Soil',
    '#f8f7f5',
    scattered(4, 4, lambda x, y, dice: speck(x, y, dice.uniform(9, 18), '#f3f1ed', 1.6))
    + scattered(5, 9, lambda x, y, dice: speck(x, y, dice.uniform(1, 3), dice.choice(['#fff', '#e4e0da']), 1.3)),
)
surface('Cobbles', '#dcd6cc', cobbles())
surface(
    'Ripples',
    '#d9eaf6',
    scattered(6, 3, lambda x, y, dice: speck(x, y, dice.uniform(12, 22), '#deeef8', 2)) + scattered(7, 4, ripple),
)
texture('RainStreak', 64, 64, '<rect x="30.5" y="2" width="3" height="60" rx="1.5" fill="#fff"/>')
