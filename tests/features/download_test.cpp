/*
 * Plays the story, the progress display and the farm game on the download scene as its template
 * builds it, with the components of its root. The fixture prepares the blueprint storage and the
 * widget manager first, then looks up the screen by its full path. Taps call OnClick directly, so
 * they depend neither on positions nor on what covers a widget.
 */
#include "core/locale/app_blueprint_storage.h"
#include "engine/object/template.h"
#include "features/download/download_figure.h"
#include "features/download/download_screen.h"
#include "features/download/download_screenplay.h"
#include "features/download/minigame_farm_slot.h"
#include "game_test.h"
#include "ui/framework/widget_manager.h"

namespace {
struct DownloadTest : GameTest {
    Ptr<DownloadScreen> screen;

    DownloadTest() {
        AppBlueprintStorage::Instance().Load();
        WidgetManager::Instance().Start();
        screen = Instantiate(LoadTemplate("Download"))
                     ->Find("UI Root/Panel (Back)/Anchor (Center)/Screen")
                     ->Get<DownloadScreen>();
    }
    std::string Text(const char* path) { return screen->Find(path)->Get<TextLabel>()->text; }
};
}

TEST_F(DownloadTest, TheWholeStoryPlays) {
    using S = DownloadScreenplay;
    int scene = 0;
    for (auto play : {&S::Scene1, &S::Scene2, &S::Scene3, &S::Scene4, &S::Scene5, &S::Scene6, &S::Scene7}) {
        ++scene;
        // Calls the scene's method through a member pointer on the screen's DownloadScreenplay;
        // the routine then runs on the screen. The loop ends with the routine, or after 2000
        // frames of 0.05 s, which is 100 s.
        auto played = screen->StartRoutine((*screen->Get<S>().*play)());
        std::set<std::string> lines;
        for (int i = 0; i < 2000 && played; ++i) {
            Frames(1, 0.05f);
            for (const char* side : {"FigureL", "FigureR"})
                lines.insert(Text((std::string(side) + "/Base/Dialog/Message").c_str()));
        }
        EXPECT_FALSE(played) << "scene " << scene << " has no end";
        // The messages are read whether or not their dialog is active, so an empty text can be
        // among them.
        EXPECT_GT(lines.size(), 2u) << scene;
        for (auto& line : lines) EXPECT_EQ(line.find("Reception"), std::string::npos) << "no text for " << line;
    }
}

TEST_F(DownloadTest, ProgressCountsWhatHasToBeDownloaded) {
    constexpr int64_t mb = 1 << 20;
    AssetBundleLoader::AssetProgress now;
    now.progress = 0.4f;
    now.size = 10 * mb;
    now.needDownloadedSize = 5 * mb;
    now.needDownloadSize = 20 * mb;
    // 5 MB + 0.4 * 10 MB = 9 MB of 20 MB gives 0.45. Once the bundle is cached its share no longer
    // counts, and 5 of 20 MB gives 0.25.
    screen->DisplayProgress("prop", now);
    EXPECT_FLOAT_EQ(screen->Find("Anchor/Progress")->Get<SlideBar>()->value, 0.45f);
    EXPECT_NE(Text("Anchor/Progress/Offset/Current").find("9.00 MB"), std::string::npos);
    now.isCaching = true;
    screen->DisplayProgress("prop", now);
    EXPECT_FLOAT_EQ(screen->Find("Anchor/Progress")->Get<SlideBar>()->value, 0.25f) << "it is there already";
}

TEST_F(DownloadTest, CornAndPigsBringPointsOnce) {
    screen->MiniGameSet();
    auto plot = screen->Find("MiniGame/Farms/MiniGame Farm Slot 4")->Get<MinigameFarmSlot>();
    auto tap = [&](const char* what) { plot->Find(what)->Get<TouchEvents>()->OnClick(); };
    auto score = [&] { return Text("MiniGame/Score/ScoreBox/Score"); };
    tap("Child/Farm/Corn");
    EXPECT_EQ(score(), "0") << "nothing grows yet";
    // Waits up to 400 frames of 0.05 s, or 20 s, and returns whether the condition holds at the
    // end.
    auto wait = [&](auto until) {
        for (int i = 0; i < 400 && !until(); ++i) Frames(1, 0.05f);
        return until();
    };
    ASSERT_TRUE(wait([&] { return plot->Find("Child/Pig")->Active(); })) << "after eight seconds of growth";
    Run(0.6f);
    // The corn isn't ripe yet, so this tap must add nothing: the 20 below come from the pig alone,
    // and from one of its two taps.
    tap("Child/Farm/Corn");
    tap("Child/Pig");
    tap("Child/Pig");
    EXPECT_EQ(score(), "20");
    ASSERT_TRUE(wait([&] { return plot->currentFarmState == MinigameFarmSlot::FarmState::Corn; }));
    tap("Child/Farm/Corn");
    tap("Child/Farm/Corn");
    // The pig's 20 and one harvest of 50; the second tap on the corn brings nothing.
    EXPECT_EQ(score(), "70");
    screen->FinishMiniGame();
    // No frame runs after FinishMiniGame, so the final score has to be written during that call.
    EXPECT_EQ(Text("MiniGame/FinishGame/Score/ScoreBox/Score"), "70");
}
