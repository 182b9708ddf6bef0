// Templates: one line per scene object, indentation gives the tree.
//   Name [x,y[,z]] [off] [layer=GUI] [tag=Player] [scale=2 or 1,2,1] [angles=..]  @Component field=value flag  @Other ...
//   .    @Component ...                        more about the object above, for long lines
//   .    @ field="text with blanks"            more about its last component; to name that again would add a second one
//   piece Button text onClick= w=200 h=64      a piece with parameters; `text` must be given
//     .      @SpriteView sprite=green size=$w,$h  @PushButton onClick=$onClick
//     Label  0,$(h/2-20)  @TextLabel text=$text                and ${text} where letters follow
//     Post   $[w/2],0,0                                        $(...) is cut to a whole number, $[...] is not
//   Close 430,290  +Button text=Close  @SpriteView sprite=red        uses the piece; what follows, or stands below under
//     Label  0,5                                                   the name of a child of the piece, adds to it
//   Slot  @DragItem disabled                   a component that begins switched off
//   Station -16,0,-25  +"Train Station"        no piece has that name: the template's root and all below it come here.
//                                              Its paths and handlers still count from its own root.
// The pieces in any `pieces.txt` serve all templates. An empty value leaves the field as it is.
#pragma once
#include "engine/assets/asset_kind.h"
#include "engine/object/scene_object.h"

struct TemplateNode {
    struct Origin {         // of what another template has brought
        Ref<Template> from; // null: it is the template's own
        int depth = 0;      // of the object below that template's root
    };
    struct Pair {
        std::string key, value;
        Origin origin = {};
    };
    struct Comp {
        std::string type;
        std::vector<Pair> fields;
        int line;
        bool fromPiece;
        Origin origin = {};
    };
    std::string name, tag;
    Vec3 position, scale{1, 1, 1};
    Quat rotation;
    bool active = true, fromPiece = false;
    int layer = 0;
    std::vector<Comp> comps;
    std::vector<TemplateNode> children;
};
struct Pieces;
struct Template final : Obj {
    std::string file;
    TemplateNode root;
    Ref<Pieces> pieces;
    static const AssetKind Kind;
    Ref<Template> Named(const std::string& name) const; // a piece it knows, or another file; null when there is neither
};

// Throws with file and line.
Ref<Template> ParseTemplate(std::string_view text, const std::string& file = "template", Ref<Pieces> common = nullptr);
Ref<Template> LoadTemplate(const std::string& name); // of assets/templates/, kept; null when there is none
// Throws, with files and lines, when it names a component, field, path, child or method that there is not.
Ptr<SceneObject> Instantiate(Ref<Template> t, Ptr<SceneObject> parent = nullptr);
// One copy that never wakes, kept while the game runs: to read a template's fields, or to Clone a part of it. Don't change
// it. Null for no template; throws like Instantiate.
//   auto clips = Prototype(LoadTemplate("Animations/cow"))->Get<ClipPlayer>()->States();
Ptr<SceneObject> Prototype(Ref<Template> t);
// A copy of an object as it stands now, with all below: places, switches, and the fields that templates can set.
// Its handlers still call the original's components: what needs its own, as the cell of a list does, is made of a piece.
Ptr<SceneObject> Clone(Ptr<SceneObject> source, Ptr<SceneObject> parent = nullptr);
// Every wrong component, field, path, child and handler of it and of the templates that its fields name; nothing wakes.
std::vector<std::string> CheckTemplate(Ref<Template> t);
