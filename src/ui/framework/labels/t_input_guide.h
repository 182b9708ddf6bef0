#pragma once
#include "engine/ui/text_input.h"

// Shows a hint while a text field is empty and has no focus. Also shows how many characters are used, such as 12/20.
class TInputGuide final : public Component {
public:
    Ptr<TextInput> input;
    Ptr<TextLabel> guideLabel, lengthLabel; // either may be missing

    void OnInputChanged();
    void OnEnable() override;
    void Start() override;
    void Update() override;
};
