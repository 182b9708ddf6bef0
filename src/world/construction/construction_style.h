#pragma once
#include "core/resources/model_ref.h"
#include "protocol/names.h"

// What differs between the building sites of different kinds.
struct ConstructionStyle {
    static ConstructionStyle OfBuilding(const Orvo::GrSize& area);
    static ConstructionStyle OfRanch(const Orvo::GrSize& area);
    static ConstructionStyle OfFactory();
    static ConstructionStyle OfFacility(const Orvo::GrSize& area);

    ModelRef working, finished; // the scaffold during the building time, and after it
    float riseDepth = 0;        // depth from which a new scaffold rises; 0: it is there immediately
    float sinkDepth = 0;        // depth to which an old scaffold sinks within a second; 0: it just disappears
    std::string dustEffect, fireEffect, placeEffect;
    bool turnsCrane = false;
    bool flashesInHand = true; // the preview already flashes when it is taken from the catalogue

    int fewestWorkers = 2, mostWorkers = 3;
    float firstWorkerDelay = 0; // seconds after the rise has begun
    enum class Posts {
        ToolsInTurn,   // each worker on a side of their own, with the next tool
        ToolsByChance, // each worker on a side of their own, with a random tool
        Sockets        // at the sockets of the scaffold's template
    } posts = Posts::ToolsInTurn;
    bool keepsFrontFree = false;

    // How far from the centre of the site the workers appear and work, along each axis.
    struct Distance {
        float alongZ = 0, alongX = 0;
    };
    struct Ring {
        Distance spawn, work;
        float workOnRoof = 0; // the same for the worker who appears in the centre
    };
    Ring rising, standing;
};
