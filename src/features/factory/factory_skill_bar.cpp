/*
 * Shows which skills a factory has, how long the active ones still run, and a tip when an icon is
 * tapped. Show stores the factory and redraws the icons; Update repeats it about once a second, so
 * the countdown and the unlocking stay current. The other methods read the stored factory, so Show
 * has to come first.
 */
#include "features/factory/factory_skill_bar.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/factory/factory_function_widget.h"
#include "foundation/text/format.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "state/production/factory_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(FactorySkillTip, Component)
COMPONENT(FactorySkillBar, Component, (), (OnClickSkillIcon, OnClickEmpty, OnClickSkillShortCut))

std::string FactorySkillTip::TextOf(const Blueprint::FactorySkill& skill, const std::string& part) {
    // Builds the text's key from the type's name: ProductReorder and "Title" give
    // "Factory_ProductReorder_Title".
    return StringUtil::GetUIString(Format("Factory_{0}_{1}", Name(skill.Type), part));
}

void FactorySkillTip::Show(const Blueprint::FactorySkill& skill, bool withShortCut) {
    constexpr float plainHeight = 225, heightWithShortCut = 280;
    SetActive(true);
    title->text = TextOf(skill, "Title");
    firstLine->text = TextOf(skill, "Desc1");
    secondLine->text = TextOf(skill, "Desc2");
    background->size.y = withShortCut ? heightWithShortCut : plainHeight;
    // The button is an optional child, so a tip built without it still works.
    if (shortCut) shortCut->SetActive(withShortCut);
}

// Both are needed: the constant switches skills on for everyone, and the permit level depends on
// the action.
static bool AreFactorySkillsUnlocked() {
    return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FactorySkillOpen) != 0 &&
           BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::FactoryFunction);
}

void FactorySkillBar::Show(Ref<FactoryData> shown) {
    factory = shown;
    untilNextSecond = 1;
    SetActive(AreFactorySkillsUnlocked());
    // A skill type without an icon of that name is skipped.
    for (auto& skill : Skills())
        if (auto icon = object->Find(Name(skill->Type))) ShowSkill(*skill, icon);
}

void FactorySkillBar::Update() {
    // Show sets the timer back to 1, which starts the next wait. Before the first Show there is no
    // factory, and nothing is counted.
    if (factory && (untilNextSecond -= Time::delta) <= 0) Show(factory);
}

std::vector<Ref<Blueprint::FactorySkill>> FactorySkillBar::Skills() const {
    std::vector<Ref<Blueprint::FactorySkill>> skills;
    for (auto [id, skill] : Table<Blueprint::FactorySkill>())
        if (skill->Factory == factory->FactoryRef->ID) skills.push_back(skill);
    return skills;
}

void FactorySkillBar::ShowSkill(const Blueprint::FactorySkill& skill, Ptr<SceneObject> icon) {
    const TimeSpan day = Minutes(24 * 60);
    auto running = factory->GetActiveSkill(skill.ID);
    // An inactive skill gets a zero time span. That is also less than a day, which is why the
    // frame's condition below checks `running` as well.
    TimeSpan left = running ? running->EndAt.Get() - ServerClock->Now() : TimeSpan();
    icon->SetActive(true);
    icon->Get<TextureView>()->texture =
        ResourceHelper::GetItemIconTextureByName(Format("{0}_{1}", Name(skill.Type), running ? "on" : "off"));
    icon->Find("Time")->SetActive(bool(running));
    icon->Find("Time")->Get<TextLabel>()->text = running ? StringUtil::GetShortTimeSpanString(left) : "";
    icon->Find("Frame")->SetActive(running && left < day);
}

void FactorySkillBar::OnClickSkillIcon(Ptr<SceneObject> button) {
    for (auto& skill : Skills())
        if (button->name == Name(skill->Type))
            return tooltip->Show(*skill, /*withShortCut=*/!factory->GetActiveSkill(skill->ID));
}

void FactorySkillBar::OnClickEmpty() { tooltip->SetActive(false); }

void FactorySkillBar::OnClickSkillShortCut() {
    // Copies the ID into the callback, so that it doesn't depend on this bar when the new screen
    // calls it.
    UIManager::Instance().ChangeToGUIView<FactoryFunctionWidget>(
        GUIViewOption::Default, [id = factory->FactoryRef->ID](auto screen) { screen->SetExternalFactory(id); });
}
