"""The sprites of profiles and name cards."""
from kit import *

icon('IcPen', turned(45, box(25, 8, 14, 36, 2, GOLD) + path('M25 44h14l-7 14z', CREAM) + box(25, 5, 14, 8, 3, PINK)))
icon('Frd_01No', disc(32, 32, 28, GRAY) + moved(11, 11, 0.66, motifs['person']))

# The background of a profile's character. It is golden for players whom an event honours.
for name, edge, ground in ('Raft_Boxbg02', '#4f8fb8', '#bfe4f7'), ('Raft_Boxbg04Youtube', '#c98a1b', '#ffe9a8'):
    sprite(name, 96, 96, box(0, 0, 96, 96, 20, edge, 0) + box(3, 3, 90, 89, 17, ground, 0), 22)

sprite('NameCard', 96, 96, box(0, 0, 96, 96, 0, '#fffdf6', 0) + box(7, 7, 82, 82, 16, TEAL, 0), 24)
