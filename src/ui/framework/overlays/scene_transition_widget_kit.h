#pragma once
#include "engine/object/component.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"

// An image that covers the whole screen, with a tip for the player. It fades in and out as a whole.
class SceneTransitionWidgetKit final : public Component {
public:
    static constexpr float FadeSpeed = 1; // alpha per second

    void Show();
    void Hide() { SetActive(false); }
    void FadeOut(Action<> onFinish); // gradually covers the screen with the image
    void FadeIn(Action<> onFinish);  // gradually uncovers the screen

private:
    Child<LayerPanel> panel{""};
    Child<TextureView> screenshot{"screenshot"};
    Child<TextLabel> title{"title"}, message{"message"};
};
