"""Marks on the ground, and particles. Most are white, because their material gives them a colour."""
from kit import *

SIZE = 64


def ray(turn, length, width):
    return f'<path d="M32 {32 - length}l{width} {length - width} -{width} {width} -{width} -{width}z" transform="rotate({turn} 32 32)"/>'


textures = {
    # on the ground; the outer fifth on each side of Frame is never stretched
    'Cell': '<rect x="3" y="3" width="58" height="58" rx="8" opacity=".45"/><rect x="3" y="3" width="58" height="58" rx="8" fill="none" stroke="#fff" stroke-width="4"/>',
    'Frame': '<path d="M4 22V10q0-6 6-6h12M42 4h12q6 0 6 6v12M60 42v12q0 6-6 6H42M22 60H10q-6 0-6-6V42" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round"/>',
    'Ring': '<circle cx="32" cy="32" r="25" fill="none" stroke="#fff" stroke-width="7"/>',
    # in the air
    'Star': ''.join(ray(turn, 30, 6) for turn in (0, 90, 180, 270))
    + ''.join(ray(turn, 17, 4) for turn in (45, 135, 225, 315)),
    'Drop': '<path d="M32 4q4 26 4 38a4 8 0 0 1-8 0q0-12 4-38z"/>',
    'Flake': ''.join(
        f'<path d="M32 32V6M32 15l-7-6M32 15l7-6" transform="rotate({turn} 32 32)" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round"/>'
        for turn in range(0, 360, 60)
    ),
    'Petal': '<path d="M32 58C10 44 10 20 26 8l6 7 6-7c16 12 16 36-6 50z" fill="#ffc2d6"/><path d="M32 52V22" stroke="#ff9dbd" stroke-width="3" stroke-linecap="round"/>',
    'Heart': '<path d="M32 56C10 42 5 31 8 21 11 9 26 8 32 20 38 8 53 9 56 21 59 31 54 42 32 56z"/>',
    'Leaf': '<path d="M8 56C4 26 24 6 58 6 58 40 38 60 8 56z"/><path d="M12 52L42 22" stroke="#0003" stroke-width="4" stroke-linecap="round"/>',
}

for name, drawing in textures.items():
    texture(name, SIZE, SIZE, f'<g fill="#fff">{drawing}</g>')
