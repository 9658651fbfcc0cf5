#!/usr/bin/env python3
"""Packs the content for the browser. usage: tools/web/pack.py BAKED_CONTENT FOLDER

The title needs the first part, the horde on it the second. A part is the size of its index (4 bytes), the index as JSON,
[[path, size], ...], and the bytes of all these files.
"""
import json
import os
import pathlib
import shutil
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor

baked, out = pathlib.Path(sys.argv[1]), pathlib.Path(sys.argv[2])
files = out / "files/content"
shutil.rmtree(out / "files", ignore_errors=True)
shutil.copytree("content", files, ignore=lambda folder, names: ["art", "sounds"] if folder == "content" else [])
shutil.copytree(baked, files, dirs_exist_ok=True)


def pack_sound(sound):
    """The game tells sounds by their bytes, so that the name may stay."""
    packed = sound.with_suffix(".ogg")
    subprocess.run(["oggenc", "-Q", "-q", "3", "-o", packed, sound], check=True)
    packed.rename(sound)


def pack_page(page):
    """An atlas page is a header of 16 bytes and its compressed pixels. Here they are worth more time."""
    head, pixels = page.read_bytes()[:16], page.read_bytes()[16:]
    plain = subprocess.run(["zstd", "-dc"], input=pixels, stdout=subprocess.PIPE, check=True).stdout
    page.write_bytes(head + subprocess.run(["zstd", "-19", "--long=24", "-c"], input=plain, stdout=subprocess.PIPE, check=True).stdout)


def cut_font(source, number, characters, target):
    subprocess.run(["/usr/bin/python3", "-m", "fontTools.subset", source, f"--font-number={number}", f"--text-file={characters}", "--no-prune-unicode-ranges",
                    "--layout-features=*",
                    "--no-hinting", "--desubroutinize", f"--output-file={target}"], check=True)


def part_of(file):
    name = file.name
    if file.suffix in (".wav", ".mp3", ".ogg"):
        return 2
    if file.suffix == ".page":
        return 0 if name.startswith(("UI", "Title")) else 1 if name.startswith("battle") else 2
    return 0


texts = out / "files/characters.txt"
words = "".join(file.read_text(errors="ignore") for file in files.rglob("*")
                if file.suffix in (".xml", ".json", ".prefab", ".scene", ".txt") and "Atlas" not in file.parts)
texts.write_text("".join(sorted(set(words) | {chr(c) for c in range(32, 0x250)})))

fonts = json.loads((files / "fonts.json").read_text())
(files / "fonts").mkdir()
with ThreadPoolExecutor(4) as pool:
    jobs = [pool.submit(pack_sound, sound) for sound in files.rglob("*.wav")]
    jobs += [pool.submit(pack_page, page) for page in files.rglob("*.page")]
    for name, font in fonts.items():
        number = font.pop("index", 0)
        for face in ("regular", "bold"):
            if face in font:
                target = f"content/fonts/{name}-{face}.otf"
                jobs.append(pool.submit(cut_font, font[face], number, texts, out / "files" / target))
                font[face] = "/" + target
    for job in jobs:
        job.result()
(files / "fonts.json").write_text(json.dumps(fonts))

parts = [[], [], []]
for file in sorted(files.rglob("*")):
    if file.is_file():
        parts[part_of(file)].append(file)
for number, part in enumerate(parts):
    index = json.dumps([[str(file.relative_to(files)), file.stat().st_size] for file in part]).encode()
    with open(out / f"content{number}.data", "wb") as packed:
        packed.write(len(index).to_bytes(4, "little") + index)
        for file in part:
            packed.write(file.read_bytes())
