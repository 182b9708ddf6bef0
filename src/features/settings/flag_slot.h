#pragma once
#include "engine/ui/controls.h"

// A row in the list of languages. Its template is the FlagRow piece in assets/templates.
class FlagSlot final : public Component {
public:
    // Shows the text with the key `stringPrefix` + `flagName`. A tap calls `onClickFlag`, which may be null, with that
    // name.
    void UpdateView(
        std::string flagName, const std::string& stringPrefix, bool isSelected, Action<std::string> onClickFlag);
    void UpdateView(bool isSelected) { check->Set(isSelected); }
    void OnClickFlag() { Call(onClickFlag, flagName); }
    void Awake() override;

private:
    Child<Toggle> check{"Check"};
    Child<TextLabel> label{"Check/Label"};
    std::string flagName;
    Action<std::string> onClickFlag;
};
