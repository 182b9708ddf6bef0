// Parsed scripts, and the storage where characters look them up.
#pragma once
#include "scripting/dialog/dialog_nodes.h"
#include <map>

namespace Zavivuvev {
// A script, shared by all characters that use it.
class DialogResource final : public Obj {
public:
    DialogResource(std::string filename, Ref<RootNode> rootNode);
    const std::string Filename; // also its key in DialogStorage
    const Ref<RootNode> Root;

    const std::vector<Ref<InitializerNode>>& Initializers() const { return initializerNodes; }
    // Includes QuestNodes. The lowest priority comes first.
    const std::vector<Ref<TriggerNode>>& Triggers() const { return triggerNodes; }

private:
    std::vector<Ref<InitializerNode>> initializerNodes;
    std::vector<Ref<TriggerNode>> triggerNodes;
};

class DialogStorage : public Obj {
public:
    // Reads and stores a script. Throws, and stores nothing, if the text can't be parsed or the key is taken.
    Ref<DialogResource> LoadFromString(std::string_view textData, const std::string& key);
    Ref<DialogResource> GetDialog(const std::string& key) const; // if there is none, logs a warning and returns null
    bool Contains(const std::string& key) const { return resources.contains(key); }
    void Reset() { resources.clear(); }

private:
    std::map<std::string, Ref<DialogResource>> resources;
};
}
