#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Changes the grade of a member, hands the guild over to them, or kicks them out.
class GuildMemberGradeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Member Grade Widget";
    Ref<Orvo::GuildMember> member;

    static void AskToKick(Ref<Orvo::GuildMember> member);
    void CloseIfNotAllowed(); // closes the screen if the player can no longer change this member's grade

    void OnValueChange();
    void OnClickOK();
    void OnClickKick();

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    void SetToggle(Orvo::GuildMemberGrade grade);
    Orvo::GuildMemberGrade SelectedGrade() const;

    Child<PortraitView> portrait{"Child/User"};
    Child<TextLabel> userName{"Child/Name"}, userGrade{"Child/Grade"};
    Child<SceneObject> grades{"Child/Grades"};
    Child<TButtonEnabler> okButton{"Child/OK"};
};
