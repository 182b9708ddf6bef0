// Actions for the town itself: its lots, its broken bridges, its name and its wild animals.
#include "actions/buildings/building_actions.h"
#include "actions/landmarks/level_refusal.h"
#include "core/locale/string_util.h"
#include "features/level_up/level_lock_widget.h"
#include "features/towns/field_point_lock_widget.h"
#include "features/towns/site_widget.h"
#include "features/towns/town_name_widget.h"
#include "protocol/lookup.h"
#include "protocol/town.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/moment_states.h"
#include "world/creatures/animal_controller.h"
#include "world/creatures/animal_manager.h"
#include "world/effects/select_vfx.h"
#include "world/sites/site_manager.h"

// Shows why a lot can't be opened yet, or the screen that opens it.
class SiteActionSelect final : public TargetActionBaseWithNew<SiteActionSelect> {
public:
    SiteActionSelect() : TargetActionBaseWithNew(ActionButtonID::SiteSelect) {}

    // Goes from the strongest obstacle to the weakest: a pending request, the level, the field
    // points. Each one ends the tap, so a lot that lacks both level and points shows the level
    // notice alone.
    void Run() override {
        auto site = SiteOf(Context()->inputTarget);
        if (site->IsLocked()) return BuildingActions::PlayTouchVFX(*Context()); // a request for it is pending
        auto& row = *site->SiteRef;
        if (!SiteManager::GetSiteLevelEnough(row)) return ShowLevelLock(*site);
        if (!SiteManager::GetSiteFieldPointEnough(row)) return ShowFieldPointLock(row.FieldPointLimit);
        BuildingActions::PlayTouchVFX(*Context());
        // The lambda holds its own reference to the lot's data, so it doesn't depend on this
        // action or its context when the screen is set up.
        UIManager::Instance().ChangeToGUIView<SiteWidget>(
            GUIViewOption::Default, [site](auto screen) { screen->SetSite(site); });
    }

private:
    static Ref<SiteData> SiteOf(const InputTarget& tap) {
        return SiteManager::Instance().Ctrls.GetOrNull(tap.ID())->Data;
    }

    // The kind has to be tested first. SiteOf uses the controller it finds without a check, and
    // other objects have no controller among the sites. Lots that are already open are left alone.
    void Decide(const InputTarget& tap) override {
        if (tap.IsOfKindInOwnTown(IdentifierType::Site) && !SiteOf(tap)->IsOpened()) SetActionRunAsDefault();
    }

    // The lot stays selected, so that the next tap closes the notice.
    void ShowLevelLock(const SiteData& site) const {
        // The limit and the name come from this lot's own table row, so neighboring lots can show
        // different levels.
        auto lot = Context()->target();
        SceneHelper::SelectVFX::PlayOnce(lot);
        WidgetManager::Instance().Show<LevelLockWidget>(lot)->SetExpandLevelLimit(
            site.SiteRef->LevLimit, L10N(site.SiteRef)->ExtName);
    }
    // Differs from the level notice in that the effect isn't limited to one run and the player
    // also shakes their head. Here too the lot stays selected.
    void ShowFieldPointLock(int needed) const {
        auto lot = Context()->target();
        SceneHelper::SelectVFX::Play(lot, /*multiSelect=*/false);
        WidgetManager::Instance().Show<FieldPointLockWidget>(lot)->SetLimit(
            needed, StringUtil::GetUIString("FieldProp_Site"));
        ShakeHeadAt(lot);
    }
};
TARGET_ACTION(SiteActionSelect, 55)

// Bridges are repaired automatically at a certain level. Until then, a tap shows that level.
class BrokenBridgeActionSelect final : public TargetActionBaseWithNew<BrokenBridgeActionSelect> {
public:
    BrokenBridgeActionSelect() : TargetActionBaseWithNew(ActionButtonID::BrokenBridgeSelect) {}
    // A refusal must keep the bridge selected, because the notice belongs to the selected object.
    // If the level is high enough, there is nothing to show, and the selection is cleared.
    void Run() override {
        if (!RefuseBelowLevel(Context()->target(), Blueprint::PermitActionType::Bridge, "FieldProp_Bridge"))
            UIManager::Instance().DeselectObject();
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.IsOfKindInOwnTown(IdentifierType::BrokenBridge)) SetActionRunAsDefault();
    }
};
TARGET_ACTION(BrokenBridgeActionSelect, 67)

class TownNameActionSelect final : public TargetActionBaseWithNew<TownNameActionSelect> {
public:
    TownNameActionSelect() : TargetActionBaseWithNew(ActionButtonID::TownNameSelect) {}
    void Run() override { UIManager::Instance().ChangeToGUIView<TownNameWidget>(GUIViewOption::Default); }

private:
    // The sign reacts in the player's own town alone, so Run needs no check for visitors.
    void Decide(const InputTarget& tap) override {
        if (tap.IsOfKindInOwnTown(IdentifierType::TownSign)) SetActionRunAsDefault();
    }
};
TARGET_ACTION(TownNameActionSelect, 69)

class WildAnimalSelect final : public TargetActionBaseWithNew<WildAnimalSelect> {
public:
    WildAnimalSelect() : TargetActionBaseWithNew(ActionButtonID::WildAnimalSelect) {}

    // Hands the animal over to a separate UI state, which takes control from here. An animal that
    // has already been hit just loses the selection.
    void Run() override {
        auto animal = At(AnimalManager::Instance().Ctrls, Context()->inputTarget.ID());
        // Both flags are needed: the lock covers the wait for the response, and IsLeaving covers
        // the flight after it.
        const bool isHit = animal->IsLocked() || animal->IsLeaving(); // it flees as soon as the response has arrived
        if (isHit) return UIManager::Instance().DeselectObject();
        UIManager::Instance().ChangeState(New<UIStateKickAnimal>(animal));
    }

private:
    // While the kick state is active, further taps on animals aren't taken as new selections,
    // which would start the state over again.
    void Decide(const InputTarget& tap) override {
        if (tap.IsOfKindInOwnTown(IdentifierType::Animal) &&
            UIManager::Instance().GetCurrentState() != UIState::KickAnimal)
            SetActionRunAsDefault();
    }
};
TARGET_ACTION(WildAnimalSelect, 49)
