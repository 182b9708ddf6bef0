#include "features/download/download_figure.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "foundation/string_util.h"

COMPONENT(DownloadFigure, Component)

static void ShowOnly(Ptr<SceneObject> pictures, const std::string& name) {
    for (auto& picture : pictures->Children()) {
        picture->SetActive(picture->name == name);
        picture->Get<Element>()->color.a = 1;
    }
}

static void FadeOut(Ptr<SceneObject> picture, float seconds, Ease ease = {}) {
    picture->Get<Element>()->color.a = 1;
    Tween::Alpha(picture, 0, seconds, ease, [picture] { picture->SetActive(false); });
}

static void FadeIn(Ptr<SceneObject> picture, float seconds, Ease ease = {}) {
    picture->SetActive(true);
    picture->Get<Element>()->color.a = 0;
    Tween::Alpha(picture, 1, seconds, ease);
}

// From the picture that is seen to another one.
static void CrossFade(Ptr<SceneObject> pictures, const std::string& name) {
    constexpr float seconds = 0.3f;
    Ptr<SceneObject> current, next;
    for (auto& picture : pictures->Children()) {
        if (picture->ActiveSelf()) current = picture;
        if (picture->name == name) next = picture;
    }
    if (current == next) return;
    for (auto& picture : pictures->Children()) Tween::CancelAll(picture); // of a change that was still under way
    for (auto& picture : pictures->Children()) picture->SetActive(picture == current);
    if (current) FadeOut(current, seconds);
    if (next) FadeIn(next, seconds);
}

void DownloadFigure::Set(FigurePoses p, FigureFaces f) {
    ShowOnly(pose, Name(p));
    ShowOnly(face, Name(f));
    ShowOnly(mouth, Name(f));
}

void DownloadFigure::Change(FigurePoses p, FigureFaces f, FigureMouths m) {
    CrossFade(pose, Name(p));
    CrossFade(face, Name(f));
    CrossFade(mouth, Name(m));
}

void DownloadFigure::Enter(float fromX, float toX, Ease ease) {
    object->position.x = fromX;
    Tween::MoveX(object, toX, 1.5f, ease);
}

void DownloadFigure::HideAll() {
    for (auto& mark : marks->Children()) mark->SetActive(false);
    dialog->SetActive(false);
}

void DownloadFigure::PlayFX(FigureFXs fx, float startDelay) {
    auto mark = marks->Find(std::to_string(int(fx) + 1));
    Tween::CancelAll(mark);
    if (fx == FigureFXs::Emphasize) { // twice, with a pause
        for (auto [at, on] : {std::pair(0.f, true), {0.4f, false}, {0.6f, true}, {1.f, false}})
            Tween::After(mark, startDelay + at, [mark, on] { mark->SetActive(on); });
    } else if (fx == FigureFXs::Sweat)
        PlayDrop(mark, startDelay, 0.6f, {0, -50, 0});
    else
        PlayDrop(mark, startDelay, 0.2f, Normalized(mark->Find("Dir")->position) * 20);
}

// Something that comes, moves and goes.
void DownloadFigure::PlayDrop(Ptr<SceneObject> fx, float startDelay, float moveTime, Vec3 to) {
    constexpr float fade = 0.3f, pause = 0.3f;
    auto sprite = fx->Find("Sprite");
    Tween::CancelAll(sprite);
    fx->SetActive(true);
    sprite->position = {};
    sprite->Get<Element>()->color.a = 0;
    Tween::Alpha(sprite, 1, fade).Delay(startDelay);
    Tween::Move(sprite, to, moveTime).Delay(startDelay + fade);
    Tween::Alpha(sprite, 0, fade, {}, [fx] { fx->SetActive(false); }).Delay(startDelay + fade + moveTime + pause);
}

void DownloadFigure::DialogAppear() {
    Tween::CancelAll(dialog);
    message->text.clear();
    FadeIn(dialog, 0.5f, TweenType::easeOutExpo);
}

void DownloadFigure::DialogDisappear() {
    if (!dialog->ActiveSelf()) return;
    Tween::CancelAll(dialog);
    FadeOut(dialog, 0.3f, TweenType::easeOutExpo);
}

void DownloadFigure::Talk(const std::string& stringID) {
    message->text = StringUtil::GetAppUIString(stringID);
    typewriter->Restart();
}
