/*
 * Runs the title scene and draws the progress of the startup chain. Awake prepares the session and
 * wakes GameManager; Start then builds and runs the chain from GetFrontendFlowPhase1, whose steps
 * call back into this class. The progress bar is the sum of two shares, startUpProgress and
 * assetProgress, which are kept apart because counted phases and asset loading can run in
 * parallel. The login buttons don't handle the response themselves: they pass on loginAction,
 * which LoginZentroSdk has created and waits for.
 */
#include "app/scenes/frontend_scene_main.h"
#include "app/startup/game_flow.h"
#include "app/startup/game_observer.h"
#include "app/startup/saved_settings.h"
#include "core/audio/sound_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/app_blueprint_storage.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "core/resources/engine_util.h"
#include "core/resources/resource_helper.h"
#include "engine/assets/assets.h"
#include "engine/device/device_info.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/render/screen.h"
#include "engine/tween/tween.h"
#include "foundation/log/log_channels.h"
#include "net/ts_scheduler.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/native/t_native_calls.h"
#include "platform/publisher/facebook_helper.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/data_helper.h"
#include "state/lock_storage.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include <cmath>

COMPONENT(FrontendSceneMain, SceneMainBase, (background),
    (OnClickQQLogin, OnClickWechatLogin, OnClickGuestLogin, OnClickCSInquire))

static void LogDevice() {
    // The safe area is stored as a corner and a size, but logged as two corners, to match the line
    // for the screen.
    auto safe = GUIUtil::GetSafeArea();
    LCon::Log("Application.persistentDataPath = " + EngineUtil::GetPersistentDataPath());
    LCon::Log("Graphics: " + ThisDevice->graphics);
    LCon::Log("Screen: {0},{1},{2},{3}", 0, 0, Screen->width, Screen->height);
    LCon::Log("SafeArea: {0},{1},{2},{3}", safe.x, safe.y, safe.x + safe.w, safe.y + safe.h);
}

void FrontendSceneMain::Awake() {
    Scheduler::Use(New<TSScheduler>());
    LockStorage->Reset();
    SavedSettings::LoadSavedSetting();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::None);
    SceneMainBase::Awake();
    LogDevice();
    Instantiate(background, object);
}

void FrontendSceneMain::Start() {
    if (!AppBlueprintStorage::Instance().IsLoaded()) AppBlueprintStorage::Instance().Load(); // widgets need it
    InputManager::Instance().EnableAllInput();
    SceneMainBase::Start();
    SendSceneChanged();
    JobHelper::Resume();
    SoundManager::Instance().PlayBgmAndAmbienceSound();
    DisplayVersion();
    FacebookHelper::FBInit();
    GameManager->AppStats->StartGameSession();
    // Building the chain also counts its phases, so totalStartUpPhase is final before the first
    // step runs.
    auto chain = GameObserver::GetGameObserver("FrontendEnd.Start").Run(GetFrontendFlowPhase1());
    GameFlow::GetDisposable()->Add(chain);
    Own(chain); // otherwise, the chain would never end if the player goes on to a download or the avatar maker
}

void FrontendSceneMain::SetLanguage() {
    Locale::Detect();
    // With a user ID of 0 the hub isn't told. LoginQuillonHub calls this again after the hub's
    // response, when there may be an ID.
    if (GameManager->Account->UserID()) QuillonHubPlugin::SetLanguage(Locale::Current()->GetQuillonHubLanguage());
}

// ---- the title and the widgets around it

static Ref<gfx::Image> ImageInPlayersLanguage(const std::string& texture) {
    auto in = [&](const std::string& language) {
        return Assets::BuiltIn()->Load<gfx::Image>(Format("Textures/{0}/{1}", language, texture));
    };
    // A texture that is missing in the player's language is replaced by the English one.
    auto own = in(Locale::Current()->Lang());
    return own ? own : in("en");
}

void FrontendSceneMain::LoadGameTitle() {
    // If the title is already visible, a second call must not restart the fade.
    if (title->object->ActiveSelf()) return;
    title->SetActive(true);
    title->texture = ImageInPlayersLanguage("Title");
    subTitle->texture = ImageInPlayersLanguage("SubTitle");
    subTitle->ResizeToImage();
    title->color.a = 0; // also hides the sub-title, which is its child
    Tween::Alpha(title->object, 1, 0.5f, TweenType::easeOutCubic);
}

void FrontendSceneMain::DisplayVersion() { version->text = GameConfig::GetVersionString(); }

void FrontendSceneMain::ShowUserID() {
    userID->SetActive(true);
    // Shown in base 32, the form that BeginHubLogin turns back into a number.
    userID->text = DataHelper::ChangeLongToBase32(GameManager->Account->UserID());
}

void FrontendSceneMain::UpdateContactButton() { csButton->SetActive(ZentroAdapter::IsHelpshiftAvailable()); }

void FrontendSceneMain::ShowPermissionMessage() {
    WidgetManager::Instance().SysMessagePopup(
        MessageType::Info, StringUtil::GetAppUIString("Alert_StoragePermission"), [] {
            TNativeCalls::RequestStoragePermission();
            ShowPermissionMessage();
        });
}

// The buttons and the progress view replace each other, so the bar is hidden while the player
// chooses how to log in.
void FrontendSceneMain::SetLoginButtonsShown(bool shown) {
    loginButtons->SetActive(shown);
    progressView->SetActive(!shown);
}

// These handlers need loginAction, which LoginZentroSdk sets before it shows the buttons. The
// response ends the wait in its loop, or starts another round there.
void FrontendSceneMain::OnClickQQLogin() { ZentroAdapter::Login(LoginType::QQ, loginAction); }

void FrontendSceneMain::OnClickWechatLogin() { ZentroAdapter::Login(LoginType::WECHAR, loginAction); }

void FrontendSceneMain::OnClickGuestLogin() { ZentroAdapter::Login(LoginType::GUEST, loginAction); }

// ---- the progress bar

void FrontendSceneMain::ShowProgress() {
    progressBar->value = startUpProgress + assetProgress;
    // Rounded to the nearest percent, so a sum that float arithmetic leaves just below 1 still
    // shows 100%.
    percentage->text = Format("{0}%", int(std::lround(progressBar->value * 100)));
}

void FrontendSceneMain::InitStartUpProgress() {
    ZentroAdapter::TraceLoading(LoadingType::ProgressBar, LoadingStep::ProgressBarStart);
    connecting->SetActive(false);
    progressView->SetActive(true);
    startUpCaption->SetActive(true);
    assetCaption->SetActive(false);
    ShowProgress();
}

void FrontendSceneMain::UpdateStartUpProgress() {
    // Called after a phase has ended, hence the increment first. GetFrontendFlowPhase1 counts 11
    // phases, so the sixth gives 6 * 0.3 / 11 = 0.16, and the bar shows 16% while assetProgress is
    // still 0.
    startUpProgress = float(++currentStartUpPhase) * ProgressRatioForStartUp / float(totalStartUpPhase);
    ShowProgress();
}

void FrontendSceneMain::InitAssetProgress() {
    // Without asset bundles there is nothing to load, so their share is filled at once.
    if (!GameConfig::Build->UseAssetBundle()) assetProgress = ProgressRatioForAssets;
    startUpCaption->SetActive(false);
    assetCaption->SetActive(true);
    ShowProgress();
}

void FrontendSceneMain::UpdateAssetProgress(const AssetBundleLoader::AssetProgress& progress) {
    int64_t total = ResourceHelper::GetAssetBundleLoader()->totalDownloadSize;
    // A negative progress or a total of 0 gives no usable ratio, and 0 would also be a division by
    // zero. The bar then stays where it is.
    bool isKnown = progress.progress >= 0 && total > 0;
    if (!isKnown) return;
    // Adds the loaded part of the current bundle to what was there before. With 80 downloaded, a
    // bundle of 40 at 0.5 and a total of 200, loaded is 100 and the share becomes 0.35.
    float loaded = float(progress.totalDownloadedSize) + float(progress.size) * progress.progress;
    assetProgress = loaded / float(total) * ProgressRatioForAssets;
    ShowProgress();
}
