// Characters on props: getting on and off, and everything that can go wrong between.
#include "characters/base/character_base.h"
#include "characters/presence/character_net_sync.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/props/character_state_lie.h"
#include "characters/states/props/character_state_sit.h"
#include "core/game/game_manager.h"
#include "drawn_map.h"
#include "engine/object/template.h"
#include "game_test.h"
#include "net/network_manager.h"
#include "platform/eventlog/event_log_manager.h"
#include "protocol/town.h"
#include "world/cached_scene_objects.h"
#include "world/effects/prop_effects.h"
#include "world/grid/grid_system.h"
#include "world/traits/trait_routine_q.h"

namespace {
// Two seats, each listed with its own start points, at the world places Left0 {9, 0, 10}, Front0
// {10, 0, 11} and Front1 {11, 0, 11}. The first seat can be reached from the front or the left,
// the second only from the front. The indentation makes the points children of Model.
const char* benchTemplate = R"(Bench 10,0,10  @PhysicalObject
  Model  @TraitPropActionPointSit sitType=Chair socketSets=[[Model/Seat0,Model/Front0,Model/Left0]],[[Model/Seat1,Model/Front1]]
    Seat0   0,0.5,0
    Front0  0,0,1
    Left0   -1,0,0
    Seat1   1,0.5,0
    Front1  1,0,1
)";

struct CharacterTest : GameTest {
    using enum Orvo::E_CHARACTER_STATE;
    Texts log;
    Ptr<SceneObject> bench;
    Ptr<TraitPropActionPointSit> seat;

    CharacterTest() {
        LoadOpenLand();
        bench = Instantiate(ParseTemplate(benchTemplate));
        seat = bench->GetInChildren<TraitPropActionPointSit>();
    }

    Ptr<CharacterBase> NewCharacter() {
        auto c = SceneObject::Create("Mira")->Add<CharacterBase>();
        c->isOutdoor = true;
        c->checkGroundCollision = false; // there is none
        c->object->Add<TraitRoutineQ>();
        // The clip lengths set the times the tests count on: 1 s to sit down, 0.5 s to get up.
        c->clips = {{"sit_l_start01", 1.f}, {"sit_start01", 1.f}, {"sit_end01", 0.5f}, {"sit_l_end01", 0.5f}};
        Scene::Frame(0);
        return c;
    }

    Action<> Say(std::string word) {
        return [this, word] { log.push_back(word); };
    }

    // Ten frames to the second. Adding 0.5 rounds to the nearest count, as a float product may
    // fall just below the whole number and would otherwise lose a frame.
    static void Seconds(float s) { Frames(int(s * 10 + 0.5f)); }

    // Takes the seat first and only then starts the state with the same start point. A failed
    // assertion here ends this helper, not the test that called it.
    void SitDown(Ptr<CharacterBase> c, const char* point) {
        auto start = bench->Find(point);
        ASSERT_TRUE(c->OccupyProp(seat, start));
        c->ChangeState(New<CharacterStateSitStart>(seat, start, Say("sits"), Say("cancelled")));
    }
};

TEST_F(CharacterTest, SitsDownRestsAndGetsUp) {
    auto c = NewCharacter();
    SitDown(c, "Model/Left0");
    EXPECT_FALSE(c->Get<Collider>()->Enabled());
    Seconds(1.0f);
    EXPECT_EQ(c->object->WorldPosition(), Vec3()); // placed only after the clip and its extra time
    Seconds(0.4f);
    EXPECT_EQ(c->GetCurrentCharacterState(), SIT_IDLE);
    // At the seat's x and z; the seat's height of 0.5 is not taken over.
    EXPECT_EQ(c->object->WorldPosition(), (Vec3{10, 0, 10}));
    Seconds(0.5f);
    EXPECT_EQ(log, Texts{"sits"});

    std::vector<Ref<Record>> sent;
    // Stands in for the server: keeps each route that is sent and gives no answer.
    NetworkManager::Instance().Client(TSocketType::TS).UseServer([&](const Record& route) -> Ref<Record> {
        sent.push_back(Ref(const_cast<Record*>(&route)));
        return nullptr;
    });
    GameManager->NetSync = NetSyncMode::Multi;
    c->object->Add<CharacterNetSync>();
    // The goal at z 20 lies straight ahead of the bench, so the character leaves by the front
    // after coming from the left. That is also why sit_end01 is played later and not sit_l_end01.
    EXPECT_TRUE(c->ReleasePropAndDoAction({10, 0, 20}, Say("walks"), ReleasePropOptions::SendSync));
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(As<Orvo::UnsitRoute>(sent[0])->Direction, PropActionPointDirection::Front);
    EXPECT_FALSE(
        c->ReleasePropAndDoAction({}, Say("never"), ReleasePropOptions::MandatoryRelease)); // already getting up
    bench->SetAngles({0, 90, 0}); // does not move the character's way off
    Seconds(1.2f);
    EXPECT_EQ(c->GetCurrentCharacterState(), IDLE);
    EXPECT_EQ(c->played, (Texts{"sit_l_start01", "sit_idle01", "sit_end01"}));
    // Front0 as it was when getting up began. After the bench's turn of 90 degrees, that point is
    // elsewhere.
    EXPECT_EQ(c->object->WorldPosition(), (Vec3{10, 0, 11}));
    EXPECT_EQ(c->currentAngle, 180);
    EXPECT_EQ(seat->GetOccupantCount(), 0);
    EXPECT_TRUE(c->Get<Collider>()->Enabled());
    EXPECT_EQ(log, (Texts{"sits", "walks"}));
}

TEST_F(CharacterTest, BenchDestroyedInMidRoutine) {
    auto c = NewCharacter();
    SitDown(c, "Model/Front0");
    Seconds(0.5f);
    DestroyNow(bench);
    Seconds(1.0f);
    EXPECT_EQ(c->GetCurrentCharacterState(), IDLE);
    EXPECT_TRUE(c->Get<Collider>()->Enabled());
    EXPECT_EQ(log, Texts{"cancelled"});
    EXPECT_EQ(TakeErrors().size(), 1u);
    // With the prop gone there is nothing to release, and the action runs at once.
    EXPECT_TRUE(c->ReleasePropAndDoAction({}, Say("walks"), 0));
    EXPECT_EQ(log.back(), "walks");
}

TEST_F(CharacterTest, BrokenOffWhileSittingDown) {
    auto c = NewCharacter();
    SitDown(c, "Model/Front0");
    // An ordinary release is refused while sitting down; a mandatory one breaks it off, and the
    // cancel action runs before the new one.
    EXPECT_FALSE(c->ReleasePropAndDoAction({}, Say("no"), 0));
    EXPECT_TRUE(c->ReleasePropAndDoAction({}, Say("leaves"), ReleasePropOptions::MandatoryRelease));
    EXPECT_EQ(log, (Texts{"cancelled", "leaves"}));
    EXPECT_EQ(seat->GetOccupantCount(), 0);
}

TEST_F(CharacterTest, GettingUpWhileSwitchedOff) {
    auto c = NewCharacter();
    SitDown(c, "Model/Front0");
    Seconds(2);
    c->ReleasePropAndDoAction({}, Say("walks"), 0);
    Seconds(0.3f);
    c->object->SetActive(false);
    // Switching off frees the seat at once, though the state itself stands still until the
    // character is switched on again.
    EXPECT_EQ(seat->GetOccupantCount(), 0);
    Seconds(3);
    EXPECT_EQ(c->GetCurrentCharacterState(), SIT_END);
    c->object->SetActive(true);
    Seconds(0.3f); // the time meanwhile has counted
    EXPECT_EQ(c->GetCurrentCharacterState(), IDLE);
    EXPECT_EQ(log, (Texts{"sits", "walks"}));
}

TEST_F(CharacterTest, DestroyedWhileGettingUp) {
    auto group = GameManager->Scene->CharacterGroup;
    auto c = NewCharacter();
    SitDown(c, "Model/Front0");
    Seconds(2);
    c->ReleasePropAndDoAction({}, Say("walks"), 0);
    Seconds(0.3f);
    DestroyNow(c->object);
    Seconds(1);
    EXPECT_TRUE(group->Children().empty());
    // The action that was to follow getting up is dropped with its character.
    EXPECT_EQ(log, Texts{"sits"});
    EXPECT_TRUE(seat->GetStartPoint({}));
}

TEST_F(CharacterTest, MachineRefusesSameStateAndTellsTheClassName) {
    auto c = SceneObject::Create("Player")->Add<PlayerCharacter>();
    EXPECT_EQ(c->GetCurrentCharacterState(), INVALID);
    EXPECT_TRUE(c->ChangeState(New<CharacterStateIdle>()));
    bool refused = false;
    // The second argument is run if the change is refused, here because the machine is already in
    // that state.
    c->ChangeState(New<CharacterStateIdle>(), Action<>([&] { refused = true; }));
    EXPECT_TRUE(refused);
    EXPECT_EQ(EventLogManager::Instance().GetSceneData(EventKeys::PlayerState), "CharacterStateIdle");
    EXPECT_EQ(Name(POND_FISHING_CAST), "POND_FISHING_CAST");
}

TEST_F(CharacterTest, ChangeAskedWhileLeavingIsDroppedAndReleased) {
    struct Other : CharacterState {
        Other() : CharacterState(WALK) {}
    };

    struct Stubborn : CharacterState {
        Stubborn() : CharacterState(TURN) {}

        void Leave() override { manager->ChangeState(other); }

        Ref<Other> other = New<Other>();
    };

    auto c = NewCharacter();
    auto s = New<Stubborn>();
    c->ChangeState(s);
    bool ended = false;
    // Fires when the dropped state is disposed of. The test's own reference to Stubborn keeps both
    // objects alive to be examined.
    s->other->Own(OnDispose([&] { ended = true; }));
    c->ChangeState(New<CharacterStateIdle>());
    EXPECT_EQ(c->GetCurrentCharacterState(), IDLE);
    EXPECT_TRUE(s->other->Invalid && ended);
}

TEST_F(CharacterTest, BenchOffersTheNearestFreePoint) {
    auto a = NewCharacter(), b = NewCharacter();
    // Front0 is 9 away, Front1 about 9.06 and Left0 about 10.05.
    EXPECT_EQ(seat->GetStartPoint({10, 0, 20}), bench->Find("Model/Front0"));
    EXPECT_TRUE(seat->OccupySocket(a, bench->Find("Model/Left0")));
    EXPECT_FALSE(seat->OccupySocket(b, bench->Find("Model/Front0"))); // the same place
    // Left0 would be nearer, but occupying it has taken the whole first seat.
    EXPECT_EQ(seat->GetStartPoint({0, 0, 10}), bench->Find("Model/Front1"));
    // Blocks the column x = 11 and with it Front1, the last start point that was free.
    GridSystem::Instance().SetOccupied(/*outdoor=*/true, GridRect{11, 11, -30, 30}, GridOccupants::PathObstacle);
    EXPECT_FALSE(seat->GetStartPoint({0, 0, 10}));
    EXPECT_EQ(seat->GetDirection(nullptr), PropActionPointDirection::Unknown);
    EXPECT_EQ(seat->GetEndPoint(a, PropActionPointDirection::Right), nullptr);
    // No character matches the seat without an occupant, here the second.
    EXPECT_EQ(seat->GetSocketPoint(nullptr), bench->Find("Model/Seat1"));
    DestroyNow(a->object);
    EXPECT_EQ(seat->GetOccupantCount(), 0);
}

TEST_F(CharacterTest, SwingIsWaitedForAndBedIsLeft) {
    auto c = NewCharacter();
    seat->sitType = SitType::Swing;
    auto swing = seat->object->Add<TraitPropFXActorSwing>();
    swing->swingPart = bench->Find("Model/Seat0");
    SitDown(c, "Model/Front0");
    Seconds(2);
    EXPECT_EQ(c->object->Parent(), swing->swingPart);
    // Getting up has to wait for the swing to come to rest, so 3 s later the last clip is still
    // the idle one, though the swing's playing has ended.
    c->ReleasePropAndDoAction({}, nullptr, 0);
    Seconds(3);
    EXPECT_FALSE(swing->playing);
    EXPECT_EQ(c->played.back(), "sit_idle01");
    swing->swingMoving = false;
    Seconds(1);
    EXPECT_EQ(c->GetCurrentCharacterState(), IDLE);
    EXPECT_EQ(c->object->Parent(), GameManager->Scene->CharacterGroup);

    auto bed = Instantiate(ParseTemplate("Bed @PhysicalObject @TraitPropActionPointLie socketSets=[[In,,,Right]]\n  In "
                                         "0,1,0\n  Right 2,0,0 angles=0,90,0\n"));
    auto lie = bed->Get<TraitPropActionPointLie>();
    ASSERT_TRUE(c->OccupyProp(lie, bed->Find("Right")));
    c->ChangeState(New<CharacterStateLieStart>(lie, bed->Find("Right"), Say("lies"), nullptr));
    Seconds(1);
    c->ReleasePropAndDoAction({}, nullptr, 0);
    Seconds(1);
    // The goal {0, 0, 0} lies on the left side of the bench, hence sit_l_end01 after a start from
    // the front.
    EXPECT_EQ(
        c->played, (Texts{"sit_start01", "sit_idle01", "sit_l_end01", "lie_r_start01", "lie_idle01", "lie_r_end01"}));
    EXPECT_EQ(c->currentAngle, 90);
    EXPECT_EQ(log, (Texts{"sits", "lies"}));
}

TEST_F(CharacterTest, SwingDestroyedUnderACharacter) {
    auto c = NewCharacter();
    seat->sitType = SitType::Swing;
    seat->object->Add<TraitPropFXActorSwing>()->swingPart = bench->Find("Model/Seat0");
    SitDown(c, "Model/Front0");
    Seconds(2);
    DestroyNow(bench);
    Seconds(1);
    // While seated, the character is a child of the swinging part, and destroying an object takes
    // its children along; it must have been moved out in time.
    ASSERT_TRUE(c);
    EXPECT_TRUE(c->ReleasePropAndDoAction({}, Say("walks"), 0));
    EXPECT_EQ(log.back(), "walks");
    EXPECT_TRUE(c->Get<Collider>()->Enabled());
}
}
