// Counters that refill over time. The server owns them and sends the new count whenever a request has changed one. In
// between, the client calculates the refills itself.
#include "core/game/server_clock.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/guild_puzzle.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/specialty.h"
#include "state/avatar/my_avatar_data.h"
#include "state/guild/guild_data.h"
#include "state/tables/blueprint_storage.h"

// Adds one for each full period since the last refill, up to the cap. The refill time advances by full periods, so that
// a partial one isn't lost.
static void RefillCounter(int16_t& count, DateTime& lastRefillAt, TimeSpan period, int cap) {
    DateTime now = ServerClock->Now();
    while (count < std::min(cap, INT16_MAX) && lastRefillAt + period <= now) {
        ++count;
        lastRefillAt += period;
    }
}

Ref<Orvo::LetterPaperInfo> MyAvatarData::UpdateLetterPaper() {
    auto& rules = *BlueprintStorage::Const;
    RefillCounter(LetterPaper->LetterPaperCount, LetterPaper->LetterPaperLastUpdateAt, rules.LetterCoolTime,
        rules.MaxLetterCount);
    return LetterPaper;
}

Ref<Orvo::FarmWaterBucketInfo> MyAvatarData::UpdateWaterBucket() {
    auto& rules = *BlueprintStorage::Const;
    RefillCounter(WaterBucket->FarmWaterBucketCount, WaterBucket->FarmWaterBucketLastUpdateAt, rules.WaterCoolTimeMin,
        rules.MaxWaterCount);
    return WaterBucket;
}

Ref<Orvo::AquariumFishFeedInfo> MyAvatarData::UpdateAquariumFeed() {
    auto& rules = *BlueprintStorage::Const;
    RefillCounter(AquariumFeed->AquariumFishFeedCount, AquariumFeed->AquariumFishFeedLastUpdateAt, rules.FeedCoolTime,
        rules.MaxFeedCount);
    return AquariumFeed;
}

Ref<Orvo::AvatarPondFishing> MyAvatarData::UpdatePondFishingToken() {
    auto& rules = *BlueprintStorage::Const;
    RefillCounter(PondFishing->TokenCount, PondFishing->TokenLastUpdateAt, rules.PondFishingTokenCoolTime,
        rules.MaxPondFishingTokenCount);
    return PondFishing;
}

Ref<Orvo::AvatarSpecialtyMakerHandInfo> MyAvatarData::UpdateSpecialtyHandCount() {
    auto& rules = *BlueprintStorage::Const;
    RefillCounter(MyHandInfo->HandCount, MyHandInfo->LastUpdateAt, rules.HandCoolTime, rules.MaxHandCount);
    return MyHandInfo;
}

int32_t MyAvatarData::UpdateTokenLastCount(Blueprint::TokenType tokenType) {
    auto token = At(TokenList, tokenType);
    auto row = BlueprintStorage::GetTokenByType(tokenType);
    if (!token || !row) return 0;
    RefillCounter(token->TokenCount, token->TokenLastUpdateAt, Minutes(row->CoolTime), row->MaxQty);
    return token->TokenCount;
}

void MyAvatarData::UpdatePuzzleToken() {
    using enum Blueprint::GuildConstantType;
    if (!GuildPuzzleToken) return;
    RefillCounter(GuildPuzzleToken->TokenCount, GuildPuzzleToken->TokenLastUpdateAt,
        Minutes(GuildData::GetGuildConstantInt(GuildPuzzleTokenCoolTimeMinute)),
        GuildData::GetGuildConstantInt(GuildPuzzleTokenCountMax));
}
