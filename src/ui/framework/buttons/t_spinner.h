#pragma once
#include "engine/rx/subject.h"
#include "engine/ui/element.h"

// A number between two limits, with an up and a down button. A tap changes it by one; holding a button changes it
// faster and faster. A button that would change nothing is disabled. While the spinner is disabled, so are both
// buttons. Its template is the NumberPicker piece in assets/templates.
class TSpinner final : public Component {
public:
    int minValue = 0, maxValue = 0;
    int acc = 100;     // acceleration of a held button, in steps per second squared
    bool loop = false; // whether the number wraps around at the limits
    Action<> onChange; // called when UpdateValue changes the number, unless a spinner's `onChange` is running
    Ptr<TextLabel> label;
    Ptr<SceneObject> upButton, downButton; // Awake connects their presses, releases and clicks

    static Ptr<TSpinner> Current(); // the spinner whose `onChange` is running, or null

    int value() const { return number; }
    bool UpdateValue(int newValue); // sets the number and calls the handlers; returns true if the number has changed
    int SetValue(int newValue);     // like UpdateValue, but calls no handlers; returns the new number
    int GetClampedValue(int newValue);
    bool MinToMax() const { return minToMax; } // true: the last number was too low, and wrapped around to maxValue
    bool MaxToMin() const { return maxToMin; }

    Stream<int> OnChangeAsObservable() const { return onChangeValue.AsStream(); }
    // Emits when a change would exceed maxValue.
    Stream<Unit> OnOverflowAsObservable() const { return onOverflowValue.AsStream(); }
    Stream<Unit> OnUnderflowAsObservable() const { return onUnderflowValue.AsStream(); }

    void OnUpClicked() { Step(1); }
    void OnDownClicked() { Step(-1); }
    void OnUpPressed() { Hold(1); }
    void OnDownPressed() { Hold(-1); }
    void OnUpReleased() { Reset(); }
    void OnDownReleased() { Reset(); }
    void Reset() { Hold(0); } // stops the steps that a held button repeats

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;

private:
    void Bind(Ptr<SceneObject> button, int direction);
    void Step(int direction);
    void Hold(int direction);
    void RunHandlers();
    void UpdateButtons();

    int number = 0;
    bool minToMax = false, maxToMin = false;
    int heldDirection = 0;
    bool hasRepeated = false; // whether the last press was long enough to repeat steps; stays true after the release
    float heldFor = 0;        // seconds
    float progressValue = 0;  // steps that are due but haven't been applied yet
    Subject<int> onChangeValue;
    Subject<Unit> onOverflowValue, onUnderflowValue;
};
