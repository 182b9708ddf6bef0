#include "platform/publisher/payments/zentro_product.h"
#include "engine/app/log.h"
#include "foundation/text/json_util.h"

std::vector<RestoreProduct> RestoreProduct::FromAppleRestoreMessage(const std::string& json) {
    std::vector<RestoreProduct> products;
    try {
        for (auto& product : JsonUtil::Read(json).get<nlohmann::json::array_t>())
            products.push_back(
                {product.at("product_id"), product.at("transaction_id"), product.at("verification_results")});
    } catch (const std::exception& e) {
        Log::Error(std::string("[zensdk] Failed to parse restore products info: ") + e.what());
    }
    return products;
}
