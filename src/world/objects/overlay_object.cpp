/*
 * Remembers whether overlay drawing is on and calls the matching hook; leaving the mode hands the
 * saved layers back to GOHelper.
 */
#include "world/objects/overlay_object.h"
#include "engine/object/component_type.h"

COMPONENT(OverlayObject, FieldObject)

void OverlayObject::SetOverlayRenderMode(bool on) {
    overlayEnabled = on;
    if (on)
        OnEnterOverlayRenderMode();
    else
        OnLeaveOverlayRenderMode();
}

void OverlayObject::OnLeaveOverlayRenderMode() { GOHelper::DisableOverlayRendering(originalLayers); }
