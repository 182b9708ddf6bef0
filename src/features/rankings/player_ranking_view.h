#pragma once
#include "engine/ui/controls.h"
#include "features/rankings/pinned_row.h"
#include "features/rankings/player_ranking.h"
#include "features/rankings/ranker_look_view.h"
#include "features/rankings/ranking_slots.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/lists/recycling_grid.h"
#include <map>

class RankingRewardWidget;
class RankingWidget;
enum class UIRankingTab : int;

// The player rankings: by fame, or by one of four categories, either daily or all-time. The player selected in the list
// is shown beside it, and can be visited.
class PlayerRankingView final : public Component {
public:
    void SelectRanking(UIRankingTab tab);
    void FillRewardPopup(RankingRewardWidget& prizes) const;
    DateTime DailyTurnClosesAt() const { return dailyTurnClosesAt; } // DateTime(): no daily ranking has been opened

    void SetRankerInfo(int64_t avatarID, std::optional<Ranker> ranker); // nullopt: the player no longer exists

    void OnClickCategoryTab();
    void OnClickMySlot();
    void OnClickAvatarInfo(); // visits the selected player
    void OnClickFameInfo();
    void OnClickShowTooltipUp(Ptr<SceneObject> mark);
    void OnClickShowTooltipDown(Ptr<SceneObject> mark);

private:
    Ptr<RankingWidget> Screen() const;
    void SendRankingReqest(bool renews = false); // `renews`: ignores the cached ranking
    void SetRankingView();
    void ShowList();
    void ShowPeriodInfo();
    void UpdateMyFameInfo();
    std::string PointIcon() const;

    void OnClickSlot(int index);
    void SetRankerView();
    void Choose(const RankedPlayer& player);

    bool isFame = true;
    Blueprint::RankingPeriod rankPeriod = Blueprint::RankingPeriod::Daily;
    Blueprint::RankingCategory rankCategory = Blueprint::RankingCategory::TownVisitor;
    PlayerRanking ranking;
    RankedPlayer selected;             // AvatarId 0: nobody
    std::map<int64_t, Ranker> rankers; // keyed by avatar ID; only those known so far
    DateTime dailyTurnClosesAt;

    Child<SceneObject> categories{"Categories"}, fameView{"Fame"};
    Child<TabBar> categoryTabs{"Categories/Tabs"};
    Child<RecyclingGrid> list{"List"};
    Child<PinnedRow> pinnedRow{""};
    Child<RankingSlot> mySlot{"Mine"};

    Child<SceneObject> userInfo{"UserInfo"}, visitButton{"UserInfo/Visit"};
    Child<TextureView> background{"UserInfo/InnerBG"}, figure{"UserInfo/Mask"};
    Child<RankerLookView> look{"UserInfo/InnerBG"};
    Child<TextLabel> chosenName{"UserInfo/Name"};

    Child<SpriteView> gradeIcon{"Fame/Icon"};
    Child<TextLabel> gradeName{"Fame/Grade"}, famePoints{"Fame/Points"}, upScore{"Fame/Up/Score"},
        downScore{"Fame/Down/Score"};
    Child<SlideBar> progress{"Fame/Progress"};
    Child<Element> progressArea{"Fame/Progress"};
    Child<SceneObject> upMark{"Fame/Up"}, downMark{"Fame/Down"};
};
