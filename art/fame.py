"""The badges of the grades of fame, as services/data/avatar/levels.rows names them, each also small and large."""
from kit import *

for grade, color in enumerate((GREEN, BLUE, PURPLE, RED, GOLD), 1):
    badge = disc(32, 32, 27, color, 4) + moved(9.6, 9, 0.7, path(STAR, CREAM, 4)) + shine('M13 25c2-6 6-10 11-12')
    icon(f'FameIcon{grade}', badge)
    for size in (30, 50):
        icon(f'FameIcon{grade}_{size}', badge, size)
