// Models made of simple shapes, a line each, as in assets/models/House.txt:
//   box   at=0,0,0 size=3,2,2.4 color=F7E8C8          a box that stands on its place; top=0.8 makes it narrower there
//   roof  at=0,2,0 size=3.4,1,2.8 color=D9553B        its ridge runs along x
//   column size=0.3,2,0.3 sides=6 top=0               a trunk, a cone, a tower
//   ball  at=0,1,0 size=2,2,2 sides=7                 card, plane: a picture, upright or flat; disc: a flat circle
//   shadow                                            on the ground, of all that is solid; with a size, of such a column
//   ground size=90,0,80 cells=22                      a plane, mottled like grass
//   patch size=1,1,1 span=-40,40,-10,25 uv=0,0.75,0.4,1  a part of such a ball that shows a part of a picture: eyes, a mouth
// Also: angles=0,45,0, material=Water (of assets/materials/), and shade=0.7, how dark its foot is. What stands upright has no
// underside, as nobody sees it; angles=0.1,0,0 gives it one. What shall stay free of snow takes the material Bare, or Harvest
// when it sways as Leaves do.
// `varies=A` gives it another colour in each variant of the model: House@Bakery, House@Anna. `skin` has the character's
// skin colour. With bone="Bip001 Head" its place is that of the bone, which a SkinnedMeshRenderer follows.
// center=0,1,0 in place of `at` puts a shape's middle there. `mirrored` adds its twin at -x, on the bone with L for R.
// planted=3,2 pitch=0.6 repeats a shape in three columns and two rows; with `turns` each copy faces another way.
// The settings of a line `all` hold for every shape below it, those of a line `group` up to the next such line.
// A model's front looks along +z. Its shadow is its last part, wherever the line stands.
#pragma once
#include "engine/assets/settings_file.h"
#include "engine/render/meshes/mesh.h"

Ref<Mesh> ParseModel(std::vector<SettingsLine> lines, const std::string& variant = ""); // throws
