"""The marks of other players in the town."""
from kit import *

sprite('VisitorMarker', 64, 64, disc(32, 32, 29, WHITE) + disc(32, 32, 23, GREEN, 0), 0)

cloud = box(4, 4, 56, 36, 18, WHITE, 3) + disc(24, 48, 4, WHITE, 2.5)
sprite('VisitorBusy', 64, 56, cloud + ''.join(disc(x, 22, 4, GREEN, 0) for x in (19, 32, 45)), 0)
