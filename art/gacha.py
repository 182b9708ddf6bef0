"""The boxes of the capsule machine, one for each grade of prizes, and the machine's lights."""

from kit import *

GRADES = (GREEN, BLUE, TEAL, PURPLE, PINK, GOLD, '#b9b2a8')  # the last one is for prizes that have been drawn

for grade, color in enumerate(GRADES, 1):
    frame(f'RandomBox{grade:02}', light(color, 0.35), size=64, radius=16, border=22, lip=5, line_width=3.5)

sprite('GachaBulb', 32, 32, '<circle cx="16" cy="16" r="12" fill="#ffe27a" stroke="#b5762a" stroke-width="3"/>')
