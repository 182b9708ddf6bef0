/*
 * Turns touches on an item's object into tooltips. A press shows the tooltip at once or after a
 * delay, and a release, or a drag if there is a delay, cancels the countdown and hides it.
 * ShowTooltip picks the widget by item type: a plain message, the storage tooltip or the one for
 * placeable objects, with simpler ones in brief mode. SetItem has to run before the press, because
 * the type and ID are only read when the tooltip appears.
 */
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "protocol/avatar.h"
#include "protocol/table.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/tooltips/tooltip_prop_action.h"
#include "ui/framework/tooltips/tooltip_storage_item.h"
#include "ui/framework/widget_manager.h"

COMPONENT(TItemTooltip, Component, (isShowShortCut, isBrief, delay, isOnButton), (ShowTooltip, HideTooltip))

void TItemTooltip::Start() {
    Component::Start();
    auto events = GetOrAdd<TouchEvents>();
    events->onPress = [me = Ptr(this)] { me->OnPress(); };
    events->onRelease = [me = Ptr(this)] { me->OnLeave(); };
    if (delay > 0) events->onDragStart = events->onRelease; // a drag scrolls the list, so it ends the press
    if (isOnButton)
        events->onClick = [SELF] {
            // A press that has shown the tooltip must not also press the button. With a delay of 0
            // every press shows it, so a tap only reaches the button if there is a delay. The
            // search starts at the parent, so it can't find a button on this object itself.
            if (!hasShownTooltip) object->Parent()->GetInParents<PushButton>()->OnClick();
        };
}

void TItemTooltip::OnPress() {
    hasShownTooltip = false;
    if (delay > 0)
        StartUnlessRunning(delayedShow, ShowAfterDelay());
    else
        ShowTooltip();
}

void TItemTooltip::OnLeave() {
    // Without this, a short tap would still bring up the tooltip once the delay is over, when no
    // finger is there to release it.
    if (delayedShow) delayedShow->Stop();
    HideTooltip();
}

Routine TItemTooltip::ShowAfterDelay() {
    YIELD(WaitForSeconds(delay));
    ShowTooltip();
}

void TItemTooltip::SetItem(TItemType type, int ref) {
    itemType = type;
    itemRef = ref;
}

void TItemTooltip::ShowMessage(const std::string& text) {
    constexpr float MessageTime = 2;
    if (auto tooltip = WidgetManager::Instance().Show<TooltipMessage>())
        tooltip->UpdateViewByText(text, object, MessageTime);
}

// Only furniture has points to show, so other items get a message with just their name.
void TItemTooltip::ShowBriefTooltip() {
    constexpr Vec3 AboveCell{0, 130, 0};
    if (itemType != TItemType::Furniture) return ShowMessage(TItem{itemType, itemRef}.Name());
    auto tooltip = WidgetManager::Instance().Show<TooltipFurnitureItem>();
    if (!tooltip) return;
    tooltip->UpdateView(itemRef, object);
    // UpdateView doesn't touch timeOut, whose default would close the tooltip after 1 second. At 0
    // it stays until HideTooltip runs or the target is gone.
    tooltip->timeOut = 0;
    tooltip->object->SetWorldPosition(object->WorldPosition());
    // Added to the local position, so the 130 units are those of the tooltip's parent and not of
    // the world.
    tooltip->object->position = tooltip->object->position + AboveCell;
}

void TItemTooltip::ShowTooltip() {
    // Set whatever the item type is, so the click that ends this press isn't passed on to the
    // parent button.
    hasShownTooltip = true;
    if (isBrief) return ShowBriefTooltip();
    auto stored = [&](StorageType kind, bool shortCut) {
        if (auto tooltip = WidgetManager::Instance().Show<TooltipStorageItem>())
            tooltip->UpdateView(itemRef, object, kind, shortCut);
    };
    auto placed = [&](IdentifierType kind) {
        if (auto tooltip = WidgetManager::Instance().Show<TooltipPropAction>())
            tooltip->UpdateView(itemRef, object, kind, /*isChangeMode=*/false);
    };
    switch (itemType) {
    case TItemType::Coin:
    case TItemType::Crystal:
    case TItemType::Heart:
    // The name of the enum value doubles as the ID of the localized string.
    case TItemType::RaftPoint: return ShowMessage(StringUtil::GetUIString(Name(itemType)));
    case TItemType::Stuff: return stored(StorageType::Stuff, isShowShortCut);
    case TItemType::Equipment: return stored(StorageType::Equipment, isShowShortCut);
    case TItemType::Ticket: return stored(StorageType::Ticket, isShowShortCut);
    case TItemType::Furniture: return stored(StorageType::Furniture, /*shortCut=*/true);
    case TItemType::Artifact: return placed(IdentifierType::FieldDeco);
    case TItemType::Specialty: return placed(IdentifierType::SpecialtyMaker);
    case TItemType::Factory: return placed(IdentifierType::Factory);
    case TItemType::Ranch: return placed(IdentifierType::Ranch);
    case TItemType::Farm: return placed(IdentifierType::Farm);
    case TItemType::HeadImageFrame:
        if (auto texts = Row<Blueprint::L10N::HeadImageFrame>(itemRef)) ShowMessage(texts->Desc);
        return;
    default: return;
    }
}

// Hides by ID, because nothing records which tooltip ShowTooltip opened. The storage tooltip is
// left open in shortcut mode, or the player could never reach its button.
void TItemTooltip::HideTooltip() {
    auto& widgets = WidgetManager::Instance();
    if (!isShowShortCut) widgets.Hide(TooltipStorageItem::Id);
    widgets.Hide(TooltipMessage::Id);
    widgets.Hide(TooltipPropAction::Id);
    if (isBrief) widgets.Hide(TooltipFurnitureItem::Id);
}
