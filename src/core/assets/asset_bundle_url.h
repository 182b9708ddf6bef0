#pragma once
#include "core/config/url.h"

// Of the folder that holds the bundles for this platform and version, with a slash at its end.
class AssetBundleUrl final : public Url {
public:
    AssetBundleUrl() = default;
    explicit AssetBundleUrl(std::string folder) { AddUrl(std::move(folder)); }
    std::string GetUrl() const override;
};
