#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/labels/t_timer.h"

// The HUD's button for collecting one kind of product all at once. Shows the time left, the tickets, and how full the
// storage is.
class MultiCollectHudButton final : public Component {
public:
    Blueprint::MultiCollectType collectType = {};

    void UpdateView();
    void OnTimeout();
    void OpenScreenOrAlert(); // if the storage is full, or nothing is ready, tells the player so instead

    void OnEnable() override;

private:
    Child<TTimer> time{"Time"};
    Child<TextLabel> count{"Count"};
    Child<SpriteView> fill{"FG"};
};
