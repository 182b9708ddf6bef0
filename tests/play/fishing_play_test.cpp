// Fishing in the river and the sea, the guidebook, and the aquarium.
#include "characters/attachments/fishingrod.h"
#include "characters/players/player_character.h"
#include "engine/physics/collider.h"
#include "engine/render/line_renderer.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "features/fishing/fish_guidebook_widget.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/mail.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "requests/games/fishing_requests.h"
#include "services/rules/games/fishing.h"
#include "services/rules/player.h"
#include "state/avatar/fishing_records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/lock_storage.h"
#include "state/town/aquarium_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/fish/aqua_fish_manager.h"
#include "world/fish/fish_manager.h"
#include "world/fish/fish_object.h"
#include "world/fish/waters.h"
#include "world/fish/wild_fish_manager.h"
#include "world/interiors/indoor_aquarium.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"

// Plays fishing from the cast to the aquarium by tapping through the client while a service
// answers it. The two audits list what the client holds and what the service's rules hold under
// the same labels, so that a difference between the two sides shows up. The fixture below names
// the places, finds floats and tanks on screen, and bundles the steps that the tests share. A test
// prepares the service's state, may delay or replace the next response with Fail(), then drives
// the client and checks data, scene and screen. State changed on the service after the start
// reaches the client through LogInAgain().
AUDIT(Fishing) {
    auto& mine = *DataManager::Instance().MyAvatar;
    for (auto& fish : mine.Keepnet)
        audit.AddClientValues("fish in the keepnet", fish->FishRef, fish->FishGrade, fish->FishSize);
    // The client has a list, but the service has at most one fish, or null for an empty net. A
    // second fish in the client's list would therefore have no counterpart here.
    if (auto fish = Rules::Me().FishKeepnet)
        audit.AddServiceValues("fish in the keepnet", fish->FishRef, fish->FishGrade, fish->FishSize);
    // A request that ended without releasing its lock would show up here.
    audit.CheckUnlocked("the keepnet", LockStorage->Keepnet);
    audit.Compare("fishing grade", mine.GetFishingGrade(), Rules::Me().AvatarFishingGrade->Grade);
    audit.Compare("weight of all catches", mine.FishingGrade->Size, Rules::Me().AvatarFishingGrade->Size);
    // Grades count from 1. Each grade has a label of its own, such as "grade 2 in the guidebook of
    // fish", so a difference tells at once which size of which fish is affected.
    for (int grade = 1; grade <= FishingRecords::Grades; ++grade) {
        auto kind = "grade " + std::to_string(grade) + " in the guidebook of fish";
        for (auto& item : mine.FishGuidebook->FishBookItemList)
            audit.AddClientValues(kind, item->FishRef, item->SizeOf(grade), item->IsRewarded(grade));
        for (auto& item : Rules::Town().FishBook->FishBookItemList)
            audit.AddServiceValues(kind, item->FishRef, item->SizeOf(grade), item->IsRewarded(grade));
    }
}

// Either side may have no aquarium. Each block then adds nothing, so a building that only one side
// knows appears as values without a counterpart.
AUDIT(Aquarium) {
    if (auto shown = DataManager::Instance().GetBuilding<AquariumData>()) {
        auto room = shown->InteriorData;
        audit.AddClientValues("aquarium", shown->AquariumRef->ID, shown->BuildingState);
        for (auto& fish : room->FishList)
            audit.AddClientValues("aquarium fish", fish->FishNo, fish->FishRef, fish->FishSize);
        // Tanks that nobody has fed are left out on both sides; listing them on one side only
        // would make every hungry tank a difference. The client's tanks may also be null, which
        // the service's loop doesn't expect.
        for (auto& tank : {room->RiverFishTank, room->SeaFishTank})
            if (tank && tank->HelperId()) audit.AddClientValues("feeder of tank", int(tank->Habitat), tank->HelperId());
    }
    if (auto kept = Rules::Town().Aquarium) {
        audit.AddServiceValues("aquarium", kept->AquariumRef, kept->State);
        if (auto shown = DataManager::Instance().GetBuilding<AquariumData>(); DataManager::Instance().IsInMyTown())
            audit.Compare("coins in the till", shown->InteriorData->FishRewardInfo->RemainFishReward,
                kept->FishRewardInfo->RemainFishReward); // visitors don't receive them
        for (auto& fish : kept->FishList)
            audit.AddServiceValues("aquarium fish", fish->FishNo, fish->FishRef, fish->FishSize);
        for (auto& tank : kept->FishTankList)
            if (tank->HelperId()) audit.AddServiceValues("feeder of tank", int(tank->Habitat), tank->HelperId());
    }
}

namespace {
// Steps and lookups for fishing. The places in it are fixed cells of the map, but things on screen
// are described as Spots and looked up when a step needs them, because most of them don't exist
// yet when the fixture is constructed.
class FishingPlay : public PlayTest {
protected:
    using enum E_CHARACTER_STATE;
    using enum Blueprint::FishHabitat;
    // These IDs serve twice: as items for Gain() and GetStuffCount(), and as the names of the
    // floats' widgets, which Float() builds from them.
    static constexpr int plainFloat = 20601, featherFloat = 20602, goldenFloat = 20603, fillet = 20114;
    static constexpr int carp = 15000, snapper = 15103;

    // Each water is paired with a place on land from which it can be fished: the cove from six
    // cells away, the sea from eight. Grid coordinates are also world x and z, as the check of the
    // cork's position relies on.
    const GridPos cove{-4, 28}, coveShore{-4, 22}, sea{-20, 68}, beach{-20, 60};
    // The ring only appears after a tap on water, so this has to describe how to find it rather
    // than hold the object itself.
    const Spot ring = Thing(IdentifierType::FishingSpot), aquarium = Thing(IdentifierType::Aquarium);

    // Takes the first material of the first renderer below the fish, so the object must have a
    // visible model by then.
    static Ref<Material> SkinOf(Ptr<SceneObject> fish) { return fish->GetInChildren<Renderer>()->OwnMaterials()[0]; }
    static int Coins() { return MyAvatar().Money->Coin(); }
    static int Crystals() { return MyAvatar().Money->Crystal(); }
    // Looks the building up in the current town on each call, so after Visit() these are the
    // host's tanks. The town must have an aquarium, since the result is dereferenced without a
    // check.
    static AquariumInteriorData& Tanks() { return *Data().GetBuilding<AquariumData>()->InteriorData; }
    // The ID is captured by value because the lookup runs long after this function has returned.
    // For 20601 it searches for "Fishing Rod Widget/20601".
    static Spot Float(int refID) {
        return {"a float", [=] { return Spot(("Fishing Rod Widget/" + std::to_string(refID)).c_str()).Object(); }};
    }
    // The lookup starts from the room's aquarium, so it only works while the player is inside. A
    // part such as "Feed" names a child of the tank, here the tin of food.
    static Spot Tank(Blueprint::FishHabitat habitat, std::string part = "") {
        return {"a tank",
            [=] { return GameManager->Scene->FindInRoom<IndoorAquarium>()->CurrentTank(habitat)->Find(part); }};
    }

    // ---- changing the service's state
    static void KeepSnapper() { Rules::Me().FishKeepnet = Rules::Make<Orvo::FishKeepnet>(snapper, 2000, /*grade=*/2); }

    // ---- steps
    void Throw(int refID, GridPos water) {
        // The tap brings up both the floats and the ring, so neither can be looked up before it.
        // Dropping the float on the ring is what casts; dropped elsewhere, it ends the attempt.
        Tap(water);
        Drag(Float(refID), ring);
    }
    // Needs a fish in the keepnet. A tap on the water then asks about that fish instead of
    // offering the floats, and "Yes" opens the result screen for it.
    void OpenKeepnetAtTheCove() {
        TeleportTo(coveShore);
        Tap(cove);
        Tap("Fishing Message Widget/Yes");
        WaitUntilCalm();
    }
    void EnterAquarium() {
        // Only works in a town with an aquarium, because the optional place is dereferenced at
        // once.
        auto door = *aquarium.PlaceInTown();
        // Stands three units in front of the building along z: with the aquarium at z = 16, the
        // player is put at z = 19.
        TeleportTo(GridPos(Vec2{door.x, door.z + 3}));
        Tap(aquarium);
        Tap(ActionButtonID::BuildingEnter);
        WaitUntilCalm();
    }
    // The common end of every cast, whether it succeeded, was refused or was broken off: no rod,
    // line, cork, fish, marks or texts remain, and no screen is open. It takes three seconds of
    // play, which matters where a late response is still under way.
    void ExpectNothingLeftOfTheCast() {
        Play(3); // the fish swim off
        EXPECT_TRUE(Player()->IsInState({IDLE}));
        EXPECT_FALSE(Player()->GetEquippedTool());
        EXPECT_EQ(FishManager::Instance().Count(), 0);
        // Here the line must be gone altogether. While the catch is being shown, it still exists
        // and is merely disabled.
        EXPECT_FALSE(Player()->object->GetInChildren<LineRenderer>());
        EXPECT_FALSE(GOHelper::FindChild(Player()->object, "cork_helper"));
        for (auto* mark : {"FX_FishingSpot", "FX_TargetFishingA01"}) EXPECT_FALSE(FindInScene(mark)) << mark;
        EXPECT_FALSE(IsTextShown("Angler Lv."));
        EXPECT_EQ(State(), UIState::Normal);
    }
};
}

// ---- casting

TEST_F(FishingPlay, ABeginnerCatchesAFishFilletsItAndCollectsItsReward) {
    // Two floats, of which the cast uses one, so that the count at the end tells a single charge
    // from a double one.
    StartAtLevel(7, [] { Rules::Gain(plainFloat, 2); });
    service->Fail("FishingReq", Fault::Parse("late:3*1")); // like every response on a slow connection
    TeleportTo(coveShore);
    Tap(cove);
    WaitUntilCalm();
    // The feather float is listed although it is locked at level 7, and its label names the level
    // that it needs. The golden one isn't listed at all.
    WaitForText("Lv. 11");
    EXPECT_FALSE(Float(goldenFloat).Object());
    CheckScreen("the floats");
    // Tapping a locked float must explain the lock instead of starting a cast.
    Tap(Float(featherFloat));
    WaitForText("Opens at level 11");
    Drag(Float(plainFloat), ring);
    WaitFor(FISHING_HOLD);
    // Three fish gather around the cork. Once the catch is in the player's hand, only that one may
    // be left.
    EXPECT_EQ(FishManager::Instance().Count(), 3);
    // Tolerates 0.7 units around the cove's cell. The cork floats 0.9 below height zero, which is
    // why the strike is later recognized by its height.
    EXPECT_LT(Length(Fishingrod::Of(Player())->GetCorkPosition() - Vec3{-4, -0.9f, 28}), 0.7f);
    WaitForText("Angler Lv. 1");
    Play(1);
    // The time left for nibbling, fighting and pulling, which take three seconds each.
    EXPECT_TRUE(IsTextShown("8.00s") || IsTextShown("7.9"));
    EXPECT_FALSE(FindInScene("FX_TargetFishingA01"));
    CheckScreen("the fish circle");
    WaitFor(FISHING_LOOPING);
    // The hooked fish hangs below the cork's helper, so it follows the cork without being moved by
    // itself.
    EXPECT_TRUE(GOHelper::FindChild(Player()->object, "cork_helper")->GetInChildren<FishObject>());
    CheckScreen("the pull");
    WaitFor(FISHING_STRIKE);
    // A quarter of a second into the strike, the cork must have risen from about -0.9 to more than
    // 0.5.
    Play(0.25f);
    EXPECT_GT(Fishingrod::Of(Player())->GetCorkPosition().y, 0.5f) << "it flies over the bank, not through it";
    WaitFor(FISHING_NICE);
    Play(2);
    // Kept in a variable because filleting empties the net, while the fish's ID and grade are
    // still needed afterwards to look up its rewards.
    auto caught = MyAvatar().Keepnet[0];
    auto held = Player()->GetSocket(EquipmentSocket::LeftHand)->GetInChildren<Identity>();
    EXPECT_EQ(held->refID, caught->FishRef);
    EXPECT_EQ(SkinOf(held->object)->ShaderName(), "Custom/Prop") << "its far side doesn't shine through";
    EXPECT_EQ(Row<Blueprint::Fish>(caught->FishRef)->Habitat, River);
    EXPECT_EQ(FishManager::Instance().Count(), 1);
    EXPECT_FALSE(Player()->object->GetInChildren<LineRenderer>()->Enabled());
    // The camera has to be back on the player, within one unit, and no longer on the water.
    EXPECT_LT(Length(GameManager->Scene->CameraController->GetLookAtPos() - Player()->object->WorldPosition()), 1);
    CheckScreen("the catch");

    WaitForText("New!");
    WaitUntilCalm();
    EXPECT_FALSE(IsTextShown("Aquarium"));
    CheckScreen("the result");
    // The net in the main HUD is already marked as new while the result is still open.
    EXPECT_TRUE(Spot("Main HUD Widget/1-FishKeepnet/New").Object());
    Tap("Fishing Result Widget/FilletButton");
    ExpectNothingLeftOfTheCast();
    // One row per fish and grade holds both rewards that are checked below: the fillets for the
    // barn and the crystals from the guidebook.
    auto row = FishingRecords::FindFishGrade(caught->FishRef, caught->FishGrade);
    EXPECT_EQ(MyAvatar().GetStuffCount(fillet), row->StuffReward->Count);
    EXPECT_EQ(MyAvatar().GetStuffCount(plainFloat), 1);
    EXPECT_TRUE(MyAvatar().Keepnet.empty());

    // Read before the first tap on the reward, so that the final comparison covers all three taps
    // together.
    int before = Crystals();
    Tap(Thing(IdentifierType::FishGuidebook));
    WaitUntilCalm();
    CheckScreen("the guidebook");
    // Delays the response by five seconds, long enough to tap twice, close the book, open it again
    // and tap once more.
    service->Fail("FishBookItemRewardCollectReq", Fault::Parse("late:5*1"));
    Tap("Fish Guidebook Widget/Front/Reward/On/Icon");
    Tap("Fish Guidebook Widget/Front/Reward/On/Icon");
    Back();
    Tap(Thing(IdentifierType::FishGuidebook));
    Tap("Fish Guidebook Widget/Front/Reward/On/Icon"); // the first response hasn't arrived yet
    WaitUntilCalm();
    // Three taps pay once. The third comes from a newly opened book, so it isn't enough for the
    // page to remember that it was tapped.
    EXPECT_EQ(Crystals(), before + row->CrystalReward);
    // The guidebook is still open, so the extra taps didn't end in a message that closed it.
    EXPECT_EQ(State(), UIState::GUIView);
    Back();
}

TEST_F(FishingPlay, ASeaFishGoesIntoTheAquarium) {
    StartGrown();
    // The old size is also the index at which the new fish must appear, as additions go to the end
    // of the list.
    size_t before = Tanks().FishList.size();
    float rate = Tanks().FishRewardInfo->FishRewardPerTime;
    const Spot clam = Thing(IdentifierType::Shellfish);
    service->Fail("ShellfishCollectReq", Fault::Parse("late:3*1")); // it arrives when the player has the rod in hand
    Tap(clam);
    Drag(ActionButtonID::WildShellfishGather, clam);
    Back();
    TeleportTo(beach);
    Throw(goldenFloat, sea);
    WaitFor(FISHING_SHAKE);
    CheckScreen("at the sea");
    WaitFor(UIState::FishingResult);
    Tap("Fishing Result Widget/AquariumButton");
    ExpectNothingLeftOfTheCast();
    // Has to be an ASSERT: if the fish is missing, the next line would read past the end of the
    // list.
    ASSERT_EQ(Tanks().FishList.size(), before + 1);
    EXPECT_EQ(Tanks().FishList[before]->Habitat, Sea);
    // Another fish makes the aquarium earn faster, and the client must show the new rate without a
    // new login.
    EXPECT_GT(Tanks().FishRewardInfo->FishRewardPerTime, rate);
}

TEST_F(FishingPlay, AFishGetsAwayAndARefusalEndsTheCast) {
    StartGrown();
    TeleportTo(coveShore);
    service->Fail("FishingReq", Fault::Parse("Success*1"));                     // the response has an empty keepnet
    MyAvatar().FishGuidebookNewFish = MyAvatar().FishGuidebookNewRecord = true; // from the previous catch
    Throw(plainFloat, cove);
    WaitFor(FISHING_CANCEL);
    // A cast without a catch must reset both flags, or the next result would announce a new fish
    // or a record that belongs to an earlier one.
    EXPECT_FALSE(MyAvatar().FishGuidebookNewFish || MyAvatar().FishGuidebookNewRecord);
    WaitUntil("the player says so", [] { return bool(FindInScene("Bubble Widget")); }, 3);
    Play(1);
    CheckScreen("it got away");
    ExpectNothingLeftOfTheCast();

    // This time the service refuses the request instead of granting nothing. The alert appears,
    // and the rod and the marks must go just as they do after an escape.
    service->Fail("FishingReq", Fault::Parse("OverflowStorage*1"));
    Throw(plainFloat, cove);
    WaitUntil("the alert appears", [] { return WidgetManager::Instance().lastWarningMessage == "Alert_StorageFull"; });
    ExpectNothingLeftOfTheCast();
}

TEST_F(FishingPlay, AMissingFloatIsOfferedForCrystals) {
    // No floats are given here, so dropping one on the ring leads to an offer to buy it.
    StartAtLevel(7);
    int before = Crystals();
    TeleportTo(coveShore);
    Tap(cove);
    // Six cells from the cove's centre. No offer may appear, because nothing was cast.
    Drag(Float(plainFloat), GridPos(-10, 28)); // beside the ring
    ExpectNothingLeftOfTheCast();
    Throw(plainFloat, cove);
    WaitUntilCalm();
    // Declining the offer must end the cast as well and cost nothing.
    Back();
    ExpectNothingLeftOfTheCast();
    EXPECT_EQ(Crystals(), before);

    Throw(plainFloat, cove);
    WaitUntilCalm();
    CheckScreen("a float for crystals");
    Tap("CrystalPayment Widget/Buttons/Count");
    Tap("CrystalPayment Widget/Buttons/Count"); // the second tap confirms
    WaitFor(UIState::FishingResult);
    // One float costs one crystal. The two taps on the button count as one purchase, the first
    // merely asking for the second.
    EXPECT_EQ(Crystals(), before - 1);
    WaitUntilCalm();
    Back();
    ExpectNothingLeftOfTheCast();
}

TEST_F(FishingPlay, AtTheWatersEdgeTheRingIsWhereFishHaveRoomToSwim) {
    StartGrown();
    // Pairs of a cell at the water's edge and a place on land five or six cells away from it, one
    // edge along each axis.
    const std::pair<GridPos, GridPos> edges[] = {{{0, 65}, {0, 60}}, {{24, 40}, {18, 40}}};
    for (auto& [edge, shore] : edges) {
        TeleportTo(shore);
        Tap(edge);
        WaitUntilCalm();
        // The ring may have moved away from the tapped cell, so its real place is read before the
        // water around it is checked.
        Vec3 place = ring.Object()->WorldPosition();
        // One unit to each of the four sides must still be water. For a ring at x = 24, that means
        // x = 23 and x = 25, and likewise along z.
        for (Vec3 side : {Vec3{1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, 0, -1}}) EXPECT_TRUE(HabitatAt(place + side));
        Back();
    }
}

TEST_F(FishingPlay, WaterWithoutAPathIsOnlyFishedFromNearby) {
    const GridPos acrossTheRiver{31, 68}, atAClosedBeach{65, 65};
    // A single float serves both casts, which works only if the refused one doesn't use it up.
    StartAtLevel(15, [] { Rules::Gain(plainFloat, 1); });
    TeleportTo(beach);
    Throw(plainFloat, atAClosedBeach);
    WaitForText("I can't get there.");
    ExpectNothingLeftOfTheCast();
    EXPECT_EQ(MyAvatar().GetStuffCount(plainFloat), 1);

    Throw(plainFloat, acrossTheRiver);
    WaitFor(FISHING_HOLD);
    // The beach is 51 cells from this water along x, from -20 to 31. A distance below 15 shows
    // that the player walked closer before casting.
    EXPECT_LT(Length(Fishingrod::Of(Player())->GetCorkPosition() - Player()->object->WorldPosition()), 15);
    CheckScreen("across the river");
    Back();
    ExpectNothingLeftOfTheCast();
}

TEST_F(FishingPlay, CancellingAtAnyMomentLeavesNothingBehind) {
    // At most seven moments times two ways make 14 casts, so 30 floats suffice even if each cast
    // uses one.
    StartGrown([] { Rules::GainEvenIfFull(goldenFloat, 30); });
    auto camera = GameManager->Scene->CameraController;
    // The first way is the player's own decision, the second an interruption from elsewhere: a
    // warp to the place where the player already stands, which changes nothing but the state.
    const Action<> ways[] = {
        [this] { Back(); },
        [] { Player()->WarpTo(Player()->currentPosition); },
    };
    for (auto moment : {TURN, EQUIP, FISHING_CASTING, FISHING_HOLD, FISHING_LOOPING, FISHING_STRIKE, FISHING_NICE})
        for (auto& breakOff : ways) {
            if (&breakOff != ways && !Fishingrod::IsFishing(moment)) continue; // a warp doesn't end the cast yet
            // The ways have no names, so the address tells them apart: the first element is the
            // back key.
            SCOPED_TRACE(Name(moment) + (&breakOff == ways ? " by the back key" : " by a warp"));
            TeleportTo(coveShore);
            Throw(goldenFloat, cove);
            // Read before the awaited moment, so that a zoom made during the cast can be told from
            // the normal one. Breaking off must restore exactly this value.
            float zoomRate = camera->currentSetting.zoomRate.value;
            WaitFor(moment);
            // One step into the new state, so that whatever it sets up on entering is there to be
            // cleaned up.
            Step();
            breakOff();
            if (moment == FISHING_NICE) Play(3);
            ExpectNothingLeftOfTheCast();
            EXPECT_EQ(camera->currentSetting.zoomRate.value, zoomRate);
            // Compares with an empty list: breaking off may not leave any fault behind either.
            EXPECT_EQ(Faults(), Texts());
            // The service may have granted a fish before the cast was broken off. The net is
            // emptied on both sides, or the next tap on the cove would ask about that fish instead
            // of showing the floats.
            RunOnService([] { Rules::Me().FishKeepnet = nullptr; });
            MyAvatar().Keepnet.clear();
        }
}

TEST_F(FishingPlay, AFishWaitsInTheKeepnetIfAJourneyEndsTheCast) {
    StartGrown();
    TeleportTo(coveShore);
    Throw(goldenFloat, cove);
    // At this point the service has already granted the fish, although the client hasn't shown it
    // yet. Leaving now must not lose it.
    WaitFor(FISHING_LOOPING);
    Visit(Rules::Neighbours[0]);
    ExpectNothingLeftOfTheCast();
    EXPECT_FALSE(Spot("Main HUD Widget/MenuBar/New").Object()) << "the keepnet is at home";
    Visit(player);
    OpenKeepnetAtTheCove();
    WaitForText(L10N(Row<Blueprint::Fish>(MyAvatar().Keepnet[0]->FishRef))->ExtName);
    Back();
}

TEST_F(FishingPlay, SchoolsSwimByAndScatterFromATap) {
    StartAtLevel(7);
    auto& wild = WildFishManager::Instance();
    // Schools come by themselves over time, so this allows up to 16 seconds for at least six fish.
    WaitUntil("schools of fish appear", [&] { return wild.Ctrls.Count() >= 6; }, 16);
    // Clears the waters, so that the counts below depend on one school that is spawned on purpose.
    wild.UnloadTown(false);

    auto school = wild.SpawnFlock(Sea);
    int count = wild.Ctrls.Count();
    // While a school is in the sea, a further attempt must add nothing.
    wild.TryGenerateFishFlock(Sea);
    EXPECT_EQ(wild.Ctrls.Count(), count);
    // Puts the school at 60 percent of its path, which leaves it enough of the way to swim during
    // the checks.
    school->PathIterator.SetOffsetPercent(0.6f);
    Vec3 before = school->PathIterator.GetPosition();
    TeleportTo(GridPos(Vec2{before.x, 63}));
    Play(1.5f);
    Vec3 now = school->PathIterator.GetPosition();
    // Two units in 1.5 seconds, about 1.3 per second, with some tolerance for curves in the path.
    EXPECT_NEAR(Length(now - before), 2, 0.3f);
    CheckScreen("a school");

    // Just out of reach at 10.1 units. The 2.5 seconds that follow are longer than a frightened
    // school needs to vanish, so an unchanged count means that it wasn't disturbed.
    wild.Dismiss(now + Vec3{0, 0, 10.1f});
    Play(2.5f);
    EXPECT_EQ(wild.Ctrls.Count(), count);
    Tap(GridPos(Vec2{now.x, 67}), /*times=*/1); // the fish are gone two seconds later
    Play(1.8f);
    // After 1.8 of the two seconds the fish are almost transparent but still exist. At 2.5 seconds
    // they must have been removed.
    EXPECT_LT(SkinOf(GameManager->Scene->FishGroup->Children().back())->GetColor(Material::MainColor).a, 0.05f);
    Play(0.7f);
    EXPECT_EQ(wild.Ctrls.Count(), 0);
    Back();
}

// ---- the keepnet and the guidebook

TEST_F(FishingPlay, AFullBarnAndAFullTankKeepTheFishInTheNet) {
    StartGrown([] {
        KeepSnapper();
        Rules::Me().Barn->BarnCapacity = Rules::Me().Barn->TypeCount + 2; // one too few for the fish's three fillets
        auto fishes = Rules::MyTown().Aquarium->FishList;
        // Two more snappers bring the sea tank to its limit of eight, which the list shows as
        // "8/8" further down.
        for (int no : {101, 102}) Rules::Add(fishes, Rules::Make<Orvo::Fish>(no, snapper, 1000, 1, Sea));
    });
    OpenKeepnetAtTheCove();
    Choose("Fishing Result Widget/Guidebook");
    WaitForText("A reward for each size");
    Back(); // to the fish
    Tap("Fishing Result Widget/FilletButton");
    WaitUntilCalm();
    EXPECT_TRUE(WidgetManager::Instance().IsActive("Storage Full Widget"));
    CheckScreen("the barn is full");
    Back();
    Tap("Fishing Result Widget/AquariumButton");
    WaitForText("That tank is full");
    // Neither the full barn nor the full tank may cost the player the fish.
    EXPECT_EQ(MyAvatar().Keepnet.size(), 1u);
    WaitUntilCalm();
    CheckScreen("the tank is full");
    EXPECT_FALSE(Spot("Fishing Message Widget/River").Object()) << "it is a sea fish";

    // Agreeing leads to the list of the full tank, where room can be made by releasing a fish.
    Tap("Fishing Message Widget/Yes");
    WaitForText("8/8");
    Tap("Aquarium Widget/List/0/Button");
    WaitUntilCalm();
    CheckScreen("releasing one");
    Tap("Aquarium Release Widget/Release");
    WaitForText("7/8");
    WaitUntilCalm();
    Back();
    WaitUntilCalm();
    service->Fail("AquariumFishAddReq", Fault::Parse("late:3*1"));
    // Each round plays half a second, far less than the delay of three. The fish stays in the net
    // until the response arrives, and putting it into the tank again must not add it twice.
    for (int impatient = 0; impatient < 2; ++impatient) {
        Tap("Main HUD Widget/MenuBar");
        Tap("Main HUD Widget/1-FishKeepnet");
        Tap("Fishing Result Widget/AquariumButton");
        Play(0.5f);
        EXPECT_EQ(MyAvatar().Keepnet.size(), 1u);
    }
    // Opens the net once more with the request already sent. After the response there is nothing
    // left to offer, so the screen must be gone as well.
    Tap("Main HUD Widget/MenuBar");
    Tap("Main HUD Widget/1-FishKeepnet");
    WaitUntilCalm();
    EXPECT_TRUE(MyAvatar().Keepnet.empty());
    EXPECT_EQ(State(), UIState::Normal) << "the net doesn't offer a fish that is already in the aquarium";
    EXPECT_FALSE(Spot("Main HUD Widget/1-FishKeepnet").Object());

    // The capacity was two above the number of items in the barn and is now three above it,
    // exactly the fillets of this fish.
    RunOnService([] {
        KeepSnapper();
        ++Rules::Me().Barn->BarnCapacity;
    });
    // The changes were made on the service only, and the client learns of them by logging in.
    LogInAgain();
    OpenKeepnetAtTheCove();
    Choose("Fishing Result Widget/FilletButton");
    EXPECT_TRUE(MyAvatar().Keepnet.empty()) << "there is room for exactly the three fillets";
}

TEST_F(FishingPlay, TheGuidebookOpensAtItsLevelAndItsPagesTurn) {
    StartAtLevel(6);
    const Spot stand = Thing(IdentifierType::FishGuidebook);
    TeleportTo(coveShore);
    Tap(stand);
    WaitForText("Fish Guidebook");
    // At level 6 the tap answers with a text, and the book stays closed.
    EXPECT_EQ(State(), UIState::Normal);
    RunOnService([] {
        SetLevel(7);
        // A carp in the book gives the first page a reward to collect, without having to catch
        // one.
        Rules::Add(Rules::MyTown().FishBook->FishBookItemList, Rules::Make<Orvo::FishBookItem>(carp, 500));
    });
    LogInAgain();
    Tap(stand);
    WaitForText("Carp");
    auto leaves = FindInScene(FishGuidebookWidget::Id)->GetAllInChildren<FishGuidebookPageSlot>();
    auto hasPicture = [](Ptr<FishGuidebookPageSlot> leaf) {
        // A leaf counts as loaded once its picture has a texture.
        return bool(leaf->object->Find("Back/Content/Active/Icon")->Get<TextureView>()->texture);
    };
    EXPECT_EQ(std::ranges::count_if(leaves, hasPicture), 2) << "any more would delay the first opening";
    const Spot stamp = "Fish Guidebook Widget/Front/Reward/On/Stamp";
    EXPECT_FALSE(stamp.Object());
    // Sent directly and not by a tap on the page, so the open page has to notice the change in the
    // data by itself.
    NetworkHelper::SendFishGuideBookRewardCollect(carp, /*grade=*/1, {});
    WaitUntil("the open page is updated after the response", [&] { return bool(stamp.Object()); }, 3);
    EXPECT_FALSE(Spot("Fish Guidebook Widget/Prev").Object());
    // Pages turn by dragging as well as with the buttons. The order is Carp, Perch, Trout: the
    // drag leads to Perch, "Next" to Trout and "Prev" back to Perch.
    Drag("Fish Guidebook Widget/Front/Paper", "Fish Guidebook Widget/Back/Paper");
    Play(1);
    EXPECT_TRUE(IsTextShown("Perch") && !IsTextShown("Carp"));
    Tap("Fish Guidebook Widget/Next");
    Play(1);
    EXPECT_TRUE(IsTextShown("Trout"));
    Tap("Fish Guidebook Widget/Prev");
    Play(1);
    EXPECT_TRUE(IsTextShown("Perch") && !IsTextShown("Trout"));
    Tap("Fish Guidebook Widget/Close");
}

// ---- the aquarium

TEST_F(FishingPlay, TheAquariumIsBuiltMovedAndUpgraded) {
    constexpr int firstGrade = 801;
    const GridPos lawn{-24, 16}, beside{-22, 16};
    StartAtLevel(14, [] { Rules::Earn(Rules::Coin, 9000); });
    // Taken before the building is placed. The later comparisons thus also show that the first
    // grade costs neither coins nor crystals.
    int coins = Coins(), crystals = Crystals();
    PlaceFromCatalogue(CatalogueTab::Building, firstGrade, lawn);
    auto model = Data().GetBuilding<AquariumData>();
    ASSERT_TRUE(model && model->IsWaitForBuild());
    CheckScreen("the scaffold");
    // Building takes no longer than ten minutes, so the next tap finds it finished and completes
    // it.
    SkipTime(Minutes(10));
    Play(1);
    Tap(aquarium);
    Tap("Tutorial Guide Widget/Skip");
    WaitUntilCalm();
    EXPECT_EQ(model->BuildingState, Orvo::AquariumState::Normal);
    Play(5);
    CheckScreen("the first grade");

    Press(aquarium);
    // Holding the finger down for a second lifts the building. A short tap would select it
    // instead.
    Play(1);
    MoveFingerTo(beside);
    Release();
    Tap("MoveOutdoor Widget/Place");
    WaitUntilCalm();
    EXPECT_NE(model->LocalGridPos, lawn);

    Tap(aquarium);
    Tap(ActionButtonID::BuildingUpgrade);
    WaitUntilCalm();
    CheckScreen("the next grade");
    Tap("Building Upgrade Widget/Child/Button");
    Tap("Building Upgrade Widget/Requirement/Button");
    WaitUntilCalm();
    // The 9000 coins earned at the start pay for the upgrade alone.
    EXPECT_EQ(Coins(), coins - 9000);
    EXPECT_TRUE(model->IsWaitForBuild());
    Play(3);
    Tap(aquarium);
    WaitUntilCalm();
    CheckScreen("being upgraded");
    Tap("UnderConstruction Widget/Button");
    Tap("UnderConstruction Widget/Button"); // the second tap confirms
    WaitUntilCalm();
    // Finishing the upgrade at once costs eight crystals for the two taps together.
    EXPECT_EQ(Crystals(), crystals - 8);
    EXPECT_EQ(Tanks().BuildingInteriorRef->Grade, 2);
    Play(5);
    CheckScreen("the second grade");
    EXPECT_EQ(Faults(), Texts());
    // Loads everything again, so that the moved and upgraded building must also come back from
    // what the service has kept.
    LogInAgain();
}

TEST_F(FishingPlay, TheOwnerWatchesTheFishAndVisitorsPay) {
    StartGrown();
    // Handled by the service as if the neighbour had sent it, so the owner finds a fed tank
    // without having fed it.
    service->HandleRequestFrom(Rules::Neighbours[0], player, *Rules::Make<Orvo::AquariumFishFeedReq>(Sea));
    WaitUntil("the friend has fed them", [] { return bool(Tanks().HelperOf(Sea)); });
    WildFishManager::Instance().SpawnFlock(Sea);
    // Remembered from outdoors: wild fish are hidden while the player is inside and must be
    // visible again after leaving.
    Ptr<SceneObject> wildFish = GameManager->Scene->FishGroup->Children().back();
    EnterAquarium();
    EXPECT_FALSE(wildFish->Active());
    auto& swimmers = AquaFishManager::Instance().Ctrls;
    ASSERT_EQ(size_t(swimmers.Count()), Tanks().FishList.size());
    CheckScreen("inside");

    // The amount owed is fixed before the first visitor is tapped, because each payment reduces
    // it.
    int owed = Tanks().CoinsEarned(), before = Coins();
    for (auto& visitor : Tanks().VisitorList) {
        if (visitor->Coin == 0) continue; // tapping this visitor would begin a talk
        Tap(Thing(IdentifierType::Npc, visitor->NpcRef->ID));
        WaitUntilCalm();
    }
    EXPECT_EQ(Coins(), before + owed);
    const Spot visitor = Thing(IdentifierType::Npc, Tanks().VisitorList[0]->NpcRef->ID);
    WaitUntil("the visitor looks around",
        [&] { return visitor.Object()->Get<CharacterBase>()->IsInState({E_CHARACTER_STATE::PLAY_ANIM}); });
    // Selects the visitor directly. This one has already paid, so the result is a talk and no
    // second payment.
    UIManager::Instance().SelectTarget(visitor.Object());
    WaitUntil("they talk", [] { return State() == UIState::Dialog; });
    Play(1);
    CheckScreen("a visitor who has paid");
    Back();
    WaitUntilCalm();
    EXPECT_EQ(Coins(), before + owed);

    service->Fail("AquariumFishFeedRewardCollectReq", Fault::Parse("late:1*1"));
    // The second tap comes before the response to the first and must not collect the same thanks
    // again.
    for (int impatient = 0; impatient < 2; ++impatient) Tap(Tank(Sea));
    WaitUntilCalm();
    EXPECT_FALSE(Tanks().HelperOf(Sea));
    // The same tap now has another effect: with no helper left to thank, it opens the view of the
    // tank.
    Tap(Tank(Sea));
    EXPECT_EQ(State(), UIState::WaterTank);
    for (auto& fish : Tanks().FishList) {
        // The swimming objects are registered under the fish's number, so each entry of the list
        // can be followed to its own swimmer.
        auto swimmer = swimmers.GetOrNull({IdentifierType::AquaFish, fish->FishNo})->GetSceneObject();
        Vec3 from = swimmer->WorldPosition();
        WaitUntil("the fish swims", [&] { return swimmer->WorldPosition() != from; }, 3);
        Bounds tank = Tank(fish->Habitat).Object()->Get<BoxCollider>()->WorldBounds();
        Vec3 at = swimmer->WorldPosition();
        // Checks width and height only; the depth of the swimmer isn't compared.
        EXPECT_TRUE(at.x > tank.min.x && at.x < tank.max.x && at.y > tank.min.y && at.y < tank.max.y);
    }
    EXPECT_FALSE(FindInScene("Bubble Widget"));
    CheckScreen("the sea tank");
    Back();

    Tap(Thing(IdentifierType::AquariumTool));
    Tap(Labelled("Sea"));
    WaitForText("Sardine");
    WaitUntilCalm();
    CheckScreen("the list");
    Tap("Aquarium Widget/List/0/Button");
    Tap("Aquarium Release Widget/Release");
    WaitUntilCalm();
    EXPECT_FALSE(IsTextShown("Sardine"));
    EXPECT_EQ(size_t(swimmers.Count()), Tanks().FishList.size());
    const size_t swimming = Tanks().FishList.size();
    // The first release is delayed by three seconds, so the list still has both fish when the
    // question about the second one opens.
    service->Fail("AquariumFishRemoveReq", Fault::Parse("late:3*1"));
    Tap("Aquarium Widget/List/0/Button");
    Tap("Aquarium Release Widget/Release");
    Back();
    Tap("Aquarium Widget/List/1/Button");
    // When the first fish goes, the entries move up and the second is no longer at index 1. The
    // open question must still mean the fish it was opened for.
    WaitUntil("the first of them is released", [=] { return Tanks().FishList.size() < swimming; });
    Play(1);
    Tap("Aquarium Release Widget/Release"); // the question about the second fish is still open
    WaitUntilCalm();
    // Two different fish are gone. Releasing by position, or the same fish twice, would miss this
    // number.
    EXPECT_EQ(Tanks().FishList.size(), swimming - 2);
    Back();
    Tap(Thing(IdentifierType::Warp));
    WaitUntilCalm();
    EXPECT_EQ(swimmers.Count(), 0);
    EXPECT_TRUE(wildFish->Active());
}

TEST_F(FishingPlay, VisitorsPayOnceIfThePlayerLogsInInsideTheAquarium) {
    StartGrown();
    EnterAquarium();
    const int owed = Tanks().CoinsEarned(), before = Coins();
    // The first round collects, the second finds that all have paid. The amount owed was taken
    // before both, so the same total is expected after each.
    for (bool isPaid : {false, true}) {
        LogInAgain();
        // The login must lead back into the room, since the visitors can only be looked up there.
        ASSERT_FALSE(Data().IsOutdoor());
        int shown = 0;
        for (auto& visitor : Tanks().VisitorList) {
            const Spot person = Thing(IdentifierType::Npc, visitor->NpcRef->ID);
            ASSERT_TRUE(person.Object());
            if (visitor->Coin == 0) continue;
            Tap(Beside(person, "_RewardCoin"));
            WaitUntilCalm();
            ++shown;
        }
        // At least one visitor has a coin in the first round, and none in the second.
        EXPECT_EQ(shown == 0, isPaid);
        EXPECT_EQ(Coins(), before + owed);
    }
}

TEST_F(FishingPlay, RefusedAquariumRequestsCostNothingAndLeaveItUnlocked) {
    // Puts coins in the till, so that the tap on the building tries to collect them and doesn't
    // just select it.
    StartGrown([] { Rules::MyTown().Aquarium->FishRewardInfo->RemainFishReward = 2000; });
    int coins = Coins();
    service->Fail("AquariumFishRewardCollectReq", Fault::Parse("BadTownPermit*1"));
    Tap(aquarium);
    WaitUntilCalm();
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "HudDailyGift_Limit");
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(Faults(), Texts());

    RunOnService([] {
        // Turns the finished aquarium into one that still needs an hour, to have something to
        // complete for crystals.
        Rules::MyTown().Aquarium->State = Orvo::AquariumState::WaitForBuild;
        Rules::MyTown().Aquarium->BuildAt = Rules::Now() + Hours(1);
    });
    LogInAgain();
    service->Fail("AquariumCompleteNowReq", Fault::Parse("UnderflowCrystal*1"));
    Tap(aquarium);
    Tap("UnderConstruction Widget/Button");
    Tap("UnderConstruction Widget/Button"); // the second tap confirms
    // The refusal for lack of crystals opens the shop. After closing it, the building must still
    // be waiting.
    Choose("Multi Shop Widget/Close");
    EXPECT_TRUE(Data().GetBuilding<AquariumData>()->IsWaitForBuild());
}

TEST_F(FishingPlay, AFullTillIsEmptiedWithOneTap) {
    StartGrown();
    int before = Coins();
    ASSERT_FALSE(FindInScene("ICON_3D_Coin"));
    // A whole day fills the till up to its limit, and the coin above the building appears.
    SkipTime(Hours(24));
    ASSERT_TRUE(FindInScene("ICON_3D_Coin"));
    Enter(Thing(IdentifierType::House));
    EXPECT_FALSE(FindInScene("ICON_3D_Coin")) << "the coin stays outside";
    Choose(Thing(IdentifierType::Warp));
    // Holding the coin moves the building just as holding the building does. After cancelling, a
    // short tap on the coin must still collect.
    PickUp("ICON_3D_Coin"); // lifts the aquarium
    Release();
    Tap("MoveOutdoor Widget/Cancel");
    Tap("ICON_3D_Coin");
    WaitUntilCalm();
    // The payout is the limit of this grade, not what a day would have earned without one.
    EXPECT_EQ(Coins(), before + Tanks().BuildingInteriorRef->CoinLimit);
    EXPECT_FALSE(FindInScene("ICON_3D_Coin"));
}

TEST_F(FishingPlay, AVisitorFeedsANeighboursFishUntilTheFoodRunsOut) {
    StartGrown([] {
        // A single portion: the river tank uses it up, so the sea tank must be refused.
        Rules::FishFeed().count = 1;
        Rules::FishFeed().updatedAt = Rules::Now();
    });
    LockStorage->Keepnet->TryLock(); // like a request whose response is discarded when the player leaves the town
    Visit(Rules::Neighbours[2]);
    EnterAquarium();
    int hearts = MyAvatar().Money->Heart();
    CheckScreen("hungry fish");
    service->Fail("AquariumFishFeedReq", Fault::Parse("late:3*1"));
    Tap(Tank(River, "Feed"));
    // The delay is three seconds, so the second tap comes while the first request is still open.
    Play(2);
    Tap(Tank(River, "Feed"));
    WaitUntilCalm();
    EXPECT_EQ(Tanks().HelperOf(River)->AvatarID, player);
    // Two hearts for one feeding. Had the impatient tap counted as well, the hearts would differ.
    EXPECT_EQ(MyAvatar().Money->Heart(), hearts + 2);
    EXPECT_EQ(MyAvatar().AquariumFeed->AquariumFishFeedCount, 0);
    WaitUntil("the tin is gone", [] { return !Tank(River, "Feed").Object()->Active(); }, 5);
    Tap(Tank(Sea, "Feed"));
    WaitForText("You are out of fish food");
    EXPECT_FALSE(Tanks().HelperOf(Sea));
    Visit(player);
    // The day passes at home, so the neighbour's tank must be found hungry through the data of a
    // new visit.
    SkipTime(Days(1));
    Visit(Rules::Neighbours[2]);
    EXPECT_FALSE(Tanks().HelperOf(River)) << "the fish are always hungry when a visitor arrives";
    EXPECT_TRUE(FindInScene("FX_Aquarium_FeedsA01")) << "the owner's full till would hide it";
}
