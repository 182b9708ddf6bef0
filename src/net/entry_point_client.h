#pragma once
#include "core/config/system_result.h"
#include "engine/routine/routine.h"

// Asks the entry service which dispatch server to connect to.
//   auto client = New<EntryPointClient>();
//   YIELD(client->RequestEntryServer(url, townID));
//   if (client->GetResult() != SystemResult::Success()) ...
class EntryPointClient final : public Obj {
public:
    Routine RequestEntryServer(std::string url, int64_t townID); // townID: the town to visit; 0: the player's own
    Ref<SystemResult> GetResult() const { return result; }

private:
    Ref<SystemResult> result = SystemResult::Success();
};
