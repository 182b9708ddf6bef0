// Actions for factories, facilities and the laboratory. A tap runs them directly, without a menu.
#include "actions/buildings/building_actions.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/route_replays.h"
#include "core/game/game_manager.h"
#include "features/buildings/building_site.h"
#include "features/buildings/underconstruction_widget.h"
#include "features/facilities/facility_widget.h"
#include "features/factory/factory_widget.h"
#include "features/quests/quest_manager.h"
#include "features/skills/skill_widget.h"
#include "requests/production/factory_requests.h"
#include "requests/town/building_requests.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/buildings/facility_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/construction/construction_sounds.h"
#include "world/objects/identity.h"
#include "world/objects/model_holder.h"

// Decides whether a tap may open a building's screen. Visitors never get it, and the owner gets it
// only once the site is finished.
static bool IsOwnAndBuilt(InstanceID thing) {
    return DataManager::Instance().IsInMyTown() && !BuildingSite::Of(thing).IsUnfinished();
}

class FactoryActionSelect final : public TargetActionBaseWithNew<FactoryActionSelect> {
public:
    FactoryActionSelect() : TargetActionBaseWithNew(ActionButtonID::FactorySelect) {}

    void Run() override {
        InstanceID id = Context()->inputTarget.ID();
        // Without data for this factory there is nothing to complete or show, so the tap ends
        // before any effect.
        if (!At(DataManager::Instance().Factories, id.No)) return;
        // Read before Select, which may complete the building. A tap on an unfinished factory
        // therefore never opens the screen as well, whatever Select does to the site.
        bool opens = IsOwnAndBuilt(id);
        // Only passes on how to complete this factory; Select decides whether the request is sent.
        // The ID is captured by value, so it doesn't depend on the context later.
        BuildingActions::Select(*Context(), [id] { return NetworkHelper::SendFactoryComplete(id.No); });
        if (!opens) return;
        UIManager::Instance().ChangeToGUIView<FactoryWidget>(
            GUIViewOption::TopHUD | GUIViewOption::CloseOnTouchBG | GUIViewOption::NoDim,
            [id](auto screen) { screen->SetFactoryWidgetData(id.No); });
        constexpr float gapOfTheScreen = 1; // how far above the middle of the screen the factory is shown
        // Aims below the factory, which raises it in the picture. For a factory at height 3, the
        // camera looks at height 2.
        GameManager->Scene->CameraController->SetLookAtTarget(
            Context()->target()->WorldPosition() - Vec3{0, gapOfTheScreen, 0});
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Factory) SetActionRunAsDefault();
    }
};
TARGET_ACTION(FactoryActionSelect, 56)

class LaboratoryActionSelect final : public TargetActionBaseWithNew<LaboratoryActionSelect> {
public:
    LaboratoryActionSelect() : TargetActionBaseWithNew(ActionButtonID::LaboratorySelect) {}

    void Run() override {
        // Taken before Select for the same reason as for factories: the tap that completes the
        // laboratory doesn't open it too.
        bool opens = IsOwnAndBuilt(Context()->inputTarget.ID());
        BuildingActions::Select(*Context(), NetworkHelper::SendLaboratoryComplete);
        if (opens) UIManager::Instance().ChangeToGUIView<SkillWidget>(GUIViewOption::Default);
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Laboratory) SetActionRunAsDefault();
    }
};
TARGET_ACTION(LaboratoryActionSelect, 34)

// Handles taps on unfinished facilities. Handles taps on finished ones only while the player is sitting, lying or
// playing somewhere, because an earlier action handles all others.
class FacilityActionSelect final : public TargetActionBaseWithNew<FacilityActionSelect> {
public:
    FacilityActionSelect() : TargetActionBaseWithNew(ActionButtonID::FacilitySelect) {}

    // The cases are tried in order. The town comes first, so a visitor's tap never shows the time
    // left or the owner's screen, even if the facility is unfinished. In the player's own town,
    // the two building states are tested next, and what remains is a finished facility.
    void Run() override {
        auto ctrl = FacilityManager::Instance().Ctrls.GetOrNull(Context()->inputTarget.ID().No);
        if (!ctrl) return;
        auto facility = ctrl->Data;
        if (!DataManager::Instance().IsInMyTown()) {
            // A visitor's tap is reported as playing with the attraction and gets the touch
            // effect, but no tooltip and no quest progress.
            ctrl->ReportAttractionPlay();
            BuildingActions::PlayTouchVFX(*Context());
        } else if (facility->IsWaitForBuild())
            ShowTimeLeft(facility);
        else if (facility->IsWaitForBuildComplete())
            OpenFacilityScreen(facility);
        else
            Present(*ctrl);
    }

protected:
    void Decide(const InputTarget& tap) override {
        // Taps that move the player from one prop to another are left out, because running this
        // action as well would answer the same tap twice.
        if (tap.idType() == IdentifierType::Facility && !IsNextPlace(tap.ID())) SetActionRunAsDefault();
    }

private:
    // Returns true if the player occupies one prop, and has tapped another one to use it. PlayerCharacter then lets
    // them get up and repeats the tap.
    static bool IsNextPlace(InstanceID id) {
        // Null while the player occupies nothing. IsNextPlace is then false, and this action
        // accepts the tap.
        auto own = AvatarManager::Instance().GetPlayerCharacter()->GetOccupyingProp();
        auto holder = FindProp(id);
        auto place = holder ? holder->GetTraitPropActionPoint() : nullptr;
        // All conditions must hold. Tapping the very prop that the player occupies isn't a move,
        // and an unfinished one can't be used yet, so both stay with this action.
        return own && place && own != place && !BuildingSite::Of(id).IsUnfinished();
    }

    void ShowTimeLeft(Ref<FacilityData> facility) const {
        // The identity is captured now, because the lambda belongs to the widget and has no access
        // to this action's context.
        WidgetManager::Instance().Show<UnderconstructionWidget>(
            Context()->target(), [identity = Context()->identity(), facility](
                                     auto screen) { screen->SetBuildTimeData(identity, facility->BuildAt); });
    }
    void OpenFacilityScreen(Ref<FacilityData> facility) const {
        ConstructionSounds::PlaySite(Context()->target());
        UIManager::Instance().ChangeToGUIView<FacilityWidget>(
            GUIViewOption::Default, [=](auto screen) { screen->data = facility; });
        BuildingActions::PlayTouchVFX(*Context());
    }

    // The answer to a tap on a finished facility in the player's own town: an effect, a tooltip at
    // the facility and a report to the quests.
    void Present(const FacilityController& ctrl) const {
        BuildingActions::PlayTouchVFX(*Context());
        WidgetManager::Instance().Show<TooltipOutdoorProp>()->UpdateView(
            ctrl.RefId(), Context()->target(), IdentifierType::Facility);
        // Since Run gets here only for the player's own finished facilities, neither visits nor
        // building sites count as use.
        QuestManager::Instance().OnFacilityUsed(ctrl.ID().No, ctrl.RefId());
    }
};
TARGET_ACTION(FacilityActionSelect, 73)
