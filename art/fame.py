"""The rosette of fame, and one for each grade in three sizes. services/data/avatar/levels.rows has their names."""
from kit import *


def rosette(color, ribbon):
    return (
        path('M19 36l-6 24 11-5 8 6V38zM45 36l6 24-11-5-8 6V38z', ribbon)
        + disc(32, 26, 23, color)
        + moved(11.5, 5.2, 0.64, path(STAR, WHITE, 3.5))
    )


icon('Fame', rosette(GOLD, RED))
for grade, color in enumerate((GREEN, BLUE, PURPLE, RED, GOLD), 1):
    badge = rosette(color, dark(color))
    icon(f'FameIcon{grade}', badge)
    for size in (30, 50):
        icon(f'FameIcon{grade}_{size}', badge, size)
