"""What the props of the town show."""
from kit import *

digits = ''.join(
    f'<text x="{32 * digit + 16}" y="39" font-size="42" font-weight="bold" font-family="Nimbus Sans" '
    f'text-anchor="middle" fill="#fff">{digit}</text>'
    for digit in range(10)
)
texture('Digits', 320, 48, digits)
