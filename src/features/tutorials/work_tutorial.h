#pragma once
#include "features/tutorials/tutorial_base.h"
#include "ui/states/target_actions/action_button_id.h"

// Base of the tutorials in which the player drags a tool over everything that needs it, such as ripe crops or hungry
// cows.
class WorkTutorial : public TutorialBase {
protected:
    using Things = std::vector<Ptr<SceneObject>>;

    virtual Things Waiting() const = 0;           // the objects to drag the tool over; empty: the work is done
    virtual Ptr<SceneObject> Opener() const = 0;  // a tap on it opens the menu with the tool
    virtual Ptr<SceneObject> Tool() const = 0;    // the tool's button in that menu; null while the menu is closed
    virtual bool HasEnoughForAll() const = 0;     // the player has enough goods, or enough room, for all of Waiting()
    virtual void LeadTo(Ptr<SceneObject> opener); // points at the opener, or opens its menu for the player
    virtual void StopLeading();
    // The arrow's height above the point that the camera looks at when the opener is tapped.
    virtual float HeightOfArrow() const { return 2; }
    static Ptr<SceneObject> ButtonOfMenu(ActionButtonID id); // null if the menu of the selected object is closed

    Routine LeadThroughWork(); // guides the player until Waiting() is empty or HasEnoughForAll() is false

private:
    void Guide();
    bool isLeading = false; // LeadTo has been called, but StopLeading hasn't
};
