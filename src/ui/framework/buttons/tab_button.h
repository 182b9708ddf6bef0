#pragma once
#include "engine/ui/controls.h"

// One tab of a screen, with a badge for the number of new items. A TabBar controls several tabs. Its template is the
// Tab piece in assets/templates.
class TabButton : public Component {
public:
    void SetCurrent(bool current);
    void SetText(const std::string& text); // for a PlainTab or an IconTab; other tabs have fixed text
    void SetBadge(int count);              // 0: no badge; hidden while the tab is the current one
    Ptr<PushButton> Button() const { return off; }

private:
    Child<SceneObject> on{"On"}, badge{"Off/NewIcon"};
    Child<PushButton> off{"Off"};
    Child<TextLabel> onText{"On/Label"}, offText{"Off/Label"}, count{"Off/NewIcon/Count"};
};
