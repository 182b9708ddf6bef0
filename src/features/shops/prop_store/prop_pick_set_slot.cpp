/*
 * Shows one themed set in the store's list and handles its buttons. Show stores the set in
 * pickData, from which the other methods work, so it must run before them. Prices, quantities and
 * contents all come from the set's two draws, which DrawOf describes by event, shop and grade. The
 * slot sends nothing itself: it checks the level and the price, then hands the draw or the
 * selected set to the PropStoreWidget above it.
 */
#include "features/shops/prop_store/prop_pick_set_slot.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/ui_touches.h"
#include "features/shops/offers/offer_payment.h"
#include "features/shops/prop_store/prop_store_widget.h"
#include "protocol/event.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lockable_base.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(PropPickSetSlot, Component, (), (OnClickPickBtn, OnClickDetail))

Ptr<PropStoreWidget> PropPickSetSlot::Store() const { return object->GetInParents<PropStoreWidget>(); }

ThemeDraw PropPickSetSlot::DrawOf(int grade) const {
    // Event 0 stands for a set without an event, as in a tutorial.
    int32_t event = pickData.ThemeShopEvent ? pickData.ThemeShopEvent->ThemeShopEventRef : 0;
    return {event, pickData.ThemeShop->ID, grade};
}

bool PropPickSetSlot::IsLocked() const {
    // Reaching the limit is enough: with a limit of 10, level 9 is locked and level 10 is not.
    return DataManager::Instance().MyAvatar->Level < pickData.ThemeShop->LevLimit;
}

void PropPickSetSlot::Show(const StoreThemeSetData& set) {
    pickData = set;
    auto& shop = *set.ThemeShop;
    auto event = OrNew(set.ThemeShopEvent); // without an event, no tags are shown
    setTexture->texture = ResourceHelper::GetPropStoreThemeTexture(shop.Name);
    name->text = L10N(set.ThemeShop)->ExtName;
    desc->text = L10N(set.ThemeShop)->Desc;
    complete->SetActive(ThemeStore::CanExchange(shop.ID));
    newTag->SetActive(event->NewTag > 0);
    bonus->SetActive(event->BonusTag > 0);
    lockLevel->text = StringUtil::GetLevel(shop.LevLimit);
    lock->SetActive(IsLocked());
    ShowDraw(1, price1, quantity1);
    ShowDraw(2, price2, quantity2);
    ShowContents();
    ShowTime();
}

void PropPickSetSlot::ShowDraw(int grade, Ptr<PriceView> price, Ptr<TextLabel> quantity) {
    auto draw = DrawOf(grade);
    price->Set(draw.Price());
    // This must follow Set, because the button asks for confirmation depending on the price it
    // holds.
    OfferPayment::UpdatePriceButton(price);
    auto pick = draw.Pick();
    // A quantity of 5 is shown as "x5". If the set has no draw of this grade, the label is
    // emptied, so that a reused slot doesn't keep an old number.
    quantity->text = pick ? "x" + ToNumberString(pick->RewardQty) : "";
}

// ---- dwellers and specialties in the set

void PropPickSetSlot::ShowContents() {
    std::vector<Ref<Blueprint::Ticket>> invitations;
    std::vector<Ref<Blueprint::Specialty>> makers;
    // Leaves out null rows and rows already in the list. Several prizes can lead to the same row,
    // which must be shown once. The order of first appearance is kept.
    auto add = [](auto& list, auto row) {
        if (row && !std::ranges::count(list, row)) list.push_back(row);
    };
    // A group belongs to the set if either of the two draws picks from it, so the slot shows the
    // contents of both together.
    auto isInSet = [&](int group) {
        return std::ranges::any_of(std::array{1, 2}, [&](int grade) {
            auto pick = DrawOf(grade).Pick();
            return pick && pick->Group == group;
        });
    };
    for (auto [id, pickSet] : Table<Blueprint::ThemeShopPickSet>()) {
        if (!isInSet(pickSet->Group)) continue;
        if (pickSet->RewardType == Blueprint::ThemeShopItemType::Ticket) {
            auto ticket = Row<Blueprint::Ticket>(pickSet->RewardID);
            // Tickets can be prizes of other kinds too. Only those that stand for a dweller are
            // shown as faces.
            if (ticket && ticket->Type == Blueprint::TicketType::Dweller) add(invitations, ticket);
        } else if (pickSet->RewardType == Blueprint::ThemeShopItemType::Specialty) {
            // The prize is a piece, but the slot shows what is made with it. One piece can lead to
            // several makers, and pieces of the same maker add it only once.
            for (auto& maker : ThemeStore::MakerRowsOfPiece(pickSet->RewardID)) add(makers, maker);
        }
    }
    std::vector<Ref<gfx::Image>> faces;
    for (auto& ticket : invitations) faces.push_back(ResourceHelper::GetTicketIconTextureById(ticket->ID));
    ThemeStore::ShowPictures(npcs, faces);
    ThemeStore::ShowGoods(specialties, makers);
}

void PropPickSetSlot::ShowTime() {
    auto event = pickData.ThemeShopEvent;
    // Without an event, or once it has ended, both the sale tag and the time are hidden, whatever
    // the event's tags say.
    bool isOn = event && event->EndAt > ServerClock->Now();
    sale->SetActive(isOn && event->SaleTag > 0);
    time->SetActive(isOn && event->TimeTag > 0);
    if (isOn) timeText->text = StringUtil::GetShortTimeSpanString(event->EndAt - ServerClock->Now());
}

void PropPickSetSlot::Update() {
    Component::Update();
    // The text is refreshed only while the time is visible. When the event ends, ShowTime hides
    // it, and that also ends the refreshing.
    if (time->ActiveSelf()) ShowTime();
}

// ---- the buttons

void PropPickSetSlot::OnClickPickBtn(Ptr<SceneObject> button) {
    auto store = Store();
    if (store->requests->IsLocked()) return;
    bool isOfTutorial = !pickData.ThemeShopEvent; // a tutorial doesn't require a level
    if (IsLocked() && !isOfTutorial)
        return WidgetManager::Instance().AlertWithString(AlertMessageType::Info,
            StringUtil::GetUIString("LevLockAvailable", std::to_string(pickData.ThemeShop->LevLimit)));
    // Any name other than "1" means the second draw.
    auto draw = DrawOf(button->name == "1" ? 1 : 2);
    // The order of these cases matters. A draw that the player can afford is sent at once. If
    // tickets are missing, a tooltip at the button offers ways to get them. For any other
    // currency, its shop opens, and the store is refreshed afterwards, since the player may now
    // have enough.
    if (draw.Price().PlayerHasEnough()) return store->SendDraw(draw);
    if (draw.Price().type == TItemType::Ticket) return store->ShowTooltipDesc(button);
    Screens::ShowDiamondShopWidget(GOAction<>::New(object)->OnLive([store] { store->FetchDataToGrids(); }));
}

void PropPickSetSlot::IgnoreClicksUntilCalm() {
    for (auto& price : {price1, price2}) UITouches->IgnoreClicksUntilCalm(price->object);
}

void PropPickSetSlot::OnClickDetail() {
    // The store remembers this set and switches from the list of sets to its pieces. While a
    // request is running, the tap is ignored, so the view doesn't change under it.
    if (!Store()->requests->IsLocked()) Store()->OnClickPickSetSlot(pickData);
}
