/*
 * Fills the player's own data with a made-up board of twelve prizes, two history lines and four
 * gacha tickets, and then opens the capsule machine on it. Both samples go through ShowMachine and
 * differ in the number of picks and in the time of the next free ticket. The board has to be in
 * place before the view changes, because GachaWidget requests a new one if it finds none.
 */
#include "core/game/server_clock.h"
#include "features/gacha/gacha_widget.h"
#include "protocol/gacha.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

static void ShowMachine(int16_t picks, DateTime nextFreeTicketAt) {
    using enum Blueprint::GachaItemType;
    auto me = DataManager::Instance().MyAvatar;
    me->Level = 10;
    SampleThings::SetOwnedCount({TItemType::Ticket, SampleThings::GachaTicket, 4});
    auto gacha = me->Gacha = New<Orvo::Gacha>();
    gacha->PickCount = picks;
    // Must lie in the future, or GachaWidget takes the board for expired and requests another one.
    gacha->ExpireAt = ServerClock->Now() + Minutes(40);
    gacha->NextFreeTicketAt = nextFreeTicketAt;
    gacha->BoxList = New<List<Ref<Orvo::GachaBox>>>();
    struct {
        Blueprint::GachaItemType type;
        int32_t ref, count;
    } const prizes[] = {{Coin, 0, 120}, {Stuff, SampleThings::Egg, 5}, {Crystal, 0, 12}, {Ticket, 3002, 1},
        {Stuff, SampleThings::Plank, 1}, {Heart, 0, 3}, {Equipment, 10410, 1}, {Artifact, 50504, 1},
        {Furniture, 80014, 1}, {Stuff, SampleThings::Bread, 6}, {Coin, 0, 400}, {Ticket, 2000, 5}};
    for (int16_t number = 1; auto& [type, ref, count] : prizes) {
        auto box = New<Orvo::GachaBox>();
        box->BoxNo = number;
        // Cycles through the six grades: box 1 gets grade 2, box 5 gets 6, box 6 gets 1, and box
        // 12 gets 1 again.
        box->DisplayGrade = int16_t(1 + number % 6);
        // Closed means already drawn. With picks = 2, boxes 1 and 2 are closed and 3 to 12 can
        // still be won, which agrees with PickCount.
        box->BoxState = number <= picks ? Orvo::GachaBoxState::Closed : Orvo::GachaBoxState::Opened;
        box->ItemType = type;
        box->ItemRef = ref;
        box->ItemCount = count;
        gacha->BoxList.push_back(box);
        ++number;
    }
    for (auto name : {"Rosa", "Bartholomew"}) {
        auto pick = New<Orvo::GachaChangePick>();
        pick->Nickname = name;
        pick->DisplayGrade = 5;
        pick->ItemType = Furniture;
        pick->ItemRef = 80014;
        pick->ItemCount = 1;
        me->GachaNoti.push_back(pick);
    }
    Sample::RespondTo<Orvo::GachaPickReq>([](auto&) {
        auto ack = New<Orvo::GachaPickAck>();
        // Box 7 is still open in both samples, so the light can stop on it.
        ack->BoxNo = 7;
        ack->BoxState = Orvo::GachaBoxState::Closed;
        return ack;
    });
    UIManager::Instance().ChangeToGUIView<GachaWidget>(GUIViewOption::Default);
}

SAMPLE("Gacha Widget") { ShowMachine(/*picks=*/2, ServerClock->Now() + Hours(2)); }
SAMPLE("Gacha Widget: all picks are used, and a ticket waits") {
    ShowMachine(/*picks=*/5, ServerClock->Now() - Hours(1));
}
