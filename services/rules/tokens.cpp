/*
 * Keeps counts that grow back with time. Each function that returns RefillingTokens binds the
 * player's stored count and time by reference and adds the limit and period from the tables, so
 * that Refill and Take change the player's data directly. No timer runs: the tokens due are worked
 * out when Refill is called, either by Take or for the whole set on arrival. The objects that hold
 * the fields are made for a new player and are dereferenced without a check, so they must exist
 * before anything here is called.
 */
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/specialty.h"
#include "services/rules/player.h"

namespace Rules {
using enum Blueprint::ConstantType;

// The time moves on by whole periods, so a period that has begun isn't lost. With 2 of 5 tokens, a
// period of 10 minutes and 25 minutes gone, it adds 2 and leaves 5 minutes counted towards the
// next.
void RefillingTokens::Refill() const {
    for (; count < limit && updatedAt + period <= Now(); updatedAt += period) ++count;
    // At the limit no time is saved up. The wait for the next token starts when one is taken,
    // because Take calls Refill first.
    if (count >= limit) updatedAt = Now();
}

bool RefillingTokens::Take() const {
    Refill();
    if (count == 0) return false;
    --count;
    return true;
}

RefillingTokens WaterBuckets() {
    auto& info = *Me().FarmWaterBucketInfo;
    return {info.FarmWaterBucketCount, info.FarmWaterBucketLastUpdateAt, Constant(FarmWaterBucketCountMax),
        Minutes(Constant(FarmWaterBucketCoolTimeMinute))};
}

RefillingTokens LetterPapers() {
    auto& info = *Me().LetterPaperInfo;
    return {info.LetterPaperCount, info.LetterPaperLastUpdateAt, Constant(LetterPaperCountMax),
        Minutes(Constant(LetterPaperCoolTime))};
}

RefillingTokens FishFeed() {
    auto& info = *Me().AquariumFishFeedInfo;
    return {info.AquariumFishFeedCount, info.AquariumFishFeedLastUpdateAt, Constant(AquariumFishFeedCountMax),
        Hours(Constant(AquariumFishFeedCoolTimeHour))};
}

RefillingTokens PondTokens() {
    auto& info = *Me().AvatarPondFishing;
    return {info.TokenCount, info.TokenLastUpdateAt, Constant(PondFishingTokenCountMax),
        Minutes(Constant(PondFishingTokenCoolTimeMinute))};
}

RefillingTokens HelpingHands() {
    auto& info = *Me().HandInfo;
    return {info.HandCount, info.LastUpdateAt, Constant(SpecialtyMakerHandCountMax),
        Minutes(Constant(SpecialtyMakerHandCoolTimeMinute))};
}

// The player must already have a token of this type in the list.
RefillingTokens TokensOf(Blueprint::TokenType type, AvatarBag& player) {
    auto row = RowWith(&Blueprint::Token::Type, type);
    auto& token = *Find(player.TokenList, &AvatarToken::TokenType, type);
    return {token.TokenCount, token.TokenLastUpdateAt, row->MaxQty, Minutes(row->CoolTime)};
}

void UseToken(Blueprint::TokenType type) {
    RefillingTokens tokens = TokensOf(type);
    if (!tokens.Take()) throw Refusal{{"UnderflowToken", "UnderflowTokenCount", "UnderflowWaterBucket"}};
    Tell(Make<AvatarTokenChangeCount>(type, tokens.count, tokens.updatedAt));
}

static void RefillAll() {
    for (RefillingTokens tokens : {WaterBuckets(), LetterPapers(), FishFeed(), PondTokens(), HelpingHands()})
        tokens.Refill();
    for (auto& token : Me().TokenList) TokensOf(token->TokenType).Refill();
}

ON(NewPlayer) {
    Me().FarmWaterBucketInfo = Make<FarmWaterBucketInfo>();
    Me().LetterPaperInfo = Make<LetterPaperInfo>();
    Me().AquariumFishFeedInfo = Make<AquariumFishFeedInfo>();
    Me().AvatarPondFishing = Make<AvatarPondFishing>();
    Me().HandInfo = Make<AvatarSpecialtyMakerHandInfo>();
    for (auto [id, row] : Table<Blueprint::Token>()) Add(Me().TokenList, Make<AvatarToken>(row->Type));
    RefillAll(); // fills them up to their limits, because the time of their last refill is still DateTime()
}

ON(Arrival) {
    RefillAll();
    // Nothing adds feed beyond the limit, but a saved town may be older than the limit.
    RefillingTokens feed = FishFeed();
    // Refill adds nothing above the limit, but doesn't lower the count either.
    feed.count = int16_t(std::min<int>(feed.count, feed.limit));
}
}
