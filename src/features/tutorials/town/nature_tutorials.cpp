// Tutorials for nature around the town: shellfish, wild animals, and the flowers of the talking tree.
#include "characters/agents/nt_agent_helper.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "features/flower_garden/flower_widget.h"
#include "features/tutorials/work_tutorial.h"
#include "foundation/math/math_functions.h"
#include "protocol/farm.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "state/town/town_flower_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/creatures/animal_controller.h"
#include "world/creatures/animal_manager.h"
#include "world/pickups/flower_manager.h"
#include "world/pickups/pickup_object.h"
#include "world/pickups/shellfish_manager.h"
#include "world/scene/ground_deco.h"

namespace {
// Leads the player to gather a shellfish, to chase an animal away, and to visit the talking tree
// and pick a flower. The two gathering tutorials choose one target beforehand and keep just its id
// or slot. Their overrides look the object up at every call, so a target that vanishes reads as
// null and as an empty list of waiting things; LeadThroughWork relies on these answers. The animal
// tutorial instead tests in its waits whether the object still exists. Without a shellfish or an
// animal, the first two go straight to Close.
constexpr float CloseOverPickup = -1; // lowers the arrow, because the camera looks at a point well above the pickup

// Asks for room for one item, which is enough because a gathering tutorial has at most one target.
bool HasRoomInBarn() { return DataManager::Instance().MyAvatar->Stuff->CanInsertToStorage(1); }

class T_WildObject final : public WorkTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    InstanceID shellfish = InstanceID::InvalidID; // the one that the tutorial uses

    static Ptr<SceneObject> ObjectOf(const Ref<ShellfishController>& ctrl) {
        return ctrl ? ctrl->GetSceneObject() : nullptr;
    }
    Ptr<SceneObject> Opener() const override {
        return ObjectOf(ShellfishManager::Instance().Ctrls.GetOrNull(shellfish));
    }
    Things Waiting() const override { return Opener() ? Things{Opener()} : Things(); }
    Ptr<SceneObject> Tool() const override { return ButtonOfMenu(ActionButtonID::WildShellfishGather); }
    bool HasEnoughForAll() const override { return HasRoomInBarn(); }
    float HeightOfArrow() const override { return CloseOverPickup; }

    void ChooseShellfish() {
        // Cleared first, so that a search without a hit leaves InvalidID. The loop doesn't stop at
        // a hit: of several shellfish with an object, the last in map order is used.
        shellfish = InstanceID::InvalidID;
        for (auto& [id, ctrl] : ShellfishManager::Instance().Ctrls)
            if (ObjectOf(ctrl)) shellfish = id;
    }

    Routine Play() override {
        const Vec2 wizAtBeach{-56, 56}, beach{-56, 58};
        ChooseShellfish();
        // ChooseShellfish must have run before this, since Waiting reads its choice. Without a
        // shellfish or room in the barn the whole lesson is skipped.
        if (!Waiting().empty() && HasRoomInBarn()) {
            YIELD(WaitUntilPlayerIdle());
            PutNpc(NpcRefID_Wiz, wizAtBeach);
            Look(beach, NearView);
            YIELD(WaitForSeconds(2));
            YIELD(Talk(NpcRefID_Wiz, "g05_get_shellfish", /*walksUp=*/true));
            // Opener is asked again, because the shellfish may have gone while Wiz talked.
            if (Opener()) GameManager->Scene->CameraController->SetLookAtTarget(Opener());
            YIELD(WaitForSeconds(1));
            YIELD(LeadThroughWork());
            YIELD(WaitUntilPlayerIdle());
            Look(beach, NearView);
            YIELD(Talk(NpcRefID_Wiz, "g05_good", /*walksUp=*/true));
            ReturnNpcHome(NpcRefID_Wiz);
        }
        YIELD(Close());
    }
};
TUTORIAL(T_WildObject)

class T_Animal final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    Routine Play() override {
        auto animal = AnimalManager::Instance().GetAnimalController();
        if (animal && animal->Object) {
            AimCameraAtPlayer();
            YIELD(WaitForSeconds(2));
            YIELD(Talk(NpcRefID_Pierre, "g_animal_help"));
            if (animal->Object) YIELD(ChaseAway(animal)); // the animal may have left on its own
            ReturnNpcHome(NpcRefID_Pierre);
        }
        YIELD(Close());
    }

    Routine ChaseAway(Ref<AnimalController> animal) {
        const Vec2 meadow{-5, 50}, besideIt{-2, 47.6f}; // besideIt: where Pierre is in nobody's way
        constexpr float untilItIsSeen = 3; // seconds; the animal's model is loaded once the camera is there
        constexpr float patience = 5;      // seconds to wait for the prize, and for the animal to flee
        PutNpc(NpcRefID_Pierre, besideIt);
        PutAnimal(*animal, meadow);
        Look(meadow, NearView);
        NTAgentHelper::LookAt(
            NTAgentHelper::GetAgent(NpcRefID_Pierre), /*step=*/false, New<Reactive::TargetPos>(meadow));
        YIELD(WaitForSeconds(1));
        // Ends when the model is loaded, when the animal is gone, or after 3 seconds, so a slow
        // load can't hold up the tutorial.
        YIELD(
            WaitUntil(WithTimeout(untilItIsSeen, [animal] { return !animal->Object || animal->Object->IsLoaded(); })));
        if (animal->Object) PutAnimal(*animal, meadow); // the animal may have moved
        YIELD(StartMovie("T_Animal"));
        // The KickAnimal state ends the wait, and so does an animal that leaves by itself;
        // otherwise the player would be sent after nothing.
        YIELD(PointInTownUntil(animal->GetSceneObject(),
            [animal] { return !animal->Object || UIManager::Instance().GetCurrentState() == UIState::KickAnimal; }));
        YIELD(WaitUntilPlayerIdle());
        // The thanks wait until the animal flees or is gone, but for 5 seconds at most.
        YIELD(WaitUntil(WithTimeout(patience, [animal] { return !animal->Object || animal->IsLeaving(); })));
        AimCameraAtPlayer();
        YIELD(Talk(NpcRefID_Pierre, "g_animal_thanks", /*walksUp=*/true));
    }

    // Needs animal.Object, which is tested before both calls. The idle state comes first, so that
    // a walk in progress doesn't carry the animal off again, and the position is written to the
    // data as well as to the object so that the two agree.
    static void PutAnimal(AnimalController& animal, Vec2 place) {
        animal.UpdateIdleStateForce();
        animal.Data->GridPos = GridPos(place);
        animal.Object->SetPosition(place);
        if (auto pierre = NTAgentHelper::GetNpc(NpcRefID_Pierre))
            animal.Object->UpdateTargetAngle(pierre->currentPosition);
        animal.Object->ForceUpdatePhysics(); // an animal without a model doesn't do this automatically
    }
};
TUTORIAL(T_Animal)

class T_Flower final : public WorkTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({-3, 8}); }

    static Ptr<SceneObject> Tree() { return GameManager->Scene->GetGroundDeco()->talkTree; }
    Routine Say(std::string tag) {
        YIELD(WaitForFlyingPrizes());
        YIELD(Await(NTAgentHelper::TalkAndWaitTalker(Tree()->Get<::Talk>(), tag, /*move=*/true, /*hideArrow=*/true)));
    }

    int flowerSlot = 0; // the slot of the flower to pick; 0: none is in bloom
    Ptr<SceneObject> Opener() const override {
        auto flower = FlowerManager::Instance().Find(flowerSlot);
        return flower && flower->Object ? flower->Object->object : nullptr;
    }
    Things Waiting() const override { return Opener() ? Things{Opener()} : Things(); }
    Ptr<SceneObject> Tool() const override { return ButtonOfMenu(ActionButtonID::WildFlowerGather); }
    bool HasEnoughForAll() const override { return HasRoomInBarn(); }
    float HeightOfArrow() const override { return CloseOverPickup; }

    void ChooseFlower() {
        // 0 doubles as the mark for no choice, so the first fitting slot wins and later ones fail
        // the first test. With slot 1 still growing and slots 2 and 3 past their time, 2 is
        // picked.
        flowerSlot = 0;
        auto garden = DataManager::Instance().TownFlower;
        // An unset GrowAt equals DateTime() and would otherwise pass as a time long ago, so it is
        // excluded separately. FlowerManager must know the flower too, because Opener looks for it
        // there.
        for (auto& slot : garden->FlowerSlots)
            if (flowerSlot == 0 && slot->GrowAt != DateTime() && slot->GrowAt < ServerClock->Now() &&
                FlowerManager::Instance().Find(slot->SlotNo))
                flowerSlot = slot->SlotNo;
    }

    Routine StepBeforeTree() { // makes the player face the tree, because the tree can't turn
        const Vec2 beforeTree{-3, 8}, towardsTree{0, 6};
        YIELD(MakePlayerRunTo(beforeTree));
        PlayerHelper::LookAt(/*step=*/true, New<Reactive::TargetPos>(towardsTree));
    }

    Routine Play() override {
        auto camera = GameManager->Scene->CameraController;
        YIELD(WaitUntilPlayerIdle());
        camera->SetLookAtTarget(Tree());
        YIELD(StepBeforeTree());
        camera->SetZoomRate(NearView);
        YIELD(Say("Flower_Start"));
        camera->SetZoomRate(FarView);
        YIELD(PointInTownUntil(Tree(), IsOpen<FlowerWidget>));
        for (auto words : {"Flower_Explain1", "Flower_Explain2", "Flower_Explain3"}) YIELD(Explain(words));
        PointAt(WidgetManager::Instance().Get<FlowerWidget>()->Find("Child/Close"));
        YIELD(WaitUntil([] { return !IsOpen<FlowerWidget>(); }));

        // Chosen after the talks, so that a flower whose time came meanwhile counts too.
        ChooseFlower();
        // The alert needs a flower that can't be stored; without one, a full barn doesn't matter
        // here.
        if (Opener() && !HasRoomInBarn())
            WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_StorageFull");
        if (Opener()) camera->SetLookAtTarget(Opener());
        YIELD(LeadThroughWork());
        YIELD(WaitUntilPlayerIdle());
        // Picking may have taken camera and player away, so both return to the tree for its last
        // words.
        camera->SetLookAtTarget(Tree());
        YIELD(StepBeforeTree());
        YIELD(Say("Flower_End"));
        CutsceneUITrigger::SetDummyExclusiveTouchTarget();
        YIELD(Close());
    }

    Ptr<Running> Explain(const std::string& tag) {
        // Unlike Say, this passes false for `move` and doesn't wait for flying prizes, as it runs
        // while the flower widget is open.
        return Await(NTAgentHelper::TalkAndWaitTalker(Tree()->Get<::Talk>(), tag, /*move=*/false, /*hideArrow=*/true));
    }
};
TUTORIAL(T_Flower)
}
