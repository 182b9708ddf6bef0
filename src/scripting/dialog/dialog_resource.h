// A script that has been read, and the store of such.
#pragma once
#include "scripting/dialog/dialog_nodes.h"
#include <map>

namespace Zavivuvev {
// Shared by all who talk by this script.
class DialogResource final : public Obj {
public:
    DialogResource(std::string filename, Ref<RootNode> rootNode);
    const std::string Filename; // its key
    const Ref<RootNode> Root;

    const std::vector<Ref<InitializerNode>>& Initializers() const { return initializerNodes; }
    const std::vector<Ref<TriggerNode>>& Triggers() const { return triggerNodes; } // quests too; lowest priority first

private:
    std::vector<Ref<InitializerNode>> initializerNodes;
    std::vector<Ref<TriggerNode>> triggerNodes;
};

class DialogStorage : public Obj {
public:
    // Throws, and stores nothing, when the text can't be read or the key is taken.
    Ref<DialogResource> LoadFromString(std::string_view textData, const std::string& key);
    Ref<DialogResource> GetDialog(const std::string& key) const; // null, with a warning, when there is none
    bool Contains(const std::string& key) const { return resources.contains(key); }
    void Reset() { resources.clear(); }

private:
    std::map<std::string, Ref<DialogResource>> resources;
};
}
