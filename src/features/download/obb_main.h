#pragma once
#include "engine/ui/controls.h"

// Refers to the parts of the screen on which a phone downloads the application's expansion file. Does nothing itself.
class ObbMain final : public Component {
public:
    Ptr<SlideBar> bar;
    Ptr<TextLabel> labelPercent, labelTip, labelText;
    Ptr<SceneObject> retryBtn, Loading;
};
