#pragma once
#include "engine/ui/element.h"

// Keeps a title and its shadow in step, where the template has both: the children Title and Shadow.
class WidgetTitle final : public Component {
public:
    void SetLocalizedString(const std::string& stringID);
    void SetString(const std::string& stringValue);
    void Start() override;

private:
    Child<TextLabel> widgetTitle{"Title"}, shadowTitle{"Shadow"};
};
