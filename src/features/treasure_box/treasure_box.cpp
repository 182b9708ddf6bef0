/*
 * Plays the opening of a box from start to end: the icon fades in, hops, changes to its open
 * picture and releases the rewards. Afterwards the UI goes back to its basic state. The rewards
 * are handed over once, either during the animation or when the object is destroyed.
 */
#include "features/treasure_box/treasure_box.h"
#include "core/jobs/job_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "jobs/changes/asset_jobs.h"
#include "protocol/gacha.h"
#include "protocol/table.h"
#include "ui/framework/gui_util.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(TreasureBox, Component)

void TreasureBox::SetRewards(Ref<AssetArgs> found, int32_t treasureBoxRef) {
    rewards = std::move(found);
    icon->spriteName = Row<Blueprint::TreasureBox>(treasureBoxRef)->Name;
}

void TreasureBox::Start() {
    Component::Start();
    StartRoutine(Play());
}

Routine TreasureBox::Play() {
    // Waits for the whole animation, about 3.7 seconds (2/3 + 1 + 2).
    YIELD(StartRoutine(Open()));
    UIManager::Instance().ChangeToBasicState();
}

Routine TreasureBox::Open() {
    constexpr float fadeIn = 2 / 3.f, hopping = 1, reading = 2; // seconds
    hop->SetEnabled(false);
    icon->color.a = 0;
    Tween::Alpha(icon->object, 1, fadeIn, TweenType::easeInQuad);
    YIELD(WaitForSeconds(fadeIn));
    hop->SetEnabled(true);
    YIELD(WaitForSeconds(hopping));
    hop->SetEnabled(false);
    // The open picture has the name of the closed one with "Open" added.
    icon->spriteName += "Open";
    AcquireRewards(GUIUtil::UIWorldToUIScreenPoint(startPos->WorldPosition()));
    YIELD(WaitForSeconds(reading));
}

void TreasureBox::AcquireRewards(Vec2 origin) {
    // Clears the member, so that the later call from OnDestroy finds nothing to hand over.
    auto found = std::exchange(rewards, nullptr);
    if (found && !found->IsEmpty()) JobHelper::Push(Jobs::AcquireAssets(origin, found, /*isRareEffect=*/false));
}

void TreasureBox::OnDestroy() {
    AcquireRewards({});
    Component::OnDestroy();
}
