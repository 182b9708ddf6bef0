/*
 * Keeps the registered component types and records where each type holds its callbacks and child
 * pointers. COMPONENT fills both maps through RegisterComponent, and TypeOf adds the link to the
 * base type that FindField and FindMethod follow. While the first component of a type is
 * constructed inside a Making, RegisterCallback and RegisterChild store the addresses of its
 * members as offsets. BindChildren later applies the child offsets to a component that has an
 * object.
 */
#include "engine/object/component_type.h"
#include <optional>
#include <typeindex>
#include <unordered_map>

static std::unordered_map<std::type_index, ComponentType>& Types() {
    // Created on first use, because COMPONENT registers types from static constructors, and their
    // order across .cpp files isn't defined.
    static auto* m = new std::unordered_map<std::type_index, ComponentType>;
    return *m;
}

static std::unordered_map<std::string_view, const ComponentType*>& TypesByName() {
    static auto* m = new std::unordered_map<std::string_view, const ComponentType*>;
    return *m;
}

void RegisterComponent(const std::type_info& t, ComponentType type) {
    // The name map points to the entry and to the text of its name; unordered_map doesn't move
    // entries when it grows.
    auto& known = Types()[t] = std::move(type);
    TypesByName()[known.name] = &known;
}

const ComponentType* FindComponentType(std::string_view name) {
    auto it = TypesByName().find(name);
    return it == TypesByName().end() ? nullptr : it->second;
}

const FieldInfo* ComponentType::FindField(std::string_view wanted) const {
    for (auto* t = this; t; t = t->baseType)
        for (auto* f = t->fields; f && f->name; ++f)
            if (f->name == wanted) return f;
    return nullptr;
}

const MethodInfo* ComponentType::FindMethod(std::string_view wanted) const {
    for (auto* t = this; t; t = t->baseType)
        for (auto* m = t->methods; m && m->name; ++m)
            if (m->name == wanted) return m;
    return nullptr;
}

static ComponentType& TypeOf(const std::type_info& t) {
    auto& type = Types()[t]; // an unregistered type gets an entry without fields or methods
    if (type.name.empty()) type.name = detail::Demangled(t);
    if (!type.baseType && type.base && *type.base != typeid(Component)) {
        auto& base = TypeOf(*type.base);
        type.baseType = &base;
        if (!base.fields)
            LogException(
                type.name.c_str(), ("COMPONENT names a base class that isn't registered: " + base.name).c_str());
    }
    return type;
}

// ---- locating callbacks and children, while the first component of a type is being constructed
static detail::Making* making;

detail::Making::Making(const std::type_info& t, size_t size)
    : type(&TypeOf(t)), memory(::operator new(size)), size(size), outer(std::exchange(making, this)),
      scans(!std::exchange(type->scanned, true)) {
    FnBase::scanning = scans;
}

detail::Making::~Making() {
    making = outer;
    // Constructions can nest, so the flag goes back to what the outer one needs.
    FnBase::scanning = outer && outer->scans;
    if (done) return;
    ::operator delete(memory); // the constructor has thrown
    if (!scans) return;
    // The lists may be incomplete after a throw, so they are emptied and the next construction
    // scans again.
    type->scanned = false;
    type->callbacks.clear();
    type->children.clear();
}

static std::optional<uint32_t> OffsetInMade(void* p) { // nullopt: `p` isn't part of the component
    // An address before the component wraps to a huge size_t, so one comparison rejects both
    // sides. With a size of 64, offset 56 passes and 64 doesn't.
    auto offset = size_t(static_cast<char*>(p) - static_cast<char*>(making->memory));
    return offset < making->size ? std::optional(uint32_t(offset)) : std::nullopt;
}

void FnBase::RegisterCallback(FnBase* f) noexcept {
    if (auto at = OffsetInMade(f)) making->type->callbacks.push_back(*at);
}

void detail::RegisterChild(void* at, const char* path, bool needed, bool (*bind)(void*, Ptr<SceneObject>)) {
    if (auto offset = OffsetInMade(at)) making->type->children.push_back({*offset, needed, path, bind});
}

std::vector<std::string> Component::BindChildren() {
    std::vector<std::string> missing;
    for (auto& c : type_->children)
        if (!c.bind(reinterpret_cast<char*>(this) + c.offset, object->Find(c.path)) && c.needed)
            missing.push_back("no child '" + std::string(c.path) + "' of that type in " + object->name);
    return missing;
}
