#pragma once
#include "engine/object/enum_type.h"

// The buttons of the action menu. The name of each is also the ID of its row in the TargetAction table.
NAMED_ENUM(ActionButtonID, Undefined, Select, AvatarInfo, AvatarChat, AvatarTrade, AvatarBlock, AvatarUccJoin, Talk,
    QuestTalk, TimeTalk, TermQuestTalk, ObjRefresh, Makeover, Magic, DwellerReward, DwellerInfo, DwellerMission,
    DwellerOrder, VisitorReward, CraftShop, WillowOrder, WildGather, WildTreeCut, WildFlowerGather, WildShellfishGather,
    TreeReviveReq, TreeHarvest, TreeCut, TreePlant, TreeSelect, FarmSeed, FarmHarvest, FarmWater, FarmSelect,
    LetterSelect, LetterAdvertSelect, SiteSelect, FloatThrow, PondSelect, FactorySelect, BuildingUpgrade,
    BuildingRepair, BuildingEnter, HouseUpgrade, HouseSelect, SlotBuildingSelect, ShopSelect, AquariumSelect,
    AquariumTankSelect, AquariumToolSelect, AquariumTankFeed, AquariumReward, BeautyShopSelect, CraftShopSelect,
    WarehouseSelect, ShipStuff, AirShipStuff, RanchFeed, RanchGather, RanchSelect, FurnitureAndFieldDecoSelect,
    RouletteSelect, GachaSelect, BingoSelect, Achievement, ClothCategory, FurnitureCategory, AllCategory,
    TalktreeSelect, BrokenBridgeSelect, FishGuidebookSelect, OrderBoardSelect, RoadShopSelect, DisplaySelect,
    PostBoxSelect, TownNameSelect, WarpSelect, TicketShop, PuzzleBoardSelect, GuildHouseSelect, WildAnimalSelect,
    SpecialtyMakerSelect, BlockBoardSelect, NamePlateSelect, LaboratorySelect, FacilitySelect, CallDwellerSelect,
    CallDwellerOrderSelect, FameStatue, CraftMaking, CraftEvolution, CraftDismantle, LemurGameStart, LemurGameJoin,
    LemurGameSelect, DailyGift, FlowerSelect, TreasureBox, GlobalEventStatuesSelect, GuildPuzzle, GuildRace,
    GuildNotice, GuildStorage, ArtifactMixer, Max)
