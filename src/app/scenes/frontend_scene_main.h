#pragma once
#include "app/scenes/scene_main_base.h"
#include "app/startup/flow_step.h"
#include "core/assets/asset_bundle_loader.h"
#include "engine/ui/controls.h"

// The first scene of the game: the title and the progress bar (frontend_scene_main.cpp), and the steps that lead to the
// servers (frontend_flow.cpp).
class FrontendSceneMain final : public SceneMainBase {
public:
    static constexpr float ProgressRatioForStartUp = 0.3f, ProgressRatioForAssets = 0.7f; // shares of the bar
    static int64_t& startUserID(); // saved during the login, to notice a switch to another account
    static void ContinueWithOldClient();

    Ref<Template> background; // the landscape behind the title
    bool pause = false;       // while true, GetObservable_WaitForPauseFlag waits

    void Awake() override;
    void Start() override;

    void SetLanguage();
    void LoadGameTitle();
    void DisplayVersion();
    void UpdateContactButton();
    static void ShowPermissionMessage(); // reopens the message whenever the player closes it

    void InitStartUpProgress();
    void UpdateStartUpProgress();
    void InitAssetProgress();
    void UpdateAssetProgress(const AssetBundleLoader::AssetProgress& progress);

    void OnClickQQLogin();
    void OnClickWechatLogin();
    void OnClickGuestLogin();
    void OnClickCSInquire() {} // does nothing, because this publisher has no support chat

    FlowStep GetFrontendFlowPhase1();
    FlowStep GetObservable_WaitForPauseFlag(); // not in any chain: developers insert it where the startup should pause

private:
    void ShowProgress();
    void ShowUserID();
    void SetLoginButtonsShown(bool shown); // buttons for the one store whose players choose how to log in

    FlowStep Step(std::string name, Routine (FrontendSceneMain::*body)());
    FlowStep CountStartUpPhase(FlowStep step); // returns the step, followed by one that advances the progress bar
    void ShowGameTitle();
    Routine InstallZentroSdk();
    Routine LoginZentroSdk();
    Routine LoginQuillonHub();
    Routine LoadAssetBundlesIfNoUpdates();
    Routine WaitForPauseFlag();
    Routine AdvanceStartUpBar();

    int totalStartUpPhase = 0, currentStartUpPhase = 0;
    float startUpProgress = 0, assetProgress = 0;
    Ref<GOAction<int, std::string>> loginAction; // receives the publisher's response

    Child<TextureView> title{"UI Root/Panel (Back)/Anchor (Top)/Title"},
        subTitle{"UI Root/Panel (Back)/Anchor (Top)/Title/SubTitle"};
    Child<SceneObject> connecting{"UI Root/Panel (Back)/Anchor (Bottom)/Connecting"}; // shown until the bar appears
    Child<SceneObject> progressView{"UI Root/Panel (Back)/Anchor (Bottom)/Update"};
    Child<SlideBar> progressBar{"UI Root/Panel (Back)/Anchor (Bottom)/Update/Progress"};
    Child<SceneObject> startUpCaption{"UI Root/Panel (Back)/Anchor (Bottom)/Update/Progress/StartUp"};
    Child<SceneObject> assetCaption{"UI Root/Panel (Back)/Anchor (Bottom)/Update/Progress/Label"};
    Child<TextLabel> percentage{"UI Root/Panel (Back)/Anchor (Bottom)/Update/Progress/Rate"};
    Child<SceneObject> loginButtons{"UI Root/Panel (Back)/Anchor (Bottom)/Yingyongbao"};
    Child<TextLabel> version{"UI Root/Panel (Back)/Anchor (BottomRight)/Version"};
    Child<TextLabel> userID{"UI Root/Panel (Back)/Anchor (BottomLeft)/UserID"};
    Child<SceneObject> csButton{"UI Root/Panel (Back)/Anchor (TopRight)/Help"};
};
