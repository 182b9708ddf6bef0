#pragma once
#include "engine/rx/subject.h"
#include "engine/ui/element.h"

// A number between two limits, with a button up and a button down, as in the piece NumberPicker. A tap makes one step; a
// button that is held repeats faster and faster. One that would change nothing is pale, as both are while the spinner is
// switched off.
class TSpinner final : public Component {
public:
    int minValue = 0, maxValue = 0;
    int acc = 100;     // of the repeat, in steps a second, each second
    bool loop = false; // past one limit comes the other
    Action<> onChange; // not for a change within the handlers of a spinner
    Ptr<TextLabel> label;
    Ptr<SceneObject> upButton, downButton; // their presses, releases and clicks are bound when it wakes

    static Ptr<TSpinner> Current(); // whose handlers run

    int value() const { return number; }
    bool UpdateValue(int newValue); // as the buttons do; true: the number has changed
    int SetValue(int newValue);     // tells nobody; gives the number within its limits
    int GetClampedValue(int newValue);
    bool MinToMax() const { return minToMax; } // the last check of the limits went round downwards
    bool MaxToMin() const { return maxToMin; }

    Stream<int> OnChangeAsObservable() const { return onChangeValue.AsStream(); }
    Stream<Unit> OnOverflowAsObservable() const { return onOverflowValue.AsStream(); } // an attempt above the limit
    Stream<Unit> OnUnderflowAsObservable() const { return onUnderflowValue.AsStream(); }

    void OnUpClicked() { Step(1); }
    void OnDownClicked() { Step(-1); }
    void OnUpPressed() { Hold(1); }
    void OnDownPressed() { Hold(-1); }
    void OnUpReleased() { Reset(); }
    void OnDownReleased() { Reset(); }
    void Reset() { Hold(0); } // ends the repeat

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;

private:
    void Bind(Ptr<SceneObject> button, int direction);
    void Step(int direction);
    void Hold(int direction);
    void RunHandlers();
    void ShowUseOfButtons();

    int number = 0;
    bool minToMax = false, maxToMin = false;
    int heldDirection = 0;
    bool hasRepeated = false; // by the last press, also when it has ended
    float heldFor = 0;        // seconds
    float progressValue = 0;  // steps that are gathered, but not yet made
    Subject<int> onChangeValue;
    Subject<Unit> onOverflowValue, onUnderflowValue;
};
