#pragma once
#include "features/skills/skill_exchange_view.h"
#include "features/skills/skill_view.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/popups/popup_base_type1.h"

// The laboratory's screen: the player's four skills, and the exchange of goods for the tickets that a higher level
// costs.
class SkillWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Skill Widget";
    enum Tab { Skills, Exchange };

    void ChangeTab(int index);
    void RefreshView(); // updates the current tab

protected:
    void OnUpdateView() override { RefreshView(); }

private:
    Child<TabBar> tabs{"Child/Tab"};
    Child<SkillView> skillView{"Child/Views/0"};
    Child<SkillExchangeView> exchangeView{"Child/Views/1"};
};
