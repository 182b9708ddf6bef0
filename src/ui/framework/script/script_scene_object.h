#pragma once
#include "engine/object/component.h"

// Tells scripts whether iOS has saved an image. On this platform, nothing calls these functions.
class ScriptSceneObject final : public Component {
public:
    void OnSaveIOSImageSuccess();
    void OnSaveIOSImageFail();
};
