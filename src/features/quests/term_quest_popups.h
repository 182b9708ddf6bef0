// The two popups at the end of a term quest: the offer of more time if it has expired, and the final reward if it is
// done.
#pragma once
#include "features/quests/quest_popups.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_timer.h"

class TermQuestExtendWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "TermQuest Extend Widget";

    static bool CanExtend(const TermQuestData& quest); // the quest was accepted, and its next extension is on offer
    // Offers the next extension. If there is none, tells the player that the quest has ended.
    static void OfferMoreTime(Ref<TermQuestData> quest);
    void SetTermQuest(Ref<TermQuestData> termQuest) { data = termQuest; } // must be a quest that can be extended

    void OnClickButton();
    void OnClickNo(); // shows a message, and then gives up the quest

protected:
    void OnUpdateView() override;
    bool ShouldClose() const override { return !CanExtend(*data); }

private:
    Ref<TermQuestData> data;

    Child<TItemView> rewardItem{"Child/Reward"};
    Child<TextLabel> termQuestDesc{"Child/Desc"};
    Child<TTimer> timer{"Child/Timer"};
    Child<PriceView> price{"Child/Extend"};
};

// Shows the final reward of the quest manager's term quest. When the player closes the popup, the quest is closed.
class TermQuestRewardWidget final : public QuestRewardWidget {
public:
    static constexpr char Id[] = "TermQuest Reward Widget";

protected:
    void OnUpdateView() override;
};
