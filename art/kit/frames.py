"""Backgrounds for widgets."""
from kit.colors import dark, light, shade
from kit.motifs import motifs
from kit.pictures import sprite
from kit.shapes import disc, moved, shine


def frame(name, color, edge=None, size=48, radius=12, border=16, lip=4, line_width=3, top=None, gloss=0.35):
    """Adds a rounded box with a dark edge, a bright line inside it, and a lip at its bottom."""
    edge, top = edge or dark(color, 0.55), top or light(color, 0.22)
    w = line_width
    s = f'<rect x="{w / 2}" y="{w / 2}" width="{size - w}" height="{size - w}" rx="{radius}" fill="{dark(color, .28)}" stroke="{edge}" stroke-width="{w}"/>'
    s += f'<rect x="{w}" y="{w}" width="{size - 2 * w}" height="{size - 2 * w - lip}" rx="{radius - w / 2}" fill="{shade(top, color)}"/>'
    s += f'<rect x="{w + 1}" y="{w + 1}" width="{size - 2 * w - 2}" height="{size - 2 * w - lip - 2}" rx="{radius - w / 2 - 1}" fill="none" stroke="#fff" stroke-width="1.6" opacity="{gloss}"/>'
    sprite(name, size, size, s, border)


def inset(name, color, edge, size=32, radius=9, border=12):
    """Adds a hollow for other widgets."""
    s = f'<rect x="1" y="1" width="{size - 2}" height="{size - 2}" rx="{radius}" fill="{shade(dark(color, .07), color)}" stroke="{edge}" stroke-width="2"/>'
    sprite(name, size, size, s, border)


def round_button(name, color, motif, size=64):
    c = dark(color, 0.55)
    s = (
        disc(32, 33, 29, dark(color, 0.3), 0)
        + f'<circle cx="32" cy="32" r="29" fill="{dark(color, .3)}" stroke="{c}" stroke-width="3"/>'
    )
    s += f'<circle cx="32" cy="30" r="26.500" fill="{shade(light(color, .25), color)}"/>' + shine(
        'M14 22c4-7 10-11 17-11', 3
    )
    sprite(name, size, size, moved(0, 0, size / 64, s + moved(12.8, 10.800, 0.6, motifs[motif])))


def plain(name, color, size=8, opacity=1, radius=0, border=None):
    sprite(
        name,
        size,
        size,
        f'<rect width="{size}" height="{size}" rx="{radius}" fill="{color}" opacity="{opacity}"/>',
        border,
    )
