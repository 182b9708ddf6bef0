/*
 * Registers samples that open the facility popup and the attraction popup with made-up state. The
 * helpers write into the shared DataManager and QuestManager before opening a screen, because the
 * screens read their state from there. Nothing is restored afterwards, so facility 1, the item
 * counts and the avatar's level keep the sample's values.
 */
#include "core/game/server_clock.h"
#include "features/facilities/facility_attraction_widget.h"
#include "features/facilities/facility_widget.h"
#include "features/quests/quest_manager.h"
#include "protocol/avatar.h"
#include "protocol/facility.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

static Ref<FacilityData> SampleGazebo() {
    constexpr int32_t gazebo = 55004;
    auto facility = New<FacilityData>();
    facility->Set(/*facilityID=*/1, gazebo, /*townRefID=*/1);
    // The key equals the facilityID, which the attraction sample uses as FacilityNo and the popup
    // looks up.
    return DataManager::Instance().Facilities[1] = facility;
}

// The arguments say how much of each material has already been supplied.
static void ShowSampleSite(int32_t planks, int32_t bricks, int32_t paint) {
    auto facility = SampleGazebo();
    facility->SetMaterialQty(planks, bricks, paint);
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(SampleThings::Plank, 3));
    SampleThings::SetOwnedCount(TItem::Crystals(50));
    UIManager::Instance().ChangeToGUIView<FacilityWidget>(
        GUIViewOption::Default, [=](auto screen) { screen->data = facility; });
}

SAMPLE("Facility Widget") { ShowSampleSite(0, 4, 0); }
SAMPLE("Facility Widget: all at hand") { ShowSampleSite(1, 4, 3); }

static void ShowSampleAttraction(int level, int32_t plays) {
    auto attraction = New<Orvo::FacilityAttraction>();
    // The popup closes itself unless the attraction is accepted and still has time left, here 3
    // hours 20 minutes.
    attraction->State = Orvo::FacilityAttractionState::Accepted;
    attraction->ExpireAt = ServerClock->Now() + Minutes(200);
    attraction->FacilityNo = int32_t(SampleGazebo()->FacilityID);
    attraction->GoalValue = 3;
    attraction->PlayValue = plays;
    attraction->HelperInfoList = New<List<Ref<Orvo::AvatarBaseInfo>>>();
    // One blank helper per play, so 2 plays fill two cells and 0 plays show the noHelpers view.
    for (int32_t play = 0; play < plays; ++play) attraction->HelperInfoList.push_back(New<Orvo::AvatarBaseInfo>());
    QuestManager::Instance().FacilityAttractionData = New<FacilityAttractionData>(attraction);
    DataManager::Instance().MyAvatar->Level = level;
    SampleThings::SetOwnedCount(TItem::Crystals(50));
    UIManager::Instance().ChangeToGUIView<FacilityAttractionWidget>(GUIViewOption::Quest);
}

SAMPLE("FacilityAttraction Widget") { ShowSampleAttraction(/*level=*/15, /*plays=*/2); }
SAMPLE("FacilityAttraction Widget: of a beginner") { ShowSampleAttraction(/*level=*/5, /*plays=*/0); }
// With 3 of 3 plays nothing is missing, so Complete is the one button left.
SAMPLE("FacilityAttraction Widget: reached") { ShowSampleAttraction(/*level=*/15, /*plays=*/3); }
