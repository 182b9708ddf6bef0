/*
 * Loads the tables and texts named here, then prepares what depends on them: the refill constants,
 * the lookup of facial expressions and the tutorial scenes. Load runs these steps in that order
 * and sets the `loaded` flag last; Reset clears only the flag. The queries then read the loaded
 * rows: some take one row by its ID, others search a table for matching fields or collect its
 * rows. The UI text functions check the flag and have an answer without tables, while the other
 * queries don't check it.
 */
#include "state/tables/blueprint_storage.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "engine/object/guard.h"
#include "engine/object/parse.h"
#include "foundation/log/log_channels.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/ranch.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/text.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/screen_calls.h"

namespace {
// The tables that clients have. Each has its own file.
constexpr const char* tables[] = {"HeadImageUnlock", "HeadImageFrame", "SaleItem", "Achievement", "ActionPermit",
    "Advert", "Animal", "AnimalRewardSeq", "Aquarium", "Artifact", "ArtifactMixer", "ArtifactMixerSlot",
    "AttendanceStarter", "AttendanceStarterDay", "AvatarMakeItem", "AvatarPreference", "BeautyShop", "BingoMission",
    "BoardOrderCost", "Boat", "BoatOrderReward", "ChanceShop", "ChatChannel", "ClothBag", "ClothCollection", "Coin",
    "CoinPack", "CommunityList", "Constant", "ContentShortCut", "ContentShortCutCategory", "CraftShop", "CraftDesign",
    "Crop", "Crystal", "DailyMissionLine", "DailyMissionStep", "DeviceCapOptOut", "Dweller", "DwellerMission",
    "DwellerActionSlot", "DwellerOrder", "DwellerOrderReward", "Emotion", "Equipment", "FacebookFriendReward",
    "FacebookInvitationReward", "FacialExpr", "Facility", "FacilityAttraction", "FactoryRecipe", "Factory",
    "FactorySkin", "FactorySkill", "Fame", "FamePaymentBonus", "FAQ", "Farm", "FarmQty", "FieldSlot", "FishingFloat",
    "Fish", "FishGrade", "FishingGrade", "Furniture", "FurnitureCollection", "GachaCost", "Guild", "GuildConstant",
    "GuildEmblemColor", "GuildPuzzle", "GuildPuzzleBlock", "GuildPuzzleRewardBonus", "GuildRaceOrder",
    "GuildRaceLeague", "GuildRaceLeaguePromotion", "GuildRacePointReward", "GuildStorage", "HairColor", "HeartShop",
    "House", "Laboratory", "LemurGem", "LemurScoreReward", "LevelChanceShop", "Livestock", "LocalPush", "Npc",
    "QuestShortCut", "Mail", "MainQuest", "MainQuestSkip", "MultiCollect", "MultiShop", "EventQuest", "Payment",
    "PcPreset", "PenaltyLimit", "PondFishingReward", "Preset", "RaftOrder", "RaftOrderLevel", "Ranch", "RandomBox",
    "RandomBoxSlot", "RoseShop", "Shellfish", "ShopSchedule", "Shop", "Site", "SideQuest", "Skill",
    "SkillTicketExchange", "SkinColor", "SlotBuilding", "SocialMail", "Specialty", "Stuff", "TargetAction", "TermQuest",
    "TermQuestExtend", "TermQuestStage", "ThemeFilter", "ThemeShop", "ThemeShopPick", "ThemeShopPickSet",
    "ThemeShopExchange", "Ticket", "TicketShopItem", "TimeCost", "TimeOrder", "TimeOrderSwitch", "TimeOrderExtend",
    "TipIconOrder", "Token", "Town", "TreasureBox", "TreasureBoxReward", "Tree", "TriggerTutorial", "Tutorial",
    "UIEvent", "UserLevel", "WareHouse", "Weather", "WillowOrder", "WillowOrderExtend", "Flower", "FlowerSlot",
    "FlowerTime", "FlowerSeedOpen"};
// The tables with texts, one file per language. The names needn't match those above: Dialog and
// UIString exist only as texts, and some names end in String, such as MainQuestString for
// MainQuest.
constexpr const char* textTables[] = {"HeadImageUnlock", "HeadImageFrame", "SaleItem", "Achievement", "Animal",
    "Aquarium", "Artifact", "AttendanceStarter", "BeautyShop", "BingoMission", "ChanceShop", "ChatChannel",
    "ClothCollection", "ContentShortCut", "CraftShop", "Crop", "DailyMissionLine", "Dialog", "Dweller", "Emotion",
    "Equipment", "FacebookFriendReward", "Facility", "FacilityAttractionString", "Factory", "FactorySkin", "Fame",
    "FAQ", "Farm", "Fish", "Furniture", "FurnitureCollection", "GuildRaceLeague", "House", "Laboratory",
    "LevelChanceShop", "Livestock", "LocalPushString", "Mail", "MainQuestString", "MultiShop", "EventQuestString",
    "Npc", "Posy", "QuestGuide", "Ranch", "RandomBox", "Shellfish", "Shop", "SideQuestString", "Site", "SlotBuilding",
    "SocialMail", "Specialty", "Stuff", "TargetAction", "TermQuest", "TermQuestStage", "ThemeFilter", "ThemeShop",
    "Ticket", "TimeOrder", "TimeOrderString", "Town", "WillowOrder", "WillowOrderString", "Tree", "UIString",
    "WareHouse", "Flower"};

// `loaded` is true only from the end of a successful Load until the next Load or Reset.
struct Store final : Obj {
    bool loaded = false;
    std::map<std::pair<std::string, std::string>, Ref<Blueprint::FacialExpr>> facialExprs; // keyed by ExprID and Name
};
PerGame<Store> store;

// Indexes the expressions by both fields, so that GetFacialExpr finds a face's own version without
// searching the table. A pair that occurs twice would make the choice ambiguous, so it stops the
// loading with an exception.
void MakeFacialExprMap() {
    // Load can run again. Entries left from the last time would look like duplicates and throw.
    store->facialExprs.clear();
    for (auto [id, expr] : Table<Blueprint::FacialExpr>())
        if (!store->facialExprs.emplace(std::pair(expr->ExprID, expr->Name), expr).second)
            throw std::runtime_error("the table FacialExpr has " + expr->ExprID + " of " + expr->Name + " twice");
}

// A missing or unreadable constant is logged but doesn't throw, so the caller goes on with the
// value that `value` started with. T decides how the text in the row is parsed.
template<class T> T GetConstant(Blueprint::ConstantType key) {
    T value{};
    auto row = Row<Blueprint::Constant>(key);
    if (!row)
        DevCon::LogError("Constant {0} is not found.", Name(key));
    else if (!Parse(row->Value, value))
        DevCon::LogError("Constant {0} can't be read: {1}", Name(key), row->Value);
    return value;
}

// Returns a new vector, so a caller can sort or filter it without changing the table.
template<class R> std::vector<Ref<R>> AllRows() {
    std::vector<Ref<R>> rows;
    for (auto [id, row] : Table<R>()) rows.push_back(row);
    return rows;
}
}

// Copies the constants into typed fields, so the tables must be loaded first. The unit is chosen
// here for each one: the fish feed time is counted in hours, the others in minutes. A value of 3
// gives three hours for FeedCoolTime but three minutes for HandCoolTime.
void BlueprintConstants::Read() {
    using enum Blueprint::ConstantType;
    auto count = BlueprintStorage::GetConstantInt;
    LetterCoolTime = Minutes(count(LetterPaperCoolTime));
    MaxLetterCount = count(LetterPaperCountMax);
    WaterCoolTimeMin = Minutes(count(FarmWaterBucketCoolTimeMinute));
    MaxWaterCount = count(FarmWaterBucketCountMax);
    MaxWaterTownCount = count(FarmWateringTownCountMax);
    FeedCoolTime = Hours(count(AquariumFishFeedCoolTimeHour));
    MaxFeedCount = count(AquariumFishFeedCountMax);
    PondFishingTokenCoolTime = Minutes(count(PondFishingTokenCoolTimeMinute));
    MaxPondFishingTokenCount = count(PondFishingTokenCountMax);
    MaxHandCount = count(SpecialtyMakerHandCountMax);
    HandCoolTime = Minutes(count(SpecialtyMakerHandCoolTimeMinute));
}

namespace BlueprintStorage {
// For example, Crop gives CropTable in Blueprints, and L10N.CropTable in the folder of the current
// language.
std::vector<TableFile> Files() {
    std::vector<TableFile> files;
    for (std::string name : tables) files.push_back(FileOfTable(name + "Table", "Blueprints"));
    // The language is read at each call, so a Load after a language change gets the new texts.
    std::string texts = "Blueprints/" + Locale::Current()->Lang();
    for (std::string name : textTables) files.push_back(FileOfTable("L10N." + name + "Table", texts));
    return files;
}

void Load(ResourceReader read) {
    // Until the end of the loading, GetUIString answers with the caller's default instead of
    // reading tables that are being replaced.
    store->loaded = false;
    // If this or a later step throws, the flag stays false and IsLoaded tells the caller that
    // another Load is needed.
    LoadTables(Files(), read);
    // Reads rows of the Constant table, so it must follow LoadTables.
    Const->Read();
    MakeFacialExprMap();
    ScreenCalls::CreateTutorialScenes();
    store->loaded = true;
}

bool IsLoaded() { return store->loaded; }

// The rows and constants stay in place until the next Load; only the flag changes.
void Reset() { store->loaded = false; }

int GetConstantInt(Blueprint::ConstantType key) { return GetConstant<int32_t>(key); }

float GetConstantFloat(Blueprint::ConstantType key) { return GetConstant<float>(key); }

DateTime GetConstantDateTime(Blueprint::ConstantType key) { return GetConstant<DateTime>(key); }

std::string GetUIString(const std::string& id, const std::string& defaultString) {
    if (!store->loaded) return defaultString;
    if (auto text = Row<Blueprint::L10N::UIString>(id)) return text->T;
    if (!defaultString.empty()) return defaultString;
    // Reached only if the caller gave no default. With a default, a missing text isn't reported.
    DevCon::LogWarning("Invalid String ID={0}", id);
    LogException("missing text", id.c_str());
    return id;
}

// Before loading, nothing can be said about the ID, so it isn't reported as missing.
bool HasUIString(std::string_view id) { return !store->loaded || Table<Blueprint::L10N::UIString>().contains(id); }

int GetActionPermitLevel(Blueprint::PermitActionType action) {
    auto permit = FindRow<Blueprint::ActionPermit>([=](auto& row) { return row.Action == action; });
    return permit ? permit->Level : 0;
}

// The required level itself is enough. An action without a row needs level 0.
bool CheckActionPermitLevel(Blueprint::PermitActionType action) {
    return DataManager::Instance().MyAvatar->Level >= GetActionPermitLevel(action);
}

// Has a side effect if the level is too low: it shows an alert that names the required level. Use
// CheckActionPermitLevel for a silent test.
bool CheckActionPermitLevelAndHint(Blueprint::PermitActionType action) {
    if (CheckActionPermitLevel(action)) return true;
    ScreenCalls::AlertProhibition(
        StringUtil::GetUIString("Chinese_Action_LevelLimit", std::to_string(GetActionPermitLevel(action))));
    return false;
}

// Both fields must match; a row of the same action with another `param` isn't used instead.
Ref<Blueprint::ActionPermit> GetActionPermit(Blueprint::PermitActionType action, int param) {
    return FindRow<Blueprint::ActionPermit>([=](auto& row) { return row.Action == action && row.Param == param; });
}

// The rows for all faces are those with ReferenceID 0. If there is none for this expression
// either, the result is null.
Ref<Blueprint::FacialExpr> GetFacialExpr(const std::string& exprID, const std::string& extName) {
    if (auto own = At(store->facialExprs, {exprID, extName})) return own;
    return FindRow<Blueprint::FacialExpr>([&](auto& row) { return row.ReferenceID == 0 && row.ExprID == exprID; });
}

std::vector<Ref<Blueprint::TimeCost>> GetTimeCostList() { return AllRows<Blueprint::TimeCost>(); }

std::vector<Ref<Blueprint::BoardOrderCost>> GetBoardCostList() { return AllRows<Blueprint::BoardOrderCost>(); }

// A limit of 0 means no entry, so the result can be shorter than three. Limits of 5, 9 and 0 give
// two entries. An unknown ID gives an empty list.
std::vector<OpenLevelLimit> GetRanchOpenValue(int refId) {
    std::vector<OpenLevelLimit> limits;
    auto row = Row<Blueprint::Ranch>(refId);
    if (!row) return limits;
    if (row->LevLimit1) limits.push_back({row->LevLimit1, row->Price1, false});
    if (row->LevLimit2) limits.push_back({row->LevLimit2, row->Price2, false});
    if (row->LevLimit3) limits.push_back({row->LevLimit3, row->Price3, false});
    return limits;
}

std::vector<OpenLevelLimit> GetFactoryOpenValue(int refId) {
    std::vector<OpenLevelLimit> limits;
    auto row = Row<Blueprint::Factory>(refId);
    if (!row) return limits;
    // A crystal price above 0 takes the place of the coin price: 500 coins and 20 crystals give a
    // cost of 20 with `isCrystal` set. A level of 0 adds nothing.
    auto add = [&](int16_t level, int32_t coins, int32_t crystals) {
        if (level) limits.push_back({level, crystals > 0 ? crystals : coins, crystals > 0});
    };
    // The first factory is always priced in coins, hence the 0 for crystals.
    add(row->LevLimit1, row->Price1, 0);
    add(row->LevLimit2, row->Price2, row->CrystalPrice2);
    add(row->LevLimit3, row->Price3, row->CrystalPrice3);
    return limits;
}

// Silo rows are for seeds and Barn rows for the rest. From grade 2 it looks for grade 3; null
// means that there is no higher grade.
Ref<Blueprint::WareHouse> GetNextWarehouse(bool isSeed, int grade) {
    Ref<Blueprint::WareHouse> last; // if several rows match, the last one wins
    for (auto [id, row] : Table<Blueprint::WareHouse>())
        if (row->Grade == grade + 1 && row->Type == (isSeed ? Blueprint::StuffType::Silo : Blueprint::StuffType::Barn))
            last = row;
    return last;
}

// Goes up one level within the same grade, so at the highest level of a grade it returns null.
Ref<Blueprint::Specialty> GetNextLevelSpecialty(int groupID, int level, int grade) {
    return FindRow<Blueprint::Specialty>(
        [=](auto& row) { return row.GroupID == groupID && row.Grade == grade && row.Level == level + 1; });
}

// Starts the comparison at 0, so a row needs at least level 1 to be chosen. Levels 1, 3 and 2 give
// the row with 3.
Ref<Blueprint::Specialty> GetMaxLevelSpecialty(int groupID, int grade) {
    Ref<Blueprint::Specialty> highest;
    for (auto [id, row] : Table<Blueprint::Specialty>())
        if (row->GroupID == groupID && row->Grade == grade && row->Level > (highest ? highest->Level : 0))
            highest = row;
    return highest;
}

Ref<Blueprint::Token> GetTokenByType(Blueprint::TokenType tokenType) {
    return FindRow<Blueprint::Token>([=](auto& row) { return row.Type == tokenType; });
}

// Accepts any row, so the result is null only if the table is empty.
Ref<Blueprint::FacilityAttraction> GetFacilityAttraction() {
    return FindRow<Blueprint::FacilityAttraction>([](auto&) { return true; });
}
}
