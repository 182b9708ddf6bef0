/*
 * Compares the layer numbers that the engine knows by name with the constants used in code.
 * Templates give a layer by name, so if one side were renumbered alone, objects from templates
 * would land in layers other than those the code works with. A new constant is covered once its
 * name and number are added to the list.
 */
#include "core/resources/layer_def.h"
#include "engine/object/layers.h"
#include "game_test.h"

TEST_F(GameTest, TemplatesAndCodeUseTheSameLayers) {
    const std::pair<const char*, int> layers[] = {{"GUI", LayerDef::gui}, {"GUIOverlay", LayerDef::guiOverlay},
        {"GUIHud", LayerDef::guiHud}, {"GUI3D", LayerDef::gui3D}, {"GUIPhysics", LayerDef::guiPhysics},
        {"Character", LayerDef::character}, {"Ground", LayerDef::ground}, {"Water", LayerDef::water},
        {"Touchable", LayerDef::touchable}, {"Collision", LayerDef::collision},
        {"Collision_Touchable", LayerDef::collision_touchable}, {"Mountable", LayerDef::mountable},
        {"Stackable", LayerDef::stackable}, {"Mountable_Stackable", LayerDef::mountable_stackable},
        {"Stackable_Touchable", LayerDef::stackable_touchable},
        {"Mountable_Stackable_Touchable", LayerDef::mountable_stackable_touchable},
        {"Place_Selected", LayerDef::place_selected}, {"Overlay", LayerDef::overlay},
        {"Overlay_Touchable", LayerDef::overlay_touchable}, {"Touch_Only", LayerDef::touch_only}};
    for (auto [name, number] : layers) EXPECT_EQ(Layers::Number(name), number) << name;
}
