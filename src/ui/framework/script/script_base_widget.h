#pragma once
#include "ui/framework/widget_base.h"

// A widget whose behaviour is a script's.
class ScriptBaseWidget : public WidgetBase {
public:
    std::string view;
    std::vector<Ptr<SceneObject>> objects;
};
