#pragma once
#include "engine/ui/element.h"

// What moves on a specialty maker's screen: its product fills up, lights run, and a lemur comes to watch.
class MakerOrnaments final : public Component {
public:
    void Play(Ref<gfx::Image> product, bool works); // from the beginning; of a maker that rests the lights stay off
    void Rest(Ref<gfx::Image> product);             // nothing moves, and the product is there as a whole
    void Stop();                                    // everything stays as it is at that moment

    void Awake() override;

private:
    Routine FillProduct();
    void ShowFilled(float share);
    Routine RunLights(Ptr<SceneObject> lights, std::vector<std::string> order, float step);
    Routine BlinkLamps();
    void CallLemur();

    Child<TextureView> fill{"Fill"};
    Child<SceneObject> sparks{"IconSide"}, arrows{"Dot"}, lamps{"Bottom"}, lemur{"Lemur"};
    Vec3 fillPlace, fillSize; // when it is full
    float lemurStart = 0;
    int lemurTweenID = 0;
};
