#pragma once
#include <cstdint>
#include <string>
#include <vector>

// A product in a store, as the publisher describes it.
struct ZentroProduct {
    std::string ProductId, Title, Description, PriceCurrencyCode, FormattedPrice;
    int64_t Price = 0;
};

// An earlier purchase recorded by the store.
struct RestoreProduct {
    std::string productID, transactionID;
    bool verificationResults = false;

    // Returns the products that come before the first invalid one.
    static std::vector<RestoreProduct> FromAppleRestoreMessage(const std::string& json);
    std::string GetProductID() const { return productID; }
    std::string GetTransactionID() const { return transactionID; }
    bool GetVerificationResults() const { return verificationResults; }
};
