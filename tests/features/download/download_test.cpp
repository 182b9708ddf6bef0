/*
 * Tests the download screen: its dialogue scenes and their order, the fading figures, the progress
 * display and the little farm game. The fixture prepares the blueprint storage and the widget
 * manager before it instantiates the scene, and keeps the DownloadScreen found in it. The tests
 * start something on the screen, let time pass by running frames, and read the outcome from the
 * widgets.
 */
#include "core/locale/app_blueprint_storage.h"
#include "engine/input/input.h"
#include "engine/object/template.h"
#include "engine/ui/ui_root.h"
#include "features/download/download_screen.h"
#include "features/download/download_screen_minigame.h"
#include "features/download/download_screenplay.h"
#include "features/download/minigame_farm_slot.h"
#include "game_test.h"
#include "pictures.h"
#include "screen_size.h"
#include "ui/framework/widget_manager.h"

namespace {
using FarmState = MinigameFarmSlot::FarmState;

Routine OneSecond() { YIELD(WaitForSeconds(1)); }

// The screen of the download scene, without the scene's main component, which would start a download.
struct DownloadTest : GameTest {
    Ptr<DownloadScreen> screen;

    DownloadTest() {
        UseScreenSizeFromEnvironment();
        AppBlueprintStorage::Instance().Load();
        WidgetManager::Instance().Start();
        // The components are cleared in a copy, so the template that LoadTemplate returned keeps
        // its own.
        auto scene = New<Template>(*LoadTemplate("Download"));
        scene->root.comps.clear();
        screen = Instantiate(scene)->GetInChildren<DownloadScreen>();
    }

    std::string Text(std::string path) { return screen->Find(path)->Get<TextLabel>()->text; }

    float Bar() { return screen->Find("Anchor/Progress")->Get<SlideBar>()->value; }

    // Turns the object's world position into a screen position through the UIRoot above it and
    // sends the touch through Input. What reacts therefore depends on what lies at that position,
    // unlike a direct call of a handler.
    static void Tap(Ptr<SceneObject> where) {
        Input->Press(where->GetInParents<UIRoot>()->ToScreen(where->WorldPosition()));
        RunFrames(1, 0.02f);
        Input->Release();
        RunFrames(1, 0.02f);
    }

    // Allows 400 frames of 0.05 s, which is 20 s of game time. The condition is checked once more
    // after the loop, so it may also come true in the last frame.
    static bool Soon(Fn<bool()> holds) {
        for (int i = 0; i < 400 && !holds(); ++i) RunFrames(1, 0.05f);
        return holds();
    }
};
}

TEST_F(DownloadTest, EverySceneShowsAllItsLinesInTime) {
    using S = DownloadScreenplay;
    struct {
        Routine (S::*scene)();
        size_t lines, pauses;
    } cases[] = {{&S::Scene1, 4, 8}, {&S::Scene2, 3, 6}, {&S::Scene3, 2, 4}, {&S::Scene4, 6, 10}, {&S::Scene5, 7, 14},
        {&S::Scene6, 9, 16}, {&S::Scene7, 9, 12}};
    for (auto& c : cases) {
        double began = Time::now;
        auto played = screen->StartRoutine((*screen->Get<S>().*c.scene)());
        std::set<std::string> lines;
        // The limit of 2000 frames is 100 s, well above the longest scene, Scene6, with 5.5 + 27 +
        // 8 = 40.5 s. A line stays for many frames, and the set counts it once.
        for (int i = 0; i < 2000 && played; ++i) {
            RunFrames(1, 0.05f);
            for (std::string dialog : {"FigureL/Base/Dialog", "FigureR/Base/Dialog"})
                if (screen->Find(dialog)->Active()) lines.insert(Text(dialog + "/Message"));
        }
        // A dialog can be active while its message is empty, which isn't a line.
        lines.erase("");
        EXPECT_EQ(lines.size(), c.lines);
        // Scene1 with 4 lines and 8 pauses has to take 5.5 + 12 + 4 = 21.5 s, give or take 0.7 s.
        EXPECT_NEAR(Time::now - began, 5.5 + 3.0 * double(c.lines) + 0.5 * double(c.pauses), 0.7);
        for (auto& line : lines) EXPECT_EQ(line.find("Reception"), std::string::npos) << "no text for " << line;
    }
    EXPECT_TRUE(screen->IsOpaqueBackground());
}

TEST_F(DownloadTest, GroupsOfScenesRepeatForever) {
    std::string played;
    auto scene = [&](char name) {
        return [&played, name] {
            // Noted when the scene is started, not when it ends, so played shows the order of the
            // starts.
            played += name;
            return OneSecond();
        };
    };
    screen->Play({{}, {}}); // with nothing to play, it doesn't loop forever
    screen->Play({{scene('A'), scene('B')}, {scene('C')}});
    // With one second for each scene, they start at about 0, 1, 2, 3 and 4 s. At 4.7 s the second
    // group's next turn is still to come.
    Run(4.7f);
    EXPECT_EQ(played, "ABCAB");
}

TEST_F(DownloadTest, AChangedLookFadesOnlyTheChangedParts) {
    auto alpha = [&](std::string part) {
        auto picture = screen->Find("FigureR/Base/" + part)->Get<Element>();
        // A part that is switched off counts as invisible, whatever alpha its colour still has.
        return picture->On() ? picture->color.a : 0;
    };
    screen->RFigureSet(FigurePoses::Cheer, FigureFaces::None);
    // The pose is the same as before, so it has to stay at 1 while the two faces cross over.
    screen->RFigureChange(FigurePoses::Cheer, FigureFaces::Smile, FigureMouths::None);
    RunFrames(1, 0.15f);
    EXPECT_EQ(alpha("Pose/Cheer"), 1);
    EXPECT_NEAR(alpha("Face/None"), 0.5f, 0.01);
    EXPECT_NEAR(alpha("Face/Smile"), 0.5f, 0.01);
    screen->RFigureChange(FigurePoses::Cheer, FigureFaces::None, FigureMouths::None); // reversed halfway
    Run(1);
    EXPECT_EQ(alpha("Face/None"), 1);
    EXPECT_EQ(alpha("Face/Smile"), 0);
}

TEST_F(DownloadTest, ProgressCountsOnlyWhatHasToBeDownloaded) {
    constexpr int64_t mb = 1 << 20;
    AssetBundleLoader::AssetProgress now{
        .progress = 0.4f, .size = 10 * mb, .needDownloadedSize = 5 * mb, .needDownloadSize = 20 * mb};
    // The current bundle counts by its share: 5 MB + 0.4 * 10 MB = 9 MB of 20 MB, or 0.45.
    screen->DisplayProgress("prop", now);
    EXPECT_FLOAT_EQ(Bar(), 0.45f);
    EXPECT_TRUE(Text("Anchor/Progress/Offset/Current").ends_with("9.00 MB / 20.00 MB"));
    // A cached bundle adds nothing to the amount downloaded, which leaves 5 of 20 MB, or 0.25.
    now.isCaching = true;
    screen->DisplayProgress("prop", now);
    EXPECT_FLOAT_EQ(Bar(), 0.25f) << "it has already been downloaded";
    // No sizes are given, so there is no share to work out and the bar has to be full.
    screen->DisplayProgress("prop", {.isCaching = true});
    EXPECT_FLOAT_EQ(Bar(), 1) << "nothing to download";
}

TEST_F(DownloadTest, TheScreenWithOnlyTheMinigameCountsBundles) {
    auto alone = screen->object->Add<DownloadScreenMinigame>();
    alone->DisplayProgress("prop", {.bundleCount = 7, .progress = 0.5f});
    std::string description = Text("Anchor/Progress/Offset/Current");
    EXPECT_TRUE(description.ends_with("50%")) << description;
    for (const char* bundle : {"prop", "fx", "world"}) {
        // The reports come 3, 6 and 9 s after the first one, all within the ten seconds for which
        // a description stays.
        Run(3);
        alone->DisplayProgress(bundle, {.bundleCount = 7, .progress = 0.5f});
        EXPECT_EQ(Text("Anchor/Progress/Offset/Current"), description) << "it is shown for ten seconds";
    }
    // The bundle "prop" is reported twice but counts once, so three different names make 3 of 7.
    EXPECT_TRUE(Text("Anchor/Progress/Offset/Total").ends_with("3 / 7"));
}

TEST_F(DownloadTest, CornAndPigsScoreOnlyOnce) {
    screen->MiniGameSet();
    auto plot = screen->Find("MiniGame/Farms/MiniGame Farm Slot 4")->Get<MinigameFarmSlot>();
    auto pig = plot->Find("Child/Pig"), corn = plot->Find("Child/Farm/Corn");
    auto score = [&] { return Text("MiniGame/Score/ScoreBox/Score"); };
    ASSERT_TRUE(Soon([&] { return pig->Active(); })) << "after eight seconds of growth";
    Tap(pig);
    EXPECT_EQ(score(), "0") << "the pig is still arriving";
    EXPECT_TRUE(Soon([&] { return plot->currentFarmState == FarmState::Seed; })) << "the pig is eating";
    Tap(pig);
    // The second tap on the same pig must not add another 20.
    Tap(pig);
    EXPECT_EQ(score(), "20");
    ASSERT_TRUE(Soon([&] { return !pig->Active(); }));

    ASSERT_TRUE(Soon([&] { return pig->Active(); })) << "the next pig arrives before the corn is ripe";
    // Gives the pig time to arrive, since a tap before that scores nothing.
    Run(0.6f);
    Tap(pig);
    ASSERT_TRUE(Soon([&] { return plot->currentFarmState == FarmState::Corn; }));
    // The picture is taken only if a folder for pictures is set; the checks don't need it.
    if (PicturesFolder()) {
        gfx::Display display(/*headless=*/true);
        SavePicture(display, "the little game");
    }
    Tap(corn);
    Tap(corn);
    // Two pigs at 20 and one harvest of 50 make 90. The first tap on the corn empties the plot, so
    // the second finds nothing to harvest.
    EXPECT_EQ(score(), "90");
    EXPECT_EQ(plot->currentFarmState, FarmState::Empty);

    int finished = 0;
    screen->SetMiniGameDelegate([&] { ++finished; });
    screen->FinishMiniGame();
    Run(1);
    EXPECT_EQ(Text("MiniGame/FinishGame/Score/ScoreBox/Score"), "90");
    // The score panel is already up when this tap arrives. Only the tap on FinishGame itself may
    // call the delegate, and only once.
    Tap(screen->Find("MiniGame/Farms/MiniGame Farm Slot 2"));
    EXPECT_EQ(finished, 0) << "a last tap on the field does not close the panel";
    Tap(screen->Find("MiniGame/FinishGame"));
    EXPECT_EQ(finished, 1);
}
