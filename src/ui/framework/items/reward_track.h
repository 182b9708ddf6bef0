#pragma once
#include "engine/math/vec2.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "ui/framework/items/t_item.h"

// A gauge with rewards along it. The player collects them in order, each once its value has been reached. Pressing any
// other reward shows what it contains. Its template is the RewardTrack piece in assets/templates.
//   track->Show(points, /*collected=*/2, steps, [SELF](int step, Vec2 from) { Collect(step, from); });
class RewardTrack final : public Component {
public:
    struct Step {
        int64_t value = 0; // the gauge's value at this step
        TItems rewards;
    };

    Ref<Template> stepTemplate;

    // `onCollect` gets the number of the step to collect, counted from 1, and the UI point that its rewards fly from.
    void Show(int64_t value, int collected, const std::vector<Step>& steps, Action<int, Vec2> onCollect);

private:
    void ShowStep(Ptr<SceneObject> mark, const Step& step, bool isCollected, bool isDue, Action<> onClick);
    float XOf(int64_t value, int64_t last) const;

    Child<SlideBar> gauge{"Gauge"};
    Child<Element> gaugeFrame{"Gauge"};
    Child<SceneObject> marks{"Steps"};
};
