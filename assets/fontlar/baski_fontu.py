#!/usr/bin/env python3
"""Makes the fonts for paper out of Inter: figures of equal width, and nothing replaced while it is typeset.

    baski_fontu.py <Inter-Regular.otf> <Baski-Regular.otf>

Columns of amounts line up by themselves, and whatever is copied out of a PDF is what was typed. Needs fonttools.
"""
import sys
from fontTools.ttLib import TTFont

font = TTFont(sys.argv[1])
gsub = font["GSUB"].table
tnum = next(r.Feature for r in gsub.FeatureList.FeatureRecord if r.FeatureTag == "tnum")
equal = {}
for lookup in tnum.LookupListIndex:
    for table in gsub.LookupList.Lookup[lookup].SubTable:
        equal.update(getattr(table, "ExtSubTable", table).mapping)
for table in font["cmap"].tables:
    for code in range(0xE000, 0xF900):  # the same glyphs once more, where a reader of the PDF would look first
        table.cmap.pop(code, None)
    for figure in range(ord("0"), ord("9") + 1):
        if figure in table.cmap:
            table.cmap[figure] = equal.get(table.cmap[figure], table.cmap[figure])  # the tables may share one map
del font["GSUB"]

old, new = "Inter", "Zelmora Baski"
for record in font["name"].names:
    if record.nameID in (1, 3, 4, 16, 18, 21):
        record.string = record.toUnicode().replace(old, new)
    elif record.nameID == 6:
        record.string = record.toUnicode().replace(old, new.replace(" ", ""))
cff = font["CFF "].cff
cff.fontNames[0] = cff.fontNames[0].replace(old, new.replace(" ", ""))
font.save(sys.argv[2])
