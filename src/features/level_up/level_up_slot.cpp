/*
 * Shows one entry with its icon and count, and opens a tooltip when it is pressed. SetSlotItem
 * keeps the entry in slotInfo, which the press handler reads later to choose the tooltip. Things
 * that are kept in storage get one kind of tooltip, and things that are placed in the town get
 * another.
 */
#include "features/level_up/level_up_slot.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/render/image.h"
#include "protocol/avatar.h"
#include "protocol/table.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/tooltips/tooltip_prop_action.h"
#include "ui/framework/tooltips/tooltip_storage_item.h"
#include "ui/framework/widget_manager.h"

COMPONENT(LevelUpSlot, Component, (), (OnPressSlot, OnReleaseSlot))

static Ref<gfx::Image> IconOfEntry(const RewardOpenSlot& entry, int bundle) {
    using namespace ResourceHelper;
    using enum RewardOpenSlot::REWARD_OPEN_TYPE;
    auto& name = entry.resourceName;
    // Without an icon name there is nothing to look up, so the slot shows no image.
    if (name.empty()) return nullptr;
    switch (entry.slotType) {
    case FURNITURE: return GetFurnitureIconTextureByName(bundle, name);
    case EQUIPMENT: return GetEquipmentIconTextureByName(bundle, name);
    case FACTORY: return GetFactoryIconTextureByName(bundle, name);
    case RANCH:
    case FARM: return GetPropIconTextureByName(bundle, name);
    case FIELDPROP: return GetFieldDecoIconTextureByName(bundle, name);
    // From here on, the name alone finds the icon and the bundle isn't used. The default covers
    // stuff, money and normal tickets.
    case DWELLERTICKET: return GetNpcIconTexture(name);
    default: return GetItemIconTextureByName(name);
    }
}

void LevelUpSlot::SetSlotItem(int level, RewardOpenSlot entry) {
    constexpr int LevelWithOwnIcons = 6; // they come with the program
    slotInfo = entry;
    SetActive(true);
    // The slot may have shown equipment before, and only equipment sets a grade again below.
    grade->SetActive(false);
    // At level 6, NoBundle replaces the entry's own bundle number. An entry of bundle 12 keeps 12
    // at level 7.
    itemTexture->texture =
        IconOfEntry(entry, level == LevelWithOwnIcons ? RewardOpenSlot::NoBundle : entry.bundleNumber);
    if (entry.slotType == RewardOpenSlot::EQUIPMENT)
        GUIUtil::SetEquipmentGrade(grade, Row<Blueprint::Equipment>(entry.refId)->Grade);
    count->text = entry.count == 0 ? "" : "+ " + std::to_string(entry.count);
}

void LevelUpSlot::OnPressSlot() {
    using enum RewardOpenSlot::REWARD_OPEN_TYPE;
    auto& widgets = WidgetManager::Instance();
    auto stored = [&](StorageType type) {
        widgets.Show<TooltipStorageItem>()->UpdateView(slotInfo.refId, object, type, /*isShowShortCut=*/false);
    };
    auto placed = [&](IdentifierType type) {
        widgets.Show<TooltipPropAction>()->UpdateView(slotInfo.refId, object, type, /*isChangeMode=*/false);
    };
    // Removes a storage tooltip left by an earlier press, because this entry may show the other
    // kind or none.
    widgets.Hide(TooltipStorageItem::Id);
    switch (slotInfo.slotType) {
    case STUFF: return stored(StorageType::Stuff);
    case FURNITURE: return stored(StorageType::Furniture);
    case EQUIPMENT: return stored(StorageType::Equipment);
    case DWELLERTICKET:
    case NORMALTICKET: return stored(StorageType::Ticket);
    case FACTORY: return placed(IdentifierType::Factory);
    case RANCH: return placed(IdentifierType::Ranch);
    case FARM: return placed(IdentifierType::Farm);
    case FIELDPROP: return placed(IdentifierType::FieldDeco);
    // Money has no tooltip, and neither has a slot that was never filled.
    default: return;
    }
}

void LevelUpSlot::OnReleaseSlot() { WidgetManager::Instance().Hide(TooltipPropAction::Id); }
