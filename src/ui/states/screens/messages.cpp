/*
 * Tells the player about expired things and about full storages. Each expiry function supplies a
 * text key, a title where there is one, and the request to send, and ShowExpiryMessage joins them
 * into one message. The two storage functions share StorageSetter, which picks the storage to
 * show, and differ in whether the UI changes its state.
 */
#include "ui/states/screens/messages.h"
#include "core/locale/string_util.h"
#include "features/storage/storage_full_widget.h"
#include "platform/eventlog/change_events.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "requests/orders/time_order_requests.h"
#include "requests/orders/willow_order_requests.h"
#include "requests/quests/term_quest_requests.h"
#include "requests/town/facility_attraction_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Screens {
// ---- what has expired

static void ShowExpiryMessage(std::string title, const char* textKey, Action<> onOkay) {
    MessageWidget::Tell(std::move(title), StringUtil::GetUIString(textKey), [onOkay](QuestionResult answer) {
        // Any other answer sends no request.
        if (answer == QuestionResult::Yes) onOkay();
    });
}

void ShowTimeOrderExpireMessage(int32_t timeOrderRef) {
    ShowExpiryMessage(L10N(Row<Blueprint::TimeOrder>(timeOrderRef))->Title, "TimeOrder_Expired_Message", [=] {
        // The removal is reported from the callback given to the request, not directly when the
        // player presses OK.
        NetworkHelper::SendTimeOrderAdd(
            [=] { Analytics::OnTimeOrderRemoved(Analytics::Source::TimeOrderAdd, timeOrderRef); });
    });
}

void ShowWillowOrderExpireMessage(int32_t willowOrderRef) {
    ShowExpiryMessage(L10N(Row<Blueprint::WillowOrder>(willowOrderRef))->Title, "WillowOrder_Expired_Message",
        [=] { NetworkHelper::SendWillowOrderDrop(willowOrderRef); });
}

void ShowFacilityAttractionExpireMessage() {
    ShowExpiryMessage("", "FacilityAttraction_Expired_Message", // no title, because the text says what it is about
        [] { NetworkHelper::SendFacilityAttractionAdd(); });
}

void ShowTermQuestExpireMessage(int32_t termQuestRef) {
    ShowExpiryMessage(L10N(Row<Blueprint::TermQuest>(termQuestRef))->QuestTitle, "TermQuest_Expired_Message",
        [=] { NetworkHelper::SendTermQuestClose(termQuestRef); });
}

// ---- full storages

static Action<Ptr<StorageFullWidget>> StorageSetter(Blueprint::StuffType storageType) {
    using enum Blueprint::StuffType;
    auto me = DataManager::Instance().MyAvatar;
    // Full means that there is no room for even one more item. The silo is asked first: if both
    // are full, the type becomes Silo here, and the next line no longer applies. If neither is
    // full, the type stays Undefined.
    if (storageType == Undefined && !me->Seed->CanInsertToStorage(1)) storageType = Silo;
    if (storageType == Undefined && !me->Stuff->CanInsertToStorage(1)) storageType = Barn;
    // The storage was chosen before the screen opens, and the screen only receives the result.
    return [storageType](auto screen) { screen->storageType = storageType; };
}

void StorageFull(Blueprint::StuffType storageType) {
    if (UIManager::Instance().IsTutorialMode()) // a tutorial would keep the player from closing the screen
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_StorageFull");
    UIManager::Instance().ChangeToGUIView<StorageFullWidget>(GUIViewOption::Default, StorageSetter(storageType));
}

void StorageFullOnGUI(Blueprint::StuffType storageType) {
    // While the screen is open, another call changes nothing, not even which storage it shows.
    if (WidgetManager::Instance().IsActive(StorageFullWidget::Id)) return;
    WidgetManager::Instance().Show<StorageFullWidget>(StorageSetter(storageType));
}
}
