/*
 * Packs a handful of small files into a bundle and checks how assets are found, kept, loaded and
 * downloaded, and how files are written. The fixture writes the files to one temporary folder and
 * packs them into another, so tests can open the bundle, change the sources or pack them again.
 * Downloads come from a server within the test and end up in the data folder. The writing tests
 * share one rule: after a failure or a killed process, the old file is intact and no partial one
 * is visible.
 */
#include "engine/assets/assets.h"
#include "engine/assets/bundle_cache.h"
#include "engine/assets/files.h"
#include "engine/assets/lz4.h"
#include "engine/assets/new_file.h"
#include "engine/assets/zip_file.h"
#include "engine/audio/audio_clip.h"
#include "engine/device/digest.h"
#include "engine/object/template.h"
#include "engine/render/library.h"
#include "game_test.h"
#include "loopback_server.h"
#include "temporary_folder.h"
#include <cstring>
#include <sys/wait.h>
#include <unistd.h>

namespace asset_tests {
namespace {
// A kind of asset made for these tests, so that loading can fail on demand: any content but
// "pixels" is damaged.
struct Picture final : Obj {
    explicit Picture(std::string name) : name(std::move(name)) {}

    std::string name;
    static const AssetKind Kind;
};

const AssetKind Picture::Kind{{".png", ".jpg"}, [](const std::string& bytes, std::string name) -> Ref<Obj> {
                                  if (bytes != "pixels") throw std::runtime_error("no picture");
                                  return New<Picture>(name);
                              }};

class AssetTest : public GameTest {
protected:
    // All files must be written before Pack, which stores the folder as it is at that moment.
    // Three of them are called Cow, to show that the kind and the folder select among them.
    AssetTest() {
        for (auto& [name, text] : std::initializer_list<std::pair<const char*, const char*>>{
                 {"Abs/Prop/Cow.txt", "a cow"}, {"Abs/Prop/Icons/Cow.png", "pixels"},
                 {"Abs/Prop/Icons/Old/Cow.jpg", "pixels"}, {"Abs/Prop/Icons/Torn.png", "pix"},
                 {"Maps/Map01.Mat.bytes", "grid"}, {"Abs/Prop/Shed.txt", "Shed 1,2"}})
            content.Write(name, text);
        AssetBundle::Pack(content.path, folder / "prop");
    }

    TemporaryFolder content, folder;
};

// Gives missing assets a text too, so found and missing names fit in the same table of cases.
std::string TextOf(Ref<AssetBundle> bundle, const std::string& name) {
    auto asset = bundle->Load<TextAsset>(name);
    return asset ? asset->text : "none";
}
}

TEST_F(AssetTest, FindsAssetsByNameAndKindInFilesAndFolders) {
    // A packed bundle and a plain folder must behave alike, so both go through the same checks.
    for (auto& bundle : {AssetBundle::Open(folder / "prop"), AssetBundle::OpenFolder(content.path)}) {
        for (auto& [name, text] :
            std::initializer_list<std::pair<const char*, const char*>>{{"Cow", "a cow"}, {"cow.txt", "a cow"},
                {"ABS/prop/COW", "a cow"}, {"Icons/Cow", "pixels"}, {"Maps/Map01.Mat.bytes", "grid"},
                {"Map01.Mat", "grid"}, {"ons/Cow", "none"}, {"Map01", "none"}, {"", "none"}})
            EXPECT_EQ(TextOf(bundle, name), text) << name;
        // The search ignores case, but the asset bears the name as its file spells it. A name may
        // begin at any folder, though not within one: "ons/Cow" finds nothing.
        EXPECT_EQ(bundle->Load<Picture>("cow")->name, "Cow");
        EXPECT_FALSE(bundle->Load<Picture>("Map01.Mat"));
        EXPECT_TRUE(bundle->Contains("icons/torn"));
        EXPECT_FALSE(bundle->Load<Picture>("Torn"));
        EXPECT_EQ(bundle->LoadAll("abs/prop/icons", Picture::Kind).size(), 2u); // without the damaged one
        // One error comes from Load and one from LoadAll, so a failure isn't remembered but tried
        // again. Taking the errors also clears them for the second bundle.
        EXPECT_EQ(TakeErrors(), Texts(2, "Abs/Prop/Icons/Torn.png: no picture"));
    }
}

TEST_F(AssetTest, KeepsUsedAssetsAndLoadsAsynchronouslyInOrder) {
    auto bundle = AssetBundle::Open(folder / "prop");
    auto used = bundle->Load<Picture>("Cow");
    // A Ptr doesn't keep its object alive. Until UnloadUnused, the bundle does, which is why the
    // next line gets the same picture.
    Ptr<Picture> unused = bundle->Load<Picture>("Old/Cow");
    EXPECT_EQ(bundle->Load<Picture>("Old/Cow"), Ref(unused.get()));
    AssetBundle::UnloadUnused();
    EXPECT_FALSE(unused);
    EXPECT_EQ(bundle->Load<Picture>("Cow"), used);

    auto cow = bundle->LoadAsync<Picture>("Old/Cow"), missing = bundle->LoadAsync<Picture>("Pig");
    // Requested last, so once it is done, the two before it must be done as well.
    auto late = bundle->LoadAsync<Picture>("Cow");
    EXPECT_FALSE(cow->Done());
    while (!late->Done()) RunFrames(1);
    // Loading directly must still work while or after the queue is processed.
    EXPECT_EQ(Instantiate(bundle->Load<Template>("Shed"))->name, "Shed");
    EXPECT_TRUE(cow->asset && missing->Done() && !missing->asset);
    EXPECT_EQ(late->asset, used);

    // An unloaded bundle gives out nothing more, but pictures still held elsewhere live on.
    bundle->Unload();
    EXPECT_FALSE(bundle->Load<Picture>("Cow"));
    EXPECT_EQ(used->name, "Cow");
}

TEST_F(AssetTest, TheProgramContainsAssetsOfAllKinds) {
    auto assets = Assets::BuiltIn();
    EXPECT_EQ(assets->Load<Template>("Game Main")->root.name, "Game Main");
    EXPECT_FALSE(assets->Load<Template>("Animations/Game Main")) << "a template's folder is a part of its name";
    EXPECT_EQ(assets->Load<Mesh>("House")->name, "House");
    EXPECT_EQ(assets->Load<Material>("Water")->name, "Water");
    EXPECT_GT(assets->Load<AudioClip>("SoundMusic/BGM-Title")->Length(), 1);
    EXPECT_GT(assets->Load<gfx::Image>("textures/en/Title")->width, 1);
    EXPECT_NE(TextOf(assets, "texts/game/settings.txt"), "none");
    // A name that exists in no kind gives null for each of them instead of an exception.
    EXPECT_FALSE(assets->Load<Mesh>("Castle") || assets->Load<Template>("Castle") || assets->Load<AudioClip>("Castle"));
}

TEST_F(AssetTest, OnlyCapitalisedFoldersArePartOfAName) {
    EXPECT_EQ(Assets::NameOf("ranch/cow.txt"), "cow");
    // Here "ranch" is dropped and "Animations" stays; the extension goes in either case.
    EXPECT_EQ(Assets::NameOf("ranch/Animations/cow.txt"), "Animations/cow");
    EXPECT_EQ(Assets::NameOf("UI Root (Overlay).txt"), "UI Root (Overlay)");
}

TEST_F(AssetTest, PackedFilesAreUnpackedCompletelyOrNotAtAll) {
    std::string text(3'000'000, 'x'), packed = PackLz4(text), damaged = packed;
    // A single flipped bit in the middle must be enough for the file to be rejected.
    damaged[packed.size() / 2] ^= 1;
    UnpackLz4(packed, folder / "tables/Stuff");
    EXPECT_EQ(ReadFile(folder / "tables/Stuff"), text);
    for (auto& bad : {packed.substr(0, packed.size() / 2), damaged, std::string("no LZ4"), std::string()})
        EXPECT_THROW(UnpackLz4(bad, folder / "tables/Stuff"), std::runtime_error);
    // The limit is one byte below the unpacked size, so even a valid file is refused.
    EXPECT_THROW(UnpackLz4(packed, folder / "tables/Stuff", text.size() - 1), std::runtime_error);
    // Five failed attempts have left the first result as it was.
    EXPECT_EQ(ReadFile(folder / "tables/Stuff"), text);
    EXPECT_EQ(FilesBelow(folder / "tables"), Texts{"Stuff"});
}

TEST_F(AssetTest, AKilledProgramLeavesNoIncompleteFile) {
    folder.Write("own/map", "old");
    if (pid_t child = fork())
        waitpid(child, nullptr, 0);
    else {
        // The child must end with _exit: otherwise it would go on with the test as a second
        // process, and the destructor could remove the unfinished file.
        NewFile file(folder / "own/map");
        file.Write(std::string(1 << 20, 'x'));
        _exit(0); // without any cleanup
    }
    EXPECT_EQ(FilesBelow(folder / "own"), Texts{"map"});
    // The new content takes the file's place only when it is finished, so a reader still gets the
    // old one.
    EXPECT_EQ(folder.Read("own/map"), "old");
    WriteFile(folder / "own/map", "new");
    EXPECT_EQ(FilesBelow(folder / "own"), Texts{"map"});
    EXPECT_EQ(folder.Read("own/map"), "new");
}

TEST_F(AssetTest, ADriveThatIsNotPluggedInIsReportedAsMissing) {
    // A link whose target doesn't exist: the name is there, but no folder behind it. The failure
    // must say that something is missing.
    std::filesystem::create_symlink("unplugged", folder / "saves");
    try {
        WriteFile(folder / "saves/my.town", "");
        FAIL();
    } catch (const WriteFailure& failure) {
        EXPECT_EQ(failure.reason, ENOENT) << failure.what();
    }
}

TEST_F(AssetTest, FilesCanBeAddedToAZipFile) {
    ZipFile::Add(folder / "log.zip", {{"today.log", content / "Abs/Prop/Cow.txt"}});
    ZipFile::Add(folder / "log.zip", {{"old/1.log", content / "Maps/Map01.Mat.bytes"}});
    // A file that can't be read makes the whole call fail. The entries added before must survive
    // it.
    EXPECT_THROW(ZipFile::Add(folder / "log.zip", {{"gone.log", content / "gone"}}), std::runtime_error);
    ZipFile zip(folder / "log.zip");
    EXPECT_EQ(zip.Names(), (Texts{"today.log", "old/1.log"}));
    EXPECT_EQ(zip.Read("old/1.log"), "grid");
}

TEST_F(AssetTest, TheStatedSizeOfAZipFilesEntryIsChecked) {
    content.Write("long", std::string(1000, 'x'));
    ZipFile::Make(folder / "true.zip", {{"long", content / "long"}});
    // In a zip file's central directory, an entry starts with "PK\1\2" and has its unpacked size
    // 24 bytes later, as four bytes.
    constexpr size_t sizeInDirectory = 24;
    for (auto [claim, reason] :
        {std::pair(2'000'000'000u, "too large"), std::pair(2000u, "size"), std::pair(10u, "size")}) {
        // Starts from the intact file in each round, so the false sizes don't add up.
        std::string bytes = folder.Read("true.zip");
        std::memcpy(&bytes[bytes.find("PK\1\2") + sizeInDirectory], &claim, sizeof claim);
        folder.Write("false.zip", bytes);
        // Stays empty if nothing is thrown, and then the search for the reason fails as well.
        std::string error;
        try {
            ZipFile(folder / "false.zip").Read("long");
        } catch (const std::runtime_error& e) {
            error = e.what();
        }
        EXPECT_NE(error.find(reason), std::string::npos) << claim << ": " << error;
    }
}

TEST_F(AssetTest, ADownloadMuchLargerThanAnnouncedIsCancelled) {
    LoopbackServer server([](std::string) { return LoopbackServer::Ok(std::string(3 << 20, 'x')); });
    // About 3 MB arrive instead of 82,000 bytes, so the download ends for its size and the hash is
    // never reached.
    auto download = BundleCache::Load(server.Url("/prop.fwrs"), std::string(32, '9'), /*size=*/82'000);
    while (!download->Done()) RunFrames(1);
    EXPECT_EQ(download->error, "the response is too large");
    EXPECT_EQ(FilesBelow(Application::DataFolder() + "/bundles"), Texts());
}

TEST_F(AssetTest, DownloadsEachVersionOnceAndRejectsWrongOnes) {
    std::atomic<int> requests = 0;
    std::string bundles = Application::DataFolder() + "/bundles";
    // Two versions of the bundle are needed: first lacks the pig, second has it. The server sends
    // whatever served holds when it is asked.
    std::string first = *ReadFile(folder / "prop"), second, served = first;
    content.Write("Abs/Prop/Pig.txt", "a pig");
    AssetBundle::Pack(content.path, folder / "prop");
    second = *ReadFile(folder / "prop");
    LoopbackServer server([&](std::string) { return ++requests, LoopbackServer::Ok(served); });
    auto load = [&](std::string content) {
        auto download = BundleCache::Load(server.Url("/a/prop.fwrs"), ToHex(Xxh128(content)), int64_t(content.size()));
        while (!download->Done()) RunFrames(1);
        return download;
    };

    EXPECT_FALSE(BundleCache::Has(server.Url("/a/prop.fwrs"), ToHex(Xxh128(first))));
    EXPECT_EQ(TextOf(load(first)->bundle, "Cow"), "a cow");
    // The host doesn't matter: a bundle is known by its file name and hash.
    EXPECT_TRUE(BundleCache::Has("http://another/prop.fwrs", ToHex(Xxh128(first))));
    auto wrong = load(second); // the server still has the first
    EXPECT_FALSE(wrong->bundle);
    EXPECT_NE(wrong->error.find("hash"), std::string::npos) << wrong->error;
    EXPECT_EQ(TextOf(load(first)->bundle, "Cow"), "a cow");
    // The first version was fetched once and then came from the cache; the second request is the
    // one with the wrong content.
    EXPECT_EQ(requests, 2);

    served = second;
    EXPECT_EQ(TextOf(load(second)->bundle, "Pig"), "a pig");
    BundleCache::DeleteOtherVersions(server.Url("/prop.fwrs"), ToHex(Xxh128(second)));
    EXPECT_EQ(FilesBelow(bundles), Texts{"prop.fwrs/" + ToHex(Xxh128(second))});

    std::string damaged = second;
    // The text is found unchanged in the packed bytes, so flipping a bit there damages the content
    // but keeps the size.
    damaged[damaged.find("a pig")] ^= 1;
    WriteFile(bundles + "/prop.fwrs/" + ToHex(Xxh128(second)), damaged);
    EXPECT_EQ(TextOf(load(second)->bundle, "Pig"), "a pig");
    // The third request fetched the second version, the fourth replaced the damaged copy.
    EXPECT_EQ(requests, 4);
    // A limit of 1 spares the bundle that was just used, a limit of 0 spares none.
    BundleCache::DeleteUnused(1);
    EXPECT_EQ(FilesBelow(bundles).size(), 1u);
    BundleCache::DeleteUnused(0);
    EXPECT_EQ(FilesBelow(bundles).size(), 0u);
    // The hash becomes part of a path, so a text that would lead out of the folder is refused.
    EXPECT_THROW(BundleCache::Has(server.Url("/prop.fwrs"), "../../secret"), std::invalid_argument);
}
}
