/*
 * Reads settings from a section of JSON, copies them into the running configuration and lists them
 * as text for developers. ForEachKey holds the table of keys, which FromJson and FillGameInfo go
 * through with different visitors, so a key added there is read and, if it has a description,
 * listed. TryGet converts a single value and notes the key in hasValues. FillGameInfo depends on
 * these notes, so it adds nothing until FromJson has read a value.
 */
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "foundation/text/format.h"
#include "foundation/text/json_util.h"
#include "platform/text/nlp_utils.h"

// Calls `visit` for each key, with the key's name, its field, a description for developers, and the setting that gets
// the value, if there is one. If the description is null, developers see neither the key nor its value.
template<class Meta, class Visit> static void ForEachKey(Meta& meta, Visit visit) {
    // These objects, and the NLP ones below, are accessed on each call, even if the section
    // contains none of their keys. They have to exist by then.
    auto& current = *GameConfig::CurrentSetting;
    auto& logging = *GameConfig::Logging;
    auto& network = *GameConfig::Network;
    auto& assets = *GameConfig::AssetBundle;
    auto& camera = *GameConfig::Camera;
// The field's name is also the JSON key, letter for letter, so correcting the spelling of a field
// would change the key that is read. The order of the entries is their order in FillGameInfo.
#define KEY(name, ...) visit(#name, meta.name, __VA_ARGS__)
    // A key without a setting, such as this one, is stored in this object, and FromJson copies it
    // nowhere else.
    KEY(QuillonHubUrl, "Url for QuillonHub API");
    KEY(QuillonHubStatUrl, "Url for QuillonHub Stat API");
    KEY(ProxyQuillonHubUrl, "Proxy Url for QuillonHub API");
    KEY(ProxyQuillonHubStatUrl, "Proxy Url for QuillonHub Stat API");
    KEY(ProxyZentroZTCSUrl, "Url for ZentroZTCS");
    KEY(EntryUrl, "Url for entry server");
    KEY(ProxyEntryUrl, "Proxy Url for entry server");
    KEY(ObbUrl, "Url for OBB file");
    KEY(AssetUrl, "Url for asset bundles");
    KEY(AssetFallbackUrl, "Fallback Url for asset bundles");
    KEY(BlueprintsUrl, "Url for Blueprints");
    KEY(MessengerBotUrl, "Url for Facebook messenger bot");
    KEY(PersistentLogging, "Writing logs(LCON) to a file");
    KEY(CompatibilityMode, "Suppressing error log for unknown network messages");
    KEY(IapUrl, "zentro payment call back url");
    KEY(Iap, "zentro payment call back url");
    // A key with a setting is stored twice, here and in the setting. FillGameInfo prints the value
    // stored here, even if the setting has been changed since.
    KEY(ZentroSdkEnabled, "Zentro SDK On/Off", current.ZentroSdkEnabled);
    KEY(BlueprintsPatchEnabled, "Blueprints Patch On/Off", current.BlueprintsPatchEnabled);
    KEY(LoggingDev, "Log On/Off in the DevConsole", logging.LoggingDev);
    KEY(LoggingNetwork, "Network log On/Off in the DevConsole", logging.LoggingNetwork);
    KEY(LoggingQuest, "Quest log On/Off in the DevConsole", logging.LoggingQuest);
    KEY(LoggingAgent, "Agent log On/Off in the DevConsole", logging.LoggingAgent);
    KEY(RedirectNetToDebug, "Redirect network logs to debug log", logging.RedirectNetToDebug);
    KEY(RedirectQuestToDebug, "Redirect quest logs to debug log", logging.RedirectQuestToDebug);
    KEY(RedirectAgentToDebug, "Redirect agent logs to debug log", logging.RedirectAgentToDebug);
    KEY(UserLogToDebug, "Redirect user logs to debug log", logging.UserLogToDebug);
    KEY(UserLogToHub, "Sending user logs to the hub On/Off", logging.UserLogToHub);
    KEY(NetworkConnectivityMonitorEnabled, "Monitoring network connectivity API On/Off",
        network.NetworkConnectivityMonitorEnabled);
    KEY(PendingMsgCountForBadNetwork, "Pending network messages for unstable network?",
        network.PendingMsgCountForBadNetwork);
    KEY(WaitingSecForHighLatencyWait, "Time for network response until showing waiting network",
        network.WaitingSecForHighLatencyWait);
    KEY(WaitingSecForHighLatencyAlert, "Time for network response until showing unstable network",
        network.WaitingSecForHighLatencyAlert);
    KEY(NetworkNotRespondingTimeInSec, "Time for network response until discarding current connection",
        network.NetworkNotRespondingTimeInSec);
    KEY(EngineWebRequestTimeOuInSec, "Time-out of HTTP requests", network.EngineWebRequestTimeOuInSec);
    KEY(EngineWebRequestTimeOuInSecForTransferImages, "Time-out of HTTP requests that upload or download images",
        network.EngineWebRequestTimeOuInSecForTransferImages);
    // AssetBundleRef::Load reads this setting before each try, so a new value applies from the
    // next try on.
    KEY(EngineWebRequestTimeOuInSecForDownloadAssets, "Time-out of HTTP requests that download assets",
        network.EngineWebRequestTimeOuInSecForDownloadAssets);
    KEY(UnfocusedTimeInSecToRestartGame, "Unfocused time to restart game (secs)",
        network.UnfocusedTimeInSecToRestartGame);
    KEY(AsyncLoading, "Loading assets async On/Off", current.AsyncLoading);
    KEY(TextureToSharedMaterial, "Set texture to sharedMaterial On/Off", current.TextureToSharedMaterial);
    KEY(HelpDeskEnabled, "Switch that opens the help desk");
    KEY(PaymentSpace, "Payment Space (s)");
    KEY(PaymentDelay, "Payment Delay (s)");
    KEY(UnloadUnusedAssetsMode, "Control UnloadUnusedAssets() 0(Off)/1(Scene)/2(Sched)",
        current.UnloadUnusedAssetsMode);
    KEY(NoticeServerAddress, "Notice Server Address");
    KEY(BindMaterial, "Bind Material");
    KEY(UseChinseseNLP, "UseChinseseNLP");
    KEY(NLPChineseUrl, "NLP ChineseUrl", NLPChineseUtils->Url);
    KEY(NLPEndpointUrl, "NLP EndpointUrl", NLPUtils->endpointHost);
    KEY(NLPFilterUrl, "NLP FilterUrl", NLPUtils->postFilterUrl);
    KEY(NLPSpamUrl, "NLP SpamUrl", NLPUtils->postSpamUrl);
    KEY(NLPWebRequestTimeOuInSec, "Timeout for NLP WebRequest");
    // An empty description keeps the key in the developers' list, but without a remark. Null, as
    // for the camera keys below, would hide it.
    KEY(GCIntervalInSecOnPurgeUnusedAssets, "", assets.GCIntervalInSecOnPurgeUnusedAssets);
    KEY(MemoryIncreaseSizeOnPurgeUnusedAssets, "", assets.MemoryIncreaseSizeOnPurgeUnusedAssets);
    KEY(MemoryWatermarkIncRateOnPurgeUnusedAssets, "", assets.MemoryWatermarkIncRateOnPurgeUnusedAssets);
    KEY(MemoryWatermarkDecRateOnPurgeUnusedAssets, "", assets.MemoryWatermarkDecRateOnPurgeUnusedAssets);
    KEY(BirdsEyeViewZoomInputDescentTime, nullptr, camera.BirdsEyeViewZoomInputDescentTime);
    KEY(BirdsEyeViewLeaveZoomInputSumThreshold, nullptr, camera.BirdsEyeViewLeaveZoomInputSumThreshold);
#undef KEY
}

// Reads the key's value into `field`, if there is one. The value can be in quotes: "5" is the same as 5.
template<class T> bool EntryMetaInfo::TryGet(const nlohmann::json& section, const char* key, T& field) {
    auto value = JsonUtil::Get(section, key);
    if (value.is_null()) return false;
    // Values become text first, so that 5 and "5" take the same path, and a string field accepts a
    // number as well.
    std::string text = value.is_boolean() ? Format("{0}", value.get<bool>()) : JsonUtil::ToText(value);
    if constexpr (std::is_same_v<T, std::string>)
        field = text;
    else if (!Parse(text, field))
        return false;
    // Not reached if the value can't be parsed. Such a key isn't noted, and its value isn't copied
    // to a setting.
    hasValues.insert(key);
    return true;
}

EntryMetaInfo& EntryMetaInfo::FromJson(const nlohmann::json& section) {
    // These four are reset if the section doesn't contain them. All others keep their values.
    PaymentDelay = PaymentSpace = 2;
    BindMaterial = UseChinseseNLP = true;

    // Older names of two keys. They are read first, so that the newer names take precedence.
    if (TryGet(section, "DebugEventLog", UserLogToDebug)) GameConfig::Logging->UserLogToDebug = UserLogToDebug;
    // The setting is assigned here, because ForEachKey doesn't know the old names. If
    // HubPluginUserLog is false and UserLogToHub is true, the loop below runs later and the result
    // is true.
    if (TryGet(section, "HubPluginUserLog", UserLogToHub)) GameConfig::Logging->UserLogToHub = UserLogToHub;

    ForEachKey(*this, [&](const char* key, auto& field, const char*, auto&... setting) {
        // `setting` stands for zero or one argument; with none, the assignment vanishes. If the
        // key is missing, the setting keeps its value, for example one from an earlier section.
        if (TryGet(section, key, field)) ((setting = field), ...);
    });
    return *this;
}

void EntryMetaInfo::FillGameInfo(std::string& text) const {
    ForEachKey(*this, [&](const char* key, auto& field, const char* description, auto&...) {
        // Leaves out keys that haven't been read, so the list shows received values and not
        // defaults.
        if (!description || !hasValues.contains(key)) return;
        text += *description ? Format("{0}={1} [00FFFF]# {2}[-]\n", key, field, description)
                             : Format("{0}={1}\n", key, field);
    });
}
