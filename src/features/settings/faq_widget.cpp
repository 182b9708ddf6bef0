/*
 * Collects the questions from the FAQ table into groups, shows one tab for each group and lists
 * the questions of the active one. OnSetupView has to fill and sort `faqGroups` before
 * OnUpdateView creates the tabs, because a tab's index is a position in that vector. ActivateTab
 * marks the tab and rebuilds the rows, each of which lays itself out from top to bottom.
 */
#include "features/settings/faq_widget.h"
#include "core/config/game_config.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "protocol/constant.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/buttons/tab_button.h"

COMPONENT(FAQWidget, PopupBaseType1)
COMPONENT(FAQContentSlot, Component)

void FAQWidget::OnSetupView() {
    int level = DataManager::Instance().MyAvatar->Level;
    for (auto [id, question] : Table<Blueprint::FAQ>()) {
        // A group whose questions are all above the player's level is never created, so it gets no
        // tab.
        if (question->Level > level) continue;
        auto group = std::ranges::find(faqGroups, question->GroupID, &FAQGroup::GroupID);
        // The first question found for a group also provides the group's name. The iterator is
        // assigned again because insert() can move the vector's elements.
        if (group == faqGroups.end())
            group = faqGroups.insert(group, {question->GroupID, L10N(question)->Title, /*Contents=*/{}});
        group->Contents.push_back(question);
    }
    std::ranges::sort(faqGroups, std::greater(), &FAQGroup::GroupID);
}

int FAQWidget::InitialTab() const {
    auto isWanted = [digits = faqGroupID % 1000](auto& group) { return group.GroupID % 1000 == digits; };
    // The search stops at the first match. As the highest GroupID comes first, 19 selects 3019
    // rather than 1019.
    auto wanted = faqGroupID > 0 ? std::ranges::find_if(faqGroups, isWanted) : faqGroups.end();
    return wanted == faqGroups.end() ? 0 : int(wanted - faqGroups.begin());
}

void FAQWidget::OnUpdateView() {
    tabs->Fill(faqGroups, [SELF](Ptr<SceneObject> cell, auto& group) {
        auto tab = cell->Get<TabButton>();
        tab->SetText(group.Name);
        // The index is the distance from the start of the vector, so `group` must refer to the
        // element itself, not to a copy.
        tab->Button()->onClick = [SELF, index = int(&group - faqGroups.data())] { ActivateTab(index); };
    });
    empty->SetActive(faqGroups.empty());
    // Without groups, ActivateTab(0) would throw at faqGroups.at(0).
    if (faqGroups.empty()) return;
    ActivateTab(InitialTab());
    tabs->ScrollToCell(size_t(InitialTab()));
}

void FAQWidget::ActivateTab(int index) {
    for (size_t tab = 0; tab < tabs->Count(); ++tab) tabs->Cell(tab)->Get<TabButton>()->SetCurrent(int(tab) == index);
    UpdateContentView(faqGroups.at(size_t(index)));
}

void FAQWidget::UpdateContentView(const FAQGroup& group) {
    // The old rows have to be gone before Reposition, or they would take up space among the new
    // ones.
    for (auto& shown : table->Cells()) DestroyNow(shown);
    for (auto& question : group.Contents)
        Instantiate(LoadTemplate("FAQ Content Slot"), table->object)->Get<FAQContentSlot>()->UpdateView(question);
    table->Reposition();
    auto view = ScrollView::Of(table->object);
    view->verticalBar = bar;
    view->ResetPosition();
}

void FAQContentSlot::UpdateView(Ref<Blueprint::FAQ> question) {
    constexpr float margin = 16, gap = 8;
    subTitle->text = L10N(question)->SubTitle;
    info->text = L10N(question)->Info;
    float y = -margin;
    // Places a widget at `y` and moves `y` below it. The widget's text or size must be set before,
    // since its height decides where the next one starts.
    auto place = [&](Ptr<Element> widget) {
        widget->object->position.y = y;
        y -= widget->Size().y + gap;
    };
    place(subTitle);
    image->SetActive(!question->Image.empty());
    if (!question->Image.empty()) {
        bool isBuiltIn = question->Level <= GameConfig::AssetBundleSettings::BuiltInAssetUntilLevel;
        image->texture = ResourceHelper::GetFAQTexture(isBuiltIn ? -1 : 0, question->Image);
        image->size = {float(question->Width), float(question->Height), 0};
        place(image);
    }
    place(info);
    // `y` is negative and already includes a gap after the last widget, which is taken off here.
    // With a title of 30 and an answer of 100, `y` ends at -162, and the height is 16 - 8 + 162 =
    // 170, or 16 + 30 + 8 + 100 + 16.
    back->size.y = margin - gap - y;
}
