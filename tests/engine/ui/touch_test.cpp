/*
 * Checks which widget a touch reaches and what comes of it: clicks, drags, drops, scrolling, and
 * taps that have to be ignored. Witness notes down the messages its object receives, and Told()
 * returns and empties that list, so a check covers what has happened since the last one. A touch
 * belongs to the widget that was on top at the press, and a click needs the release there too.
 * Touches run frames and so take time themselves, which matters to the tests of stray taps.
 */
#include "engine/object/component_type.h"
#include "engine/ui/drag_item.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_fixture.h"
#include "engine/ui/ui_root.h"

namespace {
struct Witness : Component {
    Texts told;

    void OnPress(bool down) { told.push_back(down ? "press" : "release"); }

    void OnClick() { told.push_back("click"); }

    void OnDoubleClick() { told.push_back("double"); }

    void OnDragOut(Ptr<SceneObject>) { told.push_back("out"); }

    void OnPicked(Ptr<SceneObject> what) { told.push_back("picked " + what->name); }

    void OnDrop(Ptr<SceneObject> what) { told.push_back("drop " + what->name); }

    Texts Take() { return std::exchange(told, {}); }
};

struct Mover : DragItem {
    // Shared by a row and its clone, because the clone is gone after the drop. It outlives a test
    // too, so it has to be cleared before use.
    static inline Texts told;

    void OnClone(Ptr<SceneObject> source) override { told.push_back("clone of " + source->Parent()->name); }

    void OnBegin() override { told.push_back("begin"); }

    void OnRelease(Ptr<SceneObject> surface) override { told.push_back("on " + (surface ? surface->name : "nothing")); }
};
}

COMPONENT(Witness, Component, (), (OnPress, OnClick, OnDoubleClick, OnDragOut, OnPicked, OnDrop))
COMPONENT(Mover, DragItem)

namespace {
struct TouchTest : UITest {
    Texts Told(const char* path) { return At(path)->Get<Witness>()->Take(); }
};

TEST_F(TouchTest, AClickNeedsPressAndReleaseOnTheTopmostWidget) {
    Show(R"(
  Low    @LayerPanel depth=5
    A    @TouchBox size=100,100 @Witness
  High   @LayerPanel depth=9
    B    30,0  @Element size=100,100 depth=4 @TouchBox @Witness
    C    60,0  @Element size=100,100 depth=3 @TouchBox @Witness
  Cut    @LayerPanel depth=20 size=10,10 clips
    D    @TouchBox size=900,900 @Witness)");
    // A covers -50 to 50, B -20 to 80 and C 10 to 110. So -45 hits A alone, 60 hits B, whose depth
    // puts it in front of C, and 100 hits C alone. D would cover them all but is clipped to 10
    // units.
    Tap(-45, 0);
    EXPECT_EQ(Told("Low/A"), (Texts{"press", "release", "click"}));
    Tap(60, 0);
    EXPECT_EQ(Told("High/B"), (Texts{"press", "release", "click"}));
    Tap(100, 0);
    EXPECT_EQ(Told("High/C").size(), 3u);
    // Pressed on A and released on B, so neither is clicked: A is told that the finger has left,
    // and B what was dropped on it.
    Press(-45, 0);
    Move(60, 0);
    Release();
    EXPECT_EQ(Told("Low/A"), (Texts{"press", "out", "release"}));
    EXPECT_EQ(Told("High/B"), Texts{"drop A"});
    Tap(-45, 0);
    Tap(-45, 0);
    EXPECT_EQ(Told("Low/A").back(), "double");
    EXPECT_EQ(Told("Cut/D"), Texts());
    EXPECT_EQ(UITouches->At(Pixel(0, 200)), nullptr) << "the touch is for the world";
    root->Get<UIRoot>()->takesTouches = false;
    Tap(-45, 0);
    EXPECT_EQ(Told("Low/A"), Texts());
}

TEST_F(TouchTest, TheHookIsCalledFirstForEveryPressAndCanDropIt) {
    Show("  A @TouchBox size=100,100 @Witness\n  B 200,0 @TouchBox size=100,100 @Witness");
    Texts seen;
    UITouches->onPress = [&](Ptr<SceneObject> o, bool down) {
        seen.push_back(o->name + (down ? "+" : "-"));
        // The hook runs before A hears of the press. Without a pressed widget A gets no message at
        // all, and the hook isn't called for the release either.
        if (o->name == "A") UITouches->current->pressed = nullptr;
    };
    Tap(0, 0);
    Tap(200, 0);
    EXPECT_EQ(seen, (Texts{"A+", "B+", "B-"}));
    EXPECT_EQ(Told("A"), Texts());
    EXPECT_EQ(Told("B"), (Texts{"press", "release", "click"}));
    // A hears this press because the hook is away. The hook then drops the touch at the release,
    // which costs A the click but not the release.
    auto hook = std::exchange(UITouches->onPress, nullptr);
    Press(0, 0);
    UITouches->onPress = hook;
    Release();
    EXPECT_EQ(Told("A"), (Texts{"press", "release"})) << "otherwise its tooltip would stay";
}

TEST_F(TouchTest, AFastTapIsNotLostAndAFailingHandlerDoesNotBlockOthers) {
    Show("  A @PushButton @Witness");
    At("A")->Add<SpriteView>()->size = {50, 50, 0};
    int clicks = 0;
    AddHandler(At("A")->Get<PushButton>()->onClick, [&] { ++clicks; });
    // This replaces the handler added above, so a tap raises the count once and then throws. The
    // second tap must still arrive.
    At("A")->Get<PushButton>()->onClick = [&] {
        ++clicks;
        throw std::runtime_error("no");
    };
    // Both taps are over before a frame has run, so the events have to be queued; looking at the
    // finger once a frame would miss them.
    Input->Press(Pixel(0, 0));
    Input->Release();
    Input->Press(Pixel(0, 0));
    Input->Release();
    RunFrames(4);
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(TakeErrors().size(), 2u);
    At("A")->Get<PushButton>()->SetEnabled(false);
    Tap(0, 0);
    EXPECT_EQ(clicks, 2);
}

struct StrayTapTest : TouchTest {
    StrayTapTest() {
        Show(R"(
  Rows       @LayerPanel
    Ask      @Element size=60,60 @TouchBox @Witness
    Beside   50,0 @Element size=40,60 @TouchBox @Witness
    Moved
      Ask    off @Element size=200,60 depth=1 @TouchBox @Witness
  Question   @LayerPanel depth=5
    Yes      off @Element size=200,60 @TouchBox @Witness
    Ask      off @Element size=200,60 @TouchBox @Witness
  Next       @LayerPanel depth=6
    Rows     @LayerPanel depth=6
      Ask    off @Element size=200,60 @TouchBox @Witness)");
    }
    // Taps when `seconds` have passed since the last press.
    void TapAfter(float seconds, float x = 0) {
        // Release() and the next Press() take this long by themselves, so it is taken off the
        // wait: 0.49 seconds become a frame of 0.45.
        constexpr float releaseAndPress = 0.04f;
        if (seconds > releaseAndPress) RunFrames(1, seconds - releaseAndPress);
        Tap(x, 0);
    }
    // Empties the list, so a second call without a tap in between returns false.
    bool IsClicked(const char* path) { return std::ranges::count(Told(path), "click") > 0; }
};

TEST_F(StrayTapTest, AWidgetThatAppearsUnderATappingFingerIsNotClicked) {
    // The first tap is at 0, the second at x, later seconds after it. A widget that has just
    // appeared ignores a tap that comes within half a second near the same place, even if it has
    // the name of the one tapped before. A row of the same list doesn't, nor does a widget that
    // was there already.
    struct {
        const char *what, *comes;
        float later, x;
        bool isHeard;
    } const cases[] = {
        {"just within half a second", "Question/Yes", 0.49f, 10, false},
        {"just after it", "Question/Yes", 0.51f, 10, true},
        {"at another place", "Question/Yes", 0.1f, 50, true},
        {"of the same name, on another screen", "Question/Ask", 0.1f, 0, false},
        {"of the same name, in the next screen's list", "Next/Rows/Ask", 0.1f, 0, false},
        {"the next row of a list", "Rows/Moved/Ask", 0.1f, 0, true},
        {"a neighbour that has always been there", "Rows/Beside", 0.1f, 35, true},
    };
    for (auto& c : cases) {
        // Two seconds of rest keep one case from affecting the next.
        TapAfter(2);
        bool wasThere = At(c.comes)->ActiveSelf();
        At(c.comes)->SetActive(true);
        TapAfter(c.later, c.x);
        EXPECT_EQ(IsClicked(c.comes), c.isHeard) << c.what;
        At(c.comes)->SetActive(wasThere);
    }
}

TEST_F(StrayTapTest, ALongFrameDoesNotCountAsAPause) {
    Tap(0, 0);
    At("Question/Yes")->SetActive(true);
    // The finger came down before the long frame ran, so its 0.7 seconds must not count as a pause
    // between the taps, although they are more than half a second.
    Input->Press(Pixel(0, 0));
    RunFrames(1, 0.7f); // the question opens in this frame
    Release();
    EXPECT_FALSE(IsClicked("Question/Yes"));
    TapAfter(0.1f);
    EXPECT_FALSE(IsClicked("Question/Yes")) << "nor is it clicked by the third tap, soon after";
}

TEST_F(StrayTapTest, AfterDraggingAListThePlayerCanTapWhatIsThereNow) {
    Press(0, 0);
    Move(0, 60);
    Release();
    At("Question/Yes")->SetActive(true);
    // So soon after a tap this one would be ignored, but a drag isn't a tap.
    TapAfter(0.2f);
    EXPECT_TRUE(IsClicked("Question/Yes"));
}

TEST_F(StrayTapTest, ATapElsewhereCountsEvenAfterStrayTaps) {
    Tap(0, 0);
    At("Question/Yes")->SetActive(true);
    // The third tap is at another place and counts. So does the fourth, although it comes 0.1
    // seconds later at the same place, because the widget has accepted a tap by then.
    for (auto [x, isHeard] : {std::pair{0.f, false}, {0.f, false}, {60.f, true}, {60.f, true}}) {
        TapAfter(0.1f, x);
        EXPECT_EQ(IsClicked("Question/Yes"), isHeard);
    }
}

TEST_F(StrayTapTest, AButtonCanIgnoreClicksForAWhileOrUntilThePlayerPauses) {
    auto isHeardAfter = [&](float seconds) {
        TapAfter(seconds);
        return IsClicked("Rows/Ask");
    };
    Press(0, 0);
    // The click is due at the release, so a call during the press still prevents it. The next tap
    // comes after 0.2 of the 0.3 seconds, the one after it at 0.4.
    UITouches->IgnoreClicks(At("Rows/Ask"), 0.3);
    Release();
    EXPECT_FALSE(IsClicked("Rows/Ask"));
    EXPECT_FALSE(isHeardAfter(0.2f));
    EXPECT_TRUE(isHeardAfter(0.2f));

    UITouches->IgnoreClicksUntilCalm(At("Rows/Ask"));
    // Ignored taps prolong the wait: five of them last 4.5 seconds, but no gap is longer than 0.9.
    // A gap of 1.1 seconds is a pause.
    for (int tap = 0; tap < 5; ++tap) EXPECT_FALSE(isHeardAfter(0.9f)) << "the player goes on tapping";
    EXPECT_TRUE(isHeardAfter(1.1f));
    EXPECT_TRUE(isHeardAfter(0.1f));
    // The pause is counted from the last touch, not from the call below, so one made beforehand is
    // enough.
    RunFrames(1, 2);
    UITouches->IgnoreClicksUntilCalm(At("Rows/Ask"));
    EXPECT_TRUE(isHeardAfter(0.1f)) << "the player has already paused";
}

TEST_F(StrayTapTest, ATapElsewhereOrADragCountsAsAPause) {
    auto press = [](float x, float dragTo) {
        // Too short to be a pause by itself, so what lies between the taps has to make the
        // difference.
        RunFrames(1, 0.3f);
        Press(x, 0);
        Move(dragTo, 0);
        Release();
    };
    At("Question/Yes")->SetActive(true);
    // A tap beside Yes, which ends at 100; one on it, but 60 away; and a drag that begins at the
    // old place.
    for (auto [x, dragTo] : {std::pair{150.f, 150.f}, {60.f, 60.f}, {0.f, 60.f}}) {
        press(0, 0);
        UITouches->IgnoreClicksUntilCalm(At("Question/Yes"));
        // Discards the click of the first press, which would otherwise be found below.
        Told("Question/Yes");
        press(0, 0);
        EXPECT_FALSE(IsClicked("Question/Yes"));
        press(x, dragTo);
        press(0, 0);
        EXPECT_TRUE(IsClicked("Question/Yes")) << x << " to " << dragTo;
    }
}

TEST_F(TouchTest, ATouchBoxWithoutAWidgetCoversItsChildWidgets) {
    Show(R"(
  Frame    @Element size=500,500 @TouchBox @Witness
  Row      @TouchBox size=200,50 @Witness
    Mark   @Element size=200,50
    Go     50,0 @Element size=40,40 @TouchBox @Witness)");
    // Frame covers both places, but Row lies in front of it although it has no widget of its own.
    // At 50 its child Go is in front of Row.
    Tap(-50, 0);
    Tap(50, 0);
    EXPECT_EQ(Told("Frame"), Texts());
    EXPECT_EQ(Told("Row").size(), 3u);
    EXPECT_EQ(Told("Row/Go").size(), 3u);
}

TEST_F(TouchTest, TouchingAPartCountsAsTouchingTheWhole) {
    Show(R"(
  Behind    @Element size=500,500 @TouchBox @Witness
  Buy       @Element size=50,50 @TouchBox @Witness
    Price   0,50 @Element size=50,50 @TouchBox partOf=.. @Witness)");
    // Price covers 25 to 75 and Buy -25 to 25. The touch belongs to Buy from the start, so
    // slipping off Price doesn't cost the click, and Price itself hears nothing.
    Press(0, 35);
    Move(0, 15); // the finger slips from the part to the whole
    Release();
    EXPECT_EQ(Told("Buy"), (Texts{"press", "release", "click"}));
    At("Buy")->Get<TouchBox>()->SetEnabled(false);
    EXPECT_EQ(UITouches->At(Pixel(0, 35)), At("Behind")) << "like a touch on the parent";
    EXPECT_EQ(Told("Buy/Price"), Texts());
}

TEST_F(TouchTest, AHandlerCanReceiveTheTouchedObject) {
    Show("  Tabs @Witness\n    0 @Element size=50,50 @PushButton onClick=Tabs:OnPicked(.)");
    Tap(0, 0);
    EXPECT_EQ(Told("Tabs"), Texts{"picked 0"});
}

// The rows are 90 high at 50, -50, -150 and -250, so they reach from 95 to -295: 390 units in a
// view of 200. The view begins at 100, so the list has an offset of 5 at its upper end. Row 1 is
// lifted by a sideways drag, and Bin lies outside the list as a place to drop it.
const char* const list = R"(
  List     @LayerPanel size=200,200 @ScrollView movement=Vertical
    Grid   0,50  @GridLayout cell=200,100 perLine=1
      0    @Element size=200,90 @PushButton @Witness
      1    @Element size=200,90 @Mover begins=Sideways @Witness
      2    @Element size=200,90
      3    @Element size=200,90
  Bin      300,0 @TouchBox size=100,100)";

TEST_F(TouchTest, AListFollowsTheFingerGlidesAndSpringsBack) {
    Show(list);
    auto view = At("List")->Get<ScrollView>();
    view->ResetPosition();
    int stopped = 0;
    view->onStoppedMoving = [&] { ++stopped; };
    Press(0, 50);
    for (int y = 60; y <= 110; y += 10) Move(0, float(y));
    EXPECT_GT(view->ScrollOffset().y, 40);
    float before = view->ScrollOffset().y;
    Release();
    EXPECT_EQ(Told("List/Grid/0"), (Texts{"press", "out", "release"})) << "no click after a drag";
    Run(3);
    EXPECT_GT(view->ScrollOffset().y, before) << "momentum";
    EXPECT_EQ(stopped, 1);
    Press(0, 50);
    // Pulls the list beyond its upper end. The tap that follows touches it while it springs back
    // and must not leave it stuck there.
    Move(0, -200);
    Release();
    Tap(0, 50);
    Run(3);
    EXPECT_NEAR(view->ScrollOffset().y, 5, 1) << "it has sprung back to its upper end, although it was tapped";
    Tap(0, 50);
    EXPECT_EQ(Told("List/Grid/0").back(), "click");
    // Two seconds in short or in long frames have to end at the same place. The two steps lead
    // from 5 to about 125, so neither is cut short by the lower end.
    for (float frame : {1 / 120.f, 1 / 20.f}) {
        float from = view->ScrollOffset().y;
        Input->Move(Pixel(0, 0));
        Input->TurnWheel(-1);
        RunFrames(int(2 / frame), frame);
        EXPECT_NEAR(view->ScrollOffset().y - from, 60, 1) << "a step of the wheel, however long the frames are";
    }
    Press(0, 0);
    Move(0, 30);
    before = view->ScrollOffset().y;
    Press(50, 0, /*finger=*/1);
    Release(/*finger=*/1);
    Move(0, 60);
    EXPECT_NEAR(view->ScrollOffset().y, before + 30, 1) << "another finger has only touched the list";
}

TEST_F(TouchTest, AListNoticesCellsThatAreShownLater) {
    Show(R"(
  List     @LayerPanel size=200,100 @ScrollView movement=Horizontal
    Grid   -50,0  @GridLayout cell=100,100
      0    @Element size=100,100
      1    off @Element size=100,100
      2    off @Element size=100,100)");
    auto view = At("List")->Get<ScrollView>();
    auto pull = [&](float by) {
        Press(0, 0);
        Move(by, 0);
        Release();
        Run(3);
        return view->ScrollOffset().x;
    };
    // One cell of 100 fits into the view of 200. With three, the content is 300 wide and overhangs
    // by 100, so the pull of -400 ends at -100.
    EXPECT_NEAR(pull(80), 0, 1) << "content that fits returns to the start of the list";
    At("List/Grid/1")->SetActive(true);
    At("List/Grid/2")->SetActive(true);
    // A grid gives no place to cells that are off, so it has to arrange them again once they are
    // shown.
    At("List/Grid")->Get<GridLayout>()->Reposition();
    EXPECT_NEAR(pull(-400), -100, 1);
}

TEST_F(TouchTest, ARowWithinAListLeavesDragsInTheOtherDirectionToTheList) {
    Show(R"(
  List       @LayerPanel size=200,200 @ScrollView movement=Vertical
    Row      @LayerPanel size=200,100 @ScrollView movement=Horizontal
      Cells  @Element size=400,100
    Rest     0,-150 @Element size=200,200)");
    auto list = At("List")->Get<ScrollView>(), row = At("List/Row")->Get<ScrollView>();
    auto pull = [](float x, float y) {
        Press(0, 0);
        Move(x, y);
        Release();
    };
    // Mostly upright, so the list takes this drag although it begins on Row. The next one is
    // mostly sideways and stays with Row.
    pull(10, 60);
    EXPECT_GT(list->ScrollOffset().y, 30);
    EXPECT_EQ(row->ScrollOffset().x, 0);
    pull(-60, 10);
    EXPECT_LT(row->ScrollOffset().x, -30);
    Run(3);
    float before = list->ScrollOffset().y;
    Input->Move(Pixel(0, 0));
    Input->TurnWheel(-1);
    Run(2);
    EXPECT_NEAR(list->ScrollOffset().y, before + 60, 1);
    list->ResetPosition();
    row->ResetPosition();
    // After the reset Row fills the upper half of the view, so 50 is over it and -50 is over Rest.
    // The larger movement decides: the 0.2 of the wheel, which would be 12 units, moves nothing,
    // even over Rest, where nothing scrolls sideways.
    for (bool isOverRow : {false, true}) {
        const float x = row->ScrollOffset().x, y = list->ScrollOffset().y;
        Input->Move(Pixel(0, isOverRow ? 50 : -50));
        Input->ScrollSideways(1);
        Input->TurnWheel(0.2f); // on a touchpad, fingers never move exactly sideways
        Run(2);
        EXPECT_NEAR(row->ScrollOffset().x, isOverRow ? x - 60 : x, 1);
        EXPECT_NEAR(list->ScrollOffset().y, y, 1);
    }
}

TEST_F(TouchTest, AWidgetScaledToZeroCannotBeTouched) {
    Show("  Popup scale=0,0,1 @Element size=50,50 @TouchBox");
    // A scale of 0 can't be undone to get from the screen into the widget's space, and a test that
    // divides by it might take even a place this far away for a hit.
    EXPECT_FALSE(UITouches->At(Pixel(300, 200)));
}

TEST_F(TouchTest, AnItemIsDraggedOutOfAListThatScrollsTheOtherWay) {
    Show(list);
    At("List")->Get<ScrollView>()->ResetPosition();
    Mover::told.clear();
    Press(0, -50);
    // Upright, so the list scrolls and the row isn't lifted. The reset below puts the row back to
    // where the next press expects it.
    Move(0, -10);
    Release();
    EXPECT_EQ(Mover::told, Texts());
    At("List")->Get<ScrollView>()->ResetPosition();
    Press(0, -50);
    Move(100, -50);
    Move(300, 0);
    // The clone comes last under the root and keeps the name of its row. After the release Bin is
    // last again, so the clone is gone, while the row is still found at its old path.
    EXPECT_EQ(root->Children().back()->name, "1");
    EXPECT_NEAR(root->Children().back()->WorldPosition().x, 300, 1);
    EXPECT_EQ(UIWalk().layers.back().widgets.at(0).element->object, root->Children().back()) << "it is in front of all";
    Release();
    EXPECT_EQ(Mover::told, (Texts{"clone of Grid", "begin", "on Bin"}));
    EXPECT_EQ(root->Children().back()->name, "Bin");
    Told("List/Grid/1");
}

TEST_F(TouchTest, AListSpringsBackWhenAnItemIsLiftedOutOfIt) {
    Show(list);
    auto view = At("List")->Get<ScrollView>();
    view->ResetPosition();
    float before = view->ScrollOffset().y;
    Press(0, -50);
    for (int y = -40; y <= 10; y += 10) Move(0, float(y));
    EXPECT_GT(view->ScrollOffset().y, before + 30);
    // Called directly while the list follows the finger. The list has to let go and return to
    // where it was, not stay where the finger has pulled it.
    At("List/Grid/1")->Get<Mover>()->StartDragging();
    Run(2);
    EXPECT_NEAR(view->ScrollOffset().y, before, 1);
    Release();
    Press(0, 50);
    Move(0, 20);
    Release();
    Press(0, -50); // while the list springs back to its upper end
    // The press has caught the list beyond its end. When the item is lifted, the list must go on
    // to that end rather than return to where this press found it.
    EXPECT_LT(view->ScrollOffset().y, before - 10);
    At("List/Grid/1")->Get<Mover>()->StartDragging();
    Run(2);
    EXPECT_NEAR(view->ScrollOffset().y, before, 1);
    Release();
}
}
