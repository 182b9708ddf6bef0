/*
 * Fills the grade tab from the player's fishing grade and the grade table. Show looks up the row
 * after the current grade: if there is one, ShowProgressTo compares both grades and fills the
 * gauge, otherwise only the current grade's benefits appear. The ticket box is filled in both
 * cases.
 */
#include "features/fishing/pond_contest/angler_grade_view.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "foundation/text/format.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "state/avatar/fishing_records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/items/fish_facts.h"

COMPONENT(AnglerGradeView, Component)

using GradeRow = Orvo::Blueprint::FishingGrade;

// Adds up the three phases of a catch: 2.5 and 4 seconds from the row plus the fixed 3 give "9.5",
// as the format drops trailing zeros.
static void ShowGradeRow(Ptr<SceneObject> grade, const GradeRow& row) {
    constexpr float hookTime = 3; // seconds, at every grade
    std::string time = FormatNumber(row.FishNibbleTime + row.FishPullTime + hookTime, "0.##");
    grade->Find("Level")->Get<TextLabel>()->text = StringUtil::GetLevel(row.Grade);
    grade->Find("Label")->Get<TextLabel>()->text = time + StringUtil::GetUIString("Time_Sec");
}

void AnglerGradeView::Show() {
    auto now = FishingRecords::MyGrade();
    // Null at the highest grade, which has no row after it. That switches the tab to its MaxLevel
    // part.
    auto next = Row<Blueprint::FishingGrade>(now->Grade + 1);
    title->text = StringUtil::GetUIString("PondFishing_Grade", std::to_string(now->Grade));
    object->Find("Level")->SetActive(bool(next));
    object->Find("MaxLevel")->SetActive(!next);
    if (next)
        ShowProgressTo(*next, *now);
    else
        ShowGradeRow(object->Find("MaxLevel/Level"), *now);

    int tickets = DataManager::Instance().MyAvatar->GetUncollectedFishingGradeRewardTicketCount();
    ticketCount->text = std::to_string(tickets);
    collect->enableButton = tickets > 0;
    // Rewinds the box first, so that it rests in its starting pose rather than in mid-jump when
    // there are no tickets.
    jump->ResetToBeginning();
    jump->SetEnabled(tickets > 0);
}

void AnglerGradeView::ShowProgressTo(const GradeRow& next, const GradeRow& now) {
    constexpr float gaugeWidth = 482;
    auto skill = DataManager::Instance().MyAvatar->FishingGrade;
    // A player without a grade record counts as having caught nothing.
    int size = skill ? skill->Size : 0;
    auto gauge = object->Find("Level/Gauge");
    ShowGradeRow(object->Find("Level/Before"), now);
    ShowGradeRow(object->Find("Level/After"), next);
    gauge->Find("Bar")->Get<SlideBar>()->value = float(size) / float(now.GoalValue);
    gauge->Find("Bar/Label")->Get<TextLabel>()->text =
        Format("{0} / {1}", FormatNumber(float(size) / 1000, "0.###"), FishFacts::Weight(now.GoalValue));
    // Places a mark at each multiple of the reward step. With a goal of 10000 and a step of 2500,
    // the second mark is at 5000 / 10000 * 482 = 241.
    for (int step = 1; auto& mark : gauge->Find("Step")->Children()) {
        int reward = step * now.RewardValue;
        // RewardSize only counts for the grade that it was recorded in, so progress from another
        // grade checks no marks.
        bool isDone = skill && skill->RewardGrade == now.Grade && skill->RewardSize >= reward;
        mark->position.x = float(reward) / float(now.GoalValue) * gaugeWidth;
        mark->Find("Check")->SetActive(isDone);
        mark->Find("Box")->SetActive(!isDone);
        ++step;
    }
}
