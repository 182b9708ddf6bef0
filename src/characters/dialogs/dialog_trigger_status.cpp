/*
 * Limits how often a trigger fires: CanTrigger tests the count and time that SetTriggered records
 * and Reset starts afresh.
 */
#include "characters/dialogs/dialog_trigger_status.h"
#include "core/config/game_config.h"
#include "engine/time/time.h"
#include "foundation/math/random.h"
#include "scripting/dialog/dialog_nodes.h"

DialogTriggerStatus::DialogTriggerStatus(Ref<Zavivuvev::TriggerNode> node)
    : triggerNode(node), EventBitMask(node->WaitNode->EventBitMask), lastTriggerTime(Time::now) {}

DialogTriggerStatus::~DialogTriggerStatus() = default;

int DialogTriggerStatus::Priority() const { return triggerNode->Priority; }

bool DialogTriggerStatus::IsPeripheral() const {
    return HasAny(EventBitMask, EventBits(GameConfig::Dialog->PeriEventMask));
}

bool DialogTriggerStatus::CanTrigger() const {
    auto& node = *triggerNode;
    if (node.Count != node.INFINITE_COUNT && triggeredCount >= node.Count) return false;
    if (node.Period > 0 && Time::now < lastTriggerTime + node.Period) return false;
    // The draw starts at 1, so a Ratio of 0 never passes, and a Ratio of ALWAYS_RATIO passes each
    // time.
    return node.Ratio >= Random::Range(1, node.ALWAYS_RATIO);
}

void DialogTriggerStatus::SetTriggered() {
    ++triggeredCount;
    lastTriggerTime = Time::now;
}

void DialogTriggerStatus::Reset() {
    triggeredCount = 0;
    // The Period starts over too, so a trigger with a Period can't fire right after a reset.
    lastTriggerTime = Time::now;
}
