#include "world/landmarks/watchful_prop.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"

COMPONENT(WatchfulProp, Component)

void WatchfulProp::Awake() {
    ViewIsDirty.AsStream().OnlyTrue().OncePerFrame().Subscribe(this, [this](bool) {
        ViewIsDirty = false;
        if (GameManager->IsTownActive()) Refresh();
    });
}

void WatchfulProp::OnEnable() {
    if (GameManager->IsMapToolMode()) return;
    GameManager->TownScenePhase.Subscribe(WhileOn(), [this](TownScenePhase phase) {
        if (phase != TownScenePhase::Loaded) return;
        watched.Clear();
        Watch();
        ViewIsDirty = true;
    });
}
