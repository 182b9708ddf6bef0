#pragma once
#include "engine/object/component.h"

// Of a popup that tells of a success, and out of which nothing flies while it is open: all prizes pass behind it, also those
// whose answer comes later.
class PrizeCover final : public Component {
public:
    void Update() override;
};
