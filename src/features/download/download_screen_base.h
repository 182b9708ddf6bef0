#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

class MinigameFarmSlot;

// Base of both download screens: a progress bar, and a mini game of nine plots with a score and an end panel.
class DownloadScreenBase : public WidgetBase {
public:
    bool isMinigameMode = false;

    void SetMiniGameDelegate(Action<> onClickFinish); // `onClickFinish`: called when the end panel is tapped
    virtual void MiniGameSet();                       // starts the game
    void FinishMiniGame();                            // shows the end panel
    void FinishMiniGameClick();                       // hides the end panel
    void DisappearMiniGame();
    void SetWildPigScore(Ptr<SceneObject> selected); // called when a plot's pig is tapped
    void SetFarmScore(Ptr<SceneObject> selected);    // called when a plot's corn is tapped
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
