/*
 * Sorts the top-level nodes of a parsed script into initializers and triggers once, at
 * construction, and keeps the finished resources in a map by key.
 */
#include "scripting/dialog/dialog_resource.h"
#include "foundation/log/debug.h"
#include "scripting/dialog/dialog_reader.h"
#include <algorithm>
#include <stdexcept>

namespace Zavivuvev {
DialogResource::DialogResource(std::string filename, Ref<RootNode> rootNode)
    : Filename(std::move(filename)), Root(std::move(rootNode)) {
    for (auto& node : Root->Children()) {
        if (auto initializer = As<InitializerNode>(node)) initializerNodes.push_back(initializer);
        // A trigger without a WaitNode is left out of Triggers(), though it stays in Root.
        if (auto trigger = As<TriggerNode>(node); trigger && trigger->WaitNode) triggerNodes.push_back(trigger);
    }
    // Stable, so equal priorities keep their script order: 2, 1, 2 becomes 1, first 2, second 2.
    std::ranges::stable_sort(triggerNodes, {}, [](auto& trigger) { return trigger->Priority; });
}

Ref<DialogResource> DialogStorage::LoadFromString(std::string_view textData, const std::string& key) {
    if (Contains(key)) throw std::invalid_argument("A dialog resource has this key already: " + key);
    // Read may throw, so it has to finish before the map is touched.
    auto resource = New<DialogResource>(key, DialogReader::Read(textData, key + ".xml"));
    resources[key] = resource;
    // Skips continuation bytes (10xxxxxx): "é" is C3 A9 and counts once.
    auto characters = std::ranges::count_if(textData, [](char byte) { return (byte & 0xC0) != 0x80; }); // in UTF-8
    Debug::Log(Debug::Quests, "[CCCCCC]    | {0} ({1:n0})[-]", key, int64_t(characters));
    return resource;
}

Ref<DialogResource> DialogStorage::GetDialog(const std::string& key) const {
    if (Contains(key)) return resources.at(key);
    Debug::LogWarning(Debug::Quests, "Cannot find dialog resource (@GetDialog): Key=" + key);
    return nullptr;
}
}
