/*
 * Loads the outside of the house and runs the effects and locator that belong to it. Loading takes
 * one of two paths: a model named by the house's data, with workers, or the normal path of the
 * base class. An upgrade first enters the effect state and hands it the step that opens the
 * screenshot view.
 */
#include "world/buildings/house_controller.h"
#include "features/buildings/house_locator_widget.h"
#include "features/screenshot/exciting_shot_widget.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/moment_states.h"
#include "world/buildings/building_object.h"

BuildingRow HouseController::Row() const {
    auto& row = *Data->HouseRef;
    return {row.ID, row.Name, row.BundleNumber, row.Area, row.PivotOffset, /*hasRoom=*/true};
}

void HouseController::OnLoad() {
    // The special model replaces the base function's loading completely. In the CONSTRUCTSTART
    // state the base function is used even if a TutorialResource is set.
    if (!Data->TutorialResource.empty() && BuildState() != BuildingBuildState::CONSTRUCTSTART) return LoadFoundation();
    BuildingController::OnLoad();
}

void HouseController::LoadFoundation() {
    CreateCreatureCtrl(/*forceSpawn=*/false);
    LoadSite({.kind = ModelKinds::building, .name = Data->TutorialResource, .bundleNumber = 0, .asyncLoad = true});
    // Needs Object, so it must come after LoadSite().
    Object->LoadSocketObject();
}

void HouseController::UpgradeFx() {
    if (!DataManager::Instance().IsInMyTown()) return;
    constexpr int LastLowGrade = 4;
    // Higher houses need a higher effect: grade 4 gives a height of 4, and grade 5 gives 6.
    float height = Data->HouseRef->Grade > LastLowGrade ? 6 : 4;
    // Only prepared here. It captures nothing, so it can run later without depending on this
    // controller.
    Action<> next = [] {
        UIManager::Instance().ChangeToGUIView<ExcitingShotWidget>(
            GUIViewOption::Default, [](auto poster) { poster->excitingType = ExcitingShotType::HouseUpgrade; });
    };
    UIStateBuildingUpgradeFx::EnterWhenFree(GetSceneObject(), height, /*gradeUp=*/false, next);
}

void HouseController::ShowHouseLocator() {
    WidgetManager::Instance().Show<HouseLocatorWidget>()->PointAt(GetSceneObject(), /*seconds=*/5);
}

Vec3 HouseController::GetHolderPos() const {
    auto locator = WidgetManager::Instance().Find(HouseLocatorWidget::Id);
    return locator ? locator->WorldPosition() : Vec3{};
}
