/*
 * Joins a player's skill with its table rows and formats the result for display.
 */
#include "features/skills/skill_step.h"
#include "core/locale/number_extensions.h"
#include "core/resources/resource_helper.h"
#include "foundation/text/format.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"

SkillStep SkillStep::Of(const Orvo::AvatarSkill& skill) {
    auto rowOf = [&](int level) {
        return FindRow<Blueprint::Skill>(
            [&](auto& row) { return row.SkillType == skill.SkillType && row.SkillLevel == level; });
    };
    // The row for level + 1 doesn't exist at the last level, which makes `next` null.
    return {skill.SkillType, skill.SkillLevel, skill.SkillExp, rowOf(skill.SkillLevel), rowOf(skill.SkillLevel + 1)};
}

std::string SkillStep::Percent(int32_t perMille) {
    // A decimal is shown only when needed: 30 gives "3", without ".0".
    return ToNumberString(perMille / 10.0, perMille % 10 ? "N1" : "N0");
}

// A row that needs no experience counts as complete, which also avoids dividing by zero. With 30
// of 120 the result is 0.25.
float SkillStep::Progress() const { return row->Exp > 0 ? float(exp) / float(row->Exp) : 1; }

std::string SkillStep::ProgressText() const {
    return next ? ToNumberString(exp) + " / " + ToNumberString(row->Exp) : "";
}

Ref<gfx::Image> SkillStep::Icon() const { return ResourceHelper::GetSkillTexture(Format("Skill_{0}", Name(type))); }
