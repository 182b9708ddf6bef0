// Tutorials for the order board with its balloon, and for the screen where friends ask for help with their orders.
#include "characters/agents/nt_agent_helper.h"
#include "core/game/game_manager.h"
#include "features/friends/friend_widget.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/orders/board/board_order_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "protocol/factory.h"
#include "requests/orders/board_order_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/orders/board_order_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/deliveries/order_board.h"
#include "world/scene/ground.h"

namespace {
// Leads the player through filling an order at the board and taking its reward from the balloon,
// and then through finding the friends who ask for help with orders. The order tutorial reads its
// progress from the board's data and the open widgets, not from a step counter, so it goes
// straight to the reward if an order is already delivered. Its target is worked out again in each
// frame, because requests can be pending or refused and the player's goods can change. The help
// tutorial likewise keeps pointing until the right tab is selected, and reopens the screen if the
// player leaves it. Both finish with Close().
class T_OrderBoard final : public TutorialBase {
    using Order = Ref<BoardOrderItemData>;
    static constexpr Vec2 WizAtBoard{-32.5f, -3.8f}, BeforeBoard{-33, -2.5f};

    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }
    Routine Prepare() override {
        YIELD(TutorialBase::Prepare());
        PutNpc(NpcRefID_Wiz, WizAtBoard);
    }

    // Precondition: the player's board data exists, because the pointer is dereferenced at once.
    static BoardOrderData& Board() { return *BoardOrderData::Mine(); }
    // Stays true from the delivery until the reward is taken, so it separates the two halves of
    // Play.
    static bool HasDelivered() { return bool(Board().GetDeliveredOrder()); }
    // Returns the order that gives the least experience, because a new level would start more tutorials, which would
    // keep the player from their fields. Skips orders that need the last seeds of a crop, because the player would be
    // asked about that. Returns null if no order is left.
    static Order OrderToFill() {
        auto& me = *DataManager::Instance().MyAvatar;
        auto takesLastSeeds = [](auto& goods) {
            return DataHelper::IsEmptyCropAfterSupply(goods->ItemRef, goods->Count, 0);
        };
        Order smallest;
        for (auto& order : Board().Orders) {
            if (!order->CanDeliver(me) || std::ranges::any_of(order->MaterialList, takesLastSeeds)) continue;
            // The strict comparison keeps the earlier of two equal orders: with rewards of 12, 7
            // and 7 experience, the second order is returned. So the choice doesn't jump between
            // equals from one frame to the next.
            if (!smallest || order->Reward().exp < smallest->Reward().exp) smallest = order;
        }
        return smallest;
    }

    Routine Play() override {
        auto ground = GameManager->Scene->GetGround();
        YIELD(WaitUntilPlayerIdle());
        Look(ground->orderBoard, WorkView);
        // Prepare has already put Wiz at this point, so he only has a way to run if he is
        // somewhere else by now.
        MakeNpcRunTo(NpcRefID_Wiz, WizAtBoard);
        YIELD(WaitForNpc(NpcRefID_Wiz));
        YIELD(MakePlayerRunTo(BeforeBoard));
        YIELD(AwaitOrders());
        if (!HasDelivered() && OrderToFill()) {
            YIELD(Talk(NpcRefID_Wiz, "g10_order", /*walksUp=*/true));
            YIELD(PointInTownUntil(ground->orderBoard, IsOpen<BoardOrderWidget>));
            YIELD(Deliver());
        }
        // Asked again instead of using the result of Deliver, because that also returns if the
        // player closes the board without delivering anything.
        if (HasDelivered()) {
            YIELD(Talk(NpcRefID_Wiz, "g10_order_reward", /*walksUp=*/true));
            YIELD(TakeReward(ground->hotAirBalloon));
        }
        ReturnNpcHome(NpcRefID_Wiz);
        YIELD(Close());
    }

    // Returns normally whether or not orders arrive. After a refused request, the board is still
    // empty, OrderToFill returns null, and Play skips the delivery.
    Routine AwaitOrders() {
        constexpr float Patience = 10; // maximum wait in seconds, because the request may be refused
        if (Board().Orders.empty()) NetworkHelper::SendBoardOrderOpen();
        // Adds up the frame times: at 50 frames a second, each pass adds 0.02, so the loop gives
        // up after about 500 frames.
        for (float waited = 0; Board().Orders.empty() && waited < Patience; waited += Time::delta) YIELD();
    }

    // Lasts as long as the board's widget is open, whatever closes it. The button is looked up in
    // each frame, because it changes from a slot's button to none while the order is being sent,
    // and back if the request is refused.
    Routine Deliver() {
        constexpr float UntilItRises = 2, PayHeight = 50;
        while (IsOpen<BoardOrderWidget>()) {
            PointAtIfShown(ButtonToPress(), /*arrowDistance=*/PayHeight);
            YIELD();
        }
        CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
        Look(GameManager->Scene->GetGround()->hotAirBalloon, WorkView);
        YIELD(WaitForSeconds(UntilItRises));
    }
    static Ptr<SceneObject> ButtonToPress() { // null: an order is being sent
        if (std::ranges::any_of(Board().Orders, [](auto& order) { return order->IsLocked(); })) return nullptr;
        auto screen = WidgetManager::Instance().Get<BoardOrderWidget>();
        auto order = OrderToFill();
        auto slot = order ? screen->slotGrid->Find(std::to_string(order->SlotNo)) : nullptr;
        // If no order qualifies any more, the close button is the way out, because closing the
        // widget ends the loop in Deliver.
        if (!slot) return screen->Find("Child/Close");
        // The slot may lie outside the visible part of the grid, so it is brought into view before
        // the arrow points at its button.
        slot->GetInParents<ScrollGrid>()->ScrollToCell(slot->SiblingIndex()); // the player can't scroll now
        return slot->Find("Child/On/Deliver");
    }

    Routine TakeReward(Ptr<SceneObject> balloon) {
        constexpr float NearlyLanded = 0.9f, SoonBack = 3;
        auto board = OrderBoard::OfTown();
        // Shortens a long flight so that the player doesn't have to wait for it. At a progress of
        // 0.4 the remaining time becomes 3, while at 0.95 the balloon keeps its own time.
        if (board->IsBalloonFlying() && board->GetAnimProgressValue() < NearlyLanded) board->SetRemainTime(SoonBack);
        Look(balloon, WorkView);
        YIELD(WaitUntil([] { return Board().IsIdle(); }));
        // True once the tap has had an effect: the order is gone, or locked. HasDelivered comes
        // first, because there is no order to ask about its lock otherwise.
        auto isAsked = [] { return !HasDelivered() || Board().GetDeliveredOrder()->IsLocked(); };
        // Goes round again if the order is unlocked but still there, so the arrow returns to the
        // balloon when the reward wasn't given.
        while (HasDelivered()) {
            if (!isAsked()) YIELD(PointInTownUntil(balloon, isAsked));
            // Hands over a frame while the order is locked. Without it, the loop would never let
            // the response come in.
            YIELD();
        }
    }
};
TUTORIAL(T_OrderBoard)

class T_OrderHelp final : public TutorialBase {
    static constexpr Vec2 WizAtSquare{-42.5f, 18.5f};

    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({-29.5f, 16}); }
    bool IsUnneeded() const override { return DataManager::Instance().MyAvatar->GameFriendCount == 0; }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        PutNpc(NpcRefID_Wiz, WizAtSquare);
        YIELD();
        Look(NTAgentHelper::GetNpc(NpcRefID_Wiz)->object, NearView);
        YIELD(Talk(NpcRefID_Wiz, "g_orderhelp_start", /*walksUp=*/true));
        YIELD(OpenFriends());
        // Ends when the unselected look of the tab is gone, which means that the player has
        // selected it.
        while (auto unselected = TabOfHelpers()) {
            constexpr int fromBelow = 180; // an arrow from above would cover the text there
            CutsceneUITrigger::SetExclusiveTouchTarget(unselected, /*showArrow=*/true, fromBelow, /*holdLock=*/true);
            YIELD();
            // Has to come before the loop's condition is checked again, because TabOfHelpers reads
            // the tab from the friends' widget.
            if (!IsOpen<FriendWidget>()) YIELD(OpenFriends()); // the player has left the screen too early
        }
        CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
        YIELD(WaitForSeconds(1));
        YIELD(Talk(NpcRefID_Wiz, "g_orderhelp_bye"));
        HideWidgets();
        UIManager::Instance().ChangeToBasicState();
        ReturnNpcHome(NpcRefID_Wiz);
        YIELD(Close());
    }

    static Ptr<SceneObject> TabOfHelpers() { // null: that tab is already selected
        // The tab has a separate object for its unselected look. If that object is missing or
        // inactive, the tab counts as selected.
        auto tab = WidgetManager::Instance().Get<FriendWidget>()->GetTabOff(FriendWidget::TabSupplyHelp);
        return tab && tab->Active() ? tab : nullptr;
    }

    // Serves the first visit as well as each return after the player left too early. It waits
    // without a time limit.
    Routine OpenFriends() {
        ShowSocialButton();
        PointAt(WidgetManager::Instance().Get<MainHUDWidget>()->GetSubMenu()->GetFriendTarget());
        YIELD(WaitUntil([] { return IsOpen<FriendWidget>(); }));
    }
};
TUTORIAL(T_OrderHelp)
}
