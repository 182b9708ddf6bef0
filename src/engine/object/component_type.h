// Registers a component type. Use this only in the .cpp file of the component:
//   COMPONENT(RoadShopWidget, PopupBaseType1, (uiGrid, autoDestruct), (OnClickNotice, OnClickClose))
// The component can then be created by its name. Templates can set the fields in the first list. Messages, and handlers
// in templates, can call the methods in the second. Both lists can be left out:
//   COMPONENT(MailBoxSlot, UIReuseScrollViewCell)
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/object/loader.h"
#include <cstddef>

struct FieldInfo {
    const char* name;
    size_t offset;
    void (*read)(void* field, std::string_view text, Loader& l);
    void (*copy)(void* field, const void* from, const Twins& twins);
    const std::type_info* type;
};
struct MethodInfo {
    const char* name;
    void (*call)(Component* c, const Arg& a);
    // Null if the method takes no argument, or one that can't be read from text.
    Action<> (*bind)(Component* c, std::string_view argument, Loader& l);
};
struct ChildInfo {
    uint32_t offset;
    bool needed;
    const char* path;
    bool (*bind)(void* at, Ptr<SceneObject> o);
};

struct ComponentType {
    std::string name;
    const std::type_info* base = nullptr;
    Ptr<Component> (*add)(SceneObject& o) = nullptr; // null: the type is abstract or not registered
    const FieldInfo* fields = nullptr;               // ends with an empty entry, like `methods`
    const MethodInfo* methods = nullptr;
    // The members below are determined on first use.
    const ComponentType* baseType = nullptr;
    std::vector<uint32_t> callbacks = {};
    std::vector<ChildInfo> children = {};
    bool scanned = false;

    const FieldInfo* FindField(std::string_view name) const; // also searches the base types
    const MethodInfo* FindMethod(std::string_view name) const;
};
void RegisterComponent(const std::type_info& t, ComponentType type);
const ComponentType* FindComponentType(std::string_view name);

namespace detail {
template<class T> void ReadThunk(void* f, std::string_view s, Loader& l) { ReadField(*static_cast<T*>(f), s, l); }
template<class T> void CopyThunk(void* to, const void* from, const Twins& twins) {
    CopyField(*static_cast<T*>(to), *static_cast<const T*>(from), twins);
}
template<class M> struct MethodOf;
template<class C, class R> struct MethodOf<R (C::*)()> {
    template<auto m> static void Call(Component* c, const Arg&) { (static_cast<C*>(c)->*m)(); }
};
template<class C, class R, class A> struct MethodOf<R (C::*)(A)> {
    using Value = std::remove_cvref_t<A>;
    template<auto m> static void Call(Component* c, const Arg& a) { (static_cast<C*>(c)->*m)(a.Get<Value>()); }
    template<auto m> static Action<> Bind(Component* c, std::string_view s, Loader& l) {
        Value v{};
        ReadField(v, s, l);
        return [p = Ptr<Component>(c), v] {
            if (p) (static_cast<C*>(p.get())->*m)(v);
        };
    }
};
template<auto m, class M> constexpr MethodInfo Method(const char* name) {
    if constexpr (requires { typename MethodOf<M>::Value; })
        if constexpr (requires(typename MethodOf<M>::Value& v, Loader& l) { ReadField(v, std::string_view(), l); })
            return {name, &MethodOf<M>::template Call<m>, &MethodOf<M>::template Bind<m>};
    return {name, &MethodOf<M>::template Call<m>, nullptr};
}
template<class T> constexpr auto Adder() -> Ptr<Component> (*)(SceneObject&) {
    if constexpr (std::is_abstract_v<T>)
        return nullptr;
    else
        return [](SceneObject& o) -> Ptr<Component> { return o.Add<T>(); };
}
}

#define RF_PARENS ()
#define RF_EXPAND(...) RF_E3(RF_E3(RF_E3(RF_E3(__VA_ARGS__))))
#define RF_E3(...) RF_E2(RF_E2(RF_E2(RF_E2(__VA_ARGS__))))
#define RF_E2(...) RF_E1(RF_E1(RF_E1(RF_E1(__VA_ARGS__))))
#define RF_E1(...) __VA_ARGS__
#define RF_EACH(m, ...) __VA_OPT__(RF_EXPAND(RF_NEXT(m, __VA_ARGS__)))
#define RF_NEXT(m, a, ...) m(a) __VA_OPT__(RF_AGAIN RF_PARENS(m, __VA_ARGS__))
#define RF_AGAIN() RF_NEXT
#define RF_LIST(...) __VA_ARGS__
#define RF_FIELD(f)                                                                                                    \
    {#f, offsetof(Self, f), &detail::ReadThunk<decltype(Self::f)>, &detail::CopyThunk<decltype(Self::f)>,              \
        &typeid(decltype(Self::f))},
#define RF_METHOD(f) detail::Method<&Self::f, decltype(&Self::f)>(#f),
#define COMPONENT(T, Base, ...) RF_COMPONENT(T, Base, __VA_ARGS__ __VA_OPT__(, )(), (), )
#define RF_COMPONENT(T, Base, Fields, Methods, ...)                                                                    \
    _Pragma("GCC diagnostic push")                                                                                     \
        _Pragma("GCC diagnostic ignored \"-Winvalid-offsetof\"") static const struct Reflect_##T {                     \
        using Self = T;                                                                                                \
        static_assert(std::is_base_of_v<Base, T>);                                                                     \
        static inline const FieldInfo fields[] = {RF_EACH(RF_FIELD, RF_LIST Fields){}};                                \
        static inline const MethodInfo methods[] = {RF_EACH(RF_METHOD, RF_LIST Methods){}};                            \
        Reflect_##T() { RegisterComponent(typeid(T), {#T, &typeid(Base), detail::Adder<T>(), fields, methods}); }      \
    } reflect_##T;                                                                                                     \
    _Pragma("GCC diagnostic pop")

// Lets templates set a field that is a plain struct:
//   FIELDS(ActionSocket, SocketPoint, frontPoint)      reads sockets=[Seat,Front],[Seat2]
#define RF_READ(f) ReadField(v.f, Loader::Next(s), l);
#define FIELDS(T, ...)                                                                                                 \
    static void ReadField(T& v, std::string_view s, Loader& l) { RF_EACH(RF_READ, __VA_ARGS__) }
