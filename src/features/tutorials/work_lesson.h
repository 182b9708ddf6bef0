#pragma once
#include "features/tutorials/tutorial_base.h"
#include "ui/states/target_actions/action_button_id.h"

// Base of the lessons in which the player sweeps a tool over all things that wait for it: ripe crops, hungry cows.
class WorkLesson : public TutorialBase {
protected:
    using Things = std::vector<Ptr<SceneObject>>;

    virtual Things Waiting() const = 0;            // over which the tool is to be dragged; none: the work is done
    virtual Ptr<SceneObject> Opener() const = 0;   // the thing whose tap opens the menu with the tool
    virtual Ptr<SceneObject> Tool() const = 0;     // in that menu; null while that is closed
    virtual bool HasWhatItTakes() const = 0;       // for all that wait. Otherwise the player would be led into a shop
    virtual void CallFor(Ptr<SceneObject> opener); // points at it, or opens it for him
    virtual void EndCall();
    virtual float HeightOfArrow() const { return 2; } // over the point at which one looks when the opener is tapped
    static Ptr<SceneObject> ButtonOfMenu(ActionButtonID id); // of the tapped thing; null while it is closed

    Routine DoAllWork(); // until nothing waits any more, or the player lacks something

private:
    void Guide();
    bool isCalled = false; // the player, to the opener
};
