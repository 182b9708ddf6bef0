/*
 * Loads the preview of the guild with guildID and lets the player apply to join it. OnUpdateView
 * empties the screen and asks for the preview; the join button stays off until OnPreviewResponse
 * has stored the answer and CanJoin agrees. Both requests use the lock of `requests`, which the
 * wait panel follows. If the guild no longer exists, it is taken out of the search results and the
 * screen closes.
 */
#include "features/guild/guild_info_widget.h"
#include "core/jobs/job_helper.h"
#include "engine/object/component_type.h"
#include "features/guild/guild_list_view.h"
#include "features/guild/guild_widget.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/list_search.h"
#include "protocol/record.h"
#include "requests/guild/guild_requests.h"
#include "requests/warning_jobs.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(GuildInfoWidget, PopupBaseType1, (), (OnClickJoin))

void GuildInfoWidget::OnSetupView() {
    auto state = UIManager::Instance().GetUIStateBase();
    // The backscreen is left out when the current UI state shows this screen itself.
    if (!state || !state->ShowsScreen(Id)) UseBackscreen();
    waitPanel->Bind(requests->Lock.AsStream());
    facts->HideEmptyHintDuring(requests);
}

void GuildInfoWidget::OnUpdateView() {
    guildInfo = nullptr;
    facts->Clear();
    joinButton->enableButton = false;
    requests->TryLock(); // may still be locked by the request for the previous guild
    NetworkHelper::SendGuildPreview(guildID)->Unlock(requests)->Then(
        object, [SELF](Ref<Orvo::GuildPreviewAck> ack) { OnPreviewResponse(ack); });
}

void GuildInfoWidget::OnPreviewResponse(Ref<Orvo::GuildPreviewAck> ack) {
    // The answer may arrive after the player has closed the screen.
    if (!IsExpanded()) return;
    if (ack->Result == Orvo::GuildResult::GuildNotExist) return OnGuildNotFound();
    if (ack->Result != Orvo::GuildResult::Success) return JobHelper::Push(Jobs::WarningMessage(ResultName(*ack), ack));
    // Success without a preview is handled like a missing guild, so guildInfo isn't null below.
    if (!ack->Preview) return OnGuildNotFound();
    guildInfo = ack->Preview;
    facts->Show(guildInfo);
    joinButton->enableButton = CanJoin();
}

void GuildInfoWidget::OnGuildNotFound() {
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_GuildSearchFail");
    if (auto& known = GuildData::Mine()->SearchedGuilds) {
        // `known` is a reference, so this changes the stored results, and the guild won't come
        // back at the next refresh.
        erase_if(known, [id = guildID](auto& guild) { return guild->GuildId == id; });
        WidgetManager::Instance().TryWith<GuildWidget>([&](auto hub) { hub->ListView()->SetSearchedGuilds(known); });
    }
    OnClickClose();
}

bool GuildInfoWidget::CanJoin() const {
    // Whoever is listed but hasn't joined counts as pending: of 32 entries with 30 joined, 2 are
    // pending. Applications and members have separate limits.
    int joined = CountJoined(guildInfo->MemberList), pending = int(Count(guildInfo->MemberList)) - joined;
    return BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Guild) &&
           !GuildData::Mine()->HasGuild() &&
           pending < GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildMemberJoinPendingMax) &&
           joined < MaxMembersOfGuild(guildInfo->GuildLv) &&
           DataManager::Instance().MyAvatar->Level >= guildInfo->JoinLevel;
}

void GuildInfoWidget::OnClickJoin() {
    // TryLock must stay the last test: if a later one returned, the lock would remain held with no
    // request to release it.
    if (!IsExpanded() || !guildInfo || GuildWidget::AlertIfTooEarlyToJoin() || !requests->TryLock()) return;
    NetworkHelper::SendGuildJoin(guildInfo->GuildId)->Unlock(requests)->Then(object, [SELF] { OnClickClose(); });
}
