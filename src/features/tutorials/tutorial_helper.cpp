/*
 * Finds widgets, objects and buildings by their names and guides the player to them. The 2D steps
 * look up the object only after its widget has opened, while TouchGuide3D needs the building to
 * exist when it starts. A failed lookup ends the step quietly, and the calling script carries on.
 */
#include "features/tutorials/tutorial_helper.h"
#include "characters/agents/nt_agent_helper.h"
#include "features/tutorials/tutorial_base.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/aquarium_controller.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/workshop_controllers.h"

namespace TutorialtHelper {
// The condition keeps its own copy of the ID, because it is checked again in later frames.
static Ref<Wait> WaitUntilShown(const std::string& widgetID) {
    return WaitUntil([=] { return TutorialBase::IsOpen(widgetID); });
}

static Ptr<SceneObject> FindIn(const std::string& widgetID, const std::string& path) {
    auto widget = WidgetManager::Instance().Find(widgetID);
    return widget ? widget->Find(path) : nullptr;
}

// The strings are passed by value, so they stay valid while the routine is suspended.
Routine TouchGuide2D(std::string widgetID, std::string objectPath) {
    YIELD(WaitUntilShown(widgetID));
    if (auto target = FindIn(widgetID, objectPath)) YIELD(TutorialBase::AwaitTapOn(target, /*onTap=*/nullptr));
}

// Null means either an unknown type or a building that wasn't found.
static Ptr<SceneObject> FindBuilding(const std::string& identifierType) {
    auto& buildings = BuildingManager::Instance();
    if (identifierType == "CraftShop")
        if (auto shop = buildings.FindCraftShop()) return shop->GetSceneObject();
    if (identifierType == "Aquarium")
        if (auto aquarium = buildings.FindAquarium()) return aquarium->GetSceneObject();
    return nullptr;
}

Routine TouchGuide3D(std::string identifierType) {
    auto building = FindBuilding(identifierType);
    if (!building) co_return;
    auto isSelected = [=] { return UIManager::Instance().GetSelectedTarget() == building; };
    YIELD(NTAgentHelper::ShowArrowBackAndWait(building, isSelected, /*height=*/0, /*waitTime=*/1));
}

Routine ShowArrow2D(std::string widgetID, std::string objectPath) {
    YIELD(WaitUntilShown(widgetID));
    if (auto target = FindIn(widgetID, objectPath))
        WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget)->SetTarget(target);
}
}
