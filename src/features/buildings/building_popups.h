// The popups of buildings that aren't open yet: one opens a building, one lists what that requires, and one repairs the
// dock.
#pragma once
#include "engine/ui/element.h"
#include "state/town/building_grade.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

// Opens a broken shop or beauty shop by upgrading it to its next grade.
class BuildingOpenWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Building Open Widget";

    void SetTargetInfo(int64_t buildingNo, int32_t buildingRefId, IdentifierType buildingType);
    void OnClickOK();

protected:
    void OnUpdateView() override;

private:
    Child<SceneObject> card{"Child/Info"};
    Child<TextLabel> description{"Child/Desc"};
    Child<SceneObject> standView{"Child/Stand"};
    Child<TextLabel> stands{"Child/Stand/Count"};
    Child<SceneObject> button{"Child/Button"};

    InstanceID building;
    std::optional<BuildingGrade> next;
};

// Shows the level and the quest that the next grade of a shop or beauty shop requires.
class BuildingTermsWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Building Terms Widget";

    void SetTargetRef(int32_t refID); // `refID`: the next grade's ID in the table of shops or of beauty shops

protected:
    void OnUpdateView() override;

private:
    Child<TWidgetTitle> title{"Child/Title"};
    Child<SceneObject> card{"Child/Info"};
    Child<TextLabel> description{"Child/Desc"};
    Child<SceneObject> levelTerm{"Child/Terms/1"};
    Child<SceneObject> questTerm{"Child/Terms/2"};

    std::optional<BuildingGrade> grade;
};

// Asks whether to repair the dock, a building with a fixed position. Repairing it costs coins and raises its grade.
class BuildingRepairWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Building Repair Widget";

    void SetTargetInfo(int64_t buildingNo, int32_t buildingRefId);
    void OnClickRepair();
    void OnClickCancel() { OnClickClose(); }

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> question{"Child/Label"};
    Child<PriceView> price{"Child/Coin"};

    int64_t slotBuildingId = 0;
    Ref<Blueprint::SlotBuilding> nextSlotBuildingRef; // null: there is no next grade
};
