#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"

// A picture in the folder of an ImageStorage.
struct CachedImage final : Obj {
    std::string key;      // in decimal
    std::string etag;     // without quotes; empty when the server gave none
    std::string fi, tsFi; // the picture's file, and its time stamp's unless that could not be written
    int32_t refCount = 0; // downloads and reads under way; while there are any it is not trimmed

    int64_t GetKey() const;
    int64_t Length() const;      // 0 when the file is missing
    DateTime WrittenAt() const;  // in UTC
    DateTime GetSortKey() const; // when it was last used
};

// A folder of downloaded pictures that keeps to a budget: those go that have not been used for longest.
// Key 1234 with the entity tag 5e:7 lies in 1234_5e_7.jpg; the empty 1234_5e_7.jpg.ts is written anew at every use.
// What goes wrong with a file is told to the event log, and the work goes on.
class ImageStorage final : public Component {
public:
    static constexpr char TimeStampExtension[] = ".ts";
    std::string storageDir = "ProfileThumbnails"; // in the data folder
    int64_t cacheSize = 1'500'000;                // bytes
    float gcUntilCacheUsageRatio = 0.7f;          // a full folder is trimmed to this share

    void Start() override { ScanLocalStorage(); }

    std::string GetStoragePath() const;
    Ref<CachedImage> GetCachedImage(const std::string& filename) const; // a key, with or without an extension
    bool IsCached(const std::string& filename) const { return bool(GetCachedImage(filename)); }
    std::string GetCachedPath(Ref<CachedImage> ci) const { return ci ? ci->fi : ""; }
    std::string GetCachedUrl(const std::string& filename) const {
        return "file://" + GetStoragePath() + "/" + filename;
    }
    int64_t OccupiedSize() const { return storageOccupiedSize; }

    void WriteImage(const std::string& filename, std::string_view data, std::string etag); // 1234.jpg
    void RenewCache(Ref<CachedImage> ci);                                                  // it has been used
    void RenewCache(const std::string& filename) { RenewCache(GetCachedImage(filename)); }
    void RemoveImage(const std::string& key);
    void TrashAll();
    void Print(); // to the developers' log

private:
    void ScanLocalStorage();
    void AddCachedImageFromLocalStorage(const std::string& pattern);
    void Sort();
    void TrashOut();

    std::vector<Ref<CachedImage>> cachedImages; // once sorted, the most recently used first
    int64_t storageOccupiedSize = 0;            // as last counted
};
