#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"

class LockableBase;
class RaceOrdersView;

// What the player can do about the order that he has chosen, and how many he may still take.
class RaceSideView final : public Component {
public:
    void Show(Ref<Orvo::GuildRaceOrderBox> shownBox, Ref<Orvo::GuildRaceOrderTask> shownTask); // one of them, or none

    void OnClickJoin();     // opens the race for the whole guild
    void OnClickStart();    // takes the order
    void OnClickDiscard();  // an officer wants another one in its place
    void OnClickSkip();     // pays for the end of the pause
    void OnClickShortCut(); // to where the own task is done
    void OnClickDrop();     // gives it up
    void OnClickFail();     // its time is over
    void OnClickRefill();   // buys a token

private:
    Ref<LockableBase> Requests() const; // the screen's
    Ptr<RaceOrdersView> Orders() const;
    void ShowTokens();
    void ShowWords(const char* textKey);
    void ShowOrder(const Blueprint::GuildRaceOrder& shownOrder);
    using Buttons = std::vector<std::string_view>; // the names of those that are offered
    Buttons ShowBox();
    Buttons ShowTask();
    void AskAboutBox(const char* question, Action<> onYes); // unless another order has taken its place meanwhile
    void Take();
    void FlyCard(int32_t orderRef);

    Ref<Orvo::GuildRaceOrderBox> box;
    Ref<Orvo::GuildRaceOrderTask> task;
    Child<TextLabel> words{"Words"}, time{"Time/Label"};
    Child<SceneObject> timeRow{"Time"}, order{"Order"}, hourglass{"Hourglass"}, buttons{"Buttons"};
    Child<TextureView> icon{"Order/Icon"};
    Child<TextLabel> desc{"Order/Desc"}, count{"Order/Count"}, userName{"Order/User"};
    Child<TextLabel> exp{"Order/Exp/Label"}, point{"Order/Point/Label"};
    Child<TButtonEnabler> start{"Buttons/Start"};
    Child<PriceView> skipPrice{"Buttons/Skip"}, refillPrice{"Tokens/Refill"};
    Child<SceneObject> tokens{"Tokens"}, tokensLeft{"Tokens/Left"};
    Child<TextLabel> tokenCount{"Tokens/Left/Label"};
};
