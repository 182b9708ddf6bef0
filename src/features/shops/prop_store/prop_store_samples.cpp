/*
 * Opens the store, the drawing animation and the coin exchange with made-up data. OpenSets
 * prepares the player's level, events and belongings before it opens the store, because the store
 * reads them as it fills its grids. The animation sample needs no store: it builds the stage and
 * its screen itself and links them as the store would.
 */
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "features/shops/prop_store/prop_store_theme_pick.h"
#include "features/shops/prop_store/prop_store_widget.h"
#include "features/shops/prop_store/prop_theme_pick_widget.h"
#include "features/shops/prop_store/theme_coin_exchange_widget.h"
#include "protocol/event.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static void OpenSets() {
    using namespace SampleThings;
    auto& me = *DataManager::Instance().MyAvatar;
    me.Level = 20;
    me.ThemeShopEventList = New<List<Ref<Orvo::ThemeShopEvent>>>();
    for (int32_t shop : {2, 3, 4}) {
        auto event = New<Orvo::ThemeShopEvent>();
        event->ThemeShopEventRef = event->ThemeShopRef = shop;
        // The store sorts by this field in ascending order, so -4, -3, -2 puts shop 4 first,
        // although it is added last.
        event->Sort = int16_t(-shop);
        // The store lists only events that have started and not yet ended.
        event->StartAt = ServerClock->Now() - Hours(1);
        event->EndAt = ServerClock->Now() + Days(3);
        // Only shop 4 gets the tags, so slots with and without them can be compared.
        event->TimeTag = event->NewTag = shop == 4;
        event->CostTicketQtyPick1 = 1;
        // The costs of 1 and 5 lie on either side of the 3 tickets given below.
        event->CostTicketQtyPick2 = 5;
        me.ThemeShopEventList.push_back(event);
    }
    SetOwnedCount({TItemType::Ticket, 3004, 3});
    SetOwnedCount({TItemType::Artifact, 51101, 3});
    me.Specialty->SetCount(95801, 6);
    UIManager::Instance().ChangeToGUIView<PropStoreWidget>(GUIViewOption::Default);
}

SAMPLE("Prop Store Widget") { OpenSets(); }

SAMPLE("Prop Store Widget: pieces") {
    constexpr int ofAHive = 1;
    OpenSets();
    auto store = WidgetManager::Instance().Get<PropStoreWidget>();
    // The list keeps the order in which OpenSets filled it, as the store sorts a copy. Index 0 is
    // therefore the event of shop 2 and fits the row beside it.
    store->OnClickPickSetSlot({DataManager::Instance().MyAvatar->ThemeShopEventList[0], Row<Blueprint::ThemeShop>(2)});
    // This comes second, because choosing a set moves the selection back to the first item.
    store->OnClickStoreItemSlot(ofAHive);
}

SAMPLE("Prop Theme Pick Widget") {
    ThemePrizes prizes;
    // The last digit serves as the count: 13 gives 3, 11 gives 1 and 15 gives 5.
    for (int32_t set : {13, 11, 15}) prizes.push_back({Row<Blueprint::ThemeShopPickSet>(set), set % 10});
    auto stage = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "GachaB01_SceneCamera", nullptr);
    stage->Get<PropStoreThemePick>()->SetRewardItemList(/*grade=*/1, prizes);
    WidgetManager::Instance().Show<PropThemePickWidget>([=](auto show) {
        show->draw = {.eventID = 0, .shopID = 2};
        show->finishAction = [stage] {
            Destroy(stage);
            WidgetManager::Instance().Hide(PropThemePickWidget::Id);
        };
        show->SetPickSceneObject(stage->Get<PropStoreThemePick>());
    });
}

SAMPLE("ThemeCoin Exchange Widget") {
    using namespace SampleThings;
    SetOwnedCount({TItemType::Ticket, 3301, 12});
    SetOwnedCount({TItemType::Artifact, 51001, 2});
    SetOwnedCount({TItemType::Artifact, 51101, 4});
    UIManager::Instance().ChangeToGUIView<ThemeCoinExchangeWidget>(GUIViewOption::Default);
}
