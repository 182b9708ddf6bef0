/*
 * Turns a short-cut type or an item's ID into a call that leads the player somewhere. DoShortCut
 * maps a type to its function, and for an item, Stuff searches an ordered list of sources. Each
 * source looks the item up in the Blueprint tables or among the town's shellfish and answers with
 * a Source: an empty one means that the next source is asked, while a value ends the search, even
 * if it is false. dryRun is handed down through the same calls, so one path both finds out whether
 * there is a way and shows it.
 */
#include "ui/states/guidance/short_cut_helper.h"
#include "core/game/game_manager.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/quest.h"
#include "protocol/ranch.h"
#include "protocol/specialty.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/pickups/shellfish_manager.h"

namespace ShortCutHelper {
void DoFirstPossibleShortCut(
    std::initializer_list<Blueprint::QuestShortCutType> types, const std::string& alertKey, Vec2 place) {
    // The types are tried in the given order, each with 0 as its parameter. The town is checked
    // again before each try; while it isn't active, no short-cut runs and the code goes on to the
    // alert. A try that fails has still cleared the player's selection, because DoShortCut does
    // that first.
    for (auto type : types)
        if (GameManager->IsTownActive() && DoShortCut(type, 0)) return;
    if (!alertKey.empty()) WidgetManager::Instance().Alert({place.x, place.y, 0}, AlertMessageType::Info, alertKey);
}

// What param means depends on the type: it is an ID in the table of that kind of object, and types
// that lead to a fixed place ignore it. A type without a case returns false, but the selection has
// already been cleared by then.
bool DoShortCut(Blueprint::QuestShortCutType type, int32_t param) {
    using Code = Blueprint::QuestShortCutType;
    constexpr bool dryRun = false;
    UIManager::Instance().DeselectObject(); // otherwise the menu of the selected object would stay open
    switch (type) {
    case Code::NPC: return Npc(param);
    case Code::Factory: return Factory(param, dryRun);
    case Code::UI_Factory: return UiFactory(param, dryRun);
    case Code::UI_Social: return UiSocial();
    case Code::Site: return Site();
    case Code::Tree: return Tree(param, dryRun);
    case Code::UI_Tree: return UiTree(param, dryRun);
    case Code::Pond: return Pond();
    case Code::WildObject: return WildObject();
    case Code::Farm: return Farm(param, dryRun);
    case Code::Crop: return Crop(param, dryRun);
    case Code::Animal: return Animal(param, dryRun);
    case Code::Ranch: return Ranch(param);
    case Code::UI_Ranch: return UiRanch(param);
    case Code::Livestock: return Livestock(param, dryRun);
    case Code::UI_Livestock: return UiLivestock(param, dryRun);
    case Code::FurnitureShop: return FurnitureShop();
    case Code::BoardOrder: return BoardOrder();
    case Code::RoadShop: return RoadShop();
    case Code::Fishing: return Fishing(dryRun);
    case Code::Raft: return Raft();
    case Code::House: return House();
    case Code::UI_SocialHelp: return UiSocialHelp();
    case Code::BoatOrder: return BoatOrder();
    case Code::UI_Artifact: return UiArtifact(param);
    case Code::BuildFacility: return BuildFacility(param);
    case Code::UseFacility: return UseFacility(param);
    case Code::Facility: return Facility(param);
    case Code::UI_Facility: return UiFacility(param);
    case Code::MoveFacility: return MoveFacility(param);
    case Code::RoadShop_PostBox: return RoadShopPostBox();
    case Code::EquipmentShop: return EquipmentShop();
    case Code::BeautyShop: return BeautyShop();
    case Code::Stuff: return Stuff(param, dryRun);
    case Code::UI_Farm: return UiFarm(dryRun);
    case Code::UI_Pond: return UiPond();
    case Code::UI_Chat: return UiChat();
    case Code::UI_SocialHand: return UiSocialHand();
    case Code::Bingo: return Bingo();
    case Code::UI_Quest: return UiQuest(/*isTimeQuest=*/false);
    case Code::UI_TimeQuest: return UiQuest(/*isTimeQuest=*/true);
    case Code::UI_Event: return UiEvent();
    case Code::Gacha: return Gacha();
    case Code::Aquarium: return Aquarium();
    case Code::UI_Aquarium: return UiAquarium();
    case Code::DailyMission: return DailyMission();
    case Code::RoseExchange: return RoseExchange();
    case Code::FishBook: return FishBook();
    case Code::ClothBook: return ClothBook();
    case Code::Achievement: return Achievement();
    case Code::FurnitureBook: return FurnitureBook();
    case Code::MissionInviteFriends: return MissionInviteFriend();
    case Code::Specialty: return SpecialtyMaker();
    case Code::UI_LuckyShop: return UiLuckyShop();
    case Code::UI_FAQ: return UIFAQ();
    case Code::GuildHouse: return GuildHouse();
    default: return false;
    }
}

// ---- where items come from
// Each function returns the result of the short-cut, or nothing if the item doesn't come from there.

using Source = std::optional<bool>;

// Recipes are looked up by the ID of the item that they make, so an item without a recipe row goes
// on to the next source.
static Source FromFactory(int32_t goods, bool dryRun) {
    auto recipe = Row<Blueprint::FactoryRecipe>(goods);
    if (!recipe) return {};
    // This is false and not empty: the item has a recipe, so the search ends here instead of
    // trying the other sources.
    if (!Row<Blueprint::Factory>(recipe->Factory)) return false;
    if (!Factory(recipe->Factory, dryRun)) return UiFactory(recipe->Factory, dryRun);
    // Must come after Factory(), because the arrow can only be attached to a factory screen that
    // already exists.
    if (!dryRun) ShowArrowOnRecipe(goods);
    return true;
}

static Source FromLivestock(int32_t goods, bool dryRun) {
    auto animal =
        FindRow<Blueprint::Livestock>([=](auto& row) { return row.Product && row.Product->ItemRef == goods; });
    // Past this line the answer has a value. If neither the animal nor the catalogue can be shown,
    // it is false, and no other source is asked.
    if (!animal) return {};
    return Livestock(animal->ID, dryRun) || UiLivestock(animal->ID, dryRun);
}

// Several kinds of tree may bear the same fruit. The first kind that Tree() can lead to wins; the
// catalogue is tried only after all of them have failed, and it opens at the last match. For
// example, if kinds 1 and 3 bear the fruit and Tree() fails for both, UiTree(3) is called.
static Source FromTree(int32_t goods, bool dryRun) {
    std::optional<int32_t> lastKind;
    for (auto [id, kind] : Table<Blueprint::Tree>()) {
        if (kind->FruitID != goods) continue;
        if (Tree(id, dryRun)) return true;
        lastKind = id;
    }
    // An empty lastKind means that no tree bears this item, which is different from a tree that
    // can't be shown.
    return lastKind ? Source(UiTree(*lastKind, dryRun)) : Source();
}

static Source FromField(int32_t goods, bool dryRun) {
    if (!Row<Blueprint::Crop>(goods)) return {};
    // Goes from the nearest way to the longest: the crop itself, then a plot to sow it on, then
    // the catalogue. Each step runs only if the one before it returned false.
    return Crop(goods, dryRun) || Farm(goods, dryRun) || UiFarm(dryRun);
}

// Depends on which shellfish exist now, not on a table. A match without a controller is skipped
// and the loop looks for another one; if none is left, the result is empty and the later sources
// are still asked.
static Source FromBeach(int32_t goods, bool dryRun) {
    for (auto& [no, shellfish] : DataManager::Instance().Shellfishes) {
        if (shellfish->ShellfishRef->Reward != goods) continue;
        // Comes before the search for a controller, so in another area the player is sent to the
        // main one first.
        if (!DataManager::Instance().Town->IsMainArea()) return PointToMainArea(dryRun);
        if (auto ctrl = ShellfishManager::Instance().Ctrls.GetOrNull(shellfish->InstanceID))
            return Shellfish(ctrl, dryRun);
    }
    return {};
}

static Source FromWater(int32_t goods, bool dryRun) {
    auto gives = [=](auto& grade) { return grade.StuffReward && grade.StuffReward->ItemRef == goods; };
    return FindRow<Blueprint::FishGrade>(gives) ? Source(Fishing(dryRun)) : Source();
}

static Source FromWildAnimal(int32_t goods, bool dryRun) {
    auto turn = FindRow<Blueprint::AnimalRewardSeq>([=](auto& row) { return row.SpecialReward == goods; });
    return turn ? Source(Animal(turn->AnimalId, dryRun)) : Source();
}

static Source FromMaker(int32_t goods, bool dryRun) {
    auto makesThem = [=](auto& maker) { return maker.Stuff && maker.Stuff->ItemRef == goods; };
    if (!FindRow<Blueprint::Specialty>(makesThem)) return {};
    return SpecialtyMaker(goods, dryRun) || UiSpecialtyMaker(goods, dryRun);
}

static Source FromGarden(int32_t goods, bool dryRun) {
    if (!Row<Blueprint::Flower>(goods)) return {};
    return Flower(goods, dryRun) || TalkTree(dryRun);
}

// Here the item's own rarity decides, not a table of producers. Any other rarity gives an empty
// result, and as this source is the last one, Stuff then returns false.
static Source FromAfar(int32_t goods, bool dryRun) {
    switch (OrNew(Row<Blueprint::Stuff>(goods))->Rare) {
    case Blueprint::StuffRare::ExpandRare: return DeliveryPot(dryRun);
    case Blueprint::StuffRare::ExpandRareNew: return SpecialtyTree(dryRun);
    default: return {};
    }
}

// The condition in the loop tests whether the Source has a value, not whether that value is true.
// For example, if FromFactory returns empty and FromLivestock returns false, Stuff returns false
// and FromTree is never called. The order of the list therefore decides for items that have
// several sources.
bool Stuff(int32_t itemRefID, bool dryRun) {
    if (!IsOutdoors() || !DataManager::Instance().IsInMyTown()) return false; // a guest can't take what the town makes
    for (auto source : {FromFactory, FromLivestock, FromTree, FromField, FromBeach, FromWater, FromWildAnimal,
             FromMaker, FromGarden, FromAfar})
        if (auto result = source(itemRefID, dryRun)) return *result;
    return false;
}

// Stuff also fails indoors, and there the arrow at the exit is the useful answer. The alert
// appears only if there is no exit to point at either.
void ShowWayToStuff(int32_t itemRefID) {
    if (Stuff(itemRefID, /*dryRun=*/false) || ShowArrowAtWarp(/*dryRun=*/false)) return;
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Quest_NoWay");
}
}
