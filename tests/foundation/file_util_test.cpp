/*
 * Runs the file helpers on a small tree in the data folder: path splitting, patterns, copying and
 * moving, and the answers to missing or existing files. Each file contains its own relative name,
 * so a test can tell where a copy came from.
 */
#include "foundation/files/file_util.h"
#include "game_test.h"

namespace FileUtil {
namespace {
struct FileUtilTest : GameTest {
    std::string top = Application::DataFolder();

    FileUtilTest() {
        // Created out of order, so a sorted listing can't be an accident. The brackets in one name
        // are there to test patterns.
        for (auto* name : {"b.txt", "c/z.txt", "a.txt", "c/y[1].png"}) CreateFile(top + "/from/" + name, name);
    }

    Texts Listed(const std::string& folder, const std::string& pattern = "*", bool recursive = true) const {
        auto files = GetFileList(top + folder, pattern, recursive, true);
        for (auto& file : files) file.erase(0, (top + folder + "/").size());
        return files;
    }
};

TEST_F(FileUtilTest, PathsAreSplitIntoTheirParts) {
    EXPECT_EQ(GetFilePath("a\\b/c/Map.Mat.bytes"), "a/b/c");
    EXPECT_EQ(GetFileNameWithoutExtension("a.b/Map.Mat.bytes"), "Map.Mat");
    EXPECT_EQ(GetFileNameWithoutExtension("a.b/Map"), "Map");
    EXPECT_EQ(ToOneUpper("élan") + ToOneUpper(""), "Élan");
}

TEST_F(FileUtilTest, TreesAreListedCopiedMovedAndDeletedByPattern) {
    EXPECT_EQ(Listed("/from", "*.txt"), (Texts{"a.txt", "b.txt", "c/z.txt"}));
    // Without recursion, only files directly in the folder count, and `?` stands for exactly one
    // character.
    EXPECT_EQ(Listed("/from", "?.*", false), (Texts{"a.txt", "b.txt"}));
    // Brackets are taken literally here. As a set of characters, `[1]` would match "y1.png" and
    // miss this file.
    CopyFolder(top + "/from", top + "/to", "y[1].*");
    EXPECT_EQ(Listed("/to"), Texts{"c/y[1].png"});
    MoveFolder(top + "/from", top + "/to", "*.txt");
    EXPECT_EQ(Listed("/from"), Texts{"c/y[1].png"});
    EXPECT_EQ(GetFileString(top + "/to/c/z.txt"), "c/z.txt");

    std::filesystem::create_directory_symlink(top + "/to", top + "/from/link");
    DeleteFiles(top + "/from", "*", true);
    EXPECT_FALSE(PathExist(top + "/from"));
    // The png that was copied and the three text files that were moved.
    EXPECT_EQ(Listed("/to").size(), 4u) << "deleting doesn't follow links to other folders";
}

TEST_F(FileUtilTest, MissingFilesAreNotAnErrorAndNothingIsOverwrittenUnlessRequested) {
    std::string a = top + "/from/a.txt", b = top + "/from/b.txt";
    // The source doesn't exist, so `a` must survive although overwriting is allowed.
    MoveFile(top + "/none", a, true);
    EXPECT_FALSE(GetFileBuffer(top + "/none") || GetMD5FromFile(top));
    EXPECT_ANY_THROW(CopyFile(a, b, false));
    EXPECT_ANY_THROW(MoveFile(a, b, false));
    EXPECT_EQ(GetFileBuffer(b), "b.txt");
    // Replaces the content of a.txt with "abc", whose MD5 digest is expected below.
    CreateFile("a.txt", "abc", Folders{"", top + "/from"});
    EXPECT_EQ(GetMD5FromFile(a), "900150983cd24fb0d6963f7d28e17f72");

    // `a` is a file, so nothing can be created below it. Writing bytes throws, while writing text
    // with an encoding logs the error instead.
    EXPECT_ANY_THROW(CreateFile(a + "/below a file", "bytes"));
    CreateFile(a + "/below a file", "text", DefaultEncoding);
    EXPECT_TRUE(TakeErrors().at(0).starts_with("CreateFile is error : "));
}
}
}
