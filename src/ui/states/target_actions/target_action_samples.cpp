/*
 * Registers samples that open the target action menu on a made-up object, and a few other widgets
 * alone. SampleMenu creates the object and empties the controller's shared AvailableActions, Add
 * fills that list again, and Show opens the menu. The menu builds its buttons from the list, so
 * the actions have to be added first. The house and tree samples also put their data into
 * DataManager before Show.
 */
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "features/rewards/sink_item.h"
#include "state/data_manager.h"
#include "state/production/tree_data.h"
#include "state/town/house_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/drag_drop_to_town.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/objects/identity.h"

namespace {
constexpr int32_t SampleWheat = 20101, SampleBarn = 301;

class SampleAction : public TargetActionBase, public ITargetActionDraggable {
public:
    using TargetActionBase::TargetActionBase;
    bool isDragged = false;
    // A Stuff row ID, or 0 for a plain button. With any other value, NewContext returns an item
    // context, and the menu then uses its item button template for the action.
    int32_t goods = 0;

    ITargetActionDraggable* GetDraggable() override { return isDragged ? this : nullptr; }
    void DragStart() override {}
    void DragMove(Ptr<SceneObject>) override {}
    void DragRelease(Ptr<SceneObject>) override {}

private:
    // Ignores the target. Samples that want another state set it on the action that Add returns.
    void Decide(const InputTarget&) override { SetActionActive(); }
    Ref<UIContextActionButton> NewContext(const InputTarget& tap) override {
        if (goods == 0) return TargetActionBase::NewContext(tap);
        auto context = New<UIContextItemChooseButton>(tap);
        context->itemRefID = goods;
        return context;
    }
};

class SampleMenu {
public:
    SampleMenu(IdentifierType kind, int32_t refID) {
        if (!Camera::Main()) Instantiate(LoadTemplate("Stage"));
        thing->Add<Identity>()->Set({kind, 1}, refID);
        // The list belongs to the shared controller, so without this the buttons of an earlier
        // sample could appear as well.
        UIManager::Instance().ActionCtrl->AvailableActions.clear();
    }
    Ref<SampleAction> Add(ActionButtonID id, bool isDragged = false, int32_t goods = 0) {
        auto action = New<SampleAction>(id);
        action->isDragged = isDragged;
        action->goods = goods;
        action->UpdateTarget(InputTarget::Of(thing));
        UIManager::Instance().ActionCtrl->AvailableActions.push_back(action);
        return action;
    }
    void Show() { WidgetManager::Instance().Show<TargetActionWidget>(thing); }

private:
    Ptr<SceneObject> thing = SceneObject::Create("Thing");
};
}

SAMPLE("Target Action Widget") {
    SampleMenu menu(IdentifierType::House, 0);
    DataManager::Instance().MyHouse = New<HouseData>();
    // The menu shows these points only for a house in the player's own town.
    DataManager::Instance().MyHouse->InteriorPoint = 1250;
    menu.Add(ActionButtonID::BuildingEnter);
    menu.Add(ActionButtonID::HouseUpgrade)->SetActionActiveFromLevel(99);
    menu.Show();
}

// Five actions fill two rows of up to three: (5 + 3 - 1) / 3 = 2, on a background of 450 by 285.
SAMPLE("Target Action Widget: all kinds") {
    SampleMenu menu(IdentifierType::WareHouse, SampleBarn);
    menu.Add(ActionButtonID::Talk);
    menu.Add(ActionButtonID::FarmHarvest, /*isDragged=*/true);
    menu.Add(ActionButtonID::RanchFeed, /*isDragged=*/true, SampleWheat);
    menu.Add(ActionButtonID::ObjRefresh)->SetActionActiveFrom(ServerClock->Now() + Minutes(135));
    menu.Add(ActionButtonID::BuildingRepair)->SetActionInactive(ActionInactiveReason::ComingSoon);
    menu.Show();
}

SAMPLE("Target Action Widget: a tree in fruit") {
    constexpr int32_t AppleTree = 3001;
    SampleMenu menu(IdentifierType::Tree, AppleTree);
    // The key and treeNo are the 1 that SampleMenu gives the object as its instance number, so
    // that this data belongs to it.
    auto tree = DataManager::Instance().Trees[1] = New<TreeData>();
    tree->Set(/*treeNo=*/1, AppleTree, /*townRefID=*/1);
    tree->RemainCount = 3;
    menu.Add(ActionButtonID::TreeHarvest, /*isDragged=*/true);
    menu.Show();
}

SAMPLE("InputBlockScreen") { WidgetManager::Instance().Spawn("InputBlockScreen"); }

SAMPLE("Sink Item") {
    auto item = WidgetManager::Instance().Spawn(SinkItem::Id)->Get<SinkItem>();
    item->value = "2";
    item->SetItemTexture(ResourceHelper::GetStuffIconTextureById(SampleWheat), Blueprint::StuffType::Silo);
}

SAMPLE("Specialty Upgrade Floating") { WidgetManager::Instance().Spawn("Specialty Upgrade Floating"); }
