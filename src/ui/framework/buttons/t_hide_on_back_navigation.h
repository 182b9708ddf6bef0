#pragma once
#include "engine/object/component.h"

// On the object of a TBackNavigation, this makes the back key deactivate `target`.
class THideOnBackNavigation final : public Component {
public:
    Ptr<SceneObject> target; // null: this object
    void OnNavigateBack() { (target ? target : object)->SetActive(false); }
};
