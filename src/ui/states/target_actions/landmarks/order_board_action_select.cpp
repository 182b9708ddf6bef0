#include "features/tutorials/beginner_guide.h"
#include "state/data_manager.h"
#include "ui/framework/not_open_yet.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/landmarks/level_refusal.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"

// The board shows the orders that the hot-air balloon delivers; a tap on either opens them, for the town's owner.
class OrderBoardActionSelect final : public TargetActionBaseWithNew<OrderBoardActionSelect> {
public:
    OrderBoardActionSelect() : TargetActionBaseWithNew(ActionButtonID::OrderBoardSelect) {}

    void Run() override {
        auto tapped = Context()->target();
        bool isOwner = DataManager::Instance().IsInMyTown();
        const std::string screen = "Board Order Widget"; // TODO it; until then no level is promised for it
        if (isOwner && !NotOpenYet::Lacks(screen) &&
            RefuseBelowLevel(tapped, Blueprint::PermitActionType::BoardOrder, "FieldProp_OrderBoard"))
            return;
        if (auto guide = isOwner ? BeginnerGuide::GetBeginnerGuide() : nullptr) guide->OnClickBoardOrder();
        UIManager::Instance().DeselectObject();
        SceneHelper::SelectVFX::PlayOnce(tapped);
        // TODO the reward of an order that has been delivered is collected in place of this
        if (isOwner) UIManager::Instance().ChangeToGUIView(screen, GUIViewOption::Default);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::HotAirBallon || tap.idType() == IdentifierType::OrderBoard)
            SetActionRunAsDefault();
    }
};
TARGET_ACTION(OrderBoardActionSelect, 60)
