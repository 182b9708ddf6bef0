// Actions inside the clothes shop and the furniture shop.
#include "actions/buildings/building_actions.h"
#include "actions/people/npc_services.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "features/shops/try_on/display_widgets.h"
#include "protocol/avatar.h"
#include "requests/shops/shop_requests.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/look_states.h"
#include "ui/states/views/people_states.h"
#include "ui/states/views/shop_states.h"
#include "world/interiors/interior_manager.h"
#include "world/interiors/shop_display.h"
#include "world/interiors/shop_interior_controller.h"
#include "world/objects/identity.h"

// Handles a tap on any display, whether it holds clothes or furniture. Run() picks one of three
// outcomes: collecting the money for a sale, trying clothes on, or viewing furniture.
class DisplayActionSelect final : public TargetActionBaseWithNew<DisplayActionSelect> {
public:
    DisplayActionSelect() : TargetActionBaseWithNew(ActionButtonID::DisplaySelect) {}

    void Run() override {
        // PlayTouchVFX also deselects the display. Otherwise, the next tap would only do that.
        BuildingActions::PlayTouchVFX(*Context());
        auto display = Context()->target()->Get<ShopDisplay>();
        // The visual effect has already played by now, so a target without a display still reacts
        // to the tap.
        if (!display) return;
        auto& widgets = WidgetManager::Instance();
        // A sale comes first: in the player's own town, a display with a buyer can't be tried on
        // until the sale is collected. In another town the buyer is ignored, and the storage type
        // alone decides.
        if (DataManager::Instance().IsInMyTown() && display->BuyerId() != 0)
            CollectSale(*display);
        else if (display->storageType == StorageType::Equipment && !widgets.IsActive(TryOnWidget::Id))
            WalkUpAndTryOn(*display);
        else if (display->storageType == StorageType::Furniture && !widgets.IsActive(DisplayFurnitureWidget::Id))
            UIManager::Instance().ChangeState(New<UIStateDisplayFurniture>(display));
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Display) SetActionRunAsDefault();
    }

private:
    // Sends the request with the shop's number, the slot and the position of the display. Outside
    // a shop it does nothing, and the buyer is kept.
    static void CollectSale(ShopDisplay& display) {
        auto shop = CurrentShop();
        if (!shop) return;
        NetworkHelper::SendShopItemRewardCollect(
            int32_t(shop->BuildingId.No), display.slotNo, display.object->WorldPosition());
        display.buyerInfo = nullptr; // otherwise a second tap would send the request again
    }

    // Sends the player to the display and decides only on arrival whether the clothes can be tried
    // on. The callback keeps the slot number and the goods instead of the display itself, and
    // looks everything else up again.
    static void WalkUpAndTryOn(const ShopDisplay& display) {
        constexpr float StopDistance = 1;
        // By the time the player arrives, the goods may have been replaced or sold.
        auto onArrived = [slotNo = display.slotNo, goods = display.refId] {
            auto& ui = UIManager::Instance();
            // Is null if the player has left the shop in the meantime.
            auto room = InteriorManager::Instance().Find<ShopInteriorController>();
            auto display = room ? room->DisplayAt(slotNo) : nullptr;
            // Gives up silently if the slot is gone, holds other goods than those tapped, or
            // another UI state has been opened during the walk.
            if (!display || display->refId != goods || !ui.IsBasicState()) return;
            // A reason means that the clothes don't fit, so it is shown instead of the try-on
            // state.
            if (auto misfit = TryOnWidget::WhyItDoesNotFit(goods))
                return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, misfit);
            ui.ChangeState(New<UIStateTryOn>(display));
        };
        StateSteps::PlayersCharacter()->MoveTo(display.object->WorldPosition(), StopDistance, onArrived, nullptr);
    }
};
TARGET_ACTION(DisplayActionSelect, 58)

// Talks to the shopkeeper, who says when new goods will arrive and offers to bring them now.
class NpcActionDpRefresh final : public TargetActionBaseWithNew<NpcActionDpRefresh> {
public:
    NpcActionDpRefresh() : TargetActionBaseWithNew(ActionButtonID::ObjRefresh) {}

    void Run() override {
        constexpr float TalkingDistance = 1.5f;
        // Copies the keeper's identity now, so the callback doesn't depend on what Context() holds
        // on arrival.
        auto onArrived = [keeper = Context()->identity()] { OfferNewGoods(keeper); };
        StateSteps::PlayersCharacter()->MoveTo(
            Context()->target()->WorldPosition(), TalkingDistance, onArrived, nullptr);
    }

protected:
    void Decide(const InputTarget& tap) override { DecideIndoorService(*this, tap, Blueprint::Action::ObjRefresh); }

private:
    static void OfferNewGoods(Ptr<Identity> keeper) {
        auto shop = CurrentShop();
        // Checked on arrival, not at the tap, because the player may have left the shop or opened
        // something else on the way.
        if (!shop || !UIManager::Instance().IsBasicState()) return;
        // The state has to change before the dialog is fetched below, because the dialog is then
        // used without a null test.
        UIManager::Instance().ChangeState(New<UIStateDialog>(nullptr, keeper, /*speakerId=*/0));
        // Measured with the server's clock, so a wrong clock on the device doesn't change the time
        // shown.
        TimeSpan left = shop->DpExpireAt - ServerClock->Now();
        auto dialog = WidgetManager::Instance().Get<DialogWidget>();
        // If Hours() is 29, for example, 5 is passed here, while the text below is made from the
        // whole time span.
        dialog->SetRefreshItemView(int(left.Hours()) % 24); // only the hours, without the days
        dialog->SetText(
            StringUtil::GetUIString("Display_Item_Refresh", StringUtil::GetFullTimeSpanString(left)), /*isFinal=*/true);
    }
};
TARGET_ACTION(NpcActionDpRefresh, 14)
