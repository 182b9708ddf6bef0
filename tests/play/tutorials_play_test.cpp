// The tutorials, for new players, and for players who have everything already or lack what a tutorial needs.
#include "characters/agents/nt_agent_helper.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "characters/players/player_character.h"
#include "core/game/game_manager.h"
#include "engine/app/preferences.h"
#include "engine/render/renderer.h"
#include "engine/render/screen.h"
#include "engine/ui/controls.h"
#include "features/level_up/level_up_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/placement/place_indoor_widget.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "features/tutorials/cutscene_manager.h"
#include "features/tutorials/tutorial_base.h"
#include "foundation/text/format.h"
#include "jobs/guild/guild_jobs.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/message.h"
#include "protocol/order.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"
#include "state/avatar/avatar_money_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/production/farm_data.h"
#include "state/town/aquarium_data.h"
#include "state/town/house_data.h"
#include "state/town/room_layout.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_outdoor.h"
#include "ui/states/screens/quest_screens.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/creatures/animal_controller.h"
#include "world/creatures/animal_manager.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_controller.h"
#include "world/interiors/furniture_manager.h"
#include "world/scene/ground_deco.h"
#include <set>

namespace {
// Drives the game through its tutorials with DoNextTutorialStep until no step is left.
// FollowTutorials is the usual way to the end, and the other helpers disturb it by cutting the
// player off, refusing requests or pressing Back. PlaceInChain tells which tutorial the player has
// reached, and the flags below keep what was seen on the way for the tests to check afterwards.
class TutorialsPlay : public PlayTest {
protected:
    // With TUTORIAL_CUTS=3, the player is cut off after three steps. Within the same tutorial, each further cut comes a
    // step later than the last one, so that the tutorial can end.
    void FollowTutorials() { FollowTutorials(Setting("TUTORIAL_CUTS", 0)); }
    void FollowTutorials(int stepsBetweenCuts) {
        // The limit turns an endless tutorial into a failure with its place in the chain. It is
        // higher with cuts, because a player who was cut off may have to repeat steps.
        const int mostSteps = stepsBetweenCuts ? 2000 : 150;
        int tutorial = 0, patience = stepsBetweenCuts, sinceCut = 0;
        for (int steps = 0; DoNextTutorialStep(); ++steps) {
            if (steps == mostSteps) GiveUp(Format("The tutorial {0} never ends", PlaceInChain()));
            ChangeTheirMind();
            // Both flags are sampled after each step and then stay set, since the player gets up
            // again and the text disappears long before a test can check them.
            hasLain = hasLain || (Player() && Player()->IsInState({Orvo::E_CHARACTER_STATE::LIE_IDLE}));
            hasReadNoughts = hasReadNoughts || IsTextShown("0/0");
            // The exchange returns the previous place while storing the current one, so patience
            // falls back only on the first step of another tutorial. The steps counted since the
            // last cut are kept.
            if (std::exchange(tutorial, PlaceInChain()) != PlaceInChain()) patience = stepsBetweenCuts;
            if (!stepsBetweenCuts || ++sinceCut < patience) continue;
            sinceCut = 0;
            // The raised patience also chooses the kind of cut. Starting with 3, the first cut
            // comes after three steps, makes it 4 and drops the connections; the second comes
            // after four more, makes it 5 and kills the game.
            CutOff(/*killed=*/++patience % 2);
        }
        // No step is left here, but responses and screens may still be under way, and a dialogue
        // that opens late would be missed by the loop below.
        WaitUntilCalm();
        while (State() == UIState::Dialog) Choose("Dialog Widget/Frame"); // the last tutorial leads to a quest giver
        LeaveScreens();
    }
    // Once in each tutorial, the player turns back on the way to somebody, or closes the HUD's menu.
    void ChangeTheirMind() {
        auto hud = WidgetManager::Instance().Get<MainHUDWidget>();
        bool isMenuOpen = hud && hud->IsMenuOpen(HudMenuType::MenuBar);
        if (!isMenuOpen && State() != UIState::FocusTargetAndMoveTo) return;
        // The place is stored only once there is something to turn back from. A step without an
        // open menu or a walk therefore doesn't use up the tutorial's one chance.
        if (std::exchange(changedMindIn, PlaceInChain()) != PlaceInChain()) Back();
    }
    void CutOff(bool killed) {
        if (killed) {
            StartAgain(/*killed=*/true);
        } else {
            // Here the game itself goes on and runs for a second without its connections, whereas
            // a killed one starts from nothing. Both have to reconnect before the next step.
            service->DropConnections();
            Play(1);
        }
        Reconnect();
    }
    // Texts let one comparison cover all four numbers and show them in a failure. Order and
    // wording must match afterFirstTutorials, down to "1 pastures".
    static Texts Possessions() {
        auto& data = Data();
        return {Format("{0} plots", data.Farms.size()), Format("{0} pastures", data.Ranches.size()),
            Format("{0} animals", data.Livestocks.size()), Format("{0} factories", data.Factories.size())};
    }
    // Changes the service's record, so it has to run where Rules::Me() is the player, as in the
    // functions passed to StartAsNewcomer. The list and its total are emptied together to agree,
    // and a capacity of 0 leaves no room for a harvest.
    static void TakeSiloAway() {
        auto& silo = *Rules::Me().Silo;
        silo.SiloItemList.clear();
        silo.TypeCount = silo.SiloCapacity = 0; // TypeCount is the number of all goods
    }
    // Without a tutorial this is 0, which is less than all places used here, so loops that wait
    // for a later place simply go on.
    static int PlaceInChain() { return MyAvatar().Tutorial ? MyAvatar().Tutorial->TutorialRef : 0; }

    // Opens a lot, which takes the player to the level of the guild's tutorial. The response arrives 2 seconds later.
    void GainLevelLate() {
        constexpr int level = 15, lastBefore = 4019, lot = 1013;
        StartGrown([=] {
            SetLevel(level);
            // One point is missing, so whatever the lot brings is enough for the next level.
            Rules::Me().AvatarLevel->Exp = Row<Blueprint::UserLevel>(level)->Exp - 1;
            // A closed tutorial counts as done, so the guild's, 4020, is the next in the chain
            // once the level allows it.
            Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed);
            Rules::MyTown().SiteList.clear();
            // The shop only waits to be completed, so a single tap on it can start its own
            // tutorial before the new level arrives.
            Rules::MyTown().CraftShop->State = Orvo::CraftShopState::WaitForBuild;
        });
        // The delay is the time in which the callers tap something else, such as the craft shop or
        // the door of the house.
        service->Fail("SiteOpenReq", Fault::Parse("late:2*1"));
        Choose(Thing(IdentifierType::Site, lot));
        Tap("Site Widget/Expand");
    }
    static constexpr int guild = 4020; // the tutorial's place in the chain

    // Refuses only the requests of tutorials, and only after a second.
    void RefuseEachRequestOnce() {
        // The service asks this function about each request, and an empty Fault lets the request
        // pass. Saving the progress is exempt, as is whatever is sent while no cutscene plays. The
        // function keeps using this fixture's counters, so it must not outlive the fixture.
        service->faultFor = [this](const RecordType& request) {
            const auto name = request.ShortName();
            bool isOfTutorial = CutsceneManager::Instance().IsPlaying() && name != "TutorialSaveReq";
            const auto refusals = isOfTutorial ? RefusalsOf(request) : Texts();
            // The order of the conditions matters: a request that has no possible refusal is never
            // counted. Usually the first request is refused and the second passes. Hastening a cow
            // passes twice, is refused the third time and passes again at the fourth.
            if (refusals.empty() || ++asked[name] != TurnRefused(name)) return Fault();
            return Fault{.kind = Fault::Result, .result = Gravest(refusals), .seconds = 1};
        };
    }
    // Expects at least one refusal, because it falls back to the first. The caller has already
    // returned when there are none.
    static std::string Gravest(const Texts& refusals) { // preferably one after which a screen offers room or money
        auto offers = [](auto& result) { return result.starts_with("OverflowSt") || result == "UnderflowCrystal"; };
        auto found = std::ranges::find_if(refusals, offers);
        return found == refusals.end() ? refusals[0] : *found;
    }
    // Refuses requests and presses Back in each new situation, and expects the tutorials to end
    // all the same. The refusals have to be set up before the first step, or early requests would
    // slip through.
    void FollowTutorialsAgainstAllOdds() {
        RefuseEachRequestOnce();
        looksForFaults = false; // alerts cover the text, and some screens are just sliding away
        while (DoNextTutorialStep()) PressBackIfThisIsNew();
        // The loop ended because no step was left, so this mainly lets the game settle, finishes a
        // last dialogue and leaves the screens.
        FollowTutorials();
        // Refusals do show warnings, so the errors are taken and sorted here. Any without the
        // warning's ending has another cause and fails the test.
        for (auto& error : TakeErrors())
            EXPECT_TRUE(error.ends_with("(@WarningMessage)")) << "not caused by a refusal: " << error;
    }
    void PressBackIfThisIsNew() {
        // A situation is the tutorial, the state of the UI and the names of all expanded screens.
        // Back is pressed once in each; without that memory it could undo the same step again and
        // again, and the loop in the caller would not end.
        std::string situation = Format("{0} {1}", PlaceInChain(), Name(State()));
        for (auto& widget : WidgetManager::Instance().ToEnumerable())
            if (auto screen = widget ? widget->Get<WidgetBaseEx>() : nullptr; screen && screen->IsExpanded())
                situation += " " + widget->name;
        const Spot leaveTheGame = "Question Widget/No";
        // If the question is already open, the condition stops before the insertion, so the
        // situation isn't marked as tried.
        if (leaveTheGame.Object() || !hasGoneBackIn.insert(situation).second) return;
        Back();
        Play(0.5f);
        // Back may have asked whether to leave the game. The same Spot is looked up again here,
        // and the answer has to be No for the tutorial to go on.
        if (leaveTheGame.Object()) Choose(leaveTheGame);
    }
    static constexpr std::string_view HastenCow = "LivestockProductFinishNowReq";
    static int TurnRefused(std::string_view request) { return request == HastenCow ? /*the last cow*/ 3 : 1; }
    // The keys are views, so the names of the requests must outlive this map.
    std::map<std::string_view, int> asked; // how often each has been sent
    std::set<std::string> hasGoneBackIn;

    bool hasLain = false;        // on a bed
    bool hasReadNoughts = false; // a screen has shown "0/0" where something is free

private:
    // Starts at 0, the place without a tutorial, so nobody turns back before the first tutorial is
    // known.
    int changedMindIn = 0;
};
const Texts afterFirstTutorials{"9 plots", "1 pastures", "3 animals", "2 factories"};
}

TEST_F(TutorialsPlay, ANewPlayerIsLedFromTheTrainToTheFirstQuest) {
    StartAsNewcomer();
    DoNextTutorialStep(); // James
    WaitFor(UIState::Tutorial);
    WaitFor(UIState::Dialog);
    Play(1);
    for (int32_t guide : {TutorialBase::NpcRefID_Wiz, TutorialBase::NpcRefID_Pierre}) {
        auto parts = NTAgentHelper::GetNpc(guide)->object->GetAllInChildren<Renderer>(/*activeOnly=*/true);
        EXPECT_TRUE(std::ranges::all_of(parts, [](auto& part) { return part->IsDrawn(); }))
            << guide << " is in the way";
    }
    for (auto* request : {"FactoryAddReq", "FactoryCompleteNowReq", "FactoryProductCollectReq"})
        service->Fail(request, Fault::Parse("late:3*1")); // no arrow may point at a button that was already pressed
    while (Data().Farms.size() < 9) DoNextTutorialStep();
    const Spot leftToBuild = "Main HUD Widget/FieldDeco/New/Text";
    // The condition takes a step each time it is evaluated, so the waiting itself moves the
    // tutorial on. It stops as soon as the label exists, before the catalogue is used.
    WaitUntil("the next tutorial leads to the catalogue", [&] { return DoNextTutorialStep() && leftToBuild.Object(); });
    EXPECT_EQ(leftToBuild.Object()->Get<TextLabel>()->text, "3") << "two cows and a bakery";
    FollowTutorials();
    EXPECT_EQ(MyAvatar().Level, 3);
    EXPECT_EQ(MyAvatar().Nickname.Get(), "Robin");
    EXPECT_EQ(Possessions(), afterFirstTutorials);
    EXPECT_EQ(Data().Farms[7]->GridPos, GridPos(-32, 18)) << "the new plots join the old ones";
    EXPECT_TRUE(QuestManager::Instance().MainQuestData->IsOpened());
}

TEST_F(TutorialsPlay, TutorialsRepeatStepsThatWereRefusedOrAbandoned) {
    StartAsNewcomer();
    FollowTutorialsAgainstAllOdds();
    // A count above the refused turn proves that the request was refused and then sent again: at
    // least 2 for the pasture and the factory, and at least 4 for the cow.
    for (auto request : {std::string_view("RanchAddReq"), std::string_view("FactoryAddReq"), HastenCow})
        EXPECT_GT(asked[request], TurnRefused(request)) << request;
    EXPECT_EQ(Possessions(), afterFirstTutorials);
}

TEST_F(TutorialsPlay, RepeatedTapsSkipNoStep) {
    StartAsNewcomer();
    // Each tap now comes four times. The results below must equal those of a player who taps once,
    // with nothing skipped and nothing bought twice.
    tapsAtOnce = 4;
    FollowTutorials();
    EXPECT_EQ(MyAvatar().Level, 3);
    EXPECT_EQ(MyAvatar().Nickname.Get(), "Robin");
    EXPECT_EQ(Possessions(), afterFirstTutorials);
    EXPECT_TRUE(QuestManager::Instance().MainQuestData->IsOpened());
}

TEST_F(TutorialsPlay, AHeldThingStaysOnTheScreen) {
    constexpr int sowing = 3014;
    // Closed means that this tutorial is done and the next one begins, here the one in which a
    // pasture is placed. With Add, the named tutorial itself would still be to come.
    StartAsNewcomer([] { Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(sowing, Orvo::TutorialState::Closed); });
    while (State() != UIState::PlaceOutdoor) DoNextTutorialStep();
    for (auto* button : {"MoveOutdoor Widget/Cancel", "MoveOutdoor Widget/Rotate"})
        EXPECT_FALSE(Spot(button).Object()->Get<PushButton>()->Enabled()) << button << " would do nothing";
    // A thing in hand has the number 0 until it has been placed, so this Spot finds the pasture
    // only while it is held.
    const Spot inHand = InstanceID{IdentifierType::Ranch, 0};
    // Pixels are counted from 0, so the last one is at width - 1 and height - 1.
    const float right = float(Screen->width) - 1, top = float(Screen->height) - 1;
    for (Vec2 corner : {Vec2{0, 0}, {0, top}, {right, top}, {right, 0}}) {
        Press(inHand);
        Input->Move(corner);
        Play(0.5f);
        Release();
        CheckScreen("in a corner");
        // No obstacle means that the pasture can still be grasped where it was let go. The next
        // round depends on that, because it picks the pasture up there.
        EXPECT_EQ(inHand.AimToTouch().obstacle, "") << corner.x << ", " << corner.y;
    }
    Drag(inHand, GridPos(-23, 15)); // as the arrow over that place says
    Play(1);
    Choose("MoveOutdoor Widget/Place/Tag"); // the next arrow points there
    EXPECT_EQ(Data().Ranches.size(), 1u);
    const Spot cow = InstanceID{IdentifierType::Livestock, 0};
    while (!cow.Object()) DoNextTutorialStep();
    // A tap on the ground takes the cow off its pasture. That must neither push it out of view nor
    // make the place invalid.
    Tap(GridPos(-28, 12));
    CheckScreen("a cow beside its pasture");
    EXPECT_TRUE(As<UIStatePlaceOutdoor>(UIManager::Instance().GetUIStateBase())->IsPlaceable());
    FollowTutorials();
    // Still one pasture: moving it about before placing it must not have added another.
    EXPECT_EQ(Data().Ranches.size(), 1u);
}

TEST_F(TutorialsPlay, TwoNewLevelsAreBothShownBeforeTheTutorialEnds) {
    constexpr int milk = 3020, oneBelowLevel3 = 21, toReadIt = 12; // toReadIt: seconds
    StartAsNewcomer();
    while (PlaceInChain() < milk) DoNextTutorialStep();
    // Only the service's record changes. The client still shows level 1 until the next experience
    // arrives, which then carries the player past level 2 to level 3 at once.
    RunOnService([] { Rules::Me().AvatarLevel->Exp = oneBelowLevel3; });
    // The loop stops as soon as the client leaves level 1, so that no further step closes the
    // first of the two screens.
    for (; MyAvatar().Level == 1; Play(1)) DoNextTutorialStep();
    for (int level : {2, 3}) {
        WaitUntil(Format("level {0}", level), [=] {
            auto screen = WidgetManager::Instance().Get<LevelUpWidget>();
            return screen && screen->IsExpanded() && screen->level == level;
        });
        // The tutorial has to stay open on both screens, however long the player reads. If it
        // closed after level 2, the next one could begin on top of level 3.
        EXPECT_EQ(PlaceInChain(), milk);
        EXPECT_EQ(MyAvatar().Tutorial->State, Orvo::TutorialState::Add) << level;
        Play(toReadIt);
        Choose("Level Up Widget/Ok");
    }
    FollowTutorials();
}

// The tutorials of later levels, each in a town of its level.
class LaterTutorialsPlay : public TutorialsPlay, public testing::WithParamInterface<int> {
protected:
    // Adds to the service's house, so it belongs in a function that arranges the start. It doesn't
    // check whether the cell is free; callers choose different cells or empty the list first.
    static void PutPlant(int x, int y) {
        constexpr int plant = 80005;
        auto& house = *Rules::MyTown().House;
        // The house keeps a total of the points of its furniture, which has to grow along with the
        // list.
        house.InteriorPoint += Row<Blueprint::Furniture>(plant)->InteriorPoint;
        Rules::Add(
            house.DecoItemList, Rules::Make<Orvo::DecoItem>(Rules::NextNo(house.DecoItemList, &Orvo::DecoItem::ItemNo),
                                    plant, Rules::Make<Orvo::GrPos3>(x, y, 0), Blueprint::Direction::South));
    }
    static void FillRoomWithPlants() { // except for the doormat
        auto& house = *Rules::MyTown().House;
        auto room = RoomLayout::Of(*Row<Blueprint::House>(house.HouseRef));
        // This also removes the plant that LearnAll has put at (1, -2), so that no cell gets two.
        house.DecoItemList.clear();
        // The doormat is the cell with x = 0 in the last row. It stays free so that the player has
        // somewhere to stand on entering.
        for (auto cell : room.Floor())
            if (cell.x != 0 || cell.y != room.lastCell) PutPlant(cell.x, cell.y);
    }
    // SetLevel alone brings no goods, so the rewards of each level on the way are added here. A
    // player of level 4 gets those of levels 2, 3 and 4.
    static void GainRewardsOfLevels() {
        for (int reached = 2; reached <= Rules::MyLevel(); ++reached)
            Rules::GainRewards(*Row<Blueprint::UserLevel>(reached));
    }
    // Starts a newcomer at the level under test with all earlier tutorials closed, plays those of
    // this level and checks that the last of them was completed. The caller's arrange decides
    // which goods the player has.
    void LearnAll(Action<> arrange, bool againstAllOdds = false) {
        const int level = GetParam();
        int before = 0, last = 0;
        // The last matching row wins, so this counts on the rows coming in the order of the chain.
        // At level 7, before becomes 4006 and last 4008, the same places that the tests with the
        // fish use. Inactive tutorials are passed over.
        for (auto [id, row] : Table<Blueprint::Tutorial>())
            if (row->Activation && row->LevLimit <= level) (row->LevLimit < level ? before : last) = id;
        StartAsNewcomer([=] {
            SetLevel(level);
            Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(before, Orvo::TutorialState::Closed);
            // One of the tutorials leads to a friend and isn't offered to a player who has none.
            Rules::Befriend(player, Rules::Neighbours[0]);
            PutPlant(1, -2); // the bed has to go there
            // Called last so that it can override what was set up above, for example by emptying
            // the room.
            arrange();
        });
        // Three seconds give an impatient tutorial the chance to point at something whose request
        // is still unanswered.
        for (auto* request : {"DecoItemAddReq", "BoardOrderItemSupplyReq", "BoardOrderItemCollectReq"})
            service->Fail(request, Fault::Parse("late:3*1"));
        service->Fail("FlowerSlotCollectReq", Fault::Parse("late:5*1")); // the player is already at the tree
        constexpr int leftAt = PlaceIndoorWidget::TabWallpaper;          // the player has papered the room
        // The screen remembers its last tab. The tutorial has to find the furniture even if it
        // opens on the wallpapers.
        UIManager::Instance().SetTabIndex(UITabs::Furniture, leftAt);
        againstAllOdds ? FollowTutorialsAgainstAllOdds() : FollowTutorials();
        // Both checks are needed: the place shows that the last tutorial was reached, and the
        // state that it was also finished.
        EXPECT_EQ(PlaceInChain(), last);
        EXPECT_EQ(MyAvatar().Tutorial->State, Orvo::TutorialState::Closed);
    }
};

TEST_P(LaterTutorialsPlay, CanBeCompletedByFollowingTheArrowAndTheFinger) {
    constexpr std::pair<int, int> screens[] = {{1280, 720}, {/*a long phone*/ 1600, 720}, {/*a tablet*/ 1024, 768}};
    // The levels take turns with the sizes: level 4 gives 1 and plays on the long phone, level 5
    // gives 2 and plays on the tablet, and level 6 gives 0 and plays on 1280 by 720.
    std::tie(Screen->width, Screen->height) = screens[GetParam() % 3];
    LearnAll(GainRewardsOfLevels);
    constexpr int levelOfHouse = 4;
    const bool isCutOff = Setting("TUTORIAL_CUTS", 0) > 0; // then the bed may already be there
    // Without cuts, the player must lie on the bed at level 4 and must not at any other level.
    EXPECT_TRUE(isCutOff || hasLain == (GetParam() == levelOfHouse));
    EXPECT_FALSE(hasReadNoughts);
}

TEST_P(LaterTutorialsPlay, CanBeCompletedDespiteRefusalsAndTheBackKey) {
    LearnAll(GainRewardsOfLevels, /*againstAllOdds=*/true);
}

TEST_P(LaterTutorialsPlay, DoNotBlockPlayersWhoLackTheNeededGoods) {
    // Here everything is lacking at once: there is no free cell but the doormat, no coin, no silo
    // and no room in the barn. The rewards of the levels are left out as well.
    LearnAll([] {
        FillRoomWithPlants();
        Rules::Pay(Rules::Coin, Rules::Me().AvatarMoney->Coin);
        TakeSiloAway();
        Rules::Me().Barn->BarnCapacity = 0;
    });
}

// List only levels that have an active tutorial of their own. For any other, LearnAll would leave
// last at 0 and its check of the place would fail. Levels 18 and 19 are not listed.
INSTANTIATE_TEST_SUITE_P(
    Level, LaterTutorialsPlay, testing::Values(4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 20));

// Being a suite of its own, this runs with its own list of levels. As a test of LaterTutorialsPlay
// it would run at each level listed above.
class HouseTutorialPlay : public LaterTutorialsPlay {};

TEST_P(HouseTutorialPlay, PutsTheClosetWhereItDoesNotBlockTheBed) {
    const GridPos besideTheDoor{1, 1};
    LearnAll([=] {
        auto& house = *Rules::MyTown().House;
        house.DecoItemList.clear();
        for (auto cell : RoomLayout::Of(*Row<Blueprint::House>(house.HouseRef)).Floor()) {
            // The column x = 1 above the middle is kept for the bed, and the column x = 0 from y =
            // -1 on as the way to it. So (1, -1) and (0, 0) stay free, while a cell such as (-1,
            // 0) gets a plant. That leaves only the cell beside the door for the closet.
            bool isForBed = cell.x == 1 && cell.y < 0, isWay = cell.x == 0 && cell.y >= -1;
            if (!isForBed && !isWay && GridPos(cell.x, cell.y) != besideTheDoor) PutPlant(cell.x, cell.y);
        }
    });
    auto closet = FindFirst(
        Data().MyHouse->InteriorData->DecoList, [](auto& piece) { return piece.ItemRef == TutorialBase::ClosetRefID; });
    // Ends the test here if there is no closet, because the next line dereferences it.
    ASSERT_TRUE(closet);
    EXPECT_EQ(GridPos(closet->Pos->X, closet->Pos->Y), besideTheDoor);
}

INSTANTIATE_TEST_SUITE_P(Level, HouseTutorialPlay, testing::Values(4));

TEST_F(TutorialsPlay, AVisitorInTheBedHoldsUpNoTutorial) {
    constexpr int level = 4, lastBefore = 3999, toReachTheCloset = 20; // seconds
    StartAsNewcomer([=] {
        SetLevel(level);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed);
        Rules::GainRewards(*Row<Blueprint::UserLevel>(level));
    });
    // Looks the bed up each time it is called, because it doesn't exist until the tutorial has
    // brought the player to it. The loop below then waits for a number other than 0, which the
    // visitor's action needs to name the bed.
    auto bed = [] { return FurnitureManager::Instance().FindByRefID(TutorialBase::BedRefID); };
    while (!bed() || bed()->ID().No == 0) ASSERT_TRUE(DoNextTutorialStep());

    Guest guest(*service, Rules::Neighbours[0], player, [this] { Step(); });
    auto lying = guest.SpawnAt({2, 2}, /*height=*/0);
    lying->InteriorType = int32_t(IdentifierType::HouseInterior);
    // The visitor must be in the same room as the bed, so the house is given by the number of its
    // interior.
    lying->HouseId = Data().GetHouse()->InteriorId.No;
    lying->Action = New<Orvo::SpawnAction>();
    lying->Action->FurnitureLie = guest.NewAction<Orvo::FurnitureLieRoute>();
    lying->Action->FurnitureLie->FurnitureId = bed()->ID().No;
    guest.Send(lying);
    const double arrival = Time::now;
    while (!IsTextShown("made of the finest apple wood")) ASSERT_TRUE(DoNextTutorialStep());
    // The tutorial may not wait until the visitor gets up. Twenty seconds from the visitor's
    // arrival have to be enough to get to the closet.
    EXPECT_LT(Time::now - arrival, toReachTheCloset);
    FollowTutorials();
    // The bed was taken, so the player must have gone on without lying down.
    EXPECT_FALSE(hasLain);
}

class StallTutorialPlay : public TutorialsPlay {
protected:
    static constexpr int tutorial = 4005;

    // Brings the player to the open sales screen of the stall's tutorial. The silo is emptied
    // first, so that the three crops are the only ones to choose from. Wheat and carrot have one
    // piece each, so only corn can be spared, and only if there is more than one.
    void ComeToOffer(int16_t piecesOfCorn) { // also gives one wheat and one carrot
        constexpr int level = 6, wheat = 20101, corn = 20102, carrot = 20103;
        StartAsNewcomer([=] {
            SetLevel(level);
            Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(tutorial - 1, Orvo::TutorialState::Closed);
            Rules::Me().Silo->SiloItemList.clear();
            Rules::Me().Silo->TypeCount = 0;
            for (int crop : {wheat, corn, carrot}) Rules::Gain(crop, crop == corn ? piecesOfCorn : 1);
        });
        while (!Spot("RoadShopSell Widget").Object()) ASSERT_TRUE(DoNextTutorialStep());
    }
};

TEST_F(StallTutorialPlay, PointsAtGoodsThatThePlayerCanSpare) {
    const Spot chosen = "RoadShopSell Widget/Choice/Item/Name";
    ComeToOffer(2);
    while (!chosen.Object()) ASSERT_TRUE(DoNextTutorialStep());
    EXPECT_EQ(chosen.Object()->Get<TextLabel>()->text, "Corn");
    while (!CutsceneUITrigger::AllowsAllWidgets()) ASSERT_TRUE(DoNextTutorialStep());
    // The slot costs crystals, so the amount is noted before the tap and must be unchanged after
    // it.
    const int crystals = MyAvatar().Money->Crystal();
    Choose("RoadShop Widget/AddSlot"); // the player may look around now
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals) << "the player must be asked first";
    FollowTutorials();
}

TEST_F(StallTutorialPlay, DoesNotSuggestSellingTheLastSeeds) {
    ComeToOffer(1);
    // Gives the hint time to appear; checking at once would prove nothing.
    Play(3);
    EXPECT_FALSE(IsTextShown("Surely you can spare some of this!"));
    CheckScreen("it is his to choose");
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), tutorial);
}

TEST_F(TutorialsPlay, TheFirstOrderDoesNotRaiseThePlayersLevel) {
    constexpr int level = 4, house = 4001, orders = 4002, missingExp = 5; // more than the smallest order brings
    constexpr int wheat = 20101, corn = 20102, owned = 20;
    StartAsNewcomer([=] {
        SetLevel(level);
        // Five points are missing for the next level, so an order that brings fewer leaves the
        // player at level 4.
        Rules::Me().AvatarLevel->Exp = Row<Blueprint::UserLevel>(level)->Exp - missingExp;
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(house, Orvo::TutorialState::Closed);
        for (int crop : {wheat, corn}) Rules::Gain(crop, owned);
        // The first order would take the last seeds. The last two can be filled, but the player has to scroll to them.
        for (int16_t slot = 1; int count : {owned, 99, 98, 97, owned - 1, 1}) {
            auto order = Rules::Make<Orvo::BoardOrderItem>(slot, Orvo::BoardOrderItemState::Normal);
            // With 20 pieces of each crop, slot 1 asks for all 20 corn, slots 2 to 4 ask for 99,
            // 98 and 97 wheat, which is more than there is, slot 5 asks for 19 and slot 6 for 1.
            order->MaterialList = {Rules::Make<Orvo::MaterialItem>(slot == 1 ? corn : wheat, count)};
            Rules::Add(Rules::Me().BoardOrderItemList, order);
            ++slot;
        }
    });
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), orders);
}

TEST_F(TutorialsPlay, AFishWithMoreFilletsThanTheBarnHasRoomForBlocksNoTutorial) {
    constexpr int level = 7, lastBefore = 4006, last = 4008, floatsThatAreLeft = 2, roomForOne = 1;
    StartAsNewcomer([=] {
        SetLevel(level);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed);
        Rules::Me().Barn->BarnItemList.clear();
        // The capacity is 3. Once the two floats are in the barn, one place is left.
        Rules::Me().Barn->BarnCapacity = floatsThatAreLeft + roomForOne;
    });
    // Changes the table itself, so whichever grade is caught, it brings two fillets, one more than
    // fits.
    for (auto [id, grade] : Table<Blueprint::FishGrade>()) grade->StuffReward->Count = 2;
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), last);
}

TEST_F(TutorialsPlay, AFishWhoseResponseIsLateBlocksNoTutorial) {
    constexpr int level = 7, lastBefore = 4006, last = 4008;
    StartAsNewcomer([=] {
        SetLevel(level);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed);
    });
    // The bite and the catch have to bridge these 4.5 seconds without the tutorial losing its way.
    service->Fail("FishingReq", Fault::Parse("late:4.5*1"));
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), last);
}

TEST_F(TutorialsPlay, TheCutsceneShowsTheWildAnimalBesidePierre) {
    constexpr int level = 5, tutorial = 4004;
    StartAsNewcomer([=] {
        SetLevel(level);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(tutorial - 1, Orvo::TutorialState::Closed);
    });
    auto animal = AnimalManager::Instance().GetAnimalController()->Object;
    // The camera is already aimed at the animal, so the cutscene can't count on finding it
    // untouched.
    GameManager->Scene->CameraController->SetLookAtTarget(animal->object); // as if the player had met it before
    Play(2);
    ASSERT_TRUE(DoNextTutorialStep()) << "the player hears Pierre call";
    WaitUntil("the cutscene begins", [] { return FindInScene("T_Animal"); });
    auto pierre = NPCManager::Instance().GetNPC(TutorialBase::NpcRefID_Pierre)->object;
    // Measures anew at each call, because the animal moves. It must not be called once the animal
    // is gone.
    auto apart = [=] { return Length(animal->object->WorldPosition() - pierre->WorldPosition()); };
    EXPECT_TRUE(animal->IsLoaded());
    EXPECT_LT(apart(), 4);
    Play(12); // the player takes a while
    EXPECT_GT(apart(), 1) << "the animal must not walk into Pierre";
    Tap(Thing(IdentifierType::Animal));
    // The test for the animal comes first, because no distance can be measured without one. The
    // wait ends in both cases, and the check below tells them apart.
    WaitUntil("the animal has fled", [=] { return !animal || apart() < 1; });
    EXPECT_FALSE(animal) << "it must not flee through Pierre";
    FollowTutorials();
}

TEST_F(TutorialsPlay, APlayerWhoHasUsedTheMaterialsSeesWhatTheHayCartNeeds) {
    constexpr int level = 5, orders = 4002, cart = 4003;
    StartAsNewcomer([=] { // without planks and nails
        SetLevel(level);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(orders, Orvo::TutorialState::Closed);
    });
    bool hasReadNeeds = false;
    // Stops once the chain has passed the cart or no step is left, so the texts are read only
    // during this tutorial.
    while (PlaceInChain() <= cart && DoNextTutorialStep()) {
        EXPECT_FALSE(IsTextShown("you have both"));
        Play(1); // to read
        hasReadNeeds = hasReadNeeds || IsTextShown("Buy what is missing");
    }
    EXPECT_TRUE(hasReadNeeds);
    // The cart was built even so, by buying what was missing.
    EXPECT_EQ(Data().Facilities.size(), 1u);
    FollowTutorials();
}

TEST_F(TutorialsPlay, APlayerWhoGoesIndoorsBetweenTwoTutorialsIsLedOutAgain) {
    constexpr int levelBefore = 4, orders = 4002, cart = 4003, animal = 4004;
    StartGrown([=] { // with a hay cart, so that its tutorial ends at once
        SetLevel(levelBefore);
        // One point is missing, so the harvest below brings level 5, the level of the next
        // tutorials.
        Rules::Me().AvatarLevel->Exp = Row<Blueprint::UserLevel>(levelBefore)->Exp - 1;
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(orders, Orvo::TutorialState::Closed);
    });
    const Spot plot = Thing(IdentifierType::Farm);
    Choose(plot);
    Drag(ActionButtonID::FarmHarvest, plot);
    Tap("Level Up Widget/Ok");
    // The player heads for the shop's door right after the new level, so the cart's tutorial
    // begins while they are on their way in.
    Tap(Thing(IdentifierType::Shop));
    Tap(ActionButtonID::BuildingEnter);
    WaitUntil("the cart's tutorial begins", [=] { return PlaceInChain() == cart; });
    // Two slow saves widen the gap between the two tutorials, in which the player is free to be
    // indoors.
    service->Fail("TutorialSaveReq", Fault::Parse("late:1.1*2"));
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), animal);
}

TEST_F(TutorialsPlay, APlayerWithoutFriendsIsNotLedToTheirScreen) {
    constexpr int level = 6, stall = 4005, friendsInNeed = 4006;
    StartAsNewcomer([=] {
        SetLevel(level);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(stall, Orvo::TutorialState::Closed);
    });
    // No step at all is offered. The tutorial is put off rather than begun and left without a
    // goal.
    EXPECT_FALSE(DoNextTutorialStep());
    RunOnService([] { Rules::Befriend(player, Rules::Neighbours[0]); });
    // The friendship was made on the service, so the client has to log in again to learn of it.
    LogInAgain();
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), friendsInNeed);
}

TEST_F(TutorialsPlay, ATutorialThatHasMovedToAHigherLevelBlocksNobody) {
    constexpr int level = 7, clearing = 4009, capsules = 4010;
    StartAsNewcomer([=] {
        SetLevel(level);
        // The tutorial was already due for this player, but its row now asks for a higher level
        // than 7.
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(clearing, Orvo::TutorialState::Add);
    });
    FollowTutorials();
    EXPECT_EQ(State(), UIState::Normal);
    EXPECT_EQ(MyAvatar().Tutorial->State, Orvo::TutorialState::Add) << "the tutorial is still to come";
    RunOnService([=] {
        SetLevel(level + 1);
        // A building on his usual spot forces Wiz to stand somewhere else, which the check of his
        // cell below proves.
        Rules::MyTown().FactoryList[0]->Pos = Rules::Make<Orvo::GrPos>(-42, 18); // where Wiz explains the next tutorial
    });
    LogInAgain();
    DoNextTutorialStep();
    auto [x, y] = NTAgentHelper::GetNpc(TutorialBase::NpcRefID_Wiz)->CurrentGridPos();
    EXPECT_TRUE(GridSystem::Instance().IsWalkable(/*outdoor=*/true, x, y)) << "Wiz stands in a building";
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), capsules);
    EXPECT_EQ(Row<Blueprint::Site>(TutorialBase::SiteRefID)->LevLimit, Row<Blueprint::Tutorial>(clearing)->LevLimit)
        << "clearing the lot before its tutorial would skip how things are moved";
}

TEST_F(TutorialsPlay, ATutorialClosesTheOpenScreenAndQuestRewardsWaitForItsEnd) {
    constexpr int level = 7, lastBefore = 4009, capsules = 4010;
    StartAsNewcomer([=] {
        SetLevel(level);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed);
    });
    WaitUntilCalm();
    LeaveScreens();
    RunOnService([=] { SetLevel(level + 1); });
    Choose("Main HUD Widget/MailBox");
    // The client's own copy is raised without a response. Both numbers have to change, because a
    // RewardLevel below the level would bring up the screen for a new level first.
    MyAvatar().Level = MyAvatar().RewardLevel = level + 1;
    CutsceneManager::Instance().StartNextTutorial();
    Play(1);
    EXPECT_TRUE(CutsceneManager::Instance().StartTriggerTutorial("Aquarium", /*buildingRef=*/801)); // is postponed
    Play(0.5f);
    // Back comes while the tutorial is closing the mailbox. It must not count as a wish to leave
    // the game.
    Back();
    WaitUntil("the tutorial begins", [] { return UIManager::Instance().IsTutorialMode(); });
    EXPECT_FALSE(Spot("Question Widget/No").Object()) << "the player didn't ask to leave the game";
    // Asked for in the middle of the tutorial, this has to wait. The loop checks before each step
    // that it isn't shown, and only afterwards may its title appear.
    Screens::ShowQuestReward(nullptr, QuestRewards{.Title = "Patience"});
    while (PlaceInChain() != capsules || MyAvatar().Tutorial->State != Orvo::TutorialState::Closed) {
        EXPECT_FALSE(Spot("Quest Reward Widget/Child").Object()) << "the player couldn't press anything there";
        DoNextTutorialStep();
    }
    WaitForText("Patience");
    LeaveScreens();
}

TEST_F(TutorialsPlay, AWaitingQuestRewardDoesNotBlockTheNextTutorial) {
    constexpr int lastBefore = 3021, bread = 3023;
    StartAsNewcomer([=] {
        SetLevel(2);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed);
    });
    while (PlaceInChain() < bread) DoNextTutorialStep();
    // Unlike above, more tutorials follow here. The waiting reward must not keep them from
    // starting, so the place has to move beyond the bread.
    Screens::ShowQuestReward(nullptr, QuestRewards{.Title = "Patience"});
    FollowTutorials();
    EXPECT_GT(PlaceInChain(), bread);
}

TEST_F(TutorialsPlay, TheCrossingOpensDuringTheTutorialOfItsLevel) {
    constexpr int level = 13, lastBefore = 4017, crossing = 4018, parkBench = 50501;
    StartAsNewcomer([=] {
        SetLevel(level);
        Rules::Me().AvatarLevel->Exp = Row<Blueprint::UserLevel>(level)->Exp - 1;
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed);
    });
    WaitUntilCalm();
    LeaveScreens(); // the events shown at the login
    // The trees stand across the way uptown, so the crossing is closed as long as they are active.
    auto isClosed = [] { return GameManager->Scene->GetGroundDeco()->uptownTrees->Active(); };
    const Spot plot = Thing(IdentifierType::Farm);
    Choose(plot);
    Drag(ActionButtonID::FarmHarvest, plot);
    Tap("Level Up Widget/Ok");
    Tap(Thing(IdentifierType::FieldDeco, parkBench)); // the tutorial begins on the way there
    // The first round checks the trees and then kills the game; the second checks that they are
    // still there after the restart.
    for (bool killed : {true, false}) {
        DoNextTutorialStep();
        EXPECT_TRUE(isClosed()) << "\"Nobody has crossed these rails for years\"";
        if (killed) CutOff(killed);
    }
    FollowTutorials();
    EXPECT_FALSE(isClosed());
    EXPECT_EQ(PlaceInChain(), crossing);
    BringCameraTo({0, 0, -50});
    // The camera gets exactly as far as it was sent, so the part beyond the rails is no longer out
    // of its reach.
    EXPECT_EQ(GameManager->Scene->CameraController->GetLookAtPos().z, -50);
    // Puts the service back before the crossing's tutorial, so that the login would start it once
    // more. The refused save then stops it, which accounts for the single error expected below.
    RunOnService([=] { Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed); });
    service->Fail("TutorialSaveReq", Fault::Parse("BadTutorialState*1"));
    LogInAgain();
    WaitUntilCalm();
    LeaveScreens();
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_FALSE(isClosed()) << "otherwise it stays closed, because no tutorial opens it";
}

TEST_F(TutorialsPlay, ThePuzzlesLessonEndsAlthoughThePlayerIsDismissedFromTheGuild) {
    constexpr int level = 17, lastBefore = 4020, puzzle = 4021;
    StartAsNewcomer([=] {
        SetLevel(level);
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(lastBefore, Orvo::TutorialState::Closed);
    });
    while (!Spot("Puzzle Widget/Child").Object()) ASSERT_TRUE(DoNextTutorialStep());
    // This has to wait for the open puzzle, so that the screen is taken away in the middle of the
    // lesson.
    Jobs::RemoveLostGuild(); // closes the screen
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), puzzle);
}

TEST_F(TutorialsPlay, PierreExplainsTheFirstAquarium) {
    constexpr int firstGrade = 801;
    constexpr int64_t host = Rules::Neighbours[2];
    // Serves both towns, since Rules::Town() depends on who is acting: the player at the start,
    // and the host in ActAs. The building time ends now, so the aquarium can be completed at once.
    auto buildAnew = [] {
        auto& aquarium = *Rules::Town().Aquarium;
        aquarium.AquariumRef = firstGrade;
        aquarium.State = Orvo::AquariumState::WaitForBuild;
        aquarium.BuildAt = Rules::Now();
    };
    StartGrown(buildAnew);
    service->ActAs(host, host, buildAnew);
    Visit(host);
    // The host completes it while the player is visiting, so the player's client sees the change
    // without having caused it.
    service->HandleRequestFrom(host, host, *New<Orvo::AquariumCompleteReq>());
    WaitUntil(
        "it is built", [] { return Data().GetBuilding<AquariumData>()->BuildingState == Orvo::AquariumState::Normal; });
    WaitUntilCalm();
    EXPECT_EQ(State(), UIState::Normal) << "a friend's aquarium starts no tutorial";
    Visit(player);
    // Two seconds are enough for the tap on the house to come before the tutorial does.
    service->Fail("AquariumCompleteReq", Fault::Parse("late:2*1"));
    Tap(Thing(IdentifierType::Aquarium)); // completes it
    Tap(Thing(IdentifierType::House));    // the tutorial must not lead the player in there
    WaitFor(UIState::Tutorial);
    FollowTutorials();
    if (!Data().IsOutdoor()) { // after a cut in there, the player is free, and the tutorial continues outside
        EXPECT_GT(Setting("TUTORIAL_CUTS", 0), 0);
        Choose(Thing(IdentifierType::Warp));
        FollowTutorials(/*stepsBetweenCuts=*/0);
    }
    EXPECT_TRUE(Data().IsOutdoor());
    // The same call returns true for an aquarium whose tutorial hasn't been played.
    EXPECT_FALSE(CutsceneManager::Instance().StartTriggerTutorial("Aquarium", firstGrade)) << "it plays only once";
}

TEST_F(TutorialsPlay, TheTutorialOfANewLevelBeginsOutdoorsAfterTheOneInTheCraftShop) {
    GainLevelLate();
    Tap(Thing(IdentifierType::CraftShop)); // completes it before the new level arrives
    Choose("Level Up Widget/Ok");
    while (Data().IsOutdoor()) ASSERT_TRUE(DoNextTutorialStep());
    WaitFor(UIState::Tutorial);
    // The room's grid starts around (0, 0), so a player whose position was left outdoors would be
    // farther away than this.
    EXPECT_LT(DistanceTo(GridPos(0, 0)), 10) << "the player must be in the room";
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), guild);
}

TEST_F(TutorialsPlay, APlayerWhoGoesHomeBeforeATutorialBeginsArrivesInTheRoom) {
    GainLevelLate();
    // The save holds the tutorial back for nine seconds, long enough for the player to get through
    // the door first.
    service->Fail("TutorialSaveReq", Fault::Parse("late:9*1"));
    Choose("Level Up Widget/Ok");
    Tap(Thing(IdentifierType::House));
    Tap(ActionButtonID::BuildingEnter);
    WaitUntil("the player is at home", [] { return !Data().IsOutdoor() && State() == UIState::TransitionPost; });
    EXPECT_LT(DistanceTo(GridPos(0, 0)), 10);
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), guild);
}

TEST_F(TutorialsPlay, ANewLevelThatClosesTheMenuDoesNotBlockTheTutorial) {
    GainLevelLate();
    // The level's reward is late as well, so its screen comes up later, when the craft shop's
    // tutorial is already leading the player.
    service->Fail("LevelRewardCollectReq", Fault::Parse("late:2*1"));
    Tap(Thing(IdentifierType::CraftShop));
    WaitUntil("its tutorial begins", [] { return CutsceneManager::Instance().IsPlaying(); });
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), guild);
}

TEST_F(TutorialsPlay, ANewLevelsScreenCanBeClosedWhileATutorialBegins) {
    constexpr int house = 4001, level = 4;
    StartGrown([=, this] { // the player was cut off before they got the level's reward
        SetLevel(level);
        // A RewardLevel one below the level means that a reward is still due, so the login brings
        // up the screen for the new level just as the tutorial begins.
        --Rules::Me().AvatarLevel->RewardLevel;
        Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(house, Orvo::TutorialState::Add);
        service->Fail("LevelRewardCollectReq", Fault::Parse("late:1.2*1"));
    });
    Choose("Level Up Widget/Ok");
    WaitFor(UIState::Dialog);
    FollowTutorials();
}

TEST_F(TutorialsPlay, TheTutorialOfANewLevelBeginsOutdoorsAfterASkipAtTheDoor) {
    GainLevelLate();
    Tap(Thing(IdentifierType::CraftShop));
    Choose("Level Up Widget/Ok");
    Tap(Thing(IdentifierType::CraftShop));
    Tap(ActionButtonID::BuildingEnter);
    WaitFor(UIState::TransitionPre);
    // The skip comes while the door's transition is already running, when the player is neither
    // outdoors nor indoors.
    Tap("Tutorial Guide Widget/Skip");
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), guild);
}

TEST_F(TutorialsPlay, ATutorialThatBeginsOnTheWayToADoorKeepsThePlayerOutdoors) {
    GainLevelLate();
    Tap(Thing(IdentifierType::House));
    Tap(ActionButtonID::BuildingEnter);
    // The new level arrives on the way to the door. Closing its screen lets the guild's tutorial
    // begin before the player has gone in.
    Tap("Level Up Widget/Ok");
    FollowTutorials();
    EXPECT_EQ(PlaceInChain(), guild);
}

TEST_F(TutorialsPlay, EventsWaitForATutorialThatContinuesAfterTheLogin) {
    constexpr int firstGrade = 801;
    StartGrown([=] { Rules::Town().Aquarium->AquariumRef = firstGrade; });
    EXPECT_TRUE(CutsceneManager::Instance().StartTriggerTutorial("Aquarium", firstGrade));
    WaitFor(UIState::Tutorial);
    RunOnService([] { --Rules::Me().AvatarLevel->RewardLevel; });
    StartAgain(/*killed=*/true);
    // This has to come before Reconnect, because the login decides whether the events are due.
    Preferences::Delete("EventPopup_Time"); // it is the next day
    Reconnect();
    Choose("Level Up Widget/Ok"); // the tutorial and the events have both waited for this
    const Spot events = "Login Event Widget/Child";
    Play(5); // the player cheers first
    EXPECT_EQ(State(), UIState::Tutorial);
    EXPECT_FALSE(events.Object()) << "the player couldn't press anything there";
    // Ends the tutorial, after which nothing may hold the events back any longer.
    CutsceneManager::Instance().Skip();
    WaitUntil("the events are shown", [&] { return bool(events.Object()); });
    LeaveScreens();
}

TEST_F(TutorialsPlay, APlayerWhoWasInterruptedContinuesAtTheSameStep) {
    StartAsNewcomer();
    // Cuts the player off even without the setting. The first cut comes after six steps and kills
    // the game, because the patience becomes 7. If the tutorial is still the same, the next comes
    // after seven more and drops the connections.
    FollowTutorials(Setting("TUTORIAL_CUTS", 6));
    EXPECT_EQ(PlaceInChain(), 3999);
    EXPECT_EQ(Possessions(), afterFirstTutorials);
}

TEST_F(TutorialsPlay, APlayerWhoHasEverythingIsOnlyGreeted) {
    constexpr int arrival = 3011;
    // With Add this tutorial itself is played, although a grown town already has all that it asks
    // for.
    StartGrown([] { Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(arrival, Orvo::TutorialState::Add); });
    auto before = Possessions();
    int coins = MyAvatar().Money->Coin();
    service->Fail("FarmCropAddReq", Fault::Parse("late:4")); // each request is late, and sowing all plots takes several
    FollowTutorials();
    // Nothing may be built twice, and the coins may grow but not shrink, so the player has paid
    // for nothing.
    EXPECT_EQ(Possessions(), before);
    EXPECT_GE(MyAvatar().Money->Coin(), coins);
}

TEST_F(TutorialsPlay, MissingGoodsDoNotBlockATutorial) {
    StartAsNewcomer([] {
        // Pays out exactly what the player has, which leaves 0 coins. Together with the missing
        // silo, nothing can be bought or stored.
        Rules::Pay(Rules::Coin, Rules::Me().AvatarMoney->Coin);
        TakeSiloAway();
    });
    FollowTutorials();
    // The tutorials came to their end although the player has earned no level on the way.
    EXPECT_EQ(MyAvatar().Level, 1);
}
