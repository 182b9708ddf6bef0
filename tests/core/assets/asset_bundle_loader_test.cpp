/*
 * Runs the asset loader against a package folder and a loopback file server, both kept in one
 * temporary folder, and checks its states, result codes, sizes and the files it leaves on the
 * device. A typical test packs bundles, writes a list for each place, reads the lists and then
 * loads the bundles, in that order, since loading works from the lists. The loader's routines
 * advance as the tests run frames. Restarting replaces the loader but not the stored files, which
 * is how the tests see what survives an interrupted or damaged update. Further tests cover bundle
 * names, platform folders, separately updated tables and a local game service.
 */
#include "core/assets/asset_bundle_info.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/assets/asset_bundle_url.h"
#include "core/config/game_config.h"
#include "engine/assets/files.h"
#include "engine/assets/lz4.h"
#include "engine/assets/new_file.h"
#include "engine/device/device_info.h"
#include "engine/device/digest.h"
#include "folder_server.h"
#include "game_test.h"
#include "loopback_server.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "services/game_service.h"
#include "state/tables/blueprint_storage.h"
#include "step_until.h"
#include "temporary_folder.h"
#include <nlohmann/json.hpp>

using nlohmann::json;
using States = AssetBundleLoader::LoaderStates;

namespace {
// The application's package and an asset server. Each has its own folder.
struct AssetBundleLoaderTest : GameTest {
    using enum E_BUNDLE_TYPE;
    AssetBundleLoaderTest() {
        GameConfig::Build->PackageFolder = folder / "package";
        // Linux adds no platform folder to the address, so the loader asks for A3/ directly, which
        // is where Pack and List write.
        ThisDevice->operatingSystem = "Linux";
        StartAgain();
    }

    void StartAgain() { // restarts the game and keeps its files on the device
        // The members are initialised before the constructor's body runs, so loader is null on the
        // first call and there is nothing to destroy.
        if (loader) DestroyNow(loader->object);
        loader = SceneObject::Create("loader")->Add<AssetBundleLoader>();
        loader->SetAssetBundleUrls({server.Url()});
        loader->SetBlueprintsUrls({server.Url()});
    }

    // Packs a bundle with one text file. Returns its entry for the list of bundles.
    json Pack(const std::string& file, const std::string& text, bool inPackage = false) {
        // Each call overwrites the same content file, so every bundle holds one asset named Hello
        // and only its text tells the bundles apart.
        folder.Write("content/Assets/Abs/Furniture/Hello.txt", text);
        AssetBundle::Pack(folder / "content", folder / "packed");
        auto bytes = folder.Read("packed"), hash = ToHex(Xxh128(bytes));
        // The package holds the bundle packed with LZ4, while the server holds it as it is. The
        // hash and size in the entry describe the unpacked bytes in both cases.
        folder.Write((inPackage ? "package/A3/v1/" : "server/A3/v1/") + file, inPackage ? PackLz4(bytes) : bytes);
        return {{"hash", hash}, {"crc", 0}, {"size", std::to_string(bytes.size())}, {"ota_hash", hash}};
    }

    // The place is "package" or "server". Path names the folder v1, which must match the one that
    // Pack writes to.
    void List(const std::string& place, const json& bundles) {
        folder.Write(place + "/A3/MetaV0003.json", json{{"Path", "v1"}, {"AssetBundles", bundles}}.dump());
    }

    // Steps frames until the routine's handle turns false. A routine that doesn't end fails the
    // expectation, but the state is still returned, so the caller's own check reports too.
    States Finish(Routine routine) {
        auto running = loader->StartRoutine(routine);
        EXPECT_TRUE(RunFramesUntil([&] { return !running; }, 0.1f));
        return loader->GetState();
    }

    States ReadLists() { return Finish(loader->DownloadMetaFileForMixedOtaMode("MetaV0003.json", false)); }

    States LoadBundles() {
        loader->SwitchToDownloadMode();
        auto onProgress = New<GOAction<std::string, AssetBundleLoader::AssetProgress>>(loader->object);
        onProgress->OnLive([this](std::string name, AssetBundleLoader::AssetProgress now) {
            // Progress may be reported repeatedly for one bundle, so a name is added only when it
            // differs from the last one. The list isn't cleared between loads.
            if (names.empty() || names.back() != name) names.push_back(name);
            progress = now;
        });
        return Finish(loader->DownloadAssetBundles(AssetBundleBuildType::Full, onProgress));
    }

    // Returns an empty string if the bundle has no such text asset, so a failed load shows up as a
    // mismatch and not as a crash.
    std::string Hello(E_BUNDLE_TYPE type, int number) {
        auto text = As<TextAsset>(loader->Load(type, number, "Hello", TextAsset::Kind));
        return text ? text->text : "";
    }

    TemporaryFolder folder;
    // The server is built from the folder's path, so folder has to be declared before it.
    FolderServer server{folder / "server"};
    Ptr<AssetBundleLoader> loader;
    Texts names;
    AssetBundleLoader::AssetProgress progress;
};
}

TEST_F(AssetBundleLoaderTest, RecognisesTheContentsOfBundlesByTheirNames) {
    // The defaults are the values that the outputs start with: an unrecognised name must leave
    // both untouched. A recognised name without a number gives -1, so "gui_tex_2.fwrs" is GUITex
    // with 2, while "gui_tex_item.fwrs" is a type of its own with -1.
    struct {
        const char* file;
        bool known;
        E_BUNDLE_TYPE type = Max;
        int number = -1;
    } cases[] = {{"game_data.fwrs", true, GameData, -1}, {"furniture_12.fwrs", true, Furniture, 12},
        {"gui_tex_2.fwrs", true, GUITex, 2}, {"gui_tex_item.fwrs", true, GUITexItem, -1},
        {"gui_tex_fullscreen.fwrs", true, GUITexFullscreen, -1}, {"fx_0.fwrs", true, FX, 0},
        {"furniture_x.fwrs", false}, {"gamedata.fwrs", false}, {"fx", false}, {"", false}};
    for (auto& c : cases) {
        E_BUNDLE_TYPE type = Max;
        int number = -1;
        ASSERT_EQ(RecognizeAssetBundleTypeAndNumber(c.file, type, number), c.known) << c.file;
        EXPECT_EQ(std::pair(type, number), std::pair(c.type, c.number)) << c.file;
    }
}

TEST_F(AssetBundleLoaderTest, EachPlatformHasItsOwnFolder) {
    // The space at the end of the address must not reach the result. One object serves all the
    // cases, so the system has to be looked up at each GetUrl and not once at construction.
    auto url = New<AssetBundleUrl>("http://a/ ");
    for (auto [system, address] : {std::pair("Android OS 9", "http://a/Android_ETC1/A3/"),
             std::pair("Mac OS X 14", "http://a/OSX_ETC1/A3/"), std::pair("Linux 6.1", "http://a/A3/")}) {
        ThisDevice->operatingSystem = system;
        EXPECT_EQ(url->GetUrl(), address);
    }
}

TEST_F(AssetBundleLoaderTest, DownloadsOnlyBundlesThatTheApplicationLacks) {
    auto old = Pack("furniture.fwrs", "old", true), same = Pack("prop.fwrs", "same", true);
    List("package", {{"furniture.fwrs", old}, {"prop.fwrs", same}});
    auto newer = Pack("furniture.fwrs", "new"), added = Pack("furniture_3.fwrs", "three");
    List("server", {{"furniture.fwrs", newer}, {"furniture_3.fwrs", added}, {"prop.fwrs", same}, {"readme.txt", {}}});
    // The entry of an unknown bundle may have any values, but it must have the usual format.
    EXPECT_EQ(ReadLists(), States::Meta_Failed);
    EXPECT_EQ(loader->GetResult()->ResultCode, SystemResultCode::Meta_Exception);
    // An unknown bundle name is accepted as long as its entry is well formed. It adds nothing to
    // the download size and doesn't appear among the loaded names below.
    List("server", {{"furniture.fwrs", newer}, {"furniture_3.fwrs", added}, {"prop.fwrs", same}, {"odd.fwrs", same}});
    ASSERT_EQ(ReadLists(), States::Meta_Ready);
    // Only the changed furniture and the added furniture_3 count. The hash of prop is the same in
    // both lists, so its size is left out here but still belongs to totalDownloadSize, which is
    // therefore greater.
    int64_t toDownload = std::stoll(newer["size"].get<std::string>()) + std::stoll(added["size"].get<std::string>());
    EXPECT_TRUE(loader->HasToDownloadNewAssetBundle());
    EXPECT_EQ(loader->GetTotalDownloadableSize(), toDownload);
    EXPECT_GT(loader->totalDownloadSize, toDownload);

    ASSERT_EQ(LoadBundles(), States::AssetBundle_Ready);
    // Progress also names prop, which comes from the package and isn't downloaded.
    EXPECT_EQ(names, (Texts{"furniture", "furniture_3", "prop"}));
    EXPECT_EQ(progress.needDownloadedSize, toDownload);
    EXPECT_EQ(progress.needDownloadSize, toDownload);
    EXPECT_TRUE(loader->IsFullAssetsLoaded());
    EXPECT_EQ(Hello(Furniture, -1), "new");
    EXPECT_EQ(Hello(Furniture, 0), "new"); // bundle 0 is the same one
    EXPECT_EQ(Hello(Furniture, 3), "three");
    EXPECT_EQ(Hello(Prop, -1), "same");
    EXPECT_EQ(loader->GetBundleNumber(Prop, "Hello"), -1);
    // A missing asset needs its own value, because -1 is already the valid number of a bundle
    // without one.
    EXPECT_EQ(loader->GetBundleNumber(World, "Hello"), AssetBundleLoader::InvalidBundleNumber);

    // The downloaded bundles are still on the device, so the new loader finds nothing left to
    // fetch when it reads the same lists.
    StartAgain();
    ReadLists();
    EXPECT_FALSE(loader->HasToDownloadNewAssetBundle());
}

TEST_F(AssetBundleLoaderTest, AnInterruptedUpdateContinuesWhereItStopped) {
    // An empty object, and not a null value, stands for a package without bundles, so everything
    // has to come from the server.
    List("package", json::object());
    auto first = Pack("furniture.fwrs", "one"), second = Pack("prop.fwrs", "two");
    List("server", {{"furniture.fwrs", first}, {"prop.fwrs", second}});
    auto good = folder.Read("server/A3/v1/prop.fwrs");
    struct {
        const char* what;
        // The first fault has the wrong length. The second is an intact bundle, but its hash isn't
        // the one listed for prop.
        std::string content;
    } faults[] = {
        {"cut short", good.substr(0, 20)}, {"of another version", folder.Read("server/A3/v1/furniture.fwrs")}};
    for (auto& fault : faults) {
        folder.Write("server/A3/v1/prop.fwrs", fault.content);
        ReadLists();
        EXPECT_EQ(LoadBundles(), States::AssetBundle_Failed) << fault.what;
        EXPECT_EQ(loader->GetResult()->ResultCode, SystemResultCode::AssetBundle_NetworkFailed) << fault.what;
        EXPECT_FALSE(loader->IsAssetBundleLoaded());
        // The one file is furniture, which arrived intact. The rejected prop leaves nothing
        // behind, and the next round starts with furniture already stored.
        EXPECT_EQ(FilesBelow(Application::DataFolder() + "/bundles").size(), 1u) << fault.what;
        StartAgain();
    }
    folder.Write("server/A3/v1/prop.fwrs", good);
    ReadLists();
    // Only prop remains to be fetched, so the size to download is exactly that of its file.
    EXPECT_EQ(loader->GetTotalDownloadableSize(), int64_t(good.size()));
    EXPECT_EQ(LoadBundles(), States::AssetBundle_Ready);
    EXPECT_EQ(Hello(Prop, -1), "two");
}

TEST_F(AssetBundleLoaderTest, TriesTheNextServerOnceAndReportsTheError) {
    List("package", json::object());
    std::string response;
    std::atomic<int> requests = 0;
    // Counts the request and answers with whatever response holds at that moment, so the cases can
    // share one server.
    LoopbackServer bad([&](const std::string&) { return ++requests, response; });
    auto good = Pack("prop.fwrs", "good");
    List("server", {{"prop.fwrs", good}});
    using enum SystemResultCode;
    // The same answer gives different codes for a list and a bundle. The third one promises 9
    // bytes and sends 4, so the transfer breaks in both. The last one is a complete but empty
    // answer: as a list it can't be parsed, as a bundle it doesn't match its entry.
    struct {
        const char* response;
        SystemResultCode list, bundle;
    } cases[] = {{"HTTP/1.1 404 Gone\r\nContent-Length: 0\r\n\r\n", Meta_FileNotFound, AssetBundle_FileNotFound},
        {"HTTP/1.1 500 Sorry\r\nContent-Length: 0\r\n\r\n", Meta_HttpFailed, AssetBundle_HttpFailed},
        {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf", Meta_NetworkFailed, AssetBundle_NetworkFailed},
        {"HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", Meta_Exception, AssetBundle_NetworkFailed}};
    for (auto& c : cases) {
        response = c.response;
        StartAgain();
        loader->SetAssetBundleUrls({bad.Url()});
        requests = 0;
        EXPECT_EQ(ReadLists(), States::Meta_Failed) << c.response;
        EXPECT_EQ(loader->GetResult()->ResultCode, c.list) << c.response;
        // With a single address the second attempt goes to the same server, which makes two
        // requests and no more.
        EXPECT_EQ(requests, 2);

        // The list has to come from the working server, or loading would have no bundle to ask the
        // bad one for.
        loader->SetAssetBundleUrls({server.Url()});
        ReadLists();
        loader->SetAssetBundleUrls({bad.Url()});
        EXPECT_EQ(LoadBundles(), States::AssetBundle_Failed) << c.response;
        EXPECT_EQ(loader->GetResult()->ResultCode, c.bundle) << c.response;
        EXPECT_EQ(FilesBelow(Application::DataFolder() + "/bundles"), Texts()) << c.response;
    }
    // The bad server still gives its last answer, an empty one, so both the list and the bundle
    // must be taken from the second address.
    loader->SetAssetBundleUrls({bad.Url(), server.Url()});
    EXPECT_EQ(ReadLists(), States::Meta_Ready);
    EXPECT_EQ(LoadBundles(), States::AssetBundle_Ready);
}

TEST_F(AssetBundleLoaderTest, UnpacksADamagedBundleOfTheApplicationAgain) {
    auto bundle = Pack("prop.fwrs", "whole", true);
    List("package", {{"prop.fwrs", bundle}});
    List("server", {{"prop.fwrs", bundle}});
    std::string flipped = folder.Read("packed");
    // Turns the "w" into a "v". The length stays the same, so only a check of the content can
    // notice the damage.
    flipped[flipped.find("whole")] ^= 1;
    // Bundles unpacked from the package go to AssetBundles, apart from the downloaded ones in
    // bundles.
    const std::string unpacked = Application::DataFolder() + "/AssetBundles/prop.fwrs";
    // The first entry does nothing, so the first round unpacks the bundle for the first time. The
    // others spoil the copy left by the round before.
    const Action<> damages[] = {[] {}, [&] { WriteFile(unpacked, "damaged"); }, [&] { WriteFile(unpacked, flipped); },
        [&] {
            // The file must go before a folder can take its name. The inner folder makes it
            // non-empty, so removing it takes more than a plain remove.
            std::filesystem::remove(unpacked);
            std::filesystem::create_directories(unpacked + "/a folder");
        }};
    for (auto& damage : damages) {
        damage();
        StartAgain();
        ReadLists();
        EXPECT_EQ(LoadBundles(), States::AssetBundle_Ready);
        EXPECT_EQ(Hello(Prop, -1), "whole");
    }
    // Only the list is written back, not the bundle's file.
    std::filesystem::remove_all(folder / "package");
    List("package", {{"prop.fwrs", bundle}});
    StartAgain();
    ReadLists();
    EXPECT_EQ(LoadBundles(), States::AssetBundle_Ready); // the bundle has already been unpacked
    // Now neither the unpacked copy nor the package's file exists, and the matching hashes mean
    // that the server isn't expected to supply it.
    std::filesystem::remove_all(Application::DataFolder() + "/AssetBundles");
    StartAgain();
    ReadLists();
    EXPECT_EQ(LoadBundles(), States::AssetBundle_Failed);
    EXPECT_EQ(loader->GetResult()->ResultCode, SystemResultCode::AssetBundle_FileNotFound);
}

TEST_F(AssetBundleLoaderTest, NewerTablesAreDownloadedOneByOne) {
    // The md5 field holds a short version text, not a digest of the content. It is enough that the
    // texts in the two lists differ for a table to count as changed.
    auto list = [&](const std::string& place, const json& versions, bool packed = false) {
        json files;
        for (auto& [file, version] : versions.items()) files[file] = {{"md5", version}};
        folder.Write(
            place + "/Blueprints/Blueprints.json", json{{"Path", "v2"}, {"Compress", packed}, {"Files", files}}.dump());
    };
    auto update = [&] { return Finish(loader->DownloadBlueprints("Blueprints.json")); };
    auto stored = [&](const std::string& file) {
        // A file that was never stored reads as an empty string.
        return ReadFile(Application::DataFolder() + "/Blueprints/" + file).value_or("");
    };
    EXPECT_EQ(update(), States::Blueprints_Ready); // disabled: the server isn't asked

    GameConfig::CurrentSetting->BlueprintsPatchEnabled = true;
    list("package", {{"Same.bytes", "1"}, {"Changed.bytes", "1"}});
    list("server", {{"Same.bytes", "1"}, {"Changed.bytes", "2"}, {"en/New.bytes", "1"}});
    folder.Write("server/Blueprints/v2/Changed.bytes", "second");
    EXPECT_EQ(update(), States::Blueprints_Failed); // New.bytes is missing
    EXPECT_EQ(loader->GetResult()->ResultCode, SystemResultCode::Blueprints_Exception);
    // Changed.bytes was stored before New.bytes failed. If it were fetched again after the
    // restart, this text would replace "second".
    folder.Write("server/Blueprints/v2/Changed.bytes", "not asked for again");
    folder.Write("server/Blueprints/v2/en/New.bytes", "new");
    StartAgain();
    EXPECT_EQ(update(), States::Blueprints_Ready);
    // Same.bytes is empty here because its version equals the package's, so it isn't downloaded.
    EXPECT_EQ(stored("Changed.bytes") + "," + stored("en/New.bytes") + "," + stored("Same.bytes"), "second,new,");

    folder.Write("server/Blueprints/v2/Changed.bytes", PackLz4("third"));
    list("server", {{"Changed.bytes", "3"}}, true);
    EXPECT_EQ(update(), States::Blueprints_Ready);
    EXPECT_EQ(stored("Changed.bytes"), "third");
    // The zeros shrink to a small download but unpack to 100 << 20 = 104857600 bytes, so the limit
    // has to apply to the unpacked size.
    folder.Write("server/Blueprints/v2/Changed.bytes", PackLz4(std::string(100 << 20, '0')));
    list("server", {{"Changed.bytes", "4"}}, true);
    EXPECT_EQ(update(), States::Blueprints_Failed) << "no table is this large";

    // On the server v2/../outside leads to the file written below, and on the device
    // Blueprints/../outside would lead to a file next to the Blueprints folder. The update must
    // fail and write nothing there.
    list("server", {{"../outside", "1"}});
    folder.Write("server/Blueprints/outside", "!");
    EXPECT_EQ(update(), States::Blueprints_Failed);
    EXPECT_FALSE(std::filesystem::exists(Application::DataFolder() + "/outside"));
}

TEST_F(AssetBundleLoaderTest, AnUpdateOfTheLocalServiceContainsTheGameData) {
    GameService service({.update = true});
    // Finish steps frames, and each frame pumps the service, so the loader and the service that
    // answers it advance together.
    auto pump = EveryFrame().Subscribe(nullptr, [&](int) { service.Pump(); });
    // Undoes the fixture's temporary package folder, so that the lists are compared with the
    // default package.
    GameConfig::Build->PackageFolder = GameConfig::BuildSettings().PackageFolder;
    StartAgain();
    loader->SetAssetBundleUrls({service.Url() + "/assets"});
    ASSERT_EQ(ReadLists(), States::Meta_Ready);
    EXPECT_LT(loader->GetTotalDownloadableSize(), loader->totalDownloadSize); // the tables have not changed
    ASSERT_EQ(LoadBundles(), States::AssetBundle_Ready);
    EXPECT_TRUE(loader->Contains(GameData, -1, "News.txt"));
    BlueprintStorage::Load(loader->GetBlueprintsReader());
    EXPECT_TRUE(Row<Blueprint::Town>(1));
    // The subscription has no owner and refers to the local service, so it must end before the
    // service is destroyed.
    pump->Dispose();
}
