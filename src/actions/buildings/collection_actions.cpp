// Actions for the achievement statue, which opens the collections. Each collection is unlocked at a certain level.
#include "actions/buildings/building_actions.h"
#include "features/collections/all_category_widget.h"
#include "features/collections/equipment_category_widget.h"
#include "features/collections/furniture_category_widget.h"
#include "features/tutorials/beginner_guide.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/manager/ui_manager.h"

// The statue must stand in the player's own town and the player's level must allow this
// collection. The three collection actions share this test and differ only in the permit they
// pass, so a rule for all of them belongs here.
static bool OffersCollection(const InputTarget& tap, Blueprint::PermitActionType permit) {
    return tap.IsOfKindInOwnTown(IdentifierType::AchievementStatue) && BlueprintStorage::CheckActionPermitLevel(permit);
}

// The three collection actions are decided independently of each other, so the statue may offer
// none, some or all of them, depending on the level.
class AchievementClothSelect final : public TargetActionBaseWithNew<AchievementClothSelect> {
public:
    AchievementClothSelect() : TargetActionBaseWithNew(ActionButtonID::ClothCategory) {}
    void Run() override { UIManager::Instance().ChangeToGUIView<EquipmentCategoryWidget>(GUIViewOption::Default); }

protected:
    void Decide(const InputTarget& tap) override {
        // Becomes a button rather than the default, because one tap on the statue can't stand for
        // several collections at once.
        if (OffersCollection(tap, Blueprint::PermitActionType::ClothCollection)) SetActionActive();
    }
};
TARGET_ACTION(AchievementClothSelect, 96)

class AchievementFurnitureSelect final : public TargetActionBaseWithNew<AchievementFurnitureSelect> {
public:
    AchievementFurnitureSelect() : TargetActionBaseWithNew(ActionButtonID::FurnitureCategory) {}
    void Run() override { UIManager::Instance().ChangeToGUIView<FurnitureCategoryWidget>(GUIViewOption::Default); }

protected:
    void Decide(const InputTarget& tap) override {
        if (OffersCollection(tap, Blueprint::PermitActionType::FurnitureCollection)) SetActionActive();
    }
};
TARGET_ACTION(AchievementFurnitureSelect, 97)

class AchievementAllSelect final : public TargetActionBaseWithNew<AchievementAllSelect> {
public:
    AchievementAllSelect() : TargetActionBaseWithNew(ActionButtonID::AllCategory) {}
    void Run() override { UIManager::Instance().ChangeToGUIView<AllCategoryWidget>(GUIViewOption::Default); }

protected:
    void Decide(const InputTarget& tap) override {
        // The permit has a different name from the button: AllCategory depends on
        // ContentsCollection.
        if (OffersCollection(tap, Blueprint::PermitActionType::ContentsCollection)) SetActionActive();
    }
};
TARGET_ACTION(AchievementAllSelect, 98)

// Makes the statue react to a tap even if it offers no action, for example in another player's town.
class AchievementStatueSelect final : public TargetActionBaseWithNew<AchievementStatueSelect> {
public:
    AchievementStatueSelect() : TargetActionBaseWithNew(ActionButtonID::TalktreeSelect) {}
    // Opens no screen, and deselects the statue again, so it needs no data about the town or the
    // player.
    void Run() override { BuildingActions::PlayTouchVFX(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        // Tests only the kind, unlike OffersCollection(), so the action also applies in other
        // towns and below the levels of the collections.
        if (tap.idType() != IdentifierType::AchievementStatue) return;
        SetActionRunAsDefault();
        // The guide is told while the action is being decided, not in Run(). The test of the kind
        // above must stay first, or taps on other objects would be reported as taps on the statue.
        if (auto guide = BeginnerGuide::GetBeginnerGuide()) guide->OnClickAchievement();
    }
};
TARGET_ACTION(AchievementStatueSelect, 99)
