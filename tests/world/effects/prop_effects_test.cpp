// What props do on their own, when they are touched, and when characters play with them.
#include "characters/character_test.h"
#include "characters/states/props/character_state_co_play.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/avatar/avatar_data.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/action_points/trait_prop_anim_events.h"
#include "world/action_points/trait_prop_collision_events.h"
#include "world/creatures/creature_manager.h"
#include "world/effects/prop_fx_manager.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"
#include "world/effects/trait_prop_fx_actor_swing.h"
#include "world/effects/trait_prop_fx_creature.h"
#include "world/effects/trait_prop_fx_dice.h"
#include "world/effects/trait_prop_fx_idle.h"
#include "world/effects/trait_prop_fx_touch.h"
#include "world/objects/identity.h"
#include "world/traits/prop_conditions.h"
#include <set>

namespace {
// The curves of ring and m_round lift Part off its rest position, which lets tests see that a clip
// has posed the model. The lengths matter, too, as many tests below count on them.
constexpr char TestClips[] = R"(
idle length=1 wrap=Loop
rare length=2
ring length=1
  Part position.y  0 0  1 4
walkIn length=1
start length=1
m_round length=2 wrap=Loop
  Part position.y  0 1  1 2
end length=0.5
)";

// Sets up a meadow with a camera that looks at the origin, where Put places the prop under test.
// Tests then start effects on the prop's components and judge them by the clips, particles and
// child objects they leave behind.
struct PropEffectsTest : CharacterTest {
    Meadow meadow = Meadow::Open(21);
    Ptr<SceneObject> camera = Instantiate(ParseTemplate("Eye 0,1,15 angles=0,180,0  @Camera main"));
    Ptr<SceneObject> prop;

    // Creates a prop whose root has these components and a clip player with TestClips.
    Ptr<SceneObject> Put(const std::string& components) {
        // The components end up on the root's own line of the template; the indented lines become
        // its children, with Flag switched off at first.
        prop = Instantiate(ParseTemplate("Prop  @ClipPlayer  " + components + R"(
  Part    @MeshFilter mesh=Bench  @MeshRenderer
  Flag    off  @MeshFilter mesh=Coin  @MeshRenderer
  Sparks  @ParticleSystem playsAtOnce=0
  Rain    @ParticleSystem playsAtOnce=0
)"));
        for (auto& clip : AnimationClip::ParseSet(TestClips, "test"))
            prop->Get<ClipPlayer>()->AddClip(clip, clip->name);
        // Frames of zero length let the new components start without using up any clip time.
        RunFrames(2, 0);
        return prop;
    }

    // Returns the first enabled state in the player's order, or "-" if none is enabled.
    static std::string ClipOf(Ptr<SceneObject> shown) {
        for (auto& state : shown->GetInChildren<ClipPlayer>()->States())
            if (state->Enabled()) return state->name;
        return "-";
    }
    // Returns the clips played one after the other.
    Texts ClipsDuring(float seconds) {
        Texts clips;
        // The clip is sampled before time moves on, every 0.05 seconds. A clip that follows itself
        // is listed once, so repeated rounds of a loop give a single entry.
        for (float time = 0; time < seconds; time += 0.05f, RunFrames(1, 0.05f))
            if (auto clip = ClipOf(prop); clip != "-" && (clips.empty() || clips.back() != clip)) clips.push_back(clip);
        return clips;
    }
    bool Emits(const char* name) { return prop->Find(name)->Get<ParticleSystem>()->IsPlaying(); }
};

const std::string Idle = "@TraitPropFXAnimIdle anim=. baseIdleClips=[idle] selectiveIdleClips=[rare] ";
// A plain touch plays ring, whereas walkIn depends on the condition $PseudoTouch. The flag, sparks
// and colour are switched by events at 0.1 of ring, and the flag goes off again at 0.9, so halfway
// through the clip they are all in effect.
const std::string Bell = Idle +
                         "@TraitPropFXAnimTouch anim=. touchClips=[ring],[walkIn,$PseudoTouch] "
                         "@TraitPropFXParticleIdle baseIdleParticles=[Rain] "
                         "@TraitPropAnimEvents animEvents=[ring,SceneObjectOn,flag,0.1],[ring,ParticleOn,sparks,0.1],"
                         "[ring,MaterialPropertySet,red,0.1],[ring,SceneObjectOff,flag,0.9] "
                         "@TraitPropAnimEventActionSceneObject sceneObjects=[flag,Flag] "
                         "@TraitPropAnimEventActionParticle particles=[sparks,Sparks] "
                         "@TraitPropAnimEventActionMaterialProperty materialProperties=[red,Flag,_Color,Color,FF0000] ";
// The toy names its middle clip round, but TestClips has just m_round, which is found for a male
// actor and not for a female one.
const std::string Toy = Idle + "@TraitPropFXActorPlay anim=. startClip=start idleClip=round endClip=end ";

TEST_F(PropEffectsTest, ATouchInterruptsTheIdleClipOnceAndTriggersItsEvents) {
    auto touch = Put(Bell)->Get<TraitPropFXAnimTouch>();
    EXPECT_EQ(ClipOf(prop), "idle");
    touch->Play();
    Run(0.5f);
    // Neither this second touch nor the idle effect may take over from the running clip.
    touch->Play();
    prop->Get<TraitPropFXAnimIdle>()->Play();
    EXPECT_EQ(ClipOf(prop), "ring");
    EXPECT_TRUE(prop->Find("Flag")->ActiveSelf() && Emits("Sparks"));
    EXPECT_EQ(prop->Find("Flag")->Get<Renderer>()->materials[0]->GetColor("_Color"), Color::Of(0xFF0000));
    // 1.1 seconds after the first touch the ring of one second is over; had the second touch
    // restarted it, it would last until 1.5.
    Run(0.6f);
    EXPECT_EQ(ClipOf(prop), "idle");
    EXPECT_FALSE(touch->IsPlaying() || prop->Find("Flag")->ActiveSelf());
}

TEST_F(PropEffectsTest, AnEffectInterruptedByHidingOrPoolingLeavesNoTraces) {
    ResourceHelper::Initialize();
    const Action<> hide = [&] { prop->SetActive(false), Run(0.2f), prop->SetActive(true); };
    // The prop goes through the pool and has to come back as the same object, since the checks
    // after it go on using prop.
    const Action<> pool = [&] {
        ResourceHelper::FreePool(E_POOL_TYPE::Prop, "Prop", prop);
        Run(0.2f);
        ASSERT_EQ(ResourceHelper::LoadPool(E_POOL_TYPE::Prop, "Prop"), prop);
    };
    // Pairs the components of a prop with the call that starts its effect: a touch clip, a looping
    // play clip and a swing.
    const std::pair<std::string, Action<>> effects[] = {{Bell, [&] { prop->Get<TraitPropFXAnimTouch>()->Play(); }},
        {Toy + "loopIdle",
            [&] {
                prop->Get<TraitPropFXActorPlay>()->SetActorHint(Blueprint::Gender::Male);
                prop->Get<TraitPropFXActorPlay>()->PlayIdle();
            }},
        {Idle + "@TraitPropFXActorSwing swingPart=Part", [&] { prop->Get<TraitPropFXActorSwing>()->Play(); }}};
    // Six combinations, each with a prop of its own, which is destroyed at the end so that it
    // cannot affect the next one.
    for (auto& interrupt : {hide, pool})
        for (auto& [components, play] : effects) {
            SCOPED_TRACE(components);
            auto part = Put(components)->Find("Part");
            auto isAtRest = [&] { return part->position == Vec3() && part->rotation == Quat(); };
            play();
            Run(0.5f);
            // Without a displaced part the check after the interruption would prove nothing.
            ASSERT_FALSE(isAtRest());
            interrupt();
            EXPECT_TRUE(isAtRest());
            // The interrupted clip must not resume, so three seconds show the idle clip alone.
            EXPECT_EQ(ClipsDuring(3), Texts{"idle"});
            EXPECT_FALSE(prop->Find("Flag")->ActiveSelf() || Emits("Sparks"));
            // Rain is an idle effect of the bell and has to run again after the interruption; the
            // other props do not start it.
            EXPECT_EQ(Emits("Rain"), components == Bell);
            // The red set by the bell's event has to be gone from the material as well.
            EXPECT_EQ(prop->Find("Flag")->Get<Renderer>()->Materials()[0]->GetColor("_Color"), Color());

            play();
            Run(0.5f);
            EXPECT_FALSE(isAtRest()) << "it can be used again";
            DestroyNow(prop);
        }
}

TEST_F(PropEffectsTest, AnIdleClipMovesTheModelOnlyWhileACameraSeesIt) {
    // Turns the camera away from the prop. The clip must then leave the bell's rotation untouched,
    // although 0.7 seconds pass.
    camera->SetAngles({});
    auto bell = Instantiate(LoadTemplate("Bell Post"))->Find("DRT/Bell");
    Run(0.7f);
    EXPECT_EQ(bell->rotation, Quat());
    camera->SetAngles({0, 180, 0});
    RunFrames(2);
    EXPECT_NE(bell->rotation, Quat());
}

TEST_F(PropEffectsTest, WalkingIntoAPropPlaysAnotherClipThanATapAndOnlyOnce) {
    Put(Bell + "@TraitPropCollisionEvents collisionEvents=[Enter,Touch,bell],[Exit,Untouch,bell] "
               "@TraitPropCollisionEventActionTouch touches=bell");
    auto events = prop->Get<TraitPropCollisionEvents>();
    // The character stands away from the prop because the trigger methods are called directly,
    // with its collider as the argument.
    auto walker = NewCharacter({5, 5})->object->Add<SphereCollider>();
    events->OnTriggerEnter(walker);
    EXPECT_EQ(ClipsDuring(1.5f), (Texts{"walkIn", "idle"}));
    // The condition that selects walkIn holds just for the call and must not leak into later
    // touches.
    EXPECT_FALSE(PropConditions::Holds("$PseudoTouch"));
    // A second Enter without an Exit in between does not count as a new touch.
    events->OnTriggerEnter(walker);
    EXPECT_EQ(ClipOf(prop), "idle");

    events->OnTriggerExit(walker);
    events->OnTriggerEnter(walker);
    EXPECT_EQ(ClipOf(prop), "walkIn");
    // Leaving cuts walkIn short, before its one second is over.
    events->OnTriggerExit(walker);
    EXPECT_EQ(ClipOf(prop), "idle");
}

TEST_F(PropEffectsTest, AnEventCanDependOnAnEmptyPlace) {
    // Both points lie on Part. The flag's event carries the condition that place 0 is empty, so it
    // is dropped while someone occupies that place.
    Put("@TraitPropActionPointPlay points=[Part,Part] "
        "@TraitPropAnimEvents animEvents=[ring,SceneObjectOn,flag,0,$Prop.IsEmpty(0)] "
        "@TraitPropAnimEventActionSceneObject sceneObjects=[flag,Flag]");
    auto places = prop->Get<TraitPropActionPointPlay>();
    places->OccupySocket(NewCharacter(), prop->Find("Part"));
    // Fires the events of ring without playing the clip, so the condition alone decides about the
    // flag.
    prop->Get<TraitPropAnimEvents>()->SimulateEvent("ring");
    EXPECT_FALSE(prop->Find("Flag")->ActiveSelf());
    places->Reset();
    prop->Get<TraitPropAnimEvents>()->SimulateEvent("ring");
    EXPECT_TRUE(prop->Find("Flag")->ActiveSelf());
}

TEST_F(PropEffectsTest, APlayerWhoStopsOnADanceFloorDances) {
    // The box reaches 1.5 from its centre along x and z, so a character at x = 3 is outside and
    // one at x = 1 is inside.
    Put("@BoxCollider isTrigger size=3,0.4,3 @TraitPropCollisionEventActionZone zones=floor");
    auto mira = NewCharacter({3, 0});
    DataManager::Instance().NewMyAvatar(1)->Character = mira;
    // The zone is announced while the character still stands outside the box, so for two seconds
    // nothing may happen.
    prop->Send("ZoneEnter", std::string("floor"));
    Run(2);
    EXPECT_EQ(mira->GetCurrentCharacterState(), IDLE);
    mira->WarpTo({1, 0});
    Run(0.7f);
    EXPECT_EQ(mira->GetCurrentCharacterState(), PLAY_ANIM);
    EXPECT_EQ(mira->CurrentAnimName().ends_with("dance01"), true);
}

TEST_F(PropEffectsTest, PlayingHasAStartWholeRoundsAndOneEnd) {
    auto toy = Put(Toy + "loopIdle")->Get<TraitPropFXActorPlay>();
    toy->SetActorHint(Blueprint::Gender::Male);
    toy->Play();
    // After 3.6 seconds the start of 1 second and a round of 2 are over, and the second round has
    // run for 0.6.
    EXPECT_EQ(ClipsDuring(3.6f), (Texts{"start", "m_round"}));
    // A stop waits for the round to finish, which takes another 1.4 seconds. That is why the next
    // 1.2 seconds still show m_round and the end follows after that. The second call must not
    // cause a second end.
    toy->Stop();
    toy->Stop();
    EXPECT_EQ(ClipsDuring(1.2f), Texts{"m_round"});
    EXPECT_EQ(ClipsDuring(1.2f), (Texts{"m_round", "end", "idle"}));

    toy->Play();
    toy->Stop(); // while it starts
    auto clips = ClipsDuring(8);
    // Compares the last two clips and leaves open what was played between the start and the end.
    EXPECT_EQ(Texts(clips.end() - 2, clips.end()), (Texts{"end", "idle"}));

    // There is no round for a female actor, so the end follows the start directly and the missing
    // clip is reported once.
    toy->loopIdle = false;
    toy->SetActorHint(Blueprint::Gender::Female);
    toy->Play();
    EXPECT_EQ(ClipsDuring(3), (Texts{"start", "end", "idle"}));
    auto errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_TRUE(errors[0].ends_with("[Prop] AnimaitonClip not found. idleClip=round")) << errors[0];
}

TEST_F(PropEffectsTest, TheMaypoleWaitsForOthersAndThenDancesWithThosePresent) {
    using State = TraitPropFXActorCoPlay::CoPlayState;
    prop = Instantiate(LoadTemplate("Maypole"));
    // Gives the maypole an identity of its own, as a prop placed in a town would have.
    prop->Add<Identity>()->Set(InstanceID{IdentifierType::FieldDeco, 7}, 0);
    auto maypole = prop->Get<TraitPropFXActorCoPlay>();
    auto mira = NewCharacter({0, 2});
    // The place has to be occupied before the character changes to the state in which it waits
    // there.
    auto comes = [&] {
        ASSERT_TRUE(mira->OccupyProp(maypole->actionPoint, prop->Find("Place1")));
        mira->ChangeState(New<CharacterStateCoPlayReady>(maypole, nullptr, nullptr));
    };
    comes();
    Run(1);
    // Leaving the waiting state has to free the maypole, too, so that its wait is called off
    // instead of ending in a dance without dancers.
    mira->ChangeState(New<CharacterStateIdle>());
    Run(3);
    EXPECT_EQ(maypole->GetState(), State::None) << "nobody waits any more";
    comes();
    // After 5.5 seconds others can still join. The wait ends within the next 3 seconds, and the
    // dance then begins with the one who is there.
    Run(5.5f);
    EXPECT_TRUE(maypole->CanJoin() && Plays(mira, "maypole@wait"));
    EXPECT_EQ(ClipsDuring(3), (Texts{"hold", "start", "dance"}));
    EXPECT_TRUE(!maypole->CanJoin() && Plays(mira, "maypole@round") && Emits("DRT/Petals"));

    // The character is let go at once and its follow-up action runs once, while the maypole still
    // plays its end before it returns to idle.
    mira->ReleasePropAndDoAction({}, Say("walks"), {});
    EXPECT_EQ(ClipsDuring(5), (Texts{"dance", "end", "idle"}));
    EXPECT_EQ(log, Texts{"walks"});
    EXPECT_TRUE(maypole->GetState() == State::None && maypole->actionPoint->GetOccupantCount() == 0);
}

TEST_F(PropEffectsTest, AStoppedSwingKeepsMovingUntilItHangsStraight) {
    auto swing = Put("@TraitPropFXActorSwing swingPart=Part l=4")->Get<TraitPropFXActorSwing>();
    auto angle = [&] { return WrapAngle(swing->swingPart->Angles().x); };
    swing->Play();
    // Stopping near the highest point leaves the swing a long way down, so it can still be seen
    // moving afterwards.
    ASSERT_TRUE(RunUntil([&] { return angle() > 29.5f; }));
    swing->Stop();
    Run(0.5f);
    EXPECT_TRUE(swing->IsSwingMove() && angle() > 10);
    Run(1);
    EXPECT_FALSE(swing->IsSwingMove());
    // Compared exactly: the swing has to end straight, not merely close to it.
    EXPECT_EQ(angle(), 0);
}

TEST_F(PropEffectsTest, ADiceUsesTheFirstFreeEffectAndARotorStopsAtItsNumber) {
    auto dice = Put("@TraitPropFXDice @TraitPropFXRotor target=Part "
                    "@TraitPropFXAnimSeqTouch anim=. touchSeqs=[start,m_round,0.5,end]")
                    ->Get<TraitPropFXDice>();
    // The first roll goes to the clip sequence and the second to the rotor, which is why the rotor
    // ends at 90 degrees below. With both effects busy, the third roll is refused.
    EXPECT_TRUE(dice->Play(3));
    EXPECT_EQ(DataManager::Instance().Blackboard->GetIntFromExpr("$Dice"), 3);
    EXPECT_TRUE(dice->Play(90));
    EXPECT_FALSE(dice->Play(5));
    EXPECT_EQ(ClipsDuring(3), (Texts{"start", "m_round", "end"}));

    auto rotor = prop->Get<TraitPropFXRotor>();
    float yaw = 0, lastStep = 0;
    ASSERT_TRUE(RunUntil(
        [&] {
            // Updates the step just when the angle changes, so the last real movement is kept even
            // if the rotor stands still in its final frames. WrapAngle keeps a step across the
            // full circle small.
            if (float now = rotor->target->Angles().y; now != yaw) lastStep = WrapAngle(now - std::exchange(yaw, now));
            return !rotor->IsPlaying();
        },
        /*seconds=*/12.5f, /*frame=*/0.02f));
    EXPECT_NEAR(rotor->target->Angles().y, 90, 0.01f);
    // A step under 9 degrees in 0.02 seconds means that the rotor was turning slowly when it
    // reached its number.
    EXPECT_TRUE(lastStep > 0 && lastStep < 9) << "it slows down instead of jumping: " << lastStep;

    std::set<int> rolled;
    // Stopping after each roll frees the effect for the next one. With even odds, the chance that
    // one of the six numbers is missing after 100 rolls is about 6 * (5/6)^100, less than one in a
    // million.
    for (int roll = 0; roll < 100; ++roll, dice->Stop()) {
        dice->Play();
        rolled.insert(DataManager::Instance().Blackboard->GetIntFromExpr("$Dice").value());
    }
    EXPECT_EQ(rolled, (std::set{1, 2, 3, 4, 5, 6}));
}

TEST_F(PropEffectsTest, OnlyOneVisiblePropOfEachKeyPlaysAtATime) {
    auto& manager = PropFXManager::Instance();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    std::vector<Ptr<SceneObject>> props;
    for (auto* key : {"a", "a", "a", "b", "b"}) props.push_back(Put(Idle + "globalCoordination coordKey=" + key));
    // Leaves props[4] as the one visible prop of key b, so each draw should give one player for a
    // and one for b: 2 in total.
    props[3]->SetActive(false);
    auto drawAfter = [&](float seconds) {
        Run(seconds);
        manager.Update();
        return std::ranges::count_if(props, [](auto shown) { return ClipOf(shown) == "rare"; });
    };
    for (int round = 0; round < 6; ++round) EXPECT_EQ(drawAfter(10.1f), 2);
    // Five seconds after the draw the rare clips of 2 seconds are over and the next draw is not
    // yet due; another 5.1 seconds bring it.
    EXPECT_EQ(drawAfter(5), 0);

    EXPECT_EQ(drawAfter(5.1f), 2);
    // Hiding the prop while its clip plays must release key b, or the next draw would find just
    // one player.
    props[4]->SetActive(false); // frees its key
    props[4]->SetActive(true);
    EXPECT_EQ(drawAfter(10.1f), 2);
    manager.Pause();
    // Pausing ends the running clips at once, not merely the draws to come.
    EXPECT_EQ(drawAfter(0), 0);
    EXPECT_EQ(drawAfter(11), 0);
    manager.Resume();
    // More than one interval passed during the pause, so a draw is due as soon as the manager
    // resumes.
    EXPECT_EQ(drawAfter(0), 2);
    manager.UnloadTown(/*switchTown=*/true);
    // Lets clips that are still running finish, so that a later count above 0 could come just from
    // a new draw.
    Run(3);
    EXPECT_EQ(drawAfter(10), 0);
}

TEST_F(PropEffectsTest, ACreatureVisitsForAWhileAndDisappearsWithItsProp) {
    auto home = Put("@TraitPropFXCreature modelName=Gonzales clipStart=alarm01 clipIdles=idle01 clipEnd=flyout")
                    ->Get<TraitPropFXCreature>();
    auto& creatures = CreatureManager::Instance().Ctrls;
    home->Play();
    // Playing again during a visit must not bring a second creature.
    home->Play();
    Run(16);
    EXPECT_EQ(creatures.size(), 1u);
    // The visit ends between 16 and 17.5 seconds after it began, with the creature gone from the
    // manager's list.
    Run(1.5f);
    EXPECT_EQ(creatures.size(), 0u);
    home->Play();
    // No frame runs before the check, so the creature has to be removed together with the prop.
    DestroyNow(prop);
    EXPECT_EQ(creatures.size(), 0u);
}
}
