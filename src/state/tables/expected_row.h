// Rows that a server has named. Its data may be newer than the client's, so they can be missing.
#pragma once
#include "foundation/log/log_channels.h"
#include "protocol/table.h"

// The row; or null, and an error in the log: the complaint, followed by the id.
//   auto row = ExpectedRow<Blueprint::TimeOrder>(order->TimeOrderRef, "TimeOrderRef is null: ");
template<class R> Ref<R> ExpectedRow(int32_t id, std::string_view complaint) {
    auto row = Row<R>(id);
    if (!row) DCon::LogError("{0}{1}", complaint, id);
    return row;
}
