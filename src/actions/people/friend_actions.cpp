// Actions for another player's avatar: opening their profile, chatting and trading.
#include "characters/presence/avatar_manager.h"
#include "features/shops/road_shop/trade_widget.h"
#include "requests/social/chat_requests.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"
#include "ui/states/target_actions/target_action.h"

// Own and other avatars share one identifier type, so the number has to be compared as well. The
// type is tested first, because the number of a tapped building could happen to equal the
// player's.
static bool IsOnAnotherPlayer(const InputTarget& tap) {
    return tap.idType() == IdentifierType::Avatar && !IsMe(tap.ID().No);
}

class FriendActionInfo final : public TargetActionBaseWithNew<FriendActionInfo> {
public:
    FriendActionInfo() : TargetActionBaseWithNew(ActionButtonID::AvatarInfo) {}
    void Run() override {
        // Does nothing once the context has no identity, since there is then no avatar number to
        // look up.
        if (Context()->identity()) Screens::ShowAvatarInfo(Context()->inputTarget.ID().No);
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (!IsOnAnotherPlayer(tap)) return;
        SetActionActive();
        // The mark goes as soon as the avatar is tapped, even if the profile is never opened. The
        // avatar may be absent from the manager, in which case there is nothing to clear.
        if (auto visitor = AvatarManager::Instance().GetAvatar(tap.ID().No)) visitor->IsNew = false;
    }
};
TARGET_ACTION(FriendActionInfo, 1)

class FriendOneToOneChat final : public TargetActionBaseWithNew<FriendOneToOneChat> {
public:
    FriendOneToOneChat() : TargetActionBaseWithNew(ActionButtonID::AvatarChat) {}
    void Run() override {
        // Both checks come before the deselection, so a refused run leaves the selection as it is
        // and sends nothing.
        if (!Context()->identity() || !UIManager::Instance().IsBasicState()) return;
        UIManager::Instance().DeselectObject();
        NetworkHelper::SendOneToOneChatPropose(Context()->inputTarget.ID().No);
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (IsOnAnotherPlayer(tap)) SetActionActive();
    }
};
TARGET_ACTION(FriendOneToOneChat, 2)

class FriendActionTrade final : public TargetActionBaseWithNew<FriendActionTrade> {
public:
    FriendActionTrade() : TargetActionBaseWithNew(ActionButtonID::AvatarTrade) {}

    void Run() override {
        auto visitor = AvatarManager::Instance().GetAvatar(Context()->inputTarget.ID().No);
        if (!visitor) return;                   // they have left
        UIManager::Instance().DeselectObject(); // otherwise the next tap on them wouldn't open the menu
        TradeWidget::OpenFor(visitor);
    }

protected:
    void Decide(const InputTarget& tap) override {
        constexpr auto permit = Blueprint::PermitActionType::OneToOneTransactions;
        // The button is offered only in the player's own town. There, a player below the permit
        // level for trading gets it locked.
        if (IsOnAnotherPlayer(tap) && DataManager::Instance().IsInMyTown())
            SetActionActiveFromLevel(BlueprintStorage::GetActionPermitLevel(permit));
    }
};
TARGET_ACTION(FriendActionTrade, 3)
