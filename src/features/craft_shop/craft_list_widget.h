#pragma once
#include "engine/ui/element.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/lists/recycling_grid.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/previews/product_view.h"

// Base of the craft shop's two screens. Each has a tab for every kind of product, with its categories and the list of
// its designs, and a preview of what the selected design makes.
class CraftListWidget : public PopupBaseType1 {
public:
    // Call this before the screen opens. The screen then selects the tab of `designType` and the product `itemRef`.
    void UpdateView(Blueprint::CraftDesignType designType, int32_t itemRef);

    Child<SceneObject> closeButton{"Child/Close"}; // tutorials point an arrow at it

    void OnClickTab();
    void SelectCategory();

protected:
    using Design = Ref<Blueprint::CraftDesign>;
    static TItem ProductOf(const Blueprint::CraftDesign& design);
    static int OwnedDesignCount(const Blueprint::CraftDesign& design);

    virtual std::string TitleKey() const = 0;
    virtual void Sort(std::vector<Design>& designs) const = 0; // `designs` arrives in the table's order
    virtual void ShowCellDetails(Ptr<SceneObject> cell, const Blueprint::CraftDesign& design) const = 0;
    virtual void UpdateLView() = 0; // shows the selected design

    void OnUpdateView() override;
    void OnBeginShrink() override;
    void ResetLayout();      // refills the list; keeps the selected design if it is still listed
    size_t TabIndex() const; // 0: clothes, 1: furniture, 2: decorations

    Design selectedDesign; // null while the list is empty

private:
    bool IsListed(const Blueprint::CraftDesign& design) const;
    void ShowCell(Ptr<SceneObject> cell, Design design);
    void SelectDesignSlot(Design design);

    Child<TWidgetTitle> title{"Child/Title"};
    Child<TabBar> tabs{"Child/Tab"};
    Child<DropDown> category{"Child/Category"};
    Child<RecyclingGrid> list{"Child/List"};
    Child<SceneObject> details{"Child/LView"};
    Child<TextLabel> productName{"Child/LView/Name"};
    Child<ProductView> look{"Child/LView"};

    int curTabIndex = 0;
    int32_t selectedItemRefId = 0; // the item to select when the screen opens; 0: none
};
