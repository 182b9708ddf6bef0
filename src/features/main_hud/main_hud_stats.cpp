/*
 * Shows the player's level, experience and two point totals, and keeps a copy of each value as
 * displayed. Update compares these copies with the game data: experience creeps towards its target
 * in steps, while point labels change at once. ForceUpdate skips the animation, and Show calls it
 * so that the bar starts at the true value.
 */
#include "features/main_hud/main_hud_stats.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"

COMPONENT(MainHUDStats, Component)

void MainHUDStats::Show(bool level, bool field, bool interior) {
    badge->SetActive(level);
    fieldPoint->SetActive(field);
    interiorPoint->SetActive(interior);
    // Has to follow the SetActive calls, because ResetFX checks whether the badge is active.
    ResetFX();
    ForceUpdate();
}

void MainHUDStats::ResetFX() {
    if (badge->ActiveSelf()) flash->SetActive(false);
}

void MainHUDStats::ForceUpdate() {
    auto me = DataManager::Instance().MyAvatar;
    UpdateExp(me->FXLevel, me->Stat->FxExp, me->Stat->FxMaxExp, false);
}

void MainHUDStats::Update() {
    auto& data = DataManager::Instance();
    auto house = data.MyHouse;
    if (data.IsInMyTown()) {
        auto& stat = *data.MyAvatar->Stat;
        if (data.MyAvatar->FXLevel != currentLevel || stat.FxExp != currentExp)
            UpdateExp(data.MyAvatar->FXLevel, stat.FxExp, stat.FxMaxExp, true);
    } else {
        if (data.Town->IsNpcTown()) return;
        house = data.GetHouse();
    }
    if (data.Town->FieldPoint != currentFieldPoint) UpdateFieldPoint();
    if (house && house->InteriorPoint != currentInteriorPoint) UpdateInteriorPoint(house);
}

void MainHUDStats::UpdateExp(int targetLevel, float targetExp, int maxExp, bool progress) {
    // A tenth of the missing experience, but at least 1, so that the bar slows down near its end
    // and still gets there. At 100 of 500 with a delta of 0.02, the step is 40 * 0.02 * 200 = 160.
    float step = std::max((float(currentMaxExp) - currentExp) / 10, 1.f) * Time::delta * 200;
    if (progress && currentLevel < targetLevel && currentExp != float(currentMaxExp)) {
        currentExp = std::min(currentExp + step, float(currentMaxExp)); // the bar fills up first
    } else if (progress && currentLevel >= targetLevel) {
        currentExp = std::min(currentExp + step, targetExp);
    } else {
        // Reached without progress, or once the old level's bar is full. From level 3 to 5, the
        // bar fills once and restarts at 0 as level 5; later calls fill it up to targetExp.
        currentLevel = targetLevel;
        currentMaxExp = maxExp;
        currentExp = progress ? 0 : targetExp;
    }
    uiLevel->text = std::to_string(currentLevel);
    uiExpSlider->value = currentMaxExp ? std::min(currentExp / float(currentMaxExp), 1.f) : 0;
    uiExpRate->text = ToNumberString(currentExp) + "/" + ToNumberString(currentMaxExp);
}

void MainHUDStats::UpdateFieldPoint() {
    if (!fieldPoint->ActiveSelf()) return; // it is updated as soon as it becomes active
    currentFieldPoint = DataManager::Instance().Town->FieldPoint;
    uiFPRate->text = ToNumberString(currentFieldPoint);
}

void MainHUDStats::UpdateInteriorPoint(Ref<HouseData> house) {
    if (!interiorPoint->ActiveSelf()) return;
    currentInteriorPoint = house->InteriorPoint;
    uiIPRate->text = ToNumberString(currentInteriorPoint);
}
