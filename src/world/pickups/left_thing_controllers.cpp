// The kinds of objects that players leave in a town: what each looks like, and how long it stays.
#include "core/config/game_config.h"
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "state/data_manager.h"
#include "world/pickups/letter_manager.h"

// ---- letters

Ptr<SceneObject> LetterController::NewObject(Ptr<SceneObject> group) const {
    return ResourceHelper::CreateLetter(GameConfig::Contents::LetterRefID, "MessageA01", group);
}

MailPickupController::Status LetterController::GetStatus() const {
    // An unread letter has no end time, so UpdateStatus cancels a planned disappearance. The
    // letter gets its RemoveAt only once it has been read.
    if (Data->State == Orvo::LetterState::Unread) return {"Unread"};
    return {"Read", Data->RemoveAt};
}

void LetterController::OnGone() {
    // The data goes too, so that a later ShowAll over this map doesn't bring the letter back.
    // Remove comes last, because it may drop the last Ref to this controller.
    DataManager::Instance().Letters.erase(Data->LetterNo);
    LetterManager::Instance().Remove(Data->LetterNo);
}

Ptr<SceneObject> LetterAdvertController::NewObject(Ptr<SceneObject> group) const {
    return ResourceHelper::CreateLetter(/*refID=*/Number, "MessageA02", group);
}

// An advert has no entry in DataManager or in Ctrls, so only the manager's own field has to be
// cleared.
void LetterAdvertController::OnGone() { LetterManager::Instance().DestroyAllAds(); }

// ---- parcels

Ptr<SceneObject> PackageController::NewObject(Ptr<SceneObject> group) const {
    return ResourceHelper::CreatePackage(GameConfig::Contents::PackageRefID, "ParcelPostA01", group);
}

MailPickupController::Status PackageController::GetStatus() const {
    // An unread parcel has no end time. After that it gets RemoveAt, and its look depends on
    // whether the contents have been collected.
    if (Data->State == Orvo::PackageState::Unread) return {"m"};
    bool isEmpty = Data->ItemState == Orvo::PackageItemState::Collected;
    return {isEmpty ? "ParcelPostA03" : "ParcelPostA02", Data->RemoveAt};
}

void PackageController::OnGone() {
    DataManager::Instance().Packages.erase(Data->PackageID);
    PackageManager::Instance().Remove(Data->PackageID);
}

// ---- roses

Ptr<SceneObject> PosyController::NewObject(Ptr<SceneObject> group) const {
    constexpr const char* templates[] = {"RoseA_A01", "RoseA_A02", "RoseA_B01", "RoseA_B02"};
    constexpr int firstRow = 1000;
    // Row 1002 gives 2, and so "RoseA_B01". A row below 1000 gives a negative number, which turns
    // into a huge size_t, so the single comparison below catches both ends: 999 and 1004 both fall
    // back to the first template.
    size_t kind = size_t(Data->PosyRefID - firstRow);
    return ResourceHelper::CreatePosy(
        GameConfig::Contents::PosyRefID, templates[kind < std::size(templates) ? kind : 0], group);
}

// ---- daily gifts

Ptr<SceneObject> DailyGiftController::NewObject(Ptr<SceneObject> group) const {
    return ResourceHelper::CreateDailyGift(GameConfig::Contents::DailyGiftRefID, "DailyGiftBoxA01", group);
}

MailPickupController::Status DailyGiftController::GetStatus() const {
    bool isCollected = Data->State == Orvo::FriendGiftState::Collected;
    // The current time as the end time makes a collected gift disappear at once. This also applies
    // if it is shown again later, since its data is kept.
    return {"m", isCollected ? ServerClock->Now() : Data->WillRemoveAt};
}

void DailyGiftController::OnGone() { DailyGiftManager::Instance().Remove(Data->FriendGiftNo); }
