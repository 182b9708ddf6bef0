#pragma once
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"

// The construction step that an object shows. The servers don't know about it.
NAMED_ENUM(BuildingBuildState, NONE, FIRSTPLACE, CONSTRUCTSTART, COMPLETEAUTO, COMPLETECLICKED, COMPLETENOW)
using RanchBuildState = BuildingBuildState;
using FactoryBuildState = BuildingBuildState;
using FacilityBuildState = BuildingBuildState; // never COMPLETENOW

// Something that takes time to build. When the time is up, the player completes it, and the server then reports it as
// Normal.
class Construction {
public:
    DateTime BuildAt; // when the building time ends, in server time

    virtual bool IsUnfinished() const = 0; // the construction has begun, but isn't complete yet
    bool IsWaitForBuild() const;           // the building time is running
    bool IsWaitForBuildComplete() const;   // the building time has elapsed

protected:
    ~Construction() = default;
};
