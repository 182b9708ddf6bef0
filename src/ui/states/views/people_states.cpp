#include "ui/states/views/people_states.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "features/rewards/floating_message.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/basic_states.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"

// ---- dialogs

void UIStateDialog::Enter() {
    UIStateBase::Enter();
    if (auto camera = GameManager->Scene->CameraController)
        UndoOnLeave([camera, cameraYaw = camera->currentSetting.yaw.value] {
            if (camera) camera->currentSetting.yaw.value = cameraYaw;
        });
    StateSteps::HideHud();
    StateSteps::HideSideWidgets();
    StateSteps::HideLineNotices();
    FloatingMessage::RemoveReadMessages();
    // Undo steps run in reverse order, so this event is sent after the box has been hidden.
    if (talk)
        UndoOnLeave(
            [talk = talk] { WorldEventManager::Instance().SendEvent(E_WIDGET_EVENT::NPC_DIALOG_CLOSE, {talk}); });

    auto box = As<DialogWidget>(ShowUntilLeft(DialogWidget::Id));
    box->talker = talkerIdentify;
    box->speakerRefID = speakerId;
    box->isPhone = false; // a phone call sets it afterwards
    UIManager::Instance().DeselectObject();
    StateSteps::ResetRangeEvents();
    if (!talk) return;
    WorldEventManager::Instance().SendEvent(E_WIDGET_EVENT::NPC_DIALOG_OPEN, {talk});
    if (!StateSteps::IsCameraSetToFacePeople()) return;
    StateSteps::ChangeCameraState(New<CameraStateTalk>(talk->object));
    HideMarksUntilLeft();
}

void UIStateDialog::Update() {
    auto player = StateSteps::PlayersCharacter();
    if (!player || !talk || !StateSteps::IsCameraSetToFacePeople()) return;
    HideWhatCovers({player->object, talk->object});
    constexpr int framesBetweenLooks = 6; // not every frame, because each check goes through all objects in the town
    if (Time::frame % framesBetweenLooks != 0) return;
    HideMarksUntilLeft(); // also hides the marks that have appeared since Enter
    if (DataManager::Instance().IsOutdoor()) HideThingsNearCamera(player->object);
}

// Hides whatever is very close to the camera, such as a roof's edge or a treetop. It would cover half of the screen,
// even if it hid neither character.
void UIStateDialog::HideThingsNearCamera(Ptr<SceneObject> player) {
    constexpr float tooClose = 4;
    constexpr int obstacles = ~(LayerDef::maskForGround | LayerDef::maskForGUI);
    std::array<Ptr<Collider>, 20> found;
    size_t count = Physics::OverlapSphere(Camera::Main()->object->WorldPosition(), tooClose, obstacles, found);
    for (auto& collider : std::span(found).first(count)) {
        auto thing = GOHelper::FindWholeObstacle(collider->object);
        if (thing && thing != player && thing != talk->object) HideUntilLeft(thing);
    }
}

// ---- emotions

void UIStateEmotion::Enter() {
    UIStateBase::Enter();
    StateSteps::HideDialog();
    StateSteps::HideHudBottom(/*showOthers=*/false);
    StateSteps::ResetRangeEvents();
    StateSteps::ChangeCameraState(New<CameraStateEmotion>());
    JobHelper::Run(std::move(routine));
}

void UIStateEmotion::Update() {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    StateSteps::KeepLanternFromHidingFaces();
    if (player->GetCurrentCharacterState() == E_CHARACTER_STATE::IDLE_FOR_EMOTION) {
        emotionState = true;
    } else if (emotionState) {
        UIManager::Instance().ChangeState(New<UIStateNormal>(/*emotionView=*/true));
        UIManager::Instance().SelectTarget(player->object);
    } else if (player->IsInState({E_CHARACTER_STATE::IDLE}) && !player->IsOnItsWay()) {
        // After this time, it is clear that no path leads to the character for whom the emotion is meant.
        constexpr float patience = 0.5f; // seconds
        idleTime += Time::delta;
        if (idleTime > patience) UIManager::Instance().ChangeToBasicState();
    }
}

// ---- going to a character

void UIStateFocusTargetAndMoveTo::Enter() {
    UIStateBase::Enter();
    // If the target stayed selected, the next tap would only deselect it.
    UndoOnLeave([] { UIManager::Instance().DeselectObject(); });
    StateSteps::HideDialog();
    StateSteps::HideHudBottom(/*showOthers=*/true);
    StateSteps::HideSideWidgets();
    if (StateSteps::IsCameraSetToFacePeople()) StateSteps::ChangeCameraState(New<CameraStateTargetFocus>());
    if (!target) return;
    GameManager->Scene->CameraController->SetLookAtTarget(target);
    if (auto npc = target->Get<CharacterBase>()) npc->StopPathMove(/*lookAtCamera=*/false);
}

void UIStateFocusTargetAndMoveTo::Walk() {
    Action<> onArrived = WhileCurrent([self = Ptr(this)] { self->hasArrived = true; });
    Action<> onCanceled = WhileCurrent([] { UIManager::Instance().ChangeToBasicState(); });
    auto player = StateSteps::PlayersCharacter();
    if (stopDistance == 0)
        player->MoveToTransform(target, /*turnToBackward=*/true, onArrived, onCanceled);
    else
        player->MoveTo(target->WorldPosition(), stopDistance, onArrived, onCanceled);
}

Routine UIStateFocusTargetAndMoveTo::Run() {
    constexpr float PauseBeforeAction = 0.3f;
    auto camera = GameManager->Scene->CameraController;
    YIELD(); // the camera notices its new target in the next frame
    while (!camera->isIdle) YIELD();
    if (target) {
        Walk();
        while (!hasArrived) YIELD();
        YIELD(WaitForRealSeconds(PauseBeforeAction));
        while (!camera->isIdle) YIELD();
    }
    if (target)
        action(target);
    else
        UIManager::Instance().ChangeToBasicState();
}
