#include "world/landmarks/watchful_prop.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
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

bool WatchfulProp::IsOpen(Blueprint::PermitActionType permit) {
    auto& data = DataManager::Instance();
    int level = data.IsInMyTown() ? data.MyAvatar->Level : data.Resident->Level;
    return level >= BlueprintStorage::GetActionPermitLevel(permit);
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
