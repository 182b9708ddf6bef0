#pragma once
#include "engine/object/obj.h"
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>

// The configuration that every client downloads at startup: addresses, switches and tuning values. Each field has the
// name of its key. entry_meta_info.cpp describes the keys and lists the settings that they change.
class EntryMetaInfo final : public Obj {
public:
    explicit EntryMetaInfo(std::string url = "") : url(std::move(url)) {}
    EntryMetaInfo& FromJson(const nlohmann::json& section); // values that can't be read are treated as missing
    void FillGameInfo(std::string& text) const; // adds a line for each key in the configuration, except hidden ones

    const std::string url; // the address that it was read from

    std::string QuillonHubUrl, QuillonHubStatUrl, ProxyQuillonHubUrl, ProxyQuillonHubStatUrl, ProxyZentroZTCSUrl;
    std::string EntryUrl, ProxyEntryUrl;
    std::string ObbUrl, AssetUrl, AssetFallbackUrl, BlueprintsUrl;
    std::string MessengerBotUrl, NoticeServerAddress;

    bool PersistentLogging = false;
    bool CompatibilityMode = false; // unknown messages aren't reported as errors
    bool ZentroSdkEnabled = false, BlueprintsPatchEnabled = false;
    // The numbers of the stores whose players have a help desk, such as 8,10. Empty: all stores.
    std::string HelpDeskEnabled;

    std::string IapUrl, Iap;
    float PaymentSpace = 2, PaymentDelay = 2; // seconds

    bool LoggingDev = false, LoggingNetwork = false, LoggingQuest = false, LoggingAgent = false;
    bool RedirectNetToDebug = false, RedirectQuestToDebug = false, RedirectAgentToDebug = false;
    bool UserLogToDebug = false, UserLogToHub = false;

    bool NetworkConnectivityMonitorEnabled = false;
    int32_t PendingMsgCountForBadNetwork = 0, WaitingSecForHighLatencyWait = 0, WaitingSecForHighLatencyAlert = 0;
    int32_t NetworkNotRespondingTimeInSec = 0, UnfocusedTimeInSecToRestartGame = 0;
    int32_t EngineWebRequestTimeOuInSec = 0, EngineWebRequestTimeOuInSecForTransferImages = 0;
    int32_t EngineWebRequestTimeOuInSecForDownloadAssets = 0;

    // Which service checks the players' texts. true: NLPChineseUrl; false: NLPFilterUrl and NLPSpamUrl.
    bool UseChinseseNLP = true;
    std::string NLPChineseUrl, NLPEndpointUrl, NLPFilterUrl, NLPSpamUrl;
    int32_t NLPWebRequestTimeOuInSec = 0;

    bool AsyncLoading = false, TextureToSharedMaterial = false, BindMaterial = false;
    int32_t UnloadUnusedAssetsMode = 0;
    int32_t GCIntervalInSecOnPurgeUnusedAssets = 0, MemoryIncreaseSizeOnPurgeUnusedAssets = 0;
    float MemoryWatermarkIncRateOnPurgeUnusedAssets = 0, MemoryWatermarkDecRateOnPurgeUnusedAssets = 0;
    float BirdsEyeViewZoomInputDescentTime = 0, BirdsEyeViewLeaveZoomInputSumThreshold = 0;

private:
    template<class T> bool TryGet(const nlohmann::json& section, const char* key, T& field);
    std::set<std::string, std::less<>> hasValues; // the keys that the configuration contains
};
