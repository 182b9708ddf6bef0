#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class BoardOrderItemData;

// A dweller at work, and what he adds to the pay of the orders.
class BuffNpcSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::Dweller> dwellerRef);

private:
    Child<TextureView> icon{"Icon"};
    Child<SceneObject> coin{"Coin"}, exp{"Exp"};
    Child<TextLabel> label{"Label"};
};

// The orders of the player's board. Delivered goods leave with the balloon, which brings the reward; one order is under way
// at a time. While there is a video that pays, a slot among them offers it.
class BoardOrderWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Board Order Widget";
    static constexpr int SlotsInView = 4; // the others are scrolled to

    Ref<Template> buffNpcSlot;
    Child<SceneObject> slotGrid{"Child/List/View/Grid"}; // its children are the slots, each named by its number

    void UpdateView();                                  // the orders have changed
    void OnClickDeliver(Ref<BoardOrderItemData> order); // first collects the reward that waits, if there is one
    void OnClickSkipWait(Ref<BoardOrderItemData> order);
    void OnClickTrash(Ref<BoardOrderItemData> order);
    void ShowAdvertSlot(); // after the second order
    void OnClickPlayAd();
    void OnClickGiveUpAd();
    void OnShowBuffNpc();
    void OnHideBuffNpc();

protected:
    void OnUpdateView() override;
    void OnEndExpand() override;
    void OnUpdateState() override;

private:
    void ResetLayout();
    void DisableAdvertSlot();
    void ShowWorkingDwellers();
    Routine HideBuffNpcSoon();
    void SendSupply(Ref<BoardOrderItemData> order);
    void SendRefuse(Ref<BoardOrderItemData> order);

    bool offersAdvert = false;
    Ptr<Running> tooltipEnds;
    Child<ScrollGrid> list{"Child/List"};
    Child<TextLabel> hint{"Child/Hint"};
    Child<SceneObject> delivery{"Child/Delivery"};
    Child<SlideBar> deleverGage{"Child/Delivery/Gauge"};
    Child<SceneObject> npcPanel{"Child/NPC"}, npcTooltip{"Child/NPC/Tooltip"};
    Child<Element> npcBack{"Child/NPC/Tooltip/BG"};
    Child<GridLayout> npcGrid{"Child/NPC/Tooltip/Grid"};
};
