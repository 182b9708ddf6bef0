#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The popup for templates without a class of their own. Their script fills it.
class PopupWidget : public PopupBaseType1 {
public:
    std::vector<Ptr<SceneObject>> objects; // used by the script
};
