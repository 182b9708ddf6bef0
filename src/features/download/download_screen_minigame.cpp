/*
 * Turns the progress of a bundle into a bar, a percentage and a count of the bundles seen so far.
 * A bundle name that is new raises the count and may also change the message.
 */
#include "features/download/download_screen_minigame.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"

COMPONENT(DownloadScreenMinigame, DownloadScreenBase)

void DownloadScreenMinigame::SelectProgressDesc() {
    constexpr int descriptions = 5;
    constexpr double leastSeconds = 10;
    // The first message is chosen at once. Later ones need more than ten seconds since the last
    // choice, so a run of small bundles keeps one text.
    if (progressDescIndex != 0 && Time::now - progressDescSelectedAt <= leastSeconds) return;
    progressDescIndex = Random::Range(1, descriptions + 1);
    progressDescSelectedAt = Time::now;
}

void DownloadScreenMinigame::DisplayProgress(std::string bundleName, AssetBundleLoader::AssetProgress progress) {
    if (assetBundles.insert(bundleName).second) SelectProgressDesc();
    bool downloads = progress.progress > 0 && progress.progress < 1;
    total->text = StringUtil::GetAppUIString(downloads ? "ABProgress_DownloadSum" : "ABProgress_CheckSum",
        std::to_string(assetBundles.size()), std::to_string(progress.bundleCount));
    progressBar->value = progress.progress;
    // The percentage is cut, not rounded: 0.999 gives 99.
    current->text = StringUtil::GetAppUIString(
        "ABProgress_Download" + std::to_string(progressDescIndex), std::to_string(int(progress.progress * 100)));
}
