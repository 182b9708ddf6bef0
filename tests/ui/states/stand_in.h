#pragma once
#include "engine/object/scene_object.h"
#include <string>

void ProvideStandIn(const std::string& widgetID, Action<Ptr<SceneObject>> addWidget);

// Gives a screen that has no template yet an empty one, which answers the back key.
template<class Widget> void StandIn(const std::string& widgetID = Widget::Id) {
    ProvideStandIn(widgetID, [](Ptr<SceneObject> object) { object->Add<Widget>(); });
}
