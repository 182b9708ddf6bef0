/*
 * A popup whose only behaviour of its own is using a backscreen.
 */
#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// Explains what fame is.
class FameInfoWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Fame Info Widget";

protected:
    void OnSetupView() override { UseBackscreen(); }
};
