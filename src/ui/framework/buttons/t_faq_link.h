#pragma once
#include "engine/object/component.h"

// A tap on its object closes the screen and opens one group of frequently asked questions.
class TFaqLink final : public Component {
public:
    int faqGroupID = 0;

    void OnClick();
};
