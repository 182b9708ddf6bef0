#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"
#include <optional>
#include <set>
#include <string>

class Element;

struct EnablerParam { // the first one whose condition holds decides
    std::string cond; // $Town.Closed; none: it always holds
    bool enableOnPassed = true;
};

// Switches a button, and greys what belongs to it:  enabler->enableButton = storage->HasRoom();
// Conditions can only take away a button that is switched on. They are looked at twice a second.
//   Go  +Button id=Shop_Open  @TButtonEnabler parameters=[$Town.Closed,0] effectTargets=./Icon
class TButtonEnabler : public Component {
public:
    Ptr<SceneObject> target; // the button; none: the own object
    std::vector<Ptr<SceneObject>> effectTargets;
    bool applyToChildren = false; // also the buttons below the target, and the widgets below the effect targets
    bool enableButton = true;
    std::vector<EnablerParam> parameters;

    std::optional<bool> TryCanEnabled() const; // none: no condition decides
    void UpdateButtons(bool on);
    void UpdateStyle(bool on); // of the effect targets
    void InitStyle(bool on) { UpdateStyle(on); }
    void Start() override;
    void Update() override;

private:
    void Apply(bool on);
    void Colour(Ptr<SceneObject> o, bool on) const;

    std::optional<bool> isEnabled; // as `enableButton` was last; nothing before the first frame
    DateTime lastUpdateTime;
    std::set<const Element*> preprocessed; // widgets that buttons and their texts colour themselves
};

// On the same object: its conditions take the place of the enabler's own.
class TButtonEnablerParam : public Component {
public:
    std::vector<EnablerParam> Parameters;
};
