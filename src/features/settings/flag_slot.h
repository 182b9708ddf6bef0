#pragma once
#include "engine/ui/controls.h"

// A row of the list of languages, as in the piece FlagRow.
class FlagSlot final : public Component {
public:
    // Shows the text whose key is the prefix and the name; a tap tells the name to `onClickFlag`, if there is one.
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
