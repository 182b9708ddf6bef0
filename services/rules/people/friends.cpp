/*
 * Keeps track of who has added whom and who has blocked whom, and lets simulated players take
 * part. A friendship goes one way: an entry in the player's own list, mirrored by one in the
 * other's list of followers. Befriend and EndFriendship change both lists, so other code should go
 * through them. The neighbours are the exception, since whether they follow somebody is worked out
 * from the blocks and not stored. A block ends the friendship in both directions. On arrival, the
 * town is given its relation to the player, its counts and the blocked IDs from these records.
 */
#include "services/rules/people/friends.h"
#include "foundation/flags.h"
#include "protocol/avatar.h"
#include "protocol/friend.h"
#include "protocol/mail.h"
#include "services/rules/people/friend_entries.h"
#include "services/rules/player.h"

namespace Rules {
// ---- friendships
// Only the IDs of friends are stored.

static std::vector<int64_t> PlayerIdsIn(Ref<FriendPaper> page) {
    // A null page, from a player for whom nothing is stored yet, gives an empty list.
    std::vector<int64_t> numbers;
    if (page)
        for (auto& entry : page->ItemList) numbers.push_back(entry->AvatarId);
    return numbers;
}

// The followers are kept in a FriendFollowerPaperAck because the FriendPaper stored under the
// player's number is already their list of friends.
static FriendPaper& StoredFollowersOf(int64_t player) {
    auto& kept = StoredOrNew<FriendFollowerPaperAck>(player);
    if (!kept.FollowerPaper) kept.FollowerPaper = Make<FriendPaper>();
    return *kept.FollowerPaper;
}

// Neighbours are excluded because they follow by rule. Only the other simulated players can become
// followers through a stored entry.
static bool IsTownsman(int64_t player) { return IsSimulated(player) && !std::ranges::count(Neighbours, player); }

// Tells whether `player` has added `other`, which says nothing about the reverse. A neighbour has
// added everybody except themselves and those who have blocked them, so a block takes effect at
// once and its removal brings the neighbour back.
bool IsFriend(int64_t player, int64_t other) {
    if (std::ranges::count(Neighbours, player)) return player != other && !HasBlocked(other, player);
    auto friends = FindStored<FriendPaper>(player);
    return friends && Find(friends->ItemList, &FriendPaperItem::AvatarId, other);
}

std::vector<int64_t> FriendsOf(int64_t player) { return PlayerIdsIn(FindStored<FriendPaper>(player)); }

// Neighbours have no entry in the stored list of followers, so they are worked out and put first.
std::vector<int64_t> FollowersOf(int64_t player) {
    std::vector<int64_t> followers;
    for (int64_t neighbour : Neighbours)
        if (IsFriend(neighbour, player)) followers.push_back(neighbour);
    auto kept = FindStored<FriendFollowerPaperAck>(player);
    for (int64_t follower : PlayerIdsIn(kept ? kept->FollowerPaper : nullptr)) followers.push_back(follower);
    return followers;
}

// A simulated player is given more friends and followers than are stored: with level 30 and 420
// fame, 30 more friends and 420 / 50 = 8 more followers. A real player gets the plain counts.
FriendCounts FriendCountsOf(int64_t player) {
    constexpr int famePerFollower = 50;
    auto person = FindSimulatedPlayer(player);
    int others = person ? person->level : 0, admirers = person ? person->fame / famePerFollower : 0;
    return {int(FriendsOf(player).size()) + others, int(FollowersOf(player).size()) + admirers};
}

// Mind the order of the arguments. Friend means that `player` has added `other`, Follower that
// `other` has added `player`; both flags are set when it is mutual.
AvatarRelation RelationTo(int64_t other, int64_t player) {
    auto relation = WithFlag(AvatarRelation::None, AvatarRelation::Friend, IsFriend(player, other));
    return WithFlag(relation, AvatarRelation::Follower, IsFriend(other, player));
}

// Also refreshes the count in the player's bag. The bag may be missing, as simulated players can
// exist without one.
static int16_t CountFriends(int64_t player) {
    auto count = int16_t(FriendsOf(player).size());
    if (auto bag = FindStored<AvatarBag>(player)) bag->GameFriendCount = count;
    return count;
}

// Does nothing if the friendship exists, so neither list gets a second entry. The entry in the
// notice is made with `other` as its reader, since they are the one who will see it, whoever
// MyId() is.
void Befriend(int64_t player, int64_t other) {
    if (IsFriend(player, other)) return;
    Add(StoredOrNew<FriendPaper>(player).ItemList, Make<FriendPaperItem>(other));
    Add(StoredFollowersOf(other).ItemList, Make<FriendPaperItem>(player));
    CountFriends(player);
    Notify(other, Make<FriendChangeNewFollower>(/*followed=*/other, EntryOf(player, /*reader=*/other)));
}

// A new real player starts with the neighbours as friends. Nothing needs to be stored for the
// other direction, because IsFriend already says that neighbours follow them.
ON(GrownPlayer) {
    if (IsSimulated(MyId())) return;
    for (int64_t neighbour : Neighbours) Befriend(MyId(), neighbour);
}

// Removes the friendship in this one direction from both lists. It returns the change instead of
// sending it, because the player concerned may be MyId() or somebody else, and the caller knows
// whom to tell.
static Ref<FriendChangeRemove> EndFriendship(int64_t player, int64_t other) { // null: they weren't friends
    auto friends = FindStored<FriendPaper>(player);
    auto entry = friends ? Find(friends->ItemList, &FriendPaperItem::AvatarId, other) : nullptr;
    if (!entry) return nullptr;
    Remove(friends->ItemList, entry);
    auto followers = StoredFollowersOf(other).ItemList;
    Remove(followers, Find(followers, &FriendPaperItem::AvatarId, player));
    return Make<FriendChangeRemove>(CountFriends(player), other);
}

// A simulated player exists even before anything is stored for them; a real one is known by their
// bag.
bool PlayerExists(int64_t player) {
    return player != NpcTownId && (IsSimulated(player) || FindStored<AvatarBag>(player));
}

// Mails another real player that MyId() follows them now, because they may be away. Doesn't do so again while that mail
// waits, otherwise a player who adds and removes them again and again would fill their mailbox.
static void MailNewFollower(int64_t followed) {
    if (IsSimulated(followed)) return;
    constexpr auto kind = Blueprint::SocialMailType::NewFollower;
    const int row = RowWith(&Blueprint::SocialMail::Type, kind)->ID;
    // Both the kind and the sender must match, so a waiting mail about another follower doesn't
    // hold this one back.
    auto isIt = [&](auto& mail) { return mail.SocialMailRef == row && mail.SenderId == MyId(); };
    if (FindFirst(FindStored<AvatarBag>(followed)->AvatarSocialMail->SocialMailList, isIt)) return;
    SendMail(followed, kind, Make<SocialMail>());
}

RULE(FriendAdd) {
    Need(req.AvatarId != MyId() && PlayerExists(req.AvatarId), FriendResult::BadFriendId);
    // A block in either direction prevents the friendship.
    Need(!HasBlocked(MyId(), req.AvatarId) && !HasBlocked(req.AvatarId, MyId()), FriendResult::BadBannedId);
    Need(!IsFriend(MyId(), req.AvatarId), FriendResult::DuplicatedFriend);
    Need(int(FriendsOf(MyId()).size()) < Constant(Blueprint::ConstantType::GameFriendCountMax),
        FriendResult::OverflowGameFriendCount);
    // Befriend must come before the Tell below, because it refreshes the GameFriendCount that is
    // sent there.
    Befriend(MyId(), req.AvatarId);
    MailNewFollower(req.AvatarId);
    Tell(Make<FriendChangeAdd>(Me().GameFriendCount, EntryOf(req.AvatarId)));
    AnnounceDeed(Blueprint::MainQuestActionType::FriendPossess);
}

// EndFriendship returns null if the two weren't friends, and Need then refuses the request.
RULE(FriendRemove) { Tell(Need(EndFriendship(MyId(), req.AvatarId), FriendResult::BadFriendId)); }

// ---- blocked players

bool HasBlocked(int64_t player, int64_t other) {
    auto kept = FindStored<BlockAvatarListAck>(player);
    return kept && Find(kept->BlockAvatarList, &BlockAvatar::AvatarId, other);
}

RULE(BlockAvatarAdd) {
    Need(req.AvatarId != MyId() && PlayerExists(req.AvatarId), BlockAvatarResult::BadAvatarId);
    auto blocked = StoredOrNew<BlockAvatarListAck>(MyId()).BlockAvatarList;
    Need(int(blocked.size()) < Constant(Blueprint::ConstantType::BlockAvatarCountMax),
        BlockAvatarResult::OverflowBlockAvatarCount);
    // Either player may have added the other, so both directions are ended, and each player is
    // told about the loss in their own list.
    if (auto change = EndFriendship(MyId(), req.AvatarId)) Tell(change);
    if (auto change = EndFriendship(req.AvatarId, MyId())) Notify(req.AvatarId, change);
    // Blocking somebody a second time adds no second entry, but the client is still told that they
    // are blocked.
    if (!HasBlocked(MyId(), req.AvatarId)) Add(blocked, Make<BlockAvatar>(req.AvatarId));
    Tell(Make<BlockAvatarChangeAdd>(req.AvatarId));
}

// Removing a block doesn't bring back the friendships that it ended. Only a neighbour follows the
// player again at once, because that is worked out from the blocks.
RULE(BlockAvatarRemove) {
    auto blocked = StoredOrNew<BlockAvatarListAck>(MyId()).BlockAvatarList;
    Remove(blocked, Need(Find(blocked, &BlockAvatar::AvatarId, req.AvatarId), BlockAvatarResult::BadAvatarId));
    Tell(Make<BlockAvatarChangeRemove>(req.AvatarId));
}

// Only IDs are stored, so the names are looked up for each answer and are the current ones.
RULE(BlockAvatarList) {
    for (auto& blocked : StoredOrNew<BlockAvatarListAck>(MyId()).BlockAvatarList)
        Add(ack.BlockAvatarList, Make<BlockAvatar>(blocked->AvatarId, InfoOf(blocked->AvatarId)->Name));
}

// ---- simulated followers

static void FollowPlayerAndSendLetter(int64_t townsman) {
    Befriend(townsman, MyId());
    auto letter = Make<SocialMail>();
    letter->Heart = 1;
    SendMail(MyId(), Blueprint::SocialMailType::NewFollower, letter, /*sender=*/townsman);
}

// Two thirds of the townsfolk whom the player has added also add the player.
static void LetTownsfolkAddBack() {
    // The choice depends on the person's number alone: 1, 2, 4 and 5 add the player back, 3 and 6
    // don't. It therefore comes out the same on every arrival.
    auto isKind = [](int64_t townsman) { return PersonNumber(townsman) % 3 != 0; };
    // Those who already follow the player are skipped, otherwise they would send another letter on
    // each arrival at home.
    for (int64_t other : FriendsOf(MyId()))
        if (IsTownsman(other) && isKind(other) && !IsFriend(other, MyId())) FollowPlayerAndSendLetter(other);
}

// When the player collects the reward for a new level, somebody of about the same level becomes a follower.
ON(LevelRewarded) {
    // Finds the closest level among the townsfolk who don't follow the player yet and aren't
    // blocked. For level 20, somebody of level 22 is preferred to somebody of level 17; of two who
    // are equally close, the first in the list stays. If nobody is left, nothing happens.
    const Person* admirer = nullptr;
    auto distance = [](const Person& person) { return std::abs(person.level - MyLevel()); };
    for (auto& person : SimulatedPlayers())
        if (IsTownsman(person.id) && !IsFriend(person.id, MyId()) && !HasBlocked(MyId(), person.id) &&
            (!admirer || distance(person) < distance(*admirer)))
            admirer = &person;
    if (admirer) FollowPlayerAndSendLetter(admirer->id);
}

ON(Arrival) {
    bool isAtHome = TownId() == MyId();
    UpdateLastSeen(MyId(), Now());
    // This comes before the counts below, so that followers gained just now are included in them.
    if (isAtHome && !IsSimulated(MyId())) LetTownsfolkAddBack();
    Town().AvatarRelation = isAtHome ? AvatarRelation::None : RelationTo(TownId());
    if (auto resident = Town().Resident) {
        auto known = FriendCountsOf(TownId());
        resident->GameFriendCount = int16_t(known.friends);
        resident->FollowerCount = int16_t(known.followers);
    }
    // The list is emptied for the owner too, otherwise the loop below would add the same IDs again
    // on each arrival.
    erase_if(Town().BlockAvatarIdList, [](int64_t) { return true; }); // guests mustn't see whom the owner has blocked
    if (!isAtHome) return;
    for (auto& blocked : StoredOrNew<BlockAvatarListAck>(MyId()).BlockAvatarList)
        Town().BlockAvatarIdList.push_back(blocked->AvatarId);
}

// Without this, somebody who has stayed for hours would later seem to have been last seen when
// they arrived.
ON(Departure) { UpdateLastSeen(MyId(), Now()); }
}
