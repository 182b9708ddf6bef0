#pragma once
#include "engine/object/component.h"
#include <limits>

class LongKeyTarget;
class TButtonEnabler;

// A plus or minus button. A tap changes the count by one step; holding the button changes it faster and faster.
//   plus->SetDefaultValue(true, storage->Count, 1, 1);  plus->SetCallbackNumber([SELF](int n) { ShowPrice(n); });
class LongKeyTrigger : public Component {
public:
    Action<> onClick;                 // if set, a tap calls this instead of changing the count
    Ptr<LongKeyTarget> longKeyTarget; // null: the nearest one on this object or its parents
    int maxValue = std::numeric_limits<int>::max(), minValue = std::numeric_limits<int>::min();
    bool isIncrease = true;
    int deltaValue = 1;

    void SetDefaultValue(bool increase, int max, int min, int delta);
    void SetCallback(Action<> f) { ChangeValue = std::move(f); }
    void SetCallbackNumber(Action<int> f) { ChangeValueNumber = std::move(f); }
    void UpdateValue(int value); // shows this count and calls the callbacks
    void ForceRelease();

    void OnPress(bool pressed);
    void OnClick();
    void Awake() override;
    void Update() override;

private:
    static constexpr float EventStartTime = 0.5f; // seconds until a held button begins to gain speed
    static constexpr float EventValueGap = 0.2f;  // seconds in which the speed rises by one step per frame
    bool CanBePressed() const;
    void Step(int64_t size);

    Action<> ChangeValue; // called by UpdateValue, even if the count hasn't changed
    Action<int> ChangeValueNumber;
    Ptr<TButtonEnabler> buttonEnabler;
    bool isPressed = false;
    float pressedTime = 0;
};
