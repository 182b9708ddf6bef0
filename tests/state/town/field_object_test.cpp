#include "protocol/farm.h"
#include "protocol/road_shop.h"
#include "state/player_test.h"
#include "state/production/specialty_maker_data.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/town/field_object_data.h"
#include "world/sites/field_slot.h"

using FieldObjectTest = PlayerTest;

TEST_F(
    FieldObjectTest, WhatIsReadyGoesByTheServersTime) { // at the very moment flowers are grown, products not yet done
    auto slot = New<Orvo::FlowerSlot>();
    SpecialtyMakerData maker;
    EXPECT_FALSE(maker.HasProduct()) << "nothing is being made";
    RoadShopAdvertData paper;
    EXPECT_TRUE(paper.IsCacheExpired());
    paper.PaperItems = New<Orvo::RoadShopAdvertPaper>();
    for (int minutes : {-1, 0, 1}) {
        slot->GrowAt = maker.FinishAt = paper.PaperItems->ExpireAt = noon + Minutes(minutes);
        EXPECT_EQ(FlowerData(slot, 1).State() == FlowerData::FlowerSeedState::Normal, minutes <= 0);
        EXPECT_EQ(maker.HasProduct(), minutes < 0);
        EXPECT_EQ(paper.IsCacheExpired(), minutes <= 0);
    }
}

TEST_F(FieldObjectTest, AFlowerStandsOnItsSlotOfTheScene) {
    auto marker = SceneObject::Create("Slot")->Add<FieldSlot>();
    marker->object->position = {3, 1, -2};
    DataManager::Instance().FieldSlots[6] = marker;
    auto slot = New<Orvo::FlowerSlot>();
    EXPECT_EQ(FlowerData(slot, 6).GridPos, GridPos(3, -2));
    Destroy(marker->object);
    Frames(1);
    EXPECT_EQ(FlowerData(slot, 6).GridPos, GridPos());
}
