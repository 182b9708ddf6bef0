// What can be seen can be touched, however far the player has zoomed out.
#pragma once

// Returns the length of a ray that ends at the distance `extraDistance` behind the point that the camera looks at.
float TouchRayLength(float extraDistance);
