// Tutorial for the first aquarium. Pierre shows how to put fish into it, its two tanks, and the list of its fish.
#include "engine/physics/collider.h"
#include "features/aquarium/aquarium_widget.h"
#include "features/buildings/building_upgrade_widget.h"
#include "features/fishing/fishing_result_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "protocol/fish.h"
#include "state/data_manager.h"
#include "state/town/aquarium_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/float_fishing_states.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "ui/states/views/exit_mode_button.h"
#include "world/buildings/aquarium_controller.h"
#include "world/buildings/building_manager.h"
#include "world/interiors/aquarium_interior_controller.h"
#include "world/interiors/indoor_aquarium.h"
#include "world/interiors/interior_manager.h"
#include "world/scene/warp.h"

namespace aquarium_tutorial {
using Habitat = Blueprint::FishHabitat;

// Takes the player through the aquarium with one sample fish: a staged catch, the two tanks, and
// the list from which the fish is sold. `sample` is shared by these steps. It joins the room's
// fish when the player taps the aquarium button and leaves them on the sell tap, or in Finally if
// it is still there. The order is fixed, because the fish has to be put in before tanks and list
// are shown. Afterwards Play leads outdoors again and ends at the building's upgrade.
template<class Screen> Ptr<Screen> Get() { return WidgetManager::Instance().Get<Screen>(); }

// Shows the player around the aquarium. The sample fish in it isn't sent to the server, and is removed again.
class TT_Aquarium final : public TriggerTutorial {
    static constexpr int16_t Grade = 1;
    // DespawnFish gets the sample by its FishNo, so a number shared with one of the player's fish
    // could remove the wrong one.
    static constexpr int32_t Grams = 600, NumberOfNoOther = -1;
    Ref<Orvo::Fish> sample;

    static Ref<AquariumInteriorController> Room() {
        return InteriorManager::Instance().Find<AquariumInteriorController>();
    }
    void RemoveSampleFish() { // keeps the player's own fish, even of the same kind
        auto room = Room();
        // A second call does nothing, because `sample` is null by then; Finally can therefore call
        // this after the sell button already did.
        if (!room || !sample) return;
        erase_if(room->lData->FishList, [sample = sample](auto& fish) { return fish == sample; });
        room->DespawnFish(std::exchange(sample, nullptr)->FishNo);
    }
    Routine Say(const std::string& text) { return Talk(NpcRefID_Pierre, "aquarium_" + text); }

    Routine Play() override {
        auto aquarium = BuildingManager::Instance().FindAquarium();
        if (!aquarium) {
            CancelTutorial();
            co_return;
        }
        YIELD(LeadInto(aquarium->GetSceneObject()));
        // Hidden until Leave shows it again, so the object has to be kept for the whole visit.
        auto exit = HideIndoorWarp();
        YIELD(WaitForSeconds(1));
        YIELD(Say("indoor_welcome"));
        YIELD(WaitForSeconds(1));
        YIELD(ShowHowFishComeHere());
        YIELD(ShowTank(Habitat::River, "watertank_river"));
        YIELD(ShowTank(Habitat::Sea, "watertank_sea"));
        YIELD(Say("watertank_manage"));
        YIELD(ShowList());
        YIELD(Say("exit"));
        YIELD(Leave(exit));
        YIELD(ShowUpgrade(aquarium));
    }

    void Finally() override {
        RemoveSampleFish();
        TriggerTutorial::Finally();
    }

    template<class Screen> static Routine AwaitClosing(Ptr<SceneObject> button) {
        // The closing is awaited, not the tap on `button`, so a widget closed in another way
        // counts too.
        PointAt(button);
        YIELD(WaitUntil([] { return !IsOpen<Screen>(); }));
    }

    Routine ShowHowFishComeHere() {
        // Kind, size and grade match the sample made further down, so the fish shown as caught is
        // like the one that then swims in the tank.
        auto caught = New<Orvo::FishKeepnet>();
        caught->FishRef = AquariumFishRef;
        caught->FishSize = Grams;
        caught->FishGrade = Grade;
        UIManager::Instance().ChangeState(New<UIStateFishingResult>(caught, /*isFinishNet=*/false));
        YIELD(WaitUntil(IsOpen<FishingResultWidget>));
        YIELD(WaitForSeconds(1));
        YIELD(Say("fish_result"));
        YIELD(Say("fish_button"));
        sample = New<Orvo::Fish>();
        sample->FishRef = AquariumFishRef;
        sample->FishNo = NumberOfNoOther;
        sample->FishSize = Grams;
        sample->Grade = Grade;
        // The list holds the data and SpawnFish brings the fish into the room, so the tap must do
        // both; RemoveSampleFish later undoes both.
        YIELD(AwaitTapOn(Get<FishingResultWidget>()->aquariumButton, [SELF] {
            Room()->lData->FishList.push_back(sample);
            Room()->SpawnFish(sample);
        }));
        YIELD(AwaitClosing<FishingResultWidget>(Get<FishingResultWidget>()->closeButton));
    }

    Routine ShowTank(Habitat habitat, std::string words) {
        auto tank = Room()->GetIndoorAquarium()->CurrentBoundary(habitat);
        // An open ExitModeButton is the sign that the player has entered the view of the tank.
        YIELD(PointInTownUntil(tank->object, IsOpen<ExitModeButton>));
        YIELD(Say(words));
        YIELD(AwaitClosing<ExitModeButton>(Get<ExitModeButton>()->closeButton));
    }

    Routine ShowList() {
        YIELD(PointInTownUntil(Room()->GetGuideBook(), IsOpen<AquariumWidget>));
        auto list = Get<AquariumWidget>();
        list->OnClickRiverTab();
        for (auto words : {"widget_explain_tab", "widget_explain", "widget_release"}) YIELD(Say(words));
        // Without a slot there is nothing to sell, and the step is skipped. The refresh must
        // follow the removal, or the list would still show the sample.
        if (list->GetSlot())
            YIELD(AwaitTapOn(list->GetSlot()->GetSellButton(), [SELF, list] {
                RemoveSampleFish();
                list->RefreshView();
            }));
        YIELD(AwaitClosing<AquariumWidget>(list->Find("Child/Close")));
    }

    Routine Leave(Ptr<Warp> exit) {
        ShowIndoorWarp(exit);
        YIELD(WaitUntil([] { return UIManager::Instance().GetCurrentState() == UIState::Transition; }));
        WidgetManager::Instance().Hide(ArrowWidget::InTown);
        // Touch is released after the player is outdoors and the UI has left the transition;
        // either condition alone could hold too early.
        YIELD(WaitUntil([] {
            UIState state = UIManager::Instance().GetCurrentState();
            return DataManager::Instance().IsOutdoor() && (state == UIState::Tutorial || state == UIState::Normal);
        }));
        UIManager::Instance().ClearExclusiveTouchTarget();
    }

    Routine ShowUpgrade(Ref<AquariumController> aquarium) {
        YIELD(PointInTownUntil(aquarium->GetSceneObject(), IsOpen<TargetActionWidget>));
        PointAt(Get<TargetActionWidget>()->GetButton(ActionButtonID::BuildingUpgrade));
        YIELD(WaitUntil(IsOpen<BuildingUpgradeWidget>));
        YIELD(WaitForSeconds(1));
        YIELD(Say("upgrade"));
        YIELD(AwaitClosing<BuildingUpgradeWidget>(Get<BuildingUpgradeWidget>()->Find("Child/Close")));
    }
};
TUTORIAL(TT_Aquarium)
}
