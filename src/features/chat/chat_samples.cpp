#include "core/game/server_clock.h"
#include "features/chat/chat_widget.h"
#include "features/chat/line_notices.h"
#include "features/chat/megaphone_widget.h"
#include "protocol/gacha.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "state/social/chat_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static void SayInSample() {
    auto& data = DataManager::Instance();
    data.Town->ChatGroupState = Orvo::ChatGroupState::On;
    DateTime now = ServerClock->Now();
    data.GlobalChat->Add(40001, "Lina", "Just moved in. Where is the pond?", 3, ChatType::GLOBAL);
    data.GlobalChat->Add(0, "", "Maple has got 300 roses from Bo!", 0, ChatType::GLOBAL_SYSTEM);
    data.GlobalChat->Add(50001, "Jonas",
        "Hold on to your hat, it is very windy up here today, and my sheep have taken cover in the barn.", 5,
        ChatType::GLOBAL);
    data.GlobalChat->Add(data.MyAvatarID, "Maple", "Hello, everybody!", 12, ChatType::GLOBAL);
    data.GlobalChat->Add(60001, "Clementine", "Apples for everybody!", 9, ChatType::MEGAPHONE);
    data.GlobalChat->Add(70001, "Hugo", "Party at the marsh tonight!", 12, ChatType::SPECIALMEGAPHONE);
    data.TownChat->Add(80001, "Yuki", "Come when the lamps are lit.", 14, ChatType::TOWN, now);
}

static void OpenChat(ChatWidget::Tab tab) {
    SayInSample();
    UIManager::Instance().SetTabIndex(UITabs::Chat, tab);
    WidgetManager::Instance().Show<ChatWidget>();
}

SAMPLE("Chat Widget") { OpenChat(ChatWidget::GlobalTab); }
SAMPLE("Chat Widget: the town") { OpenChat(ChatWidget::TownTab); }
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
