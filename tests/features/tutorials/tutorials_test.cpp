/*
 * Plays small scripted tutorials through the cutscene manager and checks what the player can tap
 * meanwhile, what is sent, and which state the UI is left in. Scripts and tests meet in one shared
 * `Stage`: scripts append their steps to it, its button counts clicks, and a test sets how many
 * waits must throw. A test first writes blueprint rows, then starts a tutorial and runs frames or
 * delivers responses, which lets the coroutines advance. A row finds its script by name:
 * 'PressTheButton' stands for `T_PressTheButton` and 'Brief' for `TT_Brief`.
 */
#include "core/config/game_config.h"
#include "core/game/world_scene_data.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_touches.h"
#include "features/tutorials/beginner_guide.h"
#include "features/tutorials/tutorial_base.h"
#include "features/tutorials/tutorial_helper.h"
#include "jobs/session/scene_helper.h"
#include "protocol/achievement.h"
#include "protocol/farm.h"
#include "records.h"
#include "requests/avatar/level_reward_requests.h"
#include "state/production/farm_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/states/touch_test.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/farms/farm_manager.h"
#include "world/scene/warp.h"

namespace {
struct Stage final : Obj {
    Texts steps;
    Ptr<SceneObject> button; // the scripts wait for a tap on it
    int clicks = 0;
    int failures = 0; // how many are still to come
    bool knowsNoNext = false;
};

PerGame<Stage> stage;

Routine WaitForTheButton() {
    EXPECT_TRUE(UITouches->onPress) << "the gate is closed before a script opens it";
    CutsceneUITrigger::SetExclusiveTouchTarget(stage->button, /*showArrow=*/true);
    // The wait ends when the count changes, not when it reaches a fixed number. The second script
    // of a chain starts with one click already counted and goes on at two.
    for (int before = stage->clicks; stage->clicks == before;) {
        // The test for `> 0` comes first so that the counter stops at zero. With 2 failures, two
        // waits throw and the third one yields. The loop condition is checked before this line, so
        // a click that has already arrived ends the wait even if failures are still to come.
        if (stage->failures > 0 && stage->failures--) throw std::runtime_error("broken");
        YIELD();
    }
}

class T_PressTheButton : public TutorialBase {
    Routine Prepare() override {
        stage->steps.push_back("prepare");
        co_return;
    }
    Routine Play() override {
        // The index tells which table row is being played, because several rows name the same
        // script.
        stage->steps.push_back("play " + std::to_string(CutsceneManager::Instance().GetTutorialIndex(this)));
        YIELD(WaitForTheButton());
        // Reached only after the tap. A script that throws or is dropped while it waits doesn't
        // report the tutorial as closed.
        NetworkHelper::SendTutorialSave(0, Orvo::TutorialState::Closed);
    }
    void Finally() override {
        TutorialBase::Finally();
        stage->steps.push_back("finally");
    }
};

// Differs from its base only in its name, so a row can refer to it separately.
class T_PressItAgain final : public T_PressTheButton {};

// Stands in the chain to be passed over while the next tutorial is searched. With `knowsNoNext`
// set, the question itself throws, and so the search fails rather than a script.
class T_OfNoUse final : public T_PressTheButton {
    bool IsUnneeded() const override {
        if (stage->knowsNoNext) throw std::runtime_error("lost");
        return true;
    }
};

class TT_Brief : public TriggerTutorial {
    Routine Play() override {
        // Row 1 of the trigger test has BuildingRef 8 and passes. Row 2 gives none, so the script
        // throws here before it records a step.
        if (TutorialRef->BuildingRef == 0) throw std::runtime_error("broken");
        stage->steps.push_back("trigger");
        YIELD(WaitForTheButton());
    }
};

class PointingTutorial final : public TutorialBase {
public:
    using TutorialBase::PointAt;
    void ShowHow() {
        // The button is where the drag starts, and the list of places to drop it is empty, so the
        // hint has to cope without a destination.
        StartAnim(
            ShowDrag([] { return stage->button; }, [] { return std::vector<Ptr<SceneObject>>(); }, Drags::Nothing));
    }
};

TUTORIAL(T_PressTheButton)
TUTORIAL(T_PressItAgain)
TUTORIAL(T_OfNoUse)
TUTORIAL(TT_Brief)

class TutorialsTest : public TouchTest {
protected:
    CutsceneManager& cutscenes = CutsceneManager::Instance();
    // Stands for everything a tutorial doesn't ask for. If a tap on it reaches the log, the player
    // is free; if the log stays empty, the gate holds taps back.
    Ptr<SceneObject> other = NewButton(200, [this] { log.push_back("other"); });

    TutorialsTest() {
        stage->button = NewButton(-200, [] { ++stage->clicks; });
    }

    // Builds a panel with one 80 by 80 button and returns what was attached, not the button
    // itself. That is why tests look for its child "Button" or its parent. The buttons used here
    // are centred at -200, 0 and 200, so they don't overlap and a tap can't hit two of them.
    Ptr<SceneObject> NewButton(float x, Action<> onClick, int layer = LayerDef::gui) {
        auto holder = Instantiate(ParseTemplate("Holder  @LayerPanel\n  Button  @Element size=80,80  @PushButton"));
        holder->layer = layer;
        holder->GetInChildren<PushButton>()->onClick = onClick;
        return widgets.Attach(holder, PanelType::Front, WidgetAnchor::Center, {x, 0});
    }
    // Row 3 is inactive, row 4 names a script that doesn't exist, and row 8 is unneeded, so from
    // the start the chain plays 5 and then 9. Row 7 is added after 9 on purpose: a search by
    // number would go from 5 to 7. Row 12 has a level limit of 4 and comes into play when the test
    // raises the level.
    void WriteChain() {
        AddRow<Blueprint::Tutorial>(3, "'Activation':false,'Name':'PressTheButton'");
        AddRow<Blueprint::Tutorial>(4, "'Activation':true,'Name':'Unwritten'");
        AddRow<Blueprint::Tutorial>(5, "'Activation':true,'Name':'PressTheButton'");
        AddRow<Blueprint::Tutorial>(8, "'Activation':true,'Name':'OfNoUse'");
        AddRow<Blueprint::Tutorial>(9, "'Activation':true,'Name':'PressItAgain'");
        AddRow<Blueprint::Tutorial>(7, "'Activation':true,'Name':'PressTheButton'");
        AddRow<Blueprint::Tutorial>(12, "'Activation':true,'Name':'PressTheButton','LevLimit':4");
        cutscenes.CreateTutorialScenes();
    }
    // An answer can start the next script, which may send requests of its own, so a single
    // delivery isn't enough to get from one tutorial to the next.
    static void TalkToServer() {
        for (int round = 0; round < 6; ++round) DeliverResponses();
    }
    // Empties the list as well, so that each expectation covers just the steps since the previous
    // call.
    static Texts TakeSteps() { return std::exchange(stage->steps, {}); }
};
}

TEST_F(TutorialsTest, TutorialsFollowTheTablesOrderUntilTheLevelLimit) {
    WriteChain();
    EXPECT_TRUE(cutscenes.StartNextTutorial());
    TalkToServer();
    EXPECT_EQ(me->Tutorial->TutorialRef, 5);
    EXPECT_EQ(TakeSteps(), (Texts{"prepare", "play 5"}));
    EXPECT_EQ(State(), "Tutorial");
    EXPECT_FALSE(IsHudSeen());
    EXPECT_FALSE(cutscenes.StartNextTutorial()) << "it is playing already";

    // The gate is open for the stage's button alone, so this tap must leave no trace in the log.
    Tap(other);
    Tap(stage->button);
    TalkToServer();
    EXPECT_EQ(TakeLog(), Texts());
    // Within a chain the next script starts without another "prepare". Row 8 was asked and passed
    // over.
    EXPECT_EQ(TakeSteps(), (Texts{"finally", "play 9"}));
    Tap(stage->button);
    TalkToServer();
    EXPECT_EQ(TakeSteps(), Texts{"finally"});
    EXPECT_EQ(sent.size(), 4u);
    EXPECT_EQ(Name(ui.GetTutorialState()), "Closed");
    EXPECT_EQ(State(), "Normal");
    Tap(other);
    EXPECT_EQ(TakeLog(), Texts{"other"});

    me->Level = 4;
    // The level now suffices for row 12, so only this switch can be what holds the tutorial back.
    GameConfig::Build->UseTutorial = false;
    EXPECT_FALSE(cutscenes.StartNextTutorial() || ui.HasTutorial());
    GameConfig::Build->UseTutorial = true;
    EXPECT_FALSE(ui.HasTutorial()) << "normal play goes on until it begins";
    EXPECT_TRUE(cutscenes.StartNextTutorial() && ui.HasTutorial());
}

TEST_F(TutorialsTest, AFailingTutorialIsRestartedButNotForever) {
    WriteChain();
    // Two failures make three attempts. Each failed one is finished with "finally" and the next
    // starts from "prepare", until the third waits for the tap.
    stage->failures = 2;
    cutscenes.StartNextTutorial();
    TalkToServer();
    EXPECT_EQ(TakeErrors().size(), 2u);
    EXPECT_EQ(
        TakeSteps(), (Texts{"prepare", "play 5", "finally", "prepare", "play 5", "finally", "prepare", "play 5"}));
    EXPECT_EQ(State(), "Tutorial");

    Tap(stage->button);
    // The tap has already ended the wait of row 5, so all three failures hit row 9. The third is
    // final: there are two restarts and no more. The two failures of row 5 don't count against row
    // 9.
    stage->failures = 3;
    TalkToServer();
    EXPECT_EQ(TakeErrors().size(), 3u);
    EXPECT_EQ(TakeSteps(),
        (Texts{"finally", "play 9", "finally", "prepare", "play 9", "finally", "prepare", "play 9", "finally"}));
    EXPECT_EQ(State(), "Normal");
    Tap(other);
    EXPECT_EQ(TakeLog(), Texts{"other"});

    // Giving up didn't close row 9, so a new start plays it again, this time with "prepare"
    // because it begins a chain.
    cutscenes.StartNextTutorial();
    RunFrames(3);
    EXPECT_EQ(TakeSteps(), (Texts{"prepare", "play 9"}));
    // After a refusal, one failure is enough to end the tutorial. Without this call, the failure
    // would be followed by another "prepare".
    cutscenes.OnTutorialRefused();
    stage->failures = 1;
    RunFrames(5);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(TakeSteps(), Texts{"finally"}) << "the server has rejected it";
}

TEST_F(TutorialsTest, IfTheSearchForTheNextTutorialFailsThePlayerIsFree) {
    WriteChain();
    cutscenes.StartNextTutorial();
    TalkToServer();
    // When row 5 is done, the search reaches row 8, whose `IsUnneeded` now throws.
    stage->knowsNoNext = true;
    Tap(stage->button);
    TalkToServer();
    EXPECT_EQ(State(), "Normal");
    // The same search fails once more, this time inside the callback of a fade. The exception must
    // not leave the transition half done, or the screen would go on blocking taps. Together with
    // the failure above, that makes two errors.
    SceneHelper::GetSceneTransition()->FadeIn([this] { cutscenes.StartNextTutorial(); });
    Run(2);
    EXPECT_EQ(State(), "Normal");
    Tap(other);
    EXPECT_EQ(TakeLog(), Texts{"other"});
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(TutorialsTest, AnOpenTutorialWaitsForTheMainTownAndIsDroppedWithIt) {
    WriteChain();
    // The record names an open tutorial, so the start resumes row 7 instead of going to row 5, the
    // first of the chain.
    me->Tutorial = MakeRecord<Orvo::Tutorial>("'TutorialRef':7,'State':'Opened'");
    data.Town->TownRefID = 2;
    cutscenes.StartNextTutorial();
    RunFrames(3);
    EXPECT_EQ(TakeSteps(), Texts());
    EXPECT_FALSE(ui.IsTutorialMode());
    data.Town->TownRefID = MainMap;
    ui.SetCinematicMode(true);
    RunFrames(3);
    EXPECT_EQ(TakeSteps(), Texts()) << "it would talk into a movie";
    ui.SetCinematicMode(false);
    RunFrames(3);
    EXPECT_EQ(TakeSteps(), (Texts{"prepare", "play 7"}));

    // The script is dropped in the middle of its wait. It neither runs `Finally` nor sends
    // anything, yet its gate must go with it, which the tap on the other button proves.
    cutscenes.UnloadTown(false);
    Tap(stage->button);
    Tap(other);
    EXPECT_EQ(TakeSteps(), Texts());
    EXPECT_EQ(TakeLog(), Texts{"other"});
    TalkToServer();
    EXPECT_EQ(sent, Texts());
}

TEST_F(TutorialsTest, ATriggerTutorialPlaysOnceAndAFailureLeavesThePlayerFree) {
    AddRow<Blueprint::TriggerTutorial>(1, "'Activation':true,'Name':'Brief','TriggerType':'Aquarium','BuildingRef':8");
    AddRow<Blueprint::TriggerTutorial>(2, "'Activation':true,'Name':'Brief','TriggerType':'Shed'");
    // The type matches row 1, but the building is 9 and the row wants 8.
    EXPECT_FALSE(cutscenes.StartTriggerTutorial("Aquarium", 9));
    Be(UIState::PlaceOutdoor);
    // True means that the tutorial was accepted, not that it plays. It waits until the UI is back
    // in its basic state.
    EXPECT_TRUE(cutscenes.StartTriggerTutorial("Aquarium", 8));
    RunFrames(3);
    EXPECT_EQ(TakeSteps(), Texts()) << "the player is placing something";
    ui.ChangeToBasicState();
    RunFrames(3);
    cutscenes.UnloadTown(false);
    // This start takes up the interrupted trigger tutorial again from its beginning, hence two
    // "trigger" steps.
    EXPECT_TRUE(cutscenes.StartNextTutorial()) << "it was interrupted";
    RunFrames(3);
    EXPECT_EQ(TakeSteps(), (Texts{"trigger", "trigger"}));
    // A skipped tutorial counts as played, so the same trigger is refused below.
    cutscenes.Skip();
    EXPECT_EQ(State(), "Normal");
    EXPECT_FALSE(cutscenes.StartTriggerTutorial("Aquarium", 8));

    // Starts row 2 by its number. Its script throws at once and isn't tried again, unlike the
    // tutorials of the chain.
    EXPECT_TRUE(cutscenes.StartTriggerTutorial(2));
    RunFrames(3);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(State(), "Normal");
    Tap(other);
    EXPECT_EQ(TakeLog(), Texts{"other"});
}

TEST_F(TutorialsTest, AScriptMarksTheExitOfARoomAndOnlyTheMarkCanBeTapped) {
    auto script = New<TutorialBase>();
    data.SceneInfo->InteriorID = {IdentifierType::HouseInterior, 1};
    auto door = SceneObject::Create("Door", scene.InteriorGroup)->Add<Warp>();
    // Hiding returns the exit that was hidden, and the script hands it to `ShowIndoorWarp` later.
    EXPECT_EQ(script->HideIndoorWarp(), door);
    EXPECT_FALSE(door->object->ActiveSelf());
    script->ShowIndoorWarp(door);
    EXPECT_TRUE(door->object->ActiveSelf());
    EXPECT_TRUE(ui.IsObjectTangible(scene.FXGroup->GetInChildren<TutorialBase::WarpFX>()->object));
    EXPECT_FALSE(ui.IsObjectTangible(player->object));
    // The exit is left hidden here on purpose. `Finally` must bring it back, or the player
    // couldn't leave the room after a script that stopped halfway.
    script->HideIndoorWarp();
    script->Finally();
    EXPECT_TRUE(door->object->ActiveSelf());
    // The callback must not run for a movie that doesn't exist; it would fail the test.
    TutorialBase::PlayMovie("No Such Movie", /*multiPlay=*/false, [] { ADD_FAILURE(); });
    RunFrames(3);
}

TEST_F(TutorialsTest, TheGateLetsOnlyItsTargetAndTheOverlayThrough) {
    // Two taps tell three states of the gate apart: 0 clicks mean closed, 1 means that the first
    // tap used it up, and 2 mean that it stays open.
    auto clicksOfTwoTaps = [&] {
        stage->clicks = 0;
        Tap(stage->button);
        Tap(stage->button);
        return stage->clicks;
    };
    CutsceneUITrigger::SetDummyExclusiveTouchTarget();
    EXPECT_EQ(clicksOfTwoTaps(), 0);
    // The gate is closed to everything at this point, but a button on the overlay layer still gets
    // its tap.
    Tap(NewButton(0, [&] { log.push_back("overlay"); }, LayerDef::guiOverlay));
    CutsceneUITrigger::SetExclusiveTouchTarget(stage->button, /*showArrow=*/true);
    EXPECT_EQ(clicksOfTwoTaps(), 1);
    // The arrow goes away with the tap it asked for. It may be missing or just collapsed.
    EXPECT_FALSE(widgets.Get<ArrowWidget>(ArrowWidget::OnWidget) &&
                 widgets.Get<ArrowWidget>(ArrowWidget::OnWidget)->IsExpanded());
    CutsceneUITrigger::SetExclusiveTouchTarget(stage->button, /*showArrow=*/false, 0, /*holdLock=*/true);
    EXPECT_EQ(clicksOfTwoTaps(), 2);
    // The target is now a separate object whose touch box says that it is part of the button. Taps
    // on the button must pass although it isn't the target itself.
    auto price = SceneObject::Create("price of the button");
    price->Add<TouchBox>()->partOf = stage->button->Find("Button");
    CutsceneUITrigger::SetExclusiveTouchTarget(price, /*showArrow=*/false, 0, /*holdLock=*/true);
    EXPECT_EQ(clicksOfTwoTaps(), 2);
    // An action given here replaces the button's own click. The gate isn't used up by the first
    // tap in this case: `holdLock` is false, and still "instead" is logged twice.
    CutsceneUITrigger::SetExclusiveTouchTarget(stage->button, false, 0, false, [&] { log.push_back("instead"); });
    EXPECT_EQ(clicksOfTwoTaps(), 0);
    EXPECT_EQ(TakeLog(), (Texts{"overlay", "instead", "instead"}));
    // A window as the target lets through taps on what it contains, so the same button passes
    // under its own parent and is blocked under another window.
    CutsceneUITrigger::SetExclusiveTouchWindow(stage->button->Parent(), /*hideArrow=*/true);
    EXPECT_EQ(clicksOfTwoTaps(), 2);
    CutsceneUITrigger::SetExclusiveTouchWindow(SceneObject::Create("another window"), /*hideArrow=*/true);
    EXPECT_EQ(clicksOfTwoTaps(), 0);

    auto tutorial = New<PointingTutorial>();
    tutorial->ShowHow();
    // Lets the hint play long enough to count as seen. The second `ShowHow` then shows no finger,
    // but it must still open the gate, which was closed in between.
    Run(200);
    tutorial->StopAnim();
    CutsceneUITrigger::SetDummyExclusiveTouchTarget();
    tutorial->ShowHow();
    RunFrames(2);
    EXPECT_FALSE(widgets.Get<FingerWidget>(FingerWidget::Id)) << "the player has seen it often enough";
    EXPECT_EQ(clicksOfTwoTaps(), 2);
    tutorial->StopAnim();
}

TEST_F(TutorialsTest, ATapOnTheGuidedWidgetEndsTheStepAndDoesNothingElse) {
    const std::string hud = "Main HUD Widget";
    // Two frames give the step time to find its widget and set the gate. The returned routine
    // converts to true while it is still running.
    auto guide = [&](const char* path) {
        auto step = cutscenes.StartRoutine(TutorialtHelper::TouchGuide2D(hud, path));
        RunFrames(2);
        return step;
    };
    // A path that leads nowhere ends the step at once; waiting for a tap on it would lock the
    // player in.
    EXPECT_FALSE(guide("No Such Button"));
    // An arrow already points at the widget when the guide begins, and that must not count as the
    // step being done.
    cutscenes.StartRoutine(TutorialtHelper::ShowArrow2D(hud, "LB/H/FieldDeco"));
    RunFrames(2);
    auto step = guide("LB/H/FieldDeco");
    Tap(other);
    EXPECT_TRUE(step);
    Tap(widgets.Find(hud)->Find("LB/H/FieldDeco"));
    EXPECT_FALSE(step);
    EXPECT_EQ(State(), "Normal") << "the catalogue stays closed";
    Tap(other);
    EXPECT_EQ(TakeLog(), Texts()) << "the gate is closed again";
}

TEST_F(TutorialsTest, TheBeginnersArrowPrefersRipePlotsAndPausesAfterATouch) {
    auto addPlot = [&](int64_t number, bool isRipe) {
        auto farm = data.Farms[number] = New<FarmData>();
        farm->Set(number, TutorialBase::PropRefID_Farm, MainMap);
        farm->GridPos = {-30 + 2 * int(number), 20};
        // The time lies one minute after a default `DateTime`, which makes the crop ripe.
        if (isRipe) farm->SetCrop(TutorialBase::ItemRefID_Wheat, DateTime() + Minutes(1));
        return FarmManager::Instance().Show(farm)->GetSceneObject();
    };
    // Each call lets a second pass before it looks, and that second counts in the pauses measured
    // below. A collapsed arrow gives null, as a missing one does.
    auto pointedAt = [&]() -> Ptr<SceneObject> {
        Run(1);
        auto arrow = widgets.Get<ArrowWidget>(ArrowWidget::InTown);
        return arrow && arrow->IsExpanded() ? arrow->Target() : nullptr;
    };
    addPlot(1, /*isRipe=*/false);
    auto ripe = addPlot(2, /*isRipe=*/true);
    int lastLevel = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::BeginnerGuideLevel);
    // One level above the limit, no guide is created. At the limit itself there still is one.
    me->Level = lastLevel + 1;
    BeginnerGuide::SpawnBeginnerGuide();
    EXPECT_FALSE(BeginnerGuide::GetBeginnerGuide());
    me->Level = lastLevel;
    widgets.Show<ArrowWidget>(ArrowWidget::InTown)->SetDestroyAfter(1); // as a shortcut does
    Run(2);
    BeginnerGuide::SpawnBeginnerGuide();
    EXPECT_EQ(pointedAt(), ripe);
    // Longer than the one second set for the earlier arrow, so a timer left over from it would
    // show here by removing the guide's arrow.
    Run(2);
    EXPECT_EQ(pointedAt(), ripe);
    // This call alone doesn't make the guide pause; selecting the plot below does.
    BeginnerGuide::GetBeginnerGuide()->OnClickRanch(2);
    EXPECT_EQ(pointedAt(), ripe);
    ui.ActionCtrl->Actions = GetDefaultTargetActions();
    ui.ActionCtrl->RunAction(ui.ActionCtrl->GetAction(ActionButtonID::FarmSelect), ripe);
    // With the second inside `pointedAt`, 28 seconds have passed and the arrow is still away. The
    // next check comes at 31 seconds and finds it again, so the pause is about 30 seconds.
    Run(27);
    EXPECT_FALSE(pointedAt());
    Run(2);
    EXPECT_EQ(pointedAt(), ripe);
    // Aiming the harvest action at a plot starts the pause too, even though the action isn't run.
    ui.ActionCtrl->GetAction(ActionButtonID::FarmHarvest)->UpdateTarget(InputTarget::Of(ripe));
    EXPECT_FALSE(pointedAt());
    Run(30);
    EXPECT_EQ(pointedAt(), ripe);
    auto harvested = At(data.Farms, 2);
    harvested->CropRef = nullptr;
    Run(1);
    EXPECT_FALSE(pointedAt()) << "there is nothing left to harvest";
    // After the pause the arrow is back without a ripe plot. Only its presence is checked, not
    // where it points.
    Run(30);
    EXPECT_TRUE(pointedAt());

    // The new level is in the event alone; `me->Level` still has the old value. The guide has to
    // go by the event.
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(lastLevel + 1)});
    EXPECT_FALSE(pointedAt());
    EXPECT_FALSE(BeginnerGuide::GetBeginnerGuide());
    FarmManager::Instance().UnloadTown(false);
}

TEST_F(TutorialsTest, AStepWaitsForATapEvenIfTheArrowAlreadyPointedThere) {
    PointingTutorial::PointAt(stage->button);
    Run(1);
    // The second round begins with the button already used as a target once, so a step that took
    // the old arrow for its own would end too early.
    for (auto onTap : {"first", "second"}) {
        auto step =
            cutscenes.StartRoutine(TutorialBase::AwaitTapOn(stage->button, [=, this] { log.push_back(onTap); }));
        Run(1);
        EXPECT_TRUE(widgets.Get<ArrowWidget>(ArrowWidget::OnWidget)->IsExpanded());
        Tap(stage->button);
        EXPECT_FALSE(step);
        EXPECT_EQ(TakeLog(), Texts{onTap});
    }
    EXPECT_EQ(stage->clicks, 0);
    // Pointing alone, without waiting, leaves the tap to the button's own handler, so the count
    // goes from 0 to 1.
    PointingTutorial::PointAt(stage->button);
    Tap(stage->button);
    EXPECT_EQ(stage->clicks, 1) << "the button handles taps itself again";
}
