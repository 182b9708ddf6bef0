// The objects that players have left in the area on screen. Each kind has its own manager.
#pragma once
#include "world/objects/controller_registry.h"
#include "world/pickups/daily_gift_controller.h"
#include "world/pickups/package_controller.h"
#include "world/pickups/posy_controller.h"

template<class Controller> class LeftThings : public ControllerRegistry<InstanceID, Controller> {
public:
    // Shows the object for `data`. Returns null if `data` is null or in another area, or if the object can't be shown.
    template<class Model> Ref<Controller> Show(int64_t no, Ref<Model> data) {
        if (!data || !this->IsAreaOnScreen(data->TownRefID)) return nullptr;
        InstanceID id = Controller::IdOf(no);
        if (auto known = this->Ctrls.GetOrNull(id)) return known;
        auto spawn = [&] {
            auto ctrl = New<Controller>(data);
            this->Ctrls.Add(id, ctrl);
            return ctrl;
        };
        if (!this->TryToShow(id, data->GridPos, spawn)) Remove(no);
        return this->Ctrls.GetOrNull(id);
    }
    // Updates the object to its current data, if it is in this area.
    void UpdateStatus(int64_t no) const {
        if (auto ctrl = this->Ctrls.GetOrNull(Controller::IdOf(no))) ctrl->UpdateStatus();
    }
    void ApplyParentControl() const { // call this after a change to the parental controls
        for (auto& [id, ctrl] : this->Ctrls) ctrl->ApplyParentControl();
    }
    template<class Models> void ShowAll(const Models& models) { // models: one of DataManager's maps
        for (auto& [no, data] : models) Show(no, data);
    }
    void Remove(int64_t no) { this->Despawn(Controller::IdOf(no)); }
};

class PackageManager final : public ManagerBase<PackageManager, LeftThings<PackageController>> {};
class PosyManager final : public ManagerBase<PosyManager, LeftThings<PosyController>> {};
class DailyGiftManager final : public ManagerBase<DailyGiftManager, LeftThings<DailyGiftController>> {};
