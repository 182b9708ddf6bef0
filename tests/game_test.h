#pragma once
#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include <gtest/gtest.h>

using Texts = std::vector<std::string>;

// An empty game for one test, ended without a trace: no object left, nothing unexpected in the log.
class GameTest : public testing::Test {
protected:
    GameTest() {
        onLogException = [this](std::string s) { errors.push_back(std::move(s)); };
    }
    ~GameTest() override { // after the members of the test's own fixture
        Scene::Frame(0);   // frees what they held
        onLogException = nullptr;
#ifndef NDEBUG
        EXPECT_EQ(Obj::live, before) << "objects left behind: two that own each other, or a static that is no PerGame";
#endif
        EXPECT_EQ(errors, Texts());
    }
    void TearDown() override { EndGame(); }

    Texts TakeErrors() { return std::exchange(errors, {}); } // a test that expects some
    static void Frames(int count, float dt = 0.1f) {
        while (count-- > 0) Scene::Frame(dt);
    }
    static void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f) Scene::Frame(0.05f);
    }

private:
    Texts errors;
#ifndef NDEBUG
    int64_t before = Obj::live;
#endif
};
