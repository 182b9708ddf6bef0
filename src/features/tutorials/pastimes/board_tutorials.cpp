// Tutorial for the bingo board.
#include "characters/agents/nt_agent_helper.h"
#include "core/game/game_manager.h"
#include "features/bingo/bingo_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground.h"

namespace {
// Wiz calls the player to the board and explains the card. The script ends after the player has
// closed the card.
class T_Bingo final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    static bool IsCardShown() { return IsOpen<BingoWidget>(); }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        PutNpc(NpcRefID_Wiz, {-17, -0.5f});
        // Gives the game a frame after Wiz is placed, before the next line uses his object.
        YIELD();
        Look(NTAgentHelper::GetNpc(NpcRefID_Wiz)->object, NearView);
        YIELD(WaitForSeconds(1));
        YIELD(Talk(NpcRefID_Wiz, "g06_bingo", /*walksUp=*/true));
        YIELD(PointInTownUntil(GameManager->Scene->GetGround()->bingoBoard, IsCardShown));
        YIELD(Talk(NpcRefID_Wiz, "g06_bingo_try"));
        CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true); // the player can look at the card until they close it
        YIELD(WaitUntil([] { return !IsCardShown(); }));
        // Ends the free look that began with ClearTrigger, so the closing steps run with a touch
        // target set again.
        CutsceneUITrigger::SetDummyExclusiveTouchTarget();
        ReturnNpcHome(NpcRefID_Wiz);
        YIELD(Close());
    }
};
TUTORIAL(T_Bingo)
}
