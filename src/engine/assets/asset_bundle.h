#pragma once
#include "engine/assets/asset_kind.h"
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <map>
#include <unordered_map>
#include <vector>

class AssetRequest;

// The assets in a file or a folder. They are found by name and kind. A name is the end of the path, case-insensitive,
// with or without the extension: "Cow", "Icons/Cow", "icons/cow.png". A missing or damaged asset is null.
//   auto cow = bundle->Load<Template>("Cow");
// An asset is read once, and kept until UnloadUnused finds that nothing else refers to it.
class AssetBundle : public Obj {
public:
    static Ref<AssetBundle> Open(const std::string& file); // throws if the file can't be read
    static Ref<AssetBundle> OpenFolder(const std::string& folder);
    AssetBundle(std::vector<std::string> paths, Fn<std::string(std::string path)> read);
    ~AssetBundle() override;

    const std::vector<std::string>& Paths() const { return paths_; } // in the bundle's order
    bool Contains(const std::string& name, const AssetKind& kind = TextAsset::Kind) const {
        return Find(name, kind) >= 0;
    }
    virtual Ref<Obj> Load(const std::string& name, const AssetKind& kind);
    Ref<AssetRequest> LoadAsync(const std::string& name, const AssetKind& kind);
    // Loads all assets of this kind in a folder and its subfolders. `folder` is the path from the bundle's root.
    std::vector<Ref<Obj>> LoadAll(const std::string& folder, const AssetKind& kind);
    template<class T> Ref<T> Load(const std::string& name) { return As<T>(Load(name, T::Kind)); }
    template<class T> Ref<AssetRequest> LoadAsync(const std::string& name) { return LoadAsync(name, T::Kind); }
    void Unload(); // closes the file; assets in use stay valid

    static void UnloadUnused(); // unloads unused assets of all bundles

    // Packs a folder into a bundle file. The files' dates don't affect the result.
    static void Pack(const std::string& folder, const std::string& file);

private:
    long Find(const std::string& name, const AssetKind& kind) const; // -1: not found
    Ref<Obj> LoadAt(size_t index, const AssetKind& kind);
    std::vector<std::string> paths_;
    std::unordered_multimap<std::string, size_t> byFileName_; // each name is listed with and without its extension
    Fn<std::string(std::string path)> read_;
    std::map<std::pair<size_t, const AssetKind*>, Ref<Obj>> loaded_;
};

// An asset being loaded. Assets load in the order of their requests, for a few milliseconds per frame.
class AssetRequest final : public Wait {
public:
    AssetRequest(Ref<AssetBundle> bundle, std::string name, const AssetKind& kind);
    bool Done() override { return !bundle_; }
    Ref<Obj> asset; // null while it loads, and if it is missing or damaged

private:
    friend struct AssetRequests;
    Ref<AssetBundle> bundle_;
    std::string name_;
    const AssetKind& kind_;
};
