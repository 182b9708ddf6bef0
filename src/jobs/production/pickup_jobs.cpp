/*
 * Applies shellfish and flower changes to the town's data and to the objects that stand for them,
 * either at once or after the player has dug one up. The delayed jobs look for an object that
 * their changes refer to and hand it to DigUpThenApply, which walks the player there and starts
 * the digging state. The plain jobs update the data first and the scene after it.
 */
#include "jobs/production/pickup_jobs.h"
#include "characters/base/character_base.h"
#include "characters/players/player_helper.h"
#include "characters/states/work/character_state_pick.h"
#include "core/game/game_manager.h"
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/change_list.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "state/town/town_flower_data.h"
#include "world/pickups/flower_manager.h"
#include "world/pickups/shellfish_manager.h"

namespace Jobs {
// The player digs up `pickup`, which may be null, and then the changes are applied. If the player has left the town in
// the meantime, nothing is applied, because the next town has its own data.
template<class Digging, class Controller, class Change>
static void DigUpThenApply(Ref<Controller> pickup, List<Ref<Change>> changes, int moveID, Action<> onCollected) {
    constexpr float Reach = 1;
    // This is the common end of the different paths: missing object, outdated move, cancelled
    // walk, refused state change and finished digging. It captures by value, because it can run
    // long after this function has returned.
    Action<> afterAction = [changes, onCollected] {
        if (!GameManager->IsTownActive()) return;
        JobHelper::Run(ApplyChanges(changes));
        Call(onCollected);
    };
    auto player = PlayerHelper::GetPlayer();
    // If the caller's move was number 7 and the player's latest is 8, the player has been sent
    // elsewhere, so the changes are applied without a walk.
    if (!pickup || !pickup->Object || !player || player->LatestMoveID() != moveID) return afterAction();
    auto dig = [=] { player->ChangeState(New<Digging>(pickup, afterAction), /*onFail=*/afterAction); };
    player->MoveTo(pickup->GetSceneObject()->WorldPosition(), Reach, dig, /*actionOnCanceled=*/afterAction);
}

// ---- shellfish

static InstanceID ShellfishID(int32_t no) { return {IdentifierType::Shellfish, no}; }

void ApplyShellfish() {
    // Stops at the first shellfish that gets no slot. With three free slots and five shellfish,
    // the fourth call fails and the fifth isn't tried.
    for (auto& [no, shellfish] : DataManager::Instance().Shellfishes)
        if (!ShellfishManager::Instance().AddToFreeSlot(shellfish)) return;
}

Routine ApplyShellfishChange(List<Ref<Orvo::ShellfishChangeBase>> changes) {
    auto& shellfishes = DataManager::Instance().Shellfishes;
    for (auto& change : OrEmpty(changes)) {
        if (auto remove = change->ShellfishChangeRemove) {
            shellfishes.erase(remove->ShellfishNo);
            ShellfishManager::Instance().Despawn(ShellfishID(remove->ShellfishNo));
        } else if (auto add = change->ShellfishChangeAdd) {
            SetShellfishData({add->NewShellfish});
            if (auto added = At(shellfishes, add->NewShellfish->ShellfishNo))
                ShellfishManager::Instance().AddToFreeSlot(added);
        }
    }
    co_return;
}
CHANGE_JOB(ShellfishChangeBase, ApplyShellfishChange)

Routine ApplyShellfishChangeWithAction(List<Ref<Orvo::ShellfishChangeBase>> changes, int moveID, Action<> onCollected) {
    Ref<ShellfishController> picked;
    // Takes the first removal that has an object. If numbers 4 and 9 are removed and only 9 is
    // shown, the player digs up 9, and the whole list is still applied afterwards.
    for (auto& remove : ChangesOfKind(changes, &Orvo::ShellfishChangeBase::ShellfishChangeRemove))
        if (!picked) picked = ShellfishManager::Instance().Find(ShellfishID(remove->ShellfishNo));
    DigUpThenApply<CharacterStatePickShellfish>(picked, changes, moveID, onCollected);
    co_return;
}

// ---- flowers

void ApplyFlower() {
    if (auto garden = DataManager::Instance().TownFlower)
        for (auto& slot : garden->FlowerSlots) FlowerManager::Instance().Plant(slot);
}

// Plants from the current data, so the slot has to be updated before this is called. A slot number
// that isn't in the garden is ignored. TownFlower must already be loaded.
static void ReplantSlot(int16_t slotNo) {
    if (auto slot = FindBy(DataManager::Instance().TownFlower->FlowerSlots, &Orvo::FlowerSlot::SlotNo, slotNo))
        FlowerManager::Instance().Plant(slot);
}

Routine ApplyFlowerChange(List<Ref<Orvo::FlowerChangeBase>> changes) {
    for (auto& change : OrEmpty(changes)) {
        DataManager::Instance().TownFlower->ChangeTownFlowerData(change);
        if (auto add = change->FlowerChangeSlotAdd) ReplantSlot(add->SlotNo);
        if (auto state = change->FlowerChangeSlotState) ReplantSlot(state->SlotNo);
    }
    co_return;
}
CHANGE_JOB(FlowerChangeBase, ApplyFlowerChange)

Routine ApplyFlowerCollectAction(List<Ref<Orvo::FlowerChangeBase>> changes, int moveID, Action<> onCollected) {
    Ref<FlowerController> picked;
    for (auto& state : ChangesOfKind(changes, &Orvo::FlowerChangeBase::FlowerChangeSlotState))
        if (!picked) picked = FlowerManager::Instance().Find(state->SlotNo);
    DigUpThenApply<CharacterStatePickFlower>(picked, changes, moveID, onCollected);
    co_return;
}
}
