// The steps from the title screen to the game's servers.
#include "app/scenes/frontend_scene_main.h"
#include "app/startup/download_question.h"
#include "app/startup/game_observable.h"
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/resources/resource_helper.h"
#include "engine/device/device_info.h"
#include "engine/device/digest.h"
#include "engine/web/web_request.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/login_contexts.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/script/script_manager.h"
#include "ui/states/screens/system_result_alert.h"

namespace {
// Kept for the game and not in the scene, so that static methods can reach it without a scene
// object.
struct BetweenFrontendVisits final : Obj {
    int64_t startUserID = 0;
    bool continueOnCheckVersion = false;
};
PerGame<BetweenFrontendVisits> frontend;

// Filled by an SDK callback while a routine polls it. Both hold a reference, so a late response
// still has a place to go. An empty optional means no response yet, which must differ from an
// empty error text or code 0, since those mean success.
template<class T> struct SdkResponse final : Obj {
    std::optional<T> value;
};
}

int64_t& FrontendSceneMain::startUserID() { return frontend->startUserID; }

void FrontendSceneMain::ContinueWithOldClient() { frontend->continueOnCheckVersion = true; }

// ---- the hub

static bool UsesHub() { return GameConfig::Build->UseQuillonHub; }

// Changes the shared entry meta in place, so steps that read it afterwards get the proxies. An
// address without a proxy stays as it is.
static void SwitchToProxies(EntryMetaInfo& meta) {
    LCon::Log(" => Now in proxy mode");
    if (!meta.ProxyQuillonHubUrl.empty()) meta.QuillonHubUrl = meta.ProxyQuillonHubUrl;
    if (!meta.ProxyQuillonHubStatUrl.empty()) meta.QuillonHubStatUrl = meta.ProxyQuillonHubStatUrl;
    if (!meta.ProxyEntryUrl.empty()) meta.EntryUrl = meta.ProxyEntryUrl;
}

// Tries the hub's address once and goes over to the proxies if there is no answer with status 200.
// It doesn't fail the chain, and the proxies aren't tried here. It also runs in builds without the
// hub, because the switch concerns EntryUrl too.
static Routine CheckHubUrl() {
    LCon::Log("CheckHubUrl");
    auto meta = GameManager->EntryMeta;
    auto request = WebRequest::Get(meta->QuillonHubUrl + "/account/idp/v1/api/timecheck");
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
    YIELD(request);
    if (request->NetworkError() || request->status != 200) SwitchToProxies(*meta);
}

static Routine InitializeQuillonHub() {
    // The hub is initialized only once, so a later visit to the title screen passes straight
    // through.
    if (!UsesHub() || QuillonHubMain::IsInitialized()) co_return;
    QuillonHubMain::Initialize(GameManager->EntryMeta->QuillonHubUrl, GameManager->EntryMeta->QuillonHubStatUrl);
    YIELD(WaitForHubSuccess(QuillonAPIStep::Init));
}

// A developer can log in as any player, using that player's friend code.
static void BeginHubLogin() {
    constexpr int64_t shardDigits = 10000;
    auto local = DataManager::Instance().Local;
    if (!local->Contains(PlayerLocalData::Key::Dev_ExternalID)) return QuillonHubMain::Login();
    int64_t userID = DataHelper::ChangeBase32ToLong(local->Get(PlayerLocalData::Key::Dev_ExternalID, ""));
    // The division cuts off the four digits of the shard: 123450007 becomes 12345.
    QuillonHubMain::LoginExternal(std::to_string(userID / shardDigits));
}

Routine FrontendSceneMain::LoginQuillonHub() {
    if (UsesHub()) {
        BeginHubLogin();
        // Waits without WaitForHubSuccess, because that would throw before the language is set.
        YIELD(QuillonHubMain::WaitForResult(QuillonAPIStep::Login));
        SetLanguage(); // before RequireSuccess, so that an error is also shown in that language
        RequireSuccess(QuillonHubMain::GetResult(QuillonAPIStep::Login));
        ZentroAdapter::SetLoginUser(std::to_string(GameManager->Account->NoShardUserID()));
        ZentroAdapter::StartGameServer();
    }
    // Also done without the hub. The ID shown is then the one that ShowGameTitle has made from the
    // device, unless the account already had one.
    UpdateContactButton();
    ShowUserID();
}

static Routine GetCountryList() {
    if (!UsesHub()) co_return;
    QuillonHubMain::GetCountryList();
    YIELD(QuillonHubMain::WaitForResult(QuillonAPIStep::GetCountry));
    // A player who already has a shard can go on without the list, so a failed request stops only
    // those whose shard is still 0.
    bool needsShard = GameManager->Account->ShardID() == 0; // the country determines the shard
    if (needsShard) RequireSuccess(QuillonHubMain::GetResult(QuillonAPIStep::GetCountry));
}

// Has three outcomes: success goes on, a failure with a StatusCode of 0 or more ends the chain,
// and a negative one shows a message and waits until ContinueWithOldClient is called.
static Routine CheckClientVersion() {
    if (!UsesHub()) co_return;
    QuillonHubMain::CheckClientVersion();
    YIELD(QuillonHubMain::WaitForResult(QuillonAPIStep::Version));
    auto result = As<SystemResultOnQuillonHub>(QuillonHubMain::GetResult(QuillonAPIStep::Version));
    if (result->ResultCode == SystemResultCode::Success) co_return;
    bool mustUpdate = result->StatusCode >= 0;
    if (mustUpdate) FailWith(result);
    // Cleared before the message opens. Otherwise, consent from an earlier check would skip this
    // wait.
    frontend->continueOnCheckVersion = false;
    Screens::ProcessSystemResult(result, Screens::ResultAction::Default);
    while (!frontend->continueOnCheckVersion) YIELD();
}

static Routine CheckLoginPopup() {
    if (!UsesHub()) co_return;
    QuillonHubMain::CheckLoginPopup();
    YIELD(WaitForHubSuccess(QuillonAPIStep::LoginPopup));
}

// ---- the publisher

Routine FrontendSceneMain::InstallZentroSdk() {
    LCon::Log("[zentroSdk] start InstallZentroSdk");
    auto error = New<SdkResponse<std::string>>();
    ZentroAdapter::Install(GOAction<std::string, std::string>::New(object)->OnLive(
        [error](std::string text, std::string) { error->value = text; }));
    while (!error->value) YIELD();
    // The SDK reports success as an empty text; any other text is the error, which goes into the
    // result's log.
    auto code = error->value->empty() ? SystemResultCode::Success : SystemResultCode::Zentro_InitFailed;
    LCon::Log("[zentroSdk] end InstallZentroSdk : " + Name(code));
    RequireSuccess(SystemResult::New(code)->SetLog(*error->value));
}

// Never fails: after an error, it tries again until the player is logged in.
Routine FrontendSceneMain::LoginZentroSdk() {
    LCon::Log("[Zensdk] start Login");
    auto error = New<SdkResponse<int>>();
    // Kept in a member, because the button handlers pass the same action to the publisher when the
    // player chooses.
    loginAction =
        GOAction<int, std::string>::New(object)->OnLive([error](int code, std::string) { error->value = code; });
    // Each round makes one attempt and waits for its code. If the first code is 5, a second round
    // follows; if that brings 0, the loop ends.
    do {
        // Read before the reset below, because a value here means that an earlier attempt has
        // failed. On this channel, the buttons then appear even if the SDK says that the player is
        // logged in.
        bool playerChooses = ZentroAdapter::IsChannelYSDK() && (error->value || !ZentroAdapter::IsLogin());
        // Without this, the wait below would end at once on the old code.
        error->value.reset();
        if (playerChooses)
            SetLoginButtonsShown(true);
        else
            ZentroAdapter::Login(loginAction);
        do YIELD();
        while (!error->value);
    } while (error->value != 0);
    LCon::Log("[Zensdk] end Login : Success");
    SetLoginButtonsShown(false);
}

// ---- the game's data and its servers

Routine FrontendSceneMain::LoadAssetBundlesIfNoUpdates() {
    InitAssetProgress();
    auto loader = ResourceHelper::GetAssetBundleLoader();
    // Nothing is loaded here while an update is pending, because ConfirmDownloadingNewAssets,
    // which runs in parallel, then leads to the download scene or quits the game.
    bool loadsHere = GameConfig::Build->UseAssetBundle() && !loader->HasToDownloadNewAssetBundle() &&
                     GameConfig::Build->AssetBundleSrc() != GameConfig::AssetBundleSource::Mixed;
    if (loadsHere && !loader->IsAssetBundleLoaded()) {
        loader->SwitchToDownloadMode();
        auto onProgress = GOAction<std::string, AssetBundleLoader::AssetProgress>::New(object)->OnLive(
            [SELF](std::string, AssetBundleLoader::AssetProgress progress) { UpdateAssetProgress(progress); });
        YIELD(loader->DownloadAssetBundles(AssetBundleBuildType::Full, onProgress));
        // Both are reset after the bundles have been loaded and before the next step loads the
        // game data. This comes before the check for failure, so it also happens when the loading
        // fails.
        BlueprintStorage::Reset();
        ScriptManager::Reset();
        if (loader->GetState() == AssetBundleLoader::LoaderStates::AssetBundle_Failed) FailWith(loader->GetResult());
    }
    // Fills the assets' share even if nothing had to be loaded, or the bar couldn't reach 100%.
    assetProgress = ProgressRatioForAssets;
    ShowProgress();
}

// Joins the two parallel lists at the end of the chain: the login to the game server must wait
// until the tables are there, however fast the servers answer.
static Routine WaitForGameDataReady() {
    while (!BlueprintStorage::IsLoaded()) YIELD();
}

// Logs in to the game's servers and waits for the town's data. If the login fails, its context informs the player, and
// this step waits until they leave the scene.
static Routine ConnectToGameServer() {
    ZentroAdapter::TraceLoading(LoadingType::ProgressBar, LoadingStep::ProgressBarConnectToGameServer);
    GameManager->SetSingleMode(false);
    ZentroAdapter::RequestUnreadMessagesCount(true);
    JobHelper::Clear();
    // Compares the count from before the increment, so only the first attempt uses GameStart.
    // Attempts count, whether they succeed or not; later ones use ConnectionLoss.
    bool isFirst = GameManager->Account->LoginCount++ == 0;
    auto context = New<AuthCtxStart>(isFirst ? Orvo::ConnectionMode::GameStart : Orvo::ConnectionMode::ConnectionLoss);
    NetworkManager::Instance().BeginDSAuthSession(context);
    while (!context->isTownReady) YIELD();
}

// ---- the chain

void FrontendSceneMain::ShowGameTitle() {
    auto account = GameManager->Account;
    // Without the hub nobody assigns an ID, so it is a hash of the device's ID: the same device ID
    // gives the same user. An existing ID is kept.
    if (!UsesHub() && account->UserID() == 0) account->SetUserID(int32_t(Xxh32(ThisDevice->id)));
    SetLanguage();
    InitStartUpProgress();
    LoadGameTitle();
}

Routine FrontendSceneMain::AdvanceStartUpBar() {
    UpdateStartUpProgress();
    YIELD(); // lets the player see the bar advance
}

FlowStep FrontendSceneMain::Step(std::string name, Routine (FrontendSceneMain::*body)()) {
    // The body dereferences the scene without a check. This works because RoutineStep tests its
    // owner, which is the same scene, before it calls the body.
    return RoutineStep(std::move(name), this, [scene = Ptr(this), body] { return (*scene.*body)(); });
}

Routine FrontendSceneMain::WaitForPauseFlag() {
    while (pause) YIELD();
}

FlowStep FrontendSceneMain::GetObservable_WaitForPauseFlag() {
    return Step("WaitForPauseFlag", &FrontendSceneMain::WaitForPauseFlag);
}

// Counts when the chain is built, but advances when it runs. So add each counted step to the chain
// exactly once: one that is counted and never run would leave the bar short of its share. The
// advancing step has no name, which keeps it out of EndedSteps.
FlowStep FrontendSceneMain::CountStartUpPhase(FlowStep step) {
    ++totalStartUpPhase;
    return InSequence({step, Step("", &FrontendSceneMain::AdvanceStartUpBar)});
}

// Read this function from the bottom: the last list is the whole chain, and the three above are parts of it.
FlowStep FrontendSceneMain::GetFrontendFlowPhase1() {
    using namespace GameObservable;
    // The question about new assets comes first: if the player leaves for the download or quits,
    // its wait never ends, and no server is contacted.
    auto toTheServers = InSequence({
        RoutineStep("ConfirmDownloadingNewAssets", this, ConfirmDownloadingNewAssets),
        CountStartUpPhase(GetObservable_ConnectEntryServer(0)),
        CountStartUpPhase(GetObservable_SaveToHubIfNewShardID()),
        CountStartUpPhase(GetObservable_SaveStartUserID()),
        CountStartUpPhase(GetObservable_ConnectEntryServerIfAccountSwitched()),
        RoutineStep("WaitForGameDataReady", this, WaitForGameDataReady),
        CountStartUpPhase(RoutineStep("ConnectToGameServer", this, ConnectToGameServer)),
    });
    // The bundles come first, because loading them resets the tables and scripts.
    auto gameData = InSequence({
        Step("LoadAssetBundlesIfNoUpdates", &FrontendSceneMain::LoadAssetBundlesIfNoUpdates),
        GetObservable_LoadGameData(),
        GetObservable_PreloadWorld(),
    });
    // CheckHubUrl must end before InitializeQuillonHub, which reads the address that the check may
    // have replaced.
    auto toTheHub = InSequence({
        GetObservable_SetAssetUrl(),
        RoutineStep("CheckHubUrl", this, CheckHubUrl),
        RoutineStep("InitializeQuillonHub", this, InitializeQuillonHub),
    });
    // The entry meta comes early because the hub's steps read their addresses from it. A parallel
    // group ends when all its members have ended, so the title appears only after both the hub and
    // the publisher's SDK are ready, and the login follows. The last group runs the servers' steps
    // beside the loading of the game data, which is why both shares of the bar can grow at once.
    return InSequence({
        GetObservable_WaitForNetworkAvailable(),
        GetObservable_DownloadEntryMeta(),
        InParallel({toTheHub, Step("InstallZentroSdk", &FrontendSceneMain::InstallZentroSdk)}),
        ImmediateStep("ShowGameTitle", [SELF] { ShowGameTitle(); }),
        Step("LoginZentroSdk", &FrontendSceneMain::LoginZentroSdk),
        CountStartUpPhase(Step("LoginQuillonHub", &FrontendSceneMain::LoginQuillonHub)),
        InParallel({
            CountStartUpPhase(RoutineStep("GetCountryList", this, GetCountryList)),
            CountStartUpPhase(RoutineStep("CheckClientVersion", this, CheckClientVersion)),
        }),
        CountStartUpPhase(RoutineStep("CheckLoginPopup", this, CheckLoginPopup)),
        CountStartUpPhase(GetObservable_PrepareBlueprints()),
        CountStartUpPhase(GetObservable_PrepareAssetBundleMeta()),
        InParallel({toTheServers, gameData}),
    });
}
