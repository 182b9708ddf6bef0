// Gusts of wind: each plays the clip of its own name once, as it starts.
#pragma once
#include "engine/object/component.h"

class WindTrailRenderer : public Component {
public:
    void Start() override;
};
class WindTrailRendererA01 : public WindTrailRenderer {};
class WindTrailRendererB01 : public WindTrailRenderer {};
class WindTrailRendererC01 : public WindTrailRenderer {};
