#include "features/download/download_screen.h"
#include "engine/assets/assets.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/tween/tween.h"
#include "features/download/download_figure.h"
#include "features/download/download_screenplay.h"
#include "features/download/minigame_farm_slot.h"
#include "foundation/engine_util.h"
#include "foundation/string_util.h"
#include "ui/framework/widget_manager.h"
#include <cmath>

COMPONENT(DownloadScreen, WidgetBase, (), (SetWildPigScore, SetFarmScore))

static constexpr float FigureLOffsetX = 230, FigureROffsetX = 195; // on the stage, and as far beside it

// ---- the story

void DownloadScreen::Play(std::vector<std::vector<int>> scenes) {
    SetActive(true);
    StartRoutine(PlayScenes(std::move(scenes)));
}

Routine DownloadScreen::PlayScenes(std::vector<std::vector<int>> scenes) {
    InitFigures();
    for (;;) {
        for (size_t group = 0; group < scenes.size(); ++group)
            for (size_t i = 0; i < scenes[group].size(); ++i) YIELD(DownloadScreenplay::Scene(this, scenes[group][i]));
        YIELD(); // also when there is nothing to play
    }
}

// They stand on the lower line of the fence, or on the lower edge where the screen is low.
void DownloadScreen::InitFigures() {
    float ground = std::max(fenceHeight->position.y, -float(WidgetManager::Instance().GetHeight()) / 2);
    bottom->position = {0, ground + 10, 0};
    left->object->position = {-FigureLOffsetX, ground, 0};
    right->object->position = {FigureROffsetX, ground, 0};
    left->HideAll();
    right->HideAll();
}

void DownloadScreen::AppearFigures() {
    left->Enter(-FigureLOffsetX, FigureLOffsetX, TweenType::easeInOutBack);
    right->Enter(FigureROffsetX, -FigureROffsetX, TweenType::easeInOutBack);
}

void DownloadScreen::DisappearFigures() {
    left->Enter(FigureLOffsetX, -FigureLOffsetX, TweenType::easeInBack);
    right->Enter(-FigureROffsetX, FigureROffsetX, TweenType::easeInBack);
}

void DownloadScreen::DisappearAll() {
    left->DialogDisappear();
    right->DialogDisappear();
    DisappearFigures();
}

void DownloadScreen::FadeInBackground(const std::string& bgResName) {
    background->texture = Assets::BuiltIn()->Load<gfx::Image>("Textures/" + bgResName);
    background->SetActive(true);
    background->color.a = 0;
    Tween::Alpha(background->object, 1, 1.8f, TweenType::easeOutExpo);
}

void DownloadScreen::FadeOutBackground() {
    Tween::Alpha(background->object, 0, 1.8f, TweenType::easeOutExpo, [SELF] { background->SetActive(false); });
}

void DownloadScreen::Talk(Ptr<DownloadFigure> who, const std::string& stringID) {
    dialogMessageBeginAt = Time::now;
    who->Talk(stringID);
}

bool DownloadScreen::IsRead() const {
    constexpr double DialogReadTimeOut = 3;
    return Time::now - dialogMessageBeginAt > DialogReadTimeOut;
}

// ---- the download

void DownloadScreen::DisplayProgress(const AssetBundleLoader::AssetProgress& now) {
    int64_t done = now.needDownloadedSize;
    if (!now.isCaching) done += now.size * std::llrint(now.progress * 100) / 100;
    progress->value = now.needDownloadSize > 0 ? float(done * 100 / now.needDownloadSize) / 100 : 1; // whole percents
    current->text = StringUtil::GetAppUIString(
        "ABProgress_DownloadSum", EngineUtil::GetMemory(done), EngineUtil::GetMemory(now.needDownloadSize));
}

// ---- the game

void DownloadScreen::SetMiniGameDelegate(Action<> onClickFinish) { finishTouch->onClick = std::move(onClickFinish); }

void DownloadScreen::MiniGameSet() {
    miniGame->SetActive(true);
    InitFigures();
    bottom->SetActive(false);
    for (int i = 0; i < 9; ++i) {
        auto slot = miniGame->Find("Farms/MiniGame Farm Slot " + std::to_string(i))->Get<MinigameFarmSlot>();
        slot->UpdateDelegateSlot(
            i, [SELF](Ptr<SceneObject> o) { SetWildPigScore(o); }, [SELF](Ptr<SceneObject> o) { SetFarmScore(o); });
    }
    isMinigameMode = true;
}

void DownloadScreen::AddScore(int points) {
    int before = 0;
    Parse(score->text, before);
    score->text = std::to_string(std::max(before, 0) + points);
}

void DownloadScreen::SetWildPigScore(Ptr<SceneObject> selected) {
    if (selected->Get<MinigameFarmSlot>()->ClickPigAction()) AddScore(MinigameFarmSlot::SCORE_WILD_PIG);
}

void DownloadScreen::SetFarmScore(Ptr<SceneObject> selected) {
    if (selected->Get<MinigameFarmSlot>()->ClickFarmAction()) AddScore(MinigameFarmSlot::SCORE_FRAM);
}

void DownloadScreen::FinishMiniGame() {
    finishGame->SetActive(true);
    finalScore->text = score->text;
}

void DownloadScreen::FinishMiniGameClick() { finishGame->SetActive(false); }
