// Gusts of wind. Each plays the clip that is named after its class, once, when it starts.
#pragma once
#include "engine/object/component.h"

class WindTrailRenderer : public Component {
public:
    void Start() override;
};
class WindTrailRendererA01 : public WindTrailRenderer {};
class WindTrailRendererB01 : public WindTrailRenderer {};
class WindTrailRendererC01 : public WindTrailRenderer {};
