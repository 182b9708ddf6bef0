// The lists of asset bundles, as the application and the asset servers have them.
#pragma once
#include "core/assets/bundle_type.h"
#include <string>
#include <string_view>
#include <vector>

struct AssetBundleInfo {
    std::string assetBundleName; // "furniture_3.fwrs"
    std::string hash;            // the fingerprint of this version
    uint32_t crc = 0;            // not checked: the fingerprint tells more
    int64_t size = 0;            // bytes
    int32_t dependencyCount = 0;
    std::string otaHash; // these three in the application's list: of the same bundle on the servers
    uint32_t otaCrc = 0;
    int64_t otaSize = 0;

    std::string GetBundleName() const { return assetBundleName.substr(0, assetBundleName.rfind('.')); }
};

struct AssetBundleMeta {
    std::string Path; // the folder of this version, below that of the list
    std::vector<AssetBundleInfo> AssetBundles;
};
AssetBundleMeta ParseAssetBundleMeta(const std::string& text); // throws when it is no such list

// "furniture_3.fwrs": Furniture, 3; "furniture.fwrs": Furniture, -1; false when it names no bundle of the game.
bool RecognizeAssetBundleTypeAndNumber(std::string_view assetBundleName, E_BUNDLE_TYPE& bundleType, int& bundleNumber);
