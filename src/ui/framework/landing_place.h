#pragma once
#include "engine/object/component.h"

// Where gains land on a screen, as a catch among the pond's best. It stands beside the screen's own component, so that who
// lets something fly there needs to know no more of the screen:
//   if (auto board = WidgetManager::Instance().Get<LandingPlace>("Pond Fishing Best Widget")) goal = board->For(size);
class LandingPlace : public Component {
public:
    virtual Ptr<SceneObject> For(int value) = 0; // what it means is said by the screen
    virtual void OnLanded() {}
};
