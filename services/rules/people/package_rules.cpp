// Parcels: goods with a note. Sending one costs a stamp.
#include "protocol/achievement.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/gacha.h"
#include "protocol/money.h"
#include "services/rules/people/left_things.h"

namespace Rules {
using enum Blueprint::ConstantType;
constexpr Thanks ForParcel{Blueprint::SocialMailType::PackageThanks, Blueprint::ThanksRewardType::Package};

static void ClearExpiredParcels() { ClearExpired<PackageDetail>(Town().PackageList, &Package::PackageNo); }

// A parcel that has run out is refused like an unknown number, even if it is still in the list,
// because expired parcels are cleared only at certain moments, such as when another one is sent.
static Ref<Package> MyParcel(int no) {
    auto parcel = Find(MyTown().PackageList, &Package::PackageNo, no);
    return Need(parcel && parcel->WillRemoveAt > Now() ? parcel : nullptr, PackageResult::BadPackageNo);
}

// Does no checks and takes no payment; PackageAdd does both before it calls this. The list entry
// and its detail are separate records joined by PackageNo. Goods, text and sender are in the
// detail, so the two must be created and deleted together.
void LeaveParcel(int64_t from, LeftAt at, int goods, int count, const std::string& text) {
    auto parcel = Make<Package>(
        NewThingNo(), at.townRef, at.pos, PackageState::Unread, Now() + Days(Constant(PackageExpireTimeDay)));
    auto& detail = Sign<PackageDetail>(parcel->PackageNo, from);
    detail.LevelPoint = PreviewOf(from)->LevelPoint;
    detail.SendAt = Now();
    detail.ItemRef = goods;
    detail.ItemCount = int16_t(count);
    detail.Text = text;
    TellTown(Make<PackageChangeAdd>(Add(Town().PackageList, parcel)));
}

RULE(PackageAdd) {
    NeedToBeGuest(req.TownRef);
    NeedLettersAllowed(Blueprint::PenaltyLimitActionType::PackageAdd);
    if (!req.Text.empty()) NeedAcceptableText(req.Text, Constant(PackageTextLengthMax));
    // An unknown item must be refused here, because the next line reads its LevLimit.
    auto goods = Need(Row<Blueprint::Stuff>(req.ItemRef), PackageResult::UnderflowMaterial);
    Need(goods->LevLimit <= Owner().AvatarLevel->Level, PackageResult::BadResidentLevel);
    // The lower bound matters too: a count of 0 or less would otherwise reach Spend and the
    // parcel.
    Need(req.ItemCount > 0 && req.ItemCount <= Constant(PackageItemCountMax), PackageResult::OverflowItemCount);
    // Must come before the limit check, or expired parcels would still take up places in the town.
    ClearExpiredParcels();
    NeedBelowLimit(Town().PackageList, req.TownRef, &Blueprint::Town::PackageCountMax);
    Spend(Stock::Ticket, RowWith(&Blueprint::Ticket::Type, Blueprint::TicketType::PackageStamp)->ID, 1);
    Spend(req.ItemRef, req.ItemCount);
    LeaveParcel(MyId(), {req.TownRef, req.Pos}, req.ItemRef, req.ItemCount, req.Text);
    LetSimulatedOwnerThank(ForParcel);
    AnnounceDeed(Blueprint::DailyMissionAction::PackageAdd);
}

RULE(PackageRead) {
    auto parcel = MyParcel(req.PackageNo);
    ack.PackageDetail = FindStored<PackageDetail>(parcel->PackageNo);
    ack.PackageDetail->Text = InReadersLanguage(ack.PackageDetail->Text);
    if (parcel->State == PackageState::Read) return;
    parcel->State = PackageState::Read; // keeps WillRemoveAt, because there may be no room for the goods yet
    TellTown(From<PackageChangeState>(parcel));
}

RULE(PackageItemCollect) {
    auto parcel = MyParcel(req.PackageNo);
    // Together with the change to Collected below, this gives the goods out only once.
    Need(parcel->ItemState == PackageItemState::Uncollected, PackageResult::BadItemState);
    auto detail = FindStored<PackageDetail>(parcel->PackageNo);
    Gain(detail->ItemRef, detail->ItemCount);
    parcel->ItemState = PackageItemState::Collected;
    // This can only shorten the time: with six days left, the emptied parcel goes after one day;
    // with five hours left, it still goes after five hours.
    parcel->WillRemoveAt = std::min(parcel->WillRemoveAt, Now() + Days(1));
    TellTown(From<PackageChangeItemState>(parcel));
    TellTown(From<PackageChangeState>(parcel));
    Thank(detail->SenderId, ForParcel);
}

RULE(PackageRemove) {
    auto parcel = MyParcel(req.PackageNo);
    Remove(MyTown().PackageList, parcel);
    DeleteStored<PackageDetail>(parcel->PackageNo);
    TellTown(From<PackageChangeRemove>(parcel));
}

ON(Arrival) { ClearExpiredParcels(); }
// The condition is true for each parcel, so expiry plays no part here, unlike on Arrival.
ON(Renewal) {
    ClearAway<PackageDetail>(Town().PackageList, &Package::PackageNo, [](auto&) { return true; });
}
}
