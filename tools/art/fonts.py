"""Copies the open fonts of the game, with their licences, from Debian's font packages to Font/."""
import pathlib
import shutil

from fontTools.fontBuilder import FontBuilder
from fontTools.pens.cu2quPen import Cu2QuPen
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.ttLib import TTFont

from draw import RESOURCES

SYSTEM = pathlib.Path("/usr/share/fonts")
# The whole Hangul block stays in, since players may write any syllable.
UNCHANGED = {
    "Text": "truetype/lato/Lato-Medium.ttf",
    "TextBold": "truetype/lato/Lato-Heavy.ttf",
    "Korean": "truetype/nanum/NanumSquareRoundB.ttf",
}
LICENCES = {"League-Spartan": "fonts-league-spartan", "Lato": "fonts-lato", "Nanum": "fonts-nanum"}


def build_title():
    """League Spartan has no room above its capitals, so they would sit too high in a line. This makes a TrueType
    copy whose capitals are centred; the family name changes with it, as a modified font should be told apart."""
    source = TTFont(SYSTEM / "opentype/league-spartan/LeagueSpartan-ExtraBold.otf")
    order, glyphs, units = source.getGlyphOrder(), source.getGlyphSet(), source["head"].unitsPerEm
    outlines = {}
    for name in order:
        pen = TTGlyphPen(None)
        glyphs[name].draw(Cu2QuPen(pen, units / 1000, reverse_direction=True))
        outlines[name] = pen.glyph()
    font = FontBuilder(units, isTTF=True)
    font.setupGlyphOrder(order)
    font.setupCharacterMap(source.getBestCmap())
    font.setupGlyf(outlines)
    widths = source["hmtx"].metrics
    font.setupHorizontalMetrics({name: (widths[name][0], getattr(outlines[name], "xMin", 0)) for name in order})
    ascent, descent = round(0.93 * units), round(0.27 * units)
    font.setupHorizontalHeader(ascent=ascent, descent=-descent)
    font.setupOS2(
        sTypoAscender=ascent,
        sTypoDescender=-descent,
        usWinAscent=ascent,
        usWinDescent=descent,
        usWeightClass=800,
        sCapHeight=source["OS/2"].sCapHeight,
        sxHeight=source["OS/2"].sxHeight,
    )
    font.setupPost()
    font.setupNameTable(
        {
            "familyName": "Hunt Title",
            "styleName": "Regular",
            "psName": "HuntTitle-Regular",
            "copyright": "Copyright The League of Moveable Type; TrueType copy with other line metrics",
            "licenseDescription": "SIL Open Font License, Version 1.1",
        }
    )
    for table in ("GPOS", "GDEF"):  # kerning
        if table in source:
            font.font[table] = source[table]
    font.font["head"].created = font.font["head"].modified = source["head"].modified
    font.font.recalcTimestamp = False
    font.save(RESOURCES / "Font/Title.ttf")


def build():
    (RESOURCES / "Font").mkdir(parents=True, exist_ok=True)
    build_title()
    for name, source in UNCHANGED.items():
        shutil.copyfile(SYSTEM / source, RESOURCES / f"Font/{name}.ttf")
    for name, package in LICENCES.items():
        shutil.copyfile(f"/usr/share/doc/{package}/copyright", RESOURCES / f"Font/Licence-{name}.txt")


if __name__ == "__main__":
    build()
