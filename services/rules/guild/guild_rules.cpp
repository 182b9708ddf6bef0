// Guilds: founding, finding, joining and leaving them, and what their officers do.
#include "engine/device/culture.h"
#include "engine/device/letters.h"
#include "engine/object/parse.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/login.h"
#include "services/rules/guild/guild.h"
#include "services/rules/guild/race.h"
#include "services/rules/people/chat_lines.h"
#include "services/rules/people/friend_entries.h"
#include "services/rules/people/refused_words.h"

namespace Rules {
using enum Blueprint::GuildConstantType;
// Carries out players' guild requests and plays the part of the simulated members. A request
// handler checks everything with Need, which refuses the request, then changes the stored Guild
// and passes the change on through TellGuild. MemberList holds applicants as well as members, told
// apart only by MemberState, so limits are checked against JoinedMembers. Entering and leaving are
// also announced, so that other rules can hand out or clear what belongs to a member. On Arrival
// and Meanwhile, LetMembersCatchUp brings the simulated members up to date; Arrival then copies
// the guild into the player's bag.
constexpr auto Normal = GuildMemberGrade::Normal, Elder = GuildMemberGrade::Elder,
               SubMaster = GuildMemberGrade::SubMaster, Master = GuildMemberGrade::Master;

// ---- a guild as players see it

template<class Seen> static Ref<Seen> SeenGuild(const Guild& guild) {
    auto seen = Make<Seen>();
    seen->GuildId = guild.GuildId;
    seen->GuildLv = guild.GuildLv;
    seen->GuildExp = guild.GuildExp;
    seen->Name = NameOf(guild);
    seen->Promotion = PromotionTextOf(guild);
    seen->Tag = guild.Tag;
    seen->Emblem = guild.Emblem;
    seen->ChatLangCode = guild.ChatLangCode;
    seen->JoinLevel = guild.JoinLevel;
    seen->JoinType = guild.JoinType;
    for (auto& member : guild.MemberList) {
        // Copies the entry, so that filling in the current level, nickname, head and last login
        // doesn't change the stored one.
        auto shown = New<GuildMember>(*member);
        auto known = PreviewOf(member->MemberId);
        shown->LevelPoint = known->LevelPoint;
        shown->Nickname = known->Nickname;
        shown->MemberHead = known->Head;
        shown->LastLoginAt = LastSeen(member->MemberId);
        Add(seen->MemberList, shown);
    }
    return seen;
}

// Adds what SeenGuild leaves out. GuildPreview sends the result of SeenGuild alone, so outsiders
// get no chat.
static Ref<Guild> RecordForMembers(const Guild& guild) {
    auto seen = SeenGuild<Guild>(guild);
    seen->ChatList = guild.ChatList;
    seen->LeagueRef = guild.LeagueRef;
    seen->StorageRef = guild.StorageRef;
    return seen;
}

static Ref<GuildInfo> InfoOfGuild(const Guild& guild) {
    return Make<GuildInfo>(guild.GuildId, NameOf(guild), guild.Emblem, int(JoinedMembers(guild).size()),
        guild.ChatLangCode, guild.GuildLv, guild.JoinType);
}

// ---- members come and go

// Returns the maximum number of submasters or elders, or of all members for any other grade.
static int MaxMembersWithGrade(const Guild& guild, GuildMemberGrade grade) {
    auto row = Row<Blueprint::Guild>(guild.GuildLv);
    return grade == SubMaster ? row->SubMasterQty : grade == Elder ? row->ElderQty : row->MemberQty;
}

static int CountOf(const Guild& guild, GuildMemberGrade grade) {
    return int(std::ranges::count(JoinedMembers(guild), grade, [](auto& member) { return member->MemberGrade; }));
}

// Meant for SubMaster and Elder. For another grade, the limit would be that of the whole guild.
static bool HasPlaceFor(const Guild& guild, GuildMemberGrade officer) {
    return CountOf(guild, officer) < MaxMembersWithGrade(guild, officer);
}

// Applicants take no place: with a limit of 20, a guild of 19 members and 5 applicants still has
// room. Normal stands here for the limit of all members.
static bool HasRoom(const Guild& guild) {
    return int(JoinedMembers(guild).size()) < MaxMembersWithGrade(guild, Normal);
}

// Checks nothing, so callers must first make sure that the player may enter. It doesn't announce
// GuildEntered either; callers do that for real players.
static void AddMember(Guild& guild, int64_t player, GuildMemberState state, GuildMemberGrade grade = Normal) {
    UpdateLastSeen(player, Now());
    auto known = PreviewOf(player);
    auto member =
        Add(guild.MemberList, Make<GuildMember>(player, state, known->LevelPoint, known->Nickname, grade, Now()));
    member->MemberHead = known->Head;
    auto change =
        Make<GuildChangeMemberAdd>(guild.GuildId, InfoOf(player), state, known->LevelPoint, known->Nickname, player);
    change->MemberGrade = grade;
    change->JoinAt = change->LastLoginAt = Now();
    TellGuild(guild, change);
}

// Until now, JoinAt was the time of the application. Resetting it matters for rewards: someone who
// applied last week but is accepted this week gets no result for last week, because ResultFor
// compares JoinAt with the start of this week. Callers check for room.
static void Accept(Guild& guild, GuildMember& member, int64_t officer) {
    member.MemberState = GuildMemberState::Joined;
    member.MemberGrade = Normal;
    member.JoinAt = Now();
    TellGuild(guild, Make<GuildChangeMemberState>(guild.GuildId, member.MemberId, member.MemberState, officer, Now()));
}

// A member who leaves of their own accord has to wait before they can join another guild.
static void RemoveMember(Guild& guild, Ref<GuildMember> member) {
    const int64_t player = member->MemberId;
    // True only for a joined member who leaves by their own request. Whoever is kicked, is
    // rejected or withdraws an application gets JustNow() instead of the waiting time.
    bool isFree = player == MyId() && member->MemberState == GuildMemberState::Joined;
    DateTime mayJoinAt = isFree ? Now() + Minutes(Constant(GuildReJoinCoolTimeMinute)) : JustNow();
    auto change = Make<GuildChangeMemberRemove>(guild.GuildId, player, mayJoinAt, MyId());
    if (player != MyId() && !IsSimulated(player)) Notify(player, change); // TellGuild below no longer reaches them
    // Sent directly, because the player is no longer in the list when TellGuild runs.
    if (player == MyId()) Tell(change);
    // `member` keeps the entry alive after its removal, so that listeners to GuildLeft can still
    // read it. The ranking rules need its JoinAt and MemberState to work out uncollected rewards.
    Remove(guild.MemberList, member);
    TellGuild(guild, change);
    if (auto bag = FindStored<AvatarBag>(player)) bag->GuildCanJoinAt = mayJoinAt;
    Announce(GuildLeft{guild, player, *member});
}

static void NeedCanJoinGuild() {
    // An open application counts, too: the player has to cancel it before founding a guild or
    // applying to another one.
    Need(!JoinedOrAppliedGuildOf(MyId()), GuildResult::AlreadyJoinedGuild);
    NeedPermit(Blueprint::PermitActionType::Guild);
    Need(Me().GuildCanJoinAt <= Now(), GuildResult::BadGuildCanJoinAt);
}

// ---- founding and changing a guild

static bool AreEqualIgnoringCase(const std::string& a, const std::string& b) {
    return Culture::Invariant()->EqualsIgnoringCase(a, b);
}

static void NeedText(const std::string& typed, int least, int most, GuildResult otherwise) {
    Need(IsDecent(typed), GuildResult::BadWord);
    // Counts the text without surrounding spaces, and both limits are inclusive. Callers have to
    // store the trimmed text, or it could be longer than what was checked here.
    int length = CountTextCharacters(std::string(Trimmed(typed)));
    Need(length >= least && length <= most, otherwise);
}

template<class Req> static void SetDescription(Guild& guild, const Req& req) {
    NeedText(req.Promotion, Constant(GuildPromotionLengthMin), Constant(GuildPromotionLengthMax),
        GuildResult::BadPromotionUnicodeLength);
    // All checks come before the first assignment, so a refused GuildModify leaves the description
    // as it was. The emblem may be null, so that is tested before its color is looked up.
    Need(req.Emblem && Row<Blueprint::GuildEmblemColor>(req.Emblem->ColorRef), GuildResult::BadEmblemColorRef);
    constexpr size_t longestLanguageCode = 10;
    // size() counts bytes, not characters.
    Need(req.ChatLangCode.size() <= longestLanguageCode, GuildResult::BadChatLangCode);
    Need(req.JoinLevel <= Constant(GuildLevelLimitMax), GuildResult::BadJoinLevel);
    guild.Promotion = std::string(Trimmed(std::string_view(req.Promotion)));
    guild.Emblem = req.Emblem;
    guild.ChatLangCode = req.ChatLangCode;
    guild.JoinLevel = req.JoinLevel;
    guild.JoinType = req.JoinType;
}

static std::string NewTag(int64_t number) { // a different one for each number
    // The number of letters must equal the 23 used in the loop. I, O and Q are left out.
    constexpr char letters[] = "ABCDEFGHJKLMNPRSTUVWXYZ";
    std::string tag;
    // Writes the last five base-23 digits, lowest first. For guild 101, the start value is 899822,
    // whose remainders 16, 22, 21, 4 and 3 give "TZYED". As 7919 isn't divisible by 23, two
    // numbers get the same tag only if they differ by a multiple of 23^5 = 6436343.
    for (int64_t rest = number * 7919 + 100003; tag.size() < 5; rest /= 23) tag += letters[rest % 23];
    return tag;
}

RULE(GuildAdd) {
    NeedCanJoinGuild();
    NeedText(req.Name, Constant(GuildNameLengthMin), Constant(GuildNameLengthMax), GuildResult::BadNameUnicodeLength);
    std::string name(Trimmed(std::string_view(req.Name)));
    // Founded guilds are numbered from 101. The new number is one above the highest in use, so if
    // 101 and 102 exist and 102 is dissolved, the next guild is 102 again. GuildRemove must
    // therefore clear everything stored under the number.
    int64_t number = 100;
    for (auto& other : AllGuilds()) {
        Need(!IsNamed(*other, name), GuildResult::DuplicatedName);
        number = std::max(number, other->GuildId);
    }
    auto& guild = StoredOrNew<Guild>(number + 1);
    guild.GuildId = number + 1;
    guild.GuildLv = 1;
    guild.Name = name;
    guild.Tag = NewTag(guild.GuildId);
    guild.LeagueRef = guild.StorageRef = 1;
    SetDescription(guild, req);
    // Paid only after the name, description and emblem have passed their checks.
    Pay(Coin, Constant(GuildAddCostCoin));
    AddMember(guild, MyId(), GuildMemberState::Joined, Master);
    Announce(GuildEntered{guild, MyId()});
    // Built after AddMember, so that it includes the founder. The two fields of the bag are read
    // after GuildEntered, because its listeners may fill them.
    ack.Guild = RecordForMembers(guild);
    ack.AvatarGuildSupport = Me().AvatarGuildSupport;
    ack.AvatarGuildStorage = Me().AvatarGuildStorage;
}

RULE(GuildModify) {
    auto& guild = MyGuild(req.GuildId);
    NeedGrade(guild, SubMaster);
    SetDescription(guild, req);
    TellGuild(guild, Make<GuildChangeInfo>(guild.GuildId, guild.Promotion, guild.Emblem, guild.ChatLangCode,
                         guild.JoinLevel, guild.JoinType, MyId()));
}

RULE(GuildRemove) {
    auto& guild = MyGuild(req.GuildId);
    // Applicants don't count here, so they may still be in the list. They are told of the end as
    // well, and the real players among them also get GuildLeft.
    Need(JoinedMembers(guild).size() == 1, GuildResult::BadMemberCount);
    auto members = guild.MemberList;
    TellGuild(guild, Make<GuildChangeRemove>(guild.GuildId));
    for (auto& member : members)
        if (!IsSimulated(member->MemberId)) Announce(GuildLeft{guild, member->MemberId, *member});
    // The guild must stay stored until every GuildLeft has been handled: the ranking rules look it
    // up in the standings to mail uncollected rewards. Its record goes last, because `guild`
    // refers to it.
    Announce(GuildDissolved{guild.GuildId});
    DeleteStored<GuildJoinAck>(guild.GuildId);
    DeleteStored<Guild>(guild.GuildId);
}

// ---- finding a guild

RULE(GuildRecomendation) {
    auto guilds = AllGuilds();
    // Puts the guilds that the player can enter first and keeps the order within both groups. The
    // others follow, so the list is still filled when few guilds are suitable.
    std::ranges::stable_partition(guilds, [](auto& guild) { return guild->JoinLevel <= MyLevel() && HasRoom(*guild); });
    for (auto& guild : guilds)
        if (int(ack.InfoList.size()) < Constant(GuildRecommendationInfoCount)) Add(ack.InfoList, InfoOfGuild(*guild));
}

static Ref<GuildInfo> FirstGuildWith(std::string (*text)(const Guild&), const std::string& typed) {
    std::string wanted(Trimmed(typed));
    // An equal text wins over one that merely contains the words. Otherwise a search for "Lion"
    // could return "Lionheart" if that guild came earlier in the list.
    for (auto& guild : AllGuilds())
        if (AreEqualIgnoringCase(text(*guild), wanted)) return InfoOfGuild(*guild);
    for (auto& guild : AllGuilds())
        if (Letters::ContainsIgnoringCase(text(*guild), wanted)) return InfoOfGuild(*guild);
    return nullptr;
}

RULE(GuildSearchByName) {
    ack.Info = FirstGuildWith(NameOf, req.Name);
    const std::string typed(Trimmed(std::string_view(req.Name)));
    for (auto& guild : AllGuilds()) // a friend may have told the player its name in the other language
        if (!ack.Info && IsNamed(*guild, typed)) ack.Info = InfoOfGuild(*guild);
}
RULE(GuildSearchByTag) {
    // The lambda must not capture anything, because FirstGuildWith takes a plain function pointer.
    ack.Info = FirstGuildWith([](auto& guild) -> std::string { return guild.Tag; }, req.Tag);
}

RULE(GuildPreview) {
    // Keep this call before the lookup, as in GuildJoin and GrownPlayer, although its result isn't
    // used.
    AllGuilds();
    ack.Preview = SeenGuild<GuildPreview>(*Need(FindStored<Guild>(req.GuildId), GuildResult::GuildNotExist));
}

// ---- joining and leaving

static void FillInOwnGuild(GuildJoinAck& ack, const Guild& guild) {
    auto& goods = RequestsAndStorageOf(guild);
    ack.GuildRace = UpdateCurrentRace(guild); // first, because this may give the guild experience
    // Applicants whose entry is still pending get this full record, too, including the chat.
    ack.Guild = RecordForMembers(guild);
    ack.AvatarGuildSupport = Me().AvatarGuildSupport;
    ack.GuildSupportList = goods.GuildSupportList;
    ack.AvatarGuildStorage = Me().AvatarGuildStorage;
    ack.GuildStorageItemList = goods.GuildStorageItemList;
}

RULE(GuildJoin) {
    NeedCanJoinGuild();
    AllGuilds();
    auto guild = Need(FindStored<Guild>(req.GuildId), GuildResult::CannotJoinGuild);
    // Everyone in the list who hasn't joined is an applicant: 12 entries with 9 joined members
    // leave 3.
    int applicants = int(guild->MemberList.size() - JoinedMembers(*guild).size());
    Need(MyLevel() >= guild->JoinLevel, GuildResult::BadJoinLevel);
    Need(HasRoom(*guild) && applicants < Constant(GuildMemberJoinPendingMax), GuildResult::CannotJoinGuild);
    AddMember(*guild, MyId(),
        guild->JoinType == GuildJoinType::Auto ? GuildMemberState::Joined : GuildMemberState::JoinPending);
    Announce(GuildEntered{*guild, MyId()});
    FillInOwnGuild(ack, *guild);
}

RULE(GuildJoinCancel) {
    auto guild = JoinedOrAppliedGuildOf(MyId());
    // Null if the player is in no guild or in another one than the client believes, for example
    // because an officer has rejected the application meanwhile. If it has been accepted instead,
    // the next check but one refuses.
    auto me = guild && guild->GuildId == req.GuildId ? MemberOf(*guild, MyId()) : nullptr;
    Need(me, GuildResult::KickedOutFromGuild);
    Need(me->MemberState == GuildMemberState::JoinPending, GuildResult::CannotJoinCancelGuild);
    RemoveMember(*guild, me);
}

RULE(GuildMemberLeave) {
    auto& guild = MyGuild(req.GuildId);
    auto me = MemberOf(guild, MyId());
    // A master has to hand over the guild with GuildMasterModify first, or dissolve it with
    // GuildRemove when alone.
    Need(me->MemberGrade != Master, GuildResult::CannotLeaveMaster);
    RemoveMember(guild, me);
}

// ---- what officers do

static Ref<GuildMember> NeedSubordinate(const Guild& guild, int64_t player) {
    auto member = Need(MemberOf(guild, player), GuildResult::BadMemberId);
    // The comparison is strict, so officers can't act on their equals or on themselves. Applicants
    // have the grade Normal and pass; callers that need a joined member check MemberState
    // themselves.
    Need(member->MemberGrade < MemberOf(guild, MyId())->MemberGrade, GuildResult::BadMemberGrade);
    return member;
}

RULE(GuildJoinReply) {
    auto& guild = MyGuild(req.GuildId);
    NeedGrade(guild, Elder);
    auto applicant = Need(MemberOf(guild, req.MemberId), GuildResult::BadMemberId);
    Need(applicant->MemberState == GuildMemberState::JoinPending, GuildResult::CannotAcceptOrRejectMember);
    if (req.ReplyType == GuildJoinReplyType::Accept) {
        // Checked again, because the guild may have filled up since the application. GuildEntered
        // isn't announced on acceptance, as it already was when the player applied.
        Need(HasRoom(guild), GuildResult::CannotAcceptOrRejectMember);
        Accept(guild, *applicant, MyId());
    } else
        RemoveMember(guild, applicant);
}

RULE(GuildKick) {
    auto& guild = MyGuild(req.GuildId);
    NeedGrade(guild, Elder);
    // An elder can remove only those of grade Normal, which includes applicants.
    RemoveMember(guild, NeedSubordinate(guild, req.MemberId));
}

static void SetGrade(Guild& guild, Ref<GuildMember> member, GuildMemberGrade grade) {
    member->MemberGrade = grade;
    TellGuild(guild, Make<GuildChangeMemberGrade>(guild.GuildId, member->MemberId, MyId(), grade));
}

RULE(GuildMasterModify) {
    auto& guild = MyGuild(req.GuildId);
    NeedGrade(guild, Master);
    auto heir = NeedSubordinate(guild, req.MemberId);
    Need(heir->MemberState == GuildMemberState::Joined, GuildResult::BadMemberState);
    // The heir must be promoted first, because that frees their old place. If the guild allows 2
    // submasters and the heir is one of 2, then 1 is left and the former master becomes a
    // submaster. In the reverse order, no place would be free.
    SetGrade(guild, heir, Master);
    SetGrade(guild, MemberOf(guild, MyId()),
        HasPlaceFor(guild, SubMaster) ? SubMaster
        : HasPlaceFor(guild, Elder)   ? Elder
                                      : Normal);
}

RULE(GuildMemberGradeModify) {
    auto& guild = MyGuild(req.GuildId);
    NeedGrade(guild, SubMaster);
    auto member = NeedSubordinate(guild, req.MemberId);
    Need(member->MemberState == GuildMemberState::Joined, GuildResult::BadMemberState);
    // A submaster can therefore appoint elders at most, and a master submasters. A second master
    // can't come about here.
    Need(req.NewGrade < MemberOf(guild, MyId())->MemberGrade, GuildResult::BadNewMemberGrade);
    // Normal needs no free place, because the member already counts towards the size of the guild.
    Need(req.NewGrade == Normal || HasPlaceFor(guild, req.NewGrade), GuildResult::CannotModifyMemberGrade);
    SetGrade(guild, member, req.NewGrade);
}

// ---- chat

static void Say(Guild& guild, int64_t speaker, const std::string& text) {
    UpdateLastSeen(speaker, Now());
    auto lines = guild.ChatList;
    auto line = Add(lines, Make<GuildChat>(NextNo(lines, &GuildChat::ChatNo), speaker, text, Now()));
    // Each call adds one line, so dropping the oldest one is enough to keep the limit.
    if (int(lines.size()) > Constant(GuildChatRecordMax)) Remove(lines, lines[0]);
    TellGuild(guild, Make<GuildChatChangeChat>(guild.GuildId, line->ChatNo, speaker, text, Now()));
}

// Returns whether another player has written to the guild lately, and is still connected.
static bool IsTalkingWithPlayer(const Guild& guild) {
    return std::ranges::any_of(guild.ChatList, [](auto& line) {
        return line->MemberId != MyId() && !IsSimulated(line->MemberId) && Now() < line->SendAt + Minutes(10) &&
               CurrentTownOf(line->MemberId);
    });
}

// Lets a simulated member answer the player, unless players are talking with each other.
static void ReplyAsSimulatedMember(const Guild& guild) {
    auto dice = DiceOf(MyId(), Now());
    std::vector<int64_t> mates;
    for (auto& member : JoinedMembers(guild))
        if (IsSimulated(member->MemberId)) mates.push_back(member->MemberId);
    // Without simulated members, nobody answers.
    if (mates.empty()) return;
    int64_t mate = PickOne(mates, dice);
    const char* answer = ChatLines::PickLine(ChatLines::answers, dice);
    RunLater(
        3,
        [=, number = guild.GuildId] {
            // Time has passed, so the guild is looked up again by its number: it may have been
            // dissolved, or the chosen member may have left. Whether players are talking is also
            // judged only now, so a player's answer in the meantime keeps the simulated member
            // quiet.
            auto guild = FindStored<Guild>(number);
            if (!guild || !MemberOf(*guild, mate) || IsTalkingWithPlayer(*guild)) return;
            std::string text = Translated(answer);
            // 3 is the length of "{0}". Only the first one is replaced.
            if (size_t at = text.find("{0}"); at != text.npos) text.replace(at, 3, Me().Nickname);
            Say(*guild, mate, text);
        },
        If::Connected);
}

RULE(GuildChatSend) {
    auto& guild = MyGuild(req.GuildId);
    // Trimming is only for this test; the message is stored as typed.
    Need(!Trimmed(std::string_view(req.Message)).empty(), GuildResult::EmtpyMessage);
    Need(CountTextCharacters(req.Message) <= Constant(Blueprint::ConstantType::ChatTextLengthMax),
        GuildResult::BadChatMessageUnicodeLength);
    Need(IsDecent(req.Message), GuildResult::BadWord);
    Say(guild, MyId(), req.Message);
    ReplyAsSimulatedMember(guild);
}

// ---- what simulated members do

static bool HasSimulatedMaster(const Guild& guild) {
    return std::ranges::any_of(JoinedMembers(guild),
        [](auto& member) { return member->MemberGrade == Master && IsSimulated(member->MemberId); });
}

static void AcceptApplicants(Guild& guild) {
    const TimeSpan thinkingTime = Minutes(2);
    // Accept changes entries but not the list, so it may be called within this loop. HasRoom is
    // evaluated anew for each applicant: with one place left, only the first suitable one gets in.
    // JoinAt is still the time of the application here, and the level is compared with the guild's
    // present requirement.
    for (auto& member : guild.MemberList)
        if (member->MemberState == GuildMemberState::JoinPending && member->JoinAt + thinkingTime <= Now() &&
            HasRoom(guild) && PreviewOf(member->MemberId)->LevelPoint >= guild.JoinLevel)
            Accept(guild, *member, /*officer=*/0); // 0, because an officer's own client would ignore the notification
}

// Simulated players without a guild apply, one after another, to a guild founded by a player.
static void Apply(const MembersCatchUp& span) {
    const TimeSpan pause = Minutes(10);
    auto& guild = span.guild;
    const int leastLevel = RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::Guild)->Level;
    DateTime comesAt = guild.MemberList[0]->JoinAt;
    for (auto& person : SimulatedPlayers()) {
        // Those skipped here use up no time slot, unlike those who fail the checks below.
        if (person.foundedGuild || person.level < leastLevel) continue;
        // Each candidate has a fixed slot, counted from JoinAt of the first entry. If that is
        // 12:00, the third candidate comes at 12:30, and is due when `since` is 12:24 and it is
        // now 12:32. Whoever can't enter at that time isn't tried again in later spans.
        comesAt += pause;
        bool isDue = span.since < comesAt && comesAt <= Now();
        // The last check also prevents a second entry. The next span starts at the rounded time
        // stored by LetMembersCatchUp, which may be before a slot that was already handled.
        if (isDue && person.level >= guild.JoinLevel && HasRoom(guild) && !JoinedOrAppliedGuildOf(person.id))
            AddMember(guild, person.id,
                guild.JoinType == GuildJoinType::Auto ? GuildMemberState::Joined : GuildMemberState::JoinPending);
    }
}

static void AddDailyExp(const MembersCatchUp& span) {
    constexpr int expOfADay = 10; // per member
    // Counts the day boundaries in the span, up to two. With 4 simulated members, one boundary
    // gives 4 * 10 = 40 experience and two give 80; a span without a boundary gives none.
    for (size_t days = MomentsIn(span, Days(1), 2).size(); days > 0; --days)
        for (auto& member : span.simulated) AddGuildExp(span.guild, expOfADay, member->MemberId);
}

// Makes the simulated members do what they would have done since the last time. Called only for guilds with a real
// player. Apart from accepting applicants, it acts only every few minutes. If anybody may join, those who applied before
// are accepted, too.
static void LetMembersCatchUp(Guild& guild) {
    // Stands before the early return below, so that applicants don't have to wait for the next
    // step.
    if (HasSimulatedMaster(guild) || guild.JoinType == GuildJoinType::Auto) AcceptApplicants(guild);
    const TimeSpan step = Minutes(4);
    // Rounds down to a multiple of 4 minutes: 12:07 becomes 12:04. Further calls before 12:08 then
    // return early.
    const DateTime present{Now().ticks / step.ticks * step.ticks};
    auto& goods = RequestsAndStorageOf(guild);
    const bool isFoundedByPlayer = !HasSimulatedMaster(guild);
    // The first time, a guild led by a player starts from JoinAt of its first entry, so that Apply
    // covers the time since then. Other guilds start just one step back.
    if (!goods.AvatarGuildSupport)
        goods.AvatarGuildSupport =
            Make<AvatarGuildSupport>(isFoundedByPlayer ? guild.MemberList[0]->JoinAt : present - step);
    DateTime& caughtUpAt = goods.AvatarGuildSupport->AddResetAt; // this field has no other use in a guild's record
    if (caughtUpAt >= present) return;
    MembersCatchUp span{guild, caughtUpAt, {}};
    if (isFoundedByPlayer) Apply(span); // before `since` is limited, so that older applications aren't left out
    span.since = std::max(span.since, Now() - Days(2));
    // Read after Apply, so that those who have just joined take part.
    for (auto& member : JoinedMembers(guild))
        if (IsSimulated(member->MemberId)) span.simulated.push_back(member);
    AddDailyExp(span);
    Announce(span);
    // Stores the rounded time through the reference, so the minutes since the last step belong to
    // the next span.
    caughtUpAt = present;
}

// ---- what each player is sent

ON(Arrival) {
    // Precedes the check for simulated players, because it concerns the owner of the town, whoever
    // arrives.
    if (auto resident = Town().Resident; resident && TownId() != NpcTownId) FillInGuild(TownId(), *resident);
    if (IsSimulated(MyId())) return;
    auto guild = JoinedOrAppliedGuildOf(MyId());
    // Cleared first, so that a player who is no longer in a guild doesn't keep copies from the
    // last visit.
    Me().Guild = nullptr;
    Me().GuildSupportList = New<List<Ref<GuildSupport>>>();
    Me().GuildStorageItemList = New<List<Ref<GuildStorageItem>>>();
    if (!guild) return;
    LetMembersCatchUp(*guild);
    // Copied after the catch-up, so that it includes new members and experience.
    Me().Guild = RecordForMembers(*guild);
    Me().GuildSupportList = RequestsAndStorageOf(*guild).GuildSupportList;
    Me().GuildStorageItemList = RequestsAndStorageOf(*guild).GuildStorageItemList;
}

ON(Meanwhile) {
    if (IsSimulated(MyId())) return;
    // The bag isn't filled in again here; TellGuild passes on the changes to members.
    if (auto guild = JoinedOrAppliedGuildOf(MyId())) LetMembersCatchUp(*guild);
}

ON(GrownPlayer) {
    if (IsSimulated(MyId()) || MyId() == NpcTownId) return;
    AllGuilds();
    auto guild = FindStored<Guild>(1);
    AddMember(*guild, MyId(), GuildMemberState::Joined);
    auto me = MemberOf(*guild, MyId());
    // Has an effect on rewards: on the second day of a week, for instance, this date lies in the
    // previous week, so ResultFor lets the player share in that week's result.
    me->JoinAt = Now() - Days(3);
    // If the guild has no place for another submaster, the player stays at Normal.
    if (HasPlaceFor(*guild, SubMaster)) SetGrade(*guild, me, SubMaster);
    Announce(GuildEntered{*guild, MyId()});
}
}
