#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/t_spinner.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/pictures/guild_emblem_view.h"

// The form for founding a guild. Officers also use it to edit their guild, but can't change its name.
class GuildCreateView final : public Component {
public:
    Ref<Orvo::Guild> guild; // the guild to edit; null: founds a new one. Set it before the first frame

    void OnClickOk();
    void OnClickEditEmblem();
    void Start() override;
    void OnDisable() override;

private:
    void ShowGuild();
    bool HasValidInputOrAlert() const;
    bool CanCreateGuildOrAlert() const;
    Routine Submit();
    void Send(std::string name, std::string promotion);

    Ptr<Running> submitting;
    Child<GuildEmblemView> emblemView{"Emblem"};
    Child<TextInput> nameInput{"Name/Field", optional}, promotionInput{"Promotion/Field"};
    Child<TextLabel> guildName{"GuildName", optional};
    Child<DropDown> joinType{"JoinType"};
    Child<TSpinner> joinLevel{"JoinLevel"};
    Child<PriceView> price{"Create", optional};
};
