// Tutorials for land that opens: the first lot, everything beyond the railroad, and other areas of the town.
#include "characters/agents/nt_agent_helper.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "features/main_hud/main_hud_multi_town_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/towns/site_widget.h"
#include "features/towns/town_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "jobs/avatar/level_jobs.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/select_vfx.h"
#include "world/landmarks/train_station.h"
#include "world/scene/ground.h"
#include "world/scene/ground_deco.h"
#include "world/sites/digging_crew.h"
#include "world/sites/site_manager.h"

namespace {
// Wiz leads the player to the lot, OpenLot explains its screen, and Wiz speaks once more, even if
// the lot wasn't opened. Without a lot or its object, all of this is skipped, and the tutorial
// just closes.
class T_SiteOpen final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    // Null if the manager has no controller for the lot, which OpenLot takes as the sign that it
    // has been cleared. Callers therefore ask again after each wait instead of keeping the result.
    static Ref<SiteController> Lot() {
        return SiteManager::Instance().Ctrls.GetOrNull(InstanceID(IdentifierType::Site, SiteRefID));
    }
    static bool IsScreenOpen() { return IsOpen<SiteWidget>(); }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        AimCameraAtPlayer();
        YIELD(WaitForSeconds(1));
        GameManager->Scene->CameraController->SetZoomRate(NearView);
        PutNpc(NpcRefID_Wiz, {-42.5f, 18.5f});
        YIELD(WaitForSeconds(1));
        if (Lot() && Lot()->GetSceneObject()) {
            YIELD(Talk(NpcRefID_Wiz, "g07_site", /*walksUp=*/true));
            YIELD(WaitForSeconds(1));
            YIELD(PointInTownUntil(Lot()->GetSceneObject(), IsScreenOpen));
            YIELD(OpenLot());
            AimCameraAtPlayer();
            YIELD(WaitForSeconds(1));
            YIELD(Talk(NpcRefID_Wiz, "g07_batch_mode", /*walksUp=*/true));
        }
        YIELD(Close());
    }

    // Leads the player to open the lot. If they lack the tools, only shows them what is needed.
    Routine OpenLot() {
        constexpr float Patience = 20; // seconds to wait until the lot is cleared
        // The screen has to be open already. Play makes sure of that by waiting for IsScreenOpen
        // first. The buttons are read only after it has expanded.
        auto screen = WidgetManager::Instance().Get<SiteWidget>();
        while (!screen->IsExpanded()) YIELD();
        auto open = screen->Find("Child/Expand");
        // Read once while the screen is open, because it also decides about the wait at the end,
        // when the screen is gone.
        bool canOpen = open->Active();
        PointAt(canOpen ? open : screen->Find("Child/Close"));
        YIELD(WaitUntil([] { return !IsScreenOpen(); }));
        YIELD(WaitUntilPlayerIdle());
        // Waits for the lot to disappear, but not if it couldn't be opened. The limit is needed
        // when the player closes the screen without opening the lot: Lot() stays non-null then,
        // and the loop ends after 20 seconds, which is about 1200 frames at 60 per second.
        for (float waited = 0; canOpen && Lot() && waited < Patience; waited += Time::delta) YIELD();
    }
};
TUTORIAL(T_SiteOpen)

class T_RailroadCrossing final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    Routine Play() override {
        const Vec2 wizAtRails{-27.5f, -23}, besideHim{-27, -21}, behindRails{-26, -32};
        YIELD(WaitUntilPlayerIdle());
        MakeNpcRunTo(NpcRefID_Wiz, wizAtRails);
        Look(wizAtRails, NearView);
        // The player sets off only when Wiz has arrived. The camera is sent to the rails before
        // that, so it doesn't follow either of them.
        YIELD(WaitForNpc(NpcRefID_Wiz));
        YIELD(MakePlayerRunTo(besideHim));
        YIELD(Talk(NpcRefID_Wiz, "new_site_open", /*walksUp=*/true));
        Look(behindRails, FarView);
        // Comes after the camera has been turned to the land behind the rails, and before the
        // trees there are cleared.
        GameManager->Scene->GetGround()->trainStation->UpdateRailroad(/*open=*/true);
        auto trees = GameManager->Scene->GetGroundDeco()->uptownTrees;
        if (trees->Active()) YIELD(ClearAway(trees)); // inactive if the land was opened without this tutorial
        YIELD(Talk(NpcRefID_Wiz, "new_site_opened", /*walksUp=*/true));
        ReturnNpcHome(NpcRefID_Wiz);
        YIELD(Close());
    }

    // Play opens the crossing by hand, so its state has to be set again here, after the base has
    // cleaned up.
    void Finally() override {
        TutorialBase::Finally();
        Jobs::UpdateRailroadCrossing(); // closes the crossing if the tutorial has to be repeated
    }

    // Takes the trees by value, so that the pointer survives the waits. Because they are inactive
    // at the end, Play skips the digging if it runs again in the same scene.
    static Routine ClearAway(Ptr<SceneObject> trees) {
        constexpr float Radius = 8 / 1.5f;
        auto deco = GameManager->Scene->GetGroundDeco();
        auto crew = New<DiggingCrew>(trees, Radius);
        YIELD(crew->ComeAndDig());
        // The clouds go together with the trees. The fade takes 1 second and the wait after it is
        // just as long, so the objects are switched off when they have faded. If one of the two
        // times changes, the other must follow.
        const std::vector covers{trees, deco->uptownClouds, deco->leftTownClouds};
        for (auto& cover : covers) SceneHelper::VFX::FadeOut(cover, /*time=*/1);
        YIELD(WaitForSeconds(1));
        for (auto& cover : covers) cover->SetActive(false);
        YIELD(crew->RunOff());
    }
};
TUTORIAL(T_RailroadCrossing)

class T_MultiTown final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    Routine Play() override {
        constexpr int32_t James = NpcRefID_TrainStation;
        auto camera = GameManager->Scene->CameraController;
        YIELD(WaitUntilPlayerIdle());
        YIELD(Talk(James, "N1000_multi_hello1"));
        MakeNpcRunTo(James, {-26, -4});
        camera->SetZoomRate(NearView);
        // If the NPC isn't found, the camera keeps its target, and the tutorial goes on.
        if (auto npc = NTAgentHelper::GetNpc(James)) camera->SetLookAtTarget(npc->object);
        PlayerHelper::LookAt(/*step=*/true, New<Reactive::TargetNpc>(James));
        YIELD(WaitForNpc(James));
        // The player may still be moving when James arrives, so the talk waits for both.
        YIELD(WaitUntilPlayerIdle());
        YIELD(Talk(James, "N1000_multi_hello2", /*walksUp=*/true));
        YIELD(VisitOffice());
        ReturnNpcHome(James);
        // Undoes the near view that was set when James began to run.
        camera->SetZoomRate(FarView);
        HideWidgets();
        YIELD(Close());
    }

    // Leads the player to the list of towns: to the button for the towns, and then to the plus button in its row.
    Routine VisitOffice() {
        auto& widgets = WidgetManager::Instance();
        ShowShopButton();
        auto menu = widgets.Get<MainHUDWidget>()->GetMultiTownMenu();
        // Asks for the target again every frame, because it changes from the button for the towns
        // to the plus button. A single call before the loop would leave the arrow on the first
        // one.
        while (!IsOpen<TownWidget>()) {
            PointAt(menu->GetTarget("Plus"));
            YIELD();
        }
        YIELD(Talk(NpcRefID_TrainStation, "N1000_multi_guide"));
        PointAt(widgets.Get<TownWidget>()->Find("Child/Close"));
        YIELD(WaitUntilPlayerIdle());
    }
};
TUTORIAL(T_MultiTown)
}
