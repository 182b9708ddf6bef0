/*
 * Checks the easing curves as plain functions, then tweens that run on scene objects or as
 * components in a template. A tween starts with a call such as Tween::Move, takes options like
 * Delay or PingPong on the returned object, and advances while frames run. An object's end also
 * ends its tweens. The expected numbers assume that RunFrames uses steps of 0.1 s by default, so
 * ten frames make one second.
 */
#include "engine/animation/curve.h"
#include "engine/object/template.h"
#include "engine/tween/tween.h"
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"
#include "game_test.h"
#include <cmath>

namespace {
TEST(TweenCurveTest, EveryCurveKeepsItsShape) {
    using enum TweenType;
    const struct {
        TweenType type;
        float quarter, half, threeQuarters;
    } kinds[] = {
        {linear, 0.25f, 0.5f, 0.75f},
        {easeInQuad, 0.0625f, 0.25f, 0.5625f},
        {easeOutQuad, 0.4375f, 0.75f, 0.9375f},
        {easeInOutQuad, 0.125f, 0.5f, 0.875f},
        {easeInCubic, 0.015625f, 0.125f, 0.421875f},
        {easeOutCubic, 0.578125f, 0.875f, 0.984375f},
        {easeInOutCubic, 0.0625f, 0.5f, 0.9375f},
        {easeInQuart, 0.00390625f, 0.0625f, 0.31640625f},
        {easeOutQuart, 0.68359375f, 0.9375f, 0.99609375f},
        {easeInOutQuart, 0.03125f, 0.5f, 0.96875f},
        {easeInQuint, 0.0009765625f, 0.03125f, 0.2373046875f},
        {easeOutQuint, 0.7626953125f, 0.96875f, 0.9990234375f},
        {easeInOutQuint, 0.015625f, 0.5f, 0.984375f},
        {easeInSine, 0.0761205f, 0.2928932f, 0.6173166f},
        {easeOutSine, 0.3826834f, 0.7071068f, 0.9238795f},
        {easeInOutSine, 0.1464466f, 0.5f, 0.8535534f},
        {easeInExpo, 0.0055243f, 0.03125f, 0.1767767f},
        {easeOutExpo, 0.8232233f, 0.96875f, 0.9944757f},
        {easeInOutExpo, 0.015625f, 0.5f, 0.984375f},
        {easeInCirc, 0.0317542f, 0.1339746f, 0.3385622f},
        {easeOutCirc, 0.6614378f, 0.8660254f, 0.9682458f},
        {easeInOutCirc, 0.0669873f, 0.5f, 0.9330127f},
        {easeOutBounce, 0.47265625f, 0.765625f, 0.97265625f},
        {easeInBounce, 0.02734375f, 0.234375f, 0.52734375f},
        {easeInOutBounce, 0.1171875f, 0.5f, 0.8828125f},
        {easeInBack, -0.0641366f, -0.0876975f, 0.1825903f},
        {easeOutBack, 0.8174097f, 1.0876975f, 1.0641366f},
        {easeInOutBack, -0.0996818f, 0.5f, 1.0996818f},
        {easeInElastic, -0.0055243f, -0.015625f, 0.0883883f},
        {easeOutElastic, 0.9116117f, 1.015625f, 1.0055243f},
        {easeInOutElastic, -0.0078125f, 0.5f, 1.0078125f},
    };
    for (auto& k : kinds) {
        EXPECT_NEAR(TweenCurve(k.type, 0, 1, 0.25f), k.quarter, 1e-4) << Name(k.type);
        EXPECT_NEAR(TweenCurve(k.type, 0, 1, 0.5f), k.half, 1e-4) << Name(k.type);
        // Going from 10 to 30 tests the start and the range as well; the tolerance is 20 times
        // larger because the range is.
        EXPECT_NEAR(TweenCurve(k.type, 10, 30, 0.75f), 10 + 20 * k.threeQuarters, 2e-3) << Name(k.type);
        EXPECT_NEAR(TweenCurve(k.type, 0, 1, 0), 0, 1e-3) << Name(k.type);
        EXPECT_NEAR(TweenCurve(k.type, 0, 1, 1), 1, 1e-3) << Name(k.type);
        // The last value must be exactly 1, so that a finished tween lands on its target.
        EXPECT_EQ(Ease(k.type)(1), 1) << Name(k.type);
    }
    // This curve starts at 1/1024 and not at 0, which the tolerance of 1e-3 above just allows.
    EXPECT_EQ(TweenCurve(easeInExpo, 0, 1, 0), 1 / 1024.f);
    EXPECT_EQ(TweenCurve(clamp, 10, 0, 2), 0);
    // Numbers without a curve return the progress itself and ignore the range from 5 to 9.
    for (int plain : {0, 32, 33, 34, 35, 37, 38, -1}) EXPECT_EQ(TweenCurve(TweenType(plain), 5, 9, 0.3f), 0.3f);
}

struct TweenTest : GameTest {
    Ptr<SceneObject> o = SceneObject::Create("o");
    Texts told;

    // Makes a callback that records its text in told, so a test can check which callbacks ran and
    // in what order.
    Action<> Tell(std::string what) {
        return [this, what] { told.push_back(what); };
    }
};

// Five of ten steps bring x to 5 although the object is inactive. Destroying the object drops the
// second tween without its callback and without an error.
TEST_F(TweenTest, ContinuesWhileItsObjectIsInactiveAndEndsWithIt) {
    Tween::Move(o, {10, 0, 0}, 1, {}, Tell("arrived"));
    o->SetActive(false);
    RunFrames(5);
    EXPECT_NEAR(o->position.x, 5, 0.01);
    RunFrames(6);
    EXPECT_EQ(o->position.x, 10);
    EXPECT_EQ(told, Texts{"arrived"});
    Tween::Move(o, {}, 1, {}, Tell("never"));
    DestroyNow(o);
    RunFrames(20);
    EXPECT_EQ(told.size(), 1u);
    EXPECT_EQ(TakeErrors(), Texts());
}

TEST_F(TweenTest, StartsWhereThePreviousTweenHasLeftTheObject) {
    Tween::MoveX(o, 10, 1);
    // The start is read when the delay is over, not at this call, when x is still 0. After 2 s the
    // tween is therefore halfway from 10 back to 0.
    Tween::MoveX(o, 0, 1).Delay(1.5f);
    Run(2);
    EXPECT_NEAR(o->position.x, 5, 1.01);
}

TEST_F(TweenTest, CanBeDelayedRepeatedReversedAndInRealTime) {
    // Game time runs at half speed: ten frames are 0.5 s, of which 0.2 s is delay, and 0.3 of 0.4
    // s gives x = 3. The RealTime tween ignores the scale and finishes in those ten frames.
    Time::scale = 0.5f;
    Tween::MoveX(o, 4, 0.4f).Delay(0.2f).PingPong(1).OnStart(Tell("start"));
    auto real = SceneObject::Create("real");
    Tween::MoveY(real, 1, 1, {}, Tell("real")).RealTime();
    int endless = Tween::Rotate(o, {0, 0, 1}, 360, 1).Loop();
    RunFrames(3);
    EXPECT_EQ(o->position.x, 0);
    EXPECT_EQ(told, Texts());
    RunFrames(7); // 0.5 s of the game
    EXPECT_NEAR(o->position.x, 3, 0.01);
    EXPECT_EQ(told, (Texts{"start", "real"}));
    // Now 0.65 s into the movement: 0.25 s of the way back leaves 4 * (1 - 0.625) = 1.5.
    RunFrames(7);
    EXPECT_NEAR(o->position.x, 1.5f, 0.01);
    RunFrames(5);
    EXPECT_NEAR(o->position.x, 0, 1e-5);
    EXPECT_TRUE(Tween::IsRunning(endless));
    // After 1.1 s of game time the loop has turned 396 degrees, which reads as 36.
    EXPECT_NEAR(o->Angles().z, 36, 0.1);
}

TEST_F(TweenTest, CanBeCancelledWithOrWithoutItsCallback) {
    int quiet = Tween::MoveX(o, 1, 1, {}, Tell("quiet")), told1 = Tween::MoveY(o, 1, 1, {}, Tell("told"));
    Tween::Cancel(quiet);
    Tween::Cancel(told1, true);
    // The first Cancel has already ended this tween, so the callback must not run again.
    Tween::Cancel(told1, true);
    EXPECT_EQ(told, Texts{"told"});
    EXPECT_FALSE(Tween::IsTweening(o));
    // Starts a tween from within a callback, while the tweens are being advanced. The exception of
    // the other callback is logged and doesn't get in its way.
    Tween::After(o, 0.2f, [this] { Tween::After(o, 0.1f, Tell("second")); });
    Tween::After(o, 0.1f, [] { throw std::runtime_error("no"); });
    RunFrames(5);
    EXPECT_EQ(told.back(), "second") << "a failing callback doesn't stop the others";
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(TweenTest, CanBeAComponentInATemplate) {
    auto t = Instantiate(ParseTemplate("Light @SpriteView size=10,10 @AlphaTween from=0 to=1 duration=1 "
                                       "@ScaleTween disabled from=1,1,1 to=3,3,3 duration=1 style=PingPong"));
    Ptr<SceneObject> late;
    // Creates an object in the middle of a tween step. Its own tween has to wait for the next
    // frame, or the object would first be drawn already partly scaled.
    Tween::After(o, 0, [&] { late = Instantiate(ParseTemplate("Late @ScaleTween from=0,0,0 to=1,1,1")); });
    auto alpha = t->Get<AlphaTween>();
    auto scale = t->Get<ScaleTween>();
    RunFrames(1);
    EXPECT_EQ(late->scale.x, 0) << "it is drawn before its first step";
    RunFrames(4);
    EXPECT_NEAR(t->Get<SpriteView>()->color.a, 0.5f, 0.01);
    EXPECT_EQ(t->scale.x, 1);
    // The component was disabled in the template, so its scale stood still at 1 until this call.
    scale->PlayForward();
    RunFrames(6);
    EXPECT_FALSE(alpha->Enabled());
    // Six of ten steps from 1 to 3 give 1 + 2 * 0.6 = 2.2. The alpha tween has had its ten steps
    // by then and has disabled itself.
    EXPECT_NEAR(t->scale.x, 2.2f, 0.01);
    RunFrames(9);
    EXPECT_NEAR(t->scale.x, 2, 0.01) << "on its way back";
    // Runs the finished tween backwards from 1, so three steps lead to 0.7.
    alpha->Toggle();
    RunFrames(3);
    EXPECT_NEAR(t->Get<SpriteView>()->color.a, 0.7f, 0.01);
}
}
