#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"
#include <map>

const std::string& ProductCode(const Blueprint::Payment& row); // in the store that this build is for

// What can be bought for money, as the store tells it.
struct MarketProductData final : Obj {
    Ref<Blueprint::Payment> PaymentRef;
    std::string Price; // as the player reads it
    std::string Title, CountryCode, CurrencyCode, Amount;

    bool Set(const std::string& productID, std::string price); // false: the game's data knows no such product
    void SetProductInfo(std::string title, std::string countryCode, std::string currencyCode, std::string amount);
};

// A purchase that the store has completed, with its proof.
struct MarketPaymentInfo final : Obj {
    std::string MarketType;
    std::string TransanctionID; // the store's number of the order
    int32_t PaymentRefID = 0, SaleItemRefID = 0;
    std::string ProductID, Title, Currency, Amount;
    bool IsInAppType = false;
    std::string ReceiptData, Signature;
    std::string ZentroJson; // the publisher's own record

    Ref<Orvo::PaymentInfo> ToProtocol() const;
};

class IAPData final : public Obj {
public:
    void SetProductInfo(const std::string& productID, std::string title, std::string priceString,
        std::string countryCode, std::string currencyCode, std::string amount); // nothing happens without id or price
    Ref<MarketProductData> GetProduct(const std::string& productID) const;      // null: the store has not told it
    Ref<MarketProductData> GetProductByPaymentRefID(int32_t paymentRefID) const;
    std::string GetPriceString(int32_t paymentRefID) const;
    void AddPendingPayment(Ref<MarketPaymentInfo> paymentInfo);

    std::map<std::string, Ref<MarketPaymentInfo>> PendingPayments; // not yet told to the servers, by TransanctionID
    Value<DateTime> ProductUpdatedAt;

private:
    std::map<std::string, Ref<MarketProductData>> products;
};
