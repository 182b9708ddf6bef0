// How frames fit the pictures that the screen itself shows.
#pragma once

// For how many of the screen's own pictures each frame stands, so that all stand equally long: for 2 on a screen of 60 a
// second, when 30 are wanted. 1 where the rates don't fit, or the screen tells none (0): the clock alone says then when
// the next frame is due.
int TurnsOfFrame(int screensRate, int wantedRate);
