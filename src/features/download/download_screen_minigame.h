#pragma once
#include "core/assets/asset_bundle_loader.h"
#include "features/download/download_screen_base.h"
#include <set>

// A download screen with only the game. It counts bundles instead of bytes and shows changing messages about what is
// being prepared.
class DownloadScreenMinigame final : public DownloadScreenBase {
public:
    void DisplayProgress(std::string bundleName, AssetBundleLoader::AssetProgress progress);

private:
    void SelectProgressDesc();

    std::set<std::string> assetBundles; // the bundles whose progress has been shown
    int progressDescIndex = 0;          // the number of the current message, from 1; 0: none yet
    double progressDescSelectedAt = 0;
};
