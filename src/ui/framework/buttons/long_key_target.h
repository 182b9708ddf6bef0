#pragma once
#include "engine/ui/element.h"

// Holds a count and shows it. Its LongKeyTriggers change it.
class LongKeyTarget : public Component {
public:
    Ptr<TextLabel> targetLabel; // none: the one beside it
    void UpdateTargetValue(int value);
    int GetCurrentValue() const { return fixedValue; }
    void Awake() override;

private:
    int fixedValue = 0;
};
