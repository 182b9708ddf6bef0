// Mystery boxes. Players have a few slots, where the boxes open after a while. Their contents are drawn on collection.
#include "foundation/math/random.h"
#include "protocol/avatar.h"
#include "protocol/gacha.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "services/rules/player.h"

namespace Rules {
using enum RandomBoxResult;
using SetType = Blueprint::RandomBoxSetType;

// Runs the slots from the first free one to the reward. RandomBoxOpen spends tickets and starts a
// box's waiting time, RandomBoxCoolTimeSkip can end that time for crystals, and
// RandomBoxRewardCollect draws the contents and frees the slot. A box's State and ExpireAt carry
// this cycle: Opened means that the slot is taken, even when the wait is over, and Closed that it
// can be used again. MyBoxIn makes sure that skipping and collecting work on an Opened box.
ON(Arrival) {
    if (TownId() == MyId() && Me().RandomBoxSlotCount == 0) Me().RandomBoxSlotCount = 1;
}

// ---- the slots

static void TellOf(Ref<RandomBox> box) { Tell(From<RandomBoxChangeState>(box)); }

RULE(RandomBoxOpen) {
    MyTown();
    auto row = Need(RowWith(&Blueprint::RandomBox::TicketID, req.RandomBoxRef), BadRandomBoxRef);
    Need(0 < req.SlotNo && req.SlotNo <= Me().RandomBoxSlotCount, BadSlotNo);
    auto box = Find(Me().RandomBoxList, &RandomBox::SlotNo, req.SlotNo);
    // A slot is free if it never held a box or if its last one was collected. An uncollected box
    // would be lost if it could be replaced.
    Need(!box || box->State == RandomBoxState::Closed, BadRandomBoxState);
    Spend(Stock::Ticket, row->TicketID, row->TicketAmount);
    if (!box) box = Add(Me().RandomBoxList, Make<RandomBox>());
    box->SlotNo = req.SlotNo;
    // This holds the ticket's ID, not the row's, so RandomBoxRewardCollect has to look the row up
    // by TicketID.
    box->RandomBoxRef = row->TicketID;
    box->State = RandomBoxState::Opened;
    box->ExpireAt = Now() + Minutes(row->CoolTime);
    TellOf(box);
}

static Ref<RandomBox> MyBoxIn(int16_t slotNo) {
    MyTown();
    auto box = Need(Find(Me().RandomBoxList, &RandomBox::SlotNo, slotNo), BadSlotNo);
    Need(box->State == RandomBoxState::Opened, BadRandomBoxState);
    return box;
}

RULE(RandomBoxCoolTimeSkip) {
    auto box = MyBoxIn(req.SlotNo);
    Need(Now() < box->ExpireAt, BadRandomBoxCoolTime);
    PayCrystals(PriceOfWait(box->ExpireAt, &Blueprint::TimeCost::RandomBoxTime), req.CostCrystal);
    // The box stays Opened, because its contents are still to be collected.
    box->ExpireAt = JustNow();
    TellOf(box);
}

RULE(RandomBoxSlotAdd) {
    MyTown();
    // The table sets the limit: a player with two slots needs row 3, and without such a row no
    // more can be bought.
    auto next = Need(Row<Blueprint::RandomBoxSlot>(Me().RandomBoxSlotCount + 1), BadSlotCount);
    Need(MyLevel() >= next->Level, BadSlotCount);
    Pay(Crystal, next->PriceCrystal);
    ack.NewSlotCount = ++Me().RandomBoxSlotCount;
}

// ---- the contents

static int ValueAtMyLevel(int kind) {
    for (auto [no, row] : Table<Blueprint::RandomBoxSetCoinExp>())
        if (row->RandomBoxSetCoinExpID == kind && row->Lv == MyLevel()) return row->RewardValue;
    return 0;
}

static void Give(const Blueprint::RandomBoxSet& set, RandomBoxReward& reward) {
    auto& dice = Random::generator->bits;
    // Both ends are included: for 2 to 5, the remainder of a division by 4 is 0 to 3, which gives
    // 2 to 5. MaxNum must not be below MinNum.
    const int count = set.MinNum + int(dice() % unsigned(set.MaxNum - set.MinNum + 1));
    std::vector<int> things;
    for (int thing : {set.SetStuff1, set.SetStuff2, set.SetStuff3, set.SetStuff4, set.SetStuff5, set.SetStuff6,
             set.SetStuff7, set.SetStuff8, set.SetStuff9, set.SetStuff10})
        if (thing) things.push_back(thing);
    // Crystals and hearts need no thing, so their sets may leave all ten fields at 0. For BoxCoin
    // and BoxExp the thing is the kind that ValueAtMyLevel looks up.
    const int thing = things.empty() ? 0 : PickOne(things, dice);
    auto give = [&](Stock stock, List<Ref<RewardItem>> shown) {
        Gain(stock, thing, count);
        Add(shown, Make<RewardItem>(thing, count));
    };
    auto earn = [&](Money money, int amount, List<int32_t> shown) {
        Earn(money, amount);
        shown.push_back(amount);
    };
    switch (set.SetType) {
    case SetType::BoxCoin: return earn(Coin, count * ValueAtMyLevel(thing), reward.Coin);
    case SetType::Crystal: return earn(Crystal, count, reward.Crystal);
    case SetType::Heart: return earn(Heart, count, reward.Heart);
    case SetType::Stuff: return give(Stock::Stuff, reward.StuffReward);
    case SetType::Equipment: return give(Stock::Equipment, reward.EquipmentReward);
    case SetType::Furniture: return give(Stock::Furniture, reward.FurnitureReward);
    case SetType::Artifact: return give(Stock::Artifact, reward.ArtifactReward);
    case SetType::Ticket: return give(Stock::Ticket, reward.TicketReward);
    case SetType::BoxExp:
        // The amount is noted before AddExp runs, so a level gained by it can't change the number
        // shown.
        reward.Exp.push_back(count * ValueAtMyLevel(thing));
        return AddExp(count * ValueAtMyLevel(thing));
    default: throw std::logic_error("the set " + std::to_string(set.ID) + " has no reward of a known type");
    }
}

RULE(RandomBoxRewardCollect) {
    auto box = MyBoxIn(req.SlotNo);
    Need(box->ExpireAt <= Now(), BadRandomBoxCoolTime);
    auto row = RowWith(&Blueprint::RandomBox::TicketID, box->RandomBoxRef);
    ack.RandomBoxReward = Make<RandomBoxReward>();
    // Each group of three gives one reward from a set drawn among its nonzero entries. A group of
    // zeros gives nothing, so a box yields up to three rewards.
    for (auto& sets : {std::vector<int>{row->Reward1Set1, row->Reward1Set2, row->Reward1Set3},
             {row->Reward2Set1, row->Reward2Set2, row->Reward2Set3},
             {row->Reward3Set1, row->Reward3Set2, row->Reward3Set3}}) {
        std::vector<int> given;
        std::ranges::copy_if(sets, std::back_inserter(given), [](int set) { return set != 0; });
        if (!given.empty())
            Give(*Row<Blueprint::RandomBoxSet>(PickOne(given, Random::generator->bits)), *ack.RandomBoxReward);
    }
    box->State = RandomBoxState::Closed;
    TellOf(box);
}
}
