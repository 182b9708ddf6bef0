"""The icons on the banners of offers."""
from kit import *

also('MainHud_LvUp', 'IcTrophy')
also('MainHud_Expansion', 'IcHammer')
also('MainHud_Term', 'IcHourglass')
also('W_FirstCome', 'IcChest')
