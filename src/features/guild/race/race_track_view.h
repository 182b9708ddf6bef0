#pragma once
#include "engine/ui/element.h"
#include "features/guild/race/race_lane.h"
#include "ui/framework/lists/scroll_grid.h"

class RaceResultView;

// The track, with a lane for each guild, the best one at the top. Each lane shows whether its guild will rise, stay or
// fall. The track can be longer than the window, which follows the airship of the player's guild until they scroll.
class RaceTrackView final : public Component {
public:
    void Load(Ptr<RaceResultView> result); // shows `result` if the race has ended
    void UpdateScore();                    // call this after the guild has earned points
    void Scroll(float units);
    void ShowGuildTooltip(int64_t guildID, const std::string& name, Ptr<SceneObject> place);

    void OnClickRewardView();
    void OnClickLeagueView();
    void OnClickStatisticsView();
    void Update() override;

private:
    void LoadResult(Ptr<RaceResultView> result);
    void ShowResult(Ptr<RaceResultView> result);
    void ShowTrack(bool fliesOn = false); // see RaceLane::Show
    void UpdateRewardBox();

    float offset = 0, length = 0;
    bool followsShip = true;
    Child<ScrollGrid> lanes{"Lanes"};
    Child<TextLabel> boxCount{"Boxes/Count"};
    Child<SceneObject> boxMark{"Boxes/Mark"}, guildTip{"GuildTip"};
};
