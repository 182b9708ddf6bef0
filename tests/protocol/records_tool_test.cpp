#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "game_test.h"
#include "temporary_folder.h"

// Runs the program `records` as a user would.
class RecordsToolTest : public GameTest {
protected:
    RecordsToolTest() { std::filesystem::create_symlink(RECORDS_TOOL, folder + "/records"); }

    std::string Run(const std::string& words) {
        std::string out = folder + "/out";
        int result = std::system(("cd '" + folder + "' && ./records " + words + " > out 2>&1").c_str());
        return (result ? "failed: " : "") + ReadFile(out).value();
    }

    TemporaryFolder own; // not shared, because tests run in parallel
    std::string folder = own.path;
};

TEST_F(RecordsToolTest, FilesAreConvertedToJsonAndBack) {
    const struct {
        const char *file, *record, *json;
    } cases[] = {
        {"Crop.bytes", "",
            "{\"Orvo.Blueprint.CropTable\": {\"Records\": {\"7\": {\"ID\": 7, \"Name\": \"Wheat\"}}}}\n"},
        {"Crop.l10n.bytes", "", "{\"Orvo.Blueprint.L10N.CropTable\": {\"Records\": {\"7\": {\"ID\": 7}}}}\n"},
        {"recorded", "", "{\"Orvo.DSTownBookingAck\": {\"TownServerPort\": 7002}}\n"},
        {"Map01.Mat.bytes", "CData.GridByteData", "{\"CData.GridByteData\": {\"Width\": 2, \"Data\": [3, 3]}}\n"},
    };
    for (auto& [file, record, json] : cases) {
        WriteFile(folder + "/in.json", json);
        EXPECT_EQ(Run("pack in.json " + std::string(file) + " " + record), "");
        EXPECT_EQ(Run("print " + std::string(file) + " " + record), json);
    }
}

TEST_F(RecordsToolTest, InvalidFilesAreReportedWithThePosition) {
    WriteFile(folder + "/Crop.bytes", std::string_view("\x1B\x01\x5C\x0E\x28\x05Whe", 9));
    EXPECT_EQ(Run("print Crop.bytes"), "failed: Crop.bytes: Orvo.Blueprint.CropTable.Records[0].Name is malformed\n");
    EXPECT_EQ(Run("print Crop.bytes Orvo.Crop"),
        "failed: Crop.bytes: there is no record Orvo.Crop; names are like Orvo.FarmMoveReq and Orvo.Blueprint.Crop\n");
    EXPECT_EQ(Run("print Crop.bytes Blueprint.CropTable"), Run("print Crop.bytes Orvo.Blueprint.CropTable"));
    WriteFile(folder + "/in.json", "{\"Orvo.Blueprint.CropTable\": {\n\"Record\": {}}}");
    EXPECT_EQ(
        Run("pack in.json Crop.bytes"), "failed: in.json: line 2: Orvo.Blueprint.CropTable has no field Record\n");
}
