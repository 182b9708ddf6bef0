/*
 * Keeps one entry per tip icon type, which `Show` and `Hide` switch on and off. The land expansion
 * tip is updated here: a prepared scene or a level-up sets `DirtySiteOpen`, and that change leads
 * to one check of the sites. Unloading the town switches the icons off but keeps their entries.
 */
#include "world/effects/tip_icon_manager.h"
#include "core/events/world_event_manager.h"
#include "world/sites/site_manager.h"

TipIconManager::TipIconManager() {
    auto& types = TypeOf(Blueprint::TipIconType());
    // `Show` and `Hide` look up tips with `at`, which throws if a type has no entry.
    for (uint32_t i = 0; i < types.count; ++i) Tips.try_emplace(Blueprint::TipIconType(types.values[i].number));
    auto& events = WorldEventManager::Instance();
    events.OnScenePrepareAsObservable().Subscribe(this, [this](auto&) { DirtySiteOpen = true; });
    events.OnLevelUpAsObservable().Subscribe(this, [this](int32_t) { DirtySiteOpen = true; });
    DirtySiteOpen.Changes().OnlyTrue().OncePerFrame().Subscribe(this, [this](bool) { UpdateLandExpansionTip(); });
}

void TipIconManager::Show(Blueprint::TipIconType tip, Ptr<SceneObject> target) {
    Tips.at(tip).Target = target;
    Tips.at(tip).Active = true;
}

void TipIconManager::Hide(Blueprint::TipIconType tip) {
    Tips.at(tip).Target = nullptr;
    Tips.at(tip).Active = false;
}

void TipIconManager::UnloadTown(bool) {
    for (auto& [type, tip] : Tips) tip.Active = false;
}

void TipIconManager::UpdateLandExpansionTip() {
    // Cleared first, so that the next event changes it to true again and triggers another check.
    DirtySiteOpen = false;
    if (auto site = SiteManager::Instance().GetOpenSiteEnough())
        Show(Blueprint::TipIconType::LandExpansion, site);
    else
        Hide(Blueprint::TipIconType::LandExpansion);
}
