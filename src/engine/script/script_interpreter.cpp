#include "engine/script/script_interpreter.h"
#include "engine/script/pattern_cost.h"
#include <algorithm>
#include <chrono>
#include <cstdlib>
// These headers belong to Lua's C++ build, whose errors are exceptions, so that destructors run. lua.hpp would look for
// the names of the C build.
#include <lauxlib.h>
#include <lua.h>
#include <lualib.h>

struct ScriptCore {
    ScriptInterpreter& owner;
    ScriptInterpreter::Limits limits;
    lua_State* L = nullptr;
    size_t used = 0, collectAt = limits.memory / 2;
    int64_t steps = 0;                                // steps left for the current call from C++ code
    std::chrono::steady_clock::time_point began = {}; // when the current call from C++ code began
    int depth = 0;
    std::string stack = {}; // call stack of the last error

    static ScriptCore& Of(lua_State* L) { return **static_cast<ScriptCore**>(lua_getextraspace(L)); }
    void Push(const ScriptValue& v);
    ScriptValue Read(int at);
    ScriptValue Call(int args); // the function and its arguments are on top of the stack
};

struct ScriptValue::Held : Obj {
    Ptr<ScriptInterpreter> owner;
    int reference;
    bool isFunction;

    Held(ScriptInterpreter& owner, int reference, bool isFunction)
        : owner(&owner), reference(reference), isFunction(isFunction) {}
    ~Held() override {
        if (auto* core = Interpreter()) luaL_unref(core->L, LUA_REGISTRYINDEX, reference);
    }
    ScriptCore* Interpreter() const { // null if it has been destroyed
        return owner && owner->core_->L ? owner->core_.get() : nullptr;
    }
};

namespace {

constexpr char objectKind[] = "object", functionKind[] = "function of the program";
constexpr int stepsPerLook = 100;

// Restores the stack, and keeps the interpreter alive, because what a script calls may release it.
struct StackGuard {
    ScriptCore& core;
    Ref<ScriptInterpreter> keep = &core.owner;
    int top = lua_gettop(core.L);
    ~StackGuard() { lua_settop(core.L, top); }
};

// ---- limits
void* Allocate(void* core, void* block, size_t before, size_t size) {
    auto& c = *static_cast<ScriptCore*>(core);
    if (!block) before = 0; // for a new block, Lua passes the kind of object here
    if (size > before && c.used + size - before > c.limits.memory) return nullptr;
    c.used += size - before;
    if (size) return std::realloc(block, size);
    std::free(block);
    return nullptr;
}

void CountSteps(lua_State* L, lua_Debug*);

// Ends a script that has run too long. Counting steps isn't enough, because one step may search a very long string.
void EndIfTooLong(lua_State* L) {
    ScriptCore& core = ScriptCore::Of(L);
    std::chrono::duration<double> running = std::chrono::steady_clock::now() - core.began;
    if (core.steps > 0 && running.count() < core.limits.seconds) return;
    lua_sethook(L, CountSteps, LUA_MASKCOUNT, 1); // if a script catches the error, its next step fails again
    luaL_error(L, "ran too long");
}

// Collects garbage before memory runs out. Once it has run out, Lua would collect garbage without calling finalizers,
// which doesn't free the program's objects.
void CollectInTime(ScriptCore& core) {
    if (core.used <= core.collectAt) return;
    lua_gc(core.L, LUA_GCCOLLECT);
    core.collectAt = core.used + (core.limits.memory - core.used) / 2;
}

void CountSteps(lua_State* L, lua_Debug*) {
    CollectInTime(ScriptCore::Of(L));
    ScriptCore::Of(L).steps -= stepsPerLook;
    EndIfTooLong(L);
}

// Calls a function of Lua's libraries, whose steps aren't counted. So `refuse` first rejects or replaces arguments
// that could keep the function busy forever.
template<void (*refuse)(lua_State*)> int Checked(lua_State* L) {
    EndIfTooLong(L);
    refuse(L);
    lua_pushvalue(L, lua_upvalueindex(1));
    lua_insert(L, 1);
    lua_call(L, lua_gettop(L) - 1, LUA_MULTRET);
    return lua_gettop(L);
}

std::string_view TextAt(lua_State* L, int at) {
    size_t size = 0;
    const char* text = luaL_checklstring(L, at, &size);
    return {text, size};
}

void RefuseSearch(lua_State* L, double comparisons) {
    if (comparisons > 1e9) luaL_error(L, "pattern too costly for this text");
}

void RefuseCostlyPattern(lua_State* L) { RefuseSearch(L, PatternCost(TextAt(L, 2), TextAt(L, 1).size())); }

void RefuseCostlyLoop(lua_State* L) { RefuseSearch(L, PatternCost(TextAt(L, 2), TextAt(L, 1).size(), false)); }

void RefuseCostlyFind(lua_State* L) {
    bool plain = lua_toboolean(L, 4);
    if (!plain) return RefuseCostlyPattern(L);
    RefuseSearch(L, double(TextAt(L, 1).size()) * double(TextAt(L, 2).size()));
}

// Returns whether memory could hold `count` items of at least one byte. Copies of an empty string and gaps in a table
// need no memory, so the memory limit doesn't stop them.
bool CouldExist(lua_State* L, lua_Integer count) { return count <= lua_Integer(ScriptCore::Of(L).limits.memory); }

void RefuseEndlessCopies(lua_State* L) {
    if (!CouldExist(L, luaL_checkinteger(L, 2))) luaL_error(L, "not enough memory");
}

void RefuseFalseLength(lua_State* L) {
    if (luaL_getmetafield(L, 1, "__len") || !CouldExist(L, lua_Integer(lua_rawlen(L, 1))))
        luaL_error(L, "a table with its own or an impossible length");
}

int CompareCounted(lua_State* L) { // compares two items, with the script's own function if it passed one
    --ScriptCore::Of(L).steps;
    EndIfTooLong(L);
    if (lua_isnil(L, lua_upvalueindex(1))) {
        lua_pushboolean(L, lua_compare(L, 1, 2, LUA_OPLT));
        return 1;
    }
    lua_pushvalue(L, lua_upvalueindex(1));
    lua_insert(L, 1);
    lua_call(L, 2, 1);
    return 1;
}

// Makes a sort count its comparisons as it runs. Its cost can't be estimated beforehand, because each comparison may
// read two long strings.
void CountComparisons(lua_State* L) {
    if (!lua_isnoneornil(L, 2)) luaL_checktype(L, 2, LUA_TFUNCTION);
    lua_settop(L, 2);
    lua_pushcclosure(L, CompareCounted, 1);
}

void RefuseFinalizer(lua_State* L) { // rejects __gc, because a finalizer's steps wouldn't be counted
    luaL_checktype(L, 1, LUA_TTABLE);
    if (!lua_istable(L, 2)) return;
    lua_pushliteral(L, "__gc");
    lua_rawget(L, 2);
    if (!lua_isnil(L, -1)) luaL_error(L, "scripts can't use __gc");
    lua_pop(L, 1);
}

// Calls gmatch's iterator, and ends it after the last match. Otherwise a script could call it forever, and each call
// would search the rest of the text.
int NextMatch(lua_State* L) {
    EndIfTooLong(L);
    if (lua_isnil(L, lua_upvalueindex(1))) return 0;
    lua_settop(L, 0);
    lua_pushvalue(L, lua_upvalueindex(1));
    lua_call(L, 0, LUA_MULTRET);
    if (lua_gettop(L) == 0 || lua_isnil(L, 1)) {
        lua_pushnil(L);
        lua_replace(L, lua_upvalueindex(1));
    }
    return lua_gettop(L);
}

int LoopOverMatches(lua_State* L) { // replaces gmatch; the upvalue is the library's own function
    lua_pushvalue(L, lua_upvalueindex(1));
    lua_insert(L, 1);
    lua_call(L, lua_gettop(L) - 1, 1);
    lua_pushcclosure(L, NextMatch, 1);
    return 1;
}

template<void (*refuse)(lua_State*)> void Check(lua_State* L, std::initializer_list<const char*> names) {
    for (const char* name : names) { // of functions in the table on top of the stack
        lua_getfield(L, -1, name);
        lua_pushcclosure(L, Checked<refuse>, 1);
        lua_setfield(L, -2, name);
    }
}

void Remove(lua_State* L, std::initializer_list<const char*> names) {
    for (const char* name : names) {
        lua_pushnil(L);
        lua_setfield(L, -2, name);
    }
}

// ---- the program's objects and functions, for scripts
template<class F> int Shielded(lua_State* L, F run) { // turns the program's exceptions into script errors
    try {
        return run(ScriptCore::Of(L));
    } catch (const std::exception& e) {
        luaL_where(L, 1);
        lua_pushstring(L, e.what());
    }
    lua_concat(L, 2);
    return lua_error(L);
}

template<class T> T& Program(lua_State* L, int at) { return *static_cast<T*>(lua_touserdata(L, at)); }

template<class T> void PushProgram(lua_State* L, const T& v, const char* kind) {
    new (lua_newuserdatauv(L, sizeof(T), 0)) T(v);
    luaL_setmetatable(L, kind);
}

template<class T> int Release(lua_State* L) {
    // The Ref is only emptied, not destroyed, because a table with weak keys can still pass it to a script.
    Program<T>(L, 1) = nullptr;
    return 0;
}

int CallProgram(lua_State* L) {
    return Shielded(L, [L](ScriptCore& core) {
        ScriptArgs args;
        for (int i = 1; i <= lua_gettop(L); ++i) args.push_back(core.Read(i));
        core.Push(Program<ScriptFunction>(L, lua_upvalueindex(1))(args));
        return 1;
    });
}

ScriptObject& Self(lua_State* L, int at = 1) {
    return **static_cast<Ref<ScriptObject>*>(luaL_checkudata(L, at, objectKind));
}

int GetMember(lua_State* L) {
    return Shielded(L, [L](ScriptCore& core) {
        core.Push(Self(L).Get(core.Read(2)));
        return 1;
    });
}

int SetMember(lua_State* L) {
    return Shielded(L, [L](ScriptCore& core) {
        Self(L).Set(core.Read(2), core.Read(3));
        return 0;
    });
}

int CountMembers(lua_State* L) {
    return Shielded(L, [L](ScriptCore& core) {
        core.Push(Self(L).Keys().size());
        return 1;
    });
}

int SameObject(lua_State* L) {
    return Shielded(L, [L](ScriptCore& core) {
        core.Push(Self(L).Same(Self(L, 2)));
        return 1;
    });
}

int Describe(lua_State* L) {
    return Shielded(L, [L](ScriptCore& core) {
        core.Push(Self(L).Text());
        return 1;
    });
}

int NextMember(lua_State* L) { // upvalues: the object, its keys, the index of the last one
    return Shielded(L, [L](ScriptCore& core) {
        lua_Integer i = lua_tointeger(L, lua_upvalueindex(3)) + 1;
        lua_pushinteger(L, i);
        lua_replace(L, lua_upvalueindex(3));
        if (lua_rawgeti(L, lua_upvalueindex(2), i) == LUA_TNIL) return 1;
        core.Push(Self(L, lua_upvalueindex(1)).Get(core.Read(-1)));
        return 2;
    });
}

int LoopOverMembers(lua_State* L) {
    return Shielded(L, [L](ScriptCore& core) {
        lua_pushvalue(L, 1);
        lua_newtable(L);
        lua_Integer count = 0;
        for (auto& key : Self(L).Keys()) {
            core.Push(key);
            lua_rawseti(L, -2, ++count);
        }
        lua_pushinteger(L, 0);
        lua_pushcclosure(L, NextMember, 3);
        return 1;
    });
}

// ---- preparing a new interpreter
void PrepareKinds(lua_State* L) {
    const luaL_Reg object[] = {{"__index", GetMember}, {"__newindex", SetMember}, {"__len", CountMembers},
        {"__eq", SameObject}, {"__tostring", Describe}, {"__pairs", LoopOverMembers},
        {"__gc", Release<Ref<ScriptObject>>}, {}};
    const luaL_Reg function[] = {{"__gc", Release<ScriptFunction>}, {}};
    for (auto [kind, methods] : {std::pair(objectKind, object), std::pair(functionKind, function)}) {
        luaL_newmetatable(L, kind);
        luaL_setfuncs(L, methods, 0);
        lua_pushboolean(L, false);
        lua_setfield(L, -2, "__metatable"); // hides the metatable from scripts
        lua_pop(L, 1);
    }
}

// Replaces the library's xpcall, which wouldn't count the handler's steps after a script has run too long.
int CallWithHandler(lua_State* L) {
    luaL_checktype(L, 2, LUA_TFUNCTION);
    lua_pushvalue(L, 1);
    lua_insert(L, 3); // the function, the handler, and the function again before its arguments
    bool succeeded = lua_pcall(L, lua_gettop(L) - 3, LUA_MULTRET, 0) == LUA_OK;
    if (succeeded)
        lua_remove(L, 2);
    else
        lua_pcall(L, 1, 1, 0);
    luaL_checkstack(L, 1, nullptr);
    lua_pushboolean(L, succeeded);
    lua_replace(L, 1);
    return lua_gettop(L);
}

void OpenLibraries(lua_State* L) {
    luaL_requiref(L, LUA_GNAME, luaopen_base, 1);
    Remove(L, {"dofile", "loadfile", "load", "collectgarbage", "print", "warn"});
    Check<RefuseFinalizer>(L, {"setmetatable"});
    lua_register(L, "xpcall", CallWithHandler);
    luaL_requiref(L, LUA_STRLIBNAME, luaopen_string, 1);
    Remove(L, {"dump"});
    Check<RefuseCostlyPattern>(L, {"match", "gsub"});
    lua_getfield(L, -1, "gmatch");
    lua_pushcclosure(L, LoopOverMatches, 1);
    lua_setfield(L, -2, "gmatch");
    Check<RefuseCostlyLoop>(L, {"gmatch"});
    Check<RefuseCostlyFind>(L, {"find"});
    Check<RefuseEndlessCopies>(L, {"rep"});
    luaL_requiref(L, LUA_TABLIBNAME, luaopen_table, 1);
    Remove(L, {"move"});
    Check<RefuseFalseLength>(L, {"insert", "remove", "sort", "concat", "unpack"});
    Check<CountComparisons>(L, {"sort"});
    luaL_requiref(L, LUA_MATHLIBNAME, luaopen_math, 1);
    luaL_requiref(L, LUA_UTF8LIBNAME, luaopen_utf8, 1);
    lua_settop(L, 0);
}

int KeepStack(lua_State* L) {
    // Strings are used directly: if a script has added a __tostring to them, its steps wouldn't be counted here.
    const char* what = lua_isstring(L, 1) ? lua_tostring(L, 1) : luaL_tolstring(L, 1, nullptr);
    luaL_traceback(L, L, nullptr, 1);
    ScriptCore::Of(L).stack = lua_tostring(L, -1);
    lua_pushstring(L, what);
    return 1;
}

struct ScriptText { // the script being loaded
    std::string_view rest;
    std::string name;
};

// Gives lua_load the next piece of the script. Pieces are short, because the time limit is only checked between them.
const char* NextPiece(lua_State* L, void* text, size_t* size) {
    constexpr size_t longest = 1024;
    EndIfTooLong(L);
    auto& rest = static_cast<ScriptText*>(text)->rest;
    auto piece = rest.substr(0, longest);
    rest.remove_prefix(piece.size());
    *size = piece.size();
    return piece.data();
}

int ReadAndRun(lua_State* L) {
    auto& text = *static_cast<ScriptText*>(lua_touserdata(L, 1));
    if (lua_load(L, NextPiece, &text, text.name.c_str(), "t") != LUA_OK) return lua_error(L);
    lua_call(L, 0, 1);
    return 1;
}

// Called for errors outside of protected calls, such as a lack of memory.
int Fail(lua_State* L) { throw ScriptError(lua_tostring(L, -1)); }
}

ScriptInterpreter::ScriptInterpreter(Limits limits) : core_(new ScriptCore{.owner = *this, .limits = limits}) {
    lua_State* L = core_->L = lua_newstate(Allocate, core_.get());
    if (!L) throw ScriptError("no memory for scripts");
    *static_cast<ScriptCore**>(lua_getextraspace(L)) = core_.get();
    lua_atpanic(L, Fail);
    PrepareKinds(L);
    OpenLibraries(L);
}

ScriptInterpreter::~ScriptInterpreter() {
    // L becomes null first, because the objects that this destroys may hold tables and functions of this interpreter.
    lua_close(std::exchange(core_->L, nullptr));
}

void ScriptInterpreter::CollectGarbage() { lua_gc(core_->L, LUA_GCCOLLECT); }

ScriptValue ScriptInterpreter::Run(std::string_view text, const std::string& chunkName) {
    StackGuard guard{*core_};
    ScriptText source{text, "=" + chunkName};
    lua_pushcfunction(core_->L, ReadAndRun);
    lua_pushlightuserdata(core_->L, &source);
    return core_->Call(1);
}

ScriptValue ScriptInterpreter::Global(const std::string& name) {
    StackGuard guard{*core_};
    lua_pushglobaltable(core_->L);
    lua_pushstring(core_->L, name.c_str());
    lua_rawget(core_->L, -2);
    return core_->Read(-1);
}

void ScriptInterpreter::SetGlobal(const std::string& name, const ScriptValue& value) {
    StackGuard guard{*core_};
    lua_pushglobaltable(core_->L);
    lua_pushstring(core_->L, name.c_str());
    core_->Push(value);
    lua_rawset(core_->L, -3);
}

ScriptValue ScriptInterpreter::NewTable() {
    StackGuard guard{*core_};
    lua_newtable(core_->L);
    return core_->Read(-1);
}

ScriptInterpreter::Place ScriptInterpreter::Where() const {
    lua_Debug at;
    if (!lua_getstack(core_->L, 1, &at)) return {};
    lua_getinfo(core_->L, "Sl", &at);
    return {at.short_src, at.currentline};
}

void ScriptCore::Push(const ScriptValue& v) {
    luaL_checkstack(L, 10, nullptr);
    if (auto* truth = std::get_if<bool>(&v.v_))
        lua_pushboolean(L, *truth);
    else if (auto* whole = std::get_if<int64_t>(&v.v_))
        lua_pushinteger(L, *whole);
    else if (auto* number = std::get_if<double>(&v.v_))
        lua_pushnumber(L, *number);
    else if (auto* text = std::get_if<std::string>(&v.v_))
        lua_pushlstring(L, text->data(), text->size());
    else if (auto* object = std::get_if<Ref<ScriptObject>>(&v.v_))
        PushProgram(L, *object, objectKind);
    else if (auto* function = std::get_if<ScriptFunction>(&v.v_)) {
        PushProgram(L, *function, functionKind);
        lua_pushcclosure(L, CallProgram, 1);
    } else if (v.Interpreter() == this)
        lua_rawgeti(L, LUA_REGISTRYINDEX, std::get<Ref<ScriptValue::Held>>(v.v_)->reference);
    else
        lua_pushnil(L);
}

ScriptValue ScriptCore::Read(int at) {
    switch (lua_type(L, at)) {
    case LUA_TBOOLEAN: return bool(lua_toboolean(L, at));
    case LUA_TNUMBER:
        if (lua_isinteger(L, at)) return lua_tointeger(L, at);
        return lua_tonumber(L, at);
    case LUA_TSTRING: {
        size_t size;
        const char* text = lua_tolstring(L, at, &size);
        return std::string(text, size);
    }
    case LUA_TUSERDATA: return Program<Ref<ScriptObject>>(L, at); // the only userdata that scripts have
    case LUA_TTABLE:
    case LUA_TFUNCTION: {
        bool isFunction = lua_isfunction(L, at);
        lua_pushvalue(L, at);
        ScriptValue v;
        v.v_ = New<ScriptValue::Held>(owner, luaL_ref(L, LUA_REGISTRYINDEX), isFunction);
        return v;
    }
    default: return {};
    }
}

ScriptValue ScriptCore::Call(int args) {
    int function = lua_gettop(L) - args;
    lua_pushcfunction(L, KeepStack);
    lua_insert(L, function);
    if (depth++ == 0) {
        CollectInTime(*this);
        steps = limits.steps;
        began = std::chrono::steady_clock::now();
        lua_sethook(L, CountSteps, LUA_MASKCOUNT, stepsPerLook);
    }
    stack.clear();
    int status = lua_pcall(L, args, 1, function);
    --depth;
    if (status != LUA_OK) throw ScriptError(lua_tostring(L, -1), stack);
    return Read(-1);
}

// ---- tables and functions, for the program
ScriptCore* ScriptValue::Interpreter() const {
    auto* held = std::get_if<Ref<Held>>(&v_);
    return held ? (*held)->Interpreter() : nullptr;
}

bool ScriptValue::IsNull() const {
    return std::holds_alternative<std::monostate>(v_) || (std::holds_alternative<Ref<Held>>(v_) && !Interpreter());
}

bool ScriptValue::IsTable() const { return Interpreter() && !std::get<Ref<Held>>(v_)->isFunction; }

bool ScriptValue::IsFunction() const {
    return std::holds_alternative<ScriptFunction>(v_) || (Interpreter() && std::get<Ref<Held>>(v_)->isFunction);
}

ScriptValue ScriptValue::Call(const ScriptArgs& args) const {
    if (auto* function = std::get_if<ScriptFunction>(&v_)) return (*function)(args);
    if (!IsFunction()) throw ScriptError("not a function");
    ScriptCore& core = *Interpreter();
    StackGuard guard{core};
    core.Push(*this);
    for (auto& a : args) core.Push(a);
    return core.Call(int(args.size()));
}

ScriptValue ScriptValue::Get(const ScriptValue& key) const {
    if (auto* object = std::get_if<Ref<ScriptObject>>(&v_)) return (*object)->Get(key);
    if (!IsTable()) throw ScriptError("not a table");
    ScriptCore& core = *Interpreter();
    StackGuard guard{core};
    lua_pushcfunction(core.L, [](lua_State* L) { // inside a call, because the table may have an __index function
        lua_gettable(L, 1);
        return 1;
    });
    core.Push(*this);
    core.Push(key);
    return core.Call(2);
}

void ScriptValue::Set(const ScriptValue& key, const ScriptValue& value) const {
    if (auto* object = std::get_if<Ref<ScriptObject>>(&v_)) return (*object)->Set(key, value);
    if (!IsTable()) throw ScriptError("not a table");
    ScriptCore& core = *Interpreter();
    StackGuard guard{core};
    lua_pushcfunction(core.L, [](lua_State* L) {
        lua_settable(L, 1);
        return 0;
    });
    core.Push(*this);
    core.Push(key);
    core.Push(value);
    core.Call(3);
}

std::vector<std::pair<ScriptValue, ScriptValue>> ScriptValue::Entries() const {
    if (!IsTable()) throw ScriptError("not a table");
    ScriptCore& core = *Interpreter();
    StackGuard guard{core};
    core.Push(*this);
    std::vector<std::pair<ScriptValue, ScriptValue>> entries;
    lua_Integer count = 0;
    for (; lua_rawgeti(core.L, -1, count + 1) != LUA_TNIL; lua_pop(core.L, 1))
        entries.emplace_back(++count, core.Read(-1));
    lua_pop(core.L, 1);
    for (lua_pushnil(core.L); lua_next(core.L, -2); lua_pop(core.L, 1)) {
        bool visited =
            lua_isinteger(core.L, -2) && lua_tointeger(core.L, -2) >= 1 && lua_tointeger(core.L, -2) <= count;
        if (!visited) entries.emplace_back(core.Read(-2), core.Read(-1));
    }
    return entries;
}
