"""Textures for the town's props."""
from kit import *

digits = ''.join(
    f'<text x="{32 * digit + 16}" y="39" font-size="42" font-weight="bold" font-family="Nimbus Sans" '
    f'text-anchor="middle" fill="#fff">{digit}</text>'
    for digit in range(10)
)
texture('Digits', 320, 48, digits)

# The rainbow fades towards its feet.
bands = ['#a58ae8', '#6fa8f0', '#74d68c', '#fff07a', '#ffb45e', '#ff7f7f']
stops = ''.join(f'<stop offset="{0.76 + 0.04 * i:.2f}" stop-color="{color}"/>' for i, color in enumerate(bands))
rainbow = (
    '<radialGradient id="bands" gradientUnits="userSpaceOnUse" cx="128" cy="128" r="128">'
    f'<stop offset=".7" stop-color="{bands[0]}" stop-opacity="0"/>{stops}'
    f'<stop offset="1" stop-color="{bands[-1]}" stop-opacity="0"/></radialGradient>'
    '<linearGradient id="feet" x2="0" y2="1"><stop offset=".45" stop-color="#fff"/><stop offset=".98"/></linearGradient>'
    '<mask id="fade"><rect width="256" height="128" fill="url(#feet)"/></mask>'
    '<rect width="256" height="128" fill="url(#bands)" mask="url(#fade)"/>'
)
texture('Rainbow', 256, 128, rainbow)
