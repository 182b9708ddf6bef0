/*
 * A received line is filtered, stored in the chat data of its channel, and then possibly shown in
 * the town as a HUD icon, a news line or a bubble above its speaker. Storing comes before the
 * display checks, so a line that can't be shown now can still be read in the chat later. Bubbles
 * go through the Talk objects registered with the manager and report back through chatBubbleCount,
 * which Update reads.
 */
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/talk/bubble_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "features/main_hud/main_hud_r_side_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/chat_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/news_lines.h"
#include "world/objects/identity.h"
#include "world/objects/physical_object.h"

namespace {
struct LineOfChat {
    int64_t speakerID;
    std::string nickname, message;
    int16_t level;
    ChatType type;
    DateTime sendAt;

    bool IsIgnored() const { return message.empty() || DataManager::Instance().IsBlockUser(speakerID); }
    bool IsMine() const { return IsMe(speakerID); }
};

// Stores the line in TempChat while the chat is locked, whichever channel it belongs to.
// GlobalChatData has an Add without a time, so `if constexpr` must pick the call at compile time.
// The binding below goes by position and has to follow the order of LineOfChat's fields.
template<class Chat> void AddToChat(Chat& chat, const LineOfChat& line) {
    auto& [speakerID, nickname, message, level, type, sendAt] = line;
    if (chat.IsLocked()) // a visitor's last line has no time, so it gets that of its arrival
        DataManager::Instance().TempChat->Add(
            speakerID, nickname, message, level, type, sendAt == DateTime() ? ServerClock->Now() : sendAt);
    else if constexpr (std::is_same_v<Chat, GlobalChatData>)
        chat.Add(speakerID, nickname, message, level, type);
    else
        chat.Add(speakerID, nickname, message, level, type, sendAt);
}

// Parental control hides chat in the town only; callers have stored the line by the time they ask.
bool ShowsChatInTown() {
    return GameManager->IsTownActive() &&
           !DataManager::Instance().MyAvatar->IsParentControlValue(Orvo::ParentControlMode::ProtectChat);
}

// Returns the HUD while the chat screen is collapsed, otherwise null.
Ptr<MainHUDWidget> HudBesideFoldedChat() {
    auto& widgets = WidgetManager::Instance();
    auto chat = widgets.Get<WidgetBaseEx>("Chat Widget");
    return chat && !chat->IsExpanded() ? widgets.Get<MainHUDWidget>() : nullptr;
}
}

void DialogManager::ChattingNormal(
    int64_t speakerID, std::string nickname, int16_t level, std::string message, ChatType chatType, DateTime sendAt) {
    using enum ChatType;
    LineOfChat line{speakerID, nickname, message, level, chatType, sendAt};
    if (line.IsIgnored()) return;
    auto& data = DataManager::Instance();
    // A type outside these three pairs is stored nowhere, but it can still appear as a bubble
    // below.
    if (chatType == GLOBAL || chatType == GLOBAL_SYSTEM) AddToChat(*data.GlobalChat, line);
    if (chatType == TOWN || chatType == TOWN_SYSTEM) AddToChat(*data.TownChat, line);
    if (chatType == GUILD || chatType == GUILD_SYSTEM) AddToChat(*data.GuildChat, line);

    if (!ShowsChatInTown()) return;
    if (auto hud = HudBesideFoldedChat(); hud && !line.IsMine()) hud->GetRSideMenu()->UpdateNewChatIcon();
    // Relies on the order of ChatType: GUILD, GUILD_SYSTEM and whatever lies between them get no
    // bubble.
    bool isSaidAloud = chatType < GUILD || chatType > GUILD_SYSTEM;
    if (isSaidAloud) BubbleTalk(speakerID, message, /*timeout=*/0);
}

void DialogManager::ChattingMeagaphone(int64_t speakerID, std::string nickname, int16_t level, std::string message,
    Ref<Orvo::AvatarHead> head, ChatType chatType) {
    // A megaphone message arrives without a time, so it gets the server's current one.
    LineOfChat line{speakerID, nickname, message, level, chatType, ServerClock->Now()};
    if (line.IsIgnored()) return;
    auto& data = DataManager::Instance();
    AddToChat(*data.GlobalChat, line);

    if (!ShowsChatInTown()) return;
    if (!BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Chat)) return;
    // The player's own message is announced regardless of the HUD. Someone else's needs a
    // collapsed chat screen and a closed menu bar.
    if (auto hud = HudBesideFoldedChat(); line.IsMine() || (hud && !hud->IsMenuOpen(HudMenuType::MenuBar)))
        Screens::LineNotiMegaPhone(speakerID, nickname, message, head, chatType);
    BubbleTalk(speakerID, message, /*timeout=*/0);
}

void DialogManager::BubbleTalk(int64_t speakerID, std::string message, float timeout) {
    if (UIManager::Instance().GetCurrentState() == UIState::BirdsEyeView) return;
    // Picks the first Talk that fits. With speakerID 0 that is whichever comes first among those
    // waiting for ChatMessage; otherwise both the identifier's type and its number must match.
    auto speaker = std::ranges::find_if(talks, [&](Ptr<Talk> talk) {
        if (!talk || !HasAny(talk->EventBitMask(), EventBits::ChatMessage)) return false;
        return speakerID == 0 || (talk->actor && talk->identity->ID() == InstanceID{IdentifierType::Avatar, speakerID});
    });
    if (speaker == talks.end()) return;
    auto& config = *GameConfig::Dialog;
    // The two callbacks must stay paired: while the count is above 0, Update collects no
    // peripheral events.
    auto bubble = WidgetManager::Instance().SayBubble((*speaker)->object, message, Pivot::Bottom, /*offset=*/{},
        timeout > 0 ? timeout : config.ChatTalkTime, config.ChatTalkTintColor,
        Action<>([] { Instance().OnChatBubbleShow(); }), Action<>([] { Instance().OnChatBubbleHide(); }));
    bubble->isWrittenByPlayer = true;
}
