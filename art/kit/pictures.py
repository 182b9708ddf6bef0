"""The functions with which a subject's file adds images to the game. Names must be unique in the whole game."""
from dataclasses import dataclass

from kit.shapes import moved


@dataclass
class Sprite:
    name: str
    width: float
    height: float
    drawing: str
    border: object


@dataclass
class Alias:
    name: str
    original: str


@dataclass
class Texture:
    name: str
    width: int
    height: int
    drawing: str


ordered = []  # tools/paint.py empties this list after each file


def sprite(name, width, height, drawing, border=None):
    """Adds an image for widgets, in units. Its `border` (a number, or 'left,bottom,right,top') is never stretched."""
    ordered.append(Sprite(name, width, height, drawing, border))


def icon(name, drawing, size=64):
    """Adds a square sprite of a drawing in 64 x 64."""
    sprite(name, size, size, moved(0, 0, size / 64, drawing))


def also(name, original):
    """Adds another name for a sprite of any subject."""
    ordered.append(Alias(name, original))


def texture(name, width, height, drawing):
    """Adds the file textures/NAME.png, in pixels. A file of that name in assets/ replaces it."""
    ordered.append(Texture(name, width, height, drawing))
