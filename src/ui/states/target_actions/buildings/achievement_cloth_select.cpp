#include "features/collections/equipment_category_widget.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"

// From the statue of achievements to the sets of clothes. Below its level it is not offered at all.
class AchievementClothSelect final : public TargetActionBaseWithNew<AchievementClothSelect> {
public:
    AchievementClothSelect() : TargetActionBaseWithNew(ActionButtonID::ClothCategory) {}
    void Run() override { UIManager::Instance().ChangeToGUIView<EquipmentCategoryWidget>(GUIViewOption::Default); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::AchievementStatue && DataManager::Instance().IsInMyTown() &&
            BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::ClothCollection))
            SetActionActive();
    }
};
TARGET_ACTION(AchievementClothSelect, 96)
