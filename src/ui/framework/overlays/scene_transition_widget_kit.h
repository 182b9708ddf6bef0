#pragma once
#include "engine/object/component.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"

// A picture over the whole screen, with something worth knowing. It fades in and out as a whole.
class SceneTransitionWidgetKit final : public Component {
public:
    static constexpr float FadeSpeed = 1; // alpha a second

    void Show();
    void Hide() { SetActive(false); }
    void FadeOut(Action<> onFinish); // the picture comes, and stays
    void FadeIn(Action<> onFinish);  // the picture goes

private:
    Child<LayerPanel> panel{""};
    Child<TextureView> screenshot{"screenshot"};
    Child<TextLabel> title{"title"}, message{"message"};
};
