#!/usr/bin/env python3
"""Runs tests in several processes, which are given about the same amount of work; ./test calls it.

usage: run_tests.py FOLDER [WORD ...]
  FOLDER/tests       the program
  FOLDER/test_times  how long each test took when it last ran: "12 MailTest.ALetterIsRead", in milliseconds
  WORD               runs only the tests whose names contain one of them
"""

import os
import re
import subprocess
import sys
import tempfile
import time
from pathlib import Path

SLOWEST_TOLD = 10
UNKNOWN_TIME = 100  # milliseconds
CHATTER = re.compile(  # what the program prints besides its tests, and the summary that repeats their names
    r'Running main|Note: Google Test filter|\[---|\[===|\[  PASSED  \]|\[  FAILED  \] (?!.* ms\)$)| *\d+ FAILED TEST'
)


def find_tests(program, word):
    """Returns the names of the tests that contain `word`, in the program's order."""
    listed = subprocess.run([program, '--gtest_list_tests', f'--gtest_filter=*{word}*'], capture_output=True, text=True)
    if listed.returncode != 0:
        sys.exit(listed.stdout + listed.stderr)
    names, suite = [], ''
    for line in listed.stdout.split('\n')[1:]:
        name = line.split('#')[0].rstrip()
        if name.startswith('  '):
            names.append(suite + name.strip())
        else:
            suite = name
    if not names:
        sys.exit(f'No test has "{word}" in its name (case-sensitive)')
    return names


def read_times(file):
    lines = file.read_text().split('\n') if file.exists() else []
    return {name: int(time) for time, name in (line.split() for line in lines if line)}


def deal(names, times, processes):
    """Assigns the tests to processes, the longest first, and each to the process that has the least to do."""
    shares = [[] for _ in range(processes)]
    loads = [0] * processes
    for name in sorted(names, key=lambda name: -times.get(name, UNKNOWN_TIME)):
        least = loads.index(min(loads))
        shares[least].append(name)
        loads[least] += times.get(name, UNKNOWN_TIME)
    return [share for share in shares if share]


def start(program, share, folder, number):
    """Starts a process for these tests. Returns it with the file of its output."""
    flags, output = folder / f'flags{number}', folder / f'output{number}'
    flags.write_text('--gtest_filter=' + ':'.join(share))
    with output.open('w') as file:
        return subprocess.Popen([program, f'--gtest_flagfile={flags}'], stdout=file, stderr=file), output


def without_successes(output):
    """Returns what a process printed, except for the tests that passed."""
    told, test = [], []
    for line in output.splitlines():
        if line.startswith('[       OK ]'):
            test = []
            continue
        if line.startswith('[ RUN      ]'):
            told += test
            test = []
        if line and not CHATTER.match(line):
            test.append(line)
    return '\n'.join(told + test)


def keep_times(file, times):
    new = file.with_suffix('.new')  # another run may be reading
    new.write_text(''.join(f'{time} {name}\n' for name, time in sorted(times.items())))
    new.replace(file)


def main(folder, words):
    program = folder / 'tests'
    names = dict.fromkeys(name for word in words or [''] for name in find_tests(program, word))  # each once
    times = read_times(folder / 'test_times')
    began = time.monotonic()
    took, passed, failed, skipped = {}, 0, 0, 0
    with tempfile.TemporaryDirectory() as temporary:
        shares = deal(names, times, int(os.environ.get('JOBS') or os.cpu_count()))
        running = [start(program, share, Path(temporary), number) for number, share in enumerate(shares)]
        for process, file in running:
            status = process.wait()
            output = file.read_text(errors='replace')
            results = re.findall(r'^\[ +(OK|FAILED|SKIPPED) +\] (\S+?),? .*\((\d+) ms\)$', output, re.M)
            took.update((name, int(time)) for _, name, time in results)
            counts = [sum(result == kind for result, _, _ in results) for kind in ('OK', 'FAILED', 'SKIPPED')]
            if status != 0:
                print(without_successes(output), f'a process of tests ended with status {status}', sep='\n')
                counts[1] = max(counts[1], 1)  # a process that crashes counts as a failure
            passed, failed, skipped = (sum(pair) for pair in zip(counts, (passed, failed, skipped)))

    keep_times(folder / 'test_times', {**times, **took})
    if len(took) > SLOWEST_TOLD:
        print('The slowest:')
        for name in sorted(took, key=took.get, reverse=True)[:SLOWEST_TOLD]:
            print(f'{took[name] / 1000:6.1f} s  {name}')
    print(f'{passed} passed, {failed} failed, {skipped} skipped in {time.monotonic() - began:.0f} s')
    return 0 if passed and not failed else 1


if __name__ == '__main__':
    if len(sys.argv) < 2:
        sys.exit(__doc__)
    sys.exit(main(Path(sys.argv[1]), sys.argv[2:]))
