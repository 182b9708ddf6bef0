#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"
#include "engine/render/image.h"
#include <deque>
#include <map>

// The pictures that came last. One stays as long as it is among the latest `keyRingBufferSize` additions.
class ImageMemoryCache final : public Component {
public:
    struct CacheInfo {
        int32_t refCount = 0; // how often its key stands in the ring
        Ref<gfx::Image> texture;
        DateTime updatedAt;
    };
    int32_t keyRingBufferSize = 1;

    const CacheInfo* Get(int64_t key) const; // null when there is none; likewise Load
    Ref<gfx::Image> Load(int64_t key) const;
    void Add(int64_t key, Ref<gfx::Image> texture);
    void Remove(int64_t key) { images.erase(key); }
    void TrashAll();

private:
    std::deque<int64_t> imageKeys; // the ring, oldest first
    std::map<int64_t, CacheInfo> images;
};
