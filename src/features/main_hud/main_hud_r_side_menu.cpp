/*
 * Finds the first channel that was updated after lastChatAt, the time up to which messages count
 * as read, and marks it. The icons and `marked` are set only in Mark, so they can't disagree.
 */
#include "features/main_hud/main_hud_r_side_menu.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/chat_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include <algorithm>

COMPONENT(MainHUDRSideMenu, Component, (), (UpdateLastChatTime))

void MainHUDRSideMenu::Awake() {
    Component::Awake();
    // Messages that are already there when the HUD is created count as read.
    UpdateLastChatTime();
}

void MainHUDRSideMenu::Show() {
    chat->SetActive(BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Chat));
    if (DataManager::Instance().MyAvatar->IsParentControlValue(Orvo::ParentControlMode::ProtectChat))
        HideNewChatIcon();
    else
        UpdateNewChatIcon();
}

void MainHUDRSideMenu::UpdateLastChatTime() {
    auto& data = DataManager::Instance();
    // Takes the latest of the three: 10:00, 10:05 and 10:02 give 10:05, so no channel is newer.
    lastChatAt =
        std::max({data.TownChat->lastUpdatedAt, data.GlobalChat->lastUpdatedAt, data.GuildChat->lastUpdatedAt});
}

MainHUDRSideMenu::Channel MainHUDRSideMenu::FirstUnreadChannel() const {
    auto& data = DataManager::Instance();
    // While the town's chat group is off, its messages are passed over and another channel can be
    // marked.
    if (lastChatAt < data.TownChat->lastUpdatedAt && data.Town->ChatGroupState == Orvo::ChatGroupState::On)
        return Channel::Town;
    if (lastChatAt < data.GuildChat->lastUpdatedAt) return Channel::Guild;
    return lastChatAt < data.GlobalChat->lastUpdatedAt ? Channel::Global : Channel::None;
}

void MainHUDRSideMenu::UpdateNewChatIcon() { Mark(FirstUnreadChannel()); }

void MainHUDRSideMenu::Mark(Channel channel) {
    marked = channel;
    newTown->SetActive(channel == Channel::Town);
    newGuild->SetActive(channel == Channel::Guild);
    newGlobal->SetActive(channel == Channel::Global);
    dot->SetActive(channel != Channel::None);
}
