#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

class FactoryData;

// What a skill of factories does, as in the piece FactorySkillTip.
class FactorySkillTip final : public Component {
public:
    static std::string TextOf(const Blueprint::FactorySkill& skill, const std::string& part); // "Title", "Desc1"
    void Show(const Blueprint::FactorySkill& skill, bool withShortCut);

private:
    Child<Element> background{"Bg"};
    Child<SceneObject> shortCut{"ShortCut", optional};
    Child<TextLabel> title{"Title"};
    Child<TextLabel> firstLine{"Desc1"};
    Child<TextLabel> secondLine{"Desc2"};
};

// Part of the factory screen, once the player may have such skills: an icon for each, which is lit and counts down while
// the skill runs. The icons are children named after the skills' types.
class FactorySkillBar final : public Component {
public:
    void Show(Ref<FactoryData> shown);

    void OnClickSkillIcon(Ptr<SceneObject> button);
    void OnClickEmpty();
    void OnClickSkillShortCut(); // to the screen that sells them
    void Update() override;

private:
    std::vector<Ref<Blueprint::FactorySkill>> Skills() const;
    void ShowSkill(const Blueprint::FactorySkill& skill, Ptr<SceneObject> icon);

    Child<FactorySkillTip> tooltip{"Tooltip"};
    Ref<FactoryData> factory;
    float untilNextSecond = 0;
};
