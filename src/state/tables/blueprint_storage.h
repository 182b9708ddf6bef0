// The game's data as a whole: its tables and the texts of the player's language (protocol/table.h has the rows), its
// constants, and what is looked up in several rows.
#pragma once
#include "foundation/files/table_reader.h"
#include "protocol/table.h"

// How many the player can hold or do at once, and how long until there is one more.
struct BlueprintConstants final : Obj {
    void Read(); // of the table Constant
    TimeSpan LetterCoolTime, WaterCoolTimeMin, FeedCoolTime, PondFishingTokenCoolTime, HandCoolTime;
    int MaxLetterCount = 0, MaxWaterCount = 0, MaxFeedCount = 0, MaxPondFishingTokenCount = 0, MaxHandCount = 0;
    int MaxWaterTownCount = 0; // plots in one town
};

namespace BlueprintStorage {
// All tables, or none: then it throws, what was there before stays, and it can be called again.
// BlueprintStorage::Load(EngineBinaryResourceInAssetBundle(bundle, patches, patchFolder));
void Load(ResourceReader read);
std::vector<TableFile> Files(); // of the tables, and of the texts of the player's language
bool IsLoaded();
void Reset(); // they are to be loaded again: there are newer ones, or the player has changed the language

inline PerGame<BlueprintConstants> Const;
int GetConstantInt(Blueprint::ConstantType key); // 0, and an error in the log, when there is none; likewise the others
float GetConstantFloat(Blueprint::ConstantType key);
DateTime GetConstantDateTime(Blueprint::ConstantType key);

// In the player's language. Without such a text the default, or else the id itself; nothing before the tables are there.
std::string GetUIString(const std::string& id, const std::string& defaultString = "");
bool HasUIString(std::string_view id); // also true as long as nobody can know

// The avatar's level from which on the player may do something; 0: always.
int GetActionPermitLevel(Blueprint::PermitActionType action);
bool CheckActionPermitLevel(Blueprint::PermitActionType action);
bool CheckActionPermitLevelAndHint(Blueprint::PermitActionType action); // tells the player when it is too early
Ref<Blueprint::ActionPermit> GetActionPermit(Blueprint::PermitActionType action, int param);

// As this face shows it, or as all faces do.
Ref<Blueprint::FacialExpr> GetFacialExpr(const std::string& exprID, const std::string& extName);

// The crystals that skipping costs, in the order of their files.
std::vector<Ref<Blueprint::TimeCost>> GetTimeCostList();
std::vector<Ref<Blueprint::BoardOrderCost>> GetBoardCostList();

struct OpenLevelLimit {
    int16_t level;
    int32_t cost;
    bool isCrystal; // else coins
};
std::vector<OpenLevelLimit> GetRanchOpenValue(int refId); // of its slots, one after the other
std::vector<OpenLevelLimit> GetFactoryOpenValue(int refId);

// Null when there is none.
Ref<Blueprint::WareHouse> GetNextWarehouse(bool isSeed, int grade);
Ref<Blueprint::Specialty> GetNextLevelSpecialty(int groupID, int level, int grade);
Ref<Blueprint::Specialty> GetMaxLevelSpecialty(int groupID, int grade);
Ref<Blueprint::Token> GetTokenByType(Blueprint::TokenType tokenType);
Ref<Blueprint::FacilityAttraction> GetFacilityAttraction();
}
