#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

// A spinner with twelve images.
class LoadingProgressWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Loading Progress Widget";
    float framesPerSecond = 0; // 0: only Next advances it

    void Next();
    void Start() override;

private:
    Routine Spin();

    Ptr<SpriteView> sprite;
    int count = 0;
};
