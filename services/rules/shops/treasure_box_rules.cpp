// Treasure boxes, which players find on visits. Each costs a token. The box follows the player from town to town until
// they have collected its contents. It can't be opened at home, so there the player gets the token back.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/gacha.h"
#include "protocol/money.h"
#include "services/rules/calendar.h"
#include "services/rules/player.h"

namespace Rules {
// Draws one of the rows for which `canCome` returns true, weighted by their Ratio. Returns null if there is none.
template<class Row> static Ref<Row> RandomRow(std::mt19937& dice, Fn<bool(const Row&)> canCome) {
    unsigned sum = 0;
    for (auto [id, row] : Table<Row>())
        if (canCome(*row)) sum += unsigned(row->Ratio);
    if (sum == 0) return nullptr;
    unsigned drawn = dice() % sum;
    for (auto [id, row] : Table<Row>()) {
        if (!canCome(*row)) continue;
        if (drawn < unsigned(row->Ratio)) return row;
        drawn -= unsigned(row->Ratio);
    }
    return nullptr;
}

static RefillingTokens BoxTokens() { return TokensOf(Blueprint::TokenType::TreasureBox); }

// The result is the same for the whole day, however often the player visits that town.
static void PlaceBoxByChance() {
    constexpr unsigned thousand = 1000;
    auto dice = DiceOf(MyId() + TownId(), StartOfDay(DayNo()));
    if (dice() % thousand >= unsigned(Constant(Blueprint::ConstantType::TreasureBoxGenerateRatio)) ||
        !BoxTokens().Take())
        return;
    auto kind =
        RandomRow<Blueprint::TreasureBox>(dice, [](auto& row) { return row.Type != Blueprint::TreasureBoxType::AD; });
    Me().TreasureBox = Make<TreasureBox>(kind->ID);
}

ON(Arrival) {
    if (IsSimulated(MyId()) || TownId() == NpcTownId) return;
    bool isPermitted =
        MyLevel() >= RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::TreasureBox)->Level;
    if (TownId() == MyId()) {
        if (std::exchange(Me().TreasureBox, nullptr)) ++BoxTokens().count;
    } else if (isPermitted && !Me().TreasureBox)
        PlaceBoxByChance();
}

static Ref<TreasureBox> MyBox(int ref) {
    if (TownId() == MyId()) throw Refusal{{"BadTownPermit"}};
    auto box = Need(Me().TreasureBox, TreasureBoxResult::BadTreasureBox);
    return Need(box->TreasureBoxRef == ref ? box : nullptr, TreasureBoxResult::BadTreasureBoxRef);
}

RULE(TreasureBoxOpen) {
    auto box = MyBox(req.TreasureBoxRef);
    Need(box->State == TreasureBoxState::Closed, TreasureBoxResult::BadTreasureBoxState);
    box->State = TreasureBoxState::Opened;
    Tell(From<TreasureBoxChangeState>(box));
}

static void Get(const Blueprint::TreasureBoxReward& reward, int count) {
    using enum Blueprint::TreasureBoxItemType;
    switch (reward.RewardType) {
    case Coin: return Earn(Money::Coin, count);
    case Crystal: return Earn(Money::Crystal, count);
    case Heart: return Earn(Money::Heart, count);
    case Stuff: return Gain(reward.RewardID, count);
    case Ticket: return Gain(Stock::Ticket, reward.RewardID, count);
    case Undefined: return;
    }
}

RULE(TreasureBoxCollect) {
    auto type = Row<Blueprint::TreasureBox>(MyBox(req.TreasureBoxRef)->TreasureBoxRef)->Type;
    if (type == Blueprint::TreasureBoxType::Crystal)
        Pay(Money::Crystal, Constant(Blueprint::ConstantType::TreasureBoxOpenCost));
    auto dice = DiceOf(MyId(), Now());
    auto reward = RandomRow<Blueprint::TreasureBoxReward>(
        dice, [&](auto& row) { return row.BoxType == type && row.LevLimit <= MyLevel(); });
    Get(*reward, reward->MinNum + int(dice() % unsigned(reward->MaxNum - reward->MinNum + 1)));
    Me().TreasureBox = nullptr;
}
}
