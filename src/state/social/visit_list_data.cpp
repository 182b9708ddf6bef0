/*
 * Keeps the list of recently visited players in memory and writes it to local storage as JSON
 * after each addition. Both public ways to the list call Init first, so the stored entries are
 * read before anything is shown or overwritten.
 */
#include "state/social/visit_list_data.h"
#include "foundation/text/json_util.h"
#include "protocol/avatar.h"
#include "protocol/friend.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"

// The avatar's ID is part of the key, so several avatars on one device have separate lists.
static std::string VisitListKey() { return "VisitList_" + std::to_string(DataManager::Instance().MyAvatarID); }

// The keys must match those in WriteVisit, or lists that are already stored lose these values.
static Ref<Orvo::FriendPaperItem> ReadVisit(const nlohmann::json& entry) {
    auto visit = New<Orvo::FriendPaperItem>();
    visit->AvatarId = JsonUtil::GetNumber(entry, "AvatarId");
    visit->LevelPoint = int16_t(JsonUtil::GetNumber(entry, "LevelPoint"));
    visit->Nickname = JsonUtil::GetText(entry, "Nickname");
    visit->Head = New<Orvo::AvatarHead>();
    visit->Head->HeadImageId = int32_t(JsonUtil::GetNumber(entry, "HeadId"));
    visit->Head->RemoteUrl = JsonUtil::GetText(entry, "HeadUrl");
    visit->Head->HeadImageFrameId = int32_t(JsonUtil::GetNumber(entry, "HeadImageFrameId"));
    return visit;
}

static nlohmann::ordered_json WriteVisit(const Orvo::FriendPaperItem& visit) {
    // A visit may have no head; default values are written then.
    auto head = OrNew(visit.Head);
    return {{"AvatarId", visit.AvatarId}, {"LevelPoint", visit.LevelPoint}, {"Nickname", visit.Nickname},
        {"HeadId", head->HeadImageId}, {"HeadUrl", head->RemoteUrl}, {"HeadImageFrameId", head->HeadImageFrameId}};
}

void VisitListData::Init() {
    if (visits) return;
    // Set before reading, so that unreadable data leaves an empty list and isn't parsed again.
    visits = New<List<Ref<Orvo::FriendPaperItem>>>();
    auto stored = JsonUtil::Read(DataManager::Instance().Local->GetLocal(VisitListKey()));
    if (!stored.is_array()) return;
    for (auto& entry : stored) {
        auto visit = ReadVisit(entry);
        // The list is stored newest first, so of two entries for one avatar the newer is kept.
        bool isNew = !FindBy(visits, &Orvo::FriendPaperItem::AvatarId, visit->AvatarId);
        if (visit->AvatarId != 0 && isNew) visits.push_back(visit);
    }
}

List<Ref<Orvo::FriendPaperItem>> VisitListData::listData() {
    Init();
    return visits;
}

void VisitListData::AddItemData(Ref<Orvo::FriendPaperItem> item) {
    Init();
    // A repeated visit moves to the front: adding 9 to 5, 7, 9 gives 9, 5, 7.
    RemoveFirstBy(visits, &Orvo::FriendPaperItem::AvatarId, item->AvatarId);
    visits.insert(visits.begin(), item);
    size_t limit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FriendRecentlyVisitedTownCount);
    // With a limit of 3, adding 8 to 9, 5, 7 gives 8, 9, 5, 7, and the entry at index 3, which is
    // 7, is dropped.
    if (visits.size() > limit) visits.erase(&visits[limit]);
    Save();
}

void VisitListData::Save() const {
    auto stored = nlohmann::ordered_json::array();
    for (auto& visit : visits) stored.push_back(WriteVisit(*visit));
    DataManager::Instance().Local->SetLocal(VisitListKey(), JsonUtil::Write(stored));
}
