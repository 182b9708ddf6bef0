#pragma once
#include "core/resources/model_ref.h"
#include "protocol/names.h"

// How the building sites of different kinds of things differ.
struct ConstructionStyle {
    static ConstructionStyle OfBuilding(const Orvo::GrSize& area);
    static ConstructionStyle OfRanch(const Orvo::GrSize& area);
    static ConstructionStyle OfFactory();
    static ConstructionStyle OfFacility(const Orvo::GrSize& area);

    ModelRef working, finished; // the scaffold during construction, and after it
    float riseDepth = 0;        // a new scaffold rises from this depth; 0: it appears immediately
    float sinkDepth = 0;        // an old scaffold sinks to this depth in a second; 0: it just disappears
    std::string dustEffect, fireEffect, placeEffect;
    bool turnsCrane = false;
    bool flashesInHand = true; // true: the preview flashes as soon as it is taken from the catalogue

    int fewestWorkers = 2, mostWorkers = 3;
    float firstWorkerDelay = 0; // seconds until the first worker appears
    enum class Posts {
        ToolsInTurn,   // each worker on a different side; the tools are handed out in order
        ToolsByChance, // each worker on a different side; the tools are handed out at random
        Sockets        // at the sockets of the scaffold's template
    } posts = Posts::ToolsInTurn;
    bool keepsFrontFree = false;

    // How far from the centre of the site the workers appear and work, along each axis.
    struct Distance {
        float alongZ = 0, alongX = 0;
    };
    struct Ring {
        Distance spawn, work;
        float workOnRoof = 0; // replaces `work` for the worker on the roof, who appears in the centre
    };
    Ring rising, standing;
};
