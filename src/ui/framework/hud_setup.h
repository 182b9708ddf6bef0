#pragma once
#include "engine/object/component.h"
#include "engine/object/template.h"

// On the object tagged "SceneMain": the scene wants other roots for its widgets than "UI Root" and "UI Root (Overlay)".
class HUDSetup final : public Component {
public:
    Ref<Template> uiRoot, uiRootOverlay;
};
