/*
 * Keeps downloaded images as files in one folder, and a list of them in memory that is rebuilt
 * from the file names at the start. The name holds the key and the entity tag, and the
 * modification time of a second file tells when the image was last used. A write that fills the
 * folder calls Sort and then TrashOut, which keeps images from the front of the list, so it
 * depends on that order.
 */
#include "platform/images/image_storage.h"
#include "core/resources/engine_util.h"
#include "engine/device/culture.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/time/local_clock.h"
#include "foundation/files/file_util.h"
#include "foundation/log/log_channels.h"
#include "foundation/time/time_util.h"
#include "platform/eventlog/event_log_manager.h"
#include <algorithm>
#include <filesystem>
#include <map>
#include <sys/stat.h>

COMPONENT(ImageStorage, Component, (storageDir, cacheSize, gcUntilCacheUsageRatio))

namespace {
struct FileFacts { // all zero if the file is missing
    bool exists = false;
    int64_t length = 0;
    DateTime written, read;
};

FileFacts FactsOf(const std::string& path) {
    struct stat s;
    if (::stat(path.c_str(), &s) != 0) return {};
    // The nanoseconds are divided by 100 because a TimeSpan counts steps of 100 ns: 1,500 ns
    // become 15.
    auto time = [](timespec t) { return ToDateTimeFromEpoch(t.tv_sec) + TimeSpan{t.tv_nsec / 100}; };
    return {true, s.st_size, time(s.st_mtim), time(s.st_atim)};
}

bool Attempt(const char* origin, auto work) { // false: it failed, and the failure was reported to the event log
    try {
        work();
        return true;
    } catch (const std::exception& e) {
        EventLogManager::Instance().OnDotNetException(e, origin, "");
        return false;
    }
}

void UpdateTimestamp(CachedImage& ci) {
    ci.tsFi = ci.fi + ImageStorage::TimeStampExtension;
    // With an empty path, GetSortKey finds no stamp and uses the time when the image was written.
    // The next renewal sets the path again and retries.
    if (!Attempt("ImageStorage.UpdateTimestamp", [&] { FileUtil::CreateFile(ci.tsFi, ""); })) ci.tsFi.clear();
}

void DeletePictureFiles(const std::string& picture) {
    // Each file has its own attempt, so a failure with the image doesn't keep its time stamp from
    // being deleted.
    for (auto& file : {picture, picture + ImageStorage::TimeStampExtension})
        Attempt("ImageStorage.DeleteFile", [&] { FileUtil::DeleteFile(file); });
}

// Returns false if the tag is too long, or could change the path. Tags come from the server, and become part of a file
// name.
bool FitsIntoFileName(std::string_view etag) {
    constexpr size_t longest = 128;
    return etag.size() <= longest &&
           std::ranges::all_of(etag, [](char c) { return c >= ' ' && c != '/' && c != '\\'; });
}

std::string EncodeETag(std::string etag) {
    std::ranges::replace(etag, ':', '_');
    return etag;
}

std::string DecodeETag(std::string text) {
    std::ranges::replace(text, '_', ':');
    return text;
}
}

int64_t CachedImage::GetKey() const {
    int64_t number = 0;
    Parse(key, number);
    return number;
}

int64_t CachedImage::Length() const { return FactsOf(fi).length; }

DateTime CachedImage::WrittenAt() const { return FactsOf(fi).written; }

DateTime CachedImage::GetSortKey() const {
    auto stamp = FactsOf(tsFi);
    return stamp.exists ? stamp.written : WrittenAt();
}

std::string ImageStorage::GetStoragePath() const { return EngineUtil::GetPersistentDataPath() + "/" + storageDir; }

Ref<CachedImage> ImageStorage::GetCachedImage(const std::string& filename) const {
    std::string key = std::filesystem::path(filename).stem();
    auto found = std::ranges::find_if(cachedImages, [&](auto& ci) { return ci->key == key; });
    return found == cachedImages.end() ? nullptr : *found;
}

void ImageStorage::ScanLocalStorage() {
    cachedImages.clear();
    std::string marker = GetStoragePath() + "/.nomedia"; // hides the folder from the device's gallery
    if (!FactsOf(marker).exists) FileUtil::CreateFile(marker, "");
    AddCachedImageFromLocalStorage("*.png");
    AddCachedImageFromLocalStorage("*.jpg");
    // Must come before TrashOut, because the scan lists all PNG files before the JPEG files,
    // whatever their age.
    Sort();
    TrashOut();
}

void ImageStorage::AddCachedImageFromLocalStorage(const std::string& pattern) {
    for (auto& file : FileUtil::GetFileList(GetStoragePath(), pattern, /*recursive=*/false)) {
        std::string name = std::filesystem::path(file).stem();
        if (name.find('%') != name.npos) {
            DeletePictureFiles(file);
            continue;
        }
        auto ci = cachedImages.emplace_back(New<CachedImage>());
        // Only the first underscore separates the key from the tag: 1234_5e_7 gives 1234 and 5e:7.
        // A name without an underscore is all key, and the tag stays empty.
        size_t cut = name.find('_');
        ci->key = name.substr(0, cut);
        if (cut != name.npos) ci->etag = DecodeETag(name.substr(cut + 1));
        ci->fi = file;
        ci->tsFi = file + TimeStampExtension;
        // Existing stamps must keep their time, or each start would make all images look equally
        // recent. An image without a stamp counts as used just now.
        if (!FactsOf(ci->tsFi).exists) UpdateTimestamp(*ci);
    }
}

void ImageStorage::WriteImage(const std::string& filename, std::string_view data, std::string etag) {
    std::filesystem::path name(filename);
    auto ci = GetCachedImage(filename);
    if (ci) {
        // The length must be read before the files are deleted, because it is 0 afterwards. The
        // old files must go before `fi` changes: a new tag gives a new file name, and the next
        // scan would list the old file as a second image with the same key.
        storageOccupiedSize -= ci->Length();
        DeletePictureFiles(ci->fi);
    } else {
        ci = cachedImages.emplace_back(New<CachedImage>());
        ci->key = name.stem();
    }
    // An unusable tag is dropped, but the image is still stored, under a name such as 1234_.jpg.
    ci->etag = FitsIntoFileName(etag) ? etag : "";
    ci->fi = GetStoragePath() + "/" + Format("{0}_{1}{2}", ci->key, EncodeETag(ci->etag), name.extension().string());
    Attempt("ImageStorage.WriteImage", [&] { FileUtil::CreateFile(ci->fi, data); });
    UpdateTimestamp(*ci);
    // This running total avoids asking the disk for the length of each file at every write.
    // TrashOut replaces it with a sum of the real lengths.
    storageOccupiedSize += std::ssize(data);
    if (storageOccupiedSize < cacheSize) return;
    // A new image was appended at the end, where TrashOut would take it for the least recently
    // used one.
    Sort();
    TrashOut();
}

void ImageStorage::RenewCache(Ref<CachedImage> ci) {
    if (ci) UpdateTimestamp(*ci);
}

void ImageStorage::RemoveImage(const std::string& key) {
    auto ci = GetCachedImage(key);
    if (!ci) return;
    DeletePictureFiles(ci->fi);
    std::erase(cachedImages, ci);
}

void ImageStorage::TrashAll() {
    storageOccupiedSize = 0;
    for (auto& ci : std::exchange(cachedImages, {})) DeletePictureFiles(ci->fi);
}

void ImageStorage::Sort() {
    // A multimap, because images with equal time stamps must all stay in the list. The reversed
    // order puts the newest first.
    std::multimap<DateTime, Ref<CachedImage>, std::greater<>> byUse; // reads each time stamp from the disk only once
    for (auto& ci : cachedImages) byUse.emplace(ci->GetSortKey(), ci);
    cachedImages.clear();
    for (auto& [usedAt, ci] : byUse) cachedImages.push_back(ci);
}

// Does nothing below `cacheSize`. Otherwise it trims to a lower target, so that the next write
// doesn't have to trim again at once. With the default values the target is about 1,050,000 bytes.
// If 200,000 bytes are in use and the other images have 600,000, 500,000, 100,000 and 200,000, it
// keeps the first (800,000), deletes the second (1,300,000), keeps the third (900,000) and deletes
// the last (1,100,000).
void ImageStorage::TrashOut() {
    int64_t inUse = 0;
    storageOccupiedSize = 0;
    for (auto& ci : cachedImages) {
        int64_t length = ci->Length();
        storageOccupiedSize += length;
        if (ci->refCount > 0) inUse += length;
    }
    if (storageOccupiedSize < cacheSize) return;

    auto target = int64_t(double(cacheSize) * double(gcUntilCacheUsageRatio));
    // Images in use are counted in advance, wherever they are in the list, so the loop keeps them
    // without adding their length again. If they alone reach the target, all other images are
    // deleted.
    storageOccupiedSize = inUse;
    // The list is moved out first, because the loop refills the member with the images that it
    // keeps, in the same order.
    for (auto& ci : std::exchange(cachedImages, {})) {
        if (ci->refCount <= 0) {
            int64_t withIt = storageOccupiedSize + ci->Length();
            if (withIt >= target) { // deletes only this image: a later, smaller one may still fit
                DeletePictureFiles(ci->fi);
                continue;
            }
            storageOccupiedSize = withIt;
        }
        cachedImages.push_back(ci);
    }
}

void ImageStorage::Print() {
    Sort();
    for (auto& ci : cachedImages) {
        auto stamp = FactsOf(ci->tsFi);
        auto local = [&](DateTime t) {
            // A missing stamp has zero times, which are printed without the offset.
            return Culture::Invariant()->FormatDate(stamp.exists ? t + LocalClock::UtcOffset() : t, "G");
        };
        DevCon::Log("| {7} | {5,-30} | {6,10} | {0,-30} | {1:N0} | {2} | {3} | {4}",
            std::filesystem::path(ci->fi).filename().string(), ci->Length(), local(stamp.written), local(stamp.written),
            local(stamp.read), ci->key, ci->etag, ci->refCount);
    }
    // Multiplies before the integer division: 900,000 of 1,500,000 gives 60, while dividing first
    // would give 0.
    DevCon::Log("CI: Usage {0}/{1} ({2}%)", storageOccupiedSize, cacheSize, storageOccupiedSize * 100 / cacheSize);
}
