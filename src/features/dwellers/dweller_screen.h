#pragma once
#include "ui/framework/popups/popup_base_type1.h"

class UIStateBase;

// Base of the dwellers' screens. Each is refreshed in the frame after a change to the dwellers, their work, missions
// and orders, or the player's tickets and goods. A screen in front of another one closes together with it.
class DwellerScreen : public PopupBaseType1 {
protected:
    virtual void Refresh() = 0; // fills the view

    void OnStart() override;
    void OnSetupView() override;
    void OnUpdateView() final;
    void OnUpdateState() override;
    bool ShouldClose() const override;

private:
    bool viewIsStale = false;
    Ptr<UIStateBase> openedIn;
};
