#include "engine/object/layers.h"
#include "engine/assets/assets.h"
#include <algorithm>
#include <sstream>
#include <vector>

static const std::vector<std::string>& LayerNames() {
    static const auto names = [] {
        std::vector<std::string> all;
        std::istringstream lines(Assets::Read("layers.txt").value_or(""));
        for (std::string name; std::getline(lines, name);) all.push_back(name);
        return all;
    }();
    return names;
}

int Layers::Number(std::string_view name) {
    auto found = std::ranges::find(LayerNames(), name);
    return found == LayerNames().end() ? -1 : int(found - LayerNames().begin());
}

std::string Layers::Name(int number) {
    return number >= 0 && size_t(number) < LayerNames().size() ? LayerNames()[size_t(number)] : "";
}

uint32_t Layers::Mask(std::initializer_list<std::string_view> names) {
    uint32_t mask = 0;
    for (auto name : names) mask |= Mask(Number(name));
    return mask;
}
