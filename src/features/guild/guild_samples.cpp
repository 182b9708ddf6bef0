/*
 * Builds made-up guild data and opens the guild's screens with it, one SAMPLE for each screen or
 * state. Most samples first call JoinSampleGuild, which puts the player into guild 7 as its
 * master, and then add requests, stored goods or a puzzle to the shared player data. Only then do
 * they open the screen, because it reads that data as it opens. The helpers use the same member
 * IDs, so requests, history lines and puzzle members match people in the guild.
 */
#include "features/guild/guild_samples.h"
#include "core/game/server_clock.h"
#include "features/guild/guild_edit_widget.h"
#include "features/guild/guild_emblem_widget.h"
#include "features/guild/guild_info_widget.h"
#include "features/guild/guild_member_grade_widget.h"
#include "features/guild/guild_member_manage_widget.h"
#include "features/guild/guild_notice_widget.h"
#include "features/guild/guild_widget.h"
#include "features/guild/my_guild_info_widget.h"
#include "features/guild/puzzle/puzzle_widget.h"
#include "features/guild/storage/guild_storage_log_widget.h"
#include "features/guild/storage/guild_storage_upgrade_widget.h"
#include "features/guild/storage/guild_storage_widget.h"
#include "features/guild/support/guild_support_item_widget.h"
#include "protocol/avatar.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/guild_storage.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

using Orvo::GuildMemberGrade;
using Orvo::GuildMemberState;

// The order matters: the first becomes the elder, and the last becomes the applicant.
static constexpr const char* namesOfMembers[] = {"Oskar", "Willow", "Sorrel", "Clementine", "Bo", "Fern"};

Ref<Orvo::GuildEmblem> SampleEmblem(int number) {
    // The remainders keep the refs within 1 to 8, 1 to 12, 1 to 6 and 1 to 8 for any number from 0
    // up. Number 9 gives form 2, badge 10, pattern 4 and color 2.
    auto emblem = New<Orvo::GuildEmblem>();
    emblem->FormRef = 1 + number % 8;
    emblem->BadgeRef = 1 + number * 5 % 12;
    emblem->PatternRef = 1 + number % 6;
    emblem->ColorRef = 1 + number % 8;
    return emblem;
}

static Ref<Orvo::GuildMember> SampleMember(int64_t id, std::string name, GuildMemberGrade grade) {
    auto member = New<Orvo::GuildMember>();
    member->MemberId = id;
    member->Nickname = name;
    // Level and last login follow from the ID, so they differ between members but stay the same
    // from run to run. 20001 gives level 16 + 3 = 19 and a login one hour ago, and 30004 gives
    // level 23 and four hours.
    member->LevelPoint = int16_t(16 + id % 9);
    member->MemberGrade = grade;
    member->MemberState = GuildMemberState::Joined;
    member->MemberHead = New<Orvo::AvatarHead>();
    member->LastLoginAt = ServerClock->Now() - Hours(double(id % 50));
    return member;
}

// A template, because Orvo::Guild and Orvo::GuildPreview are separate types with the same fields.
// The preview is what the sample of the info screen sends back.
template<class Guild> static Ref<Guild> SampleGuild() {
    auto guild = New<Guild>();
    guild->GuildId = 7;
    guild->GuildLv = 3;
    guild->GuildExp = 420;
    guild->Name = "Plum Blossom";
    guild->Promotion = "Tea, plums and a helping hand.";
    guild->Tag = "PLUM1";
    guild->Emblem = SampleEmblem(3);
    guild->ChatLangCode = "en";
    guild->JoinLevel = 16;
    guild->JoinType = Orvo::GuildJoinType::Manual;
    guild->MemberList = New<List<Ref<Orvo::GuildMember>>>();
    // The IDs run 20001, 30004, 40007 and so on up to 70016. Other samples here name members by
    // these numbers, so a new start or step has to be carried over to them.
    for (int64_t id = 20001; auto name : namesOfMembers) {
        guild->MemberList.push_back(
            SampleMember(id, name, id == 20001 ? GuildMemberGrade::Elder : GuildMemberGrade::Normal));
        id += 10003;
    }
    // The last member turns into an applicant, which gives the screen of join requests one entry.
    // The player isn't in the list yet at this point.
    guild->MemberList.back()->MemberState = GuildMemberState::JoinPending;
    return guild;
}

static Ref<Orvo::Guild> JoinInSample(GuildMemberGrade grade) {
    auto& me = *DataManager::Instance().MyAvatar;
    me.Level = 20;
    // Gives the player 12 of each of these goods.
    for (auto good : {SampleThings::Corn, SampleThings::Milk, SampleThings::Bread, SampleThings::Cake})
        SampleThings::SetOwnedCount(SampleThings::GoodsOf(good, 12));
    auto guild = SampleGuild<Orvo::Guild>();
    guild->StorageRef = 2;
    // The player goes in last. The applicant sample relies on this when it changes the state of
    // `MemberList.back()`.
    guild->MemberList.push_back(SampleMember(DataManager::Instance().MyAvatarID, me.Nickname, grade));
    me.Guild->SetGuild(guild);
    return guild;
}

Ref<Orvo::Guild> JoinSampleGuild() { return JoinInSample(GuildMemberGrade::Master); }

// ---- the hub

static void OpenHub(int tab = 0) {
    UIManager::Instance().ChangeToGUIView<GuildWidget>(
        GUIViewOption::Default, [tab](auto screen) { screen->defaultTab = tab; });
}

static void FindInSample() {
    auto found = New<List<Ref<Orvo::GuildInfo>>>();
    // Numbers 1 to 5 vary the slots: number 2 has 5 members, level 2 and manual joining, while the
    // odd ones can be joined automatically.
    for (int number = 1; auto name : {"Plum Blossom", "Early Birds", "Highflyers", "The Anglers", "晨曦农夫"}) {
        auto info = New<Orvo::GuildInfo>();
        info->GuildId = number;
        info->Name = name;
        info->Emblem = SampleEmblem(number);
        info->MemberCount = int16_t(3 + number);
        info->GuildLv = int16_t(number);
        info->JoinType = number % 2 ? Orvo::GuildJoinType::Auto : Orvo::GuildJoinType::Manual;
        found.push_back(info);
        ++number;
    }
    GuildData::Mine()->SetSearchedGuilds(found);
}

SAMPLE("Guild Widget") {
    JoinSampleGuild();
    OpenHub();
}
// The chosen tab takes effect only for a player without a guild, as FirstTab otherwise returns
// InfoTab. So no sample guild is joined here.
SAMPLE("Guild Widget: founding one") { OpenHub(GuildWidget::CreateTab); }
SAMPLE("Guild Widget: finding one") {
    FindInSample();
    OpenHub(GuildWidget::ListTab);
}
SAMPLE("Guild Widget: an applicant") {
    // The last member is the player, who thus becomes an applicant rather than a joined member.
    JoinInSample(GuildMemberGrade::Normal)->MemberList.back()->MemberState = GuildMemberState::JoinPending;
    OpenHub();
}

static void AddSampleRequest(int64_t memberID, int32_t good, int16_t want, int16_t stock) {
    auto wish = New<Orvo::GuildSupport>();
    wish->MemberId = memberID;
    wish->ItemRef = good;
    wish->WantCount = want;
    wish->StockCount = stock;
    // Requests are added to what is already in the list, so each call makes one more row.
    GuildData::Mine()->GuildSupportList.push_back(wish);
}

SAMPLE("Guild Widget: support") {
    constexpr int32_t corn = 20102, bread = 20120, clam = 20115;
    JoinSampleGuild();
    AddSampleRequest(20001, corn, 12, 3);
    AddSampleRequest(30004, clam, 8, 0);
    AddSampleRequest(DataManager::Instance().MyAvatarID, bread, 8, 5);
    // `defaultTab` can't open the support tab here, because FirstTab returns InfoTab for a player
    // with a guild. The tab is therefore changed when the screen begins to expand.
    UIManager::Instance().ChangeToGUIView<GuildWidget>(GUIViewOption::Default, [](auto screen) {
        screen->On(WidgetMoment::OnBeginExpand).Subscribe(screen, [screen](auto) {
            screen->ChangeTab(GuildWidget::SupportTab);
        });
    });
}
SAMPLE("Guild Support Item Widget") {
    JoinSampleGuild();
    WidgetManager::Instance().Show<GuildSupportItemWidget>();
}
SAMPLE("Guild Support Item Widget: too early") {
    JoinSampleGuild();
    // Puts the time for the next request three hours ahead, so that the screen opens in its "too
    // early" state.
    GuildData::Mine()->AvatarGuildSupport->AddResetAt = ServerClock->Now() + Hours(3);
    WidgetManager::Instance().Show<GuildSupportItemWidget>();
}

// ---- the hub's popups

SAMPLE("Guild Edit Widget") {
    JoinSampleGuild();
    WidgetManager::Instance().Show<GuildEditWidget>();
}
SAMPLE("Guild Emblem Widget") {
    WidgetManager::Instance().Show<GuildEmblemWidget>([](auto screen) { screen->emblem = SampleEmblem(4); });
}
SAMPLE("Guild Info Widget") {
    // The answer has to be in place before the screen opens and asks for the preview.
    Sample::RespondTo<Orvo::GuildPreviewReq>([](auto&) {
        auto ack = New<Orvo::GuildPreviewAck>();
        ack->Preview = SampleGuild<Orvo::GuildPreview>();
        return ack;
    });
    // The same ID as SampleGuild gives its guild.
    UIManager::Instance().ChangeToGUIView<GuildInfoWidget>(
        GUIViewOption::Default, [](auto screen) { screen->guildID = 7; });
}
SAMPLE("MyGuildInfo Widget") {
    JoinSampleGuild();
    UIManager::Instance().ChangeToGUIView<MyGuildInfoWidget>(GUIViewOption::Default);
}
SAMPLE("Guild Member Manage Widget") {
    JoinSampleGuild();
    WidgetManager::Instance().Show<GuildMemberManageWidget>();
}
SAMPLE("Guild Member Grade Widget") {
    auto guild = JoinSampleGuild();
    // Member 1 is a normal member, whom the player as master may promote, kick or make the new
    // master. Member 0 is already an elder.
    WidgetManager::Instance().Show<GuildMemberGradeWidget>(
        [guild](auto screen) { screen->member = guild->MemberList[1]; });
}
SAMPLE("Guild Notice Widget") {
    JoinSampleGuild();
    UIManager::Instance().ChangeToGUIView<GuildNoticeWidget>(GUIViewOption::Default);
}

// ---- the storage

static void FillStoreInSample() {
    JoinSampleGuild();
    for (int32_t good : {20111, 20112, 20120, 20301, 20312}) {
        auto item = New<Orvo::GuildStorageItem>();
        item->ItemRef = good;
        // Gives counts from 3 to 15: 20111 leaves no remainder and gives 3, while 20120 leaves 9
        // and gives 12.
        item->Count = int16_t(good % 13 + 3);
        GuildData::Mine()->GuildStorageItemList.push_back(item);
        auto line = New<Orvo::GuildStorageHistory>();
        // The remainder is multiplied first, so the result is 20001, 30004 or 40007, all joined
        // members of the sample guild. For example, 20111 leaves 2 and gives 40007.
        line->MemberId = 20001 + good % 3 * 10003;
        line->ItemRef = good;
        // Odd goods were put in and even ones taken out, so the log shows both signs.
        line->ItemDeltaCount = int16_t(good % 2 ? 4 : -3);
        line->ActionAt = ServerClock->Now() - Hours(good % 40);
        DataManager::Instance().MyAvatar->GuildStorageHistoryList.push_back(line);
    }
}

SAMPLE("Guild Storage Widget") {
    FillStoreInSample();
    UIManager::Instance().ChangeToGUIView<GuildStorageWidget>(GUIViewOption::Default);
}
SAMPLE("Guild Storage Widget: taking out") {
    FillStoreInSample();
    // Opens on the guild's tab instead of the screen's default one.
    UIManager::Instance().ChangeToGUIView<GuildStorageWidget>(
        GUIViewOption::Default, [](auto screen) { screen->firstTab = GuildStorageWidget::TabIndexGuild; });
}
SAMPLE("Guild Storage Upgrade Widget") {
    FillStoreInSample();
    WidgetManager::Instance().Show<GuildStorageUpgradeWidget>();
}
SAMPLE("Guild Expand Complete Widget") {
    FillStoreInSample();
    WidgetManager::Instance().Show<GuildExpandCompleteWidget>();
}
SAMPLE("Guild Storage Log Widget") {
    FillStoreInSample();
    WidgetManager::Instance().Show<GuildStorageLogWidget>();
}

// ---- the puzzle

static void TakePartInSample(Orvo::GuildPuzzleState state) {
    // Joining comes first, so that the puzzle's members also exist in the player's guild.
    JoinSampleGuild();
    auto& me = *DataManager::Instance().MyAvatar;
    me.GuildPuzzleToken = New<Orvo::AvatarGuildPuzzleToken>();
    me.GuildPuzzleToken->TokenCount = 3;
    me.GuildPuzzleToken->TokenLastUpdateAt = ServerClock->Now();
    me.GuildPuzzle = New<Orvo::GuildPuzzle>();
    me.GuildPuzzle->PuzzleNo = me.GuildPuzzle->PuzzleRef = 1;
    me.GuildPuzzle->PuzzleState = state;
    me.GuildPuzzle->BlockNoList = {10, 11, 12, 19, 20, 28, 29, 37, 45, 60, 61};
    me.GuildPuzzle->MemberList = New<List<Ref<Orvo::GuildPuzzleMember>>>();
    // Two of the IDs come from SampleGuild. The block counts lie between 2 and 6: 20001 gives 3
    // and 30004 gives 6.
    for (int64_t id : {DataManager::Instance().MyAvatarID, int64_t(20001), int64_t(30004)}) {
        auto member = New<Orvo::GuildPuzzleMember>();
        member->MemberId = id;
        member->MemberBlockCount = int16_t(2 + id % 5);
        me.GuildPuzzle->MemberList.push_back(member);
    }
}

static void OpenPuzzle() { UIManager::Instance().ChangeToGUIView<PuzzleWidget>(GUIViewOption::Default); }

SAMPLE("Puzzle Widget") {
    TakePartInSample(Orvo::GuildPuzzleState::Opened);
    OpenPuzzle();
}
SAMPLE("Puzzle Widget: complete") {
    TakePartInSample(Orvo::GuildPuzzleState::Completed);
    OpenPuzzle();
}
SAMPLE("Puzzle Widget: not joined") {
    // Joins the guild but sets no puzzle or tokens, unlike TakePartInSample.
    JoinSampleGuild();
    OpenPuzzle();
}
