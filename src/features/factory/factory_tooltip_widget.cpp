/*
 * Fills the recipe tooltip and keeps it beside its target. ShowFor stores the recipe before
 * FillFor, because OnUpdateView reads it to choose between the level row and the rows for time and
 * materials. OnFrame then places the frame again while the tooltip is open, so it follows a slot
 * or a dragged copy.
 */
#include "features/factory/factory_tooltip_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "ui/framework/items/need_view.h"

COMPONENT(FactoryTooltipWidget, Tooltip)

void FactoryTooltipWidget::ShowFor(Ptr<SceneObject> slot, Ref<Blueprint::FactoryRecipe> shown) {
    recipe = shown;
    FillFor(slot);
}

void FactoryTooltipWidget::OnUpdateView() {
    constexpr Vec2 margins{36, 20};
    if (!HasTargetOrHide()) return;
    bool isLocked = DataManager::Instance().MyAvatar->Level < recipe->LevLimit;
    std::string product = TItem{TItemType::Stuff, recipe->ID}.Name();
    // Adds the quantity when a batch yields several: 3 gives the name followed by ×3, and 1 the
    // plain name.
    name->text = recipe->Quantity > 1 ? Format("{0} ×{1}", product, recipe->Quantity) : product;
    lockRow->SetActive(isLocked);
    lockLevel->text = StringUtil::GetLevel(recipe->LevLimit);
    timeRow->SetActive(!isLocked);
    time->text = StringUtil::GetShortTimeSpanString(Seconds(recipe->ProcessTime), /*skipZero=*/true);
    needs->SetActive(!isLocked);
    ShowNeededMaterials();
    // Comes after the rows are switched and filled, since the frame is fitted to the content and
    // then placed by its new size.
    FitFrame(frame, content, margins);
    PlaceBesideTarget(frame);
}

void FactoryTooltipWidget::ShowNeededMaterials() {
    auto materials = MaterialsOf(*recipe);
    // Columns beyond the last material are hidden. With two materials, the index stops at 2 and
    // the remaining columns fail the check.
    for (size_t index = 0; auto& column : needs->Children()) {
        column->SetActive(index < materials.size());
        if (index >= materials.size()) continue;
        auto material = TItem::Of(TItemType::Stuff, *materials[index++]);
        column->Find("Item")->Get<TextureView>()->texture = material.Icon();
        column->Find("Words/Name")->Get<TextLabel>()->text = material.Name();
        column->Find("Words/Count")->Get<NeedView>()->Set(material);
    }
}

void FactoryTooltipWidget::OnFrame() {
    Tooltip::OnFrame();
    if (IsExpanded() && HasTargetOrHide()) PlaceBesideTarget(frame);
}
