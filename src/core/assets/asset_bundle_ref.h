#pragma once
#include "core/assets/asset_bundle_url.h"
#include "core/config/system_result.h"
#include "engine/assets/asset_bundle.h"
#include "engine/object/fn.h"
#include "engine/routine/routine.h"

// A bundle that the game uses, in the required version. The derived classes differ in where the bundle comes from.
//   YIELD(ref->Load([](float progress) { ... }));
//   if (ref->IsDone) Use(ref->AssetBundle); else Report(ref->Result);
class IAssetBundleRef : public Obj {
public:
    IAssetBundleRef(
        Ref<AssetBundleUrl> url, std::string bundleVersionPath, std::string bundleName, std::string hash, int64_t size)
        : BundleName(std::move(bundleName)), Size(size), url(std::move(url)),
          bundleVersionPath(std::move(bundleVersionPath)), hash(std::move(hash)) {}

    const std::string BundleName; // such as "furniture_3"
    const int64_t Size;           // bytes
    Ref<::AssetBundle> AssetBundle;
    bool IsDone = false; // the bundle has been loaded, and may have been unloaded since
    Ref<SystemResult> Result = SystemResult::Success();

    virtual bool IsCaching() const { return true; } // true: the bundle doesn't have to be downloaded
    virtual Routine Load(Action<float> onProgress) = 0;
    void Unload();

protected:
    std::string GetAssetBundleUrl() const { return url->GetUrl() + bundleVersionPath + "/" + BundleName + ".fwrs"; }
    void FinishLoading(Ref<::AssetBundle> bundle);
    const Ref<AssetBundleUrl> url;
    const std::string bundleVersionPath, hash;
};

// A bundle that is downloaded once, and then cached on this device.
class AssetBundleRef final : public IAssetBundleRef {
public:
    AssetBundleRef(
        Ref<AssetBundleUrl> url, std::string bundleVersionPath, std::string bundleName, std::string hash, int64_t size);
    bool IsCaching() const override { return isCaching; }
    Routine Load(Action<float> onProgress) override;

private:
    const bool isCaching; // whether the bundle was cached when the list of bundles was read
};

// A bundle that is read directly from the application's folder.
class AssetBundleRefSA : public IAssetBundleRef {
public:
    using IAssetBundleRef::IAssetBundleRef;
    Routine Load(Action<float> onProgress) final;

private:
    virtual Ref<::AssetBundle> Open(); // throws if it fails
};

// A compressed bundle in the application's folder. Each version is unpacked once, into another folder.
class AssetBundleRefSALZ4 final : public AssetBundleRefSA {
public:
    AssetBundleRefSALZ4(std::string folder, Ref<AssetBundleUrl> url, std::string bundleVersionPath,
        std::string bundleName, std::string hash, int64_t size)
        : AssetBundleRefSA(std::move(url), std::move(bundleVersionPath), std::move(bundleName), std::move(hash), size),
          path(std::move(folder) + "/" + BundleName + ".fwrs") {}

private:
    Ref<::AssetBundle> Open() override;
    bool NeedDecompression() const;
    void SaveFile(std::string_view bytes) const; // unpacks the bundle
    const std::string path;
};
