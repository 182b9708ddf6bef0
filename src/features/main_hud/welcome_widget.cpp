/*
 * Writes the player's nickname, account ID and shard into two labels each time the widget is
 * shown.
 */
#include "features/main_hud/welcome_widget.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/connection_info.h"

COMPONENT(WelcomeWidget, WidgetBase)

void WelcomeWidget::OnShow() {
    auto me = DataManager::Instance().MyAvatar;
    greeting->text = StringUtil::GetUIString("Welcome_Greeting", me->Nickname.Get());
    // The ID is written in base 32, which takes fewer characters than decimal for a long number.
    account->text = StringUtil::GetUIString(
        "Welcome_Account", DataHelper::ChangeLongToBase32(me->ID), GameManager->Connection->ShardName);
}
