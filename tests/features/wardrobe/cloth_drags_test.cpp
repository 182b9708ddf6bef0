#include "engine/object/component_type.h"
#include "ui/drag_test.h"

namespace {
struct ClosetWitness : Component {
    static inline Texts told;
    static inline bool showsPlace = false;

    void ShowPossibleClothBag(Ptr<SceneObject>) { showsPlace = true; }
    void HidePossibleClothBag() { showsPlace = false; }
    void DragEnd(Ptr<SceneObject> surface) { told.push_back("on " + surface->name); }
};

using ClothDragsTest = DragTest;
}

COMPONENT(ClosetWitness, Component, (), (ShowPossibleClothBag, HidePossibleClothBag, DragEnd))

TEST_F(ClothDragsTest, ClothesShowTheirPlaceOverTheBag) {
    Place("BagFrame 300,0 @TouchBox size=100,100");
    Take<ClosetWitness>("Closet Cabinet Widget", "DragDropCabinetSlot", {100, 0});
    EXPECT_FALSE(ClosetWitness::showsPlace);
    Move({300, 0});
    EXPECT_TRUE(ClosetWitness::showsPlace);
    Release();
    EXPECT_EQ(ClosetWitness::told, Texts{"on BagFrame"});
}
