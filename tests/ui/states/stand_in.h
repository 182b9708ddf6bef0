#pragma once
#include "engine/object/scene_object.h"
#include <string>

void ProvideStandIn(const std::string& widgetID, Action<Ptr<SceneObject>> addWidget);

// Provides an empty template that reacts to the back key, for a screen that has none yet.
template<class Widget> void ProvideStandIn(const std::string& widgetID = Widget::Id) {
    ProvideStandIn(widgetID, [](Ptr<SceneObject> object) { object->Add<Widget>(); });
}
