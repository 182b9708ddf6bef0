#pragma once
#include "engine/rx/value.h"
#include "engine/ui/element.h"

// The title of a screen, outlined and with a shadow. It shows Text or StringID: what was last set, and wasn't empty.
//   title->Text = L10N(row)->ExtName;      title->StringID = "Mail_Title";
class TWidgetTitle final : public Component {
public:
    Ptr<TextLabel> label;      // none: the first one here or below
    bool appBlueprint = false; // StringID names one of the application's own texts
    Value<std::string> StringID, Text;

    void Awake() override;
    void AfterUpdate() override;

private:
    void MakeShadow();
    void ShowString(const std::string& id);
    void ShowText(const std::string& text);

    Ptr<TextLabel> shadow;
};
