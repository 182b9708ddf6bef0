/*
 * Fills the guiding tooltips and carries out their buttons. UpdateView stores what to show and
 * then fills the tooltip, and OnUpdateView writes it to the labels. The button handlers hide the
 * tooltip before they open a menu, run the screen's action or switch a tab. The two point tooltips
 * share that last step through CloseAndSwitchTab.
 */
#include "ui/framework/tooltips/guiding_tooltips.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "features/placement/place_indoor_widget.h"
#include "features/placement/prop_select_widget.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"

COMPONENT(TooltipShortCut, Tooltip, (), (OnClickShortCut))
COMPONENT(TooltipShowMe, Tooltip, (buttonShowMe), (OnClickShortCut))
COMPONENT(TooltipPointLack, Tooltip, (), (OnClickEmpty))
COMPONENT(TooltipFieldPointLack, TooltipPointLack, (), (OnClickFieldProp))
COMPONENT(TooltipInteriorPointLack, TooltipPointLack, (), (OnClickInteriorProp))

void TooltipShortCut::UpdateView(std::string type, int refId, std::string desc, Ptr<SceneObject> pressed) {
    shortCutType = std::move(type);
    refID = refId;
    description = std::move(desc);
    FillFor(pressed);
}

void TooltipShortCut::OnUpdateView() {
    if (!HasTargetOrHide()) return;
    label->text = description;
    // GetOptimalLocalPosition measures from the tooltip's own position, so the tooltip must be
    // moved onto the target first. The result is local to the parent and is converted back to
    // world space.
    object->SetWorldPosition(target->WorldPosition());
    PlaceAt(object->Parent()->ToWorld(GetOptimalLocalPosition(int(frame->size.x), int(frame->size.y))), frame);
}

Vec3 TooltipShortCut::GetOptimalLocalPosition(int width, int height) const {
    constexpr float Margin = 50;
    auto& widgets = WidgetManager::Instance();
    Vec2 half{float(width / 2), float(height / 2)};
    auto fits = [&](Vec3 place) {
        // Positions count from the centre, so half the tooltip's size is added before comparing
        // with half the screen.
        return std::abs(place.x) + half.x <= float(widgets.GetWidth() / 2) &&
               std::abs(place.y) + half.y <= float(widgets.GetHeight() / 2);
    };
    // A frame 100 high gets its centre 50 + 50 = 100 above the target, which leaves a gap of 50
    // between the target's position and the frame.
    Vec3 above = object->position + Vec3{0, half.y + Margin, 0};
    Vec3 left = object->position + Vec3{-half.x - Margin, Margin, 0};
    Vec3 right = object->position + Vec3{half.x + Margin, Margin, 0};
    // The right side is the last resort and is returned without a test.
    return fits(above) ? above : fits(left) ? left : right;
}

void TooltipShortCut::OnClickShortCut() {
    Hide();
    // The tooltip closes even when there is nothing to open, as happens indoors or with another
    // type.
    if (!DataManager::Instance().IsOutdoor() || shortCutType != "UI_Factory") return;
    PropSelectWidget::ShowArrowOnShopMenu(CatalogueTab::Factory, refID);
}

void TooltipShowMe::UpdateView(std::string desc, Ptr<SceneObject> sibling, Action<> action) {
    description = std::move(desc);
    onClick = std::move(action);
    // Copies a local position, so it only matches if both objects have the same parent.
    object->position = sibling->position;
    Fill();
}

void TooltipShowMe::OnSetupView() {
    buttonShowMe->Get<PushButton>()->onClick = [SELF] { OnClickShortCut(); };
    closeButton->Get<PushButton>()->onClick = [SELF] { OnClickClose(); };
}

void TooltipShowMe::OnClickShortCut() {
    // Hiding comes first, so an action that shows this tooltip again is not undone.
    Hide();
    Call(onClick);
}

void TooltipPointLack::CloseAndSwitchTab(const std::string& screenID, int tab) {
    Hide();
    TellScreen(screenID, "ChangeTabIndex", tab);
}

void TooltipFieldPointLack::OnClickFieldProp() { CloseAndSwitchTab(PropSelectWidget::Id, int(CatalogueTab::Facility)); }

void TooltipFieldPointLack::OnUpdateView() {
    if (!HasTargetOrHide()) return;
    description->text = StringUtil::GetUIString("FieldPoit_Lack_Desc1", ToNumberString(limitPoint));
    points->text = ToNumberString(int(DataManager::Instance().Town->FieldPoint));
    // Must follow the texts, because the frame is fitted to the layout that holds them.
    FitFrame(frame, layout, {40, 60});
}

void TooltipInteriorPointLack::OnClickInteriorProp() {
    CloseAndSwitchTab(PlaceIndoorWidget::Id, PlaceIndoorWidget::TabFurniture);
}

void TooltipInteriorPointLack::OnUpdateView() {
    if (!HasTargetOrHide()) return;
    description->text = StringUtil::GetUIString("Interior_Lack_Desc1", ToNumberString(limitPoint));
    points->text = ToNumberString(int(DataManager::Instance().MyHouse->InteriorPoint));
}
