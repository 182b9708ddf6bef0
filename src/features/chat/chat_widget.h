#pragma once
#include "foundation/log/not_built.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// What is said in the town, the guild and the world.
class ChatWidget final : public PopupBaseSlideH { // TODO the channels and their lines
public:
    static constexpr char Id[] = "Chat Widget";

    void UpdateTownVisitor(bool /*isNew*/) { NotBuilt("the chat's list of visitors"); } // one has come or gone
};
