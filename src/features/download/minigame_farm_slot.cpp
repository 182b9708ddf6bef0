/*
 * Runs one plot of the mini game. Grow is a loop of about one pass per second that picks the image
 * from the growth so far, lets a pig in when it is due, and then raises or lowers the growth. Taps
 * come in through the handlers from UpdateDelegateSlot, whose owner calls ClickPigAction or
 * ClickFarmAction to learn whether they count. Both sides share the gauges and currentFarmState,
 * and whether the pig's object is active decides if the crop grows or shrinks, and sways or
 * trembles.
 */
#include "features/download/minigame_farm_slot.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/tween/tween_player.h"
#include "foundation/math/random.h"

COMPONENT(MinigameFarmSlot, Component)

static constexpr int COOLTIME_SEED = 4, COOLTIME_SPROUT00 = 10, GAUGE_MAX = 12; // growth at which the image changes
static constexpr int FARM_GAUGE = 1, WILD_PIG_GAUGE = -1; // growth per second: normally, and while the pig eats
static constexpr int COOLTIME_FARM = 4;                   // a plot stays empty for less than this many seconds
static constexpr int COOLTIME_WILD_PIG = 8;               // seconds of growth between two pigs
static constexpr float WILD_PIG_X = -100, SPROUT_Y = 40;  // positions of the hidden pig, and of the crops

// Restarts the image's animation. Does nothing if the template hasn't given it one.
template<class Animation> static void Restart(Ptr<SceneObject> picture) {
    if (auto animation = picture->Get<Animation>()) {
        animation->PlayForward();
        animation->ResetToBeginning();
    }
}

template<class Animation> static void Stop(Ptr<SceneObject> picture) {
    if (auto animation = picture->Get<Animation>()) animation->SetEnabled(false);
}

void MinigameFarmSlot::UpdateDelegateSlot(
    int index, Action<Ptr<SceneObject>> onClickWildPig, Action<Ptr<SceneObject>> onClickFarm) {
    this->index = index;
    // The handler passes on the plot's object, so that the receiver can tell which plot was
    // tapped.
    wildPig->Get<TouchEvents>()->onClick = [plot = object, onClickWildPig] { onClickWildPig(plot); };
    uiCorn->Get<TouchEvents>()->onClick = [plot = object, onClickFarm] { onClickFarm(plot); };
}

// ---- growth

void MinigameFarmSlot::Start() {
    Component::Start();
    InitFarmGuage();
    InitWildPigGauge();
    StartRoutine(Grow());
}

// Empties the plot and draws a new wait of one to three seconds before the next seed. Used at the
// start and after each harvest.
void MinigameFarmSlot::InitFarmGuage() {
    SetFarmImage(FarmState::Empty);
    randomFarmGauge = Random::Range(1, COOLTIME_FARM);
    framGauge = 0;
}

static MinigameFarmSlot::FarmState StageOf(int growth) {
    using enum MinigameFarmSlot::FarmState;
    // Growth 0 to 3 is a seed, 4 to 9 the first sprout, 10 and 11 the second, and 12 ripe corn.
    if (growth < COOLTIME_SEED) return Seed;
    if (growth < COOLTIME_SPROUT00) return Sprout00;
    return growth < GAUGE_MAX ? Sprout01 : Corn;
}

Routine MinigameFarmSlot::Grow() {
    for (;;) {
        // Only an empty plot waits here. The next line then plants it, as StageOf never returns
        // Empty.
        if (currentFarmState == FarmState::Empty) YIELD(WaitForSeconds(float(randomFarmGauge)));
        SetFarmImage(StageOf(framGauge));
        // Without a harvest, eight passes fill the gauge and the ninth brings the pig after one
        // more second. The gauge then stays full until the pig is chased away.
        if (wildPigGauge < COOLTIME_WILD_PIG) {
            ++wildPigGauge;
        } else if (!IsPigThere()) {
            YIELD(WaitForSeconds(1));
            // The corn may have been harvested during the wait, and a pig must not come to an
            // empty plot.
            if (currentFarmState != FarmState::Empty) SetWildPig(true);
        }
        CountGuage();
        YIELD(WaitForSeconds(1));
    }
}

void MinigameFarmSlot::CountGuage() {
    // Growth stops at 12, so ripe corn waits for the player. With a pig there, 12 becomes 11 and
    // the next pass shows the second sprout again. At 0 the crop remains a seed; a pig never
    // empties the plot.
    framGauge = std::clamp(framGauge + (IsPigThere() ? WILD_PIG_GAUGE : FARM_GAUGE), 0, GAUGE_MAX);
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
    // Grow calls this in every pass, so without the check the fades would start again each second.
    if (currentFarmState == state) return;
    // The old crop has to fade out before the state changes, because StopCropAnimation finds its
    // image through currentFarmState. FadeIn, on the other hand, needs the new state.
    if (auto crop = GetUISprout(currentFarmState)) FadeOut(crop);
    currentFarmState = state;
    if (auto crop = GetUISprout(state)) FadeIn(crop);
}

static void Bounce(Ptr<SceneObject> seed, Action<> done) {
    using enum TweenType;
    // Each delay is the sum of the durations before it, so the four parts follow one another, and
    // `done` comes after half a second.
    Tween::Scale(seed, {0.7f, 0.7f, 1}, 0.1f, easeOutQuad);
    Tween::Scale(seed, {1, 1, 1}, 0.1f, easeInQuad).Delay(0.1f);
    Tween::Scale(seed, {1.2f, 1.2f, 1}, 0.1f, easeOutQuad).Delay(0.2f);
    Tween::Scale(seed, {1, 1, 1}, 0.2f, easeInQuad, done).Delay(0.3f);
}

void MinigameFarmSlot::FadeIn(Ptr<Element> crop) {
    bool isSeed = currentFarmState == FarmState::Seed;
    // The pig can bring back a stage whose image is still fading out. That fade would work against
    // the new one and hide the crop at its end.
    Stop<AlphaTween>(crop->object);
    crop->color.a = 0;
    crop->SetActive(true);
    Tween::Alpha(crop->object, 1, isSeed ? 1 : 1.8f, TweenType::easeOutExpo);
    // The bounce and the crop's own animation both change the scale, so for a seed the second
    // waits for the first.
    if (isSeed)
        Bounce(crop->object, [SELF] { StartCropAnimation(); });
    else
        StartCropAnimation();
}

// Fades the crop out and hides it only at the end. The template must give each crop an AlphaTween,
// as it is used here without a check.
void MinigameFarmSlot::FadeOut(Ptr<Element> crop) {
    StopCropAnimation();
    Tween::CancelAll(crop->object);
    crop->Get<AlphaTween>()->onFinished = [crop, fung = Ptr<SpriteLoop>(cornFung)] {
        crop->SetActive(false);
        crop->object->scale = {1, 1, 1};
        // True only for the corn, since cornFung is its child. The effect of a harvest thus stays
        // visible while the corn fades.
        if (fung->object->Parent() == crop->object) fung->SetActive(false);
    };
    Restart<AlphaTween>(crop->object);
}

// Sprouts bob, and ripe corn pulses. While the pig is there, all of them tremble instead.
void MinigameFarmSlot::StartCropAnimation() {
    StopCropAnimation();
    auto crop = GetUISprout(currentFarmState);
    if (!crop) return;
    // Called again when the pig has arrived and when it is gone, which switches between the two
    // kinds of movement.
    if (IsPigThere()) {
        shakeTweenID = Tween::MoveX(crop->object, -5, 0.1f).PingPong();
    } else {
        Restart<PositionTween>(crop->object);
        Restart<ScaleTween>(crop->object);
    }
}

void MinigameFarmSlot::StopCropAnimation() {
    Tween::Cancel(shakeTweenID);
    auto crop = GetUISprout(currentFarmState);
    if (!crop) return;
    Stop<PositionTween>(crop->object);
    Stop<ScaleTween>(crop->object);
    // An animation can be stopped midway, so the crop is put back to its resting place.
    crop->object->position = {0, SPROUT_Y, 0};
}

// ---- the pig

void MinigameFarmSlot::SetWildPig(bool isPig) {
    // A pig that is fading out still counts as there. Until it is hidden, no new one can come, and
    // the crop goes on shrinking.
    if (isPig != IsPigThere()) isPig ? FadeInWildPig() : FadeOutWildPig();
}

void MinigameFarmSlot::FadeInWildPig() {
    auto pig = wildPig->object;
    pig->SetActive(true);
    // The pig slides from -100 to -50. It is active from the first moment, so the crop shrinks
    // already, but the trembling, the chewing and the taps begin only on arrival.
    Tween::MoveX(pig, WILD_PIG_X + 50, 0.5f, TweenType::easeInOutBack, [SELF, pig] {
        StartCropAnimation();
        Restart<ScaleTween>(pig); // makes it chew
        Restart<ColorTween>(pig);
        isWPClickAble = true;
    });
}

void MinigameFarmSlot::FadeOutWildPig() {
    auto pig = wildPig->object;
    // Cleared before the fade begins, so that further taps on the same pig earn nothing.
    isWPClickAble = false;
    Tween::CancelAll(pig);
    Stop<ColorTween>(pig); // the colour tween would also set the alpha
    pig->Get<AlphaTween>()->onFinished = [SELF] { FadeOutWildPigFinish(); };
    Restart<AlphaTween>(pig);
}

void MinigameFarmSlot::FadeOutWildPigFinish() {
    auto pig = wildPig->object;
    Stop<ScaleTween>(pig);
    // Must come before StartCropAnimation, which would otherwise still see the pig and let the
    // crop tremble. The lines below restore the hidden pig's position and look for its next visit.
    pig->SetActive(false);
    pig->position = {WILD_PIG_X, 0, 0};
    pig->scale = {1, 1, 1};
    wildPig->color = {};
    pigFung->SetActive(false);
    StartCropAnimation();
}

// ---- taps

bool MinigameFarmSlot::ClickPigAction() {
    if (!isWPClickAble) return false;
    pigFung->PlayOnce();
    ScoreAnimation(SCORE_WILD_PIG);
    SetWildPig(false);
    // The next pig has to wait for a full gauge again.
    InitWildPigGauge();
    return true;
}

bool MinigameFarmSlot::ClickFarmAction() {
    if (IsPigThere() || currentFarmState != FarmState::Corn) return false; // corn that is fading out is already gone
    cornFung->PlayOnce();
    Restart<ScaleTween>(cornFung->object);
    ScoreAnimation(SCORE_FRAM);
    // Sets the state to Empty at once, so a second tap on the fading corn fails the check above.
    InitFarmGuage();
    InitWildPigGauge();
    return true;
}

void MinigameFarmSlot::ScoreAnimation(int points) {
    auto label = scoreLabel->object;
    // Stops the rise of an earlier score, which would otherwise hide the label too soon when it
    // ends.
    Tween::CancelAll(label);
    scoreLabel->text = "+" + std::to_string(points);
    label->position = {};
    label->SetActive(true);
    Tween::MoveY(label, 50, 1, {}, [label] { label->SetActive(false); });
}
