#pragma once
#include "engine/ui/text_input.h"

// On a text field: shows a hint while the field is empty and has no focus, and how many characters are used: 12/20
class TInputGuide final : public Component {
public:
    Ptr<TextInput> input;
    Ptr<TextLabel> guideLabel, lengthLabel; // either may be missing

    void OnInputChanged();
    void OnEnable() override;
    void Start() override;
    void Update() override;
};
