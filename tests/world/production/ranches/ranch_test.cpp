// Ranches, their animals, and sites on the map, controlled by changes from the server.
#include "built_town_test.h"
#include "core/jobs/job_helper.h"
#include "core/resources/resource_manager.h"
#include "engine/animation/clip_player.h"
#include "engine/audio/audio_clip.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "foundation/math/math_functions.h"
#include "foundation/text/format.h"
#include "jobs/production/ranch_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "jobs/town/town_change_jobs.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/ranch.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "world/creatures/creature_manager.h"
#include "world/objects/ground_casts.h"
#include "world/production/ranches/animal_eye.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"
#include "world/sites/digging_crew.h"
#include "world/sites/field_slot.h"
#include "world/sites/site_manager.h"

namespace ranch_test {
using enum E_LIVESTOCK_STATE;
// Enumerators without a value count up from the one before: HenYard is 1007, CowPasture 1008, Cow
// 5955 and Pig 5956. A new name in the middle would shift the ones after it away from their table
// rows.
enum Rows { PigPen = 1006, HenYard, CowPasture, Hen = 5954, Cow, Pig };

// Drives ranches the way the server does: a test builds change records, the jobs apply them, and
// the test then reads the controllers in the two managers. Ranch 1 serves throughout, so the
// helpers have its number built in.
class RanchTest : public BuiltTownTest {
protected:
    RanchManager& ranches = RanchManager::Instance();
    LivestockManager& livestock = LivestockManager::Instance();

    RanchTest() { ResourceManager::Instance().Activate(); }
    // Requests the models of all animals first and then flushes once, so that the loads end
    // together; the half second lets the animals start on their loaded models.
    void LoadModels() {
        for (auto& animal : livestock.Ctrls) animal->Object->EnsureModelLoaded();
        ResourceManager::Instance().Flush();
        Run(0.5f);
    }

    // Creates ranch 1 at (-30, 30) with hungry animals.
    Ref<RanchController> Keep(Rows ranch, Rows animal, int count = 1) {
        // Doubled braces are how Format writes a literal brace. Strings that go straight to
        // MakeRecord, as in SetProduceAt, have single ones.
        Jobs::SetRanchAndLivestockData({MakeRecord<Orvo::Ranch>(Format(
            "'RanchNo':1,'RanchRef':{0},'TownRef':1,'Pos':{{'X':-30,'Y':30}},'Direction':'South','State':'Normal'",
            int(ranch)))});
        // The ranch has to be applied before the animals, whose records refer to it by RanchNo 1.
        Jobs::ApplyRanch();
        // Animals are numbered from 1 to count, the same numbers that Animal and SetProduceAt
        // take.
        for (int no = 1; no <= count; ++no)
            ChangeLivestock(
                Format("'LivestockChangeAdd':{{'Livestock':{{'LivestockNo':{0},'LivestockRef':{1},'RanchNo':1}}}}", no,
                    int(animal)));
        LoadModels();
        return ranches.Ctrls.GetOrNull(1);
    }
    static void ChangeRanch(const std::string& change) {
        JobHelper::Run(Jobs::ApplyRanchChange({MakeRecord<Orvo::RanchChangeBase>(change)}));
    }
    static void ChangeLivestock(const std::string& change) {
        JobHelper::Run(Jobs::ApplyLivestockChanges({MakeRecord<Orvo::LivestockChangeBase>(change)}));
    }
    // Varies the town, X and the direction; Y stays at 30, where Keep put the ranch. A townRef
    // other than MainMap takes the ranch out of the area on show.
    static void MoveRanch(int townRef, int x, const std::string& direction) {
        ChangeRanch(Format("'RanchChangeMove':{{'RanchNo':1,'TownRef':{0},'Pos':{{'X':{1},'Y':30}},'Direction':'{2}'}}",
            townRef, x, direction));
    }
    // The number and time are set on the parsed record, as they vary from call to call. An empty
    // DateTime stands for no production under way. The two frames let the animal act on its new
    // state before the caller looks at it.
    static void SetProduceAt(DateTime when, int16_t no = 1) {
        auto change = MakeRecord<Orvo::LivestockChangeBase>("'LivestockChangeState':{'RanchNo':1}");
        change->LivestockChangeState->LivestockNo = no;
        change->LivestockChangeState->ProduceAt = when;
        JobHelper::Run(Jobs::ApplyLivestockChanges({change}));
        RunFrames(2);
    }
    // Looks in ranch 1 and dereferences the result at once, so the animal must exist.
    Ptr<LivestockObject> Animal(int16_t no = 1) { return livestock.Find(1, no)->Object; }
    // Joins the visible parts, the eye and each enabled clip: parts 1 and 2 with eye 0 in
    // complete01 give "12 eye 0 complete01". With no part visible the text starts with a space.
    // Two clips enabled at once would both be listed, so an exact match also proves that no other
    // clip is still playing.
    std::string Look() { // the first animal's outfit, eye and clip
        std::string look;
        for (const char* part : {"0", "1", "2"}) look += Shows(Animal()->Model(), part) ? part : "";
        look += Format(" eye {0}", Animal()->GetEye());
        for (auto& clip : Animal()->Model()->Get<ClipPlayer>()->States())
            look += clip->Enabled() ? " " + clip->name : "";
        return look;
    }
};

// Takes each animal through a full cycle: hungry, fed until its produce is due, harvested, and
// hungry again.
TEST_F(RanchTest, EachKindOfAnimalShowsWhetherItIsHungryOrHasProduced) {
    struct Round {
        Rows ranch, animal;
        const char *hungry, *produced, *harvest;
    };
    for (auto [ranch, animal, hungry, produced, harvest] : {
             Round{HenYard, Hen, " eye 0 hungry01", "1 eye 0 produce01", "12 eye 0 complete01"},
             Round{CowPasture, Cow, " eye 2 hungry01", " eye 3 produce01", "1 eye 2 complete01"},
             Round{PigPen, Pig, "0 eye 0 hungry01", "12 eye 3 produce01", "12 eye 3 complete01"},
         }) {
        Keep(ranch, animal);
        EXPECT_EQ(Look(), hungry);
        // The clock is moved on by exactly the time until ProduceAt, so the produce is due when
        // the look is read.
        SetProduceAt(Now() + Minutes(1));
        AdvanceTime(Minutes(1));
        EXPECT_EQ(Look(), produced);
        // Clearing the time of an animal that has produced starts its harvest look. The wait
        // leaves complete01 as the one enabled clip, which Look needs for a match.
        SetProduceAt({});
        Run(0.6f);
        EXPECT_EQ(Look(), harvest);
        SetProduceAt({}); // this update isn't forced
        // Two frames after the repeated update the pig is still in HARVEST, while the hen and the
        // cow are already in HUNGRY. The second that follows brings the pig there as well.
        EXPECT_EQ(Animal()->GetCurrentState(), animal == Pig ? HARVEST : HUNGRY);
        Run(1);
        EXPECT_EQ(Look(), hungry);

        // Removing the ranch must take its animals out of both the manager and the town's data and
        // free its cells. It also lets the next round create ranch 1 again.
        ChangeRanch("'RanchChangeRemove':{'RanchNo':1}");
        EXPECT_TRUE(livestock.Ctrls.empty() && data.Livestocks.empty());
        EXPECT_EQ(CountCellsWith(GridOccupants::Ranch), 0);
    }
}

// Walks the livestock table itself, so a newly added row is checked without a change here.
TEST_F(RanchTest, EveryKindOfAnimalHasItsRanchSoundsClipsAndParts) {
    for (auto [id, kind] : Table<Blueprint::Livestock>()) {
        SCOPED_TRACE(kind->Name);
        // No column names the ranch of an animal; the two belong together when their Type is
        // equal.
        auto pen = FindRow<Blueprint::Ranch>([&](auto& row) { return row.Type == kind->Type; });
        // Asserts rather than expects, because Keep needs pen's ID below.
        ASSERT_TRUE(pen) << "no ranch has its Type";
        EXPECT_TRUE(Row<Blueprint::FactoryRecipe>(kind->Feed)) << "its feed has no recipe";
        // The cast just carries the IDs through Keep, which turns them back into int, so they
        // needn't be among the named enumerators.
        Keep(Rows(pen->ID), Rows(id));
        auto& species = Animal()->Species();
        for (auto& sound : {species.voice, species.harvestSound}) EXPECT_TRUE(AudioClip::Find(sound)) << sound;
        Texts clips{"walk01", "hungry01", "produce01", "complete01"};
        // The clips above are required of each species, but idle01 only of one that doesn't forage
        // and run01 only of one that runs.
        if (!species.forages) clips.push_back("idle01");
        if (species.runs) clips.push_back("run01");
        for (auto& clip : clips) EXPECT_TRUE(Animal()->Model()->Get<ClipPlayer>()->State(clip)) << clip;
        // Each character of an outfit is the name of a child part, so "12" requires children "1"
        // and "2". A look without an outfit has nothing to check.
        for (auto& look : {species.idle, species.walk, species.hungry, species.produced, species.harvest})
            for (char part : look.outfit.value_or("")) // 0: nothing extra, unless the model has a part 0
                EXPECT_TRUE(part == '0' || GOHelper::FindChild(Animal()->Model(), std::string(1, part))) << part;
        ChangeRanch("'RanchChangeRemove':{'RanchNo':1}");
    }
}

TEST_F(RanchTest, CowsThatAreFedTogetherDontGrazeInSync) {
    Keep(CowPasture, Cow, 2);
    for (int16_t no : {1, 2}) Animal(no)->SetLivestockState(Now() + Minutes(9));
    // Both updates are queued before a frame runs, so the cows start together and a difference in
    // clip time can't come from starting in different frames.
    for (int16_t no : {1, 2}) Animal(no)->EnqueueUpdateState(/*forced=*/false);
    RunFrames(2);
    EXPECT_NE(Animal(1)->TimeInClip("idle01"), Animal(2)->TimeInClip("idle01"));
}

TEST_F(RanchTest, FedAnimalsWalkInsideTheFenceInEveryDirection) {
    auto yard = Keep(HenYard, Hen, /*count=*/5);
    // An hour is far longer than the test runs, so the hens stay fed and keep moving about.
    for (int16_t no = 1; no <= 5; ++no) SetProduceAt(Now() + Minutes(60), no);
    // The ranch also shifts two cells with each turn, to X -28, -26, -24 and -22, so the hens have
    // to follow a new place as well as a new direction.
    for (int x = -30; const char* direction : {"West", "North", "East", "South"}) {
        MoveRanch(MainMap, x += 2, direction);
        // Without this, hens that just stood still would pass the fence check.
        bool hasWalked = false;
        // Run is in the loop's increment, so the first check comes right after the move, before
        // the hens have had time to walk back inside.
        for (int step = 0; step < 20; ++step, Run(0.25f))
            for (auto& hen : livestock.Ctrls) {
                Grid* cell = grids.GetGrid(/*outdoor=*/true, hen->Object->CurrentGridPos());
                // Both conditions matter: the cell must belong to a ranch, and it must be one that
                // can be walked on.
                ASSERT_TRUE(cell->TestOccupant(GridOccupants::Ranch) && cell->IsWalkable()) << direction;
                hasWalked |= hen->Object->GetCurrentState() == WALK;
            }
        EXPECT_TRUE(hasWalked) << direction;
    }
}

// Steps through two minutes frame by frame and keeps the worst value of each measure, so one bad
// frame is enough to fail.
TEST_F(RanchTest, AnimalsTurnBeforeTheyWalkAndDontWalkThroughEachOther) {
    constexpr float step = 0.05f, body = 0.7f;
    for (auto [pen, kind] : {std::pair{CowPasture, Cow}, {PigPen, Pig}}) {
        Keep(pen, kind, /*count=*/5);
        for (int16_t no = 1; no <= 5; ++no) SetProduceAt(Now() + Minutes(60), no);
        Run(1);
        float quickestTurn = 0, mostAside = 0, nearest = 100;
        for (float time = 0; time < 120; time += step) {
            // Positions and angles from before the frame, by animal ID, to compare with those
            // after it.
            std::map<InstanceID, std::pair<Vec2, float>> before;
            for (auto& animal : livestock.Ctrls)
                before[animal->ID()] = {animal->Object->currentPosition, animal->Object->currentAngle};
            RunFrames(1, step);
            for (auto& animal : livestock.Ctrls) {
                auto [place, angle] = before[animal->ID()];
                const Vec2 here = animal->Object->currentPosition;
                const float heading = animal->Object->currentAngle;
                // WrapAngle makes a turn from 359 degrees to 1 count as small. The limit of 200
                // degrees per second allows 10 degrees in a frame of 0.05 seconds.
                quickestTurn = std::max(quickestTurn, std::abs(WrapAngle(heading - angle)) / step);
                // Shorter moves are skipped, as their direction says little. The threshold of 0.01
                // in a frame equals 0.2 units per second.
                if (Length(here - place) > 0.01f)
                    mostAside =
                        std::max(mostAside, std::abs(WrapAngle(MathFunctions::GetTargetAngle(place, here) - heading)));
                for (auto& other : livestock.Ctrls)
                    if (other != animal) nearest = std::min(nearest, Length(other->Object->currentPosition - here));
            }
        }
        EXPECT_LT(quickestTurn, 200) << "degrees per second";
        EXPECT_LT(mostAside, 30) << "it must not walk sideways";
        EXPECT_GT(nearest, body);
        ChangeRanch("'RanchChangeRemove':{'RanchNo':1}");
    }
}

TEST_F(RanchTest, APigStopsToSniffAndASheepRunsOverLongDistances) {
    Keep(PigPen, Pig);
    // Measures the straight line between start and end, not the length of the path.
    auto goneAfter = [&](float seconds) {
        Vec2 from = Animal()->currentPosition;
        Run(seconds);
        return Length(Animal()->currentPosition - from);
    };
    // Turns the animal to its target at once, so that no time goes into turning, and resets WALK
    // so that the clip starts anew.
    auto walkFar = [&] {
        Animal()->UpdateTargetPosition(Animal()->currentPosition + Vec2{0, 10});
        Animal()->SetAngle(Animal()->targetAngle);
        Animal()->ChangeState(WALK, /*reset=*/true);
    };
    for (int walk = 0; walk < 2; ++walk) { // in its clip, the pig sniffs from 0.77 to 2 seconds
        walkFar();
        for (int step = 0; step < 40; ++step) {
            const float time = Animal()->TimeInClip("walk01");
            // The clip time is read before the step, so it tells where the step began.
            const bool moves = goneAfter(0.05f) > 0;
            // Between 0.7 and 0.8, and again between 1.9 and 2.05, neither flag is set and either
            // result passes. A step that starts at 0.75, for instance, may cross the moment when
            // the pig stops.
            const bool sniffs = time > 0.8f && time < 1.9f, walks = time < 0.7f || time > 2.05f;
            EXPECT_TRUE(moves ? !sniffs : !walks) << time;
        }
    }

    // The sheep is a changed copy of the pig's row, put on the same object; the table's row stays
    // as it is.
    Blueprint::Livestock sheep = *Row<Blueprint::Livestock>(Pig);
    sheep.RunSpeed = 4;
    sheep.BoneName = "sheep";
    Animal()->SetResourceInfo(sheep, LivestockSpecies::Of(sheep), /*homeRanchNo=*/1);
    walkFar();
    // At a RunSpeed of 4 the 10 units take at least 2.5 seconds. The animal is therefore still on
    // its way after 1.7 seconds, and running goes on under the state WALK.
    EXPECT_NEAR(goneAfter(1), 4, 0.3f);
    Run(0.7f);
    EXPECT_EQ(Animal()->GetCurrentState(), WALK);
}

TEST_F(RanchTest, ARanchTakesItsAnimalsToAnotherAreaAndBack) {
    auto id = Keep(CowPasture, Cow, /*count=*/2)->ID();
    // Marks the ranch as being moved; its return to the main map must clear this entry, as checked
    // below.
    data.GameSession->MovingProps->InsertMovingData(id, MainMap, CowPasture);
    MoveRanch(/*townRef=*/2, -30, "South");
    // The controllers go when the ranch leaves, but both cows must be back after the next move.
    EXPECT_TRUE(livestock.Ctrls.empty());
    MoveRanch(MainMap, -22, "South");
    // This rectangle is centred on the ranch at (-22, 30). The next one reaches one column further
    // west and gives 0, so a rectangle must lie wholly on the ranch to count.
    EXPECT_EQ(ranches.IsInRectRanchId({-25, -19, 27, 33}, Blueprint::RanchType::Milk), 1);
    EXPECT_EQ(ranches.IsInRectRanchId({-26, -19, 27, 33}, Blueprint::RanchType::Milk), 0);
    EXPECT_NEAR(Animal(2)->currentPosition.x, -22, 2);
    EXPECT_FALSE(data.GameSession->MovingProps->FindMovingPropInfo(id));

    // Ranches can also be found by the ID of an animal in them, so removing cow 1 must end that
    // lookup for it and leave cow 2's alone.
    ChangeLivestock("'LivestockChangeRemove':{'LivestockNo':1,'RanchNo':1}");
    EXPECT_FALSE(livestock.Find(1, 1) || ranches.Find(InstanceID{IdentifierType::Livestock, 1}));
    EXPECT_TRUE(ranches.Find(InstanceID{IdentifierType::Livestock, 2}));
}

TEST_F(RanchTest, AFinishedRanchAppearsWhenItsOwnerCompletesIt) {
    auto add = MakeRecord<Orvo::RanchChangeBase>(
        "'RanchChangeAdd':{'RanchNo':1,'RanchRef':1007,'TownRef':1,'Pos':{'X':-30,'Y':30},'Direction':'South'}");
    // A BuildAt in the future makes this a ranch under construction, with a scaffold.
    add->RanchChangeAdd->BuildAt = Now() + Minutes(1);
    JobHelper::Run(Jobs::ApplyRanchChange({add}));
    auto yard = ranches.Ctrls.GetOrNull(1);
    EXPECT_TRUE(yard->Scaffold);
    Run(5);
    AdvanceTime(Minutes(1));
    // When the time is up, the model merely shows that building is done. HenYard, row 1007,
    // appears after the change to Normal.
    EXPECT_EQ(yard->Object->GetModelName(), "UnderConstruction_6b6_Done");
    ChangeRanch("'RanchChangeState':{'RanchNo':1,'State':'Normal'}");
    EXPECT_EQ(yard->Object->GetModelName(), "HenYard");
}

TEST_F(RanchTest, EyesAreDrawnOnlyFromNearAndFromTheFront) {
    Keep(CowPasture, Cow);
    auto eyes = Animal()->Model()->Get<AnimalEye>()->eyes.at(0);
    // The hungry cow has eye 2, and this is the texture offset that goes with it.
    EXPECT_EQ(eyes->Get<Renderer>()->OwnMaterial()->GetTextureOffset("_MainTex"), (Vec2{0, 0.5f}));
    auto camera = scene.MainCamera()->object;
    // Puts the cow straight ahead of the camera and turns it either to the camera or to a point 99
    // units ahead, which is beyond the cow at the distances used here.
    auto isDrawnAt = [&](float distance, bool facesCamera) {
        Animal()->object->SetWorldPosition(camera->WorldPosition() + camera->Forward() * distance);
        Animal()->object->LookAt(camera->WorldPosition() + camera->Forward() * (facesCamera ? 0.f : 99.f));
        Run(0.2f);
        return eyes->ActiveSelf();
    };
    // The limit lies between 24 and 26 units; at 10 units it is the direction alone that hides the
    // eyes.
    EXPECT_TRUE(isDrawnAt(24, /*facesCamera=*/true));
    EXPECT_FALSE(isDrawnAt(26, /*facesCamera=*/true));
    EXPECT_FALSE(isDrawnAt(10, /*facesCamera=*/false));
}

// ---- sites

class SiteTest : public BuiltTownTest {
protected:
    // Open has the same number in its record text, so the two must change together.
    static constexpr int FirstSite = 1013;
    // Both ends are included: X from -50 to -43 and Z from 14 to 21 make 8 by 8, the 64 cells
    // counted in the first test.
    const GridRect lot{-50, -43, 14, 21};

    SiteTest() {
        // Registers the marker of the first site alone, before LoadSites runs, so an empty site
        // manager later means that this site is gone.
        for (auto& marker : scene.FieldSlot->GetAllInChildren<FieldSlot>())
            if (marker->slotIndex == FirstSite) data.FieldSlots[FirstSite] = marker;
        ResourceManager::Instance().Activate();
        LoadSites();
    }
    static void LoadSites() {
        SiteManager::Instance().LoadSlots();
        RunFrames(1);
        ResourceManager::Instance().Flush();
    }
    static void Open() {
        JobHelper::Run(
            Jobs::ApplySiteChange({MakeRecord<Orvo::SiteChangeBase>("'SiteChangeAdd':{'FieldSlotRef':1013}")}));
    }
    // Cleared means that nothing is left over: the lot can be built on, and no site, worker or
    // dust effect remains.
    bool IsCleared() {
        return grids.IsPlaceable(/*outdoor=*/true, lot) && SiteManager::Instance().Ctrls.Count() == 0 &&
               CreatureManager::Instance().Ctrls.empty() && !Scene::Find("FX_UnderConstruct_Soil_8b8_Doing");
    }
};

TEST_F(SiteTest, ClearingInterruptedByGoingIndoorsHasEndedAtTheReturn) {
    EXPECT_EQ(CountCellsWith(GridOccupants::Site), 64);
    Open();
    // Six seconds in, the clearing is at its height, with four workers and the dust present, so
    // going indoors really interrupts it.
    Run(6);
    EXPECT_EQ(CreatureManager::Instance().Ctrls.size(), 4u);
    auto dust = Scene::Find("FX_UnderConstruct_Soil_8b8_Doing");
    GoIndoors();
    RunFrames(2);
    EXPECT_FALSE(dust->Active()) << "it would rise behind the room until the player leaves";
    GoOutdoors();
    RunFrames(2);
    EXPECT_TRUE(IsCleared());

    data.Town->OpenedSiteIDs.clear(); // as in the next town, where its model comes from the pool
    LoadSites();
    // The collider must be on again in a model that has been through a clearing.
    EXPECT_TRUE(SiteManager::Instance().GetNotOpenSite()->GetInChildren<CapsuleCollider>()->Enabled());
}

// Here the whole clearing is skipped: the return must show an open lot without workers or dust.
TEST_F(SiteTest, ASiteOpenedWhileThePlayerIsIndoorsDoesNotReturn) {
    GoIndoors();
    Open();
    GoOutdoors();
    RunFrames(2);
    EXPECT_TRUE(IsCleared());
}

TEST_F(SiteTest, WorkersByTheRiverStayOutOfTheWater) {
    // This object hides the fixture's rectangle of the same name.
    auto lot = SceneObject::Create("Lot");
    lot->position = {15, 0, -17};
    auto crew = New<DiggingCrew>(lot, /*radius=*/4);
    // A bare component is enough to host the crew's routines.
    auto runner = lot->Add<Component>();
    // The pointer becomes null when the routine has ended, which ends the loop; until then the
    // workers' places are checked every half second.
    auto watch = [&](Ptr<Running> work) {
        while (work) {
            Run(0.5f);
            for (auto& lemur : scene.AnimalGroup->Children())
                EXPECT_FALSE(MathFunctions::IsOpenWater({lemur->position.x, lemur->position.z})) << lemur->position.x;
        }
    };
    // Coming is watched to its end before running off starts, so the way there and the way back
    // are both checked.
    watch(runner->StartRoutine(crew->ComeAndDig()));
    EXPECT_EQ(scene.AnimalGroup->Children().size(), 4u);
    watch(runner->StartRoutine(crew->RunOff()));
}
}
