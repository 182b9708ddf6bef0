/*
 * Loads the build's settings and derives version strings, file names and addresses from them.
 * BuildSettings reads deployment.ini when it is constructed, and other functions combine its
 * values with those of Version, whose parts are strings that are parsed only where a number is
 * needed. The derived texts are built at each call and not cached, so a setting changed at runtime
 * shows in the next result.
 */
#include "core/config/game_config.h"
#include "core/locale/locale.h"
#include "engine/device/device_info.h"
#include "engine/object/parse.h"
#include "engine/render/screen.h"
#include "foundation/files/shipped_settings.h"
#include "foundation/text/format.h"
#include "protocol/login.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

static int ParseNumber(const std::string& version) {
    // Parse's own result is ignored, so callers get this 0 when it stores nothing.
    int number = 0;
    Parse(version, number);
    return number;
}

namespace GameConfig {
BuildSettings::BuildSettings() : PackageFolder(PACKAGE_FOLDER) {
    ShippedSettings deployment("deployment.ini");
    EntryMetaUrl = deployment.Get("EntryMetaUrl");
    EntryMetaFallbackUrl = deployment.Get("EntryMetaFallbackUrl");
    QuillonHubClientID = deployment.Get("QuillonHubClientID");
    QuillonHubSecretKey = deployment.Get("QuillonHubSecretKey");
    QuillonHubPassPhrase = deployment.Get("QuillonHubPassPhrase");
    QuillonPublicRoomKey = deployment.Get("QuillonPublicRoomKey");
    GooglePlayUrl = deployment.Get("GooglePlayUrl");
    ZentroPrivacyUrl = deployment.Get("ZentroPrivacyUrl");
    ZentroTermsUrl = deployment.Get("ZentroTermsUrl");
    ZentroFacebookUrl = deployment.Get("ZentroFacebookUrl");
    ZentroGameID = deployment.Get("ZentroGameID");
    ZentroGameKey = deployment.Get("ZentroGameKey");
    ZentroPassportUrl = deployment.Get("ZentroPassportUrl");
    ZentroPassportDeviceID = deployment.Get("ZentroPassportDeviceID");
    // The key contains the enumerator's name: index 1 is Level4, which reads AdjustLevel4. A
    // renamed enumerator needs the same change in the settings file, and an added one needs a
    // larger array.
    for (int i = 0; i < int(AdjustTokens.size()); ++i)
        AdjustTokens[i] = deployment.Get("Adjust" + Name(AdjustToken(i)));
}

CurrentSettings::CurrentSettings() : ScreenWidth(Screen->width) {}

// With the tag qa, P3.A3.R121 becomes P3.A3.R121-qa.
static std::string WithTag(std::string version) {
    return Version->Tag.empty() ? version : version + "-" + Version->Tag;
}

std::string GetVersionString() {
    return WithTag("P" + Version->Protocol + ".A" + Version->AssetBundle + ".R" + Version->Revision);
}

std::string GetAppStoreVersionString() { return Version->GooglePlayStore + "." + Version->Revision; }

std::string GetVersionForCrashReporter() { return WithTag(GetAppStoreVersionString()); }

Ref<Orvo::ClientVersion> GetApplicationVersion() {
    auto version = New<Orvo::ClientVersion>();
    version->Protocol = ParseNumber(Version->Protocol);
    version->AssetBundle = ParseNumber(Version->AssetBundle);
    version->Revision = ParseNumber(Version->Revision);
    return version;
}

Ref<Orvo::ClientInfo> GetClientInfo() { // casts the client's enums to the protocol's, which have the same values
    auto info = New<Orvo::ClientInfo>();
    info->DeviceType = Orvo::DeviceType(ThisDevice->type);
    info->InternetReachability = Orvo::NetworkReachability(ThisDevice->network());
    return info;
}

static std::string EntryMetaFileUrl(std::string address) {
    // Without this, cdn/cfg/ would get a double slash; now it gives cdn/cfg/AOS/EntryP3.json for
    // protocol 3. If the address has only spaces and slashes, npos + 1 is 0 and erase empties it.
    address.erase(address.find_last_not_of(" /") + 1);
    return address.empty() ? "" : address + "/AOS/EntryP" + Version->Protocol + ".json";
}

std::string GetEntryMetaUrl(bool fallbackUrl) {
    if (fallbackUrl) return EntryMetaFileUrl(Build->EntryMetaFallbackUrl);
    // The developer's address replaces only the main one and is returned without trimming or an
    // added path; the fallback above ignores it.
    return DataManager::Instance().Local->Get(
        PlayerLocalData::Key::Dev_EntryMetaUrl, EntryMetaFileUrl(Build->EntryMetaUrl));
}

std::string GetAssetBundleMetaFilename(int version) { return Format("MetaV{0:0000}.json", version); }

std::string GetAssetBundleMetaFilename() { return GetAssetBundleMetaFilename(ParseNumber(Version->AssetBundle)); }

std::string GetObbFilename() {
    return Format("main.{0}.{1}.obb", Version->AndroidBundleVersionCode, BuildSettings::BundleIDForAndroid);
}

std::string GetLanguage() { return Locale::Current()->Lang(); }

bool IsSupportedNaverCafe() { // the operating system is a string such as "Android OS 9 / API-28"
    const std::string& system = ThisDevice->operatingSystem;
    size_t dash = system.find('-');
    // In the example, the text after the dash gives 28, which is above 15. At most three
    // characters are read, and a string without a dash counts as unsupported.
    return dash != system.npos && ParseNumber(system.substr(dash + 1, 3)) > 15;
}
}
