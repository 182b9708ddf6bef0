#include "engine/object/component_type.h"
#include <typeindex>
#include <unordered_map>

static std::unordered_map<std::type_index, ComponentType>& Types() {
    static auto* m = new std::unordered_map<std::type_index, ComponentType>;
    return *m;
}

static std::unordered_map<std::string_view, const ComponentType*>& Names() {
    static auto* m = new std::unordered_map<std::string_view, const ComponentType*>;
    return *m;
}

void RegisterComponent(const std::type_info& t, ComponentType type) {
    auto& known = Types()[t] = std::move(type);
    Names()[known.name] = &known;
}

const ComponentType* FindComponentType(std::string_view name) {
    auto it = Names().find(name);
    return it == Names().end() ? nullptr : it->second;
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
    auto& type = Types()[t]; // one that is not registered gets an entry without fields and methods
    if (type.name.empty()) type.name = detail::Demangled(t);
    if (!type.baseType && type.base && *type.base != typeid(Component)) {
        auto& base = TypeOf(*type.base);
        type.baseType = &base;
        if (!base.fields)
            LogException(type.name.c_str(), ("COMPONENT names a base without registration: " + base.name).c_str());
    }
    return type;
}

// ---- the first component of its type shows where the type keeps its callbacks and its children
static ComponentType* scanned;
static char* scannedAt;
static size_t scannedSize;

static bool InScanned(void* p) { return p >= scannedAt && p < scannedAt + scannedSize; }

static uint32_t Offset(void* p) { return uint32_t(static_cast<char*>(p) - scannedAt); }

const ComponentType* detail::BeginMake(const std::type_info& t, void* memory, size_t size) {
    auto& type = TypeOf(t);
    if (!std::exchange(type.scanned, true)) {
        scanned = &type;
        scannedAt = static_cast<char*>(memory);
        scannedSize = size;
        FnBase::scanning = true;
    }
    return &type;
}

void detail::EndMake() { FnBase::scanning = false; }

void FnBase::Found(FnBase* f) noexcept {
    if (InScanned(f)) scanned->callbacks.push_back(Offset(f));
}

void detail::FoundChild(void* at, const char* path, bool needed, bool (*bind)(void*, Ptr<SceneObject>)) {
    if (InScanned(at)) scanned->children.push_back({Offset(at), needed, path, bind});
}

std::vector<std::string> Component::BindChildren() {
    std::vector<std::string> missing;
    for (auto& c : type_->children)
        if (!c.bind(reinterpret_cast<char*>(this) + c.offset, object->Find(c.path)) && c.needed)
            missing.push_back("no child '" + std::string(c.path) + "' of that kind in " + object->name);
    return missing;
}
