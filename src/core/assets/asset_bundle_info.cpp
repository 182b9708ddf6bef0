/*
 * Reads the JSON lists that describe asset bundles, and the file names in them.
 * ParseAssetBundleMeta turns a list into records, keeping the order of the text, and lets
 * exceptions pass to its caller. RecognizeAssetBundleTypeAndNumber works separately on one file
 * name and reports failure by its return value.
 */
#include "core/assets/asset_bundle_info.h"
#include "core/locale/string_util.h"
#include "engine/object/parse.h"
#include "foundation/text/json_util.h"

using nlohmann::ordered_json;

// A string is unwrapped first, because dump() would keep its quotes and "12" wouldn't parse.
template<class Number> static Number NumberIn(const ordered_json& value) { // accepts both 12 and "12"
    std::string text = value.is_string() ? value.get<std::string>() : value.dump();
    Number number;
    if (!Parse(text, number)) throw std::runtime_error(text + " isn't a number");
    return number;
}

static std::vector<AssetBundleInfo> MetaRecordsToResult(const ordered_json& records) {
    std::vector<AssetBundleInfo> results;
    // A JSON zero rather than an int, so that value() returns JSON and NumberIn can still accept a
    // quoted number.
    const ordered_json zero = 0;
    for (auto& [name, record] : records.items())
        results.push_back({.assetBundleName = name,
            .hash = record.at("hash"),
            .crc = NumberIn<uint32_t>(record.at("crc")),
            .size = NumberIn<int64_t>(record.at("size")),
            .dependencyCount = NumberIn<int32_t>(record.value("deps", zero)),
            .otaHash = record.value("ota_hash", ""),
            .otaCrc = NumberIn<uint32_t>(record.value("ota_crc", zero)),
            .otaSize = NumberIn<int64_t>(record.value("ota_size", zero))});
    return results;
}

AssetBundleMeta ParseAssetBundleMeta(const std::string& text) {
    auto list = JsonUtil::ReadObject<ordered_json>(text);
    return {list.value("Path", ""), MetaRecordsToResult(list.value("AssetBundles", ordered_json::object()))};
}

bool RecognizeAssetBundleTypeAndNumber(std::string_view assetBundleName, E_BUNDLE_TYPE& bundleType, int& bundleNumber) {
    auto& types = TypeOf(E_BUNDLE_TYPE());
    for (auto& type : std::span(types.values, types.count)) {
        std::string name = StringUtil::GetLowerCaseString(type.name);
        if (!assetBundleName.starts_with(name) || !assetBundleName.ends_with(".fwrs")) continue;
        // For "furniture_3.fwrs", 16 - 9 - 5 = 2 characters remain: "_3".
        auto rest = assetBundleName.substr(name.size(), assetBundleName.size() - name.size() - 5); // empty, or "_3"
        bundleType = E_BUNDLE_TYPE(type.number);
        bundleNumber = -1;
        // Any other remainder means that this kind's name is just the beginning of a longer one,
        // so the search goes on.
        if (rest.empty() || (rest[0] == '_' && Parse(rest.substr(1), bundleNumber))) return true;
    }
    bundleType = E_BUNDLE_TYPE::Max;
    bundleNumber = -1;
    return false;
}
