#pragma once
#include "engine/math/vec2.h"
#include "engine/ui/controls.h"
#include "features/dwellers/dweller_screen.h"
#include "features/dwellers/dweller_views.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/lists/scroll_grid.h"

class DwellerOrderCellSlot;

// Shows what one dweller takes along on an errand, or has brought back. The player drags goods down into the free
// slots. If the dweller doesn't live in the town, the screen only shows which goods they would take.
class DwellerOrderSupplyWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Order Supply Widget";
    enum class Mode { Order, Reward, NoDweller };

    static void Open(int32_t groupID);
    int32_t groupID = 0;

    Mode ViewMode() const;
    bool IsSlotDragging() const { return isSlotDragging; }
    void RemoveDwellerOrder(size_t index);
    void ShowGuideTooltip(); // shows two ways to get more goods

    void OnClickSupplyButton();
    void OnClickHandFriend();
    void OnClickBuySpecialty();
    void HideGuideTooltip();

    // ---- dragging goods, for DragDropDwellerOrderSlot
    void OnDragStartSlot() { isSlotDragging = true; }
    void OnDragReleaseSlot() { isSlotDragging = false; }
    void ShowPossibleSlot(int64_t stuffRef);
    void HidePossibleSlot();
    void AddDwellerOrder(int64_t stuffRef);

protected:
    void Refresh() override;
    bool ShouldClose() const override;

private:
    int RemainingCount(int32_t stuffRef) const;
    void RemoveUnavailableGoods();
    std::string HintText() const;
    void ShowCells();
    Ptr<DwellerOrderCellSlot> FindFreeCell() const; // null: the dweller can't take any more goods
    void SendSupply();
    void Collect();

    Child<TWidgetTitle> title{"Child/Title"};
    Child<DwellerView> face{"Child/Face"};
    Child<TextLabel> hint{"Child/Hint"}, buttonLabel{"Child/Button/Label"};
    Child<ScrollGrid> goods{"Child/Goods"};
    Child<SceneObject> cells{"Child/Cells"};
    Child<TButtonEnabler> button{"Child/Button"};
    Child<SceneObject> tooltip{"Child/Tooltip"};

    List<int32_t> orderedStuff = New<List<int32_t>>(); // the chosen goods, with one entry for each item
    bool isSlotDragging = false;
};

// One kind of goods that the dweller takes, and how many of them the player has left.
class DwellerOrderSupplySlot final : public Component {
public:
    void Show(int32_t stuffRef, int left);

    void OnClickSlot();
    void OnDrag(Vec2);
    void SwitchToDragView();

private:
    Child<TItemView> item{""};
    Child<TextLabel> count{"Count"};
    Child<SceneObject> arrow{"Arrow"};
    int32_t stuffRef = 0;
    int haveCount = 0;
};

// A slot for one item to take along, or for one that was brought back.
class DwellerOrderCellSlot final : public Component {
public:
    void Show(size_t index, TItem item, const Blueprint::Dweller& grade);
    void ShowPossible(int32_t stuffRef); // previews these goods in the empty slot; 0: shows it empty
    void OnClickSlot();

private:
    Child<TItemView> item{"On"};
    Child<SceneObject> empty{"On/Supply"}, off{"Off"};
    Child<TextLabel> lockText{"Off/Label"};
    size_t index = 0;
};
