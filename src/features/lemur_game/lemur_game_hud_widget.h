#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/sparkle_view.h"
#include "protocol/names.h"
#include "ui/framework/widget_base.h"

// The score of all players together, on a bar with the hearts that each step brings.
class LemurGameHUDWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "LemurGame HUD Widget";
    Ref<Orvo::LemurGameResultInfo> GameResult; // set before it starts: it replays that, and follows no game

    void Play(Ref<Orvo::LemurGameResultInfo> result); // fills the bar anew, up to that total
    void UpdateTotalScore(int score);

    void Start() override;

protected:
    void OnShow() override;
    bool OnHide() override;

private:
    void LayOutSteps();
    Routine FillScore(int totalScore);

    struct Step {
        int score;
        Ptr<TextLabel> hearts;
    };
    Child<SceneObject> view{"DRT"}, markers{"DRT/progress/steps"};
    Child<SlideBar> progress{"DRT/progress"};
    Child<TextLabel> scoreLabel{"DRT/score/label"};
    Child<SparkleView> scoreFx{"DRT/score/fx"};
    std::vector<Step> steps;
    int maxScore = 1;
    Ptr<Running> filling;
};
