"""The sprites of the chat screens."""
from kit import *

icon(
    'IcMegaphone',
    path('M10 26h12l24-15v42L22 38H10z', ORANGE)
    + path('M22 26l24-15v42L22 38z', GOLD)
    + path('M14 38h9l4 16h-9z', BROWN)
    + line('M52 22l6-5M54 32h7M52 42l6 5', 4),
)
