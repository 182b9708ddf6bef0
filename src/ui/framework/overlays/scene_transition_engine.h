#pragma once
#include "engine/object/component.h"
#include "ui/framework/overlays/iris_curtain.h"

// A curtain with a round opening that closes over the screen, and a text about what the player is waiting for.
class SceneTransitionEngine final : public Component {
public:
    static constexpr float FadeSpeed = 1; // radius per second; twice as fast where it isn't visible
    // The opening reaches the corners at VisibleRadius, and is fully open at SafeRadius.
    static constexpr float VisibleRadius = 1, SafeRadius = 1.5f;
    std::vector<SpriteName> loadingSprites; // shown one after the other, all in one second

    void FadeOut(std::string text, Action<> onFinish); // closes
    void FadeIn(Action<> onFinish);                    // opens
    bool IsPlaying() const { return isPlaying; }       // it is moving, or it is closed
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
    double shownAt = 0; // when the progress appeared
    bool isPlaying = false;
};
