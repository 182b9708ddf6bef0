// Reads the fields of templates. A new type needs an overload of ReadField; for a plain struct, FIELDS(...) is enough.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/object/parse.h"
#include <string_view>
#include <unordered_map>

struct Template;
struct Vec4;

// Maps the objects and components of a copied tree to their copies.
struct Twins {
    std::unordered_map<const Obj*, Obj*> copies;
    Obj* Of(const Obj* original) const {
        auto it = copies.find(original);
        return it == copies.end() ? nullptr : it->second;
    }
};

struct Loader {
    Ptr<SceneObject> root, here;
    const Template* from = nullptr;
    // Paths that start with a dot begin at the object itself (".", "./Child", ".."), others at the template's root.
    Ptr<SceneObject> Resolve(std::string_view path);
    Action<> Handler(std::string_view text); // reads "Method" (of the root), "Path:Method" or "Method(3)"
    void Set(Component& c, const std::string& key, const std::string& value); // throws if the key or the value is wrong
    // Removes and returns the first item of a list such as a,b or [a,b],[c,d].
    static std::string_view Next(std::string_view& list);
    [[noreturn]] static void ThrowExpected(std::string_view text, const char* wanted);
    // Creates the template's objects, but doesn't wake them yet.
    static Ptr<SceneObject> Build(const Template& t, Ptr<SceneObject> parent, std::vector<std::string>& errors);
    static Ptr<SceneObject> Copy(const SceneObject& source, Ptr<SceneObject> parent);
};

void ReadField(bool& v, std::string_view s, Loader& l);
void ReadField(std::string& v, std::string_view s, Loader& l);
void ReadField(Vec2& v, std::string_view s, Loader& l);
void ReadField(Vec3& v, std::string_view s, Loader& l);
void ReadField(Vec4& v, std::string_view s, Loader& l);
void ReadField(Ptr<SceneObject>& v, std::string_view s, Loader& l);
void ReadField(Action<>& v, std::string_view s, Loader& l);
// Reads the name of another template, or of a piece (see template.h).
void ReadField(Ref<Template>& v, std::string_view s, Loader& l);
template<class N>
    requires std::integral<N> || std::floating_point<N>
void ReadField(N& v, std::string_view s, Loader&) {
    if (!Parse(s, v)) Loader::ThrowExpected(s, "number");
}
template<NamedEnum T> void ReadField(T& v, std::string_view s, Loader&) {
    if (!Parse(s, v)) Loader::ThrowExpected(s, TypeOf(v).name);
}
template<class T> void ReadField(Ptr<T>& v, std::string_view s, Loader& l) {
    if (s.empty()) return;
    v = l.Resolve(s)->template Get<T>();
    if (!v) Loader::ThrowExpected(s, detail::NameOf<T>());
}
template<class T> void ReadField(std::vector<T>& v, std::string_view s, Loader& l) {
    v.clear();
    while (!s.empty()) ReadField(v.emplace_back(), Loader::Next(s), l);
}

// Copies a field of an object. A pointer into the original tree becomes a pointer into the copied one.
template<class T> void CopyField(T& to, const T& from, const Twins&) { to = from; }
template<class T> void CopyField(Ptr<T>& to, const Ptr<T>& from, const Twins& twins) {
    to = from;
    if (Obj* twin = from ? twins.Of(from.get()) : nullptr) to = Ptr<T>::Of(dynamic_cast<T*>(twin), twin);
}
template<class T> void CopyField(std::vector<T>& to, const std::vector<T>& from, const Twins& twins) {
    to.resize(from.size());
    for (size_t i = 0; i < from.size(); ++i) CopyField(to[i], from[i], twins);
}
