"""The gems of the lemur game. Each icon has the Name of its row in services/data/games/lemur_game.rows."""
from kit import *


def gem(name, color, outline, table):
    icon(name, path(outline, color) + path(table, light(color, 0.5), 1.5) + shine('M23 24l5-5', 2.5), size=96)


gem('GemEmerald', '#3fc46a', 'M22 7h20l10 10v30L42 57H22L12 47V17z', 'M26 16h12l5 5v22l-5 5H26l-5-5V21z')
gem('GemSapphire', '#3f86f0', 'M32 5l23 13v28L32 59 9 46V18z', 'M32 16l13 8v16l-13 8-13-8V24z')
gem('GemRuby', '#ee3f55', 'M32 5l26 20-10 31H16L6 25z', 'M32 17l15 11-6 18H23l-6-18z')
gem('GemDiamond', '#a8e8fa', 'M17 10h30l13 16-28 31L4 26z', 'M24 14h16l5 12-13 24-13-24z')
