// The pictures that the members of a guild fill together, one after another. A picture is stored under the guild's
// number times 1000, plus its own number. When it is complete, the next one begins. The participants of a completed
// picture can collect their reward until a few more pictures are complete. A player's bag has their current picture and
// their tries.
#include "engine/object/parse.h"
#include "protocol/avatar.h"
#include "protocol/guild_puzzle.h"
#include "protocol/money.h"
#include "services/rules/guild/guild.h"
#include "services/rules/guild/guild_scores.h"
#include "services/rules/people/friend_entries.h"
#include <ranges>

namespace Rules {
using enum Blueprint::GuildConstantType;

constexpr int64_t picturesOfGuild = 1000;

static Ref<GuildPuzzle> PictureOf(const Guild& guild, int number) { // null: it hasn't begun, or was deleted
    return FindStored<GuildPuzzle>(guild.GuildId * picturesOfGuild + number);
}

static Ref<GuildPuzzle> BeginPicture(const Guild& guild, int number) {
    constexpr int rows = 6;
    const int row = 1 + (number - 1 + int(guild.GuildId)) % rows;
    auto& picture = StoredOrNew<GuildPuzzle>(guild.GuildId * picturesOfGuild + number);
    picture.PuzzleNo = number;
    picture.PuzzleRef = row;
    picture.PuzzleState = GuildPuzzleState::Opened;
    int expired = number - Constant(GuildPuzzleRewardRemainTurnMax) - 1;
    if (expired > 0) DeleteStored<GuildPuzzle>(guild.GuildId * picturesOfGuild + expired);
    return PictureOf(guild, number);
}

static Ref<GuildPuzzle> CurrentPicture(const Guild& guild) {
    int last = 0;
    for (int64_t number : StoredNumbers<GuildPuzzle>())
        if (number / picturesOfGuild == guild.GuildId) last = std::max(last, int(number % picturesOfGuild));
    auto picture = PictureOf(guild, last);
    bool isOpen = picture && picture->PuzzleState == GuildPuzzleState::Opened;
    return isOpen ? picture : BeginPicture(guild, last + 1);
}

static std::vector<int> ColorsOf(const GuildPuzzle& picture) {
    std::vector<int> colors;
    auto cells = Row<Blueprint::GuildPuzzle>(picture.PuzzleRef)->Picture;
    for (auto cell : std::views::split(std::string_view(cells), ','))
        colors.push_back(std::stoi(std::string(cell.begin(), cell.end())));
    return colors;
}

// ---- tries

static RefillingTokens Tries() {
    auto& mine = *Me().GuildPuzzleToken;
    return {mine.TokenCount, mine.TokenLastUpdateAt, Constant(GuildPuzzleTokenCountMax),
        Minutes(Constant(GuildPuzzleTokenCoolTimeMinute))};
}

static void TellTries() {
    auto& mine = *Me().GuildPuzzleToken;
    Tell(Make<AvatarGuildPuzzleChangeToken>(mine.TokenCount, mine.TokenLastUpdateAt));
}

// New players start with all their tries, because they have never had a refill.
static void RefillTries() {
    if (!Me().GuildPuzzleToken) Me().GuildPuzzleToken = Make<AvatarGuildPuzzleToken>();
    Tries().Refill();
}

RULE(AvatarGuildPuzzleTokenAdd) {
    Need(Me().GuildPuzzleToken, AvatarGuildPuzzleResult::BadAvatarGuildPuzzleNo);
    Tries().Refill();
    Need(
        Me().GuildPuzzleToken->TokenCount < Constant(GuildPuzzleTokenCountMax), AvatarGuildPuzzleResult::BadTokenCount);
    Pay(Crystal, Constant(GuildPuzzleTokenCostCrystal));
    ++Me().GuildPuzzleToken->TokenCount;
    TellTries();
}

// ---- taking part

static Ref<GuildPuzzleMember> ParticipantOf(const GuildPuzzle& picture, int64_t player) {
    return Find(picture.MemberList, &GuildPuzzleMember::MemberId, player);
}

static void AddParticipant(const Guild& guild, GuildPuzzle& picture, int64_t player) {
    if (ParticipantOf(picture, player)) return;
    Add(picture.MemberList, Make<GuildPuzzleMember>(player, /*blocks=*/0, InfoOf(player)->Head));
    TellGuild(guild, Make<GuildPuzzleChangeMemberAdd>(guild.GuildId, picture.PuzzleNo, InfoOf(player)));
}

RULE(GuildPuzzleJoin) {
    auto& guild = MyGuild(req.GuildId);
    NeedPermit(Blueprint::PermitActionType::GuildPuzzle);
    Need(!Me().GuildPuzzle, GuildPuzzleResult::CannotJoin);
    auto picture = CurrentPicture(guild);
    AddParticipant(guild, *picture, MyId());
    RefillTries();
    TellTries();
    ack.GuildPuzzle = Me().GuildPuzzle = picture;
}

// ---- blocks

static int BonusFor(int cellsOfColor) {
    for (auto [count, row] : Table<Blueprint::GuildPuzzleRewardBonus>())
        if (cellsOfColor <= count) return row->RewardBonus;
    return 0;
}

static void Fill(const Guild& guild, GuildPuzzle& picture, int cell, int64_t player) {
    AddParticipant(guild, picture, player);
    picture.BlockNoList.push_back(int16_t(cell));
    int16_t blocks = ++ParticipantOf(picture, player)->MemberBlockCount;
    TellGuild(guild, Make<GuildPuzzleChangeBlockAdd>(guild.GuildId, picture.PuzzleNo, cell, player, blocks));
    AddGuildScore(guild.GuildId, Blueprint::GuildRankingCategory::PuzzlePoint, 1);
    if (picture.BlockNoList.size() < ColorsOf(picture).size()) return;
    picture.PuzzleState = GuildPuzzleState::Completed;
    TellGuild(guild, Make<GuildPuzzleChangeState>(guild.GuildId, picture.PuzzleNo, picture.PuzzleState));
    BeginPicture(guild, picture.PuzzleNo + 1);
}

RULE(GuildPuzzleBlockAdd) {
    using enum GuildPuzzleResult;
    auto& guild = MyGuild(req.GuildId);
    Need(Me().GuildPuzzle && Me().GuildPuzzle->PuzzleNo == req.PuzzleNo, BadPuzzleNo);
    auto picture = Need(PictureOf(guild, req.PuzzleNo), ExpiredPuzzleNo);
    auto colors = ColorsOf(*picture);
    auto block = Need(Row<Blueprint::GuildPuzzleBlock>(req.BlockRef), BadBlockRef);
    Need(req.BlockNo >= 1 && size_t(req.BlockNo) <= colors.size(), BadBlockNo);
    Need(!std::ranges::count(picture->BlockNoList, req.BlockNo), AlreadyBlockAdd);
    Need(picture->PuzzleState == GuildPuzzleState::Opened, CannotAddBlock);
    Need(OwnedCount(Stock::Stuff, block->StuffID) > 0, UnderflowBlockRef);
    Need(Tries().Take(), UnderflowTokenCount);
    TellTries();
    const int color = colors[size_t(req.BlockNo - 1)];
    if (!block->Joker && block->ID != color) { // The try is lost. A Refusal would give it back.
        ack.Result = BlockMismatched;
        return;
    }
    Spend(block->StuffID, 1);
    auto row = Row<Blueprint::GuildPuzzle>(picture->PuzzleRef);
    const int bonus = BonusFor(int(std::ranges::count(colors, color)));
    Earn(Coin, row->CoinReward + row->CoinReward * bonus / 100);
    AddExp(row->ExpReward + row->ExpReward * bonus / 100);
    Fill(guild, *picture, req.BlockNo, MyId());
}

// When a player leaves a completed picture, the guild gets experience for each block that they placed.
RULE(GuildPuzzleLeave) {
    auto& guild = MyGuild(req.GuildId);
    Need(Me().GuildPuzzle && Me().GuildPuzzle->PuzzleNo == req.PuzzleNo, GuildPuzzleResult::BadPuzzleNo);
    auto picture = PictureOf(guild, req.PuzzleNo);
    Me().GuildPuzzle = nullptr;
    if (!picture) {
        ack.Result = GuildPuzzleResult::ExpiredPuzzleNo;
        return;
    }
    Need(picture->PuzzleState == GuildPuzzleState::Completed, GuildPuzzleResult::BadPuzzleState);
    auto me = ParticipantOf(*picture, MyId());
    if (me)
        AddGuildExp(guild, Row<Blueprint::GuildPuzzle>(picture->PuzzleRef)->GuildExpComplete * me->MemberBlockCount);
}

// ---- what simulated members do

// Simulated members fill only a part of the picture, and leave the rest to the players.
static void FillPartOfPicture(const MembersCatchUp& span) {
    constexpr int most = 60; // percent of the cells
    auto picture = CurrentPicture(span.guild);
    const int cells = int(ColorsOf(*picture).size());
    for (DateTime at : MomentsIn(span, Minutes(20), 20)) {
        if (int(picture->BlockNoList.size()) * 100 >= cells * most) return;
        auto dice = DiceOf(span.guild.GuildId, at);
        int cell = 1 + int(dice() % unsigned(cells));
        while (std::ranges::count(picture->BlockNoList, int16_t(cell))) cell = cell % cells + 1;
        const int64_t member = PickOne(span.simulated, dice)->MemberId;
        UpdateLastSeen(member, at);
        Fill(span.guild, *picture, cell, member);
    }
}

ON(MembersCatchUp) {
    if (!event.simulated.empty()) FillPartOfPicture(event);
}

// ---- what each player has

ON(GuildLeft) { // the player keeps their tries, otherwise they would have all of them again in the next guild
    if (auto bag = FindStored<AvatarBag>(event.player)) bag->GuildPuzzle = nullptr;
    for (int64_t number : StoredNumbers<GuildPuzzle>())
        if (number / picturesOfGuild == event.guild.GuildId)
            erase_if(FindStored<GuildPuzzle>(number)->MemberList,
                [&](auto& member) { return member->MemberId == event.player; });
}

ON(GuildDissolved) {
    for (int64_t number : StoredNumbers<GuildPuzzle>())
        if (number / picturesOfGuild == event.guild) DeleteStored<GuildPuzzle>(number);
}

ON(Arrival) { // others may have filled cells while the player was away
    if (IsSimulated(MyId()) || !Me().GuildPuzzle) return;
    auto guild = JoinedOrAppliedGuildOf(MyId());
    auto picture = guild ? PictureOf(*guild, Me().GuildPuzzle->PuzzleNo) : nullptr;
    if (guild) Me().GuildPuzzle = picture;
    if (Me().GuildPuzzleToken) Tries().Refill();
}
}
