/*
 * Checks two things a flower derives from elsewhere: its state from the server's clock, and its
 * place from a marker in the scene.
 */
#include "protocol/farm.h"
#include "state/player_test.h"
#include "state/town/field_object_data.h"
#include "world/sites/field_slot.h"

using FieldObjectTest = PlayerTest;

TEST_F(FieldObjectTest, AFlowerIsFullyGrownExactlyOnTime) {
    auto slot = New<Orvo::FlowerSlot>();
    slot->GrowAt = noon;
    FlowerData flower(slot, 1);
    // GrowAt is noon, so one tick earlier is the last moment at which the flower isn't ready.
    EXPECT_TRUE(HoldsUntil(noon - tick, [&] { return flower.State() == FlowerData::FlowerSeedState::NotYet; }));
}

TEST_F(FieldObjectTest, AFlowerStandsAtItsSlotInTheScene) {
    auto marker = SceneObject::Create("Slot")->Add<FieldSlot>();
    marker->object->position = {3, 1, -2};
    DataManager::Instance().FieldSlots[6] = marker;
    auto slot = New<Orvo::FlowerSlot>();
    // The ground position takes x and z; the height of 1 is dropped.
    EXPECT_EQ(FlowerData(slot, 6).GridPos, GridPos(3, -2));
    Destroy(marker->object);
    // The object goes away with the next frame. The entry in FieldSlots isn't erased, so the
    // flower has to notice that its marker is gone.
    RunFrames(1);
    EXPECT_EQ(FlowerData(slot, 6).GridPos, GridPos());
}
