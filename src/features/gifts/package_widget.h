#pragma once
#include "features/gifts/note_widget.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"

struct StorageCellData;

// A parcel: goods of one kind, with or without a few words. Each parcel costs the sender a stamp.
class PackageWidget final : public NoteWidget {
public:
    static constexpr char Id[] = "Package Widget";
    void SetReadMode(int packageNo, Ref<Orvo::PackageDetail> detail);

    void OnClickSelectItem();                     // opens the storage screen, which calls EnableView at the end
    void EnableView(Ref<StorageCellData> chosen); // null: keeps the earlier choice
    void OnClickReceive();
    void OnClickDelete() override; // asks first if goods would be lost

private:
    void OnUpdateView() override;
    void UpdateGoods();
    UILetterType Kind() const override { return UILetterType::Package; }
    int Stock() const override;
    bool CanSendOrAlert(const std::string& words) override;
    Ref<NetMessageContext> Send(std::string words) override;
    std::optional<DateTime> ExpiresAt() const override;
    Ref<NetMessageContext> Delete() override;
    bool HasUncollectedGoods() const;

    int no = 0;
    TItem goods; // what is in the parcel, or will be
    Ref<StorageCellData> selectCellData;

    Child<SceneObject> childView{"Child"}, choose{"Child/SelectButton"}, hint{"Child/SelectButton/Label"};
    Child<SceneObject> receive{"Child/ReceiveButton"}, veil{"Child/Item/Received"};
    Child<TItemView> item{"Child/Item"};
    Child<PriceView> price{"Child/OK/Stamp"};
};
