#pragma once
#include "core/game/manager_base.h"
#include "jobs/asset_args.h"
#include "platform/eventlog/event_keys.h"
#include <map>

enum class EventLogSource { FarmCropFinishNow = 2116 }; // TODO the other sources
namespace EventLog {
inline std::string WithData(const char* name, int64_t value) { return std::string(name) + "=" + std::to_string(value); }
}

// What the player does, for the game's analysts.
class EventLogManager final : public ManagerBase<EventLogManager> { // TODO sending it
public:
    void OnFarmAdd(Ref<EventLogArgs> args);
    void OnFarmRemove();
    void OnFarmCropAdd(Ref<EventLogArgs> args);
    void OnFarmCropAddNow(Ref<EventLogArgs> args);
    void OnFarmCropCollect(Ref<EventLogArgs> args);
    void OnFarmCropWater(int64_t residentID, Ref<EventLogArgs> args);
    void OnMailRead(Ref<EventLogArgs> args);
    void OnSocialMailRead(Ref<EventLogArgs> args);
    void OnPacketWarning(std::string warningMsg, std::string packetAck);
    void OnServerException(std::string e, std::string originatedFrom);
    void OnAvatarCreate(Blueprint::Gender gender, const Orvo::AvatarOutfit& outfit, bool random);
    void OnTownVisit(int64_t residentID);
    void OnDotNetException(const std::exception& e, std::string origin, std::string msg);
    void OnMoneyChanged(EventLogSource source, std::string data, List<Ref<Orvo::AvatarMoneyChangeBase>> changes);

    void SetSceneData(EventKeys key, std::string value) {
        sceneData[key] = std::move(value);
    } // the latest of what goes with every event
    std::map<EventKeys, std::string> sceneData;
};
