#pragma once
#include "engine/object/component.h"

// A button that spends crystals: it asks once more before it does.
class TDoubleClickButton : public Component { // TODO
public:
    static bool HideCurrent() { return false; } // the question that is open; false: there is none
};
