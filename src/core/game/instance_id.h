#pragma once
#include "engine/object/enum_type.h"
#include <functional>

NAMED_ENUM(IdentifierType, Undefined, Avatar, Npc, Tree, Site, Shellfish, House, Shop, SlotBuilding, WareHouse,
    Aquarium, BeautyShop, PrepareBuilding, HouseInterior, ShopInterior, BuildingInterior, AquariumInterior,
    BeautyShopInterior, Farm, Ranch, FieldDeco, Factory, Letter, LetterAdvert, Prop, Processor, Furniture, Creature,
    Animal, Livestock, Fish, FishFlock, FishingSpot, PondFish, WildFish, WildFishFlock, AquaFish, AquaFishGroup, Item,
    Display, FactoryProduct, PostBox, HotAirBallon, OrderBoard, BingoBoard, RoadShop, Tent, Roulette, Talktree,
    BrokenBridge, AquariumTank, FishGuidebook, Pond, PondFishing, Gacha, AquariumTool, TownSign, AquariumFeed,
    DeliveryPot, DeliveryDragon, Warp, SpecialtyMaker, Package, Posy, WallPaper, Linoleum, Partition, Mannequin,
    NamePlate, Laboratory, Facility, CallDweller, CallDwellerOrder, FameStatue, CraftShop, CraftShopInterior,
    CraftMaking, CraftEvolution, CraftDismantle, PuzzleBoard, GuildHouse, GlobalEventStatue, AchievementStatue,
    DailyGift, Flower, Clover, LemurGem, GuildRaceLandingPort, TreasureBox, GuildNotice, GuildStorage, ArtifactMixer)

// Identifies an object in a town by its kind and its number. The server assigns the numbers. The client numbers objects
// that the server doesn't know about.
struct InstanceID {
    static constexpr int64_t Invalid = 0; // no number
    static const InstanceID InvalidID;    // no object; for example, the interior's ID while the player is outdoors

    IdentifierType Type = IdentifierType::Undefined;
    int64_t No = 0;

    std::string ToString() const { return Name(Type) + "(" + std::to_string(No) + ")"; }
    friend bool operator==(const InstanceID&, const InstanceID&) = default;
    friend auto operator<=>(const InstanceID&, const InstanceID&) = default; // an arbitrary order, needed by maps
};
inline constexpr InstanceID InstanceID::InvalidID{};

template<> struct std::hash<InstanceID> {
    size_t operator()(const InstanceID& id) const { return size_t(id.No) * 128 + size_t(id.Type); } // overflow is fine
};
