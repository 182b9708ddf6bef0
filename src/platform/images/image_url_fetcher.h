#pragma once
#include "engine/object/component.h"
#include "platform/images/key_handlers.h"
#include <deque>
#include <optional>

// Requests the URL of a key's image from the image service and remembers it. After a failure, later requests for
// the key succeed with an empty URL.
class ImageUrlFetcher final : public Component {
public:
    using FetchAction = GOAction<bool, std::string>; // whether the request succeeded, and the URL

    ImageUrlFetcher();
    std::string apiUrl;
    int32_t maxFetchLimit = 1; // simultaneous requests

    void Fetch(int64_t key, Ref<FetchAction> action);
    std::optional<std::string> TryGetUrl(int64_t key) const;
    void AddUrl(int64_t key, std::string url) { urls[key] = std::move(url); }
    void RemoveUrl(int64_t key) { urls.erase(key); }

private:
    Routine FetchUrl(int64_t key);
    void ProcessPendingFetches();

    int32_t networkFetchCount = 0;
    std::deque<std::pair<int64_t, Ref<FetchAction>>> pendingFetchs; // oldest first
    KeyHandlers<bool, std::string> fetchHandlers;
    std::map<int64_t, std::string> urls;
};
