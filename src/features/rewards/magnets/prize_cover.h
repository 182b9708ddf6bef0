#pragma once
#include "engine/object/component.h"

// Keeps all flying prizes behind its popup, including those whose response arrives later. It is for popups that report
// a success, and from which nothing flies while they are open.
class PrizeCover final : public Component {
public:
    void Update() override;
};
