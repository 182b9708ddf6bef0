#include "platform/hub/quillon_hub_web_api.h"
#include "app/game_main.h"
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/locale/locale.h"
#include "core/log/logger_manager.h"
#include "engine/device/culture.h"
#include "engine/render/image.h"
#include "engine/time/local_clock.h"
#include "engine/web/web_request.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/player_local_data.h"

using nlohmann::ordered_json;

namespace {
std::string Url(const char* path) { return QuillonHubMain::GetHubUrl() + hubApiRoot + path; }

Ref<WebRequest> PostJson(const char* path, const ordered_json& body) {
    auto request = WebRequest::Post(Url(path), JsonUtil::Write(body), "application/json");
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
    return request;
}

Ref<WebRequest> PostFile(const char* path, const std::string& fileName, std::string bytes, const std::string& type) {
    LCon::Log("Uploading {0}", fileName);
    return WebRequest::PostForm(Url(path),
        {{"access_token", QuillonHubMain::GetAccessToken(), "", ""}, {"fileData", std::move(bytes), fileName, type}});
}

Ref<SystemResult> Failure(SystemResultCode code, int status, std::string message) {
    return New<SystemResultOnQuillonHub>(code, status, std::move(message));
}

// Returns null if the request succeeded.
Ref<SystemResult> ProblemOf(const WebRequest& request, const nlohmann::json& response, SystemResultCode failure) {
    if (request.Failed()) {
        DCon::LogError(request.error);
        return Failure(failure, 0, request.error);
    }
    int status = int(JsonUtil::GetNumber(response, "error"));
    return status == hubSuccess ? nullptr : Failure(failure, status, JsonUtil::GetText(response, "result"));
}

void Send(Ref<WebRequest> request, SystemResultCode failure, Action<const nlohmann::json&> done,
    QuillonHubWebAPI::OnError onError, Action<> always = nullptr) {
    request->Send([=](auto web) {
        Call(always);
        auto response = JsonUtil::Read(web->response);
        if (auto problem = ProblemOf(*web, response, failure))
            Call(onError, problem);
        else
            done(JsonUtil::Get(response, "result"));
    });
}
}

namespace QuillonHubWebAPI {
using enum SystemResultCode;

void GetLoggingOptions(Action<bool> wantsLog, OnError onError) {
    LCon::Log("QuillonHub.GetLoggingOptions");
    auto url = Url("/modify/userinfo/debug?access_token=") + WebRequest::Escape(QuillonHubMain::GetAccessToken());
    Send(
        WebRequest::Get(url), QuillonHub_GetLoggingOptionsFailed,
        [=](const nlohmann::json& result) {
            if (!JsonUtil::Get(result, "debug").is_null()) {
                DataManager::Instance().Local->Set(
                    PlayerLocalData::Key::Setting_PersistentLoggingPerUser, JsonUtil::IsTrue(result, "debug"));
                GameMain::UpdatePersistentLogging();
            }
            Call(wantsLog, JsonUtil::IsTrue(result, "debug_upload"));
        },
        onError);
}

void UploadLogFile(Action<> done, OnError onError) {
    LCon::Log("QuillonHub.UploadLogFile");
    auto archive = LoggerManager::Instance().GetArchiveData();
    if (!archive) {
        LCon::LogWarning("There's no log archive file");
        return LoggerManager::Instance().ResetBusyArchive();
    }
    DateTime now = LocalClock::Now() + LocalClock::UtcOffset();
    std::string name = std::to_string(GameManager->Account->UserID()) + "_" +
                       Culture::Invariant()->FormatDate(now, "yyyyMMdd-HHmmss") + ".zip";
    Send(
        PostFile("/file/upload/s3", name, *archive, "application/zip"), QuillonHub_UploadLogFileFailed,
        [=](const nlohmann::json&) { Call(done); }, onError, [] { LoggerManager::Instance().ResetBusyArchive(); });
}

void SetLogUploadCompleted(Action<> done, OnError onError) {
    LCon::Log("QuillonHub.SetLogUploadCompleted");
    ordered_json body = {{"access_token", QuillonHubMain::GetAccessToken()}, {"debug_upload", false}};
    Send(
        PostJson("/modify/userinfo/debug", body), QuillonHub_SetLogUploadCompletedFailed,
        [=](const nlohmann::json&) { Call(done); }, onError);
}

void UploadReportFile(Ref<gfx::Image> picture, const std::string& filename, Action<std::string> done, OnError onError) {
    LCon::Log("QuillonHub.UploadReportFile");
    if (!picture) return Call(onError, Failure(QuillonHub_UploadReportFileFailed, 0, "File not found"));
    auto request = PostFile("/file/upload/image/report", filename, gfx::EncodePng(*picture), "image/png");
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSecForTransferImages);
    Send(
        request, QuillonHub_UploadReportFileFailed,
        [=](const nlohmann::json& result) { Call(done, JsonUtil::GetText(result, "link")); }, onError);
}

void SubmitNewReport(const std::string& userID, int reasonType, const std::string& text, const std::string& url,
    Action<> done, OnError onError) {
    LCon::Log("QuillonHub.SubmitNewReport");
    auto language = DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_Locale, "");
    if (language.empty()) language = Locale::Current()->Lang();
    ordered_json body = {{"access_token", QuillonHubMain::GetAccessToken()}, {"reason_id", reasonType},
        {"reported_user_id", userID}, {"report_text", text},
        {"language", language + "_" + std::to_string(ZentroAdapter::GetChannelId())}};
    if (!url.empty()) body["report_data"] = url;
    Send(
        PostJson("/report/regist", body), QuillonHub_SubmitNewReportFailed, [=](const nlohmann::json&) { Call(done); },
        onError);
}
}
