#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/rx/subject.h"
#include "engine/script/script_value.h"

class LockableBase;
class ScriptComponent;

enum class WidgetAction { None, Show, Active, Hide, PendingHide };
NAMED_ENUM(WidgetMoment, OnShow, OnHide, OnUpdateView, OnBeginExpand, OnEndExpand, OnBeginShrink, OnEndShrink)

// Base of every screen, popup, overlay and HUD piece. WidgetManager makes them. Show and Hide take effect at the next frame,
// so what the widget is to show can still be set after them. Hooks may fail: the failure is logged and the widget goes on.
class WidgetBase : public Component {
public:
    bool autoDestruct = false; // a widget that ends hidden destroys its object
    std::string ID;            // under which WidgetManager registered it
    Ptr<ScriptComponent> scriptComponent;
    void SetWidgetID(std::string widgetID) { ID = std::move(widgetID); }

    // Locked while the widget or one of its parts waits for an answer. It outlives the widget: closing one cancels no request.
    //   if (requests->TryLock()) NetworkHelper::SendSkillLevelUpgrade(type)->Unlock(requests);
    const Ref<LockableBase> requests;
    static Ref<LockableBase> RequestsOf(Ptr<SceneObject> part) { return part->GetInParents<WidgetBase>()->requests; }

    WidgetBase();

    virtual void Show();
    virtual void Hide();
    virtual void ForceHide() { ForceHide(false); }
    void ForceHide(bool active); // at once; with `active` its object stays on, and is not destroyed

    Stream<WidgetMoment> On(WidgetMoment e) const {
        return events.AsStream().Where([e](WidgetMoment x) { return x == e; });
    }
    ScriptValue CallScript(const std::string& func, const ScriptArgs& args = {});
    bool CheckScript(const std::string& func, bool otherwise, const ScriptArgs& args = {}); // whether it answers true

    void Update() override;
    void OnDestroy() override { events.OnCompleted(); }

protected:
    virtual void OnShow() {}
    virtual bool OnHide() { return true; } // false: the widget plays its own hide, then calls ForceHide
    virtual void OnUpdateView() {}         // fills the view
    virtual void DoWidgetAction();         // carries out the Show or Hide that was asked for
    void HideAfter(float sec);             // counted anew at each call; 0: never
    void ReleaseID();                      // before the widget's object is destroyed

    void Raise(WidgetMoment e); // tells first whoever listens, then the script
    void RaiseShow() { Raise(WidgetMoment::OnShow); }
    void RaiseHide() { Raise(WidgetMoment::OnHide); }
    void RaiseUpdateView() { Raise(WidgetMoment::OnUpdateView); }

    // A failure is the line "<step> error : <what>" in the log.
    template<class F> static void Guarded(const std::string& step, F hook) { Guard((step + " error ").c_str(), hook); }

private:
    WidgetAction widgetAction = WidgetAction::None;
    int hideTimerID = 0;
    Subject<WidgetMoment> events;
};
