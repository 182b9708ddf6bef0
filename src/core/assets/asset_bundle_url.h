#pragma once
#include "core/config/url.h"

// The address of the folder with the bundles for this platform and version. It ends with a slash.
class AssetBundleUrl final : public Url {
public:
    AssetBundleUrl() = default;
    explicit AssetBundleUrl(std::string folder) { AddUrl(std::move(folder)); }
    std::string GetUrl() const override;
};
