// Characters on props: getting on and off, and everything that can go wrong in between.
#include "characters/attachments/character_shadow.h"
#include "characters/attachments/character_tail.h"
#include "characters/character_test.h"
#include "characters/presence/character_net_sync.h"
#include "characters/states/character_state_gestures.h"
#include "characters/states/character_state_wardrobe.h"
#include "characters/states/props/character_state_co_play.h"
#include "characters/states/props/character_state_lie.h"
#include "characters/states/props/character_state_play.h"
#include "characters/states/props/character_state_sit.h"
#include "characters/test_props.h"
#include "core/game/game_manager.h"
#include "engine/render/mesh_renderer.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"
#include "world/effects/trait_prop_fx_actor_swing.h"
#include "world/objects/identity.h"
#include "world/traits/character_traits.h"

namespace {
using TestProps::Bench, TestProps::Bed, TestProps::Toy, TestProps::Roundabout, TestProps::Seesaw;

// Put creates a prop, GetOn reserves a place on it and starts the matching state, and Rest waits
// until the character has settled. The callbacks write words into log, so its order shows which of
// them ran and when. Most tests then release or disturb the character and finish with
// ExpectStandingFree, which looks for anything the prop may have left behind.
struct OnPropsTest : CharacterTest {
    Meadow meadow = Meadow::Open(21);
    Ptr<SceneObject> prop;
    Ptr<TraitPropActionPoint> places;
    Ptr<Stroller> mira = NewCharacter();

    OnPropsTest() { mira->object->Add<CharacterShadow>(); }

    void Put(const std::string& text) {
        prop = Instantiate(ParseTemplate(text));
        prop->Add<Identity>()->Set(InstanceID{IdentifierType::Facility, 7}, 0);
        places = prop->Get<TraitPropActionPoint>();
    }

    // Seats and beds are recognised by their action point, toys by their effect trait, and what
    // remains is taken for a prop for two. Only the two play states have a callback for the end of
    // playing, which logs "ends".
    Ref<CharacterState> StartState(Ptr<SceneObject> point) {
        auto rests = Say("rests"), cancelled = Say("cancelled");
        if (As<TraitPropActionPointSit>(places)) return New<CharacterStateSitStart>(places, point, rests, cancelled);
        if (As<TraitPropActionPointLie>(places)) return New<CharacterStateLieStart>(places, point, rests, cancelled);
        if (auto toy = prop->Get<TraitPropFXActorPlay>())
            return New<CharacterStatePlayStart>(toy, rests, cancelled, Say("ends"));
        if (auto toy = prop->Get<TraitPropFXActorNPlay>())
            return New<CharacterStateNPlayStart>(toy, rests, cancelled, Say("ends"));
        return New<CharacterStateCoPlayReady>(prop->Get<TraitPropFXActorCoPlay>(), rests, cancelled);
    }

    void GetOn(Ptr<CharacterBase> character, const char* pointName = "Front") {
        auto point = prop->Find(pointName);
        // The warp has to come before the reservation, because a warp releases a reserved place.
        character->WarpTo({point->WorldPosition().x, point->WorldPosition().z});
        ASSERT_TRUE(character->OccupyProp(places, point));
        character->ChangeState(StartState(point));
    }

    void Rest(const char* pointName = "Front") {
        GetOn(mira, pointName);
        ASSERT_TRUE(RunUntil([&] { return !log.empty(); }));
        // Emptying the log here means that a test which calls Rest sees only the words logged
        // afterwards.
        EXPECT_EQ(std::exchange(log, {}), Texts{"rests"});
    }

    // Holds for each kind of prop and each way of leaving it. Sitting down switches off the
    // collider and the shadow, shifts the model away from the object and may add clips, so all of
    // these must be back to normal.
    void ExpectStandingFree() {
        EXPECT_EQ(Name(mira->GetCurrentCharacterState()), "IDLE");
        EXPECT_TRUE(Plays(mira, "w_idle01"));
        EXPECT_FALSE(mira->GetOccupyingProp());
        // places is null once the prop has been destroyed, and then there is no occupant to look
        // for.
        EXPECT_TRUE(!places || places->GetOccupantIndex(mira) < 0);
        EXPECT_TRUE(mira->Get<Collider>()->Enabled());
        EXPECT_TRUE(mira->Get<CharacterShadow>()->IsShown());
        EXPECT_FALSE(mira->GetEquippedTool());
        EXPECT_FALSE(mira->HasAnimation("phone", "talk01")) << "the prop's clips have been removed";
        EXPECT_AT(mira->GetModelPosition(), mira->object->WorldPosition());
        // Props stand at 4,4, and the points where characters get off are at least one unit away.
        EXPECT_GT(Length(mira->currentPosition - Vec2{4, 4}), 0.9f) << "outside the prop";
    }
};

TEST_F(OnPropsTest, TheModelMovesOntoTheSeatBeforeTheCharacterDoes) {
    Put(Bench);
    GetOn(mira, "Left");
    Run(1);
    EXPECT_TRUE(Plays(mira, "sit_l_start01"));
    EXPECT_FALSE(mira->Get<Collider>()->Enabled());
    EXPECT_FALSE(mira->Get<CharacterShadow>()->IsShown());
    // After one second the model is already on the seat, while the character still counts as
    // standing at the Left point. When the character follows, the model's offset has to shrink by
    // the same amount, or the figure would jump.
    EXPECT_EQ(mira->currentPosition, (Vec2{3, 4}));
    Vec3 figure = mira->GetModelPosition();
    EXPECT_AT(figure, Vec3{4, 0.08f, 4}); // the seat is a little higher than in the clips
    Run(0.6f);
    EXPECT_TRUE(Plays(mira, "sit_idle01"));
    EXPECT_EQ(mira->object->WorldPosition(), (Vec3{4, 0, 4}));
    EXPECT_AT(mira->GetModelPosition(), figure);
    EXPECT_EQ(log, Texts{"rests"});
    mira->Get<CharacterShadow>()->InitShadow(); // as happens when the player changes the quality
    EXPECT_FALSE(mira->Get<CharacterShadow>()->IsShown());
}

TEST_F(OnPropsTest, GetsUpWhereTheSeatWasAndNotifiesOtherPlayers) {
    Put(Bench);
    Rest("Left");
    GameManager->NetSync = NetSyncMode::Multi;
    mira->object->Add<CharacterNetSync>();
    // The turn comes after she sat down. She still gets off at 4,5, facing 180, where the Front
    // point was before.
    prop->SetAngles({0, 10, 0}); // doesn't change where the character gets off
    // She came from the left, but the target at 4,9 lies in front of the bench, so she leaves by
    // Front, and that name is what the other players receive.
    EXPECT_TRUE(mira->ReleasePropAndDoAction({4, 0, 9}, Say("walks"), ReleasePropOptions::SendSync));
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_NE(sent[0].find("UnsitRoute"), std::string::npos);
    EXPECT_NE(sent[0].find("Front"), std::string::npos);
    // Once she is getting off, even a mandatory release is refused and its action is dropped, so
    // "never" isn't logged.
    EXPECT_FALSE(mira->ReleasePropAndDoAction({}, Say("never"), ReleasePropOptions::MandatoryRelease));
    Run(1.5f);
    ExpectStandingFree();
    EXPECT_AT(mira->currentPosition, Vec2{4, 5});
    EXPECT_NEAR(mira->currentAngle, 180, 0.01f);
    EXPECT_EQ(log, Texts{"walks"});
}

TEST_F(OnPropsTest, OnlyAMandatoryReleaseInterruptsSittingDown) {
    Put(Bench);
    GetOn(mira);
    EXPECT_FALSE(mira->ReleasePropAndDoAction({}, Say("no"), {}));
    // No time passes between the release and the check: the start state is cancelled first, then
    // the action runs at once, without a clip for getting up.
    EXPECT_TRUE(mira->ReleasePropAndDoAction({}, Say("leaves"), ReleasePropOptions::MandatoryRelease));
    EXPECT_EQ(log, (Texts{"cancelled", "leaves"}));
    EXPECT_EQ(places->GetOccupantCount(), 0);
}

TEST_F(OnPropsTest, AfterAnyInterruptionTheCharacterHasLeftTheProp) {
    // The actions reach prop through the fixture, so one table serves every prop that Put creates
    // later. With five props and five moments the six mishaps make 150 cases, and SCOPED_TRACE
    // names the one that fails.
    const std::map<std::string, Action<>> mishaps{{"the prop is destroyed", [&] { DestroyNow(prop); }},
        {"the prop is switched off", [&] { prop->SetActive(false); }}, {"a warp", [&] { mira->WarpTo({-3, -3}); }},
        {"being switched off for a while",
            [&] {
                mira->SetActive(false);
                // The frame in between lets the game run while she is off; without it the two
                // calls would follow each other within one frame.
                RunFrames(1);
                mira->SetActive(true);
            }},
        {"the phone", [&] { mira->ChangeState(New<CharacterStatePhoneAnswer>()); }},
        {"a walk", [&] { mira->MoveTo({-3, 0, -3}, ReleasePropOptions::MandatoryRelease); }}};
    struct Moment {
        float secondsOn;
        bool isGettingOff;
    };
    auto partner = NewCharacter({-8, -8});
    // The early moments fall while she is getting on and the later ones when she has been on the
    // prop for some time. The last pair differs only in whether she has been told to get off.
    for (std::string kind : {std::string(Bench), std::string(Bed), Toy, Roundabout, Seesaw})
        for (auto moment : {Moment{0.7f, false}, {1.25f, false}, {2.6f, false}, {6, false}, {6, true}})
            for (auto& [name, mishap] : mishaps) {
                SCOPED_TRACE(
                    kind.substr(0, kind.find(' ')) + ", " + name + " after " + std::to_string(moment.secondsOn));
                Put(kind);
                GetOn(mira);
                // A seesaw needs a second player to get going. On the other props the partner just
                // stands aside.
                if (kind == Seesaw) GetOn(partner, "Front1");
                // Ten frames count as a second, and the fraction is cut off: 1.25 gives 12 frames.
                RunFrames(int(moment.secondsOn * 10));
                if (moment.isGettingOff) mira->ReleasePropAndDoAction({}, nullptr, {});
                // Two frames later getting off is under way, so the mishap hits the middle of it
                // rather than its first moment.
                RunFrames(2);
                mishap();
                // Seven seconds leave time to finish getting off or to walk to -3,-3.
                RunFrames(70);
                ExpectStandingFree();
                // The next round puts its prop in the same place, so this one has to go first,
                // together with the partner's seat on it.
                DestroyNow(prop);
            }
}

TEST_F(OnPropsTest, ADisabledCharacterFreesItsSeatAndLeavesOnceEnabled) {
    Put(Bench);
    Rest();
    mira->ReleasePropAndDoAction({}, Say("walks"), {});
    Run(0.3f);
    mira->object->SetActive(false);
    // The seat is free at once, for others to use, but the character stays in SIT_END for as long
    // as it is off. It finishes getting up only after it is enabled, and then the action runs.
    EXPECT_EQ(places->GetOccupantCount(), 0);
    Run(3);
    EXPECT_EQ(mira->GetCurrentCharacterState(), SIT_END);
    mira->object->SetActive(true);
    Run(0.3f);
    EXPECT_EQ(log, Texts{"walks"});
}

TEST_F(OnPropsTest, ACharacterThatIsDestroyedWhileGettingUpDoesNothingMore) {
    Put(Bench);
    Rest();
    mira->ReleasePropAndDoAction({}, Say("walks"), {});
    Run(0.3f);
    // The action waiting for the end of getting up must not run for a character that is gone, and
    // its seat must not stay taken.
    DestroyNow(mira->object);
    Run(1);
    EXPECT_EQ(log, Texts());
    EXPECT_EQ(places->GetOccupantCount(), 0);
}

TEST_F(OnPropsTest, ReservingAnotherPropReleasesTheFirst) {
    Put(Bench);
    // The next Put overwrites prop and places, so the bench's action point is kept here to be
    // checked at the end.
    auto bench = places;
    mira->OccupyProp(bench, prop->Find("Front"));
    Put(Bed);
    mira->OccupyProp(places, prop->Find("Front"));
    EXPECT_EQ(bench->GetOccupantCount(), 0);
}

TEST_F(OnPropsTest, APlaceThatIsOnlyReservedIsReleasedToo) {
    Put(Bench);
    // No state has been started, so leaving a state can't be what frees the place. Both the warp
    // and OnFreeResource have to do it themselves.
    for (Action<> end : {Action<>([&] { mira->WarpTo({-3, -3}); }), Action<>([&] { mira->OnFreeResource(); })}) {
        ASSERT_TRUE(mira->OccupyProp(places, prop->Find("Front")));
        end();
        EXPECT_EQ(places->GetOccupantCount(), 0);
    }
}

TEST_F(OnPropsTest, AWarpWhileWaitingForAPartnerRemovesThePropsClips) {
    std::string ownClips = Seesaw;
    // Swaps the seven characters "[,yes01" for a clip from the phone set, which the character
    // doesn't have by itself. If the template of the seesaw changes and the text isn't found,
    // replace throws.
    Put(ownClips.replace(ownClips.find("[,yes01"), 7, "[phone,talk01"));
    GetOn(mira);
    // COPLAY_HOLD is the wait for the second player. The prop's clips are already loaded by then,
    // although nobody plays yet.
    ASSERT_TRUE(RunUntilState(mira, COPLAY_HOLD));
    EXPECT_TRUE(mira->HasAnimation("phone", "talk01"));
    mira->WarpTo({-3, -3});
    Run(1);
    ExpectStandingFree();
}

TEST_F(OnPropsTest, ABenchOffersTheNearestFreePoint) {
    Put(Bench);
    auto other = NewCharacter();
    EXPECT_EQ(places->GetStartPoint({4, 0, 9}), prop->Find("Front"));
    // Left and Front lead to the same seat, so taking one closes the other. From 0,4 the Left
    // point at 3,4 would be nearest, but only Front1 still leads to a free seat.
    EXPECT_TRUE(places->OccupySocket(other, prop->Find("Left")));
    EXPECT_FALSE(places->OccupySocket(mira, prop->Find("Front"))); // leads to the same seat
    EXPECT_EQ(places->GetStartPoint({0, 0, 4}), prop->Find("Front1"));
    // The obstacle blocks the last point that was left, so there is nowhere to start from, even
    // though a seat is free.
    GridSystem::Instance().GetGrid(/*outdoor=*/true, 5, 5)->SetOccupant(GridOccupants::PathObstacle);
    EXPECT_FALSE(places->GetStartPoint({0, 0, 4}));
    EXPECT_EQ(places->GetDirection(nullptr), PropActionPointDirection::Unknown);
    EXPECT_EQ(places->GetEndPoint(other, PropActionPointDirection::Right), nullptr);
    EXPECT_EQ(places->GetEndPoint(mira, PropActionPointDirection::Left), nullptr) << "she isn't sitting there";
    // Without a character the answer is Seat1, the seat that the other one hasn't taken.
    EXPECT_EQ(places->GetSocketPoint(nullptr), prop->Find("Seat1"));
    DestroyNow(other->object);
    EXPECT_EQ(places->GetOccupantCount(), 0);
}

TEST_F(OnPropsTest, MovesWithTheSwingAndGetsOffOnceItHasStopped) {
    Put(Bench);
    As<TraitPropActionPointSit>(places)->sitType = SitType::Swing;
    auto swing = prop->Add<TraitPropFXActorSwing>();
    swing->swingPart = prop->Find("Seat0");
    swing->l = 20;
    Rest();
    // The seat is at 4 on the z axis, so with the part moved by 0.5 the model has to be at 4.5.
    swing->swingPart->position.z += 0.5f;
    RunFrames(1);
    EXPECT_NEAR(mira->GetModelPosition().z, 4.5f, 0.01f);
    mira->ReleasePropAndDoAction({}, nullptr, {});
    // The order to get off is kept while the swing moves: a second later she still sits. Only when
    // the swing has stopped does she get up, which takes less than 1.5 seconds.
    Run(1);
    EXPECT_TRUE(swing->IsSwingMove());
    EXPECT_TRUE(Plays(mira, "sit_idle01"));
    ASSERT_TRUE(RunUntil([&] { return !swing->IsSwingMove(); }));
    Run(1.5f);
    ExpectStandingFree();
}

TEST_F(OnPropsTest, ASeatedCharacterKeepsTheSeatWhileWaitingForTheHairdresser) {
    Put(Bench);
    // SetPropAttached puts her on the seat straight away, without walking or sitting down. Its
    // callback changes the state, and the place must survive that, so that a release can still
    // lead to SIT_END.
    CharacterHelper::SetPropAttached(mira, places, [&] { mira->ChangeState(New<CharacterStateBeautyWait>()); });
    EXPECT_EQ(mira->currentPosition, (Vec2{4, 4}));
    ASSERT_TRUE(RunUntilState(mira, BEAUTY_WAIT));
    EXPECT_EQ(places->GetOccupantIndex(mira), 0);
    mira->ReleasePropAndDoAction({}, nullptr, {});
    EXPECT_EQ(mira->GetCurrentCharacterState(), SIT_END);
}

TEST_F(OnPropsTest, OrdersToLeaveAToyAreExecutedEvenIfItIsDestroyed) {
    Put(Seesaw);
    GetOn(mira);
    ASSERT_TRUE(RunUntilState(mira, COPLAY_HOLD));
    // While she waits on the seesaw neither order can be carried out at once, and the second
    // replaces the first.
    mira->MoveTo({3, 0, -3}, /*stopDistance: it is there already*/ 20, Say("first arrived"), Say("first cancelled"));
    mira->MoveTo({-3, 0, -3}, 0, Say("arrived"), Say("cancelled"));
    DestroyNow(prop);
    Run(8);
    // The first word comes from the state for getting on, which never reached "rests". Then the
    // replaced order is cancelled, and the last one is carried out although the prop is gone.
    EXPECT_EQ(log, (Texts{"cancelled", "first cancelled", "arrived"}));
}

TEST_F(OnPropsTest, ATailIsHiddenOnASeatAndShownAgainAfterwards) {
    auto tail = SceneObject::Create("Tail", mira->GetSocket(EquipmentSocket::Tail));
    auto model = tail->Add<SkinnedMeshRenderer>();
    tail->Add<TraitCharacterTail>([](auto& trait) {
        trait.animSetName = "AnimSet_human";
        trait.bundleNumber = -1;
    });
    tail->Add<CharacterTail>();
    Put(Bench);
    Rest();
    EXPECT_FALSE(model->Enabled());
    // A warp skips getting up, so the tail has to come back without the clips that normally end
    // the sitting.
    mira->WarpTo({-3, -3});
    RunFrames(1);
    EXPECT_TRUE(model->Enabled());
}

TEST_F(OnPropsTest, GetsOutOfABedAtItsSide) {
    Put(Bed);
    Rest();
    EXPECT_TRUE(Plays(mira, "lie_idle01"));
    mira->ReleasePropAndDoAction({}, nullptr, {});
    RunFrames(1);
    EXPECT_TRUE(Plays(mira, "lie_r_end01"));
    Run(2);
    // She leaves along the x axis, two units from the middle of the bed, and faces the same way.
    EXPECT_AT(mira->currentPosition, Vec2{6, 4});
    EXPECT_NEAR(mira->currentAngle, 90, 0.01f);
}

TEST_F(OnPropsTest, PlaysThePropsOwnClipToTheEndOfItsLoop) {
    Put(Toy);
    Rest();
    EXPECT_TRUE(Plays(mira, "phone@talk01"));
    mira->ReleasePropAndDoAction({}, Say("walks"), {});
    // Leaving waits for the loop to finish, so 1.8 seconds after the release she is only in
    // PLAY_END. Another 0.8 seconds see her standing where the toy lets her off.
    Run(1.8f);
    EXPECT_EQ(mira->GetCurrentCharacterState(), PLAY_END);
    Run(0.8f);
    ExpectStandingFree();
    EXPECT_AT(mira->currentPosition, Vec2{4, 6});
    EXPECT_NEAR(mira->currentAngle, 30, 0.01f);
    EXPECT_EQ(log, Texts{"walks"});
}

TEST_F(OnPropsTest, CharactersOnARoundaboutPlayAndStopIndependently) {
    Put(Roundabout);
    auto other = NewCharacter();
    GetOn(mira);
    GetOn(other, "Front1");
    // Nobody is told to get off: the other one's turn ends by itself, which logs the only "ends".
    // Mira's dance goes on and she keeps her place.
    ASSERT_TRUE(RunUntil([&] { return Plays(other, "bow01"); }));
    EXPECT_EQ(log, (Texts{"rests", "rests", "ends"}));
    ASSERT_TRUE(RunUntilState(other, IDLE));
    EXPECT_TRUE(Plays(mira, "dance01"));
    EXPECT_EQ(places->GetOccupantCount(), 1);
}

TEST_F(OnPropsTest, CharactersOnASeesawStartAndStopTogether) {
    Put(Seesaw);
    auto other = NewCharacter();
    GetOn(mira);
    GetOn(other, "Front1");
    // The first to be ready holds until the other is too, and then both enter COPLAY_START in the
    // same frame.
    ASSERT_TRUE(RunUntilState(mira, COPLAY_HOLD));
    EXPECT_EQ(other->GetCurrentCharacterState(), COPLAY_READY);
    ASSERT_TRUE(RunUntilState(mira, COPLAY_START));
    EXPECT_EQ(other->GetCurrentCharacterState(), COPLAY_START);
    Run(3);
    EXPECT_TRUE(Plays(mira, "dance01") && Plays(other, "row01"));

    // Only Mira is told to leave, yet the other one bows and gets off as well. Her action runs
    // once, and nothing is logged for the partner.
    mira->ReleasePropAndDoAction({}, Say("walks"), {});
    ASSERT_TRUE(RunUntil([&] { return Plays(other, "bow01"); }));
    Run(3);
    ExpectStandingFree();
    EXPECT_AT(other->currentPosition, Vec2{5, 6});
    EXPECT_EQ(log, (Texts{"rests", "rests", "walks"}));
}
}
