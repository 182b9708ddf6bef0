#pragma once
#include "core/game/manager_base.h"
#include "engine/object/scene_object.h"
#include "engine/rx/value.h"
#include "protocol/names.h"
#include <map>

// The marks in the town that point the player at something to do. Things switch theirs on and off; the HUD draws them.
class TipIconManager final : public ManagerBase<TipIconManager> {
public:
    struct TipIconData {
        Value<bool> Active;
        Ptr<SceneObject> Target; // may be null; it is set before Active tells
    };
    TipIconManager();

    std::map<Blueprint::TipIconType, TipIconData> Tips; // one of each type
    Value<bool> DirtySiteOpen; // whether a site can be opened is to be looked at again, in the next frame

    void Show(Blueprint::TipIconType tip, Ptr<SceneObject> target = nullptr);
    void Hide(Blueprint::TipIconType tip);
    void UnloadTown(bool switchTown) override;

private:
    void UpdateLandExpansion();
};
