#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "state/lockable_base.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Lists the ranks that the player and their guild reached in closed rankings, if there is a reward for them.
class RankingResultWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RankingResult Widget";

    void SetResults(List<Ref<Orvo::RankingResultRecord>> players, List<Ref<Orvo::GuildRankingResultRecord>> guilds);
    // These functions are called when a reward is collected.
    void SetRankingResultState(
        int64_t turnId, Blueprint::RankingCategory category, Orvo::RankingRewardCollectState state);
    void UpdateGuildRankingState(int64_t rewardTurnId, Blueprint::GuildRankingCategory category);

protected:
    void OnSetupView() override;

private:
    void ResetLayout();

    List<Ref<Orvo::RankingResultRecord>> lastRankingResult;
    List<Ref<Orvo::GuildRankingResultRecord>> guildRankingResult;
    Child<ScrollGrid> list{"Child/List"};
};

// A row in the RankingResultWidget. Its template is the RankingResult piece in assets/templates. Exactly one of the two
// records is set.
class RankingResultSlot final : public Component {
public:
    void UpdateView(Ref<Orvo::RankingResultRecord> record);
    void UpdateGuildView(Ref<Orvo::GuildRankingResultRecord> record);
    void OnClickCollect();
    void Awake() override;

private:
    void Show(const std::string& iconName, const char* textKey, int place, bool isCollected);

    const Ref<LockableBase> requests = New<LockableBase>(); // a lock per row: several rewards can be collected at once
    Ref<Orvo::RankingResultRecord> rankRecord;
    Ref<Orvo::GuildRankingResultRecord> guildRecord;
    Child<SpriteView> icon{"Icon"}, crown{"Crown"};
    Child<TextLabel> label{"Label"}, rank{"Rank"};
    Child<TButtonEnabler> button{"Button"};
    Child<SceneObject> check{"Check"};
};
