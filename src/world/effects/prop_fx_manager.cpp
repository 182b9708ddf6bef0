/*
 * Takes turns among prop effects that share a key. Every ten seconds Update picks a random visible
 * candidate for each key without an active effect, marks it active and plays it. The key stays
 * taken until the effect is set inactive, leaves, or is stopped by Pause.
 */
#include "world/effects/prop_fx_manager.h"
#include "core/game/game_manager.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include "state/data_manager.h"
#include "world/effects/trait_prop_fx.h"

static bool HasCoordKeyOrLog(const TraitPropFX& effect) {
    if (effect.coordKey.empty()) DCon::LogError("CoordKey is empty: {0}", effect.object->name);
    return !effect.coordKey.empty();
}

void PropFXManager::JoinCoordination(Ptr<TraitPropFX> effect) {
    if (HasCoordKeyOrLog(*effect)) groups[effect->coordKey].candidates.push_back(effect);
}

void PropFXManager::UnjoinCoordination(Ptr<TraitPropFX> effect) {
    if (!HasCoordKeyOrLog(*effect)) return;
    // Frees the key too; otherwise an effect that leaves while it plays would block the others.
    SetInactive(effect);
    std::erase(groups[effect->coordKey].candidates, effect);
}

void PropFXManager::SetActive(Ptr<TraitPropFX> effect) { groups[effect->coordKey].actives.push_back(effect); }

void PropFXManager::SetInactive(Ptr<TraitPropFX> effect) {
    // Uses find because the operator[] would create a group again for a key that UnloadTown has
    // cleared.
    if (auto group = groups.find(effect->coordKey); group != groups.end()) std::erase(group->second.actives, effect);
}

void PropFXManager::Pause() {
    paused = true;
    for (auto& [key, group] : groups)
        for (auto& effect : std::exchange(group.actives, {}))
            if (effect) effect->Stop();
}

void PropFXManager::Update() {
    constexpr double interval = 10;
    if (paused || Time::unscaled - checkAt <= interval) return;
    if (!GameManager->IsTownActive() || !DataManager::Instance().IsOutdoor()) return;
    // Not reached while paused or indoors, so after a longer break the next check comes at once.
    checkAt = Time::unscaled;
    for (auto& effect : PickNextEffects()) {
        // The key is reserved before Play, so an effect that ends immediately can free it again.
        SetActive(effect);
        effect->Play();
    }
}

std::vector<Ptr<TraitPropFX>> PropFXManager::PickNextEffects() {
    std::vector<Ptr<TraitPropFX>> drawn;
    for (auto& [key, group] : groups) {
        if (!group.actives.empty()) continue;
        auto shown = group.candidates; // leaves out hidden effects, which would never end and would keep their key
        std::erase_if(shown, [](auto& effect) { return !effect || !effect->On(); });
        if (!shown.empty()) drawn.push_back(shown[size_t(Random::Range(0, int(shown.size())))]);
    }
    return drawn;
}
