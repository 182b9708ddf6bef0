/*
 * Puts made-up boats into DataManager and opens their screen, to show it to an owner, to an owner
 * with one boat, and to a visitor. SampleBoat creates a boat that waits for goods, and Send then
 * turns it into one that is on its way or back. OpenBoats comes last, when the data is complete.
 */
#include "core/game/server_clock.h"
#include "features/orders/dragon_boat/dragon_boat_widget.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/mail.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/boat_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
using SampleThings::GoodsOf;

Ref<Orvo::Boat> SampleBoat(int32_t ref, std::vector<SampleThings::Goods> goods) {
    constexpr int16_t inEachBox = 4;
    auto boat = New<Orvo::Boat>();
    boat->BoatRef = ref;
    boat->RewardCoolTime = 30;
    boat->BoxList = New<List<Ref<Orvo::BoatBox>>>();
    boat->RewardList = New<List<Ref<Orvo::RewardItem>>>();
    for (auto kind : goods) {
        auto box = New<Orvo::BoatBox>();
        // Numbers start at 1, because 0 stands for no box in DeliveryBox.
        box->BoxNo = int16_t(boat->BoxList.size() + 1);
        box->ItemRef = kind;
        box->ItemCount = inEachBox;
        boat->BoxList.push_back(box);
        // Each box adds one plank to the rewards, so a boat with five boxes brings five.
        auto reward = New<Orvo::RewardItem>();
        reward->ItemRef = SampleThings::Plank;
        reward->Count = 1;
        boat->RewardList.push_back(reward);
    }
    DataManager::Instance().Boats[ref] = New<BoatData>(boat);
    return boat;
}

// Call SampleBoat for `ref` first, as this changes its entry. A negative `left` puts RewardAt in
// the past, for a boat that is back.
void Send(int32_t ref, TimeSpan left) {
    auto boat = DataManager::Instance().Boats[ref];
    boat->BoatState = Orvo::BoatState::SupplyDone;
    boat->RewardAt = ServerClock->Now() + left;
}

void OpenBoats() {
    // The level for the third boat, so that it isn't shown as locked to the owner.
    DataManager::Instance().MyAvatar->Level = Row<Blueprint::Boat>(3)->Lv;
    UIManager::Instance().ChangeToGUIView<DragonBoatWidget>(GUIViewOption::Default);
}
}

SAMPLE("DragonBoat Widget") {
    using enum SampleThings::Goods;
    SampleThings::SetOwnedCount(GoodsOf(Wheat, 30));
    auto boat = SampleBoat(1, {Wheat, Egg, Cake, Bread, Milk});
    // Indexes start at 0, so the second box is full, the third has a helper's goods and the fourth
    // asks for help. The first and the last are plain open boxes, and the 30 wheat are enough for
    // the first.
    boat->BoxList[1]->BoxState = Orvo::BoatBoxState::Closed;
    boat->BoxList[2]->HelperId = 7;
    boat->BoxList[3]->HelpState = Orvo::BoatBoxHelpState::NeedHelp;
    SampleBoat(2, {Egg, Cake, Bread});
    Send(2, Minutes(11));
    SampleBoat(3, {Egg, Cake, Bread});
    Send(3, Minutes(-1));
    OpenBoats();
}

SAMPLE("DragonBoat Widget: the second can be built") {
    // With a single boat, the second is next and offers to be built. The third is neither built
    // nor next.
    SampleBoat(1, {SampleThings::Wheat, SampleThings::Egg, SampleThings::Cake});
    OpenBoats();
}

SAMPLE("DragonBoat Widget: on a visit") {
    using enum SampleThings::Goods;
    // A home town other than the current one makes the player a guest, who can fill just the first
    // box, the one that asks for help. The third boat is missing, so it appears as disabled.
    DataManager::Instance().MyAvatar->HomeTownID = DataManager::Instance().Town->ID + 1;
    SampleThings::SetOwnedCount(GoodsOf(Wheat, 30));
    SampleBoat(1, {Wheat, Egg, Cake})->BoxList[0]->HelpState = Orvo::BoatBoxHelpState::NeedHelp;
    SampleBoat(2, {Egg, Cake, Bread});
    Send(2, Minutes(11));
    OpenBoats();
}

SAMPLE("DragonBoat Reward List Widget") { WidgetManager::Instance().Show<DragonBoatRewardListWidget>(); }
