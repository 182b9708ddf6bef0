// The screens that raise a specialty maker's level and its grade.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class SpecialtyMakerData;

// Base of the screens that raise the level or the grade of a specialty maker. Shows the maker as it is now and as it
// will be, and what the change requires.
class SpecialtyRaiseWidget : public PopupBaseType1 {
public:
    int32_t specialtyMakerNo = 0;

protected:
    bool FindMaker(); // false: there is no maker with that number
    void ShowComparison() const;

    Child<TItemGrid> requirements{"Child/UpgradeView/Req"};
    Ref<SpecialtyMakerData> specialtyData;
    Ref<Blueprint::Specialty> currentRef, nextRef; // the maker now and afterwards; nextRef: null if it can't be raised

private:
    void ShowSide(const std::string& side, const Blueprint::Specialty& row) const;
};

// Raises a specialty maker's level in exchange for goods. Missing goods can be bought with crystals.
class SpecialtyLevelUpWidget final : public SpecialtyRaiseWidget {
public:
    static constexpr char Id[] = "Specialty LevelUp Widget";

    void OnClickCrystal();
    void OnClickUpgradeConfirm();

protected:
    void OnUpdateView() override;

private:
    void UpdateAvailability();

    Child<SceneObject> upgrade{"Child/UpgradeView/UpgradeBtn"};
    Child<PriceView> payment{"Child/UpgradeView/PaymentBtn"};
};

// Raises the grade of a maker that has reached the top level of its grade. This costs tickets and a second maker of
// that level.
class SpecialtyGradeUpWidget final : public SpecialtyRaiseWidget {
public:
    static constexpr char Id[] = "Specialty GradeUp Widget";

    void OnClickUpgradeConfirm();
    void OnClickReqPlus();
    void OnClickPlus();

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    bool IsReady() const;
    void ShowRequirements();

    Child<TButtonEnabler> upgrade{"Child/UpgradeView/UpgradeBtn"};
    Child<TextLabel> alert{"Child/UpgradeView/Alert"};
    Child<SceneObject> ticketPlus{"Child/UpgradeView/Plus"}, ready{"Child/UpgradeView/UpgradeBtn/Deco"};
    Child<SpriteView> present{"Child/UpgradeView/Before"};
    Child<SceneObject> materialLevel{"Child/UpgradeView/MaterialLevel"};
    Ref<Blueprint::Specialty> matSpecialtyRef; // the maker at the top level of its current grade
};
