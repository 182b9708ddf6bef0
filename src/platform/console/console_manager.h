#pragma once

// The developers' console.
namespace ConsoleManager { // TODO
inline bool HasToExit() { return false; }
inline void Close() {}
}
