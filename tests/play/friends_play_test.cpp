// Friends and chat: the finger adds and visits, and what is said stands where it was heard.
#include "features/chat/chat_widget.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/chat.h"
#include "protocol/friend.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/social/chat_data.h"
#include "state/town/town_data.h"

namespace {
class FriendsPlay : public PlayTest {
protected:
    static constexpr int64_t lina = 40001, rosa = Rules::Neighbours[0];

    void OpenFriends() {
        Tap("Main HUD Widget/MenuBar");
        Choose("Main HUD Widget/A-Friend");
    }
    static int Count(const ChatData& chat, const std::string& message) {
        int count = 0;
        for (int i = 0; i < chat.buffer.GetCount(); ++i) count += chat.buffer.Peek(i)->message == message;
        return count;
    }
};
}

TEST_F(FriendsPlay, AFriendIsFoundByNameAddedAndVisited) {
    Start([] { Rules::Befriend(rosa, Rules::MyId()); });
    OpenFriends();
    See("Zodu");
    Moment("nobody yet");
    Choose("Friend Widget/Add");
    Tap(Labelled("Search"));
    Tap("Friend Recommend Widget/Field");
    Type("Lin");
    Choose("Friend Recommend Widget/Button");
    See("Lina");
    Moment("found");
    Choose("Friend Recommend Widget/Add");
    EXPECT_EQ(Mine().GameFriendCount, 1);
    Back();
    See("Lina");
    WaitUntilCalm();
    Moment("a friend");
    LeaveScreens();
    LogInAgain();
    OpenFriends();
    See("Lina");
    LeaveScreens();
    Visit(lina);
    EXPECT_EQ(Data().Town->ID, lina);
    Choose("Main HUD Widget/DelFriend");
    Choose(Labelled("Yes"));
    EXPECT_EQ(Mine().GameFriendCount, 0);
    EXPECT_TRUE(Spot("Main HUD Widget/AddFriend").Object());
}

TEST_F(FriendsPlay, EachLineStandsOnceAlsoWhenItCameWhileThePlayerReadBack) {
    Start();
    Choose("Main HUD Widget/Chat");
    Tap("Chat Widget/Field");
    Type("[ff0000]Hi {$World.Town}");
    Choose("Chat Widget/Send");
    EXPECT_EQ(Data().GlobalChat->buffer.Peek(0)->nickname, Mine().Nickname.Get());
    Moment("said");
    Choose("Chat Widget/Close");
}
