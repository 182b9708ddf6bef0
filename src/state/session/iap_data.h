#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"
#include <map>

const std::string& ProductCode(const Blueprint::Payment& row); // the product's code in this build's store

// A product that costs real money, as reported by the store.
struct MarketProductData final : Obj {
    Ref<Blueprint::Payment> PaymentRef;
    std::string Price; // as shown to the player
    std::string Title, CountryCode, CurrencyCode, Amount;

    bool Set(const std::string& productID, std::string price); // false: the tables have no such product
    void SetProductInfo(std::string title, std::string countryCode, std::string currencyCode, std::string amount);
};

// A purchase completed by the store, with its receipt.
struct MarketPaymentInfo final : Obj {
    std::string MarketType;
    std::string TransanctionID; // the store's order number
    int32_t PaymentRefID = 0, SaleItemRefID = 0;
    std::string ProductID, Title, Currency, Amount;
    bool IsInAppType = false;
    std::string ReceiptData, Signature;
    std::string ZentroJson; // the purchase as JSON, for the publisher's log

    Ref<Orvo::PaymentInfo> ToProtocol() const;
};

class IAPData final : public Obj {
public:
    void SetProductInfo(const std::string& productID, std::string title, std::string priceString,
        std::string countryCode, std::string currencyCode, std::string amount); // does nothing without an ID or a price
    Ref<MarketProductData> GetProduct(const std::string& productID) const;      // null: the store hasn't reported it
    Ref<MarketProductData> GetProductByPaymentRefID(int32_t paymentRefID) const;
    std::string GetPriceString(int32_t paymentRefID) const;
    void AddPendingPayment(Ref<MarketPaymentInfo> paymentInfo);

    std::map<std::string, Ref<MarketPaymentInfo>> PendingPayments; // keyed by TransanctionID, until they are reported
    Value<DateTime> ProductUpdatedAt;

private:
    std::map<std::string, Ref<MarketProductData>> products;
};
