"""The icons of decorations. Each is a view of the thing's model, from the front, above and a little to the side."""
import math
import shlex
from pathlib import Path

from kit import *

MODELS = Path(__file__).parent.parent / 'assets' / 'models'


# ---- vectors


def add(a, b):
    return tuple(p + q for p, q in zip(a, b))


def minus(a, b):
    return tuple(p - q for p, q in zip(a, b))


def times(a, b):
    return tuple(p * q for p, q in zip(a, b))


def dot(a, b):
    return sum(times(a, b))


def cross(a, b):
    return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])


def unit(a):
    length = math.sqrt(dot(a, a)) or 1
    return tuple(p / length for p in a)


def middle(points):
    return tuple(sum(axis) / len(points) for axis in zip(*points))


def rotated(point, angles):
    """Rotates the point about z, then x, then y, as the game does."""
    point = list(point)
    for axis in (2, 0, 1):
        sin, cos = math.sin(math.radians(angles[axis])), math.cos(math.radians(angles[axis]))
        i, k = (axis + 1) % 3, (axis + 2) % 3
        point[i], point[k] = point[i] * cos - point[k] * sin, point[i] * sin + point[k] * cos
    return tuple(point)


EYE = unit((0.55, 0.55, 1))
RIGHT = unit(cross(EYE, (0, 1, 0)))
UP = cross(RIGHT, EYE)
SUN = unit((-0.2, 1, 0.7))


# ---- the shapes of a model, as described in src/engine/render/meshes/model.h


def circle(corners, radius, y):
    turns = (2 * math.pi * i / corners for i in range(corners))
    return [(radius * math.sin(turn), y, radius * math.cos(turn)) for turn in turns]


def square(half_x, half_z, y):
    return [(half_x, y, half_z), (half_x, y, -half_z), (-half_x, y, -half_z), (-half_x, y, half_z)]


def rings_of(kind, sides, top):
    """Returns the rings of corners, from bottom to top, of a shape that fills a cube of one unit."""
    if kind == 'ball':
        return [
            circle(12, math.sin(turn) / 2, (1 - math.cos(turn)) / 2) for turn in (math.pi * i / 8 for i in range(9))
        ]
    return {
        'box': [square(0.5, 0.5, 0), square(top / 2, top / 2, 1)],
        'roof': [square(0.5, 0.5, 0), square(0.5, 0, 1)],
        'column': [circle(sides, 0.5, 0), circle(sides, top / 2, 1)],
        'disc': [circle(sides, 0.5, 0)],
        'plane': [square(0.5, 0.5, 0)],
    }[kind]


class Shape:
    def __init__(self, kind, settings, place):
        def numbers(key, otherwise):
            return tuple(map(float, settings.get(key, otherwise).split(',')))

        size, angles = numbers('size', '1,1,1'), numbers('angles', '0,0,0')
        foot = numbers('at', '0,0,0')
        if 'center' in settings:
            foot = minus(numbers('center', ''), rotated((0, size[1] / 2, 0), angles))
        rings = rings_of(kind, int(settings.get('sides', 8)), float(settings.get('top', 1)))
        self.rings = [[place(add(foot, rotated(times(point, size), angles))) for point in ring] for ring in rings]
        self.points = [point for ring in self.rings for point in ring]
        self.color = '#' + settings['color'][:6]
        self.low = [min(axis) for axis in zip(*self.points)]
        self.high = [max(axis) for axis in zip(*self.points)]

    def faces(self):
        """Returns the visible faces, each with its colour."""
        sides = [
            [below[i - 1], below[i], above[i], above[i - 1]]
            for below, above in zip(self.rings, self.rings[1:])
            for i in range(len(below))
        ]
        inside = add(middle(self.points), (0, -1e-4, 0))
        for face in [self.rings[0], self.rings[-1], *sides]:
            normal = unit(cross(minus(face[2], face[0]), minus(face[-1], face[1])))
            if dot(normal, minus(middle(face), inside)) < 0:
                normal = minus((0, 0, 0), normal)
            if dot(normal, EYE) > 0:
                sun = dot(normal, SUN)
                yield face, light(self.color, (sun - 0.6) * 0.3) if sun > 0.6 else dark(self.color, (0.6 - sun) * 0.3)

    def is_clear_behind(self, other):
        return any(high <= low + 0.03 for high, low in zip(self.high, other.low))

    def wears(self, band):
        """Returns whether `band` lies close around this shape, like a ring of another colour around a pole."""
        hugs = all(0 < self.low[i] - band.low[i] < 0.03 > band.high[i] - self.high[i] > 0 for i in (0, 2))
        return hugs and self.low[1] < band.low[1] and band.high[1] < self.high[1]

    def is_behind(self, other):
        if self.wears(other):
            return True
        return self.is_clear_behind(other) and not other.is_clear_behind(self)


def places_in_bed(settings):
    columns, rows = map(int, settings.get('planted', '1,1').split(','))
    pitch = float(settings.get('pitch', 1))
    for row in range(rows):
        for column in range(columns):
            yield ((column - (columns - 1) / 2) * pitch, 0, (row - (rows - 1) / 2) * pitch)


def shapes_of(model, at=(0, 0, 0), turn=0, tilt=0):
    def place(point):
        return add(at, rotated(rotated(point, (0, turn, 0)), (tilt, 0, 0)))

    common = {'all': {}, 'group': {}}
    for text in next(MODELS.rglob(model + '.txt')).read_text().splitlines():
        if text.startswith('#'):
            continue
        kind, *words = shlex.split(text) or ['']
        settings = dict(word.split('=') if '=' in word else (word, '1') for word in words)
        if kind in common:
            common[kind] = settings
        elif kind not in ('', 'shadow'):
            settings = common['all'] | common['group'] | settings
            if settings.get('material') == 'Glass':
                continue
            for bed in places_in_bed(settings):
                yield Shape(kind, settings, lambda point: place(add(point, bed)))
                if settings.get('mirrored') == '1':
                    yield Shape(kind, settings, lambda point: place(times(add(point, bed), (-1, 1, 1))))


def back_to_front(shapes):
    waiting = sorted(shapes, key=lambda shape: dot(middle(shape.points), EYE))
    while waiting:
        free = (shape for shape in waiting if not any(other.is_behind(shape) for other in waiting))
        farthest = next(free, waiting[0])
        waiting.remove(farthest)
        yield farthest


def view(name, *models, order=back_to_front):
    """Adds an icon of the model with this name, or of the given shapes."""
    shapes = [shape for model in models or [shapes_of(name)] for shape in model]
    xs, ys = zip(*((dot(point, RIGHT), dot(point, UP)) for shape in shapes for point in shape.points))
    scale = 57 / max(max(xs) - min(xs), max(ys) - min(ys))
    centre_x, centre_y = (max(xs) + min(xs)) / 2, (max(ys) + min(ys)) / 2

    def polygon(face, color, width):
        corners = ' '.join(
            f'{32 + (dot(point, RIGHT) - centre_x) * scale:.2f},{32 - (dot(point, UP) - centre_y) * scale:.2f}'
            for point in face
        )
        return f'<polygon points="{corners}" fill="{color}" stroke="{color}" stroke-width="{width}" stroke-linejoin="round"/>'

    faces = [face for shape in order(shapes) for face in shape.faces()]
    outline = ''.join(polygon(face, INK, 2.8) for face, color in faces)
    icon(name, outline + ''.join(polygon(face, color, 0.3) for face, color in faces), size=112)


# ---- the icons

for ornament in sorted((MODELS / 'decorations').glob('*.txt')):
    view(ornament.stem)
view('Park Bench')
view('Day Bed')
view('HayCart')
view('Garden Swing', shapes_of('Swing Frame'), shapes_of('Swing Seat', (0, 2.25, 0)))
view('Bell Post', shapes_of('Bell Post'), shapes_of('Bell', (0.5, 1.85, 0)))
view('Party Spinner', shapes_of('Party Spinner'), shapes_of('Spinner Arrow', (0, 0.72, 0)))
view('Maypole', shapes_of('Maypole'), shapes_of('Maypole Crown', (0, 2.9, 0)))

for wonder in ('Flower Peacock', 'Palm House', 'Misty Falls', 'Lantern Pagoda', 'Fairy Castle'):
    view(wonder)
view(
    'Swan Pond',
    shapes_of('Swan Pond'),
    shapes_of('Swan', (0.7, 0.2, 0.2), turn=20),
    shapes_of('Swan', (-0.5, 0.2, 0.5), turn=70),
)
view('Clock Tower', shapes_of('Clock Tower'), shapes_of('Bell', (0, 4.3, 0)), shapes_of('Clock Hand', (0, 2.7, 0.75)))
view(
    'Carousel',
    shapes_of('Carousel'),
    shapes_of('Carousel Ride'),
    shapes_of('Carousel Horse', (0, 0, 0.94), turn=90),
    shapes_of('Carousel Horse', (0.94, 0, 0), turn=180),
    shapes_of('Carousel Horse', (-0.94, 0, 0)),
)
view('Ship Swing', shapes_of('Ship Swing'), shapes_of('Swing Ship', (0, 3.4, 0)))
gondolas = [(1.95 * math.sin(turn), 2.78 + 1.95 * math.cos(turn), 0) for turn in (math.pi * i / 3 for i in range(6))]
view(
    'Ferris Wheel',
    shapes_of('Ferris Wheel'),
    shapes_of('Ferris Rims', (0, 2.78, 0)),
    *(shapes_of('Gondola', place) for place in gondolas),
)

for name, surface, edge in (
    ('Stone Path', 'Stone Paving', 'Stone Kerb'),
    ('Brick Path', 'Brick Paving', 'Brick Kerb'),
    ('Garden Stream', 'Stream Water', 'Stream Bank'),
):
    parts = ((surface, 0), (edge, 270), (edge, 90))  # tilted towards the viewer, and drawn in this order
    view(name, *(shapes_of(part, turn=turn, tilt=35) for part, turn in parts), order=list)
for name, post, rail in (('Picket Fence', 'Picket Post', 'Picket Rail'), ('Log Fence', 'Log Post', 'Log Rail')):
    view(name, shapes_of(post), shapes_of(rail), shapes_of(post, (1, 0, 0)))
