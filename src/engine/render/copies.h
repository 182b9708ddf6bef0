#pragma once
#include "engine/object/obj.h"
#include <memory>
#include <unordered_map>

namespace gfx {
// The graphics card's copies of pictures or meshes: made when one is first drawn, renewed when it has changed, freed when
// it is gone.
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
