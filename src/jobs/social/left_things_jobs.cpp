/*
 * Keeps two things in step for letters, packages, posies and friend gifts: the records in
 * DataManager, and what the manager for that kind shows in the scene. The functions at the top
 * show records that are already stored, while the change jobs go through a list from the server in
 * order. For an addition or a removal, the record is changed first and the manager is told
 * afterwards. Posy notices and informs touch no record and merely announce something. The advert
 * letter has no such record either: it depends on whether an advert is ready, on the permitted
 * level and on a suitable grid cell.
 */
#include "jobs/social/left_things_jobs.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/town_bag_jobs.h"
#include "platform/in_game_tools.h"
#include "protocol/change_list.h"
#include "protocol/event.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/field_object_data.h"
#include "ui/states/screens/news_lines.h"
#include "world/cached_scene_objects.h"
#include "world/environment/sky_manager.h"
#include "world/grid/grid_system.h"
#include "world/pickups/letter_manager.h"
#include "world/scene/ground.h"

namespace Jobs {
using namespace Orvo;

void ApplyLetter() { LetterManager::Instance().ShowAll(DataManager::Instance().Letters); }
void ApplyPackage() { PackageManager::Instance().ShowAll(DataManager::Instance().Packages); }
void ApplyPosy() { PosyManager::Instance().ShowAll(DataManager::Instance().Posies); }

void ApplyFriendGift() {
    // Expiry is judged by the server's clock, and a gift whose WillRemoveAt is exactly now counts
    // as expired. Expired gifts are skipped here but stay in FriendGifts.
    for (auto& [no, gift] : DataManager::Instance().FriendGifts)
        if (gift->State == FriendGiftState::Unread && ServerClock->Now() < gift->WillRemoveAt)
            DailyGiftManager::Instance().Show(no, gift);
}

// Takes the letter out of the data as well as the scene. If the record stayed, the next
// ApplyLetter would pass it to the manager again. ApplyLetterChange uses this for removals too.
void RemoveLetter(int64_t letterNo) {
    DataManager::Instance().Letters.erase(letterNo);
    LetterManager::Instance().Remove(letterNo);
}

void RemovePackage(int64_t packageNo) {
    DataManager::Instance().Packages.erase(packageNo);
    PackageManager::Instance().Remove(packageNo);
}

Routine ApplyLetterChange(List<Ref<LetterChangeBase>> changes) {
    auto& letters = DataManager::Instance().Letters;
    for (auto& change : changes) {
        // The branches exclude one another, so one change object leads to one action at most: an
        // addition wins over a removal, and a removal over a state.
        if (auto add = change->LetterChangeAdd) {
            // The record has to be stored before Show, because the next line looks the letter up
            // by its number in the stored data instead of passing on the object from the message.
            SetLetterData({add->NewLetter});
            LetterManager::Instance().Show(add->NewLetter->LetterNo, At(letters, add->NewLetter->LetterNo));
        } else if (auto remove = change->LetterChangeRemove) {
            RemoveLetter(remove->LetterNo);
        } else if (auto state = change->LetterChangeState) {
            auto letter = At(letters, state->LetterNo);
            // A state can name a letter that isn't stored. It is skipped, and the loop goes on
            // with the next change.
            if (!letter) continue;
            letter->State = state->State;
            letter->RemoveAt = state->WillRemoveAt;
            LetterManager::Instance().UpdateStatus(state->LetterNo);
        }
    }
    co_return;
}
CHANGE_JOB(LetterChangeBase, ApplyLetterChange)
TOWN_NOTICE(LetterChangeNoti, LetterChangeList)

Routine ApplyPackageChange(List<Ref<PackageChangeBase>> changes) {
    auto& packages = DataManager::Instance().Packages;
    for (auto& change : changes) {
        if (auto add = change->PackageChangeAdd) {
            // Stored first for the same reason as a letter: Show receives the package found under
            // its number in the data.
            SetPackageData({add->NewPackage});
            PackageManager::Instance().Show(add->NewPackage->PackageNo, At(packages, add->NewPackage->PackageNo));
        } else if (auto remove = change->PackageChangeRemove) {
            RemovePackage(remove->PackageNo);
        } else if (auto state = change->PackageChangeState) {
            auto package = At(packages, state->PackageNo);
            if (!package) continue;
            package->State = state->State;
            package->RemoveAt = state->WillRemoveAt;
            PackageManager::Instance().UpdateStatus(state->PackageNo);
        } else if (auto items = change->PackageChangeItemState) {
            // This change carries the state of the contents alone, so State and RemoveAt keep
            // their values.
            if (auto package = At(packages, items->PackageNo)) package->ItemState = items->ItemState;
            PackageManager::Instance().UpdateStatus(items->PackageNo);
        }
    }
    co_return;
}
CHANGE_JOB(PackageChangeBase, ApplyPackageChange)
TOWN_NOTICE(PackageChangeNoti, PackageChangeList)

static void PlantPosy(const PosyChangeAdd& add) {
    // Unlike a new letter or package, a new posy arrives as separate fields, so the record is put
    // together here before it is stored and shown.
    auto posy = New<Posy>();
    posy->PosyNo = add.PosyNo;
    posy->PosyRef = add.PosyRef;
    posy->TownRef = add.TownRef;
    posy->Pos = add.Pos;
    SetPosyData({posy});
    PosyManager::Instance().Show(add.PosyNo, At(DataManager::Instance().Posies, add.PosyNo));
}

static void TellOfRoses(Ref<PosyChangeNotice> notice) {
    constexpr double delay = 1;
    // Whether the town is active is checked when the timer fires, not when it is set, because the
    // player may have left during the delay. The lambda holds its own reference to the notice,
    // which keeps it alive until then.
    TimerManager::Instance().RunAfter(delay, [notice] {
        if (GameManager->IsTownActive())
            Screens::LineNotiPosy(
                notice->SenderNickname, notice->ReceiverNickname, notice->TicketRef, notice->TicketCount);
    });
}

// Additions and removals change the data whether or not the town is active. The rain of roses is
// tied to the active town, and is dropped rather than postponed if the town isn't active at that
// moment.
Routine ApplyPosyChange(List<Ref<PosyChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->PosyChangeAdd)
            PlantPosy(*add);
        else if (auto remove = change->PosyChangeRemove) {
            DataManager::Instance().Posies.erase(remove->PosyNo);
            PosyManager::Instance().Remove(remove->PosyNo);
        } else if (auto notice = change->PosyChangeNotice)
            TellOfRoses(notice);
        else if (auto inform = change->PosyChangeInform; inform && GameManager->IsTownActive())
            SkyManager::Instance().ShowRoseRain(inform->TicketCount);
    }
    co_return;
}
CHANGE_JOB(PosyChangeBase, ApplyPosyChange)
TOWN_NOTICE(PosyChangeNoti, PosyChangeList)

Routine ApplyFriendGiftChanges(List<Ref<FriendGiftChangeBase>> changes) {
    auto& gifts = DataManager::Instance().FriendGifts;
    for (auto& change : changes) {
        if (auto add = change->FriendGiftChangeAdd) {
            SetFriendGiftData({add->NewFriendGift});
            int32_t no = add->NewFriendGift->FriendGiftNo;
            DailyGiftManager::Instance().Show(no, At(gifts, no));
        } else if (auto state = change->FriendGiftChangeState; state && state->State == FriendGiftState::Collected) {
            // Collected is the one state handled here. A change to another state fails the
            // condition above and leaves both the record and the scene as they were.
            if (auto gift = At(gifts, state->FriendGiftNo)) gift->State = state->State;
            DailyGiftManager::Instance().UpdateStatus(state->FriendGiftNo);
        }
    }
    co_return;
}
CHANGE_JOB(FriendGiftChangeBase, ApplyFriendGiftChanges)
TOWN_NOTICE(FriendGiftChangeNoti, FriendGiftChangeList)

// ---- the advert letter

void PlaceAdvertLetter() {
    // Gives up quietly at three points: without a ground, below the permitted level, or when the
    // search finds no cell. In those cases no letter is shown.
    auto ground = GameManager->Scene->GetGround();
    if (!ground || !BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::AdLetter)) return;
    Vec2 wanted = ground->positionForAdvertLetter;
    // The casts cut off the fraction, so a wanted position of (12.7, 8.2) is searched from (12,
    // 8). The letter goes to the cell that the search returns, which may differ from the wanted
    // one.
    if (auto cell = GridSystem::Instance().SearchLetterDroppableGrid(/*outdoor=*/true, int(wanted.x), int(wanted.y)))
        LetterManager::Instance().ShowAdvertLetter({cell->GridX(), cell->GridY()});
}

Routine ApplyAdvertChange(List<Ref<AdvertChangeBase>> changes) {
    auto adverts = DataManager::Instance().MyAvatar->LastAdverts;
    for (auto& change : ChangesOfKind(changes, &AdvertChangeBase::AdvertChangeState)) {
        auto advert = FindBy(adverts, &Advert::AdvertRef, change->AdvertRef);
        // An advert without a record gets a new one, which the lines below fill in. Setting
        // AdvertRef there matters for such a record, because it is the key that FindBy looks for.
        if (!advert) adverts.push_back(advert = New<Advert>());
        advert->AdvertRef = change->AdvertRef;
        advert->WillAdvertRewardAt = change->WillAdvertRewardAt;
    }
    // Runs after the reward times are stored, and even if the list held no state. Unlike
    // ApplyAdvertLetter, this also takes the letter away when no advert is ready.
    if (GameManager->Tools->ads->IsReadyLetterAd())
        PlaceAdvertLetter();
    else
        LetterManager::Instance().DestroyAllAds();
    co_return;
}
CHANGE_JOB(AdvertChangeBase, ApplyAdvertChange)

void ApplyAdvertLetter() {
    if (GameManager->Tools->ads->IsReadyLetterAd()) PlaceAdvertLetter();
}
}
