// The whole game in a grown town of the player, with the local service. Everything in the town comes from this service.
#pragma once
#include "engine/math/vec3.h"
#include "play/guest.h"
#include "services/game_service.h"
#include "temporary_folder.h"

class RealTown {
public:
    static constexpr int64_t player = 1000000000000010001; // the ID of the service's first player, and of their town

    RealTown(int things, int characters); // returns when everything is there, and the camera shows a busy place
    ~RealTown();

    static int Things();
    static int Characters();

    void LogIn(const Action<>& frame = NextFrame); // from the title screen; afterwards, the visitors are gone
    void Visit(int64_t townID);
    void MoveVisitors(); // sends each visitor to a place near their last one
    void LookAt(Vec3 place);
    void Play(float seconds, const Action<>& frame = NextFrame);

private:
    static void NextFrame();
    void Arrive(const Action<>& frame);
    void Decorate(int things);
    void Invite(int visitors);
    TemporaryFolder data;
    GameService service{{.grown = true}};
    std::vector<std::unique_ptr<Guest>> visitors;
    int walks = 0;
};
