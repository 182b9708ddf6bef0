"""Rankings and the hall of fame."""
from kit import *

for name, motif in {
    '01Favor': 'people',
    '02Raft': 'raft',
    '08Fish': 'fish',
    '10Fam': 'flag',
    '11Guildrace': 'trophy',
    '12Puzzle': 'puzzle',
}.items():
    icon('Ranking_TapIc' + name, motifs[motif])
also('Ranking_TapIc09Fame', 'Fame')
also('Ranking_TapIc13lucky', 'HudLemur')
icon('BuffIcon_CrystalBuy_N', motifs['gem'] + disc(48, 48, 13, GREEN, 3) + line('M48 41v14M41 48h14', 4, WHITE))

for name, color, edge in ('RowSelected', '#d7f2c0', '#6dae3d'), ('RowRanker', '#f3eafd', '#b896e6'):
    sprite(name, 48, 48, box(0, 0, 48, 48, 15, edge, 0) + box(2, 2, 44, 42, 13, color, 0), 19)

# The background of the player selected in a list: gold, silver and bronze for the first three ranks.
for name, top, bottom in (
    ('One', '#ffe38a', '#fff6d0'),
    ('Two', '#cfdbe6', '#f3f7fa'),
    ('Three', '#f0bd92', '#fbe9da'),
    ('FourandAll', '#a5d8f3', '#d9f2fd'),
):
    rays = ''.join(f'<path d="M165 190L{x} 0h46z" fill="#fff" opacity=".28"/>' for x in range(-60, 360, 92))
    ground = f'<rect width="330" height="372" rx="20" fill="{shade(top, bottom)}"/>'
    texture('CharacterBg/' + name, 330, 372, ground + rays)

sprite('FameStand', 230, 60, oval(115, 34, 112, 24, GOLD, 3) + oval(115, 25, 112, 22, '#fff0b8', 3), 0)
sprite('FameHallBg', 96, 96, box(0, 0, 96, 96, 18, '#7a55b5', 0) + box(4, 4, 88, 88, 15, '#b896e6', 0), 24)
