/*
 * A listener registered with the InputManager writes down what it is told, while the tests press,
 * move and release simulated pointers frame by frame. They compare that record with the touches
 * counted on things, the clicks on screens and the selected target. This pins down which touches
 * reach the town, when a touch counts as a tap, and how pinches, the wheel and keys become zoom
 * and rotation. The last tests ask the manager directly which object a ray hits behind
 * transparent, untouchable or nearer colliders.
 */
#include "engine/object/component_type.h"
#include "engine/physics/physics.h"
#include "ui/states/touch_test.h"
#include "world/camera/touch_ray.h"
#include "world/effects/vfx_transparent.h"

namespace {
// Records the events that it is notified of. Consecutive duplicates count as one.
struct Ear final : Obj, InputListener {
    Texts heard;
    InputResult answerToBegin = InputResult::Fallback, answerToZoom = InputResult::Fallback;
    float zoom = 1, turn = 0;
    Vec3 endedAt;
    bool isTap = false; // true if the last touch was a tap

    // A moving or resting finger can be reported in many frames. Dropping repeats keeps the
    // expected lists independent of the number of frames.
    InputResult Hear(std::string what, InputResult answer = InputResult::Fallback) {
        if (heard.empty() || heard.back() != what) heard.push_back(what);
        return answer;
    }
    InputResult OnTouchBegin(Ptr<SceneObject> hit, Ray, Vec3) override {
        return Hear(hit ? "begin on " + hit->name : "begin", answerToBegin);
    }
    InputResult OnTouchMove(Ray, Vec3) override { return Hear("move"); }
    InputResult OnTouchEnd(Ray, Vec3 at) override {
        endedAt = at;
        isTap = InputManager::Instance().TouchDragDistance() <= InputManager::MaxTapDistance;
        return Hear("end");
    }
    InputResult OnZoom(float rate) override {
        // Rates multiply and angles add up, so a whole gesture can be checked by its total however
        // many frames it took.
        zoom *= rate;
        return Hear("zoom", answerToZoom);
    }
    // Rotation is left out of the heard list; tests have to read the sum in turn.
    InputResult OnRotate(float angle) override {
        turn += angle;
        return InputResult::Fallback;
    }
    // Emptying the list here makes the next expectation cover just what came afterwards.
    Texts Take() { return std::exchange(heard, {}); }
};

// Complements the listener, which hears the same begin, move and end for a tap and for a drag.
// This counter tells whether the thing itself was touched.
struct TouchCounter final : Component {
    int touches = 0;
    void OnTouch() { ++touches; }
};

class InputManagerTest : public TouchTest {
protected:
    Ref<Ear> ear = Listen();

    Ref<Ear> Listen() {
        auto listener = New<Ear>();
        input.AddInputListener(Ptr<InputListener>::Of(listener.get(), listener.get()), /*high=*/false);
        return listener;
    }
    // Covers the middle of the screen.
    Ptr<SceneObject> ShowScreen() {
        auto screen = Instantiate(ParseTemplate("Screen  @LayerPanel  @Element size=400,300  @TouchEvents"));
        return widgets.Attach(screen, PanelType::Front, WidgetAnchor::Center, {});
    }
    // Both fingers move before the frame runs, so the change is seen as one step and not as two
    // partial ones.
    static void MoveFingers(Vec2 first, Vec2 second) {
        Input->Move(first, Finger);
        Input->Move(second, SecondFinger);
        RunFrames(1);
    }
    // The first finger stays where it is and is already down for a frame before the second
    // arrives, so a normal touch has begun by then. The second finger makes the whole movement.
    static void Pinch(Vec2 first, Vec2 second, Vec2 secondAtLast) {
        Input->Press(first, Finger);
        RunFrames(1);
        Input->Press(second, SecondFinger);
        RunFrames(1);
        MoveFingers(first, secondAtLast);
        // The finger that began the touch is lifted last. If the pinch had not ended that touch,
        // an "end" would be heard here.
        for (int finger : {SecondFinger, Finger}) {
            Input->Release(finger);
            RunFrames(2);
        }
    }
};
}

COMPONENT(TouchCounter, Component, (), (OnTouch))

TEST_F(InputManagerTest, MouseAndFingerDoTheSame) {
    auto thing = NewThing(IdentifierType::Prop);
    auto counter = thing->Add<TouchCounter>();
    for (int pointer : {Touch::Mouse, Finger}) {
        counter->touches = 0;
        Tap(thing, pointer);
        EXPECT_EQ(ear->Take(), (Texts{"begin on Box", "move", "end"}));
        Drag(PixelOf(thing), BareGround, pointer);
        EXPECT_EQ(ear->Take(), (Texts{"begin on Box", "move", "end"}));
        EXPECT_EQ(counter->touches, 1) << "a touch that has left the thing doesn't count";
        // This goes from 15 pixels left of the thing's middle to 15 right of it, and a drag of 30
        // pixels is too long for a tap.
        Drag(PixelOf(thing) - Vec2{15, 0}, PixelOf(thing) + Vec2{15, 0}, pointer);
        EXPECT_EQ(counter->touches, 1) << "neither does a drag across it";
        ear->Take();

        Input->Press(BareGround, pointer);
        RunFrames(1);
        // The pointer leaves by the left edge and is released before another frame runs. The end
        // is therefore reported at the last place inside, where it was pressed, and yet it must
        // not pass for a tap.
        Input->Move({-40, 200}, pointer);
        Input->Release(pointer);
        RunFrames(2);
        EXPECT_EQ(ear->endedAt, (Vec3{200, 200, 0})) << "released outside the screen";
        EXPECT_FALSE(ear->isTap);
        ear->Take();
    }
}

TEST_F(InputManagerTest, ATapBelongsToWhatWasPressedEvenIfSomethingMovesInFront) {
    auto pasture = NewThing(IdentifierType::Ranch);
    auto counter = pasture->Add<TouchCounter>();
    const Vec2 place = PixelOf(pasture);
    Input->Press(place);
    RunFrames(1);
    // The ray points away from the camera, so the factor -3 puts the box three units in front of
    // the pasture, where it covers the same pixel.
    const Vec3 towardsPlayer = Camera::Main()->ScreenToRay({place.x, place.y, 0}).direction * -3;
    Meadow::AddBox(LayerDef::touchable, pasture->position + towardsPlayer, {1, 1, 1})->Add<TraitTouchable>(); // a cow
    RunFrames(1);
    Input->Move(place + Vec2{1, 1}); // no finger is completely still
    RunFrames(2);
    Input->Release();
    RunFrames(1);
    EXPECT_EQ(counter->touches, 1);
}

TEST_F(InputManagerTest, AnInterruptedTouchIsNotATap) {
    auto thing = NewThing(IdentifierType::Prop);
    auto counter = thing->Add<TouchCounter>();
    // The press is cancelled instead of released. The 0.6 seconds afterwards give a delayed
    // reaction time to show up before anything is checked.
    auto breakOffAt = [](Vec2 place) {
        Input->Press(place);
        RunFrames(1);
        Input->Cancel(Touch::Mouse);
        Run(0.6f);
    };
    breakOffAt(PixelOf(thing));
    // The listener still gets an end for the begin it has heard, even though no tap results.
    EXPECT_EQ(ear->Take(), (Texts{"begin on Box", "move", "end"}));
    auto button = ShowScreen()->Get<TouchEvents>();
    int clicks = 0;
    button->onClick = [&] { ++clicks; };
    breakOffAt(PixelOf(button->object));
    EXPECT_EQ(counter->touches + clicks, 0);
    EXPECT_FALSE(ui.GetSelectedTarget());
    EXPECT_EQ(player->GetCurrentCharacterState(), E_CHARACTER_STATE::IDLE);
}

TEST_F(InputManagerTest, ATouchOnAScreenNeverReachesTheTown) {
    auto screen = ShowScreen();
    Vec2 middle = PixelOf(screen);
    for (int pointer : {Touch::Mouse, Finger}) Drag(middle, BareGround, pointer);
    // The two pinches differ in which finger is on the screen. Neither may zoom, whether the
    // screen got the first finger or the second.
    Pinch(middle, BareGround, {100, 100});
    Pinch(BareGround, middle, middle + Vec2{50, 50});
    EXPECT_EQ(ear->zoom, 1);
    // The second pinch began on bare ground, so its events are discarded before the next part
    // expects silence.
    ear->Take();

    // The screen is gone while the pointer is still down. The rest of the touch must stay with it
    // and not fall through to the ground.
    screen->Get<TouchEvents>()->onPress = [screen] { screen->SetActive(false); };
    Tap(middle);
    EXPECT_EQ(ear->Take(), Texts()) << "even if the screen disappears when it is pressed";
    // A tap on a screen also counts as activity, so a full second must pass before the input is
    // idle.
    EXPECT_FALSE(input.IsIdle(1));
    Run(1);
    EXPECT_TRUE(input.IsIdle(1));
}

TEST_F(InputManagerTest, FurtherTapsWhereAScreenHasClosedDoNotReachTheTown) {
    // Frames of 0.02 seconds keep the tap itself short, so the delay in each case makes up nearly
    // the whole gap between taps.
    auto tap = [](Vec2 at) {
        Input->Press(at);
        RunFrames(1, 0.02f);
        Input->Release();
        RunFrames(1, 0.02f);
    };
    auto hearsTap = [&] { // a drag also counts
        auto heard = ear->Take();
        return !heard.empty() && heard.back() == "end";
    };
    auto screen = ShowScreen();
    const Vec2 middle = PixelOf(screen);
    // The delay runs from the closing of the screen to the next press. The first two cases enclose
    // the limit: at 0.4 seconds a tap on the same place is dropped, at 0.5 it is heard. Another
    // place or a swipe is accepted after just 0.1.
    struct {
        const char* what;
        float later;
        Vec2 from, to;
        bool isHeard;
    } const cases[] = {
        {"soon after it", 0.4f, middle, middle, false},
        {"half a second later", 0.5f, middle, middle, true},
        {"at another place", 0.1f, middle + Vec2{60, 0}, middle + Vec2{60, 0}, true},
        {"a swipe", 0.1f, middle, BareGround, true},
    };
    for (auto& c : cases) {
        screen->SetActive(true);
        // The second of rest keeps the previous case from affecting this one.
        Run(1);
        tap(middle);
        ear->Take();
        screen->SetActive(false);
        RunFrames(1, c.later);
        Input->Press(c.from);
        RunFrames(1, 0.02f);
        Input->Move(c.to); // released before the next frame
        Input->Release();
        Run(0.6f);
        EXPECT_EQ(hearsTap(), c.isHeard) << c.what;
    }

    widgets.Show("BackscreenEmpty");
    Run(1);
    tap(middle);
    // The same 0.4 seconds were too short after the screen above closed, but this menu must not
    // hold back the next tap.
    Run(0.4f); // meanwhile it disappears
    tap(middle);
    EXPECT_TRUE(hearsTap()) << "after closing a menu, the next thing can be chosen immediately";
}

TEST_F(InputManagerTest, AFingerOnAScreenDoesNotContinueTheTouchOfAnother) {
    Vec2 middle = PixelOf(ShowScreen());
    Input->Press(BareGround, Finger);
    RunFrames(1);
    Input->Press(middle, SecondFinger);
    RunFrames(1);
    // The remaining finger must not take over the touch: the end is reported at the first finger's
    // place, not in the middle of the screen.
    Input->Release(Finger);
    RunFrames(2);
    EXPECT_EQ(ear->Take(), (Texts{"begin", "move", "end"}));
    EXPECT_EQ(ear->endedAt, (Vec3{200, 200, 0}));
    Input->Move(middle + Vec2{50, 0}, SecondFinger);
    RunFrames(1);
    Input->Release(SecondFinger);
    RunFrames(2);
    EXPECT_EQ(ear->Take(), Texts());
}

TEST_F(InputManagerTest, TheWheelIsIgnoredOverScreensAndTheArrowsWhileTyping) {
    auto wheelAt = [&](Vec2 place) {
        // Starting from 1 makes the result the rate of this turn alone. Two steps give 0.81, which
        // is 0.9 times 0.9.
        ear->zoom = 1;
        Input->Move(place);
        Input->TurnWheel(2);
        RunFrames(1);
        return ear->zoom;
    };
    auto screen = ShowScreen();
    EXPECT_FLOAT_EQ(wheelAt(BareGround), 0.81f);
    EXPECT_EQ(wheelAt(PixelOf(screen)), 1);
    widgets.Show("BackscreenEmpty");
    RunFrames(2);
    EXPECT_FLOAT_EQ(wheelAt(BareGround), 0.81f) << "beside a menu of actions";

    Input->PressKey(Key::Right);
    // Five frames of 0.1 seconds turn by 60 degrees, which is 120 degrees per second.
    RunFrames(5, 0.1f);
    EXPECT_NEAR(ear->turn, 60, 0.01);
    // The key is still held down, so the unchanged angle shows that text input alone stops the
    // rotation.
    Input->textWanted = true;
    RunFrames(5);
    EXPECT_NEAR(ear->turn, 60, 0.01);
}

TEST_F(InputManagerTest, APinchZoomsATwistTurnsAndBothEndTheTouch) {
    // The distance between the fingers doubles from about 141 to 283 pixels, and the rate is the
    // old distance divided by the new one, 0.5. Spreading the fingers therefore gives a value
    // below 1.
    Pinch({200, 200}, {300, 300}, {400, 400});
    EXPECT_EQ(ear->Take(), (Texts{"begin", "move", "zoom"}));
    EXPECT_NEAR(ear->zoom, 0.5f, 0.001);
    EXPECT_NEAR(ear->turn, 0, 0.001);
    // The line between the fingers swings from (100, 100) to (-100, 100), that is from 45 to 135
    // degrees, at an unchanged distance.
    Pinch({300, 200}, {400, 300}, {200, 300});
    EXPECT_NEAR(ear->turn, 90, 0.001);
    // The line tilts from (100, 10) to (100, -10), about 11 degrees, but the sum must stay at 90.
    Pinch({300, 200}, {400, 210}, {400, 190});
    EXPECT_NEAR(ear->turn, 90, 0.001) << "fingers at almost the same height give no angle";
    ear->Take();
    Tap(BareGround, Finger);
    EXPECT_EQ(ear->Take(), (Texts{"begin", "move", "end"}));
}

TEST_F(InputManagerTest, APinchThatStartsOnAThingDoesNotSelectIt) {
    // The first finger is lifted exactly where it was pressed, which on its own would look like a
    // tap on the thing.
    Pinch(PixelOf(NewThing(IdentifierType::Prop)), BareGround, BareGround - Vec2{20, 20});
    EXPECT_FALSE(ui.GetSelectedTarget());
}

TEST_F(InputManagerTest, AListenerCanHideTheStartOrAllOfATouchFromLaterListeners) {
    auto behind = Listen();
    // Adding a listener twice is refused, and its place must not change either: if it moved to the
    // front, it would hear the begin that the loop below expects to be hidden.
    EXPECT_FALSE(input.AddInputListener(Ptr<InputListener>::Of(behind.get(), behind.get()), /*high=*/true));
    // Answers 2 and 6 hide just the beginning from the later listener, while 4 hides the whole
    // touch. The effect of 6 is thus not that of 2 and 4 together.
    for (auto [answer, heard] : {std::pair{2, Texts{"move", "end"}}, {4, Texts{}}, {6, Texts{"move", "end"}}}) {
        ear->answerToBegin = InputResult(answer);
        Tap(BareGround);
        EXPECT_EQ(behind->Take(), heard) << answer;
    }
}

TEST_F(InputManagerTest, ATouchPassesThroughTransparentOrUnassignedColliders) {
    auto thing = NewThing(IdentifierType::House);
    Vec2 pixel = PixelOf(thing);
    Ray ray = Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0});
    // The box is 1.5 units nearer to the camera on the same ray. It has no TraitTouchable yet, so
    // the ray must ignore it.
    auto roof = Meadow::AddBox(LayerDef::touchable, thing->position - ray.direction * 1.5f, {0.5f, 0.5f, 0.5f});
    RunFrames(1);
    EXPECT_EQ(input.GetRaycastHitObject(ray), thing);
    // Even with TouchRayLength(0) added, this limit ends two units before the thing's middle.
    EXPECT_FALSE(input.GetRaycastHitObject(ray, Length(thing->position - ray.origin) - 2 - TouchRayLength(0)))
        << "out of reach";

    roof->Add<TraitTouchable>();
    EXPECT_EQ(input.GetRaycastHitObject(ray), roof);
    input.SetParams(thing, 100, LayerDef::maskForTouch);
    EXPECT_EQ(input.GetRaycastHitObject(ray), thing) << "the state's own target is preferred";
    input.SetParams(nullptr, 100, LayerDef::maskForTouch);
    // Unlike a collider without the trait, one whose trait is switched off still blocks the ray.
    // It lets the ray through once it is transparent.
    roof->Get<TraitTouchable>()->SetTouchable(false);
    EXPECT_FALSE(input.GetRaycastHitObject(ray));
    roof->Add<VFXTransparent>()->SetState(VFXTransparent::STATE::E_TRANSPARENT);
    EXPECT_EQ(input.GetRaycastHitObject(ray), thing);
}

TEST_F(InputManagerTest, TapsPassThroughTransparentTreesToFieldsAndAnimalsOnly) {
    using enum IdentifierType;
    auto behind = NewThing(Farm);
    behind->name = "Behind";
    const Vec2 pixel = PixelOf(behind);
    const Ray ray = Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0});
    auto tree = SceneObject::Create("Tree");
    tree->Add<TraitTouchable>();
    // The collider, the trait and the transparency sit on three different objects of one tree, so
    // they have to be found through the hierarchy. The tree is what gets reported, not its box.
    Meadow::AddBox(LayerDef::touchable, behind->position - ray.direction * 1.5f, {0.5f, 0.5f, 0.5f})
        ->SetParentInPlace(tree);
    auto leaves = SceneObject::Create("Leaves", tree)->Add<VFXTransparent>();
    leaves->SetState(VFXTransparent::STATE::E_TRANSPARENT);
    RunFrames(1);
    for (auto [kind, heard] :
        {std::pair{Farm, "begin on Behind"}, {Livestock, "begin on Behind"}, {FieldDeco, "begin on Tree"}}) {
        // Changing the kind of the same object keeps its place and pixel, so the kind alone
        // decides the result.
        behind->Get<Identity>()->Set({kind, 1}, 0);
        ear->Take();
        Tap(pixel);
        EXPECT_EQ(ear->Take().at(0), heard) << Name(kind);
    }
    // The loop has left the object as FieldDeco, for which a tap has just hit the tree instead.
    Input->Press(pixel);
    RunFrames(1);
    EXPECT_EQ(input.GetLongPressObject(), behind) << "a long press can still move the flowers behind it";
    Input->Release();
    RunFrames(1);
}

TEST_F(InputManagerTest, ATutorialsTargetIsFoundCloselyBehindAnotherThing) {
    auto pasture = NewThing(IdentifierType::Ranch);
    Vec2 pixel = PixelOf(pasture);
    Ray ray = Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0});
    // This is the point where the ray enters the pasture, not its middle. The small box is placed
    // 0.3 units in front of that surface, so it is hit first.
    Vec3 grass = Physics::Raycast(ray, 100, LayerDef::maskForTouch)->point;
    auto hoof = Meadow::AddBox(LayerDef::touchable, grass - ray.direction * 0.3f, {0.2f, 0.2f, 0.2f});
    hoof->Add<TraitTouchable>();
    RunFrames(1);
    EXPECT_EQ(input.GetRaycastHitObject(ray), hoof);
    // The filter rejects the nearer box, and the search must go on behind it instead of giving up
    // at the first hit.
    EXPECT_EQ(input.GetRaycastHitObject(ray, 100, [&](auto thing) { return thing == pasture; }), pasture);
}
