#pragma once
#include "platform/hub/quillon_api_callback_mgr.h"

// What the game makes of the hub's answers: the outcome of the step, and what it now knows of the account.
class QuillonAPIListener final : public QuillonAPIInterface {
public:
    void On(QuillonCallback callback, const std::string& msg) override;
    static void onDiaolgResult(bool isPositive); // whether the player leaves although he can't come back at once

private: // linked accounts: quillon_external_accounts.cpp
    static void OnExternalAccountStatus(const std::string& msg);
    static void OnExternalAccountRegistered(const std::string& msg);
    static void OnExternalLogin(const std::string& externalId);
    static void OnExternalLoginFailed(const std::string& msg);
};
