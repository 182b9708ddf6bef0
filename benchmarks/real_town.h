// The whole game in its owner's grown town, beside the local service, through which all came that stands and walks there.
#pragma once
#include "engine/math/vec3.h"
#include "play/guest.h"
#include "services/game_service.h"
#include "temporary_folder.h"

class RealTown {
public:
    static constexpr int64_t player = 1000000000000010001; // the first whom the service sees; also his town

    RealTown(int things, int characters); // ends when all is there, and the camera shows a busy place
    ~RealTown();

    static int Things();
    static int Characters();

    void LogIn(const Action<>& frame = NextFrame); // from the title on; the visitors have left then
    void Visit(int64_t townID);
    void VisitorsWalkOn(); // each to a place near his last one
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
