#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

// A spinner of twelve pictures. Its template calls Next.
class LoadingProgressWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Loading Progress Widget";
    float framesPerSecond = 0; // 0: it steps only when it is told to

    void Next();
    void Start() override;

private:
    Routine Spin();

    Ptr<SpriteView> sprite;
    int count = 0;
};
