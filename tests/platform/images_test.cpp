// Images from the web: downloads with their caches, uploads, and requests for addresses.
#include "core/game/game_manager.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/object/template.h"
#include "engine/time/local_clock.h"
#include "engine/ui/element.h"
#include "game_test.h"
#include "platform/images/image_memory_cache.h"
#include "platform/images/image_url_fetcher.h"
#include "platform/in_game_tools.h"
#include "recording_server.h"
#include "state/session/connection_info.h"
#include "step_until.h"
#include "ui/framework/pictures/web_picture.h"

namespace {
namespace fs = std::filesystem;

// Fixture with the game's own image tools, whose profile addresses lead to a local recording
// server. Callbacks write short texts into heard, and tests compare these with the requests
// received and the files in the storage folder.
class ImagesTest : public GameTest {
protected:
    RecordingServer server;
    Ptr<InGameTools> tools = Instantiate(LoadTemplate("In-Game Tools"))->Get<InGameTools>();
    Ptr<ImageDownloader> downloader = tools->profileDownloader;
    Ptr<ImageStorage> storage = tools->profileStorage;
    // Callbacks belong to an object. Two owners let a test cancel or replace the requests of one
    // and leave the other's alone.
    Ptr<SceneObject> screen = SceneObject::Create("screen"), other = SceneObject::Create("other");
    Texts heard;

    ImagesTest() {
        tools->SetProfileServers(server.Url("/ProfileImage"), server.Url());
        RunFrames(1);
    }
    // The side serves as the picture's mark: Jpeg(8) is heard as "8" and Jpeg(16) as "16". The
    // uneven pixels keep the file from shrinking to almost nothing, so that half of it is really
    // damaged.
    static std::string Jpeg(int side) {
        gfx::Image image(side, side);
        for (size_t i = 0; i < image.pixels.size(); ++i) image.pixels[i] = uint8_t(i * i / 7);
        return gfx::EncodeJpeg(image);
    }
    // Notes the name with the picture's width, so "a" with 8 pixels becomes "a8"; no picture gives
    // "a-", and a destroyed target "a dead".
    Ref<ImageDownloader::PictureAction> Hear(Ptr<SceneObject> target, std::string name) {
        return ImageDownloader::PictureAction::New(target)
            ->OnLive(
                [=, this](auto picture) { heard.push_back(name + (picture ? std::to_string(picture->width) : "-")); })
            ->OnDead([=, this](auto) { heard.push_back(name + " dead"); });
    }
    // Returns and clears what was heard. After a timeout the list is simply too short, and the
    // caller's comparison fails. Heard(0) has nothing to wait for, so it checks callbacks made
    // during the call itself.
    Texts Heard(size_t count) {
        RunFramesUntil([&] { return heard.size() >= count; });
        return std::exchange(heard, {});
    }
    // Emptying the memory first forces an answer from the folder or the server. Only the first
    // callback is returned.
    std::string Get(int64_t key, std::string url = "") { // without the cache in memory; returns the image's width, or -
        downloader->memoryCache->TrashAll();
        downloader->Download(key, url.empty() ? server.Url("/p.jpg") : url, Hear(screen, ""));
        return Heard(1).at(0);
    }
    std::string Path(const std::string& name) { return storage->GetStoragePath() + "/" + name; }
    // Moves a file's time back instead of waiting. The time of the picture decides whether the
    // server is asked again, that of its .ts file how recently it was used.
    void Age(const std::string& name, int seconds) {
        fs::last_write_time(Path(name), fs::file_time_type::clock::now() - std::chrono::seconds(seconds));
    }
    Texts Pictures() {
        auto files = FilesBelow(storage->GetStoragePath());
        std::erase_if(files, [](auto& name) { return name.ends_with(".ts") || name == ".nomedia"; });
        return files;
    }
};
}

TEST_F(ImagesTest, OneRequestServesAllCallersAndLaterOnesAreServedFromMemory) {
    server.SetOkResponse(Jpeg(8), "ETag: W/\"5e:7\"\r\n");
    // Never heard: a later request by the same owner for the same key replaces this callback but
    // keeps its place, so "a8" comes before "b8".
    tools->DownloadProfileThumbnail(1234, Hear(screen, "replaced"));
    tools->DownloadProfileThumbnail(1234, Hear(other, "b"));
    tools->DownloadProfileThumbnail(1234, Hear(screen, "a"));
    EXPECT_EQ(Heard(2), (Texts{"a8", "b8"}));
    tools->DownloadProfileThumbnail(1234, Hear(screen, "at once"));
    EXPECT_EQ(Heard(0), Texts{"at once8"});
    // The tag W/"5e:7" loses its prefix and quotes, and its colon becomes an underscore, which
    // gives key_tag.jpg.
    EXPECT_EQ(FilesBelow(storage->GetStoragePath()), (Texts{".nomedia", "1234_5e_7.jpg", "1234_5e_7.jpg.ts"}));

    // The large picture has an address of its own ending in h, so the cached thumbnail doesn't
    // serve it.
    tools->DownloadProfileHQ(1234, Hear(screen, "large"));
    Heard(1);
    auto requests = server.TakeRequests();
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_TRUE(requests[0].starts_with("GET /1234.jpg ") && requests[1].starts_with("GET /1234h.jpg "));

    server.SetOkResponse(Jpeg(16));
    Age("1234_5e_7.jpg", 120);
    // The file and the game's clock both move on two minutes, so neither the folder nor the memory
    // counts as fresh. The caller hears the known picture first and the new one after it.
    LocalClock::Set(LocalClock::Now() + Minutes(2));
    tools->DownloadProfileThumbnail(1234, Hear(screen, ""));
    EXPECT_EQ(Heard(2), (Texts{"8", "16"})) << "it has changed";

    tools->profileDownloader->UpdateCache(1234, New<gfx::Image>(32, 32));
    server.SetStatusResponse(500);
    LocalClock::Set(LocalClock::Now() + Minutes(2));
    tools->DownloadProfileThumbnail(1234, Hear(screen, ""));
    EXPECT_EQ(Heard(2), (Texts{"32", "32"})) << "without the server, the known picture stays";
}

TEST_F(ImagesTest, DownloadsRunInTurnAndCancelledOnesAreSkipped) {
    server.SetOkResponse(Jpeg(8));
    auto gone = SceneObject::Create("gone");
    // This download starts at once, so cancelling it silences the callback but 1_.jpg is still
    // stored. Numbers 3 and 4 are still waiting when they are cancelled and leave no file.
    tools->DownloadProfileThumbnail(1, Hear(other, "cancelled"));
    tools->DownloadProfileThumbnail(2, Hear(gone, "gone"));
    tools->DownloadProfileThumbnail(3, Hear(other, "cancelled"));
    tools->DownloadProfileThumbnail(4, Hear(screen, "cancelled"));
    tools->DownloadProfileThumbnail(5, Hear(screen, "last"));
    downloader->Cancel(other);
    // Cancels one key of this owner, so number 5 survives, whereas the call above drops everything
    // that other has asked for.
    downloader->Cancel(4, screen);
    DestroyNow(gone);
    // A destroyed owner is reported as dead, while a cancelled request is not reported at all.
    EXPECT_EQ(Heard(2), (Texts{"gone dead", "last8"}));
    EXPECT_EQ(Pictures(), (Texts{"1_.jpg", "5_.jpg"}));
}

TEST_F(ImagesTest, AnEventWithoutAPictureDoesNotShowThePreviousOnes) {
    GameManager->Tools = tools;
    server.SetOkResponse(Jpeg(8));
    auto view = screen->Add<TextureView>();
    const std::string url = server.Url("/festival.jpg");
    for (const char* next : {"", "PosterCrystal"}) {
        WebPicture::Show(view, url);
        WebPicture::Show(view, next); // the next event is chosen before the picture has arrived
        auto shown = view->texture;
        // This request for the same address is made last and bypasses the memory. Once it has
        // answered, the earlier picture has had its chance to arrive and must not have changed the
        // view.
        tools->imageDownloader->Download(url, Hear(other, ""), /*ignoreMemoryCache=*/true);
        EXPECT_EQ(Heard(1), Texts{"8"});
        EXPECT_EQ(view->texture, shown) << next;
    }
}

TEST_F(ImagesTest, AStoredPictureIsCheckedAfterAMinuteAndUsedIfTheServerFails) {
    WriteFile(Path("7_5e_7.jpg"), Jpeg(8));
    // Start() finds files from earlier runs. The tag exists only in the file's name here, yet it
    // returns below as "5e:7" in If-None-Match.
    storage->Start();
    EXPECT_EQ(Get(7), "8");
    EXPECT_EQ(server.TakeRequests(), Texts());

    Age("7_5e_7.jpg", 120);
    Age("7_5e_7.jpg.ts", 120);
    auto usedAt = storage->GetCachedImage("7")->GetSortKey();
    server.SetStatusResponse(304);
    EXPECT_EQ(Get(7), "8");
    EXPECT_NE(server.TakeRequests().at(0).find("If-None-Match: \"5e:7\"\r\n"), std::string::npos);
    EXPECT_GT(storage->GetCachedImage("7")->GetSortKey(), usedAt);
    server.SetStatusResponse(500);
    // Number 7 falls back on its stored file; number 8 has none.
    EXPECT_EQ(Get(7) + Get(8), "8-");

    server.SetOkResponse(Jpeg(16), "ETag: unquoted\r\n");
    // The file was not aged again, so the 304 did not make it count as new and the server is still
    // asked. The unquoted tag is ignored, and 7_.jpg replaces the old file.
    EXPECT_EQ(Get(7), "16");
    EXPECT_EQ(Pictures(), Texts{"7_.jpg"});
    // A picture in use is spared when the folder is full, so a count left above 0 would keep it
    // there.
    EXPECT_EQ(storage->GetCachedImage("7")->refCount, 0);

    Age("7_.jpg", 120);
    server.SetStatusResponse(404);
    // In contrast to a 500, a 404 means that the picture is gone: the stored file and its .ts file
    // are deleted.
    EXPECT_EQ(Get(7), "-");
    EXPECT_EQ(FilesBelow(storage->GetStoragePath()), Texts{".nomedia"});
}

TEST_F(ImagesTest, InvalidPicturesAreRejectedAndNotStored) {
    auto jpeg = Jpeg(64), png = gfx::EncodePng(gfx::Image(64, 64));
    auto half = jpeg.substr(0, jpeg.size() / 2);
    // The bodies are empty, not a picture, cut off, cut off but with a JPEG end marker, a cut PNG,
    // a picture 1025 pixels wide, and a valid one followed by 17 MiB of spaces.
    for (auto& body : {std::string(), std::string("<html>"), half, half + "\xff\xd9", png.substr(0, png.size() / 2),
             gfx::EncodePng(gfx::Image(1025, 1)), jpeg + std::string(17 << 20, ' ')}) {
        server.SetOkResponse(body);
        EXPECT_EQ(Get(1), "-") << body.size();
    }
    WriteFile(Application::DataFolder() + "/private.jpg", jpeg);
    // The file is a valid picture, so it is the address that leads to the refusal.
    EXPECT_EQ(Get(1, "file://" + Application::DataFolder() + "/private.jpg"), "-");
    WriteFile(Path("2_tag.jpg"), half);
    storage->Start();
    // The server still sends the oversized body, so nothing can replace the damaged file, which is
    // removed.
    EXPECT_EQ(Get(2), "-");
    EXPECT_EQ(Pictures(), Texts());
}

TEST_F(ImagesTest, TagsAndAddressesCannotLeadOutOfTheFolder) {
    server.SetOkResponse(Jpeg(8), "ETag: \"/../../escaped\"\r\n");
    EXPECT_EQ(Get(1, server.Url("/heads/1")) + Get(2, server.Url("/A.PNG")), "88");
    // The tag with slashes is dropped entirely. The ending comes from the address, in small
    // letters, and is jpg if there is none; the content is a JPEG both times.
    EXPECT_EQ(Pictures(), (Texts{"1_.jpg", "2_.png"}));
}

TEST_F(ImagesTest, AFullFolderKeepsThePicturesUsedLastAndThoseInUse) {
    auto fill = [&](bool secondInUse) {
        storage->TrashAll();
        storage->WriteImage("3.jpg", std::string(400'000, 'x'), "");
        storage->WriteImage("2.jpg", std::string(500'000, 'x'), "");
        Age("3_.jpg.ts", 20);
        Age("2_.jpg.ts", 10);
        storage->GetCachedImage("2")->refCount = secondInUse;
        storage->WriteImage("1.jpg", std::string(600'000, 'x'), "");
        return storage->OccupiedSize();
    };
    // From the latest use backwards, 600'000 + 500'000 is too much, so picture 2 goes, but 600'000
    // + 400'000 fits and the older picture 3 stays.
    EXPECT_EQ(fill(false), 1'000'000);
    EXPECT_EQ(Pictures(), (Texts{"1_.jpg", "3_.jpg"}));
    // Picture 2 is now in use and must stay. Beside its 500'000 the new 600'000 don't fit, but
    // 400'000 do.
    EXPECT_EQ(fill(true), 900'000);
    WriteFile(Path("4_%20.jpg"), "x");
    storage->Start();
    EXPECT_EQ(Pictures(), (Texts{"2_.jpg", "3_.jpg"}));
}

TEST_F(ImagesTest, MemoryKeepsTheLatestAdditions) {
    auto cache = downloader->memoryCache;
    cache->keyRingBufferSize = 3;
    // Adding 1 a second time doesn't push 2 out of the three places.
    for (int key : {1, 2, 1, 3}) cache->Add(key, New<gfx::Image>(1, 1));
    EXPECT_TRUE(cache->Load(1) && cache->Load(2));
    cache->Remove(2);
    for (int key : {4, 5}) cache->Add(key, New<gfx::Image>(1, 1));
    // Loading 1 above didn't save it: the order of additions counts, not that of use.
    EXPECT_TRUE(!cache->Load(1) && !cache->Load(2) && cache->Load(3));
}

TEST_F(ImagesTest, AnUploadNeedsAResponseWithContentAndADeletionDoesNot) {
    GameManager->Connection->GlobalSessionKey = 77;
    auto handler = GOAction<bool>::New(screen)->OnLive([this](bool fine) { heard.push_back(fine ? "yes" : "no"); });
    tools->profileHQUploader->Upload(5, New<gfx::Image>(4, 4), handler, "postfix=h");
    EXPECT_EQ(Heard(1), Texts{"yes"});
    auto request = server.TakeRequests().at(0);
    EXPECT_TRUE(request.starts_with("PUT /ProfileImage/5?sessionKey=77&postfix=h "));
    EXPECT_NE(request.find("Content-Type: image/jpeg"), std::string::npos);
    EXPECT_EQ(gfx::DecodeImage(RecordingServer::BodyOf(request))->width, 4);

    server.SetOkResponse("");
    // The status is fine but the body is empty, which fails an upload; the deletion below succeeds
    // with the same answer.
    tools->profileUploader->Upload(5, "bytes", handler);
    EXPECT_EQ(Heard(1), Texts{"no"});
    tools->profileUploader->Delete(5, handler);
    EXPECT_EQ(Heard(1), Texts{"yes"});
    // Request 0 was the upload. Without a postfix the address ends in a bare ampersand.
    EXPECT_TRUE(server.TakeRequests().at(1).starts_with("DELETE /ProfileImage/5?sessionKey=77& "));
    server.SetStatusResponse(403);
    tools->profileUploader->Delete(5, handler);
    EXPECT_EQ(Heard(1), Texts{"no"});
}

TEST_F(ImagesTest, AnAddressIsRequestedOnceAndEveryCallerGetsIt) {
    auto fetcher = downloader->urlFetcher;
    fetcher->apiUrl = server.Url("/api");
    auto fetch = [&](int64_t key, Ptr<SceneObject> target) {
        fetcher->Fetch(key, ImageUrlFetcher::FetchAction::New(target)->OnLive([=, this](bool fine, std::string url) {
            heard.push_back(std::to_string(key) + (fine ? " at " : " failed") + url);
        }));
    };
    server.SetOkResponse(R"({"Url":"u"})");
    fetch(1, screen);
    fetch(2, screen);
    fetch(1, other);
    // Both callers of key 1 are answered together, before key 2, although the second of them asked
    // last.
    EXPECT_EQ(Heard(3), (Texts{"1 at u", "1 at u", "2 at u"}));
    fetch(1, screen);
    EXPECT_EQ(Heard(0), Texts{"1 at u"});
    EXPECT_EQ(server.TakeRequests().size(), 2u);

    server.SetOkResponse("[");
    // Deleting the downloader's cache must clear the fetcher's address too, or the next fetch
    // would get "u" without a request.
    downloader->DeleteCache(1);
    fetch(1, screen);
    EXPECT_EQ(Heard(1), Texts{"1 failed"});
    // A failure leaves no address behind.
    EXPECT_EQ(fetcher->TryGetUrl(1), "");
}
