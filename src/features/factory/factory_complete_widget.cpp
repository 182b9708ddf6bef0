/*
 * Keeps a bubble of product icons over an object in the world. UpdateBubble spawns, refills or
 * destroys the bubble through the caller's pointer, so it can be called after each change of the
 * products. Update separately decides whether the bubble may be seen at the moment.
 */
#include "features/factory/factory_complete_widget.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/layer_panel.h"
#include "state/data_manager.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/floating_pictures.h"

COMPONENT(FactoryCompleteWidget, Component)

void FactoryCompleteWidget::UpdateBubble(
    Ptr<SceneObject> thing, const std::vector<int32_t>& productRefs, Ptr<SceneObject>& bubble, float height) {
    // Clears the caller's pointer as well, so the next call with products spawns a new bubble.
    if (productRefs.empty()) return Destroy(std::exchange(bubble, nullptr));
    if (!bubble) bubble = WidgetManager::Instance().Spawn(Id);
    bubble->Get<FactoryCompleteWidget>()->ShowCompleteProducts(productRefs);
    bubble->Get<TFollowObject>()->Target = thing;
    bubble->Get<TFollowObject>()->height = height;
}

void FactoryCompleteWidget::ShowCompleteProducts(const std::vector<int32_t>& productRefs) {
    constexpr float bgWidthDefault = 81, bgWidthGap = 65;
    constexpr size_t wide = 3;
    // Ends up as the number of products or of cells, whichever is smaller.
    size_t shown = 0;
    for (auto& cell : itemsGrid->object->Children()) {
        cell->SetActive(shown < productRefs.size());
        if (shown < productRefs.size())
            cell->Get<TextureView>()->texture = ResourceHelper::GetStuffIconTextureById(productRefs[shown++]);
    }
    // One icon gives a width of 81, two give 146 and three give 211.
    background->size.x = bgWidthDefault + bgWidthGap * (float(shown) - 1);
    // A bubble is reused, so the extra panel has to go again when it shrinks below three icons.
    if (shown >= wide)
        child->GetOrAdd<LayerPanel>()->depth = Get<LayerPanel>()->depth + 1; // in front of narrow bubbles beside it
    else if (auto above = child->Get<LayerPanel>())
        Destroy(above);
    itemsGrid->Reposition();
}

void FactoryCompleteWidget::Update() {
    auto state = UIManager::Instance().GetCurrentState();
    bool isFactoryOpen = state == UIState::GUIView && WidgetManager::Instance().IsActive("Factory Widget");
    bool isAtTheMirror = state == UIState::MyCostume || state == UIState::ChangeAvatar; // the avatar fills the screen
    Get<UIPropTweenShowHide>()->UpdateVisibility(
        DataManager::Instance().IsOutdoor() && !isFactoryOpen && !isAtTheMirror);
}
