// Table rows that a server refers to. Its data may be newer than the client's, so rows can be missing here.
#pragma once
#include "foundation/log/log_channels.h"
#include "protocol/table.h"

// Returns the row. If it is missing, returns null and logs an error: the complaint, followed by the ID.
//   auto row = ExpectedRow<Blueprint::TimeOrder>(order->TimeOrderRef, "TimeOrderRef is null: ");
template<class R> Ref<R> ExpectedRow(int32_t id, std::string_view complaint) {
    auto row = Row<R>(id);
    if (!row) DCon::LogError("{0}{1}", complaint, id);
    return row;
}
