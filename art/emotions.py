"""The icons of emotions, named by the ids of their rows: a round face of eyes, a mouth and a sign."""
from kit import *

FACE, BLUSH, TEAR, LOVE, HAND = '#ffd866', '#ff9d8a', '#58b6e8', '#ff5f85', '#ffe0c7'


def heart(x, y, k=1):
    return moved(x, y, k, path('M0 7C-12 -1 -5 -10 0 -3C5 -10 12 -1 0 7z', LOVE, 1.6))


def drop(x, y):
    return path(f'M{x} {y}q7 10 0 12q-7-2 0-12z', TEAR, 1.6)


def hand(x, y):
    return oval(x, y, 6.5, 8, HAND, 2.2)


def star(x, y):
    return path(f'M{x} {y - 8}q1 7 7 8q-6 1-7 8q-1-7-7-8q6-1 7-8z', '#ffffff', 1.8)


DOTS = oval(23, 30, 2.8, 3.8, INK, 0) + oval(41, 30, 2.8, 3.8, INK, 0)
HAPPY, SHUT = line('M18 31q5-8 10 0M36 31q5-8 10 0'), line('M18 30q5 5 10 0M36 30q5 5 10 0')
WINK, SQUEEZED = oval(23, 30, 2.8, 3.8, INK, 0) + line('M36 31q5-6 10 0'), line('M19 25l8 5l-8 4M45 25l-8 5l8 4')
WIDE = disc(23, 28, 6, '#ffffff', 2) + disc(41, 28, 6, '#ffffff', 2) + disc(23, 28, 2, INK, 0) + disc(41, 28, 2, INK, 0)
CROSS, WORRIED = DOTS + line('M17 21l11 5M47 21l-11 5'), DOTS + line('M17 25l10-4M47 25l-10-4')
SMILE, FROWN, FLAT, WAVY = line('M23 41q9 9 18 0'), line('M24 47q8-8 16 0'), line('M25 44h14'), line('M22 45q3-5 7 0t7 0t6 0')
GRIN, ROUND, LIPS = path('M21 39h22q-1 13-11 13t-11-13z', '#c9453c', 2.4), oval(32, 45, 4.5, 6, '#c9453c', 2.4), line('M30 39q8 2 1 5q7 3-1 5')
CHEEKS = oval(16, 39, 5, 3.2, BLUSH, 0) + oval(48, 39, 5, 3.2, BLUSH, 0)

EMOTIONS = [
    DOTS + GRIN + hand(55, 20),
    HAPPY + SMILE + line('M44 52l6 6l11-14', 5, '#4da83a'),
    SHUT + FROWN + line('M47 46l12 12M59 46l-12 12', 5, '#e0341f'),
    HAPPY + GRIN + hand(8, 14) + hand(56, 14),
    HAPPY + SMILE + hand(27, 54) + hand(37, 54),
    moved(0, 7, 1, SHUT + SMILE),
    HAPPY + SMILE + CHEEKS,
    DOTS + line('M36 21l10-2') + FLAT + hand(42, 54),
    SHUT + ROUND + line('M48 5h10l-10 11h10', 3, TEAR),
    SQUEEZED + GRIN,
    WORRIED + FROWN + drop(19, 35),
    CROSS + FROWN + line('M48 6q1 6-5 6M53 6q0 6 6 6M48 21q1-5-5-5M53 21q0-5 6-5', 3, '#e0341f'),
    WIDE + ROUND,
    DOTS + FLAT + line('M48 10c0-9 13-8 11 0c-1 4-6 3-6 9M53 25v1', 4, TEAR),
    SHUT + WAVY + drop(52, 10),
    WINK + SMILE + path('M43 50h9v-6l10 9l-10 9v-6h-9z', '#6cc04a', 2),
    heart(22, 29) + heart(42, 29) + SMILE,
    SHUT + CHEEKS + line('M28 43q4 4 8 0'),
    line('M19 25l9 9M28 25l-9 9M36 25l9 9M45 25l-9 9') + WAVY,
    SQUEEZED + WAVY + drop(53, 30),
    WORRIED + FLAT,
    turned(40, SQUEEZED + GRIN),
    SHUT + LIPS + CHEEKS,
    WINK + LIPS + heart(52, 46, 1.2),
    WINK + SMILE + CHEEKS + star(54, 11),
    SHUT + FROWN + line('M24 13v8M32 12v9M40 13v8', 2.5, TEAR),
    WINK + path('M28 44v7q5 7 10 0v-7z', LOVE, 2) + line('M22 42q10 5 20 0'),
    WIDE + WAVY + drop(54, 12),
    star(22, 29) + star(42, 29) + GRIN,
    CROSS + FLAT,
]
for number, features in enumerate(EMOTIONS, 1001):
    icon(f'Emotion/{number}', disc(32, 34, 26, FACE) + features)
