/*
 * Ties the plots of the mini game to one score label. MiniGameSet gives each plot handlers that
 * come back here with the tapped plot's object; the plot decides whether the tap counts, and only
 * then are points added. The running score is kept in the label's text, which FinishMiniGame
 * copies to the end panel.
 */
#include "features/download/download_screen_base.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/tween/tween.h"
#include "features/download/minigame_farm_slot.h"

COMPONENT(DownloadScreenBase, WidgetBase, (), (SetWildPigScore, SetFarmScore, DisappearMiniGame))

void DownloadScreenBase::SetMiniGameDelegate(Action<> onClickFinish) { finishGame->onClick = std::move(onClickFinish); }

void DownloadScreenBase::MiniGameSet() {
    constexpr int plots = 9;
    miniGame->SetActive(true);
    // Without this, a second start would leave eighteen entries in the list.
    minigameFarmSlots.clear();
    for (int index = 0; index < plots; ++index) {
        auto slot = miniGame->Find("Farms/MiniGame Farm Slot " + std::to_string(index))->Get<MinigameFarmSlot>();
        slot->UpdateDelegateSlot(
            index, [SELF](Ptr<SceneObject> plot) { SetWildPigScore(plot); },
            [SELF](Ptr<SceneObject> plot) { SetFarmScore(plot); });
        minigameFarmSlots.push_back(slot);
    }
    isMinigameMode = true;
}

void DownloadScreenBase::SetWildPigScore(Ptr<SceneObject> selected) {
    if (selected->Get<MinigameFarmSlot>()->ClickPigAction()) AddScore(MinigameFarmSlot::SCORE_WILD_PIG);
}

void DownloadScreenBase::SetFarmScore(Ptr<SceneObject> selected) {
    if (selected->Get<MinigameFarmSlot>()->ClickFarmAction()) AddScore(MinigameFarmSlot::SCORE_FRAM);
}

void DownloadScreenBase::AddScore(int points) {
    int before = 0;
    Parse(score->text, before);
    // The label holds the sum: "50" and a pig worth 20 give "70". A negative number counts as 0.
    score->text = std::to_string(std::max(before, 0) + points);
}

void DownloadScreenBase::FinishMiniGame() {
    finishGame->SetActive(true);
    finalScore->text = score->text;
}

void DownloadScreenBase::FinishMiniGameClick() { finishGame->SetActive(false); }

void DownloadScreenBase::DisappearMiniGame() {
    // The end panel lies inside miniGame, so if it stayed active it would show again with the next
    // game.
    FinishMiniGameClick();
    miniGame->SetActive(false);
    isMinigameMode = false;
}

void DownloadScreenBase::OnDestroy() {
    WidgetBase::OnDestroy();
    Tween::CancelAll();
}
