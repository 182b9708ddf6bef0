#pragma once
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"

// Which step of its building a thing is to show. The servers know nothing of it.
NAMED_ENUM(BuildingBuildState, NONE, FIRSTPLACE, CONSTRUCTSTART, COMPLETEAUTO, COMPLETECLICKED, COMPLETENOW)
using RanchBuildState = BuildingBuildState;
using FactoryBuildState = BuildingBuildState;
using FacilityBuildState = BuildingBuildState; // never COMPLETENOW

// What takes time to build: first the time runs, then the player completes it, and the server calls it Normal.
class Construction {
public:
    DateTime BuildAt; // when the time is over, by the server's clock

    virtual bool IsUnfinished() const = 0; // one of these two:
    bool IsWaitForBuild() const;           // the time runs
    bool IsWaitForBuildComplete() const;   // the time is over

protected:
    ~Construction() = default;
};
