/*
 * Shows the quest widget with different numbers of stages and reads the page count from its
 * progress text.
 */
#include "core/game/server_clock.h"
#include "features/quests/term_quest_widget.h"
#include "protocol/lookup.h"
#include "protocol/quest.h"
#include "screen_test.h"
#include "state/quests/quest_data.h"

namespace {
using TermQuestWidgetTest = ScreenTest;
}

TEST_F(TermQuestWidgetTest, ThreeStagesFillOnePageAndAFourthBeginsTheNext) {
    constexpr int32_t picnic = 23000, fourth = 23004, fifth = 23005;
    auto quest =
        TermQuestData::GetTermQuestData(picnic, Orvo::TermQuestState::Accepted, ServerClock->Now() + Minutes(300));
    quest->TermQuest->TermQuestStageRef = picnic + 1;
    auto pages = [&] {
        auto screen = WidgetManager::Instance().Show<TermQuestWidget>([&](auto shown) { shown->SetData(quest); });
        RunFrames(3);
        std::string text = TextOf(screen->Find("Child/Progress/Rate"));
        // Destroyed so that the next call builds the widget again from the changed stages.
        WidgetManager::Instance().Destroy(TermQuestWidget::Id);
        return text;
    };
    // Group 0 takes a stage out of the quest. Without the fifth, four stages need two pages;
    // without the fourth as well, three fit on one.
    Row<Blueprint::TermQuestStage>(fifth)->Group = 0;
    EXPECT_EQ(pages(), "1 / 2");
    Row<Blueprint::TermQuestStage>(fourth)->Group = 0;
    EXPECT_EQ(pages(), "1 / 1");
}
