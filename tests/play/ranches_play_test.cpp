// Ranches and their animals, wild animals, new land and further towns, played with the finger.
#include "characters/players/player_character.h"
#include "core/config/game_config.h"
#include "core/quality/quality_controller.h"
#include "engine/audio/audio_source.h"
#include "engine/input/input.h"
#include "engine/object/scene.h"
#include "engine/physics/collider.h"
#include "engine/render/renderer.h"
#include "engine/render/screen.h"
#include "engine/ui/ui_root.h"
#include "foundation/math/math_functions.h"
#include "logged_events.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/ranch.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/avatar/avatar_money_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/production/wildlife_data.h"
#include "state/session/player_local_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/animal_controller.h"
#include "world/creatures/animal_manager.h"
#include "world/creatures/creature_manager.h"
#include "world/effects/tip_icon_manager.h"
#include "world/objects/identity.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"
#include "world/sites/site_manager.h"
#include "world/traits/model_traits.h"
#include <set>

// Holds the animals of the client against those of the service: number, ranch, kind and the time
// at which the product is ready. Both calls must name these in the same order. The client refers
// to the row of the kind and the service to its number, hence the ID on one side only.
AUDIT(Livestock) {
    auto& data = DataManager::Instance();
    for (auto& [key, animal] : data.Livestocks)
        audit.AddClientValues(
            "livestock", animal->AnimalNo, animal->RanchNo, animal->LivestockRef->ID, animal->ProduceAt.ticks);
    for (auto& ranch : Rules::Town().RanchList)
        for (auto& animal : ranch->LivestockList)
            audit.AddServiceValues(
                "livestock", animal->LivestockNo, animal->RanchNo, animal->LivestockRef, animal->ProduceAt.ticks);
    // A lock that remains after a refused or cancelled action would keep the animal from reacting
    // to later taps.
    for (auto& animal : LivestockManager::Instance().Ctrls) audit.CheckUnlocked("an animal", animal);
}

// Compares the opened land, the areas and the wild animals of both sides. For sites and areas only
// their presence counts, so each comes with a constant true as its value.
AUDIT(LandAndWildAnimals) {
    auto& data = DataManager::Instance();
    auto& town = Rules::Town();
    for (int32_t slot : data.Town->OpenedSiteIDs) audit.AddClientValues("opened site", slot, true);
    for (int32_t slot : town.SiteList) audit.AddServiceValues("opened site", slot, true);
    for (auto& area : data.Town->OpenedTownRefs) audit.AddClientValues("area", area->ID, true);
    for (int32_t area : town.TownRefList) audit.AddServiceValues("area", area, true);
    for (auto& [no, animal] : data.Animals) audit.AddClientValues("wild animal", no, animal->AnimalRef->ID);
    for (auto& animal : town.AnimalList) audit.AddServiceValues("wild animal", animal->AnimalNo, animal->AnimalRef);
    audit.CheckAllUnlocked("site", data.Sites);
    audit.CheckAllUnlocked("wild animal", AnimalManager::Instance().Ctrls);
}

namespace {
// The fixture for ranches, wild animals, land and towns. Its helpers look ranches and animals up
// again on each call, so a test can go on using them after a response or a login has replaced the
// objects.
class RanchesPlay : public PlayTest {
protected:
    // The values without a number follow the one before: HenYard is 1007, CowPasture 1008 and Cow
    // 5955.
    enum Rows { PigPen = 1006, HenYard, CowPasture, Hen = 5954, Cow, FirstSite = 1013, SiteForPoints = 1001 };
    // Counted on in the same way: Egg is 20112 and Saw 21108.
    enum Goods { Milk = 20111, Egg, ChickenFeed = 20119, CowFeed = 20122, Shovel = 21107, Saw };
    const GridPos farmyard{-23, 15};
    const Spot place = "MoveOutdoor Widget/Place", closeCatalogue = "PropSelect Widget/Close";

    static int Coins() { return MyAvatar().Money->Coin(); }
    static int Crystals() { return MyAvatar().Money->Crystal(); }
    // Searches by kind and gives null if the town has none, which tests use to see that a ranch is
    // gone. In a town with two ranches of a kind it returns just one of them.
    static Ref<RanchController> RanchOf(Rows row) { return RanchManager::Instance().FindByRefID(row); }
    static Spot Ranch(Rows row) { return Thing(IdentifierType::Ranch, row); }
    // The animals of a ranch in the order of its data. An animal's number is looked up together
    // with that of its ranch. The ranch must exist.
    static std::vector<Ref<LivestockController>> AnimalsOf(Rows ranch) {
        std::vector<Ref<LivestockController>> animals;
        for (int16_t no : RanchOf(ranch)->Data->Livestocks)
            animals.push_back(LivestockManager::Instance().Find(RanchOf(ranch)->ID().No, no));
        return animals;
    }
    static std::string StatesOf(Rows ranch) { // a letter for each animal: Hungry, Idle or walking, Produced
        std::string states;
        for (auto& animal : AnimalsOf(ranch)) {
            auto state = animal->Object->GetCurrentState();
            // Takes the first letter of the state's name. An animal that walks counts as idle,
            // because it switches between the two by itself and a comparison would otherwise
            // depend on the moment. "HIPP" means one hungry, one waiting and two with a product.
            states += state == E_LIVESTOCK_STATE::WALK ? 'I' : Name(state)[0];
        }
        return states;
    }
    // True if the animals of the ranch are shown and keep 0.9 from the edges of its cells. With
    // cells from 10 to 18, x must lie between 10.9 and 17.1. The y of the grid is the z of the
    // world. For a ranch without animals it is true as well.
    static bool AreWithinFence(Rows ranch) {
        GridRect pen = RanchOf(ranch)->Placement.Cells();
        return std::ranges::all_of(AnimalsOf(ranch), [&](auto& animal) {
            Vec3 at = animal->GetSceneObject()->WorldPosition();
            return animal->Object->On() && at.x > float(pen.xMin) + 0.9f && at.x < float(pen.xMax) - 0.9f &&
                   at.z > float(pen.yMin) + 0.9f && at.z < float(pen.yMax) - 0.9f;
        });
    }

    // Compares each pair of animals. With fewer than two it returns the 100 it starts from, so a
    // test has to make sure that there are enough.
    static float LeastDistance(Rows ranch) { // from one animal to the next
        float least = 100;
        auto animals = AnimalsOf(ranch);
        for (auto& one : animals)
            for (auto& other : animals)
                if (one != other)
                    least = std::min(least, Length(one->Object->currentPosition - other->Object->currentPosition));
        return least;
    }

    // Looks for a source that still holds the clip, whether or not it is audible. It must be asked
    // soon after the sound, before the source is gone or has another clip.
    static bool HasSounded(const std::string& sound) { // a moment ago
        for (auto& root : Scene::Roots())
            for (auto& source : root->GetAllInChildren<AudioSource>())
                if (source->clip && source->clip->name == sound) return true;
        return false;
    }

    // Places what the player has in hand. When animals are bought, the next one is in hand
    // afterwards, so calling this again buys another.
    void Confirm() {
        Tap(place);
        WaitUntilCalm();
    }
    // Leaves the catalogue open. The caller closes it before it taps things in the town.
    void Buy(Rows row) {
        DragFromCatalogue(CatalogueTab::Ranch, row, farmyard);
        Confirm();
    }
    // Holds the finger down long enough to lift the ranch and doesn't let go. The caller moves the
    // finger or calls Release.
    void PickUp(Rows ranch) {
        Press(Ranch(ranch));
        Play(1);
    }
    // The ranch must have been dragged to another cell before, because a changed position is what
    // shows that the response has arrived.
    void PickUpAgainBeforeTheResponse(Rows ranch) { // the response arrives while the player is holding the ranch
        const GridPos before = RanchOf(ranch)->Data->GridPos;
        service->Fail("RanchMoveReq", Fault::Parse("late:3*1"));
        Tap(place);
        PickUp(ranch);
        // Checks that the response is really still on its way, without which the rest would prove
        // nothing. A failure here ends only this helper, and the test goes on after the call.
        ASSERT_EQ(RanchOf(ranch)->Data->GridPos, before);
        WaitUntil("the ranch has moved", [=] { return RanchOf(ranch)->Data->GridPos != before; });
    }
    // Opens the menu of the ranch and draws one of its buttons across the animals in a single
    // stroke, which is how they are fed or their products are gathered.
    void DragOverAnimals(ActionButtonID button, Rows ranch) {
        Tap(Ranch(ranch));
        std::vector<Spot> way;
        for (auto& animal : AnimalsOf(ranch)) way.push_back(animal->GetSceneObject());
        Drag(button, way);
        WaitUntilCalm();
    }
    // Spends whatever is there and then adds the wanted number. With 7 owned and 2 wanted, 7 are
    // spent and 2 gained.
    static void HaveOnly(Goods goods, int count) { // call this on the service
        Rules::Spend(goods, Rules::OwnedCount(Rules::Stock::Stuff, goods));
        Rules::Gain(goods, count);
    }
    // An animal without a time for its product counts as hungry.
    static void MakeAllHungry() {
        for (auto& ranch : Rules::MyTown().RanchList)
            for (auto& animal : ranch->LivestockList) animal->ProduceAt = {};
    }
};
}

// ---- ranches

TEST_F(RanchesPlay, ANewcomerBuysAPastureAndCowsAndGetsTheFirstMilk) {
    // One portion for each of the three cows that are bought below, so that feeding them leaves
    // none.
    Start([] { Rules::Gain(CowFeed, 3); });
    int coins = Coins();
    DragFromCatalogue(CatalogueTab::Ranch, Cow, farmyard);
    WaitForText("It needs a Cow Pasture");
    CheckScreen("a cow without a home");
    Tap("MoveOutdoor Widget/Cancel");
    Buy(CowPasture);
    WaitUntil("the pasture stands", [] { return bool(RanchOf(CowPasture)->Object); });
    DragFromCatalogue(CatalogueTab::Ranch, Cow, farmyard);
    CheckScreen("placing a cow");
    const float floor =
        Beside(RanchOf(CowPasture)->GetSceneObject(), "Floor").Object()->Get<Renderer>()->WorldBounds().max.y;
    // The grid is drawn above the top of the floor, which is measured on the pasture that now
    // stands.
    EXPECT_GT(Spot("FX_RanchRegionGrid").Object()->WorldPosition().y, floor) << "the floor would hide the cells";
    // Each confirmation buys a cow and puts the next one in hand. The fourth is never paid for.
    for (int i = 0; i < 3; ++i) Confirm();
    CheckScreen("the next one in hand");
    EXPECT_GT(LeastDistance(CowPasture), 2);
    EXPECT_TRUE(HasSounded("3D-Ranch-Cow-Select"));
    Tap("MoveOutdoor Widget/Cancel");
    Tap(closeCatalogue);
    // 50 for the pasture and 20 for each of three cows make 110.
    EXPECT_EQ(Coins(), coins - 50 - 3 * 20);
    EXPECT_EQ(LivestockManager::Instance().Ctrls.size(), 3u) << "the one in hand has gone";
    EXPECT_EQ(StatesOf(CowPasture), "HHH");

    Tap(AnimalsOf(CowPasture)[0]->GetSceneObject());
    WaitForText("3 / 5");
    WaitUntilCalm();
    CheckScreen("hungry cows");
    Back();
    DragOverAnimals(ActionButtonID::RanchFeed, CowPasture);
    EXPECT_EQ(StatesOf(CowPasture), "III");
    EXPECT_EQ(MyAvatar().GetStuffCount(CowFeed), 0);
    Tap(Ranch(CowPasture));
    WaitForText("Free");
    Choose("Target Action Widget/Crystal"); // free, so no second tap is needed
    // The crystal ends the wait of a single cow, and the others go on waiting.
    EXPECT_EQ(std::ranges::count(StatesOf(CowPasture), 'P'), 1);
    Back();

    // Enough for the two cows that weren't hurried.
    SkipTime(Minutes(1));
    EXPECT_EQ(StatesOf(CowPasture), "PPP");
    CheckScreen("full churns");
    DragOverAnimals(ActionButtonID::RanchGather, CowPasture);
    EXPECT_EQ(MyAvatar().GetStuffCount(Milk), 3);
    // The states change only after the gathering has been shown, so the test allows a few seconds.
    WaitUntil("the cows are hungry again", [] { return StatesOf(CowPasture) == "HHH"; }, /*seconds=*/3);
}

// Both pastures are placed before any cow is bought. The cows then have to spread over them
// without a new drag from the catalogue.
TEST_F(RanchesPlay, PlacingCowsContinuesInTheNextPastureWhenOneIsFull) {
    StartAtLevel(9, [] { Rules::Earn(Rules::Coin, 5000); });
    for (GridPos place : {farmyard, GridPos{farmyard.gridX, farmyard.gridY + 12}})
        PlaceFromCatalogue(CatalogueTab::Ranch, CowPasture, place);
    // Long enough to finish the building, though a ranch that is built still waits for the
    // player's tap.
    SkipTime(Minutes(5));
    auto isBuilt = [](auto& ranch) { return ranch->Data->IsWaitForBuildComplete(); };
    Choose(RanchManager::Instance().Find(isBuilt)->ID());
    DragFromCatalogue(CatalogueTab::Ranch, Cow, farmyard);
    // Six cows are more than one pasture takes, so the placing has to go on in the other one.
    for (int i = 0; i < 6; ++i) Confirm();
    CheckScreen("the second pasture");
    EXPECT_TRUE(Labelled("120").Object()) << "its cows cost more";
    Tap("MoveOutdoor Widget/Cancel");
    Tap(closeCatalogue);
    for (auto& [no, ranch] : RanchManager::Instance().Ctrls) EXPECT_GE(ranch->Data->Livestocks.size(), 1u);
}

TEST_F(RanchesPlay, APlayerInsideAFenceClimbsOut) {
    Start();
    PlaceFromCatalogue(CatalogueTab::Ranch, CowPasture, farmyard);
    // Puts the player on the cell where the pasture was placed, and so inside its fence.
    TeleportTo(farmyard); // like a visitor around whom the host has built it
    const GridPos outside{-16, 20};
    Tap(outside);
    // The time limit leaves room for the climb but ends the wait if the player remains caught.
    WaitUntil("the player is outside", [&] { return DistanceTo(outside) < 1; }, /*seconds=*/8);
}

// Follows a hen yard through its building: no hens may move in, it can be moved meanwhile, and it
// is complete only once the service has agreed.
TEST_F(RanchesPlay, AHenYardTakesNoHensUntilItIsBuilt) {
    StartAtLevel(4);
    Buy(HenYard);
    EXPECT_TRUE(HasSounded("3D-Construction-Select"));
    // Asks the rule directly, for the single cell of the farmyard: x from -23 to -23 and y from 15
    // to 15. The same question is repeated when the yard is complete.
    EXPECT_FALSE(PlaceableKind::Of(IdentifierType::Livestock)->Fits(Hen, {-23, -23, 15, 15}));
    Tap(closeCatalogue);
    Tap(Ranch(HenYard));
    WaitForText("Hen Yard");
    WaitUntilCalm();
    CheckScreen("being built");
    Back();
    PickUp(HenYard);
    // One cell is enough. The helper below recognises the response by the changed position.
    MoveFingerTo(GridPos{farmyard.gridX, farmyard.gridY + 1});
    Release();
    PickUpAgainBeforeTheResponse(HenYard);
    EXPECT_TRUE(RanchOf(HenYard)->GetLemurs().empty()) << "nobody can build what the player is carrying";
    Release();
    Confirm();
    EXPECT_FALSE(RanchOf(HenYard)->GetLemurs().empty()) << "the builders have come along";

    SkipTime(Minutes(1));
    // The refusal meets only the first request, so the second tap further down can complete the
    // yard.
    service->Fail("RanchCompleteReq", Fault::Parse("BadBuildTime*1"));
    Tap(Ranch(HenYard));
    WaitUntilCalm();
    EXPECT_EQ(TakeErrors().size(), 1u);
    // Builds the model again from the data. If the refused request had already changed the state,
    // the scaffold would disappear here.
    RanchOf(HenYard)->ChangeRanchObject();
    EXPECT_TRUE(RanchOf(HenYard)->Object->ShowsScaffold()) << "the refusal has completed nothing";
    Tap(Ranch(HenYard));
    WaitUntilCalm();
    EXPECT_EQ(RanchOf(HenYard)->Object->GetModelName(), "HenYard");
    EXPECT_TRUE(PlaceableKind::Of(IdentifierType::Livestock)->Fits(Hen, {-23, -23, 15, 15}));
    // A yard that is complete takes its own kind of animal and no other.
    EXPECT_FALSE(PlaceableKind::Of(IdentifierType::Livestock)->Fits(Cow, {-23, -23, 15, 15}));
    Tap(Ranch(HenYard));
    Tap(ActionButtonID::RanchFeed);
    WaitForText("No animals live here yet.");
    Back();
}

TEST_F(RanchesPlay, CrystalsEndTheWaitForARanchAndForAnEgg) {
    StartAtLevel(4, [] { Rules::Gain(ChickenFeed, 1); });
    int crystals = Crystals();
    Buy(HenYard);
    Tap(closeCatalogue);
    Tap(Ranch(HenYard));
    // The first tap asks and the second one pays.
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("UnderConstruction Widget/Button");
    WaitUntilCalm();
    EXPECT_EQ(RanchOf(HenYard)->Data->RanchState, Orvo::RanchState::Normal);
    EXPECT_EQ(Crystals(), crystals - 1);

    Buy(Hen);
    // After a purchase the next hen is in hand. It has to be put back before the ranch can be
    // tapped.
    Tap("MoveOutdoor Widget/Cancel");
    Tap(closeCatalogue);
    DragOverAnimals(ActionButtonID::RanchFeed, HenYard);
    Tap(Ranch(HenYard));
    WaitUntilCalm();
    CheckScreen("the wait for an egg");
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("Target Action Widget/Info/Crystal");
    WaitUntilCalm();
    EXPECT_EQ(StatesOf(HenYard), "P");
    // Only a decrease is checked, not the price itself.
    EXPECT_LT(Crystals(), crystals - 1);
    Drag(ActionButtonID::RanchGather, AnimalsOf(HenYard)[0]->GetSceneObject()); // the menu has opened again
    EXPECT_TRUE(HasSounded("3D-Ranch-Chicken-Harvest"));
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().GetStuffCount(Egg), 1);
}

// The cows share two portions, so two of the four stay hungry. The player first declines to buy
// more and then pays a crystal for one.
TEST_F(RanchesPlay, FeedIsUsedUpAndMoreIsOfferedForCrystals) {
    StartGrown([] {
        MakeAllHungry();
        HaveOnly(CowFeed, 2);
    });
    DragOverAnimals(ActionButtonID::RanchFeed, CowPasture);
    EXPECT_EQ(RanchOf(CowPasture)->Data->CalcHungryLivestockCount(), 2);

    int crystals = Crystals();
    DragOverAnimals(ActionButtonID::RanchFeed, CowPasture);
    Tap("CrystalPayment Widget/Close");
    WaitUntilCalm();
    // Closing the offer must leave both sides alike and the cows free, otherwise the next attempt
    // couldn't succeed.
    EXPECT_EQ(Faults(), Texts());
    DragOverAnimals(ActionButtonID::RanchFeed, CowPasture);
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("CrystalPayment Widget/Buttons/Count");
    WaitUntilCalm();
    // One portion was bought and eaten, which takes the number of hungry cows from 2 to 1.
    EXPECT_EQ(RanchOf(CowPasture)->Data->CalcHungryLivestockCount(), 1);
    EXPECT_EQ(Crystals(), crystals - 1);
}

// The service refuses both kinds of work. The states must be as before, with nothing used up and
// no animal still waiting for a response.
TEST_F(RanchesPlay, RefusedWorkCostsNothingAndLeavesNothingLocked) {
    // More feed than there are hungry cows, so that the request reaches the service instead of
    // ending in the offer of feed.
    StartGrown([] { HaveOnly(CowFeed, 5); });
    service->Fail("LivestockFeedPutReq", Fault::Parse("NotHungry"));
    service->Fail("LivestockProductCollectReq", Fault::Parse("NotProduced"));
    for (auto button : {ActionButtonID::RanchFeed, ActionButtonID::RanchGather}) {
        DragOverAnimals(button, CowPasture);
        EXPECT_EQ(StatesOf(CowPasture), "HIPP");
        // The refusal is expected and is taken out here, before the remaining faults are compared
        // with an empty list.
        EXPECT_EQ(TakeErrors().size(), 1u);
        EXPECT_EQ(Faults(), Texts());
    }
}

TEST_F(RanchesPlay, OpensTheShopAndTakesNothingIfThePlayerCannotPay) {
    // Both currencies are emptied, since the first purchase costs crystals and the second coins.
    StartGrown([] { Rules::Me().AvatarMoney->Coin = Rules::Me().AvatarMoney->Crystal = 0; });
    const char* shop = "Multi Shop Widget/Close";
    Tap(Ranch(PigPen));
    Tap("Target Action Widget/Info/Crystal");
    Choose(shop); // offered for ending the wait for bacon
    EXPECT_EQ(StatesOf(PigPen), "HIPP");

    Tap("Main HUD Widget/MultiTown");
    Tap("Main HUD Widget/Towns/Plus");
    Tap("TownWidget/Slots/0/add");
    Choose(shop); // offered for buying another town
    Back();
}

TEST_F(RanchesPlay, GatheringStopsWhenTheBarnIsFull) {
    // Leaves room for one more. With a TypeCount of 40, the capacity becomes 41. Two cows have
    // milk, so the first is milked and the second must keep hers.
    StartGrown([] { Rules::Me().Barn->BarnCapacity = int16_t(Rules::Me().Barn->TypeCount + 1); });
    int milk = MyAvatar().GetStuffCount(Milk);
    DragOverAnimals(ActionButtonID::RanchGather, CowPasture);
    EXPECT_EQ(MyAvatar().GetStuffCount(Milk), milk + 1);
    EXPECT_EQ(RanchOf(CowPasture)->Data->CalcLivestockCountHasProduct(), 1);
    Tap("Storage Full Widget/Close");
}

// The ranch is lifted, put back, moved, lifted again before the response and finally turned. Its
// animals have to disappear while it is carried and come back inside the fence.
TEST_F(RanchesPlay, AnimalsMoveWithTheirRanchAndStayWithinItsFence) {
    StartGrown([] { Rules::MyTown().FieldDecoList.clear(); }); // the lanes would be in the way
    BringCameraTo(RanchOf(HenYard)->GetSceneObject()->WorldPosition());
    WaitUntilCalm();
    CheckScreen("hens and pigs");
    // One cell further along both axes, so that the move changes the position without leaving the
    // neighbourhood.
    const GridPos before = RanchOf(HenYard)->Data->GridPos, beside{before.gridX + 1, before.gridY - 1};
    Press(AnimalsOf(HenYard)[0]->GetSceneObject());
    Play(1);
    EXPECT_TRUE(UIManager::Instance().IsBasicState()) << "a long press on an animal picks up neither it nor its ranch";
    Release();
    Back();
    PickUp(HenYard);
    // The animals aren't shown while their ranch is in the player's hand.
    EXPECT_FALSE(AnimalsOf(HenYard)[0]->Object->On());
    Release();
    Back();
    EXPECT_TRUE(AnimalsOf(HenYard)[0]->Object->On()) << "the move is cancelled";
    PickUp(HenYard);
    MoveFingerTo(beside);
    Release();
    PickUpAgainBeforeTheResponse(HenYard);
    EXPECT_FALSE(AnimalsOf(HenYard)[0]->Object->On());
    Release();
    Tap("MoveOutdoor Widget/Rotate");
    Confirm();
    EXPECT_EQ(RanchOf(HenYard)->Data->Direction, Blueprint::Direction::West);
    // The animals walk about, so a single look could miss one that leaves. The test looks once a
    // second and stops at the first that is outside.
    for (int second = 0; second < 10; ++second, Play(1)) ASSERT_TRUE(AreWithinFence(HenYard));

    const GridPos after = RanchOf(HenYard)->Data->GridPos;
    // The client now builds the town from what the service has stored, so the place and the
    // animals' states must have been saved there.
    LogInAgain();
    EXPECT_EQ(RanchOf(HenYard)->Placement.GridPos, after);
    BringCameraTo(RanchOf(HenYard)->GetSceneObject()->WorldPosition());
    Play(1);
    EXPECT_EQ(StatesOf(HenYard), "HIPP");
    EXPECT_TRUE(AreWithinFence(HenYard));
}

// With the menu open, the feet of each animal must appear between the plate with the information
// and the buttons.
TEST_F(RanchesPlay, TheMenuOfARanchHidesNoAnimal) {
    StartGrown();
    auto heightOf = [](Ptr<SceneObject> widget) { return GUIUtil::UIWorldToUIScreenPoint(widget->WorldPosition()).y; };
    for (auto [row, height] : {std::pair(PigPen, 720), {HenYard, 720}, {CowPasture, 720}, {PigPen, /*a tablet*/ 960}}) {
        // Set before the tap, because the menu is opened for the screen as it is then.
        Screen->height = height;
        Tap(Ranch(row));
        WaitUntilCalm();
        float plate = heightOf(Spot("Target Action Widget/Info").Object());
        float buttons = heightOf(Spot("Target Action Widget/Background").Object());
        for (auto& animal : AnimalsOf(row)) {
            float foot = GUIUtil::TownWorldToUIScreenPoint(animal->Object->object->WorldPosition()).y;
            EXPECT_GT(foot, plate) << row << " on a screen as high as " << height;
            EXPECT_LT(foot, buttons) << row << " on a screen as high as " << height;
        }
        Back();
        WaitUntilCalm();
    }
}

// Removing a ranch removes its animals too and leaves those of the other ranches alone.
TEST_F(RanchesPlay, ARemovedRanchTakesItsAnimalsAndIsOfferedAgain) {
    StartGrown();
    int offered = Data().PropInfo->GetNewCount(IdentifierType::Ranch);
    // Counted in advance, because the animals of a ranch can't be listed once it is gone.
    size_t animals = LivestockManager::Instance().Ctrls.size() - AnimalsOf(HenYard).size();
    PickUp(HenYard);
    Release();
    Tap("MoveOutdoor Widget/Remove");
    Tap(Labelled("Yes"));
    WaitUntilCalm();
    EXPECT_FALSE(RanchOf(HenYard));
    EXPECT_EQ(LivestockManager::Instance().Ctrls.size(), animals);
    // The removed ranch can be bought again, which the catalogue announces as one more new item.
    EXPECT_EQ(Data().PropInfo->GetNewCount(IdentifierType::Ranch), offered + 1);
}

// First the visitor taps things that belong to the neighbour, which must open nothing to work
// with. Then the neighbour acts through requests to the service, and the visitor's view must
// follow.
TEST_F(RanchesPlay, AVisitorSeesTheNeighbourAtWorkAndMayOnlyLook) {
    constexpr int64_t rosa = Rules::Neighbours[0];
    StartGrown();
    Visit(rosa);
    Tap(AnimalsOf(CowPasture)[0]->GetSceneObject());
    Tap(Thing(IdentifierType::Site, 1006));
    WaitUntilCalm();
    EXPECT_FALSE(Spot(ActionButtonID::RanchFeed).Object());

    // Kept as a number, because the second request and the checks outlast the pasture itself.
    int ranchNo = int(RanchOf(CowPasture)->ID().No);
    service->HandleRequestFrom(rosa, rosa, *Rules::Make<Orvo::LivestockBuyReq>(Cow, ranchNo));
    WaitUntil("a fifth cow arrives", [] { return AnimalsOf(CowPasture).size() == 5; });
    service->HandleRequestFrom(rosa, rosa, *Rules::Make<Orvo::RanchRemoveReq>(ranchNo));
    WaitUntil("the pasture is removed", [] { return !RanchOf(CowPasture); });
    // Only the hens are left, so the cows went with their pasture.
    EXPECT_EQ(LivestockManager::Instance().Ctrls.size(), AnimalsOf(HenYard).size());
}

// Goes from the lowest level to the highest within one session, so what was omitted must also come
// back without a new start.
TEST_F(RanchesPlay, LowQualityOmitsTheShadowsOfAnimalsAndTheGrassOnLots) {
    StartGrown();
    // Applies a level, lets the scene react for a moment and tells whether the hen has a shadow
    // and whether the grass on the lot is active. Both are looked up after the change, because the
    // preset may have replaced them.
    auto show = [&](GameConfig::QualityLevel level) {
        GameManager->Scene->QualityController->ApplyPreset(level);
        Play(0.1f);
        auto lot = SiteManager::Instance().GetNotOpenSite();
        return std::pair(bool(AnimalsOf(HenYard)[0]->GetSceneObject()->Find("FX_Shadow")),
            lot->GetInChildren<TraitGrass>()->object->ActiveSelf());
    };
    BringCameraTo(SiteManager::Instance().GetNotOpenSite()->WorldPosition());
    WaitUntilCalm();
    EXPECT_EQ(show(GameConfig::QualityLevel::Low), std::pair(false, false));
    EXPECT_EQ(show(GameConfig::QualityLevel::UltraHigh), std::pair(true, true));
}

// ---- wild animals

TEST_F(RanchesPlay, AWildAnimalIsChasedOffAndAnotherComesLater) {
    Start();
    auto& wild = AnimalManager::Instance().Ctrls;
    // Counts only what is really drawn, so a padlock that exists but is hidden doesn't matter. The
    // check is used both ways: it must fail while the player aims and succeed afterwards, which
    // shows that there are padlocks to find.
    auto isAnyPadlockDrawn = [] {
        auto parts = GameManager->Scene->OutdoorMarkGroup->GetAllInChildren<Renderer>(/*activeOnly=*/true);
        return std::ranges::any_of(parts, &Renderer::IsDrawn);
    };
    Tap(Thing(IdentifierType::Animal));
    WaitFor(E_CHARACTER_STATE::KICK_WILDANIMAL);
    Play(0.8f);
    CheckScreen("taking aim");
    EXPECT_FALSE(isAnyPadlockDrawn()) << "one would hang over the player's head";
    Back();
    // With the response delayed, the animal is still there after the kick and can be tapped a
    // second time. That tap must bring neither a warning nor a second reward.
    service->Fail("AnimalCollectReq", Fault::Parse("late:2*1"));
    Tap(Thing(IdentifierType::Animal)); // while the character is still aiming
    WaitFor(UIState::KickAnimal);
    WaitFor(UIState::Normal);
    Tap(Thing(IdentifierType::Animal)); // again, because the animal hasn't moved yet
    WaitUntil("the animal has fled", [&] { return wild.empty(); }, /*seconds=*/5);
    WaitUntilCalm();
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "") << "one shot was enough";
    // The reward arrives once, although the animal was tapped twice.
    EXPECT_EQ(MyAvatar().GetStuffCount(Shovel), 1);
    EXPECT_FALSE(Player()->GetEquippedTool());
    EXPECT_TRUE(isAnyPadlockDrawn());
    SkipTime(Minutes(11));
    WaitUntil("the next one arrives", [&] { return wild.size() == 1; }, /*seconds=*/5);
}

// ---- land and towns

TEST_F(RanchesPlay, ASiteShowsWhatTheTownIsMissing) {
    // Nine points are fewer than SiteForPoints requires, while the other site is refused for a
    // different reason.
    StartAtLevel(9, [] { Rules::MyTown().FieldPoint = 9; });
    Tap(Thing(IdentifierType::Site, 1002));
    WaitForText("Overgrown Lot");
    WaitUntilCalm();
    CheckScreen("too early");
    Tap(Thing(IdentifierType::Site, SiteForPoints));
    WaitForText("New land");
    // The gesture is short, so the test looks for it right after the tap.
    WaitUntil("the player refuses", [] { return Player()->IsInState({E_CHARACTER_STATE::PLAY_ANIM}); }, /*seconds=*/3);
    CheckScreen("too few points");
    EXPECT_FALSE(IsTextShown("Overgrown Lot")) << "the tap elsewhere closes the first notice";
    Back();
    WaitUntilCalm();
    EXPECT_FALSE(IsTextShown("New land"));
}

// Looks at a site four times: the player hesitates, is refused by the service, opens it while the
// response is late, and finally builds on the free land.
TEST_F(RanchesPlay, ASiteIsOpenedWithItsMaterialsAndThenBuiltOn) {
    // The spot is searched for each time it is used, so it has no object any more once the site is
    // gone.
    const Spot site = Thing(IdentifierType::Site, FirstSite);
    const GridPos onTheLot{-46, 18};
    // The site needs a shovel and a saw. Only the shovel is given, so the saw has to be bought
    // with crystals.
    StartAtLevel(8, [] { Rules::Gain(Shovel, 1); });
    int crystals = Crystals();
    auto& tip = TipIconManager::Instance().Tips.at(Blueprint::TipIconType::LandExpansion);
    EXPECT_FALSE(tip.Active);
    // Counts how often the player has looked at a site and closed it again. Opening one resets the
    // count to 0.
    auto hesitations = [] { return Data().Local->Get(PlayerLocalData::Key::Chance_SiteCount, 0); };
    Tap(site);
    WaitUntilCalm();
    CheckScreen("what it takes");
    Back();
    EXPECT_EQ(hesitations(), 1);

    // The saw is paid for and kept, but the service refuses to open the site once. Both tools are
    // then at hand, which is why the tip appears and the next attempt needs no crystals.
    service->Fail("SiteOpenReq", Fault::Parse("UnderflowMaterial*1"));
    Tap(site);
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("Site Widget/Crystal");
    WaitUntilCalm();
    EXPECT_EQ(Crystals(), crystals - 6) << "for the saw";
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_NotEnoughGoods");
    EXPECT_EQ(Faults(), Texts()) << "after the refusal";
    EXPECT_TRUE(tip.Active && tip.Target == site.Object());

    service->Fail("SiteOpenReq", Fault::Parse("late:1*1"));
    Tap(site);
    Tap("Site Widget/Expand");
    // Shorter than the delay of the response, so the next tap meets a site whose opening is still
    // undecided.
    Play(0.6f);
    Tap(site);
    EXPECT_FALSE(Spot("Site Widget/Expand").Object()) << "it is about to be cleared";
    Play(8);
    CheckScreen("the lemurs dig");
    EXPECT_EQ(MyAvatar().GetStuffCount(Shovel) + MyAvatar().GetStuffCount(Saw), 0);
    // Taken while the lemurs are at work. Birds and other creatures are included, so only the
    // difference of 4 is checked when the site is gone.
    const size_t withLemurs = CreatureManager::Instance().Ctrls.size(); // includes the birds in the town
    EXPECT_GE(withLemurs, 4u);
    EXPECT_EQ(hesitations(), 0);
    EXPECT_FALSE(tip.Active);
    EXPECT_FALSE(site.Object()->GetInChildren<CapsuleCollider>()->Enabled()) << "its rock is in nobody's way";
    Tap(site); // the site offers nothing any more
    WaitUntil("the site is gone", [&] { return !site.Object(); }, /*seconds=*/12);
    EXPECT_EQ(CreatureManager::Instance().Ctrls.size(), withLemurs - 4);

    DragFromCatalogue(CatalogueTab::Ranch, CowPasture, onTheLot);
    Confirm();
    Tap(closeCatalogue);
    // Shows that the opened site and the pasture on it are stored by the service and not only
    // known to this session.
    LogInAgain();
    EXPECT_FALSE(site.Object());
    EXPECT_EQ(RanchOf(CowPasture)->Placement.GridPos, onTheLot);
}

// Buys a second town, moves there, renames it and goes back through the list of towns.
TEST_F(RanchesPlay, ASecondTownIsOpenedEnteredAndNamed) {
    // Exactly what the town costs is added, and the check after the purchase expects it to be gone
    // again.
    StartGrown([] { Rules::Earn(Rules::Coin, 20000); });
    int coins = Coins();
    // Logging is switched on before the purchase, so that its event can be caught. The change of
    // the coins must be the first one reported.
    GameConfig::Logging->UserLogToHub = true;
    LoggedEvents events;
    Tap("Main HUD Widget/MultiTown");
    Tap("Main HUD Widget/Towns/Plus");
    WaitUntilCalm();
    CheckScreen("the towns");
    Tap("TownWidget/Slots/0/add");
    WaitForText("A New Town!");
    Play(2);
    CheckScreen("added");
    EXPECT_EQ(Coins(), coins - 20000);
    EXPECT_TRUE(events.Take().at(0).starts_with("CoinChanged SourceRef:TownAdd"));
    Tap("TownWidget/Later");
    Tap("TownWidget/Slots/0/switch");
    WaitUntil("the player is in the new town", [] { return Data().Town->TownRefID == 2; });
    WaitUntilCalm();
    // Nothing of the first town may remain in the managers after the switch.
    EXPECT_TRUE(LivestockManager::Instance().Ctrls.empty() && SiteManager::Instance().Ctrls.Count() == 0);

    Tap(Thing(IdentifierType::TownSign));
    WaitUntilCalm();
    EXPECT_THROW(Tap("TownName Widget/OK"), Stuck) << "nothing has been changed";
    Tap("TownName Widget/Field");
    // "My Town" has 7 characters and the addition 12, which makes 19. The field stops at 16, so
    // the name becomes "My Town on the H".
    Type(" on the Hill");
    WaitForText("16/16");
    CheckScreen("its name");
    Tap("TownName Widget/OK");
    WaitUntil("the town is renamed", [] { return Data().Town->Name.Get() == "My Town on the H"; });
    LogInAgain();
    EXPECT_EQ(Data().Town->Name.Get(), "My Town on the H");
    Tap("Main HUD Widget/MultiTown");
    WaitUntilCalm();
    CheckScreen("where else to go");
    auto name = Labelled("My Town on the H").Object(); // longer than its button is wide
    // Presses a chosen point of the name instead of the spot that Tap would pick, as the text
    // reaches beyond its button. The point is given relative to the text and converted to the
    // screen.
    Input->Press(name->GetInParents<UIRoot>()->ToScreen(name->ToWorld({-64, 10, 0})));
    Play(0.1f);
    Input->Release();
    WaitUntil("the player is back", [] { return Data().Town->TownRefID == 1; });
    WaitUntilCalm();
}

// Collects the closed sites and whatever has been placed in the town that is shown. The set
// matters: an object reached through more than one identity must count once, or it would seem to
// overlap with itself. The pointers don't keep anything alive, so use them before the town
// changes.
static std::set<GridObjectController*> ThingsOnTheLand() {
    std::set<GridObjectController*> things;
    for (auto& [id, site] : SiteManager::Instance().Ctrls) things.insert(site.get());
    for (auto& group :
        {GameManager->Scene->BuildingGroup, GameManager->Scene->OutdoorPropGroup, GameManager->Scene->PlantGroup})
        for (auto& identity : group->GetAllInChildren<Identity>())
            if (auto kind = PlaceableKind::Of(identity->ID().Type)) things.insert(kind->Find(identity->ID().No).get());
    // Nothing may be found for an identity, which leaves a null in the set.
    things.erase(nullptr);
    return things;
}

// Enters each cell that a thing covers under the thing's name, so the second claim to a cell
// reveals an overlap. Closed sites are entered like the rest, which is why the same check finds
// things on closed land.
TEST_F(RanchesPlay, ThingsInAGrownTownDoNotOverlapOrStandOnClosedLand) {
    StartGrown();
    for (int64_t town : {Rules::Neighbours[0], Rules::Neighbours[2], player}) {
        Visit(town);
        // Begins empty for each town, because the towns use the same coordinates.
        std::map<std::pair<int, int>, InstanceID> owners;
        for (auto* thing : ThingsOnTheLand()) {
            auto& place = thing->Placement;
            // The cells follow from size, direction and pivot, so a thing that has been turned is
            // checked as it stands.
            GridRect cells = MathFunctions::GetGridRectBySize(
                place.GridPos.gridX, place.GridPos.gridY, place.Direction, place.AreaSize, place.PivotOffset);
            // Both ends belong to the thing: from 4 to 6 it covers three columns.
            for (int x = cells.xMin; x <= cells.xMax; ++x)
                for (int y = cells.yMin; y <= cells.yMax; ++y) {
                    // An entry that exists is left as it is, so the message can name the thing
                    // that was there first.
                    auto [owner, isFirst] = owners.try_emplace({x, y}, thing->ID());
                    ASSERT_TRUE(isFirst) << thing->ID().ToString() << " stands on " << owner->second.ToString()
                                         << " at " << x << ", " << y << " in town " << town;
                }
        }
        // Guards against a town that hasn't loaded, in which nothing could overlap.
        EXPECT_GT(owners.size(), 2000u);
    }
}
