#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The popup of templates without a class of their own; their script fills it.
class PopupWidget : public PopupBaseType1 {
public:
    std::vector<Ptr<SceneObject>> objects; // for the script
};
