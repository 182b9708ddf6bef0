#include "platform/images/image_downloader.h"
#include "core/config/game_config.h"
#include "core/resources/resource_helper.h"
#include "engine/assets/files.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/time/local_clock.h"
#include "engine/web/web_request.h"
#include "foundation/text/format.h"
#include "platform/images/image_memory_cache.h"
#include "platform/images/image_storage.h"
#include "platform/images/image_url_fetcher.h"

COMPONENT(ImageDownloader, Component,
    (localOnlyMinutesAfterDownload, maxDownloadLimit, largestSide, debugStorage, urlFetcher, memoryCache, storage))

static std::string GetETag(const WebRequest& request) { // returns 5e:7 for W/"5e:7"
    std::string value = request.Header("etag");
    size_t first = value.find('"'), last = value.rfind('"');
    return first == last ? "" : value.substr(first + 1, last - first - 1);
}

// Returns the name of an image's file. It ends in .png or .jpg, because only such files are found after a restart.
// Nothing else comes from the URL, which could contain a path.
static std::string StoredName(int64_t key, const std::string& url) {
    return std::to_string(key) + (LowerCase(url).ends_with(".png") ? ".png" : ".jpg");
}

static Ref<WebRequest> PictureRequest(std::string url, Ref<CachedImage> stored) {
    auto request = WebRequest::Get(url);
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSecForTransferImages);
    request->largestResponse = 16 << 20;
    if (stored && !stored->etag.empty()) request->headers["If-None-Match"] = Format("\"{0}\"", stored->etag);
    return request;
}

void ImageDownloader::Download(int64_t key, std::string url, Ref<PictureAction> action) {
    if (auto known = memoryCache ? memoryCache->Get(key) : nullptr) {
        const DateTime checkedUntil = known->updatedAt + Minutes(localOnlyMinutesAfterDownload);
        if (action) action->Do(known->texture);
        if (LocalClock::Now() + LocalClock::UtcOffset() < checkedUntil) return;
    }
    DownloadWithUrl(key, url, action);
}

void ImageDownloader::Download(std::string url, Ref<PictureAction> action, bool ignoreMemoryCache) {
    int64_t key = ResourceHelper::GetResourceHash(url);
    if (ignoreMemoryCache)
        DownloadWithUrl(key, url, action);
    else
        Download(key, url, action);
}

void ImageDownloader::Cancel(Ptr<SceneObject> target) {
    std::erase_if(pendingDownloads, [&](auto& pending) { return pending.action->Target() == target; });
    downloadHandlers.Remove(target);
}

void ImageDownloader::Cancel(int64_t key, Ptr<SceneObject> target) {
    std::erase_if(
        pendingDownloads, [&](auto& pending) { return pending.key == key && pending.action->Target() == target; });
    downloadHandlers.Remove(key, target);
}

void ImageDownloader::UpdateCache(int64_t key, Ref<gfx::Image> texture) {
    DeleteCache(key);
    if (memoryCache) memoryCache->Add(key, texture);
}

void ImageDownloader::DeleteCache(int64_t key) {
    if (memoryCache) memoryCache->Remove(key);
    if (urlFetcher) urlFetcher->RemoveUrl(key);
    storage->RemoveImage(std::to_string(key));
}

void ImageDownloader::ReleaseCachedImage(Ref<CachedImage> ci) {
    if (ci) --ci->refCount;
}

// Loads the image from a recent stored copy, or from the URL. Until Finish, the copy isn't deleted to make room.
void ImageDownloader::DownloadWithUrl(int64_t key, std::string url, Ref<PictureAction> action) {
    if (!action) throw std::invalid_argument("an image is requested without an action");
    if (!downloadHandlers.Add(key, action)) return; // the image is already being downloaded
    if (networkDownloadCount >= maxDownloadLimit) {
        downloadHandlers.Remove(key, action->Target());
        pendingDownloads.push_back({key, url, action});
        return;
    }
    auto ci = storage->GetCachedImage(std::to_string(key));
    if (ci) ++ci->refCount;
    if (ci && LocalClock::Now() < ci->WrittenAt() + Minutes(localOnlyMinutesAfterDownload))
        DownloadForCache(ci);
    else
        StartRoutine(DownloadImageFromWeb(key, ci, PictureRequest(url, ci)));
}

Routine ImageDownloader::DownloadImageFromWeb(int64_t key, Ref<CachedImage> ci, Ref<WebRequest> request) {
    constexpr int notModified = 304, notFound = 404;
    ++networkDownloadCount;
    YIELD(request);
    --networkDownloadCount;
    if (!request->Failed() && request->status != notModified) {
        auto texture = Decode(request->response);
        if (texture) storage->WriteImage(StoredName(key, request->url), request->response, GetETag(*request));
        Finish(key, texture, ci);
    } else if (request->status == notFound) {
        DeleteCache(key);
        Finish(key, nullptr, ci);
    } else if (ci) {
        DownloadForCache(ci); // the stored copy is still valid, or better than no image
    } else {
        auto known = memoryCache ? memoryCache->Load(key) : nullptr; // such as the player's own picture after an upload
        Finish(key, known, nullptr);
    }
}

void ImageDownloader::DownloadForCache(Ref<CachedImage> ci) {
    if (downloadHandlers.Has(ci->GetKey())) {
        StartRoutine(DownloadImageFromCache(ci));
        return;
    }
    ReleaseCachedImage(ci);
    ProcessPendingDownloads();
}

Routine ImageDownloader::DownloadImageFromCache(Ref<CachedImage> ci) {
    YIELD(); // lets the caller continue first, as with a download
    auto texture = Decode(ReadFile(storage->GetCachedPath(ci)).value_or(""));
    if (texture)
        storage->RenewCache(ci);
    else
        storage->RemoveImage(ci->key); // otherwise the server would see its tag, and never send the image again
    Finish(ci->GetKey(), texture, ci);
}

void ImageDownloader::Finish(int64_t key, Ref<gfx::Image> texture, Ref<CachedImage> ci) {
    if (texture && memoryCache) memoryCache->Add(key, texture);
    downloadHandlers.CallAndClear(key, texture);
    ReleaseCachedImage(ci);
    if (debugStorage) storage->Print();
    ProcessPendingDownloads();
}

void ImageDownloader::ProcessPendingDownloads() { // starts one download; when it ends, the next one starts
    while (!pendingDownloads.empty()) {
        auto [key, url, action] = pendingDownloads.front();
        pendingDownloads.pop_front();
        if (action->IsAlive()) return DownloadWithUrl(key, url, action);
        action->Do(nullptr);
    }
}

Ref<gfx::Image> ImageDownloader::Decode(std::string_view bytes) const {
    try {
        return gfx::DecodeImage(bytes, largestSide);
    } catch (const std::runtime_error&) {
        return nullptr;
    }
}
