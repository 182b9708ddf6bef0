#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class BoardOrderItemData;

// A working dweller, and their bonus for the board's orders.
class BuffNpcSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::Dweller> dwellerRef);

private:
    Child<TextureView> icon{"Icon"};
    Child<SceneObject> coin{"Coin"}, exp{"Exp"};
    Child<TextLabel> label{"Label"};
};

// The orders on the player's board. The balloon takes the delivered goods away and brings the reward. Only one order
// can be delivered at a time. If a video with a reward is available, a slot among the orders offers it.
class BoardOrderWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Board Order Widget";
    static constexpr int SlotsInView = 4; // the player has to scroll to the others

    Ref<Template> buffNpcSlot;
    Child<SceneObject> slotGrid{"Child/List/View/Grid"}; // its children are the slots, named after their numbers

    void UpdateView();                                  // call this after the orders change
    void OnClickDeliver(Ref<BoardOrderItemData> order); // if a reward is waiting, collects that instead
    void OnClickSkipWait(Ref<BoardOrderItemData> order);
    void OnClickTrash(Ref<BoardOrderItemData> order);
    void ShowAdvertSlot(); // shows the slot for a video, after the second order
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
    void FillDwellerTooltip();
    Routine HideBuffNpcSoon();
    void SendSupply(Ref<BoardOrderItemData> order);
    void SendRefuse(Ref<BoardOrderItemData> order);

    bool offersAdvert = false;
    Ptr<Running> hidingTooltip;
    Child<ScrollGrid> list{"Child/List"};
    Child<TextLabel> hint{"Child/Hint"};
    Child<SceneObject> delivery{"Child/Delivery"};
    Child<SlideBar> deleverGage{"Child/Delivery/Gauge"};
    Child<SceneObject> npcPanel{"Child/NPC"}, npcTooltip{"Child/NPC/Tooltip"};
    Child<Element> npcBack{"Child/NPC/Tooltip/BG"};
    Child<GridLayout> npcGrid{"Child/NPC/Tooltip/Grid"};
};
