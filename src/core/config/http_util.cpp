/*
 * Starts a GET or POST request and reports its outcome through the caller's handlers, with Send as
 * the shared path for both.
 */
#include "core/config/http_util.h"
#include "engine/web/web_request.h"
#include <stdexcept>

namespace HttpUtil {
static void Send(Ref<WebRequest> request, Handlers handlers, const Headers& headers) {
    for (auto& [name, value] : headers) request->headers[name] = value;
    request->Send([handlers](Ref<WebRequest> finished) {
        // The return keeps the outcomes apart: a failed request calls onError alone, any other
        // calls onNext with the response and then onCompleted.
        if (finished->Failed())
            return Call(handlers.onError, std::make_exception_ptr(std::runtime_error(finished->error)));
        Call(handlers.onNext, finished->response);
        Call(handlers.onCompleted);
    });
}

void Get(std::string url, Handlers handlers, Headers headers) {
    Send(WebRequest::Get(std::move(url)), std::move(handlers), headers);
}

void Post(std::string url, std::string postData, Handlers handlers, Headers headers) {
    Send(WebRequest::Post(std::move(url), std::move(postData)), std::move(handlers), headers);
}
}
