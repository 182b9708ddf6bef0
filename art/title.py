"""The title screen: the valley, and the game's title with its sub-title in each language."""
from kit import *

# The title and its sub-title share a font. `leaves`: the x at which the leaves grow out of the title.
TITLES = {
    'en': dict(title='Hollowmere', size=226, weight='bold', outline=30, leaves=1452),
    'zh_s': dict(title='幽谷湖', size=270, weight='normal', outline=42, leaves=1226),
}
SUB_TITLES = {'en': 'A town, a farm, good neighbours', 'zh_s': '小镇、农场和好邻居'}
FONTS = {'en': 'URW Bookman', 'zh_s': 'WenQuanYi Micro Hei'}


def text(words, x, y, font, size, look, weight='bold'):
    return f'<text x="{x}" y="{y}" font-family="{font}" font-weight="{weight}" font-size="{size}" text-anchor="middle" stroke-linejoin="round" {look}>{words}</text>'


def leaf(x, turn, colour):
    return f'<path transform="translate({x} 128) rotate({turn})" d="M0 0C-8-60 30-98 96-98 96-32 60 8 0 0z" fill="{colour}" stroke="{INK}" stroke-width="11" stroke-linejoin="round"/>'


def title_picture(font, title, size, weight, outline, leaves):
    layer = lambda y, look: text(title, 790, y, font, size, look, weight)
    gold = '<linearGradient id="gold" x2="0" y2="1"><stop offset=".25" stop-color="#fff3a6"/><stop offset="1" stop-color="#f5a02c"/></linearGradient>'
    return (
        gold
        + layer(280, f'stroke="#fff" stroke-width="{outline + 34}"')
        + leaf(leaves, 5, '#7cc142')
        + leaf(leaves, -75, '#a9d97a')
        + layer(286, f'stroke="{INK}" stroke-width="{outline + 2}"')
        + layer(274, f'stroke="{INK}" stroke-width="{outline}"')
        + layer(274, 'fill="url(#gold)"')
    )


def sub_title(words, font):
    ribbon = f'<path d="M4 4h592l-20 25 20 25H4l20-25z" fill="#d9553f" stroke="{INK}" stroke-width="4" stroke-linejoin="round"/>'
    return ribbon + text(words, 300, 39, font, 28, 'fill="#fff8e6"')


def hill(d, c):
    return path(d, c, 5)


def valley():
    s = f'<rect width="1600" height="720" fill="{shade("#8fd3f5", "#e9f7fb")}"/>'
    s += (
        moved(1000, 40, 2.2, motifs['sun'])
        + moved(360, 90, 2.6, motifs['cloud'])
        + moved(700, 50, 1.9, motifs['cloud'])
        + moved(1330, 150, 1.6, motifs['cloud'])
    )
    s += hill('M-10 470C200 330 420 340 640 410S1240 300 1610 440V730H-10z', '#a9d97a')
    s += (
        moved(505, 292, 2.3, motifs['town'])
        + moved(880, 300, 2, motifs['tree'])
        + moved(790, 335, 1.6, motifs['tree'])
        + moved(330, 290, 1.8, motifs['tree'])
    )
    s += hill('M-10 560C260 440 560 450 820 500S1380 430 1610 500V730H-10z', '#8cc95c')
    s += (
        moved(1010, 330, 3.4, house(CREAM, RED))
        + moved(1210, 385, 2.5, motifs['barn'])
        + moved(1370, 340, 2.7, motifs['tree'])
        + moved(240, 390, 2.6, motifs['tree'])
        + moved(150, 430, 2.1, motifs['tree'])
    )
    s += hill('M-10 640C300 540 700 560 900 580S1400 560 1610 600V730H-10z', '#74b545')
    s += ''.join(
        moved(420 + i * 74, 484 + i % 2 * 8, 1.25, motifs[m])
        for i, m in enumerate(('wheat', 'wheat', 'wheat', 'carrot', 'carrot', 'flower', 'flower', 'pumpkin', 'pumpkin'))
    )
    return s


def cloud():
    puffs = ((46, 78, 30), (90, 56, 42), (140, 50, 48), (186, 74, 36), (118, 85, 34))
    return ''.join(f'<circle cx="{x}" cy="{y}" r="{r}" fill="{WHITE}"/>' for x, y, r in puffs)


sprite('TitleCloud', 240, 120, cloud())
texture('Valley', 1600, 720, valley())
for language, font in FONTS.items():
    texture(f'{language}/Title', 1600, 380, title_picture(font, **TITLES[language]))
    texture(f'{language}/SubTitle', 600, 58, sub_title(SUB_TITLES[language], font))
