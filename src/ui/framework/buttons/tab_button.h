#pragma once
#include "engine/ui/controls.h"

// One tab of a screen, with the number of new things behind it, as in the piece Tab. A TabBar keeps several in step.
class TabButton : public Component {
public:
    void SetCurrent(bool current);
    void SetText(const std::string& text); // of a PlainTab or an IconTab; the others have a text of their own
    void SetBadge(int count);              // 0: none; it is seen only while the tab is not the current one
    Ptr<PushButton> Button() const { return off; }

private:
    Child<SceneObject> on{"On"}, badge{"Off/NewIcon"};
    Child<PushButton> off{"Off"};
    Child<TextLabel> onText{"On/Label"}, offText{"Off/Label"}, count{"Off/NewIcon/Count"};
};
