/*
 * Posts signed forms to the passport service and sorts the responses into success and error.
 * ZtPost encodes the form, signs exactly the text it sends, and leaves the response to Deliver,
 * whose returned code decides whether onError is called.
 */
#include "platform/publisher/zentro_request.h"
#include "engine/app/log.h"
#include "engine/device/digest.h"
#include "engine/web/web_request.h"
#include "foundation/text/json_util.h"
#include "platform/publisher/zentro_request_passtport.h"

namespace ZentroRequest {
static constexpr int64_t noServer = 1207, noResponse = 1208;

// Keeps the form's order: {{"a", "1"}, {"b", "x&y"}} becomes a=1&b=x%26y. Only values are escaped,
// so keys must be plain.
static std::string Body(const Form& form) {
    std::string body;
    for (auto& [key, value] : form) body += (body.empty() ? "" : "&") + key + "=" + WebRequest::Escape(value);
    return body;
}

// The signature covers the encoded body, so changing the body afterwards would invalidate it.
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
    if (request.response.empty()) {
        Log::Warning("[zensdk] Response from passport server is empty.");
        return noResponse;
    }
    Log::Info(request.response);
    try {
        auto response = JsonUtil::ReadObject(request.response);
        if (response.at("status").get<int64_t>() != 1) {
            Log::Error("[zensdk] Server responses an error.");
            return response.at("error").get<int64_t>();
        }
        // Called inside the try block, so a handler that throws on invalid data turns the response
        // into error 1208.
        Call(onSuccess, response.at("data"));
        return {};
    } catch (const std::exception& e) {
        Log::Error(std::string("[zensdk] Could not parse response: ") + e.what());
        return noResponse;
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
    request->Send([=](auto finished) {
        if (auto error = Deliver(*finished, onSuccess)) Call(onError, ZentroError::E(*error));
    });
}
}
