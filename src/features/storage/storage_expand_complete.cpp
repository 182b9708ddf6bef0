/*
 * Plays the celebration of a storage upgrade. Play slides the picture in and starts a routine,
 * which shows the old and the new capacity, hides the component and then opens the poster if the
 * grade has one. The grade is read from the store itself, so the store must have its new grade
 * before Play is called.
 */
#include "features/storage/storage_expand_complete.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/screenshot/exciting_shot_widget.h"
#include "protocol/lookup.h"
#include "protocol/storage.h"
#include "state/data_manager.h"
#include "ui/framework/effects/t_animation_curve.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(StorageExpandComplete, Component)

static void ShowExcitingShot(Ref<Blueprint::WareHouse> grade) {
    if (!grade->Share || !DataManager::Instance().IsInMyTown()) return;
    UIManager::Instance().ChangeToGUIView<ExcitingShotWidget>(GUIViewOption::Default, [grade](auto poster) {
        bool isSilo = grade->Type == Blueprint::StuffType::Silo;
        poster->excitingType = isSilo ? ExcitingShotType::GranaryUpgrade : ExcitingShotType::BarnUpgrade;
        poster->upgradeSize = grade->Capacity;
    });
}

void StorageExpandComplete::Play(bool isSeed) {
    constexpr float SlideSeconds = 0.95f;
    SetActive(true);
    // The labels still hold the texts of the last celebration, so they stay hidden until
    // ShowCapacities has filled them.
    capacities->SetActive(false);
    picture->spriteName = isSeed ? "StorageSiloLarge" : "StorageBarnLarge";
    // Starts the view one screen height away from its resting place at 0, which gives the tween
    // its way to go.
    view->position.y = float(WidgetManager::Instance().GetHeight());
    Tween::MoveY(view, 0, SlideSeconds, TAnimationCurve::Load("PopupExpandSlideV"));
    StartRoutine(ExpandCompleteEffect(isSeed));
}

Routine StorageExpandComplete::ExpandCompleteEffect(bool isSeed) {
    // The row is fetched once, before the waits, so the numbers and the poster describe the same
    // grade.
    auto grade = Row<Blueprint::WareHouse>(SiloOrBarn(isSeed)->WareHouseRef());
    YIELD(StartRoutine(ShowCapacities(grade)));
    Hide();
    ShowExcitingShot(grade);
}

Routine StorageExpandComplete::ShowCapacities(Ref<Blueprint::WareHouse> grade) {
    // The former capacity belongs to the row of the same type one grade lower. The lowest grade
    // has no such row, and 0 is shown.
    auto former = FindRow<Blueprint::WareHouse>(
        [&](auto& row) { return row.Type == grade->Type && row.Grade == grade->Grade - 1; });
    // One second outlasts the slide of 0.95 seconds, so the numbers appear on a resting picture.
    YIELD(WaitForSeconds(1));
    before->text = ToNumberString(former ? former->Capacity : 0);
    after->text = ToNumberString(grade->Capacity);
    capacities->SetActive(true);
    YIELD(WaitForSeconds(2));
}
