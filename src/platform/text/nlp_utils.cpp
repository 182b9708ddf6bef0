/*
 * Sends players' text to web services that translate it, censor it, rate it as spam or judge
 * whether it is valid. TextService builds its requests in SignedRequest, which adds the common
 * parameters and a signature; RegionalTextCheck posts plain JSON without one. The addresses and
 * keys come from deployment.ini. The routines wait for the answer and then pass the outcome to a
 * callback. The filter, spam and validity checks skip the request if their address is empty, and
 * report noResponse.
 */
#include "platform/text/nlp_utils.h"
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "engine/device/digest.h"
#include "engine/time/local_clock.h"
#include "engine/web/web_request.h"
#include "foundation/files/shipped_settings.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "foundation/time/time_util.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include <cstdio>

namespace {
constexpr char endpointUri[] = "/api/v2/translate", endFilterUri[] = "/api/v1/profanity", endSpamUrl[] = "/api/v1/spam";
// The set for RFC 1738 is made by dropping the last character, so the tilde must stay at the end.
constexpr std::string_view ValidUrlCharacters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.~",
                           ValidUrlCharactersRFC1738 = ValidUrlCharacters.substr(0, ValidUrlCharacters.size() - 1),
                           ValidPathCharacters = "/:'()!*[]";
// These share the callbacks' code with the service's own error codes, where 0 means success.
constexpr int64_t noResponse = -1, notAcceptable = 2;

std::string TimeStamp() {
    auto t = Calendar::Of(LocalClock::Now());
    return Format("{0:D4}-{1:D2}-{2:D2}T{3:D2}:{4:D2}:{5:D2}Z", t.year, t.month, t.day, t.hour, t.minute, t.second);
}

bool HasResponseOrLog(const WebRequest& request, const char* operation) {
    if (!request.Failed() && !request.response.empty()) return true;
    LCon::LogError(
        "NLP {0} Network/Http Error responseCode : {1}  error : {2}", operation, request.status, request.error);
    return false;
}

// A code that is missing or isn't an integer, such as the text "0", counts as no response. Callers
// also pass a null document here when they sent no request or got no usable answer.
int64_t ErrorCode(const nlohmann::json& response) {
    auto code = JsonUtil::Get(response, "errorCode");
    return code.is_number_integer() ? code.get<int64_t>() : noResponse;
}

// An empty result stands for failure. Both versions of Translate rely on this.
std::string TranslationOf(const WebRequest& request) {
    if (request.Failed()) return "";
    return JsonUtil::GetText(JsonUtil::Get(JsonUtil::Read(request.response), "translation"), "targetText");
}
}

TextService::TextService() {
    ShippedSettings deployment("deployment.ini");
    GAME_ID = deployment.Get("NLPGameID");
    SECRET_KEY = deployment.Get("NLPSecretKey");
    postUrl = deployment.Get("NLPTranslateUrl");
    endpointHost = deployment.Get("NLPEndpointHost");
    // Leaves the two addresses below empty, which is what FilterText and SpamText test. With the
    // prefix added, they would never be empty.
    if (endpointHost.empty()) return;
    postFilterUrl = "http://" + endpointHost + endFilterUri;
    postSpamUrl = "http://" + endpointHost + endSpamUrl;
}

std::string TextService::UrlEncode(int rfcNumber, std::string_view data, bool path) {
    std::string allowed(rfcNumber == 1738 ? ValidUrlCharactersRFC1738 : ValidUrlCharacters), encoded;
    if (path) allowed += ValidPathCharacters;
    // Works byte by byte, so a space becomes %20 and a two-byte UTF-8 letter becomes two escapes.
    // The cast keeps bytes above 127 from being formatted as negative numbers.
    for (char c : data) encoded += allowed.find(c) != allowed.npos ? std::string(1, c) : Format("%{0:X2}", uint8_t(c));
    return encoded;
}

std::string TextService::SignAndBase64Encode(std::string_view data, std::string_view key) {
    return ToBase64(HmacSha256(key, data));
}

Ref<WebRequest> TextService::SignedRequest(const std::string& url, std::string_view path, Parameters parameters) const {
    // The three common parameters replace any that the caller passed under the same names.
    parameters["appId"] = GAME_ID;
    parameters["timeStamp"] = TimeStamp();
    parameters["userId"] = std::to_string(DataManager::Instance().MyAvatarID);
    std::string form;
    for (auto& [name, value] : parameters)
        form += (form.empty() ? "" : "&") + UrlEncode(name, /*path=*/false) + "=" + UrlEncode(value, /*path=*/false);
    auto request = WebRequest::Post(url, form, "application/x-www-form-urlencoded");
    // The signature covers the method, host, path and the very form that is sent, so none of them
    // may change after this. Encoding the path with its extra characters keeps the slashes:
    // "/api/v2/translate" is signed unchanged.
    request->headers["authorization"] =
        SignAndBase64Encode("POST\n" + endpointHost + "\n" + UrlEncode(path, /*path=*/true) + "\n" + form, SECRET_KEY);
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
    return request;
}

Ref<WebRequest> TextService::TranslationRequest(
    std::string source, std::string sourceLanguage, std::string targetLanguage) const {
    return SignedRequest(postUrl, endpointUri, {{"q", source}, {"source", sourceLanguage}, {"target", targetLanguage}});
}

Routine TextService::Translate(
    std::string source, std::string sourceLanguage, std::string targetLanguage, Action<std::string> cb) {
    auto request = TranslationRequest(source, sourceLanguage, targetLanguage);
    // Replaces the timeout that SignedRequest has set.
    request->timeout = GameManager->EntryMeta ? float(GameManager->EntryMeta->NLPWebRequestTimeOuInSec) : 0;
    YIELD(request);
    std::string result = TranslationOf(*request);
    if (result.empty())
        WidgetManager::Instance().AlertWithString(
            AlertMessageType::Prohibition, StringUtil::GetUIString("Alert_TryAgain"));
    // Also called after a failure, with an empty string, once the player has been alerted.
    Call(cb, result);
}

// Blocks the calling thread until the answer arrives. Unlike the routine, it shows no alert and
// falls back to the source text.
std::string TextService::Translate(std::string source, std::string sourceLanguage, std::string targetLanguage) {
    auto request = TranslationRequest(source, sourceLanguage, targetLanguage);
    request->headers["Accept-Encoding"] = "gzip";
    request->SendAndWait();
    std::puts(request->response.c_str()); // for developers testing the service
    std::string result = TranslationOf(*request);
    return result.empty() ? source : result;
}

Routine TextService::FilterText(std::string source, Action<int64_t, std::string> cb, bool isStop) {
    nlohmann::json response;
    if (!postFilterUrl.empty()) {
        auto request =
            SignedRequest(postFilterUrl, endFilterUri, {{"action", isStop ? "stop" : "censor"}, {"q", source}});
        YIELD(request);
        if (HasResponseOrLog(*request, "Filter")) response = JsonUtil::Read(request->response);
    }
    int64_t code = ErrorCode(response);
    // Only a successful "censor" request yields the service's text. In "stop" mode, or after an
    // error, the source comes back unchanged, so the caller must look at the code.
    Call(cb, code, code == 0 && !isStop ? JsonUtil::GetText(response, "result") : source);
}

Routine TextService::SpamText(std::string source, Action<int64_t, float> cb) {
    nlohmann::json response;
    if (!postSpamUrl.empty()) {
        auto request = SignedRequest(postSpamUrl, endSpamUrl, {{"q", source}});
        YIELD(request);
        if (HasResponseOrLog(*request, "SpamText")) response = JsonUtil::Read(request->response);
    }
    int64_t code = ErrorCode(response);
    // Stays 0 unless the service reports success, so a probability of 0 means something only
    // together with code 0.
    float probability = 0;
    if (code == 0) Parse(JsonUtil::GetText(response, "spam_prob"), probability);
    Call(cb, code, probability);
}

RegionalTextCheck::RegionalTextCheck() : Url(ShippedSettings("deployment.ini").Get("NLPChineseUrl")) {}

static int64_t VerdictOf(const WebRequest& request, const std::string& source) {
    if (!HasResponseOrLog(request, "CheckText")) return noResponse;
    auto response = JsonUtil::Read(request.response);
    // A valid text gives 0 and a rejected one 2. An answer without this field is logged and counts
    // as no response.
    if (response.contains("isValid")) return JsonUtil::IsTrue(response, "isValid") ? 0 : notAcceptable;
    LCon::LogError("NLP CheckText is error  source : {0}   result : {1}", source, request.response);
    return noResponse;
}

Routine RegionalTextCheck::CheckText(std::string source, Action<int64_t, std::string> cb) {
    int64_t code = noResponse;
    if (!Url.empty()) {
        auto request = WebRequest::Post(Url, JsonUtil::Write(nlohmann::json{{"value", source}}), "application/json");
        request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
        YIELD(request);
        code = VerdictOf(*request, source);
    }
    // The text is handed back unchanged whatever the verdict, which is in the code alone.
    Call(cb, code, source);
}
