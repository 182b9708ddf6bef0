#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"
#include "engine/render/image.h"
#include <deque>
#include <map>

// The most recently added images. An image is kept while it is among the latest `keyRingBufferSize` additions.
class ImageMemoryCache final : public Component {
public:
    struct CacheInfo {
        int32_t refCount = 0; // how often the ring contains its key
        Ref<gfx::Image> texture;
        DateTime updatedAt;
    };
    int32_t keyRingBufferSize = 1;

    // Get and Load return null if the image isn't in the cache.
    const CacheInfo* Get(int64_t key) const;
    Ref<gfx::Image> Load(int64_t key) const;
    void Add(int64_t key, Ref<gfx::Image> texture);
    void Remove(int64_t key) { images.erase(key); }
    void TrashAll();

private:
    std::deque<int64_t> imageKeys; // the ring, oldest first
    std::map<int64_t, CacheInfo> images;
};
