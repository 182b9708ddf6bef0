// Tutorials for the pasture: buying it and its cows, feeding them, speeding up their milk, and collecting it.
#include "characters/base/character_base.h"
#include "features/tutorials/purchase_tutorial.h"
#include "features/tutorials/work_tutorial.h"
#include "protocol/ranch.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"

namespace {
// Takes the player from an empty meadow to the first milk: buying the pasture, filling it up to
// this number of cows, feeding them, paying to shorten the wait, and collecting. A cow counts as
// hungry, as having a product, or otherwise as producing, and the tutorials for the work pick out
// the cows in the state that they teach. Pasture() is the common way to the data. It returns null
// until the pasture can be used, so its users first check it, or a list or condition that is empty
// or false without it.
constexpr int Cows = 3;

using Animals = std::vector<Ref<LivestockData>>;

// Returns null if the town has no pasture, or if it is still being placed or built.
Ref<RanchController> Pasture() {
    auto ranch = RanchManager::Instance().FindByRefID(TutorialBase::RanchRefID);
    // Finding the pasture isn't enough, because it is already known to the manager during
    // placement, with the ID 0, and while it is being built.
    return ranch && ranch->Data->RanchID != 0 && !ranch->Data->IsUnfinished() ? ranch : nullptr;
}

// Precondition: Pasture() isn't null. The callers make sure of this through a list of waiting cows
// or a producing cow, neither of which exists without a pasture.
Vec2 PlaceOfPasture() {
    Vec3 place = Pasture()->GetSceneObject()->WorldPosition();
    return {place.x, place.z};
}

int CountCows() { // doesn't count a cow still being placed, because it has no ID
    // Numbers of 1, 2 and 0 count as two cows. Needs an existing pasture, like PlaceOfPasture.
    return int(std::ranges::count_if(Pasture()->Data->Livestocks, [](int16_t no) { return no > 0; }));
}

class T_BuyRanch final : public PurchaseTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt(BesideRanch); }
    Routine Prepare() override { return PrepareAtFarm(); }

    Routine Play() override {
        constexpr float Far = 2;
        YIELD(WaitUntilPlayerIdle());
        // Asks the manager instead of Pasture(), because that also returns null for an unfinished
        // pasture, which mustn't be bought a second time.
        if (!RanchManager::Instance().FindByRefID(RanchRefID)) {
            auto row = Row<Blueprint::Ranch>(RanchRefID);
            GridPos place = FindFreePlace({-23, 15}, row->Area, row->PivotOffset);
            Look({float(place.gridX), float(place.gridY)}, Far);
            // With Pasture() as its check, the purchase isn't done when the pasture is placed, but
            // when it has an ID and is built.
            YIELD(LeadToPurchase({.kind = IdentifierType::Ranch,
                .refId = RanchRefID,
                .place = place,
                .isDone = [] { return bool(Pasture()); },
                .area = row->Area,
                .pivotOffset = row->PivotOffset}));
            YIELD(WaitForSeconds(1));
            AimCameraAtPlayer();
        }
        YIELD(Close());
    }
};
TUTORIAL(T_BuyRanch)

class T_BuyLivestock final : public PurchaseTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt(BesideRanch); }
    Routine Prepare() override { return PrepareAtFarm(); }

    Routine Play() override {
        auto hasAll = [] { return CountCows() >= Cows; };
        YIELD(WaitUntilPlayerIdle());
        // The pasture has to be tested first, because hasAll reads its data.
        if (Pasture() && !hasAll() && CanBuy(IdentifierType::Livestock, LivestockRefID_Cow)) {
            YIELD(Talk(NpcRefID_Wiz, "t4_buy_chicken", /*walksUp=*/true));
            YIELD(WaitForSeconds(1));
            Look(PlaceOfPasture(), WorkView);
            YIELD(WaitForSeconds(1));
            // The count covers only the missing cows: with one of three already there, it is 2.
            UIManager::Instance().SetTutorialWhitelist({.widgetID = "Main HUD Widget",
                .context = "T_BuyChicken",
                .refID = LivestockRefID_Cow,
                .count = Cows - CountCows()});
            // A cow goes into the existing pasture, so the pasture's own position is used, without
            // a search for free ground.
            YIELD(LeadToPurchase({.kind = IdentifierType::Livestock,
                .refId = LivestockRefID_Cow,
                .place = Pasture()->Data->GridPos,
                .isDone = hasAll}));
            YIELD(WaitForSeconds(1));
        }
        YIELD(Close());
    }
};
TUTORIAL(T_BuyLivestock)

// ---- work with the cows

class CowTutorial : public WorkTutorial {
public:
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt(BesideRanch); }
    Routine Prepare() override { return PrepareAtFarm(); }

protected:
    // Tells whether the cow still needs this tutorial's work. It must become false when the work
    // is done, so that the cow leaves the list.
    virtual bool Waits(const LivestockData& animal) const = 0;
    virtual ActionButtonID Button() const = 0;

    // Works on the data alone, so it includes cows whose objects are locked. The subclasses
    // compare supplies and storage with this number, not with the shorter list from Waiting.
    Animals WaitingAnimals() const {
        auto ranch = Pasture();
        auto animals = ranch ? ranch->Data->FindLivestocks([](auto) { return true; }) : Animals();
        std::erase_if(animals, [&](auto& animal) { return !Waits(*animal); });
        return animals;
    }
    // Narrows the list down to cows that have an object in the world and aren't locked, because
    // only those can be worked on now. A cow that is unlocked with its work undone appears again.
    Things Waiting() const override {
        Things cows;
        for (auto& animal : WaitingAnimals())
            if (auto cow = LivestockManager::Instance().Find(animal->RanchNo, animal->AnimalNo);
                cow && !cow->IsLocked())
                cows.push_back(cow->GetSceneObject());
        return cows;
    }
    // One opener serves all cows, because the menu belongs to the pasture. Must only be called
    // while there is a pasture.
    Ptr<SceneObject> Opener() const override { return Pasture()->GetSceneObject(); }
    Ptr<SceneObject> Tool() const override { return ButtonOfMenu(Button()); }
};

class T_FeedLivestock final : public CowTutorial {
    bool Waits(const LivestockData& animal) const override { return animal.IsHungry(); }
    ActionButtonID Button() const override { return ActionButtonID::RanchFeed; }
    bool HasEnoughForAll() const override {
        // One piece of feed per hungry cow: three hungry cows need 3.
        return DataManager::Instance().MyAvatar->GetStuffCount(ItemRefID_CowFeed) >= int(WaitingAnimals().size());
    }
    void LeadTo(Ptr<SceneObject> ranch) override { // selecting the pasture also opens its menu
        UIManager::Instance().TryToUpdateSingleTargetSelection(ranch);
        UIManager::Instance().SetExclusiveTouchTarget(ranch);
    }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        AimCameraAtPlayer();
        YIELD(WaitForSeconds(1));
        YIELD(Talk(NpcRefID_Wiz, "t5_feed_chicken", /*walksUp=*/true));
        YIELD(WaitForSeconds(1));
        // The list is also empty if there is no pasture, so this check protects PlaceOfPasture
        // too.
        if (!Waiting().empty()) Look(PlaceOfPasture(), WorkView);
        YIELD(LeadThroughWork());
        YIELD(WaitForSeconds(1));
        YIELD(Close());
    }
};
TUTORIAL(T_FeedLivestock)

class T_GatherMilk final : public CowTutorial {
    bool Waits(const LivestockData& animal) const override { return animal.HasProduct(); }
    ActionButtonID Button() const override { return ActionButtonID::RanchGather; }
    bool HasEnoughForAll() const override {
        // Expects one piece of milk from each waiting cow, so three cows need room for 3.
        return DataManager::Instance().MyAvatar->Stuff->CanInsertToStorage(int(WaitingAnimals().size()));
    }

    Routine Play() override {
        YIELD(WaitForSeconds(1));
        if (!Waiting().empty()) Look(PlaceOfPasture(), WorkView);
        YIELD(LeadThroughWork());
        YIELD(WaitForLevelUp());
        YIELD(Close());
    }
};
TUTORIAL(T_GatherMilk)

class T_ProduceMilk final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt(BesideRanch); }
    Routine Prepare() override { return PrepareAtFarm(); }

    static bool IsAnyProducing() {
        auto ranch = Pasture();
        // A cow that is neither hungry nor has a product is producing. False without a pasture,
        // which lets Play and HastenAll use the pasture after this check.
        return ranch && ranch->Data->FindLivestock([](auto cow) { return !cow->IsHungry() && !cow->HasProduct(); });
    }

    Routine Play() override {
        if (IsAnyProducing()) {
            YIELD(Talk(NpcRefID_Wiz, "t6_use_diamond"));
            YIELD(WaitForSeconds(1));
            Look(PlaceOfPasture(), WorkView);
            YIELD(WaitForSeconds(1));
            YIELD(HastenAll());
        }
        YIELD(Close());
    }

    // Stricter than IsAnyProducing, which also counts locked cows. HastenAll needs both: the loop
    // goes on while a request is pending, but the menu is only refreshed if a cow is free. Needs
    // an existing pasture.
    static bool IsAnyToHasten() { // a cow is producing, and isn't waiting for a response
        auto isFree = [](auto cow) {
            auto there = LivestockManager::Instance().Find(cow->RanchNo, cow->AnimalNo);
            return !cow->IsHungry() && !cow->HasProduct() && there && !there->IsLocked();
        };
        return bool(Pasture()->Data->FindLivestock(isFree));
    }

    // Shows how to speed up all cows. The player taps the pasture only once. After that, its menu opens automatically.
    Routine HastenAll() {
        constexpr float NameAndTimeHeight = 85;
        auto& ui = UIManager::Instance();
        auto ranch = Pasture()->GetSceneObject();
        // The second condition ends the wait if the milk gets ready by itself before the player
        // taps.
        YIELD(PointInTownUntil(ranch, [] { return IsOpen<TargetActionWidget>() || !IsAnyProducing(); }));
        ui.SetExclusiveTouchTarget(ranch);
        while (IsAnyProducing()) {
            // Opens the menu again after it has closed, but only in the basic state, so that it
            // doesn't interfere with another screen.
            if (!IsOpen<TargetActionWidget>() && ui.IsBasicState()) ui.SelectTarget(ranch);
            auto menu = Opened<TargetActionWidget>();
            auto hasten = menu ? menu->Find("Child/Info/Crystal") : nullptr;
            if (hasten && hasten->Active()) {
                // A player who can't pay is released instead of being held at a button that they
                // can't use. The cleanup after the loop still runs.
                if (!hasten->Get<PriceView>()->CanPay()) break;
                PointAt(hasten, /*arrowDistance=*/NameAndTimeHeight);
            } else if (menu && menu->IsExpanded() && IsAnyToHasten()) {
                menu->ForceUpdateView(); // the menu opened while a request was pending, which was then refused
            }
            YIELD();
        }
        // Reached both when all milk is ready and when the player can't pay. The arrow's target
        // and the town's target were set separately, so each is cleared, and the pasture that the
        // loop may have selected itself is deselected.
        CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
        ui.ClearExclusiveTouchTarget();
        ui.DeselectObject();
    }
};
TUTORIAL(T_ProduceMilk)
}
