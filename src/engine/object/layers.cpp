/*
 * Translates between layer names, numbers and bit masks, using one table that is read from the
 * settings on first use and then kept.
 */
#include "engine/object/layers.h"
#include "engine/assets/settings_file.h"
#include <algorithm>
#include <array>

static const std::array<std::string, 32>& LayerNames() { // indexed by number; empty: no layer has that number
    static const auto names = [] {
        std::array<std::string, 32> all;
        for (auto& line : ReadSettings("layers.txt")) {
            uint32_t number = 0;
            line.Read("number", number);
            line.CheckAllRead();
            // Throws for numbers above 31, because a mask has only 32 bits.
            all.at(number) = line.name;
        }
        return all;
    }();
    return names;
}

int Layers::Number(std::string_view name) {
    auto found = std::ranges::find(LayerNames(), name);
    // An empty name would match the first unused number, so it is turned down separately.
    return name.empty() || found == LayerNames().end() ? -1 : int(found - LayerNames().begin());
}

std::string Layers::Name(int number) {
    return number >= 0 && size_t(number) < LayerNames().size() ? LayerNames()[size_t(number)] : "";
}

uint32_t Layers::Mask(std::initializer_list<std::string_view> names) {
    uint32_t mask = 0;
    for (auto name : names) mask |= Mask(Number(name));
    return mask;
}
