#pragma once
#include "platform/hub/quillon_api_callback_mgr.h"

// Handles the hub's responses: stores the result of the step and updates the account.
class QuillonAPIListener final : public QuillonAPIInterface {
public:
    void On(QuillonCallback callback, const std::string& msg) override;
    static void onDiaolgResult(bool isPositive); // true: deletes the account, even if the player can't return for hours

private: // linked accounts: quillon_external_accounts.cpp
    static void OnExternalAccountStatus(const std::string& msg);
    static void OnExternalAccountRegistered(const std::string& msg);
    static void OnExternalLogin(const std::string& externalId);
    static void OnExternalLoginFailed(const std::string& msg);
};
