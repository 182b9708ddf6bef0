#pragma once
#include "engine/ui/element.h"
#include "features/rankings/fame_hall_view.h"
#include "features/rankings/guild_ranking_view.h"
#include "features/rankings/player_ranking_view.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_faq_link.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

NAMED_ENUM(UIRankingTab, Fame, FameHall, Guild, DailyRanking, TotalRanking)

// The screen of all rankings. It has one view for players (by fame, or by guests, rafts, fish and gems), one for
// guilds, and one for the hall of fame. The views share the wait panel, the line about the current turn (the period of
// a ranking), and the results of closed turns.
class RankingWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Ranking Widget";
    void SetFameRankingMode() { SetMode(UIRankingTab::Fame); } // call this or SetMode before the screen opens
    void SetMode(UIRankingTab baseTab) { startTab = baseTab; }

    void OnClickTab();
    // Shows the results if there is an uncollected reward, otherwise the prizes of the current ranking.
    void OnClickReward();
    void OnClickClose() override;

    // ---- called by the jobs that apply responses
    void SetRankingResultState(
        int64_t turnId, Blueprint::RankingCategory category, Orvo::RankingRewardCollectState state);
    void SetGuildRankingResultState(
        int64_t rewardTurnId, Blueprint::GuildRankingCategory category, Blueprint::GuildRankingPeriod period);
    void SetRankerInfo(int64_t avatarID, std::optional<Ranker> ranker) { players->SetRankerInfo(avatarID, ranker); }
    void ChangeFameHallCommentData(Ref<Orvo::FameHallComment> comment);
    void SubmitComment(std::string text); // called by the DoddleWidget

    // ---- used by the screen's views
    Ref<NetMessageContext> LockScreenDuring(Ref<NetMessageContext> request); // covers it until the response arrives
    struct TurnLine {
        std::string text, icon;
        DateTime closesAt = {}; // DateTime(): the ranking never closes
        Action<> onClosed = nullptr;
        bool hasPrizes = false;
    };
    void ShowPeriodInfo(TurnLine line);
    void SetFAQLink(int faqGroupID) { help->faqGroupID = faqGroupID; }

protected:
    void OnSetupView() override;
    void OnBeginShrink() override;

private:
    UIRankingTab Tab() const { return UIRankingTab(tabs->Current()); }
    void ShowTab();
    void RequestResults();
    void ShowResults();
    bool HasReward() const; // whether there is an uncollected reward
    Routine CountDownToPeriodEnd(DateTime closesAt, Action<> onClosed);

    UIRankingTab startTab = UIRankingTab::Fame;
    DateTime lookedForRewardsAt; // when the last answered RequestResults was called; DateTime(): none yet
    List<Ref<Orvo::RankingResultRecord>> lastRankingResult;
    List<Ref<Orvo::GuildRankingResultRecord>> lastGuildRankingResult;

    Child<TabBar> tabs{"Child/Tab"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
    Child<TFaqLink> help{"Child/Help"};
    Child<PlayerRankingView> players{"Child/Players"};
    Child<GuildRankingView> guilds{"Child/Guilds"};
    Child<FameHallView> fameHall{"Child/FameHall"};
    Child<SceneObject> turn{"Child/Reward"}, rewardButton{"Child/Reward/Button"};
    Child<SpriteView> turnIcon{"Child/Reward/Icon"};
    Child<TextLabel> turnText{"Child/Reward/Label"}, turnTime{"Child/Reward/Time"};
};
