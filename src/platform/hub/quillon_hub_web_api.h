#pragma once
#include "engine/object/fn.h"

class SystemResult;

// What the hub takes from players: logs and reports.
namespace QuillonHubWebAPI { // TODO
using OnError = Action<Ref<SystemResult>>;
inline void GetLoggingOptions(Action<bool> /*wantsLog*/, OnError) {}
inline void UploadLogFile(Action<> /*done*/, OnError) {} // the archive of the log
inline void SetLogUploadCompleted(Action<> /*done*/, OnError) {}
}
