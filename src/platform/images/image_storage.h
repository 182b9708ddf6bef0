#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"

// An image in the folder of an ImageStorage.
struct CachedImage final : Obj {
    std::string key;      // in decimal
    std::string etag;     // without quotes; empty if the server sent no usable one
    std::string fi, tsFi; // the files of the image and of its time stamp; tsFi is empty if it couldn't be written
    int32_t refCount = 0; // running downloads and reads; while there are any, the image isn't deleted to make room

    int64_t GetKey() const;
    int64_t Length() const;      // 0 if the file is missing
    DateTime WrittenAt() const;  // in UTC
    DateTime GetSortKey() const; // when the image was last used
};

// A folder of downloaded images with a limited size. If it is full, the least recently used images are deleted. The
// image with key 1234 and the entity tag 5e:7 is in 1234_5e_7.jpg. The empty file 1234_5e_7.jpg.ts is written again
// whenever the image is used. File errors are reported to the event log, and otherwise ignored.
class ImageStorage final : public Component {
public:
    static constexpr char TimeStampExtension[] = ".ts";
    std::string storageDir = "ProfileThumbnails"; // in the data folder
    int64_t cacheSize = 1'500'000;                // bytes
    float gcUntilCacheUsageRatio = 0.7f;          // a full folder is trimmed to this fraction of `cacheSize`

    void Start() override { ScanLocalStorage(); }

    std::string GetStoragePath() const;
    Ref<CachedImage> GetCachedImage(const std::string& filename) const; // filename: a key, with or without an extension
    bool IsCached(const std::string& filename) const { return bool(GetCachedImage(filename)); }
    std::string GetCachedPath(Ref<CachedImage> ci) const { return ci ? ci->fi : ""; }
    std::string GetCachedUrl(const std::string& filename) const {
        return "file://" + GetStoragePath() + "/" + filename;
    }
    int64_t OccupiedSize() const { return storageOccupiedSize; }

    // `filename`: such as 1234.jpg.
    void WriteImage(const std::string& filename, std::string_view data, std::string etag);
    void RenewCache(Ref<CachedImage> ci); // marks the image as used
    void RenewCache(const std::string& filename) { RenewCache(GetCachedImage(filename)); }
    void RemoveImage(const std::string& key);
    void TrashAll();
    void Print(); // prints its contents to the developers' log

private:
    void ScanLocalStorage();
    void AddCachedImageFromLocalStorage(const std::string& pattern);
    void Sort();
    void TrashOut();

    std::vector<Ref<CachedImage>> cachedImages; // once sorted, the most recently used first
    int64_t storageOccupiedSize = 0;            // as last counted
};
