"""The marks of other players in the town."""
from kit import *

# For players who are off the screen. The point turns towards them.
point = path('M30 64h20L40 78z', WHITE)
sprite('VisitorMarker', 80, 80, point + disc(40, 40, 29, WHITE) + disc(40, 40, 23, GREEN, 0), 0)

cloud = box(4, 4, 56, 36, 18, WHITE, 3) + disc(24, 48, 4, WHITE, 2.5)
sprite('VisitorBusy', 64, 56, cloud + ''.join(disc(x, 22, 4, GREEN, 0) for x in (19, 32, 45)), 0)

# For the local player: above the head, and at the edge of the screen, where the point turns towards the player.
sprite('SelfMark', 34, 30, moved(-15, -14, 1, path('M17 18h30L32 42z', GREEN)), 0)
point = path('M34 76h28L48 93z', WHITE, 3.5)
sprite('SelfFrame', 96, 96, point + disc(48, 48, 36, WHITE, 3.5) + disc(48, 48, 30, light(BLUE, 0.5), 0), 0)
