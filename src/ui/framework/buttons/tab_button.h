#pragma once
#include "engine/ui/element.h"

// One tab of a screen, with the number of new things behind it.
class TabButton : public Component {
public:
    void Show(bool current, int unread);

private:
    Child<SceneObject> on{"On"}, off{"Off"}, badge{"Off/NewIcon"};
    Child<TextLabel> count{"Off/NewIcon/Count"};
};
