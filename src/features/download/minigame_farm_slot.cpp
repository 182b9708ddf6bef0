#include "features/download/minigame_farm_slot.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "foundation/random.h"

COMPONENT(MinigameFarmSlot, Component)

static constexpr int GAUGE_MAX = 12, COOLTIME_SEED = 4, COOLTIME_SPROUT00 = 10; // growth at which the picture changes
static constexpr int COOLTIME_WILD_PIG = 8;
static constexpr float WILD_PIG_X = -100; // where the pig waits

void MinigameFarmSlot::UpdateDelegateSlot(
    int no, Action<Ptr<SceneObject>> onClickWildPig, Action<Ptr<SceneObject>> onClickFarm) {
    index = no;
    pigTouch->onClick = [plot = object, onClickWildPig] { onClickWildPig(plot); };
    cornTouch->onClick = [plot = object, onClickFarm] { onClickFarm(plot); };
}

void MinigameFarmSlot::Start() {
    Component::Start();
    randomFarmGauge = Random::Range(1, 4);
    StartRoutine(Grow());
}

static MinigameFarmSlot::FarmState StageOf(int growth) {
    using enum MinigameFarmSlot::FarmState;
    return growth < COOLTIME_SEED ? Seed : growth < COOLTIME_SPROUT00 ? Sprout00 : growth < GAUGE_MAX ? Sprout01 : Corn;
}

Routine MinigameFarmSlot::Grow() {
    for (;;) {
        if (currentFarmState == FarmState::Empty) YIELD(WaitForSeconds(float(randomFarmGauge)));
        SetFarmImage(StageOf(framGauge));
        if (wildPigGauge < COOLTIME_WILD_PIG) {
            FadeOutWildPig();
            ++wildPigGauge;
        } else if (!IsPigThere()) {
            YIELD(WaitForSeconds(1));
            if (currentFarmState != FarmState::Empty) FadeInWildPig();
        }
        framGauge = std::clamp(framGauge + (IsPigThere() ? -1 : 1), 0, GAUGE_MAX);
        YIELD(WaitForSeconds(1));
    }
}

// ---- the crop

Ptr<Element> MinigameFarmSlot::GetUISprout(FarmState state) const {
    switch (state) {
    case FarmState::Seed: return uiSeed;
    case FarmState::Sprout00: return uiSprout00;
    case FarmState::Sprout01: return uiSprout01;
    case FarmState::Corn: return uiCorn;
    default: return nullptr;
    }
}

void MinigameFarmSlot::SetFarmImage(FarmState state) {
    if (currentFarmState == state) return;
    if (auto old = GetUISprout(currentFarmState)) {
        Tween::CancelAll(old->object);
        Tween::Alpha(old->object, 0, 0.4f, {}, [old] { old->SetActive(false); });
    }
    currentFarmState = state;
    if (auto crop = GetUISprout(state)) {
        Tween::CancelAll(crop->object);
        crop->color.a = 0;
        crop->SetActive(true);
        Idle(crop);
        Tween::Alpha(crop->object, 1, 1, TweenType::easeOutExpo);
    }
}

// A crop sways in the wind, a ripe one shines, and all tremble before the pig.
void MinigameFarmSlot::Idle(Ptr<Element> crop) {
    constexpr float SPROUT_Y = 40;
    if (!crop) return;
    Tween::CancelAll(crop->object);
    crop->color.a = 1;
    crop->object->position = {0, SPROUT_Y, 0};
    crop->object->scale = {1, 1, 1};
    if (IsPigThere())
        Tween::MoveX(crop->object, -5, 0.1f).PingPong();
    else if (crop == Ptr<Element>(uiCorn))
        Tween::Scale(crop->object, {1.15f, 1.15f, 1}, 0.5f, TweenType::easeInOutQuad).PingPong();
    else
        Tween::MoveY(crop->object, SPROUT_Y + 4, 0.6f, TweenType::easeInOutQuad).PingPong();
}

// ---- the pig

void MinigameFarmSlot::FadeInWildPig() {
    if (IsPigThere()) return;
    auto pig = wildPig->object;
    Tween::CancelAll(pig);
    wildPig->color.a = 1;
    pig->position.x = WILD_PIG_X;
    pig->SetActive(true);
    Tween::MoveX(pig, WILD_PIG_X + 50, 0.5f, TweenType::easeInOutBack, [SELF] {
        Idle(GetUISprout(currentFarmState));
        Tween::Scale(wildPig->object, {1.1f, 0.92f, 1}, 0.25f).PingPong(); // it chews
        isWPClickAble = true;
    });
}

void MinigameFarmSlot::FadeOutWildPig() {
    if (!IsPigThere()) return;
    isWPClickAble = false;
    auto pig = wildPig->object;
    Tween::CancelAll(pig);
    Tween::Alpha(pig, 0, 0.5f, {}, [SELF] {
        wildPig->object->SetActive(false);
        wildPig->object->scale = {1, 1, 1};
        Idle(GetUISprout(currentFarmState));
    });
}

// ---- taps

bool MinigameFarmSlot::ClickPigAction() {
    if (!isWPClickAble) return false;
    Flash(pigFung);
    ShowScore(SCORE_WILD_PIG);
    FadeOutWildPig();
    wildPigGauge = 0;
    return true;
}

bool MinigameFarmSlot::ClickFarmAction() {
    if (IsPigThere() || currentFarmState != FarmState::Corn)
        return false; // one that goes already counts no second time
    Flash(cornFung);
    ShowScore(SCORE_FRAM);
    SetFarmImage(FarmState::Empty);
    randomFarmGauge = Random::Range(1, 4);
    framGauge = wildPigGauge = 0;
    return true;
}

void MinigameFarmSlot::Flash(Ptr<SpriteLoop> effect) { effect->PlayOnce(); }

void MinigameFarmSlot::ShowScore(int points) {
    auto text = scoreLabel->object;
    Tween::CancelAll(text);
    scoreLabel->text = "+" + std::to_string(points);
    text->position = {};
    text->SetActive(true);
    Tween::MoveY(text, 50, 1, {}, [text] { text->SetActive(false); });
}
