#pragma once
#include "engine/object/component.h"
#include "foundation/go_action.h"

namespace gfx {
class Image;
}

// Gets pictures from the web, and keeps those that it has got. A picture is known by its key.
class ImageDownloader final : public Component { // TODO
public:
    void Download(int64_t key, std::string url, Ref<GOAction<Ref<gfx::Image>>> action); // null: there is no picture
};
