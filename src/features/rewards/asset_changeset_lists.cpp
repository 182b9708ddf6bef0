// Applies the change lists of responses to the player's data and queues the changes that the HUD will show later.
#include "engine/time/local_clock.h"
#include "features/rewards/asset_changeset_manager.h"
#include "jobs/changes/storage_counts.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "protocol/interior.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/framework/items/new_clothes.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"

// ---- changing the models

void AssetChangesetManager::ApplyLevel(Changes<Orvo::AvatarLevelChangeBase> levelChanges) {
    // Changes only the real level and experience. FXLevel and FxExp stay behind until the entries
    // from EnqueueLevelFX are shown. That function needs the level from before the changes, so a
    // caller that runs it after this one must read the level first.
    auto& data = DataManager::Instance();
    auto me = data.MyAvatar;
    for (auto& change : OrEmpty(levelChanges)) {
        if (auto level = change->AvatarLevelChangeLevel) {
            me->Level = level->NewLevel;
            me->Stat->SetExp(level->NewExp);
            // If the table has no row for the new level, MaxExp keeps its previous value. ApplyFX
            // treats FxMaxExp in the same way.
            if (auto row = Row<Blueprint::UserLevel>(me->Level)) me->Stat->MaxExp = row->Exp;
            if (data.IsInMyTown() && data.Resident) data.Resident->ChangeLevelPoint(me->Level);
        } else if (auto exp = change->AvatarLevelChangeExp)
            me->Stat->SetExp(exp->NewExp);
    }
}

// Sets the new totals from the response rather than adding the differences, so applying the same
// list twice gives the same result. EnqueueMoneyFX takes the differences from the same entries.
void AssetChangesetManager::ApplyMoney(Changes<Orvo::AvatarMoneyChangeBase> moneyChanges) {
    auto money = DataManager::Instance().MyAvatar->Money;
    for (auto& change : OrEmpty(moneyChanges)) {
        if (auto coin = change->AvatarMoneyChangeCoin)
            money->SetCoin(coin->NewCoin);
        else if (auto crystal = change->AvatarMoneyChangeCrystal)
            money->SetCrystal(crystal->NewCrystal);
        else if (auto heart = change->AvatarMoneyChangeHeart)
            money->SetHeart(heart->NewHeart);
    }
}

static void RefreshStorageScreen() { RefreshScreen("Storage Widget", "UpdateStorageUpgrade"); }

void AssetChangesetManager::ApplySilo(Changes<Orvo::SiloChangeBase> silos) {
    // A null list also skips the refresh at the end, so responses that don't concern the silo
    // leave the storage screen alone.
    if (!silos) return;
    auto me = DataManager::Instance().MyAvatar;
    for (auto& change : silos) {
        if (auto item = change->SiloItemChangeCount) {
            DataHelper::ChangeSiloCount(me, item);
        } else if (auto size = change->SiloChangeCapacity) {
            // An upgrade replaces both the reference to the warehouse and its capacity. They
            // describe the same upgrade level and have to change together. Seed is the silo's
            // store, and Stuff is the barn's.
            me->Seed->SetWareHouseRef(size->SiloWareHouseRef);
            me->Seed->SetCapacity(size->SiloCapacity);
        }
    }
    // Refreshes once after the loop, so the screen sees the final counts and capacity instead of a
    // state between two entries.
    RefreshStorageScreen();
}

// The barn's counterpart of ApplySilo, with the same rules for null lists and for the refresh. It
// writes to Stuff instead of Seed.
void AssetChangesetManager::ApplyBarn(Changes<Orvo::BarnChangeBase> barns) {
    if (!barns) return;
    auto me = DataManager::Instance().MyAvatar;
    for (auto& change : barns) {
        if (auto item = change->BarnItemChangeCount) {
            DataHelper::ChangeBarnCount(me, item);
        } else if (auto size = change->BarnChangeCapacity) {
            me->Stuff->SetWareHouseRef(size->BarnWareHouseRef);
            me->Stuff->SetCapacity(size->BarnCapacity);
        }
    }
    RefreshStorageScreen();
}

void AssetChangesetManager::ApplyTicket(Changes<Orvo::TicketChangeBase> tickets) {
    // The member pointer selects the part of each entry that the loop needs, so `item` is the
    // count change itself and not the entry around it.
    for (auto& item : ChangesOfKind(tickets, &Orvo::TicketChangeBase::TicketItemChangeCount))
        DataHelper::ChangeTicketCount(DataManager::Instance().MyAvatar, item);
}

void AssetChangesetManager::ApplySpecialty(Changes<Orvo::SpecialtyChangeBase> specialties) {
    for (auto& item : ChangesOfKind(specialties, &Orvo::SpecialtyChangeBase::SpecialtyItemChangeCount))
        DataHelper::ChangeSpecialtyCount(DataManager::Instance().MyAvatar, item);
}

void AssetChangesetManager::ApplyFurniture(Changes<Orvo::FurnitureChangeBase> furnitures) {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& change : OrEmpty(furnitures)) {
        if (auto item = change->FurnitureItemChangeCount)
            DataHelper::ChangeFurnitureCount(me, item);
        else if (auto first = change->FurnitureChangeRecordAdd) {
            // This branch extends only the record of furniture and leaves the owned counts alone.
            // Those change only through the branch above.
            DataHelper::AddToRecord(
                me->FurnitureRecord, &Orvo::FurnitureRecord::FurnitureList, first->AddFurnitureList);
            me->FurnitureCollectionUpdatedAt.SetAndNotify(LocalClock::Now()); // a set may be complete now
        }
    }
}

// Follows the same pattern as ApplyFurniture, but a new record sets no timestamp, so nobody is
// notified from here.
void AssetChangesetManager::ApplyArtifact(Changes<Orvo::ArtifactChangeBase> artifacts) {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& change : OrEmpty(artifacts)) {
        if (auto item = change->ArtifactItemChangeCount)
            DataHelper::ChangeArtifactCount(me, item);
        else if (auto first = change->ArtifactChangeRecordAdd)
            DataHelper::AddToRecord(me->ArtifactRecord, &Orvo::ArtifactRecord::ArtifactList, first->AddArtifactList);
    }
}

void AssetChangesetManager::ApplyClothBag(Changes<Orvo::ClothBagChangeBase> clothBags) {
    for (auto& change : OrEmpty(clothBags)) {
        // The test looks at the count after the change, so clothes whose count drops to 0 aren't
        // marked as new.
        if (auto item = change->ClothBagChangeItemCount; item && item->NewItemCount > 0)
            NewClothes::MarkAsNew(item->EquipmentRef);
        // Runs for each entry, including those without an item count, because the helper gets the
        // whole entry and not just the part tested above.
        DataHelper::ChangeClothBag(DataManager::Instance().MyAvatar, change);
    }
}

// Same steps as ApplyClothBag, but for the cabinet. Both mark clothes through NewClothes, so a
// piece is marked by its EquipmentRef wherever it arrives.
void AssetChangesetManager::ApplyClosetCabinet(Changes<Orvo::ClothCabinetChangeBase> cabinets) {
    for (auto& change : OrEmpty(cabinets)) {
        if (auto item = change->ClothCabinetChangeItemCount; item && item->NewItemCount > 0)
            NewClothes::MarkAsNew(item->EquipmentRef);
        DataHelper::ChangeClothCabinet(DataManager::Instance().MyAvatar, change);
    }
}

// ---- filling the queue

void AssetChangesetManager::EnqueueLevelFX(
    int level, Changes<Orvo::AvatarLevelChangeBase> levelChanges, int64_t expFxID) {
    // `level` follows the entries, so each gain is stored with the level it belongs to. Starting
    // at level 5, the entries "+20", "level 6 with 10" and "+15" are queued as Exp 20 at level 5,
    // Level 6 with 10, and Exp 15 at level 6. If the real level is already 6 when they land,
    // ApplyFX skips the first, sets FxExp to 10 and then adds 15, which gives 25.
    for (auto& change : OrEmpty(levelChanges)) {
        if (auto reached = change->AvatarLevelChangeLevel) {
            level = reached->NewLevel;
            // Here the delta is the total experience within the new level, not a difference,
            // because ApplyFX assigns it.
            Enqueue({AssetChangeTypes::Level, expFxID, reached->NewExp, level});
        } else
            EnqueueExpFX(change->AvatarLevelChangeExp, level, expFxID);
    }
}

void AssetChangesetManager::EnqueueExpFX(Ref<Orvo::AvatarLevelChangeExp> exp, int level, int64_t expFxID) {
    // EnqueueLevelFX relies on this test: it passes the experience part of an entry without
    // checking whether there is one.
    if (exp) Enqueue({AssetChangeTypes::Exp, expFxID, exp->DeltaExp, level});
}

// Each currency has its own flight ID, so the coins can appear while the crystals are still
// flying. A currency whose ID is 0 is shown by the next Update.
void AssetChangesetManager::EnqueueMoneyFX(
    Changes<Orvo::AvatarMoneyChangeBase> moneyChanges, int64_t coinFxID, int64_t crystalFxID, int64_t heartFxID) {
    for (auto& change : OrEmpty(moneyChanges)) {
        if (auto coin = change->AvatarMoneyChangeCoin)
            Enqueue({AssetChangeTypes::Coin, coinFxID, coin->DeltaCoin});
        else if (auto crystal = change->AvatarMoneyChangeCrystal)
            Enqueue({AssetChangeTypes::Crystal, crystalFxID, crystal->DeltaCrystal});
        else if (auto heart = change->AvatarMoneyChangeHeart)
            Enqueue({AssetChangeTypes::Heart, heartFxID, heart->DeltaHeart});
    }
}

// Queues item counts only. A change of capacity has no displayed copy that lags behind, so
// ApplySilo deals with it completely.
void AssetChangesetManager::EnqueueSiloFX(Changes<Orvo::SiloChangeBase> silos, int64_t siloFxID) {
    for (auto& item : ChangesOfKind(silos, &Orvo::SiloChangeBase::SiloItemChangeCount))
        Enqueue({AssetChangeTypes::StorageSiloCount, siloFxID, item->DeltaItemCount});
}

void AssetChangesetManager::EnqueueBarnFX(Changes<Orvo::BarnChangeBase> barns, int64_t barnFxID) {
    for (auto& item : ChangesOfKind(barns, &Orvo::BarnChangeBase::BarnItemChangeCount))
        Enqueue({AssetChangeTypes::StorageBarnCount, barnFxID, item->DeltaItemCount});
}

// ApplyFX doesn't add this delta to anything. When the flight has landed, it only sets the
// tickets' FxChangedAt, which tells subscribers to read the tickets again.
void AssetChangesetManager::EnqueueTicketFX(Changes<Orvo::TicketChangeBase> tickets, int64_t ticketFxID) {
    for (auto& item : ChangesOfKind(tickets, &Orvo::TicketChangeBase::TicketItemChangeCount))
        Enqueue({AssetChangeTypes::TicketItemCount, ticketFxID, item->DeltaCount});
}

// As with tickets, only the time of the change is published on landing, and the delta isn't used.
void AssetChangesetManager::EnqueueSpecialtyFX(Changes<Orvo::SpecialtyChangeBase> specialties, int64_t specialtyFxID) {
    for (auto& item : ChangesOfKind(specialties, &Orvo::SpecialtyChangeBase::SpecialtyItemChangeCount))
        Enqueue({AssetChangeTypes::SpecialtyItemCount, specialtyFxID, item->DeltaItemCount});
}

// ApplyFX shows nothing for this entry, but the entry still occupies the queue. Until its flight
// has landed, Update doesn't set the displayed values to the real ones.
void AssetChangesetManager::EnqueueGuildFX(Changes<Orvo::GuildChangeBase> guilds, int64_t guildExpFxID) {
    for (auto& exp : ChangesOfKind(guilds, &Orvo::GuildChangeBase::GuildChangeExp))
        Enqueue({AssetChangeTypes::Guild, guildExpFxID, exp->DeltaExp});
}

// Behaves like EnqueueGuildFX: the entry holds its place in the queue until the flight has landed,
// and then changes no displayed value.
void AssetChangesetManager::EnqueueGuildRaceFX(Changes<Orvo::GuildRaceChangeBase> guildRaces, int64_t guildRaceFxID) {
    for (auto& score : ChangesOfKind(guildRaces, &Orvo::GuildRaceChangeBase::GuildRaceChangeScore))
        Enqueue({AssetChangeTypes::GuildRace, guildRaceFxID, score->DeltaScore});
}
