/*
 * Shows one of two messages about a lack of room, and leads the player on from there. The message
 * is chosen by the caller of Open, while the fish comes from the keepnet: the first one in it
 * decides which tank is pictured and which aquarium opens.
 */
#include "features/fishing/fishing_message_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/aquarium/aquarium_widget.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "state/avatar/fishing_records.h"
#include "ui/states/games/float_fishing_states.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(FishingMessageWidget, PopupBaseType1, (), (OnClickViewKeepnet))

void FishingMessageWidget::Open(FishingMessage message) {
    // The callback hands the message to the screen, where OnUpdateView and the button read it.
    UIManager::Instance().ChangeToGUIView<FishingMessageWidget>(
        GUIViewOption::Default, [=](auto screen) { screen->message = message; });
}

static Ref<Blueprint::Fish> RowOfWaitingFish() { // null: the keepnet is empty
    auto fish = FishingRecords::FirstFishInKeepnet();
    return fish ? Row<Blueprint::Fish>(fish->FishRef) : nullptr;
}

void FishingMessageWidget::OnUpdateView() {
    bool isAboutNet = message == FishingMessage::FishNetFull;
    auto fish = RowOfWaitingFish();
    netFull->SetActive(isAboutNet);
    aquariumFull->SetActive(!isAboutNet);
    // With an empty keepnet there is no habitat to show, so both tanks are hidden.
    seaTank->SetActive(fish && fish->Habitat == Blueprint::FishHabitat::Sea);
    riverTank->SetActive(fish && fish->Habitat == Blueprint::FishHabitat::River);
    yes->text = isAboutNet ? StringUtil::GetAppUIString("Okay") : StringUtil::GetUIString("Fishing_ViewAquarium");
}

void FishingMessageWidget::OnClickViewKeepnet() {
    if (!IsExpanded()) return;
    // The fish is looked up again, because the keepnet may have changed since the view was drawn.
    // If it is empty by now, the screen just closes.
    auto fish = RowOfWaitingFish();
    if (!fish)
        OnClickClose();
    else if (message == FishingMessage::AquariumFull)
        AquariumWidget::Open(fish->Habitat);
    else
        UIManager::Instance().ChangeState(UIStateFishingResult::OfKeepnet(/*isFinishNet=*/false));
}
