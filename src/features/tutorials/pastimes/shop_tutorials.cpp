// Tutorials for the roadside stall, the paper with other players' adverts, and the theme store.
#include "characters/agents/nt_agent_helper.h"
#include "core/game/game_manager.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/shops/prop_store/prop_store_slot.h"
#include "features/shops/prop_store/prop_store_widget.h"
#include "features/shops/prop_store/prop_theme_pick_widget.h"
#include "features/shops/road_shop/ad_paper_widget.h"
#include "features/shops/road_shop/road_shop_sell_widget.h"
#include "features/shops/road_shop/road_shop_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "protocol/achievement.h"
#include "protocol/mail.h"
#include "protocol/road_shop.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/lockable_base.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/town/town_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground.h"
#include "world/scene/ground_deco.h"

namespace {
// Teaches the player to offer goods at the roadside stall, to read the adverts in the paper from
// the post box, and to turn drawn pieces into beehives in the theme store. The stall lesson is led
// by Zodu, who exists only for the visit, the other two by Wiz. The player can close a screen
// during a wait, so the code asks again whether a widget is open before it goes on. Steps whose
// goods, adverts or tickets are missing are left out, and the tutorials still reach Close(). The
// theme store lesson goes furthest with this: it takes up the work at the draw or at the exchange,
// depending on what the player owns.
class T_RoadShop final : public TutorialBase {
    static constexpr Vec2 Street{-21, -20}, BeforeStall{-34, -20};

    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    static bool IsStallShown() { return IsOpen<RoadShopWidget>(); }
    static bool IsOfferShown() { return IsOpen<RoadShopSellWidget>(); }
    // A missing stall or item list counts as having no free slot. With a capacity of 6, five items
    // leave room for an offer and six don't.
    static bool CanOffer() { // the player has goods and a free slot
        auto& data = DataManager::Instance();
        auto stall = data.Town->RoadShop;
        bool hasPlace = stall && stall->RoadShopItemList && int(stall->RoadShopItemList.size()) < stall->Capacity;
        return hasPlace && data.MyAvatar->Seed->TotalCount() > 0;
    }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        // In this state only the closing is left to do, so Zodu's visit isn't played again.
        if (UIManager::Instance().GetTutorialState() != Orvo::TutorialState::WaitForClose) YIELD(VisitStall());
        YIELD(Close());
    }

    Routine VisitStall() {
        // The agent is kept for the whole visit, because Despawn needs it at the end.
        auto zodu = NTAgentHelper::GetAgent(NpcRefID_Zodu);
        NTAgentHelper::SpawnAtOutdoor(zodu, New<Reactive::TargetPos>(Street), /*immediatePartsLoading=*/true);
        Look(BeforeStall, NearView);
        YIELD(WaitForSeconds(1)); // lets Zodu appear before he starts to run
        MakeNpcRunTo(NpcRefID_Zodu, BeforeStall);
        YIELD(WaitForSeconds(1));
        YIELD(WaitForNpc(NpcRefID_Zodu));
        // Without goods or a free slot, Zodu just comes to the stall and disappears again once the
        // player is idle.
        if (CanOffer()) {
            YIELD(Talk(NpcRefID_Zodu, "g01_level", /*walksUp=*/true));
            YIELD(PointInTownUntil(GameManager->Scene->GetGround()->roadShop, IsStallShown));
            YIELD(Offer());
        }
        CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true); // the player can sell the goods or leave
        // Sets no exclusive touch target, unlike the steps before, so the sale remains the
        // player's choice. The loop below then waits until the sell screen is closed, by a sale or
        // without one.
        PointAtSale();
        while (IsOfferShown()) YIELD();
        // PointAtSale shows this arrow directly through the widget manager, so it is also hidden
        // here directly.
        WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
        YIELD(WaitUntilPlayerIdle());
        NTAgentHelper::Despawn(zodu);
    }

    // Leads from a free place to the sell screen, and from there to the goods. A step without a
    // target is passed over: if there is no free place, nothing waits for the sell screen, and if
    // no goods can be spared, both lines about them are left out.
    Routine Offer() {
        YIELD(Talk(NpcRefID_Zodu, "g01_slot"));
        // Chosen before the sell screen is opened, so that the player finds the goods there that
        // CanOffer has counted.
        UIManager::Instance().SetTabIndex(UITabs::RoadShopSell, 0); // the silo's tab
        if (auto place = FreePlace()) {
            PointAt(place);
            YIELD(WaitUntil(IsOfferShown));
        }
        // Remembered before the loop, because GoodsToSpare returns null once the sell screen is
        // closed, and the closing line should follow if the first line was spoken.
        const bool canSpare = bool(GoodsToSpare());
        if (canSpare) YIELD(Talk(NpcRefID_Zodu, "g01_select"));
        // Searches again in each frame. If the player closes the sell screen, GoodsToSpare returns
        // null and the loop ends instead of pointing at a slot that is gone.
        for (auto goods = GoodsToSpare(); goods && !HasChosen(); goods = GoodsToSpare()) {
            PointAt(goods);
            YIELD();
        }
        CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
        if (canSpare) YIELD(Talk(NpcRefID_Zodu, "g01_sell"));
    }
    static Ptr<RoadShopSellWidget> ShownOffer() { return Opened<RoadShopSellWidget>(); }
    // The view on the right is active only while goods are selected. A closed sell screen counts
    // as nothing chosen.
    static bool HasChosen() { return ShownOffer() && ShownOffer()->rightChildView->Active(); }
    // Returns the goods that the player has the most of, because selling any others might leave them with none. Returns
    // null if they have at most one of each.
    static Ptr<SceneObject> GoodsToSpare() {
        // Starting at 1 means that only a stack of two or more can win. Stacks of 1, 4 and 4 give
        // the first stack of 4, and stacks of 1 and 1 give null.
        int mostPieces = 1;
        Ptr<SceneObject> most;
        if (!ShownOffer()) return nullptr;
        for (auto& goods : ShownOffer()->uiGrid->object->GetAllInChildren<SellbyNpcSlot>(/*activeOnly=*/true)) {
            const int pieces = goods->roadShopCellData->Data->UnlockCount();
            if (pieces > mostPieces) most = goods->object, mostPieces = pieces;
        }
        return most;
    }
    static void PointAtSale() { // the arrow comes from the left, where it covers neither the price nor the advert
        constexpr int fromTheLeft = 90;
        constexpr float halfAButton = 130;
        // Also covers a closed sell screen, so ShownOffer can be dereferenced below.
        if (!HasChosen()) return;
        auto arrow = WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget);
        arrow->SetTarget(ShownOffer()->rightChildView->Find("Ok"))->RotateTo(fromTheLeft)->SetDistance(halfAButton);
    }
    // Returns the first place that holds no item, or null. A cell marked AddSlotCell holds no item
    // either, so it has to be ruled out separately.
    static Ptr<SceneObject> FreePlace() {
        auto screen = WidgetManager::Instance().Get<RoadShopWidget>();
        for (auto& place : screen->uiGrid->GetAllInChildren<RoadShopSlot>())
            if (!place->cellData.RoadShopItem && !place->cellData.AddSlotCell) return place->object;
        return nullptr;
    }
};
TUTORIAL(T_RoadShop)

class T_Advertisement final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    static Ptr<AdPaperWidget> Paper() { return Opened<AdPaperWidget>(); }
    static bool IsPaperShown() { return bool(Paper()); }
    // Missing paper data and a missing list count as no adverts, just like an empty list.
    static bool HasAdverts() {
        auto paper = DataManager::Instance().RoadShopAdvert->PaperItems;
        return paper && paper->ItemList && !paper->ItemList.empty();
    }

    Routine Play() override {
        constexpr float UntilItCame = 2;
        YIELD(StartMovie("T_Advertisement"));
        YIELD(Talk(NpcRefID_Wiz, "g_advertisement_comeon"));
        Look(NTAgentHelper::GetNpc(NpcRefID_Wiz)->object, WorkView);
        YIELD(WaitForSeconds(2));
        YIELD(Talk(NpcRefID_Wiz, "g_advertisement_hello", /*walksUp=*/true));
        YIELD(PointInTownUntil(GameManager->Scene->GetGroundDeco()->postBox, IsPaperShown));
        YIELD(WaitForSeconds(UntilItCame));
        // The player may have closed the paper during the wait, so it is fetched again here and
        // once more before the tap.
        if (Paper()) Paper()->pageOrganizer->OpenPage(1);
        YIELD(WaitForSeconds(1));
        YIELD(Talk(NpcRefID_Wiz, "g_advertisement_click"));
        // Without an advert there would be nothing to tap at this path, and the tutorial simply
        // goes on to its end.
        if (Paper() && HasAdverts())
            YIELD(AwaitTapOn(Paper()->Find("Child/Pages/00/Back/Page/Adverts/0/Thing"), nullptr));
        UIManager::Instance().ChangeToBasicState();
        ReturnNpcHome(NpcRefID_Wiz);
        YIELD(Close());
    }
};
TUTORIAL(T_Advertisement)

// Shows how to draw pieces in the theme store, and exchange them for beehives. During tutorials, the store's first cell
// contains the only set that the table marks for tutorials.
class T_ThemeShop final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    static int Pieces() { return DataManager::Instance().MyAvatar->Specialty->GetCount(ThemeShopItemRefId); }
    static bool HasEnough() { return Pieces() >= ThemeShopItemCount; }
    static bool HasHives() { return DataManager::Instance().MyAvatar->Specialty->GetCount(ThemeShopSpecialtyId) > 0; }
    bool HasTicket() const { // whether the player still has the ticket that the tutorial gives
        auto row = OwnRow();
        // No row, no ticket list and an empty list all mean no ticket. Only the first entry of the
        // list is looked at below.
        if (!row || !row->Ticket || row->Ticket.empty()) return false;
        return DataManager::Instance().MyAvatar->Ticket->HasItem(row->Ticket[0]->ItemRef, row->Ticket[0]->Count);
    }
    static Ptr<PropStoreWidget> Store() { return WidgetManager::Instance().Get<PropStoreWidget>(); }
    // An open store that isn't expanded yet doesn't count as shown. IsOpen is tested first, so the
    // widget is only asked while it is open.
    static bool IsStoreShown() { return IsOpen<PropStoreWidget>() && Store()->IsExpanded(); }
    static bool IsDrawShown() { return IsOpen<PropThemePickWidget>(); }

    Routine Play() override {
        // Decides where to resume. With a ticket the player can still draw, and with enough pieces
        // only the exchange is left. With hives the goal is reached, and with neither ticket nor
        // enough pieces it can't be, so both cases go straight to Close.
        if (!HasHives() && (HasTicket() || HasEnough())) {
            YIELD(WaitUntilPlayerIdle());
            PutNpc(NpcRefID_Wiz, {-27.5f, -3.5f});
            YIELD(WaitForSeconds(1));
            Look(NTAgentHelper::GetNpc(NpcRefID_Wiz)->object, NearView);
            YIELD(Talk(NpcRefID_Wiz, "g_themeshop_hello", /*walksUp=*/true));
            YIELD(EnterStore());
            if (!HasEnough()) YIELD(Draw());
            // Checked separately from the draw, because Draw can end without having brought enough
            // pieces.
            if (HasEnough()) YIELD(MakeHives());
            if (IsStoreShown()) PointAt(Store()->Find("Child/ClosePanel/ClosePopUp"));
            YIELD(WaitUntilPlayerIdle());
            HideWidgets();
            YIELD(Talk(NpcRefID_Wiz, "g_themeshop_bye", /*walksUp=*/true));
            MakeNpcRunTo(NpcRefID_Wiz, {-38.5f, -22.5f});
            YIELD(WaitForNpc(NpcRefID_Wiz));
        }
        YIELD(Close());
    }

    // First waits while any other screen is in the way, because the button that it points at
    // belongs to the main HUD. If the store appears during that wait, nothing more is needed.
    Routine EnterStore() { // called again if the player leaves the store too early
        while (!IsStoreShown() && !UIManager::Instance().IsBasicState()) YIELD();
        if (IsStoreShown()) co_return;
        ShowShopButton();
        PointAt(WidgetManager::Instance().Get<MainHUDWidget>()->GetPropStoreTarget());
        YIELD(WaitUntil(IsStoreShown));
    }

    // Leads the player to the draw button, and back to it if the draw is refused. Ends early if they no longer have a
    // ticket.
    Routine Draw() {
        while (HasTicket() && !IsDrawShown()) {
            // Picks one of three cases per frame: lead the player back to the store, point at
            // nothing while a request is pending, or point at the draw button. The middle case
            // keeps the arrow from asking for a second tap.
            if (!IsStoreShown())
                YIELD(EnterStore());
            else if (Store()->requests->IsLocked())
                CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
            else
                PointAt(Store()->pickSetGrid->Cell(0)->Find("SelectPick/1"));
            YIELD();
        }
        // The ticket may be gone before the draw's widget opens, which ends the loop above.
        // Without this wait, the loop below could find no widget yet and be skipped.
        YIELD(WaitForSeconds(1)); // the response first adds the pieces, and then starts the animation
        // Keeps pointing at the background until the widget closes, however many taps that takes.
        while (IsDrawShown()) {
            PointAt(WidgetManager::Instance().Get<PropThemePickWidget>()->Find("Child/BG"));
            YIELD();
        }
    }

    Routine MakeHives() {
        YIELD(Talk(NpcRefID_Wiz, "g_themeshop_try"));
        // Needs up to two taps: one on the first cell to show its pieces, and one on the exchange
        // button. Ends when the hives have arrived, or when there are too few pieces to exchange.
        while (HasEnough() && !HasHives()) {
            if (!IsStoreShown())
                YIELD(EnterStore());
            else if (auto slot = SlotOfPieces())
                PointAt(slot->Find("Child/Exchange"));
            else
                PointAt(Store()->pickSetGrid->Cell(0)->Find("BG"));
            YIELD();
        }
    }
    // Finds the slot by its item, not by its position. While the grid is inactive, its slots
    // aren't searched.
    static Ptr<SceneObject> SlotOfPieces() { // null: the pieces of the set aren't shown
        if (!Store()->itemGrid->object->Active()) return nullptr;
        for (auto& slot : Store()->itemGrid->object->GetAllInChildren<PropStoreSlot>())
            if (slot->ItemRefId() == ThemeShopItemRefId) return slot->object;
        return nullptr;
    }
};
TUTORIAL(T_ThemeShop)
}
