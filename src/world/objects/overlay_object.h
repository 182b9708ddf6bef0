#pragma once
#include "world/objects/go_helper.h"
#include "world/objects/physical_object.h"

// A thing that is drawn over everything else while the player is placing it.
class OverlayObject : public FieldObject {
public:
    void SetOverlayRenderMode(bool on);

protected:
    // Overrides call GOHelper::EnableOverlayRendering(model, originalLayers).
    virtual void OnEnterOverlayRenderMode() {}
    virtual void OnLeaveOverlayRenderMode();
    bool overlayEnabled = false;
    GOHelper::SavedLayers originalLayers;
};
