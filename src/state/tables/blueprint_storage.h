// The game's data as a whole: its tables and the texts in the player's language (protocol/table.h has the rows), its
// constants, and queries that need several rows.
#pragma once
#include "foundation/files/table_reader.h"
#include "protocol/table.h"

// The limits of things that refill over time, and how long it takes to refill one.
struct BlueprintConstants final : Obj {
    void Read(); // reads the Constant table
    TimeSpan LetterCoolTime, WaterCoolTimeMin, FeedCoolTime, PondFishingTokenCoolTime, HandCoolTime;
    int MaxLetterCount = 0, MaxWaterCount = 0, MaxFeedCount = 0, MaxPondFishingTokenCount = 0, MaxHandCount = 0;
    int MaxWaterTownCount = 0; // plots that one visitor can water in a town
};

namespace BlueprintStorage {
// Loads all tables. If one can't be read, throws and keeps the old ones. It can be called again after an error.
//   BlueprintStorage::Load(EngineBinaryResourceInAssetBundle(bundle, patches, patchFolder));
void Load(ResourceReader read);
std::vector<TableFile> Files(); // the files of the tables, and of the texts in the player's language
bool IsLoaded();
// Call this when the tables must be loaded again, because there are newer ones or the player has changed the language.
void Reset();

inline PerGame<BlueprintConstants> Const;
// These three return 0 and log an error if there is no such constant.
int GetConstantInt(Blueprint::ConstantType key);
float GetConstantFloat(Blueprint::ConstantType key);
DateTime GetConstantDateTime(Blueprint::ConstantType key);

// Returns the text in the player's language. If there is none, returns `defaultString` or, if that is empty, the ID.
// Before the tables are loaded, it returns only `defaultString`.
std::string GetUIString(const std::string& id, const std::string& defaultString = "");
bool HasUIString(std::string_view id); // also true before the tables are loaded

// Returns the level that a player needs for this action, or 0 if everybody can do it.
int GetActionPermitLevel(Blueprint::PermitActionType action);
bool CheckActionPermitLevel(Blueprint::PermitActionType action);
bool CheckActionPermitLevelAndHint(Blueprint::PermitActionType action); // alerts the player if their level is too low
Ref<Blueprint::ActionPermit> GetActionPermit(Blueprint::PermitActionType action, int param);

// Returns the face's own version of the expression, otherwise the one for all faces.
Ref<Blueprint::FacialExpr> GetFacialExpr(const std::string& exprID, const std::string& extName);

// The prices in crystals for skipping a wait and for another special order, in the order of the table files.
std::vector<Ref<Blueprint::TimeCost>> GetTimeCostList();
std::vector<Ref<Blueprint::BoardOrderCost>> GetBoardCostList();

struct OpenLevelLimit {
    int16_t level;
    int32_t cost;
    bool isCrystal; // false: coins
};
// These return the level and the price for the first ranch or factory of this kind, the second and the third.
std::vector<OpenLevelLimit> GetRanchOpenValue(int refId);
std::vector<OpenLevelLimit> GetFactoryOpenValue(int refId);

// These return null if there is no such row.
Ref<Blueprint::WareHouse> GetNextWarehouse(bool isSeed, int grade);
Ref<Blueprint::Specialty> GetNextLevelSpecialty(int groupID, int level, int grade);
Ref<Blueprint::Specialty> GetMaxLevelSpecialty(int groupID, int grade);
Ref<Blueprint::Token> GetTokenByType(Blueprint::TokenType tokenType);
Ref<Blueprint::FacilityAttraction> GetFacilityAttraction();
}
