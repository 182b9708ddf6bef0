#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/labels/t_timer.h"

// The HUD's button for one kind of collecting at once: the time left, the tickets, and how full the store is.
class MultiCollectHudButton final : public Component {
public:
    Blueprint::MultiCollectType collectType = {};

    void UpdateView();
    void OnTimeout();
    void OpenScreen(); // or says why not: the store is full, or nothing is ready

    void OnEnable() override;

private:
    Child<TTimer> time{"Time"};
    Child<TextLabel> count{"Count"};
    Child<SpriteView> fill{"FG"};
};
