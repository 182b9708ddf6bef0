#pragma once
#include "ui/framework/widget_base.h"

struct Identity;

// The box at the bottom of the screen in which somebody speaks.
class DialogWidget final : public WidgetBase { // TODO the lines, and the choices
public:
    static constexpr char Id[] = "Dialog Widget";
    Ptr<Identity> talker;
    int32_t speakerRefID = 0;

    void SetFrameStyleOnGui() {} // for a talk over another screen
    void SetEmptyView() {}
    void SetText(std::string /*text*/, bool /*isFinal*/) {}
};
