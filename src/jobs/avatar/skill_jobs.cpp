/*
 * Stores new skill values in the player's data, creating entries for skills seen for the first
 * time, then refreshes the laboratory's mark.
 */
#include "jobs/avatar/skill_jobs.h"
#include "protocol/avatar.h"
#include "protocol/list_search.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/workshop_controllers.h"

namespace Jobs {
static Ref<Orvo::AvatarSkill> FindOrAddSkill(Blueprint::SkillType type) {
    auto skills = DataManager::Instance().MyAvatar->AvatarSkills;
    if (auto known = FindBy(skills, &Orvo::AvatarSkill::SkillType, type)) return known;
    // A new entry has just its type set; the caller fills in the rest.
    auto skill = New<Orvo::AvatarSkill>();
    skill->SkillType = type;
    skills.push_back(skill);
    return skill;
}

void ApplySkillChange(List<Ref<Orvo::SkillChangeBase>> changes) {
    if (!changes) return;
    for (auto& change : changes) {
        if (auto exp = change->SkillChangeExp) {
            // Leaves the level as it is, whereas a level change below brings its own experience
            // value.
            FindOrAddSkill(exp->SkillType)->SkillExp = exp->NewExp;
        } else if (auto level = change->SkillChangeLevel) {
            auto skill = FindOrAddSkill(level->SkillType);
            skill->SkillExp = level->NewExp;
            skill->SkillLevel = level->NewLevel;
        }
    }
    // Comes after all changes, so the mark reflects the final values. An empty list also gets
    // here, a null one doesn't.
    if (auto laboratory = BuildingManager::Instance().FindLaboratory()) laboratory->UpdateActionMark();
}
}
