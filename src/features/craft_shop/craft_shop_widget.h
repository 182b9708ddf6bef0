#pragma once
#include "features/craft_shop/craft_list_widget.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/tooltips/guiding_tooltips.h"

// The workbench. It makes an item from a design, coins, and up to two kinds of materials. The materials have the same
// type as the item.
class CraftShopWidget final : public CraftListWidget {
public:
    static constexpr char Id[] = "Craft Shop Widget";
    Child<SceneObject> recipeView{"Child/LView/Recipe"}, mat1View{"Child/LView/Mat_1"}, mat2View{"Child/LView/Mat_2"};
    Child<TooltipShowMe> tooltipShowMe{"Child/LView/Tooltip"};

    void OnClickCraftShopItemBuy();
    // These two functions show a tooltip with a shortcut to where the player can get the tapped design or material.
    // Taps on the materials of decorations do nothing.
    void OnClickCraftShopRecipe();
    void OnClickCraftShopMat(Ptr<SceneObject> slot);

private:
    std::string TitleKey() const override;
    void Sort(std::vector<Design>& designs) const override;
    void ShowCellDetails(Ptr<SceneObject> cell, const Blueprint::CraftDesign& design) const override;
    void UpdateLView() override;
    void ShowShortCutTooltip(Ptr<SceneObject> slot, TItem item, Action<> showMe);
    Ref<Orvo::MaterialItem> MaterialOf(Ptr<SceneObject> slot) const;
    void UpdateMaterialSlot(Ptr<SceneObject> slot) const;
    static bool HasDesignAndMaterials(const Blueprint::CraftDesign& design); // ignores the price in coins

    Child<TextLabel> materialCaption{"Child/LView/Label"};
    Child<SceneObject> lacksDesign{"Child/LView/Recipe/Lacks"};
    Child<PriceView> price{"Child/LView/Button"};
    Child<TButtonEnabler> craft{"Child/LView/Button"};
};
