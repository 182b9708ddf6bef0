#pragma once
#include "core/assets/asset_bundle_loader.h"
#include "features/download/download_screen_base.h"
#include <set>

// A download screen with the game alone. It counts bundles, not bytes, and tells in passing what is being prepared.
class DownloadScreenMinigame final : public DownloadScreenBase {
public:
    void DisplayProgress(std::string bundleName, AssetBundleLoader::AssetProgress progress);

private:
    void SelectProgressDesc();

    std::set<std::string> assetBundles; // all whose progress has been shown
    int progressDescIndex = 0;          // from 1
    double progressDescSelectedAt = 0;
};
