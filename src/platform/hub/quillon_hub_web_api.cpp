#include "platform/hub/quillon_hub_web_api.h"
#include "core/game/game_main.h"
#include "core/game/game_manager.h"
#include "core/locale/locale.h"
#include "core/log/logger_manager.h"
#include "engine/device/culture.h"
#include "engine/object/parse.h"
#include "engine/render/image.h"
#include "engine/time/local_clock.h"
#include "engine/web/web_request.h"
#include "platform/console/log_channels.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/account_info.h"
#include "state/data_manager.h"
#include "state/player_local_data.h"
#include "state/system_result.h"
#include <nlohmann/json.hpp>

using json = nlohmann::ordered_json;

namespace {
constexpr int hubSuccess = 1000;

std::string Url(const char* path) { return QuillonHubMain::GetHubUrl() + "/account/idp/v1" + path; }

Ref<WebRequest> PostJson(const char* path, const json& body) {
    return WebRequest::Post(Url(path), body.dump(-1, ' ', false, json::error_handler_t::replace), "application/json");
}

Ref<WebRequest> PostFile(const char* path, const std::string& fileName, std::string bytes, const std::string& type) {
    LCon::Log("Uploading {0}", fileName);
    return WebRequest::PostForm(Url(path),
        {{"access_token", QuillonHubMain::GetAccessToken(), "", ""}, {"fileData", std::move(bytes), fileName, type}});
}

Ref<SystemResult> Failure(SystemResultCode code, int status, std::string message) {
    return New<SystemResultOnQuillonHub>(code, status, std::move(message));
}

std::string TextOf(const json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

// Null: all went well, and `result` is what the hub tells.
Ref<SystemResult> Judge(const WebRequest& request, SystemResultCode failure, json& result) {
    if (request.Failed()) {
        DCon::LogError(request.error);
        return Failure(failure, 0, request.error);
    }
    auto answer = json::parse(request.answer, nullptr, false);
    int status = 0;
    if (answer.is_object()) {
        if (answer.contains("error")) Parse(TextOf(answer["error"]), status);
        if (answer.contains("result")) result = answer["result"];
    }
    if (status == hubSuccess) return nullptr;
    return Failure(failure, status, result.is_null() ? "" : TextOf(result));
}

void Send(Ref<WebRequest> request, SystemResultCode failure, Action<const json&> done,
    QuillonHubWebAPI::OnError onError, Action<> always = nullptr) {
    request->Send([=](auto web) {
        Call(always);
        json result;
        if (auto problem = Judge(*web, failure, result))
            Call(onError, problem);
        else
            done(result);
    });
}

bool IsSet(const json& result, const char* key) {
    return result.is_object() && result.contains(key) && result[key] == true;
}
}

namespace QuillonHubWebAPI {
using enum SystemResultCode;

void GetLoggingOptions(Action<bool> wantsLog, OnError onError) {
    LCon::Log("QuillonHub.GetLoggingOptions");
    auto url = Url("/modify/userinfo/debug?access_token=") + WebRequest::Escape(QuillonHubMain::GetAccessToken());
    Send(
        WebRequest::Get(url), QuillonHub_GetLoggingOptionsFailed,
        [=](const json& result) {
            if (result.is_object() && result.contains("debug")) {
                DataManager::Instance().Local->Set(
                    PlayerLocalData::Key::Setting_PersistentLoggingPerUser, IsSet(result, "debug"));
                GameMain::UpdatePersistentLogging();
            }
            Call(wantsLog, IsSet(result, "debug_upload"));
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
        [=](const json&) { Call(done); }, onError, [] { LoggerManager::Instance().ResetBusyArchive(); });
}

void SetLogUploadCompleted(Action<> done, OnError onError) {
    LCon::Log("QuillonHub.SetLogUploadCompleted");
    json body = {{"access_token", QuillonHubMain::GetAccessToken()}, {"debug_upload", false}};
    Send(
        PostJson("/modify/userinfo/debug", body), QuillonHub_SetLogUploadCompletedFailed,
        [=](const json&) { Call(done); }, onError);
}

void UploadReportFile(Ref<gfx::Image> picture, const std::string& filename, Action<std::string> done, OnError onError) {
    LCon::Log("QuillonHub.UploadReportFile");
    if (!picture) return Call(onError, Failure(QuillonHub_UploadReportFileFailed, 0, "File not found"));
    Send(
        PostFile("/file/upload/image/report", filename, gfx::EncodePng(*picture), "image/png"),
        QuillonHub_UploadReportFileFailed,
        [=](const json& result) {
            bool hasLink = result.is_object() && result.contains("link");
            Call(done, hasLink ? TextOf(result["link"]) : "");
        },
        onError);
}

void SubmitNewReport(const std::string& userID, int reasonType, const std::string& text, const std::string& url,
    Action<> done, OnError onError) {
    LCon::Log("QuillonHub.SubmitNewReport");
    auto language = DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_Locale, "");
    if (language.empty()) language = Locale::Current()->Lang();
    json body = {{"access_token", QuillonHubMain::GetAccessToken()}, {"reason_id", reasonType},
        {"reported_user_id", userID}, {"report_text", text},
        {"language", language + "_" + std::to_string(ZentroAdapter::GetChannelId())}};
    if (!url.empty()) body["report_data"] = url;
    Send(
        PostJson("/report/regist", body), QuillonHub_SubmitNewReportFailed, [=](const json&) { Call(done); }, onError);
}
}
