#include "core/game/server_clock.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_widget.h"
#include "protocol/dweller.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"

namespace {
constexpr int32_t Wiz = 2001, Willow = 1372;

template<class Record> Ref<Record> SampleOrder(TimeSpan left) {
    auto order = New<Record>();
    order->ExpireAt = ServerClock->Now() + left;
    return order;
}

template<class Row> Ref<Row> SampleTerms(int32_t npc) {
    auto row = New<Row>();
    row->NpcID = npc;
    return row;
}
}

SAMPLE("Quest Widget: orders, and more than it can show") {
    constexpr int32_t FirstQuest = 20000, ZodusBet = 21000, HazelsOrder = 22000;
    constexpr int levelOfCollecting = 18;
    auto& quests = QuestManager::Instance();
    quests.FillMainQuestData(FirstQuest, Orvo::MainQuestState::Opened, /*action=*/1, 0, 0, 0);
    quests.FillSideQuestData(ZodusBet, Orvo::SideQuestState::Add, /*action=*/1, /*value1=*/0);
    quests.FillEventQuestData(HazelsOrder, Orvo::EventQuestState::Add, New<Orvo::NpcOrder>(), /*action=*/1, 0, 0);
    auto box = New<Orvo::TimeOrderBox>();
    box->ItemRef = SampleThings::Egg;
    box->ItemCount = 5;
    auto timeOrder = SampleOrder<Orvo::TimeOrder>(Seconds(570));
    timeOrder->BoxList = {box};
    timeOrder->TimeOrderState = Orvo::TimeOrderState::Accepted;
    quests.TimeOrderData = New<TimeOrderData>(timeOrder, SampleTerms<Blueprint::TimeOrder>(Wiz));
    auto willowOrder = SampleOrder<Orvo::WillowOrder>(Minutes(-1));
    willowOrder->WillowOrderState = Orvo::WillowOrderState::Accepted;
    quests.WillowOrderData = New<WillowOrderData>(willowOrder, SampleTerms<Blueprint::WillowOrder>(Willow));
    auto me = DataManager::Instance().MyAvatar;
    me->Level = me->FXLevel = levelOfCollecting;
    WidgetManager::Instance().Show<MainHUDWidget>();
    WidgetManager::Instance().Show<QuestWidget>();
}
