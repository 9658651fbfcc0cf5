// The version that is played is kept, so that it starts at once the next time, and without a network. Names change
// with the bytes: what is there under a name never has to be asked for again. Browsers keep things this way for https
// and localhost only; elsewhere their own memory for immutable files has to do.
const kept = (async () => self.caches?.open("versions"))().catch(() => null); // in a closed frame the very name throws

// By name.
const keptFiles = async () => {
    const folder = new URL("./", location).href;
    const requests = await (await kept)?.keys().catch(() => []) ?? [];
    return new Set(requests.map(({url}) => url.slice(folder.length)));
};

// Many servers answer with a page when they lack a file. Kept under its name, that would spoil the game for ever.
const isPage = (reply) => reply.headers.get("Content-Type")?.startsWith("text/html");
// Servers that are in trouble say nothing about their files.
const isMissing = (reply) => reply.status < 500 && (!reply.ok || isPage(reply));

// Servers that disagree about the newest version would send the player in circles.
const wasLoadedAnew = () => performance.getEntriesByType("navigation")[0]?.type === "reload";

// The server has deleted what this version needs for its title, and a full phone doesn't hold it. The newest can begin.
const leaveThisVersion = async () => {
    // Phones load a tab anew that they had put aside, and only what comes from the servers can lead in circles.
    const wasKept = await (await kept)?.delete("./");
    if (wasKept || !wasLoadedAnew()) location.reload();
};

// A download that stands still without an error is given up.
const silence = 20000; // milliseconds
const arrivals = new Map(); // name → bytes that are here
const sizes = new Map(Object.entries(names.sizes));
// Files may be kept for ever, so the browser remembers also half a one that the server had only begun to get, and would
// give it again and again.
const refused = new Set();
const refuse = (name, why, more) => {
    refused.add(name);
    throw Object.assign(new Error(`${name}: ${why}`), more);
};
const receive = async (name) => {
    const stop = new AbortController();
    let patience;
    const goesOn = () => {
        clearTimeout(patience);
        patience = setTimeout(() => stop.abort(), silence);
    };
    const follow = async (stream) => {
        for (let bytes = 0; ;) {
            const {done, value} = await stream.read();
            // When the line breaks, Firefox takes what has come of a packed file for all of it.
            if (done && bytes < sizes.get(name)?.[0]) refuse(name, "broken off");
            if (done) return;
            arrivals.set(name, bytes += value.length);
            // The rest of a newer version brings nothing that the player waits for.
            if (!isReplaced || names.sizes[name]) quiet = 0;
            goesOn();
        }
    };
    goesOn();
    try {
        // On a full phone the browser's own memory would take the room that was made for the saves.
        const cache = isFull ? "no-store" : refused.has(name) ? "reload" : "default";
        const reply = await fetch(name, {signal: stop.signal, cache});
        if (isMissing(reply) && status.isConnected && waited.includes(name)) await leaveThisVersion();
        if (!reply.ok || isPage(reply)) refuse(name, reply.status, {isMissing: isMissing(reply)});
        return {reply, isWhole: follow(reply.clone().body.getReader()).finally(() => clearTimeout(patience))};
    } catch (failure) {
        clearTimeout(patience);
        throw failure;
    }
};

// On a full phone pictures and sounds give way to the saves, the later game's first, and no more are kept in this visit.
let isFull = false;
const makeRoom = async () => {
    let missing = isFull ? Infinity : 5e6; // bytes; who comes again didn't find enough
    isFull = true;
    const cache = await kept;
    for (const [address, name] of Object.entries(names.later).reverse())
        if (missing > 0 && !title.includes(address) && await cache?.delete(name)) missing -= names.sizes[name][0];
};

const storing = new Map(); // name → when it is kept
const get = async (name, read = async () => {}) => {
    const cache = await kept;
    await storing.get(name);
    const old = await cache?.match(name).catch(() => null);
    if (old) {
        arrivals.set(name, Infinity);
        try {
            return await read(old);
        } catch {
            arrivals.delete(name); // damaged in the phone's storage, so it comes once more and takes its place
        }
    }
    const {reply, isWhole} = await receive(name);
    if (cache && !isFull) {
        const copy = reply.clone();
        // Chromium doesn't say that the phone is full, only that it failed.
        storing.set(name, isWhole.then(() => cache.put(name, copy).catch(() => isFull || makeRoom())).catch(() => {}));
    }
    const whatIsRead = read(reply).catch((failure) => isWhole.then(() => { throw failure; }));
    return (await Promise.all([whatIsRead, isWhole]))[0];
};
const getBytes = (name) => get(name, async (reply) => {
    const bytes = new Uint8Array(await reply.arrayBuffer());
    if (bytes.length < sizes.get(name)?.[0]) refuse(name, "broken off"); // Firefox gives nothing for a lost one
    return bytes;
});

// Whoever keeps a page does it patiently: on a full phone the next attempt finds the room that this one has made.
const keepPage = async (name, text) => {
    const page = new Response(text, {headers: {"Content-Type": "text/html; charset=utf-8"}});
    await (await kept).put(name, page).catch((failure) => makeRoom().then(() => { throw failure; }));
};
const namesIn = (text) => {
    if (!/<\/html>/.test(text)) throw new Error("broken off"); // Firefox takes such a page for a whole one
    return JSON.parse(new DOMParser().parseFromString(text, "text/html").getElementById("names").text);
};
const keptNames = async (page) => {
    try {
        return namesIn(await (await (await kept).match(page)).text());
    } catch {
        return undefined; // none is kept, or a damaged one
    }
};
const ownFiles = ({program, code, start, shown}) => [program, code, start, ...shown];

// Once it has begun, never an older one again: that couldn't read its saves. worker.js hands out the page "./", and
// once before it "next", if there is one.
const keepThisVersion = async () => {
    const cache = await kept;
    if (!cache) return;
    // What is kept of this one stays as it is: extensions write into the page, and each visit would add to that.
    const isKept = (await keptNames("./"))?.version === names.version;
    if (!isKept) await cache.delete("./"); // at once, since this may wait for the network
    const own = await Promise.all(ownFiles(names).map(async (name) => {
        if (!isFull) await get(name); // or it would come twice, and not be kept either
        await storing.get(name);
        return cache.match(name);
    }));
    if (!own.every(Boolean)) await cache.delete("./"); // it would ask for what the server has deleted by then
    else if (!isKept) await keepPage("./", pageItself);
    const newer = await keptNames("newer");
    const needed = new Set(["", "newer", "next"]);
    for (const version of newer ? [names, newer] : [names])
        for (const name of [...ownFiles(version), ...Object.values(version.later), ...Object.values(version.typed)])
            needed.add(name);
    for (const name of await keptFiles())
        if (!needed.has(name)) cache.delete(name);
};

const isDeleted = async (name) => isMissing(await fetch(name, {method: "HEAD"}));

// Nothing is lost before the first touch.
const mayLoadAnew = () => navigator.userActivation?.hasBeenActive === false && !wasLoadedAnew();

let isReplaced = false; // the newest is ready to begin, and some of what this version lacks will never come

// Comes behind the game, however long that takes, and is played from the next visit on.
const fetchNewerVersion = async () => {
    const cache = await kept;
    if (!cache) return;
    const reply = await fetch("./", {cache: "no-store"});
    if (!reply.ok) throw new Error(reply.status);
    const text = await reply.text(), newer = namesIn(text);
    if (newer.version === names.version) return void cache.delete("newer");
    for (const [name, size] of Object.entries(newer.sizes)) sizes.set(name, size);
    await keepPage("newer", text); // if this visit ends before, the next one goes on with its files
    // In a tab that is open for days the server may have deleted this version, too. Then there is one after it.
    const fetchAll = async (files) => {
        for (const name of files)
            if (!isFull) await patiently(() => getBytes(name), ({isMissing}) => isMissing); // or it would all come twice
    };
    await fetchAll([...ownFiles(newer), ...titleOf(newer).map((address) => newer.later[address])]);
    // After two newer versions the server has deleted what is still missing of this one, and it would be waited for in
    // vain. The newest can begin by now, and the rest of it comes while it is played.
    const here = await keptFiles(), deleted = []; // a slow phone may still be reading what it has kept
    const replaced = [...coming].filter(([, name]) => !newer.sizes[name] && !here.has(name));
    await Promise.all(replaced.map(async ([address, name]) => await isDeleted(name) && deleted.push(address)));
    if (deleted.length > 0) {
        await keepPage("next", text);
        if (mayLoadAnew()) return location.reload();
        // All downloads may be for these, and what the server still has would wait behind them.
        for (const address of deleted) fetching.add(address);
        if (!isReplaced) fetchRest();
        isReplaced = true;
    }
    await fetchAll(Object.values(newer.later));
    await keepPage("next", text);
};

let looking;
const lookForNewerVersion = () => looking ??= patiently(fetchNewerVersion).finally(() => { looking = undefined; });
// A phone may keep the page for days, with half of its pictures.
const lookAfterReturn = () => { if (!document.hidden && coming.size > 0) lookForNewerVersion(); };

// Without it the game needs the network to start. Closed frames refuse it each time.
addEventListener("load", () => patiently(async () => navigator.serviceWorker?.register("worker.js")));
