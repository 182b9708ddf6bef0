#pragma once
#include "engine/object/component.h"

class TButtonEnabler : public Component {
public:
    bool enableButton = true;
}; // TODO switching the button and its colours
