/*
 * Supplies the steps from which the startup and travel chains are put together. Work that has to
 * wait is written as a routine and wrapped by Step; work that finishes at once becomes an
 * ImmediateStep. The steps pass no values to each other directly: they share the entry meta, the
 * asset loader and the account, so their order in a chain matters. The entry meta must be there
 * before the addresses are set or the entry server is contacted, and the start user ID must be
 * saved before it is compared. A step reports trouble by failing, which ends the chain and reaches
 * its observer.
 */
#include "app/startup/game_observable.h"
#include "app/game_main.h"
#include "app/scenes/frontend_scene_main.h"
#include "app/startup/download_question.h"
#include "app/startup/entry_meta_download.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/quality/device_cap_opt_out.h"
#include "core/resources/dialog_storage.h"
#include "core/resources/resource_helper.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/scene_helper.h"
#include "jobs/session/town_switch_jobs.h"
#include "net/entry_point_client.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/in_game_tools.h"
#include "platform/native/t_native_calls.h"
#include "platform/publisher/facebook_helper.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/script/script_manager.h"
#include <chrono>

namespace GameObservable {
using GameConfig::AssetBundleSource;
using LoaderStates = AssetBundleLoader::LoaderStates;

// The routine runs on GameMain instead of an object in the current scene, so a scene change
// doesn't stop it.
static FlowStep Step(std::string name, Fn<Routine()> body) {
    return RoutineStep(std::move(name), GameManager->GameMain, std::move(body));
}

// ---- addresses and data

static Routine WaitForNetworkAvailable() {
    // 0 means no network and keeps the loop going, with a check every quarter of a second and no
    // time limit. 1 is logged as Wifi, and any other value as WAN.
    int network;
    while (!(network = TNativeCalls::CheckNetworkAvailable())) YIELD(WaitForSeconds(0.25f));
    LCon::Log(network == 1 ? "Network: Wifi" : "Network: WAN");
}

// Reads the entry meta without a null check, so it must come after the step that downloads it.
// Bundles get a second address to fall back on, blueprints only one.
static void SetAssetUrl() {
    auto meta = GameManager->EntryMeta;
    ResourceHelper::SetAssetBundleUrls({meta->AssetUrl, meta->AssetFallbackUrl});
    ResourceHelper::SetBlueprintsUrls({meta->BlueprintsUrl});
}

// Blueprints are downloaded separately only in the Mixed_Full mode. With any other source the step
// succeeds at once.
static Routine PrepareBlueprints() {
    if (GameConfig::Build->AssetBundleSrc() != AssetBundleSource::Mixed_Full) co_return;
    auto loader = ResourceHelper::GetAssetBundleLoader();
    YIELD(loader->DownloadBlueprints(GameConfig::GetBlueprintsFilename()));
    // The loader keeps a failed download in its state, so the state has to be checked after the
    // wait for the chain to fail.
    if (loader->GetState() == LoaderStates::Blueprints_Failed) FailWith(loader->GetResult());
}

static Routine PrepareAssetBundleMeta() {
    auto loader = ResourceHelper::GetAssetBundleLoader();
    std::string file = GameConfig::GetAssetBundleMetaFilename();
    // The first matching source decides how the meta file is fetched. If none matches, nothing is
    // loaded, and only the check of the loader's state remains.
    if (GameConfig::Build->UseAssetBundleFromStreamingAssets())
        YIELD(loader->LoadMetaFileFromStreammingAssets(file, false));
    else if (GameConfig::Build->UseAssetBundleFromWWW())
        YIELD(loader->DownloadMetaFile(file));
    else if (GameConfig::Build->AssetBundleSrc() == AssetBundleSource::Mixed_Full)
        YIELD(loader->DownloadMetaFileForMixedOtaMode(file, false));
    if (loader->GetState() == LoaderStates::Meta_Failed) FailWith(loader->GetResult());
}

// Can run again in the same game: tables and dialogs that are already loaded are skipped, while
// the script manager is initialized on every call.
static void LoadTablesAndScripts() {
    if (!BlueprintStorage::IsLoaded()) {
        // The steady clock doesn't jump when the device's time is changed, so the measured
        // duration stays correct.
        auto begunAt = std::chrono::steady_clock::now();
        BlueprintStorage::Load(ResourceHelper::GetAssetBundleLoader()->GetBlueprintsReader());
        std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begunAt;
        LCon::Log("Loading blueprints ({0}ms)", int(taken.count()));
        // These two calls are inside the condition so that they run once after each actual load of
        // the tables, and not when the tables were already there.
        DeviceCapOptOut->Initialize();
        GameManager->Tools->ads->CacheBlueprint();
    }
    auto& dialogs = DialogStorage::Instance();
    if (GameConfig::Dialog->PreloadZavivuvevResource && !dialogs.IsLoaded()) dialogs.LoadAll();
    ScriptManager::Initialize();
}

static Routine LoadGameData() {
    if (GameConfig::Build->UseAssetBundle()) {
        auto loader = ResourceHelper::GetAssetBundleLoader();
        // Waits without end, so the later steps of the chain never start; the chain stays here
        // until it is disposed. Without new assets, the loop below waits frame by frame until the
        // bundles are loaded.
        if (loader->HasToDownloadNewAssetBundle()) YIELD(Forever());
        while (!loader->IsAssetBundleLoaded()) YIELD();
    }
    // The tables, dialogs and scripts are loaded in one go, without a wait between them, so an
    // exception from any of them ends up in the handler below.
    try {
        LoadTablesAndScripts();
    } catch (...) {
        // Deletes the updated files, so that they are downloaded again. Unlike bundles, they aren't checked by hash,
        // and a bad one would break every later start.
        ResourceHelper::GetAssetBundleLoader()->DeleteBlueprintsExternals();
        NetworkManager::Instance().ReleaseAuthSessions();
        // Keeps the original exception inside the result, so the observer gets a result code as
        // well as the cause.
        FailWith(SystemResult::New(SystemResultCode::Data_PreloadException)->SetException(std::current_exception()));
    }
}

FlowStep GetObservable_WaitForNetworkAvailable() { return Step("WaitForNetworkAvailable", WaitForNetworkAvailable); }

FlowStep GetObservable_DownloadEntryMeta() { return Step("DownloadEntryMeta", DownloadEntryMeta); }

FlowStep GetObservable_SetAssetUrl() { return ImmediateStep("SetAssetUrl", SetAssetUrl); }

FlowStep GetObservable_PrepareBlueprints() { return Step("PrepareBlueprints", PrepareBlueprints); }

FlowStep GetObservable_PrepareAssetBundleMeta() { return Step("PrepareAssetBundleMeta", PrepareAssetBundleMeta); }

FlowStep GetObservable_NotifyDownloadingNewAssets() {
    return Step("NotifyDownloadingNewAssets", NotifyDownloadingNewAssets);
}

FlowStep GetObservable_LoadGameData() { return Step("LoadGameData", LoadGameData); }

FlowStep GetObservable_PreloadWorld() {
    return ImmediateStep("PreloadWorld", [] { GameManager->PreloadWorldInObjectPool(); });
}

// ---- the account

static Routine ConnectEntryServer(int64_t townID) {
    // The client is a local variable of the routine, so it lives until the answer has arrived and
    // its result has been checked.
    auto client = New<EntryPointClient>();
    YIELD(client->RequestEntryServer(GameManager->EntryMeta->EntryUrl, townID));
    RequireSuccess(client->GetResult());
}

// If the game started with user 5 and linking an account changed it to user 9, the entry server is
// asked again, with 0 for the new player's own town. With an unchanged ID it does nothing.
static Routine ConnectEntryServerIfAccountSwitched() {
    if (GameManager->Account->UserID() != FrontendSceneMain::startUserID()) YIELD(ConnectEntryServer(0));
}

static Routine SaveToHubIfNewShardID() {
    if (!GameConfig::Build->UseQuillonHub || !GameManager->Account->NewShardID) co_return;
    QuillonHubMain::SetShardId(GameManager->Account->UserID());
    YIELD(WaitForHubSuccess(QuillonAPIStep::SetShardId));
    // Cleared only after the hub has confirmed. If the wait fails, the flag stays set and the next
    // run tries again.
    GameManager->Account->NewShardID = false;
}

// If the external service can't identify the player, the game continues without a linked account.
static Routine AwaitAccountCheck(QuillonAPIStep check) {
    YIELD(QuillonHubMain::WaitForResult(check));
    auto result = QuillonHubMain::GetResult(check);
    if (result->ResultCode != SystemResultCode::QuillonHub_External_Failed) RequireSuccess(result);
}

// There are three cases. Without a basic external login, the player is logged in, and that must
// succeed. With a login and a known ExternalID, the account is only checked, and an external
// failure is tolerated. With a login but no ExternalID, nothing happens.
static Routine CheckNativePlatformAccount() {
    // The player's refusal is saved on the device, so the login isn't offered again at each start.
    // Without a saved value it counts as not declined.
    bool hasDeclined = DataManager::Instance().Local->Get(PlayerLocalData::Key::External_Login_UserCancel, false);
    if (!GameConfig::Build->UseQuillonHub || hasDeclined) co_return;
    if (!QuillonHubMain::IsLoginBasicExternalAccount()) {
        QuillonHubMain::LoginBasicExternalAccount();
        YIELD(WaitForHubSuccess(QuillonAPIStep::ExternalAccount));
    } else if (!GameManager->Account->ExternalID.empty()) {
        QuillonHubMain::CheckExternalBaseAccount();
        YIELD(AwaitAccountCheck(QuillonAPIStep::ExternalAccount));
    }
}

static Routine CheckFacebookExternalAccount() {
    if (!GameConfig::Build->UseQuillonHub) co_return;
    while (!FacebookHelper::IsInit()) YIELD();
    // This is asked only after the wait above, as the login state is meaningful only once the
    // Facebook SDK is initialized.
    if (!FacebookHelper::IsLoggedIn()) co_return;
    QuillonHubMain::CheckExternalFacebookAccount(std::to_string(FacebookHelper::GetUserId()));
    YIELD(AwaitAccountCheck(QuillonAPIStep::FacebookAccount));
}

FlowStep GetObservable_ConnectEntryServer(int64_t townID) {
    // The lambda just calls the routine, which copies townID into its own frame, so the routine
    // doesn't depend on the lambda while it waits.
    return Step("ConnectEntryServer", [townID] { return ConnectEntryServer(townID); });
}

FlowStep GetObservable_SaveToHubIfNewShardID() { return Step("SaveToHubIfNewShardID", SaveToHubIfNewShardID); }

// Records the ID that ConnectEntryServerIfAccountSwitched compares with later, so it must come
// before the steps that can switch the account.
FlowStep GetObservable_SaveStartUserID() {
    return ImmediateStep("SaveStartUserID", [] { FrontendSceneMain::startUserID() = GameManager->Account->UserID(); });
}

FlowStep GetObservable_ConnectEntryServerIfAccountSwitched() {
    return Step("ConnectEntryServerIfAccountSwitched", ConnectEntryServerIfAccountSwitched);
}

FlowStep GetObservable_CheckNativePlatformAccount() {
    return Step("CheckNativePlatformAccount", CheckNativePlatformAccount);
}

FlowStep GetObservable_CheckFacebookExternalAccount() {
    return Step("CheckFacebookExternalAccount", CheckFacebookExternalAccount);
}

FlowStep GetObservable_InitIAP() { return ImmediateStep("InitIAP", ZentroAdapter::InitIAB); }

// ---- scenes

FlowStep GetObservable_LoadTown(Ref<AuthCtxStart> authCtx) {
    // The context is examined when the step runs, not when the chain is built, so isTownReady can
    // still become true during the earlier steps. If it is null or not ready, no job is pushed and
    // the chain still completes.
    return ImmediateStep("LoadTown", [authCtx] {
        if (authCtx && authCtx->isTownReady) JobHelper::Push(Jobs::PrepareTownScene(authCtx));
    });
}

FlowStep GetObservable_VisitTownInTown(Ref<IAuthContext> authCtx) {
    // The captured reference keeps the context alive until the step has run.
    return ImmediateStep("VisitTownInTown", [authCtx] { NetworkManager::Instance().BeginDSAuthSession(authCtx); });
}

FlowStep GetObservable_LoadAvatarScene() { return ImmediateStep("LoadAvatarScene", SceneHelper::LoadAvatarScene); }
}
