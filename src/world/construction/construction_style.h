#pragma once
#include "core/resources/model_ref.h"
#include "protocol/names.h"

// All by which the building sites of the kinds differ.
struct ConstructionStyle {
    static ConstructionStyle OfBuilding(const Orvo::GrSize& area);
    static ConstructionStyle OfRanch(const Orvo::GrSize& area);
    static ConstructionStyle OfFactory();
    static ConstructionStyle OfFacility(const Orvo::GrSize& area);

    ModelRef working, finished; // the scaffold while the time runs, and when it is over
    float riseDepth = 0;        // from which a new scaffold comes up; 0: it stands at once
    float sinkDepth = 0;        // to which an old one goes down, within a second; 0: it just vanishes
    std::string dustEffect, fireEffect, placeEffect;
    bool turnsCrane = false;
    bool flashesInHand = true; // as soon as it is taken out of the catalogue

    int fewestWorkers = 2, mostWorkers = 3;
    float firstWorkerDelay = 0; // seconds after the rise has begun
    enum class Posts {
        ToolsInTurn,   // each on a side of his own, with the next tool
        ToolsByChance, // each on a side of his own, with any tool
        Sockets        // of the scaffold's template
    } posts = Posts::ToolsInTurn;
    bool keepsFrontFree = false;

    // How far from the middle workers appear and work: before and behind it, and beside it.
    struct Distance {
        float alongZ = 0, alongX = 0;
    };
    struct Ring {
        Distance spawn, work;
        float workOnRoof = 0; // of the one who appears in the middle
    };
    Ring rising, standing;
};
