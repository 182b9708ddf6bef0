#pragma once
#include "ui/framework/widget_base_ex.h"

// What is said in the town, the guild and the world.
class ChatWidget final : public WidgetBaseEx { // TODO
public:
    static constexpr char Id[] = "Chat Widget";
    void OnNavigateBack() { Hide(); }
};
