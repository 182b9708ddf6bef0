/*
 * Keeps the dragons, the papers and the tip at the pot in step with the boats and the owner's
 * level. Changed goods or boats lead to Refresh, which redraws papers and tip, while events that
 * concern dragons pass through UpdateBecauseOf. That function gathers reasons in dirtyReason, and
 * CleanDirtyState spends them once the player is outdoors. The reasons have to stay set until the
 * loop over the dragons is done, because UpdateDragon reads them.
 */
#include "world/deliveries/delivery_pot.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/boat.h"
#include "protocol/lookup.h"
#include "requests/orders/boat_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/orders/boat_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "world/deliveries/delivery_dragon.h"
#include "world/effects/level_lock.h"
#include "world/effects/tip_icon_manager.h"
#include "world/landmarks/field_props.h"

COMPONENT(DeliveryPot, WatchfulProp, (broken, unbroken, papers, dragons))

using Reason = DeliveryPotDirtyReason;

void DeliveryPot::Start() {
    WatchfulProp::Start();
    if (!SetFixedPropIdentity(*object, IdentifierType::DeliveryPot)) return;
    GameManager->TownScenePhase.Subscribe(this, [this](TownScenePhase phase) {
        if (phase == TownScenePhase::Unactivated) dirtyReason = Reason::None;
    });
}

void DeliveryPot::Watch() {
    auto& data = DataManager::Instance();
    RefreshOn(data.MyAvatar->Stuff->ChangedAt);
    RefreshOn(data.MyAvatar->Seed->ChangedAt);
    RefreshOn(data.BoatUpdatedAt);
    auto levelUp = WorldEventManager::Instance().OnLevelUpAsObservable();
    levelUp.Subscribe(WhileOn(), [this](auto&) { UpdateBecauseOf(Reason::LevelUp); });
    UpdateBecauseOf(Reason::SceneChanged);
}

void DeliveryPot::UpdateBecauseOf(DeliveryPotDirtyReason reason) {
    // Reasons add up while the player is indoors: LevelUp (2) and DragonAdd (4) are held as 6, and
    // the next call made outdoors handles both.
    dirtyReason |= reason;
    if (DataManager::Instance().IsOutdoor()) CleanDirtyState();
}

bool DeliveryPot::IsBroken() {
    auto& data = DataManager::Instance();
    return !data.Town->IsNpcTown() && data.Town->IsMainArea() && data.Resident->Level < BoatData::RequiredLevel();
}

void DeliveryPot::CleanDirtyState() {
    broken->SetActive(IsBroken());
    unbroken->SetActive(!IsBroken());
    GetOrAdd<LevelLock>()->ShowUntilLevel(
        IsBroken() ? BoatData::RequiredLevel() : 0, {.height = 3.5f, .big = true, .everywhere = true});
    if (!IsBroken()) {
        int boatRef = 0;
        for (auto& dragon : dragons) UpdateDragon(++boatRef, *dragon);
        if (DataManager::Instance().IsInMyTown()) TryToAddFirstBoat();
    }
    dirtyReason = Reason::None;
}

void DeliveryPot::TryToAddFirstBoat() {
    auto& data = DataManager::Instance();
    if (!GameManager->IsTownActive() || !data.Boats.empty()) return;
    auto first = FindRow<Blueprint::Boat>([&](auto& row) { return row.Lv <= data.Resident->Level; });
    auto boats = LockStorage->Boat;
    // Boats can still be empty when this runs again, so the lock keeps a second request from going
    // out while the first is pending.
    if (first && boats->TryLock()) NetworkHelper::SendBoatAdd(first->ID)->Unlock(boats);
}

// ---- the dragons

void DeliveryPot::UpdateDragon(int boatRef, DeliveryDragon& dragon) const {
    // The cases below run from strongest to weakest. A dragon that is already shown is left alone,
    // so a level-up doesn't make it land twice. Dragon 1 skips the landing and stands there at
    // once, whatever the reason.
    auto boat = At(DataManager::Instance().Boats, boatRef);
    if (!boat) return dragon.Hide();
    // DragonCall carries no boat number, so it applies to each dragon that has a boat.
    if (HasAny(dirtyReason, Reason::DragonCall) || boat->BoatState.Get() == Orvo::BoatState::SupplyDone) {
        dragon.PlayDelivering(*boat);
        boat->CoolTimeSkipped = false;
    } else if (dragon.State() != DeliveryDragon::DragonState::None)
        return;
    else if (HasAny(dirtyReason, Reason::SceneChanged) || boatRef == 1)
        dragon.PlayIdle(/*noFade=*/true);
    else if (HasAny(dirtyReason, Reason::LevelUp | Reason::DragonAdd))
        dragon.PlayArrive();
}

// ---- the papers and the tip

void DeliveryPot::Refresh() {
    auto& data = DataManager::Instance();
    bool invites = false;
    for (size_t i = 0; i < papers.size(); ++i) {
        // Boat numbers start at 1, so papers[0] belongs to boat 1.
        auto boat = At(data.Boats, int32_t(i + 1));
        papers[i]->object->SetActive(bool(boat));
        if (!boat) continue;
        const bool canBeLoaded = boat->CanBeLoadedBy(*data.MyAvatar, data.IsInMyTown());
        canBeLoaded ? void(papers[i]->Play()) : papers[i]->ReturnToRestPose();
        invites |= data.IsInMyTown() ? canBeLoaded || boat->HasUnacceptedHelp() || boat->HasReturned()
                                     : boat->WantsHelpOf(*data.MyAvatar);
        // The reward falls due by the clock, without a change in the data, so a refresh is booked
        // for that moment.
        if (boat->IsAway()) RefreshAt(boat->RewardAt);
    }
    auto& tips = TipIconManager::Instance();
    invites ? tips.Show(Blueprint::TipIconType::BoatOrder, object) : tips.Hide(Blueprint::TipIconType::BoatOrder);
}
