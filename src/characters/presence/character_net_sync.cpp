/*
 * Tells the other players where the player's character goes. While syncStage is Update, samples
 * compare the character with `saved`, the last place that counts as sent; a difference is marked
 * in dirtyFlag and sent by a later sample through FlushSync. NotifySpawn instead sends a complete
 * place, together with an introduction for peers who haven't had one. It also records whether the
 * character is outdoors, and after a change between indoors and outdoors the samples and SendStop
 * stay silent until it has run.
 */
#include "characters/presence/character_net_sync.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/spawn_action.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "engine/object/component_type.h"
#include "protocol/login.h"
#include "protocol/town.h"
#include "requests/social/peer_routes.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/connection_info.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(CharacterNetSync, Component)

Ptr<CharacterBase> CharacterNetSync::Character() const { return Get<CharacterBase>(); }

void CharacterNetSync::Start() {
    WorldEventManager::Instance().AddEventListener(this);
    if (GameManager->NetSync == NetSyncMode::Multi) syncStage = SyncStage::Begin; // GAME_MODE_CHANGED was sent earlier
}

void CharacterNetSync::OnDestroy() { WorldEventManager::Instance().RemoveEventListener(this); }

bool CharacterNetSync::OnMessage(Ref<EventBase> msg) {
    auto event = As<WorldEvent>(msg);
    if (event && (event->Type() == E_WORLD_EVENT::GAME_MODE_CHANGED || event->Type() == E_WORLD_EVENT::TOWN_CONFIGURED))
        syncStage = GameManager->NetSync == NetSyncMode::Multi ? SyncStage::Begin : SyncStage::End;
    return false;
}

// ---- moves

void CharacterNetSync::Update() {
    if (syncStage == SyncStage::Idle) return;
    auto character = Character();
    // Returns before the stage advances, so a pending Begin or End waits until the ride is over
    // and the UI allows syncing.
    if (!character || character->onRiding || !UIManager::Instance().IsAllowNetMoveSync()) return;
    if (syncStage == SyncStage::Update)
        Sample();
    else
        syncStage = syncStage == SyncStage::Begin ? SyncStage::Update : SyncStage::Idle;
}

// Takes one step per sample: a change is noticed in one sample and sent in a later one at the
// earliest. If SYNC_SEND_INTERVAL hasn't passed yet, the mark stays, and a position is read afresh
// when it is finally sent.
void CharacterNetSync::Sample() {
    if (Time::unscaled - lastUpdate < SYNC_UPDATE_INTERVAL) return;
    lastUpdate = Time::unscaled;
    // After the character has gone through a door, waits until NotifySpawn has sent its new place.
    if (Character()->isOutdoor != isOutdoor) return;
    if (dirtyFlag == DirtyFlags::Clear)
        DetectChange();
    else if (CharacterHelper::IsPropAttachedState(Character()->GetCurrentCharacterState()))
        // Drops the walk to the prop. If it were sent after the prop's route, the character would get up again.
        DiscardSync();
    else if (!IsChangeBigEnough())
        dirtyFlag = DirtyFlags::Clear; // otherwise no later change would be noticed
    else if (Time::unscaled - lastSync > SYNC_SEND_INTERVAL)
        FlushSync();
}

void CharacterNetSync::DetectChange() {
    using enum E_CHARACTER_STATE;
    constexpr float noticedTurn = 30;
    auto character = Character();
    auto state = character->GetCurrentCharacterState();
    if (state != IDLE && state != WALK && state != RUN && state != ENTER_WARP && state != FISHING_CASTING &&
        state != POND_FISHING_CAST)
        return;
    // On a path the goal is what counts, so a new goal is noticed at once. Without a path, the
    // character must have reached its stopping place first.
    if (character->moveType == CharacterBase::MoveType::Path) {
        pathTargetPosition = character->GetPathTargetPosition();
        if (pathTargetPosition != saved.position) dirtyFlag = DirtyFlags::Path;
    } else if (character->DistanceToStop() == 0) {
        // The wrapped difference takes the short way round: from 350 to 10 degrees is a turn of
        // 20, which goes unnoticed.
        bool hasTurned = std::abs(WrapAngle(character->targetAngle - saved.angle)) > noticedTurn;
        if (hasTurned || (state == IDLE && IsAwayFromSentPosition())) dirtyFlag = DirtyFlags::Position;
    }
}

// Returns true if the character moved without notifying the other players: on the way to a conversation or to work, in
// a cutscene, or by a warp.
bool CharacterNetSync::IsAwayFromSentPosition() const {
    // Shorter than a step aside, so that such a step is noticed even if it is over before the next sample.
    constexpr float unnoticed = 0.3f;
    // A path may end stopDistance short of its goal, and that gap isn't a move. With a stop
    // distance of 1.5, resting 1.5 from the goal is below the limit of 1.8, but 2 is noticed.
    return Length(Character()->targetPosition - saved.position) > saved.stopDistance + unnoticed;
}

// Checks the marked change again at a later sample. If the character turned by 40 degrees and has
// turned back since, nothing is left to send. The limits are finer than those in DetectChange, so
// a lasting turn passes.
bool CharacterNetSync::IsChangeBigEnough() const {
    constexpr float leastDistance = 0.01f, leastTurn = 3;
    if (dirtyFlag == DirtyFlags::Path) return Length(pathTargetPosition - saved.position) >= leastDistance;
    auto character = Character();
    return Length(character->targetPosition - saved.position) >= leastDistance ||
           std::abs(WrapAngle(character->GetMoveTargetAngle() - saved.angle)) >= leastTurn;
}

// Makes the current goal the new basis for comparison, whether or not a message follows. The
// height is taken over just for a position, as a path's goal comes without one.
void CharacterNetSync::MarkChangeSent() {
    auto character = Character();
    if (dirtyFlag == DirtyFlags::Path) {
        saved.position = pathTargetPosition;
        saved.stopDistance = character->PathStopAtDistance();
    } else {
        saved.position = character->targetPosition;
        saved.height = character->targetHeight;
        saved.stopDistance = 0;
    }
    saved.angle = character->GetMoveTargetAngle();
    saved.fastMove = character->FastMoveMode();
    dirtyFlag = DirtyFlags::Clear;
    lastSync = Time::unscaled;
}

void CharacterNetSync::FlushSync() {
    if (dirtyFlag == DirtyFlags::Clear) return;
    // Comes before the check for friends, so moves made while nobody is there to see them count as
    // sent and aren't made up for later.
    MarkChangeSent();
    if (!AvatarManager::Instance().HasActiveFriends() || Character()->IsManualSyncMoveMode()) return;
    NetworkHelper::P2P::SendPositionMove(NextSyncID(), saved.position, saved.angle, saved.stopDistance, saved.fastMove);
}

void CharacterNetSync::SendStop() {
    if (Character()->isOutdoor != isOutdoor) return; // NotifySpawn will send the new place
    // Forces a message with the present place even if no sample has noticed a change, and without
    // waiting for SYNC_SEND_INTERVAL.
    dirtyFlag = DirtyFlags::Position;
    FlushSync();
}

// Accepts a marked change without telling anybody; without a mark, `saved` stays as it is.
void CharacterNetSync::DiscardSync() {
    if (dirtyFlag != DirtyFlags::Clear) MarkChangeSent();
}

// Unlike DiscardSync, takes over the present place even if nothing is marked.
void CharacterNetSync::ClearDirty() {
    dirtyFlag = DirtyFlags::Position;
    MarkChangeSent();
    // MarkChangeSent has set this to 0 for a position, so the path's distance must be put in
    // afterwards.
    saved.stopDistance = Character()->PathStopAtDistance();
}

// ---- introductions

static Ref<Orvo::PeerInfo> PeerInfoOf(const MyAvatarData& me) {
    auto info = New<Orvo::PeerInfo>();
    info->Nickname = me.Nickname.Get();
    info->Gender = me.Appearence->Gender;
    info->Outfit = me.Appearence->GetAvatarOutfit();
    info->LevelPoint = int16_t(me.Level);
    info->FameRef = me.FameRefID.Get();
    info->ParentControlMode = me.ParentControlMode.Get();
    info->PenaltyPoint = me.PenaltyPoint.Get();
    info->Head = me.Head;
    return info;
}

void CharacterNetSync::NotifySpawnToAll() { NotifySpawn(GameManager->Connection->P2pGroupID); }

void CharacterNetSync::NotifySpawn(int groupOrHost) {
    auto& data = DataManager::Instance();
    // Lets Sample and SendStop work again after a door. This and the new basis below take effect
    // even if the addressee turns out to be unknown.
    isOutdoor = Character()->isOutdoor;
    // Selects the branch of MarkChangeSent that also records the height, which the message needs.
    dirtyFlag = DirtyFlags::Position;
    MarkChangeSent();

    bool toAll = groupOrHost == GameManager->Connection->P2pGroupID;
    if (!toAll && !data.PeerLocations.contains(groupOrHost)) return;
    bool isNewToSomebody = false;
    for (auto& [host, peer] : data.PeerLocations)
        if (toAll || host == groupOrHost) isNewToSomebody |= !std::exchange(peer->InformedMe, true);

    InstanceID interior = data.GetWorldScene()->InteriorID;
    NetworkHelper::P2P::SendPositionSpawn(groupOrHost, interior.Type, interior.No, saved.position, saved.height,
        saved.angle, isNewToSomebody ? PeerInfoOf(*data.MyAvatar) : nullptr, GetSpawnAction(Character(), syncID));
}
