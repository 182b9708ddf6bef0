// Tutorial for the capsule machine, and for El, the dweller whose invitations are in it.
#include "characters/agents/nt_agent_helper.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "features/dwellers/dweller_detail_widget.h"
#include "features/dwellers/dweller_widget.h"
#include "features/gacha/gacha_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "protocol/dweller.h"
#include "protocol/gacha.h"
#include "protocol/table.h"
#include "requests/shops/gacha_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lockable_base.h"
#include "state/town/dweller_data.h"
#include "state/town/dweller_grades.h"
#include "state/town/town_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground.h"

namespace {
// Shows how to draw capsules, invite El, and send a dweller to work. Skips what the player has already done.
class T_Gacha final : public TutorialBase {
    static constexpr int Draws = 2; // enough to get the invitations
    static constexpr int32_t ElsInvitation = 2000;

    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    static Ref<Orvo::Gacha> Board() { return DataManager::Instance().MyAvatar->Gacha; } // null: it hasn't arrived yet
    static int DrawsDone() { return Board() ? Board()->PickCount : 0; }
    // Without a board or its list of boxes the answer is false, and Play then leaves out the
    // drawing.
    static bool HoldsInvitations() {
        auto isOne = [](auto& box) {
            return box->ItemType == Blueprint::GachaItemType::Ticket && box->ItemRef == ElsInvitation;
        };
        return Board() && Board()->BoxList && std::ranges::any_of(Board()->BoxList, isOne);
    }
    static Ref<DwellerData> El() { // null: she doesn't live here
        for (auto& dweller : DataManager::Instance().Town->Dwellers)
            if (dweller->GroupID == Row<Blueprint::Dweller>(NpcRefID_El)->GroupID) return dweller;
        return nullptr;
    }
    static bool IsAnyAtWork() {
        return std::ranges::any_of(
            DataManager::Instance().Town->Dwellers, [](auto& dweller) { return dweller->IsAtWork(); });
    }

    Routine Play() override {
        constexpr Vec2 beforeMachine{-39.5f, -1.5f};
        constexpr int mostDraws = 3;
        // The null test comes first because the last condition reads the board. A board with 3
        // draws is kept unless it has expired; one with 4 is renewed.
        if (!Board() || DrawsDone() > mostDraws || Board()->ExpireAt < ServerClock->Now())
            NetworkHelper::SendGachaRenew();
        YIELD(WaitUntilPlayerIdle());
        PutNpc(NpcRefID_Wiz, beforeMachine);
        Look(beforeMachine, NearView);
        YIELD(WaitForSeconds(2));
        // Read after the waits above, so a board that has arrived in the meantime is taken into
        // account. Draws made earlier count too: with one done, one more is shown; with two, this
        // step is skipped.
        if (HoldsInvitations() && DrawsDone() < Draws && !El()) YIELD(DrawCapsules());
        // Needed if either thing is missing; MeetDwellers then finds out which of the two to show.
        if (!El() || !IsAnyAtWork()) YIELD(MeetDwellers());
        if (El() && El()->IsAtWork()) YIELD(HearEl());
        ReturnNpcHome(NpcRefID_Wiz);
        YIELD(Close());
    }

    // ---- the machine

    static Ptr<GachaWidget> Machine() { return Opened<GachaWidget>(); } // null: closed, maybe after a refused request
    static bool IsRunning() { return Machine() && Machine()->IsRunning(); }
    static Ptr<SceneObject> StartButton() { return Machine()->Find("Panel/Left/BtnStart"); }
    // Machine() has to be tested before StartButton(), which uses it without a check. The price is
    // tested last, so a player who can't pay ends the loop in DrawCapsules and isn't left waiting.
    static bool CanDraw() {
        return DrawsDone() < Draws && Machine() && StartButton()->Active() && StartButton()->Get<PriceView>()->CanPay();
    }

    Routine OpenMachine() {
        YIELD(PointInTownUntil(GameManager->Scene->GetGround()->gacha, IsOpen<GachaWidget>));
        while (Machine() && !Machine()->IsExpanded()) YIELD();
    }

    Routine DrawCapsules() {
        YIELD(Talk(NpcRefID_Wiz, "g05_touch_gacha", /*walksUp=*/true));
        YIELD(OpenMachine());
        // One pass for each draw. From 0 draws, the first pass says the opening line and the
        // second the line for another try; at 2 CanDraw is false. A refused draw leaves the count
        // as it was, so the pass is repeated.
        while (CanDraw()) {
            YIELD(Talk(NpcRefID_Wiz, DrawsDone() == 0 ? "g05_start_gacha" : "g05_restart_gacha"));
            // Points at the button until the machine runs. CanDraw is checked each frame too, so a
            // closed machine ends the wait.
            while (CanDraw() && !IsRunning()) {
                PointAt(StartButton());
                YIELD();
            }
            CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
            while (IsRunning()) YIELD();
            // Opens the machine again if it has closed, since CanDraw is false without it and the
            // draws would end early.
            if (!Machine()) YIELD(OpenMachine());
        }
        YIELD(Talk(NpcRefID_Wiz, "g05_use_ticket"));
        PointAt(Machine()->Find("Panel/Close"));
        YIELD(WaitUntilPlayerIdle());
        // Asks for a fresh board only when exactly the two guided draws are done, and only after
        // the player has left the machine.
        if (DrawsDone() == Draws) NetworkHelper::SendGachaRenew();
    }

    // ---- the dwellers

    static Ptr<DwellerWidget> Dwellers() { return WidgetManager::Instance().Get<DwellerWidget>(); }
    static bool AreDwellersShown() { return IsOpen<DwellerWidget>() && Dwellers()->IsExpanded(); }
    static bool IsDetailShown() { return IsOpen<DwellerDetailWidget>(); }
    static bool CanInviteEl() {
        return !El() && DwellerGrades::CanAffordNext(Row<Blueprint::Dweller>(NpcRefID_El)->GroupID);
    }
    // Without dwellers there is nobody to drag, so the lesson is left out and the loop in
    // MeetDwellers can still end.
    static bool CanSendToWork() { return !DataManager::Instance().Town->Dwellers.empty() && !IsAnyAtWork(); }

    Routine MeetDwellers() {
        auto signpost = GameManager->Scene->GetGround()->callDweller;
        MakeNpcRunTo(NpcRefID_Wiz, {-12, -1.5f});
        Look(signpost, WorkView);
        YIELD(MakePlayerRunTo({-13, -0.5f}));
        // Each pass checks again what is left to do. If El was invited before the screen closed,
        // the next pass goes straight on to sending a dweller to work.
        do {
            YIELD(PointInTownUntil(signpost, AreDwellersShown));
            if (CanInviteEl()) YIELD(InviteEl());
            if (AreDwellersShown() && CanSendToWork()) YIELD(SendToWork());
        } while (!AreDwellersShown()); // a refused request has closed the screen
        PointAt(Dwellers()->Find("Child/Close"));
        YIELD(WaitUntilPlayerIdle());
    }

    Routine InviteEl() {
        YIELD(Talk(NpcRefID_Wiz, "g05_dweller"));
        PointAt(Dwellers()->dwellerGrid->Cell(0)->Parent()->Find(std::to_string(NpcRefID_El)));
        YIELD(WaitUntil(IsDetailShown));
        while (IsDetailShown()) {
            auto detail = WidgetManager::Instance().Get<DwellerDetailWidget>();
            auto invite = detail->Find("Child/Invite");
            // The arrow moves by itself from the invitation to the close button once El lives
            // here. It also points at the close button while the invitation can't be tapped.
            PointAt(!El() && invite->Active() ? invite : detail->Find("Child/Close"));
            YIELD();
        }
        CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
    }

    Routine SendToWork() {
        YIELD(Talk(NpcRefID_Wiz, "g05_dweller_active"));
        auto tab = Dwellers()->tabs->object->Children().at(DwellerWidget::ActionTab);
        PointAt(tab);
        YIELD(WaitUntil([] { return Dwellers()->tabs->Current() == DwellerWidget::ActionTab; }));
        while (AreDwellersShown() && !IsAnyAtWork()) {
            bool isAwaited = Dwellers()->requests->IsLocked(); // the player has sent a dweller; no response yet
            // The hint is hidden while the player is dragging or a response is awaited, and comes
            // back if the drag fails or the request is refused.
            if (isAwaited || Dwellers()->IsSlotDragging() || UIManager::Instance().IsItemDragging())
                StopAnim();
            else
                StartAnim(ShowDrag([] { return AreDwellersShown() ? Dwellers()->actionWaitGrid->Cell(0) : nullptr; },
                    [] { return std::vector{AreDwellersShown() ? Dwellers()->actionGrid->Find("00") : nullptr}; },
                    Drags::ItsPicture));
            YIELD();
        }
        StopAnim();
        // If the screen has closed, the praise is left out, and MeetDwellers opens the screen
        // again.
        if (AreDwellersShown()) YIELD(Talk(NpcRefID_Wiz, "g05_dweller_active_end"));
    }

    Routine HearEl() {
        constexpr float patience = 10; // seconds to wait for El to appear
        // Adds up the frame times, so the limit is about 10 seconds at any frame rate: 500 frames
        // of 0.02 seconds, for example.
        for (float waited = 0; !NTAgentHelper::GetNpc(NpcRefID_El) && waited < patience; waited += Time::delta) YIELD();
        auto el = NTAgentHelper::GetNpc(NpcRefID_El);
        // El's words are optional. Play goes on to send Wiz home and close the script.
        if (!el) co_return;
        UIManager::Instance().ChangeToBasicState();
        Look(el->object, WorkView);
        YIELD(WaitForSeconds(1));
        YIELD(Talk(NpcRefID_El, "g05_dweller_talk", /*walksUp=*/true));
    }
};
TUTORIAL(T_Gacha)
}
