"""Drawings of 64 x 64 that several subjects use. Each is also an icon: motifs['coin'] is the sprite IcCoin."""
from kit.colors import *
from kit.shapes import *

STAR = 'M32 7l7.6 15.6 17.2 2.4-12.5 12 3 17.1L32 46l-15.3 8.1 3-17.1-12.5-12 17.2-2.4z'
HEART = 'M32 54C12 41 7 31 9 22 11 12 25 9 32 20 39 9 53 12 55 22 57 31 52 41 32 54z'
BUBBLE = 'M8 12h48v32H33L20 56V44H8z'
GEAR = 'M27 5h10l2 8 6 3 8-3 5 9-6 6v7l6 6-5 9-8-3-6 3-2 8H27l-2-8-6-3-8 3-5-9 6-6v-7l-6-6 5-9 8 3 6-3z'


def person(c, hair=BROWN):
    return (
        path('M12 57c0-14 8-20 20-20s20 6 20 20z', c)
        + disc(32, 24, 13, SKIN)
        + path('M18 24c-2-18 30-18 28 0-6-1-10-3-13-7-3 5-8 7-15 7z', hair)
    )


def fruit(c):
    return (
        path('M32 22c-6-6-21-4-21 11 0 13 10 23 21 21 11 2 21-8 21-21 0-15-15-17-21-11z', c)
        + line('M32 22c0-6 2-10 6-13')
        + path('M34 15c4-7 12-7 15-4-3 6-10 8-15 4z', GREEN, 2.5)
        + shine('M18 32c0-4 3-7 6-7')
    )


def house(wall, roof):
    return (
        box(14, 28, 36, 28, 3, wall)
        + path('M32 8L7 31h50z', roof)
        + box(26, 39, 12, 17, 2, BROWN, 2.5)
        + box(17, 36, 6, 7, 1, BLUE, 2)
    )


def cogwheel(x, y, size):
    """Draws the sign on the wall of a workshop."""
    k = size / 64
    return moved(x - 32 * k, y - 32 * k, k, path(GEAR, GOLD, 2 / k) + disc(32, 32, 9, BROWN, 1.5 / k))


def arrow(c):
    return path('M10 25h22V12l22 20-22 20V39H10z', c)


motifs = {
    # money and symbols
    'coin': disc(32, 32, 25, GOLD)
    + disc(32, 32, 17.5, '#ffdd70', 2)
    + path('M32 21l3.5 7 7.5 1-5.500 5.300 1.300 7.600L32 38.300 25.200 41.900l1.300-7.600L21 29l7.500-1z', ORANGE, 0)
    + shine('M14 26c2-6 6-10 11-12'),
    'gem': path('M18 12h28l12 15-26 28L6 27z', '#59c7f0')
    + path('M6 27h52M18 12l6 15 8 28 8-28 6-15M24 27l8-15 8 15', None, 2)
    + shine('M20 17l-5 6'),
    'heart': path(HEART, '#f2566b') + shine('M16 24c1-5 5-7 9-6', 4),
    'star': path(STAR, GOLD) + shine('M22 27l-6 1', 3.5),
    'energy': path('M36 5L13 36h15l-5 23 27-34H33z', GOLD),
    'crown': path('M9 50L6 19l14 12L32 11l12 20 14-12-3 31z', GOLD)
    + disc(32, 41, 4.5, RED, 2)
    + disc(18, 42, 3, BLUE, 2)
    + disc(46, 42, 3, BLUE, 2),
    'trophy': path('M17 9h30v16c0 10-6 17-15 17s-15-7-15-17z', GOLD)
    + line('M17 14H7c0 11 5 16 11 17M47 14h10c0 11-5 16-11 17', 4)
    + box(27, 41, 10, 8, 1, GOLD)
    + box(19, 48, 26, 8, 2, BROWN)
    + shine('M23 15v8'),
    'medal': path('M18 6h11l6 18-8 4zM46 6H35l-6 18 8 4z', RED, 2.5)
    + disc(32, 39, 17, GOLD)
    + moved(17.5, 24.5, 0.45, path(STAR, CREAM, 3)),
    'ticket': turned(
        -12,
        path('M7 20h50v8a4.500 4.500 0 0 0 0 9v8H7v-8a4.500 4.500 0 0 0 0-9z', ORANGE)
        + line('M42 23v20', 2.5)
        + moved(13, 20, 0.36, path(STAR, CREAM, 4)),
    ),
    'gift': box(10, 28, 44, 28, 3, RED)
    + box(7, 19, 50, 11, 3, '#ef6e5a')
    + box(27, 19, 10, 37, 0, GOLD, 2.5)
    + path('M32 19C26 4 12 8 18 17c3 3 9 3 14 2 5 1 11 1 14-2 6-9-8-13-14 2z', GOLD, 2.5),
    'chest': path('M8 28c0-12 6-17 12-17h24c6 0 12 5 12 17z', BROWN)
    + box(8, 28, 48, 26, 3, '#c08a4a')
    + box(27, 23, 10, 14, 2, GOLD, 2.5)
    + line('M8 42h48', 2),
    'key': disc(21, 22, 13, GOLD)
    + disc(21, 22, 4.5, CREAM, 2.5)
    + path('M29 28l25 24-5 5-5-4-4 3-5-5 3-4-14-13z', GOLD),
    'lock': line('M20 30V21c0-16 24-16 24 0v9', 6.5)
    + line('M20 30V21c0-16 24-16 24 0v9', 2.5, GRAY)
    + box(12, 28, 40, 28, 6, GOLD)
    + disc(32, 39, 4, INK, 0)
    + line('M32 40v7', 4),
    'check': line('M12 34l13 14 27-31', 14) + line('M12 34l13 14 27-31', 8.500, '#8fd14f'),
    'wrong': line('M18 18l28 28M46 18L18 46', 14) + line('M18 18l28 28M46 18L18 46', 8, RED),
    'cross': line('M18 18l28 28M46 18L18 46', 9, WHITE),
    'plus': line('M32 15v34M15 32h34', 9, WHITE),
    'minus': line('M15 32h34', 9, WHITE),
    'question': line('M22 23c0-14 21-14 20 0 0 8-10 7-10 16M32 50v.1', 8, WHITE),
    'exclaim': line('M32 13v23M32 49v.1', 9, WHITE),
    'arrow': arrow(GREEN),
    'back': turned(180, arrow(ORANGE)),
    'up': turned(-90, arrow(GREEN)),
    'down': turned(90, arrow(ORANGE)),
    'dot': disc(32, 32, 13, CREAM, 4),
    'next': path('M20 10l26 22-26 22z', CREAM, 4),
    'previous': path('M44 10L18 32l26 22z', CREAM, 4),
    'refresh': line('M50 24A20 20 0 1 0 52 34', 10)
    + line('M50 24A20 20 0 1 0 52 34', 5, BLUE)
    + path('M55 10v18H37z', BLUE),
    'hand': turned(
        -18,
        path(
            'M24 8c4-3 9-1 9 4l1 16c5-3 7-1 8 2 5-2 7 0 8 3 5 0 6 3 5 8-1 10-5 17-14 17-9 1-13-3-17-9l-9-14c0-6 7-6 11-1L21 13c0-2 1-4 3-5z',
            SKIN,
            3.5,
        )
        + line('M34 28v7M42 30v6M50 33v5', 2.5),
    ),
    'antenna': line('M8 26c14-14 34-14 48 0M16 36c9-9 23-9 32 0', 9)
    + line('M8 26c14-14 34-14 48 0M16 36c9-9 23-9 32 0', 4, CREAM)
    + disc(32, 48, 6, CREAM)
    + line('M12 54L54 12', 11)
    + line('M12 54L54 12', 5.5, RED),
    'swap': path('M8 22h32V11l17 16H8zM56 42H24v11L7 37h49z', TEAL),
    # objects
    'mail': box(6, 14, 52, 37, 5, CREAM) + line('M8 17l24 20 24-20') + disc(32, 38, 5.5, RED, 2.5),
    'letter': box(12, 8, 40, 48, 4, CREAM) + line('M20 20h24M20 30h24M20 40h15', 3.5, '#c79a62'),
    'book': path('M32 16C24 9 14 9 7 12v40c8-3 17-3 25 4 8-7 17-7 25-4V12c-7-3-17-3-25 4z', CREAM)
    + line('M32 16v39')
    + line('M14 22c5-1 9 0 12 2M14 32c5-1 9 0 12 2M50 22c-5-1-9 0-12 2M50 32c-5-1-9 0-12 2', 2.5, '#c79a62'),
    'bag': path('M17 25h30l6 31H11z', ORANGE) + line('M22 31v-9c0-14 20-14 20 0v9', 4) + path('M14 40h36', None, 2),
    'backpack': line('M24 13c0-9 16-9 16 0', 4)
    + box(13, 12, 38, 45, 12, TEAL)
    + box(19, 34, 26, 17, 4, light(TEAL), 2.5)
    + line('M20 25h24'),
    'cart': path('M4 11h9l8 31h29l7-23H17', None, 4)
    + path('M17 19h40l-7 21H22z', RED)
    + disc(25, 52, 5, GRAY)
    + disc(46, 52, 5, GRAY),
    'shop': box(11, 28, 42, 28, 2, CREAM)
    + path('M10 9h44l5 17c0 9-13 9-13 1 0 8-14 8-14 0 0 8-14 8-14 0 0 8-13 8-13-1z', RED)
    + box(32, 38, 14, 18, 1, BROWN, 2.5)
    + box(16, 38, 11, 9, 1, BLUE, 2.5),
    'gear': path(GEAR, GRAY) + disc(32, 32, 9, CREAM),
    'bell': path('M32 8c13 0 17 11 17 22 0 9 5 12 7 17H8c2-5 7-8 7-17 0-11 4-22 17-22z', GOLD)
    + path('M25 49c1 9 13 9 14 0z', ORANGE)
    + shine('M23 20c1-3 3-5 5-6'),
    'search': line('M41 41l14 14', 10)
    + line('M41 41l14 14', 5, BROWN)
    + disc(27, 27, 18, '#bfe6f7', 4.5)
    + shine('M17 25c1-5 5-8 9-8'),
    'clock': disc(32, 32, 25, CREAM, 4) + line('M32 17v16l10 7', 4.5),
    'hourglass': path('M16 9h32c0 12-9 17-11 23 2 6 11 11 11 23H16c0-12 9-17 11-23-2-6-11-11-11-23z', '#d6effa')
    + path('M21 54c1-7 7-9 11-13 4 4 10 6 11 13z', GOLD, 0)
    + box(12, 5, 40, 7, 3, BROWN)
    + box(12, 52, 40, 7, 3, BROWN),
    'camera': path('M22 15l4-7h12l4 7z', GRAY)
    + box(6, 15, 52, 38, 7, BROWN)
    + disc(32, 34, 13, '#bfe6f7')
    + disc(32, 34, 6, BLUE, 2.5)
    + disc(50, 22, 2.5, GOLD, 0),
    'map': path('M6 15l17-6 18 6 17-6v40l-17 6-18-6-17 6z', '#cfe8a5')
    + line('M23 9v40M41 15v40', 2.5)
    + line('M12 40c8-10 14 4 22-6', 3, RED)
    + disc(48, 24, 4, RED, 2),
    'flag': line('M15 6v52', 6) + path('M17 9c14-6 20 8 36 1v25c-16 7-22-7-36-1z', RED),
    'shield': path('M32 6l22 7c1 22-5 36-22 45C15 49 9 35 10 13z', BLUE) + moved(15, 14, 0.52, path(STAR, GOLD, 4)),
    'chat': path(BUBBLE, WHITE)
    + disc(21, 28, 3.5, INK, 0)
    + disc(32, 28, 3.5, INK, 0)
    + disc(43, 28, 3.5, INK, 0),
    'music': line('M24 46V15l25-6v31', 5) + oval(18, 47, 8, 6, PINK) + oval(43, 41, 8, 6, PINK),
    'eye': path('M5 32C17 12 47 12 59 32 47 52 17 52 5 32z', WHITE) + disc(32, 32, 10, BLUE) + disc(32, 32, 4, INK, 0),
    'link': turned(
        -45,
        line(
            'M28 32H16a9 9 0 0 1 0-1M12 24h14a8 8 0 0 1 0 16H12a8 8 0 0 1 0-16zM38 24h14a8 8 0 0 1 0 16H38a8 8 0 0 1 0-16z',
            8,
        )
        + line('M12 24h14a8 8 0 0 1 0 16H12a8 8 0 0 1 0-16zM38 24h14a8 8 0 0 1 0 16H38a8 8 0 0 1 0-16z', 3, GRAY),
    ),
    'trash': path('M15 20h34l-4 37H19z', GRAY)
    + box(10, 12, 44, 8, 3, GRAY)
    + line('M26 28l1 20M38 28l-1 20')
    + line('M25 11c0-6 14-6 14 0', 4),
    'puzzle': path('M10 20h13c-5-12 13-12 8 0h14v13c12-5 12 13 0 8v14H10z', PURPLE),
    'dice': turned(
        10,
        box(11, 11, 42, 42, 9, WHITE)
        + ''.join(disc(x, y, 4, RED, 0) for x, y in ((22, 22), (42, 22), (32, 32), (22, 42), (42, 42))),
    ),
    'balloon': line('M32 44c-4 6 5 8 0 15', 2.5)
    + oval(32, 25, 17, 20, PINK)
    + path('M28 47l4-5 4 5z', PINK)
    + shine('M22 22c0-5 3-9 7-10'),
    # farm and town
    'leaf': path('M10 54C4 26 20 10 54 9c2 34-14 48-40 42', GREEN) + line('M8 57C18 40 28 30 42 20', 3),
    'sprout': path('M32 33C32 18 20 13 8 15c0 13 10 20 24 18z', GREEN)
    + path('M32 30c0-14 10-21 24-20 0 13-9 21-24 20z', light(GREEN))
    + line('M32 30v17', 4.5)
    + path('M10 56c4-12 40-12 44 0z', BROWN),
    'wheat': line('M32 58V22', 4)
    + ''.join(
        path(f'M32 {y}c-12-1-13-9-13-11 9 0 13 5 13 11 0-6 4-11 13-11 0 2-1 10-13 11z', GOLD, 2.5) for y in (48, 37, 26)
    )
    + path('M32 5c6 5 6 11 0 15-6-4-6-10 0-15z', GOLD, 2.5),
    'carrot': path('M34 18c-1-6-6-12-3-15 6 2 6 6 7 11 2-5 6-10 11-9 1 5-5 8-8 11', GREEN, 2.5)
    + path('M22 19c5-5 20-4 22 4 2 9-14 30-31 35C12 41 15 26 22 19z', ORANGE)
    + line('M24 30l7 2M20 40l6 2M36 25l-4 6', 2.5),
    'apple': fruit(RED),
    'orange': fruit(ORANGE),
    'berry': fruit(PURPLE),
    'lemon': fruit(GOLD),
    'corn': path('M32 7c12 6 14 32 4 46h-8C18 39 20 13 32 7z', GOLD)
    + line('M25 20h14M23 29h18M23 38h18M32 9v42', 2, '#d99a1e')
    + path('M11 27c14 4 17 16 19 30C18 55 10 43 11 27zM53 27C39 31 36 43 34 57 46 55 54 43 53 27z', GREEN),
    'pumpkin': line('M32 17c0-6 3-9 8-10', 5)
    + oval(17, 37, 11, 17, ORANGE)
    + oval(47, 37, 11, 17, ORANGE)
    + oval(32, 37, 12, 19, light(ORANGE, 0.12)),
    'mushroom': path('M23 34h18l3 20c-6 5-18 5-24 0z', CREAM)
    + path('M6 36C8 14 20 8 32 8s24 6 26 28z', BROWN)
    + shine('M15 27c2-5 5-8 10-10'),
    'flower': line('M32 36v22', 4.5)
    + path('M32 55c-2-9-10-11-16-10 1 7 8 12 16 10z', GREEN, 2.5)
    + ''.join(f'<g transform="rotate({a} 32 25)">{oval(32, 13, 7, 9, PINK, 2.5)}</g>' for a in range(0, 360, 72))
    + disc(32, 25, 6.5, GOLD, 2.5),
    'tree': box(26, 38, 12, 20, 2, BROWN)
    + path('M32 5c13 0 15 9 14 11 10 1 12 12 5 17 1 9-11 12-19 7-8 5-20 2-19-7-7-5-5-16 5-17-1-2 1-11 14-11z', GREEN)
    + disc(24, 24, 3, RED, 0)
    + disc(41, 28, 3, RED, 0),
    'egg': path('M32 7c12 0 19 18 19 30 0 13-8 20-19 20s-19-7-19-20C13 25 20 7 32 7z', CREAM)
    + shine('M21 30c1-6 3-10 6-13'),
    'milk': path('M23 8h18v9l7 9v28a4 4 0 0 1-4 4H20a4 4 0 0 1-4-4V26l7-9z', WHITE)
    + path('M16 32h32v16H16z', BLUE, 2.5)
    + box(21, 5, 22, 7, 2, RED),
    'cheese': path('M5 38L40 13c12 3 18 12 19 25z', GOLD)
    + path('M5 38h54v15H5z', light(GOLD, 0.15))
    + disc(22, 45, 4, ORANGE, 0)
    + disc(44, 47, 3, ORANGE, 0)
    + disc(41, 28, 4, ORANGE, 0),
    'bread': path('M10 26C4 8 60 8 54 26v26a4 4 0 0 1-4 4H14a4 4 0 0 1-4-4z', '#e0a45a')
    + path('M17 27c-4-11 34-11 30 0v21H17z', '#f7d9a0', 0),
    'cake': path('M8 34h48v18a4 4 0 0 1-4 4H12a4 4 0 0 1-4-4z', PINK)
    + path('M8 36c0-12 48-12 48 0 0 7-8 7-8 0 0 9-8 9-8 0 0 7-8 7-8 0 0 9-8 9-8 0 0 7-8 7-8 0 0 7-8 7-8 0z', CREAM)
    + line('M32 24V13', 4)
    + path('M32 4c4 5 3 8 0 8s-4-3 0-8z', ORANGE, 2),
    'honey': path('M14 22h36c7 14 5 34-6 34H20C9 56 7 36 14 22z', GOLD)
    + box(14, 11, 36, 11, 3, BROWN)
    + disc(32, 39, 14, CREAM, 2.5)
    + oval(28, 33, 4, 5.5, '#cfeaf7', 1.5)
    + oval(36, 33, 4, 5.5, '#cfeaf7', 1.5)
    + oval(32, 41, 9.5, 6.5, GOLD, 2)
    + line('M29 36v10M35 36v10', 3),
    'yarn': line('M40 50c5 7 12 8 18 3', 6)
    + line('M40 50c5 7 12 8 18 3', 2.5, PINK)
    + disc(30, 30, 24, PINK)
    + line('M10 23c8-9 22-13 34-9M7 34c9-14 29-20 44-11M11 44c7-16 26-23 42-13', 2.5, dark(PINK, 0.3))
    + line('M21 51c2-10 9-17 19-19M33 53c1-7 6-11 14-13', 2.5, dark(PINK, 0.3)),
    'paw': oval(32, 43, 14, 11, BROWN)
    + oval(13, 30, 6, 8, BROWN)
    + oval(25, 19, 6, 8, BROWN)
    + oval(40, 19, 6, 8, BROWN)
    + oval(52, 30, 6, 8, BROWN),
    'fish': path('M45 32l14-13v26z', '#3f93cf')
    + path('M5 32C13 12 38 12 49 32 38 52 13 52 5 32z', BLUE)
    + disc(17, 29, 3.5, INK, 0)
    + line('M27 21c4 7 4 15 0 22', 2.5)
    + shine('M32 23c4 1 7 3 9 5'),
    'rod': line('M10 56L46 8', 8)
    + line('M10 56L46 8', 3.5, BROWN)
    + line('M46 8c12 10 6 22 8 30', 2.5)
    + path('M49 38h10c0 9-10 9-10 0z', RED, 2.5)
    + disc(21, 46, 6, GRAY, 2.5),
    'hammer': turned(35, box(28, 24, 8, 35, 3, BROWN) + path('M14 9h30c6 0 9 5 10 11H38v5H14z', GRAY)),
    'axe': turned(30, box(24, 10, 8, 50, 3, BROWN) + path('M32 14c10-6 18-2 20 0-2 8-2 14 0 22-6 2-12 2-20-4z', GRAY)),
    'shovel': turned(
        35, box(29, 8, 6, 30, 2, BROWN) + line('M24 8h16', 6) + path('M21 34h22v13c0 6-6 12-11 12s-11-6-11-12z', GRAY)
    ),
    'can': path('M16 26h30v26a4 4 0 0 1-4 4H20a4 4 0 0 1-4-4z', TEAL)
    + line('M46 32c12 0 12 16 0 18M16 46L6 27', 6)
    + path('M2 22l10-3 2 8-8 4z', TEAL)
    + line('M20 26c2-14 20-14 22 0', 4),
    'wood': ''.join(f'<g>{box(14, y - 7, 40, 14, 7, BROWN)}{oval(15, y, 6, 7, "#e3b981", 2.5)}</g>' for y in (50, 36))
    + moved(2, -14, 1, box(16, 29, 32, 14, 7, BROWN) + oval(17, 36, 6, 7, '#e3b981', 2.5)),
    'stone': path('M7 50c0-16 10-20 15-30 8-9 20-6 23 4 10 4 13 14 12 26z', GRAY)
    + line('M28 24l6 8-5 8M42 36l5 6', 2.5),
    'brick': box(8, 14, 24, 14, 2, RED)
    + box(34, 14, 22, 14, 2, ORANGE)
    + box(8, 30, 14, 14, 2, ORANGE)
    + box(24, 30, 24, 14, 2, RED)
    + box(14, 46, 30, 12, 2, RED),
    'cloth': path('M10 14c14 8 30-6 44 2v36c-14-8-30 6-44-2z', PINK)
    + line('M10 26c14 8 30-6 44 2M10 38c14 8 30-6 44 2', 2.5, '#c95b80'),
    'potion': path('M25 8h14v14c8 6 13 13 13 21 0 9-7 14-20 14s-20-5-20-14c0-8 5-15 13-21z', '#dff3fb')
    + path('M14 38h36c5 13-5 18-18 18S9 51 14 38z', PURPLE, 0)
    + box(22, 5, 20, 7, 2, BROWN),
    'house': house(CREAM, RED),
    'barn': house('#e06a50', BROWN),
    'town': moved(-2.5, 5, 0.62, house(CREAM, BLUE)) + moved(16, 10, 0.77, house(CREAM, RED)),
    'silo': path('M17 20C17 2 47 2 47 20v36H17z', GRAY)
    + path('M17 20C17 2 47 2 47 20z', RED)
    + line('M17 32h30M17 44h30', 2.5),
    'factory': path('M6 56V28l14 8v-8l14 8v-8l14 8V10h10v46z', ORANGE)
    + box(14, 43, 8, 7, 1, GOLD, 2)
    + box(30, 43, 8, 7, 1, GOLD, 2),
    'boat': path('M32 6v32M34 9l17 24H34zM29 14L15 33h14z', WHITE)
    + path('M5 38h54c-3 12-8 18-16 18H21C13 56 8 50 5 38z', BROWN),
    'raft': path('M13 40h38l10 13H3z', '#d9a85f')
    + line('M20.5 41l-6 12M28 41l-2.5 12M36 41l2.5 12M43.5 41l6 12', 2.2)
    + ''.join(disc(x, 54, 5.5, BROWN, 2.5) for x in (8.5, 20.25, 32, 43.75, 55.5))
    + line('M28 5v40', 5)
    + path('M31 8h22c-4 8-4 15 0 23H31z', ORANGE),
    'train': box(8, 22, 30, 26, 4, RED)
    + path('M38 30h14c6 0 7 10 7 18H38z', BLUE)
    + box(13, 27, 14, 10, 2, '#bfe6f7', 2.5)
    + box(44, 16, 8, 14, 2, GRAY)
    + disc(18, 51, 6, GRAY)
    + disc(33, 51, 6, GRAY)
    + disc(50, 51, 6, GRAY),
    # people and weather
    'person': person(BLUE),
    'people': moved(-5, 5, 0.72, person(GREEN, INK)) + moved(17, 8, 0.84, person(ORANGE)),
    'girl': person(PINK, ORANGE),
    'smile': disc(32, 32, 25, GOLD)
    + disc(23, 27, 3.5, INK, 0)
    + disc(41, 27, 3.5, INK, 0)
    + path('M18 36c4 17 24 17 28 0z', WHITE, 3),
    'hat': path('M18 36c0-30 28-30 28 0z', ORANGE)
    + oval(32, 38, 27, 9, ORANGE)
    + path('M19 31c6 5 20 5 26 0v6c-6 5-20 5-26 0z', RED, 2.5),
    'shirt': path('M22 8c4 7 16 7 20 0l16 10-7 15-7-4v28H20V29l-7 4-7-15z', BLUE),
    'chair': path('M17 6h30v26H17z', PINK)
    + box(12, 32, 40, 11, 4, RED)
    + line('M17 44v13M47 44v13', 8)
    + line('M17 46v11M47 46v11', 4, BROWN),
    'lamp': path('M21 8h22l9 24H12z', GOLD) + line('M32 32v20', 5) + oval(32, 54, 13, 4, BROWN),
    'sun': ''.join(
        f'<g transform="rotate({a} 32 32)">{path("M28 12l4-9 4 9z", ORANGE, 2.5)}</g>' for a in range(0, 360, 45)
    )
    + disc(32, 32, 15, GOLD),
    'moon': path('M40 7A26 26 0 1 0 57 42 21 21 0 0 1 40 7z', '#ffe89a'),
    'cloud': path('M18 50C0 50 2 31 15 31 14 14 37 11 41 25c13-4 22 8 15 17-2 6-6 8-12 8z', WHITE),
    'rain': moved(0, -6, 1, path('M18 46C2 46 4 29 16 29 15 14 37 11 41 24c12-3 20 7 14 15-2 5-6 7-12 7z', WHITE))
    + line('M20 47l-3 9M33 47l-3 9M46 47l-3 9', 4.5, BLUE),
    'snow': line('M32 6v52M9 19l46 26M55 19L9 45', 9) + line('M32 6v52M9 19l46 26M55 19L9 45', 4.5, '#d6effa'),
}
