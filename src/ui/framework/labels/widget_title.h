#pragma once
#include "engine/ui/element.h"

// Sets the text of a title and of its shadow, for templates that have both as the children Title and Shadow.
class WidgetTitle final : public Component {
public:
    void SetLocalizedString(const std::string& stringID);
    void SetString(const std::string& stringValue);
    void Start() override;

private:
    Child<TextLabel> widgetTitle{"Title"}, shadowTitle{"Shadow"};
};
