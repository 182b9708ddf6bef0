#pragma once

// The layers of scene objects, and masks of several layers for rays, touches and cameras. A layer's bit is 1 << layer.
namespace LayerDef {
enum : int {
    gui = 5,
    guiOverlay = 6,
    guiHud = 7,
    gui3D = 8,
    guiPhysics = 9,
    character = 10,
    ground = 11,
    water = 12,
    // Things in the town. The names say how they behave: characters collide with them or can walk on them (mountable),
    // they can be stacked, or players can touch them.
    touchable = 13,
    collision = 14,
    collision_touchable = 15,
    mountable = 16,
    stackable = 17,
    mountable_stackable = 18,
    stackable_touchable = 19,
    mountable_stackable_touchable = 20,
    place_selected = 21, // the mark that shows where the player is placing a thing
    overlay = 22,        // drawn over everything else while the player places a thing
    overlay_touchable = 23,
    touch_only = 25, // can be touched, but collides with nothing: marks above things, and some things' touch shapes
};

template<class... Layer> constexpr int Mask(Layer... layers) { return (0 | ... | (1 << layers)); }

inline constexpr int maskForNone = 0;
inline constexpr int maskForGUI = Mask(gui, guiPhysics, guiHud, guiOverlay);
inline constexpr int maskForTouch = Mask(collision_touchable, touchable, stackable_touchable,
    mountable_stackable_touchable, place_selected, overlay_touchable, touch_only);
inline constexpr int maskForHUD = Mask(guiHud);
inline constexpr int maskForProp = Mask(mountable, collision, stackable, mountable_stackable, collision_touchable,
    stackable_touchable, mountable_stackable_touchable);
inline constexpr int maskForWater = Mask(water);
inline constexpr int maskForGround = Mask(ground);
inline constexpr int maskForGroundHeight = maskForProp | Mask(ground, water);
inline constexpr int maskForTouchMove =
    Mask(water, ground, mountable, mountable_stackable, stackable_touchable, mountable_stackable_touchable);
inline constexpr int maskForMoveCollision = maskForProp | Mask(ground);
inline constexpr int maskForMovePathCollision = Mask(collision, ground, collision_touchable);
inline constexpr int maskForMountableCollision =
    Mask(mountable, ground, mountable_stackable, mountable_stackable_touchable);
inline constexpr int maskForAllCollision = maskForProp | Mask(ground, water);
inline constexpr int maskForAllPathCollision = maskForMountableCollision | Mask(ground, water);
inline constexpr int maskForPlaceHang = Mask(collision, ground);
inline constexpr int maskForPlace = Mask(ground);
}
