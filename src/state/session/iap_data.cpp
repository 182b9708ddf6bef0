/*
 * Keeps the store's products and the payments still pending. SetProductInfo accepts a product only
 * if a payment row has its code, then stores it under that code and notifies the observers of
 * ProductUpdatedAt. Lookups by payment ID go through the row to the same code, so both directions
 * rely on ProductCode.
 */
#include "state/session/iap_data.h"
#include "core/config/game_config.h"
#include "engine/time/local_clock.h"
#include "foundation/log/log_channels.h"
#include "protocol/money.h"
#include "protocol/table.h"

const std::string& ProductCode(const Blueprint::Payment& row) {
    // Every market other than Apple's uses the Google code.
    bool apple = GameConfig::Build->MarketType == Orvo::MarketType::AppleAppStore;
    return apple ? row.AppleProductCode : row.GoogleProductCode;
}

bool MarketProductData::Set(const std::string& productID, std::string price) {
    for (auto [id, row] : Table<Blueprint::Payment>())
        if (ProductCode(*row) == productID) PaymentRef = row; // if several rows have this ID, the last one wins
    Price = std::move(price);
    return bool(PaymentRef);
}

void MarketProductData::SetProductInfo(
    std::string title, std::string countryCode, std::string currencyCode, std::string amount) {
    Title = std::move(title);
    CountryCode = std::move(countryCode);
    CurrencyCode = std::move(currencyCode);
    Amount = std::move(amount);
}

Ref<Orvo::PaymentInfo> MarketPaymentInfo::ToProtocol() const {
    auto info = New<Orvo::PaymentInfo>();
    info->MarketCode = MarketType;
    info->OrderId = TransanctionID;
    info->PaymentRef = PaymentRefID;
    info->ReceiptData = ReceiptData;
    info->Signature = Signature;
    return info;
}

void IAPData::SetProductInfo(const std::string& productID, std::string title, std::string priceString,
    std::string countryCode, std::string currencyCode, std::string amount) {
    if (productID.empty() || priceString.empty()) return;
    // Logged before the moves below, which leave title and priceString without a defined content.
    LCon::Log(
        "[payment] SetProductInfo productID : {0}  title : {1}  priceString : {2}", productID, title, priceString);
    auto product = New<MarketProductData>();
    product->SetProductInfo(std::move(title), std::move(countryCode), std::move(currencyCode), std::move(amount));
    // A product without a payment row is dropped here, so an entry already stored under this ID
    // stays as it was.
    if (!product->Set(productID, std::move(priceString))) return;
    products[productID] = product;
    // Comes last, so that observers who look up the product find the new one.
    ProductUpdatedAt.SetAndNotify(LocalClock::Now());
}

Ref<MarketProductData> IAPData::GetProduct(const std::string& productID) const { return At(products, productID); }

Ref<MarketProductData> IAPData::GetProductByPaymentRefID(int32_t paymentRefID) const {
    auto payment = Row<Blueprint::Payment>(paymentRefID);
    // Null if the payment has no row, or if its product hasn't been stored yet.
    return payment ? GetProduct(ProductCode(*payment)) : nullptr;
}

std::string IAPData::GetPriceString(int32_t paymentRefID) const {
    auto product = GetProductByPaymentRefID(paymentRefID);
    return product ? product->Price : "";
}

void IAPData::AddPendingPayment(Ref<MarketPaymentInfo> paymentInfo) {
    // A transaction that is added again replaces its earlier entry, so it is never pending twice.
    PendingPayments[paymentInfo->TransanctionID] = paymentInfo;
}
