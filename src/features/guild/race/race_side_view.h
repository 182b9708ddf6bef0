#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"

class LockableBase;
class RaceOrdersView;

// Shows the selected order, what the player can do with it, and how many orders they can still take.
class RaceSideView final : public Component {
public:
    // At least one of the two arguments is null.
    void Show(Ref<Orvo::GuildRaceOrderBox> shownBox, Ref<Orvo::GuildRaceOrderTask> shownTask);

    void OnClickJoin();     // opens the race for the whole guild
    void OnClickStart();    // takes the order
    void OnClickDiscard();  // for officers: discards the order, so that another one can take its place
    void OnClickSkip();     // pays to end the pause
    void OnClickShortCut(); // shows the player where their task can be done
    void OnClickDrop();     // gives up the task
    void OnClickFail();     // closes the task after its time limit
    void OnClickRefill();   // buys a token

private:
    Ref<LockableBase> LockOfRequests() const; // the lock that all requests of the screen share
    Ptr<RaceOrdersView> Orders() const;
    void UpdateTokens();
    void ShowWords(const char* textKey);
    void ShowOrder(const Blueprint::GuildRaceOrder& shownOrder);
    using Buttons = std::vector<std::string_view>; // the names of the buttons to show
    Buttons ShowBox();
    Buttons ShowTask();
    // Asks the player `question` and calls `onYes` after "Yes" if the box still has the same order. If the order has
    // changed, tells the player so.
    void AskAboutBox(const std::string& question, Action<> onYes);
    void TakeOrder();
    void FlyCardToTasks(int32_t orderRef);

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
