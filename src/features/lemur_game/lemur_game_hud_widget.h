#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/sparkle_view.h"
#include "protocol/names.h"
#include "ui/framework/widget_base.h"

// Shows the total score of all players on a bar, with the hearts that they get at each step.
class LemurGameHUDWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "LemurGame HUD Widget";
    // If this is set before the widget starts, the widget plays the result instead of following a game.
    Ref<Orvo::LemurGameResultInfo> GameResult;

    void Play(Ref<Orvo::LemurGameResultInfo> result); // fills the bar again from 0, up to the result's total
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
