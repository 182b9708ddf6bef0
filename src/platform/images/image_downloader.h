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

// Loads images from memory, from the disk or from the web, and caches them by key. If there is no image, or if it can't
// be read, the action receives null. An image from memory may be out of date: if it hasn't been checked for a while, the
// action receives it immediately, and the current one later.
//   downloader->Download(url, ImageDownloader::PictureAction::New(object)->OnLive([SELF](auto image) { ... }), false);
class ImageDownloader final : public Component {
public:
    using PictureAction = GOAction<Ref<gfx::Image>>;

    int32_t localOnlyMinutesAfterDownload = 1; // after that, the server is asked for a newer image
    int32_t maxDownloadLimit = 1;              // simultaneous downloads
    int32_t largestSide = 4096;                // in pixels; larger images are rejected
    bool debugStorage = false;
    Ptr<ImageUrlFetcher> urlFetcher;   // may be null
    Ptr<ImageMemoryCache> memoryCache; // may be null
    Ptr<ImageStorage> storage;

    void Download(int64_t key, std::string url, Ref<PictureAction> action);
    void Download(std::string url, Ref<PictureAction> action, bool ignoreMemoryCache); // the key is the URL's hash
    void Cancel(Ptr<SceneObject> target); // drops the target's actions, but running downloads still fill the caches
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
