// What a tap on the water opens.
#pragma once
#include "protocol/names.h"
#include "ui/framework/widget_base_ex.h"

class FishingMessageWidget final : public WidgetBase { // TODO its messages, and its template
public:
    static constexpr char Id[] = "Fishing Message Widget";
    static constexpr int KeepnetIsFull = 0;
    int message = KeepnetIsFull;
};

class FishingRodWidget final : public WidgetBaseEx { // TODO the choice of a float, and its template
public:
    static constexpr char Id[] = "Fishing Rod Widget";
    Blueprint::FishHabitat habitat = {};
};
