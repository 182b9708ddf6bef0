#pragma once
#include "core/assets/asset_bundle_loader.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

class DownloadFigure;
class MinigameFarmSlot;

// What the player sees while new assets arrive: how much there is, and a story or a game to pass the time.
class DownloadScreen final : public WidgetBase {
public:
    // The story, by the numbers of its scenes: group after group, again and again.
    void Play(std::vector<std::vector<int>> scenes);
    void DisplayProgress(const AssetBundleLoader::AssetProgress& now);

    // ---- the game
    bool isMinigameMode = false;
    void SetMiniGameDelegate(Action<> onClickFinish);
    void MiniGameSet();
    void FinishMiniGame();      // shows the score, and waits for the player
    void FinishMiniGameClick(); // closes it
    void SetWildPigScore(Ptr<SceneObject> selected);
    void SetFarmScore(Ptr<SceneObject> selected);

    // ---- the stage of the story
    void FadeInBackground(const std::string& bgResName);
    void FadeOutBackground();
    void AppearFigures();
    void DisappearFigures();
    void DisappearAll();
    bool IsRead() const; // the last line has stood long enough
    void Talk(Ptr<DownloadFigure> who, const std::string& stringID);

    Child<DownloadFigure> left{"FigureL/Base"}, right{"FigureR/Base"};

private:
    Routine PlayScenes(std::vector<std::vector<int>> scenes);
    void InitFigures();
    void AddScore(int points);

    Child<SlideBar> progress{"Anchor/Progress"};
    Child<TextLabel> current{"Anchor/Progress/Offset/Current"};
    Child<TextureView> background{"Background/BG"};
    Child<SceneObject> fenceHeight{"Background/FenceHeight"}, bottom{"Bottom"};
    Child<SceneObject> miniGame{"MiniGame"}, finishGame{"MiniGame/FinishGame"};
    Child<TextLabel> score{"MiniGame/Score/ScoreBox/Score"}, finalScore{"MiniGame/FinishGame/Score/ScoreBox/Score"};
    Child<TouchEvents> finishTouch{"MiniGame/FinishGame"};
    double dialogMessageBeginAt = 0;
};
