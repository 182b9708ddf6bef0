// Anything that the player can see can be touched, no matter how far they have zoomed out.
#pragma once

// Returns the length of a ray that ends `extraDistance` behind the point that the camera looks at.
float TouchRayLength(float extraDistance);
