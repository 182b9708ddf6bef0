#pragma once

// What timers do for no manager in particular.
namespace TimerJobs {
void PondFishingClosedAtCurrentTown(); // the contest at the town's pond is over
}
