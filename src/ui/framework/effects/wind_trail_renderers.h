// Gusts of wind. At its start, each plays the clip that is named like its class once.
#pragma once
#include "engine/object/component.h"

class WindTrailRenderer : public Component {
public:
    void Start() override;
};
class WindTrailRendererA01 : public WindTrailRenderer {};
class WindTrailRendererB01 : public WindTrailRenderer {};
class WindTrailRendererC01 : public WindTrailRenderer {};
