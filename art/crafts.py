"""What specialty makers make, and the token that they and the mixer give."""
from kit import *

icon('Honey', motifs['honey'], size=96)
icon('Wool', motifs['wool'], size=96)
icon('Mushroom', motifs['mushroom'], size=96)
icon('ArtisanToken', disc(32, 32, 27, GOLD) + disc(32, 32, 20, CREAM, 2) + moved(16, 16, 0.5, motifs['hammer']), size=96)
