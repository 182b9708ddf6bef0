/*
 * Keeps images in a map beside a ring of the keys in the order they were added. Once the ring is
 * full, each addition drops the oldest key, and an image goes when its last key does.
 */
#include "platform/images/image_memory_cache.h"
#include "engine/object/component_type.h"
#include "engine/time/local_clock.h"

COMPONENT(ImageMemoryCache, Component, (keyRingBufferSize))

const ImageMemoryCache::CacheInfo* ImageMemoryCache::Get(int64_t key) const {
    auto image = images.find(key);
    return image == images.end() ? nullptr : &image->second;
}

Ref<gfx::Image> ImageMemoryCache::Load(int64_t key) const {
    auto info = Get(key);
    return info ? info->texture : nullptr;
}

void ImageMemoryCache::Add(int64_t key, Ref<gfx::Image> texture) {
    if (!imageKeys.empty() && std::ssize(imageKeys) >= keyRingBufferSize) {
        auto oldest = images.find(imageKeys.front()); // the image may have been removed
        imageKeys.pop_front();
        // With a ring of 2, adding 5, 5 and 7 drops one 5: its count falls from 2 to 1, so the
        // image stays.
        if (oldest != images.end() && --oldest->second.refCount == 0) images.erase(oldest);
    }
    imageKeys.push_back(key);
    CacheInfo& info = images[key];
    info = {info.refCount + 1, std::move(texture), LocalClock::Now() + LocalClock::UtcOffset()};
}

void ImageMemoryCache::TrashAll() {
    imageKeys.clear();
    images.clear();
}
