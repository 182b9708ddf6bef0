/*
 * Lists the members of the build targets, and of the component that holds them, for the engine's
 * object macros.
 */
#include "core/quality/distribution_config.h"
#include "engine/object/component_type.h"

// The list is kept by hand, in the order of the struct's declarations. A member that is added,
// renamed or removed there must be changed here too.
FIELDS(DistributionConfig, target, bundleIDForIOS, bundleIDForAndroid, locale, assetBundleSource,
    assetBundleLZ4Compress, entryMetaUrl, entryMetaFallbackUrl, assetBundleServerDir, ipaBuildDir, ipaBuildScript,
    playerBuildPreset, appIconFileName, defaultAppName, enableInternalProfiler, apnSandbox, protocol, assetBundle,
    revision, tag, androidBundleVersionCode, iosBuildNumber, googlePlayStore, appleAppStore, quillonHubClientID,
    quillonHubSecretKey, zentroEnvironment, koruoneDebug, appleAppStoreUrl, iOSProvisioningProfileIDForDevelopment,
    iOSProvisioningProfileIDForDistribution, iOSDeveloperTeamID, googlePlayUrl, googlePlayRsaPublicKey, googlePlayAppId,
    attributionEnabled, attributionAppKeyForIOS, attributionHashKeyForIOS, attributionAppKeyForAndroid,
    attributionHashKeyForAndroid, crashReportAppIDForIOS, crashReportAppIDForAndroid, customerServiceUrl)
COMPONENT(DistributionConfiguration, Component, (targets))
