/*
 * Builds a plain text report on the running game from the build configuration, the connection, the
 * asset loader and the account. Small helpers format headings and name=value lines, one function
 * per section gathers the values, and GetGameInfo joins the sections. The text is built anew on
 * each call, so it shows the state at that moment. The account section can also be requested
 * alone.
 */
#include "app/startup/game_info.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "foundation/text/format.h"
#include "platform/publisher/facebook_helper.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/connection_info.h"
#include "state/session/player_local_data.h"
#include "state/town/town_data.h"

namespace GameInfo {
// The hex colour applies up to the closing [-], so the lines after the heading keep their normal
// colour.
static std::string Heading(const char* title) { return Format("[FF9900][{0}][-]\n", title); }

// Line("TownPort", 80) gives "TownPort=80" and a line break, so sections can be joined without
// separators.
template<class T> static std::string Line(const char* name, const T& value) { return Format("{0}={1}\n", name, value); }

// Shows the number with its base-32 form in brackets, so that an ID can be matched in either
// notation.
static std::string WithFriendCode(int64_t id) { return Format("{0} ({1})", id, DataHelper::ChangeLongToBase32(id)); }

static std::string EntryInfo() {
    auto meta = GameManager->EntryMeta;
    // Before the entry meta has been downloaded, the pointer can be null. The section then
    // consists of the heading and an empty address.
    std::string text = Heading("Entry") + Line("EntryMetaUrl", meta ? meta->url : "");
    if (meta) meta->FillGameInfo(text);
    return text;
}

static std::string SessionInfo() {
    auto& connection = *GameManager->Connection;
    std::string text = Heading("Session");
    text += Line("Shard", connection.ShardName);
    text += Line("DispatchUrl", connection.DispatchUrl);
    text += Line("DispatchPort", connection.DispatchPort);
    text += Line("TownUrl", connection.TownUrl);
    text += Line("TownPort", connection.TownPort);
    text += Line("ProfileImageUploadUrl", connection.ProfileImageUploadUrl);
    text += Line("ProfileImageDownloadUrl", connection.ProfileImageDownloadUrl);
    text += Line("P2pGroupID", connection.P2pGroupID);
    // The town's data is read only while a town is active; otherwise the line is left out.
    if (GameManager->IsTownActive()) text += Line("TownID", WithFriendCode(DataManager::Instance().Town->ID));
    return text;
}

// The source and the meta file name come from the configuration, while the type, address and path
// are the loader's current values.
static std::string BundleInfo() {
    auto loader = ResourceHelper::GetAssetBundleLoader();
    std::string text = Heading("AssetBundle");
    text += Line("Source", Name(GameConfig::Build->AssetBundleSrc()));
    text += Line("Type", Name(loader->CurrentAssetBuildType));
    text += Line("MetaFile", GameConfig::GetAssetBundleMetaFilename());
    text += Line("Url", loader->CurrentUrl);
    text += Line("ABPath", loader->CurrentABPath);
    return text;
}

std::string GetGameInfo() {
    return Heading("Version") + Line("Version", GameConfig::GetVersionString()) + EntryInfo() + SessionInfo() +
           BundleInfo() + GetAccountInfo();
}

std::string GetAccountInfo() {
    auto& account = *GameManager->Account;
    auto local = DataManager::Instance().Local;
    std::string text = Heading("Account");
    text += Line("UserID", WithFriendCode(account.UserID()));
    text += Line("ShardID", account.ShardID());
    if (FacebookHelper::IsLoggedIn()) text += Line("FacebookID", FacebookHelper::GetUserId());
    // The line appears only if the key has been saved on this device, so the empty default below
    // is just a formality.
    if (local->Contains(PlayerLocalData::Key::Dev_ExternalID)) {
        std::string code = local->Get(PlayerLocalData::Key::Dev_ExternalID, "");
        // Here the saved value is the base-32 code, so the conversion runs the other way from
        // WithFriendCode. The output keeps the same order, number first and code in brackets.
        text += Format("[CCCCCC]ExternalID={0} ({1})[-]\n", DataHelper::ChangeBase32ToLong(code), code);
    }
    text += Line("DeviceCountryCode", account.DeviceCountryCode());
    text += Line("MccCountryCode", account.MccCountryCode());
    text += Line("IpCountryCode", account.IpCountryCode());
    text += Line("DeviceLanguage", account.DeviceLanguage());
    return text;
}
}
