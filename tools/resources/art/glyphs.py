"""Adds to resource/art/glyphs.json the outlines of the characters that pictures show and that aren't there yet.

Needs fontTools (Debian: python3-fonttools) and the unpacked package @fontsource/ma-shan-zheng:
    npm pack @fontsource/ma-shan-zheng && tar xzf fontsource-ma-shan-zheng-*.tgz
    /usr/bin/python3 tools/resources/art/glyphs.py package/files
"""

import json
import re
import sys
from pathlib import Path

from fontTools.pens.recordingPen import DecomposingRecordingPen
from fontTools.ttLib import TTFont

EM = 250
HERE = Path(__file__).parent
ART = HERE.parents[2] / "resource/art"


def characters():
    """Whatever is written in the sources, the list of words and the names of the spirits."""
    text = "".join(file.read_text() for file in HERE.rglob("*.ts")) + "".join(
        (ART / name).read_text() for name in ("words.json", "explain.json")
    )
    cast = json.loads((ART / "cast.json").read_text())
    text += "".join(spirit["name"] for spirit in cast["spirits"])
    return sorted(set(re.findall(r"[\u4e00-\u9fff，、]", text)) | set("0123456789+-:/%.xvNRSUABCDVIPL"))


def outline(glyphs, name, scale):
    """The glyph as an SVG path of relative steps in whole numbers."""
    pen = DecomposingRecordingPen(glyphs)
    glyphs[name].draw(pen)
    place = lambda point: (round(point[0] * scale), round(-point[1] * scale))
    path, at, start, last = "", (0, 0), (0, 0), ""

    def step(command, *points):
        nonlocal path, at, last
        values = [value for point in points for value in (point[0] - at[0], point[1] - at[1])]
        text = "".join(str(value) if value < 0 else f" {value}" for value in values)
        path += text if command == last else command + text.lstrip()
        last, at = ("" if command == "m" else command), points[-1]

    for kind, points in pen.value:
        if kind == "moveTo":
            last, start = "", place(points[0])
            step("m", start)
        elif kind == "lineTo":
            if place(points[0]) != at:
                step("l", place(points[0]))
        elif kind == "qCurveTo":
            controls, end = points[:-1], points[-1]
            if end is None:  # a closed curve without a point on it begins between two of its controls
                end = tuple((a + b) / 2 for a, b in zip(controls[0], controls[-1]))
                last, start = "", place(end)
                step("m", start)
            for i, control in enumerate(controls):
                following = controls[i + 1] if i + 1 < len(controls) else None
                to = end if following is None else tuple((a + b) / 2 for a, b in zip(control, following))
                if place(to) != at:
                    step("q", place(control), place(to))
        elif kind == "closePath":
            path, last, at = path + "z", "", start
    return path


def main(folder):
    fonts = [TTFont(f"{folder}/ma-shan-zheng-{part}-400-normal.woff") for part in ("chinese-simplified", "latin")]
    target = ART / "glyphs.json"
    found = json.loads(target.read_text())
    for char in characters():
        if char in found:
            continue
        font = next((font for font in fonts if ord(char) in font.getBestCmap()), None)
        if font is None:
            sys.exit(f"The font has no {char}")
        name, scale = font.getBestCmap()[ord(char)], EM / font["head"].unitsPerEm
        found[char] = [round(font["hmtx"][name][0] * scale), outline(font.getGlyphSet(), name, scale)]
    lines = ",\n".join(f"  {json.dumps(char, ensure_ascii=False)}: {json.dumps(glyph)}" for char, glyph in sorted(found.items()))
    target.write_text(f"{{\n{lines}\n}}\n")
    print(f"{len(found)} characters")


main(sys.argv[1])
