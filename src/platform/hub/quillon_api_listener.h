#pragma once
#include "platform/hub/quillon_api_callback_mgr.h"

// What the game makes of the hub's answers: the outcome of the step, and what it now knows of the account.
class QuillonAPIListener final : public QuillonAPIInterface {
public:
    void On(QuillonCallback callback, const std::string& msg) override;
};
