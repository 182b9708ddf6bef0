// Tutorial for the dragon boats. It uses a boat that exists only on this client. Nothing about it is sent.
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "features/orders/dragon_boat/dragon_boat.h"
#include "features/orders/dragon_boat/dragon_boat_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "jobs/changes/reward_flights.h"
#include "protocol/achievement.h"
#include "protocol/boat.h"
#include "protocol/mail.h"
#include "state/data_manager.h"
#include "state/orders/boat_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/deliveries/delivery_dragon.h"
#include "world/deliveries/delivery_pot.h"
#include "world/scene/ground.h"

namespace {
// Play shows the movie, then Load fills the boat, Travel sends it off and calls it back, and
// Collect shows the rewards. All of them work on the one `boat`, which ShowBoat creates, so Load
// has to come first.
class T_Boat final : public TutorialBase {
    static constexpr int32_t FirstBoat = 1;
    using Boats = OrderedMap<int32_t, Ref<BoatData>>;

    Ref<BoatData> boat;         // the tutorial's boat; null while it isn't shown
    std::optional<Boats> owned; // the player's own boats, while the tutorial's boat replaces them

    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    static Ptr<DeliveryPot> Pot() { return GameManager->Scene->GetGround()->deliveryPot->Get<DeliveryPot>(); }
    static Ptr<DragonBoatWidget> Screen() { return WidgetManager::Instance().Get<DragonBoatWidget>(); }
    // The order matters: Screen() is used only once the widget is known to be open. Waiting for it
    // to expand lets the callers look for its children.
    static bool IsScreenShown() { return IsOpen<DragonBoatWidget>() && Screen()->IsExpanded(); }

    // ---- the boat

    void ShowBoat() {
        auto shown = New<Orvo::Boat>();
        shown->BoatRef = FirstBoat;
        shown->BoatState = Orvo::BoatState::Supplying;
        shown->BoxList = New<List<Ref<Orvo::BoatBox>>>();
        // The boxes are numbered from 1 because Fill uses the number as the name of the slot: box
        // 2 is looked up as "ItemGrid/2".
        for (int16_t no = 1; no <= 3; ++no) {
            auto box = New<Orvo::BoatBox>();
            box->BoxNo = no;
            box->ItemRef = BoatItemRefID;
            shown->BoxList.push_back(box);
        }
        boat = New<BoatData>(shown);
        // The player's boats must be saved before NewBoats replaces them. A second ShowBoat
        // without TakeBoatAway in between would save the tutorial's boat as the player's.
        owned = DataManager::Instance().Boats;
        Boats onlyThisOne;
        onlyThisOne[FirstBoat] = boat;
        DataManager::Instance().NewBoats(std::move(onlyThisOne));
    }
    void TakeBoatAway() {
        // The exchange empties `owned`, so the boats are restored once even though both Play and
        // Finally call this. If ShowBoat hasn't run, nothing is replaced.
        if (owned) DataManager::Instance().NewBoats(*std::exchange(owned, std::nullopt));
        boat = nullptr;
    }
    // Skipping the script leaves Play wherever it is but still calls this, so the player's boats
    // come back in that case too.
    void Finally() override {
        TutorialBase::Finally();
        TakeBoatAway();
    }
    List<Ref<Orvo::RewardItem>> Rewards() const { // the server grants them at the end of the tutorial
        auto row = OwnRow();
        // Without a row or rewards this is an empty list, so the loop in Collect simply runs zero
        // times.
        return row && row->Stuff ? row->Stuff : New<List<Ref<Orvo::RewardItem>>>();
    }

    // ---- the tutorial

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        YIELD(StartMovie("T_Boat"));
        auto& dragons = Pot()->dragons;
        // Travel needs dragons[0]. With no dragon at the pot the whole boat part is left out, and
        // the script closes after the movie.
        if (!dragons.empty()) {
            YIELD(Load());
            YIELD(Travel(dragons[0]));
            YIELD(Collect());
            ReturnNpcHome(NpcRefID_Wiz);
        }
        TakeBoatAway();
        YIELD(Close());
    }

    Routine Load() {
        Pot()->SetDragonAdded();
        YIELD(PointInTownUntil(Pot()->object, IsScreenShown));
        // The boat is swapped in only after the screen has opened. The two calls below then build
        // the screen from the new data.
        ShowBoat();
        Screen()->InitDragonBoat();
        Screen()->SetDragonBoatView(/*isMove=*/true);
        for (auto& box : boat->BoxList) YIELD(Fill(box));
        // No server answers for this boat, so the script itself sets the state that follows the
        // last filled box.
        boat->BoatState = Orvo::BoatState::SupplyDone;
        YIELD(WaitForSeconds(1));
        UIManager::Instance().ChangeToBasicState();
    }

    // A single tap fills the box.
    Routine Fill(Ref<Orvo::BoatBox> box) {
        auto slot = Screen()->Find("Child/BoatItem1/Exist/Boat-Send/ItemGrid/" + std::to_string(box->BoxNo));
        // The box is marked as closed first and the view is redrawn afterwards, so that the redraw
        // sees the new state.
        YIELD(AwaitTapOn(slot, [box] {
            box->BoxState = Orvo::BoatBoxState::Closed;
            Screen()->SetDragonBoatView(/*isMove=*/false);
        }));
    }

    Routine Travel(Ptr<DeliveryDragon> dragon) {
        constexpr double Away = 10000;
        constexpr float UntilItIsGone = 13, UntilItLanded = 10, CloseView = 1.25f;
        Look(dragon->object, CloseView);
        boat->DepartAt = ServerClock->Now();
        // The return lies 10000 seconds ahead, far beyond the 13 seconds waited below, so the boat
        // can't become due while the dragon is still flying off.
        boat->RewardAt = ServerClock->Now() + Seconds(Away);
        boat->IsTutorial = true;
        Pot()->SetDragonLeave(FirstBoat);
        YIELD(WaitForSeconds(UntilItIsGone));
        YIELD(Talk(NpcRefID_Wiz, "g_boat_dragon", /*walksUp=*/true));
        Look(dragon->object, CloseView);
        dragon->Hide();
        boat->RewardList = Rewards();
        // One second in the past, so the journey already counts as over when SetDragonCall runs.
        // The rewards are put on the boat before that, and Collect reads them later.
        boat->RewardAt = ServerClock->Now() - Seconds(1);
        boat->CoolTimeSkipped = true;
        boat->IsTutorial = false;
        Pot()->SetDragonCall(FirstBoat);
        YIELD(WaitForSeconds(UntilItLanded));
    }

    Routine Collect() {
        YIELD(Talk(NpcRefID_Wiz, "g_boat_reward", /*walksUp=*/true));
        YIELD(PointInTownUntil(Pot()->object, IsScreenShown));
        // The tap has no action of its own; the lines after it clear the boxes and move the boat
        // out of view.
        YIELD(AwaitTapOn(Screen()->Find("Child/BoatItem1/Button-Reward"), nullptr));
        Screen()->dragonBoatList[0]->ClearBoatBox();
        Screen()->dragonBoatList[0]->MoveOutViewForReward();
        for (auto& item : boat->RewardList) {
            // Only shows the items flying to the storage. They start 0.3 seconds apart, so five
            // items take 1.5 seconds, and the wait after the loop gives the last ones time to
            // arrive.
            Jobs::SpawnStorageFX({}, /*startDelayInSec=*/0, item->ItemRef, item->Count, /*isRareEffect=*/false);
            YIELD(WaitForSeconds(0.3f));
        }
        YIELD(WaitForSeconds(2));
        UIManager::Instance().ChangeToBasicState();
        YIELD(Talk(NpcRefID_Wiz, "g_boat_bye", /*walksUp=*/true));
    }
};
TUTORIAL(T_Boat)
}
