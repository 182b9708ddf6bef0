/*
 * Feeds touches, wheel turns and keys into Input and checks what each frame shows of them. Events
 * wait in a queue, and a press and the later moves of the same finger are spread over two frames,
 * so that even a short tap is seen going down.
 */
#include "engine/input/input.h"
#include "game_test.h"

namespace {
TEST_F(GameTest, InputReportsFingersMouseAndKeysInEachFrame) {
    Input->Press({10, 20}, 0);
    Input->Press({50, 20}, 1);
    Input->Move({12, 20}, 0);
    Input->Move({15, 20}, 0);
    Input->Release(0);
    Input->TurnWheel(2);
    RunFrames(1);
    EXPECT_TRUE(Input->PointerDown());
    EXPECT_EQ(Input->Fingers().size(), 2u);
    EXPECT_EQ(Input->Find(0)->position, (Vec2{10, 20})) << "where the finger went down";
    EXPECT_EQ(Input->WheelSteps(), 0) << "reported after the finger's moves, which wait for the next frame";
    RunFrames(1);
    EXPECT_TRUE(Input->PointerUp());
    EXPECT_EQ(Input->Find(0)->position, (Vec2{15, 20}));
    // Both moves are merged: from 10 by way of 12 to 15.
    EXPECT_EQ(Input->Find(0)->delta, (Vec2{5, 0}));
    EXPECT_FALSE(Input->PointerHeld());
    EXPECT_EQ(Input->WheelSteps(), 2);
    RunFrames(1);
    EXPECT_EQ(Input->Pointer()->id, 1);
    EXPECT_TRUE(Input->PointerHeld());

    Input->PressKey(Key::Back);
    Input->PressKey(Key::Left);
    RunFrames(1);
    EXPECT_TRUE(Input->WasPressed(Key::Back));
    RunFrames(1);
    EXPECT_FALSE(Input->WasPressed(Key::Back));
    EXPECT_TRUE(Input->IsHeld(Key::Left));
    Input->ReleaseKey(Key::Left);
    RunFrames(1);
    EXPECT_FALSE(Input->IsHeld(Key::Left));
}
}
