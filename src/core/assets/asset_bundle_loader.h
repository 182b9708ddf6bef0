#pragma once
#include "core/assets/bundle_type.h"
#include "core/assets/download_failure.h"
#include "core/config/system_result.h"
#include "core/config/url.h"
#include "engine/assets/asset_bundle.h"
#include "engine/object/component.h"
#include "foundation/files/table_reader.h"
#include "foundation/go_action.h"
#include <map>

class AssetBundleUrl;
class IAssetBundleRef;
struct AssetBundleInfo;
struct AssetBundleMeta;
struct BlueprintsPatch;

NAMED_ENUM(AssetBundleBuildType, None, BuiltIn, BuiltIn_Full, Full) // which bundles are loaded

// Knows which asset bundles exist, where each comes from, and how much has to be downloaded. Loads the bundles, and
// assets from them. First load the list of bundles, then switch to it, and then load the bundles:
//   YIELD(loader->DownloadMetaFileForMixedOtaMode(file, /*builtinMode=*/false));
//   loader->SwitchToDownloadMode();
//   YIELD(loader->DownloadAssetBundles(AssetBundleBuildType::Full, onProgress));
// After each of these steps, GetState() shows whether it has failed, and GetResult() why.
class AssetBundleLoader final : public Component {
public:
    NESTED_ENUM(LoaderStates, None, Meta_Loading, Meta_Failed, Meta_Ready, AssetBundle_Loading, AssetBundle_Failed,
        AssetBundle_Ready, Blueprints_Loading, Blueprints_Failed, Blueprints_Ready)
    struct AssetProgress {
        int32_t bundleCount = 0;
        float progress = 0;                                   // the current bundle's progress, from 0 to 1
        int64_t size = 0;                                     // the current bundle's size; all sizes are in bytes
        int64_t totalDownloadedSize = 0;                      // the size of the bundles before the current one
        bool isCaching = false;                               // true: the current bundle doesn't have to be downloaded
        int64_t needDownloadedSize = 0, needDownloadSize = 0; // size of the bundles downloaded so far, and the total
    };
    using ProgressHandler = Ref<GOAction<std::string, AssetProgress>>; // the string is the current bundle's name
    static constexpr int InvalidBundleNumber = 9999;

    AssetBundleLoader();
    void Awake() override;
    LoaderStates GetState() const { return state; }
    Ref<SystemResult> GetResult() const { return result; }
    void SetAssetBundleUrls(std::vector<std::string> addrs); // the best address first
    void SetBlueprintsUrls(std::vector<std::string> addrs);

    // ---- the list of bundles
    Routine LoadMetaFileFromStreammingAssets(std::string file, bool builtinMode); // reads the application's own list
    Routine DownloadMetaFile(std::string file);
    // Combines the application's own list with the server's, so that bundles in the application aren't downloaded.
    Routine DownloadMetaFileForMixedOtaMode(std::string file, bool builtinMode);
    bool HasToDownloadNewAssetBundle() const;
    int64_t GetTotalDownloadableSize() const; // bytes
    int64_t totalDownloadSize = 0;            // bytes of all bundles in the list
    std::string CurrentUrl, CurrentABPath;    // for developers: where the list came from; empty for a combined list

    // ---- the bundles in use
    void SwitchToDownloadMode(); // from now on, the game uses the bundles in the list
    Routine DownloadAssetBundles(AssetBundleBuildType assetBuildType, ProgressHandler progressHandler);
    void UnloadAllAssetBundles();
    bool IsAssetBundleLoaded() const { return bundleLoadingDone; }
    bool IsBuiltInAssetsLoaded() const { return bundleLoadingDone; }
    bool IsFullAssetsLoaded() const;
    AssetBundleBuildType CurrentAssetBuildType = AssetBundleBuildType::None;

    // ---- updates of the game's data
    Routine DownloadBlueprints(std::string file);
    void DeleteBlueprintsExternals();           // the next DownloadBlueprints fetches the updated files again
    ResourceReader GetBlueprintsReader() const; // reads the game's tables, texts and scripts
    // The files that are read from BlueprintsPath instead of from the bundle.
    std::vector<std::string> BlueprintsExternals;
    std::string AssetBundlePath, BlueprintsPath; // folders for unpacked bundles and downloaded files

    // ---- assets
    // An asset is identified by its bundle's kind, its bundle's number (0 or -1 if the bundle has none) and a name. If
    // the bundle doesn't contain it, the Load functions use the program's built-in assets. GetBundleNumber and Contains
    // only search bundles.
    int GetBundleNumber(E_BUNDLE_TYPE bundleType, const std::string& resourceName) const; // InvalidBundleNumber: none
    bool Contains(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName,
        const AssetKind& kind = TextAsset::Kind) const;
    Ref<Obj> Load(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind);
    Ref<AssetRequest> LoadAsync(
        E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind);
    std::vector<Ref<Obj>> LoadAll(E_BUNDLE_TYPE bundleType, const std::string& resourcePath, const AssetKind& kind);
    void UnloadAll(E_BUNDLE_TYPE bundleType, int bundleNumber);

private:
    using Refs = std::map<int, Ref<IAssetBundleRef>>; // keyed by bundle kind and number
    using Reader = Fn<void(std::string text)>;        // throws if it can't read the text

    Routine DownloadList(Ref<Url> url, std::string file, int tries, DownloadFailureCodes codes, Reader read);
    void SetStateByResult(LoaderStates ready, LoaderStates failed);
    bool Succeeded() const { return result == SystemResult::Success(); }

    void ProcessMetaData(Ref<AssetBundleUrl> url, const std::string& text);
    void ProcessMetaDataForMixedOtaMode(const std::string& buildInMeta, const std::string& otaMeta);
    template<class F> void SetBundleList(const AssetBundleMeta& meta, F makeRef);
    Ref<IAssetBundleRef> MakeRef(Ref<AssetBundleUrl> url, const std::string& versionPath, const AssetBundleInfo& info);

    Routine ProcessBlueprints(BlueprintsPatch builtIn, BlueprintsPatch ota);
    Routine DownloadBlueprintsFile(BlueprintsPatch ota, std::string file);

    struct Place {
        Ref<AssetBundle> bundle;
        std::string name;
    };
    Ref<AssetBundle> FindBundle(E_BUNDLE_TYPE bundleType, int bundleNumber) const; // null: not loaded
    Place Find(
        E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind) const;

    Refs MetaAssetBundleRefs, AssetBundleRefs; // the bundles in the list, and the bundles in use
    const Ref<AssetBundleUrl> assetUrl, builtInUrl;
    const Ref<BlueprintsUrl> blueprintsUrl = New<BlueprintsUrl>(), builtInBlueprintsUrl;
    LoaderStates state = LoaderStates::None;
    Ref<SystemResult> result = SystemResult::Success();
    bool bundleLoadingDone = false;
};
