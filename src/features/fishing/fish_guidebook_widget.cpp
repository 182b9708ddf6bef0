/*
 * Builds a book in which each fish fills a spread, although the two pages of a spread belong to
 * different leaves. PrepagePages reads the Fish table into dataSource, creates the leaves from a
 * template and opens the book at the leaf that GetOpenPageIndex picks. UpdatePage fills one side
 * of a leaf: the back describes the fish, and the front shows the player's record and the rewards.
 * The arrows work from the number of leaves already turned, which is also the index of the leaf on
 * the right.
 */
#include "features/fishing/fish_guidebook_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "requests/games/fishing_requests.h"
#include "state/avatar/fishing_records.h"
#include "state/data_manager.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/fish_facts.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(FishGuidebookPageSlot, Component, (), (OnClickFrontCollectReward))
COMPONENT(FishGuidebookWidget, PopupBaseType1, (pageSlotTemplate), (OnClickNext, OnClickPrev))

// ---- a leaf

void FishGuidebookPageSlot::UpdatePage(TPageView::PageSides side, int pageNumber, Ref<Blueprint::Fish> fishRef) {
    // The ID of the side must be stored before the rest is filled, because ShowRecord and
    // UpdateRewardSlot read frontRef. A side without a fish keeps its page number, but its content
    // is hidden and its ID is 0.
    bool isBack = side == TPageView::PageSides::Back;
    (isBack ? backNumber : frontNumber)->text = std::to_string(pageNumber);
    (isBack ? backContent : frontContent)->SetActive(bool(fishRef));
    (isBack ? backRef : frontRef) = fishRef ? fishRef->ID : 0;
    if (!fishRef) return;
    auto item = FishingRecords::BookItemOf(fishRef->ID);
    if (isBack) return ShowFish(fishRef, bool(item));
    caught->SetActive(bool(item));
    notCaught->SetActive(!item);
    if (item) ShowRecord(item);
    // The reward slots are filled even for a fish that was never caught, so the player can see
    // what there is to earn.
    for (int grade = 1; grade <= FishingRecords::Grades; ++grade) UpdateRewardSlot(grade, item);
}

void FishGuidebookPageSlot::ShowFish(Ref<Blueprint::Fish> fish, bool isCaught) {
    known->SetActive(isCaught);
    unknown->SetActive(!isCaught);
    fishName->text = L10N(fish)->ExtName;
    water->spriteName = FishFacts::WaterSprite(fish->Habitat);
    rarity->text = FishFacts::Rarity(*fish);
    habitat->text = StringUtil::GetUIString("FGB_Habitat" + Name(fish->Habitat));
    UpdateFloatSlot(1, fish->FishingFloatIcon1);
    UpdateFloatSlot(2, fish->FishingFloatIcon2);
    UpdateFloatSlot(3, fish->FishingFloatIcon3);
}

void FishGuidebookPageSlot::OnEnable() {
    Component::OnEnable();
    // UpdatePage has stored backRef while the leaf was still hidden. A blank back has the ID 0,
    // finds no row and loads nothing.
    if (auto fish = Row<Blueprint::Fish>(backRef))
        picture->texture = outline->texture = ResourceHelper::GetFishIconTexture(fish->Name);
}

void FishGuidebookPageSlot::UpdateFloatSlot(int index, int fishingFloatIcon) {
    auto slot = floats->Find(std::to_string(index));
    // The number in the fish row is matched with the Grade of a float, not with its ID. If no
    // float has that grade, the slot is hidden.
    auto row = FindRow<Blueprint::FishingFloat>([=](auto& row) { return row.Grade == fishingFloatIcon; });
    slot->SetActive(bool(row));
    if (row) slot->Get<TItemView>()->SetItem({TItemType::Stuff, row->ID, 1});
}

void FishGuidebookPageSlot::ShowRecord(Ref<Orvo::FishBookItem> item) {
    constexpr std::string_view feeFormat = "{0:0.0} / {1}";
    heaviest->text = FishFacts::Weight(std::max({item->SizeGrade1, item->SizeGrade2, item->SizeGrade3}));
    // The stars stand for the highest grade with a recorded size. Sizes of 300, 450 and 0 give two
    // stars, and 450 as the heaviest.
    FishFacts::ShowStars(stars, item->SizeGrade3 ? 3 : item->SizeGrade2 ? 2 : 1);
    // The two fees are those of the lowest and the highest grade, whatever grades the player has
    // caught.
    leastFee->text = FishFacts::HourlyIncome(frontRef, 1, feeFormat);
    mostFee->text = FishFacts::HourlyIncome(frontRef, FishingRecords::Grades, feeFormat);
}

void FishGuidebookPageSlot::UpdateRewardSlot(int grade, Ref<Orvo::FishBookItem> item) {
    auto slot = rewards->Find(std::to_string(grade));
    auto row = FishingRecords::FindFishGrade(frontRef, grade);
    // A collected reward still counts as earned, so "On" covers both cases, and the mark inside it
    // tells them apart.
    bool isDone = item && item->IsRewarded(grade),
         isEarned = isDone || FishingRecords::IsRewardCollectable(item, grade);
    slot->Find("On")->SetActive(isEarned);
    slot->Find("Off")->SetActive(!isEarned);
    slot->Find("On/State")->Get<StateMarks>()->Set(isDone ? StateMarks::State::Done : StateMarks::State::Ready);
    // Both labels get the number, since either half of the slot can be the visible one. A grade
    // without a row shows 0.
    for (auto* count : {"On/Qty/Value", "Off/Qty/Value"})
        slot->Find(count)->Get<TextLabel>()->text = ToNumberString(row ? row->CrystalReward : 0);
    FishFacts::ShowStars(slot->Find("Star"), grade);
}

// Requests the reward. The slot is stamped as collected immediately, which prevents a second request.
void FishGuidebookPageSlot::OnClickFrontCollectReward(Ptr<SceneObject> slot) {
    auto marks = slot->Find("On/State")->Get<StateMarks>();
    if (!DataManager::Instance().IsInMyTown() || marks->state != StateMarks::State::Ready) return;
    marks->SetDoneAnimated();
    Vec2 rewardPos = GUIUtil::UIWorldToUIScreenPoint(slot->WorldPosition());
    // The name of the slot is its grade, so "2" requests the reward for grade 2. std::stoi throws
    // if the name doesn't start with a number.
    NetworkHelper::SendFishGuideBookRewardCollect(frontRef, int16_t(std::stoi(slot->name)), rewardPos);
}

// ---- the book

void FishGuidebookWidget::OnClickClose() {
    // With a goBack action, the book doesn't close itself: the action replaces the normal closing,
    // and clicks before the book is expanded are ignored.
    if (!goBack) return PopupBaseType1::OnClickClose();
    if (IsExpanded()) goBack();
}

Ref<Blueprint::Fish> FishGuidebookWidget::FishAt(int index) const {
    // The size is compared as a signed number, so the index -1, which the front of leaf 0 asks
    // for, is correctly out of range.
    return index >= 0 && index < std::ssize(dataSource) ? dataSource[size_t(index)] : nullptr;
}

void FishGuidebookWidget::PrepagePages() {
    constexpr int blankLeaves = 2;
    // The list must be complete before the leaves are made, because FishAt, CanTurn and
    // GetOpenPageIndex all depend on it.
    dataSource.clear();
    for (auto [id, fish] : Table<Blueprint::Fish>()) dataSource.push_back(fish);
    pageOrganizer->Clear();
    pages.clear();
    // Three fish give five leaves. Fish 0 is on the back of leaf 0 (page 1) and the front of leaf
    // 1 (page 2), and fish 2 is on the back of leaf 2 and the front of leaf 3. Leaf 4 is blank on
    // both sides.
    for (int leaf = 0; leaf < std::ssize(dataSource) + blankLeaves; ++leaf) {
        auto paper = Instantiate(pageSlotTemplate, pageOrganizer->object);
        paper->name = std::to_string(leaf + 1);
        paper->SetActive(false); // hidden until the organizer shows it
        auto page = pages.emplace_back(paper->Get<FishGuidebookPageSlot>());
        page->UpdatePage(TPageView::PageSides::Front, 2 * leaf, FishAt(leaf - 1));
        page->UpdatePage(TPageView::PageSides::Back, 2 * leaf + 1, FishAt(leaf));
        if (!CanTurn(leaf)) paper->Get<TPageView>()->DisablePageTurn();
    }
    pageOrganizer->OpenPage(GetOpenPageIndex());
    OnUpdateState();
}

int FishGuidebookWidget::GetOpenPageIndex() const {
    // The result 0 is free to mean "none", because a fish at index 0 already gives leaf 1. Only
    // fish with an item in the player's records are considered.
    auto firstWhere = [&](auto fits) { // returns 0 if there is none
        auto found = std::ranges::find_if(dataSource, [&](auto& fish) {
            auto item = FishingRecords::BookItemOf(fish->ID);
            return item && fits(item);
        });
        return found == dataSource.end() ? 0 : DataSourceIndexToPageIndex(int(found - dataSource.begin()));
    };
    if (startFishRefID != 0) return std::max(firstWhere([&](auto item) { return item->FishRef == startFishRefID; }), 1);
    if (int withReward = firstWhere(FishingRecords::HasCollectableReward)) return withReward;
    // Without any catch, the book opens at leaf 1, the spread of the first fish.
    return std::max(firstWhere([](auto) { return true; }), 1);
}

Ptr<FishGuidebookPageSlot> FishGuidebookWidget::GetFrontPage(int index) const {
    return index >= 0 && index < std::ssize(pages) ? pages[size_t(index)] : nullptr;
}

void FishGuidebookWidget::RefreshPage(int32_t fishRef) {
    if (!IsExpanded()) return;
    // Only the front is filled again, since it holds the record and the rewards. The page number
    // and the fish follow the same formula as in PrepagePages.
    for (int leaf = 0; leaf < std::ssize(pages); ++leaf)
        if (auto page = GetFrontPage(leaf); page->frontRef == fishRef)
            page->UpdatePage(TPageView::PageSides::Front, 2 * leaf, FishAt(leaf - 1));
}

int FishGuidebookWidget::CountTurnedLeaves() const {
    auto isTurned = [](Ptr<FishGuidebookPageSlot> page) {
        return page->Get<TPageView>()->pageSide == TPageView::PageSides::Back;
    };
    return int(std::ranges::count_if(pages, isTurned));
}

void FishGuidebookWidget::TurnLeaf(int leaf) {
    // Only one leaf turns at a time. CanTurn also guarantees that the leaf exists, because there
    // are two more leaves than fish.
    if (CanTurn(leaf) && !pageOrganizer->GetTurningPage()) GetFrontPage(leaf)->Get<TPageView>()->TurnAutomatically();
}

void FishGuidebookWidget::OnUpdateState() {
    int turned = CountTurnedLeaves();
    // With three fish, leaves 1 and 2 can turn. On the first spread one leaf is turned, so
    // "previous" would need leaf 0 and is hidden. On the last spread three are turned, and "next"
    // is hidden.
    next->SetActive(CanTurn(turned));
    previous->SetActive(CanTurn(turned - 1));
}
