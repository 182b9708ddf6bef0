#pragma once
#include "engine/ui/element.h"
#include "features/guild/race/race_hint.h"
#include "features/guild/race/race_orders_view.h"
#include "features/guild/race/race_result_view.h"
#include "features/guild/race/race_track_view.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

enum class RacePhase { Waiting, NotOpened, Racing, Rewards };

// The race between guilds. One tab has the orders that earn points, the other the track with all airships. The phase
// decides which of the tabs can be opened. The whole screen is laid out again for each new phase.
class GuildRaceWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Race Widget";
    enum Tab { MissionTab, RaceTab };
    int curTabIndex = MissionTab;

    void ResetLayout();        // call this after the race or its phase changes
    void UpdateGuildMission(); // call this after the orders, or the members who work on them, change
    void UpdateGuildRaceScore();
    RacePhase Phase() const { return phase; }
    Ptr<SceneObject> ScoreLabel() const { return score->object; } // new points fly to it

    static Ptr<GuildRaceWidget> Current(); // null: the screen isn't open

    void OnClickTab();

protected:
    void OnFrame() override;
    void OnSetupView() override;
    void OnUpdateView() override { ResetLayout(); }
    void OnBeginShrink() override;

private:
    bool UpdatePhase(); // false: there is no race to show
    void OnPhaseEnded();
    void ShowCurrentTab();

    Ref<Orvo::GuildRaceSchedule> raceSchedule; // null: there is no race to show, so the screen closes
    RacePhase phase = RacePhase::Waiting;

    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> info{"Child/Info"}, waiting{"Child/Waiting"};
    Child<TextLabel> score{"Child/Info/Score/Label"}, remainTime{"Child/Info/Time/Label"};
    Child<RaceHint> timeHint{"Child/Info/Time"};
    Child<TextLabel> waitingText{"Child/Waiting/Text"}, startTime{"Child/Waiting/Time"};
    Child<RaceOrdersView> orders{"Child/Orders"};
    Child<RaceTrackView> track{"Child/Track"};
    Child<RaceResultView> result{"Child/Result"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
