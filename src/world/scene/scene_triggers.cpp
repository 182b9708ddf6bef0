/*
 * Three independent zones react to collider callbacks. The lift's callbacks only note whether the
 * player is inside, and Update starts the clips. The pond's callbacks create and remove a message
 * screen, and the tunnel's callback switches the smoke directly.
 */
#include "world/scene/scene_triggers.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "features/rewards/floating_pond_message.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "world/landmarks/train.h"

COMPONENT(ElevatorPoint, Component)
COMPONENT(PondCharacterEnter, Component)
COMPONENT(TunnelTrainEnter, Component)

// ---- the lift

void ElevatorPoint::Awake() {
    // Has to be set in Awake, because OnEnable calls Init, which plays a clip with it.
    elevatorAnim = object->Parent()->Get<ClipPlayer>();
    if (!Get<Collider>()) object->Add<BoxCollider>();
    Get<Collider>()->isTrigger = true;
}

void ElevatorPoint::Init() {
    elevatorAnim->Play("close");
    // The flags must be equal here, or Update would play another clip after this one.
    isOpened = playerIsInside = false;
}

void ElevatorPoint::OnTriggerEnter(Ptr<Collider> other) {
    if (other->object->tag == "Player") playerIsInside = true;
}

void ElevatorPoint::OnTriggerExit(Ptr<Collider> other) {
    if (other && other->object->tag == "Player") playerIsInside = false;
}

void ElevatorPoint::Update() {
    // A running clip is never interrupted. If the player steps in and out again while it plays,
    // the flags are equal at its end and nothing more happens.
    if (isOpened == playerIsInside || elevatorAnim->IsPlaying()) return;
    isOpened = playerIsInside;
    elevatorAnim->Play(isOpened ? "open" : "close");
}

// ---- the pond

static bool BelongsToPlayer(Ptr<Collider> collider) {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    // Without the first check, a collider that belongs to no character would match a missing
    // player, as both are null.
    return player && collider && collider->object->GetInParents<CharacterBase>() == player;
}

void PondCharacterEnter::OnTriggerStay(Ptr<Collider> other) {
    // Checked for as long as the player stays, so the message also appears if they join the
    // contest while standing here, and goes when they no longer take part.
    if (BelongsToPlayer(other)) OpenPondFishingGuide();
}

void PondCharacterEnter::OnTriggerExit(Ptr<Collider> other) {
    if (BelongsToPlayer(other)) HidePondAlert();
}

void PondCharacterEnter::OpenPondFishingGuide() {
    auto& data = DataManager::Instance();
    auto contest = data.Town->PondFishing;
    bool takesPart = contest && contest->JoinState.Get() == PondFishingContestJoinState::Joined &&
                     contest->IsJoined(data.MyAvatarID);
    if (!takesPart) return HidePondAlert();
    // This is reached again and again. ShowPondAlert creates the screen before its first wait, so
    // later calls find it and start no second routine.
    if (!WidgetManager::Instance().Find(FloatingPondMessage::Id)) StartRoutine(ShowPondAlert());
}

Routine PondCharacterEnter::ShowPondAlert() {
    auto screen = WidgetManager::Instance().Create(FloatingPondMessage::Id, FloatingPondMessage::Id);
    YIELD(WaitForSeconds(1));
    auto prompt = screen ? screen->Get<FloatingPondMessage>() : nullptr;
    // The message may have changed during the wait. One that is already showing isn't replaced by
    // the idle prompt.
    bool isCasting = prompt && prompt->GetPondAlertMsgType() != PondAlertMessageType::None;
    if (prompt && !isCasting) prompt->Play(PondAlertMessageType::Idle, "PondFishing_Alert_Ready");
}

void PondCharacterEnter::HidePondAlert() {
    // A routine may still be in its one-second wait, and would otherwise go on after its screen is
    // destroyed.
    StopAllRoutines();
    if (auto screen = WidgetManager::Instance().Find(FloatingPondMessage::Id))
        WidgetManager::Instance().Destroy(screen);
}

// ---- the tunnel

void TunnelTrainEnter::OnTriggerEnter(Ptr<Collider> other) {
    // The collider may be on a part of the train, so the parents are searched too.
    auto train = other->object->GetInParents<Train>();
    if (!train) return;
    // In any state other than these two, the smoke stays as it is.
    if (train->trainState == Train::E_TRAIN_STATE::ARRIVAL) train->EnableSmoke(/*viaTunnel=*/true);
    if (train->trainState == Train::E_TRAIN_STATE::DEPARTURE) train->DisableSmoke(/*viaTunnel=*/true);
}
