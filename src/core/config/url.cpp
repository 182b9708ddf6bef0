/*
 * Keeps the list of addresses and steps through it when a caller asks for an alternative.
 */
#include "core/config/url.h"

void Url::SetUrls(const std::vector<std::string>& list) {
    urls.clear();
    urlIndex = 0;
    for (auto& url : list) AddUrl(url);
}

std::string Url::GetUrl() const {
    if (urls.empty()) return "";
    auto& url = urls[urlIndex];
    // If the address has only spaces and slashes, npos + 1 is 0 and the result is empty.
    return url.substr(0, url.find_last_not_of(" /") + 1);
}

void Url::SelectAlternativeUrl() {
    if (!urls.empty()) urlIndex = (urlIndex + 1) % urls.size();
    ++urlAlterCount;
}
