#pragma once
#include "ui/framework/popups/popup_base_type1.h"

class UIStateBase;

// Base of the screens of the dwellers. Each is filled anew in the frame after something of theirs has changed: who lives
// here, their work, missions and orders, the player's tickets and goods. One that lies over another closes with it.
class DwellerScreen : public PopupBaseType1 {
protected:
    virtual void Refresh() = 0; // fills the view

    void OnStart() override;
    void OnSetupView() override;
    void OnUpdateView() final;
    void OnUpdateState() override;
    bool HasEnded() const override;

private:
    bool viewIsStale = false;
    Ptr<UIStateBase> openedIn;
};
