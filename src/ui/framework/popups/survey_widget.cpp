/*
 * Collects the links of the open surveys from the player's data in OnStart, and shows a button for
 * each kind of link found. Either button then returns to the basic UI state.
 */
#include "ui/framework/popups/survey_widget.h"
#include "core/game/server_clock.h"
#include "engine/app/application.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(SurveyWidget, PopupBaseType1, (), (OnClickSurvey, OnClickFeedback))

static bool IsSurveyOpen(const Orvo::Survey& survey) {
    DateTime now = ServerClock->Now();
    // Open from one second after the start to one second before the end: 10:00:00 to 11:00:00
    // gives 10:00:01 to 10:59:59.
    return now - survey.StartAt >= Seconds(1) && survey.EndAt - now >= Seconds(1);
}

void SurveyWidget::OnStart() {
    auto surveys = DataManager::Instance().MyAvatar->SurveyList;
    if (!surveys) return;
    for (auto& survey : surveys) {
        if (!IsSurveyOpen(*survey)) continue;
        // If several open entries have the same type, the last one wins.
        if (survey->Type == Blueprint::SurveyType::Survey) surveyURL = survey->LinkUrl;
        if (survey->Type == Blueprint::SurveyType::Feedback) feedbackURL = survey->LinkUrl;
    }
}

void SurveyWidget::OnUpdateView() {
    join->SetActive(!surveyURL.empty());
    feedback->SetActive(!feedbackURL.empty());
    buttons->Get<GridLayout>()->Reposition();
}

void SurveyWidget::OnClickSurvey() {
    Application::OpenURL(surveyURL);
    UIManager::Instance().ChangeToBasicState();
}

void SurveyWidget::OnClickFeedback() {
    // The button still needs a feedbackURL to be visible, even when the conversation opens instead
    // of the link.
    if (ZentroAdapter::IsHelpshiftAvailable())
        ZentroAdapter::OpenConversation();
    else
        Application::OpenURL(feedbackURL);
    UIManager::Instance().ChangeToBasicState();
}
