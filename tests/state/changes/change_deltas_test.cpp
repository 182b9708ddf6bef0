/*
 * Checks the helpers that add up money and experience in a response and take already shown amounts
 * off it. The Get functions only read, while the Adjust functions change the deltas in the given
 * list and return the sum that is left.
 */
#include "game_test.h"
#include "protocol/avatar.h"
#include "protocol/money.h"
#include "state/changes/change_deltas.h"

using ChangeDeltasTest = GameTest;

namespace {
// Only the coin part of each change is filled in. The other parts stay null, which is why the
// hearts add up to 0 below.
DataHelper::MoneyChanges Coins(std::vector<int> deltas) {
    auto changes = New<DataHelper::MoneyChanges>();
    for (int delta : deltas) {
        auto change = New<Orvo::AvatarMoneyChangeBase>();
        change->AvatarMoneyChangeCoin = New<Orvo::AvatarMoneyChangeCoin>();
        change->AvatarMoneyChangeCoin->DeltaCoin = delta;
        changes.push_back(change);
    }
    return changes;
}
}

TEST_F(ChangeDeltasTest, AlreadyShownChangesAreSubtractedFromAResponse) {
    // A reserved 40 turns 30 into 0 and takes the other 10 off the 50. Only deltas of its own sign
    // are reduced: of -30, the -20 absorbs a part and the rest is given up instead of lowering the
    // gain of 100. Used up entries stay in the list as zeros.
    struct {
        std::vector<int> deltas;
        int reserved, left;
        std::vector<int> after;
    } cases[] = {{{30, 50}, 40, 40, {0, 40}}, {{-20, 100}, -30, 100, {0, 100}}, {{10}, -5, 10, {10}},
        {{-7, 10}, 5, -2, {-7, 5}}};
    for (auto& c : cases) {
        auto changes = Coins(c.deltas);
        EXPECT_EQ(DataHelper::AdjustCoin(changes, c.reserved), c.left);
        std::vector<int> after;
        for (auto& change : changes) after.push_back(change->AvatarMoneyChangeCoin->DeltaCoin);
        EXPECT_EQ(after, c.after);
    }
    // Both start at 1 to show that the function overwrites them and doesn't add to them.
    int earned = 1, consumed = 1;
    DataHelper::GetCoinDelta(Coins({10, -4, 0}), earned, consumed);
    EXPECT_TRUE(earned == 10 && consumed == -4);
    EXPECT_EQ(DataHelper::GetHeartDelta(Coins({10})) + DataHelper::GetCoinDelta(nullptr), 0);
}

TEST_F(ChangeDeltasTest, ExperienceCountsWithAndWithoutANewLevel) {
    // Experience arrives in one of two forms, depending on whether a new level comes with it. Both
    // count, 5 + 7 = 12, and the reserved 6 takes all 5 from the first and 1 from the second.
    auto exp = New<Orvo::AvatarLevelChangeBase>(), level = New<Orvo::AvatarLevelChangeBase>();
    exp->AvatarLevelChangeExp = New<Orvo::AvatarLevelChangeExp>();
    exp->AvatarLevelChangeExp->DeltaExp = 5;
    level->AvatarLevelChangeLevel = New<Orvo::AvatarLevelChangeLevel>();
    level->AvatarLevelChangeLevel->DeltaExp = 7;
    DataHelper::LevelChanges changes{exp, level};
    EXPECT_EQ(DataHelper::GetExpDelta(changes), 12);
    EXPECT_EQ(DataHelper::AdjustExp(changes, 6), 6);
    EXPECT_EQ(exp->AvatarLevelChangeExp->DeltaExp, 0);
}
