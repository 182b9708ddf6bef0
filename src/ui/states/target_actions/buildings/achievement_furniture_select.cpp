#include "features/collections/furniture_category_widget.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"

// From the statue of achievements to the sets of furniture. Below its level it is not offered at all.
class AchievementFurnitureSelect final : public TargetActionBaseWithNew<AchievementFurnitureSelect> {
public:
    AchievementFurnitureSelect() : TargetActionBaseWithNew(ActionButtonID::FurnitureCategory) {}
    void Run() override { UIManager::Instance().ChangeToGUIView<FurnitureCategoryWidget>(GUIViewOption::Default); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::AchievementStatue && DataManager::Instance().IsInMyTown() &&
            BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::FurnitureCollection))
            SetActionActive();
    }
};
TARGET_ACTION(AchievementFurnitureSelect, 97)
