"""Shapes as SVG text, joined with +. Each is shaded in its colour `c` (None: hollow), with an outline `w` wide."""
from kit.colors import INK, dark, light, shade


def fill(c):
    return 'none' if c is None else c if c.startswith('url') else shade(light(c, 0.28), dark(c, 0.06))


def ink(width):
    return f'stroke="{INK}" stroke-width="{width}" stroke-linejoin="round" stroke-linecap="round"' if width else ''


def path(d, c, w=3):
    return f'<path d="{d}" fill="{fill(c)}" {ink(w)}/>'


def disc(x, y, r, c, w=3):
    return f'<circle cx="{x}" cy="{y}" r="{r}" fill="{fill(c)}" {ink(w)}/>'


def oval(x, y, rx, ry, c, w=3):
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{fill(c)}" {ink(w)}/>'


def box(x, y, w, h, r, c, line=3):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}" fill="{fill(c)}" {ink(line)}/>'


def line(d, w=3, c=INK):
    return f'<path d="{d}" fill="none" stroke="{c}" stroke-width="{w}" stroke-linejoin="round" stroke-linecap="round"/>'


def shine(d, w=3.5):
    return line(d, w, '#ffffff').replace('/>', ' opacity=".65"/>')


def turned(a, s):
    return f'<g transform="rotate({a} 32 32)">{s}</g>'


def moved(x, y, k, s):
    return f'<g transform="translate({x} {y}) scale({k})">{s}</g>'
