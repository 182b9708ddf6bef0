#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"
#include <map>

// The boosters with which the player collects from many farms or factories at once. A ticket buys one for a while, and
// locks them until the answer has come.
class MultiCollectData final : public LockableBase {
public:
    explicit MultiCollectData(List<Ref<Orvo::MultiCollect>> multiCollectList); // may be absent

    void Set(Blueprint::MultiCollectType collectType, DateTime endAt);
    DateTime Get(Blueprint::MultiCollectType collectType) const; // its end; the first of all times when there is none
    int32_t HasTicketCount(Blueprint::MultiCollectType collectType) const; // the player's tickets that buy it

    Value<DateTime> ChangedAt;

private:
    std::map<Blueprint::MultiCollectType, DateTime> multiCollects;
};
