#pragma once
#include "engine/ui/element.h"

// Styles the label of a button according to the button's state. A button that can't be pressed looks disabled.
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

    Ptr<TextLabel> target; // null: the label on this object
    TextEffect normal = PresetNormal, pressed = PresetPressed, disabled = PresetDisabled;
    int fontSize = PresetFontSize;
    bool anchorToButton = false; // true: the label covers the whole button
    bool applyPreset = false;    // true: uses the Preset values, not the template's font size and styles

    bool IsButtonEnabled() const;
    void SetButtonEnabled(bool on);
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
