#pragma once
#include "features/gifts/note_widget.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"

struct StorageCellData;

// A parcel: some goods of one kind with a few words, which may be missing. Each costs the sender a stamp.
class PackageWidget final : public NoteWidget {
public:
    static constexpr char Id[] = "Package Widget";
    void SetReadMode(int packageNo, Ref<Orvo::PackageDetail> detail);

    void OnClickSelectItem();                     // in the storage's screen, which ends with EnableView
    void EnableView(Ref<StorageCellData> chosen); // null: the choice stays as it was
    void OnClickReceive();
    void OnClickDelete() override; // asks first, when goods would go with it

private:
    void OnUpdateView() override;
    void ShowGoods();
    UILetterType Kind() const override { return UILetterType::Package; }
    int Stock() const override;
    bool CanSend(const std::string& words) override;
    Ref<NetMessageContext> Send(std::string words) override;
    std::optional<DateTime> GoesAt() const override;
    Ref<NetMessageContext> Delete() override;
    bool IsFull() const; // nobody has taken the goods

    int no = 0;
    TItem goods; // what is in it, or will be
    Ref<StorageCellData> selectCellData;

    Child<SceneObject> childView{"Child"}, choose{"Child/SelectButton"}, hint{"Child/SelectButton/Label"};
    Child<SceneObject> receive{"Child/ReceiveButton"}, veil{"Child/Item/Received"};
    Child<TItemView> item{"Child/Item"};
    Child<PriceView> price{"Child/OK/Stamp"};
};
