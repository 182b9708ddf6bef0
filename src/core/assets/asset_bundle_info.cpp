#include "core/assets/asset_bundle_info.h"
#include "engine/object/parse.h"
#include "foundation/string_util.h"
#include <nlohmann/json.hpp>

using nlohmann::ordered_json;

static int64_t NumberIn(const ordered_json& value) { // 12 or "12"
    std::string text = value.is_string() ? value.get<std::string>() : value.dump();
    int64_t number;
    if (!Parse(text, number)) throw std::runtime_error(text + " is no number");
    return number;
}

AssetBundleMeta ParseAssetBundleMeta(const std::string& text) {
    auto list = ordered_json::parse(text);
    AssetBundleMeta meta{list.value("Path", ""), {}};
    auto bundles = list.value("AssetBundles", ordered_json::object());
    for (auto& [name, bundle] : bundles.items())
        meta.AssetBundles.push_back(
            {name, bundle.at("hash"), NumberIn(bundle.at("size")), bundle.value("ota_hash", "")});
    return meta;
}

bool RecognizeAssetBundleTypeAndNumber(std::string_view assetBundleName, E_BUNDLE_TYPE& bundleType, int& bundleNumber) {
    auto& types = TypeOf(E_BUNDLE_TYPE());
    for (auto& type : std::span(types.values, types.count)) {
        std::string name = StringUtil::GetLowerCaseString(type.name);
        if (!assetBundleName.starts_with(name) || !assetBundleName.ends_with(".fwrs")) continue;
        auto rest = assetBundleName.substr(name.size(), assetBundleName.size() - name.size() - 5); // none, or "_3"
        bundleType = E_BUNDLE_TYPE(type.number);
        bundleNumber = -1;
        if (rest.empty() || (rest[0] == '_' && Parse(rest.substr(1), bundleNumber))) return true;
    }
    bundleType = E_BUNDLE_TYPE::Max;
    return false;
}
