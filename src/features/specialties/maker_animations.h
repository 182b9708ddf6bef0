#pragma once
#include "engine/ui/element.h"

// The animations on a specialty maker's screen: its product fills up, lights run, and a lemur comes to watch.
class MakerAnimations final : public Component {
public:
    void Play(Ref<gfx::Image> product, bool works); // restarts the animations; if `works` is false, the lights stay off
    void ShowStill(Ref<gfx::Image> product);        // stops the animations and shows the whole product
    void Stop();                                    // freezes the animations

    void Awake() override;

private:
    Routine FillProduct();
    void ShowFilled(float share);
    Routine RunLights(Ptr<SceneObject> lights, std::vector<std::string> order, float step);
    Routine BlinkLamps();
    void SlideLemurIn();

    Child<TextureView> fill{"Fill"};
    Child<SceneObject> sparks{"IconSide"}, arrows{"Dot"}, lamps{"Bottom"}, lemur{"Lemur"};
    Vec3 fillPlace, fillSize; // position and size of `fill` when it shows the whole product
    float lemurStart = 0;
    int lemurTweenID = 0;
};
