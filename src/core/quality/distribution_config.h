// What a build is made for: a store, a publisher's test, or the developers themselves.
#pragma once
#include "core/config/game_config.h"
#include "core/locale/locale.h"
#include "engine/object/component.h"

// DistributionConfig starts with Dev, so a target that doesn't set a preset is a developers'
// build.
NAMED_ENUM(PlayerBuildPresets, Dev, QA, Profiling, Production, PublisherRel)

struct DistributionConfig {
    // These defaults describe a development build in the system's language, without a source for
    // asset bundles. The texts start empty.
    GameConfig::DistributionTarget target = GameConfig::DistributionTarget::HM_Dev;
    std::string bundleIDForIOS, bundleIDForAndroid;
    Language locale = Language::System;
    GameConfig::AssetBundleSource assetBundleSource = GameConfig::AssetBundleSource::None;
    bool assetBundleLZ4Compress = false;
    std::string entryMetaUrl, entryMetaFallbackUrl, assetBundleServerDir, ipaBuildDir, ipaBuildScript;
    PlayerBuildPresets playerBuildPreset = PlayerBuildPresets::Dev;
    std::string appIconFileName, defaultAppName;
    bool enableInternalProfiler = false, apnSandbox = false;

    // versions
    std::string protocol, assetBundle, revision, tag, androidBundleVersionCode, iosBuildNumber, googlePlayStore,
        appleAppStore;

    // the hub, the publisher, the stores, and other services
    std::string quillonHubClientID, quillonHubSecretKey, zentroEnvironment;
    bool koruoneDebug = false;
    std::string appleAppStoreUrl, iOSProvisioningProfileIDForDevelopment, iOSProvisioningProfileIDForDistribution,
        iOSDeveloperTeamID, googlePlayUrl, googlePlayRsaPublicKey, googlePlayAppId;
    bool attributionEnabled = false;
    std::string attributionAppKeyForIOS, attributionHashKeyForIOS, attributionAppKeyForAndroid,
        attributionHashKeyForAndroid, crashReportAppIDForIOS, crashReportAppIDForAndroid, customerServiceUrl;

    std::string GetVersionForCrashReport() const {
        // The parentheses are needed because + binds more tightly than ?:.
        return googlePlayStore + "." + revision + (tag.empty() ? "" : "-" + tag);
    }
};

class DistributionConfiguration final : public Component {
public:
    // Held by value, so a pointer to one of them becomes invalid when the vector grows.
    std::vector<DistributionConfig> targets;
};
