#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"
#include <optional>
#include <set>
#include <string>

class Element;

// If `cond` is true, `enableOnPassed` says whether the button is enabled. In a list, the first entry whose condition is
// true decides.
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
    bool applyToChildren = false; // also affects the target's child buttons and the effect targets' child widgets
    bool enableButton = true;
    std::vector<EnablerParam> parameters;

    std::optional<bool> TryCanEnabled() const; // what the first true condition asks for; nullopt: no condition is true
    void UpdateButtons(bool on);
    void UpdateStyle(bool on); // shows the effect targets in colour, or greys them out
    void InitStyle(bool on) { UpdateStyle(on); }
    void Start() override;
    void Update() override;

private:
    void Apply(bool on);
    void GreyOutUnless(Ptr<SceneObject> o, bool on) const;

    std::optional<bool> isEnabled; // the last `enableButton`; no value before the first frame
    DateTime lastUpdateTime;
    // These widgets aren't greyed out here, because buttons and their labels grey themselves out.
    std::set<const Element*> preprocessed;
};

// Placed on the object of a TButtonEnabler, this component replaces the enabler's own conditions.
class TButtonEnablerParam : public Component {
public:
    std::vector<EnablerParam> Parameters;
};
