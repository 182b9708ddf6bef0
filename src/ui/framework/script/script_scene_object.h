#pragma once
#include "engine/object/component.h"

// Stands on the object "__ScriptObject", to which the device tells by name how saving a photo went. The scripts hear of it.
class ScriptSceneObject final : public Component {
public:
    void OnSaveIOSImageSuccess();
    void OnSaveIOSImageFail();
};
