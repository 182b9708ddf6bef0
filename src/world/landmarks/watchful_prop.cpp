#include "world/landmarks/watchful_prop.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "world/effects/cue_bird_nest.h"
#include "world/effects/tip_icon_manager.h"
#include "world/objects/go_helper.h"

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

void WatchfulProp::ShowTipAndBird(Blueprint::TipIconType tip, bool show) {
    if (show) {
        TipIconManager::Instance().Show(tip, object);
        Get<CueBirdNest>()->AppearBird(GOHelper::FindChild(object, "NestSocket"));
    } else {
        TipIconManager::Instance().Hide(tip);
        Get<CueBirdNest>()->DisappearBird();
    }
}
