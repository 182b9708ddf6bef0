/*
 * Closes the reward popup in a way that triggers its request, and lists the world event's ranking
 * rewards by range of ranks.
 */
#include "features/events/global/global_event_popups.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "protocol/goal_event.h"
#include "protocol/list_search.h"

COMPONENT(GlobalEventRewardWidget, PopupBaseType1, (), (OnClose))
COMPONENT(GlobalEventRankingRewardWidget, PopupBaseType1)

void GlobalEventRewardWidget::OnClose() {
    // Without this check, a second close while the popup is already hiding could run closeHandler
    // again.
    if (!IsExpanded()) return;
    Hide();
    Call(closeHandler);
}

static std::string RankRangeText(const Orvo::WorldActionEventRanking& reward) {
    std::string first = std::to_string(reward.RankMin);
    // Ranks 4 to 10 give "4 - 10", while 1 to 1 gives just "1".
    bool isOne = reward.RankMin == reward.RankMax;
    return StringUtil::GetUIString("Ranking_Rank", isOne ? first : first + " - " + std::to_string(reward.RankMax));
}

void GlobalEventRankingRewardWidget::OnUpdateView() {
    places->Fill(OrEmpty(globalEventRewards), [](Ptr<SceneObject> cell, auto& reward) {
        cell->Find("Rank")->Get<TextLabel>()->text = RankRangeText(*reward);
        cell->Find("Reward")->Get<TItemGrid>()->SetItems(WorldEventRewards(*reward));
    });
}
