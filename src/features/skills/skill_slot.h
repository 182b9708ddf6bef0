#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "features/skills/skill_step.h"

// A skill in the list of the skill screen: its level, its experience and what it does.
class SkillSlot final : public Component {
public:
    void UpdateView(const Orvo::AvatarSkill& avatarSkill);
    const SkillStep& Step() const { return step; }
    void PlayLevelUp(); // makes the skill's star pulse twice

    void OnClickLevelUp();
    void OnClickIcon();

private:
    Child<TextureView> icon{"Image/Icon"};
    Child<TextLabel> title{"Title/Label"};
    Child<SceneObject> star{"Title/Star"};
    Child<TextLabel> level{"Title/Star/Level"};
    Child<SlideBar> progressBar{"Progress"};
    Child<TextLabel> progressText{"Progress/Rate"};
    Child<TextLabel> timeBoost{"Time/Count"};
    Child<TextLabel> expBoost{"Exp/Count"};
    Child<SceneObject> levelUp{"LevelUp"};
    Child<SceneObject> dot{"LevelUp/Dot"};
    Child<SceneObject> topLevel{"TopLevel"};
    Child<SceneObject> dim{"Dim"};
    Child<TextLabel> limitLevel{"Dim/LimitLevel"};
    SkillStep step;
};
