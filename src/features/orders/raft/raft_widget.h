#pragma once
#include "engine/object/template.h"
#include "engine/rx/value.h"
#include "engine/ui/grid_layout.h"
#include "features/orders/box_menu.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include <set>

class NetMessageContext;
class RaftData;

// The reward for the first, second or third full line of boxes on the raft.
class RaftRewardRow final : public Component {
public:
    void Show(const RaftData& raft, int number, bool isEarned);
    Ptr<SceneObject> Mark() const { return mark; }

private:
    Child<SceneObject> mark{"Complete"}, check{"Complete/Check"};
    Child<PriceView> pay{"Reward1"};
    Child<TextLabel> points{"Reward2/Label"};
    Child<TItemTooltip> payTooltip{"Reward1"}, pointsTooltip{"Reward2"};
};

// The current raft of the town's owner. The owner fills its boxes, asks for help and sends it off. Visitors can fill
// the boxes for which the owner has asked for help.
class RaftWidget final : public PopupBaseType1, public IBoxHolder {
public:
    static constexpr char Id[] = "Raft Widget";
    Ref<Template> raftBoxSlot;
    Value<bool> ViewIsDirty;

    void OnClickBox(Ptr<BoxSlot> slot) override;
    void OnClickActionMenuClose() { menu->Close(); }
    void OnClickActionRaft(); // fills the box; missing goods can be bought first
    void OnClickActionHelp();
    void OnClickShortCut(); // shows the player where the goods are made
    void OnClickSupplyNow(int line);
    void OnClickSend(); // asks for confirmation
    void OnClickCloseConfirm() { confirm->SetActive(false); }
    void OnClickComplete();
    void OnNavigateBack() override; // if the confirmation is open, closes only that

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;
    bool ShouldClose() const override;

private:
    class Filling;
    void UpdateSlots();
    void UpdateLine(int line);
    void ShowRewards(std::string_view panel, int earned);
    void CelebrateFullLines();
    void OnFullLineArrived(Ptr<SceneObject> mark);           // called when a flying line arrives at `mark`
    Ptr<SceneObject> ChildAt(const std::string& path) const; // finds a child of the view
    Ptr<BoxSlot> SlotOf(int boxNo) const;
    std::vector<Ptr<BoxSlot>> UnlockedSlotsOf(int line) const;
    DeliveryBox BoxOf(const Orvo::RaftBox& box) const;
    DeliveryBox SelectedOpenBox() const; // if no open box is selected, the result's `no` is 0
    void SendSupply(int16_t boxNo);

    Ref<RaftData> raft;
    int16_t selectedBoxNumber = 0;
    std::set<int> fullLines; // full lines that the player has already seen
    bool isShown = false;
    int linesInFlight = 0; // full lines still flying to the rewards
    Ptr<Running> filling;

    Child<GridLayout> grid{"Child/Grids"};
    Child<BoxMenu> menu{"Child/Action"};
    Child<SceneObject> confirm{"Child/Confirm"};
    Child<TextLabel> timeLeft{"Child/Time/Label"}, confirmText{"Child/Confirm/Desc"};
    Child<SceneObject> send{"Child/Button"}; // only the owner sees it
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
