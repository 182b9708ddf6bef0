#pragma once
#include "engine/object/component.h"
#include "ui/framework/overlays/iris_curtain.h"

// A curtain with a round opening that closes over the screen, and a message about what the player is waiting for.
class SceneTransitionEngine final : public Component {
public:
    // Radius per second; twice as fast while the edge of the opening is off the screen.
    static constexpr float FadeSpeed = 1;
    // The opening reaches the corners at VisibleRadius, and is fully open at SafeRadius.
    static constexpr float VisibleRadius = 1, SafeRadius = 1.5f;
    std::vector<SpriteName> loadingSprites; // shown in turn; a full cycle takes a second

    void FadeOut(std::string text, Action<> onFinish); // closes the curtain
    void FadeIn(Action<> onFinish);                    // opens the curtain
    bool IsPlaying() const { return isPlaying; }       // true while the curtain is moving or closed
    void ShowProgress();
    void HideProgress();
    void Update() override;

private:
    void Move(bool opens, Action<> onFinish);
    void UpdateSprite();
    void UpdateText();

    Child<IrisCurtain> curtain{"Shade"};
    Child<Element> progress{"Progress"};
    Child<SpriteView> loadingSprite{"Progress/Icon"};
    Child<TextLabel> loadingText{"Progress/Message/Text"}, ellipsisText{"Progress/Message/Ellipsis"};
    std::string message;
    double shownAt = 0; // when the spinner and the text appeared
    bool isPlaying = false;
};
