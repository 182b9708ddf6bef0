/*
 * Lets the player write a line and pay for it with megaphone tickets, one for the normal kind or a
 * number from the constants for the special kind. OnInputChange keeps the text on one line and
 * counts it. Send checks the payment and the words before it makes the request, and the window
 * closes only when that succeeds.
 */
#include "features/chat/megaphone_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "features/chat/spoken_words.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "requests/social/chat_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(MegaphoneWidget, PopupBaseType1, (), (OnInputChange, OnClickSend, OnClickSpeicalSend))

static TItem Megaphones(int count) {
    auto ticket = FindRow<Blueprint::Ticket>([](auto& row) { return row.Type == Blueprint::TicketType::Megaphone; });
    return {TItemType::Ticket, ticket->ID, count};
}

void MegaphoneWidget::OnSetupView() {
    UseBackscreen();
    uiInput->characterLimit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::ChatTextLengthMax);
    uiInput->defaultText = StringUtil::GetUIString("Tutorial_Chat");
    price->Set(Megaphones(1));
    specialPrice->Set(
        Megaphones(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::ChatSpecialMegaphoneCostTicketCount)));
    DataManager::Instance().MyAvatar->Ticket->FxChangedAt.Subscribe(this, [this](auto) { ShowTicketCount(); });
    // Shows the length once at the start, before anything is typed.
    OnInputChange();
}

void MegaphoneWidget::ShowTicketCount() { ticketCount->text = ToNumberString(Megaphones(0).OwnedCount()); }

void MegaphoneWidget::OnInputChange() {
    std::string oneLine = GUIUtil::ReplaceEnterKeyString(uiInput->value, /*maxLineCount=*/1);
    // The second call finds nothing left to replace and updates the length.
    if (oneLine != uiInput->value) return uiInput->Set(oneLine); // this calls OnInputChange again
    // Counts UTF-16 units, so "hi" followed by an emoji outside the basic plane has length 4.
    length->text = Format("{0}/{1}", StringUtil::GetUtf16Length(oneLine), uiInput->characterLimit);
}

void MegaphoneWidget::Send(bool special) {
    if (!IsExpanded() || requests->IsLocked()) return;
    // Comes before the test for an empty text, so a player without enough tickets gets to the shop
    // even with nothing typed.
    if (!(special ? specialPrice : price)->CanPay())
        return Screens::ShowTicketShopWidget(Blueprint::TicketShopType::Megaphone);
    std::string typed(Trimmed(uiInput->value));
    if (typed.empty()) return;
    auto send = special ? NetworkHelper::SendChatSpecialMegaphoneSend : NetworkHelper::SendChatMegaphoneSend;
    auto say = [SELF, send](std::string text, bool penalty) {
        // The word check takes time, so the conditions from the start of Send are tested again.
        // The lock is taken only here, just before the request, and is handed to it for release.
        if (!IsExpanded() || !requests->TryLock()) return; // closed in the meantime, or already sending
        send(text, penalty)->Unlock(requests)->OnSuccess(object, [SELF] { Hide(); });
    };
    StartUnlessRunning(checking, SpokenWords::Check(typed, say, /*onForbidden=*/nullptr));
}
