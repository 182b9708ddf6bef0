// Tutorials for harvesting, sowing, and buying more plots.
#include "characters/base/character_base.h"
#include "characters/players/player_helper.h"
#include "features/fields/crop_seed_widget.h"
#include "features/tutorials/purchase_tutorial.h"
#include "features/tutorials/work_tutorial.h"
#include "protocol/achievement.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/town/prop_manage_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/select_vfx.h"
#include "world/production/farms/crop_object.h"
#include "world/production/farms/farm_manager.h"
#include "world/production/farms/farm_object.h"

namespace {
// Teaches the player to harvest, to sow wheat, and to buy plots. Harvesting and sowing share a
// base class that filters the town's plots through HasWork, while the inherited LeadThroughWork
// does the leading with the targets and tools that the subclasses supply. The list of plots is
// built afresh at each call, so it gets shorter as the player works and no progress has to be
// stored. Buying uses the purchase routine instead, and is done when the player owns the number of
// plots that the table allows for the tutorial's level.
class CropTutorial : public WorkTutorial {
public:
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({-33, 11}); }

    Routine Prepare() override {
        YIELD(TutorialBase::Prepare());
        YIELD(WaitUntilPlayerIdle());
        PutNpc(NpcRefID_Wiz, {-31.5f, 12.5f});
        PutNpc(NpcRefID_Pierre, PierreAtFarm);
        // Comes after Wiz has been placed, because he is the target that the player turns to.
        PlayerHelper::LookAt(/*step=*/true, New<Reactive::TargetNpc>(NpcRefID_Wiz));
    }

protected:
    // Must become false for a plot once its work is done. Otherwise the plot would stay in the
    // list, and the player would be led to it again.
    virtual bool HasWork(const FarmController& plot) const = 0;

    std::vector<Ref<FarmController>> Plots() const {
        auto plots = FarmManager::Instance().FindAll({}, nullptr);
        // A locked plot is left out even if it has work. It returns to the list by itself if it is
        // unlocked with the work still undone.
        std::erase_if(plots, [&](auto& plot) { return plot->IsLocked() || !HasWork(*plot); });
        return plots;
    }
    // Precondition: at least one plot has work, because at(0) throws on an empty list.
    Ptr<SceneObject> Opener() const override { return Plots().at(0)->GetSceneObject(); }

    void LookAtField() const {
        // Keeps Opener from being called without plots, for example if all the work was done
        // before the tutorial got here.
        if (Plots().empty()) return;
        Vec3 place = Opener()->WorldPosition();
        // The camera takes a point on the ground, so the height y is dropped.
        Look({place.x, place.z}, WorkView);
    }
};

class T_HarvestCrop final : public CropTutorial {
    bool HasWork(const FarmController& plot) const override { return plot.Data->HasCrop() && plot.Data->CanHarvest(); }
    // Returns the crops' objects instead of the plots'. A plot whose crop object is missing is
    // skipped, so this list can be shorter than Plots().
    Things Waiting() const override {
        Things crops;
        for (auto& plot : Plots())
            if (plot->Crop) crops.push_back(plot->Crop->object);
        return crops;
    }
    Ptr<SceneObject> Tool() const override { return ButtonOfMenu(ActionButtonID::FarmHarvest); }
    bool HasEnoughForAll() const override { // there is room for the harvest
        // Adds up the whole harvest, because room for a part of it isn't enough. Three ripe plots
        // with a FruitQty of 2 need room for 6.
        int yield = 0;
        for (auto& plot : Plots()) yield += plot->Data->CropRef->FruitQty;
        return DataManager::Instance().MyAvatar->Seed->CanInsertToStorage(yield);
    }
    void LeadTo(Ptr<SceneObject> plot) override {
        SceneHelper::ShowFarmTutorialTarget(Plots().at(0));
        UIManager::Instance().SetExclusiveTouchTarget(plot);
    }
    // LeadTo shows a farm marker in addition to the touch target, so the base class's cleanup
    // alone would leave that marker in the field.
    void StopLeading() override {
        WorkTutorial::StopLeading();
        SceneHelper::HideFarmTutorialTarget();
    }

    Routine Play() override {
        AimCameraAtPlayer();
        YIELD(Talk(NpcRefID_Wiz, "t01_crop", /*walksUp=*/true));
        YIELD(WaitForSeconds(1));
        LookAtField();
        YIELD(LeadThroughWork());
        AimCameraAtPlayer();
        YIELD(WaitForSeconds(1));
        PlayerHelper::LookAt(/*step=*/true, New<Reactive::TargetNpc>(NpcRefID_Wiz));
        YIELD(Close());
    }
};
TUTORIAL(T_HarvestCrop)

class T_SeedCrop final : public CropTutorial {
    bool HasWork(const FarmController& plot) const override { return !plot.Data->HasCrop(); }
    Things Waiting() const override {
        Things plots;
        for (auto& plot : Plots()) plots.push_back(plot->GetSceneObject());
        return plots;
    }
    Ptr<SceneObject> Tool() const override {
        auto seeds = WidgetManager::Instance().Get<CropSeedWidget>();
        // Until the seed widget is expanded there is no tool, so null is returned instead of a
        // button that isn't ready.
        return seeds && seeds->IsExpanded() ? seeds->GetButton(ItemRefID_Wheat) : nullptr;
    }
    bool HasEnoughForAll() const override { // there is a seed for each plot
        // Only plots that are still empty and unlocked are counted, so the comparison keeps
        // holding during the work: 6 seeds for 6 plots become 5 seeds for 5.
        return DataManager::Instance().MyAvatar->GetStuffCount(ItemRefID_Wheat) >= int(Plots().size());
    }
    void LeadTo(Ptr<SceneObject> plot) override { // selecting the plot also shows the seeds
        UIManager::Instance().TryToUpdateSingleTargetSelection(plot);
        UIManager::Instance().SetExclusiveTouchTarget(plot);
    }

    Routine Play() override {
        AimCameraAtPlayer();
        // With fewer seeds than empty plots, the sowing is skipped as a whole, and Wiz goes on to
        // the ranch at once.
        if (!Plots().empty() && HasEnoughForAll()) {
            YIELD(Talk(NpcRefID_Wiz, "t02_seed", /*walksUp=*/true));
            LookAtField();
            YIELD(WaitForSeconds(1));
            YIELD(LeadThroughWork());
        }
        AimCameraAtPlayer();
        YIELD(Talk(NpcRefID_Wiz, "t02_move_ranch", /*walksUp=*/true));
        AimCameraAtPlayer();
        MakeNpcRunTo(NpcRefID_Wiz, WizAtFarm);
        YIELD(WaitForNpc(NpcRefID_Wiz));
        // The player ends up where the pasture's tutorials let them start.
        YIELD(MakePlayerRunTo(BesideRanch));
        YIELD(Close());
    }
};
TUTORIAL(T_SeedCrop)

class T_BuyFarm final : public PurchaseTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({-31.5f, 11}); }
    Routine Prepare() override { return PrepareAtFarm(); }

    // Returns true if the player has as many plots as the tutorial's level allows. A plot still being placed has no ID,
    // and doesn't count.
    bool HasAll() const {
        const int level = OwnRow()->LevLimit;
        int wanted = 0;
        // Takes the highest quantity among the rows up to the level, so the order of the rows
        // doesn't matter. With rows for levels 1, 5 and 9 that allow 3, 6 and 9 plots, a limit of
        // 6 gives 6.
        for (auto [id, row] : Table<Blueprint::FarmQty>())
            if (row->Lv <= level) wanted = std::max(wanted, int(row->MaxQty));
        return int(FarmManager::Instance().FindAll({}, [](auto& plot) { return plot->Data->FarmID > 0; }).size()) >=
               wanted;
    }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        if (!HasAll() && CanBuy(IdentifierType::Farm, PropRefID_Farm)) {
            AimCameraAtPlayer();
            YIELD(WaitForSeconds(1));
            YIELD(Talk(NpcRefID_Wiz, "t12_buyFarm", /*walksUp=*/true));
            auto row = Row<Blueprint::Farm>(PropRefID_Farm);
            // The same area and pivot are passed on to LeadToPurchase, so the search and the
            // purchase assume the same footprint.
            GridPos place = FindFreePlace({-33, 17}, row->Area, row->PivotOffset);
            Look({float(place.gridX), float(place.gridY)}, WorkView);
            YIELD(WaitForSeconds(1));
            // The check runs later and again and again, and HasAll reads the tutorial's own row,
            // so the lambda holds a Ref to the tutorial.
            YIELD(LeadToPurchase({.kind = IdentifierType::Farm,
                .refId = PropRefID_Farm,
                .place = place,
                .isDone = [self = Ref(this)] { return self->HasAll(); },
                .area = row->Area,
                .pivotOffset = row->PivotOffset,
                .isOneOfMany = true}));
        }
        YIELD(WaitUntilPlayerIdle());
        YIELD(Talk(NpcRefID_Wiz, "t11_bye", /*walksUp=*/true));
        YIELD(Close());
    }
};
TUTORIAL(T_BuyFarm)
}
