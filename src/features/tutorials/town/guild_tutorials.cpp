// Tutorials for the guild house, and for the picture that a guild completes together.
#include "characters/agents/nt_agent_helper.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "features/guild/guild_widget.h"
#include "features/guild/puzzle/puzzle_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "state/guild/guild_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground.h"

namespace {
// Gives both tutorials the same start, the meeting with Wiz, and the same way to have a screen
// closed.
class GuildTutorial : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({-58, -36}); }

protected:
    Routine MeetWiz() {
        YIELD(WaitUntilPlayerIdle());
        // Wiz is put there and gets a frame before the camera turns to him. GetNpc's result is
        // dereferenced untested, so he must exist by then.
        PutNpc(NpcRefID_Wiz, {-58, -38});
        YIELD();
        Look(NTAgentHelper::GetNpc(NpcRefID_Wiz)->object, NearView);
        YIELD(WaitForSeconds(1));
    }
    // The strings are taken by value, because the routine still needs them after it has been
    // suspended.
    Routine CloseScreen(std::string screen, std::string button) {
        if (!IsOpen(screen)) co_return; // the puzzle closes when the player is dismissed from the guild
        PointAt(WidgetManager::Instance().Find(screen)->Find(button));
        YIELD(WaitUntil([screen] { return !IsOpen(screen); }));
        // The button's screen is gone now, so a dummy takes its place as the exclusive touch
        // target.
        CutsceneUITrigger::SetDummyExclusiveTouchTarget();
    }
};

class T_Guild final : public GuildTutorial {
    Routine Play() override {
        constexpr int mostVisits = 2;
        YIELD(MeetWiz());
        for (auto words : {"Guild_Start1", "Guild_Start2", "Guild_Start3"})
            YIELD(Talk(NpcRefID_Wiz, words, /*walksUp=*/true));
        // A visit counts even if the screen closes again. After two failed ones the tutorial ends
        // without the list, instead of sending the player to the house forever.
        for (int visits = 0; !IsOpen<GuildWidget>() && visits < mostVisits; ++visits) YIELD(OpenList());
        if (IsOpen<GuildWidget>()) YIELD(ShowGuilds());
        YIELD(Close());
    }

    // Opens the list of guilds and waits for the response, because the screen closes if the request is refused.
    Routine OpenList() {
        constexpr float moment = 0.5f;
        YIELD(PointInTownUntil(GameManager->Scene->GetGround()->guildHouse, IsOpen<GuildWidget>));
        WidgetManager::Instance().Get<GuildWidget>()->ChangeTab(GuildWidget::ListTab);
        // Ends when the data has been unlocked for half a second without a break. Each locked
        // frame sets the count back to 0, so a response after 1.2 seconds ends the wait at about
        // 1.7. The half second also catches a request that starts a few frames late.
        for (float sinceResponse = 0; sinceResponse < moment; sinceResponse += Time::delta) {
            YIELD();
            if (GuildData::Mine()->IsLocked()) sinceResponse = 0;
        }
    }

    Routine ShowGuilds() {
        for (auto words : {"Guild_Search1", "Guild_Search2"}) YIELD(Talk(NpcRefID_Wiz, words));
        auto create = WidgetManager::Instance().Get<GuildWidget>()->TabOf(GuildWidget::CreateTab);
        // If the tab for creating a guild is inactive, its explanation is left out, and the player
        // is only shown how to close the screen.
        if (create->Active()) {
            PointAt(create);
            // The talk about creating a guild waits until the tab is selected, so that the words
            // match what is on the screen.
            YIELD(WaitUntil([create] { return create->Find("On")->Active(); }));
            CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
            for (auto words : {"Guild_Create1", "Guild_Create2"}) YIELD(Talk(NpcRefID_Wiz, words));
        }
        YIELD(CloseScreen(GuildWidget::Id, "Child/Close"));
    }
};
TUTORIAL(T_Guild)

class T_Puzzle final : public GuildTutorial {
    Routine Play() override {
        YIELD(MeetWiz());
        YIELD(Talk(NpcRefID_Wiz, "Puzzle_Start", /*walksUp=*/true));
        // The explanations start only when the puzzle is open, because they are about what it
        // shows.
        YIELD(PointInTownUntil(GameManager->Scene->GetGround()->puzzleBoard, IsOpen<PuzzleWidget>));
        for (auto words : {"Puzzle_Explain1", "Puzzle_Explain2"}) YIELD(Talk(NpcRefID_Wiz, words));
        // Returns at once if the puzzle has closed during the talks, so the tutorial still reaches
        // its end.
        YIELD(CloseScreen(PuzzleWidget::Id, "Child/Close"));
        YIELD(Close());
    }
};
TUTORIAL(T_Puzzle)
}
