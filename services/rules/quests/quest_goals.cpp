/*
 * Works out how far a player has got with a quest goal. Goals about owning something are counted
 * afresh from the town or the player's data, so their deeds are ignored. All others add up
 * matching deeds in the value that the caller keeps.
 */
#include "services/rules/quests/quest_goals.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/quest.h"
#include "protocol/ranch.h"
#include "protocol/town.h"
#include <optional>

namespace Rules {
// Only things in the `Normal` state count, and `wanted` 0 accepts every kind. The member pointer
// lets factories, ranches and facilities share this code.
template<class Thing> static int CountBuilt(List<Ref<Thing>> things, int32_t Thing::* ref, int wanted) {
    return int(std::ranges::count_if(things, [&](auto& thing) {
        return thing->State == decltype(Thing::State)::Normal && (wanted == 0 || (*thing).*ref == wanted);
    }));
}

static int CountLivestock(const TownBag& town, int wanted) {
    int count = 0;
    for (auto& ranch : town.RanchList)
        for (auto& animal : ranch->LivestockList) count += wanted == 0 || animal->LivestockRef == wanted;
    return count;
}

// Returns how many of the wanted things the player owns. Nullopt: the goal counts what the player does instead.
static std::optional<int> OwnedFor(const QuestGoal& goal) {
    using Act = Blueprint::MainQuestActionType;
    auto& town = *FindStored<TownBag>(MyId());
    // Farms, points and friends are counted whatever `goal.ref` says.
    if (goal.Is(Act::FarmPossess)) return int(town.FarmList.size());
    if (goal.Is(Act::FactoryCompletePossess)) return CountBuilt(town.FactoryList, &Factory::FactoryRef, goal.ref);
    if (goal.Is(Act::RanchCompletePossess)) return CountBuilt(town.RanchList, &Ranch::RanchRef, goal.ref);
    if (goal.Is(Act::FacilityCompletePossess)) return CountBuilt(town.FacilityList, &Facility::FacilityRef, goal.ref);
    if (goal.Is(Act::LivestockPossess)) return CountLivestock(town, goal.ref);
    if (goal.Is(Act::FieldPointPossess)) return town.FieldPoint;
    if (goal.Is(Act::InteriorPointPossess)) return town.House->InteriorPoint;
    if (goal.Is(Act::FriendPossess)) return Me().GameFriendCount;
    return {};
}

bool QuestGoal::UpdateProgress(int32_t& value, const Deed* deed) const {
    bool counts = deed && deed->action == action && (ref == 0 || ref == deed->ref);
    // With a goal of 10, a value of 8 and a matching deed of 5 give 10, not 13. An owned number
    // replaces the value, so progress can also fall.
    int reached = std::min(OwnedFor(*this).value_or(value + (counts ? deed->count : 0)), count);
    return std::exchange(value, reached) != reached;
}
}
