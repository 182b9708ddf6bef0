/*
 * Presents the player's different counters in one form, Refill, so that callers can treat water,
 * feed, letters and tokens alike. Refill::Of first calls the counter's Update function in
 * MyAvatarData and reads the count and time stamp afterwards, as they may be out of date before
 * that. The maximum and the cooling time come from the rule tables.
 */
#include "state/avatar/refill.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/specialty.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"

static Refill MakeRefill(int count, DateTime lastAt, int max, TimeSpan coolTime) {
    // With a last update at 10:00 and a cooling time of 5 minutes, nextAt is 10:05. It is set even
    // if the counter is full, so check IsFull before showing a countdown.
    return {count, max, coolTime, lastAt + coolTime};
}

static Refill TokenRefill(MyAvatarData& me, Blueprint::TokenType type) {
    auto row = BlueprintStorage::GetTokenByType(type);
    int count = me.UpdateTokenLastCount(type);
    auto token = At(me.TokenList, type);
    // Without a token there is no time stamp to count from, so nextAt stays empty, but the maximum
    // and cooling time are still filled in.
    if (!token) return {count, row->MaxQty, Minutes(row->CoolTime), std::nullopt};
    return MakeRefill(count, token->TokenLastUpdateAt, row->MaxQty, Minutes(row->CoolTime));
}

Refill Refill::Of(RefillKind kind) {
    auto& me = *DataManager::Instance().MyAvatar;
    auto& rules = *BlueprintStorage::Const;
    switch (kind) {
    case RefillKind::Water: {
        auto water = me.UpdateWaterBucket();
        return MakeRefill(water->FarmWaterBucketCount, water->FarmWaterBucketLastUpdateAt, rules.MaxWaterCount,
            rules.WaterCoolTimeMin);
    }
    case RefillKind::SpecialtyHand: {
        auto hands = me.UpdateSpecialtyHandCount();
        return MakeRefill(hands->HandCount, hands->LastUpdateAt, rules.MaxHandCount, rules.HandCoolTime);
    }
    case RefillKind::FishFeed: {
        auto feed = me.UpdateAquariumFeed();
        return MakeRefill(
            feed->AquariumFishFeedCount, feed->AquariumFishFeedLastUpdateAt, rules.MaxFeedCount, rules.FeedCoolTime);
    }
    case RefillKind::Letter: {
        auto paper = me.UpdateLetterPaper();
        return MakeRefill(
            paper->LetterPaperCount, paper->LetterPaperLastUpdateAt, rules.MaxLetterCount, rules.LetterCoolTime);
    }
    case RefillKind::TreeWater: return TokenRefill(me, Blueprint::TokenType::TreeWater);
    case RefillKind::LemurGame: return TokenRefill(me, Blueprint::TokenType::Lemur);
    case RefillKind::ArtifactMixer: return TokenRefill(me, Blueprint::TokenType::ArtifiactMixerHelp);
    }
    // Reached only by a value that isn't one of the named kinds. The result has count 0 and max 0,
    // which IsFull reports as full.
    return {};
}

int Refill::MaxUsesPerTown(RefillKind kind) {
    switch (kind) {
    case RefillKind::Water: return BlueprintStorage::Const->MaxWaterTownCount;
    case RefillKind::TreeWater:
        return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::TreeWateringTownCountMax);
    default: return 0;
    }
}
