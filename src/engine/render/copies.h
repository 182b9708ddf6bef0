#pragma once
#include "engine/object/obj.h"
#include <memory>
#include <unordered_map>

namespace gfx {
// The copies of images or meshes in the graphics card's memory. A copy is created when its original is first drawn,
// replaced when the original has changed, and freed once the original is destroyed.
template<class Original, class Copy> class Copies {
public:
    Copy& Of(const Original& o) {
        Held& held = all_[&o];
        if (!held.original || held.stamp != o.stamp)
            held = {Ptr<const Original>(&o), o.stamp, std::make_unique<Copy>(o)};
        return *held.copy;
    }
    void FreeUnused() {
        std::erase_if(all_, [](auto& held) { return !held.second.original; });
    }

private:
    struct Held {
        Ptr<const Original> original;
        uint32_t stamp;
        std::unique_ptr<Copy> copy;
    };
    std::unordered_map<const Original*, Held> all_;
};
}
