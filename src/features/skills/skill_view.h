#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/sparkle_view.h"
#include "features/skills/skill_step.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"

class SkillSlot;

// Shows the benefits and the cost of a skill's next level, and what the player still lacks for it.
class SkillLevelUpPanel final : public Component {
public:
    void Show(const SkillStep& step);
    void ShowSparkles() { sparkles->SetActive(true); }

private:
    void ShowLevel(const std::string& column, const SkillStep& step, const Blueprint::Skill& row);
    bool ShowAndCheckCost(Ptr<PriceView> view, TItem cost); // true: the player can pay it

    Child<PriceView> coins{"Costs/Coin"};
    Child<PriceView> tickets{"Costs/Point"};
    Child<GridLayout> costs{"Costs"};
    Child<TextLabel> alert{"Alert"};
    Child<SlideBar> lackingExp{"LowExp"};
    Child<TextLabel> lackingExpText{"LowExp/Rate"};
    Child<TButtonEnabler> button{"LevelUp"};
    Child<SceneObject> dot{"LevelUp/Dot"};
    Child<SparkleView> sparkles{"LevelUp/FX"};
};

// The first tab of the skill screen, with a row for each skill. A tap on a row opens one of two panels in front of the
// list.
class SkillView final : public Component {
public:
    void ResetSkillView();
    void TooltipActive(Ptr<SkillSlot> slot);     // shows the panel that raises the skill
    void InfoTooltipActive(Ptr<SkillSlot> slot); // shows the panel that explains the skill
    void HideTooltip();

    void OnClickLevelUp();
    void OnClickGoCoinShop();
    void OnClickGoExchange();

private:
    Routine PlayLevelUp(Blueprint::SkillType type);
    void RaiseSkill(Blueprint::SkillType type);

    Child<ScrollGrid> rows{"Grid"};
    Child<SceneObject> tooltip{"Tooltip"};
    Child<SkillLevelUpPanel> levelUpPanel{"Tooltip/LevelUp"};
    Child<SceneObject> infoPanel{"Tooltip/Info"};
    Blueprint::SkillType selectedSkill = {};
    Ptr<Running> raising; // plays the effect, and then sends the request to raise the skill
};
