/*
 * Turns the running offers into slots, at most one for each kind, and draws slot number i on child
 * number i of the grid. UpdateSlotData rebuilds the slots when the panel expands or the offers
 * change. Between those calls OnUpdateState removes the slots whose time is up, and closes the
 * panel when none is left. ResetLayout must follow each change to the slots, because banners and
 * taps find their slot by position.
 */
#include "features/events/event_banner_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/scroll_view.h"
#include "features/shops/offers/limited_item_event_widget.h"
#include "features/shops/offers/offer_widgets.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/lookup.h"
#include "protocol/shop.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "ui/framework/lists/t_flick_panel.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(EventBannerWidget, PopupBaseSlideH, (uiGrid), (OnClickWidget))

void EventBannerWidget::OnBeginExpand() {
    PopupBaseSlideH::OnBeginExpand();
    UpdateSlotData();
}

void EventBannerWidget::RefreshView() {
    UpdateSlotData();
    // The slots are refilled in any case, but the panel opens by itself only in the player's own
    // town and in the normal state.
    bool hasPlace = DataManager::Instance().IsInMyTown() && UIManager::Instance().GetCurrentState() == UIState::Normal;
    if (!slots.empty() && !IsExpanded() && hasPlace) Show();
}

template<class Screen> static Action<> Opening(Action<Ptr<Screen>> initializer) {
    // Keeps its own copy of the initializer, because the action runs at a tap, long after
    // UpdateSlotData has returned.
    return [initializer] { UIManager::Instance().ChangeToGUIView<Screen>(GUIViewOption::Default, initializer); };
}

void EventBannerWidget::UpdateSlotData() {
    slots.clear();
    auto& offers = *DataManager::Instance().MyAvatar->AvatarEventData;
    // A single offer may be null, so that is checked before its time. The order of the blocks
    // below is the order of the banners.
    auto runs = [](auto& offer) { return offer && offer->ExpireAt > ServerClock->Now(); };

    if (auto offer = offers.AvatarLevelChanceShop; runs(offer))
        slots.push_back({"MainHud_LvUp", offer->ExpireAt,
            Opening<LevelChanceShopWidget>([ref = offer->SaleItemRef](auto screen) { screen->chanceShopRef = ref; })});
    if (auto offer = FindFirst(offers.AvatarChanceShopList, [&](auto& o) { return o.ExpireAt > ServerClock->Now(); }))
        slots.push_back({"MainHud_Expansion", offer->ExpireAt,
            Opening<ChanceShopWidget>([ref = offer->SaleItemRef](auto screen) { screen->chanceShopRef = ref; })});
    if (auto offer =
            FindFirst(offers.AvatarFlashItemEventList, [&](auto& o) { return o.ExpireAt > ServerClock->Now(); }))
        slots.push_back({"MainHud_Term", offer->ExpireAt,
            Opening<FlashItemEventWidget>([offer](auto screen) { screen->AvatarFlashItemEvent = offer; })});
    for (auto& sale : offers.LimitedItemEventList) {
        // A sale that is complete gets no banner even if its time isn't up, so the next one in the
        // list can take the place.
        if (!sale->IsActive() || sale->IsComplete()) continue;
        slots.push_back({"W_FirstCome", sale->Data->EndAt,
            Opening<LimitedItemEventWidget>(
                [ref = sale->Data->LimitedItemEventRef](auto screen) { screen->SetData(ref); })});
        break;
    }
    ResetLayout();
}

void EventBannerWidget::ResetLayout() {
    // With 2 slots and 4 banners, banners 0 and 1 are shown and the others hidden. The grid needs
    // at least as many children as there are slots.
    for (size_t index = 0; auto& banner : uiGrid->object->Children()) {
        banner->SetActive(index < slots.size());
        if (index < slots.size()) banner->Find("Image")->Get<SpriteView>()->spriteName = slots[index].spriteName;
        ++index;
    }
    ShowTimesLeft();
    uiGrid->Reposition();
    uiGrid->object->GetInParents<TFlickPanel>()->SetUpdate();
}

void EventBannerWidget::ShowTimesLeft() {
    DateTime now = ServerClock->Now();
    shownSecond = now.ticks / Seconds(1).ticks;
    for (size_t index = 0; index < slots.size(); ++index) {
        auto time = uiGrid->object->Children()[index]->Find("Time/Label")->Get<TextLabel>();
        time->text =
            StringUtil::GetShortTimeSpanString(slots[index].endTime - now, /*skipZero=*/true, /*veryShort=*/true);
    }
}

void EventBannerWidget::OnUpdateState() {
    if (slots.empty()) return Shrink();
    DateTime now = ServerClock->Now();
    // The labels change once a second: 12.3 and 12.9 both give second 12, so the later call stops
    // here.
    if (now.ticks / Seconds(1).ticks == shownSecond) return;
    // The remaining slots move up. If the first of three ends, the other two go to banners 0 and
    // 1, so the layout has to be rebuilt.
    if (std::erase_if(slots, [&](auto& slot) { return slot.endTime <= now; })) {
        ResetLayout();
        uiGrid->object->GetInParents<ScrollView>()->ScrollTo({});
    }
    ShowTimesLeft();
}

void EventBannerWidget::OnClickWidget(Ptr<SceneObject> banner) {
    size_t index = 0;
    // The banner's name is its slot number, counted from 0, so names in the template must follow
    // the order of the children.
    Parse(banner->name, index);
    if (index < slots.size()) slots[index].onClick();
}
