#include "jobs/social/chat_jobs.h"
#include "characters/dialogs/dialog_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/text_marks.h"
#include "jobs/changes/town_notice.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/chat_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/previews/look_views.h"

namespace Jobs {
static void Hear(const auto& line, ChatType chat) {
    if (line.SenderId == DataManager::Instance().MyAvatarID) return;
    DialogManager::Instance().ChattingNormal(
        line.SenderId, line.Nickname, line.LevelPoint, line.Message, chat, ServerClock->Now());
}

static void HearMegaphone(const auto& line, Ref<Orvo::AvatarHead> head, ChatType chat) {
    DialogManager::Instance().ChattingMeagaphone(
        line.SenderId, line.Nickname, line.LevelPoint, line.Message, head, chat);
}

static void TakePictureOf(const Orvo::ChatChangeSpecialMegaphoneMessage& line) {
    auto clothes = Row<Blueprint::Equipment>(line.BodyRef);
    auto look = New<CharacterAppearenceData>();
    look->Initialize();
    look->Gender =
        clothes && clothes->Gender == Blueprint::Gender::Female ? Blueprint::Gender::Female : Blueprint::Gender::Male;
    look->SetHairColor(line.HairColorRef);
    look->SetSkinColor(line.SkinColorRef);
    for (int32_t piece : {line.HairRef, line.FaceRef, line.BodyRef, line.HeadAccRef, line.BodyAccRef})
        look->SetEquipment(piece);
    LookViews::Instance().specialMegaphoneAvatarRT = nullptr; // a notice on the screen keeps its own
    LookViews::Instance().TakeMegaphonePicture(look);
}

static void SwitchTownChat(Orvo::ChatGroupState state) {
    auto& data = DataManager::Instance();
    data.Town->ChatGroupState = state;
    bool isOn = state == Orvo::ChatGroupState::On;
    DialogManager::Instance().ChattingNormal(data.Resident->ID, data.Resident->Nickname, int16_t(data.Resident->Level),
        StringUtil::GetUIString(isOn ? "Visitor_DoChatMessage" : "Visitor_DoNotChatMessage"), ChatType::TOWN_SYSTEM,
        ServerClock->Now());
}

Routine ApplyChatChanges(TownScenePhase phase, List<Ref<Orvo::ChatChangeBase>> changes) {
    bool hearsMegaphones = phase == TownScenePhase::Loaded;
    for (auto& change : changes) {
        if (auto line = change->ChatChangeChannelMessage)
            Hear(*line, ChatType::GLOBAL);
        else if (auto line = change->ChatChangeGroupMessage)
            Hear(*line, ChatType::TOWN);
        else if (auto line = change->ChatChangeMegaphoneMessage; line && hearsMegaphones)
            HearMegaphone(*line, /*head=*/nullptr, ChatType::MEGAPHONE);
        else if (auto line = change->ChatChangeSpecialMegaphoneMessage; line && hearsMegaphones) {
            TakePictureOf(*line);
            HearMegaphone(*line, line->Head, ChatType::SPECIALMEGAPHONE);
        } else if (auto group = change->ChatChangeGroupState)
            SwitchTownChat(group->ChatGroupState);
    }
    co_return;
}

NOTICE(ChatChangeNoti) {
    JobHelper::PushTownIf(noti->ChatChangeList, ApplyChatChanges(GameManager->TownScenePhase, noti->ChatChangeList));
}

void AddOwnLine(ChatType chat, std::string typed) {
    auto me = DataManager::Instance().MyAvatar;
    DialogManager::Instance().ChattingNormal(
        me->ID, me->Nickname, int16_t(me->Level), DisarmMarks(typed), chat, ServerClock->Now());
}
}
