// Plays the built page in a phone's place. usage: node play.mjs PAGE [FOLDER_FOR_PICTURES]
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdir, mkdtemp, readdir, readFile, rename, rm, symlink, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { Browser, Phone } from "./Browser.mjs";
import { Game } from "./Game.mjs";

const [built, pictures] = process.argv.slice(2);
const player = await mkdtemp(join(tmpdir(), "dusktide_page_"));
const page = join(player, "page"); // whose version a test can change
await mkdir(page);
if (pictures) await mkdir(pictures, { recursive: true });
for (const file of await readdir(built)) await symlink(resolve(built, file), join(page, file));
const server = spawn(join(import.meta.dirname, "../../tools/web/serve.py"), [page, "0"]);
const [greeting] = await once(server.stdout, "data");
const address = `http://localhost:${/:(\d+)\//.exec(greeting)[1]}/`;

let browser, game;
async function open() {
    browser = new Browser(player);
    game = new Game(await browser.newPage());
    await game.page.open(address);
}

const notice = `document.querySelector("#status button")`;

// Saves count as kept once either place has them.
const saveInDatabase = `Cache.prototype.put = () => new Promise(() => {}), Module.keepFiles()`;

const isInStreet = async () => (await game.text("GoalRow/Texts/Label")) === "Break into the houses";

const tests = {
    async "The first battle is won by touch alone"() {
        await open();
        await game.see("Title/Canvas/Enter");
        if (await game.isHeard()) throw new Error("it sounds before the first touch");
        await game.tap("Title/Canvas/Enter");
        await game.until("sound", () => game.isHeard());
        await game.tap("Opening/Skip");
        // Zombies in turn before both cells of the prison yard, until it is left for the street.
        let side = 1;
        await game.until("a victory", async () => {
            const cell = await game.ground((side = -side) * 4, -2.6);
            if (cell) await game.hold(cell, 2);
            return isInStreet();
        }, 300);
    },
    async "No more than 2.2 MB come before the title"() {
        const waited = await game.page.run("waited.map((name) => [name, names.sizes[name][1]])");
        if (waited.reduce((sum, [, size]) => sum + size, 0) > 2.2e6) throw new Error(waited.join("\n"));
    },
    async "Who is thrown out after a victory goes on from there"() {
        await browser.kill();
        await open();
        await game.tap("Title/Canvas/Enter");
        await game.until("the street", isInStreet);
    },
    async "The first save after the browser has emptied its storage holds everything"() {
        await game.page.call("Storage.clearDataForOrigin", { origin: new URL(address).origin, storageTypes: "indexeddb" });
        if (!(await game.page.run(saveInDatabase))) throw new Error("nothing is saved");
        await game.page.run(`caches.delete("saves")`);
        await browser.kill();
        await open();
        await game.tap("Title/Canvas/Enter");
        await game.until("the street", isInStreet);
    },
    async "What the browser throws away while nobody saves is there again in the next visit"() {
        await game.page.run(`caches.delete("saves")`);
        await game.page.call("Storage.clearDataForOrigin", { origin: new URL(address).origin, storageTypes: "indexeddb" });
        await game.until("the progress", () => game.page.run(`Promise.all(["first", "second"].map((name) => caches.match(name)))
            .then((copies) => copies.some(Boolean))`), 10);
        await browser.kill();
        await open();
        await game.tap("Title/Canvas/Enter");
        await game.until("the street", isInStreet);
    },
    async "What is saved while the page is being left is there in the next visit"() {
        await game.page.run(`addEventListener("pagehide", () => {
            FS.writeFile("/player/Last", "");
            Module.keepFiles();
        })`);
        await game.page.open("data:,another site");
        await game.read("another site");
        await game.page.open(address);
        await game.tap("Title/Canvas/Enter");
        await game.until("the street", isInStreet);
        if (!(await game.page.run(`FS.analyzePath("/player/Last").exists`))) throw new Error("it is lost");
    },
    async "A file that has replaced another one is gone once it is deleted"() {
        const isThere = await game.page.run(`{
            for (const text of ["old", "new"]) {
                FS.writeFile("/player/Draft", text);
                FS.rename("/player/Draft", "/player/Letter");
            }
            FS.unlink("/player/Letter");
            FS.analyzePath("/player/Letter").exists;
        }`);
        if (isThere) throw new Error("the one before it is back");
    },
    async "What must be kept finds the room that pictures hold"() {
        // Browsers remember for half a minute how much room there was, so this one only pretends to have none. Safari
        // gives the last answer.
        const full = `new DOMException("", "QuotaExceededError")`;
        const keepVersion = `patiently(keepThisVersion).then(() => caches.match("./")).then(Boolean)`;
        const abort = "this.transaction.commit = this.transaction.abort";
        const refusals = [["Cache", `return Promise.reject(${full})`, keepVersion], ["IDBObjectStore", `throw ${full}`, saveInDatabase],
            ["IDBObjectStore", abort, saveInDatabase]];
        for (const [store, refuse, keep] of refusals) {
            await game.page.run(`(async () => {
                await (await kept).delete("./");
                isFull = false;
                const { put } = ${store}.prototype, { delete: drop } = Cache.prototype;
                ${store}.prototype.put = function () { ${refuse}; };
                Cache.prototype.delete = async function (name) {
                    const isGone = await drop.call(this, name);
                    if (isGone) ${store}.prototype.put = put;
                    return isGone;
                };
                FS.writeFile("/player/More", ${JSON.stringify(refuse)});
            })()`);
            if (!(await game.page.run(keep))) throw new Error(`nothing is kept: ${refuse}`);
        }
    },
    async "Two fingers zoom the field and not the page, and a finger that the system takes away taps nothing"() {
        const widths = [];
        const pinch = async (...distances) => {
            for (const distance of distances) {
                await game.page.touch([0.5 - distance / 2, 0.5], [0.5 + distance / 2, 0.5]);
                await sleep(300);
            }
            await game.page.touch();
            widths.push((await game.ground(1, -2))[0] - (await game.ground(0, -2))[0]);
        };
        await game.until("a nearer and a farther field", async () => {
            await pinch(0.2, 0.8);
            await pinch(0.8, 0.2);
            return Math.max(...widths) > Math.min(...widths) * 1.2;
        });
        if ((await game.page.run("visualViewport.scale")) !== 1) throw new Error("the page is zoomed");

        await game.page.touch(await game.place("Main/Settings"));
        await sleep(300);
        await game.page.call("Input.dispatchTouchEvent", { type: "touchCancel", touchPoints: [] });
        await sleep(1000);
        if (await game.place("SettingDialog")) throw new Error("the menu has opened");
    },
    async "A battle waits for who comes back, even when the graphics card was taken away meanwhile"() {
        const isBlank = async () => (await game.page.picture()).length < 50000; // bytes; a battle takes 250,000
        const goOn = () => game.tap("SettingDialog/Dialog/Continue");
        await game.until("a battle", async () => !(await isBlank()));
        await game.page.run(`self.card = canvas.getContext("webgl2").getExtension("WEBGL_lose_context"), card.loseContext()`);
        await game.until("nothing", isBlank);
        // Some phones take it again at once, where the next frame comes before the word of it, or while a frame gets its
        // programs or its pictures. Older browsers create nothing then.
        await game.page.run(`{
            const gl = canvas.getContext("webgl2"), { createProgram, createTexture } = gl;
            const takeAgain = () => {
                canvas.addEventListener("webglcontextlost", () => setTimeout(() => card.restoreContext(), 100), { once: true });
                card.loseContext();
            };
            gl.createProgram = () => {
                gl.createProgram = createProgram;
                takeAgain();
                return null;
            };
            let isFirst = true;
            gl.createTexture = () => {
                if (isFirst) takeAgain();
                isFirst = false;
                return gl.isContextLost() ? null : createTexture.call(gl);
            };
            canvas.addEventListener("webglcontextrestored", () => {
                takeAgain();
                for (const start = Date.now(); Date.now() < start + 50;);
            }, { once: true });
            card.restoreContext();
        }`);
        await game.until("the battle again", async () => !(await isBlank()));
        game.page.errors = game.page.errors.filter((error) => !error.includes("glCreateProgram")); // it broke off
        await goOn();

        const other = await browser.newPage();
        await game.page.hideBehind(other);
        await game.until("silence", async () => !(await game.isHeard()));
        await game.page.show();
        await game.until("sound", () => game.isHeard());
        await goOn();
        await other.close();

        await game.page.hold(Phone.height, Phone.width);
        await game.until("silence", async () => !(await game.isHeard()));
        await game.page.hold(Phone.width, Phone.height);
        await goOn();

        await game.page.run("history.back()"); // a swipe from the edge
        await game.read("once more");
        await goOn();
    },
    async "A character that no text of the game holds is drawn once it is typed"() {
        const other = new Browser(join(player, "other")), phone = new Game(await other.newPage());
        const asTestBuild = (bytes) => {
            const key = '"BuildForTest": ', at = new TextDecoder("latin1").decode(bytes).indexOf(key) + key.length;
            bytes.set(new TextEncoder().encode("true "), at);
        };
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument",
            { source: `addEventListener("DOMContentLoaded", () => start.then(${asTestBuild}))` });
        await phone.page.open(address);
        await phone.tap("Title/Canvas/Enter");
        await phone.tap("Opening/Skip");
        await phone.see("GoalRow");
        await phone.tap("Debug/Open", "Console");
        await phone.tap("Console/Tabs/设置", "设置/Viewport/Content/打开实名认证");
        const field = "AuthenticationDialog/Dialog/Name";
        await phone.tap("设置/Viewport/Content/打开实名认证", field);
        await phone.tap("Console/Close");
        const write = async (text, read = text) => {
            await phone.hold(await phone.place(field), 0.1);
            await sleep(500); // until the game has heard of it
            await phone.page.run("keyboard.select()");
            await phone.page.call("Input.insertText", { text });
            await phone.page.run("keyboard.blur()");
            await phone.until(read, async () => (await phone.text(field)) === read);
            await sleep(500); // until it is drawn, without the caret
            return phone.page.picture(await phone.place(field));
        };
        // Neither gaps nor the boxes for what no font has: these would look the same.
        await phone.until("two letters", async () => !(await write("龘")).equals(await write("靐")));
        await write("O’Neil", "O'Neil"); // as iPhones type it
        await phone.hold(await phone.place(field), 0.1);
        await sleep(500);
        await phone.page.hold(Phone.width, Phone.width * 0.9); // some browsers take the keyboard's room from the page
        if (await phone.page.run("isUnseen()")) throw new Error("it wants to be turned");
        await other.kill();
    },
    async "A server that takes what is sent to it and never answers holds nobody up for a minute"() {
        const other = new Browser(join(player, "silent")), phone = new Game(await other.newPage());
        const withServer = (bytes) => {
            const key = '"LogicDomain": ', at = new TextDecoder("latin1").decode(bytes).indexOf(key) + key.length;
            bytes.set(new TextEncoder().encode('"http://far", //'), at); // over the line's comment
        };
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument", { source: `{
            addEventListener("DOMContentLoaded", () => start.then(${withServer}));
            const ask = fetch;
            fetch = (name, how) => how?.method !== "POST" ? ask(name, how) : new Promise((_, fail) => {
                self.isAsked = true;
                how.signal.onabort = () => fail(self.isGivenUp = true);
            });
        }` });
        await phone.page.open(address);
        await phone.until("a question", () => phone.page.run("self.isAsked"));
        await phone.until("the end of the wait", () => phone.page.run("self.isGivenUp"), 30);
        await other.kill();
    },
    async "A second tab waits until the first is closed"() {
        const second = new Game(await browser.newPage());
        await second.page.open(address);
        await second.read("another tab");
        if (await second.page.run("fetching.size > title.length")) throw new Error("it fills the phone's memory");
        await game.page.close();
        game = second;
        await game.see("Title/Canvas/Enter");
    },
    async "A first visit that gets half of the page or of a file begins by itself once there is all of it"() {
        const { start } = await game.page.run("names"), packed = ["", ".br", ".gz"];
        for (const [file, asked] of [["index.html", address], [start, address + start]]) {
            const bytes = await readFile(join(page, file));
            for (const ending of packed) await rename(join(page, file + ending), join(page, "whole" + ending));
            await writeFile(join(page, file), bytes.subarray(0, bytes.length / 2));
            const other = new Browser(join(player, "half of " + file)), phone = new Game(await other.newPage());
            await phone.page.open(address);
            await phone.until("half of it", () => phone.page.requests.includes(asked));
            for (const ending of packed) await rename(join(page, "whole" + ending), join(page, file + ending));
            await phone.see("Title/Canvas/Enter");
            await other.kill();
        }
    },
    async "A newer version comes behind the one that is played"() {
        const { version, start } = await game.page.run("names"), packed = ["", ".br", ".gz"];
        const html = await readFile(join(page, "index.html"), "utf8");
        const has = (name) => game.page.run(`kept.then((cache) => cache.match("${name}")).then(Boolean)`);
        for (const ending of packed) await rm(join(page, "index.html" + ending));
        await writeFile(join(page, "index.html"), html.replaceAll(version, "broken").slice(0, -1000)); // as the line left it
        game.page.requests = [];
        await game.page.open(address);
        await game.until("the question for it", () => game.page.requests.includes(address));
        await sleep(1000);
        if (await has("newer")) throw new Error("half a page is taken for a whole one");
        await writeFile(join(page, "index.html"), html.replaceAll(version, "newer").replaceAll(start, "start-newer.data"));
        const isPlayed = async (wanted) => {
            await browser.kill();
            await open();
            await game.see("Title/Canvas/Enter");
            const played = await game.page.run("names.version");
            if (played !== wanted) throw new Error(`${played} is played instead of ${wanted}`);
        };
        await isPlayed(version); // the newer one can't be had yet
        await game.until("the wish for it", () => has("newer"));
        for (const ending of packed) await symlink(resolve(built, start + ending), join(page, "start-newer.data" + ending));
        await isPlayed(version);
        await game.until("all of it", () => has("next"));
        await isPlayed("newer");
    },
    async "Whoever lacks files that the server has deleted goes on with the newer version, but never out of a battle"() {
        let visit, phone;
        const begin = async (source = "") => {
            await visit?.kill();
            visit = new Browser(join(player, "seldom"));
            phone = new Game(await visit.newPage());
            await phone.page.call("Page.addScriptToEvaluateOnNewDocument", { source });
            await phone.page.open(address);
        };
        const keeps = (name) => phone.until(name, () => phone.page.run(`self.caches?.match("${name}").then(Boolean)`));
        // As many as come at a time, so that the first visit ends before the rest has come.
        const { version, start, later, title } = await game.page.run("names");
        const names = Object.keys(later).filter((one) => !title.includes(one)).map((one) => later[one]);
        const deleted = names.slice(0, 4), kept = names.slice(4, 9), replaced = [...deleted, ...kept];
        await begin(`{
            const ask = fetch, deleted = ${JSON.stringify(deleted)};
            fetch = (name, how) => deleted.includes(name) ? new Promise(() => {}) : ask(name, how);
        }`);
        await keeps("./");
        await phone.page.run(`Promise.all(${JSON.stringify(kept)}.map(getBytes)).then(() => Promise.all(storing.values())).then(() => 0)`);
        await phone.page.call("Network.clearBrowserCache"); // it would answer for the server
        await sleep(1000); // it has looked for a newer one, too

        const asksFor = (file) =>
            phone.until(`the wish for ${file}`, () => phone.page.requests.some((name) => name.endsWith(file)));
        let html = await readFile(join(page, "index.html"), "utf8");
        await writeFile(join(page, "index.html"),
            html.replaceAll(`"${version}"`, '"deleted"').replaceAll(start, "start-deleted.data"));
        await phone.page.run(`document.dispatchEvent(new Event("visibilitychange"))`);
        await asksFor("start-deleted.data"); // the phone had kept the page meanwhile, and keeps it on

        html = html.replaceAll(`"${version}"`, '"newest"').replaceAll(start, "start-newest.data");
        for (const name of replaced) {
            html = html.replaceAll(name, "newest-" + name);
            await rename(join(page, name), join(page, "newest-" + name));
        }
        await writeFile(join(page, "index.html"), html);
        await asksFor("start-newest.data");
        await begin(`{
            const { match } = Cache.prototype, kept = ${JSON.stringify(kept)};
            Cache.prototype.match = async function (name) {
                while (kept.includes(name) && !isReplaced) await new Promise((done) => setTimeout(done, 50)); // a slow phone
                return match.call(this, name);
            };
        }`);
        await phone.tap("Title/Canvas/Enter");
        await asksFor("start-newest.data");
        if (await phone.page.run(`caches.match("next").then(Boolean)`)) throw new Error("it can't begin yet");
        await symlink(join(page, start), join(page, "start-newest.data"));
        await keeps("next");
        await sleep(1000);
        if ((await phone.page.run("names.version")) !== version) throw new Error("it is loaded anew while it is played");
        await phone.until("what the server or the phone still has", () => phone.page.run(`coming.size === ${deleted.length}`));
        await phone.page.run(`setInterval(() => wanted.set("someone.page", performance.now()), 100), quiet = 10`);
        await phone.until("the reason why nobody comes", () => phone.page.run(`network.textContent.includes("has changed")`));

        await phone.page.run(`kept.then((cache) => cache.delete("next"))`); // as if it came only now
        await begin();
        await phone.until("the newest version", () => phone.page.run(`names.version === "newest"`).catch(() => false));
        await phone.see("Title/Canvas/Enter");
        await visit.kill();
    },
    async "Nobody waits for a version that a full phone couldn't hold, neither in vain nor without a network"() {
        const other = new Browser(join(player, "full")), phone = new Game(await other.newPage());
        await phone.page.open(address);
        const lose = async (version) => {
            await phone.until("a version to begin with", () => phone.page.run(`self.caches?.match("./").then(Boolean)`));
            await phone.page.run(`Promise.all([kept, caches.match("./").then((old) => old.text())])
                .then(([cache, text]) => cache.put("${version}", new Response(text.replaceAll(names.program, "missing.js"),
                    { headers: { "Content-Type": "text/html" } })))`);
        };
        await lose("./"); // and the server has deleted it
        await phone.page.run("self.isLeft = true");
        await phone.page.call("Page.reload"); // as phones do it with a tab that they had put aside
        await phone.until("the newest version",
            () => phone.page.run(`!self.isLeft && names.program !== "missing.js"`).catch(() => false));
        await phone.see("Title/Canvas/Enter");
        await lose("next");
        await other.cutWorkersOff();
        await phone.page.open(address);
        await phone.see("Title/Canvas/Enter");
        await other.kill();
    },
    async "A phone too full for a picture makes room for saves, and keeps the Chinese signs that its title needs"() {
        const other = new Browser(join(player, "chinese")), phone = new Game(await other.newPage());
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument",
            { source: `Object.defineProperty(navigator, "language", { value: "zh-CN" })` });
        await phone.page.open(address);
        await phone.see("Title/Canvas/Enter");
        await phone.until("a version to begin with", () => phone.page.run(`caches.match("./").then(Boolean)`));
        // Chromium's answer on a disk without room.
        await phone.page.run(`Cache.prototype.put = () => Promise.reject(new DOMException("", "UnknownError")), 0`);
        await phone.until("room for saves", () => phone.page.run("isFull"));
        const isKept = await phone.page.run(`makeRoom()
            .then(() => Promise.all(title.map((address) => caches.match(names.later[address]))))
            .then((files) => files.every(Boolean))`);
        if (!isKept) throw new Error("it can't begin without a network");
        await other.kill();
    },
    async "Without a network all comes that an earlier visit has kept, and waits for nothing else"() {
        const other = new Browser(join(player, "tunnel")), phone = new Game(await other.newPage());
        await phone.page.open(address);
        await phone.see("Title/Canvas/Enter");
        await phone.until("everything", () => phone.page.run("coming.size === 0 && caches.match('./').then(Boolean)"));
        const lost = await phone.page.run(`{
            const lost = Object.keys(names.later).filter((address) => !title.includes(address)).slice(0, 9);
            kept.then((cache) => Promise.all(lost.map((address) => cache.delete(names.later[address])))).then(() => lost.length);
        }`);
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument",
            { source: `fetch = () => Promise.reject(new TypeError("no network"))` });
        await phone.page.open(address);
        await phone.see("Title/Canvas/Enter");
        await phone.until("all the rest", () => phone.page.run(`coming.size === ${lost}`), 30);
        await other.kill();
    },
    async "Who needs a picture after a long tunnel doesn't wait for the next attempt"() {
        await game.until("everything", () => game.page.run("coming.size === 0"));
        const attempts = () => game.page.run("self.attempts");
        await game.page.run(`self.attempts = 0, patiently(async () => {
            if (++attempts < 6) throw new Error("no network");
        }), 0`);
        await game.until("a pause of 16 seconds", async () => (await attempts()) === 5);
        await game.page.run(`wanted.set("someone.page", performance.now()), 0`);
        await game.until("an attempt", async () => (await attempts()) === 6, 8);
    },
    async "What the phone's storage has lost of the game comes once more"() {
        const other = new Browser(join(player, "damaged")), phone = new Game(await other.newPage());
        await phone.page.open(address);
        await phone.until("a version to begin with", () => phone.page.run(`self.caches?.match("./").then(Boolean)`));
        const title = await phone.page.run("[names.program, names.code, names.start, names.later[title[0]]]");
        await phone.page.run(`kept.then((cache) => Promise.all(["./", ...${JSON.stringify(title)}].map((name) =>
            cache.put(name, new Response("", { headers: { "Content-Type": "text/html" } })))))`); // as Firefox gives it
        await phone.page.open(address);
        await phone.see("Title/Canvas/Enter");
        await phone.until("whole files", () => phone.page.run(`Promise.all(${JSON.stringify(title)}.map((name) =>
            caches.match(name).then((file) => file.arrayBuffer()).then((bytes) => bytes.byteLength === names.sizes[name][0])))
            .then((areWhole) => areWhole.every(Boolean))`));
        await other.kill();
    },
    async "Who forbids the browser to keep anything is told so, and plays"() {
        const folder = join(player, "strict"), forbidden = 2;
        await mkdir(join(folder, "Default"), { recursive: true });
        await writeFile(join(folder, "Default/Preferences"),
            JSON.stringify({ profile: { default_content_setting_values: { cookies: forbidden } } }));
        const other = new Browser(folder), phone = new Game(await other.newPage());
        await phone.page.open(address);
        await phone.until("a notice", () => phone.page.run(`Boolean(${notice})`));
        if (pictures) await phone.page.shoot(join(pictures, "notice.png"));
        await phone.page.run(`${notice}.click()`);
        await phone.tap("Title/Canvas/Enter");
        await phone.see("Opening/Skip");
        await other.kill();
    },
    async "A private window without a database says so and plays, but whoever has saves goes on with them"() {
        const other = new Browser(join(player, "private")), phone = new Game(await other.newPage());
        const openWith = async (source, use) => {
            const { identifier } = await phone.page.call("Page.addScriptToEvaluateOnNewDocument", { source });
            await phone.page.open(address);
            await use();
            await phone.page.call("Page.removeScriptToEvaluateOnNewDocument", { identifier });
        };
        await openWith(`Object.defineProperty(self, "indexedDB", { value: undefined });
            Object.defineProperty(navigator, "vendor", { value: "Apple Computer, Inc." })`, async () => {
            for (const words of ["Safari deletes", "keep nothing"]) {
                await phone.read(words);
                await phone.page.run(`${notice}.click()`);
            }
            await phone.see("Title/Canvas/Enter");
        });
        const letter = `new TextDecoder().decode(FS.readFile("/player/Letter"))`;
        const write = async (text, save = "Module.keepFiles()") => {
            await phone.see("Title/Canvas/Enter");
            await phone.page.run(`FS.writeFile("/player/Letter", "${text}")`);
            if (!(await phone.page.run(save))) throw new Error(`${text}: not kept`);
        };
        const read = async (text) => {
            await phone.see("Title/Canvas/Enter");
            const found = await phone.page.run(letter);
            if (found !== text) throw new Error(`${found} instead of ${text}`);
        };
        // Where copies take their time, one is on its way whenever the database has failed again.
        const refuses = `{
            const { put } = Cache.prototype;
            Cache.prototype.put = async function (...what) {
                await new Promise((done) => setTimeout(done, 2000));
                return put.apply(this, what);
            };
            IDBFactory.prototype.open = () => { throw new DOMException("", "InvalidStateError"); };
        }`;
        const isSilent = "IDBFactory.prototype.open = () => ({})";
        await openWith("", () => write("old"));
        await openWith(isSilent, () => read("old").then(() => write("new"))); // out of the copy, and into it
        await openWith("", () => read("new").then(() => write("newest", saveInDatabase)));
        await openWith(refuses, () => phone.read("open the page again")); // rather than go on from less
        await openWith("", () => read("newest"));
        await openWith(refuses, async () => {
            await phone.until("a notice", () => phone.page.run(`Boolean(${notice})`));
            if (pictures) await phone.page.shoot(join(pictures, "less.png"));
            await phone.page.run(`${notice}.click()`);
            await read("new").then(() => write("since then"));
        });
        await openWith("", () => read("since then"));
        // Behind a page that was put aside Safari ends what keeps them, and only a new frame reaches what takes its place.
        const ended = `IDBDatabase.prototype.transaction = IDBFactory.prototype.open =
            () => { throw new DOMException("", "UnknownError"); }`;
        await openWith("", () => write("in a new frame", `${ended}, ${saveInDatabase}`));
        await openWith("", () => read("in a new frame"));
        await other.kill();
    },
    async "Whoever plays in Safari is told once that it forgets, and begins when he has read it"() {
        const other = new Browser(join(player, "safari")), phone = new Game(await other.newPage());
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument",
            { source: `Object.defineProperty(navigator, "vendor", { value: "Apple Computer, Inc." })` });
        await phone.page.open(address);
        await phone.until("a notice", () => phone.page.run(`Boolean(${notice})`));
        await phone.until("all pictures", () => phone.page.run("progress.value === 1"));
        if (pictures) await phone.page.shoot(join(pictures, "safari.png"));
        if (await phone.place("Title/Canvas/Enter")) throw new Error("it begins unread");
        await phone.page.run(`${notice}.click()`);
        await phone.see("Title/Canvas/Enter");
        // Its way back to a page that was left.
        await phone.page.run(`self.isFirst = true, dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }))`);
        await phone.until("the second visit", () => phone.page.run("!self.isFirst"));
        await phone.see("Title/Canvas/Enter");
        await other.kill();
    },
    async "Without a network the start waits, and goes on when it is asked to, even when files break off unnoticed"() {
        const other = new Browser(join(player, "lost")), phone = new Game(await other.newPage());
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument", { source: `{
            const ask = fetch, every = setInterval, broken = new Set();
            const breakOff = async (name, reply) => {
                if (!/\\.(js|data|wasm)$/.test(name) || broken.has(name)) return reply;
                broken.add(name);
                return new Response((await reply.arrayBuffer()).slice(0, 10000), reply);
            };
            fetch = async (name, how) => {
                if (!self.isBack) throw new TypeError("no network");
                return breakOff(name, await ask(name, how));
            };
            const workers = ServiceWorkerContainer.prototype, { register } = workers;
            workers.register = async function (name) {
                if (!self.isBack) throw new TypeError("no network");
                return register.call(this, name);
            };
            setInterval = (what, time) => every(what, time / 20); // nobody has to wait that long here
        }` });
        await phone.page.open(address);
        await phone.until("a button", () => phone.page.run(`Boolean(${notice})`));
        if (pictures) await phone.page.shoot(join(pictures, "lost.png"));
        await phone.page.run(`self.isBack = true, ${notice}.click()`);
        await phone.see("Title/Canvas/Enter");
        await phone.until("a worker for the start without a network",
            () => phone.page.run("navigator.serviceWorker.getRegistration().then(Boolean)"));
        await other.kill();
    },
    async "A browser that is too old is told so, also when it can't read the game's scripts, and fetches nothing"() {
        const other = new Browser(join(player, "old")), phone = new Game(await other.newPage());
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument", { source: "WebAssembly.validate = () => false" });
        const isTold = async (name) => {
            await phone.page.open(address + name);
            await phone.read("too old");
            if (pictures) await phone.page.shoot(join(pictures, "old.png"));
            await sleep(1000);
            if (phone.page.requests.some((name) => /wasm|data/.test(name))) throw new Error(phone.page.requests.join("\n"));
        };
        const html = await readFile(join(built, "index.html"), "utf8");
        await writeFile(join(page, "unread.html"), html.replaceAll("?.", "?,")); // which browsers know since 2020
        await isTold("unread.html");
        await isTold("");
        await other.kill();
    },
    async "A browser that can't draw it is told what it lacks, and begins once it can"() {
        const other = new Browser(join(player, "flat")), phone = new Game(await other.newPage());
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument", { source: `{
            const canvas = HTMLCanvasElement.prototype, { getContext } = canvas;
            canvas.getContext = function (...what) { return localStorage.mayDraw ? getContext.apply(this, what) : null; };
        }` });
        await phone.page.open(address);
        await phone.read("no WebGL 2");
        if (pictures) await phone.page.shoot(join(pictures, "flat.png"));
        await phone.page.run("localStorage.mayDraw = true");
        await phone.see("Title/Canvas/Enter");
        await other.kill();
    },
    async "What finds no room on the graphics card at first is seen later"() {
        const other = new Browser(join(player, "narrow")), phone = new Game(await other.newPage());
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument", { source: `{
            // Some say so at once, some when they get the picture.
            const card = WebGL2RenderingContext.prototype, { getError } = card, refusals = { texStorage3D: 9, texSubImage3D: 40 };
            let isFull = false;
            for (const name in refusals) {
                const take = card[name];
                card[name] = function (...what) {
                    if (refusals[name]-- > 0) isFull = true;
                    else take.apply(this, what);
                };
            }
            card.getError = function () { return isFull ? (isFull = false, this.OUT_OF_MEMORY) : getError.call(this); };
        }` });
        await phone.page.open(address);
        const button = await phone.see("Title/Canvas/Enter");
        // In bytes; an empty one takes 150.
        for (const [name, place] of Object.entries({ "a button": button, "the game's name": [0.5, 0.15] }))
            await phone.until(name, async () => (await phone.page.picture(place, 120)).length > 2000, 20);
        await other.kill();
    },
    async "Who runs out of memory is told to open the page again"() {
        const other = new Browser(join(player, "small")), phone = new Game(await other.newPage());
        await phone.page.call("Page.addScriptToEvaluateOnNewDocument",
            { source: `WebAssembly.Memory.prototype.grow = () => { throw new RangeError(); }` });
        await phone.page.open(address);
        await phone.tap("Title/Canvas/Enter");
        await phone.see("Opening/Skip");
        await phone.page.run("for (let size = 1 << 20; size >= 512; size /= 2) while (Module._malloc(size));");
        await phone.read("open the page again");
        await other.kill();
    },
    async "It begins without a network, and goes on from there"() {
        await game.until("all files", () => game.page.run("coming.size === 0"));
        server.kill();
        await browser.kill();
        await open();
        await game.tap("Title/Canvas/Enter");
        await game.until("the street", isInStreet);
        game.page.errors = game.page.errors.filter((error) => !error.includes("ERR_CONNECTION_REFUSED")); // it tried
    },
};

let failed = 0;
for (const [name, play] of Object.entries(tests)) {
    const start = Date.now();
    let failure;
    try {
        await play();
        if (game.page.errors.length) failure = "in the console: " + game.page.errors.join("\n");
    } catch (error) {
        failure = error.stack;
    }
    console.log(`${failure ? "FAILED" : "OK"} ${name} (${Math.round((Date.now() - start) / 1000)} s)`);
    if (failure) console.log(failure);
    if (failure) ++failed;
    if (pictures) await game.page.shoot(join(pictures, `${name}.png`)).catch(() => {});
}
await browser.kill();
server.kill();
await rm(player, { recursive: true, force: true });
console.log(`${Object.keys(tests).length - failed} passed, ${failed} failed`);
process.exit(failed ? 1 : 0);
