"""The dialog window and the speech bubbles."""
from kit import *

frame('BubbleHead', WHITE, '#7a5a3c', size=56, radius=20, border=24, lip=0, line_width=3, top=WHITE, gloss=0)
icon('DialogNext', disc(32, 32, 27, BLUE) + path('M19 24h26L32 46z', WHITE, 0))
icon('DialogEnd', disc(32, 32, 27, GREEN) + line('M19 33l9 10 17-20', 7, WHITE))

bark = path('M18 63c4-8 4-18 3-30h22c-1 12-1 22 3 30z', BROWN, 2)
crown = path('M12 34C1 30 4 14 16 14 18 1 46 1 48 14c12 0 15 16 4 20-8 4-32 4-40 0z', GREEN, 2)
eyes = oval(27, 45, 1.9, 2.6, '#2a1405', 0) + oval(37, 45, 1.9, 2.6, '#2a1405', 0)
fruit = disc(20, 23, 3, RED, 1) + disc(34, 14, 3, RED, 1) + disc(45, 26, 3, RED, 1)
icon('TalkingTree', bark + crown + fruit + eyes + line('M28 52c2 3 6 3 8 0', 1.8), 128)
