/*
 * Shows the progress of a download while two figures act out a story in front of a changing
 * background. Play starts a routine that resets the stage and then runs the caller's scenes in an
 * endless loop. The remaining methods move the figures, fade the background and time the dialog.
 * Positions on the left and right mirror each other, so inwards is a positive x for the left
 * figure and a negative x for the right one.
 */
#include "features/download/download_screen.h"
#include "core/locale/string_util.h"
#include "core/resources/engine_util.h"
#include "engine/assets/assets.h"
#include "engine/object/component_type.h"
#include "engine/render/material.h"
#include "engine/tween/tween.h"
#include "ui/framework/widget_manager.h"
#include <cmath>

COMPONENT(DownloadScreen, DownloadScreenBase, (), (OnClickLeftDialog, OnClickRightDialog))

// The distance of each figure from its edge of the screen: inwards while it is visible, outwards while it is hidden.
static constexpr float FigureLOffsetX = 230, FigureROffsetX = 195;
static constexpr double DialogReadTimeOut = 3;
static constexpr float BackgroundFadeTime = 1.8f;

void DownloadScreen::DisplayProgress(std::string, AssetBundleLoader::AssetProgress progress) {
    int64_t done = progress.needDownloadedSize, all = progress.needDownloadSize;
    // Adds the finished part of the current bundle, in whole percents. With 1000 bytes done and a
    // bundle of 2000 at 0.257, this adds 26%, or 520, for a sum of 1520.
    if (!progress.isCaching) done += progress.size * std::llrint(progress.progress * 100) / 100;
    // The integer division rounds down: 1520 of 4100 gives 37, so the bar shows 0.37. With nothing
    // to download, the bar is full and the division by zero is avoided.
    progressBar->value = all > 0 ? float(done * 100 / all) / 100 : 1; // in steps of 1%
    current->text =
        StringUtil::GetAppUIString("ABProgress_DownloadSum", EngineUtil::GetMemory(done), EngineUtil::GetMemory(all));
    total->text.clear();
}

void DownloadScreen::MiniGameSet() {
    DownloadScreenBase::MiniGameSet();
    InitFigures(); // moves the figures off-screen immediately; they can't walk off, because they haven't entered yet
    InitDialogs();
    bottom->SetActive(false);
}

// ---- the story

void DownloadScreen::Play(std::vector<SceneGroup> scenes) {
    SetActive(true);
    StartRoutine(PlayScenes(std::move(scenes)));
}

// Takes the scenes by value, so that they live in the coroutine's frame for as long as it runs.
Routine DownloadScreen::PlayScenes(std::vector<SceneGroup> scenes) {
    InitFigures();
    InitDialogs();
    // Without a scene to yield to, the loop below would spin forever and never give control back.
    // This also covers an empty list of groups.
    if (std::ranges::all_of(scenes, &SceneGroup::empty)) co_return;
    for (;;)
        for (auto& group : scenes)
            for (auto& scene : group) YIELD(scene());
}

// Puts the figures behind the fence or, if that is below the screen, on the screen's lower edge.
void DownloadScreen::InitFigures() {
    // With a screen height of 1280, the lower edge is at -640. A fence at -700 gives -640, and a
    // fence at -500 stays at -500.
    float ground = std::max(fenceHeight->position.y, -float(WidgetManager::Instance().GetHeight()) / 2);
    bottom->position = {0, ground + 10, 0};
    left->object->position = {-FigureLOffsetX, ground, 0};
    right->object->position = {FigureROffsetX, ground, 0};
    left->HideFX();
    right->HideFX();
}

void DownloadScreen::InitDialogs() {
    left->HideDialog();
    right->HideDialog();
}

void DownloadScreen::AppearFigures() {
    left->Walk(-FigureLOffsetX, FigureLOffsetX, TweenType::easeInOutBack);
    right->Walk(FigureROffsetX, -FigureROffsetX, TweenType::easeInOutBack);
}

void DownloadScreen::DisappearFigures() {
    // Walk first puts a figure at its starting point, so call this only when the figures have
    // entered; otherwise they would jump into view.
    left->Walk(FigureLOffsetX, -FigureLOffsetX, TweenType::easeInBack);
    right->Walk(-FigureROffsetX, FigureROffsetX, TweenType::easeInBack);
}

void DownloadScreen::DisappearAll() {
    LDialogDisappear();
    RDialogDisappear();
    DisappearFigures();
}

// The image fades in sharp and goes out of focus when the figures enter.
void DownloadScreen::FadeInBackground(std::string bgResName) {
    constexpr float blurDelay = 2, fullBlur = 1.95f / 1024;
    auto material = background->material;
    auto blur = [material](float distance) { material->SetFloat("_Distance", distance); };
    background->texture = Assets::BuiltIn()->Load<gfx::Image>("Textures/" + bgResName);
    background->SetActive(true);
    background->color.a = 0;
    blur(0);
    Tween::Alpha(background->object, 1, BackgroundFadeTime, TweenType::easeOutExpo);
    // Starts after 2 seconds and takes 1.8, so opaqueBackground is set after 3.8 seconds, well
    // after the image itself has finished fading in.
    Tween::Value(background->object, 0, fullBlur, BackgroundFadeTime, TweenType::easeOutExpo, blur, [SELF] {
        opaqueBackground = true;
    }).Delay(blurDelay);
}

void DownloadScreen::FadeOutBackground() {
    // The image is deactivated only at the end, or the fade wouldn't be seen.
    Tween::Alpha(
        background->object, 0, BackgroundFadeTime, TweenType::easeOutExpo, [SELF] { background->SetActive(false); });
}

void DownloadScreen::Talk(Ptr<DownloadFigure> who, std::string stringID) {
    // Both figures share this time, so a new line from either one restarts the wait in
    // HadTimeToReadLine.
    dialogMessageBeginAt = Time::now;
    who->SetDialogMessage(StringUtil::GetAppUIString(stringID));
}

bool DownloadScreen::HadTimeToReadLine() const { return Time::now - dialogMessageBeginAt > DialogReadTimeOut; }
