/*
 * Registers samples that open the mystery box screens with invented state instead of a server's
 * reply. The first two change MyAvatar before they show the screen, because its layout is read
 * from there. The last one fills the reward popup directly.
 */
#include "core/game/server_clock.h"
#include "features/random_box/random_box_reward_widget.h"
#include "features/random_box/random_box_widget.h"
#include "protocol/gacha.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static constexpr int32_t LittleBox = 3101, PaintedBox = 3102, GoldenBox = 3103;

static Ref<Orvo::RandomBox> BoxIn(int16_t slotNo, int32_t kind, TimeSpan left) {
    auto box = New<Orvo::RandomBox>();
    box->SlotNo = slotNo;
    box->RandomBoxRef = kind;
    // A negative `left` puts ExpireAt in the past, so Minutes(-1) gives a box whose waiting time
    // is over.
    box->ExpireAt = ServerClock->Now() + left;
    return box;
}

SAMPLE("RandomBox Widget") {
    auto me = DataManager::Instance().MyAvatar;
    me->Level = 15;
    me->RandomBoxSlotCount = 3;
    // Place 3 has no entry, so a dragged box has somewhere to go. Place 4 is offered for sale if
    // the table has it.
    me->RandomBoxList = {BoxIn(1, LittleBox, Minutes(-1)), BoxIn(2, PaintedBox, Minutes(84))};
    for (int32_t kind : {LittleBox, PaintedBox, GoldenBox}) SampleThings::SetOwnedCount({TItemType::Ticket, kind, 2});
    SampleThings::SetOwnedCount(TItem::Crystals(12));
    UIManager::Instance().ChangeToGUIView<RandomBoxWidget>(GUIViewOption::Default);
}

SAMPLE("RandomBox Widget: without any") {
    DataManager::Instance().MyAvatar->RandomBoxSlotCount = 1;
    UIManager::Instance().ChangeToGUIView<RandomBoxWidget>(GUIViewOption::Default);
}

SAMPLE("RandomBox Reward Widget") {
    auto response = New<Orvo::RandomBoxRewardCollectAck>();
    response->RandomBoxReward = New<Orvo::RandomBoxReward>();
    response->RandomBoxReward->Coin = {250};
    auto plank = New<Orvo::RewardItem>();
    plank->ItemRef = SampleThings::Plank;
    plank->Count = 2;
    response->RandomBoxReward->StuffReward = {plank};
    // With no gains held, AcquireRewards returns at once, and closing the popup gives nothing.
    WidgetManager::Instance().Show<RandomBoxRewardWidget>(
        [=](auto screen) { screen->SetData(BoxIn(1, PaintedBox, Minutes(-1)), response, /*held=*/nullptr); });
}
