"""The slots of the quest panel, and the icons of steps and rewards that no other subject has."""

from kit import *


def slot(name, rim):
    shadow = '<circle cx="40" cy="42" r="37" fill="#2a1405" opacity=".3"/>'
    sprite(name, 80, 80, shadow + disc(40, 39, 36, rim) + disc(40, 39, 30, light(rim, 0.8), 0), 0)


slot('ActionIcon_NBg1QuestBg0', GOLD)  # for main and side quests
slot('ActionIcon_NBg1QuestBg', GREEN)  # for event quests
slot('TermQuestBg', PURPLE)
slot('TimeOrderBg', BLUE)
slot('WillowOrderBg', ORANGE)

icon(
    'QuestPaw',
    path('M32 30c9 0 18 12 16 20-2 7-10 3-16 3s-14 4-16-3c-2-8 7-20 16-20z', BROWN)
    + ''.join(oval(x, y, 6, 8, BROWN) for x, y in [(11, 29), (24, 16), (40, 16), (53, 29)]),
)
