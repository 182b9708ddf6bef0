/*
 * Defines samples that open the chat popups with made-up data, so that their layouts can be seen
 * without a real conversation. The samples of the chat window go through OpenChat, which writes
 * lines into the shared DataManager, selects a tab and then shows the window. The others pass
 * their data to the widget they open, or open it with none, and don't use those lines.
 */
#include "core/game/server_clock.h"
#include "features/chat/chat_widget.h"
#include "features/chat/line_notices.h"
#include "features/chat/megaphone_widget.h"
#include "features/chat/one_to_one_chat_widget.h"
#include "features/chat/one_to_one_invitations.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/gacha.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "state/social/chat_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static void AddSampleChatLines() {
    auto& data = DataManager::Instance();
    data.Town->ChatGroupState = Orvo::ChatGroupState::On;
    DateTime now = ServerClock->Now();
    // Together, these lines cover the colours that ChatSlot tells apart: ordinary, system, the
    // player's own, and both kinds of megaphone.
    data.GlobalChat->Add(40001, "Lina", "Just moved in. Where is the pond?", 3, ChatType::GLOBAL);
    // For a sender ID of 0, ChatSlot shows neither a name nor a star, and a click on the line
    // opens no tooltip.
    data.GlobalChat->Add(0, "", "Maple got 300 roses from Bo!", 0, ChatType::GLOBAL_SYSTEM);
    // Much longer than the other lines, to show how the background grows with the height of the
    // text.
    data.GlobalChat->Add(50001, "Jonas",
        "Hold on to your hat, it is very windy up here today, and my sheep have taken cover in the barn.", 5,
        ChatType::GLOBAL);
    // The player's own ID makes ChatSlot choose mineColor.
    data.GlobalChat->Add(data.MyAvatarID, "Maple", "Hello, everybody!", 12, ChatType::GLOBAL);
    data.GlobalChat->Add(60001, "Clementine", "Apples for everybody!", 9, ChatType::MEGAPHONE);
    data.GlobalChat->Add(70001, "Hugo", "Party at the marsh tonight!", 12, ChatType::SPECIALMEGAPHONE);
    data.TownChat->Add(80001, "Yuki", "Come when the lamps are lit.", 14, ChatType::TOWN, now);
}

static void OpenChat(ChatWidget::Tab tab) {
    // Runs on each call, so opening several of these samples in one session adds the same lines
    // again.
    AddSampleChatLines();
    // The tab is set before the window is shown, so that it is already known when the window
    // opens.
    UIManager::Instance().SetTabIndex(UITabs::Chat, tab);
    WidgetManager::Instance().Show<ChatWidget>();
}

SAMPLE("Chat Widget") { OpenChat(ChatWidget::GlobalTab); }
SAMPLE("Chat Widget: the town") { OpenChat(ChatWidget::TownTab); }
// AddSampleChatLines sets up no guild, so this tab depends on what DataManager already holds.
SAMPLE("Chat Widget: without a guild") { OpenChat(ChatWidget::GuildTab); }

SAMPLE("Megaphone Widget") { WidgetManager::Instance().Show<MegaphoneWidget>(); }

SAMPLE("Line Noti Chat Widget") {
    WidgetManager::Instance().Show<LineNotiChatWidget>()->SetChatInfo("Clementine", "Party at the marsh tonight!");
}
SAMPLE("Line Special Noti Chat Widget") {
    WidgetManager::Instance().Show<LineSpecialNotiChatWidget>()->SetChatInfo(
        40001, "Clementine", "Whoever finds my hat gets a basket of plums!", /*head=*/nullptr);
}
SAMPLE("Line Noti Gacha Widget") {
    constexpr int32_t corn = 20102;
    WidgetManager::Instance().Show<LineNotiGachaWidget>()->SetGachaInfo(
        "Clementine", Blueprint::GachaItemType::Stuff, corn, /*grade=*/0);
}
SAMPLE("Line Noti Posy Widget") {
    constexpr int32_t rose = 7001;
    WidgetManager::Instance().Show<LineNotiPosyWidget>()->SetPosyInfo("Clementine", "Maple", rose, 300);
}
SAMPLE("Line Noti Specialty Widget") { WidgetManager::Instance().Show<LineNotiSpecialtyWidget>(); }

// ---- private chats

static Ref<Orvo::OneToOneChatMessage> PrivateLine(int64_t sender, const char* text) {
    // Only the sender's ID and the text are filled in. A sample for a widget that reads more of
    // the message has to set those fields here too.
    auto line = New<Orvo::OneToOneChatMessage>();
    line->SenderInfo = New<Orvo::AvatarBaseInfo>();
    line->SenderInfo->AvatarID = sender;
    line->SendMessage = text;
    return line;
}

SAMPLE("OneToOneChat Widget") {
    UIManager::Instance().ChangeToGUIView<OneToOneChatWidget>(GUIViewOption::Default, [](auto chat) {
        chat->AddNewMessage(PrivateLine(40001, "Have you seen the new fountain?"));
        // Carries the player's own ID, so that the sample shows both sides of the conversation.
        chat->AddNewMessage(PrivateLine(DataManager::Instance().MyAvatarID, "Not yet! Where is it?"));
        chat->AddNewMessage(PrivateLine(40001,
            "Right behind the train station, beside the two old oaks. I sat there all morning and fed the ducks."));
    });
}
SAMPLE("OneToOneWait Widget") {
    UIManager::Instance().ChangeToGUIView<OneToOneWaitWidget>(GUIViewOption::Default,
        [](auto screen) { screen->SetProposeResult(/*isBlock=*/false, ServerClock->Now() + Seconds(30)); });
}
SAMPLE("OneToOneWait Widget: refused") {
    // A refusal leaves nothing to wait for, so the time is just a default value.
    UIManager::Instance().ChangeToGUIView<OneToOneWaitWidget>(
        GUIViewOption::Default, [](auto screen) { screen->SetProposeResult(/*isBlock=*/true, {}); });
}
SAMPLE("OneToOneNoti Widget") {
    WidgetManager::Instance().Show<OneToOneNotiWidget>(
        [](auto notice) { notice->SetSenderInfo("Clementine", ServerClock->Now() + Seconds(30), 40001); });
}
