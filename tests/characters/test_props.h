// Templates of props, one for each kind that characters use.
#pragma once
#include <string>

namespace TestProps {
// Two seats for two characters. The first can be reached from the front or the left, the second
// from its front alone. Indented lines are children, placed relative to the bench.
inline constexpr char Bench[] =
    R"(Bench 4,0,4  @PhysicalObject  @TraitPropActionPointSit sitType=Chair socketSets=[[Seat0,Front,Left]],[[Seat1,Front1]]
  Seat0   0,0.5,0
  Front   0,0,1
  Left    -1,0,0
  Seat1   1,0.5,0
  Front1  1,0,1
)";
// The empty entries hold their places in the list: Front is the fourth, used when getting up to
// the right.
inline constexpr char Bed[] = R"(Bed 4,0,4  @PhysicalObject  @TraitPropActionPointLie socketSets=[[Middle,,,Front]]
  Middle  0,0.5,0
  Front   2,0,0 angles=0,90,0
)";
// Follows the first line of the props below, which must therefore end with a line break. It adds
// two places to play, each with a point to start from and one to end at.
inline constexpr char PlayPoints[] = R"(  .  @PhysicalObject  @TraitPropActionPointPlay points=[Front,End],[Front1,End1]
  Front   0,0,1
  End     0,0,2 angles=0,30,0
  Front1  1,0,1
  End1    1,0,2
)";
inline const std::string Toy = std::string("Toy 4,0,4  @TraitPropFXActorPlay loopIdle actorAnimSet=phone "
                                           "actorIdleClip=talk01 actionPoint=.\n") +
                               PlayPoints;
inline const std::string Roundabout =
    std::string("Roundabout 4,0,4  @TraitPropFXActorNPlay actionPoint=. propPlaySets=[1],[0] "
                "actorPlaySets=[,yes01,dance01,no01],[,joy01,talk01,bow01]\n") +
    PlayPoints;
inline const std::string Seesaw =
    std::string("Seesaw 4,0,4  @TraitPropFXActorCoPlay loopIdle actionPoint=. "
                "actorPlaySets=[,yes01,talk01,joy01,dance01,no01],[,sad01,talk01,joy01,row01,bow01]\n") +
    PlayPoints;
}
