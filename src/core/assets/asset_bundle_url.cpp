/*
 * Puts together the address of the bundles from the server's URL, the platform, the texture
 * compression and the bundle version.
 */
#include "core/assets/asset_bundle_url.h"
#include "core/config/game_config.h"
#include "engine/device/device_info.h"

static std::string PlatformFolder() {
    const std::string& system = ThisDevice->operatingSystem;
    for (auto [begin, folder] : {std::pair("iOS", "iOS_"), std::pair("Android", "Android_"),
             std::pair("Windows", "Windows_"), std::pair("Mac", "OSX_")})
        if (system.starts_with(begin)) return folder + Name(GameConfig::BuildSettings::TextureCompression) + "/";
    // An unknown system gets no folder, so the version follows the server's URL directly.
    return "";
}

std::string AssetBundleUrl::GetUrl() const {
    return Url::GetUrl() + "/" + PlatformFolder() + "A" + GameConfig::Version->AssetBundle + "/";
}
