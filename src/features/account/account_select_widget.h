#pragma once
#include "state/session/account_info.h"
#include "ui/framework/popups/popup_base_type1.h"

// The account that the player has just linked has a game of its own: which of the two goes on?
class AccountSelectWidget final : public PopupBaseType1 { // TODO the two cards, and the word that confirms
public:
    static constexpr char Id[] = "Account Select Widget";
    void SetAccountData(
        Ref<AccountInfo> external, bool isBaseExternal, Action<> onSelectCurrent, Action<> onSelectExternal) {
        externalAccountInfo = std::move(external);
        this->isBaseExternal = isBaseExternal;
        this->onSelectCurrent = std::move(onSelectCurrent);
        this->onSelectExternal = std::move(onSelectExternal);
    }
    Ref<AccountInfo> externalAccountInfo;
    bool isBaseExternal = false;
    Action<> onSelectCurrent, onSelectExternal;
};
