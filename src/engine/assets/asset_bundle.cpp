/*
 * Finds assets by the ends of their paths, reads them through the function that the bundle was
 * created with, and caches the results. The constructor indexes the paths by lower-case file name;
 * Find takes its candidates from this index, and LoadAt reads and caches. Asynchronous requests
 * wait in a queue, which holds on to their bundles and calls the same Load on later frames. The
 * bundles register themselves in a shared list, through which UnloadUnused reaches their caches.
 */
#include "engine/assets/asset_bundle.h"
#include "engine/assets/files.h"
#include "engine/assets/zip_file.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/rx/stream.h"
#include <algorithm>
#include <chrono>
#include <deque>

const AssetKind TextAsset::Kind{
    {}, [](const std::string& bytes, std::string name) -> Ref<Obj> { return New<TextAsset>(name, bytes); }};

namespace {
std::string Lower(std::string s) {
    for (char& c : s)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return s;
}

// Without a slash, rfind gives npos, and npos + 1 is 0, so the whole path is returned.
std::string FileName(const std::string& path) { return path.substr(path.rfind('/') + 1); }

std::string Extension(const std::string& path) { // such as ".png"
    std::string name = FileName(path);
    // Without a dot, min turns npos into the name's size, which gives an empty extension.
    return name.substr(std::min(name.rfind('.'), name.size()));
}

std::string WithoutExtension(const std::string& path) { return path.substr(0, path.size() - Extension(path).size()); }

bool IsOfKind(const std::string& path, const AssetKind& kind) {
    return kind.read && (kind.extensions.empty() || std::ranges::count(kind.extensions, Extension(path)));
}

// The match must begin at a folder boundary: "cow" fits "icons/cow", but not "icons/snowcow".
bool EndsWithPath(std::string_view path, std::string_view end) {
    return path.ends_with(end) && (path.size() == end.size() || path[path.size() - end.size() - 1] == '/');
}

struct OpenBundles final : Obj {
    std::vector<AssetBundle*> all;
};

PerGame<OpenBundles> bundles;
}

Ref<AssetBundle> AssetBundle::Open(const std::string& file) {
    ZipFile zip(file);
    return New<AssetBundle>(zip.Names(), [zip](std::string path) { return zip.Read(path); });
}

Ref<AssetBundle> AssetBundle::OpenFolder(const std::string& folder) {
    return New<AssetBundle>(
        FilesBelow(folder), [folder](std::string path) { return ReadFile(folder + "/" + path).value(); });
}

AssetBundle::AssetBundle(std::vector<std::string> paths, Fn<std::string(std::string path)> read)
    : paths_(std::move(paths)), read_(std::move(read)) {
    for (size_t i = 0; i < paths_.size(); ++i) {
        std::string name = Lower(FileName(paths_[i]));
        byFileName_.emplace(name, i);
        // "Icons/Cow.png" is listed as "cow.png" and "cow". A name without an extension is listed
        // once, or Find would see it twice.
        if (!Extension(name).empty()) byFileName_.emplace(WithoutExtension(name), i);
    }
    bundles->all.push_back(this);
}

AssetBundle::~AssetBundle() {
    if (bundles) std::erase(bundles->all, this);
}

// An exact path wins over one that only ends with the name. Otherwise the lowest index wins,
// because equal_range doesn't follow the bundle's order. With "a/Cow.png" at 0 and "Cow.png" at 1,
// "cow" gives 1.
long AssetBundle::Find(const std::string& name, const AssetKind& kind) const {
    std::string wanted = Lower(name);
    long found = -1;
    auto [begin, end] = byFileName_.equal_range(FileName(wanted));
    for (auto it = begin; it != end; ++it) {
        auto index = long(it->second);
        std::string path = Lower(paths_[it->second]), plain = WithoutExtension(path);
        if (!IsOfKind(path, kind) || !(EndsWithPath(path, wanted) || EndsWithPath(plain, wanted))) continue;
        if (path == wanted || plain == wanted) return index;
        if (found < 0 || index < found) found = index;
    }
    return found;
}

Ref<Obj> AssetBundle::LoadAt(size_t index, const AssetKind& kind) {
    // The kind is part of the key, because the same file can be loaded as different kinds. A
    // failed read leaves a null entry, so the next call tries again. Entries that are added to the
    // map meanwhile don't invalidate this reference.
    auto& asset = loaded_[{index, &kind}];
    const std::string& path = paths_[index];
    if (!asset) Guard(path.c_str(), [&] { asset = kind.read(read_(path), WithoutExtension(FileName(path))); });
    return asset;
}

Ref<Obj> AssetBundle::Load(const std::string& name, const AssetKind& kind) {
    long index = Find(name, kind);
    return index < 0 ? nullptr : LoadAt(size_t(index), kind);
}

std::vector<Ref<Obj>> AssetBundle::LoadAll(const std::string& folder, const AssetKind& kind) {
    std::vector<Ref<Obj>> assets;
    for (size_t i = 0; i < paths_.size(); ++i)
        if (Lower(paths_[i]).starts_with(Lower(folder) + "/") && IsOfKind(paths_[i], kind))
            if (auto asset = LoadAt(i, kind)) assets.push_back(asset);
    return assets;
}

// With the paths and the index empty, later searches find nothing, so the null `read_` isn't
// called.
void AssetBundle::Unload() {
    paths_.clear();
    byFileName_.clear();
    loaded_.clear();
    read_ = nullptr;
}

void AssetBundle::UnloadUnused() {
    if (!bundles) return;
    // One reference means that only the cache holds the asset. Null entries from failed loads go
    // too. An asset that was held by another one removed here may stay until the next call.
    for (AssetBundle* bundle : bundles->all)
        std::erase_if(bundle->loaded_, [](auto& asset) { return !asset.second || asset.second->Refs() == 1; });
}

void AssetBundle::Pack(const std::string& folder, const std::string& file) {
    constexpr std::time_t NoDate = 315532800; // 1980: the earliest date that a zip file can store
    std::vector<ZipFile::Entry> entries;
    for (auto& path : FilesBelow(folder)) entries.push_back({path, folder + "/" + path, NoDate});
    ZipFile::Make(file, entries, 0); // uncompressed, which loads faster; images and sounds wouldn't shrink anyway
}

// Loads requested assets in the order of the requests, for a few milliseconds per frame.
struct AssetRequests final : Obj {
    void Run() {
        auto start = std::chrono::steady_clock::now();
        // The time is checked only between assets, so a single slow one can exceed the 4
        // milliseconds.
        while (!waiting.empty() && std::chrono::steady_clock::now() - start < std::chrono::milliseconds(4)) {
            Ref<AssetRequest> next = std::move(waiting.front());
            waiting.pop_front();
            // Clearing `bundle_` makes Done() true, even if the asset is then skipped or fails to
            // load. The local reference keeps the bundle alive during the load.
            auto bundle = std::exchange(next->bundle_, nullptr);
            // Skips the asset if nobody is waiting for it any more.
            if (next->Refs() > 1) next->asset = bundle->Load(next->name_, next->kind_);
        }
    }

    std::deque<Ref<AssetRequest>> waiting;
    Ref<Disposable> everyFrame = EveryFrame().Subscribe(nullptr, [this](int) { Run(); });
};

static PerGame<AssetRequests> requests;

AssetRequest::AssetRequest(Ref<AssetBundle> bundle, std::string name, const AssetKind& kind)
    : bundle_(std::move(bundle)), name_(std::move(name)), kind_(kind) {}

Ref<AssetRequest> AssetBundle::LoadAsync(const std::string& name, const AssetKind& kind) {
    auto request = New<AssetRequest>(Ref(this), name, kind);
    requests->waiting.push_back(request);
    return request;
}
