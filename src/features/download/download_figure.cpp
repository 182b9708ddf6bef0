/*
 * Animates a figure by switching, fading and moving its child objects. Poses, faces and mouths are
 * found by name, so the children's names must match the enum values. Fades cancel the tweens on
 * their widget first, so the latest call decides whether it ends up visible. No method waits for
 * its animation; pacing is up to the caller.
 */
#include "features/download/download_figure.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"

COMPONENT(DownloadFigure, Component)

static constexpr float FadeTime = 0.3f;

static void SetWidgetAlpha(Ptr<SceneObject> widget, float alpha) { widget->Get<Element>()->color.a = alpha; }

// If the widget is visible, begins at its current alpha, because this fade may replace one that is still running.
static void FadeIn(Ptr<SceneObject> widget, float seconds, Ease ease = {}) {
    // A fade-out that is still running would otherwise deactivate the widget at its end.
    Tween::CancelAll(widget);
    if (!widget->ActiveSelf()) SetWidgetAlpha(widget, 0);
    widget->SetActive(true);
    Tween::Alpha(widget, 1, seconds, ease);
}

static void FadeOut(Ptr<SceneObject> widget, Ease ease = {}) {
    Tween::CancelAll(widget);
    // The widget stays active until it is fully transparent; deactivating it now would skip the
    // fade.
    Tween::Alpha(widget, 0, FadeTime, ease, [widget] { widget->SetActive(false); });
}

// ---- looks

static void ShowOnly(Ptr<SceneObject> pictures, const std::string& name) {
    for (auto& picture : pictures->Children()) {
        Tween::CancelAll(picture);
        picture->SetActive(picture->name == name);
        // Hidden pictures are reset too, since a cancelled fade may have left them half
        // transparent.
        SetWidgetAlpha(picture, 1);
    }
}

static void CrossFade(Ptr<SceneObject> pictures, const std::string& name) {
    for (auto& picture : pictures->Children()) {
        // The chosen picture may be visible already. At full alpha, its fade changes nothing.
        if (picture->name == name)
            FadeIn(picture, FadeTime);
        else if (picture->ActiveSelf())
            FadeOut(picture);
    }
}

void DownloadFigure::SetFigure(FigurePoses pose, FigureFaces face) {
    ShowOnly(poses, Name(pose));
    ShowOnly(faces, Name(face));
    // Works because FigureMouths has the same names as FigureFaces.
    ShowOnly(mouths, Name(face));
}

void DownloadFigure::ChangeFigure(FigurePoses pose, FigureFaces face, FigureMouths mouth) {
    CrossFade(poses, Name(pose));
    CrossFade(faces, Name(face));
    CrossFade(mouths, Name(mouth));
}

void DownloadFigure::Walk(float fromX, float toX, Ease ease) {
    object->position.x = fromX;
    Tween::MoveX(object, toX, 1.5f, ease);
}

// ---- emotion marks

static void PlayEmphasize(Ptr<SceneObject> mark, float startDelay) { // shows the mark twice, with a pause in between
    Tween::CancelAll(mark);
    // With a delay of 1, the mark is on from 1 to 1.4 and from 1.6 to 2 seconds.
    for (auto [at, on] : {std::pair(0.f, true), {0.4f, false}, {0.6f, true}, {1.f, false}})
        Tween::After(mark, startDelay + at, [mark, on] { mark->SetActive(on); });
}

// The mark's sprite fades in, moves, rests for a moment and fades out.
static void PlayDrift(Ptr<SceneObject> mark, float startDelay, float moveTime, Vec3 to) {
    constexpr float rest = 0.3f;
    auto sprite = mark->Find("Sprite");
    Tween::CancelAll(sprite);
    // The mark can be active during the delay, because its sprite stays transparent until the fade
    // starts.
    mark->SetActive(true);
    sprite->position = {};
    SetWidgetAlpha(sprite, 0);
    Tween::Alpha(sprite, 1, FadeTime).Delay(startDelay);
    Tween::Move(sprite, to, moveTime).Delay(startDelay + FadeTime);
    auto hide = [mark] { mark->SetActive(false); };
    // The delays chain the steps. For the sweat mark without a start delay, the sprite fades in
    // until 0.3, moves until 0.9, rests until 1.2 and is gone at 1.5 seconds.
    Tween::Alpha(sprite, 0, FadeTime, {}, hide).Delay(startDelay + FadeTime + moveTime + rest);
}

static void PlaySweat(Ptr<SceneObject> mark, float startDelay) { PlayDrift(mark, startDelay, 0.6f, {0, -50, 0}); }

static void PlaySigh(Ptr<SceneObject> mark, float startDelay) {
    // Only the direction of "Dir" counts, not its distance: a position of (30, 40, 0) gives a move
    // of (12, 16, 0).
    PlayDrift(mark, startDelay, 0.2f, Normalized(mark->Find("Dir")->position) * 20);
}

void DownloadFigure::PlayFigureFX(FigureFXs fx, float startDelay) {
    // The enum starts at 0 but the children at 1, so Sweat, with the value 1, finds the child "2".
    auto mark = marks->Find(std::to_string(int(fx) + 1));
    switch (fx) {
    case FigureFXs::Emphasize: return PlayEmphasize(mark, startDelay);
    case FigureFXs::Sweat: return PlaySweat(mark, startDelay);
    case FigureFXs::Sigh: return PlaySigh(mark, startDelay);
    }
}

void DownloadFigure::HideFX() {
    for (auto& mark : marks->Children()) mark->SetActive(false);
}

// ---- the speech bubble

void DownloadFigure::DialogAppear() {
    // Otherwise the previous line would show while the bubble fades in.
    message->text.clear();
    FadeIn(dialog, 0.5f, TweenType::easeOutExpo);
}

void DownloadFigure::DialogDisappear() {
    if (dialog->ActiveSelf()) FadeOut(dialog, TweenType::easeOutExpo);
}

void DownloadFigure::SetDialogMessage(std::string text) {
    message->text = std::move(text);
    typewriter->Restart();
}
