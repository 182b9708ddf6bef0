// The bases of the managers for each kind of thing. docs/things.md describes all the classes of a kind.
#pragma once
#include "core/game/manager_base.h"
#include "engine/object/guard.h"
#include "foundation/kv_list.h"
#include "world/objects/thing_controller.h"

// The part of ControllerRegistry that doesn't depend on the kind of thing.
class ControllerRegistryBase : public Manager {
protected:
    ControllerRegistryBase();
    virtual void ResetPhysics() = 0; // called when the player comes back outdoors

    static bool IsAreaOnScreen(int32_t townRefID);
    // Unmarks a thing that was marked to be moved to another area. Called when it has arrived or no longer exists.
    static void UnmarkForMoving(InstanceID id);
    // Loads and places a thing, and saves its position as its origin. If that fails, logs the error and returns false.
    static bool TryToShow(InstanceID id, GridPos pos, const Fn<Ref<OutdoorGridObjectController>()>& spawn);
};

// Holds the controllers of one kind of outdoor thing, in the order they were added. It keeps them while the player is
// indoors.
template<class Key, class Controller> class ControllerRegistry : public ControllerRegistryBase {
public:
    using Condition = Fn<bool(const Ref<Controller>&)>;
    KVList<Key, Ref<Controller>> Ctrls;

    void Despawn(Key key) { // does nothing if no controller has this key
        auto ctrl = Ctrls.GetOrNull(key);
        if (!ctrl) return;
        ctrl->DespawnPermanently();
        Ctrls.Remove(key);
    }
    void UnloadTown(bool /*switchTown*/) override {
        for (auto& [key, ctrl] : Ctrls) Guard("unloading a thing", [&] { ctrl->DespawnPermanently(); });
        Ctrls.Clear();
    }

    // Returns the first match, or null if there is none.
    Ref<Controller> Find(Condition condition) const {
        for (auto& [key, ctrl] : Ctrls)
            if (!condition || condition(ctrl)) return ctrl;
        return nullptr;
    }
    Ref<Controller> Find(InstanceID id) const {
        return Find([id](auto& ctrl) { return ctrl->ID() == id; });
    }

    // Use these functions only for kinds whose controllers are ThingControllers.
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

// The manager of one kind of thing that players can place. Its keys are the numbers that the server assigns. Controller
// is a ProductionController whose constructor takes only the model.
template<class Controller> class ProductionManager : public ControllerRegistry<int64_t, Controller> {
public:
    using Model = typename Controller::ModelData;
    static constexpr int64_t Placeholder = 0; // the number of the thing that the player is placing

    // Registers a controller without loading it. Reuses the placeholder, if there is one, unless the player still holds
    // it. If the number is already known, returns its existing controller.
    Ref<Controller> Spawn(Ref<Model> data) {
        int64_t no = IdOf(*data).No;
        if (auto known = no != Placeholder ? this->Ctrls.GetOrNull(no) : nullptr) return known;
        auto ctrl = this->Ctrls.GetOrNull(Placeholder);
        if (ctrl && (no == Placeholder || !ctrl->IsHeld())) {
            ctrl->SetData(data);
            if (ctrl->Loaded) ctrl->Relocate(data->GridPos); // occupies the thing's cells, now that it has a number
            ctrl->Placement.SetGridPos(data->GridPos);
            this->Ctrls.Remove(Placeholder);
        } else
            ctrl = New<Controller>(data);
        this->Ctrls.Add(no, ctrl);
        return ctrl;
    }

    // Shows a thing. Returns null if `data` is null, or if the thing is in another area of the town or can't be loaded.
    Ref<Controller> Show(Ref<Model> data) {
        if (!data || !this->IsAreaOnScreen(data->TownRefID)) return nullptr;
        InstanceID id = IdOf(*data);
        if (!this->TryToShow(id, data->GridPos, [&] { return Spawn(data); })) this->Despawn(id.No);
        return this->Ctrls.GetOrNull(id.No);
    }
    template<class Models> void ShowAll(const Models& models) { // `models`: a map such as DataManager::Farms
        for (auto& [no, data] : models) Show(data);
    }

    // Call this when a thing has moved within the current area, into it or out of it. Returns null if the thing isn't
    // shown afterwards.
    Ref<Controller> Move(Ref<Model> data) {
        int64_t no = IdOf(*data).No;
        if (!this->IsAreaOnScreen(data->TownRefID))
            this->Despawn(no);
        else if (auto ctrl = this->Ctrls.GetOrNull(no))
            ctrl->Relocate(data->GridPos, DirectionOf(*data));
        else
            this->UnmarkForMoving(IdOf(*data));
        return Show(data);
    }

    Ref<Controller> FindByRefID(int32_t refID) const {
        return this->Find([refID](auto& ctrl) { return ctrl->RefId() == refID; });
    }
};
