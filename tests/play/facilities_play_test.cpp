// Facilities and their attractions, played with the finger.
#include "characters/players/player_character.h"
#include "core/game/server_clock.h"
#include "engine/object/template.h"
#include "features/facilities/facility_attraction_widget.h"
#include "features/quests/quest_manager.h"
#include "foundation/text/format.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/town.h"
#include "requests/shops/road_shop_requests.h"
#include "requests/town/material_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/production/facility_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/facility_manager.h"
#include "world/buildings/facility_object.h"
#include "world/effects/cue_attraction.h"
#include "world/effects/cue_bird_nest.h"
#include "world/effects/tip_icon_manager.h"

namespace facilities_play_test {
// The four 55xxx numbers are the refs FindByRefID looks facilities up by, and the two 21xxx
// numbers are materials. A stored facility is later placed from the Deco tab under the same ref.
constexpr int32_t HayCart = 55001, Hammock = 55002, Trampoline = 55003, Gazebo = 55004, Plank = 21101, Nail = 21102;
// Every placement here uses this one spot, so the cart has to be stored before it can be placed
// here a second time.
const GridPos lawn{-24, 14};

// Shared setup for two starting points: a freshly placed, unbuilt site in a level 10 town, or a
// grown town whose attraction has just been accepted. The static helpers read the client's state,
// while Rules is the service's side.
class FacilitiesPlay : public PlayTest {
protected:
    // The arrangement runs after the coins and crystals are given and before the facility is
    // placed, so materials gained in it are there when the site appears. On return the
    // construction wait still has to pass.
    void StartWithSite(int32_t kind, Action<> arrange = nullptr) {
        StartAtLevel(10, [=] {
            using namespace Rules;
            Earn(Coin, 2000);
            Earn(Crystal, 30);
            Call(arrange);
        });
        PlaceFromCatalogue(CatalogueTab::Facility, kind, lawn);
    }
    // Gives an empty Ref once the facility is stored. IsBuilt and HasCue dereference the result,
    // so call them only while that kind stands in the town.
    static Ref<FacilityController> FacilityOf(int32_t kind) { return FacilityManager::Instance().FindByRefID(kind); }
    static bool IsBuilt(int32_t kind) { return FacilityOf(kind)->Data->FacilityState == Orvo::FacilityState::Normal; }
    // Returns the client's own object by reference, so a test can also write to it.
    // FacilityAttractionData must not be null.
    static Orvo::FacilityAttraction& Attraction() {
        return *QuestManager::Instance().FacilityAttractionData->FacilityAttraction;
    }
    static bool HasCue(int32_t kind) { return FacilityOf(kind)->Object->Get<CueAttraction>()->HasCue(); }

    // The grown player is offered an attraction for the hay cart and accepts it on the phone.
    void AcceptAttraction(Action<> arrange = nullptr) {
        // Dialog lines are tapped until the state leaves Dialog, so the length of the call doesn't
        // matter. The attraction's screen is still open on return; tests that need the town itself
        // call LeaveScreens.
        StartGrown(arrange);
        Tap("Quest Widget/Attraction");
        Play(3);
        CheckScreen("the call");
        while (State() == UIState::Dialog) Choose("Dialog Widget/Frame");
        WaitForText("Town Attraction");
        WaitUntilCalm();
    }
};

TEST_F(FacilitiesPlay, ACartIsBuiltFromMaterialsStoredAndPlacedAgain) {
    StartWithSite(HayCart, [] { Rules::Gain(Nail, 1); });
    // Taken while the cart is still a site, so its 20 points are not in the baseline; building
    // adds them and storing takes them away again.
    int points = Data().Town->FieldPoint;
    SkipTime(Minutes(1));
    Play(1);
    // The bird sits on the site only while a needed material can be brought. The single nail is
    // not enough without a plank.
    EXPECT_FALSE(FacilityOf(HayCart)->Object->Get<CueBirdNest>()->HasBird());
    auto buy = [this](int32_t good) {
        NetworkHelper::SendBarnMaterialItemBuy(
            {Rules::Make<Orvo::MaterialItem>(good, 1)}, Row<Blueprint::Stuff>(good)->CrystalCost);
        WaitUntilCalm();
    };
    buy(Plank);
    EXPECT_TRUE(FacilityOf(HayCart)->Object->Get<CueBirdNest>()->HasBird());
    CheckScreen("the site");
    // Putting the only nail on sale takes it out of the stock, so the bird must leave although
    // nothing on the site itself has changed.
    NetworkHelper::SendRoadShopItemSell(
        /*slotNo=*/1, Nail, Row<Blueprint::Stuff>(Nail)->Price, /*count=*/1, Orvo::RoadShopItemAdvertState::None);
    WaitUntilCalm();
    EXPECT_FALSE(FacilityOf(HayCart)->Object->Get<CueBirdNest>()->HasBird()) << "the nail is on sale at the stall";
    buy(Nail);
    Choose(Thing(IdentifierType::Facility));
    Choose("Facility Widget/Needs/1/Supply");
    // Row 1 holds the nails. The plank is still to be brought, so the cart is unfinished and the
    // bird stays.
    EXPECT_FALSE(IsBuilt(HayCart));
    EXPECT_TRUE(FacilityOf(HayCart)->Object->Get<CueBirdNest>()->HasBird());
    CheckScreen("the nails are brought");
    // Delays the answer so that the player can close the screen and tap the cart while the
    // completion is still under way.
    service->Fail("FacilityMaterialAddAndCompleteReq", Fault::Parse("late:5*1"));
    Tap("Facility Widget/Button");
    Back();
    Choose(Thing(IdentifierType::Facility)); // until the response has arrived
    EXPECT_TRUE(IsBuilt(HayCart));
    EXPECT_EQ(State(), UIState::Normal) << "nothing is left to do on the facility's screen";
    EXPECT_EQ(Data().Town->FieldPoint, points + 20);

    PickUp(Thing(IdentifierType::Facility));
    Release();
    Choose("MoveOutdoor Widget/Store");
    EXPECT_FALSE(FacilityOf(HayCart));
    EXPECT_EQ(Data().Town->FieldPoint, points);
    int coins = MyAvatar().Money->Coin();
    // Placing from storage must cost nothing, hence the coin count taken after storing.
    PlaceFromCatalogue(CatalogueTab::Deco, HayCart, lawn);
    EXPECT_EQ(FacilityOf(HayCart)->Object->GetModelName(), "HayCart");
    EXPECT_EQ(MyAvatar().Money->Coin(), coins);
}

TEST_F(FacilitiesPlay, CrystalsEndTheWaitAndBuyWhatIsMissing) {
    StartWithSite(Hammock);
    int crystals = MyAvatar().Money->Crystal();
    Choose(Thing(IdentifierType::Facility));
    Tap("UnderConstruction Widget/Button");
    Choose("UnderConstruction Widget/Button");
    // The wait is over but no materials were given, so there is nothing to bring and no bird.
    EXPECT_FALSE(FacilityOf(Hammock)->Object->Get<CueBirdNest>()->HasBird());
    Choose(Thing(IdentifierType::Facility));
    Tap("Facility Widget/Crystal");
    Choose("Facility Widget/Crystal");
    EXPECT_TRUE(IsBuilt(Hammock));
    // Only the missing materials are paid for: a player with 40 crystals would have 32 left.
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 2 * 4); // a town's first wait is free
}

TEST_F(FacilitiesPlay, EachFacilityCanBeUsed) {
    StartGrown();
    for (int32_t kind : {HayCart, Hammock, Trampoline, Gazebo}) {
        Tap(Thing(IdentifierType::Facility, kind));
        auto places = FacilityOf(kind)->Object->GetTraitPropActionPoint();
        // Comparing with this facility's own action point, not just with null, proves that the
        // player has left the previous one.
        WaitUntil("the player is on it", [=] { return Player()->GetOccupyingProp() == places; });
        WaitUntilCalm();
        Play(2);
        CheckScreen(FacilityOf(kind)->Object->GetModelName());
    } // the player has to get off for the next one
    Tap(GridPos(-37, 11));
    WaitUntil("the player has got off", [] { return !Player()->GetOccupyingProp(); });
}

TEST_F(FacilitiesPlay, AnAttractionsScreenClosesWhenItsTimeIsOverAndItsRewardWaits) {
    AcceptAttraction();
    // Twelve hours outlast the attraction, which must close its open screen and leave the reward
    // waiting in the quest list.
    SkipTime(Hours(12));
    EXPECT_FALSE(IsTextShown("Town Attraction"));
    EXPECT_FALSE(HasCue(HayCart)) << "enough visitors have come";
    ScrollTo("Quest Widget/Attraction", "Quest Widget");
    Choose("Quest Widget/Attraction");
    CheckScreen("the reward");
    Choose("Quest Reward Widget/Collect");
    EXPECT_EQ(Attraction().State, Orvo::FacilityAttractionState::Closed);
    // Opens it too late, as can happen after a phone call.
    UIManager::Instance().ChangeToGUIView<FacilityAttractionWidget>(GUIViewOption::Quest);
    Step();
    auto late = WidgetManager::Instance().Get<FacilityAttractionWidget>();
    // The handlers are called directly, as if both buttons were pressed on an attraction that is
    // already closed. Neither may bring up a question.
    late->OnClickComplete();
    late->OnClickRemove();
    EXPECT_FALSE(Spot("Question Widget").Object());
    WaitUntilCalm();

    // The attraction is cleared on the service and on the client, so both start without one.
    service->ActAs(player, player, [] { Rules::Town().FacilityAttraction = nullptr; });
    QuestManager::Instance().FacilityAttractionData = nullptr;
    // There is no wait between the two calls, so the second comes before the first has settled.
    for (int askers = 0; askers < 2; ++askers) QuestManager::Instance().AddFacilityAttraction(); // must show no warning
    WaitUntilCalm();
}

TEST_F(FacilitiesPlay, AnAttractionIsNotAnnouncedWhileParentsLockTheChat) {
    AcceptAttraction([] { Rules::Me().ParentControlMode = Orvo::ParentControlMode::ProtectChat; });
    // Seeing this button proves that the screen is open, which gives the missing "Announce" its
    // meaning.
    EXPECT_TRUE(IsTextShown("Give up"));
    EXPECT_FALSE(IsTextShown("Announce"));
    LeaveScreens();
}

TEST_F(FacilitiesPlay, AnAttractionStopsCallingVisitorsWhenItsTimeIsOver) {
    AcceptAttraction();
    LeaveScreens();
    // Only the client's expiry is moved, and the audit below doesn't compare it. The mark must be
    // updated afterwards to take up the new time; then the cue has to vanish by itself within the
    // 4 seconds played.
    Attraction().ExpireAt = ServerClock->Now() + Seconds(3);
    FacilityOf(HayCart)->UpdateAttractionMark();
    EXPECT_TRUE(HasCue(HayCart));
    Play(4);
    EXPECT_FALSE(HasCue(HayCart));
}

TEST_F(FacilitiesPlay, AnAttractionIsVisitedFilledUpAndRewarded) {
    AcceptAttraction();
    EXPECT_TRUE(HasCue(HayCart));
    // The visit is handled on the service in the neighbour's name, so the player learns of it only
    // through what the service sends.
    service->HandleRequestFrom(Rules::Neighbours[0], player, *New<Orvo::FacilityAttractionHelperPlayReq>());
    WaitForText("has tried your attraction");
    WaitForText("1/3");
    CheckScreen("one has come");
    int crystals = MyAvatar().Money->Crystal(), fame = 0;
    // Fame is read on the service, before the reward, to compare with the 30 points added later.
    RunOnService([&] { fame = Rules::Me().AvatarFame->FamePoint; });
    Tap("FacilityAttraction Widget/Fill");
    Choose("FacilityAttraction Widget/Fill");
    // With 1/3 shown two visits are left, and filling them costs 4 crystals in all.
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 2 * 2);
    SkipTime(Hours(12)); // the reward waits
    Choose("FacilityAttraction Widget/Complete");
    EXPECT_EQ(Attraction().State, Orvo::FacilityAttractionState::Added) << "the next one is due";
    RunOnService([&] { EXPECT_EQ(Rules::Me().AvatarFame->FamePoint, fame + 30); });
    EXPECT_FALSE(HasCue(HayCart));

    // A late answer to the acceptance must not open the attraction's screen after the player has
    // gone to a neighbour.
    service->Fail("FacilityAttractionAcceptReq", Fault::Parse("late:1"));
    ScrollTo("Quest Widget/Attraction", "Quest Widget");
    Tap("Quest Widget/Attraction");
    WaitFor(UIState::Dialog);
    Visit(Rules::Neighbours[0]);
    EXPECT_FALSE(IsTextShown("Town Attraction")) << "it can only be looked after at home";
}

TEST_F(FacilitiesPlay, AsksBeforeAnAttractionIsGivenUp) {
    AcceptAttraction();
    Choose(Labelled("Give up"));
    Choose(Labelled("Yes"));
    EXPECT_EQ(Attraction().State, Orvo::FacilityAttractionState::Closed);
}

TEST_F(FacilitiesPlay, ThePlayerHelpsANeighboursAttractionOnce) {
    Start();
    Visit(Rules::Neighbours[1]);
    // A reference to the tip's entry, so the check at the end sees its current value: lit before
    // the visit, out once the player has helped.
    auto& tip = TipIconManager::Instance().Tips.at(Blueprint::TipIconType::Facility).Active;
    EXPECT_TRUE(tip.Get());
    Tap(Thing(IdentifierType::Facility, HayCart));
    WaitForText("You helped");
    WaitUntilCalm();
    EXPECT_EQ(Attraction().PlayValue, 1);
    EXPECT_FALSE(tip.Get());
}

AUDIT(FacilityStorageAndAttraction) {
    if (DataManager::Instance().IsInMyTown()) { // visitors don't receive the storage
        auto storage = DataManager::Instance().MyAvatar->Facility;
        audit.Compare("the capacity for facilities", storage->Capacity, Rules::Town().FacilityStorageCapacity);
        // The service's list leads, and the client is asked for its count of each ref in it.
        for (auto& stored : Rules::Town().FacilityInvenList)
            audit.Compare(Format("stored facilities {0}", stored->FacilityRef), storage->GetCount(stored->FacilityRef),
                stored->Count);
    }
    // Client and service report under the same name with the same four values in the same order,
    // so change both together. The service passes false for the lock, which means the client's
    // attraction must be unlocked whenever the audit runs.
    if (auto current = QuestManager::Instance().FacilityAttractionData) {
        auto attraction = current->FacilityAttraction;
        audit.AddClientValues(
            "attraction", attraction->FacilityNo, attraction->State, attraction->PlayValue, current->IsLocked());
    }
    if (auto attraction = Rules::Town().FacilityAttraction)
        audit.AddServiceValues(
            "attraction", attraction->FacilityNo, attraction->State, attraction->PlayValue, /*isLock=*/false);
}
}
