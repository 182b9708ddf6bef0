// The cells in FactoryFunctionWidget's three lists. A cell without a skill or a skin says that more are coming soon.
#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/labels/t_timer.h"

class FactoryFunctionSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::Factory> factory, bool selected);
    void OnClickSlot();
    void OnPresslot();
    void OnReleaseSlot();

private:
    bool IsLocked() const;

    Child<TextureView> iconTexture{"Icon"};
    Child<SceneObject> inTownMark{"Icon/Town"};
    Child<TextLabel> name{"Name"};
    Child<SceneObject> selectFrame{"Select"};
    Child<SceneObject> lock{"Lock"};
    Child<TextLabel> lockLevel{"Lock/Label"};
    Ref<Blueprint::Factory> factoryRef;
};

// Offers a skill with its price or, while it is active, shows the time left.
class FactoryFunctionSkillSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::FactorySkill> skill);
    void UpdateViewState();
    void OnClickSkillBuy();
    void OnPressIconSlot();
    void OnReleaseIconSlot();

private:
    DateTime EndAt() const; // when the skill ends; in the past if it isn't active

    Child<SceneObject> skillView{"Skill"};
    Child<SceneObject> comingSoon{"ComingSoon"};
    Child<TextLabel> title{"Skill/Title"};
    Child<TextureView> icon{"Skill/Icon"};
    Child<SceneObject> buyView{"Skill/Buy"};
    Child<TextLabel> duration{"Skill/Buy/Duration"};
    Child<TItemGrid> materials{"Skill/Buy/Mat"};
    Child<PriceView> price{"Skill/Buy/Button"};
    Child<SceneObject> renewalView{"Skill/Renewal"};
    Child<TTimer> timer{"Skill/Renewal/Timer"};
    Child<SceneObject> renewButton{"Skill/Renewal/Button"};
    Ref<Blueprint::FactorySkill> skillRef;
};

class FactoryFunctionSkinSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::FactorySkin> skin);
    void SelectIf(Ref<Blueprint::FactorySkin> chosen) { selectFrame->SetActive(chosen == skinRef); }
    void OnClickSlot();

private:
    Child<SceneObject> normal{"Normal"};
    Child<TextureView> icon{"Normal/Icon"};
    Child<SceneObject> selectFrame{"Normal/Select"};
    Child<SceneObject> comingSoon{"ComingSoon"};
    Ref<Blueprint::FactorySkin> skinRef;
};
