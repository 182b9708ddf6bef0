/*
 * Draws one skill of the list and passes clicks on to the SkillView above it. UpdateView must run
 * before any click, because it stores the SkillStep that SkillView reads back to fill its panels.
 */
#include "features/skills/skill_slot.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/skills/skill_view.h"
#include "foundation/text/format.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

COMPONENT(SkillSlot, Component, (), (OnClickLevelUp, OnClickIcon))

static int LevelOfFirstTree() {
    // Starts above the expected limits, so the first row replaces it. With an empty table it stays
    // 9999, which locks the tree skill for players below that level.
    int lowest = 9999;
    for (auto [id, tree] : Table<Blueprint::Tree>()) lowest = std::min<int>(lowest, tree->LevLimit);
    return lowest;
}

void SkillSlot::UpdateView(const Orvo::AvatarSkill& avatarSkill) {
    auto me = DataManager::Instance().MyAvatar;
    step = SkillStep::Of(avatarSkill);
    icon->texture = step.Icon();
    title->text = StringUtil::GetUIString(Format("Skill_Type_{0}", Name(step.type)));
    level->text = std::to_string(step.level);
    // Undoes the size that an interrupted pulse may have left behind.
    star->scale = {1, 1, 1};
    // Experience can exceed the requirement: 150 of 120 gives 1.25, which the bar shows as full
    // while the text keeps the real numbers.
    progressBar->value = std::min(step.Progress(), 1.f);
    progressText->text = step.ProgressText();
    timeBoost->text = SkillStep::Percent(step.row->TimeBoostPml) + "%";
    expBoost->text = SkillStep::Percent(step.row->ExpBoostPml) + "%";

    // Only the tree skill waits for a player level, that of the earliest tree. The others get 0
    // and so aren't locked.
    int firstLevel = step.type == Blueprint::SkillType::Tree ? LevelOfFirstTree() : 0;
    bool isLocked = me->Level < firstLevel;
    dim->SetActive(isLocked);
    limitLevel->text = StringUtil::GetLevel(firstLevel);
    // A locked skill shows neither button nor top-level mark, unless it has no next level.
    levelUp->SetActive(step.next && !isLocked);
    topLevel->SetActive(!step.next);
    dot->SetActive(me->CanSkillLevelUp(step.type));
}

void SkillSlot::PlayLevelUp() {
    constexpr float size = 1.3f, seconds = 0.3f;
    Tween::Scale(star, {size, size, size}, seconds, TweenType::easeOutQuad).PingPong(2);
}

void SkillSlot::OnClickLevelUp() { object->GetInParents<SkillView>()->TooltipActive(this); }

void SkillSlot::OnClickIcon() { object->GetInParents<SkillView>()->InfoTooltipActive(this); }
