// The shellfish on the beach. Each one that is collected is replaced after a while. The client chooses their positions.
#include "protocol/achievement.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/quest.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
constexpr int ShellfishRef = 1000;

static int MostShellfish() {
    int most = 0;
    for (auto [level, row] : Table<Blueprint::ShellfishQty>())
        if (level <= MyLevel()) most = row->MaxQty;
    return most;
}

static void WashUpShellfish(DateTime when) {
    auto beach = MyTown().ShellfishList;
    Tell(From<ShellfishChangeAdd>(Add(beach, Make<Shellfish>(NextNo(beach, &Shellfish::ShellfishNo), when))));
}

static void FillBeach() {
    while (std::ssize(MyTown().ShellfishList) < MostShellfish()) WashUpShellfish(JustNow());
}

// The more shellfish are still due, the longer the next one takes.
static TimeSpan WaitForNextShellfish() {
    auto awaited = std::ranges::count_if(MyTown().ShellfishList, [](auto& other) { return other->CreatedAt > Now(); });
    auto step = std::min(awaited + 1, std::ssize(Table<Blueprint::ShellfishSeq>()));
    return Minutes(Row<Blueprint::ShellfishSeq>(int(step))->CoolTimeMinute);
}

ON(GrownPlayer) { FillBeach(); }

ON(Arrival) {
    if (TownId() == MyId()) FillBeach();
}

RULE(ShellfishCollect) {
    auto reward = Row<Blueprint::Stuff>(Row<Blueprint::Shellfish>(ShellfishRef)->Reward);
    NeedLevel(reward->LevLimit);
    for (int no : req.ShellfishNoList) {
        auto shellfish =
            Need(Find(MyTown().ShellfishList, &Shellfish::ShellfishNo, no), ShellfishResult::BadShellfishNo);
        Need(shellfish->CreatedAt <= Now(), ShellfishResult::NotReadyToCollect);
        Tell(From<ShellfishChangeRemove>(shellfish));
        WashUpShellfish(Now() + WaitForNextShellfish()); // added before the removal, so that no number is used again
        Remove(MyTown().ShellfishList, shellfish);
        Gain(reward->ID, 1);
        AddExp(reward->Exp);
        AnnounceDeed(Blueprint::MainQuestActionType::WildShellfishCollect, reward->ID);
        AnnounceDeed(Blueprint::AchievementAction::WildObjectCollectShellfish, reward->ID);
    }
}
}
