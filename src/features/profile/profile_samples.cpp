/*
 * Registers samples that open the profile, name card and report screens on their own. Those that
 * need a profile set up the response before they open the screen, because the screen may request
 * the profile as soon as it is set up.
 */
#include "core/game/game_manager.h"
#include "engine/object/template.h"
#include "features/profile/namecard_shot_widget.h"
#include "features/profile/report_widget.h"
#include "foundation/flags.h"
#include "platform/in_game_tools.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/avatar_info.h"

static void ShowProfileOf(int64_t avatarID, Orvo::AvatarRelation relation = {}) {
    SampleThings::RespondWithProfile(relation);
    Screens::ShowAvatarInfo(avatarID);
}

SAMPLE("MySocialInfo Widget") { ShowProfileOf(DataManager::Instance().MyAvatarID); }

// Adding 1 gives an ID that can't be the player's own, so this opens the screen for other players.
SAMPLE("SocialInfo Widget") { ShowProfileOf(DataManager::Instance().MyAvatarID + 1); }

SAMPLE("SocialInfo Widget: of a friend who follows") {
    auto both = WithFlag(Orvo::AvatarRelation::Friend, Orvo::AvatarRelation::Follower, /*on=*/true);
    ShowProfileOf(DataManager::Instance().MyAvatarID + 1, both);
}

SAMPLE("Namecard Shot Widget") {
    // Created only if missing, so that running the sample again doesn't make a second set of
    // tools.
    if (!GameManager->Tools) GameManager->Tools = Instantiate(LoadTemplate("In-Game Tools"))->Get<InGameTools>();
    DataManager::Instance().MyAvatar->Nickname = "Maple";
    WidgetManager::Instance().Show<NamecardShotWidget>();
}

SAMPLE("Report Widget") {
    SampleThings::RespondWithProfile();
    ReportWidget::OpenForText(DataManager::Instance().MyAvatarID + 1, "Your farm is ugly!");
}

SAMPLE("Report Widget: a picture that is still to be attached") {
    SampleThings::RespondWithProfile();
    // Without a picture the report has no content: the attach button shows and submitting is
    // disabled.
    ReportWidget::OpenForPicture(DataManager::Instance().MyAvatarID + 1, /*picture=*/nullptr);
}
