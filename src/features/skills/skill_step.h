#pragma once
#include "protocol/names.h"

namespace gfx {
class Image;
}

// A skill's progress towards its next level, for display.
struct SkillStep {
    static SkillStep Of(const Orvo::AvatarSkill& skill);
    static std::string Percent(int32_t perMille); // 25 gives "2.5"

    Blueprint::SkillType type = {};
    int level = 0;
    int64_t exp = 0;            // gained at this level
    Ref<Blueprint::Skill> row;  // the table row of this level, with its boosts and the cost of the next level
    Ref<Blueprint::Skill> next; // null at the last level

    float Progress() const;           // 1 or more: there is enough experience for the next level
    std::string ProgressText() const; // "30 / 120"; empty at the last level
    Ref<gfx::Image> Icon() const;
};
