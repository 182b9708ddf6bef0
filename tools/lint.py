#!/usr/bin/env python3
"""Checks the project's rules that the compiler can't check; docs/architecture.md gives their reasons.

usage: tools/lint.py   prints FILE:LINE: WHY for each fault, and exits with status 1 if there are any

A check is a function that yields faults as (place, why). To run, it must be listed in CHECKS at the end.
"""

import re
import shutil
import subprocess
import sys
from collections import Counter, defaultdict
from functools import cached_property
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent

# The folders of src/, lowest floor first.
FLOORS = (
    'engine protocol foundation scripting core state platform net ui/framework requests world characters '
    'ui/states features jobs actions app client'
).split()
KNOW_NO_GAME = FLOORS[:4]  # not even a .cpp of these may use the floors above it
SCREENS_AND_SENDERS = ('net', 'ui/framework', 'ui/states', 'jobs', 'requests', 'features', 'actions', 'app')
MAY_CALL_UPWARDS = ('state/screen_calls.cpp', 'core/game/game_manager.cpp')

HOOKS = 'Awake|Start|OnEnable|OnDisable|Update|AfterUpdate|OnDestroy|Enter|Leave'
MOST_FILES_IN_A_FOLDER = 50  # the aim is about 40
LONGEST_LINE_OF_A_SCRIPT = 120
LONGEST_COMMENT = 128  # code ends at 120 (.clang-format); a comment may be a word longer
INCLUDES_OF_RECORDS = {f'src/{name}.h' for name in ('protocol/record', 'protocol/list', 'engine/object/date_time')}


# ---- reading sources


class Source:
    """One C++ file. Its path starts at the project's root."""

    def __init__(self, file):
        self.path = file.relative_to(ROOT)
        self.text = file.read_text()
        self.is_header = file.suffix == '.h'
        self.in_src = self.path.parts[0] == 'src'
        self.name = '/'.join(self.path.parts[1:])  # as in an #include
        self.is_game = self.in_src and not self.name.startswith(('engine/', 'protocol/'))

    @cached_property
    def code(self):
        """The text, with comments and the contents of strings replaced by spaces. So positions stay the same."""
        not_code = r'R"\((.|\n)*?\)"|"(\\.|[^"\\\n])*"|//[^\n]*'
        return re.sub(not_code, lambda found: re.sub(r'[^\n"]', ' ', found[0]), self.text)

    def place(self, offset=0):
        line = self.text.count('\n', 0, offset) + 1
        return f'{self.path}:{line}'

    def lines(self):
        """Yields each line of code with its place."""
        for number, line in enumerate(self.code.split('\n'), 1):
            yield f'{self.path}:{number}', line

    def includes(self):
        """Yields each of the project's files that this one includes, with the place of the include."""
        for found in re.finditer(r'^#include "([^"]+)"', self.text, re.M):
            yield self.place(found.start()), found[1]


def read_sources():
    files = [file for folder in ('src', 'services', 'tests', 'benchmarks') for file in (ROOT / folder).rglob('*')]
    return [Source(file) for file in sorted(files) if file.suffix in ('.h', '.cpp')]


def lines_of_the_game(sources):
    return (line for source in sources if source.is_game for line in source.lines())


def block_at(text, start):
    """Returns the text from the { at `start` to the matching }."""
    depth = 0
    for end in range(start, len(text)):
        depth += (text[end] == '{') - (text[end] == '}')
        if depth == 0:
            return text[start : end + 1]
    return text[start:]


def arguments_at(source, start):
    """Returns the texts of the arguments of the call whose ( is at `start`."""
    arguments, depth, begin = [], 0, start + 1
    for at in range(start, len(source.code)):
        character = source.code[at]
        depth += (character in '([{') - (character in ')]}')
        if depth == 0 or (depth == 1 and character == ','):
            arguments.append(source.text[begin:at].strip())
            begin = at + 1
        if depth == 0:
            break
    return arguments


def snake_case(name):
    return re.sub(r'(?<=[a-z0-9])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])', '_', name).lower()


# ---- format


def check_format(sources):
    """C++ is formatted by clang-format-19, which Debian 12 and 13 have."""
    if not shutil.which('clang-format-19'):
        yield 'tools/packages.txt', 'clang-format-19 is missing, so no format was checked: tools/build.sh debug "" lint'
        return
    command = ['clang-format-19', '--dry-run', '-Werror', *(str(source.path) for source in sources)]
    complaints = subprocess.run(command, cwd=ROOT, capture_output=True, text=True).stderr
    for path in sorted(set(re.findall(r'^([^:\s]+):\d+:\d+: error', complaints, re.M))):
        yield f'{path}:1', 'not formatted: clang-format-19 -i FILE'


def check_long_comments(sources):
    """Comments aren't too long, which clang-format doesn't check."""
    for source in sources:
        for number, line in enumerate(source.text.split('\n'), 1):
            if '//' in line and len(line) > LONGEST_COMMENT:
                yield f'{source.path}:{number}', f'longer than {LONGEST_COMMENT} characters'


def check_lines_of_scripts(_):
    """The lines of the Python tools are no longer than those of the C++."""
    for script in sorted((ROOT / 'tools').rglob('*.py')):
        for number, line in enumerate(script.read_text().split('\n'), 1):
            if len(line) > LONGEST_LINE_OF_A_SCRIPT:
                yield f'{script.relative_to(ROOT)}:{number}', f'longer than {LONGEST_LINE_OF_A_SCRIPT} characters'


def check_sizes_of_folders(_):
    """A folder has few enough files to be read at a glance."""
    files = [file for folder in ('src', 'assets', 'services') for file in (ROOT / folder).rglob('*') if file.is_file()]
    for folder, count in Counter(file.parent for file in files).items():
        if count > MOST_FILES_IN_A_FOLDER:
            yield folder.relative_to(ROOT), f'{count} files: move some of them into folders of their own'


def check_names_of_headers(sources):
    """A header is named after something that it declares, or its first line says what it contains."""
    declaration = r'(?:class|struct|namespace|NAMED_ENUM\(|inline PerGame<\w+>)\s*(?:\[\[\w+\]\] )?(\w+)'
    for source in sources:
        if not source.is_header or not source.in_src or source.text.startswith('//'):
            continue
        if source.path.stem not in map(snake_case, re.findall(declaration, source.text)):
            yield source.place(), 'name it after one of its classes, or say in a comment at its top what it contains'


# ---- line by line


def check_yields(sources):
    """Routines wait with YIELD, which keeps what they wait for alive."""
    for source in sources:
        for place, line in source.lines():
            if re.search(r'\bco_(yield|await)\b', line) and source.path.name != 'routine.h':
                yield place, 'write YIELD(...)'


def check_captures(sources):
    """A stored lambda must not capture `this`: it may outlive its owner."""
    ends_with_its_owner = r'Subscribe\((this|WhileOn\(\))|\.\w+ = \['
    for place, line in lines_of_the_game(sources):
        if re.search(r'\[(?:[^]\n]*, )?this\]', line) and not re.search(ends_with_its_owner, line):
            yield place, 'capture [SELF] in a stored lambda; [this] is only safe inside Subscribe(this, ...)'


def check_constant_paths(sources):
    """A component declares its children as members, so that they are checked against its template."""
    for place, line in lines_of_the_game(sources):
        if re.search(r'(?<![\w>.])Find\(" *"\)', line):
            yield place, 'write a constant path as a member: Child<TextLabel> title{"Frame/Title"};'


def without_arguments_of_templates(line):
    shorter = re.sub(r'<[^<>]*>', '', line)
    return line if shorter == line else without_arguments_of_templates(shorter)


def check_static_state(sources):
    """No state outlives a game, because tests and accounts must not affect each other.

    Lists in which the program only registers its own parts are marked: `// filled before main`."""
    no_state = r'\b(?:const|constexpr|PerGame|using|namespace|extern|class|struct|enum)\b'
    variable = rf'(?!.*{no_state})[\w:&*, ]+ [\w:]+(?: = .*|\{{.*)?;'
    for source in sources:
        if not source.is_game:
            continue
        outside = {place for place, line, _ in lines_outside_classes_and_functions(source) if line[:1].strip()}
        for (place, line), written in zip(source.lines(), source.text.split('\n')):
            line = without_arguments_of_templates(line.strip())
            lasts = place in outside or re.match(r'(?:static|inline|thread_local) ', line)
            if lasts and re.fullmatch(variable, line) and not written.endswith('// filled before main'):
                yield place, 'move state that changes into a PerGame or a manager'


# ---- includes


def floor_of(name):
    """Returns the floor of a file, whose path starts at src/. None: it isn't on any floor."""
    return next((floor for floor in FLOORS if name.startswith(floor + '/')), None)


def fault_of_include(source, target):
    """Returns why the file must not include `target`, or None if it may."""
    own, other = floor_of(source.name), floor_of(target)
    if not other:
        return 'the path of an include must begin with a folder of src/'
    if FLOORS.index(other) > FLOORS.index(own) and (source.is_header or own in KNOW_NO_GAME):
        return f'{own} must not use {other}, which is above it'
    if own == 'protocol' and not target.startswith(('protocol/', 'engine/object/')):
        return 'the protocol may only use engine/object'
    if own in ('core', 'state') and other in SCREENS_AND_SENDERS and source.name not in MAY_CALL_UPWARDS:
        return f'{own} must not use screens or send anything: see state/screen_calls.h, core/game/server_clock.h'
    if source.is_header and own == other == 'features' and source.name.split('/')[1] != target.split('/')[1]:
        return "a feature's header must not include another feature"
    return None


def check_floors(sources):
    """Every file of src/ is on a floor, and includes only what that floor may use."""
    for source in sources:
        if not source.in_src:
            continue
        if not floor_of(source.name):
            yield source.place(), 'must be in one of these folders of src/: ' + ' '.join(FLOORS)
            continue
        for place, target in source.includes():
            if why := fault_of_include(source, target):
                yield place, why


def check_circles_of_features(sources):
    """Features don't depend on each other in circles, so that each can be understood alone. All may use the rewards."""
    included = defaultdict(set)
    for source in sources:
        if source.in_src and floor_of(source.name) == 'features':
            targets = (target for _, target in source.includes() if floor_of(target) == 'features')
            included[source.name.split('/')[1]].update(target.split('/')[1] for target in targets)
    for other in sorted(included['rewards'] - {'rewards'}):
        yield 'src/features/rewards', f'is used by all features, but includes {other}: docs/adding.md, "A feature"'
    for feature in sorted(included):
        reached, ahead = set(), included[feature] - {feature}
        while ahead:
            reached |= ahead
            ahead = set().union(*(included[other] for other in ahead)) - reached
        if feature in reached:
            back = ', '.join(sorted(other for other in reached if feature in included[other] and other != feature))
            yield f'src/features/{feature}', f'depends on itself through {back}: docs/adding.md, "A feature"'


def headers_of_names(sources):
    """Returns {name: its header} for types and state whose name is unique. Records are generated from schema/."""
    places = defaultdict(set)
    declaration = r'\b(?:struct|enum class|class|enum|using|namespace|(?:NAMED|NESTED)_ENUM\() ?(\w+)(?! ?;|\w|<)'
    for source in sources:
        for name in re.findall(declaration, source.code) + names_of_state(source):
            places[name].add(str(source.path))
    for schema in (ROOT / 'schema').glob('*.thrift'):
        for kind, name in re.findall(r'^(struct|enum) (?:\w+\.)*(\w+)', schema.read_text(), re.M):
            places[name].add(f'protocol/{schema.stem}.h' if kind == 'struct' else 'an enumeration, which all know')
    return {name: min(files) for name, files in places.items() if len(files) == 1 and min(files).endswith('.h')}


def names_of_state(source):
    """Returns the names of the global state that a header declares, such as ServerClock."""
    return re.findall(r'^inline PerGame<\w+> (\w+);', source.code, re.M)


def direct_includes(sources):
    """Returns {file: the files that it includes}, with paths from the root."""
    paths = {str(source.path) for source in sources}
    includes = defaultdict(lambda: INCLUDES_OF_RECORDS)
    for source in sources:
        targets = re.findall(r'^#include "(?:\.\./)?([^"]+)"', source.text, re.M)
        folders = f'{source.path.parent}/', 'src/', 'tests/'
        includes[str(source.path)] = {
            next((folder + target for folder in folders if folder + target in paths), target) for target in targets
        }
    return includes


def check_hidden_includes(sources):
    """A .cpp includes the headers of the state that it uses, and of each type of which it needs more than the name.

    Including them indirectly is enough. The files of a folder are compiled in batches, so a neighbour's include can
    hide that one is missing. The build preset "alone" finds what this check misses."""
    headers, includes = headers_of_names(sources), direct_includes(sources)
    state = {name for source in sources for name in names_of_state(source)}
    made = r'\b(?:New|Make)<(?:\w+::)*(\w+)>\('
    asked = r'(?<![\w:.>])(?:(?:Orvo|Blueprint)::)*(\w+)(?:>\([^()]*\)+->|::\w| \{)'
    for source in sources:
        if source.is_header:
            continue
        reached, ahead = set(), {str(source.path)}
        while ahead:
            reached |= ahead
            ahead = set().union(*(includes[file] for file in ahead)) - reached
        names = {*re.findall(made, source.code), *re.findall(asked, source.code)}
        names |= state & set(re.findall(r'(?<![\w:.>])(\w+)->', source.code))
        for name in sorted(names):
            header = headers.get(name)
            if header and header not in reached:
                yield source.place(source.code.index(name)), f'include {header.removeprefix("src/")} for {name}'


def check_light_headers(sources):
    """A header includes only the names of records, because their definitions slow down every file that includes it."""
    for source in sources:
        if not source.is_header or not source.in_src or source.name.startswith('protocol/'):
            continue
        for place, target in source.includes():
            if re.match(r'protocol/(?!names|record|list|table)', target):
                yield place, 'a header must include protocol/names.h instead'


# ---- names


def lines_outside_classes_and_functions(source):
    """Yields each such line as (place, line, open namespaces). A namespace without a name is ''."""
    namespaces, depth = [], 0
    for place, line in source.lines():
        if opened := re.match(r'namespace ?([\w:]*) ?\{(?!.*\})', line):
            namespaces.append(opened[1])
        elif depth == len(namespaces):
            yield place, line, tuple(namespaces)
        depth += line.count('{') - line.count('}')
        del namespaces[depth:]


def check_using_directives(sources):
    """The files of a folder are compiled in batches, so a `using` would affect the next file."""
    for source in sources:
        for place, line, namespaces in lines_outside_classes_and_functions(source):
            if re.match(r'using (namespace|enum)\b', line) and not any(namespaces):
                yield place, 'affects the next file: write it inside a named namespace, a class or a function'


def check_names_of_types(sources):
    """No two types have the same name, otherwise the linker would mix up their functions."""
    first_place = {}
    for source in sources:
        for place, line, namespaces in lines_outside_classes_and_functions(source):
            defined = re.match(r'(?:template<.*> )?(?:struct|class|enum(?: class)?) (\w+)\b(?!::|<)[^;]*(?:\{|$)', line)
            if not defined or '' in namespaces:
                continue
            first = first_place.setdefault((*namespaces, defined[1]), place)
            if first != place:
                yield place, f'{defined[1]} is also defined in {first}: put types of a .cpp into namespace {{ }}'


def check_private_names(sources):
    """Two .cpp files in a folder don't define the same private name, because they are compiled in batches."""
    static = r'(?:static|constexpr) (?:<.*?>|[^=({;\n])*?(\w+) ?[(=;[{]'
    own_type = r'(?:struct|class) (\w+)[^;:\n]*(?: : .*)?\{'
    first_file = {}
    for source in sources:
        is_batched = source.path.parts[0] in ('src', 'tests') and source.path.parts[:2] != ('src', 'protocol')
        if source.is_header or not is_batched:
            continue
        for found in re.finditer(rf'^(?:template<.*> )?(?:{static}|{own_type})', source.code, re.M):
            name = found[1] or found[2]
            first = first_file.setdefault((source.path.parent, name), source.path)
            if first != source.path:
                yield source.place(found.start()), f'{name} is also defined in {first.name}, in the same folder'


# ---- hooks


def read_hooks(sources):
    """Returns {class: its base} and {(class, hook): (place, body)}."""
    bases, hooks = {}, {}
    for source in sources:
        if not source.in_src:
            continue
        derived = r'\b(?:class|struct)\s+(\w+)(?:\s+final)?\s*:\s*(?:public\s+)?(\w+)[^;{()]*\{'
        for found in re.finditer(derived, source.text):
            bases[found[1]] = found[2]
            inside = block_at(source.text, found.end() - 1)
            for hook in re.finditer(rf'\bvoid\s+({HOOKS})\(\)[^;{{}}]*\{{', inside):
                hooks[found[1], hook[1]] = source.place(found.start()), block_at(inside, hook.end() - 1)
        for hook in re.finditer(rf'^((?://.*\n)*)void\s+(\w+)::({HOOKS})\(\)[^;{{}}]*\{{', source.text, re.M):
            body_and_comment = block_at(source.text, hook.end() - 1) + hook[1]
            hooks[hook[2], hook[3]] = source.place(hook.start(2)), body_and_comment
    return bases, hooks


def check_overridden_hooks(sources):
    """An override of a hook calls that of its nearest base, or has a comment: `// doesn't call the base function`."""
    bases, hooks = read_hooks(sources)
    for (name, hook), (place, body) in hooks.items():
        above = bases.get(name)
        while above and (above, hook) not in hooks:
            above = bases.get(above)
        if not above or hooks[above, hook][1].startswith('{}'):
            continue
        if not re.search(rf"\b\w+::{hook}\(\)|[Dd]oesn't call the base", body):
            yield place, f"{name}::{hook} doesn't call {above}::{hook}(), and no comment says why"


# ---- texts and docs


def written_keys(table):
    """Returns the keys in the files of assets/texts/TABLE."""
    text = '\n'.join(file.read_text() for file in (ROOT / 'assets/texts' / table).rglob('*.txt'))
    return {key for keys in re.findall(r'^(?:\S+,\s+)*\S+', text, re.M) for key in re.split(r',\s+', keys)}


def literal_keys(argument):
    """Returns the keys in an argument such as "Key" or `condition ? "One" : "Other"`. Ignores composed keys."""
    return re.findall(r'(?:^|[?:]\s+)"(\w+)"(?=$|\s+:)', argument)


def asked_keys(source):
    """Yields each key that a file requests by a literal, as (offset, key, the tables that may contain it)."""
    for call in re.finditer(r'\b(GetUIString|GetAppUIString|Alert|AlertAt)\(', source.code):
        arguments = arguments_at(source, call.end() - 1)
        for key in literal_keys(arguments[-1] if call[1].startswith('Alert') else arguments[0]):
            if call[1] == 'GetAppUIString' or 'AppBlueprintStorage::Instance().' in source.code[: call.start()][-32:]:
                yield call.start(), key, ('app',)
            else:
                yield call.start(), key, ('game',)
    for alert in re.finditer(r'"([Aa]lert_\w*[^_\W])"(?! \+)', source.text):  # also in tables and as arguments
        yield alert.start(), alert[1], ('game', 'app')


def check_keys_of_texts(sources):
    """Every text that the code requests exists, otherwise the player would see its key."""
    written = {table: written_keys(table) for table in ('game', 'app')}
    for source in sources:
        if not source.is_game:
            continue
        reported = set()
        for offset, key, tables in asked_keys(source):
            if key not in reported and not any(key in written[table] for table in tables):
                reported.add(key)
                yield source.place(offset), f'no text {key} in assets/texts/{tables[0]}/'


# Words that the Chinese texts must not contain, as regular expressions, and the words to use instead.
CHINESE_WORDS = {
    '公会': '家族',
    '货船': '龙舟',
    '神秘箱': '神秘盒',
    '鱼护': '鱼篓',
    '浮标': '浮漂',
    '水箱': '鱼缸',
    '友谊券': '友情券',
    '榨汁坊': '果汁坊',
    '特产机': '特产工坊',
    '特产作坊': '特产工坊',
    '手工坊': '工艺坊',
    '手工店': '工艺坊',
    '铲子': '铁锹',
    '奖券|兑换券': '券',
    '(?<!洒)水壶里': '洒水壶',
    '钓竿': '鱼竿',
    '风车山(?!丘)': '风车山丘',
    '女士': '女生',
    '扭到': '抽到',
    '脸型': '五官',
    '美容院': '造型屋',
    '家具城': '家具店',
    '游客(?!登录)': '访客',
    '景点': '设施',
    '礼券': '兑换码',
    '您': '你',
    '季节帐篷': '季节集市',
    '请离': '移出',
}


def check_chinese_words(_):
    """Everything has the same name on all screens, even in Chinese."""
    files = [*(ROOT / 'assets/texts').rglob('*.txt'), *(ROOT / 'services/data').rglob('*.rows')]
    for file in sorted(files):
        for number, line in enumerate(file.read_text().splitlines(), 1):
            for word, instead in CHINESE_WORDS.items():
                if found := re.search(word, line):
                    yield f'{file.relative_to(ROOT)}:{number}', f'write {instead} instead of {found[0]}'


def check_constants(sources):
    """Exactly the constants that the code reads have a row, so that changing a row always has an effect."""
    game = '\n'.join(source.code for source in sources if source.path.parts[0] in ('src', 'services'))
    words = set(re.findall(r'\w+', game))
    rows = set()
    for file in sorted((ROOT / 'services/data').rglob('*.rows')):
        is_constant = False
        for number, line in enumerate(file.read_text().split('\n'), 1):
            if line.startswith('['):
                is_constant = line.startswith(('[Constant]', '[GuildConstant]'))
            elif is_constant and line and not line.startswith('#'):
                name = line.split()[0]
                rows.add(name)
                if name not in words:
                    yield f'{file.relative_to(ROOT)}:{number}', f'nothing reads {name}'
    for file in sorted((ROOT / 'schema').rglob('*.thrift')):
        for names in re.findall(r'^enum Blueprint\.\w*ConstantType \{(.*?)^\}', file.read_text(), re.M | re.S):
            for name in re.findall(r'[A-Z]\w+', names):
                if name in words - rows - {'Unknown'}:
                    yield file.relative_to(ROOT), f'{name} is read, but has no row in services/data'


def check_kinds_of_changes(sources):
    """The game names every kind of change that its lists can contain, otherwise some changes would have no effect.

    If a kind of change needs no job, a comment names it."""
    named = set(re.findall(r'\w+', '\n'.join(source.text for source in sources if source.is_game)))
    for file in sorted((ROOT / 'schema').rglob('*.thrift')):
        for base, kinds in re.findall(r'^struct (\w+ChangeBase) \{(.*?)\}', file.read_text(), re.M | re.S):
            for kind in re.findall(r'\d+: \w+ (\w+)', kinds) if base in named else ():
                if kind not in named:
                    yield file.relative_to(ROOT), f'no job handles {kind}'


def check_rules_of_requests(sources):
    """The local service has a rule for every request of the game, otherwise its button would only cause an error."""
    without_rules = 'Facebook|MarketReview|ESEntryPoint'  # no social network, no store; requested over HTTP
    services = '\n'.join(source.code for source in sources if source.path.parts[0] == 'services')
    handled = set(re.findall(r'\bRULE\((\w+)\)|\b(?:RULE_OF\(|OnRequest<Orvo::)(\w+)Req\b', services))
    handled = {name for names in handled for name in names}
    for source in sources:
        for sent in re.finditer(r'\bNew<(?:Orvo::)?(\w+)Req>', source.code) if source.is_game else ():
            if sent[1] not in handled and not re.match(without_rules, sent[1]):
                yield source.place(sent.start()), f'no rule handles it: write RULE({sent[1]}) (docs/service.md)'


def check_options(sources):
    """An option of the device has an effect, the player can choose it, and a test checks its effect."""
    config = next(source for source in sources if source.name == 'core/config/game_config.h')
    game, tests = ('\n'.join(s.code for s in sources if s.path.parts[0] == folder) for folder in ('src', 'tests'))
    templates = '\n'.join(file.read_text() for file in (ROOT / 'assets/templates').rglob('*.txt'))
    for option in re.finditer(r'(\w+)\{Options, "(\w+)"', config.text):
        name, key = option.groups()
        has_check_box = re.search(rf'\boption={key}\b', templates)
        if len(re.findall(rf'\b{name}\b', game)) == 1:
            yield config.place(option.start()), f'nothing reads {name}'
        if not has_check_box and not re.search(rf'\b{name}\.Choose\(', game):
            yield config.place(option.start()), f'no check box has option={key}: docs/settings.md'
        if has_check_box and not re.search(rf'\b{name}\b', tests):
            yield config.place(option.start()), f'no test checks what {name} does'


def check_json_readers(sources):
    """JSON is read through JsonUtil::Read, which rejects texts that are nested deeply enough to crash the program."""
    for place, line in lines_of_the_game(sources):
        if re.search(r'json::parse\(', line):
            yield place, 'read JSON with JsonUtil::Read or ReadObject'


def check_paths_in_docs(_):
    """Files and folders that the docs name exist. Paths start at the root or at src/; CAPITALS stand for any name."""
    path_in_text = r'(?<![\w./-])[a-z_]+/(?:[a-z_0-9]+/)*(?:[a-z_0-9]+\.[a-z]+\b|(?=[`\s]))'
    for doc in [ROOT / 'README.md', *sorted((ROOT / 'docs').rglob('*.md'))]:
        for number, line in enumerate(doc.read_text().split('\n'), 1):
            for path in re.findall(path_in_text, line):
                is_made = path.startswith(('build/', 'saves/', 'protocol/'))
                if not is_made and not (ROOT / path).exists() and not (ROOT / 'src' / path).exists():
                    yield f'{doc.relative_to(ROOT)}:{number}', f'there is no {path}'


CHECKS = (
    check_format,
    check_long_comments,
    check_lines_of_scripts,
    check_sizes_of_folders,
    check_names_of_headers,
    check_yields,
    check_captures,
    check_constant_paths,
    check_static_state,
    check_floors,
    check_circles_of_features,
    check_hidden_includes,
    check_light_headers,
    check_using_directives,
    check_names_of_types,
    check_private_names,
    check_overridden_hooks,
    check_keys_of_texts,
    check_chinese_words,
    check_constants,
    check_kinds_of_changes,
    check_rules_of_requests,
    check_options,
    check_json_readers,
    check_paths_in_docs,
)


def main():
    sources = read_sources()
    faults = [fault for check in CHECKS for fault in check(sources)]
    for place, why in faults:
        print(f'{place}: {why}')
    return 1 if faults else 0


if __name__ == '__main__':
    sys.exit(main())
