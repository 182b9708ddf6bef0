// Gusts of wind. When a gust starts, it plays the clip named after its class once.
#pragma once
#include "engine/object/component.h"

class WindTrailRenderer : public Component {
public:
    void Start() override;
};
class WindTrailRendererA01 : public WindTrailRenderer {};
class WindTrailRendererB01 : public WindTrailRenderer {};
class WindTrailRendererC01 : public WindTrailRenderer {};
