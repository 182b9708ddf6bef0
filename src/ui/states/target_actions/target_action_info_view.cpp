/*
 * Shows the name plate of an object, with a second line for the time left, the harvests or the
 * number of animals, and a crystal price for finishing at once. UpdateView finds the name by the
 * object's type and remembers a tree or an animal if there is progress to follow. Update then
 * refreshes the line and price from it, and OnClickCrystal sends the request to finish it. The
 * state is checked again each time, because it can change while the plate is shown.
 */
#include "ui/states/target_actions/target_action_info_view.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/craft.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "requests/production/ranch_requests.h"
#include "requests/production/tree_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/tree_data.h"
#include "state/production/wildlife_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "state/town/field_object_data.h"
#include "state/town/resident_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "world/objects/identity.h"
#include "world/pickups/flower_manager.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/trees/tree_manager.h"

COMPONENT(TargetActionInfoView, Component, (), (OnClickCrystal))

template<class R> static std::string NameOfRow(int32_t refID) { return L10N(Row<R>(refID))->ExtName; }

static std::string NameOfHouse() {
    auto& data = DataManager::Instance();
    if (data.IsInMyTown()) return StringUtil::GetUIString("FieldProp_MyHouse");
    return StringUtil::GetUIString("FieldProp_ResidentHouse", data.Resident->Nickname);
}

// Returns an empty string if there is no name to show.
static std::string NameOfThing(InstanceID id, int32_t refID) {
    auto& data = DataManager::Instance();
    // Shellfish, trees, ranches and farms are named from the current town data, which must have an
    // entry for the number. The buildings need only their row in the tables.
    switch (id.Type) {
    case IdentifierType::Shellfish: return L10N(At(data.Shellfishes, id.No)->ShellfishRef)->ExtName;
    case IdentifierType::Tree: return L10N(At(data.Trees, id.No)->TreeRef)->ExtName;
    case IdentifierType::Ranch: return L10N(At(data.Ranches, id.No)->RanchRef)->ExtName;
    case IdentifierType::Farm: {
        auto farm = At(data.Farms, id.No);
        // A planted farm is shown under the name of its crop, an empty one under its own.
        return farm->HasCrop() ? L10N(farm->CropRef)->ExtName : L10N(farm->FarmRef)->ExtName;
    }
    case IdentifierType::House: return NameOfHouse();
    case IdentifierType::SlotBuilding: return NameOfRow<Blueprint::SlotBuilding>(refID);
    case IdentifierType::Aquarium: return NameOfRow<Blueprint::Aquarium>(refID);
    case IdentifierType::Laboratory: return NameOfRow<Blueprint::Laboratory>(refID);
    case IdentifierType::Shop: return NameOfRow<Blueprint::Shop>(refID);
    case IdentifierType::BeautyShop: return NameOfRow<Blueprint::BeautyShop>(refID);
    case IdentifierType::CraftShop: return NameOfRow<Blueprint::CraftShop>(refID);
    case IdentifierType::WareHouse: return NameOfRow<Blueprint::WareHouse>(refID);
    case IdentifierType::Flower: return L10N(FlowerManager::Instance().Find(int(id.No))->Data->FlowerRef)->ExtName;
    case IdentifierType::Clover: return StringUtil::GetUIString("lemurgame_clover");
    default: return "";
    }
}

void TargetActionInfoView::UpdateView(Ptr<Identity> identity) {
    InstanceID id = identity ? identity->ID() : InstanceID::InvalidID;
    // Both must be cleared, or Update would go on writing the progress of the previous object onto
    // this plate.
    tree = nullptr;
    livestock = nullptr;
    title->text = NameOfThing(id, identity ? identity->refID : 0);
    SetActive(!title->text.empty());
    // Removes the previous object's line and price. It has to come before the ranch is handled,
    // which may write its own line.
    Show("", std::nullopt);
    if (id.Type == IdentifierType::Tree) tree = At(DataManager::Instance().Trees, id.No);
    if (id.Type == IdentifierType::Ranch) UpdateLivestockInfoView(At(DataManager::Instance().Ranches, id.No));
    // Fills in the progress at once, so that the plate doesn't first appear without it.
    Update();
}

// Adjusts the plate's height to the number of lines.
void TargetActionInfoView::Show(std::string detail, std::optional<int> crystals) {
    constexpr float TitleHeight = 56, LineHeight = 30;
    // The plate is 56 high with the title alone and 86 with a second line.
    plate->size.y = detail.empty() ? TitleHeight : TitleHeight + LineHeight;
    remainedTime->text = std::move(detail);
    // A price of 0 still shows the button, for something that is free; only a missing price hides
    // it.
    crystalView->SetActive(crystals.has_value());
    // Show runs at every update while there is progress, so the price view is only set when the
    // amount has changed.
    if (crystals && crystalView->Price() != TItem::Crystals(*crystals)) crystalView->Set(TItem::Crystals(*crystals));
}

void TargetActionInfoView::Update() {
    if (tree) UpdateTreeProgress();
    if (livestock) UpdateLivestockProgress();
}

static std::string TimeUntil(DateTime end) { return StringUtil::GetFullTimeSpanString(end - ServerClock->Now()); }

void TargetActionInfoView::UpdateTreeProgress() {
    auto ctrl = TreeManager::Instance().Ctrls.GetOrNull(tree->ID);
    // A locked tree keeps its last text and only loses the button. OnClickCrystal takes this lock
    // for its request, so the price can't be pressed again meanwhile.
    if (ctrl && ctrl->IsLocked())
        crystalView->SetActive(false);
    else if (tree->State() == TreeData::TreeState::Growing)
        Show(TimeUntil(tree->FruitAt), DataHelper::CalcCrystalOnSkipTreeProduct(tree->FruitAt));
    else if (tree->State() == TreeData::TreeState::HasFruit)
        Show(StringUtil::GetUIString("Tree_HarvestsLeft", Format("{0}/{1}", tree->RemainCount, tree->TreeRef->Life)),
            std::nullopt);
    else
        Show("", std::nullopt);
}

static Ref<LivestockController> ControllerOf(const LivestockData& animal) {
    return LivestockManager::Instance().Find(animal.RanchNo, animal.AnimalNo);
}

// A hungry animal, one whose product is waiting and one locked by a request don't count. An animal
// without a controller counts as unlocked.
static bool IsProducing(const LivestockData& animal) {
    auto ctrl = ControllerOf(animal);
    return !animal.IsHungry() && !animal.HasProduct() && !(ctrl && ctrl->IsLocked());
}

void TargetActionInfoView::UpdateLivestockInfoView(Ref<RanchData> ranch) {
    // Picks the animal that finishes first: of three with 10, 4 and 7 minutes left, the second.
    // This relies on UpdateView having cleared the member, since an old animal would take part in
    // the comparison.
    for (auto& animal : ranch->FindLivestocks([](auto animal) { return IsProducing(*animal); }))
        if (!livestock || animal->ProduceAt < livestock->ProduceAt) livestock = animal;
    // The plate then carries the animal's name instead of the ranch's. If none is producing, it
    // keeps the ranch's name and shows how full it is, such as 3 / 6.
    if (livestock)
        title->text = L10N(livestock->LivestockRef)->ExtName;
    else
        Show(Format("{0} / {1}", ranch->Livestocks.size(), ranch->RanchRef->MaxLivestockQty), std::nullopt);
}

void TargetActionInfoView::UpdateLivestockProgress() {
    // Once the animal is done or locked, the plate closes and doesn't move on to the next animal;
    // that takes another UpdateView.
    if (!IsProducing(*livestock)) {
        livestock = nullptr;
        return SetActive(false);
    }
    int freeUpTo = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FreePlayLivestockProductFinishNowLevel);
    // The level in the table is still free: with 5, a player at level 5 sees a price of 0, and one
    // at level 6 the calculated price.
    bool isFree = DataManager::Instance().MyAvatar->Level <= freeUpTo;
    Show(TimeUntil(livestock->ProduceAt),
        isFree ? 0 : DataHelper::CalcCrystalOnSkipLivestockProduct(livestock->ProduceAt));
}

void TargetActionInfoView::OnClickCrystal() {
    // Without anything to finish, the click is ignored and the object stays selected.
    if (!tree && !livestock) return;
    auto openShop = [] { Screens::ShowDiamondShopWidget(); };
    auto treeCtrl = tree ? TreeManager::Instance().Ctrls.GetOrNull(tree->ID) : nullptr;
    // The lock is tried last, so it is taken only if the request is really sent, which then gets
    // the controller to unlock. If a request already holds the lock, no second one goes out.
    if (treeCtrl && tree->State() == TreeData::TreeState::Growing && treeCtrl->TryLock())
        NetworkHelper::SendTreeFruitBearNow(tree->ID, DataHelper::CalcCrystalOnSkipTreeProduct(tree->FruitAt))
            ->Unlock(treeCtrl)
            ->OnUnderflowCrystal(openShop);
    auto animalCtrl = livestock ? ControllerOf(*livestock) : nullptr;
    // The order matters here: IsProducing is false for a locked animal, so taking the lock first
    // would make the check fail and leave the animal locked without a request.
    if (animalCtrl && IsProducing(*livestock) && animalCtrl->TryLock())
        NetworkHelper::SendLivestockProductFinishNow(
            livestock, DataHelper::CalcCrystalOnSkipLivestockProduct(livestock->ProduceAt))
            ->Unlock(animalCtrl)
            ->OnUnderflowCrystal(openShop);
    // Also reached if no request was sent, for instance because the fruit ripened just before the
    // click.
    UIManager::Instance().DeselectObject();
}
