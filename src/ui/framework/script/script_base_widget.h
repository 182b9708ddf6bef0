#pragma once
#include "ui/framework/widget_base.h"

// A widget whose behaviour is defined by a script.
class ScriptBaseWidget : public WidgetBase {
public:
    std::string view;
    std::vector<Ptr<SceneObject>> objects;
};
