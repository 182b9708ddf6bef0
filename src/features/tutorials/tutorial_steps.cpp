// Steps for the tutorials' scripts.
#include "characters/agents/nt_agent_helper.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "engine/time/local_clock.h"
#include "features/rewards/floating_message.h"
#include "features/rewards/magnets/magnet.h"
#include "features/tutorials/cutscene_manager.h"
#include "features/tutorials/tutorial_base.h"
#include "net/net_message_context.h"
#include "protocol/achievement.h"
#include "requests/avatar/level_reward_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_job_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/grid/grid_system.h"

// ---- talking and waiting

Ptr<Running> TutorialBase::Await(Ptr<Running> step) { return awaited = step; }

Routine TutorialBase::WaitForFlyingPrizes() {
    constexpr float Patience = 8;
    if (Magnet::IsAnyFlying()) CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
    for (float waited = 0; Magnet::IsAnyFlying() && waited < Patience; waited += Time::delta) YIELD();
}

// Unread alerts would cover the speaker's face. UIStateDialog removes those that were read.
static Routine WaitUntilAlertsAreRead() {
    constexpr float Patience = 2; // maximum wait in seconds, in case the player keeps causing alerts
    if (FloatingMessage::IsAnyUnread()) CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
    for (float waited = 0; FloatingMessage::IsAnyUnread() && waited < Patience; waited += Time::delta) YIELD();
}

Routine TutorialBase::Talk(int32_t npcRefID, std::string tag, bool walksUp) {
    YIELD(WaitForFlyingPrizes());
    YIELD(WaitUntilAlertsAreRead());
    YIELD(Await(NTAgentHelper::TalkAndWait(NTAgentHelper::GetAgent(npcRefID), tag, walksUp, /*hideArrow=*/true)));
}

TutorialBase::Condition TutorialBase::WithTimeout(float seconds, Condition condition) {
    return [condition, end = LocalClock::Now() + Seconds(seconds)] { return condition() || LocalClock::Now() > end; };
}

Routine TutorialBase::WaitUntilPlayerIdle() {
    auto player = PlayerHelper::GetPlayer();
    while (!UIManager::Instance().IsBasicState()) YIELD();
    while (!player->IsInState({E_CHARACTER_STATE::IDLE})) {
        // Checked in each frame, because a player who was on their way to a bench sits down only now.
        if (player->GetOccupyingProp())
            player->ReleasePropAndDoAction({}, nullptr, ReleasePropOptions::MandatoryRelease);
        YIELD();
    }
}

// Waits until the player has closed the screens for all new levels. The reward for a level is requested only once the
// screen for the previous level is closed, and a screen may also wait for a speech bubble.
Routine TutorialBase::WaitForLevelUp() {
    constexpr float Patience = 10; // maximum wait in seconds, because the reward may be refused
    constexpr float UntilItShows = 1;
    auto me = DataManager::Instance().MyAvatar;
    auto isShowing = [] { return UIJobManager::Instance().IsBusy(); };
    for (float waited = 0; me->RewardLevel < me->Level && waited < Patience;) {
        YIELD();
        if (!isShowing()) waited += Time::delta;
    }
    YIELD(WaitForSeconds(UntilItShows));
    while (isShowing() || !UIManager::Instance().IsBasicState()) YIELD();
}

Routine TutorialBase::Close() {
    YIELD(NetworkHelper::SendTutorialSave(/*tutorialRef=*/0, Orvo::TutorialState::Closed)->ToRoutine());
}

// ---- pointing

bool TutorialBase::IsOpen(const std::string& screen) {
    auto& widgets = WidgetManager::Instance();
    auto slides = widgets.Get<WidgetBaseEx>(screen); // other widgets have no closing animation
    bool isClosing = slides && !slides->IsExpanded() && slides->State() != WidgetBaseEx::ExpandProgress;
    return widgets.IsActive(screen) && !isClosing;
}

void TutorialBase::PointAt(Ptr<SceneObject> widget, float arrowDistance) {
    CutsceneUITrigger::SetExclusiveTouchTarget(widget, /*showArrow=*/true, /*rotate=*/0, /*holdLock=*/true);
    auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget);
    if (arrow) arrow->SetFlipsNearTop()->SetDistance(arrowDistance);
}

void TutorialBase::PointAtIfShown(Ptr<SceneObject> widget, float arrowDistance) {
    if (widget && widget->Active())
        PointAt(widget, arrowDistance);
    else
        CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
}

void TutorialBase::PointAtShopButton(Ptr<SceneObject> button) {
    if (!showHudShopButton) ShowShopButton();
    PointAt(button);
}

void TutorialBase::AllowTouchOnlyOn(Ptr<SceneObject> widget) {
    WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
    CutsceneUITrigger::SetExclusiveTouchTarget(widget, /*showArrow=*/false, /*rotate=*/0, /*holdLock=*/true);
}

Routine TutorialBase::AwaitTapOn(Ptr<SceneObject> button, Action<> onTap) {
    struct Tap final : Obj {
        bool hasCome = false;
    };
    auto tap = New<Tap>();
    // The arrow is shown separately, because SetExclusiveTouchTarget ignores the handler if the arrow is already on the
    // button.
    CutsceneUITrigger::SetExclusiveTouchTarget(
        button, /*showArrow=*/false, /*rotate=*/0, /*holdLock=*/true, [tap, onTap] {
            CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
            tap->hasCome = true;
            Call(onTap);
        });
    WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget)->SetTarget(button);
    while (!tap->hasCome) YIELD();
}

Ptr<Running> TutorialBase::PointInTownUntil(Ptr<SceneObject> thing, Condition condition, float height) {
    CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
    return Await(NTAgentHelper::ShowArrowBackAndWait(thing, condition, height, /*waitTime=*/1));
}

Routine TutorialBase::LeadInto(Ptr<SceneObject> building) {
    auto isInside = [] {
        return !DataManager::Instance().IsOutdoor() &&
               UIManager::Instance().IsInState({UIState::Tutorial, UIState::Normal});
    };
    auto hasLostMenu = [] { // a new level's screen has closed the building's menu
        return DataManager::Instance().IsOutdoor() && UIManager::Instance().GetCurrentState() == UIState::Tutorial &&
               !IsOpen<TargetActionWidget>() && CutsceneUITrigger::AllowsAllWidgets();
    };
    while (!isInside()) {
        YIELD(PointInTownUntil(building, [=] { return IsOpen<TargetActionWidget>() || isInside(); }));
        if (auto menu = Opened<TargetActionWidget>()) PointAt(menu->GetButton(ActionButtonID::BuildingEnter));
        YIELD(WaitUntil([=] { return isInside() || hasLostMenu(); }));
    }
}

Routine TutorialBase::ShowDrag(Finder widget, ListFinder over, Drags drags) {
    constexpr int MostRounds = 100;
    constexpr float Pause = 0.4f;
    auto& widgets = WidgetManager::Instance();
    for (; animIdx < MostRounds; ++animIdx) {
        while (!widget()) YIELD();
        AllowTouchOnlyOn(widget());
        auto finger = widgets.Show(FingerWidget::Id)->Get<FingerWidget>();
        finger->target = widget();
        YIELD(WaitForSeconds(Pause));
        finger->press();
        YIELD(WaitForSeconds(Pause));
        finger->drag();
        if (drags == Drags::ItsPicture && widget()) finger->SetDragIcon(widget());
        for (auto& place : over()) {
            if (!place) continue;
            finger->target = finger->oldTarget = place;
            while (finger->oldTarget) YIELD();
            if (drags == Drags::ItsPicture) widgets.Spawn("Effect Widget")->SetWorldPosition(finger->GetFingerPos());
        }
        finger->release();
        widgets.Hide(FingerWidget::Id);
        YIELD(WaitForSeconds(Pause));
    }
    for (;;) { // the animation no longer repeats, but the player can still drag the widget
        if (auto shown = widget()) AllowTouchOnlyOn(shown);
        YIELD();
    }
}

// ---- people and places

Pose TutorialBase::StandingAt(Vec2 place) { return {{place.x, 0, place.y}, {}}; }

static Ptr<CameraController> View() { return GameManager->Scene->CameraController; }

void TutorialBase::Look(Vec2 place, float zoomRate) {
    View()->SetZoomRate(zoomRate);
    View()->SetLookAtGround({place.x, 0, place.y});
}

void TutorialBase::Look(Ptr<SceneObject> thing, float zoomRate) {
    View()->SetZoomRate(zoomRate);
    View()->SetLookAtTarget(thing);
}

void TutorialBase::AimCameraAtPlayer() { View()->SetLookAtTarget(PlayerHelper::GetPlayer()->object); }

void TutorialBase::PutNpc(int32_t npcRefID, Vec2 place) {
    auto& grids = GridSystem::Instance();
    auto [x, y] = GridPos(place);
    if (!grids.IsWalkable(/*outdoor=*/true, x, y)) { // the player has built something there
        // The search starts closer to the camera, where the building is less likely to hide the NPC.
        auto beside = grids.SearchNearest(/*outdoor=*/true, {x, y + 1}, [](auto& cell) { return cell.IsWalkable(); });
        if (beside) place = {float(beside->GridX()), float(beside->GridY())};
    }
    NTAgentHelper::SetPosition(NTAgentHelper::GetAgent(npcRefID), place);
}

void TutorialBase::MakeNpcRunTo(int32_t npcRefID, Vec2 place) {
    NTAgentHelper::MoveTo(
        NTAgentHelper::GetAgent(npcRefID), /*run=*/true, /*lookAtPlayer=*/true, New<Reactive::TargetPos>(place));
}

void TutorialBase::ReturnNpcHome(int32_t npcRefID) {
    NTAgentHelper::MoveTo(NTAgentHelper::GetAgent(npcRefID), /*run=*/true, /*lookAtPlayer=*/true,
        New<Reactive::TargetWaypoint>("fixed", npcRefID));
}

Ptr<Running> TutorialBase::WaitForNpc(int32_t npcRefID) {
    return Await(NTAgentHelper::WaitUntilArrive(NTAgentHelper::GetAgent(npcRefID), /*tolerant=*/false));
}

Ptr<Running> TutorialBase::MakePlayerRunTo(Vec2 place) {
    PlayerHelper::MoveTo(/*run=*/true, New<Reactive::TargetPos>(place));
    return Await(PlayerHelper::WaitUntilArrive());
}

Routine TutorialBase::PrepareAtFarm() {
    YIELD(TutorialBase::Prepare());
    YIELD(WaitUntilPlayerIdle());
    PutNpc(NpcRefID_Wiz, WizAtFarm);
    PutNpc(NpcRefID_Pierre, PierreAtFarm);
    PlayerHelper::LookAt(/*step=*/true, New<Reactive::TargetNpc>(NpcRefID_Wiz));
    AimCameraAtPlayer();
    YIELD(WaitForSeconds(1));
}
