// Lists of asset bundles. The application has one, and so do the asset servers.
#pragma once
#include "core/assets/bundle_type.h"
#include <string>
#include <string_view>
#include <vector>

struct AssetBundleInfo {
    std::string assetBundleName; // such as "furniture_3.fwrs"
    std::string hash;            // identifies this version of the bundle
    uint32_t crc = 0;            // not checked, because the hash is more reliable
    int64_t size = 0;            // bytes
    int32_t dependencyCount = 0;
    // The hash, CRC and size that the bundle has on the servers. Only set in the list that came with the application.
    std::string otaHash;
    uint32_t otaCrc = 0;
    int64_t otaSize = 0;

    std::string GetBundleName() const { return assetBundleName.substr(0, assetBundleName.rfind('.')); }
};

struct AssetBundleMeta {
    std::string Path; // folder of these bundles, relative to the list's own folder
    std::vector<AssetBundleInfo> AssetBundles;
};
AssetBundleMeta ParseAssetBundleMeta(const std::string& text); // throws if `text` isn't a list of bundles

// Reads "furniture_3.fwrs" as Furniture and 3, and "furniture.fwrs" as Furniture and -1. Returns false for other files.
bool RecognizeAssetBundleTypeAndNumber(std::string_view assetBundleName, E_BUNDLE_TYPE& bundleType, int& bundleNumber);
