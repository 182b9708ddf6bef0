/*
 * Checks in the launched game how map files are read and what happens when one is missing or
 * damaged. Shipped returns the shared asset of a file, so changing its text damages what the next
 * read gets, and a test must hold on to the asset while it expects that. Refusal turns a failed
 * read into its message and a successful one into an empty string.
 */
#include "core/resources/resource_helper.h"
#include "full_game_test.h"
#include "protocol/town.h"
#include "world/grid/grid_system.h"
#include "world/grid/map_files.h"

namespace {
struct MapFilesTest : FullGameTest {
    MapFilesTest() { Launch(); }
    static Ref<TextAsset> Shipped(const std::string& layer) { // changes to it last as long as it is referenced
        return ResourceHelper::Load<TextAsset>(E_BUNDLE_TYPE::GameData, -1, "Maps/Map01." + layer + ".bytes");
    }
    static std::string Refusal(int mapType) {
        try {
            MapFiles::Read(mapType);
            return "";
        } catch (const SystemResultException& e) {
            return e.Result->LogMessage;
        }
    }
};
}

TEST_F(MapFilesTest, TheShippedMapLoadsAndMissingOrDamagedFilesAreNamed) {
    ASSERT_TRUE(ReachesTown());
    EXPECT_TRUE(GridSystem::Instance().IsPlaceable(true, GridRect{-40, -20, 30, 40}));
    EXPECT_EQ(Refusal(2), "");
    EXPECT_EQ(Refusal(7), "Maps/Map07.Mat.bytes is missing");

    auto tooFewCells = New<CData::GridBitData>();
    tooFewCells->Initialize(40, 40);
    // The header now claims 40 by 200 cells, while the data still has 40 by 40.
    tooFewCells->Height = 200;
    auto file = Shipped("Estate");
    for (const std::string& damaged : {file->text.substr(0, 100), Encode(*tooFewCells), std::string(1, '\0')}) {
        file->text = damaged;
        EXPECT_TRUE(Refusal(1).starts_with("Maps/Map01.Estate.bytes is damaged")) << Refusal(1);
    }
}

TEST_F(MapFilesTest, ADamagedMapIsReportedBehindTheCurtainAndThePlayerCanQuit) {
    ASSERT_TRUE(ReachesTown());
    auto file = Shipped("Mat");
    file->text.resize(100);
    SceneHelper::SwitchTown(3, nullptr); // area 3 isn't open, so the main town is rebuilt
    for (bool atHome : {false, true}) {  // the way home fails, too
        ASSERT_EQ(WaitForResultCode(), int(SystemResultCode::Data_PreloadException));
        EXPECT_NE(TakeErrors().at(0).find("Map01.Mat.bytes"), std::string::npos);
        Confirm();
        // The first confirmation starts the way home, which meets the same damaged file; the
        // second one quits.
        EXPECT_EQ(Application::Quitting(), atHome);
    }
}
