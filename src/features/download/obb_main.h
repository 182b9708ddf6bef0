#pragma once
#include "engine/ui/controls.h"

// Holds the parts of the screen that shows the download of the application's expansion file. Does nothing itself.
class ObbMain final : public Component {
public:
    Ptr<SlideBar> bar;
    Ptr<TextLabel> labelPercent, labelTip, labelText;
    Ptr<SceneObject> retryBtn, Loading;
};
