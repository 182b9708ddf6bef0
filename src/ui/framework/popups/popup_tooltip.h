#pragma once
#include "ui/framework/popups/popup_base_tooltip.h"

// The tooltip of templates without a class of their own; their script fills it.
class PopupTooltip final : public PopupBaseTooltip {
public:
    std::vector<Ptr<SceneObject>> objects; // for the script
};
