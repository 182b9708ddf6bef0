#pragma once
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "ui/framework/buttons/t_spinner.h"
#include "ui/framework/pictures/guild_emblem_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Lets the player design an emblem. The code that opens the screen sets `emblem` as the starting point, which is never
// modified, and gets the new emblem through `onClickOK`.
class GuildEmblemWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Emblem Widget";
    Ref<Template> swatchTemplate;
    Ref<Orvo::GuildEmblem> emblem;
    Action<Ref<Orvo::GuildEmblem>> onClickOK;

    void OnChangeForm();
    void OnChangeBadge();
    void OnChangePattern();
    void OnClickOk();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    void ChooseColor(int id);

    Child<TSpinner> formSpinner{"Child/FormPart"}, badgeSpinner{"Child/BadgePart"}, patternSpinner{"Child/PatternPart"};
    Child<GuildEmblemView> formIcon{"Child/FormPart/Icon"}, badgeIcon{"Child/BadgePart/Icon"},
        patternIcon{"Child/PatternPart/Icon"}, emblemView{"Child/Whole"};
    Child<GridLayout> colorGrid{"Child/Colors"};
};
