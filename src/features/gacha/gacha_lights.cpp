// The lights of the capsule machine. They run around during a draw, and flicker otherwise.
#include "core/audio/sound_manager.h"
#include "core/jobs/job_helper.h"
#include "engine/object/parse.h"
#include "engine/tween/tween.h"
#include "engine/ui/ui_touches.h"
#include "features/gacha/gacha_widget.h"
#include "jobs/changes/asset_jobs.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"

static constexpr int Boxes = 12;

static int NextBox(int number) { return number % Boxes + 1; }

Ptr<GachaSlot> GachaWidget::SlotOf(int number) const {
    auto slot = slots->Find(std::to_string(number));
    return slot ? slot->Get<GachaSlot>() : nullptr;
}

// Moves the light to the next box. Skips boxes whose prizes have already been drawn, except the one that has just been
// drawn.
bool GachaWidget::MoveLight() {
    auto boxes = DataManager::Instance().MyAvatar->Gacha->BoxList;
    int number = selectedSlotBoxNo;
    for (int step = 0; step < Boxes; ++step) {
        number = NextBox(number);
        auto box = FindBy(boxes, &Orvo::GachaBox::BoxNo, int16_t(number));
        if (number != boxNo && (!box || box->BoxState == Orvo::GachaBoxState::Closed)) continue;
        if (auto left = SlotOf(std::exchange(selectedSlotBoxNo, number))) left->FadeLight(slotLightPlaySpeed);
        constexpr float volume = 0.6f;
        SoundManager::Instance().PlayUI(0, "2D-Gacha-Step", volume, false);
        SlotOf(number)->Light(); // stays lit until the light moves on, which takes longer towards the end
        return true;
    }
    return false;
}

Routine GachaWidget::PlaySlotAnim() {
    float total = 0, unused = 0, speed = maxSpeed;
    while (boxNo == 0 || selectedSlotBoxNo != boxNo || speed > minSpeed + breakSpeed) {
        total += Time::delta;
        const float rest = 1 - std::min(total, playSec) / playSec;
        speed = minSpeed + (maxSpeed - minSpeed) * rest * rest * rest * rest;
        for (unused += Time::delta; unused > 1 / speed; unused -= 1 / speed)
            if (!MoveLight()) break;
        YIELD();
    }
    constexpr int flashes = 3;
    constexpr float between = 0.5f, stopVolume = 0.2f;
    if (frameAnim) frameAnim->Stop();
    for (int flash = 0; flash < flashes; ++flash) {
        YIELD(WaitForSeconds(between));
        SlotOf(boxNo)->Flash(slotLightPlaySpeed);
        FlashFrame(frameLightPlaySpeed, [](int) { return true; });
    }
    SoundManager::Instance().PlayUI(0, "2D-Gacha-Stop", stopVolume, false);
    ShowRewardItem();
    YIELD(WaitForSeconds(1));
    spinning = nullptr;
    btnClose->SetActive(true);
    UpdateView();
    for (auto& button : {btnStart, btnRestart, btnChallenge}) // the player may still be tapping impatiently
        UITouches->IgnoreClicksUntilCalm(button);
    AlertIfCostRises();
    PlayIdleLights();
}

void GachaWidget::ShowRewardItem() {
    auto from = GUIUtil::UIWorldToUIScreenPoint(SlotOf(boxNo)->object->WorldPosition());
    if (assetArgs)
        JobHelper::Push(Jobs::AcquireAssets(from, std::exchange(assetArgs, nullptr), /*isRareEffect=*/false));
}

// ---- the frame

// Flashes the lights whose numbers `isMeant` accepts. They are in groups, and numbered within each group.
void GachaWidget::FlashFrame(float seconds, Fn<bool(int)> isMeant) {
    for (auto& group : lights->Children())
        for (auto& light : group->Children()) {
            int number = 0;
            if (!Parse(light->name, number) || !isMeant(number)) continue;
            light->Get<SpriteView>()->color.a = 1;
            constexpr float resting = 0.35f;
            Tween::Alpha(light, resting, seconds, TweenType::linear);
        }
}

Routine GachaWidget::PlayFrameAnim() {
    constexpr int inGroup = 9;
    constexpr float between = 0.1f;
    for (int lit = 1;; lit = lit % inGroup + 1) {
        FlashFrame(frameLightPlaySpeed, [=](int number) { return number == lit; });
        YIELD(WaitForSeconds(between));
    }
}

void GachaWidget::PlayIdleLights() {
    StartUnlessRunning(frameAnim, WaitFrameAnim());
    StartUnlessRunning(slotAnim, WaitSlotAnim());
}

Routine GachaWidget::WaitFrameAnim() {
    for (int odd = 1;; odd = 1 - odd) {
        FlashFrame(frameLightWaitSpeed, [=](int number) { return number % 2 == odd; });
        YIELD(WaitForSeconds(1));
    }
}

Routine GachaWidget::WaitSlotAnim() {
    constexpr float between = 0.7f, strength = 0.3f; // faint, otherwise it would look like another draw
    for (;;) {
        selectedSlotBoxNo = NextBox(selectedSlotBoxNo);
        SlotOf(selectedSlotBoxNo)->Flash(slotLightWaitSpeed, strength);
        YIELD(WaitForSeconds(between));
    }
}
