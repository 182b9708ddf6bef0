/*
 * Gives screens without a layout a minimal template, so that tests can open them. ProvideStandIn
 * stores a callback under the widget's ID, and ScreenStandIn finds it by the object's name when
 * the template comes to life.
 */
#include "ui/states/stand_in.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/object/provide_template.h"
#include "ui/framework/buttons/t_back_navigation.h"
#include "ui/framework/widget_base_ex.h"
#include <map>

namespace {
struct StandIns final : Obj {
    std::map<std::string, Action<Ptr<SceneObject>>> addWidget;
};

PerGame<StandIns> standIns;

struct ScreenStandIn final : Component {
    void Awake() override {
        // The callback adds the widget itself, so it must run before WidgetBase is fetched. An
        // unregistered name makes at() throw.
        standIns->addWidget.at(object->name)(object);
        Get<WidgetBase>()->autoDestruct = true;
        object->Add<TBackNavigation>();
    }
};
}

COMPONENT(ScreenStandIn, Component)

void ProvideStandIn(const std::string& widgetID, Action<Ptr<SceneObject>> addWidget) {
    if (LoadTemplate(widgetID)) return;
    standIns->addWidget[widgetID] = addWidget;
    ProvideTemplate(
        widgetID, ParseTemplate('"' + widgetID + "\"  @LayerPanel  @WidgetPosition  @ScreenStandIn\n  Child"));
}
