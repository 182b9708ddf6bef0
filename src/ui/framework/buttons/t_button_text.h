#pragma once
#include "engine/ui/element.h"

// Gives the label of a button a look for each of its states. What can't be pressed looks disabled.
class TButtonText : public Component {
public:
    enum State { Undefined, Normal, Hover, Pressed, Disabled };
    struct TextEffect {
        Color color;
        gfx::TextEffect effectStyle = gfx::TextEffect::None;
        Color effectColor;
        Vec2 effectDistance{1.5f, 1.5f};
        bool applyGradient = false;
        Color gradientTop, gradientBottom;
    };
    static const TextEffect PresetNormal, PresetPressed, PresetDisabled;
    static constexpr int PresetFontSize = 22;

    Ptr<TextLabel> target; // none: the label beside it
    TextEffect normal = PresetNormal, pressed = PresetPressed, disabled = PresetDisabled;
    int fontSize = PresetFontSize;
    bool anchorToButton = false; // the label covers the button
    bool applyPreset = false;    // whatever the template says of the looks

    bool IsEnabled() const; // can be pressed
    void SetIsEnabled(bool on);
    void SetState(State state);

    void OnHover(bool over);
    void OnPress(bool down);
    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

private:
    void Show(const TextEffect& look);
    State currentState = Undefined;
};
