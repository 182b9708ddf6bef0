#!/usr/bin/env python3
"""Paints the game's title, and its sub-title in each language, into assets/textures/.
Needs rsvg-convert and two fonts (packages librsvg2-bin, fonts-urw-base35, fonts-wqy-microhei)."""
import pathlib, subprocess

INK = '#5b3a1f'
SUB_TITLES = {'en': ('A town, a farm, good neighbours', 'URW Bookman'), 'zh_s': ('幽谷湖 · 小镇、农场和好邻居', 'WenQuanYi Micro Hei')}

def text(words, x, y, font, size, look):
    return f'<text x="{x}" y="{y}" font-family="{font}" font-weight="bold" font-size="{size}" text-anchor="middle" stroke-linejoin="round" {look}>{words}</text>'

def leaf(turn, colour):
    return f'<path transform="translate(1452 128) rotate({turn})" d="M0 0C-8-60 30-98 96-98 96-32 60 8 0 0z" fill="{colour}" stroke="{INK}" stroke-width="11" stroke-linejoin="round"/>'

def title():
    layer = lambda y, look: text('Hollowmere', 790, y, 'URW Bookman', 226, look)
    gold = '<linearGradient id="gold" x2="0" y2="1"><stop offset=".25" stop-color="#fff3a6"/><stop offset="1" stop-color="#f5a02c"/></linearGradient>'
    return (gold + layer(280, 'stroke="#fff" stroke-width="64"') + leaf(5, '#7cc142') + leaf(-75, '#a9d97a')
        + layer(286, f'stroke="{INK}" stroke-width="32"') + layer(274, f'stroke="{INK}" stroke-width="30"') + layer(274, 'fill="url(#gold)"'))

def sub_title(words, font):
    ribbon = f'<path d="M4 4h592l-20 25 20 25H4l20-25z" fill="#d9553f" stroke="{INK}" stroke-width="4" stroke-linejoin="round"/>'
    return ribbon + text(words, 300, 39, font, 28, 'fill="#fff8e6"')

def paint(name, width, height, drawing):
    file = pathlib.Path(__file__).parent.parent / 'assets' / 'textures' / f'{name}.png'
    file.parent.mkdir(exist_ok=True)
    picture = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}">{drawing}</svg>'
    subprocess.run(['rsvg-convert', '-o', str(file)], input=picture.encode(), check=True)

paint('Title', 1600, 380, title())
for language, words in SUB_TITLES.items(): paint(f'{language}/SubTitle', 600, 58, sub_title(*words))
