#pragma once
#include "engine/object/component.h"

// Widens the picture beside it to the width of the screen.
class TFitToScreen : public Component {
public:
    void Start() override;
};
