#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/rx/subject.h"
#include "engine/script/script_value.h"

class LockableBase;
class ScriptComponent;

enum class WidgetAction { None, Show, Active, Hide, PendingHide };
NAMED_ENUM(WidgetMoment, OnShow, OnHide, OnUpdateView, OnBeginExpand, OnEndExpand, OnBeginShrink, OnEndShrink)

// Base of every screen, popup, overlay and HUD element. WidgetManager creates them. Show and Hide take effect in the
// next frame, so the data can still be set after the call. If a hook throws, the error is logged and the widget
// continues.
class WidgetBase : public Component {
public:
    bool autoDestruct = false; // true: the widget destroys its object after hiding
    std::string ID;            // the ID that WidgetManager registered it under; empty: none
    Ptr<ScriptComponent> scriptComponent;
    void SetWidgetID(std::string widgetID) { ID = std::move(widgetID); }

    // Locked while the widget or one of its parts waits for a response. The lock outlives the widget, because closing
    // the widget doesn't cancel the request.
    //   if (requests->TryLock()) NetworkHelper::SendSkillLevelUpgrade(type)->Unlock(requests);
    const Ref<LockableBase> requests;
    static Ref<LockableBase> RequestLockOf(Ptr<SceneObject> part) { return part->GetInParents<WidgetBase>()->requests; }

    WidgetBase();

    virtual void Show();
    virtual void Hide();
    virtual void ForceHide() { ForceHide(false); }
    void ForceHide(bool active); // hides immediately; if `active`, the object stays active and isn't destroyed

    Stream<WidgetMoment> On(WidgetMoment e) const {
        return events.AsStream().Where([e](WidgetMoment x) { return x == e; });
    }
    ScriptValue CallScript(const std::string& func, const ScriptArgs& args = {});
    // Calls the script's function. Returns its result, or `otherwise` if that is null or there is no script.
    bool CheckScript(const std::string& func, bool otherwise, const ScriptArgs& args = {});

    void Update() override;
    void OnDestroy() override { events.OnCompleted(); }

protected:
    virtual void OnShow() {}
    virtual bool OnHide() { return true; } // false: the widget plays its own closing animation, then calls ForceHide
    virtual void OnUpdateView() {}         // fills the view
    virtual void DoWidgetAction();         // carries out the requested Show or Hide
    void HideAfter(float sec);             // hides the widget `sec` seconds after the latest call; 0: never
    void ReleaseID();                      // unregisters the widget; call this before its object is destroyed

    void Raise(WidgetMoment e); // notifies the listeners, then the script
    void RaiseShow() { Raise(WidgetMoment::OnShow); }
    void RaiseHide() { Raise(WidgetMoment::OnHide); }
    void RaiseUpdateView() { Raise(WidgetMoment::OnUpdateView); }

    // Calls `hook`. An exception is logged as "<step> error : <what>".
    template<class F> static void RunGuarded(const std::string& step, F hook) {
        Guard((step + " error ").c_str(), hook);
    }

private:
    WidgetAction widgetAction = WidgetAction::None;
    int hideTimerID = 0;
    Subject<WidgetMoment> events;
};
