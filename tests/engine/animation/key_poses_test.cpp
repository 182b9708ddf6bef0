/*
 * Parses clips that are written as a few key poses of a rig, and evaluates the resulting tracks at
 * chosen times. The texts combine poses, mirror them, repeat them in a loop or contain mistakes.
 * No frame is run: the fixture reads the curves directly from the parsed clip.
 */
#include "engine/animation/key_poses.h"
#include "game_test.h"

namespace {
struct KeyPosesTest : GameTest {
    static constexpr auto RightArm = "Bip001 R UpperArm", LeftArm = "Bip001 L UpperArm", Head = "Bip001 Head";

    // Curves are keyed by the fraction of the clip, hence the division. A part without a matching
    // track counts as unmoved.
    static float ValueOf(Ref<AnimationClip> clip, const std::string& part, Motion::Property property, float seconds) {
        for (auto& track : clip->motion->tracks)
            if (track.part == part && track.property == property) return track.curve.Evaluate(seconds / clip->length);
        return 0;
    }
};

TEST_F(KeyPosesTest, PosesAreCombinedAndMirrored) {
    auto clips = AnimationClip::ParseSet(R"(
wave length=2 rig=Human base=head=5
  @0.5  arm=10,0,20 armR=0,0,60 head=0,30
  @1    .. mirrored
left like=wave mirrored)",
        "set");
    // The pose for both arms and the one for the right add up: 20 + 60 = 80. Mirroring swaps the
    // sides and the sign of Y and Z but keeps X. At both ends, the clip is in its base pose.
    struct Case {
        size_t clip;
        const char* part;
        Motion::Property property;
        float seconds, expected;
    } cases[] = {
        {0, RightArm, Motion::AnglesZ, 0.5f, 80},
        {0, LeftArm, Motion::AnglesZ, 0.5f, -20},
        {0, LeftArm, Motion::AnglesX, 0.5f, 10},
        {0, LeftArm, Motion::AnglesZ, 1, -80},
        {0, Head, Motion::AnglesY, 1, -30},
        {0, RightArm, Motion::AnglesZ, 0, 0},
        {0, RightArm, Motion::AnglesZ, 2, 0},
        {0, Head, Motion::AnglesX, 2, 5},
        {1, LeftArm, Motion::AnglesZ, 0.5f, -80},
    };
    for (auto& c : cases)
        EXPECT_NEAR(ValueOf(clips[c.clip], c.part, c.property, c.seconds), c.expected, 0.01f) << &c - cases;
}

TEST_F(KeyPosesTest, ALoopIsSeamlessAndNeverExceedsItsPoses) {
    auto clip =
        AnimationClip::ParseSet("nod length=1 wrap=Loop rig=Human\n  @0.2 head=40\n  @0.3,0.7 head=-10", "set")[0];
    auto at = [&](float seconds) { return ValueOf(clip, Head, Motion::AnglesX, seconds); };
    EXPECT_NEAR(at(0), at(1), 0.01f);
    // From 0.7 the head rises by 50 degrees until 0.2 of the next loop, on average 1 degree in
    // 0.01 seconds. As it starts and ends slowly, it must be faster than that in between.
    EXPECT_GT(at(0.01f) - at(0), 1) << "it doesn't stop between two loops";
    EXPECT_NEAR(at(0.01f) - at(0), at(1) - at(0.99f), 0.1f);
    EXPECT_NEAR(at(0.19f), 40, 0.2f) << "it slows down before it turns";
    // 15 is the middle between -10 and 40, so this allows no overshoot beyond either pose.
    for (float seconds = 0; seconds < 1; seconds += 0.01f) EXPECT_NEAR(at(seconds), 15, 25.01f) << seconds;
}

TEST_F(KeyPosesTest, InvalidClipsAreRejected) {
    for (auto text : {"a rig=Nobody", "a rig=Human\n  @0 tail=3", "a rig=Human\n  @0 Somersault",
             "a rig=Human\n  @2 Cheer", "a rig=Human\n  @0 head=1,2,3,4", "a like=b", "a\n  @0 Cheer"})
        EXPECT_ANY_THROW(AnimationClip::ParseSet(text, "set")) << text;
}
}
