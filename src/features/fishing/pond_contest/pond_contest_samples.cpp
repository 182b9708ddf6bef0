/*
 * Samples for the pond contest: its screen with the three tabs, the rank board, the best catches
 * and the toast. Most of them build their state first, with HoldSampleContest for a contest or
 * ShowGrade for an angler's grade, and then open the screen or widget that reads it. The contest's
 * times are relative to the server clock, so a sample looks the same whenever it is opened.
 */
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "features/fishing/pond_contest/pond_fishing_best_widget.h"
#include "features/fishing/pond_contest/pond_fishing_rank_board_widget.h"
#include "features/fishing/pond_contest/pond_fishing_rank_toast_widget.h"
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "features/rewards/magnets/item_magnets.h"
#include "protocol/avatar.h"
#include "protocol/fish.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/session/game_session_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static constexpr int64_t SampleHost = 20001;

// Anglers have to be added from best to worst, because the rank is the position in the list: the
// first gets 1, the second 2. An angler without fame gets no rank here.
static void AddAngler(
    Ref<Orvo::PondFishingContest> contest, int64_t id, std::string name, List<int32_t> catches, int fame) {
    auto player = New<Orvo::PondFishingPlayer>();
    player->PlayerInfo = New<Orvo::AvatarBaseInfo>();
    player->PlayerInfo->AvatarID = id;
    player->Nickname = name;
    player->FishSizeList = catches;
    player->RewardFame = fame;
    if (fame > 0) player->Rank = int16_t(contest->PlayerList.size() + 1);
    contest->PlayerList.push_back(player);
}

// A negative `closesIn` gives a contest that is already over. The next one opens a minute after
// the close, so -20 seconds leaves a wait of 40.
static void HoldSampleContest(TimeSpan closesIn, bool joined) {
    auto& data = DataManager::Instance();
    auto contest = New<Orvo::PondFishingContest>();
    contest->WillCloseAt = ServerClock->Now() + closesIn;
    contest->WillNextOpenAt = contest->WillCloseAt + Minutes(1);
    contest->PlayerList = New<List<Ref<Orvo::PondFishingPlayer>>>();
    AddAngler(contest, SampleHost, "Marigold", {2640, 1875, 1320}, 40);
    if (joined) AddAngler(contest, data.MyAvatarID, "Robin", {1984, 1210, 905}, 25);
    AddAngler(contest, 902, "Basil", {1120, 0, 0}, 15);
    AddAngler(contest, 903, "Juniper", {0, 0, 0}, 0);
    data.Town->PondFishing->SetContest(contest);
    data.NewResident(New<Orvo::Resident>());
    // Moves the player to the town of the first angler, which makes them a guest there.
    if (!joined) data.Town->ID = SampleHost;
}

// The callback hands the tab to the screen as its startTab; without an argument that is the
// current pond.
static void ShowPondScreen(PondFishingWidget::Tab tab = PondFishingWidget::CurrentPond) {
    UIManager::Instance().ChangeToGUIView<PondFishingWidget>(
        GUIViewOption::Default, [tab](auto screen) { screen->startTab = tab; });
}

SAMPLE("Pond Fishing Widget") { ShowPondScreen(); }

SAMPLE("Pond Fishing Widget: the next contest has to wait") {
    HoldSampleContest(Seconds(-20), /*joined=*/true);
    DataManager::Instance().Town->PondFishing->JoinState = PondFishingContestJoinState::NotJoined;
    ShowPondScreen();
}

SAMPLE("Pond Fishing Widget: ranking") {
    HoldSampleContest(Minutes(2), /*joined=*/true);
    ShowPondScreen();
}

SAMPLE("Pond Fishing Widget: guest") {
    HoldSampleContest(Minutes(2), /*joined=*/false);
    DataManager::Instance().MyAvatar->PondFishing->TokenCount = 3;
    // With the update time set to now, no time has passed since the player had these three tokens.
    DataManager::Instance().MyAvatar->PondFishing->TokenLastUpdateAt = ServerClock->Now();
    ShowPondScreen();
}

SAMPLE("Pond Fishing Widget: guest without turns") {
    // Unlike in the sample above, the token count isn't set, and the update time of now leaves no
    // time for new tokens.
    HoldSampleContest(Minutes(2), /*joined=*/false);
    DataManager::Instance().MyAvatar->PondFishing->TokenLastUpdateAt = ServerClock->Now();
    ShowPondScreen();
}

SAMPLE("Pond Fishing Widget: reward") {
    HoldSampleContest(Seconds(-20), /*joined=*/true);
    auto pond = DataManager::Instance().Town->PondFishing;
    // Rank and fame repeat what HoldSampleContest gives to the player, so the reward fits the
    // ranking.
    pond->Reward = New<Orvo::AvatarPondFishingContestReward>();
    pond->Reward->Rank = 2;
    pond->Reward->RewardFame = 25;
    pond->Reward->RewardExp = 90;
    pond->JoinState = PondFishingContestJoinState::HasReward;
    ShowPondScreen();
}

SAMPLE("Pond Fishing Widget: other ponds") {
    auto paper = New<PondFishingPaperData>();
    // An expiry in the future keeps OtherPondsView::Show from requesting a new paper in place of
    // this one.
    paper->ExpireAt = ServerClock->Now() + Minutes(5);
    paper->Items = New<List<Ref<Orvo::PondFishingPaperItem>>>();
    // Both contests close in the future, as OtherPondsView leaves out those that are over.
    for (auto& [name, minutes] : {std::pair("Marigold", 3), std::pair("Basil", 1)}) {
        auto item = New<Orvo::PondFishingPaperItem>();
        item->TownId = DataManager::Instance().Town->ID; // the current town, so that no button leaves the sample
        item->Nickname = name;
        item->WillCloseAt = ServerClock->Now() + Minutes(minutes);
        paper->Items.push_back(item);
    }
    DataManager::Instance().GameSession->FishingPaper = paper;
    ShowPondScreen(PondFishingWidget::OtherPonds);
}

// Sets no paper, so the tab works with the one that the session already has.
SAMPLE("Pond Fishing Widget: no other ponds") { ShowPondScreen(PondFishingWidget::OtherPonds); }

// RewardGrade has to equal the grade, or the gauge would check no marks. Half of the size counts
// as rewarded: with 9420, the marks up to 4710 are checked.
static void ShowGrade(int grade, int size) {
    auto skill = DataManager::Instance().MyAvatar->FishingGrade = New<Orvo::AvatarFishingGrade>();
    skill->Grade = skill->RewardGrade = grade;
    skill->Size = size;
    skill->RewardSize = size / 2;
    ShowPondScreen(PondFishingWidget::AnglerGrade);
}

SAMPLE("Pond Fishing Widget: grade") { ShowGrade(/*grade=*/2, /*size=*/9420); }

// AnglerGradeView shows its MaxLevel part if the table has no row for grade 7.
SAMPLE("Pond Fishing Widget: highest grade") { ShowGrade(/*grade=*/6, /*size=*/40000); }

SAMPLE("Pond Fishing Rank Board Widget") {
    HoldSampleContest(Minutes(2), /*joined=*/true);
    WidgetManager::Instance().Show<PondFishingRankBoardWidget>();
}

// The player has to have joined, because the widget lists nothing without a record of theirs.
static void ShowBestCatches() {
    HoldSampleContest(Minutes(2), /*joined=*/true);
    WidgetManager::Instance().Show<PondFishingBestWidget>();
}

SAMPLE("Pond Fishing Best Widget") { ShowBestCatches(); }

SAMPLE("Magnet Fish") {
    // The widget has to be open before the fish is spawned, as it holds the slots where catches
    // land.
    ShowBestCatches();
    auto magnet = Magnet::Spawn<MagnetFish>(Vec2());
    // The first row will do, since only its icon is used.
    auto anyFish = FindRow<Blueprint::Fish>([](auto&) { return true; });
    magnet->SetItemTexture(ResourceHelper::GetFishIconTexture(anyFish->Name), {}, {});
    // Lies between the player's catches of 1984 and 1210, so CurrentRank gives this size index 1,
    // the second slot.
    magnet->value = 1500;
}

static void ShowSampleToast(bool rankUp) {
    WidgetManager::Instance().Show<PondFishingRankToastWidget>([=](auto toast) {
        toast->rank = 2;
        toast->rankUp = rankUp;
    });
}

SAMPLE("Pond Fishing Rank Toast Widget") { ShowSampleToast(/*rankUp=*/true); }
SAMPLE("Pond Fishing Rank Toast Widget: overtaken") { ShowSampleToast(/*rankUp=*/false); }
