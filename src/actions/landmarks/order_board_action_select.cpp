/*
 * Sorts a tap on the board by who made it and by what is waiting there. Visitors get the effect
 * alone. For the owner, the level check comes first, then the beginner's guide is told, and at
 * last the reward or the board's screen follows.
 */
#include "actions/landmarks/level_refusal.h"
#include "features/orders/board/board_order_widget.h"
#include "features/tutorials/beginner_guide.h"
#include "state/data_manager.h"
#include "state/orders/board_order_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/deliveries/order_board.h"
#include "world/effects/select_vfx.h"

// Opens the order board, or collects the reward if an order has been delivered. A tap on the hot-air balloon does the
// same. Only the town's owner can do this.
class OrderBoardActionSelect final : public TargetActionBaseWithNew<OrderBoardActionSelect> {
public:
    OrderBoardActionSelect() : TargetActionBaseWithNew(ActionButtonID::OrderBoardSelect) {}

    void Run() override {
        auto tapped = Context()->target();
        bool isOwner = DataManager::Instance().IsInMyTown();
        // Must precede DeselectObject, because the refusal relies on the board staying selected.
        if (isOwner && RefuseBelowLevel(tapped, Blueprint::PermitActionType::BoardOrder, "FieldProp_OrderBoard"))
            return;
        // Null for visitors, and also when no guide is available. A refused tap never gets this
        // far, so the guide doesn't count it.
        if (auto guide = isOwner ? BeginnerGuide::GetBeginnerGuide() : nullptr) guide->OnClickBoardOrder();
        UIManager::Instance().DeselectObject();
        SceneHelper::SelectVFX::PlayOnce(tapped);
        if (!isOwner) return;
        // A waiting reward takes precedence over the screen. The owner has to tap again to see the
        // orders.
        if (auto delivered = BoardOrderData::Mine()->GetCollectableOrder())
            OrderBoard::CollectReward(delivered);
        else
            UIManager::Instance().ChangeToGUIView<BoardOrderWidget>(GUIViewOption::Default);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::HotAirBallon || tap.idType() == IdentifierType::OrderBoard)
            SetActionRunAsDefault();
    }
};
TARGET_ACTION(OrderBoardActionSelect, 60)
