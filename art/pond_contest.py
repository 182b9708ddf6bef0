"""The pond's fishing contest."""
from kit import *

BANK = '#8fca5c'
WATER = '#6fc3ea'


def reeds(x, y, scale):
    stalk = ''.join(
        line(f'M{x0} 60Q{x0 + lean} 34 {x0 + 2 * lean} 8', 3, dark(GREEN, 0.3))
        + oval(x0 + 2 * lean, 8, 3.6, 9, BROWN, 2)
        for x0, lean in ((14, -3), (26, 1), (38, 4))
    )
    return moved(x, y, scale, stalk + path('M6 60q6-24-4-38 12 12 12 38zM34 60q2-26 16-34-8 14-6 34z', GREEN, 2))


def balloon(x, y, color):
    return line(f'M{x} {y + 20}q-5 14 2 30', 1.5) + oval(x, y, 15, 18, color, 2.5) + shine(f'M{x - 7} {y - 4}q1-6 5-8', 3)


def ripple(x, y, width):
    return f'<ellipse cx="{x}" cy="{y}" rx="{width}" ry="{width * 0.32}" fill="none" stroke="#ffffff" stroke-width="3" opacity=".7"/>'


texture(
    'PondContest',
    440,
    400,
    box(2, 2, 436, 396, 26, shade('#dff4ff', '#bfe6f7'), 0)
    + f'<clipPath id="scene"><rect x="2" y="2" width="436" height="396" rx="26"/></clipPath><g clip-path="url(#scene)">'
    + disc(360, 70, 34, '#fff0a0', 0)
    + path('M-10 210Q90 130 210 190T450 170V410H-10z', light(BANK, 0.25), 0)
    + path('M-10 236Q120 186 230 216T450 206V410H-10z', BANK, 0)
    + path('M30 300C30 236 130 222 226 226S412 244 412 304 330 384 216 384 30 364 30 300z', dark(BANK, 0.2), 0)
    + path('M42 300C42 246 136 234 226 238S400 254 400 304 322 372 216 372 42 356 42 300z', WATER, 0)
    + ripple(236, 306, 44)
    + ripple(236, 306, 24)
    + ripple(110, 322, 20)
    + line('M236 300Q300 96 404 70', 2.5, WHITE)
    + disc(236, 300, 9, WHITE, 2.5)
    + path('M227 300a9 9 0 0 1 18 0z', RED, 2.5)
    + line('M440 190L398 66', 8, BROWN)
    + balloon(66, 92, RED)
    + balloon(98, 70, GOLD)
    + balloon(124, 104, BLUE)
    + reeds(14, 196, 1.1)
    + reeds(330, 210, 0.8)
    + moved(76, 236, 1.5, turned(24, motifs['fish']))
    + '</g>',
)
