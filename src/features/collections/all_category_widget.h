#pragma once
#include "engine/ui/element.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The collection book: all clothes, furniture and decorations, and which of them the player has ever owned.
class AllCategoryWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "All Category Widget";

    void UpdateCategory();
    void OnClickSort();

protected:
    void OnUpdateView() override { UpdateCategory(); }

private:
    Child<TabBar> categoryTabs{"Child/Tab"};
    Child<SceneObject> subTabs{"Child/SubTabs"}; // one tab bar for each category, so that each category keeps its page
    Child<ScrollGrid> uiGrid{"Child/Slots"};
    Child<SceneObject> totalRecord{"Child/Total"};
    Child<SceneObject> subRecord{"Child/Sub"};
    Child<TextLabel> labelSort{"Child/Sort/Label"};
    bool isSort = false; // items that the player has owned come first
};
