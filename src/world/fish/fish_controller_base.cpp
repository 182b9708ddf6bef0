/*
 * Ties each fish controller to at most one scene object: the holder is made on demand, hidden
 * while the player is indoors and given up on despawn.
 */
#include "world/fish/fish_controller_base.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "foundation/math/random.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/fish/fish_body.h"
#include "world/objects/identity.h"

Ptr<SceneObject> FishControllerBase::CreateHolder(const Blueprint::Fish& row) {
    holder = ResourceHelper::CreateFish(0, /*refID=*/0, "+Fish", GameManager->Scene->FishGroup);
    // The object carries its controller's ID, so that a fish that has swum off can ask FishManager
    // to despawn it.
    holder->GetOrAdd<Identity>()->Set(ID(), row.ID);
    return holder;
}

void FishControllerBase::Despawn() {
    // The holder is cleared before Free runs, so GetSceneObject already returns null during the
    // clean-up.
    if (auto gone = std::exchange(holder, nullptr)) gone->Get<FishBody>()->Free();
}

void FishControllerBase::UpdateVisibility() {
    if (holder) holder->SetActive(DataManager::Instance().IsOutdoor());
}

bool FishControllerBase::NeedsObject() const { return !holder && DataManager::Instance().IsOutdoor(); }

std::vector<Ref<Blueprint::Fish>> ShuffledFishOf(Blueprint::FishHabitat habitat) {
    std::vector<Ref<Blueprint::Fish>> rows;
    for (auto [id, row] : Table<Blueprint::Fish>())
        if (row->Habitat == habitat) rows.push_back(row);
    // Taking rows from the front now gives random species without repeats.
    std::ranges::shuffle(rows, Random::generator->bits);
    return rows;
}
