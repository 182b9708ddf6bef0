/*
 * Opens the specialty screens with made-up data, so that they can be looked at without a real
 * maker. ShowSampleMaker puts one working maker into the shared DataManager and then opens the
 * screen given as its template argument. Samples that need a helper, a bonus, crystals or another
 * town set these up before that call.
 */
#include "core/game/server_clock.h"
#include "features/specialties/specialty_raise_widgets.h"
#include "features/specialties/specialty_widget.h"
#include "protocol/avatar.h"
#include "protocol/specialty.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/specialty_maker_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

namespace {
template<class Screen> void ShowSampleMaker(Ref<Orvo::AvatarBaseInfo> hander = nullptr) {
    constexpr int32_t MakerNo = 1, Beehives = 90101, Honey = 20401;
    auto maker = DataManager::Instance().SpecialtyMakers[MakerNo] = New<SpecialtyMakerData>();
    maker->Set(MakerNo, Beehives, /*townRefID=*/1);
    maker->SetHander(hander);
    maker->SetProductRef(Honey);
    maker->SetProductCount(2);
    // A finish in the future makes the maker count as working instead of done.
    maker->SetFinishAt(ServerClock->Now() + Minutes(25));
    // The screen looks its maker up by number when it fills its view, so the callback hands it the
    // number.
    UIManager::Instance().ChangeToGUIView<Screen>(
        GUIViewOption::Default, [](auto screen) { screen->specialtyMakerNo = MakerNo; });
}
}

SAMPLE("Specialty Widget") { ShowSampleMaker<SpecialtyWidget>(); }

SAMPLE("Specialty Widget: a hand is offered") {
    auto hander = New<Orvo::AvatarBaseInfo>();
    hander->AvatarID = 10001;
    hander->Name = "Rosa";
    auto bonus = New<Orvo::SpecialtyBonusEvent>();
    bonus->GroupRef = 1;
    // The bonus is shown only strictly between start and end, so the two lie on either side of
    // now.
    bonus->StartAt = ServerClock->Now() - Hours(1);
    bonus->EndAt = ServerClock->Now() + Hours(7);
    DataManager::Instance().MyAvatar->SpecialtyBonusEvent = {bonus};
    ShowSampleMaker<SpecialtyWidget>(hander);
}

SAMPLE("Specialty Widget: a neighbour's") {
    DataManager::Instance().Town->ID = 7;
    ShowSampleMaker<SpecialtyWidget>();
}

SAMPLE("Specialty LevelUp Widget") {
    SampleThings::SetOwnedCount(TItem::Crystals(50));
    ShowSampleMaker<SpecialtyLevelUpWidget>();
}

SAMPLE("Specialty GradeUp Widget") { ShowSampleMaker<SpecialtyGradeUpWidget>(); }

SAMPLE("Specialty Rose Widget") { UIManager::Instance().ChangeToGUIView<SpecialtyRoseWidget>(GUIViewOption::Default); }
