// Actions for the house.
#include "actions/buildings/building_actions.h"
#include "actions/buildings/walk_in.h"
#include "jobs/session/scene_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/warp_context.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/house_data.h"

class HouseActionUpgrade final : public TargetActionBaseWithNew<HouseActionUpgrade> {
public:
    HouseActionUpgrade() : TargetActionBaseWithNew(ActionButtonID::HouseUpgrade) {}
    void Run() override { BuildingActions::OpenUpgradeScreen(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        constexpr int32_t FirstLevel = 6;
        auto& data = DataManager::Instance();
        // The house data must be there even for players below the first level, who skip the checks
        // of CanBeUpgraded().
        if (!tap.IsOfKindInOwnTown(IdentifierType::House) || !data.MyHouse) return;
        // Below level 6 the action appears whatever state the house is in, and is given level 6 as
        // its requirement. From level 6 on, the house must really be upgradable, so at level 8 a
        // house at its highest grade doesn't offer it.
        if (data.MyAvatar->Level < FirstLevel || BuildingActions::CanBeUpgraded(tap))
            SetActionActiveFromLevel(FirstLevel);
    }
};
TARGET_ACTION(HouseActionUpgrade, 16)

// Enters the house in the current town, even if it belongs to another player.
class HouseActionEnter final : public TargetActionBaseWithNew<HouseActionEnter> {
public:
    HouseActionEnter() : TargetActionBaseWithNew(ActionButtonID::BuildingEnter) {}

    void Run() override {
        // The callback captures nothing, because VisitHouse() isn't told which building was
        // tapped.
        WalkIn(Context()->inputTarget, [] { SceneHelper::VisitHouse(nullptr); });
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() != IdentifierType::House) return;
        constexpr auto permit = Blueprint::PermitActionType::HouseEnter;
        auto house = DataManager::Instance().GetHouse();
        // If the level is too low, the lock doesn't matter, and the action is passed the level it
        // needs. Once the level is reached, the house must exist and be unlocked.
        if (!BlueprintStorage::CheckActionPermitLevel(permit) || (house && !house->IsLocked()))
            SetActionActiveFromLevel(BlueprintStorage::GetActionPermitLevel(permit));
    }
};
TARGET_ACTION(HouseActionEnter, 17)

class HouseActionSelect final : public TargetActionBaseWithNew<HouseActionSelect> {
public:
    HouseActionSelect() : TargetActionBaseWithNew(ActionButtonID::HouseSelect) {}
    void Run() override { BuildingActions::PlayTouchVFX(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        // Applies to any house, so a tap gets a reaction even if neither entering nor upgrading is
        // offered.
        if (tap.idType() == IdentifierType::House) SetActionRunAsDefault();
    }
};
TARGET_ACTION(HouseActionSelect, 18)
