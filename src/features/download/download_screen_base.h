#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

class MinigameFarmSlot;

// What both download screens have: a progress bar, and a little game of nine plots with its score and its end panel.
class DownloadScreenBase : public WidgetBase {
public:
    bool isMinigameMode = false;

    void SetMiniGameDelegate(Action<> onClickFinish); // for the tap on the end panel
    virtual void MiniGameSet();                       // begins the game
    void FinishMiniGame();                            // shows the end panel
    void FinishMiniGameClick();                       // hides it
    void DisappearMiniGame();
    void SetWildPigScore(Ptr<SceneObject> selected); // a plot's pig was tapped
    void SetFarmScore(Ptr<SceneObject> selected);    // its corn
    bool IsOpaqueBackground() const { return opaqueBackground; }

    void OnDestroy() override;

protected:
    Child<SlideBar> progressBar{"Anchor/Progress"};
    Child<TextLabel> current{"Anchor/Progress/Offset/Current"}, total{"Anchor/Progress/Offset/Total"};
    bool opaqueBackground = false;

private:
    void AddScore(int points);

    Child<SceneObject> miniGame{"MiniGame"};
    Child<TouchEvents> finishGame{"MiniGame/FinishGame"};
    Child<TextLabel> score{"MiniGame/Score/ScoreBox/Score"}, finalScore{"MiniGame/FinishGame/Score/ScoreBox/Score"};
    std::vector<Ptr<MinigameFarmSlot>> minigameFarmSlots;
};
