#pragma once

// Hands what the servers and the other players send unasked to its jobs.
namespace PayloadJobDispatcher { // TODO
inline void Initialize() {}
}
