"""Frames, buttons, gauges and badges that all screens share."""
from kit import *


def button(name, color):
    frame(
        name,
        {
            'green': '#74bf3a',
            'red': '#e4573d',
            'gray': '#a5a7a3',
            'blue': '#4a9fdc',
            'orange': '#f3942c',
            'brown': '#b98550',
            'yellow': '#f6c033',
        }[color],
        size=56,
        radius=16,
        border=20,
        lip=5,
    )


# frames
frame('PopupFrame', '#f6e4b9', '#8a5426', size=80, radius=22, border=30, lip=5, line_width=5, top='#fdf5dc', gloss=0.8)
frame('TitleBar', '#e89b3d', '#8a5426', size=64, radius=18, border=24, lip=4, line_width=4)
frame('RowBg', '#fdf3d8', '#cfa468', size=40, radius=11, border=14, lip=3, line_width=2, top='#fffbee', gloss=0)
frame('RowOn', '#ffe08a', '#c98a2b', size=40, radius=11, border=14, lip=3, line_width=2, gloss=0.6)
inset('Hollow', '#e9d0a0', '#c9a368')
inset('SlotBg', '#f7e6c0', '#cfa468', size=40, radius=12, border=14)
frame('TabOn', '#74bf3a', size=56, radius=16, border=20, lip=4)
frame('TabOff', '#d9b988', '#9a6d3b', size=56, radius=16, border=20, lip=4)
frame('Tooltip', '#fffaf0', '#8a5426', size=56, radius=16, border=20, lip=0, line_width=3, gloss=0)
frame('Bubble', '#ffffff', '#7a5a3c', size=56, radius=20, border=24, lip=0, line_width=3, top='#ffffff', gloss=0)
sprite(
    'BubbleTail',
    28,
    20,
    '<path d="M2 0h24L14 18z" fill="#fff"/><path d="M2 0l12 18L26 0" fill="none" stroke="#7a5a3c" stroke-width="3" stroke-linejoin="round"/>',
)
inset('InputBg', '#fffaf0', '#b98550', size=40, radius=11, border=14)
for color in 'green', 'red', 'gray', 'blue', 'orange', 'brown', 'yellow':
    button('Bt' + color.capitalize(), color)
for height in 87, 69, 60:
    for color in 'Green', 'Red', 'Gray', 'Blue', 'Orange', 'Brown', 'Yellow':
        also(f'BtBgH{height}{color}', 'Bt' + color)
frame('HudBg', '#6b4a2c', '#3f2914', size=44, radius=20, border=21, lip=0, line_width=2, top='#7d5a38', gloss=0.15)
inset('GaugeBg', '#7a5836', '#4d3216', size=28, radius=12, border=12)
for name, color in (
    ('GaugeExp', '#4fa8e0'),
    ('GaugeGreen', '#7cc142'),
    ('GaugeOrange', '#f59331'),
    ('GaugeRed', '#e8553f'),
):
    frame(name, color, light(color, 0.1), size=28, radius=12, border=12, lip=3, line_width=1, gloss=0.5)
inset('ScrollTrack', '#dcc092', '#c9a368', size=12, radius=5, border=5)
frame('ScrollThumb', '#b98550', size=14, radius=6, border=6, lip=0, line_width=1.5)
frame('ToggleBox', '#fffaf0', '#9a6d3b', size=40, radius=11, border=14, lip=0)
round_button('SliderKnob', ORANGE, 'dot', 48)
plain('White', '#ffffff')
sprite(
    'Toast',
    96,
    48,
    '<defs><linearGradient id="toast"><stop offset="0" stop-color="#3a2412" stop-opacity="0"/><stop offset=".3" stop-color="#3a2412"/><stop offset=".7" stop-color="#3a2412"/><stop offset="1" stop-color="#3a2412" stop-opacity="0"/></linearGradient></defs><rect width="96" height="48" fill="url(#toast)"/>',
)
plain('Shade', '#1d1208', opacity=0.62)
sprite(
    'SoftShadow',
    64,
    64,
    '<defs><radialGradient id="soft"><stop offset="0" stop-color="#3a1f0a" stop-opacity=".5"/><stop offset="1" stop-color="#3a1f0a" stop-opacity="0"/></radialGradient></defs><circle cx="32" cy="32" r="32" fill="url(#soft)"/>',
)
sprite('Ring', 64, 64, '<circle cx="32" cy="32" r="25" fill="none" stroke="#fff" stroke-width="10"/>')
sprite(
    'Missing',
    48,
    48,
    '<rect x="1.500" y="1.500" width="45" height="45" rx="8" fill="#ece7dd" stroke="#a39b8c" stroke-width="3" stroke-dasharray="6 4"/>',
    12,
)

# round buttons and badges
round_button('BtClose', RED, 'cross')
round_button('BtAdd', GREEN, 'plus', 48)
round_button('BtMinus', ORANGE, 'minus', 48)
round_button('BtHelp', BLUE, 'question')
round_button('BtNext', ORANGE, 'next')
round_button('BtPrevious', ORANGE, 'previous')
round_button('BadgeNotice', RED, 'exclaim', 40)
sprite(
    'IconNew',
    40,
    40,
    f'<circle cx="20" cy="20" r="17" fill="{shade("#f7705a", "#dd3a25")}" stroke="#fff" stroke-width="3"/>',
)
sprite('BadgeLv', 64, 64, path(STAR, '#4a9fdc', 4))
sprite('Event_Ic', 64, 64, disc(32, 32, 29, '#ffe9a8'))
sprite('BtBg_12_Npc', 64, 64, disc(32, 32, 29, '#bfe3f5'))

# motion
for i in range(6):
    r, a = 8 + i * 4.6, 1 - i / 6.5
    rays = ''.join(
        f'<path d="M32 {32 - r}l2.600 {-r * .5:.1f}-2.600 {-r * .2:.1f}-2.600 {r * .2:.1f}z" transform="rotate({k * 45 + i * 6} 32 32)" fill="#fff6b8"/>'
        for k in range(8)
    )
    sprite(
        f'Flash{i}',
        64,
        64,
        f'<g opacity="{a:.2f}"><circle cx="32" cy="32" r="{r * .8:.1f}" fill="none" stroke="#fff" stroke-width="{6 - i * .8:.1f}"/>{rays}</g>',
    )
also('Flash', 'Flash0')
dots = ''.join(
    f'<circle cx="32" cy="9" r="{3 + k * .45:.2f}" transform="rotate({k * 45} 32 32)" fill="{light(ORANGE, .75 - k * .1)}" stroke="{INK}" stroke-width="1.500"/>'
    for k in range(8)
)
sprite('Loading2_01', 64, 64, dots)
