// The finished products in FactoryWidget. Each one that a finger touches flies off immediately. Once the finger is
// lifted, a single request collects them all.
#include "engine/input/input.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_touches.h"
#include "features/factory/factory_complete_slot.h"
#include "features/factory/factory_widget.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "requests/production/factory_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "ui/framework/gui_util.h"
#include "ui/states/screens/messages.h"

// Null means that no product in the list has this number. The row logic below relies on that to
// tell a gap from a product that is still there.
static Ref<Orvo::FactoryProduct> WithNumber(int64_t no, const std::vector<Ref<Orvo::FactoryProduct>>& products) {
    auto found = std::ranges::find(products, no, [](auto& product) { return product->ProductNo; });
    return found == products.end() ? nullptr : *found;
}

// When a product is collected, the others stay where they are, so that the player can tap one after another. New
// products fill the gaps.
void FactoryWidget::UpdateCompleteRow(const Products& completeList) {
    auto isThere = [&](int64_t no) { return bool(WithNumber(no, completeList)); };
    // A row of which nothing is left starts afresh, so that new products begin at its first
    // position.
    if (std::ranges::none_of(completeRow, isThere)) completeRow.clear();
    for (auto& product : completeList) {
        if (std::ranges::count(completeRow, product->ProductNo)) continue;
        // Example: the row is 7, 8, 9 and the list holds 7, 9, 12 and 13. Number 8 is gone, so 12
        // takes its place. No gap is left for 13, which goes to the end: 7, 12, 9, 13.
        auto gap = std::ranges::find_if_not(completeRow, isThere);
        if (gap == completeRow.end())
            completeRow.push_back(product->ProductNo);
        else
            *gap = product->ProductNo;
    }
}

void FactoryWidget::ResetCompleteLayout(const Products& completeList) {
    constexpr float widest = 1050;
    UpdateCompleteRow(completeList);
    auto& cells = completeGrid->object->Children();
    while (cells.size() > completeRow.size()) DestroyNow(cells.back());
    // Cells and `completeRow` are matched by index, so surplus cells are removed first and missing
    // ones are added on the way.
    for (size_t place = 0; place < completeRow.size(); ++place) {
        if (place == cells.size()) Instantiate(completeSlot, completeGrid->object)->name = std::to_string(place);
        auto product = WithNumber(completeRow[place], completeList);
        // A gap keeps its cell, only hidden, so that the indices still match.
        cells[place]->SetActive(bool(product));
        if (product) cells[place]->Get<FactoryCompleteSlot>()->UpdateView(product);
    }
    completeGrid->Reposition();
    // Only ever shrinks the row. If a cell is 150 wide, 7 products take 1050 and keep the scale 1,
    // while 10 take 1500 and get 0.7.
    float shrunk = widest / std::max(widest, completeGrid->cell.x * float(completeRow.size()));
    completeGrid->object->scale = {shrunk, shrunk, 1};
    for (auto& slot : completeGrid->object->GetAllInChildren<FactoryCompleteSlot>(/*activeOnly=*/true)) {
        int64_t no = slot->Product()->ProductNo;
        // What the sweep has collected is only requested later, so the list can still contain it.
        // Without this, a refill in the middle of a sweep would show it again.
        if (collectProducts.contains(no)) slot->SetActive(false);
        if (no == effectProductId) slot->PlayAddFx();
    }
    FitTouchBoxToProducts();
}

// Resizes the row's touch area, so that a tap between two products doesn't close the screen. Once all have been
// collected, there is no such area.
void FactoryWidget::FitTouchBoxToProducts() {
    const bool isAnyLeft = bool(completeGrid->object->GetInChildren<FactoryCompleteSlot>(/*activeOnly=*/true));
    completeGrid->Get<TouchBox>()->size.x = isAnyLeft ? completeGrid->cell.x * float(completeRow.size()) : 0;
}

Routine FactoryWidget::PlayCompleteProductsFx() {
    constexpr float pause = 0.2f;
    for (auto& slot : completeGrid->object->GetAllInChildren<FactoryCompleteSlot>(/*activeOnly=*/true)) {
        // The slots are gathered once, before the pauses, and a refill during a pause may destroy
        // some of them.
        if (slot) slot->PlayAddFx();
        YIELD(WaitForSeconds(pause));
    }
}

void FactoryWidget::UpdateCollectingSweep() {
    if (isRecipeDragging || orderChangeMode) return;
    auto finger = Input->Pointer();
    if (!finger) isSweepOver = false;
    if (finger && !isSweepOver) AddTouchedProducts(*finger);
    // While a request is pending, touched products pile up in `touchedProducts` and are collected
    // afterwards. The lifted finger has to be noticed above this line, or a sweep that ended
    // during the request would stay over.
    if (factoryData->IsLocked()) return;
    CollectTouchedProducts();
    // Comes after collecting, so that products touched last go into the same request.
    if (!finger) SendCollectedProducts();
}

void FactoryWidget::AddTouchedProducts(const Touch& finger) {
    constexpr float pixelsApart = 40; // the gap between checked points; small, so that a fast finger misses no product
    // Example: a finger that moved 100 pixels gets 1 + 2 = 3 points, about 33 pixels apart, the
    // last one at its current position. A finger at rest gets one.
    const int points = 1 + int(Length(finger.delta) / pixelsApart);
    for (int point = points - 1; point >= 0; --point) {
        auto under = UITouches->At(finger.position - finger.delta * (float(point) / float(points)));
        if (auto slot = under ? under->Get<FactoryCompleteSlot>() : nullptr)
            touchedProducts.insert(slot->Product()->ProductNo);
    }
}

void FactoryWidget::CollectTouchedProducts() {
    // The set is emptied first, so that touches left over when the barn is full are dropped
    // instead of being tried again.
    auto touched = std::exchange(touchedProducts, {});
    if (touched.empty()) return;
    for (auto& slot : completeGrid->object->GetAllInChildren<FactoryCompleteSlot>(/*activeOnly=*/true))
        if (touched.contains(slot->Product()->ProductNo) && !CollectProduct(slot)) return;
}

bool FactoryWidget::CollectProduct(Ptr<FactoryCompleteSlot> slot) {
    auto me = DataManager::Instance().MyAvatar;
    int32_t roomNeeded = slot->Count();
    // Products collected earlier in the sweep aren't in the barn yet, so their room counts too.
    // After counts of 2 and 1, a slot with 4 needs room for 7.
    for (auto [no, count] : collectProducts) roomNeeded += count;
    if (!me->Stuff->CanInsertToStorage(roomNeeded)) {
        isSweepOver = true;
        // Requests what did fit right away, without waiting for the finger to be lifted.
        SendCollectedProducts();
        Screens::StorageFullOnGUI(Blueprint::StuffType::Barn);
        return false;
    }
    if (!assetBasket) assetBasket = New<AssetBasketData>();
    collectProducts[slot->Product()->ProductNo] = slot->Count();
    AssetChangesetManager::Instance().EnqueueRewardEffectStuff(assetBasket,
        GUIUtil::UIWorldToUIScreenPoint(slot->object->WorldPosition()), Row<Blueprint::Stuff>(slot->Product()->ItemRef),
        slot->Count(), /*expMultiplier=*/1, me->GetSkillExpBoost(Blueprint::SkillType::Factory));
    // Hidden slots are skipped by the search for active ones, so a product can't be collected
    // twice in a sweep.
    slot->SetActive(false);
    FitTouchBoxToProducts();
    return true;
}

void FactoryWidget::SendCollectedProducts() {
    // If the lock isn't available, the collected products are kept, and a later update without a
    // finger tries again.
    if (collectProducts.empty() || !factoryData->TryLock()) return;
    auto numbers = New<List<int64_t>>();
    for (auto [no, count] : std::exchange(collectProducts, {})) numbers.push_back(no);
    HandleResponseTo(NetworkHelper::SendFactoryProductCollect(std::exchange(assetBasket, nullptr), factoryData, numbers)
            ->OnFailure([] { AssetChangesetManager::Instance().Flush(); }));
}
