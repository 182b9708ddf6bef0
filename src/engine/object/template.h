// Templates have one line per scene object. Indentation shows which object is the parent.
//   Name [x,y[,z]] [off] [layer=GUI] [tag=Player] [scale=2 or 1,2,1] [angles=..] @Component field=value flag @Other ...
//     .  @Component ...                        continues its parent, for long lines
//     .  @ field="text with blanks"            continues the last component; naming it again would add a second one
//   piece Button text onClick= w=200 h=64      defines a piece with parameters; `text` is required
//     .      @SpriteView sprite=green size=$w,$h  @PushButton onClick=$onClick
//     Label  0,$(h/2-20)  @TextLabel text=$text                or ${text} if letters follow
//     Post   $[w/2],0,0                                        $(...) is truncated to a whole number, $[...] isn't
//   Close 430,290  +Button text=Close  @SpriteView sprite=red        uses the piece, and adds to its SpriteView
//     Label  0,5                                                     adds to the piece's child of this name
//   Slot  @DragItem disabled                   a component that is initially disabled
//   Station -16,0,-25  +"Train Station"        if no piece has that name: uses the template, with Station as its root.
//                                              The template's paths and handlers begin there.
// All templates can use the pieces in any `pieces.txt`. An empty value leaves the field as it is.
#pragma once
#include "engine/assets/asset_kind.h"
#include "engine/object/scene_object.h"

struct TemplateNode {
    struct Origin {         // where a component or field comes from
        Ref<Template> from; // null: from this template itself
        int depth = 0;      // how many levels the object is below that template's root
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
    // Returns a piece that this template can use, or another template. Null: neither exists.
    Ref<Template> Named(const std::string& name) const;
};

// If the text is invalid, throws an exception that names the file and line.
Ref<Template> ParseTemplate(std::string_view text, const std::string& file = "template", Ref<Pieces> common = nullptr);
Ref<Template> LoadTemplate(const std::string& name); // cached; null if assets/templates/ has no such file
// Throws, naming files and lines, if a component, field, path, child or method of the template doesn't exist.
Ptr<SceneObject> Instantiate(Ref<Template> t, Ptr<SceneObject> parent = nullptr);
// Returns an instance that never wakes and is kept until the game ends. Use it to read a template's fields, or to Clone
// a part of it, but don't change it. Returns null if `t` is null. Throws like Instantiate.
//   auto clips = PrototypeOf(LoadTemplate("Animations/cow"))->Get<ClipPlayer>()->States();
Ptr<SceneObject> PrototypeOf(Ref<Template> t);
// Copies an object in its current state, with everything below it: transforms, what is active or enabled, and the
// fields that templates can set. The copied handlers still call the original's components. If an object needs its own
// handlers, like a cell in a list, instantiate a piece instead.
Ptr<SceneObject> Clone(Ptr<SceneObject> source, Ptr<SceneObject> parent = nullptr);
// Returns an error for every wrong component, field, path, child and handler in the template and in other templates
// that its fields name. Doesn't wake any objects.
std::vector<std::string> CheckTemplate(Ref<Template> t);
