"""The posters beside the events, and the other sprites of their screens."""

from kit import *

CALENDAR = (
    box(7, 12, 50, 45, 5, CREAM)
    + path('M7 26V17c0-3 2-5 5-5h40c3 0 5 2 5 5v9z', RED)
    + line('M19 7v10M45 7v10', 5)
    + ''.join(
        box(14 + 13 * x, 31 + 11 * y, 8, 7, 1.5, GREEN if x + 3 * y < 4 else '#e8d3a4', 0)
        for y in range(2)
        for x in range(3)
    )
    + line('M15 34l3 3 5-6', 2.5, WHITE)
)


def poster(name, color, large, *small):
    """Adds a poster of `large` in front of rays in `color`, with up to three small drawings at its feet."""
    sky = f'<rect width="240" height="300" rx="22" fill="{shade(light(color, 0.55), color)}"/>'
    beams = ''.join(
        f'<path d="M120 132L-60 -90L0 -120Z" fill="#ffffff" opacity=".22" transform="rotate({a} 120 132)"/>'
        for a in range(0, 360, 36)
    )
    cut = f'<clipPath id="{name}"><rect width="240" height="300" rx="22"/></clipPath>'
    grass = shade(light(GREEN, 0.2), GREEN)
    meadow = f'<path d="M0 236c60-30 180-30 240 0v42a22 22 0 0 1-22 22H22a22 22 0 0 1-22-22z" fill="{grass}"/>'
    feet = ''.join(moved(14 + 76 * i, 222, 0.94, drawing) for i, drawing in enumerate(small))
    sky += f'{cut}<g clip-path="url(#{name})">{beams}</g>'
    sprite(name, 240, 300, sky + meadow + moved(40, 46, 2.5, large) + feet)


icon('IcCalendar', CALENDAR)
icon(
    'IcBunting',
    path('M8 20l16 6-9 22z', RED)
    + path('M24 26h16l-8 24z', GOLD)
    + path('M40 26l16-6-7 28z', BLUE)
    + line('M5 15c16 14 38 14 54 0', 4.5),
)
poster('PosterMonth', BLUE, CALENDAR, motifs['coin'], motifs['gem'], motifs['gift'])
poster('PosterWelcome', GREEN, motifs['house'], motifs['carrot'], motifs['gift'], motifs['flower'])
poster('PosterFestival', ORANGE, motifs['balloon'], motifs['cake'], motifs['ticket'], motifs['gift'])
poster('PosterMarket', GOLD, motifs['cart'], motifs['carrot'], motifs['apple'], motifs['corn'])
poster('PosterComeback', PINK, motifs['train'], motifs['heart'], motifs['gift'], motifs['heart'])
poster('PosterGift', PINK, motifs['gift'], motifs['gem'], motifs['heart'], motifs['coin'])
poster('PosterDaily', TEAL, CALENDAR, motifs['gem'], motifs['gem'], motifs['gem'])
poster('PosterFlashCrystals', PURPLE, motifs['gem'], motifs['ticket'], motifs['gem'], motifs['ticket'])
poster('PosterFlashCoins', BLUE, motifs['coin'], motifs['energy'], motifs['coin'], motifs['energy'])
poster('PosterTreasure', GOLD, motifs['chest'], motifs['gem'], motifs['star'], motifs['coin'])
icon('MissonPoint', path(STAR, PINK) + shine('M22 27l-6 1', 3.5))

# The icons for what players do, as shown in bingo, missions and the world event.
PICTURE_OF = {
    'AnimalCollect': 'IcPaw',
    'BingoLineCollect': 'IcStar',
    'BoardOrderComplete': 'IcLetter',
    'BoardOrderItemSupply': 'IcLetter',
    'BoatBoxSupplyHelp': 'IcHand',
    'BoatClose': 'IcBoat',
    'BoatSupplyDone': 'IcBoat',
    'ChatChannel': 'IcChat',
    'FacebookInvitationAdd': 'IcPeople',
    'FacilityAttractionClose': 'IcSmile',
    'FactoryProductCollect': 'Bread',
    'FarmCropCollect': 'Wheat',
    'FarmCropWater': 'IcCan',
    'Fishing': 'IcRod',
    'FriendTownVisit': 'IcTown',
    'GachaPick': 'GachaTicket',
    'GoalAchieveEventRewardCollect': 'IcTrophy',
    'LetterAdd': 'IcMail',
    'LivestockProductCollect': 'Milk',
    'Login': 'IcSun',
    'PackageAdd': 'IcGift',
    'PondFishingContestJoin': 'IcFish',
    'PondFishingJoin': 'IcFish',
    'PosyAdd': 'IcFlower',
    'PosyItemCollect': 'IcFlower',
    'QuestClose': 'IcBook',
    'RaftBoxAssist': 'IcHand',
    'RaftClose': 'IcRaft',
    'RaftCloseAllBoxClose': 'IcRaft',
    'RaftOrBoatOrderSupplyHelp': 'IcHand',
    'RoadShopAdvertItemBuy': 'IcCart',
    'RoadShopAdvertItemSell': 'IcShop',
    'RoadShopItemBuy': 'IcCart',
    'RoadShopItemSell': 'IcShop',
    'RoadShopTrade': 'IcSwap',
    'Roulette': 'IcDice',
    'SpecialtyMakerHand': 'IcHoney',
    'StuffSuply': 'IcCart',
    'ThemeShopBuyTicket': 'ThemeTicket',
    'TimeOrderClose': 'IcHourglass',
    'TreeFruitCollect': 'IcApple',
    'TreeFruitWater': 'HudTreeWater',
    'WildAnimalKick': 'IcPaw',
    'WildFlowerCollect': 'IcFlower',
    'WildRockCollect': 'IcStone',
    'WildShellfishCollect': 'Clam',
    'WildTreeCollect': 'IcTree',
    'WillowOrderClose': 'IcLetter',
}
for action, picture in PICTURE_OF.items():
    also(f'{action}_On', picture)
    also(f'Daily{action}', picture)
    also(f'WE_{action}', picture)

icon('Achie_Star01', path(STAR, GOLD) + shine('M22 27l-6 1', 3.5))
icon('Achie_Star01Off', path(STAR, '#cdb891'))
poster('PosterGoal', PURPLE, motifs['trophy'], motifs['star'], motifs['gift'], motifs['star'])
poster('PosterCrystal', TEAL, motifs['gem'], motifs['gem'], motifs['chest'], motifs['gem'])


def panorama(name, width, height, color, large, *small):
    """Adds a wide image: the large drawing above a row of small ones in a meadow."""
    meadow = f'<path d="M0 {height * 0.72}q{width / 2} -60 {width} 0V{height - 24}a24 24 0 0 1-24 24H24a24 24 0 0 1-24-24z" fill="{GREEN}"/>'
    size, room = height / 130, width / len(small)
    feet = ''.join(
        moved(room * (i + 0.5) - 32 * size, height * 0.9 - 62 * size, size, drawing) for i, drawing in enumerate(small)
    )
    sky = f'<rect width="{width}" height="{height}" rx="24" fill="{shade(light(color, 0.6), light(color, 0.2))}"/>'
    sprite(name, width, height, sky + moved(width / 2 - height * 0.3, 8, height / 108, large) + meadow + feet)


panorama('PosterNews', 860, 330, BLUE, motifs['sun'], motifs['house'], motifs['tree'], motifs['barn'], motifs['tree'])
panorama('PosterWorld', 900, 330, PURPLE, motifs['balloon'], *(motifs[each] for each in ('town', 'house', 'barn', 'town')))
panorama('PosterFair', 410, 210, ORANGE, motifs['balloon'], motifs['cake'], motifs['gift'])
