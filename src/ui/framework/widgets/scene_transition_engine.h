#pragma once
#include "engine/object/component.h"
#include "ui/framework/widgets/iris_curtain.h"

// A curtain whose round opening closes over the screen, and a word about what the player waits for.
class SceneTransitionEngine final : public Component {
public:
    void FadeOut(std::string message, Action<> onFinish); // closes
    void FadeIn(Action<> onFinish);                       // opens
    void Update() override;

private:
    void Move(float from, float to, Action<> onFinish);

    Child<IrisCurtain> curtain{"Shade"};
    Child<SceneObject> progress{"Progress"};
    Child<TextLabel> text{"Progress/Message/Text"}, ellipsis{"Progress/Message/Ellipsis"};
    double closedAt = 0;
};
