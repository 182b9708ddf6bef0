/*
 * Plays one simulated visitor through a network connection to the town server. Pump drives
 * everything: it reads the network, sends replies that have come due, and calls Act once actsAt_
 * has passed. Messages carry stage_ from Joining to OnTheTrain; the timer then carries it through
 * Strolling and Parting to Gone, which nothing undoes. Whatever the visitor does sets actsAt_
 * anew, so one action ends before the next begins. place_ and ownersPlace_ hold where visitor and
 * host stand, and walks and gestures are worked out from them.
 */
#include "services/visitor.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/field_value.h"
#include "protocol/login.h"
#include "protocol/message.h"
#include "protocol/route_calls.h"
#include "protocol/town.h"
#include "services/game_service.h"
#include "services/rules/people/visits.h"
#include "services/rules/player.h"
#include <cmath>

namespace {
struct Place {
    float x, y;
};
constexpr Place platform{-14, -24};
// Where visitors look around. They can reach all of these places, which are along the street and across the square.
constexpr Place sights[] = {{-18, -20}, {-27, -20}, {-34, -20}, {-27, -12}, {-27, -2}, {-33, -2}, {-17, -1}, {-12, -1}};
struct Way {
    int xMin, xMax, yMin, yMax;
};
// Where nothing stands or can be built: the street, the street in front of the station, and the platform.
constexpr Way openWays[] = {{-47, 16, -2, 0}, {-38, -10, -22, -19}, {-18, -10, -25, -23}};
enum Gesture { Hello = 1001, Joy = 1004, Applause = 1005, Thanks = 1006, Smile = 1007, Think = 1008 };
constexpr Gesture impressions[] = {Joy, Applause, Smile, Think};

template<class Route> Ref<Route> RouteOf(int64_t actor) {
    auto route = New<Route>();
    route->ActorId = actor;
    return route;
}

Ref<Orvo::Vector2f> At(Place place) {
    auto vector = New<Orvo::Vector2f>();
    vector->X = place.x;
    vector->Y = place.y;
    return vector;
}
}

// The callbacks capture `this`, so the visitor must stay at one address while wire_ exists. They
// are set before Connect, so that no event finds them empty.
Visitor::Visitor(GameService& service, const Turn::Player& person, uint16_t port, int64_t town)
    : service_(service), person_(person.id), town_(town), sessionKey_(person.sessionKey),
      dice_(Rules::DiceOf(person.id, service.Now())) {
    wire_.onMessage = [this](HostId, std::string_view unit) { OnMessage(unit); };
    wire_.onCall = [this](HostId sender, uint16_t number, std::string_view bytes) {
        auto type = RouteWithNumber(number);
        if (auto route = type ? ReadMessage(*type, bytes) : nullptr) OnRoute(sender, *route);
        return type != nullptr;
    };
    wire_.onLeave = [this](const NetProblem&) { stage_ = Stage::Gone; };
    wire_.onJoin = [this](const NetProblem& problem) {
        if (problem.error == NetError::None)
            Join();
        else
            stage_ = Stage::Gone;
    };
    wire_.Connect({{"127.0.0.1", port}, {}, /*recover=*/false});
    ActAgainIn(30); // gives up if the login takes longer
}

void Visitor::Pump() {
    wire_.Pump();
    if (stage_ == Stage::Gone) return;
    // The loop puts replies that aren't due back into replies_. It runs over a list that has been
    // moved out, because growing the vector being read would invalidate the iterators.
    for (auto& reply : std::exchange(replies_, {}))
        if (reply.dueAt <= service_.Now())
            wire_.Send({}, WriteMessage(*reply.request));
        else
            replies_.push_back(reply);
    // A town has the same ID as the player who owns it, so a host at home is in the town numbered
    // town_.
    if (service_.CurrentTownOf(town_) != town_) // the host has left
        stage_ = Stage::Gone;
    else if (service_.Now() >= actsAt_)
        Act();
}

// ---- arriving

void Visitor::Join() {
    auto request = New<Orvo::TSAccountAuthReq>();
    request->AvatarId = person_;
    request->GlobalSessionKey = sessionKey_;
    wire_.Send({}, WriteMessage(*request));
}

// The login takes two round trips: account, then visit. Both share the 30 seconds set in the
// constructor. The test for AckBase comes last because it takes any acknowledgment that the tests
// above it haven't claimed.
void Visitor::OnMessage(std::string_view unit) {
    auto message = ReadMessage(unit);
    if (stage_ != Stage::Joining) {
        if (message && message->type().ShortName().ends_with("Noti")) OnNotification(*message);
    } else if (As<Orvo::TSAccountAuthAck>(message)) {
        auto request = New<Orvo::AvatarTownLoginVisitReq>();
        request->AvatarId = person_;
        request->TownId = town_;
        wire_.Send({}, WriteMessage(*request));
    } else if (auto arrival = As<Orvo::AvatarTownLoginVisitAck>(message); arrival && arrival->TownBag) {
        me_ = arrival->AvatarBag;
        group_ = arrival->TownBag->GroupId;
        stage_ = Stage::OnTheTrain;
        wire_.Send({}, WriteMessage(*New<Orvo::TownLoadFinishedReq>())); // notifications about the town now arrive
        ActAgainIn(2);
    } else if (As<Orvo::AckBase>(message))
        stage_ = Stage::Gone; // the service has refused the visitor
}

// ---- what the visitor notices

void Visitor::OnRoute(HostId sender, const Record& route) {
    if (auto spawn = dynamic_cast<const Orvo::PositionSpawnRoute*>(&route)) {
        if (spawn->ActorId == town_ && spawn->CurPos) {
            // Coordinates in an interior or under another TownRef don't fit the street map used
            // here, so the host then counts as unseen.
            seesOwner_ = spawn->InteriorType == 0 && spawn->TownRef == Rules::MainTownRef;
            ownersPlace_ = {spawn->CurPos->X, spawn->CurPos->Y};
        }
        // A newcomer broadcasts their spawn, and those present answer with theirs. The answer goes
        // to the sender alone with Broadcast off, so it isn't answered in turn. Before the visitor
        // has stepped off the train, place_ isn't set yet. The comparison relies on the order of
        // Stage.
        if (spawn->Broadcast && stage_ > Stage::OnTheTrain) SendSpawn(sender, /*reader=*/spawn->ActorId);
    } else if (auto move = dynamic_cast<const Orvo::PositionMoveRoute*>(&route))
        if (move->ActorId == town_ && move->TarPos) ownersPlace_ = {move->TarPos->X, move->TarPos->Y};
}

// Works on any notification by walking its fields. Each record inside each change is announced
// separately: two changes with one record field each lead to two announcements.
void Visitor::OnNotification(const Record& notification) {
    auto reply = [this](double seconds, Ref<Record> request) { ReplyAfter(seconds, request); };
    for (const Field& field : notification.type().Fields()) {
        FieldValue value = GetField(notification, field);
        auto changes = std::get_if<AnyList>(&value);
        for (size_t i = 0; changes && field.record && i < changes->size(); ++i) {
            auto change = std::get<Ref<Record>>((*changes)[i]);
            for (const Field& kind : change->type().Fields())
                if (auto told = GetField(*change, kind); auto inner = std::get_if<Ref<Record>>(&told))
                    service_.ActWithoutRequest(
                        person_, town_, [&] { Rules::Announce(Rules::VisitorNotified{person_, *inner, reply}); });
        }
    }
}

// The visitor stays long enough afterwards to hear a reply, even if they were about to leave.
void Visitor::ReplyAfter(double seconds, Ref<Record> request) {
    constexpr double patience = 180;
    const DateTime answersAt = service_.Now() + Seconds(seconds);
    replies_.push_back({answersAt, request});
    // Moves the departure later, not earlier: a reply due in 5 seconds keeps the visitor for at
    // least 185.
    leavesAt_ = std::max(leavesAt_, answersAt + Seconds(patience));
    // A visitor already walking to the train strolls again, and the cleared flags make them say
    // goodbye a second time.
    if (stage_ == Stage::Parting) stage_ = Stage::Strolling;
    hasSaidGoodbye_ = isBesideOwner_ = false;
}

// ---- what the visitor does

void Visitor::Act() {
    switch (stage_) {
    case Stage::Joining: stage_ = Stage::Gone; return; // the login has taken too long
    case Stage::OnTheTrain:
        place_ = {platform.x, platform.y};
        SendSpawn(group_, /*reader=*/town_);
        stage_ = Stage::Strolling;
        leavesAt_ = service_.Now() + Seconds(RandomBetween(150, 300));
        ActAgainIn(4);
        return service_.ActWithoutRequest(person_, town_, [this] { Rules::Announce(Rules::VisitorArrived{person_}); });
    case Stage::Strolling: return service_.Now() < leavesAt_ ? Stroll() : SayGoodbyeAndLeave();
    // Parting ends here: the time WalkTo allowed for reaching the platform is over.
    default: stage_ = Stage::Gone;
    }
}

void Visitor::Stroll() {
    // TryExpressBesideOwner returns false while the visitor runs up, which leaves hasGreeted_
    // unset and makes the next turn deliver the greeting.
    if (seesOwner_ && !hasGreeted_) {
        hasGreeted_ = TryExpressBesideOwner(Hello);
    } else if (std::exchange(hasLookedAround_, !hasLookedAround_)) {
        // exchange returns the old flag, so turns alternate: false at first gives a gesture, then
        // true gives a walk.
        WalkTo(PickSpotToVisit());
    } else
        SendEmotion(impressions[dice_() % std::size(impressions)], /*toOwner=*/false);
}

Visitor::Spot Visitor::PickSpotToVisit() {
    constexpr float company = 2;
    // Draws again until the sight is far enough from the host. The sights lie at least 5 cells
    // apart, so a host can rule out no more than one of them, and the loop ends.
    for (;;) {
        const Place sight = sights[dice_() % std::size(sights)];
        if (std::hypot(sight.x - ownersPlace_.x, sight.y - ownersPlace_.y) > company) return {sight.x, sight.y};
    }
}

void Visitor::SayGoodbyeAndLeave() {
    if (hasSaidGoodbye_) {
        WalkTo({platform.x, platform.y});
        stage_ = Stage::Parting;
    } else
        hasSaidGoodbye_ = TryExpressBesideOwner(Thanks);
}

static bool IsOpen(float x, float y) {
    // lround rounds halves away from zero: (-14.87, -24.5) is cell (-15, -25), which the
    // platform's rectangle contains.
    const int cellX = int(std::lround(x)), cellY = int(std::lround(y));
    return std::ranges::any_of(openWays, [=](const Way& way) {
        return way.xMin <= cellX && cellX <= way.xMax && way.yMin <= cellY && cellY <= way.yMax;
    });
}

// Returns a place to the left or right of the owner, as the camera sees it. Nullopt: a wall or water may be in the way.
std::optional<Visitor::Spot> Visitor::SpotBesideOwner() const {
    constexpr Spot right{-0.87f, -0.5f}; // the camera's right
    // The sign of the dot product tells which side the visitor is on. With the host at (-20, -20)
    // and the visitor on the platform, it is 6 * -0.87 + -4 * -0.5 = -3.22, so the left side,
    // (-19.13, -19.5), is tried first.
    const float nearer =
        std::copysign(1.f, (place_.x - ownersPlace_.x) * right.x + (place_.y - ownersPlace_.y) * right.y);
    for (float side : {nearer, -nearer}) {
        const Spot beside{ownersPlace_.x + side * right.x, ownersPlace_.y + side * right.y};
        if (IsOpen(beside.x, beside.y)) return beside;
    }
    return {};
}

// Coming from the platform, the visitor would be hidden behind the owner. So they first run to the owner's side.
bool Visitor::TryExpressBesideOwner(int emotion) {
    constexpr double cellsPerSecond = 4;
    // The first call runs up and sets isBesideOwner_; the second finds it set, clears it and sends
    // the gesture. If neither side is open, the first call sends the gesture at once.
    auto beside = seesOwner_ && !std::exchange(isBesideOwner_, false) ? SpotBesideOwner() : std::nullopt;
    if (!beside) {
        SendEmotion(emotion, /*toOwner=*/seesOwner_);
        return true;
    }
    // Measured before WalkTo, which overwrites place_.
    const double distance = std::hypot(place_.x - beside->x, place_.y - beside->y);
    WalkTo(*beside);
    // Replaces WalkTo's slower timing: 10 cells take 3.5 seconds instead of about 10.3.
    ActAgainIn(1 + distance / cellsPerSecond);
    isBesideOwner_ = true;
    return false;
}

void Visitor::SendSpawn(HostId to, int64_t reader) {
    constexpr float onTheGround = -30;
    auto spawn = RouteOf<Orvo::PositionSpawnRoute>(person_);
    spawn->Broadcast = to == group_;
    spawn->TownRef = Rules::MainTownRef;
    spawn->CurPos = At({place_.x, place_.y});
    spawn->CurHeight = onTheGround;
    auto info = spawn->PeerInfo = New<Orvo::PeerInfo>();
    info->Nickname = me_->Nickname;
    info->Gender = me_->Gender;
    info->Outfit = me_->Outfit;
    info->LevelPoint = me_->AvatarLevel->Level;
    info->FameRef = me_->AvatarFame->FameRef;
    info->Head = me_->Head;
    // The names are translated for one reader: the host for a broadcast, otherwise the newcomer.
    Send(to, *service_.TranslateNamesFor(reader, *spawn));
}

void Visitor::WalkTo(Spot place) {
    constexpr double cellsPerSecond = 1.2;
    auto move = RouteOf<Orvo::PositionMoveRoute>(person_);
    move->SyncId = ++lastSyncId_;
    move->TarPos = At({place.x, place.y});
    Send(group_, *move);
    // Six cells take 2 + 6 / 1.2 = 7 seconds. place_ jumps to the target right after, so the timer
    // is what keeps the next action from starting mid-walk.
    ActAgainIn(2 + std::hypot(place.x - place_.x, place.y - place_.y) / cellsPerSecond);
    place_ = place;
}

// Returns where clients stop a visitor who walks up to the owner. Clients that join later place the visitor there, too.
Visitor::Spot Visitor::SpotInFrontOfOwner() const {
    constexpr float apart = 1;
    float x = place_.x - ownersPlace_.x, y = place_.y - ownersPlace_.y, distance = std::hypot(x, y);
    // Also keeps a distance of 0 out of the division. From an offset of (3, 4), the visitor ends
    // up at (0.6, 0.8) from the host.
    if (distance <= apart) return place_;
    return {ownersPlace_.x + x * apart / distance, ownersPlace_.y + y * apart / distance};
}

void Visitor::SendEmotion(int emotion, bool toOwner) {
    auto route = RouteOf<Orvo::EmotionRoute>(person_);
    route->EmotionRef = int16_t(emotion);
    if (toOwner) {
        route->ActeeID = town_;
        place_ = SpotInFrontOfOwner(); // clients make the visitor walk up to the owner
    }
    route->ActeePos = At({place_.x, place_.y});
    Send(group_, *route);
    ActAgainIn(RandomBetween(5, 9));
}

void Visitor::Send(HostId to, const Record& route) {
    wire_.Call({to}, {.loopback = false}, NumberOfRoute(route.type()).value(), Encode(route));
}

// The last call wins, which lets a caller override the time set by WalkTo.
void Visitor::ActAgainIn(double seconds) { actsAt_ = service_.Now() + Seconds(seconds); }

// Has 1000 steps and leaves out `to`: from 5 to 9, a remainder of 999 gives 8.996.
double Visitor::RandomBetween(double from, double to) { return from + (to - from) * double(dice_() % 1000) / 1000; }
