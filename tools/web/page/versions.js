// The version that is played is kept, so that it starts at once the next time, and without a network. Names change
// with the bytes: what is there under a name never has to be asked for again. Browsers keep things this way for https
// and localhost only; elsewhere their own memory for immutable files has to do.
const kept = self.caches?.open("dusktide").catch(() => null);

const storing = new Map(); // name → when it is kept
const get = async (name) => {
    const cache = await kept;
    await storing.get(name);
    const old = await cache?.match(name).catch(() => null);
    if (old) return old;
    const reply = await fetch(name);
    // Many servers answer with a page when they lack a file. Kept under its name, that would spoil the game for ever.
    const isPage = reply.headers.get("Content-Type")?.startsWith("text/html");
    if (!reply.ok || isPage) throw new Error(`${name}: ${isPage ? "missing" : reply.status}`);
    if (cache) storing.set(name, cache.put(name, reply.clone()).catch(() => {})); // no room
    return reply;
};
// Phones lose the network for a moment again and again.
const patiently = async (attempt, tries = Infinity) => {
    for (let wait = 1; ; wait = Math.min(wait * 2, 60)) {
        try {
            return await attempt();
        } catch (failure) {
            if (--tries <= 0) throw failure;
        }
        await new Promise((again) => {
            setTimeout(again, wait * 1000);
            addEventListener("online", again, {once: true});
        });
    }
};
const getBytes = async (name) => new Uint8Array(await (await get(name)).arrayBuffer());

// Once it has begun, never an older one again: that couldn't read its saves.
const keepThisVersion = async () => {
    const cache = await kept;
    if (!cache) return;
    const own = [names.program, names.code, names.start, ...names.shown];
    await Promise.all(own.map(get));
    await cache.put("./", new Response(pageItself, {headers: {"Content-Type": "text/html; charset=utf-8"}}));
    const needed = new Set([...own, ...Object.values(names.later), ...Object.values(names.typed), ""]);
    const folder = new URL("./", location).href;
    for (const request of await cache.keys())
        if (!needed.has(request.url.slice(folder.length))) cache.delete(request);
};
navigator.serviceWorker?.register("worker.js").catch(() => {}); // then it needs the network to start
