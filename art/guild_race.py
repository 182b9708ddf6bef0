"""The race between guilds: the airships in the colours of their emblems, what they fly over, the leagues, and its orders."""
from kit import *

# ---- airships, one for each row of GuildEmblemColor
for number, color in enumerate((BLUE, RED, GREEN, ORANGE, PURPLE, GOLD, TEAL, '#5a5a66'), 1):
    sprite(
        f'RaceShip{number:02}',
        96,
        64,
        path('M10 14l14 10v8L10 42z', dark(color), 2.5)
        + path('M16 28C22 8 70 6 88 27 70 46 22 46 16 28z', color)
        + line('M38 13c-6 9-6 20 0 29M64 13c6 9 6 20 0 29', 2.5)
        + line('M40 43l3 8M64 43l-3 8', 2.5)
        + box(36, 49, 32, 11, 4, BROWN, 2.5)
        + shine('M32 20c6-5 14-7 22-7'),
    )

# ---- the track
for name, sky in {'RaceTrackUp': '#c4ecc0', 'RaceTrack': '#c4e6f8', 'RaceTrackDown': '#f6d8c4'}.items():
    frame(name, sky, edge=dark(sky, 0.35), radius=10, lip=2, line_width=2)
mountain = lambda c: path('M2 62L34 10l14 20 12-14 34 46z', c, 2) + path('M34 10l-9 15 8-3 5 5 5-4z', WHITE, 0)
hill = lambda c: path('M2 62C14 20 40 18 52 40 62 26 84 30 94 62z', c, 2)
for number, drawing in enumerate(
    (mountain('#9db4c9'), mountain('#b3a4cc'), mountain('#8fc0c4'), hill('#9fd178'), hill('#b7d977'), hill('#84c48c')), 1
):
    sprite(f'RaceHill{number:02}', 96, 64, drawing)
for number, (width, height) in enumerate(((1, 1), (0.8, 0.9), (1, 0.7), (0.7, 0.7), (0.9, 1)), 1):
    sprite(
        f'RaceCloud{number:02}',
        96,
        48,
        f'<g transform="translate({48 - 48 * width} {46 - 46 * height}) scale({width} {height})" opacity="0.9">'
        + path('M14 44C-2 42 4 26 18 27 20 8 44 6 50 20 62 10 80 18 78 30c16 0 16 14 2 14z', WHITE, 0)
        + '</g>',
    )

# ---- leagues
for number, (metal, motif) in enumerate(
    ((GREEN, 'sprout'), ('#c98f55', 'leaf'), (GRAY, 'cloud'), (GOLD, 'star'), (ORANGE, 'sun')), 1
):
    icon(f'RaceLeague{number:02}', disc(32, 32, 28, metal, 3.5) + disc(32, 32, 21, CREAM, 2) + moved(15, 15, 0.53, motifs[motif]))

# ---- orders that don't ask for goods
for action, motif in {
    'RaftClose': 'raft',
    'BoatSupplyDone': 'boat',
    'BoatBoxSupplyHelp': 'boat',
    'RaftBoxSupplyHelp': 'raft',
    'Fishing': 'fish',
    'WildAnimalKick': 'paw',
    'PondFishingJoin': 'rod',
    'WildShellfishCollect': 'stone',
    'BoardOrderComplete': 'cart',
}.items():
    drawing = motifs[motif]
    if action.endswith('Help'):
        drawing += moved(34, 34, 0.46, motifs['hand'])
    if action == 'WildShellfishCollect':
        drawing = (
            path('M32 54C10 50 4 30 10 18c8-12 36-12 44 0 6 12 0 32-22 36z', PINK)
            + line('M32 52V12M30 52L16 16M34 52l14-36', 2.5)
            + path('M22 52h20v6H22z', dark(PINK), 2.5)
        )
    texture(f'GuildRaceIcon/{action}', 128, 128, moved(0, 0, 2, drawing))
