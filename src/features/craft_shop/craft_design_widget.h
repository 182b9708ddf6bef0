#pragma once
#include "features/craft_shop/craft_list_widget.h"
#include "ui/framework/items/price_view.h"

// Sells designs, which are the recipes for the workbench. If a design has several prices, it costs all of them, but
// only the first one is shown.
class CraftDesignWidget final : public CraftListWidget {
public:
    static constexpr char Id[] = "Craft Design Widget";

    void OnClickCraftDesginBuy();

private:
    std::string TitleKey() const override;
    void Sort(std::vector<Design>& designs) const override;
    void ShowCellDetails(Ptr<SceneObject> cell, const Blueprint::CraftDesign& design) const override;
    void UpdateLView() override;

    Child<PriceView> buy{"Child/LView/Button"};
    Child<TextLabel> held{"Child/LView/Held"};
};
