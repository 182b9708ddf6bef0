/*
 * Presents one fish, given by its ID, grade and size, and sends the player's decision about it to
 * the server. OnUpdateView fills the screen from the fish's row, the avatar's data and the fishing
 * level, or shows the empty state if there is no row. The aquarium and fillet buttons send a
 * request and then close the screen, while the guidebook button switches to the book and leaves a
 * way back.
 */
#include "features/fishing/fishing_result_widget.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "features/fishing/fish_guidebook_widget.h"
#include "foundation/text/format.h"
#include "protocol/fish.h"
#include "protocol/mail.h"
#include "protocol/table.h"
#include "requests/games/fishing_requests.h"
#include "requests/town/aquarium_requests.h"
#include "state/avatar/fishing_records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/town/aquarium_data.h"
#include "ui/framework/items/fish_facts.h"
#include "ui/states/games/float_fishing_states.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"

COMPONENT(FishingResultWidget, PopupBaseType1, (pondMode), (OnClickAquarium, OnClickFillet, OnClickGuidebook))

// Returns whether the player is in their own town, and its aquarium is in use. They can be far from the aquarium,
// because the HUD can open the keepnet anywhere in the town.
static bool HasOpenAquarium() {
    auto aquarium = DataManager::Instance().GetBuilding<AquariumData>();
    return DataManager::Instance().IsInMyTown() && aquarium && aquarium->BuildingState == Orvo::AquariumState::Normal;
}

void FishingResultWidget::OnUpdateView() {
    auto fish = Row<Blueprint::Fish>(fishRefID);
    title->StringID = isFinishNet ? "Title_Fishingnet" : "Title_FishingResult";
    empty->SetActive(!fish);
    fishInfo->SetActive(bool(fish));
    // The buttons act on a fish, so they are hidden for an empty net as well as in pond mode.
    buttons->SetActive(fish && !pondMode);
    if (!fish) return;
    fishName->text = L10N(fish)->ExtName;
    picture->texture = ResourceHelper::GetFishIconTexture(fish->Name);
    water->spriteName = FishFacts::WaterSprite(fish->Habitat);
    weight->text = FishFacts::Weight(fishSize);
    record->SetActive(!pondMode);
    ShowFishDetails(*fish);
    UpdateButtons(*fish);
    UpdateFishingLevel();
}

// Returns true once the fish has left the keepnet. On a slow connection, the player can open the screen again before
// that. A fish that a tutorial shows was never in the keepnet.
bool FishingResultWidget::ShouldClose() const {
    // An ID of 0 means that the screen shows an empty net on purpose, so the empty keepnet is no
    // reason to close it.
    return fishRefID != 0 && !FishingRecords::FirstFishInKeepnet() && !UIManager::Instance().IsTutorialMode();
}

void FishingResultWidget::ShowFishDetails(const Blueprint::Fish& fish) {
    auto me = DataManager::Instance().MyAvatar;
    guidebookMark->SetActive(me->FishGuidebookNewFish || me->FishGuidebookNewRecord);
    newFish->SetActive(me->FishGuidebookNewFish);
    // A new fish takes precedence: if both flags are set, only the "new fish" label appears, while
    // the guidebook mark reacts to either flag.
    newRecord->SetActive(me->FishGuidebookNewRecord && !me->FishGuidebookNewFish);
    rarity->text = FishFacts::Rarity(fish);
    fee->text = FishFacts::HourlyIncome(fishRefID, fishGrade);
    FishFacts::ShowStars(stars, fishGrade);
}

void FishingResultWidget::UpdateButtons(const Blueprint::Fish& fish) {
    filletLabel->text = Format("{0} {1}", StringUtil::GetUIString("BTN_FishFillet"), FilletCount());
    aquariumButton->SetActive(HasOpenAquarium());
    riverIcon->SetActive(fish.Habitat == Blueprint::FishHabitat::River);
    seaIcon->SetActive(fish.Habitat == Blueprint::FishHabitat::Sea);
    // The aquarium button may just have been shown or hidden, so the grid is laid out again after
    // that.
    buttons->Get<GridLayout>()->Reposition();
}

void FishingResultWidget::UpdateFishingLevel() {
    auto me = DataManager::Instance().MyAvatar;
    int32_t grade = me->GetFishingGrade();
    // Without a row for the next grade, the player is at the highest one, and there is no progress
    // to show.
    level->SetActive(bool(Row<Blueprint::FishingGrade>(grade + 1)));
    if (!level->ActiveSelf()) return;
    // An avatar without a FishingGrade entry starts at 0 grams. With 1250 grams and a goal of
    // 5000, the bar is at 0.25 and the text starts with 1.25, in kilograms.
    int32_t grams = me->FishingGrade ? me->FishingGrade->Size : 0, goal = FishingRecords::MyGrade()->GoalValue;
    levelName->text = StringUtil::GetUIString("PondFishing_Grade", std::to_string(grade));
    // Without the conversion to float, the division of two integers would give 0 until the goal is
    // reached.
    levelBar->value = float(grams) / float(goal);
    levelProgress->text = Format("{0:0.###} / {1}", grams * 0.001, FishFacts::Weight(goal));
}

int FishingResultWidget::FilletCount() const {
    auto row = FishingRecords::FindFishGrade(fishRefID, fishGrade);
    // A missing row and a row without a stuff reward both count as 0 fillets.
    return row && row->StuffReward ? row->StuffReward->Count : 0;
}

void FishingResultWidget::OnClickAquarium() {
    if (!IsExpanded()) return;
    // The aquarium is checked again on the click, since its state may have changed after the
    // button was shown. The screen closes even if nothing is sent.
    if (HasOpenAquarium()) NetworkHelper::SendAquariumFishAdd(fishRefID, fishGrade, fishSize);
    OnClickClose();
}

void FishingResultWidget::OnClickFillet() {
    if (!IsExpanded()) return;
    auto barn = DataManager::Instance().MyAvatar->Stuff;
    // An overfull barn has no free space rather than a negative amount: a capacity of 50 with 53
    // items gives 0, so 2 fillets are refused, but a fish that yields 0 still passes. A refusal
    // returns before the request, so the fish is not filleted.
    if (FilletCount() > std::max(barn->Capacity() - barn->TotalCount(), 0))
        return Screens::StorageFullOnGUI(Blueprint::StuffType::Barn);
    NetworkHelper::SendFishFillet(fishRefID, fishGrade, fishSize);
    OnClickClose();
}

void FishingResultWidget::OnClickGuidebook() {
    if (!IsExpanded()) return;
    // The lambda copies isFinishNet instead of capturing this widget, because it runs later, when
    // the book is closed and this screen may be gone. It brings back the result screen with the
    // same title as before.
    auto showCatch = [isNet = isFinishNet] {
        UIManager::Instance().ChangeState(UIStateFishingResult::OfKeepnet(isNet));
    };
    UIManager::Instance().ChangeToGUIView<FishGuidebookWidget>(
        GUIViewOption::Default, [fish = fishRefID, showCatch](auto book) {
            // The book opens at the fish shown here, and its close button will run showCatch.
            book->UpdateView(fish);
            book->goBack = showCatch;
        });
}
