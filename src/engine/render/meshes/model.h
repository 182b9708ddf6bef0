// Models consist of simple shapes, one per line, as in assets/models/House.txt:
//   box   at=0,0,0 size=3,2,2.4 color=F7E8C8          its base is at `at`; top=0.8 makes its top narrower
//   roof  at=0,2,0 size=3.4,1,2.8 color=D9553B        its ridge runs along x
//   column size=0.3,2,0.3 sides=6 top=0               a trunk, a cone, a tower
//   ball  at=0,1,0 size=2,2,2 sides=7
//   card, plane, disc                                 an upright image, a flat image, a flat circle
//   shadow                                            on the ground, of all solid shapes; with a size: of a column
//   ground size=90,0,80 cells=22                      a plane, mottled like grass
//   patch size=1,1,1 span=-40,40,-10,25 uv=0,0.75,0.4,1  a part of a ball that can show part of a texture: eyes
// All shapes can also have angles=0,45,0, material=Water (from assets/materials/) and shade=0.7, the brightness at the
// base. Upright shapes have no underside, because nobody sees it; angles=0.1,0,0 adds it. Shapes that must stay free of
// snow use the Bare material, or Harvest if they sway like Leaves.
// `varies=A` gives a shape a different colour in each variant of the model: House@Bakery, House@Anna. `skin` gives it
// the character's skin colour. With bone="Bip001 Head", its position is relative to that bone, which it follows in a
// SkinnedMeshRenderer.
// center=0,1,0 instead of `at` is the position of the shape's middle. `mirrored` adds a mirrored copy at -x. If the
// shape follows a bone on the right side (R), the copy follows the one on the left side (L).
// planted=3,2 pitch=0.6 repeats a shape in three columns and two rows, 0.6 apart. With `turns`, each faces a different
// way. The settings in an `all` line apply to every shape below it, those in a `group` line up to the next such line.
// The front of a model faces +z. Its shadow is always its last part, wherever the `shadow` line is.
#pragma once
#include "engine/assets/settings_file.h"
#include "engine/render/meshes/mesh.h"

Ref<Mesh> ParseModel(std::vector<SettingsLine> lines, const std::string& variant = ""); // throws if a line is invalid
