#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"
#include <map>

// The boosters that let the player collect from many farms or factories at once. A ticket buys a booster for a limited
// time. All boosters are locked while the request to use a ticket is pending.
class MultiCollectData final : public LockableBase {
public:
    explicit MultiCollectData(List<Ref<Orvo::MultiCollect>> multiCollectList); // may be null

    void Set(Blueprint::MultiCollectType collectType, DateTime endAt);
    DateTime Get(Blueprint::MultiCollectType collectType) const; // when the booster ends or ended; DateTime(): none
    int32_t HasTicketCount(Blueprint::MultiCollectType collectType) const; // how many tickets the player has for it

    Value<DateTime> ChangedAt;

private:
    std::map<Blueprint::MultiCollectType, DateTime> multiCollects;
};
