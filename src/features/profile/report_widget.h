#pragma once
#include "engine/object/enum_type.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class SocialData;
class SystemResult;

NAMED_ENUM(ReportType, REPORT_NONE, REPORT_BASE, REPORT_PICTURE, REPORT_COMMENT)

// Reports another player's words or picture to the login hub. The game's servers aren't involved.
class ReportWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Report Widget";
    static void OpenForText(int64_t writerID, std::string words);
    static void OpenForPicture(int64_t avatarID, Ref<gfx::Image> picture); // null: the player attaches a picture

    ReportType reportType = ReportType::REPORT_NONE;
    int64_t avatarID = 0;
    std::string source; // the reported words
    Ref<gfx::Image> sourceTexture;

    void FetchData(int64_t fetchedAvatarID); // call this when the profile arrives, or if there is none
    void OnClickSubmit();
    void OnClickAttachFile();
    void OnSuccess(std::string path); // `path`: the picture that the player has chosen
    void OnError(std::string problem);

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    void FetchDataToView();
    void UpdateButtons();
    void SendReport(std::string reportData);
    void OnFailed(Ref<SystemResult> problem);
    bool HasContent() const { return !source.empty() || sourceTexture; }

    Ref<SocialData> socialData; // null while it is loading

    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
    Child<TextLabel> title{"Child/Type"}, who{"Child/Who"}, description{"Child/Desc"};
    Child<PortraitView> profile{"Child/Profile"};
    Child<GridLayout> buttons{"Child/Buttons"};
    Child<SceneObject> attach{"Child/Buttons/Attach"};
    Child<TButtonEnabler> submit{"Child/Buttons/Submit"};
};
