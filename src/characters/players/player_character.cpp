/*
 * Steers the local player's character frame by frame, answers events for it and manages its
 * lantern. moveType selects the work of each Update, and ResetMove and OnTargetReached hand
 * control back by setting UserControlled. The character registers itself as an input listener in
 * Start and must be removed again in OnDestroy. Messages go to the base class first; after that,
 * widget events start and end conversations, while world events stop a waiting tap or answer the
 * phone. The lantern appears with the first ApplyLuminance that can spawn it, so the methods that
 * use it accept that there is none yet.
 */
#include "characters/players/player_character.h"
#include "characters/attachments/effect_group.h"
#include "characters/attachments/lantern.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/states/character_state_gestures.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/character_state_walk.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"

COMPONENT(PlayerCharacter, CharacterBase)

// ---- lifecycle

void PlayerCharacter::Awake() {
    CharacterBase::Awake();
    InitBones("human", Blueprint::Gender::Both);
    ImmediatePartsLoading = true;
    moveType = MoveType::UserControlled;
}

void PlayerCharacter::Start() {
    CharacterBase::Start();
    InputManager::Instance().AddInputListener(Ptr<InputListener>::Of(this, this), /*high=*/false);
    EffectGroupOf(object);
}

void PlayerCharacter::OnDestroy() {
    CharacterBase::OnDestroy();
    InputManager::Instance().RemoveInputListener(Ptr<InputListener>::Of(this, this));
    // The lantern is spawned with the scene's effect group instead of this object, so the
    // character has to destroy it itself.
    if (flashLight) Destroy(flashLight->object);
}

void PlayerCharacter::Update() {
    switch (moveType) {
    case MoveType::UserControlled: BecomeIdleAfterEmotion(); break;
    case MoveType::Waypoint: UpdateWaypoint(Time::delta); break;
    case MoveType::Follow: CheckForFollow(followTarget); break;
    case MoveType::Path: FollowPath(Time::delta); break;
    default: break;
    }
    // Runs after the switch, so the base update already sees a state or move type that was changed
    // there.
    CharacterBase::Update();
}

// ---- moves

void PlayerCharacter::ResetMove() { // doesn't call the base function, which is empty
    constexpr float scriptedRunSpeed = 4.5f;
    moveType = MoveType::UserControlled;
    followTarget = nullptr;
    runSpeed = canRun ? scriptedRunSpeed : 0;
}

void PlayerCharacter::OnTargetReached() {
    // Set before the base call, so that a move type chosen during that call isn't overwritten
    // here.
    moveType = MoveType::UserControlled;
    UIManager::Instance().ClearMoveTarget();
    CharacterBase::OnTargetReached();
}

void PlayerCharacter::OnStopPathMove() { // doesn't call the base function, which would set MoveType::Fixed
    // Only a path move gives control back. A stop during Waypoint or Follow keeps that mode, and
    // Update goes on with it.
    if (moveType == MoveType::Path) moveType = MoveType::UserControlled;
    UIManager::Instance().ClearMoveTarget();
}

void PlayerCharacter::OnPathNotFound(Vec2) { DialogManager::Instance().SpeakMessage("MPC_NoPath"); }

void PlayerCharacter::CheckForFollow(Ptr<PhysicalObject> target) {
    // A follow step starts only from idle, so the calls that Update makes while the character
    // walks or gestures do nothing. If the target is gone, moveType stays Follow until something
    // resets it.
    if (!target || GetCurrentCharacterState() != E_CHARACTER_STATE::IDLE) return;
    CharacterStateFollow::BeginIfNeeded(
        *this, target, {.tooNear = 0.8f, .tooFar = 2, .outOfSight = 5, .minDistance = 1, .retargetDistance = 1.3f});
}

void PlayerCharacter::UpdateRangePosition(Vec3 targetPhysicPos, float range) {
    UpdateTargetPosition(targetPhysicPos);
    // Shortens the way by `range`: with 5 left to go and a range of 2, the target lies 3 ahead on
    // the same line. If the character is already within range, max() gives 0 and it stays where it
    // is instead of backing away.
    targetPosition = MoveTowards(currentPosition, targetPosition, std::max(distanceToStop - range, 0.f));
}

// ---- events

bool PlayerCharacter::OnMessage(Ref<EventBase> msg) {
    CharacterBase::OnMessage(msg);
    if (auto event = As<WidgetEvent>(msg)) OnWidgetEvent(*event);
    auto event = As<WorldEvent>(msg);
    // The result concerns world events only: the base function's answer is dropped, and a message
    // that isn't a WorldEvent gives false.
    return event && OnWorldEvent(*event);
}

void PlayerCharacter::OnWidgetEvent(const WidgetEvent& event) {
    using enum E_CHARACTER_STATE;
    auto state = GetCurrentCharacterState();
    if (event.Type() == E_WIDGET_EVENT::NPC_DIALOG_OPEN) {
        auto talk = event.GetParam<Ptr<Talk>>(0);
        // An emotion or a phone call isn't interrupted by a dialog that opens, although closing a
        // dialog does end the phone state below.
        if (talk && !HasEmotion() && state != PHONE_ANSWER)
            ChangeState(New<CharacterStateTalking>(talk->Get<CharacterBase>(), CharacterStateTalking::Listens));
    } else if (event.Type() == E_WIDGET_EVENT::NPC_DIALOG_CLOSE && (state == TALKING || state == PHONE_ANSWER)) {
        ChangeState(New<CharacterStateIdle>(), /*reset=*/true);
    }
}

bool PlayerCharacter::OnWorldEvent(const WorldEvent& event) {
    // The waiting tap holds an object of the scene that is about to go. There is no return here,
    // so the event still reaches HandleGiftEvent.
    if (event.Type() == E_WORLD_EVENT::SCENE_BEFORE_CHANGING && tapInWaiting) tapInWaiting->Stop();
    if (event.Type() != E_WORLD_EVENT::PLAYER_PHONE_ANSWERED) return HandleGiftEvent(event);
    auto answer = [self = Ptr(this)] { self->ChangeState(New<CharacterStatePhoneAnswer>()); };
    ReleasePropAndDoAction({}, answer, ReleasePropOptions::None);
    return true;
}

// ---- the lantern

void PlayerCharacter::ApplyLuminance(float pointLightValue, float glowValue) {
    // If there is no effect group yet or the spawning fails, flashLight stays null and the next
    // call tries again.
    if (auto effects = GameManager->Scene->FXGroup; effects && !flashLight)
        if (auto lantern = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_Flash_LanternA01", effects))
            flashLight = lantern->Get<Lantern>();
    if (flashLight) flashLight->ApplyLuminance(pointLightValue, glowValue);
    CharacterBase::ApplyLuminance(pointLightValue, glowValue);
}

void PlayerCharacter::ResetLanternPosition() {
    if (flashLight) flashLight->ResetPosition();
}

void PlayerCharacter::MoveLanternAsideFor(const std::vector<Ptr<SceneObject>>& people) {
    if (flashLight) flashLight->MoveAsideFor(people);
}
