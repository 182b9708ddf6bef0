/*
 * Loads the interface texts from a text asset into a map by ID, from which both lookups are
 * answered. Each line holds an ID, white space and the text, which may contain spaces.
 */
#include "state/blueprint_storage.h"
#include "engine/assets/assets.h"
#include <map>
#include <sstream>

namespace {
struct UIStrings final : Obj { // TODO the table of the player's language
    std::map<std::string, std::string, std::less<>> byId;

    UIStrings() {
        std::istringstream lines(Assets::Read("texts/ui.txt").value());
        // If an ID occurs twice, the later line wins.
        for (std::string id, text; lines >> id >> std::ws && std::getline(lines, text);) byId[id] = text;
    }
};

PerGame<UIStrings> strings;
}

bool BlueprintStorage::HasUIString(std::string_view id) { return strings->byId.contains(id); }

std::string BlueprintStorage::GetUIString(const std::string& id) {
    auto it = strings->byId.find(id);
    return it == strings->byId.end() ? id : it->second;
}
