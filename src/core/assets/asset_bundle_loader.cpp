/*
 * Decides which asset bundles the game uses, fetches them, and finds assets in them. A list is
 * parsed into refs in MetaAssetBundleRefs, SwitchToDownloadMode moves these to AssetBundleRefs,
 * and DownloadAssetBundles loads them one after another. The functions that look up assets search
 * AssetBundleRefs, and the Load functions fall back to built-in assets. Separately,
 * DownloadBlueprints fetches single data files that replace those in the blueprint bundle. The
 * routines share `state` and `result`, so they must run one at a time, and the caller should read
 * both before starting the next.
 */
#include "core/assets/asset_bundle_loader.h"
#include "core/assets/asset_bundle_info.h"
#include "core/assets/asset_bundle_ref.h"
#include "core/assets/blueprints_patch.h"
#include "core/config/game_config.h"
#include "core/resources/engine_util.h"
#include "engine/app/application.h"
#include "engine/assets/assets.h"
#include "engine/assets/bundle_cache.h"
#include "engine/object/scene.h"
#include "engine/web/web_request.h"
#include "foundation/log/log_channels.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <ranges>

AssetBundleLoader::AssetBundleLoader()
    : assetUrl(New<AssetBundleUrl>()), builtInUrl(New<AssetBundleUrl>()), builtInBlueprintsUrl(New<BlueprintsUrl>()) {}

void AssetBundleLoader::Awake() {
    Component::Awake();
    Scene::KeepThroughLoads(object);
    // Without asset bundles there is nothing to load, so the loader counts as ready from the
    // start. IsFullAssetsLoaded makes the same exception.
    if (!GameConfig::Build->UseAssetBundle()) state = LoaderStates::AssetBundle_Ready;
    AssetBundlePath = Application::DataFolder() + "/AssetBundles";
    BlueprintsPath = Application::DataFolder() + "/Blueprints";
    builtInUrl->AddUrl(GameConfig::Build->PackageFolder);
    builtInBlueprintsUrl->AddUrl(GameConfig::Build->PackageFolder);
}

void AssetBundleLoader::SetAssetBundleUrls(std::vector<std::string> addrs) {
    LCon::Log("[assetbundle] SetAssetBundleUrls : {0}", nlohmann::json(addrs).dump());
    assetUrl->SetUrls(addrs);
}

void AssetBundleLoader::SetBlueprintsUrls(std::vector<std::string> addrs) {
    LCon::Log("[blueprints] SetBlueprintsUrls : {0}", nlohmann::json(addrs).dump());
    blueprintsUrl->SetUrls(addrs);
}

// ---- downloading lists

template<class F> static Ref<SystemResult> Attempt(std::string source, SystemResultCode failure, F f) {
    try {
        f();
        return SystemResult::Success();
    } catch (const std::exception& e) {
        LCon::LogError("[assetbundle] {0} : {1}", source, e.what());
        // std::current_exception() must be called inside the handler; after it, the exception
        // would no longer be available.
        return SystemResult::New(source, failure)->SetLog(e.what())->SetException(std::current_exception());
    }
}

// Downloads a text and hands it to `read`, up to `tries` times. A text that `read` rejects by
// throwing counts as a failed try, just like a network error or an empty response, so a broken
// list on one server leads to a try at the next address. Afterwards `result` holds the outcome of
// the last try.
Routine AssetBundleLoader::DownloadList(
    Ref<Url> url, std::string file, int tries, DownloadFailureCodes codes, Reader read) {
    url->SetRetryDelayTimeInSec(GameConfig::AssetBundleSettings::DownloadRetryDelay);
    for (; tries; --tries) {
        auto request = WebRequest::Get(url->GetUrl() + file);
        request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
        LCon::Log("[assetbundle] Download : {0}", request->url);
        YIELD(request);
        if (request->Failed())
            result = DownloadFailure(request->url, request->status, request->error, codes);
        else if (request->response.empty())
            result = SystemResult::New(request->url, codes.exception)->SetLog("Empty text");
        else
            result = Attempt(request->url, codes.exception, [&] { read(request->response); });
        if (Succeeded()) co_return;
        // Each failure moves on to another address before the wait. This also happens after the
        // last try, so the next download from this Url starts with the other address, and the
        // caller learns of the failure only after the delay.
        url->SelectAlternativeUrl();
        YIELD(WaitForSeconds(url->GetRetryDelayTimeInSec()));
    }
}

void AssetBundleLoader::SetStateByResult(LoaderStates ready, LoaderStates failed) {
    state = Succeeded() ? ready : failed;
}

// ---- the list of bundles

static constexpr int MetaTries = 1 + GameConfig::AssetBundleSettings::DownloadRetryCount;

// Reads the list from the package folder without waiting for anything; the co_return at the end is
// what makes this function a coroutine.
Routine AssetBundleLoader::LoadMetaFileFromStreammingAssets(std::string file, bool) {
    LCon::Log("===== Download meta file from StreammingAssets =====");
    state = LoaderStates::Meta_Loading;
    std::string path = builtInUrl->GetUrl() + file;
    result = Attempt(path, SystemResultCode::Meta_Exception, [&] { ProcessMetaData(builtInUrl, FileResource(path)); });
    SetStateByResult(LoaderStates::Meta_Ready, LoaderStates::Meta_Failed);
    co_return;
}

Routine AssetBundleLoader::DownloadMetaFile(std::string file) {
    LCon::Log("===== Download meta file =====");
    state = LoaderStates::Meta_Loading;
    YIELD(DownloadList(assetUrl, file, MetaTries, DownloadFailureCodes::Meta,
        [SELF](std::string text) { ProcessMetaData(assetUrl, text); }));
    SetStateByResult(LoaderStates::Meta_Ready, LoaderStates::Meta_Failed);
}

// The application's own list is read first, and if that fails, nothing is downloaded. Its text is
// copied into the reader because the reader runs later, and possibly again for each retry.
Routine AssetBundleLoader::DownloadMetaFileForMixedOtaMode(std::string file, bool) {
    state = LoaderStates::Meta_Loading;
    std::string path = builtInUrl->GetUrl() + file, builtIn;
    LCon::Log("[assetbundle] DownloadMetaFileForMixedOtaMode builinMetaPath : {0}", path);
    result = Attempt(path, SystemResultCode::Meta_Exception, [&] { builtIn = FileResource(path); });
    if (Succeeded())
        YIELD(DownloadList(assetUrl, file, MetaTries, DownloadFailureCodes::Meta,
            [SELF, builtIn](std::string text) { ProcessMetaDataForMixedOtaMode(builtIn, text); }));
    SetStateByResult(LoaderStates::Meta_Ready, LoaderStates::Meta_Failed);
}

// Gives each kind a block of 1000 keys: kind 2 has 2001 for its bundle without a number and 2004
// for number 3. Numbers -1 and 0 share a key, so either finds the same bundle. Numbers must stay
// below 1000, since 1000 would give 3001, the first key of kind 3.
static int GetAssetBundleIndex(E_BUNDLE_TYPE bundleType, int bundleNumber) {
    return int(bundleType) * 1000 + std::max(bundleNumber, 0) + 1;
}

static bool UsesNumberedBundles() {
    using enum GameConfig::AssetBundleSource;
    auto source = GameConfig::Build->AssetBundleSrc();
    return source != WWW_For_BuiltInAssets && source != StreamingAssets_For_BuiltInAssets;
}

// Builds the new list completely before storing it, so if makeRef throws, the previous list and
// its total size remain. Files whose names aren't recognized are skipped, and so are numbered
// bundles if the build's source doesn't use them.
template<class F> void AssetBundleLoader::SetBundleList(const AssetBundleMeta& meta, F makeRef) {
    Refs refs;
    int64_t size = 0;
    for (auto& info : meta.AssetBundles) {
        E_BUNDLE_TYPE type;
        int number;
        if (!RecognizeAssetBundleTypeAndNumber(info.assetBundleName, type, number)) continue;
        if (number >= 0 && !UsesNumberedBundles()) continue;
        Ref<IAssetBundleRef> ref = makeRef(info, type);
        size += ref->Size;
        refs[GetAssetBundleIndex(type, number)] = ref;
    }
    MetaAssetBundleRefs = refs;
    totalDownloadSize = size;
}

// Chooses where a bundle comes from. Comparing with builtInUrl tells the application's own bundles
// from those on a server, so callers must pass that very object for built-in bundles. Of the
// built-in ones, those for builds with LZ4 compression also get AssetBundlePath, the folder for
// unpacked bundles.
Ref<IAssetBundleRef> AssetBundleLoader::MakeRef(
    Ref<AssetBundleUrl> url, const std::string& versionPath, const AssetBundleInfo& info) {
    std::string name = info.GetBundleName();
    if (url != builtInUrl) return New<AssetBundleRef>(url, versionPath, name, info.hash, info.size);
    if (!GameConfig::Build->AssetBundleLZ4Compress())
        return New<AssetBundleRefSA>(url, versionPath, name, info.hash, info.size);
    return New<AssetBundleRefSALZ4>(AssetBundlePath, url, versionPath, name, info.hash, info.size);
}

void AssetBundleLoader::ProcessMetaData(Ref<AssetBundleUrl> url, const std::string& text) {
    auto meta = ParseAssetBundleMeta(text);
    SetBundleList(meta, [&](const AssetBundleInfo& info, E_BUNDLE_TYPE) { return MakeRef(url, meta.Path, info); });
    CurrentUrl = url->GetUrl();
    CurrentABPath = meta.Path;
}

// The server's list decides which bundles exist; a bundle that is only in the application's list
// is left out. For each entry this picks the application's copy or the server's.
void AssetBundleLoader::ProcessMetaDataForMixedOtaMode(const std::string& buildInMeta, const std::string& otaMeta) {
    auto builtIn = ParseAssetBundleMeta(buildInMeta), ota = ParseAssetBundleMeta(otaMeta);
    SetBundleList(ota, [&](const AssetBundleInfo& info, E_BUNDLE_TYPE type) {
        auto own = std::ranges::find(builtIn.AssetBundles, info.assetBundleName, &AssetBundleInfo::assetBundleName);
        // The application's record stores the server's hash separately in otaHash, and that is the
        // one to compare. If otaHash is "a1" and the server lists "a1", the copy in the
        // application is current; if the server lists "b2", the bundle comes from the server.
        bool same = own != builtIn.AssetBundles.end() && GameConfig::AssetBundle->BuiltInAssetCompressedAsLZ4 &&
                    own->otaHash == info.hash;
        bool patched = own != builtIn.AssetBundles.end() && type == E_BUNDLE_TYPE::BlueprintData &&
                       GameConfig::CurrentSetting->BlueprintsPatchEnabled; // DownloadBlueprints gets the patched files
        // A built-in bundle is described by the application's own record, because its hash and
        // size can differ from those of the server's file.
        return same || patched ? MakeRef(builtInUrl, builtIn.Path, *own) : MakeRef(assetUrl, ota.Path, info);
    });
}

// A lazy view that refers to `refs` without copying it, so `refs` must outlive it. IsCaching is
// asked anew on every pass.
static auto BundlesToDownload(const std::map<int, Ref<IAssetBundleRef>>& refs) {
    return refs | std::views::values | std::views::filter([](auto& ref) { return !ref->IsCaching(); });
}

static int64_t SizeToDownload(const std::map<int, Ref<IAssetBundleRef>>& refs) {
    int64_t size = 0;
    for (auto& ref : BundlesToDownload(refs)) size += ref->Size;
    return size;
}

// This and GetTotalDownloadableSize look at the new list, not at the bundles in use. Ask them
// before SwitchToDownloadMode, which empties that list.
bool AssetBundleLoader::HasToDownloadNewAssetBundle() const { return !BundlesToDownload(MetaAssetBundleRefs).empty(); }

int64_t AssetBundleLoader::GetTotalDownloadableSize() const { return SizeToDownload(MetaAssetBundleRefs); }

// ---- the bundles in use

void AssetBundleLoader::SwitchToDownloadMode() {
    // Unloads the old bundles while their refs are still at hand, since the next line replaces
    // them. It also leaves the new list empty, so a second call without loading a list again would
    // leave the game with no bundles.
    UnloadAllAssetBundles();
    AssetBundleRefs = std::exchange(MetaAssetBundleRefs, {});
}

void AssetBundleLoader::UnloadAllAssetBundles() {
    // The refs stay in the map, so the bundles remain known and keep their keys.
    for (auto& ref : AssetBundleRefs | std::views::values) ref->Unload();
}

bool AssetBundleLoader::IsFullAssetsLoaded() const {
    return !GameConfig::Build->UseAssetBundle() ||
           (CurrentAssetBuildType >= AssetBundleBuildType::BuiltIn_Full && bundleLoadingDone);
}

// Loads the bundles in use in the order of their keys, so by kind and then by number. The first
// failure ends the loop; bundles loaded before it stay loaded, but bundleLoadingDone remains
// false. If there is nothing to load, the result is success.
Routine AssetBundleLoader::DownloadAssetBundles(AssetBundleBuildType assetBuildType, ProgressHandler progressHandler) {
    CurrentAssetBuildType = assetBuildType;
    state = LoaderStates::AssetBundle_Loading;
    result = SystemResult::Success();
    bundleLoadingDone = false;
    AssetProgress now{
        .bundleCount = int32_t(AssetBundleRefs.size()), .needDownloadSize = SizeToDownload(AssetBundleRefs)};
    LCon::Log("===== Download asset bundles =====");
    LCon::Log("Need Download Size : {0}", EngineUtil::GetMemory(now.needDownloadSize));
    // Iterates over a copy, because other code can run during YIELD and replace AssetBundleRefs,
    // which would invalidate the iterators.
    for (auto [key, ref] : Refs(AssetBundleRefs)) {
        if (ref->IsDone) continue;
        now.size = ref->Size;
        // Noted before loading, because it has to tell whether this bundle still needed a download
        // when its turn came. The sums below rely on that.
        now.isCaching = ref->IsCaching();
        // The callback holds its own copies of `now` and `ref`, and changes only the progress in a
        // further copy.
        YIELD(ref->Load([=](float progress) {
            auto then = now;
            then.progress = progress;
            progressHandler->Do(ref->BundleName, then);
        }));
        result = ref->Result;
        if (!Succeeded()) break;
        // Example: a cached bundle of 10 bytes and then a missing one of 30 give needDownloadSize
        // 30. After the first, totalDownloadedSize is 10 and needDownloadedSize 0; after the
        // second, they are 40 and 30.
        now.totalDownloadedSize += ref->Size;
        if (!now.isCaching) now.needDownloadedSize += ref->Size;
    }
    bundleLoadingDone = Succeeded();
    SetStateByResult(LoaderStates::AssetBundle_Ready, LoaderStates::AssetBundle_Failed);
    if (bundleLoadingDone)
        LCon::Log("====== All asset bundles are ready ======");
    else
        LCon::LogWarning("====== Loading asset bundle failed ======");
    constexpr int secondsOfADay = 86400;
    // The setting is in seconds and is converted to days here: 172800 becomes 2. This runs after a
    // failure too.
    BundleCache::DeleteUnused(GameConfig::AssetBundleSettings::CacheExpirationDelay / secondsOfADay);
}

// ---- updates of the game's data

Routine AssetBundleLoader::DownloadBlueprints(std::string file) {
    state = LoaderStates::Blueprints_Loading;
    result = SystemResult::Success();
    if (GameConfig::CurrentSetting->BlueprintsPatchEnabled) {
        BlueprintsPatch builtIn, ota;
        std::string path = builtInBlueprintsUrl->GetUrl() + file;
        LCon::Log("[blueprints] DownloadBlueprints buildInBytesPath : {0}", path);
        result = Attempt(
            path, SystemResultCode::Blueprints_Exception, [&] { builtIn = ParseBlueprintsPatch(FileResource(path)); });
        if (Succeeded())
            YIELD(DownloadList(blueprintsUrl, file, 1, DownloadFailureCodes::Blueprints,
                [&ota](std::string text) { ota = ParseBlueprintsPatch(text); }));
        if (Succeeded()) YIELD(ProcessBlueprints(builtIn, ota));
    } else
        BlueprintsExternals.clear();
    SetStateByResult(LoaderStates::Blueprints_Ready, LoaderStates::Blueprints_Failed);
}

// Goes through the server's files. One that the application has in the same version is read from
// the bundle; any other becomes external and is downloaded unless a copy of that version is
// already there. If a download fails, BlueprintsExternals holds just the files handled before it.
Routine AssetBundleLoader::ProcessBlueprints(BlueprintsPatch builtIn, BlueprintsPatch ota) {
    auto local = DataManager::Instance().Local;
    BlueprintsExternals.clear();
    for (auto& [file, version] : ota.Files) {
        if (builtIn.Has(file, version)) continue;
        LCon::Log("[blueprints] this file use external blueprints : {0} ", file);
        // Example: the application has version 1 of a file and the server has 2. The first run
        // downloads it and records 2; the next finds 2 recorded and the file in place, and merely
        // lists it as external. The check for the file matters because it can be deleted while its
        // record stays.
        if (local->GetBlueprintsMD5(file) != version || !std::filesystem::exists(BlueprintsPath + "/" + file)) {
            YIELD(DownloadBlueprintsFile(ota, file));
            if (!Succeeded()) co_return;
            // Recorded only once the file has been stored; the other way round, a failed download
            // would look finished on the next run. Saving after each file keeps the progress if a
            // later one fails.
            local->SetBlueprintsMD5(file, version);
            local->Save();
        }
        BlueprintsExternals.push_back(file);
    }
}

Routine AssetBundleLoader::DownloadBlueprintsFile(BlueprintsPatch ota, std::string file) {
    auto request = WebRequest::Get(blueprintsUrl->GetUrl() + ota.Path + "/" + file);
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSecForDownloadAssets);
    LCon::Log("[blueprints] download blueprints file : {0}  compress : {1}", request->url, ota.Compress);
    YIELD(request);
    if (request->Failed()) {
        LCon::LogError("[blueprints] download blueprints file {0} is error : {1}", request->url, request->error);
        result = SystemResult::New(request->url, SystemResultCode::Blueprints_Exception)->SetLog("Dwonload error");
    } else
        result = Attempt(request->url, SystemResultCode::Blueprints_Exception,
            [&] { ota.Save(file, request->response, BlueprintsPath); });
}

// The recorded versions stay, but ProcessBlueprints also checks that the files exist, so it
// downloads them again. The error code keeps remove from throwing.
void AssetBundleLoader::DeleteBlueprintsExternals() {
    std::error_code ignored;
    for (auto& file : BlueprintsExternals) std::filesystem::remove(BlueprintsPath + "/" + file, ignored);
}

// Without a loaded blueprint bundle, the data comes from the program itself and the external files
// aren't consulted.
ResourceReader AssetBundleLoader::GetBlueprintsReader() const {
    auto bundle = FindBundle(E_BUNDLE_TYPE::BlueprintData, -1);
    if (!bundle) return EngineBinaryResourceInApp;
    return EngineBinaryResourceInAssetBundle(bundle, BlueprintsExternals, BlueprintsPath);
}

// ---- assets

Ref<AssetBundle> AssetBundleLoader::FindBundle(E_BUNDLE_TYPE bundleType, int bundleNumber) const {
    auto ref = AssetBundleRefs.find(GetAssetBundleIndex(bundleType, bundleNumber));
    // Null has two causes: the bundle isn't in use, or its ref has no loaded bundle at the moment.
    return ref == AssetBundleRefs.end() ? nullptr : ref->second->AssetBundle;
}

// Returns the path within the bundle. It doesn't need an extension, because bundles know the extensions of each kind of
// asset.
static std::string GetAssetBundleResourceName(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName) {
    // Number 3 of Furniture gives "Assets/Abs/Furniture_003/" and then the name. Numbers below 1
    // get no suffix, in line with GetAssetBundleIndex, which treats 0 and -1 alike.
    std::string number = bundleNumber < 1 ? "" : Format("_{0:000}", bundleNumber);
    return "Assets/Abs/" + Name(bundleType) + number + "/" + resourceName;
}

// Tries the full path within the bundle first and then the name as given, so callers may pass
// either. The fallback to the built-in assets isn't checked for the asset, so loading from the
// returned place can still yield null.
AssetBundleLoader::Place AssetBundleLoader::Find(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) const {
    if (auto bundle = FindBundle(bundleType, bundleNumber))
        for (auto& name : {GetAssetBundleResourceName(bundleType, bundleNumber, resourceName), resourceName})
            if (bundle->Contains(name, kind)) return {bundle, name};
    return {Assets::BuiltIn(), resourceName};
}

int AssetBundleLoader::GetBundleNumber(E_BUNDLE_TYPE bundleType, const std::string& resourceName) const {
    // Counts up from -1 and stops at the first number without a bundle, so a kind's numbers must
    // have no gaps: with 1, 2 and 4, bundle 4 is never searched. There must also be a bundle with
    // number 0 or none, since the search begins there.
    for (int number = -1; AssetBundleRefs.contains(GetAssetBundleIndex(bundleType, number)); ++number)
        if (Contains(bundleType, number, resourceName)) return number;
    return InvalidBundleNumber;
}

bool AssetBundleLoader::Contains(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) const {
    auto bundle = FindBundle(bundleType, bundleNumber);
    // Looks for the name exactly as given, whereas Find also tries it with the folder of the
    // bundle's kind in front.
    return bundle && bundle->Contains(resourceName, kind);
}

Ref<Obj> AssetBundleLoader::Load(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) {
    auto [bundle, name] = Find(bundleType, bundleNumber, resourceName, kind);
    auto asset = bundle->Load(name, kind);
    if (!asset) DCon::LogWarning("couldn't find asset : {0} bundle#={1}", resourceName, bundleNumber);
    return asset;
}

Ref<AssetRequest> AssetBundleLoader::LoadAsync(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) {
    auto [bundle, name] = Find(bundleType, bundleNumber, resourceName, kind);
    return bundle->LoadAsync(name, kind);
}

std::vector<Ref<Obj>> AssetBundleLoader::LoadAll(
    E_BUNDLE_TYPE bundleType, const std::string& resourcePath, const AssetKind& kind) {
    std::vector<Ref<Obj>> assets;
    // Searches just the kind's bundle without a number. The built-in assets are used only if that
    // yields nothing; the two sets are never mixed.
    if (auto bundle = FindBundle(bundleType, -1))
        assets = bundle->LoadAll(GetAssetBundleResourceName(bundleType, -1, resourcePath), kind);
    if (assets.empty()) assets = Assets::BuiltIn()->LoadAll(resourcePath, kind);
    if (assets.empty()) DCon::LogError("couldn't find asset : " + resourcePath);
    return assets;
}

// Unloads the whole bundle but keeps its ref, so the bundle stays in the list of those in use.
void AssetBundleLoader::UnloadAll(E_BUNDLE_TYPE bundleType, int bundleNumber) {
    auto ref = AssetBundleRefs.find(GetAssetBundleIndex(bundleType, bundleNumber));
    if (ref != AssetBundleRefs.end()) ref->second->Unload();
}
