#include "features/profile/my_guild_info_widget.h"
#include "features/profile/report_widget.h"
#include "protocol/avatar.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/states/manager/ui_manager.h"

static void AnswerWithProfile() {
    Sample::Answer<Orvo::AvatarPreviewReq>([](auto&) {
        auto ack = New<Orvo::AvatarPreviewAck>();
        auto preview = ack->Preview = New<Orvo::AvatarPreview>();
        preview->Nickname = "Maple";
        preview->LevelPoint = 12;
        preview->FameRef = 2;
        preview->Greeting = "Take a plum from the tree by the pond, and do feed the fish!";
        preview->TownId = 1;
        preview->Outfit = DataManager::Instance().MyAvatar->Appearence->GetAvatarOutfit();
        return ack;
    });
}

static void ShowProfileOf(int64_t avatarID) {
    AnswerWithProfile();
    UIManager::Instance().ShowAvatarInfo(avatarID);
}

SAMPLE("MySocialInfo Widget") { ShowProfileOf(DataManager::Instance().MyAvatarID); }

SAMPLE("SocialInfo Widget") { ShowProfileOf(DataManager::Instance().MyAvatarID + 1); }

SAMPLE("MyGuildInfo Widget") { UIManager::Instance().ChangeToGUIView<MyGuildInfoWidget>(GUIViewOption::Default); }

SAMPLE("Report Widget") {
    AnswerWithProfile();
    ReportWidget::ReportWords(DataManager::Instance().MyAvatarID + 1, "Your farm is ugly!");
}

SAMPLE("Report Widget: a picture that is still to be attached") {
    AnswerWithProfile();
    ReportWidget::ReportPicture(DataManager::Instance().MyAvatarID + 1, /*picture=*/nullptr);
}
