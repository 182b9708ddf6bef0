/*
 * Samples that open the fishing screens with made-up data. Each one first writes what its screen
 * will read into the DataManager, or passes it along, and then opens the screen. CatchSampleKoi
 * prepares the state that the samples with a catch share.
 */
#include "features/aquarium/aquarium_samples.h"
#include "features/fishing/fish_guidebook_widget.h"
#include "features/fishing/fishing_message_widget.h"
#include "features/fishing/fishing_rod_widget.h"
#include "protocol/fish.h"
#include "protocol/login.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/aquarium_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/float_fishing_states.h"
#include "ui/states/manager/ui_manager.h"

static constexpr int32_t SampleKoi = 15005, SamplePlainFloat = 20601;

// Replaces the player's keepnet and guidebook entries with a single koi, so the samples that call
// this don't depend on earlier catches.
static void CatchSampleKoi() {
    auto fish = New<Orvo::FishKeepnet>();
    fish->FishRef = SampleKoi;
    fish->FishGrade = 2;
    fish->FishSize = 2135;
    auto item = New<Orvo::FishBookItem>();
    item->FishRef = SampleKoi;
    item->SizeGrade1 = 980;
    item->RewardGrade1 = true;
    // The record has the size of the fish in the net, so the guidebook and the catch agree on
    // 2135.
    item->SizeGrade2 = fish->FishSize;

    auto me = DataManager::Instance().MyAvatar;
    me->Keepnet = {fish};
    me->FishGuidebook->FishBookItemList = {item};
    me->FishGuidebookNewRecord = true;
    me->FishingGrade = New<Orvo::AvatarFishingGrade>();
    me->FishingGrade->Grade = 2;
    me->FishingGrade->Size = 9420;
    BuildSampleAquarium();
    // A resident that is already there is kept.
    if (!DataManager::Instance().Resident) DataManager::Instance().NewResident(New<Orvo::Resident>());
}

SAMPLE("Fishing Rod Widget") {
    // The level decides which floats FloatsToShow offers, so it has to be set before the widget is
    // shown.
    DataManager::Instance().MyAvatar->Level = 11;
    SampleThings::SetOwnedCount({TItemType::Stuff, SamplePlainFloat, 4});
    WidgetManager::Instance().Show<FishingRodWidget>(SampleThings::SpawnTargetInTown());
}

SAMPLE("Fishing Result Widget") {
    CatchSampleKoi();
    UIManager::Instance().ChangeState(UIStateFishingResult::OfKeepnet(/*isFinishNet=*/false));
}

SAMPLE("Fishing Result Widget: empty") {
    // Passes null in place of a catch, to show the result of a net without fish.
    UIManager::Instance().ChangeState(New<UIStateFishingResult>(nullptr, /*isFinishNet=*/true));
}

SAMPLE("Fishing Message Widget") {
    CatchSampleKoi();
    FishingMessageWidget::Open(FishingMessage::FishNetFull);
}

SAMPLE("Fishing Message Widget: full tank") {
    CatchSampleKoi();
    FishingMessageWidget::Open(FishingMessage::AquariumFull);
}

SAMPLE("Fish Guidebook Widget") {
    CatchSampleKoi();
    UIManager::Instance().ChangeToGUIView<FishGuidebookWidget>(GUIViewOption::NoHUD);
}

SAMPLE("Fish Guidebook Widget: not caught") {
    // Only the entries are removed; the guidebook object itself stays, as the screen is opened
    // with it.
    DataManager::Instance().MyAvatar->FishGuidebook->FishBookItemList.clear();
    UIManager::Instance().ChangeToGUIView<FishGuidebookWidget>(GUIViewOption::NoHUD);
}
