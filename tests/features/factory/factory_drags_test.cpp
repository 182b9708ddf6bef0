/*
 * Drags a product slot and has FactoryWitness note which messages arrive, and in which order. The
 * notes are static, so they outlast the component, and another test using them would have to clear
 * them first.
 */
#include "engine/object/component_type.h"
#include "features/factory/factory_drags.h"
#include "ui/drag_test.h"

namespace {
struct FactoryWitness : Component {
    static inline Texts told;

    void OnDragFactoryProductSlot(int64_t id) { told.push_back("take " + std::to_string(id)); }
    void OnMoveFactoryProductSlot(DragDropFactoryProductSlot::Move move) {
        // The cast drops the fraction, so anything between -1 and 1 is noted as 0.
        told.push_back("at " + std::to_string(int(move.worldX)));
    }
    void OnReleaseFactoryProductSlot(int64_t id) { told.push_back("leave " + std::to_string(id)); }
};

using FactoryDragsTest = DragTest;
}

COMPONENT(
    FactoryWitness, Component, (), (OnDragFactoryProductSlot, OnMoveFactoryProductSlot, OnReleaseFactoryProductSlot))

TEST_F(FactoryDragsTest, ADraggedProductReportsItsPositionOnlyAfterSomeDistance) {
    Take<FactoryWitness>(
        "Factory Widget", "DragDropFactoryProductSlot thingID=7\n  Child\n    Icon @TextureView", {0, 20});
    EXPECT_FALSE(item->Find("Child/Icon")->Active());
    // Three moves lead to just one reported position between taking and leaving.
    for (float x : {10.f, 0.f, 10.f}) Move({x, 20});
    Release();
    EXPECT_EQ(FactoryWitness::told, (Texts{"take 7", "at 0", "leave 7"}));
    EXPECT_TRUE(item->Find("Child/Icon")->Active());
    ExpectNothingLeft();
}
