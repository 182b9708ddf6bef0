// What the managers of the kinds of things share. docs/things.md shows a whole kind.
#pragma once
#include "core/game/manager_base.h"
#include "engine/object/guard.h"
#include "foundation/kv_list.h"
#include "world/objects/thing_controller.h"

// What doesn't depend on the kind.
class ControllerRegistryBase : public Manager {
protected:
    ControllerRegistryBase();
    virtual void ResetPhysics() = 0; // the player comes back out of a room

    static bool IsAreaOnScreen(int32_t townRefID);
    static void ForgetMovingMark(InstanceID id); // it has come from another area, or is gone: it is not on its way
    // Loads and places it, and takes its place for its origin. False, and a line in the log, when it can't be built.
    static bool TryToShow(InstanceID id, GridPos pos, const Fn<Ref<OutdoorGridObjectController>()>& spawn);
};

// The controllers of one kind of outdoor thing, in the order in which they came. They stay while the player is indoors.
template<class Key, class Controller> class ControllerRegistry : public ControllerRegistryBase {
public:
    using Condition = Fn<bool(const Ref<Controller>&)>;
    KVList<Key, Ref<Controller>> Ctrls;

    void Despawn(Key key) { // does nothing when there is none
        auto ctrl = Ctrls.GetOrNull(key);
        if (!ctrl) return;
        ctrl->Retire();
        Ctrls.Remove(key);
    }
    void UnloadTown(bool /*switchTown*/) override {
        for (auto& [key, ctrl] : Ctrls) Guard("unloading a thing", [&] { ctrl->Retire(); });
        Ctrls.Clear();
    }

    // The first; null when there is none.
    Ref<Controller> Find(Condition condition) const {
        for (auto& [key, ctrl] : Ctrls)
            if (!condition || condition(ctrl)) return ctrl;
        return nullptr;
    }
    Ref<Controller> Find(InstanceID id) const {
        return Find([id](auto& ctrl) { return ctrl->ID() == id; });
    }

    // For kinds whose controllers are ThingControllers.
    void ApplyLuminance(float pointLightValue, float glowValue) const {
        for (auto& [key, ctrl] : Ctrls) ctrl->ApplyLuminance(pointLightValue, glowValue);
    }
    void EnsureModelLoaded() const {
        for (auto& [key, ctrl] : Ctrls) ctrl->EnsureModelLoaded();
    }

protected:
    void ResetPhysics() override {
        for (auto& [key, ctrl] : Ctrls) Guard("reloading a thing", [&] { ctrl->ResetPhysics(); });
    }
};

// Of a kind that the player places, by the server's numbers. Its Controller is a ProductionController that is made of a
// model alone.
template<class Controller> class ProductionManager : public ControllerRegistry<int64_t, Controller> {
public:
    using Model = typename Controller::ModelData;
    static constexpr int64_t Placeholder = 0; // the number of the one that the player is placing

    // Registers a controller, which is not loaded yet. The placeholder, if there is one, becomes it, unless the player
    // still holds it. A number that is known already keeps its controller.
    Ref<Controller> Spawn(Ref<Model> data) {
        int64_t no = IdOf(*data).No;
        if (auto known = no != Placeholder ? this->Ctrls.GetOrNull(no) : nullptr) return known;
        auto ctrl = this->Ctrls.GetOrNull(Placeholder);
        if (ctrl && (no == Placeholder || !ctrl->IsHeld())) {
            ctrl->SetData(data);
            if (ctrl->Loaded) ctrl->Relocate(data->GridPos); // takes its cells, now that it has a number
            ctrl->Placement.SetGridPos(data->GridPos);
            this->Ctrls.Remove(Placeholder);
        } else
            ctrl = New<Controller>(data);
        this->Ctrls.Add(no, ctrl);
        return ctrl;
    }

    // Brings a thing on screen. Null for no model, for one of another area of the town, and for one that can't be built.
    Ref<Controller> Show(Ref<Model> data) {
        if (!data || !this->IsAreaOnScreen(data->TownRefID)) return nullptr;
        InstanceID id = IdOf(*data);
        if (!this->TryToShow(id, data->GridPos, [&] { return Spawn(data); })) this->Despawn(id.No);
        return this->Ctrls.GetOrNull(id.No);
    }
    template<class Models> void ShowAll(const Models& models) { // of DataManager
        for (auto& [no, data] : models) Show(data);
    }

    // Follows a model that has moved: within the area, into it or out of it. Null when it is not on screen afterwards.
    Ref<Controller> Move(Ref<Model> data) {
        int64_t no = IdOf(*data).No;
        if (!this->IsAreaOnScreen(data->TownRefID))
            this->Despawn(no);
        else if (auto ctrl = this->Ctrls.GetOrNull(no))
            ctrl->Relocate(data->GridPos, DirectionOf(*data));
        else
            this->ForgetMovingMark(IdOf(*data));
        return Show(data);
    }

    Ref<Controller> FindByRefID(int32_t refID) const {
        return this->Find([refID](auto& ctrl) { return ctrl->RefId() == refID; });
    }
};
