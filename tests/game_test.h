#pragma once
#include "engine/app/application.h"
#include "engine/app/log.h"
#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include "foundation/math/random.h"
#include <filesystem>
#include <gtest/gtest.h>

using Texts = std::vector<std::string>;

// Runs a test in an empty game. Fails if any objects are left at the end, or if there are unexpected errors in the log.
class GameTest : public testing::Test {
protected:
    GameTest() {
        Log::console = [this](const LogLine& l) {
            if (l.type != LogType::Log && l.type != LogType::Warning) errors.push_back(l.FullText());
        };
        Application::browser = [this](const std::string& url) { openedUrls.push_back(url); };
        std::string name = (std::filesystem::temp_directory_path() / "game_test_XXXXXX").string();
        Application::SetDataFolder(::mkdtemp(name.data()));
        Application::picturesFolder = Application::DataFolder() + "/Pictures";
        Random::generator->bits.seed(1); // a test runs the same way each time
    }
    ~GameTest() override {  // called after the members of the test's own fixture are destroyed
        Scene::RunFrame(0); // frees what they held
        Log::console = nullptr;
        Application::browser = nullptr;
        std::filesystem::remove_all(Application::DataFolder());
#ifndef NDEBUG
        EXPECT_EQ(Obj::live, before)
            << "objects are left: two that own each other, or a static variable that isn't a PerGame";
#endif
        EXPECT_EQ(errors, Texts());
    }
    void TearDown() override { EndGame(); }

    Texts openedUrls;                                        // URLs that would have opened in the browser
    Texts TakeErrors() { return std::exchange(errors, {}); } // for tests that expect some
    static void RunFrames(int count, float dt = 0.1f) {
        while (count-- > 0) Scene::RunFrame(dt);
    }
    static void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f) Scene::RunFrame(0.05f);
    }

private:
    Texts errors;
#ifndef NDEBUG
    int64_t before = Obj::live;
#endif
};
