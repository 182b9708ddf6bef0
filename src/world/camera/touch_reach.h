// How far touches reach: what can be seen can be touched, however far the player has zoomed out.
#pragma once

// The length of a ray that is to go so far `beyond` the point that the camera looks at.
float TouchReach(float beyond);
