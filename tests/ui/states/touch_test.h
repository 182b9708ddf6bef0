/*
 * Gives UI tests a running town: the constructor places the player, wakes the managers and aims
 * the camera, and from then on the tests act through simulated touches. Tap and Drag feed the
 * input, the frames they run let the managers pass it on, and actions added with Offer write what
 * reached them to a shared log. TakeLog hands that log over and empties it, so each check sees
 * only what happened since the previous one.
 */
#pragma once
#include "characters/meadow.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/ui/ui_root.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/tutorials/cutscene_manager.h"
#include "protocol/avatar.h"
#include "records.h"
#include "state/avatar/character_appearence_data.h"
#include "town_map_test.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_job_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/drag_drop_to_town.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/camera/camera_controller.h"
#include "world/objects/identity.h"
#include "world/traits/trait_touchable.h"

// A player in normal play in their main town, with the managers that handle touches there.
class TouchTest : public TownMapTest {
protected:
    static constexpr int Finger = 0, SecondFinger = 1;
    static constexpr Vec2 BareGround{200, 200};

    InputManager& input = InputManager::Instance();
    UIManager& ui = UIManager::Instance();
    WidgetManager& widgets = WidgetManager::Instance();
    DataManager& data = DataManager::Instance();
    Ptr<CharacterBase> player;
    Texts log;

    TouchTest() {
        data.Town->TownRefID = MainMap;
        me->Level = me->RewardLevel = 3;
        PlacePlayer({-30, 10});
        // The component starts to matter with the first frame, and none is requested before
        // RunFrames(2) below, so every Awake comes before the first Update.
        SceneObject::Create("Managers")->Add<Managers>();
        WorldEventManager::Instance().Awake();
        UIJobManager::Instance().Awake();
        CutsceneManager::Instance().Awake();
        ui.Awake();
        // Emptied after Awake, so that afterwards only the actions a test adds with Offer can
        // answer a tap.
        ui.ActionCtrl->Actions.clear();
        ui.ChangeToBasicState();
        scene.CameraController->playerCameraEnabled = true;
        RunFrames(2);
        LookAt({-28, 0, 20});
    }

    // SetLookAtTarget alone lets the camera glide. Blending is reset and the camera flushed so
    // that it stands still at once; otherwise a pixel from PixelOf could be outdated by the time
    // it is touched.
    void LookAt(Vec3 place) {
        scene.CameraController->SetLookAtTarget(place);
        scene.CameraController->ResetPresetBlending();
        scene.CameraController->FlushCamera();
        RunFrames(1);
    }

    // Creates a box that can be touched, `aside` units beside the point that the camera looks at.
    Ptr<SceneObject> NewThing(IdentifierType kind, float aside = 0, int64_t number = 1, int32_t refID = 0) {
        Vec3 place = scene.CameraController->GetLookAtPos() + Vec3{aside, 0.5f, 0};
        auto thing = Meadow::AddBox(LayerDef::touchable, place, {1.5f, 1, 1.5f});
        thing->Add<TraitTouchable>();
        // Deed::Decide compares the kind, and the log shows the whole ID, so two things of one
        // kind need different numbers to be told apart there.
        thing->Add<Identity>()->Set({kind, number}, refID);
        RunFrames(1);
        return thing;
    }

    // Returns the position on the screen of a widget, or of a thing in the town.
    static Vec2 PixelOf(Ptr<SceneObject> object) {
        // Widgets are converted by the UIRoot above them. Anything without such a parent is
        // projected by the main camera, which must exist at that moment.
        if (auto root = object->GetInParents<UIRoot>()) return root->ToScreen(object->WorldPosition());
        Vec3 point = Camera::Main()->WorldToScreen(object->WorldPosition());
        return {point.x, point.y};
    }
    // Each step gets its own frame, so the managers see every position. From {0, 0} to {100, 0}
    // the pointer is at 50, 90 and 100 before it is released, 0.08 seconds after the press. The
    // last run gives the reactions time to finish.
    static void Drag(Vec2 from, Vec2 to, int pointer = Touch::Mouse) {
        Input->Press(from, pointer);
        RunFrames(1, 0.02f);
        for (float share : {0.5f, 0.9f, 1.f}) {
            Input->Move(from + (to - from) * share, pointer);
            RunFrames(1, 0.02f);
        }
        Input->Release(pointer);
        Run(0.6f);
    }
    // A tap is a drag without distance: the three moves stay on the starting point.
    static void Tap(Vec2 at, int pointer = Touch::Mouse) { Drag(at, at, pointer); }
    static void Tap(Ptr<SceneObject> object, int pointer = Touch::Mouse) { Tap(PixelOf(object), pointer); }

    std::string State() const { return Name(ui.GetCurrentState()); }
    // Uses the plain base class with the given ID, so the Enter and Leave of the specialised
    // states don't run. Tests of those must create the real class.
    void Be(UIState id) { ui.ChangeState(New<UIStateBase>(id)); }
    bool IsHudSeen() const {
        auto hud = widgets.Find(MainHUDWidget::Id);
        return hud && hud->Find("RT/V/Coin")->Active();
    }
    Ptr<TargetActionWidget> Menu() const { return widgets.Get<TargetActionWidget>(); }
    Texts TakeLog() { return std::exchange(log, {}); }

    // An action for all things of a kind, which writes its calls to the log.
    class Deed : public TargetActionBase, public ITargetActionDraggable {
    public:
        Deed(ActionButtonID id, IdentifierType kind, Action<Deed&> decide, Texts* log)
            : TargetActionBase(id), kind(kind), decide(decide), log(log) {}
        bool isDragged = false;
        int32_t goods = 0;

        // Only the constructor arguments are handed on. isDragged and goods start from their
        // defaults again, so `decide` has to set them on each new instance. The log pointer is
        // shared, so all instances write to the same log.
        Ref<ITargetAction> NewInstance() const override { return New<Deed>(ButtonID(), kind, decide, log); }
        ITargetActionDraggable* GetDraggable() override { return isDragged ? this : nullptr; }
        void Run() override { log->push_back(Name(ButtonID()) + " " + Context()->inputTarget.ID().ToString()); }
        void DragStart() override { log->push_back("drag"); }
        // Not logged, because the number of moves depends on the frames of a drag and not on its
        // outcome.
        void DragMove(Ptr<SceneObject>) override {}
        void DragRelease(Ptr<SceneObject>) override { log->push_back("drop"); }

    private:
        // For a thing of another kind nothing is activated.
        void Decide(const InputTarget& tap) override {
            if (tap.idType() == kind) decide(*this);
        }
        Ref<UIContextActionButton> NewContext(const InputTarget& tap) override {
            if (goods == 0) return TargetActionBase::NewContext(tap);
            auto context = New<UIContextItemChooseButton>(tap);
            context->itemRefID = goods;
            return context;
        }
        const IdentifierType kind;
        const Action<Deed&> decide;
        Texts* const log;
    };
    static void WithButton(Deed& deed) { deed.SetActionActive(); }
    static void AtOnce(Deed& deed) { deed.SetActionRunAsDefault(); }
    void Offer(ActionButtonID id, IdentifierType kind, Action<Deed&> decide = &WithButton) {
        ui.ActionCtrl->Actions.push_back(New<Deed>(id, kind, decide, &log));
    }

private:
    // The appearance and the position are filled in before PlaceAvatar receives the data, and the
    // character is fetched last, when it has been placed. Both coordinates of `place` lie on the
    // ground.
    void PlacePlayer(Vec2 place) {
        auto& avatars = AvatarManager::Instance();
        me->Appearence->CopyFrom(Blueprint::Gender::Male,
            MakeRecord<Orvo::AvatarOutfit>(
                "'HairRef':10000,'FaceRef':10002,'BodyRef':10001,'HairColorRef':1,'SkinColorRef':1"));
        avatars.RemapAvatarID(me);
        me->Position = {.TownRefID = MainMap, .interiorID = {}, .x = place.x, .y = place.y};
        avatars.PlaceAvatar(me, /*onTrain=*/false, /*onBalloon=*/false);
        player = avatars.GetPlayerCharacter();
    }

    struct Managers final : Component {
        // Input comes first, so the UI update of the same frame already works with the new
        // touches.
        void Update() override {
            InputManager::Instance().Update();
            WorldEventManager::Instance().Update();
            UIManager::Instance().Update();
        }
    };
};
