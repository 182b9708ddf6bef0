// Specialty makers. They need no materials, and start again whenever their goods are collected. Accepting a visitor's
// help doubles the goods.
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "protocol/specialty.h"
#include "protocol/town.h"
#include "services/rules/calendar.h"
#include "services/rules/people/friends.h"
#include "services/rules/town/field_points.h"

namespace Rules {
static Ref<SpecialtyMaker> MakerIn(TownBag& town, int no) {
    return Need(
        Find(town.SpecialtyMakerList, &SpecialtyMaker::SpecialtyMakerNo, no), SpecialtyResult::BadSpecialtyMakerNo);
}

static Ref<Blueprint::Specialty> RowOfMaker(const SpecialtyMaker& maker) {
    return Row<Blueprint::Specialty>(maker.SpecialtyRef);
}

static void SetHander(SpecialtyMaker& maker, int64_t player, bool accepted) { // `player` 0: nobody
    maker.HanderId = player;
    maker.Hander = player ? InfoOf(player) : Make<AvatarBaseInfo>();
    maker.HanderAccept = accepted;
}

// ---- bonuses

// Returns the bonus that is running now, otherwise the next one.
static Ref<SpecialtyBonusEvent> NextBonus(const Blueprint::SpecialtyBonusEvent& row) {
    auto round = CurrentOrNextRound(row);
    return Make<SpecialtyBonusEvent>(row.ID, round.startAt, round.endAt, row.GroupID);
}

static int BonusOf(int groupID) {
    auto row = RowWith(&Blueprint::SpecialtyBonusEvent::GroupID, groupID);
    return row && NextBonus(*row)->StartAt <= Now() ? row->StuffQty : 0;
}

// ---- the makers

// Mails a reward to a real player whose help was accepted.
static void ThankHander(const SpecialtyMaker& maker) {
    auto reward = RowOfMaker(maker)->HanderReward;
    if (!maker.HanderAccept || !reward) return;
    auto thanks = Make<SocialMail>();
    thanks->Ticket.push_back(reward);
    SendMail(maker.HanderId, Blueprint::SocialMailType::SpecialtyMakerHanderReward, thanks, /*sender=*/TownId());
}

static void BeginNextProduct(SpecialtyMaker& maker) {
    ThankHander(maker);
    auto row = RowOfMaker(maker);
    maker.FinishAt = Now() + Minutes(row->ProcessTime);
    maker.ProductRef = row->Stuff->ItemRef;
    maker.ProductCount = int16_t(row->Stuff->Count + BonusOf(row->GroupID));
    SetHander(maker, 0, /*accepted=*/false);
}

static Ref<SpecialtyMaker> AddMaker(int specialtyRef) {
    auto makers = MyTown().SpecialtyMakerList;
    auto maker = Add(makers, Make<SpecialtyMaker>(NextNo(makers, &SpecialtyMaker::SpecialtyMakerNo), specialtyRef));
    BeginNextProduct(*maker);
    return maker;
}

RULE(SpecialtyMakerAdd) {
    auto row = Need(Row<Blueprint::Specialty>(req.SpecialtyRef), SpecialtyResult::BadSpecialtyRef);
    Spend(Stock::Specialty, row->ID, 1);
    auto maker = AddMaker(row->ID);
    Place(*maker, req);
    AddFieldPoints(row->FieldPoint);
    TellTown(From<SpecialtyMakerChangeAdd>(maker));
}

RULE(SpecialtyMakerMove) {
    auto maker = MakerIn(MyTown(), req.SpecialtyMakerNo);
    Place(*maker, req);
    TellTown(From<SpecialtyMakerChangeMove>(maker));
}

RULE(SpecialtyMakerRemove) {
    auto maker = MakerIn(MyTown(), req.SpecialtyMakerNo);
    Need(!maker->HanderId, SpecialtyResult::CannotRemoveByHander);
    Need(Now() < maker->FinishAt, SpecialtyResult::NeedToCollectItem);
    Remove(MyTown().SpecialtyMakerList, maker);
    Gain(Stock::Specialty, maker->SpecialtyRef, 1);
    AddFieldPoints(-RowOfMaker(*maker)->FieldPoint);
    TellTown(From<SpecialtyMakerChangeRemove>(maker));
}

static bool AcceptsHelpFrom(const SpecialtyMaker& maker, int64_t owner, int64_t player) {
    if (HasBlocked(owner, player)) return false;
    return maker.HanderTarget == SpecialtyMakerHanderTargetType::Any || IsFriend(owner, player);
}

// The help of a real player counts even if the owner was away and couldn't accept it. If nobody has helped, a neighbour
// offers to help with the next product.
RULE(SpecialtyMakerCollect) {
    auto maker = MakerIn(MyTown(), req.SpecialtyMakerNo);
    Need(maker->FinishAt <= Now(), SpecialtyResult::NotYetFinish);
    if (maker->HanderId && !IsSimulated(maker->HanderId)) maker->HanderAccept = true;
    int count = maker->ProductCount * (maker->HanderAccept ? 2 : 1);
    Gain(maker->ProductRef, count);
    Gain(RowOfMaker(*maker)->OwnerReward, Stock::Ticket);
    AddExp(Row<Blueprint::Stuff>(maker->ProductRef)->Exp * count);

    int64_t neighbour = Neighbours[size_t(maker->SpecialtyMakerNo) % std::size(Neighbours)];
    bool isOffered = !maker->HanderId && AcceptsHelpFrom(*maker, MyId(), neighbour) && FindStored<AvatarBag>(neighbour);
    BeginNextProduct(*maker);
    if (isOffered) SetHander(*maker, neighbour, /*accepted=*/false);
    TellTown(From<SpecialtyMakerChangeState>(maker));
}

// ---- levels and grades

static Ref<Blueprint::Specialty> NextLevelOf(const Blueprint::Specialty& present) { // null: the grade has no higher one
    return FindRow<Blueprint::Specialty>([&](auto& row) {
        return row.GroupID == present.GroupID && row.Grade == present.Grade && row.Level == present.Level + 1;
    });
}

static Ref<Blueprint::Specialty> NextGradeOf(const Blueprint::Specialty& present) { // null: this is the last grade
    return FindRow<Blueprint::Specialty>(
        [&](auto& row) { return row.GroupID == present.GroupID && row.Grade == present.Grade + 1; });
}

static void RaiseMaker(SpecialtyMaker& maker, const Blueprint::Specialty& next) {
    AddFieldPoints(next.FieldPoint - RowOfMaker(maker)->FieldPoint);
    maker.SpecialtyRef = next.ID;
}

static void MailSpecialtyMaker(int specialtyRef) {
    auto gift = Make<Mail>();
    gift->Specialty.push_back(Make<RewardItem>(specialtyRef, 1));
    SendMail(MyId(), Blueprint::MailType::Coupon, gift);
}

// The next grade requires a second maker of the highest level. Players who have none in store get one.
static void MailSecondSpecialtyMaker(const Blueprint::Specialty& row) {
    if (!NextLevelOf(row) && NextGradeOf(row) && OwnedCount(Stock::Specialty, row.ID) == 0) MailSpecialtyMaker(row.ID);
}

RULE(SpecialtyMakerLevelUp) {
    auto maker = MakerIn(MyTown(), req.SpecialtyMakerNo);
    auto next = Need(NextLevelOf(*RowOfMaker(*maker)), SpecialtyResult::BadNextSpecialtyRef);
    SpendMaterials(next);
    RaiseMaker(*maker, *next);
    MailSecondSpecialtyMaker(*next);
    TellTown(From<SpecialtyMakerChangeLevel>(maker));
}

// Replaces the current product with one of the next grade, which finishes no later than the old one would have.
RULE(SpecialtyMakerUpgrade) {
    auto maker = MakerIn(MyTown(), req.SpecialtyMakerNo);
    auto present = RowOfMaker(*maker);
    auto next = Need(NextGradeOf(*present), SpecialtyResult::BadSpecialtyGrade);
    Need(!NextLevelOf(*present), SpecialtyResult::BadSpecialtyLevel);
    Need(!maker->HanderId, SpecialtyResult::AlreadyHand);
    Need(req.MaterialSpecialtyRef == present->ID, SpecialtyResult::BadMaterialSpecialtyRef);
    Spend(Stock::Specialty, present->ID, 1);
    Spend(next->MaterialTicket, Stock::Ticket);
    RaiseMaker(*maker, *next);
    const DateTime wouldFinishAt = maker->FinishAt;
    BeginNextProduct(*maker);
    maker->FinishAt = std::min(maker->FinishAt, wouldFinishAt);
    TellTown(From<SpecialtyMakerChangeGrade>(maker));
}

// ---- help from visitors

RULE(SpecialtyMakerHand) {
    Need(TownId() != MyId(), SpecialtyResult::BadTownPermit);
    auto maker = MakerIn(Town(), req.SpecialtyMakerNo);
    NeedPermit(Blueprint::PermitActionType::Chinese_Help_Specialty);
    Need(!maker->HanderId, SpecialtyResult::AlreadyHand);
    Need(AcceptsHelpFrom(*maker, TownId(), MyId()), SpecialtyResult::BadHanderTarget);
    auto hands = HelpingHands();
    Need(hands.Take(), SpecialtyResult::UnderflowSpecialtyMakerHandCount);
    ack.HandInfo = Make<AvatarSpecialtyMakerHandInfo>(hands.count, hands.updatedAt);
    Earn(Heart, RowOfMaker(*maker)->HanderHeart);
    SetHander(*maker, MyId(), /*accepted=*/IsSimulated(TownId()));
    TellTown(From<SpecialtyMakerChangeHand>(maker));
    if (maker->HanderAccept) TellTown(From<SpecialtyMakerChangeState>(maker));
    AnnounceDeed(Blueprint::MainQuestActionType::SpecialtyMakerHand);
}

RULE(SpecialtyMakerHanderTarget) {
    auto maker = MakerIn(MyTown(), req.SpecialtyMakerNo);
    maker->HanderTarget = req.HanderTarget;
    TellTown(From<SpecialtyMakerChangeHanderTarget>(maker));
}

static void ConfirmHander(int makerNo, bool accept) {
    auto maker = MakerIn(MyTown(), makerNo);
    Need(maker->HanderId, SpecialtyResult::BadAccept);
    Need(!maker->HanderAccept, SpecialtyResult::AlreadyHanderAccepted);
    SetHander(*maker, accept ? maker->HanderId : 0, accept);
    TellTown(From<SpecialtyMakerChangeHanderConfirm>(maker));
}

RULE(SpecialtyMakerHanderConfirm) { ConfirmHander(req.SpecialtyMakerNo, req.HanderAccept); }

RULE(SpecialtyMakerHanderConfirmAll) {
    for (int no : req.SpecialtyMakerNo) ConfirmHander(no, req.HanderAccept);
}

// ---- what towns have

// Returns true if the player has a maker of this group in the town, in store or in the mail.
static bool OwnsMakerOfGroup(int groupID) {
    auto isOfGroup = [&](int ref) { return OrNew(Row<Blueprint::Specialty>(ref))->GroupID == groupID; };
    for (auto [id, row] : Table<Blueprint::Specialty>())
        if (isOfGroup(id) && OwnedCount(Stock::Specialty, id) > 0) return true;
    for (auto& mail : Me().AvatarMail->MailList)
        for (auto& gift : mail->Specialty)
            if (isOfGroup(gift->ItemRef)) return true;
    return std::ranges::any_of(
        MyTown().SpecialtyMakerList, [&](auto& maker) { return isOfGroup(maker->SpecialtyRef); });
}

// When players reach the level for a kind of maker that the shop sells, they get the first one as a gift.
static void MailFirstSpecialtyMakers() {
    for (auto [id, row] : Table<Blueprint::Specialty>())
        if (row->Shop && row->Level == 1 && row->LevLimit <= MyLevel() && !OwnsMakerOfGroup(row->GroupID))
            MailSpecialtyMaker(id);
}

ON(LevelRewarded) {
    if (TownId() == MyId()) MailFirstSpecialtyMakers();
}

ON(Arrival) {
    Me().SepcialtyBonusEventList.clear();
    for (auto [id, row] : Table<Blueprint::SpecialtyBonusEvent>()) Add(Me().SepcialtyBonusEventList, NextBonus(*row));
    if (TownId() == MyId()) MailFirstSpecialtyMakers();
}

ON(Renewal) { // makers that have finished begin their next product
    for (auto& maker : Town().SpecialtyMakerList)
        if (maker->FinishAt <= Now()) BeginNextProduct(*maker);
}

ON(GrownPlayer) {
    for (auto [id, row] : Table<Blueprint::Specialty>()) {
        if (row->Level != 1 || row->LevLimit > MyLevel()) continue;
        auto maker = AddMaker(id);
        maker->TownRef = MainTownRef;
        maker->Pos = event.land.Take(row->Area, District::Green);
        maker->Direction = Blueprint::Direction::South;
        MyTown().FieldPoint += row->FieldPoint;
    }
}
}
