// The lists of friends and other players, and the search for new ones.
#include "engine/device/letters.h"
#include "foundation/flags.h"
#include "foundation/math/random.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/constant.h"
#include "protocol/craft.h"
#include "protocol/facility.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/friend.h"
#include "protocol/mail.h"
#include "protocol/specialty.h"
#include "services/rules/orders/box_goods.h"
#include "services/rules/people/friend_entries.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"
#include <set>

namespace Rules {
using enum Blueprint::ConstantType;

// ---- players as others see them

// Most simulated players were last here a few hours ago. A few of those who didn't found a guild haven't been here for
// a month.
DateTime LastSeen(int64_t player) {
    // Being connected outweighs whatever is stored or derived.
    if (std::ranges::count(ConnectedPlayers(), player)) return Now();
    auto kept = FindStored<FriendPaperItem>(player);
    // The time away follows from the person's number, so it stays the same between calls. Number
    // 10 gives 3 + 370 % 900 = 373 minutes, a little over six hours; the longest possible is 902.
    // Number 13 leaves 6 when divided by 7 and, without a guild, has been away for 30 + 3 = 33
    // days.
    if (auto person = FindSimulatedPlayer(player)) {
        const int number = PersonNumber(player);
        const bool isLongAway = number % 7 == 6 && person->foundedGuild == 0;
        const TimeSpan away = isLongAway ? Days(30 + double(number % 5)) : Minutes(double(3 + number * 37 % 900));
        // A stored moment wins if it is later, so a simulated player who was just seen doing
        // something doesn't appear to have been away for weeks.
        return std::max<DateTime>(Now() - away, kept ? kept->LoginAt : DateTime());
    }
    return kept ? kept->LoginAt : Now();
}

// Keeps the later of the two moments, so calls may come in any order. LastSeen reads the value
// back from the same stored entry.
void UpdateLastSeen(int64_t player, DateTime at) {
    auto& seen = StoredOrNew<FriendPaperItem>(player).LoginAt;
    seen = std::max<DateTime>(seen, at);
}

// Returns true for a simulated player whose town has no guests. The town will be renewed when the next guest arrives, and
// will then have a raft and every boat that its owner can have. Makers that have finished will no longer have a helper.
static bool IsSimulatedTownEmpty(int64_t player) { return IsSimulated(player) && !IsAnybodyIn(player); }

// Returns a maker that MyId() can help with, perhaps only after the town has been renewed. Null: there is none.
static Ref<SpecialtyMaker> MakerInNeed(int64_t player) {
    // A town that has never been stored has no makers to look at, so one is made up from the first
    // level 1 specialty that the player's level allows. It isn't stored; callers use it only to
    // see that there is one and to read its SpecialtyRef.
    auto town = FindStored<TownBag>(player);
    if (!town) { // nobody has been there yet
        const int level = PreviewOf(player)->LevelPoint;
        auto first = FindRow<Blueprint::Specialty>([=](auto& row) { return row.Level == 1 && row.LevLimit <= level; });
        return first ? Make<SpecialtyMaker>(/*SpecialtyMakerNo=*/1, first->ID) : nullptr;
    }
    const bool isEmpty = IsSimulatedTownEmpty(player);
    // A maker is free if it has no helper, or if it has finished in an empty simulated town, where
    // the renewal will clear the helper. It must also be open to anybody, or its owner must have
    // added MyId() as a friend; the reverse isn't enough.
    auto found = std::ranges::find_if(town->SpecialtyMakerList, [&](auto& maker) {
        return (!maker->HanderId || (isEmpty && maker->FinishAt <= Now())) &&
               (maker->HanderTarget == SpecialtyMakerHanderTargetType::Any || IsFriend(player, MyId()));
    });
    return found == town->SpecialtyMakerList.end() ? nullptr : *found;
}

// The boxes count only while the raft is in play and hasn't reached its closing time. A town that
// was never stored, or that has no raft, wants nothing.
static bool WantsGoodsForRaft(int64_t player) {
    auto town = FindStored<TownBag>(player);
    auto raft = town ? town->Raft : nullptr;
    return raft && raft->RaftState == RaftState::Playing && Now() < raft->WillCloseAt &&
           std::ranges::any_of(
               raft->BoxList,
               [](auto& box) { return box->HelpState == RaftBoxHelpState::NeedHelp && !box->HelperId(); });
}

static bool WantsGoodsForBoat(int64_t player) {
    auto town = FindStored<TownBag>(player);
    return town && std::ranges::any_of(town->BoatList, [](auto& boat) {
        return std::ranges::any_of(
            boat->BoxList, [](auto& box) { return box->HelpState == BoatBoxHelpState::NeedHelp && !box->HelperId; });
    });
}

// The stored raft and boats of an empty simulated town are out of date, because the next guest
// will find it renewed. For such a town the answer is predicted from the owner's level: if docks
// start at level 10 and boat orders at 15, an owner of level 12 wants help with the raft only,
// provided that neighbours ask at all. For other towns the stored boxes decide.
static FriendState HelpWantedBy(int64_t player) {
    const bool isReady = IsSimulatedTownEmpty(player), willAsk = DoNeighboursAsk();
    const int level = PreviewOf(player)->LevelPoint;
    const int docksFrom = RowWith(&Blueprint::SlotBuilding::Type, Blueprint::SlotBuildingType::Dock)->LevLimit;
    const int boatsFrom = RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::BoatOrder)->Level;
    auto hand = WithFlag(FriendState::None, FriendState::SpecialtyMakerHand, bool(MakerInNeed(player)));
    auto raft =
        WithFlag(hand, FriendState::RaftHelp, isReady ? willAsk && level >= docksFrom : WantsGoodsForRaft(player));
    return WithFlag(raft, FriendState::BoatHelp, isReady ? willAsk && level >= boatsFrom : WantsGoodsForBoat(player));
}

// Puts the entry together anew on each call, because the stored lists of friends hold nothing but
// IDs.
Ref<FriendPaperItem> EntryOf(int64_t player, int64_t reader) {
    auto known = PreviewOf(player);
    return Make<FriendPaperItem>(player, known->Nickname, known->LevelPoint, HelpWantedBy(player), LastSeen(player),
        known->FameRef, RelationTo(player, reader), known->Head);
}

// ---- lists

static DateTime ExpiryAfter(Blueprint::ConstantType seconds) { return Now() + Seconds(Constant(seconds)); }

RULE(FriendPaper) { // all friends are on the first page
    ack.FriendPaper = Make<FriendPaper>();
    ack.FriendPaper->PageNo = req.PageNo;
    ack.FriendPaper->ExpireAt = ExpiryAfter(FriendPaperCacheTimeSec);
    // Later pages are answered too, with their number and expiry but without entries.
    if (req.PageNo != 1) return;
    for (int64_t other : FriendsOf(MyId())) Add(ack.FriendPaper->ItemList, EntryOf(other));
}

// Pages are counted from 1. With 45 followers and 20 per page, the last page is (45 + 19) / 20 =
// 3, and it shows the followers at 40 to 44. Without followers the last page is still 1, and a
// page beyond the last is empty. A page number below 1 must be refused, since the conversion to
// size_t would turn a negative start into a huge one.
RULE(FriendFollowerPaper) {
    Need(req.PageNo > 0, FriendResult::BadPageNo);
    auto followers = FollowersOf(MyId());
    size_t perPage = size_t(Constant(FriendFollowerPaperItemCount)), begin = size_t(req.PageNo - 1) * perPage;
    ack.FollowerLastPageNo = int16_t(std::max<size_t>(1, (followers.size() + perPage - 1) / perPage));
    ack.FollowerPaper = Make<FriendPaper>();
    ack.FollowerPaper->PageNo = req.PageNo;
    ack.FollowerPaper->ExpireAt = ExpiryAfter(FriendFollowerPaperCacheTimeSec);
    for (size_t i = begin; i < std::min(begin + perPage, followers.size()); ++i)
        Add(ack.FollowerPaper->ItemList, EntryOf(followers[i]));
}

// Returns the players whose names are shown on objects in the player's town, because they have helped there.
RULE(FriendHelperPaper) {
    ack.HelperPaper = Make<FriendPaper>();
    ack.HelperPaper->PageNo = req.PageNo;
    ack.HelperPaper->ExpireAt = ExpiryAfter(FriendHelperPaperCacheTimeSec);
    auto& town = *FindStored<TownBag>(MyId());
    // The set keeps one entry for somebody who has helped in several places. Objects without a
    // helper add 0, which the last loop skips together with the player's own ID.
    std::set<int64_t> helpers;
    auto name = [&](Ref<AvatarBaseInfo> helper) { helpers.insert(helper ? helper->AvatarID : 0); };
    for (auto& farm : town.FarmList) name(farm->HelperInfo);
    for (auto& tree : town.TreeList) name(tree->Helper);
    for (auto& maker : town.SpecialtyMakerList) helpers.insert(maker->HanderId);
    for (auto& mixer : town.ArtifactMixerList)
        for (auto& helper : mixer->HelperInfoList) name(helper);
    if (town.Aquarium)
        for (auto& tank : town.Aquarium->FishTankList) name(tank->HelperInfo);
    if (town.Raft)
        for (auto& box : town.Raft->BoxList) name(box->HelperInfo);
    for (auto& boat : town.BoatList)
        for (auto& box : boat->BoxList) helpers.insert(box->HelperId);
    if (town.FacilityAttraction)
        for (auto& helper : town.FacilityAttraction->HelperInfoList) name(helper);
    for (int64_t helper : helpers)
        if (helper && helper != MyId() && req.PageNo == 1) Add(ack.HelperPaper->ItemList, EntryOf(helper));
}

// Shared by the two pages below, which differ in the kind of help and in how long the client may
// keep the answer. Everything is on page 1.
static Ref<FriendNeedHelpPaper> FriendsWhoNeed(FriendState help, int16_t pageNo, Blueprint::ConstantType seconds) {
    auto page = Make<FriendNeedHelpPaper>();
    page->PageNo = pageNo;
    page->ExpireAt = ExpiryAfter(seconds);
    for (int64_t other : FriendsOf(MyId())) {
        auto entry = EntryOf(other);
        // One of the wanted kinds is enough. The item below nevertheless gets the friend's whole
        // state, so it can show other kinds of help as well.
        if (pageNo != 1 || !HasAny(entry->State, help)) continue;
        auto needer = Add(page->ItemList,
            Make<FriendNeedHelpPaperItem>(other, entry->Nickname, entry->LevelPoint, entry->State, entry->FameRef));
        // The grade is filled in whenever the friend has a maker in need, even on the page for
        // rafts and boats.
        if (auto maker = MakerInNeed(other))
            needer->SpecialtyGrade = int16_t(Row<Blueprint::Specialty>(maker->SpecialtyRef)->Grade);
        needer->Head = entry->Head;
    }
    return page;
}

RULE(FriendSupplyHelpNeederPaper) {
    auto wantsGoods = FriendState(int(FriendState::RaftHelp) | int(FriendState::BoatHelp));
    ack.SupplyHelpNeederPaper = FriendsWhoNeed(wantsGoods, req.PageNo, FriendSupplyHelpNeederPaperCacheTimeSec);
}

RULE(FriendHandHelpNeederPaper) {
    ack.HandHelpNeederPaper =
        FriendsWhoNeed(FriendState::SpecialtyMakerHand, req.PageNo, FriendHandHelpNeederPaperCacheTimeSec);
}

// ---- finding others

static Ref<FriendRecommendation> RecommendationOf(int64_t player) {
    auto known = PreviewOf(player);
    return Make<FriendRecommendation>(player, known->Nickname, known->LevelPoint, LastSeen(player), known->Head);
}

// Recommends a random choice of players whose level is similar.
RULE(FriendRecommendationList) {
    constexpr size_t near = 20;
    const int shown = Constant(FriendRecommendationPaperItemCount);
    std::vector<std::pair<int, int64_t>> strangers; // how far their level is from the player's, and their ID
    auto consider = [&](int64_t player) {
        // Leaves out the player, those they have already added and those they have blocked.
        if (player == MyId() || IsFriend(MyId(), player) || HasBlocked(MyId(), player)) return;
        strangers.emplace_back(std::abs(PreviewOf(player)->LevelPoint - MyLevel()), player);
    };
    for (auto& person : SimulatedPlayers()) consider(person.id);
    for (int64_t player : ConnectedPlayers())
        if (!IsSimulated(player)) consider(player);
    // Pairs are compared by the distance in level first and then by ID. For a player of level 20,
    // somebody of level 22 comes before somebody of level 17.
    std::ranges::sort(strangers);
    if (strangers.size() > near) strangers.resize(near);
    while (!strangers.empty() && std::ssize(ack.RecommendationList) < shown) {
        // The upper bound must be exclusive, because strangers.end() can't be read. The chosen one
        // is erased, so nobody is recommended twice, and the loop ends early if fewer are left
        // than should be shown.
        auto chosen = strangers.begin() + Random::Range(0, int(strangers.size()));
        Add(ack.RecommendationList, RecommendationOf(chosen->second));
        strangers.erase(chosen);
    }
}

// An unknown ID isn't an error: FindFriend simply stays unset. Simulated players are found even if
// nothing has been stored for them.
RULE(FriendSearch) {
    if (req.AvatarId != NpcTownId && (IsSimulated(req.AvatarId) || FindStored<AvatarBag>(req.AvatarId)))
        ack.FindFriend = RecommendationOf(req.AvatarId);
}

RULE(FriendSearchNickname) {
    std::vector<int64_t> players;
    for (auto& person : SimulatedPlayers()) players.push_back(person.id);
    // Simulated players may have a stored bag too, and they are already in the list, so they are
    // skipped here.
    for (int64_t player : StoredNumbers<AvatarBag>())
        if (player != NpcTownId && !IsSimulated(player)) players.push_back(player);
    // The limit is tested before the name, so once the answer is full no more names are compared.
    for (int64_t player : players)
        if (int(ack.FindFriendList.size()) < Constant(FriendSearchPaperItemCount) &&
            Letters::ContainsIgnoringCase(InfoOf(player)->Name, req.Nickname))
            Add(ack.FindFriendList, RecommendationOf(player));
}
}
