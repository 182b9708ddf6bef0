/*
 * Shows the tickets, the storage's fill level and the remaining time for one `collectType`, and
 * opens the screen for collecting. UpdateView draws all three, and runs again whenever the storage
 * changes while the button is on.
 */
#include "features/multi_collect/multi_collect_hud_button.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/multi_collect/multi_collect_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/events/multi_collect_data.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(MultiCollectHudButton, Component, (collectType), (OnTimeout))

void MultiCollectHudButton::OnEnable() {
    Component::OnEnable();
    time->funcStringFormat = [](double seconds) {
        return StringUtil::GetShortTimeSpanString(Seconds(seconds), /*skipZero=*/true, /*veryShort=*/true);
    };
    // OnEnable can run many times, so the subscription is tied to WhileOn; otherwise each run
    // would add another one.
    StorageFor(collectType)->ChangedAt.Subscribe(WhileOn(), [this](DateTime) { UpdateView(); });
}

void MultiCollectHudButton::UpdateView() {
    auto boosters = DataManager::Instance().MyAvatar->MultiCollects;
    count->text = ToNumberString(boosters->HasTicketCount(collectType));
    fill->fillAmount = FillRatio(*StorageFor(collectType));
    time->StartTimer(boosters->Get(collectType));
}

// The screen and its method are named by strings, so the compiler won't notice if either is
// renamed.
void MultiCollectHudButton::OnTimeout() { TellScreen("Main HUD Widget", "UpdateCollectIcons"); }

void MultiCollectHudButton::OpenScreenOrAlert() {
    // Room for one item is enough to go on. This is checked before the producers, so a full
    // storage is reported even when nothing is ready.
    if (!StorageFor(collectType)->CanInsertToStorage(1))
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_StorageFull");
    if (ReadyProducers(collectType).empty())
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_NoCollectableItem");
    UIManager::Instance().ChangeToGUIView<MultiCollectWidget>(
        GUIViewOption::Default, [type = collectType](auto screen) { screen->collectType = type; });
}
