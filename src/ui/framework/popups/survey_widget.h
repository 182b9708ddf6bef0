#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// Offers the survey and the feedback form that are currently open. It is the screen of a UI state.
class SurveyWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Survey Widget";

    void OnClickSurvey();
    void OnClickFeedback();

protected:
    void OnStart() override;
    void OnUpdateView() override;

private:
    Child<SceneObject> buttons{"Child/Buttons"}, join{"Child/Buttons/Join"}, feedback{"Child/Buttons/OK"};
    std::string surveyURL, feedbackURL; // links to the open survey and feedback form; empty: none is open
};
