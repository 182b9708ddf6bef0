#pragma once
#include "engine/object/fn.h"
#include <string>

class SystemResult;
namespace gfx {
class Image;
}

// Uploads players' logs and reports to the hub. Handlers may be null.
namespace QuillonHubWebAPI {
using OnError = Action<Ref<SystemResult>>;
void GetLoggingOptions(Action<bool> wantsLog, OnError onError);
void UploadLogFile(Action<> done, OnError onError); // uploads the archived log, if there is one
void SetLogUploadCompleted(Action<> done, OnError onError);
void UploadReportFile( // `done` receives the image's URL
    Ref<gfx::Image> picture, const std::string& filename, Action<std::string> done, OnError onError);
void SubmitNewReport(const std::string& userID, int reasonType, const std::string& text, const std::string& url,
    Action<> done, OnError onError);
}
