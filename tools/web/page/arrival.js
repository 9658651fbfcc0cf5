// The program and small content come first and all at once, then what the title needs, and nothing else shares the line
// with it. Pictures and sounds follow: those of the first battle, then what the game asks for, then the rest, each in the
// order of tools/web/pack.py. Fonts for all that players may type come only once it is typed.
const program = patiently(() => getBytes(names.program));
const start = patiently(() => getBytes(names.start));
const code = patiently(() => get(names.code, (reply) => {
    const type = "application/wasm";
    // Browsers remember what they made of the reply itself, but not every server knows its type.
    return WebAssembly.compileStreaming(reply.headers.get("Content-Type") === type ? reply
        : new Response(reply.body, {headers: {"Content-Type": type}}));
}));
let gameHasBegun;
const begun = new Promise((done) => { gameHasBegun = done; });

const folders = new Set();
const addFile = (address, bytes) => {
    const file = "/content/" + address, folder = file.slice(0, file.lastIndexOf("/"));
    if (!folders.has(folder)) FS.mkdirTree(folder);
    folders.add(folder);
    FS.createDataFile(file, null, bytes, true, false, true);
};
const unpack = (bytes) => {
    let at = 4 + new DataView(bytes.buffer).getUint32(0, true);
    for (const [address, size] of JSON.parse(new TextDecoder().decode(bytes.subarray(4, at))))
        addFile(address, bytes.subarray(at, at += size));
};

// Where people read traditional characters, the game begins in English: it has none.
const beginsInChinese = isChinese && !/-(TW|HK|MO)$/.test(navigator.language);
const titleOf = ({chinese, title}) => [...(beginsInChinese ? chinese : []), ...title];
const title = titleOf(names);
const coming = new Map([...title.map((address) => [address, names.later[address]]), ...Object.entries(names.later)]);
const wanted = new Map(), fetching = new Set(), early = new Set(names.early);
const untyped = new Map(Object.entries(names.typed));
const awaits = (address) => {
    if (untyped.has(address)) {
        coming.set(address, untyped.get(address));
        untyped.delete(address);
        fetchFile(address); // at once: it may be kept when there is no network for the others
    }
    return coming.has(address) && Boolean(wanted.set(address, performance.now()));
};
// Of a file, 0 to 1.
const shareOfName = (name) => Math.min((arrivals.get(name) ?? 0) / names.sizes[name][0], 1);
const arrivedShare = (address) => coming.has(address) ? shareOfName(coming.get(address)) : 1;
const waited = [names.program, names.code, names.start, ...title.map((address) => names.later[address])];
const showProgress = () => {
    let came = 0, all = 0;
    for (const name of waited) {
        const packed = names.sizes[name][1]; // what it takes on the way
        came += packed * shareOfName(name);
        all += packed;
    }
    progress.value = came / all;
};
const showingProgress = setInterval(showProgress, 100);
let titleCame;
const titleIsThere = new Promise((done) => { titleCame = done; });
titleIsThere.then(() => clearInterval(showingProgress));
const fetchFile = async (address) => {
    fetching.add(address);
    const bytes = await patiently(() => getBytes(coming.get(address)));
    begun.then(() => {
        addFile(address, bytes);
        for (const list of [coming, wanted, fetching]) list.delete(address);
        Module._ContentArrived();
        if (!title.some((one) => coming.has(one))) titleCame();
    });
};
// The game asks in every picture for what it would show. What has left the screen waits for its turn again.
const isWanted = (address) => performance.now() - wanted.get(address) < 2000;
// For what the player would see by now.
const isWaiting = () => status.isConnected ? waited.some((name) => shareOfName(name) < 1)
    : [...wanted.keys()].some((address) => address.endsWith(".page") && isWanted(address));
const fetchNext = async (keptBefore) => {
    const open = [...coming.keys()].filter((address) => !fetching.has(address));
    // What an earlier visit has kept doesn't wait for a line that is slow or missing.
    const here = open.filter((address) => keptBefore.has(coming.get(address))), next = here.length > 0 ? here : open;
    // The title's crowd asks for half of all battles' pictures, so the first battle doesn't wait for what is asked for.
    const address = next.find((one) => early.has(one) || isWanted(one)) ?? next[0];
    if (!address) return;
    await fetchFile(address);
    fetchNext(keptBefore);
};
const fetchRest = async () => {
    const keptBefore = await keptFiles();
    for (let i = 0; i < 4; ++i) fetchNext(keptBefore);
};
Promise.all([program, start, code]).catch(() => {}).then(() => Promise.all(title.map(fetchFile)))
    .then(() => isOnlyTab).then(fetchRest); // a tab that waits would fill the phone's memory for nothing
