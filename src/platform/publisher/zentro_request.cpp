#include "platform/publisher/zentro_request.h"
#include "engine/app/log.h"
#include "engine/device/digest.h"
#include "engine/web/web_request.h"
#include "foundation/text/json_util.h"
#include "platform/publisher/zentro_request_passtport.h"

namespace ZentroRequest {
static constexpr int64_t noServer = 1207, noAnswer = 1208;

static std::string Body(const Form& form) {
    std::string body;
    for (auto& [key, value] : form) body += (body.empty() ? "" : "&") + key + "=" + WebRequest::Escape(value);
    return body;
}

static std::string Authorization(const std::string& body) {
    using namespace ZentroRequestPasstport;
    return "ZT " + getGameID() + ":" + ToBase64(ToHex(HmacSha256(getGameKey(), body)));
}

// Passes the data to onSuccess, or returns the error's code.
static std::optional<int64_t> Deliver(const WebRequest& request, ZtRequestSuccess onSuccess) {
    if (request.Failed()) {
        Log::Warning("[zensdk] Failed to request to passport server.");
        return noServer;
    }
    if (request.answer.empty()) {
        Log::Warning("[zensdk] Response from passport server is empty.");
        return noAnswer;
    }
    Log::Info(request.answer);
    try {
        auto answer = JsonUtil::ReadObject(request.answer);
        if (answer.at("status").get<int64_t>() != 1) {
            Log::Error("[zensdk] Server responses an error.");
            return answer.at("error").get<int64_t>();
        }
        Call(onSuccess, answer.at("data"));
        return {};
    } catch (const std::exception& e) {
        Log::Error(std::string("[zensdk] Could not parse response: ") + e.what());
        return noAnswer;
    }
}

void ZtPost(const Form& formData, ZtRequestSuccess onSuccess, ZtRequestError onError) {
    if (formData.empty())
        return Log::Error(
            "[zensdk] Failed to call ZentroRequest.Request(), the `formData` parameter must not be null.");
    std::string body = Body(formData);
    auto request =
        WebRequest::Post(ZentroRequestPasstport::getPassportUrl(), body, "application/x-www-form-urlencoded");
    request->headers["Authorization"] = Authorization(body);
    request->Send([=](auto answered) {
        if (auto error = Deliver(*answered, onSuccess)) Call(onError, ZentroError::E(*error));
    });
}
}
