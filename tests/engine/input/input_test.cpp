#include "engine/input/input.h"
#include "game_test.h"

namespace {
TEST_F(GameTest, InputReportsFingersMouseAndKeysInEachFrame) {
    Input->Press({10, 20}, 0);
    Input->Press({50, 20}, 1);
    Input->Move({12, 20}, 0);
    Input->Move({15, 20}, 0);
    Input->Release(0);
    Input->Wheel(2);
    Frames(1);
    EXPECT_TRUE(Input->PointerDown());
    EXPECT_EQ(Input->Fingers().size(), 2u);
    EXPECT_EQ(Input->Find(0)->position, (Vec2{10, 20})) << "where the finger went down";
    EXPECT_EQ(Input->WheelSteps(), 0) << "reported after the finger's moves, which wait for the next frame";
    Frames(1);
    EXPECT_TRUE(Input->PointerUp());
    EXPECT_EQ(Input->Find(0)->position, (Vec2{15, 20}));
    EXPECT_EQ(Input->Find(0)->delta, (Vec2{5, 0}));
    EXPECT_FALSE(Input->PointerHeld());
    EXPECT_EQ(Input->WheelSteps(), 2);
    Frames(1);
    EXPECT_EQ(Input->Pointer()->id, 1);
    EXPECT_TRUE(Input->PointerHeld());

    Input->Down(Key::Back);
    Input->Down(Key::Left);
    Frames(1);
    EXPECT_TRUE(Input->Went(Key::Back));
    Frames(1);
    EXPECT_FALSE(Input->Went(Key::Back));
    EXPECT_TRUE(Input->Held(Key::Left));
    Input->Up(Key::Left);
    Frames(1);
    EXPECT_FALSE(Input->Held(Key::Left));
}
}
