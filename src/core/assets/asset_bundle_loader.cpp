#include "core/assets/asset_bundle_loader.h"
#include "core/assets/asset_bundle_info.h"
#include "core/assets/asset_bundle_ref.h"
#include "engine/app/application.h"
#include "engine/assets/assets.h"
#include "engine/assets/bundle_cache.h"
#include "engine/object/scene.h"
#include "engine/web/web_request.h"
#include "platform/console/log_channels.h"
#include "state/data_manager.h"
#include "state/game_config.h"
#include "state/player_local_data.h"
#include <algorithm>
#include <filesystem>
#include <ranges>

AssetBundleLoader::AssetBundleLoader()
    : assetUrl(New<AssetBundleUrl>()), builtInUrl(New<AssetBundleUrl>()), builtInBlueprintsUrl(New<BlueprintsUrl>()) {}

void AssetBundleLoader::Awake() {
    Component::Awake();
    Scene::Keep(object);
    if (!GameConfig::Build->UseAssetBundle()) state = LoaderStates::AssetBundle_Ready;
    AssetBundlePath = Application::DataFolder() + "/AssetBundles";
    BlueprintsPath = Application::DataFolder() + "/Blueprints";
    builtInUrl->AddUrl(GameConfig::Build->PackageFolder);
    builtInBlueprintsUrl->AddUrl(GameConfig::Build->PackageFolder);
}

void AssetBundleLoader::SetAssetBundleUrls(std::vector<std::string> addrs) { assetUrl->SetUrls(addrs); }

void AssetBundleLoader::SetBlueprintsUrls(std::vector<std::string> addrs) { blueprintsUrl->SetUrls(addrs); }

// ---- lists

template<class F> static Ref<SystemResult> Attempt(std::string source, SystemResultCode failure, F f) {
    try {
        f();
        return SystemResult::Success();
    } catch (const std::exception& e) {
        LCon::LogError("[assetbundle] {0} : {1}", source, e.what());
        return SystemResult::New(source, failure)->SetLog(e.what());
    }
}

Routine AssetBundleLoader::DownloadList(
    Ref<Url> url, std::string file, int tries, DownloadFailures codes, Reader read) {
    url->SetRetryDelayTimeInSec(GameConfig::AssetBundleSettings::DownloadRetryDelay);
    for (; tries; --tries) {
        auto request = WebRequest::Get(url->GetUrl() + file);
        request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
        LCon::Log("[assetbundle] Download : {0}", request->url);
        YIELD(request);
        result = request->Failed() ? DownloadFailure(request->url, request->status, request->error, codes)
                                   : Attempt(request->url, codes.exception, [&] { read(request->answer); });
        if (Succeeded()) co_return;
        url->SelectAlternativeUrl();
        YIELD(WaitForSeconds(url->GetRetryDelayTimeInSec()));
    }
}

void AssetBundleLoader::Reach(LoaderStates ready, LoaderStates failed) { state = Succeeded() ? ready : failed; }

// ---- the list of the bundles

static constexpr int MetaTries = 1 + GameConfig::AssetBundleSettings::DownloadRetryCount;

Routine AssetBundleLoader::LoadMetaFileFromStreammingAssets(std::string file, bool) {
    state = LoaderStates::Meta_Loading;
    std::string path = builtInUrl->GetUrl() + file;
    result =
        Attempt(path, SystemResultCode::Meta_Exception, [&] { ProcessMetaData(builtInUrl, FromFileSystem(path)); });
    Reach(LoaderStates::Meta_Ready, LoaderStates::Meta_Failed);
    co_return;
}

Routine AssetBundleLoader::DownloadMetaFile(std::string file) {
    state = LoaderStates::Meta_Loading;
    YIELD(DownloadList(assetUrl, file, MetaTries, DownloadFailures::Meta,
        [SELF](std::string text) { ProcessMetaData(assetUrl, text); }));
    Reach(LoaderStates::Meta_Ready, LoaderStates::Meta_Failed);
}

Routine AssetBundleLoader::DownloadMetaFileForMixedOtaMode(std::string file, bool) {
    state = LoaderStates::Meta_Loading;
    std::string path = builtInUrl->GetUrl() + file, builtIn;
    result = Attempt(path, SystemResultCode::Meta_Exception, [&] { builtIn = FromFileSystem(path); });
    if (Succeeded())
        YIELD(DownloadList(assetUrl, file, MetaTries, DownloadFailures::Meta,
            [SELF, builtIn](std::string text) { ProcessMetaDataForMixedOtaMode(builtIn, text); }));
    Reach(LoaderStates::Meta_Ready, LoaderStates::Meta_Failed);
}

static int GetAssetBundleIndex(E_BUNDLE_TYPE bundleType, int bundleNumber) {
    return int(bundleType) * 1000 + std::max(bundleNumber, 0) + 1;
}

static bool UsesNumberedBundles() {
    using enum GameConfig::AssetBundleSource;
    auto source = GameConfig::Build->AssetBundleSrc();
    return source != WWW_For_BuiltInAssets && source != StreamingAssets_For_BuiltInAssets;
}

template<class F> void AssetBundleLoader::TakeMeta(const AssetBundleMeta& meta, F makeRef) {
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
    TakeMeta(meta, [&](const AssetBundleInfo& info, E_BUNDLE_TYPE) { return MakeRef(url, meta.Path, info); });
    CurrentUrl = url->GetUrl();
    CurrentABPath = meta.Path;
}

void AssetBundleLoader::ProcessMetaDataForMixedOtaMode(const std::string& buildInMeta, const std::string& otaMeta) {
    auto builtIn = ParseAssetBundleMeta(buildInMeta), ota = ParseAssetBundleMeta(otaMeta);
    TakeMeta(ota, [&](const AssetBundleInfo& info, E_BUNDLE_TYPE type) {
        auto own = std::ranges::find(builtIn.AssetBundles, info.assetBundleName, &AssetBundleInfo::assetBundleName);
        bool same = own != builtIn.AssetBundles.end() && GameConfig::AssetBundle->BuiltInAssetCompressedAsLZ4 &&
                    own->otaHash == info.hash;
        bool patched = own != builtIn.AssetBundles.end() && type == E_BUNDLE_TYPE::BlueprintData &&
                       GameConfig::CurrentSetting->BlueprintsPatchEnabled; // its newer files come one by one
        return same || patched ? MakeRef(builtInUrl, builtIn.Path, *own) : MakeRef(assetUrl, ota.Path, info);
    });
}

static auto ToDownload(const std::map<int, Ref<IAssetBundleRef>>& refs) {
    return refs | std::views::values | std::views::filter([](auto& ref) { return !ref->IsCaching(); });
}

static int64_t SizeToDownload(const std::map<int, Ref<IAssetBundleRef>>& refs) {
    int64_t size = 0;
    for (auto& ref : ToDownload(refs)) size += ref->Size;
    return size;
}

bool AssetBundleLoader::HasToDownloadNewAssetBundle() const { return !ToDownload(MetaAssetBundleRefs).empty(); }

int64_t AssetBundleLoader::GetTotalDownloadableSize() const { return SizeToDownload(MetaAssetBundleRefs); }

// ---- the bundles in use

void AssetBundleLoader::SwitchToDownloadMode() {
    UnloadAllAssetBundles();
    AssetBundleRefs = std::exchange(MetaAssetBundleRefs, {});
}

void AssetBundleLoader::UnloadAllAssetBundles() {
    for (auto& ref : AssetBundleRefs | std::views::values) ref->Unload();
}

bool AssetBundleLoader::IsFullAssetsLoaded() const {
    return !GameConfig::Build->UseAssetBundle() ||
           (CurrentAssetBuildType >= AssetBundleBuildType::BuiltIn_Full && bundleLoadingDone);
}

Routine AssetBundleLoader::DownloadAssetBundles(AssetBundleBuildType assetBuildType, ProgressHandler progressHandler) {
    CurrentAssetBuildType = assetBuildType;
    state = LoaderStates::AssetBundle_Loading;
    result = SystemResult::Success();
    bundleLoadingDone = false;
    AssetProgress now{
        .bundleCount = int32_t(AssetBundleRefs.size()), .needDownloadSize = SizeToDownload(AssetBundleRefs)};
    LCon::Log("===== Download asset bundles =====  {0:0.00} MB", double(now.needDownloadSize) / (1 << 20));
    for (auto [key, ref] : Refs(AssetBundleRefs)) {
        if (ref->IsDone) continue;
        now.size = ref->Size;
        now.isCaching = ref->IsCaching();
        YIELD(ref->Load([=](float progress) {
            auto then = now;
            then.progress = progress;
            progressHandler->Do(ref->BundleName, then);
        }));
        result = ref->Result;
        if (!Succeeded()) break;
        now.totalDownloadedSize += ref->Size;
        if (!now.isCaching) now.needDownloadedSize += ref->Size;
    }
    bundleLoadingDone = Succeeded();
    Reach(LoaderStates::AssetBundle_Ready, LoaderStates::AssetBundle_Failed);
    LCon::Log("===== {0} =====", Name(state));
    constexpr int secondsOfADay = 86400;
    BundleCache::DropUnused(GameConfig::AssetBundleSettings::CacheExpirationDelay / secondsOfADay);
}

// ---- newer files of the game's data

Routine AssetBundleLoader::DownloadBlueprints(std::string file) {
    state = LoaderStates::Blueprints_Loading;
    result = SystemResult::Success();
    patch = {};
    if (GameConfig::CurrentSetting->BlueprintsPatchEnabled) {
        BlueprintsPatch builtIn;
        std::string path = builtInBlueprintsUrl->GetUrl() + file;
        result = Attempt(path, SystemResultCode::Blueprints_Exception,
            [&] { builtIn = ParseBlueprintsPatch(FromFileSystem(path)); });
        if (Succeeded())
            YIELD(DownloadList(blueprintsUrl, file, 1, DownloadFailures::Blueprints, [SELF, builtIn](std::string text) {
                patch = ParseBlueprintsPatch(text);
                std::erase_if(patch.Files, [&](auto& file) { return builtIn.Has(file.first, file.second); });
            }));
        if (Succeeded()) YIELD(ProcessBlueprints());
    }
    Reach(LoaderStates::Blueprints_Ready, LoaderStates::Blueprints_Failed);
}

Routine AssetBundleLoader::ProcessBlueprints() {
    auto local = DataManager::Instance().Local;
    for (auto [file, version] : BlueprintsPatch(patch).Files) {
        if (local->GetBlueprintsMD5(file) == version && std::filesystem::exists(BlueprintsPath + "/" + file)) continue;
        auto request = WebRequest::Get(blueprintsUrl->GetUrl() + patch.Path + "/" + file);
        request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSecForDownloadAssets);
        LCon::Log("[blueprints] download blueprints file : {0}", request->url);
        YIELD(request);
        result = Attempt(request->url, SystemResultCode::Blueprints_Exception, [&] {
            if (request->Failed()) throw std::runtime_error(request->error);
            patch.Save(file, request->answer, BlueprintsPath);
        });
        if (!Succeeded()) co_return;
        local->SetBlueprintsMD5(file, version);
        local->Save();
    }
}

ResourceReader AssetBundleLoader::GetBlueprintsReader() const {
    auto bundle = FindBundle(E_BUNDLE_TYPE::BlueprintData, -1);
    if (!bundle) return FromAssets;
    auto files = patch.Files | std::views::keys;
    return FromBundle(bundle, {files.begin(), files.end()}, BlueprintsPath);
}

// ---- assets

Ref<AssetBundle> AssetBundleLoader::FindBundle(E_BUNDLE_TYPE bundleType, int bundleNumber) const {
    auto ref = AssetBundleRefs.find(GetAssetBundleIndex(bundleType, bundleNumber));
    return ref == AssetBundleRefs.end() ? nullptr : ref->second->AssetBundle;
}

static std::string FolderOf(E_BUNDLE_TYPE bundleType, int bundleNumber) {
    return "Assets/Abs/" + Name(bundleType) + (bundleNumber < 1 ? "" : Format("_{0:000}", bundleNumber)) + "/";
}

AssetBundleLoader::Place AssetBundleLoader::Find(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) const {
    if (auto bundle = FindBundle(bundleType, bundleNumber))
        for (auto& name : {FolderOf(bundleType, bundleNumber) + resourceName, resourceName})
            if (bundle->Contains(name, kind)) return {bundle, name};
    return {Assets::BuiltIn(), resourceName};
}

int AssetBundleLoader::GetBundleNumber(E_BUNDLE_TYPE bundleType, const std::string& resourceName) const {
    for (int number = -1; AssetBundleRefs.contains(GetAssetBundleIndex(bundleType, number)); ++number)
        if (Contains(bundleType, number, resourceName)) return number;
    return InvalidBundleNumber;
}

bool AssetBundleLoader::Contains(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) const {
    auto bundle = FindBundle(bundleType, bundleNumber);
    return bundle && bundle->Contains(resourceName, kind);
}

Ref<Obj> AssetBundleLoader::Load(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) {
    auto [bundle, name] = Find(bundleType, bundleNumber, resourceName, kind);
    auto asset = bundle->Load(name, kind);
    if (!asset)
        DCon::LogWarning("couldn't find asset : {0} {1} bundle#={2}", Name(bundleType), resourceName, bundleNumber);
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
    if (auto bundle = FindBundle(bundleType, -1))
        assets = bundle->LoadAll(FolderOf(bundleType, -1) + resourcePath, kind);
    if (assets.empty()) DCon::LogError("couldn't find asset : " + resourcePath);
    return assets;
}

void AssetBundleLoader::UnloadAll(E_BUNDLE_TYPE bundleType, int bundleNumber) {
    auto ref = AssetBundleRefs.find(GetAssetBundleIndex(bundleType, bundleNumber));
    if (ref != AssetBundleRefs.end()) ref->second->Unload();
}
