// These functions calculate what the player has gained and spent through the changes in a server response. For a null
// list, they return 0.
#pragma once
#include "protocol/names.h"

namespace DataHelper {
using MoneyChanges = List<Ref<Orvo::AvatarMoneyChangeBase>>;
using LevelChanges = List<Ref<Orvo::AvatarLevelChangeBase>>;
using SkillChanges = List<Ref<Orvo::SkillChangeBase>>;

int32_t GetCoinDelta(MoneyChanges changes); // only the gains
int32_t GetCrystalDelta(MoneyChanges changes);
int32_t GetHeartDelta(MoneyChanges changes);
void GetCoinDelta(MoneyChanges changes, int32_t& deltaEarn, int32_t& deltaConsume); // deltaConsume: 0 or less
void GetCrystalDelta(MoneyChanges changes, int32_t& deltaEarn, int32_t& deltaConsume);
void GetHeartDelta(MoneyChanges changes, int32_t& deltaEarn, int32_t& deltaConsume);
int32_t GetExpDelta(LevelChanges changes);
// Returns the fame points of the last gain. If it came with a new grade, returns the player's new total instead.
int32_t GetFameDelta(List<Ref<Orvo::FameChangeBase>> changes);

// These subtract from the changes what the player has already been shown, and return what is left to show.
int32_t AdjustCoin(MoneyChanges changes, int32_t reservedCoinDelta);
int32_t AdjustCrystal(MoneyChanges changes, int32_t reservedCrystalDelta);
int32_t AdjustHeart(MoneyChanges changes, int32_t reservedHeartDelta);
int32_t AdjustExp(LevelChanges changes, int32_t reservedExps);
int64_t AdjustSkillExp(SkillChanges changes, int64_t reservedExps);
}
