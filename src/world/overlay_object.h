#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "state/instance_id.h"

// A thing in the field that has a place on the ground and can be drawn above everything else.
class OverlayObject : public Component { // TODO renderers, smooth movement
public:
    bool IsOutdoor = true, UseGravity = true, overlayEnabled = false;
    Blueprint::Direction Direction = {};

    void SetOverlayRenderMode(bool on) {
        overlayEnabled = on;
        if (on) OnEnterOverlayRenderMode();
    }
    void Stand(bool outdoor, Vec3 position, Blueprint::Direction direction) { // at once, without gravity
        IsOutdoor = outdoor;
        UseGravity = false;
        Direction = direction;
        object->position = position;
    }
    virtual void OnEnterOverlayRenderMode() {}
    virtual Vec3 GetCameraLookAtPosition() { return object->position; }
    virtual Vec3 GetTargetLookAtPosition() { return GetCameraLookAtPosition(); }
};

struct Identity : Component {
    InstanceID ID;
    int32_t RefID = 0;
};
