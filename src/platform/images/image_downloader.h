#pragma once
#include "engine/object/component.h"
#include "platform/images/key_handlers.h"
#include <deque>

namespace gfx {
class Image;
}
class ImageMemoryCache;
class ImageStorage;
class ImageUrlFetcher;
class WebRequest;
struct CachedImage;

// Gets pictures from memory, from the disk or from the web, and keeps those that it has got. A picture is known by its key.
// When there is none to be had, or what comes is no picture, the action gets null.
//   downloader->Download(url, ImageDownloader::PictureAction::New(object)->OnLive([SELF](auto picture) { ... }), false);
class ImageDownloader final : public Component {
public:
    using PictureAction = GOAction<Ref<gfx::Image>>;

    int32_t localOnlyMinutesAfterDownload = 1; // so long the server is not asked whether the picture has changed
    int32_t maxDownloadLimit = 1;              // at once
    int32_t largestSide = 4096;                // in pixels; larger pictures are refused
    bool debugStorage = false;
    Ptr<ImageUrlFetcher> urlFetcher;   // may be left out
    Ptr<ImageMemoryCache> memoryCache; // may be left out
    Ptr<ImageStorage> storage;

    void Download(int64_t key, std::string url, Ref<PictureAction> action);
    void Download(std::string url, Ref<PictureAction> action, bool ignoreMemoryCache); // the key is the address's hash
    void Cancel(Ptr<SceneObject> target); // its actions are not called; what is under way still fills the caches
    void Cancel(int64_t key, Ptr<SceneObject> target);
    void UpdateCache(int64_t key, Ref<gfx::Image> texture);
    void DeleteCache(int64_t key);
    void ReleaseCachedImage(Ref<CachedImage> ci);

private:
    struct PendingDownload {
        int64_t key;
        std::string url;
        Ref<PictureAction> action;
    };
    void DownloadWithUrl(int64_t key, std::string url, Ref<PictureAction> action);
    Routine DownloadImageFromWeb(int64_t key, Ref<CachedImage> ci, Ref<WebRequest> request);
    Routine DownloadImageFromCache(Ref<CachedImage> ci);
    void DownloadForCache(Ref<CachedImage> ci);
    void Finish(int64_t key, Ref<gfx::Image> texture, Ref<CachedImage> ci);
    void ProcessPendingDownloads();
    Ref<gfx::Image> Decode(std::string_view bytes) const;

    int32_t networkDownloadCount = 0;
    std::deque<PendingDownload> pendingDownloads; // oldest first
    KeyHandlers<Ref<gfx::Image>> downloadHandlers;
};
