#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"
#include <optional>
#include <set>
#include <string>

class Element;

// A rule for a button: if `cond` is true, `enableOnPassed` says whether the button is enabled. If there are several
// rules, the first one whose condition is true decides.
struct EnablerParam {
    std::string cond; // such as $Town.Closed; empty: always true
    bool enableOnPassed = true;
};

// Enables or disables a button, and greys out the widgets that belong to it:
//   enabler->enableButton = storage->HasRoom();
// Conditions can disable a button, but not enable one that `enableButton` disables. They are checked twice a second.
//   Go  +Button id=Shop_Open  @TButtonEnabler parameters=[$Town.Closed,0] effectTargets=./Icon
class TButtonEnabler : public Component {
public:
    Ptr<SceneObject> target; // the button; null: this object
    std::vector<Ptr<SceneObject>> effectTargets;
    bool applyToChildren = false; // also greys out the target's child buttons and the effect targets' child widgets
    bool enableButton = true;
    std::vector<EnablerParam> parameters;

    std::optional<bool> TryCanEnabled() const; // `enableOnPassed` of the first true condition; nullopt: none is true
    void UpdateButtons(bool on);
    void UpdateStyle(bool on); // shows the effect targets in colour, or greys them out
    void InitStyle(bool on) { UpdateStyle(on); }
    void Start() override;
    void Update() override;

private:
    void Apply(bool on);
    void GreyOutUnless(Ptr<SceneObject> o, bool on) const;

    std::optional<bool> isEnabled; // the value of `enableButton` in the last frame
    DateTime lastUpdateTime;
    // Buttons and their labels. This component doesn't grey them out, because they do that themselves.
    std::set<const Element*> preprocessed;
};

// Placed on the object of a TButtonEnabler, this component replaces the enabler's own conditions.
class TButtonEnablerParam : public Component {
public:
    std::vector<EnablerParam> Parameters;
};
