/*
 * Loads a bundle from a server, with retries, or from the application's folder, and reports
 * progress on the way. A successful Load ends in FinishLoading; a failed one leaves the reason in
 * Result and doesn't touch IsDone. The variants for the application's folder share one Load and
 * differ in Open, which unpacks the bundle first if necessary. Hashes saved in the player's local
 * data record which version was stored on the device.
 */
#include "core/assets/asset_bundle_ref.h"
#include "core/assets/download_failure.h"
#include "core/config/game_config.h"
#include "engine/assets/bundle_cache.h"
#include "engine/assets/files.h"
#include "engine/assets/lz4.h"
#include "engine/routine/wait.h"
#include "foundation/log/log_channels.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include <filesystem>

// Clearing the reference lets a second call do nothing. IsDone stays true.
void IAssetBundleRef::Unload() {
    if (AssetBundle) AssetBundle->Unload();
    AssetBundle = nullptr;
}

// Setting Result here clears the failure of an earlier try, so a bundle that arrives at the third
// try counts as a success.
void IAssetBundleRef::FinishLoading(Ref<::AssetBundle> bundle) {
    AssetBundle = std::move(bundle);
    Result = SystemResult::Success();
    IsDone = true;
}

// ---- downloaded bundles

AssetBundleRef::AssetBundleRef(
    Ref<AssetBundleUrl> url, std::string bundleVersionPath, std::string bundleName, std::string hash, int64_t size)
    : IAssetBundleRef(std::move(url), std::move(bundleVersionPath), std::move(bundleName), std::move(hash), size),
      isCaching(BundleCache::Has(GetAssetBundleUrl(), this->hash)) {}

// With a retry count of 2, there are at most 3 tries.
Routine AssetBundleRef::Load(Action<float> onProgress) {
    for (int tries = 1 + GameConfig::AssetBundleSettings::DownloadRetryCount; tries; --tries) {
        // Built again for each try, since SelectAlternativeUrl may have changed the server.
        std::string address = GetAssetBundleUrl();
        auto timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSecForDownloadAssets);
        auto download = BundleCache::Load(address, hash, Size, timeout);
        while (!download->Done()) {
            Call(onProgress, download->Progress());
            YIELD();
        }
        if (download->bundle) {
            BundleCache::DeleteOtherVersions(address, hash);
            auto local = DataManager::Instance().Local;
            local->SetAssetBundleHash(BundleName, hash);
            local->Save();
            Call(onProgress, 1);
            FinishLoading(download->bundle);
            co_return;
        }
        // Each failed try replaces Result, so after the last one the caller sees the most recent
        // failure.
        Result = DownloadFailure(address, download->status, download->error, DownloadFailureCodes::AssetBundle);
        Result->SetException(download->saveFailure);
        url->SelectAlternativeUrl();
        YIELD(WaitForSeconds(url->GetRetryDelayTimeInSec()));
    }
}

// ---- bundles that came with the application

Routine AssetBundleRefSA::Load(Action<float> onProgress) {
    Call(onProgress, 0);
    // Lets the 0 appear before Open, which doesn't yield, even if it has to unpack the bundle.
    YIELD();
    try {
        FinishLoading(Open());
    } catch (const std::exception& e) {
        LCon::LogError("[assetbundle] Load BuildInFile is Error {0}  error : [{1}]", GetAssetBundleUrl(), e.what());
        // The code is the same whether the file is missing or can't be unpacked. The message and
        // the exception tell these cases apart.
        Result = New<SystemResultWithMessage>(SystemResultCode::AssetBundle_FileNotFound, e.what());
        Result->SetException(std::current_exception());
        co_return;
    }
    Call(onProgress, 1);
}

Ref<AssetBundle> AssetBundleRefSA::Open() { return ::AssetBundle::Open(GetAssetBundleUrl()); }

bool AssetBundleRefSALZ4::NeedDecompression() const {
    bool isOfThisVersion = DataManager::Instance().Local->GetAssetBundleHashLocal(BundleName) == hash;
    return !isOfThisVersion || !BundleCache::HasHash(path, hash); // the file may have been deleted or damaged since
}

Ref<AssetBundle> AssetBundleRefSALZ4::Open() {
    if (!NeedDecompression()) return ::AssetBundle::Open(path);
    std::string source = GetAssetBundleUrl();
    LCon::Log("[assetbundle] decompression assetbundle : {0}", source);
    auto packed = ReadFile(source);
    if (!packed) throw std::runtime_error("there is no " + source);
    SaveFile(*packed);
    return ::AssetBundle::Open(path);
}

void AssetBundleRefSALZ4::SaveFile(std::string_view bytes) const {
    if (std::filesystem::is_directory(path)) std::filesystem::remove_all(path); // a file can't replace a folder
    // The hash is recorded after unpacking. If unpacking throws, the hash isn't updated, and
    // NeedDecompression asks for another attempt next time.
    UnpackLz4(bytes, path);
    auto local = DataManager::Instance().Local;
    local->SetAssetBundleHashLocal(BundleName, hash);
    local->Save();
}
