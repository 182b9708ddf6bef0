#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "ui/block_test.h"
#include "ui/framework/dragging/drag_drop_slots.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/drag_drop_to_town.h"

namespace {
// Plays the screens and the slots of features, and notes what they are told.
struct DragWitness : Component, IDraggedActionButton, ITargetActionDraggable {
    static inline Texts told;
    static inline bool showsPlace = false;

    void SwitchToDragView() override {}
    void OnDragStartFactorySlot() { told.push_back("start"); }
    void OnDragReleaseFactorySlot() { told.push_back("release"); }
    void UpdateTooltipPos(Ptr<SceneObject>) {}
    void ShowPossibleSlot(Ptr<SceneObject>) { showsPlace = true; }
    void HidePossibleSlot() { showsPlace = false; }
    void OnMakeStart(Ptr<SceneObject> recipe) { told.push_back("make " + recipe->name); }

    void OnDragFactoryProductSlot(int64_t id) { told.push_back("take " + std::to_string(id)); }
    void OnMoveFactoryProductSlot(DragDropFactoryProductSlot::Move move) {
        told.push_back("at " + std::to_string(int(move.worldX)));
    }
    void OnReleaseFactoryProductSlot(int64_t id) { told.push_back("leave " + std::to_string(id)); }

    void ShowPossibleClothBag(Ptr<SceneObject>) { showsPlace = true; }
    void HidePossibleClothBag() { showsPlace = false; }
    void DragEnd(Ptr<SceneObject> surface) { told.push_back("on " + surface->name); }

    void CopyActionOf(Ptr<SceneObject> source) override { told.push_back("action of " + source->name); }
    ITargetActionDraggable* GetDraggable() override { return this; }
    void DragStart() override { told.push_back("start"); }
    void DragMove(Ptr<SceneObject> handle) override { told.push_back("at " + std::to_string(int(handle->position.x))); }
    void DragRelease(Ptr<SceneObject>) override { told.push_back("release"); }
};
}

COMPONENT(DragWitness, Component, (),
    (SwitchToDragView, OnDragStartFactorySlot, OnDragReleaseFactorySlot, UpdateTooltipPos, ShowPossibleSlot,
        HidePossibleSlot, OnMakeStart, OnDragFactoryProductSlot, OnMoveFactoryProductSlot, OnReleaseFactoryProductSlot,
        ShowPossibleClothBag, HidePossibleClothBag, DragEnd))

namespace {
class DraggingTest : public BlockTest {
protected:
    Ptr<SceneObject> screen, item;

    // A screen of this id with one thing to drag, which the finger then takes to `first`.
    void Take(const std::string& screenID, const std::string& slot, Vec2 first) {
        DragWitness::told.clear();
        screen = widgets.Create(screenID, "Sample Slot");
        screen->position = {0, 300, 0};
        screen->Add<DragWitness>();
        item = Place("Bread @Element size=80,80 @DragWitness @" + slot);
        item->SetParentInPlace(screen);
        Press({0, 0});
        Move(first);
    }
    void TakeRecipe() { Take("Factory Widget", "DragDropFactorySlot", {0, -20}); }
    void ExpectNothingLeft() {
        Frames(1);
        EXPECT_TRUE(widgets.GetUIDragRoot()->Children().empty());
        EXPECT_FALSE(UIManager::Instance().IsItemDragging());
        EXPECT_TRUE(!item || item->ActiveSelf());
    }
};

TEST_F(DraggingTest, ARecipeIsMadeExactlyWhenItsPlaceIsShown) {
    for (auto [end, isMade, height] : {std::tuple(-120.f, false, 720), {-121.f, true, 720}, {-121.f, true, 2276}}) {
        Screen->height = height; // also of a high window
        TakeRecipe();
        EXPECT_FALSE(item->Active());
        EXPECT_TRUE(UIManager::Instance().IsItemDragging());
        Move({0, -300});
        Move({50, end});
        EXPECT_EQ(PointOf(widgets.GetUIDragRoot()->Children().at(0)), (Vec2{50, end})) << "it stays under the finger";
        EXPECT_EQ(DragWitness::showsPlace, isMade);
        Release();
        EXPECT_EQ(DragWitness::told, (isMade ? Texts{"start", "release", "make Bread"} : Texts{"start", "release"}));
        EXPECT_FALSE(DragWitness::showsPlace);
        ExpectNothingLeft();
        DestroyNow(screen);
    }
}

TEST_F(DraggingTest, ADragThatIsCutShortDropsNothingAndLeavesNothingBehind) {
    const std::pair<const char*, Action<>> cuts[] = {
        {"the screen hides", [&] { screen->SetActive(false); }},
        {"the screen is destroyed", [&] { DestroyNow(screen); }},
        {"the window loses the focus",
            [&] { widgets.GetUIDragRoot()->GetInChildren<DragItem>()->OnApplicationFocus(false); }},
        {"the finger is taken from it",
            [&] { UITouches->On(widgets.GetUIDragRoot()->Children().at(0))->pressed = nullptr; }},
        {"the copy is cleared away", [&] { DestroyNow(Ptr<SceneObject>(widgets.GetUIDragRoot()->Children().at(0))); }},
    };
    for (auto& [why, cut] : cuts) {
        SCOPED_TRACE(why);
        TakeRecipe();
        Move({0, -300});
        cut();
        ExpectNothingLeft();
        EXPECT_FALSE(screen && DragWitness::showsPlace);
        Release();
        EXPECT_EQ(std::ranges::count(DragWitness::told, "make Bread"), 0);
        if (screen) DestroyNow(screen);
    }
}

TEST_F(DraggingTest, AProductTellsItsPlaceOnlyAfterSomeWay) {
    Take("Factory Widget", "DragDropFactoryProductSlot productID=7\n  Child\n    Icon @TextureView", {0, 20});
    EXPECT_FALSE(item->Find("Child/Icon")->Active());
    for (float x : {10.f, 0.f, 10.f}) Move({x, 20});
    Release();
    EXPECT_EQ(DragWitness::told, (Texts{"take 7", "at 0", "leave 7"}));
    EXPECT_TRUE(item->Find("Child/Icon")->Active());
    ExpectNothingLeft();
}

TEST_F(DraggingTest, ClothesShowTheirPlaceOverTheBag) {
    Place("BagFrame 300,0 @TouchBox size=100,100");
    Take("Closet Cabinet Widget", "DragDropCabinetSlot", {100, 0});
    EXPECT_FALSE(DragWitness::showsPlace);
    Move({300, 0});
    EXPECT_TRUE(DragWitness::showsPlace);
    Release();
    EXPECT_EQ(DragWitness::told, Texts{"on BagFrame"});
}

TEST_F(DraggingTest, AnActionIsDraggedOnWhenItsMenuHasClosed) {
    Take("Menu", "DragDropTargetActionItem", {30, 0});
    DestroyNow(screen);
    Move({200, 0});
    Release();
    EXPECT_EQ(DragWitness::told, (Texts{"action of Bread", "start", "at 30", "at 200", "release"}));
    ExpectNothingLeft();
}

TEST_F(DraggingTest, TheTownPansOnlyAtTheEdgesAndSoonerAtTheTop) {
    EXPECT_EQ(PanAtEdge({0.86f * 640, -0.87f * 360}), Vec2());
    EXPECT_EQ(PanAtEdge({0, 0.87f * 360}), (Vec2{0, 360}));
    EXPECT_EQ(PanAtEdge({-600, -340}), (Vec2{-640, -360}));
}
}
