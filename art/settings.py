"""The strips of pictures beside the answers in the settings."""

from kit import *


def strip(name, color, *drawings, arrow=None):
    """Adds a row of drawings. If `arrow` is given, it is drawn between them."""
    ground = f'<rect width="330" height="96" rx="16" fill="{shade(light(color, 0.75), light(color, 0.5))}"/>'
    pitch = 330 / len(drawings)
    things = ''.join(moved(pitch * (i + 0.5) - 35, 13, 1.1, drawing) for i, drawing in enumerate(drawings))
    arrows = ''.join(moved(pitch * i - 16, 32, 0.5, arrow) for i in range(1, len(drawings)) if arrow)
    sprite(name, 330, 96, ground + things + arrows)


THEN = path('M20 14l24 18-24 18z', ORANGE)
strip('FaqHarvest', GREEN, motifs['sprout'], motifs['sun'], motifs['wheat'], arrow=THEN)
strip('FaqAnimals', GOLD, motifs['wheat'], motifs['factory'], motifs['milk'], arrow=THEN)
strip('FaqWillow', ORANGE, motifs['cart'], motifs['hourglass'], motifs['shirt'], arrow=THEN)
strip('FaqStores', BROWN, motifs['silo'], motifs['carrot'], motifs['barn'], motifs['bread'])
strip('FaqMaterials', GREEN, motifs['paw'], motifs['wood'], motifs['hammer'])
strip('FaqQuests', BLUE, motifs['book'], motifs['hand'], motifs['map'], arrow=THEN)
strip('FaqVisit', PINK, motifs['train'], motifs['can'], motifs['heart'], arrow=THEN)
strip('FaqFame', PURPLE, motifs['hand'], motifs['heart'], motifs['crown'])
strip('FaqRankings', GOLD, motifs['fish'], motifs['medal'], motifs['trophy'])
