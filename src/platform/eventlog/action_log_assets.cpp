// The records of what the player has gained and spent.
#include "platform/eventlog/action_log.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/guild.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/my_avatar_data.h"

namespace Analytics {
namespace {
using namespace Orvo;

MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }

template<class Change, class Part> std::vector<Ref<Part>> PartsOf(List<Ref<Change>> changes, Ref<Part> Change::*part) {
    std::vector<Ref<Part>> parts;
    if (!changes) return parts;
    for (auto& change : changes)
        if (*change.*part) parts.push_back(*change.*part);
    return parts;
}

EventPairs ItemSet(Key key, int32_t itemRef, int32_t delta, int32_t total) {
    return {{key, itemRef}, {Key::Delta, delta}, {Key::Total, total}};
}

template<class Change, class Part>
std::vector<EventPairs> ItemSets(List<Ref<Change>> changes, Ref<Part> Change::*part, Key key, int32_t Part::*itemRef) {
    std::vector<EventPairs> sets;
    for (auto& item : PartsOf(changes, part))
        sets.push_back(ItemSet(key, *item.*itemRef, item->DeltaItemCount, item->NewItemCount));
    return sets;
}

// What has been earned and what has been spent of one currency, each only when there is any.
template<class Part>
std::vector<int32_t> Sums(MoneyChanges changes, Ref<Part> AvatarMoneyChangeBase::*part, int32_t Part::*delta) {
    int64_t earned = 0, spent = 0;
    for (auto& change : PartsOf(changes, part)) (*change.*delta > 0 ? earned : spent) += *change.*delta;
    std::vector<int32_t> sums{int32_t(earned), int32_t(spent)};
    std::erase(sums, 0);
    return sums;
}
}

ActionLog& ActionLog::OnAssetChanged(Ref<AssetArgs> assets) {
    if (!assets) return *this;
    OnExpChanged(assets->Level);
    OnMoneyChanged(assets->Money);
    OnBarnChanged(assets->Barns);
    OnSiloChanged(assets->Silos);
    OnEquipmentChanged(*assets);
    RecordItems(Source::FurnitureChanged, ItemSets(assets->Furnitures, &FurnitureChangeBase::FurnitureItemChangeCount,
                                              Key::FurnitureRef, &FurnitureItemChangeCount::FurnitureRef));
    RecordItems(Source::ArtifactChanged, ItemSets(assets->Artifacts, &ArtifactChangeBase::ArtifactItemChangeCount,
                                             Key::ArtifactRef, &ArtifactItemChangeCount::ArtifactRef));
    RecordItems(Source::SpecialtyChanged, ItemSets(assets->Specialties, &SpecialtyChangeBase::SpecialtyItemChangeCount,
                                              Key::SpecialtyRef, &SpecialtyItemChangeCount::SpecialtyRef));
    OnTicketChanged(assets->Tickets);
    OnSkillChanged(assets->Skills);
    return OnGuildChanged(assets->Guilds);
}

void ActionLog::OnExpChanged(List<Ref<AvatarLevelChangeBase>> changes) {
    if (!changes) return;
    int64_t delta = 0;
    for (auto& part : PartsOf(changes, &AvatarLevelChangeBase::AvatarLevelChangeExp)) delta += part->DeltaExp;
    for (auto& part : PartsOf(changes, &AvatarLevelChangeBase::AvatarLevelChangeLevel)) delta += part->DeltaExp;
    RecordChange(Source::ExpChanged, {{Key::Delta, delta}, {Key::Total, Me().Stat->Exp()}});
}

ActionLog& ActionLog::OnMoneyChanged(MoneyChanges changes) {
    using Change = AvatarMoneyChangeBase;
    for (int32_t sum : Sums(changes, &Change::AvatarMoneyChangeCoin, &AvatarMoneyChangeCoin::DeltaCoin))
        RecordChange(Source::CoinChanged, {{Key::Delta, sum}, {Key::Total, Me().Money->Coin}});
    for (int32_t sum : Sums(changes, &Change::AvatarMoneyChangeCrystal, &AvatarMoneyChangeCrystal::DeltaCrystal)) {
        RecordChange(Source::DiaChanged, {{Key::Delta, sum}, {Key::Total, Me().Money->Crystal}});
        ZentroAdapter::TraceMoney(sum, Me().Money->Crystal, Name(source));
    }
    for (int32_t sum : Sums(changes, &Change::AvatarMoneyChangeHeart, &AvatarMoneyChangeHeart::DeltaHeart))
        RecordChange(Source::HeartChanged, {{Key::Delta, sum}, {Key::Total, Me().Money->Heart}});
    return *this;
}

ActionLog& ActionLog::OnBarnChanged(List<Ref<BarnChangeBase>> changes) {
    auto part = &BarnChangeBase::BarnItemChangeCount;
    for (auto& item : PartsOf(changes, part)) {
        auto stuff = Row<Blueprint::Stuff>(item->BarnItemRef);
        if (stuff && stuff->Rare != Blueprint::StuffRare::Undefined)
            ZentroAdapter::TraceMaterial(Name(source), Name(stuff->Type), stuff->ID, item->DeltaItemCount);
    }
    RecordItems(Source::BarnChanged, ItemSets(changes, part, Key::StuffRef, &BarnItemChangeCount::BarnItemRef));
    return *this;
}

ActionLog& ActionLog::OnSiloChanged(List<Ref<SiloChangeBase>> changes) {
    RecordItems(Source::SiloChanged,
        ItemSets(changes, &SiloChangeBase::SiloItemChangeCount, Key::StuffRef, &SiloItemChangeCount::SiloItemRef));
    return *this;
}

void ActionLog::OnEquipmentChanged(const AssetArgs& assets) { // a total counts both the bags and the cabinets
    auto record = [&](const auto& items, int32_t (MyAvatarData::*elsewhere)(int32_t) const) {
        Sets sets;
        for (auto& item : items) {
            int32_t total = item->NewItemCount + (Me().*elsewhere)(item->EquipmentRef);
            sets.push_back(ItemSet(Key::EquipmentRef, item->EquipmentRef, item->DeltaItemCount, total));
        }
        RecordItems(Source::EquipmentChanged, sets);
    };
    record(PartsOf(assets.ClothBags, &ClothBagChangeBase::ClothBagChangeItemCount),
        &MyAvatarData::GetEquipmentCountInClothCabinet);
    record(PartsOf(assets.ClothCabinets, &ClothCabinetChangeBase::ClothCabinetChangeItemCount),
        &MyAvatarData::GetEquipmentCountInClothBag);
}

ActionLog& ActionLog::OnTicketChanged(List<Ref<TicketChangeBase>> changes) {
    Sets sets;
    for (auto& item : PartsOf(changes, &TicketChangeBase::TicketItemChangeCount))
        sets.push_back(ItemSet(Key::TicketRef, item->TicketRef, item->DeltaCount, item->NewCount));
    RecordItems(Source::TicketChanged, sets);
    return *this;
}

ActionLog& ActionLog::OnSkillChanged(List<Ref<SkillChangeBase>> changes) {
    if (!changes) return *this;
    for (auto& change : changes) {
        if (auto level = change->SkillChangeLevel)
            RecordChange(Source::SkillLevelChanged,
                {{Key::Type, level->SkillType}, {Key::Exp, level->NewExp}, {Key::Level, level->NewLevel}});
        else if (auto exp = change->SkillChangeExp)
            RecordChange(Source::SkillExpChanged,
                {{Key::Type, exp->SkillType}, {Key::Delta, exp->DeltaExp}, {Key::Total, exp->NewExp}});
    }
    return *this;
}

ActionLog& ActionLog::OnGuildChanged(List<Ref<GuildChangeBase>> changes) {
    if (!changes) return *this;
    for (auto& change : changes) {
        if (auto level = change->GuildChangeLevel)
            RecordChange(Source::GuildLevelChanged,
                {{Key::Exp, level->NewExp}, {Key::Level, level->NewLevel}, {Key::Delta, level->DeltaExp}});
        else if (auto exp = change->GuildChangeExp)
            RecordChange(Source::GuildExpChanged, {{Key::Delta, exp->DeltaExp}, {Key::Total, exp->NewExp}});
    }
    return *this;
}
}
