"""The menu of a thing's actions: its frame, its buttons, and the icons that no other subject has."""
from kit import *


def round_button(name, rim, face):
    shadow = '<circle cx="56" cy="59" r="52" fill="#2a1405" opacity=".3"/>'
    sprite(name, 112, 112, shadow + disc(56, 55, 51, rim) + disc(56, 55, 42, shade(WHITE, face), 0), 0)


round_button('ActionIcon_NBg1On', GREEN, light(GREEN, 0.7))  # for actions that are dragged
round_button('ActionIcon_NBg2On', ORANGE, light(GOLD, 0.6))  # for actions that are tapped
round_button('ActionIcon_NBg3On', PURPLE, light(PURPLE, 0.7))  # for talking about a task with a time limit
round_button('ActionIcon_NBg4On', RED, light(GOLD, 0.4))  # for talking about the main quest
round_button('ActionIcon_NBg1Off', GRAY, light(GRAY, 0.3))

MENU = '#fff8e6'
sprite('ActionMenuBg', 112, 112, f'<rect x="3" y="3" width="106" height="106" rx="42" fill="{MENU}" {ink(4)}/>', 48)
sprite('ActionMenuTail', 44, 28, f'<path d="M2 0H42V7L22 26L2 7Z" fill="{MENU}"/>' + line('M2.5 5L22 25L41.5 5', 4), 0)
icon('ActionDrag', disc(32, 32, 27, GREEN) + path('M26 15h12v17h10L32 50 16 32h10z', WHITE, 2.5))

icon(
    'ActionEnter',
    path('M20 58V22a18 16 0 0 1 36 0v36z', BROWN)
    + path('M27 58V24a11 10 0 0 1 22 0v34z', GOLD, 2)
    + path('M4 33h17v-9l17 15-17 15v-9H4z', GREEN),
)
icon('ActionUpgrade', moved(0, 8, 0.85, motifs['house']) + path('M48 4l14 17h-8v15H42V21h-8z', GREEN))
icon(
    'ActionSickle',
    turned(
        25, box(20, 38, 10, 24, 4, BROWN) + path('M21 39C6 26 14 3 36 3c9 0 16 4 20 11C40 5 20 16 30 39z', '#d7e2ea')
    ),
)
icon('ActionInfo', disc(32, 32, 27, BLUE) + disc(32, 18, 4.5, WHITE, 0) + box(28, 26, 8, 23, 4, WHITE, 0))
icon(
    'ActionScissors',
    path('M16 5l26 38-7 4z', '#d7e2ea')
    + path('M48 5L22 43l7 4z', '#d7e2ea')
    + ''.join(disc(x, 50, 10, PINK) + disc(x, 50, 4, WHITE, 2) for x in (19, 45)),
)
icon(
    'ActionDesign',
    box(7, 6, 42, 52, 5, '#8fc4f0')
    + line('M16 17h24M16 27h24M16 37h12', 2.6, WHITE)
    + path('M53 24l8 8-23 23-11 3 3-11z', GOLD, 2.6),
)
icon('ActionQuest', path(BUBBLE, WHITE) + line('M32 18.5v8.5M32 36.5v.1', 7, RED))
icon('ActionTimedTalk', motifs['chat'] + moved(30, 0, 0.52, motifs['clock']))

texture(
    'TouchRing',
    128,
    128,
    '<circle cx="64" cy="64" r="54" fill="#fff" fill-opacity=".2" stroke="#fff" stroke-width="11"/>',
)
