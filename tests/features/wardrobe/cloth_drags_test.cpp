/*
 * Drags a slot from the closet over the bag and checks what the closet is told on the way and at
 * the end.
 */
#include "engine/object/component_type.h"
#include "features/wardrobe/cloth_drags.h"
#include "ui/drag_test.h"

namespace {
// Takes the place of the closet widget. Its methods are registered by name below, and its records
// are static so the test can read them without holding the component.
struct ClosetWitness : Component {
    static inline Texts told;
    static inline bool showsPlace = false;

    void ShowPossibleClothBag(int64_t) { showsPlace = true; }
    void HidePossibleClothBag() { showsPlace = false; }
    void DragEnd(DragDropClothSlot::Drop drop) { told.push_back("on " + drop.surface->name); }
};

using ClothDragsTest = DragTest;
}

COMPONENT(ClosetWitness, Component, (), (ShowPossibleClothBag, HidePossibleClothBag, DragEnd))

TEST_F(ClothDragsTest, ClothesDraggedOverTheBagShowWhereTheyWillGo) {
    Place("BagFrame 300,0 @TouchBox size=100,100");
    Take<ClosetWitness>("Closet Cabinet Widget", "DragDropCabinetSlot", {100, 0});
    EXPECT_FALSE(ClosetWitness::showsPlace);
    Move({300, 0});
    EXPECT_TRUE(ClosetWitness::showsPlace);
    Release();
    EXPECT_EQ(ClosetWitness::told, Texts{"on BagFrame"});
}
