#pragma once
#include "core/game/manager_base.h"
#include "engine/object/scene_object.h"
#include "engine/rx/value.h"
#include "protocol/names.h"
#include <map>

// The icons in the HUD that point the player to something to do. The things in the town show and hide their own icons.
class TipIconManager final : public ManagerBase<TipIconManager> {
public:
    struct TipIconData {
        Value<bool> Active;
        Ptr<SceneObject> Target; // may be null; set before Active changes
    };
    TipIconManager();

    std::map<Blueprint::TipIconType, TipIconData> Tips;
    Value<bool> DirtySiteOpen; // true: checks in the next frame whether a site can be opened

    void Show(Blueprint::TipIconType tip, Ptr<SceneObject> target = nullptr);
    void Hide(Blueprint::TipIconType tip);
    void UnloadTown(bool switchTown) override;

private:
    void UpdateLandExpansionTip();
};
