#pragma once
#include "engine/object/component.h"
#include "ui/framework/overlays/iris_curtain.h"

// A curtain whose round opening closes over the screen, and a word about what the player waits for.
class SceneTransitionEngine final : public Component {
public:
    static constexpr float FadeSpeed = 1;                        // radius a second; twice that where nobody sees it
    static constexpr float VisibleRadius = 1, SafeRadius = 1.5f; // it reaches the corners; it is wide open
    std::vector<SpriteName> loadingSprites;                      // one after the other, all in a second

    void FadeOut(std::string text, Action<> onFinish); // closes
    void FadeIn(Action<> onFinish);                    // opens
    bool IsPlaying() const { return isPlaying; }       // it moves, or is closed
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
    double shownAt = 0; // of the progress
    bool isPlaying = false;
};
