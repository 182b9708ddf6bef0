// The records of what the player gained and spent.
#include "platform/eventlog/action_log.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/factory.h"
#include "protocol/guild.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/change_deltas.h"
#include "state/data_manager.h"

namespace Analytics {
namespace {
using namespace Orvo;

MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }

EventPairs ItemSet(Key key, int32_t itemRef, int32_t delta, int32_t total) {
    return {{key, itemRef}, {Key::Delta, delta}, {Key::Total, total}};
}

// Makes a set for each item among the changes. The second argument selects the member of a change
// that holds the counts, and the last one the field with the item's number, so one function serves
// types with different field names. Gaining 3 of item 12 and then having 8 gives 12, Delta 3 and
// Total 8.
template<class Change, class Part>
std::vector<EventPairs> ItemSets(
    List<Ref<Change>> changes, Ref<Part> Change::* part, Key key, int32_t Part::* itemRef) {
    std::vector<EventPairs> sets;
    for (auto& item : ChangesOfKind(changes, part))
        sets.push_back(ItemSet(key, *item.*itemRef, item->DeltaItemCount, item->NewItemCount));
    return sets;
}

// Returns what was earned and what was spent of one currency, leaving out zeros.
std::vector<int32_t> Sums(MoneyChanges changes, void (*split)(MoneyChanges, int32_t& earned, int32_t& spent)) {
    int32_t earned = 0, spent = 0;
    split(changes, earned, spent);
    // Earned and spent stay apart, so a response with both gives two records. If 50 is earned and
    // nothing spent, only 50 remains. Two zeros leave an empty list, for which the callers' loops
    // log nothing.
    std::vector<int32_t> sums{earned, spent};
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
    // Takes all the assets, because the totals of bags and cabinets need both lists of changes.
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
    // Unlike with the currencies, a delta of zero isn't left out.
    RecordChange(Source::ExpChanged, {{Key::Delta, DataHelper::GetExpDelta(changes)}, {Key::Total, Me().Stat->Exp()}});
}

// Both records of a currency show the balance after the whole response. If a player with 100 coins
// earns 50 and spends 20, each record has the total 130.
ActionLog& ActionLog::OnMoneyChanged(MoneyChanges changes) {
    for (int32_t sum : Sums(changes, DataHelper::GetCoinDelta))
        RecordChange(Source::CoinChanged, {{Key::Delta, sum}, {Key::Total, Me().Money->Coin()}});
    for (int32_t sum : Sums(changes, DataHelper::GetCrystalDelta)) {
        RecordChange(Source::DiaChanged, {{Key::Delta, sum}, {Key::Total, Me().Money->Crystal()}});
        // Of the three currencies, only this one is also reported to the publisher's adapter.
        ZentroAdapter::TraceMoney(sum, Me().Money->Crystal(), Name(source));
    }
    for (int32_t sum : Sums(changes, DataHelper::GetHeartDelta))
        RecordChange(Source::HeartChanged, {{Key::Delta, sum}, {Key::Total, Me().Money->Heart()}});
    return *this;
}

ActionLog& ActionLog::OnBarnChanged(List<Ref<BarnChangeBase>> changes) {
    auto part = &BarnChangeBase::BarnItemChangeCount;
    for (auto& item : ChangesOfKind(changes, part)) {
        auto stuff = Row<Blueprint::Stuff>(item->BarnItemRef);
        // Only items with a row in the Stuff table and a defined rarity are traced. The record
        // after the loop isn't limited to these.
        if (stuff && stuff->Rare != Blueprint::StuffRare::Undefined)
            ZentroAdapter::TraceMaterial(Name(source), Name(stuff->Type), stuff->ID, item->DeltaItemCount);
    }
    RecordItems(Source::BarnChanged, ItemSets(changes, part, Key::StuffRef, &BarnItemChangeCount::BarnItemRef));
    return *this;
}

ActionLog& ActionLog::OnSiloChanged(List<Ref<SiloChangeBase>> changes) {
    // Uses the same key as the barn, StuffRef, so the name of the change is what tells the two
    // apart.
    RecordItems(Source::SiloChanged,
        ItemSets(changes, &SiloChangeBase::SiloItemChangeCount, Key::StuffRef, &SiloItemChangeCount::SiloItemRef));
    return *this;
}

void ActionLog::OnEquipmentChanged(const AssetArgs& assets) { // each logged total includes both bags and cabinets
    // The second argument counts the same equipment in the place that these changes don't cover.
    // With 2 now in the bag and 3 in the cabinet, the total is 5.
    auto record = [&](const auto& items, int32_t (MyAvatarData::*elsewhere)(int32_t) const) {
        Sets sets;
        for (auto& item : items) {
            int32_t total = item->NewItemCount + (Me().*elsewhere)(item->EquipmentRef);
            sets.push_back(ItemSet(Key::EquipmentRef, item->EquipmentRef, item->DeltaItemCount, total));
        }
        RecordItems(Source::EquipmentChanged, sets);
    };
    // Changes to bags are paired with the count in the cabinet, and the reverse below. Swapping
    // the two would count one place twice and miss the other. A move that changes both lists gives
    // two records with the same total.
    record(ChangesOfKind(assets.ClothBags, &ClothBagChangeBase::ClothBagChangeItemCount),
        &MyAvatarData::GetEquipmentCountInClothCabinet);
    record(ChangesOfKind(assets.ClothCabinets, &ClothCabinetChangeBase::ClothCabinetChangeItemCount),
        &MyAvatarData::GetEquipmentCountInClothBag);
}

ActionLog& ActionLog::OnTicketChanged(List<Ref<TicketChangeBase>> changes) {
    Sets sets;
    // This part names its counts DeltaCount and NewCount, so ItemSets, which reads DeltaItemCount
    // and NewItemCount, can't be used.
    for (auto& item : ChangesOfKind(changes, &TicketChangeBase::TicketItemChangeCount))
        sets.push_back(ItemSet(Key::TicketRef, item->TicketRef, item->DeltaCount, item->NewCount));
    RecordItems(Source::TicketChanged, sets);
    return *this;
}

ActionLog& ActionLog::OnSkillChanged(List<Ref<SkillChangeBase>> changes) {
    if (!changes) return *this;
    // Each change becomes a record of its own, not a set within a shared one.
    for (auto& change : changes) {
        // A change with a new level is logged only as such, even if it also has a part for
        // experience. Its record gives the new values without a delta. A change with neither part
        // logs nothing.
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
        // As with skills, the level takes precedence over a separate part for experience, but here
        // its record includes the delta too.
        if (auto level = change->GuildChangeLevel)
            RecordChange(Source::GuildLevelChanged,
                {{Key::Exp, level->NewExp}, {Key::Level, level->NewLevel}, {Key::Delta, level->DeltaExp}});
        else if (auto exp = change->GuildChangeExp)
            RecordChange(Source::GuildExpChanged, {{Key::Delta, exp->DeltaExp}, {Key::Total, exp->NewExp}});
    }
    return *this;
}
}
