#!/usr/bin/env python3
"""Rules of the house that the compiler cannot see. usage: tools/lint.py; prints what breaks them, ends with 1 when something does."""
import pathlib, re, subprocess, sys

root = pathlib.Path(__file__).resolve().parent.parent
files = {p.relative_to(root): p.read_text() for d in ('src', 'services', 'tests', 'benchmarks') for p in sorted((root / d).rglob('*')) if p.suffix in ('.h', '.cpp')}
bad = 0
def complain(path, line, why):
    global bad
    bad += 1
    print(f'{path}:{line}: {why}')
def line_of(text, at): return text.count('\n', 0, at) + 1
def plain(text):                                   # comments and texts blanked out, places kept
    return re.sub(r'R"\((.|\n)*?\)"|"(\\.|[^"\\\n])*"|//[^\n]*', lambda m: re.sub(r'[^\n"]', ' ', m[0]), text)
def block(text, at):                               # from the { at `at` to its }
    depth = 0
    for i in range(at, len(text)):
        depth += (text[i] == '{') - (text[i] == '}')
        if depth == 0: return text[at:i + 1]
    return text[at:]
def snake(name): return re.sub(r'(?<=[a-z0-9])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])', '_', name).lower()

# ---- formatting
result = subprocess.run(['clang-format', '--dry-run', '-Werror', *map(str, files)], cwd=root, capture_output=True, text=True)
for path in sorted(set(re.findall(r'^([^:\s]+):\d+:\d+: error', result.stderr, re.M))): complain(path, 1, 'not formatted: clang-format -i FILE')

# ---- line by line
game = lambda p: p.parts[0] == 'src' and p.parts[1] not in ('engine', 'protocol')
rules = [                                          # pattern, reason, where
    (r'\bco_(yield|await)\b', 'write YIELD(...)', lambda p: p.name != 'routine.h'),
    (r'\[(?:[^]\n]*, )?this\]', 'a stored lambda captures [SELF]; [this] only inside Subscribe(this, ...)', game),
    (r'(?<![\w>.])Find\(" *"\)', 'a constant path is a member: Child<TextLabel> title{"Frame/Title"};', game),
    (r'^(inline|\s*static( inline)?) (?!.*\b(const|constexpr|PerGame)\b)[\w:<>*&, ]+( = .*|\{.*)?;$', 'state that changes belongs into a PerGame or a manager', game),
]
for path, text in files.items():
    for n, line in enumerate(plain(text).split('\n'), 1):
        for pattern, why, where in rules:
            if where(path) and re.search(pattern, line) and not ('this' in why and re.search(r'Subscribe\((this|WhileOn\(\))|\.\w+ = \[', line)): complain(path, n, why)

# ---- includes: floors, and light headers
for path, text in files.items():
    floor = path.parts[1] if path.parts[0] == 'src' else 'game'
    for m in re.finditer(r'^#include "([^"]+)"', text, re.M):
        at, target = line_of(text, m.start()), m[1]
        top = target.split('/')[0]
        if path.parts[0] == 'src' and '/' not in target: complain(path, at, 'an include starts at src/')
        if floor == 'engine' and top != 'engine': complain(path, at, 'the engine knows nothing above it')
        if floor == 'protocol' and not re.match('protocol/|engine/object/', target): complain(path, at, 'the protocol knows only engine/object')
        if path.suffix == '.h' and floor not in ('protocol', 'game') and re.match(r'protocol/(?!names|record|list|table)', target): complain(path, at, 'a header takes records from protocol/names.h')

# ---- floors: who may include whom
FLOORS = ('engine protocol foundation scripting core state platform net ui/framework world characters '
          'jobs requests ui/states features app client').split()
KNOW_NO_GAME = FLOORS[:4]
SCREENS_AND_SENDERS = ('net', 'ui/framework', 'ui/states', 'jobs', 'requests', 'features', 'app')
CALL_UPWARDS = ('state/screen_calls.cpp', 'core/game/game_manager.cpp')

def floor_of(name):
    return next(floor for floor in FLOORS if name.startswith(floor + '/'))

def fault_of_include(name, target):
    """Why the file `name` must not include `target`, or None. Both start at src/."""
    own, other = floor_of(name), floor_of(target)
    is_header = name.endswith('.h')
    if FLOORS.index(other) > FLOORS.index(own) and (is_header or own in KNOW_NO_GAME):
        return f'{other} stands above {own}'
    if own in ('core', 'state') and other in SCREENS_AND_SENDERS and name not in CALL_UPWARDS:
        return f'{own} knows no screen and sends nothing: see state/screen_calls.h, core/game/server_clock.h'
    if is_header and own == other == 'features' and name.split('/')[1] != target.split('/')[1]:
        return "a feature's header includes no other feature"

for path, text in files.items():
    if path.parts[0] != 'src': continue
    for m in re.finditer(r'^#include "([^"]+/[^"]+)"', text, re.M):
        if why := fault_of_include(str(path.relative_to('src')), m[1]): complain(path, line_of(text, m.start()), why)

# ---- a header is named after what it declares, or tells in its first line what its family is
for path, text in files.items():
    names = re.findall(r'(?:class|struct|namespace|NAMED_ENUM\(|inline PerGame<\w+>)\s*(?:\[\[\w+\]\] )?(\w+)', text)
    if path.suffix == '.h' and path.parts[0] == 'src' and path.stem not in map(snake, names) and not text.startswith('//'):
        complain(path, 1, 'named after none of its classes, and no first line that says what it holds')

# ---- one name, two types: the linker mixes their functions up. And what a unity build carries into the next file
types = {}
for path, text in files.items():
    spaces, depth = [], 0                          # the open namespaces; '' is the one without a name
    for n, line in enumerate(plain(text).split('\n'), 1):
        if m := re.match(r'namespace ?([\w:]*) ?\{(?!.*\})', line): spaces.append(m[1])
        elif depth == len(spaces):
            if re.match(r'using (namespace|enum)\b', line) and not any(spaces):
                complain(path, n, 'a unity build carries it into the next file: write it inside a named namespace, a class or a function')
            if (m := re.match(r'(?:struct|class) (\w+)(?: final)?(?: : [^;]*)? \{', line)) and '' not in spaces:
                first = types.setdefault((*spaces, m[1]), f'{path}:{n}')
                if first != f'{path}:{n}': complain(path, n, f'{m[1]} is also defined in {first}: put the type of a .cpp into namespace {{ }}')
        depth += line.count('{') - line.count('}')
        del spaces[depth:]

# ---- the files of a folder are compiled in batches, so what one of them keeps to itself needs a name that its neighbours don't use
own_names = {}
for path, text in files.items():
    if path.suffix != '.cpp' or path.parts[0] not in ('src', 'tests') or path.parts[:2] == ('src', 'protocol'): continue
    for m in re.finditer(r'^(?:template<.*> )?(?:(?:static|constexpr) (?:<.*?>|[^=({;\n])*?(\w+) ?[(=;[{]|(?:struct|class) (\w+)[^;:\n]*(?: : .*)?\{)', plain(text), re.M):
        name = m[1] or m[2]
        first = own_names.setdefault((path.parent, name), path)
        if first != path: complain(path, line_of(text, m.start()), f'{name} is also a name of its neighbour {first.name}')

# ---- an override of a hook calls the nearest one above it, or says why not: // instead of the base
hooks = 'Awake|Start|OnEnable|OnDisable|Update|AfterUpdate|OnDestroy|Enter|Leave'
bases, bodies = {}, {}
for path, text in files.items():
    if path.parts[0] != 'src': continue
    for m in re.finditer(r'\b(?:class|struct)\s+(\w+)(?:\s+final)?\s*:\s*(?:public\s+)?(\w+)[^;{()]*\{', text):
        bases[m[1]] = m[2]
        inside = block(text, m.end() - 1)
        for h in re.finditer(r'\bvoid\s+(' + hooks + r')\(\)[^;{}]*\{', inside): bodies[m[1], h[1]] = (path, line_of(text, m.start()), block(inside, h.end() - 1))
    for m in re.finditer(r'^void\s+(\w+)::(' + hooks + r')\(\)[^;{}]*\{', text, re.M): bodies[m[1], m[2]] = (path, line_of(text, m.start()), block(text, m.end() - 1))
for (name, hook), (path, line, body) in bodies.items():
    above = bases.get(name)
    while above and (above, hook) not in bodies: above = bases.get(above)
    if above and len(bodies[above, hook][2]) > 2 and not re.search(r'\b\w+::' + hook + r'\(\)|instead of the base', body):
        complain(path, line, f'{name}::{hook} does not call {above}::{hook}()')
sys.exit(bad > 0)
