#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "game_test.h"

namespace {
struct Listener : Component {
    std::vector<int> told;

    void OnAnimEvent(int value) { told.push_back(value); }
};
}

COMPONENT(Listener, Component, (), (OnAnimEvent))

namespace {
struct ClipTest : GameTest {
    Ptr<ClipPlayer> player = SceneObject::Create("figure")->Add<ClipPlayer>();
    Ptr<SceneObject> arm = SceneObject::Create("arm", player->object);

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

TEST_F(ClipTest, TimeRunsAndLengthsHoldWhereNothingMoves) {
    EXPECT_GT(AnimationClip::Find("walk01")->length, 0.1f);
    EXPECT_EQ(AnimationClip::Find("of a name that nobody knows")->length, 1);
    auto asleep = Instantiate(ParseTemplate("Figure off @ClipPlayer clips=walk01"))->Get<ClipPlayer>();
    EXPECT_TRUE(asleep->State("walk01")) << "also before its object was ever on";
    Add("walk", 0.4f, WrapMode::Loop);
    Add("wave", 0.5f, WrapMode::Once);
    EXPECT_TRUE(player->Play("walk"));
    EXPECT_FALSE(player->Play("fly"));
    Frames(9);
    EXPECT_NEAR(player->State("walk")->NormalizedTime(), 2.25f, 0.01) << "in its third loop";
    player->Play("wave");
    EXPECT_FALSE(player->IsPlaying("walk"));
    Frames(4);
    EXPECT_TRUE(player->IsPlaying());
    player->State("wave")->speed = 2;
    Frames(1);
    EXPECT_FALSE(player->IsPlaying());
    player->Play("wave");
    EXPECT_EQ(player->State("wave")->time, 0) << "from its beginning";
}

TEST_F(ClipTest, EventsComeOnceALoopAndMayBeAddedLater) {
    auto listener = player->object->Add<Listener>();
    Add("walk", 0.4f, WrapMode::Loop)->events = {{0, "OnAnimEvent", 0}, {0.2f, "OnAnimEvent", 1}};
    Add("wave", 0.3f, WrapMode::Once)->events = {{0.3f, "OnAnimEvent", 7}};
    player->Play("walk");
    Frames(6, 0.15f);
    EXPECT_EQ(listener->told, (std::vector{0, 1, 0, 1, 0}));
    player->State("walk")->clip->events.clear();
    player->Play("wave");
    Frames(1, 5);
    EXPECT_EQ(listener->told.back(), 7) << "also when a slow frame jumps over the end";
}

TEST_F(ClipTest, ClipsBlendIntoEachOtherFromTheRestOfTheFigure) {
    arm->SetAngles({10, 0, 0});
    Add("up", 1, WrapMode::ClampForever, 40);
    Add("down", 1, WrapMode::ClampForever, -20);
    player->Play("up");
    Frames(12);
    EXPECT_NEAR(arm->Angles().x, 50, 0.1);
    player->CrossFade("down", 0.2f);
    Frames(1);
    EXPECT_TRUE(player->IsPlaying("up"));
    EXPECT_NEAR(arm->Angles().x, 10 + 20 - 1, 0.1) << "half of each";
    Frames(12);
    EXPECT_FALSE(player->IsPlaying("up"));
    EXPECT_NEAR(arm->Angles().x, 360 - 10, 0.1);
}

TEST_F(ClipTest, StopsWithItsObjectAndGoesOnWhereItIsTold) {
    auto o = Instantiate(ParseTemplate("Prop @ClipPlayer clips=walk01,idle01 playsAutomatically"));
    auto p = o->Get<ClipPlayer>();
    EXPECT_TRUE(p->IsPlaying("walk01"));
    EXPECT_EQ(p->DefaultClip()->name, "walk01");
    Frames(5);
    float was = p->State("walk01")->NormalizedTime();
    o->SetActive(false);
    EXPECT_FALSE(p->IsPlaying());
    p->playsAutomatically = false;
    o->SetActive(true);
    p->State("idle01")->SetNormalizedTime(was);
    p->State("idle01")->SetEnabled(true);
    Frames(1);
    EXPECT_GT(p->State("idle01")->NormalizedTime(), was);
    p->RemoveClip("idle01");
    EXPECT_EQ(p->State("idle01"), nullptr);
}
}
