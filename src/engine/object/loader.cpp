/*
 * Builds trees of scene objects from templates, copies existing trees, and turns the text of
 * template fields into values. Build and Copy both work in two passes: first all objects and
 * components, then the fields, because a field may refer to an object that comes later in the
 * tree. Set looks up a field by its key and calls its reader, which uses the Loader again for
 * paths and handlers. Instantiate and Copy wake the finished tree, unless another load is still
 * running.
 */
#include "engine/object/loader.h"
#include "engine/math/vec4.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include <stdexcept>

// ---- values
void Loader::ThrowExpected(std::string_view text, const char* wanted) {
    throw std::runtime_error("expected " + std::string(wanted) + ", found '" + std::string(text) + "'");
}

void ReadField(bool& v, std::string_view s, Loader&) {
    v = s == "1" || s == "true";
    // v is false both for a valid "0" and for nonsense, so the text has to be checked again.
    if (!v && s != "0" && s != "false") Loader::ThrowExpected(s, "true or false");
}

void ReadField(std::string& v, std::string_view s, Loader&) { v = s; }

// If a number is missing, its variable stays unchanged.
static void ReadNumbers(std::initializer_list<float*> all, std::string_view s) {
    // An empty item counts as missing: "1,,3" sets x and z but leaves y alone.
    for (float* f : all)
        if (auto number = Loader::Next(s); !number.empty() && !Parse(number, *f))
            Loader::ThrowExpected(number, "number");
}

void ReadField(Vec2& v, std::string_view s, Loader&) { ReadNumbers({&v.x, &v.y}, s); }

void ReadField(Vec3& v, std::string_view s, Loader&) { ReadNumbers({&v.x, &v.y, &v.z}, s); }

void ReadField(Vec4& v, std::string_view s, Loader&) { ReadNumbers({&v.x, &v.y, &v.z, &v.w}, s); }

void ReadField(Ptr<SceneObject>& v, std::string_view s, Loader& l) {
    if (!s.empty()) v = l.Resolve(s);
}

void ReadField(Action<>& v, std::string_view s, Loader& l) { v = l.Handler(s); }

std::string_view Loader::Next(std::string_view& s) {
    size_t n = 0;
    // Only a comma outside brackets ends the item: "[a,b],[c,d]" stops at n = 5, returns "a,b" and
    // leaves "[c,d]".
    for (int depth = 0; n < s.size() && (depth || s[n] != ','); ++n) depth += (s[n] == '[') - (s[n] == ']');
    auto one = s.substr(0, n);
    // The last item has no comma after it, so n + 1 would go past the end.
    s.remove_prefix(std::min(n + 1, s.size()));
    if (one.size() > 1 && one.front() == '[' && one.back() == ']') one = one.substr(1, one.size() - 2);
    return one;
}

static Ptr<SceneObject> Ancestor(Ptr<SceneObject> object, std::string_view path) { // path: "..", "../.." and so on
    // Each step reads two characters and skips the slash: "../.." is checked at 0 and 3 and gives
    // the grandparent. "../Child" becomes null at 3, and Resolve then searches for the whole path
    // from the root.
    for (size_t at = 0; object && at < path.size(); at += 3)
        object = path.substr(at, 2) == ".." ? object->Parent() : nullptr;
    return object;
}

Ptr<SceneObject> Loader::Resolve(std::string_view path) {
    if (auto above = path.starts_with("..") ? Ancestor(here, path) : nullptr) return above;
    auto o = path == "." ? here : path.starts_with("./") ? here->Find(path.substr(2)) : root->Find(path);
    if (!o) ThrowExpected(path, "path in the template");
    return o;
}

Action<> Loader::Handler(std::string_view s) {
    std::string_view whole = s, argument;
    size_t open = s.find('(');
    if (open != s.npos) {
        // For "Method(3)", open is 6 and the length is 9 - 6 - 2 = 1, which leaves "3".
        argument = s.substr(open + 1, s.size() - open - 2);
        s = s.substr(0, open);
    }
    // The argument has been cut off by now, so a colon inside it can't be mistaken for the end of
    // the path.
    size_t colon = s.rfind(':');
    auto o = colon == s.npos ? root : Resolve(s.substr(0, colon));
    auto name = colon == s.npos ? s : s.substr(colon + 1);
    // If several components have a method of this name, the first one is used.
    for (auto& c : o->Components())
        if (auto* m = c->type_->FindMethod(name)) {
            if (bool(m->bind) != (open != s.npos))
                ThrowExpected(whole, m->bind ? "call with an argument" : "call without an argument");
            if (m->bind) return m->bind(c.get(), argument, *this);
            // The Ptr doesn't keep the component alive. Once the component is destroyed, the
            // callback does nothing.
            return [p = Ptr<Component>(c), m] {
                if (p) m->call(p.get(), {});
            };
        }
    ThrowExpected(whole, "method of the template");
}

// ---- objects
static std::vector<Ref<Template>>* met; // the templates named in fields, while CheckTemplate is collecting them

void ReadField(Ref<Template>& v, std::string_view s, Loader& l) {
    v = l.from ? l.from->Named(std::string(s)) : nullptr;
    if (!v) Loader::ThrowExpected(s, "piece or template");
    if (met) met->push_back(v);
}

Ptr<SceneObject> Instantiate(Ref<Template> t, Ptr<SceneObject> parent) {
    // Ends endless recursion, such as a template whose creation instantiates the same template
    // again.
    NestedCall nested;
    std::vector<std::string> errors;
    auto o = Loader::Build(*t, parent, errors);
    if (errors.empty()) {
        if (!SceneObject::loading_) o->UpdateActive();
        return o;
    }
    // A tree with errors is never handed out. The exception lists all its errors, one per line.
    DestroyNow(o);
    std::string all;
    for (auto& e : errors) all += (all.empty() ? "" : "\n") + e;
    throw std::runtime_error(all);
}

namespace {
// It is a counter and not a flag because loads can be nested. The destructor lowers it even if an
// exception is thrown.
struct Loading { // while one exists, objects don't wake
    int& depth;

    explicit Loading(int& d) : depth(d) { ++depth; }

    ~Loading() { --depth; }
};

template<class From> Ptr<SceneObject> MakeLike(const From& from, bool active, Ptr<SceneObject> parent) {
    auto o = SceneObject::Create(from.name, parent);
    o->tag = from.tag;
    o->layer = from.layer;
    o->position = from.position;
    o->scale = from.scale;
    o->rotation = from.rotation;
    o->SetActive(active);
    return o;
}

Ptr<SceneObject> Above(Ptr<SceneObject> object, int levels) {
    while (levels-- > 0) object = object->Parent();
    return object;
}

struct Prototypes final : Obj {
    struct Kept {
        Ref<Template> from; // keeps the template alive, so that no other one gets its address
        Ptr<SceneObject> object;
    };
    Ptr<SceneObject> shelf;
    std::unordered_map<const Template*, Kept> all;
};

PerGame<Prototypes> prototypes;
}

// Returns the same object for a template each time, and builds it on first use or if it has been
// destroyed since.
Ptr<SceneObject> PrototypeOf(Ref<Template> t) {
    if (!t) return nullptr;
    auto& shelf = prototypes->shelf;
    if (!shelf) {
        shelf = SceneObject::Create("Prototypes");
        shelf->SetActive(false);
        Scene::KeepThroughLoads(shelf);
    }
    auto& kept = prototypes->all[t.get()];
    // The reference stays valid even if Instantiate adds entries to the map. If it throws, the
    // entry stays without an object and the next call tries again.
    if (!kept.object) kept = {t, Instantiate(t, shelf)};
    return kept.object;
}

// Rejects handlers such as onClick=.:OnClick. The message OnClick already calls that method, so it would run twice, or
// call itself endlessly.
static void RejectHandlerOfSameMessage(Loader& l, std::string_view key, std::string_view handler) {
    size_t colon = handler.rfind(':');
    std::string_view method = handler.substr(colon == handler.npos ? 0 : colon + 1);
    // Compares what follows the first two letters: "Click" of onClick with "Click" of OnClick.
    if (!key.starts_with("on") || !method.starts_with("On") || key.substr(2) != method.substr(2)) return;
    // A handler without a path belongs to the root, as in Handler. The same method on a different
    // object is allowed.
    auto target = colon == handler.npos ? l.root : l.Resolve(handler.substr(0, colon));
    if (target == l.here) throw std::runtime_error("leave out " + std::string(handler) + ", which is called anyway");
}

void Loader::Set(Component& c, const std::string& key, const std::string& value) {
    if (key == "disabled") {
        c.enabled_ = value == "0";
        return;
    }
    auto* field = c.type_->FindField(key);
    if (!field) throw std::runtime_error("no field " + key);
    try {
        RejectHandlerOfSameMessage(*this, key, value);
        field->read(reinterpret_cast<char*>(&c) + field->offset, value, *this);
    } catch (const std::exception& e) {
        // Adds the key here; Build puts the file, line and component type in front.
        throw std::runtime_error(key + ": " + e.what());
    }
}

Ptr<SceneObject> Loader::Build(const Template& t, Ptr<SceneObject> parent, std::vector<std::string>& errors) {
    struct Todo {
        Ptr<Component> c;
        Ptr<SceneObject> here;
        const TemplateNode::Comp* from;
    };

    std::vector<Todo> todo;
    auto fail = [&](const TemplateNode::Comp& c, const std::string& m) {
        // A component that came from another template is reported with that template's file.
        auto& file = c.origin.from ? c.origin.from->file : t.file;
        errors.push_back(file + ":" + std::to_string(c.line) + ": " + c.type + ": " + m);
    };
    auto make = [&](auto& self, const TemplateNode& n, Ptr<SceneObject> up) -> Ptr<SceneObject> {
        auto o = MakeLike(n, n.active, up);
        for (auto& c : n.comps) {
            try {
                auto added = o->Add(c.type);
                if (!added) throw std::runtime_error("no such component");
                // The entry points into the template, so the template must outlive this call.
                todo.push_back({added, o, &c});
            } catch (const std::exception& e) {
                // A component that can't be added is reported and left out, and building goes on,
                // so that one run finds as many errors as possible.
                fail(c, e.what());
            }
        }
        for (auto& child : n.children) self(self, child, o);
        return o;
    };
    Loading loading(SceneObject::loading_);
    auto top = make(make, t.root, parent);
    for (auto& d : todo) { // references can only be resolved when the whole tree exists
        for (auto& [key, value, origin] : d.from->fields) try {
                Loader l{top, d.here, &t};
                // Such a field's paths start at the root of its own template, which is
                // origin.depth levels above the component's object. With a depth of 2, that is the
                // grandparent.
                if (origin.from) l = {Above(d.here, origin.depth), d.here, origin.from.get()};
                l.Set(*d.c, key, value);
            } catch (const std::exception& e) {
                fail(*d.from, e.what());
            }
        // Children are bound after the component's fields have been set, and missing ones count as
        // errors too.
        for (auto& missing : d.c->BindChildren()) fail(*d.from, missing);
    }
    return top;
}

Ptr<SceneObject> Clone(Ptr<SceneObject> source, Ptr<SceneObject> parent) { return Loader::Copy(*source, parent); }

Ptr<SceneObject> Loader::Copy(const SceneObject& source, Ptr<SceneObject> parent) {
    Twins twins;
    std::vector<std::pair<const Component*, Component*>> components;
    auto make = [&](auto& self, const SceneObject& from, Ptr<SceneObject> up) -> Ptr<SceneObject> {
        auto o = MakeLike(from, from.active_, up);
        twins.copies[&from] = o.get();
        // A component whose type has no add function is left out. Pointers to it still lead to the
        // original.
        for (auto& c : from.Components())
            if (auto p = c->type_->add ? c->type_->add(*o) : nullptr) {
                twins.copies[c.get()] = p.get();
                components.push_back({c.get(), p.get()});
            }
        // Loops over a copy of the list, because the new tree may be added to these same children.
        for (auto& child : std::vector(from.Children()))
            // Skips the copy, which may itself be below its original.
            if (child.get() != twins.Of(&source)) self(self, *child, o);
        return o;
    };
    Ptr<SceneObject> top;
    {
        // The block ends this before loading_ is tested below; otherwise the copy would never wake
        // here.
        Loading loading(SceneObject::loading_);
        top = make(make, source, parent);
        // By now twins is complete, so pointers within the tree can be redirected to the copies,
        // whatever their order.
        for (auto [from, to] : components) {
            to->enabled_ = from->enabled_;
            // Base types have field tables of their own. A table ends with an entry that has no
            // name.
            for (auto* type = from->type_; type; type = type->baseType)
                for (auto* f = type->fields; f && f->name; ++f)
                    f->copy(reinterpret_cast<char*>(to) + f->offset, reinterpret_cast<const char*>(from) + f->offset,
                        twins);
            // Unlike in Build, a missing child is only logged, and the copy is still returned.
            for (auto& missing : to->BindChildren()) LogException(to->TypeName(), missing.c_str());
        }
    }
    if (!SceneObject::loading_) top->UpdateActive();
    return top;
}

std::vector<std::string> CheckTemplate(Ref<Template> t) {
    std::vector<std::string> errors;
    std::vector<Ref<Template>> named{t};
    met = &named;
    auto shelf = SceneObject::Create("check");
    shelf->SetActive(false); // objects below it don't wake
    // Reading fields appends the templates they name to this vector, so they are checked as well.
    // An index stays valid when the vector grows, an iterator wouldn't.
    for (size_t i = 0; i < named.size(); ++i) Loader::Build(*Ref(named[i]), shelf, errors);
    // The vector is local, so the pointer must not outlast this call.
    met = nullptr;
    DestroyNow(shelf);
    return errors;
}
