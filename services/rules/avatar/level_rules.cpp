#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/goal_event.h"
#include "services/rules/player.h"

namespace Rules {
int MyLevel() { return Me().AvatarLevel->Level; }

void NeedLevel(int level) {
    if (MyLevel() < level) throw Refusal{{"BadAvatarLevel", "BadLevLimit", "BadLevelLimit"}};
}

void NeedPermit(Blueprint::PermitActionType action) {
    if (auto permit = RowWith(&Blueprint::ActionPermit::Action, action)) NeedLevel(permit->Level);
}

// A level's Exp is the experience needed to reach the next one. At the last level the bar fills up and stays full.
void AddExp(int exp) {
    if (exp == 0) return;
    auto& me = *Me().AvatarLevel;
    int before = me.Level;
    auto full = [&] { return Row<Blueprint::UserLevel>(me.Level)->Exp; };
    for (me.Exp += exp; me.Exp >= full() && Row<Blueprint::UserLevel>(me.Level + 1); ++me.Level) me.Exp -= full();
    me.Exp = std::min(me.Exp, full());
    if (me.Level == before) return Tell(Make<AvatarLevelChangeExp>(me.Exp, exp));
    Tell(Make<AvatarLevelChangeLevel>(me.Level, me.Level - before, me.Exp, exp));
}

RULE(LevelRewardCollect) {
    auto& me = *Me().AvatarLevel;
    Need(req.Level == me.RewardLevel + 1 && req.Level <= me.Level, AvatarResult::BadRewardLevel);
    me.RewardLevel = req.Level;
    Tell(Make<AvatarLevelChangeReward>(me.RewardLevel));
    GainRewards(*Row<Blueprint::UserLevel>(req.Level));
    Announce(LevelRewarded{req.Level});
    AnnounceDeed(Blueprint::GoalItemEventAction::LevelUp);
}

// No notification can report fame. If the response can't either, the client gets it when the player next enters a town.
void AddFame(int points) {
    if (points == 0) return;
    int total = Me().AvatarFame->FamePoint += points;
    if (CanTell<FameChangePoint>()) Tell(Make<FameChangePoint>(total, points));
}

ON(GrownPlayer) {                    // gives the player the fame that suits their level
    if (IsSimulated(MyId())) return; // simulated players have their own fame
    constexpr int levelsPerGrade = 8;
    auto& fame = *Me().AvatarFame;
    fame.FameRef = 1 + MyLevel() / levelsPerGrade;
    fame.FamePoint = Row<Blueprint::Fame>(fame.FameRef)->DownScore;
}

ON(Arrival) {
    Me().FameChangeList.clear();
    if (TownId() != MyId()) return;
    auto& fame = *Me().AvatarFame;
    auto next = Row<Blueprint::Fame>(fame.FameRef + 1);
    if (!next || fame.FamePoint < Row<Blueprint::Fame>(fame.FameRef)->UpScore) return;
    Add(Me().FameChangeList, Make<FameChangeBase>())->FameChangeFame =
        Make<FameChangeFame>(next->ID, fame.FameRef, fame.FamePoint);
    fame.FameRef = next->ID;
    GainRewards(*next);
}
}
