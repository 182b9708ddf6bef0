// The chats of the world and of the towns, and the megaphones.
#include "engine/object/parse.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/outfit.h"
#include "services/rules/people/chat_lines.h"
#include "services/rules/people/friends.h"
#include "services/rules/people/refused_words.h"
#include "services/rules/people/visits.h"
#include "services/rules/player.h"

namespace Rules {
// ---- what may be said

static void NeedDecentText(const std::string& typed) {
    // The text is trimmed before the test, so a message of nothing but spaces is refused as empty
    // too.
    Need(!Trimmed(typed).empty(), ChatResult::EmtpyMessage);
    Need(IsDecent(typed), ChatResult::BadWord);
}

static void ReducePenaltyWithTime() {
    constexpr int eachDay = 10;
    auto& forgivenAt = StoredMoment("PenaltyForgiven");
    int days = int((Now() - forgivenAt).Days());
    // Returns before the moment is rewritten. Otherwise somebody who arrives several times a day
    // would push it forward each time and never complete a full day.
    if (days <= 0) return;
    Me().PenaltyPoint = std::max(0, Me().PenaltyPoint - eachDay * std::min(days, 1000));
    forgivenAt = Now();
}

// Returns whether another of the readers has written lately, so that `speaker` is probably talking with them. Simulated
// players don't interrupt that. `lastLine` names the StoredMoment at which each player last wrote to this kind of chat.
static bool IsTalkingWithPlayer(int64_t speaker, const std::vector<int64_t>& readers, const std::string& lastLine) {
    // The speaker's own moment is skipped, because the send rules store it before they ask for an
    // answer. Anybody else who wrote at 12:00 keeps the simulated players quiet until 12:10.
    return std::ranges::any_of(
        readers, [&](int64_t id) { return id != speaker && Now() < StoredMoment(lastLine, id) + Minutes(10); });
}

// ---- the world's channels

static bool IsChannelFor(const Blueprint::ChatChannel& channel, const std::string& language) {
    return std::ranges::count(channel.Lang, language) > 0;
}

// Simulated players are left out, so the result is both the people to notify and the people whose
// recent lines count as a conversation. The lookup isn't checked for null: every connected real
// player must have a stored AvatarBag.
static std::vector<int64_t> ListenersOf(int channelRef) {
    std::vector<int64_t> listeners;
    for (int64_t player : ConnectedPlayers())
        if (!IsSimulated(player) && FindStored<AvatarBag>(player)->ChatChannelRef == channelRef)
            listeners.push_back(player);
    return listeners;
}

// The line carries the channel of Me() even when the speaker is a simulated player, so a simulated
// speaker needs no channel of their own.
static Ref<ChatChangeChannelMessage> LineOf(int64_t speaker, const std::string& text) {
    return Make<ChatChangeChannelMessage>(
        Me().ChatChannelRef, speaker, PreviewOf(speaker)->LevelPoint, InfoOf(speaker)->Name, text);
}

static std::vector<int64_t> Speakers() { // the simulated players whom Me() hasn't blocked
    std::vector<int64_t> speakers;
    for (auto& person : SimulatedPlayers())
        if (!HasBlocked(MyId(), person.id)) speakers.push_back(person.id);
    return speakers;
}

// Picks the speaker and the saying at once, but decides only after the delay whether the line is
// sent and to whom. An empty `name` is for sayings that address nobody.
static void LetSomebodyChat(double seconds, std::span<const char* const> sayings, std::string name = "") {
    const auto speakers = Speakers();
    if (speakers.empty()) return;
    // The moment at which the line is due is part of the seed. The three calls made together on
    // arrival, for 5, 20 and 45 seconds, therefore each get their own dice.
    auto dice = DiceOf(MyId(), Now() + Seconds(seconds)); // a random speaker each time
    const int64_t speaker = PickOne(speakers, dice);
    const char* saying = ChatLines::PickLine(sayings, dice);
    // The lambda captures by copy, since this function has long returned when it runs.
    RunLater(
        seconds,
        [=] {
            // The channel and its listeners are read when the line is due. A player who has
            // switched channels meanwhile gets it in the new one, and another player who has begun
            // to write in the meantime stops it.
            const auto listeners = ListenersOf(Me().ChatChannelRef);
            if (IsTalkingWithPlayer(MyId(), listeners, "WroteToWorld")) return;
            auto line = LineOf(speaker, ChatLines::InsertName(Translated(saying), name));
            for (int64_t player : listeners) Notify(player, line);
        },
        If::Connected);
}

// The channel must be in the table before it is stored, since every later message of the player is
// sent to the stored one.
RULE(ChatChannelSwitch) {
    Need(Row<Blueprint::ChatChannel>(req.ChannelRef), ChatResult::BadChannelRef);
    Me().ChatChannelRef = req.ChannelRef;
}

// The sender is left out of the notifications; the others on the channel get the line. The text is
// checked first, so a refused message adds no penalty, reaches nobody and gets no answer.
RULE(ChatChannelSend) {
    NeedDecentText(req.Message);
    AddPenaltyIf(req.Penalty);
    for (int64_t player : ListenersOf(Me().ChatChannelRef))
        if (player != MyId()) Notify(player, LineOf(MyId(), req.Message));
    StoredMoment("WroteToWorld") = Now();
    ack.CanSendAt = Now() + Seconds(Constant(Blueprint::ConstantType::ChatChannelSendCoolTimeSec));
    LetSomebodyChat(3, ChatLines::answers, Me().Nickname);
}

// ---- the town's chat

static Ref<ChatChangeGroupMessage> TownLineOf(int64_t speaker, const std::string& text) {
    return Make<ChatChangeGroupMessage>(speaker, PreviewOf(speaker)->LevelPoint, InfoOf(speaker)->Name, text);
}

// Only real players who are in this town now count as readers. Somebody who wrote in a town chat
// ten minutes ago or less but has moved on doesn't silence the answers here.
static bool IsTalkingWithPlayerHere(int64_t speaker) {
    auto players = ConnectedPlayers();
    std::erase_if(players, [](int64_t id) { return IsSimulated(id) || CurrentTownOf(id) != TownId(); });
    return IsTalkingWithPlayer(speaker, players, "WroteToTown");
}

// Sends the line to the whole town, then perhaps lets a simulated owner answer their guest. The
// opposite case, simulated visitors who answer the owner, is handled by VisitorNotified below.
RULE(ChatGroupSend) {
    Need(Town().ChatGroupState == ChatGroupState::On, ChatResult::BadChatGroupState);
    NeedDecentText(req.Message);
    AddPenaltyIf(req.Penalty);
    NotifyTown(TownLineOf(MyId(), req.Message));
    StoredMoment("WroteToTown") = Now();
    int64_t owner = TownId();
    // The message is already out at this point, so this return only leaves out the answer. It does
    // so when the owner is a real player, when the sender has blocked the owner, or when another
    // real player here wrote lately.
    if (!IsSimulated(owner) || HasBlocked(MyId(), owner) || IsTalkingWithPlayerHere(MyId())) return;
    auto dice = DiceOf(owner, Now());
    const char* answer = ChatLines::PickLine(ChatLines::hostLines, dice);
    RunLater(2.5, [=] { NotifyTown(TownLineOf(owner, Translated(answer))); });
}

// A simulated visitor answers the host.
ON(VisitorNotified) {
    // Only lines of the town's owner are answered. A visitor's reply is itself sent to the town
    // chat, so without the test of the sender each reply could set off further replies.
    auto heard = As<ChatChangeGroupMessage>(event.change);
    if (!heard || heard->SenderId != TownId() || IsTalkingWithPlayerHere(heard->SenderId)) return;
    auto dice = DiceOf(event.visitor, Now());
    // The line is translated for the host, who will read it. The name goes in afterwards, so that
    // it isn't part of the text to translate.
    auto answer = Translated(ChatLines::PickLine(ChatLines::answers, dice), heard->SenderId);
    event.reply(3, Make<ChatGroupSendReq>(ChatLines::InsertName(answer, heard->Nickname), /*penalty=*/false));
}

// The state is written twice: to the town, where ChatGroupSend checks it, and to the stored
// request of the owner, from which Arrival restores it.
RULE(ChatGroupUpdate) {
    MyTown().ChatGroupState = StoredOrNew<ChatGroupUpdateReq>(MyId()).ChatGroupState = req.ChatGroupState;
    NotifyTown(Make<ChatChangeGroupState>(req.ChatGroupState));
}

// ---- megaphones
// Everybody gets the message, including the sender.

constexpr int megaphone = 3001;

template<class Change> static void TellAllRealPlayers(Ref<Change> change) {
    for (int64_t player : ConnectedPlayers())
        if (!IsSimulated(player)) Notify(player, change);
}

// The ticket is spent only after the text has passed, so a refused message costs nothing, and
// before anybody is told.
RULE(ChatMegaphoneSend) {
    NeedDecentText(req.Message);
    Spend(Stock::Ticket, megaphone, 1);
    AddPenaltyIf(req.Penalty);
    TellAllRealPlayers(
        Make<ChatChangeMegaphoneMessage>(MyId(), MyLevel(), Me().Nickname, req.Message, Me().ChatChannelRef));
}

// Works like the plain megaphone, but the price comes from a constant and the message carries the
// sender's looks, so that receivers can show the sender without asking for them.
RULE(ChatSpecialMegaphoneSend) {
    NeedDecentText(req.Message);
    Spend(Stock::Ticket, megaphone, Constant(Blueprint::ConstantType::ChatSpecialMegaphoneCostTicketCount));
    AddPenaltyIf(req.Penalty);
    auto looks = Me().Outfit;
    auto call = Make<ChatChangeSpecialMegaphoneMessage>(MyId(), MyLevel(), Me().Nickname, req.Message, looks->HairRef,
        looks->FaceRef, looks->BodyRef, looks->HeadAccRef, looks->BodyAccRef, looks->HairColorRef, looks->SkinColorRef,
        Me().ChatChannelRef);
    call->Head = Me().Head;
    TellAllRealPlayers(call);
}

// ---- what players have

ON(NewPlayer) {
    if (!event.isSimulated) Gain(Stock::Ticket, megaphone, 3);
}

// Goes through the table rather than the player's list. A type that joins the table later thus
// reaches existing players as active, while the choices they have already made stay as they are.
static void AddMissingPreferences() {
    auto kept = Me().AvatarPreferenceList;
    for (auto [type, row] : Table<Blueprint::AvatarPreference>())
        if (!Find(kept, &AvatarPreference::Type, type)) Add(kept, Make<AvatarPreference>(type, /*active=*/true));
}

// The chat state is set for every arrival, simulated ones included, and is On if the owner has
// never changed it. The rest concerns real players only.
ON(Arrival) {
    auto known = FindStored<ChatGroupUpdateReq>(TownId());
    Town().ChatGroupState = known ? known->ChatGroupState : ChatGroupState::On;
    if (IsSimulated(MyId())) return;
    ReducePenaltyWithTime();
    AddMissingPreferences();
    // Translating this text gives the language code itself, which can then be compared with the
    // languages of a channel.
    std::string language = Translated("en | zh");
    // A channel that is still in the table is kept, so the player's own choice survives. The row
    // found isn't checked for null: the table needs a channel for each of the two languages.
    if (!Row<Blueprint::ChatChannel>(Me().ChatChannelRef))
        Me().ChatChannelRef =
            FindRow<Blueprint::ChatChannel>([&](auto& channel) { return IsChannelFor(channel, language); })->ID;
    // Small talk is started only on arrival at home, not on every visit to another town. Each of
    // the three lines still checks for a real conversation when it is due.
    if (TownId() == MyId())
        for (double seconds : {5, 20, 45}) LetSomebodyChat(seconds, ChatLines::smalltalk);
}
}
