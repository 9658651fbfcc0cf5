#!/usr/bin/env python3
"""Makes the page: what a web server hands out. usage: tools/web/pack.py BAKED_CONTENT PROGRAM_FOLDER CACHE PAGE

Small content comes in one piece with the program. Pictures and sounds are files of their own, which the page fetches
in the order below, and at once when the game asks for one. Every name but that of index.html changes with the bytes.
"""
import hashlib
import json
import os
import pathlib
import re
import struct
import subprocess
import sys
import threading
from concurrent.futures import ThreadPoolExecutor

baked, program, cache, page = (pathlib.Path(argument) for argument in sys.argv[1:])
here = pathlib.Path(__file__).parent
published = set()  # names of this version

# What is fetched before it is asked for, in the order in which a new player meets it; the rest comes last. Addresses begin
# like this. A picture in an atlas stands for the page that it is on. The title is shown as soon as the first ones are
# there: its town, its button and some of its crowd.
TITLE = ["Atlas/TitleAtlas", "Atlas/PanelAtlas", "Atlas/battle/zombie/"]
# The curtain's sign, who and what the first battle can't do without, its cards, what else stands there, and its effects.
PRISON = ["Atlas/LoadingAnimateSpriteAtlas/stage_game", "Atlas/battle/guard/", "Atlas/battle/bars",
          "Atlas/UnitSpriteAtlas/unit_zombie4", "Atlas/UISpriteAtlas/icon_energy_Normal", "Atlas/battle/tree",
          "Atlas/battle/bush", "Atlas/battle/MissionTarget_Front/", "Atlas/battle/ZombieBitting/"]
FIRST = [*TITLE, *PRISON, "Atlas/LoadingAnimateSpriteAtlas", "Assets/Audio/UISound/IronBtn",
         "Assets/Audio/UISound/SubBtn", "Assets/Audio/Sound", "Assets/Audio/Music/City", "Atlas/UISpriteAtlas",
         "Atlas/UnitSprite", "Assets/Audio/Music/Title",
         # the street, and a home
         "Atlas/battle/house", "Atlas/battle/human/", "Assets/Audio/UISound/Victory", "Assets/Audio/Music/BattleMusic",
         "Atlas/LevelScene", "Atlas/battle", "Assets/Audio/UISound", "Assets/Audio/Music/MotherBase", "Atlas/HomeAtlas",
         "Atlas/face_", "Atlas/LevelMap", "Assets/Audio/Music/Map", "Atlas/SmartPhone",
         "Atlas/"]  # and then the music of later chapters

LETTERS = range(0x20, 0x180)  # Latin ones: what most players type beside the game's own characters

SIGNS = 0x2E80  # Chinese begins here. Its characters aren't waited for unless the player's browser speaks it.
PART = 512  # characters in each file of those that come when they are typed; src/engine/draw/FontFace.cpp

TEXTS = {".xml", ".json", ".prefab", ".scene", ".talk", ".map"}
SOUNDS = {".wav", ".mp3", ".ogg"}
MUSIC = 3_000_000  # bytes; all other sounds are shorter


def run(*command, **more):
    return subprocess.run(command, check=True, stdout=subprocess.PIPE, **more).stdout


def cached(step, *inputs):
    """What step() makes of these inputs, made once."""
    kept = cache / (step.__name__ + hashlib.sha256(b"\0".join(inputs)).hexdigest()[:20])
    if not kept.exists():
        made = step(*inputs)
        fresh = kept.with_suffix(".new")
        fresh.write_bytes(made)
        fresh.rename(kept)
    return kept.read_bytes()


def pack_sound(sound):
    """The game tells sounds by their bytes, so the name may stay. Music loses only what no phone's loudspeaker plays."""
    quality = "0" if len(sound) > MUSIC else "2"
    return run("oggenc", "-Q", "-q", quality, "-o", "-", "-", input=sound)


def slim_atlas_page(atlas_page):
    """A header and compressed pixels. Here they are worth more time, and the game makes the smaller copies itself."""
    magic, width, height, _ = struct.unpack("<4s3i", atlas_page[:16])
    pixels = run("zstd", "-dc", input=atlas_page[16:])[:width * height * 4]
    return struct.pack("<4s3i", magic, width, height, 1) + run("zstd", "-19", "--long=24", "-c", input=pixels)


def cut_font(source, number, characters):
    """Only these characters, without what the game never draws: forms for columns and for texts marked as Japanese."""
    target = cache / f"font{os.getpid()}-{threading.get_ident()}"
    run("hb-subset", f"--font-file={source.decode()}", f"--face-index={number.decode()}",
        f"--unicodes={characters.decode()}", "--layout-features-=vert,vrt2,locl", "--drop-tables+=vhea,vmtx,VORG",
        "--no-hinting", "--notdef-outline", f"--output-file={target}")
    bytes_ = target.read_bytes()
    target.unlink()
    return bytes_


def all_content():
    """By address, but for what others were baked of and what only a test build shows. What was baked comes before the
    rest, as in the game."""
    is_for_test = "\"BuildForTest\": true" in pathlib.Path("content/Resources/BuildConfiguration.json").read_text()
    content, keys = {}, () if is_for_test else ("Config/Development/",)
    for root, skipped in ((pathlib.Path("content"), ("art/", "sounds/", "Config/")), (baked, keys)):
        for file in sorted(root.rglob("*")):
            address = file.relative_to(root)
            if file.is_file() and not str(address).startswith(skipped) and not file.name.startswith("."):
                content[str(address)] = file
    return content


def parts_of(font, number):
    """Which parts have characters."""
    ranges = run("fc-query", "-i", number, "--format=%{charset}", font).decode().split()
    ends = [[int(end, 16) for end in (span.split("-") * 2)[:2]] for span in ranges]
    return sorted({part for first, last in ends for part in range(first // PART, last // PART + 1)})


def pack_fonts(content):
    """What begins with the program, the Chinese of the game's texts, and the parts for what else a player types."""
    texts = "".join(file.read_text(errors="ignore") for address, file in content.items()
                    if file.suffix in TEXTS and not address.startswith("Atlas/"))
    # The names of the languages, each in its own, stand in the program.
    texts += pathlib.Path("src/framework/localization/LocalizationComponent.cpp").read_text()
    characters = sorted({ord(c) for c in texts} | set(LETTERS))
    letters, signs = (",".join(f"{c:x}" for c in characters if (c >= SIGNS) == are_signs).encode()
                      for are_signs in (False, True))
    fonts, begin, chinese, parts = json.loads(content["fonts.json"].read_text()), {}, {}, {}
    for name, font in fonts.items():
        number = str(font.pop("index", 0))
        for face in ("regular", "bold"):
            if face not in font:
                continue
            source, file = font[face], f"{name}-{face}.otf"
            font[face] = "/content/fonts/" + file
            begin["fonts/" + file] = cached(cut_font, source.encode(), number.encode(), letters)
            chinese[f"fonts/signs-{file}"] = cached(cut_font, source.encode(), number.encode(), signs)
            for part in parts_of(source, number):
                parts[f"fonts/{part}-{file}"] = (
                    cut_font, source.encode(), number.encode(), f"{part * PART:x}-{part * PART + PART - 1:x}".encode())
    begin["fonts.json"] = json.dumps(fonts).encode()
    return begin, chinese, parts


def publish(name, data):
    """Under a name that tells the bytes, with smaller copies for servers that can hand these out."""
    stem, suffix = os.path.splitext(name)
    return write(f"{stem}-{hashlib.sha256(data).hexdigest()[:10]}{suffix}", data)


def write(name, data):
    published.add(name)
    if (page / name).exists() and (page / name).read_bytes() == data:
        return name
    if name.endswith((".html", ".js", ".wasm", ".data")):
        (page / (name + ".br")).write_bytes(run("brotli", "-q", "11", "-c", input=data))
        (page / (name + ".gz")).write_bytes(run("gzip", "-9", "-c", input=data))
    (page / name).write_bytes(data)
    return name


def pack(file):
    data = file.read_bytes()
    if data.startswith(b"RIFF"):
        data = cached(pack_sound, data)
    if file.suffix == ".page":
        data = cached(slim_atlas_page, data)
    return data


def pack_start(files, fonts):
    """What comes in one piece: the size of its index (4 bytes), the index, [[address, size], …], and all bytes."""
    start = {address: pack(file) for address, file in files.items()} | fonts
    index = json.dumps([[address, len(data)] for address, data in start.items()], ensure_ascii=False).encode()
    return len(index).to_bytes(4, "little") + index + b"".join(start.values())


def comes_later(content):
    """Pictures and sounds, but for the sounds that a scene needs as soon as it is read."""
    scenes = "".join(file.read_text() for file in content.values() if file.suffix in {".prefab", ".scene"})
    return [address for address, file in content.items()
            if file.suffix == ".page" or file.suffix in SOUNDS and address not in scenes]


def ranks(content, later):
    """The place of each file in FIRST."""
    names = {address: [address] for address in later}
    for index in (json.loads(file.read_text()) for address, file in content.items() if address.endswith(".atlas.json")):
        pages = [f"Atlas/{name}" for name, *_ in index["pages"]]
        for picture, (number, *_) in index["sprites"].items():
            atlas = re.sub(r"\d+\.page$", "", pages[number])
            names[pages[number]].append(f"{atlas}/{picture}")
    return {address: next((i for i, first in enumerate(FIRST) if any(name.startswith(first) for name in own)), len(FIRST))
            for address, own in names.items()}


def publish_all(files, make):
    with ThreadPoolExecutor(os.cpu_count()) as pool:
        return {address: publish(os.path.basename(address), data)
                for address, data in zip(files, pool.map(make, files.values()))}


def sizes(name):
    """As it arrives, and on the way."""
    packed = page / (name + ".br")
    return [(page / name).stat().st_size, (packed if packed.exists() else page / name).stat().st_size]


def publish_content(content):
    """All files of this version, as page.html knows them."""
    beside = ThreadPoolExecutor(1)
    code = beside.submit(publish, "dusktide.wasm", (program / "dusktide.wasm").read_bytes())  # takes long
    later = comes_later(content)
    rank = ranks(content, later)
    later.sort(key=lambda address: (rank[address], address))
    fonts, chinese, typed = pack_fonts(content)
    start = pack_start({address: file for address, file in content.items() if address not in rank}, fonts)
    names = {
        "program": publish("dusktide.js", (here / "files.js").read_bytes() + (program / "dusktide.js").read_bytes()),
        "start": publish("start.data", start),
        "later": publish_all({address: content[address] for address in later}, pack),
        "typed": publish_all(typed, lambda part: cached(*part)),
        "chinese": list(chinese),
        "title": [address for address in later if rank[address] < len(TITLE)],
        "early": [address for address in later if len(TITLE) <= rank[address] < len(TITLE + PRISON)],
    }
    names["later"] |= publish_all(chinese, bytes)
    names["code"] = code.result()
    names["sizes"] = {name: sizes(name) for name in [names["program"], names["code"], names["start"],
                                                     *names["later"].values()]}
    return names


def publish_page(names):
    """index.html, which is all that a browser has to ask for again, and what it shows on the home screen."""
    picture = (here / "page/icon.svg").read_bytes()
    icon = publish("icon.png", run("rsvg-convert", "-w", "512", input=picture))
    manifest = {"name": "Dusktide", "short_name": "Dusktide", "id": "./", "start_url": "./", "scope": "./",
                "display": "fullscreen", "orientation": "portrait", "theme_color": "#0b1026",
                "background_color": "#0b1026",
                "icons": [{"src": icon, "sizes": "512x512", "type": "image/png", "purpose": purpose}
                          for purpose in ("any", "maskable")]}
    fills = {"icon": icon, "manifest": publish("dusktide.webmanifest", json.dumps(manifest).encode()),
             "picture": picture.decode().strip()}
    html = re.sub(r'<script src="(page/.*?)">', lambda found: "<script>\n" + (here / found[1]).read_text(),
                  (here / "page.html").read_text())
    names["shown"] = [icon, fills["manifest"]]
    names["version"] = hashlib.sha256((html + json.dumps(names)).encode()).hexdigest()[:10]
    fills["names"] = json.dumps(names, ensure_ascii=False)
    html = re.sub(r"\{(%s)\}" % "|".join(fills), lambda found: fills[found[1]], html)
    write("index.html", html.encode())
    write("worker.js", (here / "page/worker.js").read_bytes())


def delete_old(replaced):
    """But who is playing the version before goes on getting its files."""
    if (page / "index.html").read_text() == replaced:
        return
    for file in page.iterdir():
        name = re.sub(r"\.(br|gz)$", "", file.name)
        if name not in published and name not in replaced:
            file.unlink()


def main():
    cache.mkdir(parents=True, exist_ok=True)
    page.mkdir(parents=True, exist_ok=True)
    replaced = (page / "index.html").read_text() if (page / "index.html").exists() else ""
    names = publish_content(all_content())
    publish_page(names)
    delete_old(replaced)
    on_the_way = {name: packed for name, (_, packed) in names["sizes"].items()}
    title = sum(on_the_way[name] for name in [names["program"], names["code"], names["start"],
                                              *(names["later"][address] for address in names["title"])])
    total = sum(on_the_way.values())
    print(f"{title / 1e6:.1f} MB before the title, {total / 1e6:.1f} MB in all")


main()
