/*
 * Tests the UI states from the player's side: each test enters a state, lets frames run, and
 * checks what can be seen, touched and done during it and after it. Many tests end with
 * IsNormalPlay, because leaving a state, even through an error, must give back the HUD, the input
 * and the camera. Calls that should or shouldn't happen are recorded through Say or the fixture's
 * actions and compared with TakeLog. Expected errors are collected with TakeErrors.
 */
#include "characters/base/character_helper.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "core/events/scene_changed_event_args.h"
#include "core/jobs/job_helper.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_touches.h"
#include "features/mail/mail_box_widget.h"
#include "features/rewards/floating_message.h"
#include "features/rewards/floating_notices.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/popups/popup_widget.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/screens/hud_tips.h"
#include "ui/states/stand_in.h"
#include "ui/states/touch_test.h"
#include "ui/states/views/basic_states.h"
#include "ui/states/views/people_states.h"
#include "ui/states/views/ui_state_gui_view.h"
#include "ui/states/views/ui_state_transition.h"
#include "ui/states/views/view_states.h"
#include "world/camera/player_camera.h"

namespace {
class UIStatesTest : public TouchTest {
protected:
    // The mail screen's own content doesn't reach this point, so a touch here meets the background
    // of a screen or, if there is none, the town.
    static constexpr Vec2 LeftEdge{20, 400};

    void OpenMail(GUIViewOption options = GUIViewOption::Default) {
        ui.ChangeToGUIView<MailBoxWidget>(options);
        Run(1);
    }
    // Returns true if the HUD is visible and can be touched, nothing covers the town, and taps there select things.
    bool IsNormalPlay() {
        // The wait lets closing screens and camera changes finish. It also means that the check
        // itself moves the game on by a second, so don't call it where the exact timing matters.
        Run(1);
        return State() == "Normal" && IsHudSeen() && widgets.GetUIRoot()->On() && Camera::Main() &&
               !UITouches->At(LeftEdge) && ui.IsObjectTangible(player->object);
    }
    std::string CameraState() const { return Name(scene.GetPlayerCamera()->GetCurrentState()); }
    Action<> Say(std::string word) {
        return [this, word] { log.push_back(word); };
    }
};

// Switches everything off and fails in the given step.
struct BrittleState final : UIStateBase {
    explicit BrittleState(std::string failsIn) : UIStateBase(UIState::Cinematic), failsIn(failsIn) {}
    const std::string failsIn;

    void Pass(const std::string& step) const {
        if (step == failsIn) throw std::runtime_error(step);
    }
    void Enter() override {
        UIStateBase::Enter();
        // Everything is switched off before Pass("Enter") can throw, so a failure there leaves the
        // most to restore. The failing undo is registered between two other changes, which must be
        // reverted in spite of it.
        StateSteps::HideHud();
        DisableUntilLeft(WidgetManager::Instance().GetUIRoot());
        UndoOnLeave([self = Ptr(this)] { self->Pass("undo"); });
        ShowBackscreenUntilLeft(nullptr, /*dimBackground=*/true);
        Pass("Enter");
    }
    void Update() override { Pass("Update"); }
    void Leave() override {
        UIManager::Instance().ChangeState(New<UIStateScreenShot>(false)); // is ignored
        // If this throws, the base class's Leave below is never reached, and the input and the HUD
        // must come back without it.
        Pass("Leave");
        UIStateBase::Leave();
    }
};

// The pause between the two calls lets a test step in while the job is half done. The actions are
// taken by value because the second one is needed after the caller's temporaries are gone.
Routine InTwoFrames(Action<> first, Action<> second) {
    first();
    YIELD();
    second();
}

struct EventEar final : Obj, EventListener {
    Texts heard;
    // Notes widget events in the order of their arrival and skips all others.
    bool OnMessage(Ref<EventBase> msg) override {
        if (auto event = As<WidgetEvent>(msg)) heard.push_back(Name(event->Type()));
        return false;
    }
};
}

TEST_F(UIStatesTest, AFailingStateRestoresTheInputAndTheHud) {
    for (std::string step : {"Enter", "Update", "Leave", "undo"}) {
        auto state = New<BrittleState>(step);
        // Wrapped while the state is still new and called after it has ended, when it must do
        // nothing.
        Action<> late = state->WhileCurrent(Say("late"));
        ui.ChangeState(state);
        RunFrames(2);
        // An error in Enter or Update has to end the state by itself. Leave and the undo step run
        // only when the state is left, so these two cases need the change from here.
        if (step == "Leave" || step == "undo") ui.ChangeToBasicState();
        EXPECT_TRUE(IsNormalPlay()) << step;
        // Exactly one error also shows that a failing Update isn't called again in the second
        // frame.
        EXPECT_EQ(TakeErrors().size(), 1u) << step;
        late();
        EXPECT_EQ(TakeLog(), Texts());
    }
    // Here the initializer of the screen fails, not the state. The half-made screen must disappear
    // as well.
    ui.ChangeToGUIView(MailBoxWidget::Id, GUIViewOption::NoHUD, [](auto) { throw std::runtime_error("no data"); });
    EXPECT_TRUE(IsNormalPlay());
    EXPECT_FALSE(widgets.IsActive(MailBoxWidget::Id));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(UIStatesTest, TheBackKeyClosesWhatIsOpenOrAsksWhetherToQuit) {
    Instantiate(LoadTemplate("Game Main"));
    ProvideStandIn<DialogWidget>();
    Offer(ActionButtonID::Select, IdentifierType::Prop);
    auto thing = NewThing(IdentifierType::Prop);
    // Each case opens something, then gives the state expected after one press of the key and
    // whether that press brings up the question about quitting. In normal play and in a cinematic
    // there is nothing to close, so it asks; PlaceOutdoor and TransitionPre neither close nor ask.
    struct {
        Action<> begin;
        std::string stateAfter;
        bool asks;
    } cases[] = {
        {[] {}, "Normal", true},
        {[&] { Tap(thing); }, "Normal", false},
        {[&] { OpenMail(); }, "Normal", false},
        {[&] { ui.ChangeState(New<UIStateBirdsEyeView>()); }, "Normal", false},
        {[&] { Be(UIState::Dialog); }, "Normal", false},
        {[&] { Be(UIState::Emotion); }, "Normal", false},
        {[&] { Be(UIState::PlaceOutdoor); }, "PlaceOutdoor", false},
        {[&] { ui.ChangeState(New<UIStateTransitionPre>()); }, "TransitionPre", false},
        {[&] { ui.SetCinematicMode(true); }, "Cinematic", true},
    };
    auto pressBack = [] {
        Input->PressKey(Key::Back);
        Input->ReleaseKey(Key::Back);
        Run(1);
    };
    for (auto& [begin, stateAfter, asks] : cases) {
        begin();
        Run(1);
        SCOPED_TRACE(State());
        pressBack();
        EXPECT_EQ(bool(widgets.Get<QuestionWidget>()), asks);
        EXPECT_EQ(State(), stateAfter);
        // The second press closes the question, so that it doesn't cover the town in the check
        // below or stay open for the next case.
        if (asks) pressBack();
        if (stateAfter == "Normal") {
            EXPECT_TRUE(IsNormalPlay());
        }
        // Ends the states that the key left alone. It can't end the cinematic, whose mode stays
        // on, so that case has to be the last one.
        ui.ChangeToBasicState();
    }
}

TEST_F(UIStatesTest, AGUIViewFollowsItsOptionsAndEndsWithItsScreen) {
    Offer(ActionButtonID::Select, IdentifierType::Prop);
    Tap(NewThing(IdentifierType::Prop));
    widgets.Show("Hudtip Heart");
    widgets.Show(FloatingFollower::Id);
    widgets.Alert(AlertMessageType::Info, "Alert_StorageFull");
    Run(1.1f); // long enough to read it
    EXPECT_TRUE(Screens::IsActiveHudTips());
    // A smaller depth lies further back. The widget must exist, since the result of Find is used
    // unchecked.
    auto depthOf = [&](const char* id) { return widgets.Find(id)->Get<LayerPanel>()->depth; };
    EXPECT_LT(depthOf(FloatingFollower::Id), depthOf(TargetActionWidget::Id)) << "it must not cover the buttons";
    OpenMail();
    EXPECT_FALSE(widgets.IsActive(FloatingFollower::Id)) << "it would cover the screen";
    EXPECT_FALSE(widgets.GetUIRoot()->object->GetInChildren<FloatingMessage>()) << "so would an alert";
    // Shown after the screen was opened, unlike the follower, so it isn't hidden but has to be
    // placed behind the screen.
    widgets.Show(FloatingVisitor::Id);
    EXPECT_LT(depthOf(FloatingVisitor::Id), depthOf(MailBoxWidget::Id)) << "the same for a visitor who comes now";
    EXPECT_FALSE(ui.GetSelectedTarget());
    EXPECT_FALSE(Screens::IsActiveHudTips());
    EXPECT_TRUE(IsHudSeen());
    EXPECT_EQ(UIStateGUIView::CurrentWidgetID(), MailBoxWidget::Id);
    Tap(LeftEdge);
    EXPECT_EQ(State(), "GUIView");
    // A Ptr tests as false once its object is destroyed, which shows below whether the second call
    // reused the screen.
    auto first = widgets.Get<MailBoxWidget>();

    // The option replaces the default instead of adding to it, which is why the HUD is now
    // expected to be hidden. Opening the same widget again must build a new one.
    OpenMail(GUIViewOption::CloseOnTouchBG);
    EXPECT_FALSE(first) << "the initializer needs a new screen";
    EXPECT_FALSE(IsHudSeen());
    EXPECT_TRUE(TouchRouter::BelongsToScreen(UITouches->At(LeftEdge)));
    Tap(LeftEdge);
    EXPECT_TRUE(IsNormalPlay());
    OpenMail(GUIViewOption::CloseOnTouchBG | GUIViewOption::NoDim);
    EXPECT_FALSE(TouchRouter::BelongsToScreen(UITouches->At(LeftEdge)))
        << "the town is visible, so taps are meant for it";

    OpenMail();
    Tap(widgets.Find(MailBoxWidget::Id)->Find("Child/Close"));
    EXPECT_TRUE(IsNormalPlay());
    EXPECT_FALSE(widgets.IsActive(MailBoxWidget::Id));
    EXPECT_EQ(UIStateGUIView::CurrentWidgetID(), "");

    // An unknown widget must not leave the player in an empty view with the HUD hidden: one error
    // is reported and normal play goes on.
    ui.ChangeToGUIView("No Such Widget", GUIViewOption::NoHUD);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(IsNormalPlay());
}

TEST_F(UIStatesTest, ATouchStopsTheGlidingCamera) {
    // Returns how far the camera moves within five frames, a tenth of a second in all.
    auto glideOn = [] {
        Vec3 start = Camera::Main()->object->WorldPosition();
        RunFrames(5, 0.02f);
        return Length(Camera::Main()->object->WorldPosition() - start);
    };
    scene.CameraController->SetLookAtTarget(scene.CameraController->GetLookAtPos() + Vec3{20, 0, 0});
    // The result of this first stretch is dropped. The next one proves that the camera is still
    // gliding shortly before the touch, so that standing still afterwards can only come from the
    // press.
    glideOn();
    EXPECT_GT(glideOn(), 0.1f);
    Input->Press(BareGround);
    RunFrames(1, 0.02f);
    EXPECT_LT(glideOn(), 0.01f);
    Input->Release();
    RunFrames(1);
}

TEST_F(UIStatesTest, EachStateAllowsTheRightActions) {
    using enum UIState;
    // Tries the IDs from 0 up to LemurGame, so that must stay the last one, and the expected lists
    // must follow the order of the enum.
    auto allWhere = [&](Fn<bool()> holds) {
        std::vector<UIState> ids;
        for (int id = 0; id <= int(LemurGame); ++id) {
            Be(UIState(id));
            if (holds()) ids.push_back(UIState(id));
        }
        return ids;
    };
    using Ids = std::vector<UIState>;
    // The two permissions differ only in ScreenShot. As that is missing from the next list, the
    // camera may move there while the avatar may not; in BirdsEyeView both may move, and in
    // GUIView neither.
    EXPECT_EQ(allWhere([&] { return ui.IsAllowCameraMove() != ui.IsAllowAvatarMove(); }), Ids{ScreenShot});
    EXPECT_EQ(allWhere([&] { return ui.IsAllowAvatarMove(); }), (Ids{Normal, BirdsEyeView, LemurGameReady, LemurGame}));
    EXPECT_EQ(allWhere([&] { return !ui.IsAllowZoom(); }), (Ids{GUIView, DisplayFurnitre}));
    EXPECT_EQ(allWhere([&] { return ui.IsFreeUIState(); }), (Ids{Idle, Normal, Tutorial}));
    Be(Normal);
    // A dragged item makes even the Normal state count as not free until it is released.
    ui.ItemDragStart();
    EXPECT_FALSE(ui.IsFreeUIState());
    ui.ItemDragRelease();
}

TEST_F(UIStatesTest, ACinematicIgnoresTouchesAndWaitsForTheEndOfADialog) {
    Offer(ActionButtonID::Select, IdentifierType::Prop, &AtOnce);
    auto thing = NewThing(IdentifierType::Prop);
    Be(UIState::Dialog);
    // Requested during a dialog, the cinematic has to wait. Leaving the dialog then leads to
    // Cinematic and not to Normal.
    ui.SetCinematicMode(true);
    RunFrames(2);
    EXPECT_EQ(State(), "Dialog");
    ui.ChangeToBasicState();
    EXPECT_EQ(ui.State.Get(), UIState::Cinematic);
    // The action would run without a button, so an empty log means that the tap never got through.
    Tap(thing);
    EXPECT_EQ(TakeLog(), Texts());
    EXPECT_FALSE(IsHudSeen());
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_GAVE);
    EXPECT_TRUE(IsNormalPlay());

    player->ChangeState(New<CharacterState>(E_CHARACTER_STATE::GIVE));
    RunFrames(1);
    EXPECT_EQ(State(), "Cinematic");
    // Warping to the same place moves nobody but breaks off the giving, and the cinematic must end
    // with it, although no CHARACTER_GAVE event is sent this time.
    player->WarpTo(player->currentPosition);
    EXPECT_TRUE(IsNormalPlay());
}

TEST_F(UIStatesTest, DuringATransitionTouchesAreIgnoredAndTheCameraMoves) {
    Offer(ActionButtonID::Select, IdentifierType::Prop, &AtOnce);
    auto thing = NewThing(IdentifierType::Prop);
    // Even the one thing that is explicitly allowed to receive touches must not get any during a
    // transition.
    ui.SetExclusiveTouchTarget(thing);
    auto arriveFrom = [&](InstanceID room) {
        // The event carries the scene that was left, and the camera state after arrival depends on
        // it: without a room it is OutdoorInit, from a house interior OutdoorEnter.
        WorldSceneData before;
        before.InteriorID = room;
        ui.ChangeState(New<UIStateTransitionPre>());
        EXPECT_TRUE(UITouches->At(LeftEdge));
        ui.ChangeState(New<UIStateTransition>());
        Tap(thing);
        GameManager->OnSceneEvent(E_WORLD_EVENT::SCENE_CHANGED, "", New<OutdoorSceneChangedEventArgs>(before));
        EXPECT_EQ(State() + " " + CameraState(), "Transition SceneChange");
        ui.ChangeState(New<UIStateTransitionPost>());
        return CameraState();
    };
    EXPECT_EQ(arriveFrom({}), "OutdoorInit");
    EXPECT_EQ(arriveFrom({IdentifierType::HouseInterior, 1}), "OutdoorEnter");
    EXPECT_EQ(TakeLog(), Texts());
    ui.ClearExclusiveTouchTarget();
    ui.ChangeToBasicState();
    EXPECT_TRUE(IsNormalPlay());
}

TEST_F(UIStatesTest, ScreenshotsAndFullScreenViewsRestoreEverything) {
    ProvideStandIn<PopupWidget>("Screen Shot Widget");
    Ptr<SceneObject> layout;
    Ref<UIStateBase> views[] = {New<UIStateScreenShot>(/*isNameCardMode=*/false),
        New<UIStateFullScreenView>(FullScreenUI::BuyItem, true, [&](Ptr<SceneObject> made) { layout = made; })};
    for (auto& view : views) {
        ui.ChangeState(view);
        EXPECT_FALSE(widgets.GetUIRoot()->On());
        // Only the full-screen view fills `layout`. For the screenshot it is still null and the
        // main camera must exist; for the full-screen view it is set and the main camera must be
        // off.
        EXPECT_EQ(bool(Camera::Main()), !layout);
        ui.ChangeToBasicState();
        EXPECT_TRUE(IsNormalPlay());
    }
    // The view owns its layout, so leaving the view must have destroyed it.
    EXPECT_FALSE(layout);
}

TEST_F(UIStatesTest, ADialogReportsItsStartAndEndAndRestoresTheView) {
    ProvideStandIn<DialogWidget>();
    auto ear = New<EventEar>();
    WorldEventManager::Instance().AddEventListener(ear.get());
    auto npc = NewCharacter({-27, 10})->object;
    // A reference to the live setting, so the assignment below turns the camera during the talk,
    // and leaving the dialog has to undo those 40 degrees.
    auto& yaw = scene.CameraController->currentSetting.yaw.value;
    float yawBefore = yaw;
    widgets.Alert(AlertMessageType::Info, "Alert_StorageFull");
    Run(1);
    ui.ChangeState(New<UIStateDialog>(npc->Add<Talk>(), npc->GetOrAdd<Identity>(), 2001));
    Run(1);
    EXPECT_FALSE(widgets.GetUIRoot()->object->GetInChildren<FloatingMessage>()) << "it would cover a face";
    EXPECT_EQ(CameraState(), "Talk");
    EXPECT_EQ(widgets.Get<DialogWidget>()->speakerRefID, 2001);
    yaw = yawBefore + 40;
    ui.ChangeToBasicState();
    EXPECT_EQ(yaw, yawBefore);
    EXPECT_TRUE(IsNormalPlay());
    EXPECT_EQ(ear->heard, (Texts{"NPC_DIALOG_OPEN", "NPC_DIALOG_CLOSE"}));
}

TEST_F(UIStatesTest, WhatCoversATalkIsHiddenUntilTheCameraHasLeft) {
    ProvideStandIn<DialogWidget>();
    auto talkWith = [&](Ptr<SceneObject> npc) {
        ui.ChangeState(New<UIStateDialog>(npc->GetOrAdd<Talk>(), npc->GetOrAdd<Identity>(), 2001));
    };
    auto isDrawn = [](Ptr<SceneObject> thing) { return thing->Get<MeshRenderer>()->IsDrawn(); };
    auto npc = NewCharacter({-27, 10})->object, bystander = NewCharacter({-50, 30})->object;
    auto padlock = SceneObject::Create("Padlock", GameManager->Scene->OutdoorMarkGroup);
    for (auto& seen : {npc, bystander, padlock}) seen->Add<MeshRenderer>();
    talkWith(npc);
    // The camera must have reached its place for the talk before its direction is measured, or the
    // obstacles below would not stand in its view.
    Run(2);
    Vec3 toCamera = Normalized(Camera::Main()->object->WorldPosition() - npc->WorldPosition());
    // Both boxes stand on the line from the speaker to the camera, one 3 units away and one only
    // 0.6, where it is easily taken for a part of the speaker.
    auto crate = Meadow::AddBox(LayerDef::collision, npc->WorldPosition() + toCamera * 3, {1, 1, 1});
    auto closetAtHisNose = Meadow::AddBox(LayerDef::collision, npc->WorldPosition() + toCamera * 0.6f, {1, 4, 1});
    // Created when the talk has already begun, so hiding only the marks that exist at its start
    // isn't enough.
    auto lateMark = SceneObject::Create("Exclamation mark", GameManager->Scene->OutdoorMarkGroup);
    for (auto& obstacle : {crate, closetAtHisNose, lateMark}) obstacle->Add<MeshRenderer>();
    // Puts the bystander into the line of sight, too. A place on the ground is given as world x
    // and z.
    bystander->Get<CharacterBase>()->WarpTo({crate->WorldPosition().x, crate->WorldPosition().z});
    Run(1);
    for (auto& hidden : {crate, closetAtHisNose, padlock, lateMark, bystander})
        EXPECT_FALSE(isDrawn(hidden)) << hidden->name;
    EXPECT_TRUE(isDrawn(npc));

    ui.ChangeToBasicState();
    Run(0.2f);
    for (auto& hidden : {crate, padlock}) EXPECT_FALSE(isDrawn(hidden)) << "the camera is still near";
    // The second talk starts while the first one's obstacles are still hidden. The former obstacle
    // is now the speaker and must appear at once, and the delayed clean-up of the first talk must
    // not bring the marks back during the second.
    talkWith(bystander);
    Run(0.1f);
    EXPECT_TRUE(isDrawn(bystander)) << "now this is the speaker";
    Run(0.3f);
    EXPECT_FALSE(isDrawn(padlock)) << "the next talk hides it, too";
    ui.ChangeToBasicState();
    Run(1);
    for (auto& shownAgain : {crate, closetAtHisNose, padlock}) EXPECT_TRUE(isDrawn(shownAgain));

    ProvideStandIn<PopupWidget>("Screen Shot Widget");
    ui.ChangeState(New<UIStateScreenShot>(/*isNameCardMode=*/false));
    EXPECT_FALSE(isDrawn(padlock)) << "screenshots don't show it, either";
    // Switched on before the screenshot ends, so one reason for hiding the marks passes directly
    // into the next. They may return only when the last one is gone.
    ui.SetCinematicMode(true);
    ui.ChangeToBasicState();
    EXPECT_FALSE(isDrawn(padlock)) << "cinematics don't show it, either";
    ui.SetCinematicMode(false);
    Run(1);
    EXPECT_TRUE(isDrawn(padlock));
}

TEST_F(UIStatesTest, InATutorialTheLevelIsShownOnlyWhileStarsFlyAndTapsAreBlocked) {
    auto gauge = widgets.Get<MainHUDWidget>()->GetProfileTarget();
    ui.ChangeState(New<UIStateTutorial>());
    // The blocked case comes twice, to show that it works again after taps were allowed in
    // between.
    for (bool isGateOpen : {false, true, false}) {
        if (isGateOpen)
            CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true);
        else
            CutsceneUITrigger::SetDummyExclusiveTouchTarget();
        Run(1);
        EXPECT_FALSE(gauge->Active());
        // The stars start after half a second, so they are on their way when the gauge is checked
        // after one second. Two more seconds let them arrive, and the gauge must be hidden again
        // at the start of the next round.
        Magnet::Spawn<MagnetExp>(Vec2(), /*startDelayInSec=*/0.5f);
        Run(1);
        EXPECT_EQ(gauge->Active(), !isGateOpen);
        Run(2);
    }
    EXPECT_FALSE(gauge->Active());
    // Removes the dummy target that the last round has set.
    CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true);
}

TEST_F(UIStatesTest, ThePlayerWalksToACharacterAndActsUnlessInterrupted) {
    auto goToNpc = [&](Vec2 place) {
        auto npc = NewCharacter(place)->object;
        ui.ChangeState(New<UIStateFocusTargetAndMoveTo>(npc, 1.5f, [&](Ptr<SceneObject> reached) {
            // The player should stop 1.5 units away, so anything from 1 to 2 units is accepted.
            EXPECT_NEAR(Length(reached->WorldPosition() - player->object->WorldPosition()), 1.5, 0.5);
            log.push_back("talk");
            ui.ChangeToBasicState();
        }));
        // Waits until the player has a path, for at most 200 frames or 10 seconds, so the caller
        // gets control back while the walk is under way and can interrupt it.
        for (int frame = 0; frame < 200 && !player->HasSomewhereToGo(); ++frame) RunFrames(1, 0.05f);
        return npc;
    };
    goToNpc({-30, 16});
    Run(6);
    EXPECT_EQ(TakeLog(), Texts{"talk"});
    // From about {-30, 14.5}, where the first walk ended, this is more than 11 units away, which
    // leaves enough of the walk to be interrupted.
    goToNpc({-30, 26});
    player->StopPathMove(/*lookAtCamera=*/false);
    EXPECT_TRUE(IsNormalPlay());
    DestroyNow(goToNpc({-30, 24}));
    Run(6);
    EXPECT_TRUE(IsNormalPlay());
    // Neither the stopped walk nor the one whose target was destroyed may call the action.
    EXPECT_EQ(TakeLog(), Texts());
}

TEST_F(UIStatesTest, JobsWaitForAFreeScreenAndCanBePausedWhileRunning) {
    auto& jobs = UIJobManager::Instance();
    OpenMail();
    JobHelper::PushUI(false, InTwoFrames(Say("1"), Say("2")));
    JobHelper::PushUI(false, Say("3"));
    jobs.Pause();
    RunFrames(5);
    EXPECT_EQ(TakeLog(), Texts());
    // Waiting jobs count as busy, although none has started.
    EXPECT_TRUE(jobs.IsBusy());
    ui.ChangeToBasicState();
    RunFrames(5);
    // The pause doesn't keep the first job from starting once the screen is free, but holds it at
    // its YIELD, and the job behind it has to wait.
    EXPECT_EQ(TakeLog(), Texts{"1"});
    jobs.Resume();
    // One frame is enough for the rest: the first job finishes, and the next one runs directly
    // after it.
    RunFrames(1);
    EXPECT_EQ(TakeLog(), (Texts{"2", "3"}));
    EXPECT_FALSE(jobs.IsBusy());
}
