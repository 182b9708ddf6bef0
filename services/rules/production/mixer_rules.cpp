// The artifact mixer. The result is drawn when mixing begins. The more valuable the ingredients, the higher the chance
// of getting an artifact of the running event. Otherwise, the player gets tickets.
#include "foundation/math/random.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/mail.h"
#include "protocol/order.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
static constexpr int FewestToMix = 2; // also the number of slots that are open at the start

static Ref<Blueprint::ArtifactMixer> MixerRow() {
    return FindRow<Blueprint::ArtifactMixer>([](auto&) { return true; });
}

// Processing also covers a mix that is done but not collected. Whether it is done shows only in
// FinishAt, which callers check where it matters.
static Ref<ArtifactMixer> MixerIn(TownBag& town, int no, ArtifactMixerState state) {
    auto mixer = Find(town.ArtifactMixerList, &ArtifactMixer::ArtifactMixerNo, no);
    Need(mixer, ArtifactMixerResult::BadArtifactMixerNo);
    Need(mixer->State == state, ArtifactMixerResult::BadArtifactMixerState);
    return mixer;
}

static int RandomMixerArtifact(int group) { // 0: the group has no artifact
    int drawn = 0, total = 0;
    // Draws by weight in a single pass, without summing the ratios first. Each matching row
    // replaces the earlier choice with a chance of its ratio in the total so far. With ratios 1
    // and 3, the first is always taken, then the second replaces it in 3 of 4 cases, which leaves
    // them at 1/4 and 3/4.
    for (auto [id, reward] : Table<Blueprint::ArtifactMixerReward>())
        if (reward->Group == group && Random::Range(0, total += reward->Ratio) < reward->Ratio)
            drawn = reward->Artifact;
    return drawn;
}

static void BeginToMix(ArtifactMixer& mixer, int value, int artifactRef) {
    auto row = MixerRow();
    // The chance is value out of ArtifactRatio, so 250 out of 1000 wins in a quarter of cases, and
    // a value at or above the ratio always wins. Without an artifact to give, the result is
    // tickets.
    bool isLucky = artifactRef && Random::Range(0, row->ArtifactRatio) < value;
    mixer.State = ArtifactMixerState::Processing;
    mixer.FinishAt = Now() + Minutes(row->ProcessTime);
    mixer.RewardType = isLucky ? ArtifactMixerRewardType::Artifact : ArtifactMixerRewardType::Ticket;
    // Tickets are rounded down. A value of 250 at a TicketValue of 100 gives 2.
    mixer.RewardItem =
        isLucky ? Make<RewardItem>(artifactRef, 1) : Make<RewardItem>(row->TicketID, value / row->TicketValue);
}

// Sends one mail per helper in the name of the town's owner, then clears both lists. Without that,
// the helpers would be refused at the next mix and would still fill its places.
static void ThankMixerHelpers(ArtifactMixer& mixer) {
    for (int64_t helper : mixer.HelperIdList) {
        auto thanks = Make<SocialMail>();
        thanks->Heart = 1;
        SendMail(helper, Blueprint::SocialMailType::ArtifactMixerThanks, thanks, /*sender=*/TownId());
    }
    mixer.HelperIdList.clear();
    mixer.HelperInfoList.clear();
}

RULE(ArtifactMixerItemAdd) {
    auto mixer = MixerIn(MyTown(), req.ArtifactMixerNo, ArtifactMixerState::Idle);
    auto count = std::ssize(req.ItemRefList);
    Need(count >= FewestToMix && count <= mixer->SlotCount, ArtifactMixerResult::BadSlotCount);
    auto event = Row<Blueprint::ArtifactMixerEvent>(req.ArtifactMixerEventRef);
    Need(event, ArtifactMixerResult::BadArtifactMixerEventData);
    Need(Now() < event->EndAt, ArtifactMixerResult::BadEndAt);

    int value = 0;
    // Slots count from 1 in the order of the list, so an ingredient's place decides its bonus.
    // Values 10 and 20 with bonuses 0 and 5 add up to 35. SlotCount limits the list, so each slot
    // has a row.
    for (int slot = 1; int artifactRef : req.ItemRefList) {
        // Stands inside the loop so that an artifact listed twice is checked against what the
        // first Spend left.
        Need(OwnedCount(Stock::Artifact, artifactRef) > 0, ArtifactMixerResult::UnderflowArtifactList);
        Spend(Stock::Artifact, artifactRef, 1);
        // Also refuses artifacts whose MixerValue is 0.
        value += Need(Row<Blueprint::Artifact>(artifactRef)->MixerValue, ArtifactMixerResult::UnderflowArtifactList);
        value += Row<Blueprint::ArtifactMixerSlot>(slot++)->BonusValue;
    }
    BeginToMix(*mixer, value, RandomMixerArtifact(event->Group));
    TellTown(From<ArtifactMixerChangeState>(mixer));
}

RULE(ArtifactMixerItemFinishNow) {
    auto mixer = MixerIn(MyTown(), req.ArtifactMixerNo, ArtifactMixerState::Processing);
    PayCrystals(PriceOfWait(mixer->FinishAt, &Blueprint::TimeCost::ArtifactMixerTime), req.CostCrystal);
    mixer->FinishAt = JustNow();
    TellTown(From<ArtifactMixerChangeFinishNow>(mixer));
}

RULE(ArtifactMixerItemRewardCollect) {
    auto mixer = MixerIn(MyTown(), req.ArtifactMixerNo, ArtifactMixerState::Processing);
    Need(mixer->FinishAt <= Now(), ArtifactMixerResult::BadFinishAt);
    Gain(mixer->RewardItem, mixer->RewardType == ArtifactMixerRewardType::Artifact ? Stock::Artifact : Stock::Ticket);
    mixer->State = ArtifactMixerState::Idle;
    // The default time lies in the past, so Renewal takes an emptied mixer for one that isn't
    // running.
    mixer->FinishAt = DateTime();
    mixer->RewardType = ArtifactMixerRewardType::Unknown;
    mixer->RewardItem = Make<RewardItem>();
    ThankMixerHelpers(*mixer);
    TellTown(From<ArtifactMixerChangeState>(mixer));
}

RULE(ArtifactMixerSlotAdd) {
    auto mixer = MixerIn(MyTown(), req.ArtifactMixerNo, ArtifactMixerState::Idle);
    // The new count is also the row of the slot being opened. Going from 2 slots to 3 charges the
    // price in row 3, and without such a row the mixer is full.
    auto slot = Need(Row<Blueprint::ArtifactMixerSlot>(++mixer->SlotCount), ArtifactMixerResult::BadSlotCount);
    Pay(Crystal, slot->CrystalCost);
    TellTown(From<ArtifactMixerChangeSlot>(mixer));
}

RULE(ArtifactMixerHelp) {
    Need(TownId() != MyId(), ArtifactMixerResult::BadTownPermit);
    auto mixer = MixerIn(Town(), req.ArtifactMixerNo, ArtifactMixerState::Processing);
    auto row = MixerRow();
    // Someone who has helped already and a mixer with all its helpers get the same answer.
    Need(!std::ranges::count(mixer->HelperIdList, MyId()) && std::ssize(mixer->HelperIdList) < row->HelperCount,
        ArtifactMixerResult::AlreadyHelped);
    UseToken(Blueprint::TokenType::ArtifiactMixerHelp);
    // The new time may lie in the past, which simply makes the reward ready.
    mixer->FinishAt = mixer->FinishAt - Minutes(row->HelpReduceTimeMinute);
    mixer->HelperIdList.push_back(MyId());
    auto helper = Add(mixer->HelperInfoList, InfoOf(MyId()));
    Gain(row->HelperTicketReward, Stock::Ticket);
    AddFame(row->HelperFameReward);
    TellTown(Make<ArtifactMixerChangeHelp>(mixer->ArtifactMixerNo, mixer->FinishAt, MyId(), helper));
}

// ---- what towns have

static Ref<ArtifactMixer> AddMixer(int townRef) {
    auto mixers = MyTown().ArtifactMixerList;
    return Add(mixers, Make<ArtifactMixer>(NextNo(mixers, &ArtifactMixer::ArtifactMixerNo), townRef, FewestToMix));
}

ON(AreaOpened) {
    if (Row<Blueprint::Town>(event.townRef)->ArtifactMixer)
        TellTown(From<ArtifactMixerChangeAdd>(AddMixer(event.townRef)));
}

// Simulated players of a high enough level have opened the area that has a mixer.
ON(GrownPlayer) {
    auto area = RowWith(&Blueprint::Town::ArtifactMixer, true);
    if (!IsSimulated(MyId()) || !area || area->LevLimit > MyLevel()) return;
    MyTown().TownRefList.push_back(area->ID);
    AddMixer(area->ID);
}

ON(Arrival) {
    // Built anew on each arrival, so events that have ended drop out and none appears twice.
    Me().ArtifactMixerEventList.clear();
    for (auto [id, row] : Table<Blueprint::ArtifactMixerEvent>())
        if (Now() < row->EndAt) Add(Me().ArtifactMixerEventList, Make<ArtifactMixerEvent>(id, row->EndAt));
}

ON(Renewal) { // starts the mixers that aren't running
    for (auto& mixer : Town().ArtifactMixerList) {
        if (Now() < mixer->FinishAt) continue;
        ThankMixerHelpers(*mixer);
        // This value yields exactly one ticket, and artifact 0 rules out a lucky draw. Helpers are
        // thanked first, because their lists belong to the mix being replaced.
        BeginToMix(*mixer, MixerRow()->TicketValue, /*artifactRef=*/0);
    }
}
}
