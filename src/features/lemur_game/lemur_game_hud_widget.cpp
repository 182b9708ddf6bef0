/*
 * Shows the score of the lemur game on a bar with markers for the reward steps, and slides in and
 * out of view. Start lays out the steps first, because UpdateTotalScore needs maxScore and the
 * markers. After that the score comes from one of two sources: a GameResult is played back as a
 * filling bar, and otherwise the running game's TotalScore is followed.
 */
#include "features/lemur_game/lemur_game_hud_widget.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/tween/tween.h"
#include "engine/ui/sparkle_view.h"
#include "protocol/dweller.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"
#include <ranges>

COMPONENT(LemurGameHUDWidget, WidgetBase)

static constexpr float LemurHudSlide = 100, LemurHudSlideSeconds = 0.3f;

void LemurGameHUDWidget::Start() {
    WidgetBase::Start();
    view->position = {0, LemurHudSlide, 0};
    LayOutSteps();
    if (GameResult) return Play(GameResult);

    auto game = DataManager::Instance().Town->LemurGame;
    UpdateTotalScore(game->TotalScore);
    // Sample passes on the latest score only when AnyGemFxFire fires, so the starting score has to
    // be set directly above.
    game->TotalScore.AsStream().Sample(game->AnyGemFxFire()).Subscribe(this, [this](int32_t score) {
        UpdateTotalScore(score);
        scoreFx->Play();
    });
}

void LemurGameHUDWidget::LayOutSteps() {
    std::vector<Ref<Blueprint::LemurScoreReward>> rewardRefs;
    for (auto [id, row] : Table<Blueprint::LemurScoreReward>()) rewardRefs.push_back(row);
    std::ranges::sort(rewardRefs, {}, [](auto& row) { return row->Score; });
    // The rows are sorted, so the last one has the highest score; the table needs at least one
    // row. The minimum of 1 prevents a division by zero.
    maxScore = std::max(rewardRefs.at(rewardRefs.size() - 1)->Score, 1);

    float width = progress->Get<Element>()->size.x;
    for (auto& row : rewardRefs | std::views::drop(1)) { // the lowest one is the start of the bar, without a marker
        auto marker = Instantiate(LoadTemplate("LemurGame Step"), markers);
        marker->name = std::to_string(steps.size() + 1);
        // Positions count from the middle of the bar. With a width of 400 and a maxScore of 200, a
        // step at 50 lands at 400 * (0.25 - 0.5) = -100.
        marker->position.x = width * (float(row->Score) / float(maxScore) - 0.5f);
        marker->Find("label")->Get<TextLabel>()->text = ToNumberString(row->Score);
        auto hearts = marker->Find("heart/qty")->Get<TextLabel>();
        hearts->text = ToNumberString(row->Heart);
        steps.push_back({row->Score, hearts});
    }
}

void LemurGameHUDWidget::UpdateTotalScore(int score) {
    constexpr float notReached = 0.6f;
    scoreLabel->text = ToNumberString(score);
    progress->Set(std::clamp(float(score) / float(maxScore), 0.f, 1.f));
    // A step counts as reached when the score equals it; the hearts of later steps are dimmed.
    for (auto& step : steps) step.hearts->color.a = score >= step.score ? 1 : notReached;
}

void LemurGameHUDWidget::Play(Ref<Orvo::LemurGameResultInfo> result) {
    // Otherwise two routines would write to the same bar in turn.
    if (filling) filling->Stop();
    filling = StartRoutine(FillScore(result->TotalScore));
}

Routine LemurGameHUDWidget::FillScore(int totalScore) {
    constexpr float secondsOfFullBar = 3;
    // The bar can't show more than maxScore, so a higher total doesn't lengthen the animation.
    // With a maxScore of 300 the bar gains 100 points a second, and a total of 150 takes 1.5
    // seconds.
    auto goal = float(std::min(totalScore, maxScore));
    for (float shown = 0; shown < goal; shown += float(maxScore) * Time::delta / secondsOfFullBar) {
        UpdateTotalScore(int(shown));
        YIELD();
    }
    // The loop stops short of the exact total, so it is set here, even when it lies above
    // maxScore.
    UpdateTotalScore(totalScore);
}

void LemurGameHUDWidget::OnShow() {
    WidgetBase::OnShow();
    // Also drops a slide out that is under way, whose ForceHide would otherwise hide the widget
    // again.
    Tween::CancelAll(view);
    Tween::MoveY(view, -LemurHudSlide, LemurHudSlideSeconds, TweenType::easeOutCubic);
}

bool LemurGameHUDWidget::OnHide() {
    WidgetBase::OnHide();
    Tween::CancelAll(view);
    // The widget is really hidden only at the end of the slide, so that the movement can be seen.
    Tween::MoveY(view, LemurHudSlide, LemurHudSlideSeconds, TweenType::easeInCubic, [SELF] { ForceHide(); });
    return false;
}
