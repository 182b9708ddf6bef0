/*
 * Runs the store of themed sets, in which the player draws prizes, exchanges pieces and buys
 * decorations. Its two views, the list of sets and the pieces of one set, are switched by
 * tabPickItemView and filled by FetchDataToGrids, which is called again after whatever changes the
 * player's belongings. lastDraw holds the chosen set and the last draw, and links a tap, the
 * request, its response and the animation. `requests` is a lock shared by all purchases here and
 * by the slots, so only one runs at a time.
 */
#include "features/shops/prop_store/prop_store_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/placement/prop_select_widget.h"
#include "features/rewards/asset_changeset_manager.h"
#include "features/shops/currency/money_shop.h"
#include "features/shops/offers/offer_payment.h"
#include "features/shops/prop_store/prop_pick_set_slot.h"
#include "features/shops/prop_store/prop_store_slot.h"
#include "features/shops/prop_store/prop_store_theme_pick.h"
#include "features/shops/prop_store/prop_theme_pick_widget.h"
#include "foundation/log/log_channels.h"
#include "net/net_message_context.h"
#include "protocol/artifact.h"
#include "protocol/change_list.h"
#include "protocol/event.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "requests/shops/theme_shop_requests.h"
#include "requests/town/field_deco_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(PropStoreWidget, PopupBaseType1, (),
    (OnPickThemeShop, OnPickThemeShopTutorial, OnClickBackPickSetList, OnClickBuy, OnClickGoBoatOrder,
        OnClickGoTicketShop, OnClickTicketBuy, OnClickStorageBtn, OnHideTooltip))

static MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }

void PropStoreWidget::OnSetupView() {
    storageButton->SetActive(DataManager::Instance().IsOutdoor()); // hidden indoors: it is for decorating the town
    // The count of tickets follows this signal. No other code in this class updates it.
    Me().Ticket->FxChangedAt.Subscribe(this, [this](DateTime) { UpdateTicketCount(); });
}

void PropStoreWidget::OnBeginShrink() {
    PopupBaseType1::OnBeginShrink();
    look->Clear();
    EndDrawEffect(); // another screen may replace this one during a draw
}

void PropStoreWidget::UpdateTicketCount() {
    tickets->text = ToNumberString(Me().Ticket->FindItemByRefType(Blueprint::TicketType::ThemeShop));
}

// ---- sets

void PropStoreWidget::FetchDataToGrids() {
    OnHideTooltip();
    pickSetGrid->SetActive(!tabPickItemView);
    itemGrid->SetActive(tabPickItemView);
    itemView->SetActive(tabPickItemView);
    backButton->SetActive(tabPickItemView);
    // With eventID 0, the set has no event and so no bonus tag.
    auto event = FindBy(Me().ThemeShopEventList, &Orvo::ThemeShopEvent::ThemeShopEventRef, lastDraw.eventID);
    bonus->SetActive(tabPickItemView && event && event->BonusTag > 0);
    tabPickItemView ? ShowPieces() : ShowSets();
}

std::vector<StoreThemeSetData> PropStoreWidget::SetsOnOffer() const {
    std::vector<StoreThemeSetData> sets;
    // Sets of the tutorial come first and carry a null event, by which the slot recognizes them.
    // The sets of running events follow, even during the tutorial.
    if (UIManager::Instance().IsTutorialMode())
        for (auto [id, shop] : Table<Blueprint::ThemeShop>())
            if (shop->Tutorial) sets.push_back({nullptr, shop});
    auto events = OrEmpty(Me().ThemeShopEventList);
    // A copy is sorted, so the player's data keeps its order. The sort is stable: with Sort values
    // 2, 1, 1, the last two come first and stay in the order they had.
    std::vector<Ref<Orvo::ThemeShopEvent>> sorted(events.begin(), events.end());
    std::ranges::stable_sort(sorted, {}, [](auto& event) { return event->Sort; });
    DateTime now = ServerClock->Now();
    for (auto& event : sorted) {
        // Both limits are exclusive: an event that starts or ends at this very moment isn't
        // listed.
        if (now <= event->StartAt || event->EndAt <= now) continue;
        // A slot reads the shop's row without checking it, so an event without a row must not get
        // into the list. It is logged and left out, and the others still appear.
        if (auto shop = Row<Blueprint::ThemeShop>(event->ThemeShopRef))
            sets.push_back({event, shop});
        else
            LCon::LogError("ThemeShop Data null : {0}", event->ThemeShopRef);
    }
    return sets;
}

void PropStoreWidget::ShowSets() {
    look->Clear();
    pickSetGrid->Fill(SetsOnOffer(), [](Ptr<SceneObject> cell, auto& set) { cell->Get<PropPickSetSlot>()->Show(set); });
}

void PropStoreWidget::OnClickPickSetSlot(const StoreThemeSetData& set) {
    // Only the event and the shop are set here. The grade is known once a draw button is tapped,
    // and SendDraw then replaces the whole of lastDraw.
    lastDraw.eventID = set.ThemeShopEvent ? set.ThemeShopEvent->ThemeShopEventRef : 0;
    lastDraw.shopID = set.ThemeShop->ID;
    OnChangePickSetView();
}

void PropStoreWidget::OnChangePickSetView() {
    tabPickItemView = true;
    // The selection belongs to the previous set, so it starts again at the first item. This and
    // the flag must be set before the grids are filled.
    selectedIndex = 0;
    FetchDataToGrids();
}

void PropStoreWidget::OnClickBackPickSetList() {
    if (requests->IsLocked()) return;
    tabPickItemView = false;
    FetchDataToGrids();
}

// ---- drawing

void PropStoreWidget::SendDraw(ThemeDraw wanted) {
    // The lock is tried last, so a draw that doesn't exist never leaves it taken.
    if (!wanted.Pick() || !requests->TryLock()) return;
    // The response is handled in OnPickThemeShop, which takes the grade and the draw from here, so
    // this must be stored before the request goes out.
    lastDraw = wanted;
    int pick = wanted.Pick()->ID;
    auto request = UIManager::Instance().IsTutorialMode()
                       ? NetworkHelper::SendThemeShopTutorialBuy(pick, wanted.shopID)
                       : NetworkHelper::SendThemeShopEventBuy(pick, wanted.eventID, wanted.shopID);
    request->Unlock(requests);
}

// Returns the drawn prizes, with the counts that the response has added. Leaves out the cost of the draw.
template<class Ack> static ThemePrizes PrizesOf(const Ack& ack) {
    ThemePrizes prizes;
    // Adds a change to the prizes if it matches a picked row by type and item. Changes that lower
    // a count, such as spent tickets, are left out, and so are gains that no picked row explains.
    // Only the first matching row counts, so a row picked twice doesn't double the amount. Two
    // changes of 2 and 3 for the same row become one prize of 5.
    auto count = [&](Blueprint::ThemeShopItemType type, int32_t itemID, int delta) {
        for (int32_t ref : OrEmpty(ack.PickedSetItemRefList)) {
            auto pickSet = Row<Blueprint::ThemeShopPickSet>(ref);
            if (delta <= 0 || !pickSet || pickSet->RewardType != type || pickSet->RewardID != itemID) continue;
            auto known = std::ranges::find(prizes, pickSet, [](auto& prize) { return prize.first; });
            known == prizes.end() ? prizes.push_back({pickSet, delta}) : void(known->second += delta);
            return;
        }
    };
    using enum Blueprint::ThemeShopItemType;
    // The prizes come out grouped as tickets, artifacts and specialties, not in the order in which
    // they were picked. The animation shows them in this order.
    for (auto& change : ChangesOfKind(ack.TicketChangeList, &Orvo::TicketChangeBase::TicketItemChangeCount))
        count(Ticket, change->TicketRef, change->DeltaCount);
    for (auto& change : ChangesOfKind(ack.ArtifactChangeList, &Orvo::ArtifactChangeBase::ArtifactItemChangeCount))
        count(Artifact, change->ArtifactRef, change->DeltaItemCount);
    for (auto& change : ChangesOfKind(ack.SpecialtyChangeList, &Orvo::SpecialtyChangeBase::SpecialtyItemChangeCount))
        count(Specialty, change->SpecialtyRef, change->DeltaItemCount);
    return prizes;
}

void PropStoreWidget::OnPickThemeShop(Ref<Record> response) {
    if (!IsExpanded()) return; // the player has closed the store and gets the prizes without the animation
    // The two responses are different types, so PrizesOf is a template. The cast gives null for
    // the one that isn't from the tutorial.
    auto tutorial = As<Orvo::ThemeShopTutorialBuyAck>(response);
    auto prizes = tutorial ? PrizesOf(*tutorial) : PrizesOf(*As<Orvo::ThemeShopEventBuyAck>(response));
    if (!pickEffectObj)
        pickEffectObj = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "GachaB01_SceneCamera", nullptr);
    auto scene = pickEffectObj->Get<PropStoreThemePick>();
    // The stage dresses the wizard by the grade when it starts, so the grade and the prizes are
    // handed over right after it is spawned.
    scene->SetRewardItemList(lastDraw.grade, prizes);
    WidgetManager::Instance().Show<PropThemePickWidget>([&](auto show) {
        show->draw = lastDraw;
        // The screen calls this when it is done. It removes the stage and the screen and refreshes
        // the store.
        show->finishAction = [SELF] { DestroyEffectObj(); };
        show->SetPickSceneObject(scene);
    });
}

void PropStoreWidget::EndDrawEffect() {
    // The stage and the screen that shows its picture go together, whether the animation has ended
    // or the store is closing.
    DestroyNow(pickEffectObj);
    WidgetManager::Instance().Hide(PropThemePickWidget::Id);
}

void PropStoreWidget::DestroyEffectObj() {
    EndDrawEffect();
    // The grids are refilled first, because filling may replace the slots. Only then are the slots
    // told to ignore the taps left over from the animation.
    FetchDataToGrids();
    for (auto& set : pickSetGrid->object->GetAllInChildren<PropPickSetSlot>()) set->IgnoreClicksUntilCalm();
}

// ---- pieces and decorations

void PropStoreWidget::ShowPieces() {
    themeExchangeList.clear();
    for (auto [id, exchange] : Table<Blueprint::ThemeShopExchange>())
        if (exchange->ThemeShop == lastDraw.shopID) themeExchangeList.push_back(exchange);
    // Keeps the selection within the list, which may have become shorter: with 5 entries, 7
    // becomes 4. The cast to int lets an empty list give -1, which is raised to 0; an unsigned
    // size would wrap round instead.
    selectedIndex = std::min(selectedIndex, std::max(int(themeExchangeList.size()) - 1, 0));
    // The counter relies on Fill handling the cells in the order of the list.
    int index = 0;
    itemGrid->Fill(themeExchangeList, [&](Ptr<SceneObject> cell, auto& exchange) {
        cell->Get<PropStoreSlot>()->Show(exchange, index, index == selectedIndex);
        ++index;
    });
    UpdateItem();
}

void PropStoreWidget::OnClickStoreItemSlot(int index) {
    selectedIndex = index;
    // The whole grid is filled again, as the focus has to leave one cell and appear on another.
    ShowPieces();
}

void PropStoreWidget::UpdateItem() {
    look->Clear();
    itemView->SetActive(!themeExchangeList.empty());
    // An empty list has no entry at selectedIndex, which is 0 then, so nothing below may run.
    if (themeExchangeList.empty()) return;
    auto exchange = themeExchangeList[size_t(selectedIndex)];
    bool isForSale = exchange->RewardItemID == 0; // a whole decoration is for sale, not a piece
    // For a piece, the finished thing is shown, so the player sees what the exchange leads to.
    TItem shown = ThemeStore::ItemOf(exchange->Type, isForSale ? exchange->ItemID : exchange->RewardItemID);
    look->Show(shown);
    itemName->text = shown.Name();
    bool isOfSpecialty = exchange->Type == Blueprint::ThemeShopItemType::Specialty;
    ThemeStore::ShowGoods(specialties, ThemeStore::MakerRowsOfPiece(isOfSpecialty ? exchange->ItemID : 0));
    auto decoration = Row<Blueprint::Artifact>(exchange->ItemID);
    buyButton->SetActive(isForSale && decoration);
    if (!isForSale || !decoration) return;
    // A price in coins takes precedence. Only if it is 0 does the price in crystals apply: 0 coins
    // and 30 crystals costs 30 crystals.
    price->Set(decoration->PriceCoin ? TItem::Coins(decoration->PriceCoin) : TItem::Crystals(decoration->PriceCrystal));
    OfferPayment::UpdatePriceButton(price);
}

void PropStoreWidget::OnClickExchange(int32_t exchangeID, Ptr<SceneObject> slot) {
    if (!requests->TryLock()) return;
    // The refresh waits for success, because only then have the counts of pieces and finished
    // things changed.
    NetworkHelper::SendThemeShopExchange(exchangeID, GUIUtil::UIWorldToUIScreenPoint(slot->WorldPosition()))
        ->Unlock(requests)
        ->OnSuccess(object, [SELF] { FetchDataToGrids(); });
}

void PropStoreWidget::OnClickBuy() {
    // The lock is only looked at here, not taken, because the next step may open a shop without
    // sending a request that would release it.
    if (requests->IsLocked() || themeExchangeList.empty()) return;
    if (!price->CanPay())
        return ShowMoneyShop(price->Price().type, GOAction<>::New(object)->OnLive([SELF] { FetchDataToGrids(); }));
    // The check above has found the lock free, so this succeeds. It is taken only now that a
    // request is sure to follow.
    requests->TryLock();
    // The ID is copied, since the player may select another item before the response arrives.
    int32_t bought = themeExchangeList[size_t(selectedIndex)]->ItemID;
    auto show = [SELF, bought] {
        auto item = New<Orvo::RewardItem>();
        item->ItemRef = bought;
        item->Count = 1;
        AssetChangesetManager::Instance().PlayRewardEffectArtifact(buyButton, item);
        FetchDataToGrids();
    };
    NetworkHelper::SendArtifactItemBuy(bought)->Unlock(requests)->OnSuccess(object, show);
}

// ---- links

void PropStoreWidget::ShowTooltipDesc(Ptr<SceneObject> target) {
    tooltipShortcut->SetActive(true);
    tooltipShortcut->SetWorldPosition(target->WorldPosition());
    // The way to the raft works only outdoors. OnClickGoBoatOrder checks the same condition.
    raftButton->enableButton = DataManager::Instance().IsOutdoor();
}

void PropStoreWidget::OnHideTooltip() { tooltipShortcut->SetActive(false); }

void PropStoreWidget::OnClickGoBoatOrder() {
    if (!IsExpanded() || !DataManager::Instance().IsOutdoor()) return;
    // The store has to be left before the shortcut leads the player to the raft in town.
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::DoShortCut(Blueprint::QuestShortCutType::Raft, 0);
}

void PropStoreWidget::OnClickGoTicketShop() {
    if (IsExpanded()) OnClickTicketBuy();
}

void PropStoreWidget::OnClickTicketBuy() {
    OnHideTooltip();
    Screens::ShowTicketShopWidget(Blueprint::TicketShopType::ThemeShop);
}

void PropStoreWidget::OnClickStorageBtn() { PropSelectWidget::OpenAt(CatalogueTab::Deco); }
