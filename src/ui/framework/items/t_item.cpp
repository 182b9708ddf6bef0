/*
 * Looks up what screens show about an item, and how many the player owns, by switching on its
 * type. The type decides which table itemRef belongs to, so an ID means nothing without it.
 * Nothing is stored in the item, so each call reads the tables or the player's data again. A type
 * without a case gets a null icon, an empty name and a count of 0. TItems gathers such items and
 * leaves out empty ones as they are added.
 */
#include "ui/framework/items/t_item.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/render/image.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/ranch.h"
#include "protocol/specialty.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"

TItem TItem::Of(TItemType type, const Orvo::RewardItem& reward) { return {type, reward.ItemRef, reward.Count}; }

TItem TItem::Of(TItemType type, const Orvo::MaterialItem& material) { return {type, material.ItemRef, material.Count}; }

// R names the table that must contain the ID. The icon function is only called for an existing
// row, so an unknown ID gives null.
template<class R> static Ref<gfx::Image> IconOfRow(int ref, Ref<gfx::Image> (*icon)(int)) {
    return Row<R>(ref) ? icon(ref) : nullptr;
}

// Returns the icon of the skin that the player has chosen for this kind of factory, otherwise of the default skin.
static Ref<gfx::Image> IconOfFactory(int ref) {
    auto skin = FactoryData::SkinOfKind(ref);
    if (!skin) skin = FindRow<Blueprint::FactorySkin>([ref](auto& row) { return row.Factory == ref && row.Default; });
    // A factory with neither a chosen nor a default skin has no icon.
    return skin ? ResourceHelper::GetFactoryIconTextureByName(skin->BundleNumber, skin->Name) : nullptr;
}

// Unlike IconOfRow, this passes on the bundle and name from the row itself, because the icon is
// found by these and not by the ID.
template<class R> static Ref<gfx::Image> IconOfProp(int ref) {
    auto row = Row<R>(ref);
    return row ? ResourceHelper::GetPropIconTextureByName(row->BundleNumber, row->Exterior) : nullptr;
}

Ref<gfx::Image> TItem::Icon() const {
    using namespace ResourceHelper;
    using enum TItemType;
    switch (type) {
    case Coin:
    case Crystal:
    case Heart:
    case Fame:
    // The colons select the function that names an enum value; without them, this would be the
    // member function Name.
    case Exp: return GetItemIconTextureByName(::Name(type));
    case Stuff: return IconOfRow<Blueprint::Stuff>(itemRef, GetStuffIconTextureById);
    case Equipment: return IconOfRow<Blueprint::Equipment>(itemRef, GetEquipmentIconTextureById);
    case Furniture: return IconOfRow<Blueprint::Furniture>(itemRef, GetFurnitureIconTextureById);
    case Ticket: return IconOfRow<Blueprint::Ticket>(itemRef, GetTicketIconTextureById);
    case Artifact: return IconOfRow<Blueprint::Artifact>(itemRef, GetFieldDecoIconTextureById);
    case Specialty: return IconOfRow<Blueprint::Specialty>(itemRef, GetSpecialtyTextureById);
    case HeadImageFrame: return IconOfRow<Blueprint::HeadImageFrame>(itemRef, GetHeadImageFrameTexture);
    case Factory: return IconOfFactory(itemRef);
    case Ranch: return IconOfProp<Blueprint::Ranch>(itemRef);
    case Farm: return IconOfProp<Blueprint::Farm>(itemRef);
    default: return nullptr;
    }
}

std::string TItem::Name() const {
    using enum TItemType;
    switch (type) {
    case Coin:
    case Crystal:
    case Heart: return StringUtil::GetUIString(::Name(type));
    case Stuff: return L10N(Row<Blueprint::Stuff>(itemRef))->ExtName;
    case Equipment: return L10N(Row<Blueprint::Equipment>(itemRef))->ExtName;
    case Furniture: return L10N(Row<Blueprint::Furniture>(itemRef))->ExtName;
    case Ticket: return L10N(Row<Blueprint::Ticket>(itemRef))->ExtName;
    case Artifact: return L10N(Row<Blueprint::Artifact>(itemRef))->ExtName;
    case Specialty: return L10N(Row<Blueprint::Specialty>(itemRef))->ExtName;
    case Factory: return L10N(Row<Blueprint::Factory>(itemRef))->ExtName;
    case Ranch: return L10N(Row<Blueprint::Ranch>(itemRef))->ExtName;
    case Farm: return L10N(Row<Blueprint::Farm>(itemRef))->ExtName;
    // Exp, Fame and HeadImageFrame end up here although they have icons, so a label for them stays
    // empty.
    default: return "";
    }
}

template<class R> static std::string GradeOfRow(int ref) {
    auto row = Row<R>(ref);
    using Grade = decltype(R::Grade);
    // The comparison relies on the order of the Grade enum. B gives "GradeB", while a lower grade
    // or a missing row gives an empty name.
    return row && row->Grade >= Grade::B ? "Grade" + ::Name(row->Grade) : "";
}

std::string TItem::GradeSprite() const {
    if (type == TItemType::Equipment) return GradeOfRow<Blueprint::Equipment>(itemRef);
    if (type == TItemType::Ticket) return GradeOfRow<Blueprint::Ticket>(itemRef);
    return "";
}

static int OwnedGoods(const MyAvatarData& me, int ref) {
    auto row = Row<Blueprint::Stuff>(ref);
    // Goods for the silo are counted in Seed and all others in Stuff, which is also searched when
    // the ID has no row.
    return (row && row->Type == Blueprint::StuffType::Silo ? me.Seed : me.Stuff)->FindItemByRefID(ref);
}

int TItem::OwnedCount() const {
    auto me = DataManager::Instance().MyAvatar;
    // Until the player's data exists, nothing is owned, so PlayerHasEnough fails for any count
    // above 0.
    if (!me) return 0;
    using enum TItemType;
    switch (type) {
    case Coin: return me->Money->Coin();
    case Crystal: return me->Money->Crystal();
    case Heart: return me->Money->Heart();
    case Stuff: return OwnedGoods(*me, itemRef);
    // Clothes can be in the bag or in the cabinet: 1 in the bag and 2 in the cabinet count as 3.
    case Equipment: return me->GetEquipmentCountInClothBag(itemRef) + me->GetEquipmentCountInClothCabinet(itemRef);
    case Furniture: return me->Furniture->FindItemByRefID(itemRef);
    case Ticket: return me->Ticket->GetCount(itemRef);
    case Artifact: return me->Artifact->GetCount(itemRef);
    case Specialty: return me->Specialty->GetCount(itemRef);
    // A cost in one of the remaining types, such as 5 Exp, can therefore never be met according to
    // PlayerHasEnough.
    default: return 0;
    }
}

TItems& TItems::Add(TItem item) {
    // Dropping counts of 0 or less lets callers add every currency of a reward without checking
    // which ones it contains.
    if (item.count > 0) push_back(item);
    return *this;
}

TItems& TItems::Add(TItemType type, Ref<Orvo::RewardItem> reward) {
    // Here the ID decides and not the count: an ID of 0 means that there is no item, but a reward
    // with a valid ID is added even if its count is 0.
    if (reward && reward->ItemRef != 0) push_back(TItem::Of(type, *reward));
    return *this;
}

TItems& TItems::Add(TItemType type, Ref<Orvo::MaterialItem> material) {
    // Materials follow the same rule as rewards, so a count of 0 is kept here too.
    if (material && material->ItemRef != 0) push_back(TItem::Of(type, *material));
    return *this;
}

TItems& TItems::Add(TItemType type, List<Ref<Orvo::RewardItem>> rewards) {
    // A null list adds nothing, and null entries in a list are skipped by the overload for a
    // single reward.
    if (rewards)
        for (auto& reward : rewards) Add(type, reward);
    return *this;
}

TItems& TItems::Add(TItemType type, List<Ref<Orvo::MaterialItem>> materials) {
    if (materials)
        for (auto& material : materials) Add(type, material);
    return *this;
}
