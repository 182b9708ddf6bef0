/*
 * Drags sample things out of a screen and checks the order of the calls that follow, and that no
 * copy or drag state stays behind. DragWitness records the calls, on the screen for a slot and on
 * the dragged thing for a menu action. The tests cover where a drop counts, how a drag is
 * interrupted, and what happens when its source changes or goes away. The last one checks how fast
 * the town pans.
 */
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "ui/drag_test.h"
#include "ui/framework/dragging/drag_drop_slots.h"
#include "ui/states/target_actions/drag_drop_to_town.h"

namespace {
struct DragWitness : Component, IDraggedActionButton, ITargetActionDraggable {
    // Static, so that the screen and the dragged thing write to one list, which can still be read
    // when they are destroyed.
    static inline Texts told;
    static inline bool showsPlace = false;

    void SwitchToDragView() override {}
    void OnStart() { told.push_back("start"); }
    void OnEnd() { told.push_back("release"); }
    void ShowPlace(int64_t) { showsPlace = true; }
    void HidePlace() { showsPlace = false; }
    void Drop(int64_t id) { told.push_back("drop " + std::to_string(id)); }

    void CopyActionOf(Ptr<SceneObject> source) override { told.push_back("action of " + source->name); }
    ITargetActionDraggable* GetDraggable() override { return this; }
    void DragStart() override { told.push_back("start"); }
    void DragMove(Ptr<SceneObject> handle) override { told.push_back("at " + std::to_string(int(handle->position.x))); }
    void DragRelease(Ptr<SceneObject>) override { told.push_back("release"); }
};

struct DragDropSampleSlot final : DragDropFlickSlot {
    // The strings name methods of the component on the screen. 720 / -6 is -120, and the finger
    // has to be below that for the place to be shown.
    DragDropSampleSlot()
        : DragDropFlickSlot({
              .screen = "Sample Widget",
              .heightDivisor = -6,
              .onStart = "OnStart",
              .showPossible = "ShowPlace",
              .hidePossible = "HidePlace",
              .onRelease = "OnEnd",
              .drop = "Drop",
          }) {}

protected:
    void OnClone(Ptr<SceneObject> source) override {
        DragDropFlickSlot::OnClone(source);
        // The item is hidden during the drag, and ExpectNothingLeft checks that it is shown again.
        source->SetActive(false);
    }
};
}

COMPONENT(DragWitness, Component, (), (SwitchToDragView, OnStart, OnEnd, ShowPlace, HidePlace, Drop))
COMPONENT(DragDropSampleSlot, DragDropSlot)

namespace {
class DraggingTest : public DragTest {
protected:
    void TakeSlot() { Take<DragWitness>("Sample Widget", "DragDropSampleSlot thingID=7", {0, -20}); }
};

TEST_F(DraggingTest, ASlotIsDroppedIfAndOnlyIfItsPlaceIsShown) {
    for (auto [end, isDropped, height] : {std::tuple(-120.f, false, 720), {-121.f, true, 720}, {-121.f, true, 2276}}) {
        // If the limit followed the window's height, 2276 / -6 would be about -379, and -121 would
        // not be enough for a drop.
        Screen->height = height; // even in a tall window
        TakeSlot();
        EXPECT_FALSE(item->Active());
        EXPECT_TRUE(UIManager::Instance().IsItemDragging());
        // First goes to where the place is shown, so that ending at -120 also tests that it is
        // hidden again.
        Move({0, -300});
        Move({50, end});
        EXPECT_EQ(PointOf(widgets.GetUIDragRoot()->Children().at(0)), (Vec2{50, end})) << "it stays under the finger";
        EXPECT_EQ(DragWitness::showsPlace, isDropped);
        Release();
        EXPECT_EQ(DragWitness::told, (isDropped ? Texts{"start", "release", "drop 7"} : Texts{"start", "release"}));
        EXPECT_FALSE(DragWitness::showsPlace);
        ExpectNothingLeft();
        DestroyNow(screen);
    }
}

TEST_F(DraggingTest, AnInterruptedDragDropsNothingAndLeavesNothingBehind) {
    // The lambdas look up the screen and the copy when they are called, so they act on those of
    // the current pass.
    const std::pair<const char*, Action<>> cuts[] = {
        {"the screen hides", [&] { screen->SetActive(false); }},
        {"the screen is destroyed", [&] { DestroyNow(screen); }},
        {"the window loses the focus",
            [&] { widgets.GetUIDragRoot()->GetInChildren<DragItem>()->OnApplicationFocus(false); }},
        {"the finger is taken from it",
            [&] { UITouches->FindTouchOn(widgets.GetUIDragRoot()->Children().at(0))->pressed = nullptr; }},
        {"the copy is cleared away", [&] { DestroyNow(Ptr<SceneObject>(widgets.GetUIDragRoot()->Children().at(0))); }},
    };
    for (auto& [why, cut] : cuts) {
        SCOPED_TRACE(why);
        TakeSlot();
        Move({0, -300});
        cut();
        ExpectNothingLeft();
        // A destroyed screen can't receive HidePlace, so the flag counts only while the screen
        // exists.
        EXPECT_FALSE(screen && DragWitness::showsPlace);
        Release();
        EXPECT_EQ(std::ranges::count(DragWitness::told, "drop 7"), 0);
        if (screen) DestroyNow(screen);
    }
}

TEST_F(DraggingTest, TheThingThatWasPressedIsDroppedEvenIfItsListChanges) {
    TakeSlot();
    item->Get<DragDropSlot>()->SetThingID(8); // a late response has refilled the list
    Move({0, -300});
    Release();
    EXPECT_EQ(DragWitness::told, (Texts{"start", "release", "drop 7"}));
    // Here the ID is set between the press and the drag. 8 is what was pressed, so the drag goes
    // on. With 9 the slot holds another thing by then, and nothing starts.
    for (int64_t shown : {8, 9}) {
        DragWitness::told.clear();
        Press({0, 0});
        item->Get<DragDropSlot>()->SetThingID(shown);
        Move({0, -300});
        Release();
        EXPECT_EQ(DragWitness::told, (shown == 8 ? Texts{"start", "release", "drop 8"} : Texts()));
    }
    TakeSlot();
    Move({0, -300});
    DestroyNow(item); // the list has become shorter
    Release();
    EXPECT_EQ(DragWitness::told, (Texts{"start", "release", "drop 7"}));
    ExpectNothingLeft();
}

TEST_F(DraggingTest, AnActionCanStillBeDraggedAfterItsMenuHasClosed) {
    Take<DragWitness>("Menu", "DragDropTargetActionItem", {30, 0});
    // The calls go to the dragged thing and not to the menu, so they continue without it.
    DestroyNow(screen);
    Move({200, 0});
    Release();
    EXPECT_EQ(DragWitness::told, (Texts{"action of Bread", "start", "at 30", "at 200", "release"}));
    ExpectNothingLeft();
}

TEST_F(DraggingTest, TheTownPansOnlyAtTheEdgesAndEarlierAtTheTop) {
    // 0.87 of the half height pans at the top but not at the bottom, where 340 / 360, about 0.94,
    // does.
    EXPECT_EQ(EdgePanSpeed({0.86f * 640, -0.87f * 360}), Vec2());
    EXPECT_EQ(EdgePanSpeed({0, 0.87f * 360}), (Vec2{0, 360}));
    EXPECT_EQ(EdgePanSpeed({-600, -340}), (Vec2{-640, -360}));
    Screen->width = 1920, Screen->height = 1080;
    EXPECT_EQ(EdgePanSpeed({-600, -340}), (Vec2{-960, -540})) << "half a screen per second, whatever its size";
}
}
