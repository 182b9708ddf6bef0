#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

// The addresses of a service, the best one first. After a failure, the next address is tried.
class Url : public Obj {
public:
    void SetUrls(const std::vector<std::string>& list);
    void AddUrl(std::string url) {
        if (!url.empty()) urls.push_back(std::move(url));
    }
    virtual std::string GetUrl() const; // the address in use, without a trailing slash; empty: there is none
    void SelectAlternativeUrl();        // selects the next address; after the last one, the first
    int GetUrlAlterCount() const { return urlAlterCount; }

    void SetRetryDelayTimeInSec(float seconds) { retryDelayTimeInSec = seconds; }
    float GetRetryDelayTimeInSec() const { return urls.size() > 1 ? 0 : retryDelayTimeInSec; }

private:
    std::vector<std::string> urls;
    size_t urlIndex = 0;
    int urlAlterCount = 0;
    float retryDelayTimeInSec = 0;
};

// The address of the folder with updates of the game's data and the list of its files. It ends with a slash.
class BlueprintsUrl final : public Url {
public:
    std::string GetUrl() const override { return Url::GetUrl() + "/Blueprints/"; }
};
