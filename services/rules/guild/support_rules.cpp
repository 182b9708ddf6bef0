// The goods that the members of a guild request from each other, and the guild's storage.
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "services/rules/calendar.h"
#include "services/rules/guild/guild.h"
#include "services/rules/people/friend_entries.h"

namespace Rules {
using enum Blueprint::GuildConstantType;

static Ref<GuildSupport> WishOf(const Guild& guild, int64_t member) {
    // Ask keeps at most one request for each member, so the first match is the only one. The
    // result is null if the member has none.
    return Find(RequestsAndStorageOf(guild).GuildSupportList, &GuildSupport::MemberId, member);
}

// These two create the record if the player has none yet.
static Ref<AvatarGuildSupport> MySupport() {
    // `mine` refers to the player's field itself, so the assignment below also stores the new
    // record.
    auto& mine = Me().AvatarGuildSupport;
    return mine ? mine : mine = Make<AvatarGuildSupport>();
}

static Ref<AvatarGuildStorage> MyWithdrawals() {
    auto& mine = Me().AvatarGuildStorage;
    return mine ? mine : mine = Make<AvatarGuildStorage>();
}

// The daily limits on donations and withdrawals both end at this time.
static DateTime NextMidnight() { return StartOfDay(DayNo() + 1); }

// ---- support

static void Ask(Guild& guild, int64_t member, int itemRef, int count) {
    auto wishes = RequestsAndStorageOf(guild).GuildSupportList;
    // The old request goes together with any goods delivered to it. GuildSupportAdd therefore
    // refuses while its player still has goods to collect.
    erase_if(wishes, [=](auto& wish) { return wish->MemberId == member; });
    Add(wishes, Make<GuildSupport>(member, itemRef, count));
    TellGuild(guild, Make<GuildSupportChangeAdd>(guild.GuildId, member, itemRef, count, member));
}

static void Give(Guild& guild, GuildSupport& wish, int count, int64_t giver) {
    // Doesn't check the limit. Callers must make sure that the stock stays within `WantCount`.
    wish.StockCount = int16_t(wish.StockCount + count);
    TellGuild(guild, Make<GuildSupportChangeDonate>(guild.GuildId, wish.MemberId, wish.StockCount, giver));
}

RULE(GuildSupportAdd) {
    auto& guild = MyGuild(req.GuildId);
    auto good = Row<Blueprint::Stuff>(req.ItemRef);
    Need(good && good->GuildSupportCount > 0 && good->LevLimit <= MyLevel(), GuildSupportResult::BadItemRef);
    Need(req.ItemCount > 0 && req.ItemCount <= good->GuildSupportCount, GuildSupportResult::BadItemCount);
    // The waiting time runs from the previous request, whether or not that one was fulfilled.
    Need(MySupport()->AddResetAt <= Now(), GuildSupportResult::BadAddResetAt);
    auto open = WishOf(guild, MyId());
    Need(!open || open->StockCount == 0, GuildSupportResult::CannotAdd); // delivered goods must be collected first
    Ask(guild, MyId(), req.ItemRef, req.ItemCount);
    // Set after all the checks, so a refused request doesn't start a new waiting time.
    MySupport()->AddResetAt = Now() + Minutes(Constant(GuildSupportAddCoolTimeMinute));
    ack.AvatarGuildSupport = MySupport();
}

RULE(GuildSupportCooltimeSkip) {
    MyGuild(req.GuildId);
    auto& resetAt = MySupport()->AddResetAt;
    // The price depends on the waiting time that is left, so it must be worked out before
    // `resetAt` is overwritten.
    PayCrystals(PriceOfWait(resetAt, &Blueprint::TimeCost::GuildSupportTime), req.CostCrystal);
    resetAt = JustNow();
    ack.AvatarGuildSupport = MySupport();
}

RULE(GuildSupportDonate) {
    auto& guild = MyGuild(req.GuildId);
    auto& mine = *MySupport();
    // A request that no longer exists gives the same error as one that is already full.
    auto wish = Need(WishOf(guild, req.MemberId), GuildSupportResult::OverflowDonate);
    Need(req.MemberId != MyId() && req.ItemCount > 0, GuildSupportResult::CannotDonate);
    // If 10 are wanted and 7 are in stock, a donation of 3 is accepted and one of 4 is refused.
    Need(wish->StockCount + req.ItemCount <= wish->WantCount, GuildSupportResult::OverflowDonate);
    // Nothing clears the count at midnight. The first donation after the reset time does it here,
    // before the limit is checked.
    if (mine.DonateResetAt <= Now()) mine.DonateCount = 0;
    Need(mine.DonateCount + req.ItemCount <= Constant(GuildSupportDonateCountMax), GuildSupportResult::BadDonateCount);
    mine.DonateCount = int16_t(mine.DonateCount + req.ItemCount);
    // Donations on the same day set the same midnight, so donating again doesn't extend the
    // period.
    mine.DonateResetAt = NextMidnight();
    Spend(wish->ItemRef, req.ItemCount);
    // The player's experience depends on the goods: three items worth 4 each give 12. The guild
    // below gets one point for each item, whatever it is.
    AddExp(Row<Blueprint::Stuff>(wish->ItemRef)->Exp * req.ItemCount);
    // The guild gains experience even if the donor has the highest level. The change names nobody as its cause, because
    // the response has no list for it, and the donor's client would ignore a notification of its own action.
    AddGuildExp(guild, req.ItemCount, /*by=*/0);
    Give(guild, *wish, req.ItemCount, MyId());
    ack.AvatarGuildSupport = MySupport();
}

RULE(GuildSupportCollect) {
    auto& guild = MyGuild(req.GuildId);
    auto wish = Need(WishOf(guild, MyId()), GuildSupportResult::CannotCollect);
    Need(wish->StockCount > 0, GuildSupportResult::BadStockCount);
    // Must come before the next statement, which sets the stock to 0.
    Gain(wish->ItemRef, wish->StockCount);
    // Takes the collected goods off the wanted amount. If 10 were wanted and 4 had arrived, the
    // request stays open for 6 with an empty stock.
    wish->WantCount = int16_t(wish->WantCount - std::exchange(wish->StockCount, int16_t(0)));
    TellGuild(guild, Make<GuildSupportChangeCollect>(guild.GuildId, MyId(), wish->WantCount, 0, MyId()));
    // A request disappears only when everything that was wanted has been collected.
    if (wish->WantCount == 0) Remove(RequestsAndStorageOf(guild).GuildSupportList, wish);
}

// ---- the storage

static Ref<Blueprint::GuildStorage> GradeOfStore(const Guild& guild) {
    return Row<Blueprint::GuildStorage>(guild.StorageRef);
}

static int RoomInStore(const Guild& guild) {
    // All goods share one capacity. With a capacity of 50 and stocks of 20 and 12, there is room
    // for 18 more items of any kind.
    int room = GradeOfStore(guild)->Capacity;
    for (auto& item : RequestsAndStorageOf(guild).GuildStorageItemList) room -= item->Count;
    return room;
}

static int StoredIn(const Guild& guild, int itemRef) {
    auto item = Find(RequestsAndStorageOf(guild).GuildStorageItemList, &GuildStorageItem::ItemRef, itemRef);
    // Store removes an item when its count reaches 0, so a missing item means that there is none
    // in stock.
    return item ? item->Count : 0;
}

// Adds a line to the storage log of each member. A log doesn't show what happened before its member joined.
static void Note(Guild& guild, int64_t who, int itemRef, int count, DateTime at) {
    for (auto& member : JoinedMembers(guild)) {
        // Simulated members can appear as the cause of a line, but they get no log of their own.
        if (IsSimulated(member->MemberId)) continue;
        auto lines = FindStored<AvatarBag>(member->MemberId)->StorageHistoryList;
        int64_t number = NextNo(lines, &GuildStorageHistory::HistoryNo);
        Add(lines, Make<GuildStorageHistory>(number, who, itemRef, count, at));
        // Each call adds one line, so dropping one is enough to keep a log within its limit.
        if (int(lines.size()) > Constant(GuildStorageHistoryRecordMax)) Remove(lines, lines[0]);
        Notify(
            member->MemberId, Make<GuildStorageHistoryChangeHistory>(guild.GuildId, number, who, itemRef, count, at));
    }
}

// A negative `count` takes items out.
static void Store(Guild& guild, int64_t who, int itemRef, int count, DateTime at = Now()) {
    // `at` can lie in the past when SimulateStorageUse catches up on what simulated members did.
    UpdateLastSeen(who, at);
    auto items = RequestsAndStorageOf(guild).GuildStorageItemList;
    auto item = Find(items, &GuildStorageItem::ItemRef, itemRef);
    if (!item) item = Add(items, Make<GuildStorageItem>(itemRef));
    // Checks neither the room nor the stock. Callers must do that first, or the count could go
    // beyond the capacity or below 0.
    item->Count = int16_t(item->Count + count);
    // Sends both the new total and the change. It comes before the removal below, so members are
    // also told of a total of 0.
    TellGuild(guild, Make<GuildStorageChangeItem>(guild.GuildId, itemRef, item->Count, count, who));
    if (item->Count == 0) Remove(items, item);
    Note(guild, who, itemRef, count, at);
}

RULE(GuildStorageItemAdd) {
    auto& guild = MyGuild(req.GuildId);
    auto good = Row<Blueprint::Stuff>(req.ItemRef);
    Need(good && good->GuildStorage && req.AddCount > 0, GuildStorageResult::BadItemRef);
    // The amount must fit as a whole. Nothing is stored in part.
    Need(req.AddCount <= RoomInStore(guild), GuildStorageResult::OverflowGuildStorage);
    Spend(req.ItemRef, req.AddCount);
    Store(guild, MyId(), req.ItemRef, req.AddCount);
}

RULE(GuildStorageItemRemove) {
    auto& guild = MyGuild(req.GuildId);
    auto& mine = *MyWithdrawals();
    Need(req.RemoveCount > 0, GuildStorageResult::BadStorageItem);
    Need(req.RemoveCount <= StoredIn(guild, req.ItemRef), GuildStorageResult::UnderflowStorageItem);
    // The daily count starts again here, at the first withdrawal after the reset time, as it does
    // for donations.
    if (mine.CountResetAt <= Now()) mine.CollectCount = 0;
    // The limit counts items of all kinds together. With a limit of 10 and 8 taken today, a player
    // can take 2 more.
    Need(mine.CollectCount + req.RemoveCount <= Constant(GuildStorageItemCollectCountMax),
        GuildStorageResult::OverflowCollectCount);
    mine.CollectCount = int16_t(mine.CollectCount + req.RemoveCount);
    mine.CountResetAt = NextMidnight();
    Gain(req.ItemRef, req.RemoveCount);
    Store(guild, MyId(), req.ItemRef, -req.RemoveCount);
    ack.AvatarGuildStorage = MyWithdrawals();
}

RULE(GuildStorageExpand) {
    auto& guild = MyGuild(req.GuildId);
    NeedGrade(guild, GuildMemberGrade::Elder);
    auto next = Need(Row<Blueprint::GuildStorage>(req.NewGuildStorageRef), GuildResult::BadNewGuildStorageRef);
    // Grades can't be skipped: a storage of grade 2 can only go to grade 3.
    Need(next->Grade == GradeOfStore(guild)->Grade + 1, GuildResult::BadStorageGradeStep);
    SpendMaterials(next);
    // RoomInStore reads the capacity through this reference, so the new room is available at once
    // and the stored items stay as they are.
    guild.StorageRef = next->ID;
    TellGuild(guild, Make<GuildChangeStorageGrade>(guild.GuildId, next->ID, MyId()));
}

// ---- what simulated members do

template<class Fits> static std::vector<int> GoodsWhere(Fits fits) {
    // The IDs keep the order of the table. Callers pick from this list with seeded dice, so a
    // different order would change their choices.
    std::vector<int> goods;
    for (auto [id, row] : Table<Blueprint::Stuff>())
        if (fits(*row)) goods.push_back(id);
    return goods;
}

// Simulated members request only goods that the real member with the lowest level can have, so that everyone can help.
static void RequestDailyGoods(const MembersCatchUp& span) {
    // Starts at the highest level and goes down to the lowest real member. With real members at
    // levels 12 and 30, only goods up to level 12 remain.
    int level = int(Table<Blueprint::UserLevel>().size());
    for (auto& member : JoinedMembers(span.guild))
        if (!IsSimulated(member->MemberId)) level = std::min<int>(level, PreviewOf(member->MemberId)->LevelPoint);
    auto goods = GoodsWhere([=](auto& row) { return row.GuildSupportCount > 0 && row.LevLimit <= level; });
    for (auto& member : span.simulated) {
        bool isNewDay = DayNo(span.since) != DayNo(), hasAsked = bool(WishOf(span.guild, member->MemberId));
        // The seed is the member and the day, so the time of the request within the day doesn't
        // affect the draw.
        auto dice = DiceOf(member->MemberId, StartOfDay(DayNo()));
        int good = PickOne(goods, dice);
        // On a new day, yesterday's request is replaced even if it is unfinished. On the same day,
        // only members without a request ask.
        if (isNewDay || !hasAsked)
            Ask(span.guild, member->MemberId, good, Row<Blueprint::Stuff>(good)->GuildSupportCount);
    }
}

static void HelpRealMembers(const MembersCatchUp& span) {
    const int gifts = int(MomentsIn(span, Minutes(4), 50).size());
    for (auto& wish : RequestsAndStorageOf(span.guild).GuildSupportList) {
        // Each request can get the full number of gifts; they aren't divided among the requests.
        // With 5 gifts, a request for 10 that has 8 in stock gets 2.
        int count = std::min(gifts, wish->WantCount - wish->StockCount);
        if (count > 0 && !IsSimulated(wish->MemberId)) Give(span.guild, *wish, count, span.simulated[0]->MemberId);
    }
}

// Twice a day, each simulated member puts goods into the storage or takes some out. They fill at most half of it, so
// that players have room.
static void SimulateStorageUse(const MembersCatchUp& span) {
    auto goods = GoodsWhere([](auto& row) { return row.GuildStorage && row.LevLimit <= 16; });
    const int half = GradeOfStore(span.guild)->Capacity / 2;
    // Goes moment by moment and not member by member, so each member finds the storage as the
    // others left it at that time.
    for (DateTime at : MomentsIn(span, Hours(12), 2))
        for (auto& member : span.simulated) {
            auto dice = DiceOf(member->MemberId, at);
            auto stored = RequestsAndStorageOf(span.guild).GuildStorageItemList;
            int count = 1 + int(dice() % 3);
            // Two of three results add goods and the third takes some out. An empty storage can
            // only be added to, so PickOne below has something to choose from.
            if (dice() % 3 > 0 || stored.empty()) {
                // With a capacity of 50 and room for 27, up to 2 items may go in, because 25
                // places must stay free.
                if (count <= RoomInStore(span.guild) - half)
                    Store(span.guild, member->MemberId, PickOne(goods, dice), count, at);
            } else if (auto item = PickOne(stored, dice); item->Count > count)
                Store(span.guild, member->MemberId, item->ItemRef, -count, at);
        }
}

ON(MembersCatchUp) {
    // HelpRealMembers names the first simulated member as the giver, so the list mustn't be empty.
    if (event.simulated.empty()) return;
    RequestDailyGoods(event);
    HelpRealMembers(event);
    SimulateStorageUse(event);
}

// Mails a player who has left the guild the goods that they were given and haven't collected.
static void MailReceivedGoods(int64_t player, const GuildSupport& wish) {
    constexpr int fromGuild = 4; // the row in the Mail table
    auto gift = Make<Mail>();
    // Only delivered goods are mailed. The part of the request that nobody has filled ends with
    // it.
    Add(gift->Stuff, Make<RewardItem>(wish.ItemRef, wish.StockCount));
    gift->MailRef = fromGuild;
    SendMail(player, Blueprint::MailType::Coupon, gift);
}

ON(GuildLeft) {
    if (auto wish = WishOf(event.guild, event.player)) {
        // The goods exist only in the request, so they must be mailed before it is removed.
        if (wish->StockCount > 0) MailReceivedGoods(event.player, *wish);
        Remove(RequestsAndStorageOf(event.guild).GuildSupportList, wish);
    }
    // The log is kept with the player and not with the guild. Without this, the lines of the old
    // guild would still be there in the next one.
    if (auto bag = FindStored<AvatarBag>(event.player)) bag->StorageHistoryList = New<List<Ref<GuildStorageHistory>>>();
}
}
