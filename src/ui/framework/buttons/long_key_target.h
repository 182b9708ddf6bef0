#pragma once
#include "engine/ui/element.h"

// Holds and shows a count that its LongKeyTriggers change.
class LongKeyTarget : public Component {
public:
    Ptr<TextLabel> targetLabel; // null: the label on this object
    void UpdateTargetValue(int value);
    int GetCurrentValue() const { return fixedValue; }
    void Awake() override;

private:
    int fixedValue = 0;
};
