/*
 * Handles taps on the fishing pond and on the contest booth beside it. For the pond, Run goes
 * through its conditions in order: level, tutorial, pending result, contest screen, and only then
 * a cast. For a cast, GoFishingAt marks the spot and sends the player to the shore, and
 * TurnAndCast turns them and hands over to PondCast. The mark passes along this chain of
 * callbacks, and the branches that end early destroy it, so a new early exit must do that too.
 */
#include "actions/landmarks/level_refusal.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_gestures.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "features/level_up/level_lock_widget.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/games/pond_fishing_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/pond_cast.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/touch_ray.h"
#include "world/fish/waters.h"

static constexpr auto PondPermit = Blueprint::PermitActionType::PondFishing;

// ---- going fishing

static bool IsContestOpen() { return DataManager::Instance().Town->PondFishing->IsStarted(); }

// While the lemur game is Ready or Playing, it blocks fishing whether or not the player has
// joined. While it is Joinable, it blocks only a visitor who has joined, so the owner can still
// fish.
static bool IsLemurGameInTheWay() {
    using enum LemurGameState;
    auto& data = DataManager::Instance();
    auto state = data.Town->LemurGame->State.Get();
    bool isGuest = !data.IsInMyTown() && data.Town->LemurGame->IsJoined;
    return state == Ready || state == Playing || (state == Joinable && isGuest);
}

// Ends an attempt that failed during the walk or the turn. It also clears the selection, so it
// isn't used when a screen has opened on the way.
static void GiveUpSpot(Ptr<SceneObject> mark) {
    UIManager::Instance().DeselectObject();
    Destroy(mark);
}

static void TurnAndCast(Ptr<SceneObject> mark) {
    constexpr float cameraShare = 0.75f; // where the camera looks; 0: at the player, 1: at the spot
    auto player = StateSteps::PlayersCharacter();
    Vec3 place = player->object->WorldPosition(), spot = mark->WorldPosition();
    // With the player at x = 0 and the spot at x = 8, the camera looks at x = 6.
    GameManager->Scene->CameraController->SetLookAtTarget(place + (spot - place) * cameraShare);
    player->StopPathMove(/*lookAtCamera=*/false);
    player->TurnTo(
        spot, [mark] { PondCast::Begin(mark, /*isGuideMode=*/false, /*isAutoMode=*/false); },
        [mark] { GiveUpSpot(mark); });
}

// Returns false if the player has opened a screen on the way to the shore. That screen should stay open.
static bool IsPlayerStillFree() {
    auto state = UIManager::Instance().GetCurrentState();
    return state == UIState::Normal || state == UIState::BirdsEyeView;
}

static void GoFishingAt(Vec3 spot) {
    if (IsLemurGameInTheWay())
        return WidgetManager::Instance().Alert(
            AlertMessageType::Info, "pondfishing_alert_cannot_join_due_to_lemurgame");
    auto mark = PondCast::MarkSpot(spot);
    // Runs after the walk, during which the contest may have closed. That is why it is checked
    // again: if it is no longer open, the player only plays a gesture and the mark is removed.
    auto onReached = [mark] {
        if (!IsPlayerStillFree()) return Destroy(mark);
        UIManager::Instance().DeselectObject();
        if (IsContestOpen()) return TurnAndCast(mark);
        StateSteps::PlayersCharacter()->ChangeState(New<CharacterStatePlayAnim>("notallowed01", /*playOnce=*/true));
        Destroy(mark);
    };
    PondCast::WalkToShore(spot, onReached, [mark] { GiveUpSpot(mark); });
}

// ---- the tap

// Goes fishing if the player is taking part in the contest here. Otherwise, opens the contest's screen, unless the
// player is waiting for the result of the last contest.
class PondActionSelect final : public TargetActionBaseWithNew<PondActionSelect> {
public:
    PondActionSelect() : TargetActionBaseWithNew(ActionButtonID::PondSelect) {}

    void Run() override {
        if (Context()->inputTarget.idType() == IdentifierType::PondFishing)
            return OpenContestAtBooth(Context()->target());
        // The dereference relies on Decide, which takes a tap on the pond only if SpotInWater
        // finds a spot.
        Vec3 spot = *SpotInWater(Context()->inputTarget);
        SoundManager::Instance().PlayPosition(0, "3D-Water-Select", /*volume=*/0.8f, /*loop=*/false, spot);
        if (!BlueprintStorage::CheckActionPermitLevel(PondPermit)) return ShowLevelLock(Context()->target(), spot);
        // A tutorial's cast skips the walk and the checks for the contest and the lemur game, so
        // it doesn't need an open contest.
        if (UIManager::Instance().IsTutorialMode()) return CastForGuide(spot);
        auto town = DataManager::Instance().Town->PondFishing;
        if (town->JoinState.Get() == PondFishingContestJoinState::Finished) return DeselectWithRipples(spot);
        if (auto tab = TabToShow()) return OpenContest(*tab);
        DeselectWithRipples(spot);
        GoFishingAt(spot);
    }

protected:
    void Decide(const InputTarget& tap) override {
        bool isBooth = tap.idType() == IdentifierType::PondFishing;
        if (isBooth || (tap.idType() == IdentifierType::Pond && SpotInWater(tap))) SetActionRunAsDefault();
    }

private:
    // Returns nullopt if the player tapped the shore, or something in front of the pond.
    static std::optional<Vec3> SpotInWater(const InputTarget& tap) {
        const float rayLength = TouchRayLength(40);
        // A zero screen position counts as a target that wasn't touched on the screen. The ray
        // isn't used then, and the position of the water's collider serves as the spot.
        bool isTouch = tap.inputScreenPos != Vec3();
        if (!isTouch) return tap.target->Find("WaterCollider")->WorldPosition();
        // The ground is in the mask so that it can stop the ray. With water alone, a tap on a bank
        // in front of the pond would go through to the water behind it.
        auto hit = Physics::Raycast(tap.inputRay, rayLength, LayerDef::maskForWater | LayerDef::maskForGroundHeight);
        return hit && hit->collider->object->layer == LayerDef::water ? std::optional(hit->point) : std::nullopt;
    }
    // The booth beside the pond only opens the contest's screen.
    static void OpenContestAtBooth(Ptr<SceneObject> booth) {
        if (RefuseBelowLevel(booth, PondPermit, "FieldProp_Pond")) return;
        UIManager::Instance().DeselectObject();
        // The booth doesn't lead to fishing, so where a tap on the water would, it falls back to
        // the current pond's tab.
        OpenContest(TabToShow().value_or(CurrentPond));
    }
    static void ShowLevelLock(Ptr<SceneObject> pond, Vec3 spot) {
        WidgetManager::Instance().Show<LevelLockWidget>(pond)->SetUseLevelLimit(
            BlueprintStorage::GetActionPermitLevel(PondPermit), StringUtil::GetUIString("FieldProp_Pond"));
        ShowRipples(spot);
    }
    static void CastForGuide(Vec3 spot) {
        auto& ui = UIManager::Instance();
        ui.DeselectObject();
        // Keeps a further tap from starting a second cast, with its own mark, over the one under
        // way.
        if (ui.GetCurrentState() == UIState::PondFishing) return;
        ShowRipples(spot);
        PondCast::Begin(PondCast::MarkSpot(spot), /*isGuideMode=*/true, /*isAutoMode=*/false);
    }
    static void DeselectWithRipples(Vec3 spot) {
        UIManager::Instance().DeselectObject();
        ShowRipples(spot);
    }

    static constexpr int CurrentPond = 0, Grade = 2; // tabs of PondFishingWidget
    // Returns the tab to open, or nullopt if the player is already taking part in the contest here.
    static std::optional<int> TabToShow() {
        using enum PondFishingContestJoinState;
        auto& data = DataManager::Instance();
        auto& pond = *data.Town->PondFishing;
        // A waiting reward comes first, even in the player's own town.
        if (pond.JoinState.Get() == HasReward) return CurrentPond;
        // In their own town, the player can fish as soon as the contest has started; IsJoined
        // isn't asked.
        if (data.IsInMyTown()) return pond.IsStarted() ? std::nullopt : std::optional(CurrentPond);
        if (!pond.IsStarted()) return Grade;
        if (pond.IsJoined(data.MyAvatarID)) return std::nullopt;
        // Reached by a visitor who is outside a running contest. NotJoined gives tab 0, and any
        // other state left here gives tab 2.
        return pond.JoinState.Get() == NotJoined ? CurrentPond : Grade;
    }
    static void OpenContest(int tab) {
        UIManager::Instance().ChangeToGUIView<PondFishingWidget>(
            GUIViewOption::Default, [tab](auto screen) { screen->startTab = tab; });
    }
};
TARGET_ACTION(PondActionSelect, 68)
