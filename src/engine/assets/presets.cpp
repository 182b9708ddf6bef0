/*
 * Finds preset files and resolves `like` between their entries.
 */
#include "engine/assets/presets.h"
#include "engine/assets/assets.h"
#include <algorithm>
#include <stdexcept>

std::vector<SettingsLine> WithInherited(std::vector<SettingsLine> entries) {
    for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
        std::string like;
        entry->Read("like", like);
        if (like.empty()) continue;
        // Searches only the entries above, which are already complete. So if C is like B and B is
        // like A, C also gets A's settings, and no cycle can arise.
        auto other = std::ranges::find(entries.begin(), entry, like, &SettingsLine::name);
        if (other == entry) entry->Fail("there is no preset " + like + " above it");
        entry->Inherit(*other);
    }
    return entries;
}

std::string FileOfPresets(const std::string& name) {
    auto file = Assets::Find("presets", name);
    if (!file) throw std::runtime_error("no presets " + name);
    return *file;
}
