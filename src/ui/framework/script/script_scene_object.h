#pragma once
#include "engine/object/component.h"

// The device reports to the object "__ScriptObject" whether a photo was saved. This component passes the result on to
// scripts.
class ScriptSceneObject final : public Component {
public:
    void OnSaveIOSImageSuccess();
    void OnSaveIOSImageFail();
};
