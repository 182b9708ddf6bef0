#pragma once
#include "core/assets/asset_bundle_loader.h"
#include "features/download/download_figure.h"
#include "features/download/download_screen_base.h"

// Shown while new assets are being downloaded, with the progress, and a story or a game to pass the time.
class DownloadScreen final : public DownloadScreenBase {
public:
    using SceneGroup = std::vector<Fn<Routine()>>; // each function plays one scene; a group's scenes belong together

    void Play(std::vector<SceneGroup> scenes); // plays the story: group after group, in a loop
    void MiniGameSet() override;               // shows the game instead of the story
    void DisplayProgress(std::string bundleName, AssetBundleLoader::AssetProgress progress);

    // ---- the story's background and figures
    void FadeInBackground(std::string bgResName);
    void FadeOutBackground();
    void AppearFigures();
    void DisappearFigures();
    void DisappearAll(); // hides both figures and their speech bubbles

    void LFigureSet(FigurePoses pose, FigureFaces face) { left->SetFigure(pose, face); }
    void LFigureChange(FigurePoses pose, FigureFaces face, FigureMouths mouth) {
        left->ChangeFigure(pose, face, mouth);
    }
    void LFigureFX(FigureFXs fx, float startDelay) { left->PlayFigureFX(fx, startDelay); }
    void LDialogAppear() { left->DialogAppear(); }
    void LDialogDisappear() { left->DialogDisappear(); }
    void LFigureTalk(std::string stringID) { Talk(left, stringID); }
    bool LDialogIsRead() const { return HadTimeToReadLine(); }

    void RFigureSet(FigurePoses pose, FigureFaces face) { right->SetFigure(pose, face); }
    void RFigureChange(FigurePoses pose, FigureFaces face, FigureMouths mouth) {
        right->ChangeFigure(pose, face, mouth);
    }
    void RFigureFX(FigureFXs fx, float startDelay) { right->PlayFigureFX(fx, startDelay); }
    void RDialogAppear() { right->DialogAppear(); }
    void RDialogDisappear() { right->DialogDisappear(); }
    void RFigureTalk(std::string stringID) { Talk(right, stringID); }
    bool RDialogIsRead() const { return HadTimeToReadLine(); }

    void OnClickLeftDialog() {} // a tap doesn't speed up the story
    void OnClickRightDialog() {}

private:
    Routine PlayScenes(std::vector<SceneGroup> scenes);
    void InitFigures();
    void InitDialogs();
    void Talk(Ptr<DownloadFigure> who, std::string stringID);
    bool HadTimeToReadLine() const; // whether the latest line, no matter who said it, has been shown long enough

    Child<DownloadFigure> left{"FigureL/Base"}, right{"FigureR/Base"};
    Child<TextureView> background{"Background/BG"};
    Child<SceneObject> fenceHeight{"Background/FenceHeight"}, bottom{"Bottom"};
    double dialogMessageBeginAt = 0;
};
