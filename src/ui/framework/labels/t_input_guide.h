#pragma once
#include "engine/ui/text_input.h"

// Beside a text field: a hint while nothing is written in it, and how much of its room is used: 12/20
class TInputGuide final : public Component {
public:
    Ptr<TextInput> input;
    Ptr<TextLabel> guideLabel, lengthLabel; // either may be missing

    void OnInputChanged();
    void OnEnable() override;
    void Start() override;
    void Update() override;
};
