#pragma once
#include "engine/object/component.h"

// Beside a TBackNavigation: the back key switches an object off.
class THideOnBackNavigation final : public Component {
public:
    Ptr<SceneObject> target; // none: the own object
    void OnNavigateBack() { (target ? target : object)->SetActive(false); }
};
