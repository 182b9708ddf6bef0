#pragma once
#include "engine/object/component.h"
#include <limits>

class LongKeyTarget;
class TButtonEnabler;

// A plus or a minus button: changes a count by a step a tap, and ever faster while it is held.
//   plus->SetDefaultValue(true, storage->Count, 1, 1);  plus->SetCallbackNumber([SELF](int n) { ShowPrice(n); });
class LongKeyTrigger : public Component {
public:
    Action<> onClick;                 // a tap runs it instead of changing the count
    Ptr<LongKeyTarget> longKeyTarget; // none: the nearest above it
    int maxValue = std::numeric_limits<int>::max(), minValue = std::numeric_limits<int>::min();
    bool isIncrease = true;
    int deltaValue = 1;

    void SetDefaultValue(bool increase, int max, int min, int delta);
    void SetCallback(Action<> f) { ChangeValue = std::move(f); }
    void SetCallbackNumber(Action<int> f) { ChangeValueNumber = std::move(f); }
    void UpdateValue(int value); // shows this count, and tells the callbacks
    void ForceRelease();

    void OnPress(bool pressed);
    void OnClick();
    void Awake() override;
    void Update() override;

private:
    static constexpr float EventStartTime = 0.5f; // seconds until it runs
    static constexpr float EventValueGap = 0.2f;  // and until it runs faster
    bool CanBePressed() const;
    void Step(int64_t size);

    Action<> ChangeValue; // also when the count stands at its end already
    Action<int> ChangeValueNumber;
    Ptr<TButtonEnabler> buttonEnabler;
    bool isPressed = false;
    float pressedTime = 0;
};
