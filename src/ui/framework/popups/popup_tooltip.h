#pragma once
#include "ui/framework/popups/popup_base_tooltip.h"

// The tooltip for templates without a class of their own. Their script fills it.
class PopupTooltip final : public PopupBaseTooltip {
public:
    std::vector<Ptr<SceneObject>> objects; // used by the script
};
