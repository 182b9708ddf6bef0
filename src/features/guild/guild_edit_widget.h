/*
 * Puts the founding form into a popup of its own, where OnStart switches it to editing the
 * player's guild.
 */
#pragma once
#include "features/guild/guild_create_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Lets an officer edit the player's guild.
class GuildEditWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Edit Widget";

protected:
    void OnStart() override;
    void OnSetupView() override { UseBackscreen(); }

private:
    Child<GuildCreateView> form{"Child/Form"};
};
