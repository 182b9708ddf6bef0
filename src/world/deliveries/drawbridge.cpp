/*
 * Clears the bridge, raises it for the first raft of the fleet and lowers it again.
 * BridgeRaftEnter reacts to the raft, moves characters to safe zones, if need be after holding the
 * fleet, and plays the opening clip. It then hands over to BridgeRaftLeave, which lowers the
 * bridge when the raft touches its trigger or the raft's data is no longer departing. While the
 * bridge is up, the stop zones halt characters at its ends. The bridge has to be empty before the
 * clip starts.
 */
#include "world/deliveries/drawbridge.h"
#include "characters/attachments/fishingrod.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/npcs/npc_manager.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/resources/layer_def.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/physics/physics.h"
#include "features/fishing/fishing_rod_widget.h"
#include "features/quests/quest_popups.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/deliveries/raft.h"
#include "world/traits/trait_prop_fixture.h"

COMPONENT(BridgeCharacterEnter, Component)
COMPONENT(BridgeRaftEnter, Component, (bridgeAnim, bridgePropFixture, safeZones, characterStopZones, raftLeave))
COMPONENT(BridgeRaftLeave, Component, (bridgeAnim, bridgePropFixture, characterStopZones))

static bool IsFleetsHead(const Collider& other) {
    // Only the head counts, so the rafts behind it don't raise or lower the bridge again.
    auto fleet = other.object->GetInParents<RaftFleet>();
    return fleet && fleet->IsPartOfHead(*other.object);
}

static Vec2 ToGroundPosition(Vec3 place) { return {place.x, place.z}; }

// ---- the ends of the bridge

void BridgeCharacterEnter::OnTriggerEnter(Ptr<Collider> other) {
    Component::OnTriggerEnter(other);
    if (auto character = other->object->GetInParents<CharacterBase>()) StartRoutine(StopAtFrameEnd(character));
}

Routine BridgeCharacterEnter::StopAtFrameEnd(Ptr<CharacterBase> character) {
    YIELD(WaitForEndOfFrame());
    // The character may have disappeared during the wait, so it is checked again.
    if (character) character->StopPathMove(/*lookAtCamera=*/false);
}

// ---- a raft arrives

bool BridgeRaftEnter::IsOnBridge(Ptr<CharacterBase> character) const {
    constexpr float above = 1, length = 2;
    constexpr size_t mostHits = 20;
    std::array<RayHit, mostHits> hits;
    // The ray starts 1 above the character's position and is 2 long, so it ends 1 below it. All
    // hits are examined, since the bridge need not be the first. Comparing the ClipPlayer rules
    // out parts of another bridge.
    const Ray down{character->object->WorldPosition() + Vec3{0, above, 0}, {0, -1, 0}};
    const size_t count = Physics::RaycastAll(down, length, LayerDef::maskForMountableCollision, hits);
    return std::any_of(hits.begin(), hits.begin() + ptrdiff_t(count), [bridge = bridgeAnim](auto& hit) {
        auto& floor = *hit.collider->object;
        return floor.name.find("Bridge") != std::string::npos && floor.template GetInParents<ClipPlayer>() == bridge;
    });
}

Ptr<SceneObject> BridgeRaftEnter::NearestSafeZone(const CharacterBase& character) const {
    const Vec3 place = character.object->WorldPosition();
    // The result is dereferenced at once, so an empty safeZones would be undefined behaviour.
    // Squared lengths give the same order as lengths.
    return *std::ranges::min_element(
        safeZones, {}, [=](auto& zone) { return SqrLength(zone->WorldPosition() - place); });
}

void BridgeRaftEnter::WarpOffBridge(Ptr<CharacterBase> character) const {
    if (character && character->On() && character->isOutdoor && IsOnBridge(character))
        character->WarpTo(ToGroundPosition(NearestSafeZone(*character)->WorldPosition()));
}

static Ptr<NPC> NpcTalkingWithPlayer() {
    return NPCManager::Instance().GetNPC(DialogManager::Instance().DialogTalkerID());
}

void BridgeRaftEnter::OnTriggerEnter(Ptr<Collider> other) {
    Component::OnTriggerEnter(other);
    if (!IsFleetsHead(*other)) return;
    for (auto& avatar : AvatarManager::Instance().OnlineFriends) WarpOffBridge(avatar->Character);
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    // OpenBridge warps NPCs too. If the partner in a dialog stands on the bridge, opening
    // therefore waits, even when the player stands elsewhere.
    auto partner = NpcTalkingWithPlayer();
    if (player && (IsOnBridge(player) || (partner && IsOnBridge(partner))))
        StartRoutine(WaitForOpenReady(player));
    else
        OpenBridge();
}

bool BridgeRaftEnter::CanOpenBridge(Ptr<PlayerCharacter> player) {
    auto& widgets = WidgetManager::Instance();
    const UIState state = UIManager::Instance().GetCurrentState();
    return !Fishingrod::Of(player) && !widgets.IsActive(FishingRodWidget::Id) &&
           !widgets.IsActive(QuestRewardWidget::Id) && state != UIState::FishingFloatThrow &&
           state != UIState::FishingResult && state != UIState::Dialog;
}

Routine BridgeRaftEnter::WaitForOpenReady(Ptr<PlayerCharacter> player) {
    bool hasWaited = false;
    YIELD(WaitForEndOfFrame());
    while (player && !CanOpenBridge(player)) {
        hasWaited = true;
        // Pausing is repeated each frame because Raft::SetState clears the pause whenever the
        // fleet changes state.
        if (auto fleet = RaftFleet::OfTown()) fleet->Pause();
        YIELD();
    }
    if (auto fleet = RaftFleet::OfTown()) fleet->Resume();
    // The player walks off only if nothing delayed the opening and the UI is in its normal state.
    // After a wait the raft has been held up already, so the player is warped instead. If the
    // player is gone, the warp does nothing and the bridge still opens.
    if (player && IsOnBridge(player) && !hasWaited && UIManager::Instance().GetCurrentState() == UIState::Normal)
        LeadPlayerOff(player, NearestSafeZone(*player)->WorldPosition());
    else {
        WarpOffBridge(player);
        OpenBridge();
    }
}

void BridgeRaftEnter::LeadPlayerOff(Ptr<PlayerCharacter> player, Vec3 target) {
    isLeadingPlayer = true;
    UIManager::Instance().SetCinematicMode(true);
    // Both outcomes of the walk end here, so the bridge opens and cinematic mode ends whether the
    // player arrives or is warped.
    auto open = [SELF] {
        OpenBridge();
        StopLeadingPlayer();
    };
    auto warp = [open, player, target] { // called if there is no path, or if something else has moved the player
        if (player) player->WarpTo(ToGroundPosition(target));
        open();
    };
    player->MoveTo(target, 0, Action<>(open), Action<>(warp));
}

void BridgeRaftEnter::StopLeadingPlayer() {
    // Clearing the flag in the same step makes repeated calls harmless, and OnDisable can't end a
    // cinematic mode that this component didn't start.
    if (std::exchange(isLeadingPlayer, false)) UIManager::Instance().SetCinematicMode(false);
}

void BridgeRaftEnter::OnDisable() {
    Component::OnDisable();
    StopLeadingPlayer();
}

void BridgeRaftEnter::OpenBridge() {
    // NPCs are moved before the fixture and the stop zones are switched on, so that none is left
    // standing on the rising bridge.
    for (auto& npc : NPCManager::Instance().GetNPCList()) WarpOffBridge(npc);
    bridgePropFixture->SetEnabled(true);
    bridgeAnim->Play("start01");
    for (auto& zone : characterStopZones) zone->object->SetActive(true);
    StartRoutine(WaitForOpeningBridge());
}

Routine BridgeRaftEnter::WaitForOpeningBridge() {
    while (bridgeAnim->IsPlaying()) YIELD();
    // If the departure ended while the clip was playing, there is nothing left to wait for and the
    // bridge closes at once.
    if (BridgeRaftLeave::IsRaftDeparting())
        raftLeave->CheckUntilAcrossBridge();
    else
        raftLeave->CloseBridge();
}

// ---- a raft has passed

bool BridgeRaftLeave::IsRaftDeparting() {
    auto raft = DataManager::Instance().Raft.Get();
    return raft && raft->RaftState == ::RaftState::Departing;
}

void BridgeRaftLeave::OnEnable() {
    Component::OnEnable();
    SetBridgeClosed(); // a departing raft starts again from the beginning of its path, in front of the bridge
}

void BridgeRaftLeave::OnTriggerEnter(Ptr<Collider> other) {
    Component::OnTriggerEnter(other);
    if (!IsFleetsHead(*other)) return;
    // Ends the wait started by CheckUntilAcrossBridge, which would otherwise close the bridge a
    // second time when the departure ends.
    StopAllRoutines();
    CloseBridge();
}

void BridgeRaftLeave::CloseBridge() {
    bridgeAnim->Play("end01");
    // The stop zones and the fixture stay on until the closing clip has run its full length, so
    // characters are held back while the bridge is still moving.
    StartRoutine(WaitUntilBridgeClose(bridgeAnim->State("end01")->Length()));
}

Routine BridgeRaftLeave::WaitUntilBridgeClose(float length) {
    YIELD(WaitForSeconds(length));
    SetBridgeClosed();
}

Routine BridgeRaftLeave::WaitUntilAcrossBridge() {
    while (IsRaftDeparting()) YIELD();
    CloseBridge();
}

void BridgeRaftLeave::SetBridgeClosed() {
    bridgeAnim->ReturnToRestPose();
    bridgePropFixture->SetEnabled(false);
    for (auto& zone : characterStopZones) zone->object->SetActive(false);
}
