#pragma once
#include "engine/object/component.h"

// The place on a screen that rewards fly to, such as the list of the pond's best catches. It is on the same object as
// the screen's own component, so that the flying reward doesn't need to know about that class:
//   if (auto board = WidgetManager::Instance().Get<LandingPlace>("Pond Fishing Best Widget"))
//       goal = board->PlaceFor(size);
class LandingPlace : public Component {
public:
    virtual Ptr<SceneObject> PlaceFor(int value) = 0; // each screen defines what `value` means
    virtual void OnRewardLanded() {}
};
