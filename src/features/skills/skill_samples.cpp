/*
 * Samples of the skill screen in several situations. ShowSampleSkills replaces the player's level,
 * skills, coins and planks, opens the screen and waits until it begins to expand. Only then does
 * it run the given action, which clicks a row or switches tabs as a player would. The rows are
 * addressed by their position in the sample list.
 */
#include "features/skills/skill_slot.h"
#include "features/skills/skill_widget.h"
#include "protocol/avatar.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

// Opens the skill screen with four sample skills, and then calls `then`.
static void ShowSampleSkills(Action<Ptr<SkillWidget>> then) {
    using enum Blueprint::SkillType;
    auto me = DataManager::Instance().MyAvatar;
    // Level 15 is above each sample skill's level (10 at most), so the player's level never blocks
    // raising; coins, tickets and experience decide.
    me->Level = 15;
    me->AvatarSkills = New<List<Ref<Orvo::AvatarSkill>>>();
    for (auto [type, level, exp] : {std::tuple{Farm, 2, 240}, {Factory, 1, 45}, {Ranch, 10, 900}, {Tree, 3, 60}}) {
        auto skill = New<Orvo::AvatarSkill>();
        skill->SkillType = type;
        skill->SkillLevel = int16_t(level);
        skill->SkillExp = exp;
        me->AvatarSkills.push_back(skill);
    }
    SampleThings::SetOwnedCount(TItem::Coins(2500));
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(SampleThings::Plank, 7));
    UIManager::Instance().ChangeToGUIView<SkillWidget>(GUIViewOption::Default, [=](Ptr<SkillWidget> screen) {
        // The action waits for this moment because it works on the rows, which the screen must
        // have created by then.
        screen->On(WidgetMoment::OnBeginExpand).Subscribe(screen.get(), [=](auto) { Call(then, screen); });
    });
}

static Ptr<SkillSlot> SampleSkillRow(Ptr<SkillWidget> screen, size_t index) {
    // An index beyond the last row throws instead of returning null. Index 0 is Farm, 1 is Factory
    // and 3 is Tree, as in the sample list.
    return screen->object->GetAllInChildren<SkillSlot>().at(index);
}

SAMPLE("Skill Widget") { ShowSampleSkills(nullptr); }

SAMPLE("Skill Widget: lacking tickets") {
    ShowSampleSkills([](auto screen) { SampleSkillRow(screen, 0)->OnClickLevelUp(); });
}

SAMPLE("Skill Widget: lacking experience") {
    ShowSampleSkills([](auto screen) { SampleSkillRow(screen, 1)->OnClickLevelUp(); });
}

SAMPLE("Skill Widget: what it does") {
    ShowSampleSkills([](auto screen) { SampleSkillRow(screen, 3)->OnClickIcon(); });
}

SAMPLE("Skill Widget: exchange") {
    // Selecting Plank, of which the player owns 7, fills in the count and the gain on the exchange
    // tab.
    ShowSampleSkills([](Ptr<SkillWidget> screen) {
        screen->ChangeTab(SkillWidget::Exchange);
        screen->object->GetInChildren<SkillExchangeView>()->SetSelectedItem(SampleThings::Plank);
    });
}
