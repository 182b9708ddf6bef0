// Quests of all kinds, and the shortcuts to their goals, from the finger to the service.
#include "app/startup/game_flow.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "core/config/game_config.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/input/input.h"
#include "features/fields/crop_seed_widget.h"
#include "features/quests/quest_manager.h"
#include "features/rewards/magnets/magnet.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/scene_helper.h"
#include "logged_events.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "protocol/ranch.h"
#include "protocol/specialty.h"
#include "records.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/specialty_maker_data.h"
#include "state/town/field_object_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/environment/sky_manager.h"
#include "world/objects/identity.h"
#include "world/pickups/flower_manager.h"

// Compares the client's quests with the service's, and plays main, side, event and term quests as
// well as the shortcuts that lead to their goals. The audit hands in the same labels and fields
// from both sides, so that they can be matched. The tests put the service into a certain state
// with the Be... helpers, act by finger, and read the outcome from the widgets, QuestManager and
// the stock. What RunOnService changes in the middle of a test is followed by LogInAgain, because
// that is where the client takes it over.
AUDIT(Quests) {
    auto& quests = QuestManager::Instance();
    auto& me = Rules::Me();
    // The fields have to be in the same order as in the service's call for this label. Whoever
    // adds a field has to add it on both sides.
    if (auto quest = quests.MainQuestData)
        audit.AddClientValues("main quest", quest->refId, quest->state, quest->value1, quest->value2, quest->value3);
    if (auto quest = me.MainQuest)
        audit.AddServiceValues(
            "main quest", quest->MainQuestRef, quest->State, quest->Value1, quest->Value2, quest->Value3);
    if (auto quest = quests.SideQuestData)
        audit.AddClientValues("side quest", quest->refId, quest->state, quest->value1);
    if (auto quest = me.SideQuest)
        audit.AddServiceValues("side quest", quest->SideQuestRef, quest->State, quest->Value1);
    for (auto& quest : quests.EventQuestDataList) audit.AddClientValues("event quest", quest->refId, quest->state);
    for (auto& quest : me.EventQuestList) audit.AddServiceValues("event quest", quest->EventQuestRef, quest->State);
    // The client's wrapper can exist without a quest inside, for instance between two term quests,
    // so both levels are tested before anything is read.
    if (auto quest = quests.TermQuestData ? quests.TermQuestData->TermQuest : nullptr)
        audit.AddClientValues("term quest", quest->TermQuestRef, quest->TermQuestStageRef, quest->StageState,
            quest->StageValue, quest->ExpireAt.ticks);
    if (auto quest = me.TermQuest)
        audit.AddServiceValues("term quest", quest->TermQuestRef, quest->TermQuestStageRef, quest->StageState,
            quest->StageValue, quest->ExpireAt.ticks);
    // A quest is locked while a request about it is under way. Once everything has settled, none
    // may be left in that state. The term quest isn't part of Quests() and is added as 0 or 1.
    auto locked = std::ranges::count_if(quests.Quests(), [](auto& quest) { return quest->IsLocked(); });
    audit.Compare("locked quests", locked + (quests.TermQuestData && quests.TermQuestData->IsLocked()), 0);
}

namespace {
class QuestsPlay : public PlayTest {
protected:
    // These numbers are references to rows of the game's tables, so they have to change along with
    // those rows.
    static constexpr int James = 1000, Pierre = 1053, Wiz = 2001, Hazel = 2004;
    static constexpr int Wheat = 20101, Corn = 20102, Milk = 20111, Bread = 20120, CornBread = 20301, Armchair = 80013;
    static constexpr int BestSeat = 23012, Cart = 55001, HenYard = 1007, Hen = 5954;
    static constexpr int Lunch = 20005, HayCart = 20010, Apples = 20013, LanternFair = 20020;
    // Spots are looked up at each use, so they can be created before the widgets exist and still
    // tell later whether a slot is shown or hidden.
    const Spot mainSlot = "Quest Widget/Main", sideSlot = "Quest Widget/Side", termSlot = "Quest Widget/Term";
    // Slots of event quests are named after the quest's reference. This is the same 22000 that
    // BeAskedFor uses.
    const Spot eventSlot = "Quest Widget/22000";

    static QuestManager& Quests() { return QuestManager::Instance(); }
    // Coins and crystals need no reference, hence the default of 0; goods and furniture do.
    static int Owned(TItemType type, int ref = 0) { return TItem{type, ref}.OwnedCount(); }
    static bool BearsMark(int npc) {
        return bool(NPCManager::Instance().GetNPC(npc)->Get<CharacterWidgetHolder>()->GetUI3D(CharacterUI3D::QuestCue));
    }
    static bool IsShown(Spot spot) { return bool(spot.Object()); }
    // Returns InvalidID when nothing is selected, so the tests can compare the result directly
    // without looking for a target first.
    static InstanceID Selected() {
        auto target = UIManager::Instance().GetSelectedTarget();
        return target ? target->Get<Identity>()->ID() : InstanceID::InvalidID;
    }

    void PayCrystals(Spot button) { // the second tap confirms
        Tap(button);
        Choose(button);
    }
    // Waits for the words first and for calm afterwards. The other way round, the calm before the
    // dialog opens would already be enough.
    void Hear(const std::string& words) {
        WaitUntil("somebody says: " + words, [=] { return IsTextShown(words); });
        WaitUntilCalm();
    }
    // Touches the mark above the head if there is one, and otherwise the person. Then it presses
    // the button for the given topic and waits for the expected words, so a talk about the wrong
    // quest fails right here.
    void SpeakWith(int npc, const std::string& words, ActionButtonID about = ActionButtonID::QuestTalk) {
        const Spot person = Thing(IdentifierType::Npc, npc);
        Choose(BearsMark(npc) ? Beside(person, "_Exclam") : person); // the button may appear under the finger
        Tap(about);
        Hear(words);
    }

    // ---- changing the service's state
    static void BeOnQuest(int ref, Orvo::MainQuestState state) {
        // The level follows from the quest's own row. A test that needs a different one has to set
        // it after this call, or it would be overwritten.
        SetLevel(Row<Blueprint::MainQuest>(ref)->LevLimit);
        Rules::Me().MainQuest = Rules::Make<Orvo::MainQuest>(ref, state);
    }
    // The order is for 4 pieces of the given goods. A positive minutesAgo moves the quest's start
    // into the past, which brings the end of the trader's stay closer.
    static void BeAskedFor(int goods, Orvo::EventQuestState state, int minutesAgo = 0) {
        auto quest = Rules::Make<Orvo::EventQuest>(22000, state, Rules::Now() - Minutes(minutesAgo));
        Rules::Add(Rules::Me().EventQuestList, quest)->NpcOrder = Rules::Make<Orvo::NpcOrder>(goods, 4);
    }
    // The quest itself is taken from the group of the stage's row, so a stage is all that a test
    // has to name. This builds a new TermQuest, so a different StageState has to be set after it.
    static void BeAtStage(int stageRef, int minutesLeft) {
        Rules::Me().TermQuest = Rules::Make<Orvo::TermQuest>(Row<Blueprint::TermQuestStage>(stageRef)->Group,
            Orvo::TermQuestState::Accepted, Rules::Now() + Minutes(minutesLeft), 0, stageRef);
    }
};
}

// ---- main and side quests

TEST_F(QuestsPlay, TheFirstQuestIsAcceptedFollowedAndCollected) {
    Start();
    EXPECT_TRUE(BearsMark(Wiz) && !BearsMark(James));
    // The widget may not exist yet, and it may exist without being unfolded. The arrow counts only
    // if both are settled.
    auto isPointedAt = [] {
        auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget);
        return arrow && arrow->IsExpanded();
    };
    WaitUntil("an arrow tells a newcomer where to begin", isPointedAt, /*seconds=*/8);
    Play(1);
    CheckScreen("where to begin");
    Choose(mainSlot);
    EXPECT_FALSE(isPointedAt());
    CheckScreen("Wiz has a quest");
    Tap(ActionButtonID::QuestTalk);
    Hear("Bring in your wheat");
    CheckScreen("his offer");
    Tap(Labelled("Accept"));
    // Checked directly after the tap, while the request is still on its way. The lock keeps the
    // quest from being accepted a second time and has to be gone once the response is there.
    EXPECT_TRUE(Quests().MainQuestData->IsLocked());
    WaitUntilCalm();
    WaitForText("0/6");
    CheckScreen("the steps");
    EXPECT_FALSE(BearsMark(Wiz));

    auto plot = [](int no) { return Spot(InstanceID{IdentifierType::Farm, no}); };
    Choose(Labelled("Go"));
    EXPECT_EQ(Selected(), (InstanceID{IdentifierType::Farm, 1}));
    // One stroke over three plots is enough for the 6 wheat of the first step, after which the
    // quest moves on to its second action.
    Drag(ActionButtonID::FarmHarvest, {plot(1), plot(2), plot(3)});
    WaitUntil("the harvest counts", [] { return Quests().MainQuestData->currentActionId == 2; });
    WaitUntil("the work is done", [] { return UIManager::Instance().IsBasicState(); });
    // The next step has to come back from the service with "0/3", which shows that the first one
    // was saved there and not just counted on the device.
    LogInAgain();

    const int crystals = Owned(TItemType::Crystal), coins = Owned(TItemType::Coin);
    Choose(mainSlot);
    WaitForText("0/3");
    // The response is held back so that the third and fourth taps fall into the time before it.
    // The crystals must go down by 3 once, not again for each further tap.
    service->Fail("MainQuestSkipReq", Fault::Parse("late:2*1"));
    // The first tap asks, the second one pays, and then the button is locked.
    for (int taps = 0; taps < 4; ++taps) Tap("Quest Info Widget/2/Skip/Button");
    WaitUntilCalm();
    EXPECT_EQ(Owned(TItemType::Crystal), crystals - 3);
    Choose("Quest Info Widget/Complete");
    WaitForText(R"(Rewards for "A Golden Welcome")");
    CheckScreen("the reward");
    Choose(Labelled("Collect"));
    EXPECT_EQ(Owned(TItemType::Coin), coins + 30);
    EXPECT_EQ(Quests().MainQuestRef(), 20001);
    EXPECT_TRUE(BearsMark(Wiz) && IsShown("Quest Widget/Main/New"));
}

// Follows a quest through its news alone: progress, the next step, and the way to the reward,
// without opening the list of quests in between.
TEST_F(QuestsPlay, QuestNewsShowProgressTheNextStepAndTheReward) {
    Start([] {
        BeOnQuest(20000, Orvo::MainQuestState::Opened);
        // Comes after BeOnQuest, which has just set the level to the one that the quest asks for.
        SetLevel(3);
        Rules::Gain(Corn, 3);
    });
    // The lambda is called on the spot, so this is the list itself and not a function. The same
    // three plots are harvested and then sown with the 3 corn from the start.
    auto plots = [] {
        std::vector<Spot> spots;
        for (int no : {1, 2, 3}) spots.push_back(InstanceID{IdentifierType::Farm, no});
        return spots;
    }();
    Choose(plots[0]);
    Drag(ActionButtonID::FarmHarvest, plots);
    WaitForText("Harvest wheat");
    WaitForText("Sow corn");
    CheckScreen("what comes next");
    Choose(plots[0]);
    Drag(WidgetManager::Instance().Get<CropSeedWidget>()->GetButton(Corn), plots);
    WaitForText("Your reward is ready");
    Choose("Quest News Widget/Child");
    WaitForText("Well done!");
    // Keeps the widget's address. Choosing the slot again must bring up the same object and not a
    // second window above it.
    auto reward = WidgetManager::Instance().GetWidget("Quest Reward Widget");
    Choose(mainSlot);
    EXPECT_EQ(WidgetManager::Instance().GetWidget("Quest Reward Widget"), reward) << "it is already open";
    WaitUntil("the news has disappeared", [] { return !IsShown("Quest News Widget/Child"); });
    Choose(Labelled("Collect"));
    EXPECT_EQ(Quests().MainQuestRef(), 20001);
}

TEST_F(QuestsPlay, QuestNewsCountWhatHasJustBeenPlaced) {
    Start([] { BeOnQuest(/*own 12 plots*/ 20007, Orvo::MainQuestState::Opened); });
    Choose(mainSlot);
    // Four taps over about a second reach the catalogue while it opens. They must not be taken for
    // a touch that closes it again.
    Tap(Labelled("Go"), /*times=*/4, /*secondsApart=*/0.33f);
    WaitUntilCalm();
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady) << "further taps don't close the catalogue";
    Choose("PropSelect Widget/Close");
    DragFromCatalogue(CatalogueTab::FarmTree, /*plot*/ 1009, {-30, 27});
    Tap("MoveOutdoor Widget/Place");
    // The first new plot makes it 7 of 12, so the player began with 6. The loop then places the
    // 8th to the 12th, five in all.
    WaitForText("7/12");
    for (int plots = 7; plots < 12; ++plots) Choose("MoveOutdoor Widget/Place");
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady) << "there are enough, so no other one is in hand";
    Choose("PropSelect Widget/Close");
}

// The same talk is first refused and then answered late. After the refusal the quest has to be
// open as before; after the late answer the reward has to come up, even though other screens were
// opened in the meantime.
TEST_F(QuestsPlay, ATalkCompletesAQuestUnlessItIsRefused) {
    Start([] {
        BeOnQuest(20001, Orvo::MainQuestState::Opened);
        BeAtStage(23002, /*minutesLeft=*/600);
    });
    Choose(mainSlot);
    Choose(Labelled("Go"));
    service->Fail("MainQuestNpcTalkReq", Fault::Parse("BadNpcRef"));
    Tap(ActionButtonID::QuestTalk);
    Hear("Lantern Fair");
    Choose(Labelled("OK"));
    // The client has shown the words already, but only the service's consent may complete the
    // quest.
    EXPECT_TRUE(Quests().MainQuestData->IsOpened());
    EXPECT_EQ(TakeErrors().size(), 1u) << "the warning";

    service->Fail("MainQuestNpcTalkReq", Fault::Parse("late:1"));
    SpeakWith(James, "Lantern Fair");
    Tap("Dialog Widget/Frame");
    Choose(termSlot); // the reward is offered again after this screen, unless the player has collected it
    Choose(mainSlot);
    WaitForText("Well done!");
    // Leaving the reward with Back collects it as well, since the next quest is there afterwards.
    Back();
    WaitUntilCalm();
    EXPECT_EQ(Quests().MainQuestRef(), 20002);
}

// The slot's shortcut changes its goal with the player's stock: without bread it leads to where
// bread is made, and with enough of it back to the person who asked.
TEST_F(QuestsPlay, TheShortcutLeadsToMissingGoodsAndThenToTheNpc) {
    Start([] {
        BeOnQuest(Lunch, Orvo::MainQuestState::Add);
        // One crystal less than the price of 8, so that skipping has to open the shop and leave
        // the 7 untouched.
        Rules::Me().AvatarMoney->Crystal = 7;
    });
    SpeakWith(Pierre, "forgot to eat");
    Tap("Dialog Widget/Frame", /*times=*/2);
    WaitForText("Bread × 2");
    CheckScreen("what he asks for");
    Choose(Labelled("Accept"));
    Choose("Quest Info Widget/1/Skip/Button");
    EXPECT_EQ(Owned(TItemType::Crystal), 7) << "it costs 8";
    Choose("Multi Shop Widget/Close");

    Choose(mainSlot);
    Choose(Labelled("Go"));
    WaitUntil(
        "an arrow points at the bakery", [] { return WidgetManager::Instance().IsActive(ArrowWidget::OnWidget); });
    // The player has no bakery yet, so the way to bread begins at its card in the catalogue.
    EXPECT_TRUE(IsShown(CatalogueCardOf(1012)));
    CheckScreen("the way to bread");
    Back();
    // Talking to him without the goods gives different words and a way out, and the quest goes on.
    SpeakWith(Pierre, "Two loaves would do");
    Choose(Labelled("I'll be back"));

    // One more than he asks for. After 2 of the 3 are handed over, 1 must be left.
    RunOnService([] { Rules::Gain(Bread, 3); });
    LogInAgain();
    EXPECT_FALSE(IsShown("Quest News Widget/Child")) << "goods that are held at the login aren't news";
    EXPECT_TRUE(IsShown("Quest Widget/Main/Action"));
    Choose(mainSlot);
    WaitForText("You have 3");
    CheckScreen("he has them");
    Choose(Labelled("Go"));
    Tap(ActionButtonID::QuestTalk);
    Hear("Still warm!");
    CheckScreen("handing over");
    Tap(Labelled("Hand over"));
    Hear("And this shelf");
    EXPECT_EQ(Owned(TItemType::Stuff, Bread), 1);
    Choose("Dialog Widget/2_End");
    WaitForText("Well done!");
    Back();
    WaitUntilCalm();
    EXPECT_EQ(Quests().MainQuestData->state, Orvo::MainQuestState::Closed);
    EXPECT_FALSE(IsShown(mainSlot)) << "the next one waits for level 3";
}

// The slot's action sign must wait until the goods are all that is needed. It is there to draw
// attention, so it has to vanish for good once the quest has been opened.
TEST_F(QuestsPlay, GoodsInStockCanBeHandedOverAtOnce) {
    Start([] {
        BeOnQuest(Apples, Orvo::MainQuestState::Opened);
        // The fruit for the later step is there from the start, but the first step is still open.
        // Paying for that one makes the stock count at once.
        Rules::Gain(20201, 2);
    });
    Choose(mainSlot);
    EXPECT_FALSE(IsShown("Quest Widget/Main/Action"));
    PayCrystals("Quest Info Widget/1/Skip/Button");
    EXPECT_TRUE(IsShown("Quest Widget/Main/Action"));
    Back();
    Choose(mainSlot);
    EXPECT_FALSE(IsShown("Quest Widget/Main/Action")) << "the player has seen it";
    Back();
    // Pretends that there is news about the quests, which makes the list refresh itself. The sign
    // must not return just because of that.
    Quests().isUpdated = true;
    WaitUntilCalm();
    EXPECT_FALSE(IsShown("Quest Widget/Main/Action")) << "nor does it come back with the next news";
}

// A list that the player has closed stays closed while a quest is merely in progress. A new offer
// and a finished quest are the two states that bring it back.
TEST_F(QuestsPlay, AHiddenQuestListReappearsOnlyForNews) {
    constexpr float longEnoughForAnyHint = 40; // seconds
    Start([] { BeOnQuest(20001, Orvo::MainQuestState::Opened); });
    Tap("Quest Widget/Close");
    Play(longEnoughForAnyHint);
    EXPECT_FALSE(IsShown(mainSlot)) << "the quest is only in progress";

    for (auto news : {Orvo::MainQuestState::Add, Orvo::MainQuestState::WaitForClose}) {
        RunOnService([=] { BeOnQuest(20001, news); });
        LogInAgain();
        Tap("Quest Widget/Close");
        // The list has to be gone first. Otherwise the next wait could be met by a list that had
        // not been hidden at all.
        WaitUntil("the list is hidden", [this] { return !IsShown(mainSlot); });
        WaitUntil("an arrow points at the quest", [this] {
            auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget);
            // An arrow on some other widget wouldn't do: it has to be unfolded and to point at the
            // slot that has just come back.
            return IsShown(mainSlot) && arrow && arrow->IsExpanded() && arrow->Target() == mainSlot.Object();
        });
        CheckScreen("it has come back");
    }
}

TEST_F(QuestsPlay, TheLastQuestGathersTheTownsfolkAndEndsWithFireworks) {
    // Near enough means less than 3 units from the middle of the square.
    auto isOnTheSquare = [](int npc) {
        return Length(NPCManager::Instance().GetNPC(npc)->object->WorldPosition() - Vec3{-27, 0, -5}) < 3;
    };
    Start([] { BeOnQuest(LanternFair, Orvo::MainQuestState::WaitForClose); });
    for (int npc : {James, Pierre, Wiz}) EXPECT_TRUE(isOnTheSquare(npc)) << npc;
    // Moves James away after the gathering has been checked. He has to be fetched back for the
    // movie, which the second check of all three proves.
    NTAgentHelper::SetPosition(NTAgentHelper::GetAgent(James), {-17, -17});
    Choose(mainSlot);
    Tap(Labelled("Collect"));
    WaitUntil("the movie plays", [] { return UIManager::Instance().IsCinematicMode(); });
    WaitUntil("the fireworks begin", [] { return FindInScene("FX_FireWork_01_8b8"); });
    EXPECT_FALSE(WidgetManager::Instance().GetUIRoot()->object->GetInChildren<Magnet>())
        << "the reward would cover the fireworks";
    // The speaker is a bare object that isn't in the movie's picture. Its bubble must stay hidden
    // although it has been asked to last 5 seconds.
    auto guest = SceneObject::Create("Guest");
    WidgetManager::Instance().SayBubble(guest, "Hmm...", Pivot::Bottom, {}, /*timeOut=*/5, Color());
    Play(1);
    EXPECT_FALSE(IsTextShown("Hmm...")) << "the guest is outside the picture";
    looksForFaults = false; // the button that the reward has flown to waits beyond the screen's edge
    CheckScreen("the fireworks");
    looksForFaults = true;
    EXPECT_TRUE(SkyManager::Instance().IsNight());
    for (int npc : {James, Pierre, Wiz}) EXPECT_TRUE(isOnTheSquare(npc)) << npc;
    WaitUntilCalm();
    EXPECT_EQ(Quests().MainQuestData->state, Orvo::MainQuestState::Closed);
    // Going into the house and out again loads the surroundings anew. The night belongs to the
    // fair and has to survive that, until it ends by itself within the two minutes allowed below.
    Enter(Thing(IdentifierType::House));
    Choose(Thing(IdentifierType::Warp));
    EXPECT_TRUE(SkyManager::Instance().IsNight()) << "the fair isn't over";
    WaitUntil("it is day again", [] { return !SkyManager::Instance().IsNight(); }, /*seconds=*/120);
}

// The fair takes place outdoors, so collecting the reward indoors has to take the player out
// first.
TEST_F(QuestsPlay, CollectingTheLastRewardAtHomeLeadsOutToTheFireworks) {
    constexpr int windmillHills = 2;
    Start([] {
        BeOnQuest(LanternFair, Orvo::MainQuestState::WaitForClose);
        // The second area has to belong to the town already, since the test moves there at the
        // end.
        Rules::MyTown().TownRefList.push_back(windmillHills);
    });
    Enter(Thing(IdentifierType::House));
    ASSERT_TRUE(Data().IsInHome());
    Choose(mainSlot);
    Tap(Labelled("Collect"));
    WaitUntil("the fireworks begin", [] { return FindInScene("FX_LanternFair"); });
    EXPECT_TRUE(Data().IsOutdoor());
    WaitUntilCalm();
    // The decoration stays after the movie is over, and therefore has to be removed when the
    // player changes to the other area.
    EXPECT_TRUE(FindInScene("FX_LanternFair"));
    SceneHelper::LeaveTown(Data().Town->ID, windmillHills);
    WaitUntilCalm();
    EXPECT_EQ(Data().Town->TownRefID, windmillHills);
    EXPECT_FALSE(FindInScene("FX_LanternFair")) << "the fair is on the square of another area";
}

TEST_F(QuestsPlay, SittingOnTheHayCartCounts) {
    // Sets the quest directly because BeOnQuest would also change the level of the grown town.
    StartGrown([] { Rules::Me().MainQuest = Rules::Make<Orvo::MainQuest>(HayCart, Orvo::MainQuestState::Opened); });
    Tap(Thing(IdentifierType::Facility, 55001));
    WaitUntil("the ride counts", [] { return Quests().MainQuestData->IsClosable(); });
    WaitUntilCalm();
    EXPECT_TRUE(IsShown("Quest Widget/Main/Complete"));
}

// Side quests are offered by phone, while a person standing in the town speaks face to face.
// Accepting one also counts what the player has owned all along.
TEST_F(QuestsPlay, ASideQuestComesByPhoneAndCountsWhatAlreadyExists) {
    StartGrown([] { Rules::Me().SideQuest = Rules::Make<Orvo::SideQuest>(21001, Orvo::SideQuestState::Add); });
    const int coins = Owned(TItemType::Coin);
    Tap(sideSlot);
    Hear("my hammock");
    EXPECT_TRUE(IsShown("Dialog Widget/Phone"));
    CheckScreen("the call");
    Choose(Labelled("Accept"));
    // There is no step in between: the hammock is in the town already, so the quest can be
    // completed directly after it is accepted.
    Choose("Quest Info Widget/Complete");
    Choose(Labelled("Collect"));
    EXPECT_EQ(Owned(TItemType::Coin), coins + 400);
    EXPECT_EQ(Quests().SideQuestData->refId, 21005) << "at this level, the bets in between are skipped";
    Tap(sideSlot);
    Choose(Labelled("Accept"));
    Choose(Labelled("Go"));
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady) << "there is a dairy, but another one is needed";
    Choose("PropSelect Widget/Close");

    SpeakWith(Pierre, "Psst!", ActionButtonID::TermQuestTalk);
    EXPECT_FALSE(IsShown("Dialog Widget/Phone")) << "Pierre stands in front of the player";
    Back();

    RunOnService([] {
        Rules::Me().SideQuest = Rules::Make<Orvo::SideQuest>(/*own 8 hens*/ 21003, Orvo::SideQuestState::Opened);
        // The yard is looked up by its kind, and the new hen gets that yard's number. This one hen
        // fills the yard, so the shortcut has to offer another yard before it can offer hens.
        auto yard = Rules::Find(Rules::MyTown().RanchList, &Orvo::Ranch::RanchRef, HenYard);
        Rules::Add(yard->LivestockList, Rules::Make<Orvo::Livestock>(100, Hen, DateTime(), yard->RanchNo));
    });
    LogInAgain();
    Choose(sideSlot);
    Tap(Labelled("Go"));
    auto isPointedAt = [](Spot card) {
        auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget);
        // Without the test in the middle, an arrow without a target would equal a card that isn't
        // there, because both would be null.
        return arrow && arrow->Target() && arrow->Target() == card.Object();
    };
    WaitUntil("an arrow points at another yard", [=] { return isPointedAt(CatalogueCardOf(HenYard)); });
    // With the yard full, a hen dragged from the catalogue finds no room, and the message says
    // what is missing.
    Drag(CatalogueCardOf(Hen), GridPos(-25, 14));
    WaitForText("It needs a Hen Yard with room for it.");
    Choose("PropSelect Widget/Close");
}

// Slots stay usable while another screen is open. Each choice has to replace the screen before it,
// whichever of the three quests it belongs to.
TEST_F(QuestsPlay, AQuestSlotWorksBesideAnOpenScreen) {
    Start([] {
        BeOnQuest(HayCart, Orvo::MainQuestState::Opened);
        Rules::Me().SideQuest = Rules::Make<Orvo::SideQuest>(21000, Orvo::SideQuestState::WaitForClose);
        BeAtStage(23002, /*minutesLeft=*/600);
    });
    Choose(termSlot);
    Choose(mainSlot);
    WaitForText("The Hay Cart");
    Choose(sideSlot);
    WaitForText(R"(Rewards for "Zodu's First Bet")");
    Choose(Labelled("Collect"));

    // Turns the running quest back into an offer, so that its slot leads to the person who makes
    // it and not to the list of stages.
    RunOnService([] { Rules::Me().TermQuest->QuestState = Orvo::TermQuestState::Add; });
    LogInAgain();
    Choose(mainSlot);
    Choose(termSlot);
    Tap(ActionButtonID::TermQuestTalk);
    Hear("Psst!");
    Back();

    RunOnService([] {
        BeAtStage(23005, /*minutesLeft=*/600);
        Rules::Me().TermQuest->StageState = Orvo::TermQuestStageState::WaitForReward;
    });
    LogInAgain();
    Choose(termSlot);
    // The reward is asked for, and the player is already looking at another quest when the
    // response comes. Choosing Collect after coming back must not show the same rewards a second
    // time.
    service->Fail("TermQuestStageRewardCollectReq", Fault::Parse("late:1*1"));
    Tap(Labelled("Collect"));
    Choose(mainSlot);
    Choose(termSlot);
    Choose(Labelled("Collect"));
    EXPECT_FALSE(IsTextShown("Rewards for")) << "the player already has them";
}

// Both responses are delayed until the player is on the way to a neighbour. The rewards have to
// wait there, and be on offer again after the return.
TEST_F(QuestsPlay, RewardsAreNotOfferedInAnotherTown) {
    Start([] {
        BeOnQuest(20001, Orvo::MainQuestState::Opened);
        // Comes after BeOnQuest so that this level remains.
        SetLevel(3); // the reward leads to the level of the order board
        BeAtStage(23005, /*minutesLeft=*/600);
        Rules::Me().TermQuest->StageState = Orvo::TermQuestStageState::WaitForReward;
    });
    service->Fail("MainQuestNpcTalkReq", Fault::Parse("late:1"));
    SpeakWith(James, "Lantern Fair");
    Tap("Dialog Widget/Frame");
    Choose(termSlot);
    service->Fail("TermQuestStageRewardCollectReq", Fault::Parse("late:1"));
    Tap(Labelled("Collect"));
    Visit(Rules::Neighbours[0]);
    EXPECT_FALSE(IsTextShown("Well done!")) << "they can only be collected at home";
    WaitForText("Level up!");
    LeaveScreens();
    EXPECT_FALSE(IsTextShown("not possible in this town")) << "as if the player had asked for orders";
    Visit(player);
    EXPECT_TRUE(IsShown("Quest Widget/Main/Complete") && IsShown("Quest Widget/Term/Complete"));
}

// Neither the people nor the facilities of the main area are here. Quests therefore come by phone,
// and shortcuts point at the button that leads back to the other areas.
TEST_F(QuestsPlay, InTheHillsQuestsComeByPhoneAndShortcutsLeadHome) {
    StartGrown([] {
        Rules::Earn(Rules::Coin, 20000);
        Rules::Me().MainQuest = Rules::Make<Orvo::MainQuest>(HayCart, Orvo::MainQuestState::Add);
    });
    // The response is held back by 5, so that the player can leave the list of towns and ask for
    // the same one again before it arrives.
    service->Fail("TownAddReq", Fault::Parse("late:5*1"));
    for (int time : {1, 2}) { // the second time, the first response hasn't arrived yet
        Tap("Main HUD Widget/MultiTown");
        Tap("Main HUD Widget/Towns/Plus");
        Tap("TownWidget/Slots/0/add");
        if (time == 1) Back();
    }
    Tap("TownWidget/Slots/0/switch");
    WaitUntil("the hills are loaded", [] { return !DataManager::Instance().Town->IsMainArea(); });
    WaitUntilCalm();

    Tap(mainSlot);
    WaitUntil("the phone rings", [] { return IsShown("Dialog Widget/Phone"); });
    Choose(Labelled("Accept"));
    EXPECT_TRUE(Quests().MainQuestData->IsOpened());
    Back();
    auto& widgets = WidgetManager::Instance();
    // The number of lines in the dialog isn't fixed here, so the loop below goes on until the
    // dialog has closed.
    Choose("Quest Widget/Attraction");
    while (State() == UIState::Dialog) Choose("Dialog Widget/Frame");
    Choose(Labelled("Show me"));
    EXPECT_TRUE(widgets.IsActive(ArrowWidget::OnWidget)) << "at the button of the towns";
    // Removes the arrow of the shortcut before, so that the next check can be met only by a new
    // one.
    widgets.Hide(ArrowWidget::OnWidget);
    EXPECT_TRUE(ShortCutHelper::Stuff(Wheat, /*dryRun=*/false));
    EXPECT_TRUE(widgets.IsActive(ArrowWidget::OnWidget));
}

// ---- event quests

TEST_F(QuestsPlay, TheTraderArrivesIsSuppliedAndLeaves) {
    StartAtLevel(8, [] {
        // The trader chooses her goods herself. Having 5 of everything that she could ask for
        // covers an order of 4, whichever it is.
        for (auto [id, goods] : Table<Blueprint::Stuff>())
            if (goods->NpcOrderCoin > 0) Rules::Gain(id, 5);
    });
    Choose(sideSlot); // the trader is requested only after the player has done something
    Choose(Labelled("Accept"));
    Back();
    WaitUntil("the trader arrives", [] { return NPCManager::Instance().GetNPC(Hazel) && BearsMark(Hazel); });
    // Kept because the quest has left the list by the time the goods and the coins are compared.
    const auto order = Quests().EventQuestDataList.at(0)->npcOrder;
    const int coins = Owned(TItemType::Coin), held = Owned(TItemType::Stuff, order->ItemRef);
    Choose(eventSlot);
    CheckScreen("three quests");
    const Vec2 place = NPCManager::Instance().GetNPC(Hazel)->currentPosition;
    Play(15);
    EXPECT_EQ(NPCManager::Instance().GetNPC(Hazel)->currentPosition, place) << "she waits for the player who chose her";
    FullGameTest::Skip(Hours(2.8)); // her stay is nearly over
    Tap(ActionButtonID::QuestTalk);
    Hear("twice the usual price");
    Choose("Dialog Widget/1_Next");
    Choose(Labelled("Accept"));
    Back();
    // Together with the hours before, this goes well beyond her usual stay. Accepting the order
    // has to keep her here until the goods are handed over.
    SkipTime(Hours(2.5));
    Play(15);
    ASSERT_TRUE(IsShown(eventSlot)) << "she waits for the goods";
    Choose(eventSlot);
    Choose(Labelled("Go"));
    Tap(ActionButtonID::QuestTalk);
    Hear("Shall we shake on it?");
    Choose(Labelled("Hand over"));
    Choose(Labelled("Collect"));
    EXPECT_EQ(Owned(TItemType::Stuff, order->ItemRef), held - 4);
    // The price is paid for each of the 4 pieces, from the row of the goods that were ordered.
    EXPECT_EQ(Owned(TItemType::Coin), coins + 4 * Row<Blueprint::Stuff>(order->ItemRef)->NpcOrderCoin);
    EXPECT_FALSE(IsShown(eventSlot));
    WaitUntil("she has left", [] { return !NPCManager::Instance().GetNPC(Hazel); });

    SkipTime(Hours(2.1));
    WaitUntil("she is back", [] { return BearsMark(Hazel); });
    // The two skips add up to 3.1 hours, which is longer than she stays if nobody accepts her
    // order.
    for (double hours : {2.1, 1.0}) SkipTime(Hours(hours));
    WaitUntil("she leaves without an order", [] { return !NPCManager::Instance().GetNPC(Hazel); });

    // The same coming and going, but with the player indoors. Her quest has to come and end
    // without her being seen, and nobody may be left standing outside.
    Enter(Thing(IdentifierType::House));
    SkipTime(Hours(2.1));
    WaitUntil("she has come", [] { return !Quests().EventQuestDataList.empty(); });
    for (double hours : {2.1, 1.0}) SkipTime(Hours(hours));
    WaitUntil("her time is up", [] { return Quests().EventQuestDataList.empty(); });
    Choose(Thing(IdentifierType::Warp));
    EXPECT_FALSE(NPCManager::Instance().GetNPC(Hazel)) << "she has left before the player came out";
}

// Wheat is its own seed. Giving away the last of it with no crop in the ground would leave nothing
// to sow, so the player is asked first.
TEST_F(QuestsPlay, AsksBeforeTheLastSeedsAreHandedOver) {
    Start([] {
        BeAskedFor(Wheat, Orvo::EventQuestState::Opened);
        // Spends all but 4, exactly what the order needs. With every plot emptied below, the
        // handover would leave neither seeds nor a harvest to come.
        Rules::Spend(Wheat, Rules::OwnedCount(Rules::Stock::Stuff, Wheat) - 4);
        for (auto& plot : Rules::Town().FarmList) plot->CropRef = 0;
    });
    SpeakWith(Hazel, "Shall we shake on it?");
    Choose(Labelled("Hand over"));
    WaitForText("last seeds");
    // Declining leads back to the offer with all 4 still in stock. The second time the question is
    // answered with yes, and the stock falls to 0.
    Choose("Crop Seed Confirm Widget/No");
    WaitForText("Shall we shake on it?");
    EXPECT_EQ(Owned(TItemType::Stuff, Wheat), 4);
    Choose(Labelled("Hand over"));
    Choose("Crop Seed Confirm Widget/Yes");
    Choose(Labelled("Collect"));
    EXPECT_EQ(Owned(TItemType::Stuff, Wheat), 0);
}

// Three ways for an order to end without a reward: the player gives it up, her time runs out while
// she speaks, or the service says that it is too late.
TEST_F(QuestsPlay, AnEventQuestIsGivenUpOrRunsOutOfTime) {
    Start([] { BeAskedFor(Milk, Orvo::EventQuestState::Opened); });
    Choose(eventSlot);
    Choose(Labelled("Give up"));
    Choose("Question Widget/No");
    EXPECT_EQ(Quests().EventQuestDataList.size(), 1u);
    Choose(Labelled("Give up"));
    Choose("Question Widget/Yes");
    EXPECT_FALSE(IsShown(eventSlot));
    EXPECT_EQ(Faults(), Texts{});

    // She has been there for 170 minutes. The 15 that pass during the talk make it 185, so the
    // offer has ended when the player accepts it.
    RunOnService([] { BeAskedFor(Milk, Orvo::EventQuestState::Add, /*minutesAgo=*/170); });
    LogInAgain();
    SpeakWith(Hazel, "twice the usual price");
    FullGameTest::Skip(Minutes(15)); // while she speaks, her stay ends
    Choose("Dialog Widget/1_Next");
    // Has to be switched on before the events are collected, or the removal wouldn't be among
    // them.
    GameConfig::Logging->UserLogToHub = true;
    LoggedEvents events;
    Choose(Labelled("Accept"));
    EXPECT_FALSE(IsShown(eventSlot));
    EXPECT_EQ(events.Take().at(0), "EventQuestRemoved SourceRef:EventQuestClose,QuestRef:22000");

    RunOnService([] { BeAskedFor(Milk, Orvo::EventQuestState::WaitForClose); });
    LogInAgain();
    service->Fail("EventQuestCloseReq", Fault::Parse("EventQuestTimeUp"));
    Choose(eventSlot);
    Choose(Labelled("Collect"));
    EXPECT_FALSE(IsShown(eventSlot)) << "otherwise each tap would offer the lost reward again";
    // Because the refusal was only pretended, the service still has the quest.
    service->ActAs(player, player, [] { Rules::Me().EventQuestList.clear(); });
}

// The mark over an NPC's head has to go away by itself when the time of the request is up, without
// the player doing anything.
TEST_F(QuestsPlay, AnOfferThatHasRunOutLeavesNoMark) {
    constexpr int timeOrderLevel = 19;
    StartAtLevel(timeOrderLevel,
        [] { Rules::Me().MainQuest = Rules::Make<Orvo::MainQuest>(HayCart, Orvo::MainQuestState::Opened); });
    WaitUntil("somebody asks for goods", [] { return Quests().TimeOrderData; });
    // Who asks is decided by the game, so the NPC is read from the order instead of being one of
    // the constants.
    const int npc = Quests().TimeOrderData->TimeOrderRef->NpcID;
    WaitUntil("the NPC has a mark", [=] { return BearsMark(npc); });
    // One minute more than half an hour, enough for the request to run out.
    SkipTime(Minutes(31));
    WaitUntil("the mark has disappeared", [=] { return !BearsMark(npc); });
}

// ---- the term quest

TEST_F(QuestsPlay, ThePicnicIsPlayedStageByStage) {
    // These are handed over in a later stage, where the list must say "2 / 2". They are given past
    // the limit of the store, which may be full in a grown town.
    StartGrown([] { Rules::GainEvenIfFull(CornBread, 2); });
    const int armchairs = Owned(TItemType::Furniture, Armchair), crystals = Owned(TItemType::Crystal);
    auto collect = [&] { Choose(Labelled("Collect")); };
    Choose(termSlot);
    Tap(ActionButtonID::TermQuestTalk);
    Hear("Psst!");
    Choose("Dialog Widget/1_Next");
    CheckScreen("the offer");
    Choose(Labelled("Accept"));
    Choose(Labelled("Go"));
    Tap(ActionButtonID::TermQuestTalk);
    Hear("My lips are sealed");
    Choose(Labelled("OK"));
    EXPECT_TRUE(IsShown("Quest Widget/Term/Action"));
    // His talk is done although the quest goes on, so he must no longer count as somebody to speak
    // with.
    EXPECT_FALSE(Quests().HasTalk(Wiz)) << "Wiz has said his part";

    Choose(termSlot);
    collect();
    EXPECT_EQ(Spot("Quest Widget/Term/Icon").Object()->Get<TextureView>()->gray, 0) << "pale only during the request";
    CheckScreen("the stages");
    PayCrystals("TermQuest Widget/2/Skip/Button");
    collect();
    WaitForText("8/8");
    PayCrystals("TermQuest Widget/3/Skip/Button");
    collect();
    // The two stages that were skipped cost 8 and 6 crystals, 14 in all. Collecting the rewards of
    // the stages must not change that sum.
    EXPECT_EQ(Owned(TItemType::Crystal), crystals - 8 - 6);
    WaitForText("2 / 2");
    WaitForText("The basket");
    Play(0.5f);
    Choose(Labelled("Go"));
    Tap(ActionButtonID::TermQuestTalk);
    Hear("Quick, in here");
    Tap(Labelled("Hand over"));
    Hear("Now fetch him");
    Choose("Dialog Widget/2_End");
    Choose(termSlot);
    collect();
    Back();

    SpeakWith(James, "Thirty years", ActionButtonID::TermQuestTalk);
    Choose(Labelled("OK"));
    Choose(termSlot);
    collect();
    WaitForText(R"(Rewards for "A Surprise for James")");
    collect();
    EXPECT_EQ(Owned(TItemType::Furniture, Armchair), armchairs + 1);
    EXPECT_FALSE(IsShown(termSlot));

    // The picnic is finished, and after three days another term quest is on offer. This time it
    // begins with Wiz and has stages of its own.
    SkipTime(Days(3));
    LogInAgain();
    SpeakWith(Wiz, "the station wall is a cinema", ActionButtonID::TermQuestTalk);
    Choose("Dialog Widget/1_Next");
    CheckScreen("the next offer");
    Choose(Labelled("Accept"));
    WaitForText("The front row");
    CheckScreen("its stages");
    Back();
}

// Using a facility counts for a term quest, too. The sign in the slot is the proof that the ride
// was reported.
TEST_F(QuestsPlay, AStageOfATermQuestCanAskForAFacility) {
    StartGrown([] { BeAtStage(BestSeat, /*minutesLeft=*/600); });
    Tap(Thing(IdentifierType::Facility, Cart));
    WaitUntil("the ride counts", [this] { return IsShown("Quest Widget/Term/Action"); });
    WaitUntilCalm();
}

// The counterpart to the test above: the same ride after the quest's time has run out. It must
// neither be reported nor keep the cart from being used again.
TEST_F(QuestsPlay, ProgressForAnExpiredTermQuestIsNotReported) {
    StartGrown([] { BeAtStage(BestSeat, /*minutesLeft=*/5); });
    // The quest has 5 minutes left, so it ended 5 minutes ago when the cart is touched.
    SkipTime(Minutes(10));
    Tap(Thing(IdentifierType::Facility, Cart));
    WaitUntilCalm();
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "");
    Choose(Thing(IdentifierType::Facility, Cart));
}

// The stage was finished in time, so its reward can still be collected. The next stage has no time
// left, and the player can buy more or let the quest end.
TEST_F(QuestsPlay, AnExpiredTermQuestIsExtendedOrGivenUp) {
    Start([] {
        BeAtStage(23001, /*minutesLeft=*/5);
        Rules::Me().TermQuest->StageState = Orvo::TermQuestStageState::WaitForReward;
    });
    Choose(termSlot);
    SkipTime(Minutes(10));
    Choose(Labelled("Collect"));
    WaitForText("12 more hours"); // the next stage has no time left
    LeaveScreens();               // the player has reached a level, too
    const int crystals = Owned(TItemType::Crystal);
    EXPECT_TRUE(IsShown("Quest Widget/Term/Expired"));
    Choose(termSlot);
    WaitForText("12 more hours");
    CheckScreen("more time");
    PayCrystals("TermQuest Extend Widget/Extend");
    EXPECT_EQ(Owned(TItemType::Crystal), crystals - 5);
    EXPECT_TRUE(IsShown("Quest Widget/Term/Timer") && !IsShown("Quest Widget/Term/Expired"));

    // These 25 hours use up the 12 that were bought and go 13 beyond them. There is no further
    // offer then, just the message that the quest is over.
    SkipTime(Minutes(25 * 60)); // past the offer of the second extension, too
    Choose(termSlot);
    WaitForText(StringUtil::GetUIString("TermQuest_Expired_Message"));
    WaitForText("A Surprise for James");
    CheckScreen("the time is over");
    Choose(Labelled("OK"));
    EXPECT_FALSE(IsShown(termSlot));
    // The chair is the reward for the whole quest, and that was not completed.
    EXPECT_EQ(Owned(TItemType::Furniture, Armchair), 0);
}

// Here it is the last stage that was finished, so nothing is left to do in more time. The reward
// must stay available after the deadline and after a new login, without an offer to extend.
TEST_F(QuestsPlay, ACompletedTermQuestIsRewardedHoweverLate) {
    Start([] {
        BeAtStage(23005, /*minutesLeft=*/5);
        Rules::Me().TermQuest->StageState = Orvo::TermQuestStageState::WaitForReward;
    });
    Choose(termSlot);
    SkipTime(Minutes(10));
    CheckScreen("the time is over");
    Choose(Labelled("Collect"));
    LogInAgain();
    LeaveScreens(); // the player has reached a level
    EXPECT_TRUE(IsShown("Quest Widget/Term/Complete") && !IsShown("Quest Widget/Term/Expired"));
    Choose(termSlot);
    Choose(Labelled("Collect"));
    EXPECT_EQ(Owned(TItemType::Furniture, Armchair), 1);
}

// The dialog is open while the offer ends. Accepting it then has to lead to the message about the
// time and not start a quest.
TEST_F(QuestsPlay, AnOfferThatRunsOutWhileItIsReadIsNotAccepted) {
    StartGrown();
    Choose(termSlot);
    Tap(ActionButtonID::TermQuestTalk);
    Hear("Psst!");
    Choose("Dialog Widget/1_Next");
    SkipTime(Days(3));
    Choose(Labelled("Accept"));
    WaitForText(StringUtil::GetUIString("TermQuest_Expired_Message"));
    Choose(Labelled("OK"));
}

// ---- shortcuts

TEST_F(QuestsPlay, EveryShortcutShowsSomethingOrSaysThatItCannot) {
    using enum Blueprint::QuestShortCutType;
    // These kinds may return false because there is nothing to lead to. They are allowed to fail,
    // not obliged to, so a kind that gains a goal later still passes.
    const std::vector nowhere{Undefined, UI_Popup_Find, UI_TimeQuest, DailyMission, MissionInviteFriends, Site};
    constexpr int windmillHills = 2;
    auto followAll = [&] {
        // Runs through the numbers up to GuildHouse, so a kind that is added after it isn't
        // covered until this bound is moved.
        for (int number = 0; number <= int(GuildHouse); ++number) {
            auto code = Blueprint::QuestShortCutType(number);
            SCOPED_TRACE(Name(code));
            // NPCs and goods are the kinds that get a reference here; the others are called with
            // 0.
            bool leads = ShortCutHelper::DoShortCut(code, code == NPC ? Wiz : code == Stuff ? Wheat : 0);
            // Wheat can't be reached from indoors, so goods are also excused while the player
            // isn't outdoors.
            bool mayLack = std::ranges::count(nowhere, code) || (code == Stuff && !Data().IsOutdoor());
            EXPECT_TRUE(leads || mayLack);
            Play(0.3f);
            // Closes whatever the shortcut has opened and drops the selection, so that the next
            // one starts from the same state.
            UIManager::Instance().ChangeToBasicState();
            UIManager::Instance().DeselectObject();
        }
        WaitUntilCalm();
    };
    // The second area is added now because the last of the three rounds takes place there, after
    // the town and the house.
    StartGrown([] { Rules::MyTown().TownRefList.push_back(windmillHills); });
    followAll();
    Enter(Thing(IdentifierType::House));
    followAll();
    Choose("Main HUD Widget/MissionCenter");
    Choose(Labelled("Earn more"));
    Choose(Beside(Labelled("Order board"), "Go"));
    CheckScreen("to the order board");
    Choose(Thing(IdentifierType::Warp));
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(player, windmillHills, /*tryVisitHouse=*/false));
    WaitUntil("the player is in the hills", [] { return Data().Town && !Data().Town->IsMainArea(); });
    WaitUntilCalm();
    followAll();
    Visit(player);
}

// Asks for each kind of goods twice. The dry run has to find the source without moving the camera,
// and the real run has to bring the same source into view.
TEST_F(QuestsPlay, TheShortcutToGoodsLeadsToTheirSourceAndADryRunDoesNothing) {
    std::vector<std::pair<int, Spot>> sources = {{Milk, Thing(IdentifierType::Ranch, 1008)},
        {Wheat, InstanceID{IdentifierType::Farm, 1}}, {Bread, Thing(IdentifierType::Factory, 1012)},
        {20201, Thing(IdentifierType::Tree, 3001)}};
    // In view means that the camera looks at a point less than 4 units away from the source.
    auto isInView = [](Spot thing) {
        return Length(GameManager->Scene->CameraController->GetLookAtPos() - *thing.PlaceInTown()) < 4;
    };
    StartGrown();
    // Which specialty the town has isn't fixed, so the first maker is taken and its goods are read
    // from its row. The flower below is chosen in the same way, from those that are growing now.
    auto& [makerNo, maker] = *Data().SpecialtyMakers.begin();
    sources.push_back({maker->SpecialtyMakerRef->Stuff->ItemRef, InstanceID{IdentifierType::SpecialtyMaker, makerNo}});
    auto flower = FlowerManager::Instance().Ctrls[0].second->Data;
    sources.push_back({flower->FlowerRef->ID, flower->InstanceID});
    for (auto& [goods, source] : sources) {
        SCOPED_TRACE(goods);
        EXPECT_TRUE(ShortCutHelper::Stuff(goods, /*dryRun=*/true));
        // Holds only if the camera isn't there yet. Sources that lie side by side would fail here,
        // because the one before has just been brought into view.
        EXPECT_FALSE(isInView(source));
        EXPECT_TRUE(ShortCutHelper::Stuff(goods, /*dryRun=*/false));
        EXPECT_TRUE(isInView(source));
        WaitUntilCalm();
        UIManager::Instance().ChangeToBasicState();
        UIManager::Instance().DeselectObject();
    }
    EXPECT_FALSE(ShortCutHelper::Stuff(9411, /*dryRun=*/true)) << "nothing makes picnic baskets";

    Enter(Thing(IdentifierType::House));
    EXPECT_FALSE(ShortCutHelper::Stuff(Wheat, /*dryRun=*/true));
    Choose(mainSlot);
    EXPECT_TRUE(WidgetManager::Instance().IsActive(ArrowWidget::InTown)) << "the way to James begins at the door";
    EXPECT_TRUE(ShortCutHelper::House());
    EXPECT_TRUE(WidgetManager::Instance().IsActive(ArrowWidget::OnWidget)) << "at the button for furnishing";
}

// The number of a plot is its index plus 1. Plots 1 to 3 are still growing, plot 4 is the first
// ripe one, and plot 6 is empty.
TEST_F(QuestsPlay, ShortcutsChooseTheFirstPlotWithTheMostToDo) {
    Start([] {
        auto plots = Rules::Town().FarmList;
        // The list holds pointers, so changing the plots through this copy changes the town
        // itself.
        for (int growing : {0, 1, 2}) plots[growing]->GrowAt = Rules::Now() + Minutes(60);
        plots[5]->CropRef = 0;
    });
    EXPECT_TRUE(ShortCutHelper::Crop(Wheat, /*dryRun=*/false));
    // Wheat is wanted, and the first three plots won't be ripe for an hour, so the choice falls on
    // number 4.
    EXPECT_EQ(Selected(), (InstanceID{IdentifierType::Farm, 4}));
    WaitUntilCalm();
    EXPECT_TRUE(ShortCutHelper::Stuff(20102, /*dryRun=*/false));
    EXPECT_EQ(Selected(), (InstanceID{IdentifierType::Farm, 6})) << "no corn grows, and this one is empty";
    WaitUntilCalm();
    UIManager::Instance().DeselectObject();

    ShortCutHelper::ShowWayToStuff(9411);
    WaitForText(StringUtil::GetUIString("Quest_NoWay"));
    // There is no pasture in this town yet, so the way to milk leads to the catalogue instead of
    // to an animal.
    EXPECT_TRUE(ShortCutHelper::Stuff(Milk, /*dryRun=*/false));
    WaitUntil("the catalogue shows the pasture", [] { return IsShown(CatalogueCardOf(1008)); });
    WaitUntilCalm();
    Back();
}

TEST_F(QuestsPlay, ArrowsLeadThroughTheEditModeAndToTheWater) {
    // Returns a condition for WaitUntil, so that the waits below differ only in the widget's name.
    auto shows = [](const char* widget) { return [=] { return WidgetManager::Instance().IsActive(widget); }; };
    StartGrown();
    EXPECT_TRUE(ShortCutHelper::MoveFacility(55001));
    WaitUntil("an arrow points at the edit button", shows(ArrowWidget::OnWidget));
    Tap("Main HUD Widget/Edit");
    // The arrow moves from the button to the cart once the edit mode is on, so the shortcut has to
    // outlive the change of state.
    WaitUntil("an arrow points at the cart", shows(ArrowWidget::InTown));
    Play(1);
    auto arrow = Spot("Touch Arrow Back Widget/Shape").Object(); // it ignores touches itself, and never stands still
    // The touch goes to the place under the arrow, not to the arrow. Its position in the world is
    // first turned into the interface's coordinates and from those into the screen's.
    Input->Press(GUIUtil::UIScreenPointToScreen(GUIUtil::UIWorldToUIScreenPoint(arrow->WorldPosition())));
    Play(0.1f);
    Release();
    WaitUntil("the finger shows how to drag it", shows("Finger Widget"));
    UIManager::Instance().ChangeToBasicState();
    WaitUntilCalm();

    EXPECT_TRUE(ShortCutHelper::Fishing(/*dryRun=*/false));
    // The rod can be offered by a button or by a widget of its own, and either will do.
    WaitUntil(
        "the rod is offered", [] { return IsShown(ActionButtonID::FloatThrow) || IsShown("Fishing Rod Widget"); });
    Play(1);
    CheckScreen("the way to the water");
    UIManager::Instance().ChangeToBasicState();
}
