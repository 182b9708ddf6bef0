/*
 * Covers the way of the game's tables from file names through loading to single rows, and the
 * conversions between protocol records and engine values. Loading goes through a reader function,
 * so most tests replace the disk with a map of paths to encoded tables. The patch test combines a
 * real folder with a bundle instead.
 */
#include "engine/assets/asset_bundle.h"
#include "foundation/files/file_util.h"
#include "foundation/files/table_reader.h"
#include "foundation/log_lines.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/event.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include <algorithm>
#include <map>

namespace {
struct TableReaderTest : GameTest {
    std::map<std::string, std::string> files;
    // A path that was never written makes `at` throw, like a file that can't be read.
    ResourceReader read = [this](std::string path) { return files.at(path); };

    void Write(const std::string& path, int32_t key) {
        auto table = New<Orvo::Blueprint::BingoMissionTable>();
        table->Records = New<Map<int32_t, Ref<Blueprint::BingoMission>>>();
        table->Records.insert_or_assign(key, New<Blueprint::BingoMission>());
        files[path] = Encode(*table);
    }
};

TEST_F(TableReaderTest, FilesAreNamedAfterTheirTables) {
    // "Table" is cut off the name; the prefix "L10N." turns into ".l10n" before the extension.
    EXPECT_EQ(FileOfTable("BingoMissionTable", "Blueprints").path, "Blueprints/BingoMission.bytes");
    EXPECT_EQ(FileOfTable("L10N.BingoMissionTable", "Blueprints/zh_s").path, "Blueprints/zh_s/BingoMission.l10n.bytes");
    Write("BingoMission.bytes", 7);
    EXPECT_TRUE(LoadTableByAttribute<Blueprint::BingoMissionTable>("", read)->Records.contains(7));
    EXPECT_ANY_THROW(FileOfTable("BingoMission", "Blueprints")) << "a row isn't a table";
}

TEST_F(TableReaderTest, EitherAllTablesAreLoadedOrNone) {
    auto log = LogLines::Listen();
    auto* type = FindRecord("Orvo.Blueprint.BingoMissionTable");
    Write("old", 1);
    Write("new", 2);
    // Three bytes are too few for a whole table, so decoding fails after "new" has already been
    // read.
    files["broken"] = files["new"].substr(0, 3);
    LoadTables({{type, "old"}}, read);
    EXPECT_TRUE(Row<Blueprint::BingoMission>(1));
    EXPECT_ANY_THROW(LoadTables({{type, "new"}, {type, "broken"}}, read));
    EXPECT_TRUE(Row<Blueprint::BingoMission>(1)) << "the game keeps its old tables";
    ASSERT_EQ(log->lines.size(), 1u);
    EXPECT_NE(log->lines[0].find("failed! filename=broken"), std::string::npos);
    LoadTables({{type, "new"}}, read);
    // Loading replaces the rows instead of merging them: key 1 is gone.
    EXPECT_TRUE(Row<Blueprint::BingoMission>(2) && !Row<Blueprint::BingoMission>(1));
}

TEST_F(TableReaderTest, PatchesOverrideTheBundle) {
    std::string folder = Application::DataFolder();
    FileUtil::CreateFile(folder + "/A.bytes", "patch");
    auto bundle = New<AssetBundle>(std::vector<std::string>{"Blueprints/A.bytes", "Blueprints/B.bytes"},
        [](std::string path) { return "bundled " + path; });
    // The listed names are patches and must come from the folder. A exists in both places and the
    // folder wins, B isn't listed and comes from the bundle, and C is listed but has no file.
    auto from = EngineBinaryResourceInAssetBundle(bundle, {"A.bytes", "C.bytes"}, folder);
    EXPECT_EQ(from("Blueprints/A.bytes"), "patch");
    EXPECT_EQ(from("Blueprints/B.bytes"), "bundled Blueprints/B.bytes");
    EXPECT_ANY_THROW(from("Blueprints/C.bytes")) << "a missing patch isn't replaced by an older table";
    EXPECT_ANY_THROW(from("Blueprints/D.bytes"));
}

TEST_F(TableReaderTest, ValuesSurviveTheConversionToRecordsAndBack) {
    for (int n = -300; n < 300; ++n) EXPECT_EQ(ToHeightShort(ToHeightFloat(int16_t(n))), n);
    // One unit is 0.1, and the rest is cut off towards zero: -12.6 becomes -12. The loop above
    // makes sure that no whole unit is lost that way.
    EXPECT_EQ(ToHeightShort(-1.26f), -12);
    for (float part = 0; part < 256; ++part) {
        Color c{part / 255, 1, 0, 0.2f};
        EXPECT_EQ(ToEngineRGBA(ToProtocolRGBA(c)), c);
        // The RGB record has no alpha, so the 0.2 comes back as 1.
        EXPECT_EQ(ToEngineRGB(ToProtocolRGB(c)).a, 1);
    }
    EXPECT_EQ(ToGridPos(ToProtocolPos({-7, 9})), GridPos(-7, 9));
    EXPECT_EQ(ToEngineVector3(ToProtocolVector3({1, 2, 3})), (Vec3{1, 2, 3}));
    EXPECT_EQ(Luminance({1, 0, 0, 0.5f}), (Color{0.299f, 0.299f, 0.299f, 0.5f}));
}

TEST_F(TableReaderTest, GridsStoreEachCellInABitOrAByte) {
    auto bits = New<CData::GridBitData>();
    bits->Initialize(33, 2);
    // The last three cells are outside and must be ignored. A row of 33 bits takes two words, so
    // (31, 0) is the sign bit of word 0 and (32, 1) is the lowest bit of word 1 * 2 + 1 = 3.
    for (auto [x, y] : {std::pair(31, 0), {32, 1}, {-1, 0}, {33, 0}, {0, 2}}) bits->Set(x, y, true);
    EXPECT_TRUE(bits->Get(31, 0) && bits->Get(32, 1) && !bits->Get(30, 0) && !bits->Get(33, 0));
    EXPECT_EQ(bits->Data[0], INT32_MIN);
    EXPECT_EQ(bits->Data[3], 1);
    bits->Set(31, 0, false);
    EXPECT_EQ(bits->Data[0], 0);
    auto bytes = New<CData::GridByteData>();
    bytes->Initialize(2, 2);
    bytes->Set(1, 1, 200);
    // 200 doesn't fit into a signed byte and is stored as 200 - 256 = -56; Get turns it back.
    EXPECT_EQ(bytes->Data[3], -56);
    EXPECT_EQ(bytes->Get(1, 1) + bytes->Get(2, 1), 200);
    bytes->Clear();
    EXPECT_EQ(bytes->Get(1, 1), 0);
}
}
