// The screens that raise a specialty maker's level and its grade.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class SpecialtyMakerData;

// What both show: the maker as it is and as it would be, and what that takes.
class SpecialtyRaiseWidget : public PopupBaseType1 {
public:
    int32_t specialtyMakerNo = 0;

protected:
    bool FindMaker(); // false: none has that number
    void ShowComparison() const;

    Child<TItemGrid> requirements{"Child/UpgradeView/Req"};
    Ref<SpecialtyMakerData> specialtyData;
    Ref<Blueprint::Specialty> currentRef, nextRef; // without a next one nothing is shown or sent

private:
    void ShowSide(const std::string& side, const Blueprint::Specialty& row) const;
};

// For goods; crystals buy those that are lacking.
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

// From the top level of a grade, for tickets and a second maker of that level.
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
    Ref<Blueprint::Specialty> matSpecialtyRef; // the top level of the present grade
};
