#pragma once

// The connection on which the hub sends notices.
namespace NoticeNetClient { // TODO
inline void Start() {}
inline void Stop() {}
inline void Close() {}
}
