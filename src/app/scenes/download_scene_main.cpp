/*
 * Downloads the full set of asset bundles while the player watches stories or plays a minigame,
 * then continues into the game. The entertainment and the download start together in Start and run
 * side by side. With stories, the end of the download leads straight to FinishDownload; with the
 * minigame, the screen's delegate does. FinishDownload resets the tables and runs a chain of steps
 * that depends on the scene the player came from.
 */
#include "app/scenes/download_scene_main.h"
#include "app/startup/game_flow.h"
#include "app/startup/game_observable.h"
#include "app/startup/game_observer.h"
#include "core/audio/sound_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/download/download_screen.h"
#include "features/download/download_screenplay.h"
#include "foundation/math/random.h"
#include "jobs/session/login_contexts.h"
#include "net/network_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/screens/system_result_alert.h"
#include <algorithm>

COMPONENT(DownloadSceneMain, SceneMainBase, (downloadScreen, isMinigameMode), (FinishDownload))

namespace {
struct DownloadSceneOrigin final : Obj {
    SceneType scene = SceneType::None;
};
PerGame<DownloadSceneOrigin> downloadSceneOrigin;
}

// Returns a reference, so that the value can also be set through it. It is stored per game and not
// in the component, so it can be set before this scene exists.
SceneType& DownloadSceneMain::ComeFrom() { return downloadSceneOrigin->scene; }

void DownloadSceneMain::Awake() {
    SceneMainBase::Awake();
    // Done in Awake, so the loader is in this mode before Start begins the download.
    ResourceHelper::GetAssetBundleLoader()->SwitchToDownloadMode();
}

void DownloadSceneMain::Start() {
    SceneMainBase::Start();
    SendSceneChanged();
    ShowGameOrStories();
    StartRoutine(Download());
}

// Shuffles the groups but not the scenes within them, so Scene1 still comes right before Scene2,
// and Scene3 before Scene4. Five groups allow 120 orders.
static std::vector<DownloadScreen::SceneGroup> ShuffledStories(Ptr<DownloadScreenplay> screenplay) {
    using Play = DownloadScreenplay;
    // Wraps a method so that the scene starts only when the screen calls it. The screenplay is
    // captured by value, as the wrapper outlives this function.
    auto scene = [=](Routine (Play::*play)()) -> Fn<Routine()> { return [=] { return (*screenplay.*play)(); }; };
    std::vector<DownloadScreen::SceneGroup> stories = {{scene(&Play::Scene1), scene(&Play::Scene2)},
        {scene(&Play::Scene3), scene(&Play::Scene4)}, {scene(&Play::Scene5)}, {scene(&Play::Scene6)},
        {scene(&Play::Scene7)}};
    std::ranges::shuffle(stories, Random::generator->bits);
    return stories;
}

void DownloadSceneMain::ShowGameOrStories() {
    if (isMinigameMode) {
        SoundManager::Instance().PlayBgmAndAmbienceSound();
        // Set before the minigame is set up, so the way out exists from the start.
        downloadScreen->SetMiniGameDelegate([SELF] { FinishDownload(); });
        downloadScreen->MiniGameSet();
    } else
        downloadScreen->Play(ShuffledStories(downloadScreen->Get<DownloadScreenplay>()));
}

Routine DownloadSceneMain::Download() {
    auto loader = ResourceHelper::GetAssetBundleLoader();
    auto onProgress = GOAction<std::string, AssetBundleLoader::AssetProgress>::New(downloadScreen->object)
                          ->OnLive([SELF](std::string bundleName, AssetBundleLoader::AssetProgress progress) {
                              downloadScreen->DisplayProgress(bundleName, progress);
                          });
    // The routine waits here until the loader is done, and only then is its state meaningful.
    YIELD(loader->DownloadAssetBundles(AssetBundleBuildType::Full, onProgress));
    // After a failure, the result is shown and this routine doesn't go on to FinishDownload.
    if (loader->GetState() == AssetBundleLoader::LoaderStates::AssetBundle_Failed)
        Screens::ProcessSystemResult(loader->GetResult(), Screens::ResultAction::Default);
    else if (downloadScreen->isMinigameMode)
        downloadScreen->FinishMiniGame(); // the player decides when to continue
    else
        FinishDownload();
}

// The session begins when the chain reaches this step, not when the chain is built.
static FlowStep GetObservable_ContinueAfterDownload(Orvo::ConnectionMode mode) {
    return ImmediateStep(
        "ContinueAfterDownload", [mode] { NetworkManager::Instance().BeginDSAuthSession(New<AuthCtxStart>(mode)); });
}

static FlowStep ChainAfterDownload(SceneType comeFrom) {
    using namespace GameObservable;
    // Coming from the front menu means a full game start, which also preloads the world and saves
    // the shard and user IDs. Any other origin, including None, takes the shorter chain for a town
    // visit. In both, the login session comes last, as it needs the data and the connection from
    // the steps before.
    if (comeFrom == SceneType::FrontendMenu)
        return InSequence({
            GetObservable_LoadGameData(),
            GetObservable_PreloadWorld(),
            GetObservable_ConnectEntryServer(0),
            GetObservable_SaveToHubIfNewShardID(),
            GetObservable_SaveStartUserID(),
            GetObservable_InitIAP(),
            GetObservable_ConnectEntryServerIfAccountSwitched(),
            GetObservable_ContinueAfterDownload(Orvo::ConnectionMode::GameStart),
        });
    return InSequence({
        GetObservable_LoadGameData(),
        GetObservable_InitIAP(),
        GetObservable_ConnectEntryServer(0),
        GetObservable_ContinueAfterDownload(Orvo::ConnectionMode::ForTownVisit),
    });
}

void DownloadSceneMain::FinishDownload() {
    if (downloadScreen->isMinigameMode) downloadScreen->FinishMiniGameClick();
    BlueprintStorage::Reset(); // the new bundles hold newer tables
    // GameFlow holds the running chain, not this scene, so it isn't tied to the life of this
    // component.
    GameFlow::GetDisposable()->Add(GameObserver::GetGameObserver("FinishDownload").Run(ChainAfterDownload(ComeFrom())));
}
