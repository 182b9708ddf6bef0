#!/usr/bin/env python3
"""Paints the drawings of art/ as images; the build calls it. Repaints only images whose drawing has changed.

usage: paint.py ART FOLDER
  FOLDER/assets/sprites/SUBJECT.png   the sprites of art/SUBJECT.py; if there are many, also SUBJECT-2.png and so on
  FOLDER/assets/sprites/index.txt     where each sprite is: src/engine/render/flat/sprite_atlas.h
  FOLDER/assets/textures/NAME.png
  FOLDER/drawings/                    the drawing from which each image was last painted
"""

import importlib
import math
import re
import runpy
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

DENSITY = 2  # pixels per unit
GAP = 4  # pixels between sprites, so that they don't bleed into each other
WIDEST_SHEET = 2048
LARGEST_SHEET = 256 * 256  # pixels, roughly: a screen with few sprites has to wait until their sheets are loaded
SHOWN_TOGETHER = {'main_hud', 'widgets'}  # every screen shows much of these subjects: one sheet each is drawn faster


def read_subjects(art):
    """Returns the sprites, aliases and textures that the subjects' files add, as three lists of (subject, order)."""
    sys.path.insert(0, str(art))
    pictures = importlib.import_module('kit.pictures')
    orders = {pictures.Sprite: [], pictures.Alias: [], pictures.Texture: []}
    for file in sorted(art.glob('*.py')):
        runpy.run_path(str(file))
        for order in pictures.ordered:
            orders[type(order)].append((file.stem, order))
        pictures.ordered.clear()
    return orders.values()


def check_names(orders):
    """Exits if a name is used twice."""
    subject_of = {}
    for subject, order in orders:
        if order.name in subject_of:
            sys.exit(f'art/{subject}.py: {order.name} is also a name in art/{subject_of[order.name]}.py')
        subject_of[order.name] = subject


def size_of(sprite):
    """Returns the width and height in pixels."""
    return math.ceil(sprite.width * DENSITY), math.ceil(sprite.height * DENSITY)


def divide(subject, sprites):
    """Returns {name: sprites} of a subject's sheets. The sprites keep their order."""
    sheets, pixels = [[]], 0
    for sprite in sprites:
        width, height = size_of(sprite)
        pixels += (width + GAP) * (height + GAP)
        if pixels > LARGEST_SHEET and sheets[-1] and subject not in SHOWN_TOGETHER:
            sheets.append([])
            pixels = (width + GAP) * (height + GAP)
        sheets[-1].append(sprite)
    return {subject if i == 0 else f'{subject}-{i + 1}': part for i, part in enumerate(sheets)}


def pack(sprites):
    """Lays sprites out in rows of decreasing height. Returns {name: (x, y, width, height)} and the sheet's size."""
    sizes = {s.name: size_of(s) for s in sprites}
    places = {}
    x = y = row_height = right = 0
    for name, (width, height) in sorted(sizes.items(), key=lambda item: -item[1][1]):
        if x + width > WIDEST_SHEET:
            x, y, row_height = 0, y + row_height + GAP, 0
        places[name] = (x, y, width, height)
        right = max(right, x + width)
        row_height = max(row_height, height)
        x += width + GAP
    return places, (right, y + row_height)


def document(width, height, drawing):
    """Returns a whole SVG file, with the gradients that shade() has named."""
    gradients = ''.join(
        f'<linearGradient id="shade_{top}_{bottom}" x2="0" y2="1">'
        f'<stop offset="0" stop-color="#{top}"/><stop offset="1" stop-color="#{bottom}"/></linearGradient>'
        for top, bottom in sorted(set(re.findall(r'#shade_(\w+)_(\w+)', drawing)))
    )
    size = f'width="{width}" height="{height}"'
    return f'<svg xmlns="http://www.w3.org/2000/svg" {size}><defs>{gradients}</defs>{drawing}</svg>'


def sheet(name, sprites):
    """Returns the document of a sheet, and the index entry of each sprite."""
    places, size = pack(sprites)
    drawing, entries = '', {}
    for sprite in sprites:
        x, y, width, height = places[sprite.name]
        place = f'x="{x}" y="{y}" width="{width}" height="{height}" viewBox="0 0 {sprite.width} {sprite.height}"'
        drawing += f'\n<svg {place}>{sprite.drawing}</svg>'
        border = f' border={sprite.border}' if sprite.border else ''
        entries[sprite.name] = f'{name} {x} {y} {width} {height}{border}'
    return document(*size, drawing), entries


def index(entries, aliases):
    """Returns the text of index.txt."""
    every = dict(entries)
    for subject, alias in aliases:
        if alias.original not in entries:
            sys.exit(f"art/{subject}.py: {alias.name} is an alias of {alias.original}, which doesn't exist")
        every[alias.name] = entries[alias.original]
    return f'density {DENSITY}\n' + ''.join(f'"{name}" {entry}\n' for name, entry in sorted(every.items()))


def paint(folder, name, svg):
    """Paints one image unless it is up to date. Returns whether it exists now."""
    picture, last = folder / 'assets' / f'{name}.png', folder / 'drawings' / f'{name}.svg'
    if picture.exists() and last.exists() and last.read_text() == svg:
        return True
    for file in picture, last:
        file.parent.mkdir(parents=True, exist_ok=True)
    last.unlink(missing_ok=True)
    if subprocess.run(['rsvg-convert', '--unlimited', '-o', picture], input=svg.encode()).returncode != 0:
        print(f"{name} can't be painted", file=sys.stderr)
        return False
    last.write_text(svg)
    return True


def remove_others(folder, names):
    """Removes the images that no file adds any more."""
    for picture in list(folder.rglob('*.png')):
        if str(picture.relative_to(folder).with_suffix('')) not in names:
            picture.unlink()


def main(art, folder):
    sprites, aliases, textures = read_subjects(art)
    check_names(sprites + aliases)
    check_names(textures)

    documents = {f'textures/{t.name}': document(t.width, t.height, t.drawing) for _, t in textures}
    entries = {}
    for subject in {subject for subject, _ in sprites}:
        for name, part in divide(subject, [s for owner, s in sprites if owner == subject]).items():
            documents[f'sprites/{name}'], own = sheet(name, part)
            entries.update(own)

    with ThreadPoolExecutor(4) as painters:
        if not all(painters.map(lambda name: paint(folder, name, documents[name]), documents)):
            sys.exit(1)
    remove_others(folder / 'assets', documents)
    (folder / 'assets/sprites/index.txt').write_text(index(entries, aliases))


if __name__ == '__main__':
    if len(sys.argv) != 3:
        sys.exit(__doc__)
    main(Path(sys.argv[1]), Path(sys.argv[2]))
