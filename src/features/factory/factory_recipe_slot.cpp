/*
 * Shows one recipe of the strip and turns presses and downward pulls on it into calls on the
 * enclosing FactoryWidget. UpdateView stores the recipe that both touch handlers check first, so a
 * slot without one ignores touches. A pull passes the rest of the gesture to the
 * DragDropFactorySlot on the same object.
 */
#include "features/factory/factory_recipe_slot.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/factory/factory_widget.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "ui/framework/items/t_item.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(FactoryRecipeSlot, Component, (), (SwitchToDragView, OnPress, OnDrag))

void FactoryRecipeSlot::UpdateView(Ref<Blueprint::FactoryRecipe> shown) {
    recipe = shown;
    Get<DragDropFactorySlot>()->SetThingID(recipe->ID);
    TItem product{TItemType::Stuff, recipe->ID};
    bool isLocked = DataManager::Instance().MyAvatar->Level < recipe->LevLimit;
    itemTexture->texture = product.Icon();
    lockView->SetActive(isLocked);
    lockLevel->text = StringUtil::GetLevel(recipe->LevLimit);
    arrow->SetActive(!isLocked);
    storage->SetActive(!isLocked);
    owned->text = ToNumberString(product.OwnedCount());
    // Needs both an unlocked recipe and no shortfall of materials, so a locked recipe stays
    // unmarked however much the player owns.
    possible->SetActive(!isLocked && Shortfall::Of(MaterialsOf(*recipe)).IsNone());
}

void FactoryRecipeSlot::SwitchToDragView() {
    background->SetActive(false);
    storage->SetActive(false);
    arrow->SetActive(false);
}

Ptr<FactoryWidget> FactoryRecipeSlot::Screen() const { return object->GetInParents<FactoryWidget>(); }

void FactoryRecipeSlot::OnPress(bool down) {
    if (!recipe || UIManager::Instance().IsCinematicMode()) return;
    down ? Screen()->ShowTooltipView(this) : Screen()->HideTooltipView();
}

void FactoryRecipeSlot::OnDrag(Vec2) {
    // Rules out a locked recipe, a second drag, and a screen that isn't fully expanded, before the
    // pull is measured.
    if (!recipe || lockView->Active() || Screen()->IsRecipeDragging() || !Screen()->IsExpanded()) return;
    if (!IsPulledOut(object, Pull::Down)) return;
    Get<DragDropFactorySlot>()->StartDragging();
    Screen()->ShowTooltipView(this); // the finger has left the slot, but the tooltip follows the dragged copy
}
