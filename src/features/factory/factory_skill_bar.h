#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

class FactoryData;

// Explains what a factory skill does.
class FactorySkillTip final : public Component {
public:
    // `part` is "Title", "Desc1" or "Desc2".
    static std::string TextOf(const Blueprint::FactorySkill& skill, const std::string& part);
    void Show(const Blueprint::FactorySkill& skill, bool withShortCut);

private:
    Child<Element> background{"Bg"};
    Child<SceneObject> shortCut{"ShortCut", optional};
    Child<TextLabel> title{"Title"};
    Child<TextLabel> firstLine{"Desc1"};
    Child<TextLabel> secondLine{"Desc2"};
};

// The skill icons on the factory screen. Hidden until the player can use skills. While a skill is active, its icon is
// lit and counts down. The icons are children named after the skills' types.
class FactorySkillBar final : public Component {
public:
    void Show(Ref<FactoryData> shown);

    void OnClickSkillIcon(Ptr<SceneObject> button);
    void OnClickEmpty();
    void OnClickSkillShortCut(); // opens the screen that sells skills
    void Update() override;

private:
    std::vector<Ref<Blueprint::FactorySkill>> Skills() const;
    void ShowSkill(const Blueprint::FactorySkill& skill, Ptr<SceneObject> icon);

    Child<FactorySkillTip> tooltip{"Tooltip"};
    Ref<FactoryData> factory;
    float untilNextSecond = 0;
};
