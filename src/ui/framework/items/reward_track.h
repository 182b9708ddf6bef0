#pragma once
#include "engine/math/vec2.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "ui/framework/items/t_item.h"

// A gauge with rewards along it, as in the piece RewardTrack. They are collected one after another, each once its value has
// been reached. A finger that rests on one sees what it gives.
//   track->Show(points, /*collected=*/2, steps, [SELF](int step, Vec2 from) { Collect(step, from); });
class RewardTrack final : public Component {
public:
    struct Step {
        int64_t value = 0; // at which it is reached
        TItems rewards;
    };

    Ref<Template> stepTemplate;

    // The steps count from 1. `onCollect` gets the one that is due, and the point of the UI from which its rewards fly.
    void Show(int64_t value, int collected, const std::vector<Step>& steps, Action<int, Vec2> onCollect);

private:
    void ShowStep(Ptr<SceneObject> mark, const Step& step, bool isCollected, bool isDue, Action<> onClick);
    float PlaceOf(int64_t value, int64_t last) const;

    Child<SlideBar> gauge{"Gauge"};
    Child<Element> gaugeFrame{"Gauge"};
    Child<SceneObject> marks{"Steps"};
};
