/*
 * Plays animation clips in a small scene, frame by frame, and compares clip states, events and the
 * pose of a moved part with values worked out by hand. The fixture makes a figure with a player
 * and a child named arm; a test adds or parses clips, starts them and runs frames, which advance
 * the states and move the arm. Where no step is given, a frame lasts 0.1 seconds, and the expected
 * numbers rest on that. Other tests take clips from sets by name, and one checks the smoothing
 * functions without a scene.
 */
#include "engine/animation/clip_player.h"
#include "engine/animation/smoothing.h"
#include "engine/assets/assets.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "game_test.h"

namespace {
struct Listener : Component {
    std::vector<int> told;

    void OnAnimEvent(int value) { told.push_back(value); }
};
}

// Lists OnAnimEvent as a method, because a clip's events refer to it by its name as text.
COMPONENT(Listener, Component, (), (OnAnimEvent))

namespace {
struct ClipTest : GameTest {
    Ptr<ClipPlayer> player = SceneObject::Create("figure")->Add<ClipPlayer>();
    // Must be declared after player, whose object becomes its parent. Tracks find it by its name.
    Ptr<SceneObject> arm = SceneObject::Create("arm", player->object);

    // The returned clip is the one the player uses, so a test can still give it events after this
    // call. A turn of 0 leaves it without motion. Otherwise the arm turns by that many degrees
    // from start to end, as key times are fractions of the length.
    Ref<AnimationClip> Add(const char* name, float length, WrapMode wrap, float turn = 0) {
        auto clip = New<AnimationClip>();
        clip->name = name;
        clip->length = length;
        clip->wrap = wrap;
        if (turn) {
            clip->motion = New<Motion>();
            clip->motion->tracks.push_back({"arm", Motion::AnglesX, {}});
            clip->motion->tracks[0].curve.keys = {{0, 0}, {1, turn}};
        }
        player->AddClip(clip, name);
        return clip;
    }
};

TEST_F(ClipTest, ClipsWithoutMotionStillRunForTheirLength) {
    auto asleep = Instantiate(ParseTemplate("Figure off @ClipPlayer clips=Human/walk01"))->Get<ClipPlayer>();
    EXPECT_TRUE(asleep->State("walk01")) << "even if its object has never been active";
    Add("walk", 0.4f, WrapMode::Loop);
    Add("wave", 0.5f, WrapMode::Once);
    EXPECT_TRUE(player->Play("walk"));
    EXPECT_FALSE(player->Play("fly"));
    RunFrames(9);
    // Nine frames make 0.9 seconds, and 0.9 / 0.4 = 2.25, so the normalized time goes on counting
    // past 1.
    EXPECT_NEAR(player->State("walk")->NormalizedTime(), 2.25f, 0.01) << "in its third loop";
    player->Play("wave");
    EXPECT_FALSE(player->IsPlaying("walk"));
    RunFrames(4);
    EXPECT_TRUE(player->IsPlaying());
    // After 0.4 of its 0.5 seconds the clip still plays. At double speed the next frame adds 0.2,
    // which passes the end.
    player->State("wave")->speed = 2;
    RunFrames(1);
    EXPECT_FALSE(player->IsPlaying());
    player->Play("wave");
    EXPECT_EQ(player->State("wave")->time, 0) << "it starts again at the beginning";
}

TEST_F(ClipTest, EventsOccurOncePerLoopAndCanBeAddedLater) {
    auto listener = player->object->Add<Listener>();
    Add("walk", 0.4f, WrapMode::Loop)->events = {{0, "OnAnimEvent", 0}, {0.2f, "OnAnimEvent", 1}};
    Add("wave", 0.3f, WrapMode::Once)->events = {{0.3f, "OnAnimEvent", 7}};
    player->Play("walk");
    RunFrames(6, 0.15f);
    // Within 0.9 seconds the loops begin at 0, 0.4 and 0.8, and the second event falls at 0.2 and
    // 0.6.
    EXPECT_EQ(listener->told, (std::vector{0, 1, 0, 1, 0}));
    player->State("walk")->clip->events.clear();
    player->Play("wave");
    RunFrames(1, 5);
    EXPECT_EQ(listener->told.back(), 7) << "even if a slow frame skips the end";
}

TEST_F(ClipTest, ClipsBlendRelativeToTheModelsRestPose) {
    arm->SetAngles({10, 0, 0});
    Add("up", 1, WrapMode::ClampForever, 40);
    Add("down", 1, WrapMode::ClampForever, -20);
    player->Play("up");
    RunFrames(12);
    EXPECT_NEAR(arm->Angles().x, 50, 0.1);
    player->CrossFade("down", 0.2f);
    RunFrames(1);
    EXPECT_TRUE(player->IsPlaying("up"));
    // One frame is half of the fade. Half of up's 40 degrees is 20; down has run for 0.1 of its
    // second, so it has reached -2, and half of that is -1.
    EXPECT_NEAR(arm->Angles().x, 10 + 20 - 1, 0.1) << "half of each";
    RunFrames(12);
    EXPECT_FALSE(player->IsPlaying("up"));
    // 10 - 20 gives -10, which Angles() returns as 350.
    EXPECT_NEAR(arm->Angles().x, 360 - 10, 0.1);
}

TEST_F(ClipTest, PartsThatTheNextClipDoesNotMoveReturnToRest) {
    arm->SetAngles({10, 0, 0});
    Add("up", 1, WrapMode::Once, 40);
    Add("still", 1, WrapMode::Loop);
    for (float fade : {0.f, 0.25f}) {
        player->Play("up");
        RunFrames(5);
        player->CrossFade("still", fade);
        RunFrames(4);
        EXPECT_NEAR(arm->Angles().x, 10, 0.01) << "faded for " << fade;
    }
    arm->SetAngles({20, 0, 0}); // as the game sometimes does
    RunFrames(1);
    player->Play("up");
    // Longer than the clip, so it has ended by itself; its last 40 degrees now add to the new rest
    // angle of 20.
    RunFrames(15);
    EXPECT_NEAR(arm->Angles().x, 60, 0.01) << "the last pose is kept, relative to the new rest pose";
    player->Play("still");
    RunFrames(1);
    EXPECT_NEAR(arm->Angles().x, 20, 0.01);
}

TEST_F(ClipTest, EachSetHasItsOwnClipsAndUnknownOnesAreRejected) {
    for (auto& set : Assets::Names("clips")) EXPECT_FALSE(AnimationClip::FindSet(set).empty()) << set;
    auto both = Instantiate(ParseTemplate("Thing @ClipPlayer clips=Badge/hop,SelectTarget"))->Get<ClipPlayer>();
    // A path with a slash adds a single clip, the name of a set adds all its clips.
    EXPECT_EQ(both->States().size(), 1 + AnimationClip::FindSet("SelectTarget").size());
    EXPECT_EQ(both->State("Focus")->clip, AnimationClip::Find("SelectTarget/Focus"));
    EXPECT_TRUE(both->Play("hop"));
    // A clip without its set, a clip that belongs to another set, and an unknown set.
    for (std::string wrong : {"hop", "Badge/Focus", "Nobody/hop"})
        EXPECT_EQ(CheckTemplate(ParseTemplate("Thing @ClipPlayer clips=" + wrong)).size(), 1u) << wrong;
}

TEST_F(ClipTest, AClipCanDefineItsOwnTracks) {
    auto set = AnimationClip::ParseSet("start length=2\n  arm position.x 0 0  1 8 # away\n\nend length=3", "Train.txt");
    ASSERT_EQ(set.size(), 2u);
    EXPECT_FALSE(set[1]->motion);
    player->AddClip(set[0], "start");
    player->Play("start");
    RunFrames(5);
    // Half a second is a quarter of the length, so the arm is a quarter of the way from 0 to 8.
    EXPECT_NEAR(arm->position.x, 2, 0.01);
    // In turn: a repeated name, no length, an unknown motion, an unknown property, a time without
    // a value, a decimal comma, and a track without keys.
    for (auto faulty : {"a\na", "a length=0", "a motion=None", "a\n  arm angle.x 0 0", "a\n  arm angles.x 0 0 1",
             "a\n  arm angles.x 0 0 1,5 2", "a\n  arm angles.x"})
        EXPECT_THROW(AnimationClip::ParseSet(faulty, "Train.txt"), std::runtime_error) << faulty;
}

TEST(Smoothing, SmoothingDoesNotDependOnTheFrameRate) {
    // 3t² - 2t³ is 0.15625 for t = 0.25, and 64 times that is 10. A t above 1 counts as 1.
    EXPECT_FLOAT_EQ(SmoothStep(10, 74, 0.25f), 20);
    EXPECT_FLOAT_EQ(SmoothStep(10, 74, 3), 74);
    auto afterTwoSeconds = [](int frames) {
        float value = 0, velocity = 0;
        // The velocity has to be carried from call to call. For a smoothing time of 2, the exact
        // curve after two seconds is 100 * (1 - 3 / e²) = 59.4, whatever the number of steps.
        for (int i = 0; i < frames; ++i) value = SmoothDamp(value, 100, velocity, 2, 2.f / float(frames));
        return value;
    };
    EXPECT_NEAR(afterTwoSeconds(120), 59.4f, 0.1f);
    EXPECT_NEAR(afterTwoSeconds(3), 59.4f, 0.1f);
}

TEST_F(ClipTest, AClipContinuesWhereItWasWhenItsObjectWasHidden) {
    auto sails = Instantiate(ParseTemplate("Sails @ClipPlayer clips=Windmill playsAutomatically pausesWhileOff"));
    Run(3);
    sails->SetActive(false);
    Run(5);
    sails->SetActive(true);
    RunFrames(1);
    // The five hidden seconds must not count; otherwise the time would be near 8.
    EXPECT_NEAR(sails->Get<ClipPlayer>()->State("turn")->time, 3, 0.25f);
}

TEST_F(ClipTest, StopsWithItsObjectAndContinuesAtAGivenTime) {
    auto o = Instantiate(ParseTemplate("Prop @ClipPlayer clips=Human/walk01,Human/idle01 playsAutomatically"));
    auto p = o->Get<ClipPlayer>();
    EXPECT_TRUE(p->IsPlaying("walk01"));
    EXPECT_EQ(p->DefaultClip()->name, "walk01");
    RunFrames(5);
    float was = p->State("walk01")->NormalizedTime();
    o->SetActive(false);
    EXPECT_FALSE(p->IsPlaying());
    // Without this, activating the object would start walk01 again and hide what the next lines
    // do.
    p->playsAutomatically = false;
    o->SetActive(true);
    p->State("idle01")->SetNormalizedTime(was);
    p->State("idle01")->SetEnabled(true);
    RunFrames(1);
    EXPECT_GT(p->State("idle01")->NormalizedTime(), was);
    // Keeps the state beyond its removal, to show that enabling it no longer reaches the player.
    auto removed = p->State("idle01");
    p->RemoveClip("idle01");
    EXPECT_EQ(p->State("idle01"), nullptr);
    EXPECT_FALSE(removed->Enabled());
    removed->SetEnabled(true);
    EXPECT_FALSE(p->IsPlaying()) << "a removed clip doesn't play";
}
}
