#pragma once
#include "engine/object/fn.h"
#include <string>

class SystemResult;
namespace gfx {
class Image;
}

// What the hub takes from players: logs and reports. Handlers may be missing.
namespace QuillonHubWebAPI {
using OnError = Action<Ref<SystemResult>>;
void GetLoggingOptions(Action<bool> wantsLog, OnError onError);
void UploadLogFile(Action<> done, OnError onError); // the archive of the log; nothing happens when there is none
void SetLogUploadCompleted(Action<> done, OnError onError);
void UploadReportFile( // gives the picture's address
    Ref<gfx::Image> picture, const std::string& filename, Action<std::string> done, OnError onError);
void SubmitNewReport(const std::string& userID, int reasonType, const std::string& text, const std::string& url,
    Action<> done, OnError onError);
}
