#pragma once
#include "engine/rx/value.h"
#include "engine/ui/element.h"

// The title of a screen, with an outline and a shadow. It shows either Text or StringID, whichever was last set to a
// non-empty value.
//   title->Text = L10N(row)->ExtName;      title->StringID = "Mail_Title";
class TWidgetTitle final : public Component {
public:
    Ptr<TextLabel> label;      // null: the first one on this object or in its children
    bool appBlueprint = false; // StringID names one of the application's own strings
    Value<std::string> StringID, Text;

    void Awake() override;
    void AfterUpdate() override;

private:
    void MakeShadow();
    void ShowString(const std::string& id);
    void ShowText(const std::string& text);

    Ptr<TextLabel> shadow;
};
