#pragma once
#include "engine/object/component.h"
#include "engine/object/template.h"

// Placed on the object tagged "SceneMain", this component replaces the templates "UI Root" and "UI Root (Overlay)" for
// roots that are created in that scene. A template that is null isn't replaced.
class HUDSetup final : public Component {
public:
    Ref<Template> uiRoot, uiRootOverlay;
};
