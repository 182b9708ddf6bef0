#include "ui/states/target_actions/target_action_widget.h"
#include "core/locale/number_extensions.h"
#include "core/resources/engine_util.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "protocol/table.h"
#include "protocol/text.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/storage_item_choose_button.h"
#include "ui/states/target_actions/target_action_button.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "world/buildings/building_object.h"
#include "world/objects/identity.h"
#include "world/production/ranches/ranch_controller.h"
#include "world/production/ranches/ranch_manager.h"
#include <algorithm>
#include <climits>

COMPONENT(TargetActionWidget, PopupBaseType0)

Ptr<SceneObject> TargetActionWidget::Target() const { return Get<TFollowObject>()->Target; }

Ptr<SceneObject> TargetActionWidget::GetButton(ActionButtonID refId) const { return buttonGrid->Find(Name(refId)); }

static bool IsChatProtected(const InputTarget& thing) {
    constexpr auto ProtectChat = Orvo::ParentControlMode::ProtectChat;
    auto& data = DataManager::Instance();
    auto other = At(data.Avatars, thing.ID().No);
    return data.MyAvatar->IsParentControlValue(ProtectChat) ||
           (other && (int(other->ParentControlMode.Get()) & int(ProtectChat)));
}

std::vector<TargetActionWidget::ButtonInfo> TargetActionWidget::OfferedActions(const InputTarget& thing) {
    std::vector<ButtonInfo> offered;
    for (auto& action : UIManager::Instance().ActionCtrl->AvailableActions)
        if (action->ButtonID() != ActionButtonID::AvatarChat || !IsChatProtected(thing))
            offered.push_back({action, Row<Blueprint::TargetAction>(Name(action->ButtonID()))});
    auto priority = [](const ButtonInfo& button) {
        return button.targetActionRef ? button.targetActionRef->Priority : INT_MIN;
    };
    std::ranges::stable_sort(offered, std::greater(), priority);
    return offered;
}

void TargetActionWidget::OnUpdateView() {
    PopupBaseType0::OnUpdateView();
    EngineUtil::ClearChildren(buttonGrid->object);
    if (!Target()) return Hide(); // the object was destroyed before the menu could open
    auto thing = InputTarget::Of(Target());
    auto offered = OfferedActions(thing);
    for (auto& button : offered) AddButton(button);
    LayOutButtons(int(offered.size()), thing.idType());
    info->UpdateView(thing.identity);
    UpdateInteriorPoints(thing.idType());
    content->scale = expandScale;
    extent = WidgetBounds(object, content);
}

void TargetActionWidget::OnUpdateState() {
    PopupBaseType0::OnUpdateState();
    if (!Target()) UIManager::Instance().DeselectObject(); // for example a visitor who has left
}

void TargetActionWidget::AddButton(const ButtonInfo& button) {
    auto goods = As<UIContextItemChooseButton>(button.action->Context());
    auto made =
        Instantiate(LoadTemplate(goods ? StorageItemChooseButton::Id : TargetActionButton::Id), buttonGrid->object);
    made->name = Name(button.action->ButtonID());
    if (!goods) return made->Get<TargetActionButton>()->UpdateView(button.action, button.targetActionRef);
    goods->UpdateItemQty();
    auto chooser = made->Get<StorageItemChooseButton>();
    chooser->action = button.action;
    chooser->SetupQty1(Row<Blueprint::Stuff>(goods->itemRefID), goods->mineQty);
}

// Additional rows are above the first, so that the object stays visible.
void TargetActionWidget::LayOutButtons(int count, IdentifierType kind) {
    constexpr int PerLine = 3, CellWidth = 150, CellHeight = 120, Margins = 45;
    int columns = std::max(kind == IdentifierType::AchievementStatue ? count : std::min(count, PerLine), 1);
    int rows = (count + columns - 1) / columns;
    buttonGrid->perLine = columns;
    buttonGrid->Reposition();
    background->size = {float(CellWidth * columns), float(CellHeight * rows + Margins), 0};
    background->SetActive(count > 0);
}

void TargetActionWidget::UpdateInteriorPoints(IdentifierType kind) {
    auto& data = DataManager::Instance();
    reward->SetActive(kind == IdentifierType::House && data.IsInMyTown() && data.MyHouse);
    if (reward->ActiveSelf()) interiorPoints->text = ToNumberString(data.MyHouse->InteriorPoint);
}

// Returns how far the object reaches above and below its position on the screen: a building with its roof, or a ranch
// with its fence. For other objects, both are 0.
static std::pair<float, float> ExtentOnScreen(Ptr<SceneObject> thing) {
    constexpr float RoofHeight = 5; // the height of most buildings, including their depth as the camera sees it
    // Limits, in screen heights. Up close, a ranch is larger than the screen.
    constexpr float Highest = 0.18f, Lowest = 0.236f;
    Vec3 place = thing->WorldPosition();
    float foot = GUIUtil::TownWorldToUIScreenPoint(place).y;
    auto rise = [foot](Vec3 point) { return GUIUtil::TownWorldToUIScreenPoint(point).y - foot; };
    if (thing->Get<BuildingObject>()) return {rise(place + Vec3{0, RoofHeight, 0}), 0};

    InstanceID id = InputTarget::Of(thing).ID();
    auto ranch = id.Type == IdentifierType::Ranch ? RanchManager::Instance().Ctrls.GetOrNull(id.No) : nullptr;
    if (!ranch) return {0, 0};
    GridRect cells = ranch->Placement.Cells();
    float above = 0, below = 0;
    for (float x : {float(cells.xMin) - 0.5f, float(cells.xMax) + 0.5f})
        for (float z : {float(cells.yMin) - 0.5f, float(cells.yMax) + 0.5f}) {
            float corner = rise({x, place.y, z});
            above = std::max(above, corner);
            below = std::max(below, -corner);
        }
    const float screen = float(WidgetManager::Instance().GetHeight());
    return {std::min(above, Highest * screen), std::min(below, Lowest * screen)};
}

// Keeps the buttons above the object and the plate below it, so that the object stays visible.
void TargetActionWidget::MakeRoomForThing() {
    auto [above, below] = Target() ? ExtentOnScreen(Target()) : std::pair(0.f, 0.f);
    float buttons = background->object->position.y - rise, plate = info->object->position.y + dip;
    MoveButtonsAndPlate(std::max(0.f, above - buttons), std::max(0.f, below + plate));
}

void TargetActionWidget::MoveButtonsAndPlate(float height, float depth) {
    float up = height - std::exchange(rise, height), down = depth - std::exchange(dip, depth);
    background->object->position.y += up;
    buttonGrid->object->position.y += up;
    info->object->position.y -= down;
    extent.max.y += up;
    extent.min.y -= down;
}

// Returns how much height the HUD needs at the top of the screen: for the money, or on the left for the player's level
// and points.
static float HudHeightAt(float distanceFromLeftEdge) {
    constexpr float MoneyHeight = 64, CardHeight = 108, CardWidth = 310;
    return distanceFromLeftEdge < CardWidth ? CardHeight : MoneyHeight;
}

// Runs after the menu has followed its object. Keeps the menu on the screen, and below the HUD if there is enough room.
void TargetActionWidget::AfterUpdate() {
    PopupBaseType0::AfterUpdate();
    if (!content->ActiveSelf() || extent.Empty()) return;
    MakeRoomForThing();
    Vec3 size = extent.max - extent.min, middle = (extent.max + extent.min) / 2;
    auto room = WidgetManager::Instance().GetSafeRect({size.x, size.y});
    Vec3 at = object->position + middle;
    float x = std::max(room.x, std::min(at.x, room.x + room.w));
    float top = room.y + room.h - HudHeightAt(x - room.x);
    object->position.x += x - at.x;
    object->position.y += std::max(room.y, std::min(at.y, top)) - at.y;
}

void TargetActionWidget::OnBeginShrink() {
    PopupBaseType0::OnBeginShrink();
    if (UIManager::Instance().IsTutorialMode()) WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
}
