/*
 * Answers from the remembered URLs if it can, and otherwise asks the service. Requests for a key
 * that is already being fetched share its response, and those above the limit wait in a queue.
 * Whenever a fetch ends or a known URL is returned, the next queued request is tried.
 */
#include "platform/images/image_url_fetcher.h"
#include "core/config/game_config.h"
#include "engine/object/component_type.h"
#include "engine/web/web_request.h"
#include "foundation/files/shipped_settings.h"
#include "foundation/text/json_util.h"

COMPONENT(ImageUrlFetcher, Component, (maxFetchLimit))

ImageUrlFetcher::ImageUrlFetcher() : apiUrl(ShippedSettings("deployment.ini").Get("ProfileImageApiUrl")) {}

std::optional<std::string> ImageUrlFetcher::TryGetUrl(int64_t key) const {
    auto url = urls.find(key);
    if (url == urls.end()) return std::nullopt;
    return url->second;
}

void ImageUrlFetcher::Fetch(int64_t key, Ref<FetchAction> action) {
    if (auto url = TryGetUrl(key)) {
        action->Do(true, *url);
        // A queued request that is answered here starts no fetch whose end would resume the queue,
        // so it must continue the queue itself.
        ProcessPendingFetches();
        return;
    }
    if (!fetchHandlers.Add(key, action)) return;
    if (networkFetchCount < maxFetchLimit) {
        StartRoutine(FetchUrl(key));
        return;
    }
    // Undoes Add. Otherwise the queued request would later find its own action waiting, and would
    // never start a fetch.
    fetchHandlers.Remove(key, action->Target());
    pendingFetchs.emplace_back(key, action);
}

Routine ImageUrlFetcher::FetchUrl(int64_t key) {
    auto request = WebRequest::Get(apiUrl + "/" + std::to_string(key));
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
    ++networkFetchCount;
    YIELD(request);
    // Must precede ProcessPendingFetches, or at the limit the next request would just return to
    // the queue.
    --networkFetchCount;
    auto response = JsonUtil::Read(request->Failed() ? "" : request->response);
    auto value = JsonUtil::Get(response, "Url");
    std::string url = value.is_string() ? value.get<std::string>() : "";
    AddUrl(key, url);
    fetchHandlers.CallAndClear(key, response.contains("Url"), url);
    ProcessPendingFetches();
}

void ImageUrlFetcher::ProcessPendingFetches() {
    if (pendingFetchs.empty()) return;
    auto [key, action] = pendingFetchs.front();
    pendingFetchs.pop_front();
    Fetch(key, action);
}
