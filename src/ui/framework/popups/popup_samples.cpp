/*
 * Registers samples that open the popups with example data, so that each can be looked at without
 * playing up to it. Most samples configure the widget in the function passed to Show. The notice
 * and survey samples instead write into the shared game state first and then call Show without a
 * setup function, so running them replaces the data that was there.
 */
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "protocol/chat.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/popups/notice2_widget.h"
#include "ui/framework/popups/notice_widget.h"
#include "ui/framework/popups/password_widget.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/popups/string_input_widget.h"
#include "ui/framework/popups/survey_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

// Shown by its name, not by a widget class.
SAMPLE("Popup Gallery") { WidgetManager::Instance().Show("Popup Gallery"); }

SAMPLE("Question Widget") {
    WidgetManager::Instance().Show<QuestionWidget>(
        [](auto question) { question->questionText = StringUtil::GetAppUIString("Question_ApplicationQuit"); });
}

SAMPLE("Question Widget: one button") {
    WidgetManager::Instance().Show<QuestionWidget>([](auto question) {
        question->questionText = StringUtil::GetUIString("alert_new_asset_updates", "12.5MB");
        // Hides Yes and No and shows OK instead.
        question->oneButtonMode = true;
    });
}

SAMPLE("System Message Widget") {
    WidgetManager::Instance().SysMessagePopup(MessageType::Info, StringUtil::GetUIString("Alert_Banned"));
}

SAMPLE("System Message Widget: question") {
    // Passes a callback for each answer, unlike the sample above. Both are empty, because nothing
    // depends on the answer here.
    WidgetManager::Instance().SysMessagePopup(
        MessageType::Warning, StringUtil::GetAppUIString("ABProgress_Confirm", "12.5MB"), /*onOkay=*/[] {},
        /*onCancel=*/[] {});
}

SAMPLE("Notice Widget") {
    // Replaces the session's current notice. This has to happen before Show, which gets no text of
    // its own.
    auto notice = DataManager::Instance().GameSession->RealTimeNotice = New<Orvo::RealTimeNotice>();
    notice->Title = New<Map<std::string, std::string>>();
    notice->Content = New<Map<std::string, std::string>>();
    notice->Title.insert_or_assign(NoticeWidget::TextKey(), StringUtil::GetUIString("Mail_Notice"));
    notice->Content.insert_or_assign(NoticeWidget::TextKey(), StringUtil::GetUIString("Alert_Maintenance_Noti", "30"));
    WidgetManager::Instance().Show<NoticeWidget>();
}

SAMPLE("Notice2 Widget") {
    WidgetManager::Instance().Show<Notice2Widget>(
        [](auto notice) { notice->SetNoticeString(StringUtil::GetUIString("Alert_Maintenance_Noti", "5")); });
}

SAMPLE("Message Widget") {
    MessageWidget::Ask(
        StringUtil::GetUIString("Mail_Notice"), StringUtil::GetAppUIString("Question_ApplicationQuit"), nullptr);
}

SAMPLE("Message Widget: notice") { MessageWidget::Tell("", StringUtil::GetUIString("Alert_StorageFull")); }

SAMPLE("String Input Widget") {
    WidgetManager::Instance().Show<StringInputWidget>([](auto popup) {
        popup->questionText = StringUtil::GetUIString("AvatarMaker_Title");
        popup->questionText2 = StringUtil::GetUIString("Alert_Filter_Words");
        // Four UTF-16 code units, so the counter starts at "4/12".
        popup->defaultText = "Anna";
        popup->maxLength = 12;
    });
}

SAMPLE("Password Widget") {
    WidgetManager::Instance().Show<PasswordWidget>([](auto popup) { popup->isLockMode = true; });
}

SAMPLE("Survey Widget") {
    // A reference to the player's own list, which is replaced here. SurveyWidget reads the list in
    // OnStart, so it is filled before Show.
    auto& surveys = DataManager::Instance().MyAvatar->SurveyList = New<List<Ref<Orvo::Survey>>>();
    // One entry of each type, because each type supplies the link for a different button.
    for (auto type : {Blueprint::SurveyType::Survey, Blueprint::SurveyType::Feedback}) {
        auto survey = New<Orvo::Survey>();
        survey->Type = type;
        // SurveyWidget skips a survey with less than a second left, so the end must lie in the
        // future.
        survey->EndAt = ServerClock->Now() + Days(1);
        survey->LinkUrl = "https://example.org/survey";
        surveys.push_back(survey);
    }
    WidgetManager::Instance().Show<SurveyWidget>();
}
