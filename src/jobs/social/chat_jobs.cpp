/*
 * Turns chat changes from the server into lines, notices and screens, and adds the lines that the
 * player has typed. Town, global and megaphone messages go to `DialogManager`; private ones go to
 * the one-to-one chat screen, if there is one. In the town and global chats, the player's own
 * messages are skipped when they come back from the server, because `AddOwnChatLine` adds them. A
 * private chat starts with a proposal, continues with a reply that opens the chat screen, and ends
 * with a close change.
 */
#include "jobs/social/chat_jobs.h"
#include "characters/dialogs/dialog_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/text_marks.h"
#include "features/chat/one_to_one_chat_widget.h"
#include "features/chat/one_to_one_invitations.h"
#include "jobs/changes/town_notice.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "requests/social/chat_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/chat_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Jobs {
static void AddChatLineOfOther(const auto& line, ChatType chat) {
    // Without this check, the player's own line would appear twice: once from `AddOwnChatLine` and
    // once from here.
    if (IsMe(line.SenderId)) return;
    DialogManager::Instance().ChattingNormal(
        line.SenderId, line.Nickname, line.LevelPoint, line.Message, chat, ServerClock->Now());
}

// Has no check for the sender, unlike `AddChatLineOfOther`, so the player's own megaphone messages
// are shown through here as well.
static void HearMegaphone(const auto& line, Ref<Orvo::AvatarHead> head, ChatType chat) {
    DialogManager::Instance().ChattingMeagaphone(
        line.SenderId, line.Nickname, line.LevelPoint, line.Message, head, chat);
}

static void TakePictureOf(const Orvo::ChatChangeSpecialMegaphoneMessage& line) {
    auto clothes = Row<Blueprint::Equipment>(line.BodyRef);
    auto look = New<CharacterAppearenceData>();
    look->Initialize();
    // The message carries no gender that is read here, so it is taken from the body clothes.
    // Clothes that aren't in the table, or that are for any gender but female, give a male figure.
    look->Gender =
        clothes && clothes->Gender == Blueprint::Gender::Female ? Blueprint::Gender::Female : Blueprint::Gender::Male;
    look->SetHairColor(line.HairColorRef);
    look->SetSkinColor(line.SkinColorRef);
    for (int32_t piece : {line.HairRef, line.FaceRef, line.BodyRef, line.HeadAccRef, line.BodyAccRef})
        look->SetEquipment(piece);
    LookViews::Instance().specialMegaphoneAvatarRT = nullptr; // a notice that is still on the screen keeps its image
    LookViews::Instance().TakeMegaphonePicture(look);
}

// Needs the town and its resident to be loaded. The announcement appears as a chat line in the
// name of the town's owner, and any state other than `On` is announced as off.
static void SwitchTownChat(Orvo::ChatGroupState state) {
    auto& data = DataManager::Instance();
    data.Town->ChatGroupState = state;
    bool isOn = state == Orvo::ChatGroupState::On;
    DialogManager::Instance().ChattingNormal(data.Resident->ID, data.Resident->Nickname, int16_t(data.Resident->Level),
        StringUtil::GetUIString(isOn ? "Visitor_DoChatMessage" : "Visitor_DoNotChatMessage"), ChatType::TOWN_SYSTEM,
        ServerClock->Now());
}

Routine ApplyChatChanges(TownScenePhase phase, List<Ref<Orvo::ChatChangeBase>> changes) {
    // A megaphone message that came too early fails its condition below, matches no later branch
    // and is dropped, not kept until the town has loaded. The other kinds are applied in any
    // phase.
    bool hearsMegaphones = phase == TownScenePhase::Loaded;
    for (auto& change : changes) {
        if (auto line = change->ChatChangeChannelMessage)
            AddChatLineOfOther(*line, ChatType::GLOBAL);
        else if (auto line = change->ChatChangeGroupMessage)
            AddChatLineOfOther(*line, ChatType::TOWN);
        else if (auto line = change->ChatChangeMegaphoneMessage; line && hearsMegaphones)
            HearMegaphone(*line, /*head=*/nullptr, ChatType::MEGAPHONE);
        else if (auto line = change->ChatChangeSpecialMegaphoneMessage; line && hearsMegaphones) {
            // The picture is taken before the notice is shown, because `HearMegaphone` passes on
            // only the head, not the whole look.
            TakePictureOf(*line);
            HearMegaphone(*line, line->Head, ChatType::SPECIALMEGAPHONE);
        } else if (auto group = change->ChatChangeGroupState)
            SwitchTownChat(group->ChatGroupState);
    }
    co_return;
}

NOTICE(ChatChangeNoti) {
    // The phase is read now and handed to the job, because the town may have moved on to another
    // phase by the time the job runs.
    JobHelper::PushTownIf(noti->ChatChangeList, ApplyChatChanges(GameManager->TownScenePhase, noti->ChatChangeList));
}

void AddOwnChatLine(ChatType chat, std::string typed) {
    auto me = DataManager::Instance().MyAvatar;
    // The typed text is escaped so that characters which look like markup are shown as typed and
    // don't format the line.
    DialogManager::Instance().ChattingNormal(
        me->ID, me->Nickname, int16_t(me->Level), EscapeMarkup(typed), chat, ServerClock->Now());
}

// ---- between two players

static bool AcceptsPrivateChats() {
    // Both conditions must hold. The penalty limit itself already blocks: with a limit of 30, a
    // player with 29 points still gets invitations and one with 30 doesn't.
    auto me = DataManager::Instance().MyAvatar;
    return !me->IsParentControlValue(Orvo::ParentControlMode::ProtectChat) &&
           me->PenaltyPoint.Get() < BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PenaltyBadGradePoint);
}

static void ShowChatInvitation(const Orvo::OneToOneChatChangePropose& proposal) {
    // The invitation is dropped silently here: no reply goes to the proposer, whose wait isn't
    // ended by this code.
    if (DataManager::Instance().IsBlockUser(proposal.ProposerId) || !AcceptsPrivateChats()) return;
    auto& ui = UIManager::Instance();
    if (!ui.IsTutorialMode()) DialogManager::Instance().StopBubbleTalk(); // what an NPC is saying can wait
    if (!ui.IsAllowModelessPopup()) return;
    WidgetManager::Instance().Show<OneToOneNotiWidget>(
        [&](auto notice) { notice->SetSenderInfo(proposal.Nickname, proposal.ProposeExpireAt, proposal.ProposerId); });
}

// There are four outcomes. If the player is still waiting, an acceptance opens the chat and a
// refusal shows an alert and leaves the waiting screen. If not, an acceptance is answered with a
// close, and a refusal needs nothing.
static void HandleInvitationReply(const Orvo::OneToOneChatChangeProposeReply& reply) {
    auto& ui = UIManager::Instance();
    const bool accepts = reply.Type == Orvo::OneToOneChatReplyType::Accept;
    if (!ui.GetUIStateBase()->ShowsScreen(OneToOneWaitWidget::Id)) { // the player has given up waiting
        // The other player has just accepted, so without this they would be left in a chat that
        // nobody joins.
        if (accepts) NetworkHelper::SendOneToOneChatClose();
    } else if (accepts) {
        ui.ChangeToGUIView<OneToOneChatWidget>(
            GUIViewOption::Default, [partner = reply.ReplierId](auto chat) { chat->targetUserID = partner; });
    } else {
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Chat_OneToOne_Denied");
        ui.ChangeToBasicState();
    }
}

// Returns null if no private chat is open. A chat that has just opened receives lines even before it is visible.
static Ptr<OneToOneChatWidget> PrivateChat() { return WidgetManager::Instance().Get<OneToOneChatWidget>(); }

// `PrivateChat` is looked up anew for each change, because an earlier change in the same list may
// have opened or closed the chat. Messages and closes without a chat are ignored.
Routine ApplyOneToOneChatChanges(List<Ref<Orvo::OneToOneChatChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto proposal = change->OneToOneChatChangePropose)
            ShowChatInvitation(*proposal);
        else if (auto reply = change->OneToOneChatChangeProposeReply)
            HandleInvitationReply(*reply);
        else if (auto line = change->OneToOneChatChangeMessage; line && PrivateChat())
            PrivateChat()->AddNewMessage(line->NewOneToOneChatMessage);
        else if (auto end = change->OneToOneChatChangeClose; end && PrivateChat())
            PrivateChat()->CloseOneToOneChat(end->AvatarId);
    }
    co_return;
}
CHANGE_JOB(OneToOneChatChangeBase, ApplyOneToOneChatChanges)
TOWN_NOTICE(OneToOneChatChangeNoti, OneToOneChatChangeList)

void AddOwnPrivateChatLine(std::string typed) {
    auto me = DataManager::Instance().MyAvatar;
    // Builds the same kind of message that the server sends, so that `AddNewMessage` handles both.
    // The line is lost if the chat has closed in the meantime.
    auto line = New<Orvo::OneToOneChatMessage>();
    line->SenderInfo = New<Orvo::AvatarBaseInfo>();
    line->SenderInfo->AvatarID = me->ID;
    line->SenderInfo->Name = me->Nickname;
    line->SenderInfo->Head = me->Head;
    line->SendMessage = EscapeMarkup(typed);
    if (auto chat = PrivateChat()) chat->AddNewMessage(line);
}
}
