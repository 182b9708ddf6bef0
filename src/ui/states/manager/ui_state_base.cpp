/*
 * Gives UI states their touch settings on entering and takes back on leaving what they changed on
 * the screen and in the world. The methods named UntilLeft make a change at once and register its
 * reversal through UndoOnLeave. Leave then runs these steps, the last one first, so a derived
 * state that overrides Leave must still call this one. Callbacks and timers are tied to an object
 * from stateRefTracker, which Leave switches off before it undoes anything.
 */
#include "ui/states/manager/ui_state_base.h"
#include "characters/base/character_base.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/tween/tween.h"
#include "foundation/go_action.h"
#include "foundation/states/state_ref_tracker.h"
#include "requests/social/peer_routes.h"
#include "ui/framework/overlays/backscreen.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/objects/go_helper.h"
#include "world/scene/attach_as_child.h"
#include <algorithm>
#include <limits>
#include <ranges>
#include <stdexcept>

UIStateBase::UIStateBase(UIState id) : StateBaseEx(int(id)), stateRefTracker(New<StateRefTracker>()) {}

UIStateBase::~UIStateBase() = default;

void UIStateBase::Enter() {
    InputManager::Instance().SetParams(GetTouchTarget(), GetMaxTouchDistance(), GetTouchLayerMask());
}

void UIStateBase::Leave() {
    stateRefTracker->Off();
    // The list is emptied before the first step runs, so if a step leads back here, nothing is
    // undone twice.
    auto steps = std::exchange(undoSteps, {});
    // The reverse order takes back a later change before the earlier one that it may build on.
    for (auto& step : steps | std::views::reverse) Guard("leaving a UI state", step);
}

int UIStateBase::GetTouchLayerMask() const { return LayerDef::maskForTouch; }

Ptr<SceneObject> UIStateBase::GetUIStateHostage() { return stateRefTracker->On(); }

Action<> UIStateBase::WhileCurrent(Action<> action) {
    // A state that's no longer valid passes null instead of calling On again after Leave has
    // called Off.
    return GOAction<>::New(Invalid ? nullptr : GetUIStateHostage())->OnLive(std::move(action))->ToAction();
}

Action<> UIStateBase::StartTimeout(Action<> onTimeout) {
    constexpr float Patience = 4; // seconds; on a slow connection, a response takes two or three
    int timer = Tween::After(GetUIStateHostage(), Patience, std::move(onTimeout));
    // The caller has to run this once the response is there. Otherwise `onTimeout` still comes
    // after four seconds if the state is current.
    return [timer] { Tween::Cancel(timer); };
}

void UIStateBase::GiveUp() {
    UIManager::Instance().ChangeToBasicState();
    if (auto player = StateSteps::PlayersCharacter()) player->StopPathMove(/*lookAtCamera=*/false);
}

void UIStateBase::UndoOnLeave(Action<> step) {
    // A stored step would wait for a Leave that has already passed, so the change is taken back at
    // once.
    if (Invalid) return step(); // the state was replaced in the middle of Enter
    undoSteps.push_back(std::move(step));
}

bool UIStateBase::ShowsScreen(const std::string& screenID) const {
    // Looks only at what ShowUntilLeft has recorded. A screen that something else has hidden since
    // then still counts.
    return std::ranges::count(screensUntilLeft, screenID) > 0;
}

Ptr<WidgetBase> UIStateBase::ShowUntilLeft(const std::string& id) {
    auto screen = WidgetManager::Instance().Show(id);
    // Thrown before anything is recorded, so a failed Show leaves no undo step behind.
    if (!screen) throw std::runtime_error("the screen " + id + " can't be shown");
    screensUntilLeft.push_back(id);
    UndoOnLeave([id] { WidgetManager::Instance().Hide(id); });
    return screen;
}

void UIStateBase::DestroyOnLeave(Ptr<SceneObject> object) {
    UndoOnLeave([object] { Destroy(object); });
}

// Accepts null and then does nothing. Leaving enables the component whatever it was before, so
// this is meant for components that are enabled now.
void UIStateBase::DisableUntilLeft(Ptr<Component> component) {
    if (!component) return;
    component->SetEnabled(false);
    UndoOnLeave([component] {
        // The component may have been destroyed while the state was current.
        if (component) component->SetEnabled(true);
    });
}

// The value of Renderer::hiddenUntil until the state that hides the object is left.
static constexpr double ItIsLeft = std::numeric_limits<double>::infinity();

void UIStateBase::HideUntilLeft(Ptr<SceneObject> thing) {
    // Without this delay, a roof or a padlock would briefly appear in front of the camera.
    constexpr double UntilCameraHasGone = 0.35; // seconds
    for (auto& part : thing->GetAllInChildren<Renderer>(/*activeOnly=*/true)) {
        // Infinity also marks a part as already taken care of. If several casts hit the same
        // object, its parts get one undo step, not one for each hit.
        if (std::exchange(part->hiddenUntil, ItIsLeft) == ItIsLeft) continue;
        UndoOnLeave([part] {
            // A state left at time 10 shows the part again at 10.35.
            if (part) part->hiddenUntil = Time::now + UntilCameraHasGone;
        });
    }
}

// Shows a character that may still be hidden, because it stood in front of another one in the previous conversation.
static void UnhideCharacter(Ptr<SceneObject> character) {
    for (auto& part : character->GetAllInChildren<Renderer>(/*activeOnly=*/true))
        if (part->hiddenUntil != ItIsLeft) part->hiddenUntil = 0;
}

void UIStateBase::HideMarksUntilLeft() {
    auto& scene = *GameManager->Scene;
    HideUntilLeft(scene.OutdoorMarkGroup);
    // The search starts at the parent of the character group, so it also finds marks attached to
    // things beside the characters.
    for (auto& mark : scene.CharacterGroup->Parent()->GetAllInChildren<AttachAsChild>()) HideUntilLeft(mark->object);
}

void UIStateBase::HideWhatCovers(const std::vector<Ptr<SceneObject>>& people) {
    constexpr float KneeHeight = 0.4f, ChestHeight = 0.8f, HeadHeight = 1.3f, HalfWidth = 0.35f, Thin = 0.05f;
    constexpr int Obstacles = ~(LayerDef::maskForGround | LayerDef::maskForGUI);
    const Vec3 camera = Camera::Main()->object->WorldPosition();
    auto hideBetween = [&](Vec3 from, Vec3 to, float halfWidth, int obstacles) {
        const Vec3 way = to - from;
        for (auto& hit : Physics::SphereCastAll({from, Normalized(way)}, halfWidth, Length(way), obstacles)) {
            auto met = hit.collider->object, thing = GOHelper::FindWholeObstacle(met);
            // If the collider isn't part of a larger obstacle, the object that was hit is hidden
            // by itself.
            if (!thing) thing = met;
            // People in the conversation may stand in each other's way but must stay visible.
            if (!std::ranges::count(people, thing)) HideUntilLeft(thing);
        }
    };
    for (auto& character : people) {
        UnhideCharacter(character);
        auto partAt = [&](float height) { return character->WorldPosition() + Vec3{0, height, 0}; };
        // With a level view, the three casts overlap: at a radius of 0.35 they cover heights of
        // 0.05 to 0.75, 0.45 to 1.15 and 0.95 to 1.65 above the character's position.
        for (float height : {KneeHeight, ChestHeight, HeadHeight})
            hideBetween(partAt(height), camera, HalfWidth, Obstacles);
        // A cast doesn't hit the shape that it starts in, such as a closet right in front of the character. So this
        // cast starts at the camera. It ignores touch shapes, because one may surround the character, as on a raft.
        hideBetween(camera, partAt(HeadHeight), Thin, LayerDef::maskForProp);
    }
    if (auto player = AvatarManager::Instance().GetPlayerCharacter()) player->MoveLanternAsideFor(people);
}

void UIStateBase::ShowBackscreenUntilLeft(Action<> onTouch, bool dimBackground) {
    constexpr int BelowTheHud = -15;
    auto backscreen = WidgetManager::Instance().Show<Backscreen>(Backscreen::Id);
    backscreen->ShowAlone(BelowTheHud, std::move(onTouch), dimBackground);
    UndoOnLeave([backscreen] {
        if (backscreen) backscreen->HideAlone();
    });
}

static void SendStateToOthers(UIState state) {
    auto player = StateSteps::PlayersCharacter();
    // Without a character or outside Multi mode, nothing is sent. Each message takes the next sync
    // ID from the player's own CharacterNetSync.
    if (player && GameManager->NetSync.Get() == NetSyncMode::Multi)
        NetworkHelper::P2P::SendUpdateUIState(player->Get<CharacterNetSync>()->NextSyncID(), state);
}

void UIStateBase::SendStateToOthersUntilLeft() {
    SendStateToOthers(UIState(ID));
    // Others are told Idle, not the state that follows. A following state that they should see has
    // to call this method itself.
    UndoOnLeave([] { SendStateToOthers(UIState::Idle); });
}
