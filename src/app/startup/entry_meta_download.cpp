/*
 * Fetches the entry meta and stores it in GameManager, where the later startup steps read it.
 * DownloadEntryMeta returns at once if the stored copy is fresh, and otherwise makes up to two
 * tries at different addresses. TakeEntryMeta turns each response into a result, and stores the
 * meta only after the document has passed every check.
 */
#include "app/startup/entry_meta_download.h"
#include "app/game_main.h"
#include "app/startup/flow_step.h"
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/config/url.h"
#include "core/game/game_manager.h"
#include "engine/time/local_clock.h"
#include "engine/web/web_request.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/script/script_manager.h"

static bool HasFreshEntryMeta() {
    auto lifetime = Minutes(GameConfig::EntryMetaSettings::TimestampResolutionInMinutes);
    // The limit itself still counts as fresh: with a lifetime of 10 minutes, a copy from 12:00 is
    // used up to 12:10.
    return GameManager->EntryMeta && LocalClock::Now() <= GameManager->EntryMetaUpdatedAt + lifetime;
}

// Reads the "Default" section and the one for this revision, which overrides it. Returns null if there is neither.
static Ref<EntryMetaInfo> ReadSections(const nlohmann::json& document, const std::string& url) {
    Ref<EntryMetaInfo> meta;
    // The order matters, because the section read last wins. For revision 1234, its name is
    // "R1234".
    for (const std::string& name : {std::string("Default"), "R" + GameConfig::Version->Revision}) {
        auto section = JsonUtil::Get(document, name.c_str());
        if (!section.is_object()) continue;
        if (!meta) meta = New<EntryMetaInfo>(url);
        meta->FromJson(section);
    }
    return meta;
}

static void UseEntryMeta(Ref<EntryMetaInfo> meta) {
    GameManager->EntryMeta = meta;
    // Starts the lifetime that HasFreshEntryMeta checks.
    GameManager->EntryMetaUpdatedAt = LocalClock::Now();
    DataManager::Instance().Local->Set(PlayerLocalData::Key::Setting_PersistentLogging, meta->PersistentLogging);
    GameMain::UpdatePersistentLogging();
    LCon::Log("Entry meta file is downloaded");
}

static Ref<SystemResult> TakeEntryMeta(const WebRequest& request) {
    using enum SystemResultCode;
    if (request.NetworkError()) return SystemResult::New(request.url, EntryMeta_NetworkFailed)->SetLog(request.error);
    if (request.HttpError()) return SystemResult::New(request.url, EntryMeta_HttpFailed)->SetHttpError(request.status);

    LCon::Log("DownloadEntryMeta Result : " + request.response);
    // Scripts get the raw text before it is parsed, so they receive it even if a check below
    // rejects the document. An empty response leaves their earlier text in place.
    if (!request.response.empty()) ScriptManager::SetEntryMetaText(request.response);
    auto document = JsonUtil::Read(request.response);
    if (!document.is_object()) return SystemResult::New(request.url, EntryMeta_Exception)->SetLog("Invalid format");
    auto meta = ReadSections(document, request.url);
    if (!meta) return SystemResult::New(request.url, EntryMeta_Exception)->SetLog("No matching key");
    UseEntryMeta(meta);
    return SystemResult::Success();
}

Routine DownloadEntryMeta() {
    if (HasFreshEntryMeta()) co_return;
    // Dropped before the first try, so that a failed download can't leave an outdated copy in use.
    GameManager->EntryMeta = nullptr;
    auto addresses = New<Url>();
    addresses->SetUrls({GameConfig::GetEntryMetaUrl(false), GameConfig::GetEntryMetaUrl(true)});
    addresses->SetRetryDelayTimeInSec(3);
    // triesLeft is 2 and then 1. The loop has no condition, because it ends by success or by the
    // exception from the last try.
    for (int triesLeft = 2;; --triesLeft) {
        bool isLastTry = triesLeft == 1;
        auto request = WebRequest::Get(addresses->GetUrl());
        request->mayBeLocalFile = true; // allowed here, because the URL comes from the build or from the user
        request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
        // A setting of 10 seconds, for example, gives the second try 30.
        if (isLastTry) request->timeout *= 3; // for very slow connections
        LCon::Log("[zentro] DownloadEntryMeta : {0} with  {1} secs timeout", request->url, request->timeout);
        YIELD(request);
        auto result = TakeEntryMeta(*request);
        if (result == SystemResult::Success()) break;
        // This throws, so the switch to the other address and the delay happen only after the
        // first try.
        if (isLastTry) FailWith(result);
        addresses->SelectAlternativeUrl();
        YIELD(WaitForSeconds(addresses->GetRetryDelayTimeInSec()));
    }
    LCon::Log("[zentro] DownloadEntryMeta : {0}s", float(Time::unscaled));
}
