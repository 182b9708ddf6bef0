#pragma once
#include "engine/ui/element.h"

// Holds a count and shows it. Its LongKeyTriggers change it.
class LongKeyTarget : public Component {
public:
    Ptr<TextLabel> targetLabel; // null: the label on this object
    void UpdateTargetValue(int value);
    int GetCurrentValue() const { return fixedValue; }
    void Awake() override;

private:
    int fixedValue = 0;
};
