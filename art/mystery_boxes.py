"""Mystery boxes, each in its own paper."""

from kit import *

QUESTION = 'M25 42c0-8 14-8 14 0 0 5-7 4-7 9M32 55.5v.1'


def mystery_box(name, paper, ribbon):
    lid = box(7, 19, 50, 13, 3, light(paper, 0.25))
    body = box(11, 31, 42, 27, 3, paper)
    bow = path('M32 19c-4-9-15-10-15-4 0 4 8 5 15 4zM32 19c4-9 15-10 15-4 0 4-8 5-15 4z', ribbon)
    icon(name, body + lid + bow + line(QUESTION, 8) + line(QUESTION, 4, WHITE), size=96)


mystery_box('LittleBox', TEAL, GOLD)
mystery_box('PaintedBox', PURPLE, PINK)
mystery_box('GoldenBox', GOLD, RED)
