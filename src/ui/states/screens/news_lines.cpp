// In order of importance: the special megaphone, the normal one, a big gift of roses, a small gift, a lucky draw.
#include "ui/states/screens/news_lines.h"
#include "characters/dialogs/dialog_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "features/chat/line_notices.h"
#include "protocol/chat.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/social/chat_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/popups/notice_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Screens {
// Decides whether a news line may appear at all. The four states listed here, a tutorial or an
// inactive town keep it away, and any other UI state lets it through.
static bool MayShowNotice() {
    auto& ui = UIManager::Instance();
    UIState state = ui.GetCurrentState();
    bool blocks = state == UIState::GUIView || state == UIState::Dialog || state == UIState::BirdsEyeView ||
                  state == UIState::Cinematic;
    return GameManager->IsTownActive() && !ui.IsTutorialMode() && !blocks;
}

template<class... Notice> static bool IsAnyShown() { return (WidgetManager::Instance().IsActive(Notice::Id) || ...); }

template<class... Notice> static void HideNotices() { (WidgetManager::Instance().Hide(Notice::Id), ...); }

// If the notice is already shown, only changes its content.
template<class Notice> static void ShowNotice(Action<Ptr<Notice>> fill) {
    WidgetManager::Instance().TryWith<Notice>(fill, fill);
}

void LineNotiMegaPhone(
    int64_t userID, std::string nickName, std::string message, Ref<Orvo::AvatarHead> head, ChatType chatType) {
    if (!MayShowNotice()) return;
    // The two lesser lines are hidden before the chat type is checked. So a normal megaphone that
    // arrives while a special one is shown still hides them, though it isn't shown itself.
    HideNotices<LineNotiGachaWidget, LineNotiSpecialtyWidget>();
    if (chatType == ChatType::SPECIALMEGAPHONE) {
        HideNotices<LineNotiChatWidget>();
        ShowNotice<LineSpecialNotiChatWidget>([=](auto line) { line->SetChatInfo(userID, nickName, message, head); });
    } else if (chatType == ChatType::MEGAPHONE && !IsAnyShown<LineSpecialNotiChatWidget>()) {
        // The normal line takes only the name and the message. The user ID and the head are for
        // the special line.
        ShowNotice<LineNotiChatWidget>([=](auto line) { line->SetChatInfo(nickName, message); });
    }
}

static void AnnounceRosesInChat(const std::string& sender, const std::string& receiver, int32_t count) {
    // The text's parameters come in the order receiver, count, sender, and translations depend on
    // that order.
    std::string text = StringUtil::GetUIString("RoseGift_Noti_Chat", receiver, ToNumberString(count), sender);
    DialogManager::Instance().ChattingNormal(
        /*speakerID=*/0, sender, /*level=*/0, "[ff0000]" + text, ChatType::GLOBAL_SYSTEM, ServerClock->Now());
}

void LineNotiPosy(std::string sender, std::string receiver, int32_t ticketRef, int32_t count) {
    constexpr int32_t RoseTicket = 7001, BigGift = 100;
    if (!GameManager->IsTownActive() || !GameConfig::CurrentSetting->ShowPosyNotice) return;
    // This comes before MayShowNotice, so a large gift of roses is written to the chat even while
    // a dialog or a tutorial keeps the line away.
    if (ticketRef == RoseTicket && count >= BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PosySpecialCount))
        AnnounceRosesInChat(sender, receiver, count);
    if (!MayShowNotice()) return;
    bool isSmall = count < BigGift;
    // BigGift is the first count that isn't small: while a megaphone is shown, a gift of 99 stops
    // here, and one of 100 goes on.
    if (isSmall && IsAnyShown<LineSpecialNotiChatWidget, LineNotiChatWidget>()) return;
    HideNotices<LineNotiSpecialtyWidget, LineNotiGachaWidget>();
    auto shown = WidgetManager::Instance().Get<LineNotiPosyWidget>();
    // A small gift doesn't overwrite a big one. If the line holds a gift of 150, one of 20 is
    // dropped, but one of 200 replaces it. A small gift may replace another small one.
    if (isSmall && shown && shown->Count() >= BigGift) return;
    ShowNotice<LineNotiPosyWidget>([=](auto line) { line->SetPosyInfo(sender, receiver, ticketRef, count); });
}

void LineNotiGacha(std::string nickname, Blueprint::GachaItemType type, int32_t itemRef, int16_t grade) {
    if (!MayShowNotice()) return;
    // A lucky draw gives way to the other four lines. The only line it can replace is that of an
    // earlier draw.
    if (IsAnyShown<LineSpecialNotiChatWidget, LineNotiChatWidget, LineNotiPosyWidget, LineNotiSpecialtyWidget>())
        return;
    ShowNotice<LineNotiGachaWidget>([=](auto line) { line->SetGachaInfo(nickname, type, itemRef, grade); });
}

void ShowNoticeWidget() {
    auto notice = DataManager::Instance().GameSession->RealTimeNotice;
    if (!GameManager->IsTownActive() || !notice) return;
    // Title and content may each be unset, which the first test catches before the key is looked
    // up. Both need a text under the key, so a title without content isn't shown.
    auto hasText = [key = NoticeWidget::TextKey()](auto& texts) { return texts && texts.contains(key); };
    if (!hasText(notice->Title) || !hasText(notice->Content)) return;
    auto shown = WidgetManager::Instance().Get<NoticeWidget>();
    // An expanded notice is refreshed in place. In all other cases, including a notice that exists
    // but is collapsed, it is shown anew.
    if (shown && shown->IsExpanded())
        shown->ForceUpdateView();
    else
        WidgetManager::Instance().Show<NoticeWidget>();
}
}
