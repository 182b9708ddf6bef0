/*
 * Fills the tooltip from the session's current notice, picking the text by language and channel.
 */
#include "ui/framework/popups/notice_widget.h"
#include "core/config/game_config.h"
#include "engine/object/component_type.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/chat.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"

COMPONENT(NoticeWidget, PopupBaseTooltip)

std::string NoticeWidget::TextKey() {
    // Language "en" and channel 3 give "en_3".
    return GameConfig::GetLanguage() + "_" + std::to_string(ZentroAdapter::GetChannelId());
}

void NoticeWidget::OnUpdateView() {
    PopupBaseTooltip::OnUpdateView();
    // Starts before the check for a notice, so the popup also closes if there is none.
    HideAfter(15);
    auto& data = DataManager::Instance();
    auto notice = data.GameSession->RealTimeNotice;
    if (!notice) return;
    title->text = notice->Title[TextKey()];
    // Unlike the title, the content goes through the Blackboard, so it can contain expressions.
    info->text = data.Blackboard->GetStringFromExpr(notice->Content[TextKey()]);
}
